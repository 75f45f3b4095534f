/*
 * Builds the game's data and managers in a coroutine and takes them down again. Co_Load reads save
 * documents first, then initializes tables in two passes, then makes the managers listed in
 * s_frames, yielding between batches and reporting progress. Documents and tables are found by
 * reflection, so a new class joins by its base type alone; managers are listed by hand. Unload has
 * a fixed order too: managers not held back, pools, documents, then s_lastToGo. IsLoaded and
 * s_isLoading keep two loads from running at once.
 */
using System.Collections;
using System.Reflection;

namespace Tallgrove.Boot;

/// <summary>Loads documents and tables and makes the managers, spread over frames so that the loading bar can move.</summary>
public static class ProgramLoader
{
    /// <summary>
    /// Applies to both passes: 30 tables take 3 frames in each, 6 together. A higher number means
    /// fewer but longer frames.
    /// </summary>
    private const int TablesInFrame = 12;

    /// <summary>Who comes in which frame. Who has no line comes with its first use.</summary>
    private static readonly Action[][] s_frames =
    [
        [
            Make<GlobalScheduler>(),
            Make<DayChangeNotifier>(),
            Make<ZuviTransition>(),
            Make<EventCollector>(),
            Make<LocalPushManager>(),
            Make<CommonGuideManager>(),
            Make<PopupManager>(),
            Make<ChapterDownloadManager>(),
            Make<CurrencyManager>(),
            Make<RefillCurrencyManager>(),
            Make<GlobalTimer>(),
            Make<RVEggManager>(),
            SceneSelector.Init,
        ],
        [
            Make<FullDiskNotice>(),
            Make<OptionManager>(),
            Make<CouponManager>(),
            Make<SupportCenterManager>(),
            Make<TabViewManager>(),
            Make<RewardBuffManager>(),
        ],
        [
            Make<PlayerStatManager>(),
            Make<UserManager>(),
            Make<TreasureBoxManager>(),
            Make<IngameButtonManager>(),
            Make<AbsorberContainer>(),
            Make<RenewOnboardingManager>(),
            Make<BuildingManager>(),
            Make<QuestManager>(),
        ],
        [Make<EggHatcherManager>(), Make<NestManager>(), Make<EggCollectManager>()],
        [Make<AllyManagementManager>(), Make<AllyStatueGradeManager>()],
        [Make<AbilityManager>(), Make<TalentManager>()],
        [Make<GachaEggManager>(), Make<CodexManager>(), Make<AttendManager>(), Make<MissionCenterManager>(), Make<ExpeditionManager>()],
        [
            Make<SanctuaryManager>(),
            Make<RadiationManager>(),
            Make<RVSkipTicketManager>(),
            Make<RVNoAdsManager>(),
            Make<PassManager>(),
            Make<GemSubscriptionManager>(),
            Make<LiveOpsEventManager>(),
            RegistLiveOpsEvents,
        ],
        [Make<WelcomeOfferManager>(), Make<BossZoneOfferManager>(), Make<VIPOfferController>(), Make<CosmicOfferKeyController>()],
        [
            static () => AdManager.Init(null),
            Make<IntervalAdManager>(),
            Make<RVBuffManager>(),
            Make<CargoRVManager>(),
            Make<IngameRVManager>(),
            Make<PatchNoteManager>(),
            Make<SocialAchievementManager>(),
        ],
        [Make<PromotionalOfferManager>(), Make<ChainOfferManager>()],
    ];

    /// <summary>Who goes in this order, when the documents have been given back. All others have gone before.</summary>
    private static readonly Action[] s_lastToGo =
    [
        DayChangeNotifier.Release,
        GlobalScheduler.Release,
        GlobalTimer.Release,
        UserManager.Release,
        PlayerStatManager.Release,
        PopupManager.Release,
    ];

    /// <summary>What the player looks at until the game is back.</summary>
    private static readonly Action[] s_staying = [Loading.Release, ResolutionChecker.Release];

    public static bool IsLoaded { get; private set; }
    private static bool s_isLoading;

    /// <summary>
    /// A load cut short by a restart would otherwise leave s_isLoading true, and later callers of
    /// Co_Load would wait without end.
    /// </summary>
    static ProgramLoader() => Restart.Register(() => IsLoaded = s_isLoading = false);

    /// <summary>Whoever asks while it loads waits for the end.</summary>
    /// <param name="progress">Hears 0.4, 0.7 and 1.</param>
    public static IEnumerator Co_Load(Action<float>? progress = null)
    {
        // A second caller leaves once the first is done, without hearing any progress; the same
        // holds when the program was loaded before.
        while (s_isLoading)
            yield return null;
        if (IsLoaded)
            yield break;
        s_isLoading = true;
        var times = new LoadingTimes(nameof(ProgramLoader));
        LoadSaveData();
        yield return AccountManager.Co_BringBackLost();
        times.Add(nameof(LoadSaveData));
        yield return null;
        progress?.Invoke(0.4f);
        yield return InitStatics();
        times.Add(nameof(InitStatics));
        yield return null;
        progress?.Invoke(0.7f);
        foreach (var frame in s_frames)
        {
            foreach (var make in frame)
                Try(make, "[ProgramLoader - InitSingleton] Failed");
            if (frame != s_frames[^1])
                yield return null;
        }
        times.Add("InitSingleton");
        times.Write();
        progress?.Invoke(1);
        (IsLoaded, s_isLoading) = (true, false);
    }

    public static void Unload()
    {
        if (!IsLoaded)
            return;
        IsLoaded = false;
        ContentsUnlockAnalyticsHelper.Release();
        RemoteConfigCacher.Clear();
        // The list names those to spare: s_lastToGo follows below, s_staying remains on the
        // screen.
        LiveManagers.ReleaseAll([.. s_lastToGo, .. s_staying]);
        IngameObjectPool.Release();
        EffectPool.Release();
        UIPool.Release();
        SaveDataManager.FlushAllDatas(); // what still waits for its turn would be lost with its document
        SaveDataManager.UnregistAllDatas();
        foreach (var release in s_lastToGo)
            Guard.TellAll(release);
        LiveManagers.ReleaseAll(s_staying); // whom one of them has asked for on its way out
    }

    private static void RegistLiveOpsEvents() =>
        LiveOpsEventManager.RegistEvents([new HuntingEvent(), new PiggyBankManager(), new SaleEventManager()]);

    private static void LoadSaveData()
    {
        SavedGame.Finish();
        JointSave.Finish();
        // the clock's first: the others read dates by it
        var types = Types(static type => type.IsSubclassOf(typeof(SaveDataBase))).OrderBy(static type => type != typeof(GameClockSaveData));
        // Sorting puts false before true and is stable, so the clock's document leads and the rest
        // keep their order. Each type has its own Try: one that fails is logged and the others
        // still load.
        foreach (var type in types)
            Try(
                () =>
                {
                    // Needs a constructor without parameters, which may be non-public.
                    var document = (SaveDataBase)Activator.CreateInstance(type, nonPublic: true)!;
                    if (SaveDataManager.TryRegistData(document))
                        document.Load();
                },
                $"[ProgramLoader - LoadSaveData] Failed to create SaveData: {type.Name}"
            );
        SaveDataManager.TellMissing();
    }

    /// <summary>All tables stand before the first of them may look at another.</summary>
    private static IEnumerator InitStatics()
    {
        RemoteConfigCacher.Clear();
        var tables = Types(static type => TableBase(type) is not null);
        // The names are looked up at run time, so renaming either method on StaticsBase still
        // compiles and then fails here, in the log.
        foreach (var step in (string[])["TryInit", "TryPostProcessing"])
        {
            foreach (var some in tables.Chunk(TablesInFrame))
            {
                // The method is sought on the closed StaticsBase type, because GetMethod with
                // these flags does not return static methods inherited from a base. Calling
                // through a delegate lets an error arrive as it was thrown, where Invoke would
                // wrap it.
                foreach (var table in some)
                    Try(
                        () => TableBase(table)!.GetMethod(step, BindingFlags.Static | BindingFlags.Public)!.CreateDelegate<Func<bool>>()(),
                        $"[ProgramLoader - InitStatics] {step} failed: {table.Name}"
                    );
                yield return null;
            }
        }
    }

    /// <summary>
    /// Returns the work without doing it. PreInit and PostInit of one manager run back to back, so
    /// its PostInit comes before the turn of those listed later; the order in s_frames matters.
    /// </summary>
    private static Action Make<T>()
        where T : ManagerBase<T>, new() =>
        static () =>
        {
            ManagerBase<T>.PreInit();
            ManagerBase<T>.PostInit();
        };

    /// <summary>
    /// Climbs the base types to the closed StaticsBase: for StaticsAssetDownloadReward that is
    /// StaticsBase with its own three type arguments. Null means the type is no table.
    /// </summary>
    private static Type? TableBase(Type type)
    {
        for (var at = type.BaseType; at is not null; at = at.BaseType)
            if (at.IsGenericType && at.GetGenericTypeDefinition() == typeof(StaticsBase<,,>))
                return at;
        return null;
    }

    /// <summary>
    /// Looks in this assembly alone and drops abstract and open generic types, which cannot be
    /// created.
    /// </summary>
    private static List<Type> Types(Func<Type, bool> isWanted) =>
        [.. typeof(ProgramLoader).Assembly.GetTypes().Where(type => !type.IsAbstract && !type.IsGenericTypeDefinition && isWanted(type))];

    /// <summary>
    /// An error is logged and goes no further, so one broken table, document or manager does not
    /// stop the rest of the load.
    /// </summary>
    private static void Try(Action action, string what)
    {
        try
        {
            action();
        }
        catch (Exception error)
        {
            Log.Error($"{what}\n{error}");
        }
    }
}
