namespace Tallgrove.Core;

/// <summary>Calls a manager once a frame, over all changes of the scene.</summary>
public sealed class FrameCaller : SceneComponent
{
    private Action? _tick;

    public static FrameCaller Create(string name, Action tick)
    {
        var caller = new SceneObject(name).Add<FrameCaller>();
        caller.Object.KeepWhenScenesChange();
        caller._tick = tick;
        return caller;
    }

    public void Release() => Object.Destroy();

    protected override void OnUpdate() => _tick?.Invoke();
}
