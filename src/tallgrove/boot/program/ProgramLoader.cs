using System.Collections;
using System.Diagnostics;
using System.Reflection;
using Tallgrove.Ads.Rewarded;
using Tallgrove.Combat.Stats;
using Tallgrove.Game.Hud.Buttons;

namespace Tallgrove.Boot;

/// <summary>Loads documents and tables and makes the managers, spread over frames so that the loading bar can move.</summary>
public static class ProgramLoader
{
    private sealed record Manager(Action Make, Action Release)
    {
        public static Manager Of<T>() where T : ManagerBase<T>, new() => new(static () =>
        {
            ManagerBase<T>.PreInit();
            ManagerBase<T>.PostInit();
        }, ManagerBase<T>.Release);
    }

    /// <summary>Who comes in which frame. Who has no line comes with its first use.</summary>
    private static readonly Manager[][] s_frames =
    [
        [
            Manager.Of<GlobalScheduler>(), Manager.Of<DayChangeNotifier>(), Manager.Of<EventCollector>(), Manager.Of<PopupManager>(),
            Manager.Of<CurrencyManager>(), Manager.Of<RefillCurrencyManager>(), Manager.Of<GlobalTimer>(),
        ],
        [Manager.Of<RewardBuffManager>()],
        [Manager.Of<PlayerStatManager>(), Manager.Of<UserManager>(), Manager.Of<IngameButtonManager>(), Manager.Of<AbsorberContainer>()],
        [],
        [],
    ];

    /// <summary>Who goes in this order, when the documents have been given back. All others have gone before.</summary>
    private static readonly Manager[] s_lastToGo =
    [
        Manager.Of<DayChangeNotifier>(), Manager.Of<GlobalScheduler>(), Manager.Of<GlobalTimer>(), Manager.Of<UserManager>(), Manager.Of<PlayerStatManager>(),
        Manager.Of<PopupManager>(),
    ];

    public static bool IsLoaded { get; private set; }

    static ProgramLoader() => Restart.Register(() => IsLoaded = false);

    /// <param name="progress">Hears 0.4, 0.7 and 1.</param>
    public static IEnumerator Co_Load(Action<float>? progress = null)
    {
        if (IsLoaded)
            yield break;
        var watch = Stopwatch.StartNew();
        LoadSaveData();
        yield return null;
        progress?.Invoke(0.4f);
        InitStatics();
        yield return null;
        progress?.Invoke(0.7f);
        foreach (var frame in s_frames)
        {
            foreach (var manager in frame)
                Try(manager.Make, "make a manager");
            if (frame != s_frames[^1])
                yield return null;
        }
        Log.Info($"[ Loading Time Check : ProgramLoader ] Total: {watch.ElapsedMilliseconds}ms");
        progress?.Invoke(1);
        IsLoaded = true;
    }

    public static void Unload()
    {
        if (!IsLoaded)
            return;
        IsLoaded = false;
        RemoteConfigCacher.Clear();
        LiveManagers.ReleaseAll([.. s_lastToGo.Select(static manager => manager.Release)]);
        IngameObjectPool.Release();
        EffectPool.Release();
        UIPool.Release();
        SaveDataManager.UnregistAllDatas();
        foreach (var manager in s_lastToGo)
            Try(manager.Release, "release a manager");
        LiveManagers.ReleaseAll([]); // whom one of them has asked for on its way out
    }

    private static void LoadSaveData()
    {
        foreach (var type in Types(static type => type.IsSubclassOf(typeof(SaveDataBase))))
        {
            try
            {
                var document = (SaveDataBase)Activator.CreateInstance(type, nonPublic: true)!;
                if (SaveDataManager.TryRegistData(document))
                    document.Load();
            }
            catch (Exception error)
            {
                Log.Error($"[ProgramLoader - LoadSaveData] Failed to create SaveData: {type.Name}", error);
            }
        }
    }

    /// <summary>All tables stand before the first of them may look at another.</summary>
    private static void InitStatics()
    {
        RemoteConfigCacher.Clear();
        var tables = Types(static type => TableBase(type) is not null);
        foreach (var step in (string[])["TryInit", "TryPostProcessing"])
            foreach (var table in tables)
                Try(() => TableBase(table)!.GetMethod(step, BindingFlags.Static | BindingFlags.Public)!.CreateDelegate<Func<bool>>()(), $"{table.Name}.{step}");
    }

    private static Type? TableBase(Type type)
    {
        for (var at = type.BaseType; at is not null; at = at.BaseType)
            if (at.IsGenericType && at.GetGenericTypeDefinition() == typeof(StaticsBase<,,>))
                return at;
        return null;
    }

    private static List<Type> Types(Func<Type, bool> isWanted) =>
        [.. typeof(ProgramLoader).Assembly.GetTypes().Where(type => !type.IsAbstract && !type.IsGenericTypeDefinition && isWanted(type))];

    private static void Try(Action action, string what)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Error($"[ProgramLoader] {what}", error);
        }
    }
}
