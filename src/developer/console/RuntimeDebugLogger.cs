/*
 * Keeps one log console for the running game and lets other code start, open, clear or stop it.
 * Start and Open both go through EnsureInstance, which builds the interface only while no living
 * controller is held. The held reference is dropped by Stop, by Forget when the controller reports
 * its end, and by the callback given to Restart.
 */
namespace Tallgrove.Developer;

/// <summary>The log within the running game. There is one, made when it is wanted first; it stays over all scenes.</summary>
public static class RuntimeDebugLogger
{
    private static LogController? _instance;

    static RuntimeDebugLogger() => Restart.Register(static () => _instance = null);

    public static bool IsActive => _instance.Exists();

    /// <summary>With a button that opens it.</summary>
    public static void Start() => EnsureInstance(createFloatingButton: true);

    public static void Open()
    {
        if (EnsureInstance(createFloatingButton: false))
            _instance.Alive()?.OpenConsole();
    }

    public static void Stop()
    {
        if (!_instance.Exists(out var console))
            return;
        _instance = null;
        // Forget is taken off first: were the end reported only later, it would clear a console
        // started in between.
        console.OnDestroyed -= Forget;
        console.Object.Destroy();
    }

    public static void Clear() => _instance.Alive()?.ClearLogs();

    private static void Forget() => _instance = null;

    private static bool EnsureInstance(bool createFloatingButton)
    {
        if (_instance.Exists())
            return true;
        if (!RuntimeDebugLoggerViewBuilder.Build(createFloatingButton).Exists(out var root))
        {
            Log.Error("[RuntimeDebugLogger] UI 동적 구성에 실패했습니다.");
            return false;
        }
        root.KeepWhenScenesChange();
        root.SetActive(true);
        if (!root.Get<LogController>().Exists(out var controller))
        {
            Log.Error("[RuntimeDebugLogger] 루트에 LogController가 없습니다.");
            // The root is already set to outlast scenes, so without a controller to hold it by it
            // would stay behind.
            root.Destroy();
            return false;
        }
        _instance = controller;
        controller.OnDestroyed += Forget;
        return true;
    }
}
