/*
 * Shows the notice of a newer version and reports through a callback what came of it. ShowPopup
 * uses the living view again or makes one, marks it as visible and hands it a callback. A press
 * ends in the view's Close, which calls back with the choice, and the mark goes away unless the
 * update is forced. The view also serves callers of IUpdateNotifyPopupView, as an optional notice
 * that leaves the manager's mark alone.
 */
using System.Numerics;

namespace Tallgrove.Services;

/// <summary>Says that there is a newer version. When that is forced, the only way on leads to the store.</summary>
public static class AppUpdateNotifyManager
{
    public enum EResult
    {
        Update = 0,
        NotNow = 1,
        /// <summary>
        /// This and AlreadyShowing come straight from ShowPopup, before any button can be pressed.
        /// </summary>
        FailedToShow = 2,
        AlreadyShowing = 3,
    }

    private const string VIEW_PATH = "AppUpdateNotify/AppUpdateNotifyPopupView";

    private static AppUpdateNotifyPopupView? _view;

    public static bool IsVisiblePopup { get; private set; }

    /// <summary>
    /// Both are cleared together: a mark left without its view would make ShowPopup answer
    /// AlreadyShowing with nothing on the screen.
    /// </summary>
    static AppUpdateNotifyManager() => Restart.Register(() => (_view, IsVisiblePopup) = (null, false));

    /// <summary>A device of ours, which is left in peace.</summary>
    public static bool IsIBID(string deviceId) => RemoteConfig.IB_ID.RemoteConfigAsString() is { Length: > 0 } id && id == deviceId;

    /// <param name="onHide">A forced notice stays, and tells each press.</param>
    public static void ShowPopup(bool mvfOn, Action<EResult> onHide)
    {
        if (IsVisiblePopup)
        {
            onHide(EResult.AlreadyShowing);
            return;
        }
        _view = _view.Alive() ?? Overlay.Make<AppUpdateNotifyPopupView>(VIEW_PATH);
        if (!_view.Exists(out var view))
        {
            onHide(EResult.FailedToShow);
            return;
        }
        IsVisiblePopup = true;
        view.Show(
            mvfOn,
            result =>
            {
                // A forced notice is still on the screen after a press, so its mark stays. The
                // mark is set before onHide runs, so that an optional notice may be shown again
                // from within that callback.
                IsVisiblePopup = mvfOn;
                onHide(result);
            }
        );
    }

    /// <summary>As if the player had not wanted it now.</summary>
    public static void Hide()
    {
        if (IsVisiblePopup)
            _view.Alive()?.Hide();
    }
}

/// <summary>It may show before the tables are there.</summary>
public sealed partial class AppUpdateNotifyPopupView : UIBase, UpdateNotifyHelper.IUpdateNotifyPopupView
{
    private Action<AppUpdateNotifyManager.EResult>? _onHideCallback;
    private bool _mvfOn;

    public void Show(bool mvfOn, Action<AppUpdateNotifyManager.EResult> onHide)
    {
        (_mvfOn, _onHideCallback) = (mvfOn, onHide);
        // The order counts: title, message, caption of the update button, caption of the other
        // one.
        var texts = OwnTexts.Of(mvfOn ? "forced update" : "update");
        (TMP_Title.Text, TXT_Message.Text, TXT_UpdateCaption.Text, TXT_NotNowCaption.Text) = (texts[0], texts[1], texts[2], texts[3]);
        BTN_NotNow.Object.SetActive(!mvfOn);
        // UnitY is (0, 1), so a position of (180, -90) becomes (0, -90): only the sideways part
        // goes.
        if (mvfOn)
            BTN_Update.Object.Rect!.AnchoredPosition *= Vector2.UnitY; // alone, in the middle
        BTN_DeviceId.Object.SetActive(BuildSetting.IS_DEV);
        TXT_DeviceId.Text = Device.Id;
        Object.SetActive(true);
    }

    void UpdateNotifyHelper.IUpdateNotifyPopupView.Show(Action<UpdateNotifyHelper.EResult> onCloseCallback) =>
        Show(
            mvfOn: false,
            result =>
            {
                // The other interface knows two answers here, so whatever is not Update counts as
                // NotNow.
                var isWanted = result == AppUpdateNotifyManager.EResult.Update;
                onCloseCallback(isWanted ? UpdateNotifyHelper.EResult.Update : UpdateNotifyHelper.EResult.NotNow);
            }
        );

    public void Hide() => Close(AppUpdateNotifyManager.EResult.NotNow);

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Update)
            Close(AppUpdateNotifyManager.EResult.Update);
        else if (button == BTN_NotNow)
            Hide();
        else if (button == BTN_DeviceId)
        {
            Input.Source?.Clipboard = Device.Id;
            SimpleToastMessage.Show("Copied to clipboard");
        }
    }

    private void Close(AppUpdateNotifyManager.EResult result)
    {
        if (!_mvfOn)
            Object.SetActive(false);
        // The callback is kept after the call, which lets a forced notice report a second press as
        // well.
        _onHideCallback?.Invoke(result);
    }
}
