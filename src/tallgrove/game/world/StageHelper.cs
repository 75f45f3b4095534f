/*
 * Gives the game one static place to reach the player, the joypad, the main screen and shared data
 * providers. Objects and callbacks are registered here first, then callers read them through the
 * getters or fire them through Guard.TellAll, and UnregistedAll drops them when the chapter is
 * left. The getters can return null, so callers must be ready for that. SetVisibleMainUI goes
 * through the screen's groups and leaves the excluded ones as they are. While the film flag is on,
 * requests to show are dropped and requests to hide still go through.
 */
namespace Tallgrove.Game;

/// <summary>What stands on the main screen, for whoever hides it but for some.</summary>
[Flags]
public enum EUIGroup
{
    None = 0,
    /// <summary>
    /// From here on each group has its own bit, so they combine: Currency | Quest is 3. A new group
    /// needs the next free power of two.
    /// </summary>
    Currency = 1,
    Quest = 2,
    Notification = 4,
    Interaction = 8,
    Gameplay = 16,
    Onboarding = 32,
    Cinematic = 64,
    RV = 128,
    WorldMap = 256,
    SpeechBubble = 512,
    MiddleUIView = 1024,
    WorldButton = 2048,
    /// <summary>
    /// -1 has all bits set, so excluding All makes SetVisibleMainUI change no group.
    /// </summary>
    All = -1,
}

/// <summary>Where everybody finds the player, the stick and the main screen, and what the chapter's features ask of one another.</summary>
public static partial class StageHelper
{
    private static readonly Dictionary<Type, object> _dataProviders = Restart.Emptied(new Dictionary<Type, object>());

    private static PlayableCharacter? _player;
    /// <summary>
    /// Held apart from _player because RegistPlayerTF can set a transform for which no character is
    /// known.
    /// </summary>
    private static SceneObject? _playerTF;
    private static SceneObject? _topUIViewTF;
    private static Action<bool>? _onEnableJoypad;
    private static Action<bool>? _onSetVisibleMiddleUIView;
    private static Action<bool>? _onSetVisibleWorldButton;
    private static Action<bool>? _onSetVisibleIngameView;
    private static Action<bool>? _onSetVisibleResourcesInfoView;
    private static Action<SceneObject>? _onSetParentToTopUIView;
    private static Action? _onCancelJoypadInput;
    /// <summary>
    /// The screen log setting from before filming, put back when filming ends.
    /// </summary>
    private static bool _savedUseDebugLogScreen = true;

    /// <summary>A developer films the field, and nothing may come into the picture.</summary>
    public static bool DEV_IsFilmUiHideActive { get; private set; }

    static StageHelper() =>
        Restart.Register(() =>
        {
            // Leaving a chapter keeps the ingame view callback and the film state. A restart must
            // clear them as well, hence the extra assignment after this call.
            UnregistedAll();
            (_onSetVisibleIngameView, DEV_IsFilmUiHideActive, _savedUseDebugLogScreen) = (null, false, true);
        });

    // ---- who is here

    public static void RegistPlayer(PlayableCharacter? player)
    {
        // A missing player is logged and the earlier registration stays, so passing null does not
        // unregister anybody.
        if (IsThere(player.Exists(), "player"))
            (_player, _playerTF) = (player, player!.Object);
    }

    public static void RegistPlayerTF(SceneObject? playerTF)
    {
        // The character is kept only if it belongs to this very transform. Otherwise GetPlayer
        // would hand out one character while GetPlayerTF points at another object.
        if (IsThere(playerTF.Exists(), "player transform"))
            (_playerTF, _player) = (playerTF, _player.Alive()?.Object == playerTF ? _player : null);
    }

    public static void RegistEnableJoypad(Action<bool>? onEnable, Action? onCancel)
    {
        // Only onEnable is required. Both are replaced together, so a null onCancel also removes
        // the previous cancel callback.
        if (IsThere(onEnable is not null, "joypad callback"))
            (_onEnableJoypad, _onCancelJoypadInput) = (onEnable, onCancel);
    }

    public static void RegisterSetParentToTopUIView(Action<SceneObject>? callback)
    {
        if (IsThere(callback is not null, "SetParentToTopUIView callback"))
            _onSetParentToTopUIView = callback;
    }

    public static void RegisterTopUIViewTF(SceneObject? topUIViewTF)
    {
        if (IsThere(topUIViewTF.Exists(), "topUIViewTF"))
            _topUIViewTF = topUIViewTF;
    }

    /// <summary>
    /// Holds one view at a time: a new registration replaces the last, as it does for the ingame
    /// view.
    /// </summary>
    public static void RegistSetVisibleMiddleUIView(Action<bool> callback) => _onSetVisibleMiddleUIView = callback;

    public static void RegistSetVisibleIngameView(Action<bool> callback) => _onSetVisibleIngameView = callback;

    /// <summary>
    /// World buttons and resource views add up instead, and all registered callbacks are told. One
    /// registered twice is called twice and has to be unregistered twice.
    /// </summary>
    public static void RegistSetVisibleWorldButton(Action<bool> callback) => _onSetVisibleWorldButton += callback;

    public static void RegistSetVisibleResourcesInfoView(Action<bool> callback) => _onSetVisibleResourcesInfoView += callback;

    /// <summary>
    /// Removing a callback that is not the current one changes nothing. If A registers, B replaces
    /// it and A unregisters late, B stays.
    /// </summary>
    public static void UnregistSetVisibleMiddleUIView(Action<bool> callback) => _onSetVisibleMiddleUIView -= callback;

    public static void UnregistSetVisibleIngameView(Action<bool> callback) => _onSetVisibleIngameView -= callback;

    public static void UnregistSetVisibleWorldButton(Action<bool> callback) => _onSetVisibleWorldButton -= callback;

    public static void UnregistSetVisibleResourcesInfoView(Action<bool> callback) => _onSetVisibleResourcesInfoView -= callback;

    public static void RegisterDataProvider<T>(T? provider)
        where T : class
    {
        // The key is the type argument, not the provider's runtime class. What is registered as an
        // interface must be asked for by that same interface. A second provider of a type replaces
        // the first.
        if (IsThere(provider is not null, typeof(T).Name))
            _dataProviders[typeof(T)] = provider!;
    }

    /// <summary>None: whoever has the data is not in this chapter.</summary>
    public static T? GetDataProvider<T>()
        where T : class
    {
        if (_dataProviders.TryGetValue(typeof(T), out var provider))
            return provider as T;
        Log.Error($"[StageHelper] {typeof(T).Name} is not registered or has been unregistered.");
        return null;
    }

    /// <summary>The chapter is left.</summary>
    public static void UnregistedAll()
    {
        (_player, _playerTF, _topUIViewTF, _onEnableJoypad, _onCancelJoypadInput) = (null, null, null, null, null);
        _onSetParentToTopUIView = null;
        _onSetVisibleMiddleUIView = null;
        _onSetVisibleWorldButton = null;
        _onSetVisibleResourcesInfoView = null;
        _dataProviders.Clear();
    }

    public static PlayableCharacter? GetPlayer() => _player.Alive();

    public static bool IsPlayerCarryingEgg => GetPlayer() is { IsCarry: true };

    public static SceneObject? GetPlayerTF() => _playerTF.Alive();

    public static SceneObject? GetTopUIViewTF() => _topUIViewTF.Alive();

    /// <summary>
    /// Logs the refusal and hands the condition back, so each registration can check and report in
    /// one if.
    /// </summary>
    private static bool IsThere(bool exists, string what)
    {
        if (!exists)
            Log.Error($"[StageHelper] Cannot register a null {what}.");
        return exists;
    }

    /// <summary>Arrows lead the player there, until they are stopped.</summary>
    public static NavigatorUnit.PlayInfo PlayTargetNavigatorFromPlayer(SceneObject? target) =>
        target.Exists() ? GlobalNavigator.Play(ENavigator.Target, GetPlayerTF(), target) : default;

    // ---- stick and main screen

    public static void EnableJoypad(bool isEnabled) => Guard.TellAll(_onEnableJoypad, isEnabled);

    public static void CancelJoypadInput() => Guard.TellAll(_onCancelJoypadInput);

    public static void SetParentToTopUIView(SceneObject element) => Guard.TellAll(_onSetParentToTopUIView, element);

    /// <summary>
    /// Goes through Show rather than straight to the callback, so that a view cannot reappear
    /// during filming.
    /// </summary>
    public static void SetVisibleIngameView(bool isVisible) => Show(_onSetVisibleIngameView, isVisible);

    public static void SetVisibleMiddleUIView(bool isVisible) => Show(_onSetVisibleMiddleUIView, isVisible);

    public static void ShowResourcesInfoView() => Show(_onSetVisibleResourcesInfoView, true);

    public static void HideResourcesInfoView() => Show(_onSetVisibleResourcesInfoView, false);

    /// <summary>Whoever hides it for a while takes <see cref="MainScreen.Hide"/>, which gives it back.</summary>
    public static void SetVisibleMainUI(bool isVisible, EUIGroup excludeGroups)
    {
        // Only showing is refused. Hiding must pass, since DEV_SetFilmUiHide sets the flag before
        // it hides the screen through this method.
        if (isVisible && DEV_IsFilmUiHideActive)
            return;
        if (Has(EUIGroup.Currency))
        {
            CurrencyHUD.SetInteractablePlusBtn(isVisible);
            CurrencyInventoryView.SetVisibility(isVisible);
        }
        if (Has(EUIGroup.Notification))
            IntervalToastMessage.SetVisibility(isVisible);
        if (Has(EUIGroup.Quest))
            QuestManager.SetVisibilityPanelView(isVisible);
        if (Has(EUIGroup.Onboarding))
        {
            RenewOnboardingManager.SetMSGVisibility(isVisible);
            RenewOnboardingManager.SetWolrdVisibility(isVisible);
        }
        if (Has(EUIGroup.SpeechBubble))
            SpeechBubbleManager.SetVisible(isVisible);
        if (Has(EUIGroup.Interaction))
        {
            OverlayButtonManager.SetVisibleRoot(isVisible);
            BuildingInteractionButtonView.SetVisible(isVisible);
        }
        if (Has(EUIGroup.Cinematic))
            CinematiceUIBridge.SetActiveUI(isVisible);
        if (Has(EUIGroup.Gameplay))
        {
            GlobalNavigator.IsVisible = isVisible;
            TreasureBoxManager.SetIndicatorVisibility(isVisible);
            SuddenEnemyManager.SetVisibleUI(isVisible);
            RVEggManager.SetVisibleView(isVisible);
            BotManager.SetVisibleBotHUD(isVisible);
        }
        // Told directly, without Show, because the film check at the top has already covered it.
        if (Has(EUIGroup.MiddleUIView))
            Guard.TellAll(_onSetVisibleMiddleUIView, isVisible);
        if (Has(EUIGroup.WorldButton))
            Guard.TellAll(_onSetVisibleWorldButton, isVisible);
        if (Has(EUIGroup.WorldMap) && !isVisible)
            WorldMapManager.HideWorldMap(); // it comes back only when it is asked for

        // True for groups not excluded. With Currency | Quest, 3 & 2 is 2, so Quest is left alone,
        // while 3 & 4 is 0, so Notification is switched.
        bool Has(EUIGroup group) => (excludeGroups & group) == 0;
    }

    public static void DEV_SetFilmUiHide(bool hide)
    {
        // Has to come before the visibility calls: when filming ends, a flag still on would make
        // them drop the request to show.
        DEV_IsFilmUiHideActive = hide;
        // The right side of the tuple is read before anything is assigned, so the old log setting
        // is saved before the log is switched off.
        if (hide)
        {
            (_savedUseDebugLogScreen, ScreenLogPrinter.Instance.UseDebugLogScreen) = (ScreenLogPrinter.Instance.UseDebugLogScreen, false);
            ZoneManager.DEV_HideZoneEnteringViewForFilm();
        }
        SetVisibleIngameView(!hide);
        SetVisibleMainUI(!hide, EUIGroup.None);
        if (!hide)
            ScreenLogPrinter.Instance.UseDebugLogScreen = _savedUseDebugLogScreen;
    }

    private static void Show(Action<bool>? view, bool isVisible)
    {
        // Hiding always passes, showing only while nobody films.
        if (!isVisible || !DEV_IsFilmUiHideActive)
            Guard.TellAll(view, isVisible);
    }
}
