/*
 * Builds up a visit to a chapter. _Init subscribes to the pop-ups and counts the daily login, then
 * _Start finds the chapter and the screen and hands them to Co_Connect, which wires the features
 * over several frames and moves on to Opening. Most of its steps run inside Guard.Try, so that
 * they fail one by one. The wiring must outlast this state, so it is taken down in _Release and
 * not on the change to Opening.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>Wires the field, the main screen and the features to each other. What it has wired stays so for the whole visit.</summary>
public sealed partial class GameManagerState_Init() : GameManagerState(GameManagerStateType.Init)
{
    private const string PATH = "GameManager/";
    private const string STAT_VIEW_PATH = "Character/PlayerStatView";
    private const string KEY_DAILY_LOGIN = "daily_login";

    /// <summary>
    /// One reference for all open pop-ups together: taken with the first, given back with the last.
    /// </summary>
    private SimpleRefCounter.Unit? _disableDamageRef_Popup;
    private IDisposable? _developerTools;

    /// <summary>
    /// What the field holds in numbers. It comes before this state, a piece in each frame, so that the loading bar can move.
    /// </summary>
    public static IEnumerable<Action> Filling => [EffectPool.Init, UIPool.Init, IngameObjectPool.Init, .. ZoneManager.EnemyPlacements];

    protected override void _Init(object? initParam)
    {
        base._Init(initParam);
        StageHelper.RegistPlayer(Player);
        PopupManager.OnShowPopup += OnShowPopup;
        PopupManager.OnHidePopup += OnHidePopup;
        CheckDailyLogin();
    }

    /// <summary>
    /// May follow a _Start that gave up early, so each step also has to work when nothing was
    /// wired. Removing OnAddCurrency without a subscription does nothing.
    /// </summary>
    protected override void _Release()
    {
        PopupManager.OnShowPopup -= OnShowPopup;
        PopupManager.OnHidePopup -= OnHidePopup;
        CurrencyManager.OnAddCurrencyAmount -= OnAddCurrency;
        _disableDamageRef_Popup?.Expire();
        _disableDamageRef_Popup = null;
        _developerTools?.Dispose();
        _developerTools = null;
        StageHelper.UnregistedAll();
        base._Release();
    }

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        // The order matters: FindUIManager writes to Field with no check of its own, and it may
        // create a screen, so it comes last.
        if (Field is null || !Chapter.Exists(out var chapter) || FindUIManager() is not { } screen)
        {
            Log.Error("[GameManagerState_Init] - [_Init] Field의 필드에 null이 있어 초기화 작업을 실패했습니다.");
            return;
        }
        StageHelper.RegistEnableJoypad(screen.EnableJoypad, screen.CancelJoypadInput);
        StartCoroutine(Co_Connect(chapter, screen));
    }

    /// <summary>In frames of their own, for the sake of the loading bar.</summary>
    private IEnumerator Co_Connect(Chapter chapter, UIManager screen)
    {
        // The screen comes before the chapter, whose Co_Init is handed its experience and health
        // displays.
        Guard.Try(() =>
            screen.Init(
                chapter.CreateJoypadInputContext(),
                ShowOptions,
                onClickCurrencyInventory: OnClickCurrencyInventory,
                onClickCargoRVBtn: CargoRVManager.ShowPopupView
            )
        );
        yield return null;
        yield return chapter.Co_Init(screen.TextView.Show_Exp, screen.OnChangedHP);
        SideMenuManager.RegisterSideMenu(ESideMenuContentType.GameOption, ShowOptions, "Icons/Settings/Setting", LocaleKey.BUTTON_SETTING);
        Guard.Try(() => SetUpCurrencies(screen));
        yield return null;
        // Ally tags, treasure boxes and the view of blessings need a player and are left out
        // without one. The rest goes on.
        if (Player.Exists(out var player))
        {
            Guard.Try(() => AllyTagManager.SetupAllyTag(player.ChangeAllyModel, player.ChangeDefaultModel, chapter.SetActiveAlly));
            Guard.Try(() => InitTreasureBoxManager(player, screen));
            Guard.Try(() => ShowStatChanges(player));
        }
        // Run in this order, with what has been paid for handed over before the shop is prepared.
        Action[] features =
        [
            ShopManager.TryHandOverPaid,
            ShopManager.Prepare,
            AllyTrialManager.TryActiveTrial,
            AllyStatueGradeManager.SkipPrevChapterQuestIfCompleted,
            AllyStatueGradeManager.RefreshData,
        ];
        foreach (var begin in features)
            Guard.Try(begin); // one that fails must not keep the player at the gate
        yield return null;
        // Stands after the features and a further frame, so that health is filled up to the final
        // maximum. Without the effect, as nobody was hurt.
        Player.Alive()?.RestoreHPWithFX(isPlayFX: false); // all that makes it strong is known only now
        Guard.Try(() => SetUpGuidance(chapter, screen));
        _developerTools = DeveloperTools.Running?.OpenInChapter(() =>
            ChangeState(GameManagerStateType.Quit, new GameManagerState_Quit.StartParam())
        );
        CombatStatToastViewManager.SetEnabled(true);
        Guard.Try(UserManager.RefreshCargoAll);
        Guard.Try(CodexManager.PostProcessing);
        SimpleLoading.HidePartsOfScreen();
        // Only waits for now: the zone is enabled once the loading screen has gone, whatever state
        // is current by then.
        StartCoroutine(Co_InitZone());
        // There is no yield after this, so the lines below still run in the same pass of the
        // coroutine.
        ChangeState(GameManagerStateType.Opening);
        Guard.Try(HandOverWhatWasPassedBy);
        Guard.Try(BeginAccount);
        if (SimpleLoading.IsVisibleFullOfScreen)
            SimpleLoading.HideFullOfScreen(null);
    }

    private void BeginAccount()
    {
        AccountManager.Init(null);
        AccountSignPolicy.AskWhichGame(() => ChangeState(GameManagerStateType.Quit, new GameManagerState_Quit.StartParam()));
    }

    private void ShowOptions() =>
        OptionManager.ShowOptionPopup(() => ChangeState(GameManagerStateType.Quit, new GameManagerState_Quit.StartParam()));

    /// <summary>A blessing that ends is told with what it was worth.</summary>
    private void ShowStatChanges(PlayableCharacter player)
    {
        // Without the template, changes of buffs are simply not shown, and play goes on.
        if (!Assets.Load<PlayerStatView>(STAT_VIEW_PATH).Exists(out var template))
            return;
        var view = Field!.StatView = Templates.Copy(template);
        view.Init();
        player.RegistChangedBuff(view.Show);
    }

    private static void SetUpGuidance(Chapter chapter, UIManager screen)
    {
        RenewOnboardingManager.SetCamController(chapter.Cam);
        RenewOnboardingManager.ChangeScaleAndFromDistanceByLevel(UserManager.Level);
        RenewOnboardingManager.CompleteTutorialOnboarding();
        // Null is handed on if the player is gone.
        QuestManager.BindPlayerTF(chapter.Player.Alive()?.Object);
        QuestManager.SetupQuestView();
        QuestManager.ExcutePostProcessing();
        AttendManager.SetHamburgerButtonRTF(screen.GetHamburgerButtonRTF());
        AttendManager.TryCheckDayChange();
    }

    private void InitTreasureBoxManager(PlayableCharacter player, UIManager screen)
    {
        // The data has to be set before the boxes are asked for. The Hidden and LevelUp boxes come
        // here, while the Field box is left to the InGame state, which brings it after a delay.
        TreasureBoxManager.SetInitData(screen.TreasureBoxIndicatorView, player.Object, screen.EnableJoypad);
        ApplyPlayerView();
        TreasureBoxManager.RegenTreasureBox(EConditionType.Hidden, default, 0);
        TreasureBoxManager.RegenTreasureBox(EConditionType.LevelUp, default, 0);
    }

    private UIManager? FindUIManager()
    {
        // Tries the known screen first, then one that lies in the scene, and only then copies the
        // template from GameManager/UIManager. This way a second screen is not made beside an
        // existing one.
        var screen = UIManager.Alive() ?? SceneObject.Find<UIManager>();
        if (!screen.Exists() && Assets.Load<UIManager>(PATH + nameof(Game.UIManager)) is { } template)
            screen = Templates.Copy(template);
        if (!screen.Exists())
            Log.Error($"[GameManagerState_Init] - [TryAssignField] {nameof(Game.UIManager)} 프리팹이 없습니다.");
        // Field takes the result even if it is null, and _Start then gives up.
        return Field!.UIManager = screen.Alive();
    }

    /// <summary>The first zone is entered when the loading screen has gone.</summary>
    private static IEnumerator Co_InitZone()
    {
        while (Loading.IsShowing)
            yield return null;
        ZoneManager.EnableFirstZone("Load");
    }

    private static void CheckDailyLogin()
    {
        // Year and day of the year in one number: day 36 of the year 2000 gives 20000036. A day
        // has at most three digits, so two years cannot clash. The day changes at midnight UTC,
        // not at local midnight.
        var today = Time.UtcNow.Year * 10000 + Time.UtcNow.DayOfYear;
        if (Preferences.GetInt(KEY_DAILY_LOGIN) == today)
            return;
        // Stored before counting, so that a second visit on the same day returns above.
        Preferences.Set(KEY_DAILY_LOGIN, today);
        EventCollector.AddEventCount(EGlobalEventType.DailyLogin);
    }

    private void OnShowPopup(IPopup popup)
    {
        // A second pop-up over the first takes no further reference, because OnHidePopup gives
        // back just one.
        _disableDamageRef_Popup ??= CharacterBase.DisableDamage();
        WorldMapManager.HideWorldMap(); // it would lie below
    }

    private void OnHidePopup(IPopup popup)
    {
        // With two open, closing one still leaves HasShowing true, and damage stays off until the
        // other closes too.
        if (PopupManager.HasShowing)
            return;
        _disableDamageRef_Popup?.Expire();
        _disableDamageRef_Popup = null;
    }
}
