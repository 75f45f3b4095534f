namespace Tallgrove.Game;

/// <summary>A wish for another distance of the camera.</summary>
/// <param name="restSecs">So long it does not count yet.</param>
public sealed class CameraZoomInfo(float radius, int priority, float restSecs)
{
    private readonly double _availableAt = Time.Now + restSecs;

    public float Radius => radius;
    public int Priority => priority;
    public bool IsExpired { get; private set; }
    public bool IsAvailable => _availableAt <= Time.Now;

    public void Expire() => IsExpired = true;
}
