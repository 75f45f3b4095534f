namespace Tallgrove.Analytics;

/// <summary>Tells the makers' log how time goes on, and when the game goes away or comes back: a good moment to send.</summary>
internal sealed class AWSEventLifecycleHook : SceneComponent
{
    public static void AutoCreate() =>
        new SceneObject($"[{nameof(AWSEventLifecycleHook)}]").Add<AWSEventLifecycleHook>().Object.KeepWhenScenesChange();

    protected override void OnCreate()
    {
        Application.Paused += OnPaused;
        Application.Quitting += OnQuitting;
    }

    protected override void OnDestroy()
    {
        Application.Paused -= OnPaused;
        Application.Quitting -= OnQuitting;
    }

    protected override void OnUpdate() => AWSLogEventSender.Tick();

    private static void OnPaused(bool isPaused) => AWSLogEventSender.Flush();

    private static void OnQuitting()
    {
        AWSLogEventSender.Flush();
        AWSEventQueueStore.Finish();
    }
}
