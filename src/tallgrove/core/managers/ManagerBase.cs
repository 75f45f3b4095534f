namespace Tallgrove.Core;

/// <summary>Those that stand, so that a restart of the game forgets nobody.</summary>
internal static class LiveManagers
{
    private static readonly List<Action> s_releases = Restart.Emptied(new List<Action>());
    private static int s_going;

    static LiveManagers() => Restart.Register(() => s_going = 0);

    /// <summary>While somebody takes leave, asking for a manager finds who is there and makes nobody.</summary>
    public static bool AreGoing => s_going > 0;

    public static void Add(Action release) => s_releases.Add(release);

    public static void Remove(Action release) => s_releases.Remove(release);

    public static void Go(Action release)
    {
        s_going++;
        try
        {
            release();
        }
        finally
        {
            s_going--;
        }
    }

    /// <summary>The last to come is the first to go.</summary>
    public static void ReleaseAll(ICollection<Action> except)
    {
        for (var i = s_releases.Count - 1; i >= 0; i = Math.Min(i - 1, s_releases.Count - 1))
        {
            var release = s_releases[i];
            if (except.Contains(release))
                continue;
            Guard.TellAll(release);
            s_releases.Remove(release);
        }
    }
}

/// <summary>What every manager has: a logger and three moments of its life.</summary>
public abstract class ManagerBase
{
    public LogClassPrinter Logger { get; private set; } = null!;
    public virtual string LoggerColorHex => "13af32";

    /// <summary>False drops the manager again.</summary>
    protected virtual bool OnPreInit() => true;

    /// <summary>False: tried again at the next use.</summary>
    protected virtual bool OnPostInit() => true;

    protected virtual void OnRelease() { }

    internal void InitLogger(string name) => Logger = new LogClassPrinter(name, LoggerColorHex);

    internal bool PreInitInstance() => OnPreInit();

    internal bool PostInitInstance() => OnPostInit();

    internal void ReleaseInstance() => OnRelease();
}

/// <summary>A manager that the whole game shares. It comes with its first use, or when the start asks for it.</summary>
public abstract class ManagerBase<T> : ManagerBase
    where T : ManagerBase<T>, new()
{
    private static T? _instance;
    private static bool _isPreInited;
    private static bool _isPostInited;
    private static bool _isPreIniting;
    private static bool _isPostIniting;

    static ManagerBase() =>
        Restart.Register(() =>
        {
            _isPreIniting = _isPostIniting = false;
            Release();
        });

    protected static T? Instance
    {
        get
        {
            if (!LiveManagers.AreGoing)
            {
                PreInit();
                PostInit();
            }
            return _instance;
        }
    }

    /// <summary>For whoever says farewell: it brings nobody back.</summary>
    protected static T? Existing => _isPreInited ? _instance : null;

    public static bool IsInited => _instance is not null && _isPostInited;

    public static void PreInit()
    {
        if (_instance is not null && _isPreInited)
            return;
        if (_isPreIniting)
        {
            _instance!.Logger.Warning(nameof(PreInit), "used while it is being made");
            return;
        }

        _instance = new T();
        _instance.InitLogger(typeof(T).Name);
        _isPreIniting = true;
        try
        {
            _isPreInited = _instance.PreInitInstance();
            if (_isPreInited)
                LiveManagers.Add(Release);
        }
        finally
        {
            _isPreIniting = false;
            if (!_isPreInited)
                _instance = null;
        }
    }

    public static void PostInit()
    {
        if (_instance is null || !_isPreInited || _isPostInited || _isPostIniting)
            return;
        _isPostIniting = true;
        try
        {
            _isPostInited = _instance.PostInitInstance();
        }
        finally
        {
            _isPostIniting = false;
        }
    }

    public static void Release()
    {
        if (_instance is not { } instance)
            return;
        try
        {
            LiveManagers.Go(instance.ReleaseInstance);
        }
        finally
        {
            _instance = null;
            _isPreInited = _isPostInited = false;
            LiveManagers.Remove(Release);
        }
    }
}
