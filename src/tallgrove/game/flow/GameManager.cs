using System.Collections;
using static Tallgrove.Boot.SceneSelector;

namespace Tallgrove.Game;

/// <summary>What the states of the game work with.</summary>
public sealed class GameManagerField
{
    private Chapter? _chapter;

    public UIManager? UIManager { get; set; }
    public PlayerStatView? StatView { get; set; }
    public Chapter? Chapter => _chapter.Exists() ? _chapter : _chapter = SceneObject.Find<Chapter>();
}

/// <summary>Runs a visit to a chapter, from its first frame to the way out. Whoever leaves the chapter does it here.</summary>
public sealed class GameManager : BehaviourBase, IPrepared
{
    /// <summary>What every chapter copies in its first frames is read together with its scene.</summary>
    private static readonly string[] s_needs =
    [
        "Pool/Effect/EffectPool",
        "Pool/IngameObject/IngameObjectPool",
        "Pool/UI/UIPool",
        "GameManager/UIManager",
        "AllyTag/AllyTagButton",
        "AllyTag/AllyTagWorld",
        "Quest/UI/QuestCardCanvas",
    ];

    private static GameManager? _instance;

    private readonly GameManagerField _field = new();
    private GameManagerFSM? _fsm;

    static GameManager() => Restart.Register(() => _instance = null);

    public static GameManagerStateType CurrentStateKey => _instance.Alive()?._fsm?.CurrentStateKey ?? GameManagerStateType.Unknown;

    /// <summary>There is a chapter, and it is still being filled and wired.</summary>
    public static bool IsComing => _instance.Exists() && CurrentStateKey is GameManagerStateType.Unknown or GameManagerStateType.Init;

    public static GameManager? Get()
    {
        if (!_instance.Exists())
            _instance = SceneObject.Find<GameManager>();
        if (!_instance.Exists())
            Log.Error("GameManager not found");
        return _instance.Alive();
    }

    public static void DEV_LoadNextChapter() => SceneObject.Find<GameManager>()?.TryLoadScene(EScene.Chapter2);

    public static void DEV_LoadChapter1() => SceneObject.Find<GameManager>()?.ChangeChapterScene(EScene.Chapter1);

    /// <summary>False while the chapter is being left already, and when the other one is still to be downloaded.</summary>
    public bool RequestChapterMove(EScene sceneID) => _instance.Alive()?.TryLoadScene(sceneID) ?? false;

    public bool TryLoadScene(EScene sceneID)
    {
        if (_fsm is null || CurrentStateKey == GameManagerStateType.Quit)
            return false;
        if (sceneID == EScene.Chapter2 && !ChapterDownloadManager.IsDownloaded)
        {
            ChapterDownloadManager.ShowPopUpView(
                onAccept: null,
                onReject: null,
                onFailed: null,
                EDownloadPopupMode.Optional,
                EDownloadContentType.Default,
                useScheduler: true,
                moveToChapter2OnFinish: true
            );
            return false;
        }
        ChangeChapterScene(sceneID);
        return true;
    }

    public void LoadScene(EScene sceneID) => TryLoadScene(sceneID);

    public void ChangeChapterScene(EScene sceneID)
    {
        if (CurrentStateKey == GameManagerStateType.Quit)
            return;
        BGMManager.Stop();
        UserManager.ConvertResource(saveIfChanged: false);
        _fsm?.ChangeState(GameManagerStateType.Quit, new GameManagerState_Quit.StartParam { OverrideSceneType = sceneID });
    }

    // ---- a visit

    void IPrepared.Prepare()
    {
        foreach (var template in s_needs)
            Assets.Load<SceneObject>(template);
        Assets.Load<EnemyPresetDatabase>(EnemyPresetDatabase.RESOURCE_PATH);
    }

    protected override void OnStart() => StartRoutine(Co_Start());

    private IEnumerator Co_Start()
    {
        _instance = this;
        OnLeaveScene += LeaveField;
        while (!ProgramLoader.IsLoaded || !Navigation.IsMeasured)
            yield return null;
        yield return null; // the chapter comes in this frame
        Portal.OnEnterPlace += LoadScene;
        Building_GeneratorShip.OnEnterPlace += LoadScene;
        ChapterDownloadManager.OnFinishDownload += LoadScene;
        Application.FocusChanged += OnFocusChanged;
        Application.Paused += OnPaused;
        foreach (var fill in GameManagerState_Init.Filling)
        {
            Guard.Try(fill);
            yield return null;
        }
        if (Loading.IsShowing)
        {
            // making a land leaves gaps of 20 to 60 MB that no other collection closes. It halts all, so it comes before the tune
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
            yield return null;
        }
        _fsm = new GameManagerFSM();
        _fsm.Init(this, _field);
        Guard.Try(AnalyticsHelper.BeginVisit);
    }

    protected override void OnUpdate() => _fsm?.Update();

    protected override void OnDestroy()
    {
        Portal.OnEnterPlace -= LoadScene;
        Building_GeneratorShip.OnEnterPlace -= LoadScene;
        ChapterDownloadManager.OnFinishDownload -= LoadScene;
        Application.FocusChanged -= OnFocusChanged;
        Application.Paused -= OnPaused;
        OnLeaveScene -= LeaveField;
        _fsm?.Release();
        _fsm = null;
        if (_instance == this)
            _instance = null;
    }

    /// <summary>Whoever looks away may not come back. Whoever comes back may have slept over midnight.</summary>
    private static void OnFocusChanged(bool hasFocus)
    {
        if (hasFocus)
            RefillCurrencyManager.ForceCheck();
        else
            SaveDataManager.FlushAllDatas();
    }

    /// <summary>Who looked elsewhere while the game went on has more to keep when he minimises it.</summary>
    private static void OnPaused(bool isPaused)
    {
        if (isPaused)
            SaveDataManager.FlushAllDatas();
    }

    /// <summary>Whoever changes the scene without asking here still leaves nothing behind.</summary>
    private void LeaveField()
    {
        if (CurrentStateKey != GameManagerStateType.Quit)
            _fsm?.ChangeState(GameManagerStateType.Quit, new GameManagerState_Quit.StartParam { UseAutoSceneLoading = false });
    }
}
