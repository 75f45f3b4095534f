/*
 * Keeps the entries of the side menu and shows them as a list of buttons. SideMenuManager holds
 * the entries in a dictionary that outlives any one view: SetInitialSettings replays them into a
 * new SideMenuView, and later registrations go to both. Each change also tells the top bar whether
 * a menu is worth showing. The view orders its buttons by enum value, sizes its container to their
 * number, and closes itself on an outside press or a popup.
 */
namespace Tallgrove.Game;

/// <summary>What the side menu lists, in this order.</summary>
public enum ESideMenuContentType
{
    None = 0,
    GameOption = 1,
    AttendBoard = 2,
    PatchNote = 3,
}

public readonly record struct SideMenuInfo(ESideMenuContentType ContentType, Action? OnClick, string IconPath, string LocaleKey);

/// <summary>Features put their entry here at any time; the main screen shows them as soon as it stands.</summary>
public sealed class SideMenuManager : ManagerBase<SideMenuManager>
{
    private readonly Dictionary<ESideMenuContentType, SideMenuInfo> _sideMenuInfoDict = [];
    private SideMenuView? _sideMenuView;
    private Action<bool>? _changeTopUIButton;

    /// <summary>
    /// Zero while there is no manager instance.
    /// </summary>
    public static int RegisteredCount => Instance?._sideMenuInfoDict.Count ?? 0;

    /// <param name="changeTopUIButton">Hears whether there is enough for a menu.</param>
    public static void SetInitialSettings(Action<bool> changeTopUIButton, SideMenuView sideMenuView)
    {
        if (Instance is not { } manager)
            return;
        (manager._changeTopUIButton, manager._sideMenuView) = (changeTopUIButton, sideMenuView);
        // Entries registered before the view existed get their buttons here.
        foreach (var info in manager._sideMenuInfoDict.Values)
            sideMenuView.AddButton(info);
        manager.RefreshTopBar();
    }

    public static void RegisterSideMenu(ESideMenuContentType contentType, Action? onClick, string iconPath, string localeKey)
    {
        // None is refused as a key, and without a manager the registration is lost, not queued.
        if (contentType == ESideMenuContentType.None || Instance is not { } manager)
            return;
        var info = manager._sideMenuInfoDict[contentType] = new SideMenuInfo(contentType, onClick, iconPath, localeKey);
        // AddButton ignores a type that already has a button, so the old one must go first for a
        // second registration to replace its action, icon and text.
        manager._sideMenuView.Alive()?.RemoveButton(contentType);
        manager._sideMenuView.Alive()?.AddButton(info);
        // With GameOption alone the listener hears false; once AttendBoard joins it hears true.
        manager.RefreshTopBar();
    }

    public static void UnregisterSideMenu(ESideMenuContentType contentType)
    {
        // Remove answers false for an unknown type, and then neither the view nor the top bar is
        // touched.
        if (!IsInited || !Instance!._sideMenuInfoDict.Remove(contentType))
            return;
        Instance._sideMenuView.Alive()?.RemoveButton(contentType);
        Instance.RefreshTopBar();
    }

    /// <summary>The main screen goes; the entries stay for the next one.</summary>
    public static void ForgetView()
    {
        // Both references go together, so later registrations only change the dictionary until
        // SetInitialSettings brings a new view.
        if (IsInited)
            (Instance!._sideMenuView, Instance._changeTopUIButton) = (null, null);
    }

    protected override void OnRelease()
    {
        _sideMenuView.Alive()?.ReleaseCloseTriggers();
        _sideMenuView.Alive()?.ClearButtons();
    }

    /// <summary>The settings alone have a button of their own.</summary>
    private void RefreshTopBar() =>
        Guard.TellAll(_changeTopUIButton, _sideMenuInfoDict.Keys.Any(static type => type != ESideMenuContentType.GameOption));
}

/// <summary>A list behind the menu button. A press anywhere else closes it, and so does every popup.</summary>
public sealed partial class SideMenuView : UIBase
{
    private const float VIEW_ORIGIN_HEIGHT = 32;
    private const float VIEW_BUTTON_HEIGHT = 55;
    private const string BUTTON_PATH = "UI/SideMenuButtonView";

    /// <summary>
    /// Sorted by enum value, so that a key's index is also its button's place in the list.
    /// </summary>
    private readonly SortedList<ESideMenuContentType, SideMenuButtonView> _buttonViewDict = [];
    private RectTransform? _hamburgerRTF;
    private Action? _onClosed;
    private PressElsewhere _press;

    public bool IsOpen => RTF_ButtonContainer.Object.ActiveSelf;

    public void Toggle() => RTF_ButtonContainer.Object.SetActive(!IsOpen);

    public void Hide() => RTF_ButtonContainer.Object.SetActive(false);

    /// <param name="hamburgerRTF">Closes the list by itself.</param>
    public void SetupCloseTriggers(RectTransform hamburgerRTF, Action onClosed)
    {
        // Drops an earlier subscription first, so that a second setup does not make each popup
        // call the handler twice.
        ReleaseCloseTriggers();
        (_hamburgerRTF, _onClosed) = (hamburgerRTF, onClosed);
        PopupManager.OnShowPopup += OnShowPopup;
    }

    public void ReleaseCloseTriggers()
    {
        PopupManager.OnShowPopup -= OnShowPopup;
        (_hamburgerRTF, _onClosed) = (null, null);
    }

    public void AddButton(SideMenuInfo info)
    {
        // A template that cannot be loaded leaves the type without a button, and it adds nothing
        // to the height.
        if (_buttonViewDict.ContainsKey(info.ContentType) || !Assets.Load<SideMenuButtonView>(BUTTON_PATH).Exists(out var template))
            return;
        var button = _buttonViewDict[info.ContentType] = Templates.Copy(template, RTF_ButtonContainer.Object);
        // The entry must be in the list before its index is asked for. With PatchNote present, a
        // new AttendBoard gets index 0 and so stands before it.
        button.Object.SiblingIndex = _buttonViewDict.IndexOfKey(info.ContentType);
        button.SetContent(info.OnClick, info.IconPath, info.LocaleKey);
        UpdateHeight();
    }

    public void RemoveButton(ESideMenuContentType contentType)
    {
        if (!_buttonViewDict.TryGetValue(contentType, out var button))
            return;
        _buttonViewDict.Remove(contentType);
        button.Alive()?.Object.Destroy();
        UpdateHeight();
    }

    public void ClearButtons()
    {
        foreach (var button in _buttonViewDict.Values)
            button.Alive()?.Object.Destroy();
        _buttonViewDict.Clear();
        UpdateHeight();
    }

    /// <summary>
    /// Hides before telling, because the listener may read IsOpen to choose its picture. Hide alone
    /// tells nobody, and a list that is already closed causes no call.
    /// </summary>
    public void CloseByTrigger()
    {
        if (!IsOpen)
            return;
        Hide();
        Guard.TellAll(_onClosed);
    }

    protected override void OnUpdate()
    {
        // The menu button is passed along because it toggles the list itself; closing here as well
        // would let that toggle open the list again.
        if (_press.Begins(RTF_ButtonContainer, _hamburgerRTF))
            CloseByTrigger();
    }

    protected override void OnDestroy() => ReleaseCloseTriggers();

    private void OnShowPopup(IPopup popup) => CloseByTrigger();

    /// <summary>
    /// Two buttons give 2 * 55 + 32 = 142, and an empty list keeps the 32.
    /// </summary>
    private void UpdateHeight() => RTF_ButtonContainer.Height = _buttonViewDict.Count * VIEW_BUTTON_HEIGHT + VIEW_ORIGIN_HEIGHT;
}

public sealed partial class SideMenuButtonView : UIBase
{
    [Set]
    private Button _button = null!;

    public void SetContent(Action? onClick, string iconPath, string localeKey)
    {
        // The action is added to those already there, so this is meant for a fresh copy; a second
        // call would leave both actions on the button.
        if (onClick is not null)
            _button.Clicked.Add(onClick);
        IMG_ButtonIcon.Sprite = Assets.Load<Sprite>(iconPath);
        LocaleHelper.Localize(TMP_ButtonText, localeKey);
    }
}
