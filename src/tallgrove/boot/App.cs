using System.Collections;

namespace Tallgrove.Boot;

/// <summary>The game as a whole: it stands from the first scene to the last frame.</summary>
public sealed partial class App : BehaviourBase
{
    private static App? s_instance;

    public static event Action? OnChangedRemoteConfig;
    public static bool IsDoneRemoteConfig { get; private set; }

    static App() => Restart.Register(() => (s_instance, s_language, OnChangedRemoteConfig, IsDoneRemoteConfig) = (null, null, null, false));

    /// <summary>Runs over all changes of the scene. None without the game, or when it was over at once.</summary>
    public static Routine? Coroutine(IEnumerator steps) => s_instance.Alive()?.StartRoutine(steps);
    public static void CancelCoroutine(Routine? routine) => routine?.Stop();

    protected override void OnCreate()
    {
        if (s_instance.Exists())
        {
            Object.Destroy();
            return;
        }
        s_instance = this;
        Object.KeepWhenScenesChange();
    }

    internal static void TellRemoteConfigChanged() => Guard.TellAll(OnChangedRemoteConfig);
}
