using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.UI;

/// <summary>All popups of the game: one of each kind, and the order in which those lie that show.</summary>
public sealed class PopupManager : ManagerBase<PopupManager>
{
    private const string RESOURCES_PATH = "UI/PopupManager";
    private const int DEFAULT_ORDER = 150;
    private const int SYSTEM_ORDER = 1500;
    private const int SHOWING_ORDER_INTERVAL = 50;

    [Lasting]
    private static int s_turns;

    private readonly Dictionary<(Type Type, string Variant), IPopup> _dict = [];
    private readonly List<IPopup> _showingPopupList = [];
    private readonly List<IPopup> _systemShowingPopupList = [];
    private PopupManagerBehaviour? _behaviour;

    /// <summary>Raised when it stands in the list and all have their order.</summary>
    public static event Action<IPopup>? OnShowPopup;
    public static event Action<IPopup>? OnHidePopup;

    static PopupManager() => Restart.Register(() => OnShowPopup = OnHidePopup = null);

    public static bool HasShowing =>
        IsInited && Instance is { } all && (all._showingPopupList.Count > 0 || all._systemShowingPopupList.Count > 0);

    /// <summary>Shows, or has been asked for: its view takes some frames to make, and on a slow machine longer.</summary>
    public static bool IsAnyOpen
    {
        get
        {
            if (HasShowing)
                return true;
            if (IsInited && Instance is { } all)
                foreach (var popup in all._dict.Values)
                    if (popup.IsShowing)
                        return true;
            return false;
        }
    }

    /// <summary>A popup lies above it.</summary>
    public static bool IsCovered(SceneComponent view) => HasShowing && AutoPlayButtonUtil.GetSortingOrder(view) < Instance!.TopOrder;

    /// <summary>Makes the one popup of its kind for what the feature hands over.</summary>
    public static bool TryCreatePopup<T>(PopupContextBase? context, [NotNullWhen(true)] out T? popup)
        where T : class, IPopup, new()
    {
        popup = null;
        if (Instance is not { } manager)
        {
            Log.Error("[PopupManager] Popup dictionary is not initialized.");
            return false;
        }
        return manager.OnTryCreatePopup(context, out popup);
    }

    /// <summary>For a popup that no manager keeps: made when it is first wanted. None while the game is taken down.</summary>
    public static TPopup? Take<TPopup, TContext>()
        where TPopup : class, IPopup, new()
        where TContext : PopupContextBase, new() =>
        Instance is not { } manager
            ? null
            : manager._dict.GetValueOrDefault((typeof(TPopup), "")) as TPopup
                ?? (manager.OnTryCreatePopup(new TContext(), out TPopup? popup) ? popup : null);

    public static void DestroyPopup<T>(ref T? popup)
        where T : class, IPopup
    {
        if (popup is not null)
            Instance?.OnDestroyPopup(popup);
        popup = null;
    }

    public static void HideAllPopup()
    {
        if (!HasShowing)
            return;
        foreach (var popup in Instance!.Showing().ToList())
            popup.Hide(skipAnim: true);
    }

    /// <summary>Frees the views of all popups. They stay usable.</summary>
    public static void DestroyAllPopupHierarchy()
    {
        if (IsInited)
            foreach (var popup in Instance!._dict.Values.ToList())
                popup.DestoryHierarchy();
    }

    internal static int TakeTurn() => ++s_turns;

    /// <summary>Tells all that show where they lie.</summary>
    public static void RefreshOrders()
    {
        if (!HasShowing)
            return;
        Instance!.SetOrders(Instance._showingPopupList);
        Instance.SetOrders(Instance._systemShowingPopupList);
    }

    /// <summary>Those that showing popups offer to automatic play.</summary>
    public static IEnumerable<IAutoPlayable> GetShowingAutoPlayables() => HasShowing ? Instance!.Showing().OfType<IAutoPlayable>() : [];

    protected override bool OnPreInit()
    {
        if (Overlay.Make<PopupManagerBehaviour>(RESOURCES_PATH).Exists(out _behaviour))
            return true;
        Log.Error("[PopupManager] PopupManagerBehaviour is not found.");
        return false;
    }

    protected override void OnRelease()
    {
        foreach (var popup in _dict.Values.ToList())
            Guard.TellAll(popup.Release);
        _dict.Clear();
        _showingPopupList.Clear();
        _systemShowingPopupList.Clear();
        _behaviour.Alive()?.Object.Destroy();
        OnShowPopup = OnHidePopup = null;
    }

    private bool OnTryCreatePopup<T>(PopupContextBase? context, [NotNullWhen(true)] out T? popup)
        where T : class, IPopup, new()
    {
        popup = null;
        if (context is null)
        {
            Log.Error("[PopupManager] PopupContext is null.");
            return false;
        }
        if (_dict.ContainsKey((typeof(T), context.Variant)))
        {
            Log.Error($"[PopupManager] Popup {typeof(T).Name} already exists. Cannot create duplicate instance.");
            return false;
        }
        ((IInternalPopupContext)context).SetManagerCallbacks(AddShowingPopup, RemoveShowingPopup);
        popup = new T();
        _dict[(typeof(T), context.Variant)] = popup;
        popup.Init(_behaviour!, context);
        return true;
    }

    private void OnDestroyPopup(IPopup popup)
    {
        popup.Release();
        foreach (var (key, registered) in _dict)
            if (registered == popup)
            {
                _dict.Remove(key);
                return;
            }
        Log.Warning($"[PopupManager] Destroying {popup.GetType().Name}, which nobody has made here.");
    }

    private void AddShowingPopup(IPopup popup)
    {
        var list = ListOf(popup);
        list.Remove(popup); // it may come back while it still goes
        list.Insert(list.FindIndex(other => other.Turn > popup.Turn) is >= 0 and var above ? above : list.Count, popup);
        SetOrders(list);
        Guard.TellAll(OnShowPopup, popup);
    }

    private void RemoveShowingPopup(IPopup popup)
    {
        var list = ListOf(popup);
        if (!list.Remove(popup))
            return;
        SetOrders(list);
        Guard.TellAll(OnHidePopup, popup);
    }

    private List<IPopup> ListOf(IPopup popup) => popup.IsSystemPopup ? _systemShowingPopupList : _showingPopupList;

    private int TopOrder =>
        _systemShowingPopupList.Count > 0
            ? OrderOf(_systemShowingPopupList, _systemShowingPopupList.Count - 1)
            : OrderOf(_showingPopupList, _showingPopupList.Count - 1);

    private int OrderOf(List<IPopup> list, int index) =>
        (list == _systemShowingPopupList ? SYSTEM_ORDER : DEFAULT_ORDER) + index * SHOWING_ORDER_INTERVAL;

    private IEnumerable<IPopup> Showing() => _showingPopupList.Concat(_systemShowingPopupList);

    /// <summary>The newest lies on top. Those above one that has gone move down.</summary>
    private void SetOrders(List<IPopup> list)
    {
        _behaviour.Alive()?.SetupCanvas(DEFAULT_ORDER);
        for (var i = 0; i < list.Count; i++)
            list[i].SetupCanvas(OrderOf(list, i));
    }
}
