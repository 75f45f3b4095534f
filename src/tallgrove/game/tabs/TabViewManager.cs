using System.Collections;

namespace Tallgrove.Game;

/// <summary>
/// Screens that are tabs of one another. Each feature registers its tab and calls <see cref="Show"/> when its screen opens;
/// the strip, and the end of the screen before, follow by themselves.
/// </summary>
public sealed partial class TabViewManager : ManagerBase<TabViewManager>
{
    /// <summary>Nobody waits for a screen any longer.</summary>
    private const double LONGEST_OPENING = 10;

    private readonly Dictionary<ETabContentType, TabContext> _contextList = [];
    private readonly Dictionary<int, TabViewHandler> _activeHandlers = [];
    private TabViewController _viewController = null!;
    private TabViewCinematicSaveData _saveData = null!;
    private Routine? _opening;

    public override string LoggerColorHex => "#6b8e23";

    /// <param name="show">Opens the screen and calls back when it is there.</param>
    public static void RegisterTabContext(
        ETabContentType tabContentType,
        TabContext.ShowDelegate? show,
        Action? hide,
        Func<bool>? checkActiveTab = null,
        Func<bool>? checkActiveRedDot = null,
        Func<bool>? checkActiveGuideHand = null
    )
    {
        if (tabContentType == ETabContentType.Unknown)
            Log.Warning("Unknown 타입은 등록할 수 없습니다.");
        else
            Instance?._contextList.TryAdd(
                tabContentType,
                new TabContext(show, hide, checkActiveTab, checkActiveRedDot, checkActiveGuideHand)
            );
    }

    public static void UnregisterTabContext(ETabContentType tabContentType) => Existing?._contextList.Remove(tabContentType);

    /// <param name="canvasSortOrder">That of the screen; the strip lies just above.</param>
    /// <param name="screen">The strip goes with it, whoever closes it. None: only its own button closes it.</param>
    public static TabViewHandler? Show(ETabContentType tabContentType, int canvasSortOrder, IPopup? screen = null) =>
        Instance?.OnShow(tabContentType, canvasSortOrder, screen);

    /// <summary>The strip of this tab's group, as long as it is open: the same while the player goes from tab to tab.</summary>
    public static TabViewHandler? FindStrip(ETabContentType tabContentType) =>
        Existing is { } manager && FindGroup(tabContentType) is { } group ? manager._activeHandlers.GetValueOrDefault(group.GroupID) : null;

    /// <summary>For the way to the tab: not before the player can open it.</summary>
    public static bool HasRedDot(ETabContentType tabContentType) =>
        Existing?._contextList.GetValueOrDefault(tabContentType) is { } context && context.CheckActiveTab() && context.CheckActiveRedDot();

    public static void SetAllTabsInteractable(bool interactable) => Existing?._viewController.SetAllTabsInteractable(interactable);

    public static void SetAllTabsStore(bool isStore, float delay) => Existing?._viewController.SetAllTabsStore(isStore, delay);

    public static OnboardingInfo? GetOnboardingTabButton(ETabContentType currentTab, ETabContentType targetTab) =>
        IsInited ? Instance!._viewController.GetOnboardingTabButton(currentTab, targetTab) : null;

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
        {
            Logger.Error(nameof(OnPreInit), "SaveData is null");
            return false;
        }
        _viewController = new TabViewController(_contextList.GetValueOrDefault, TryChangeTab, CloseTab);
        PopupManager.OnHidePopup += OnHidePopup;
        return true;
    }

    protected override void OnRelease()
    {
        PopupManager.OnHidePopup -= OnHidePopup;
        _viewController.Release();
    }

    private TabViewHandler? OnShow(ETabContentType type, int canvasSortOrder, IPopup? screen)
    {
        if (FindGroup(type) is not { } group)
            return null;
        if (_activeHandlers.TryGetValue(group.GroupID, out var handler))
        {
            var previous = handler.GetTabContentType();
            handler.Screen = screen; // before the one before goes
            _viewController.RefreshView(previous, type, canvasSortOrder);
            if (previous != type && _contextList.GetValueOrDefault(previous)?.Hide is { } hide)
            {
                Guard.TellAll(hide);
                Application.StartRoutine(Co_TellOrdersSoon());
            }
        }
        else if ((handler = _viewController.ShowView(group, type, canvasSortOrder)) is not null)
        {
            handler.Screen = screen;
            _activeHandlers[group.GroupID] = handler;
        }
        ReserveCinematics(group);
        return handler;
    }

    /// <summary>
    /// The new screen has moved down with the old one's end, but could not take the strip along: its handler comes only now.
    /// </summary>
    private static IEnumerator Co_TellOrdersSoon()
    {
        yield return CoroutineUtil.WaitForEndOfFrame;
        PopupManager.RefreshOrders();
    }

    private void TryChangeTab(ETabContentType type)
    {
        var isOpen = _activeHandlers.Values.Any(handler => handler.GetTabContentType() == type);
        if (!isOpen && _opening is null or { IsOver: true } && FindContext(type)?.Show is { } show)
            _opening = Application.StartRoutine(Co_Open(show));
    }

    private static IEnumerator Co_Open(TabContext.ShowDelegate show)
    {
        var isThere = false;
        show(() => isThere = true);
        SimpleLoading.ShowPartsOfScreen();
        yield return CoroutineUtil.WaitForSecondsRealtimeOrUntil(LONGEST_OPENING, () => isThere);
        SimpleLoading.HidePartsOfScreen();
    }

    private void OnHidePopup(IPopup popup)
    {
        foreach (var (groupID, handler) in _activeHandlers)
        {
            if (handler.Screen != popup)
                continue;
            _viewController.PutAway(handler.GetTabContentType());
            handler.Expire();
            _activeHandlers.Remove(groupID);
            PlayReservedCinematics();
            return;
        }
    }

    private void CloseTab(ETabContentType type)
    {
        if (FindGroup(type) is { } group && _activeHandlers.Remove(group.GroupID, out var handler))
            handler.Expire();
        Guard.TellAll(FindContext(type)?.Hide);
        PlayReservedCinematics();
    }

    private static TabViewGroup? FindGroup(ETabContentType type)
    {
        foreach (var group in StaticsTabView.GetAllGroups())
        {
            foreach (var tab in group.Tabs)
                if (tab.ContentType == type)
                    return group;
        }
        Log.Warning($"{type} 그룹이 존재하지 않습니다.");
        return null;
    }

    private TabContext? FindContext(ETabContentType type)
    {
        if (_contextList.TryGetValue(type, out var context))
            return context;
        Log.Warning($"{type} 타입은 등록되어 있지 않습니다.");
        return null;
    }
}
