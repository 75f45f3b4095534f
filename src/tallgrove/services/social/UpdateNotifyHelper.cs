/*
 * Shows a notice about a newer version and tells the caller what the player chose.
 * UpdateNotifySettings names the view to use, Load makes it or takes the living one, and ShowPopup
 * and HidePopup work with it through IUpdateNotifyPopupView.
 */
namespace Tallgrove.Services;

/// <summary>Which notice says that there is a newer version: content/Corvane/UpdateNotifySettings.</summary>
public sealed class UpdateNotifySettings
{
    private const string SettingsPath = "Corvane/UpdateNotifySettings";

    [Set(IsPath = true)]
    public string _viewPath = "";

    public static UpdateNotifySettings? Load() => Assets.Load<UpdateNotifySettings>(SettingsPath);
}

/// <summary>The same notice for features that only want to know whether the player updates.</summary>
public static class UpdateNotifyHelper
{
    public enum EResult
    {
        Update = 1,
        NotNow = 2,
    }

    public interface IUpdateNotifyPopupView
    {
        /// <summary>
        /// The view must call back when it closes: apart from a restart, only that clears
        /// IsVisiblePopup, and until then ShowPopup answers NotNow.
        /// </summary>
        void Show(Action<EResult> onCloseCallback);
        void Hide();
    }

    private static UIBase? _view;

    public static bool IsVisiblePopup { get; private set; }

    static UpdateNotifyHelper() => Restart.Register(static () => (_view, IsVisiblePopup) = (null, false));

    public static void ShowPopup(Action<EResult>? onHideCallback)
    {
        // The caller gets his answer at once, and a notice already open keeps its own callback.
        if (IsVisiblePopup || Load() is not { } view)
        {
            onHideCallback?.Invoke(EResult.NotNow);
            return;
        }
        IsVisiblePopup = true;
        view.Show(result =>
        {
            // Cleared first, so that the caller may open the notice again from his callback.
            IsVisiblePopup = false;
            onHideCallback?.Invoke(result);
        });
    }

    public static void HidePopup()
    {
        if (IsVisiblePopup && Load() is { } view)
            view.Hide();
    }

    private static IUpdateNotifyPopupView? Load()
    {
        _view = _view.Alive() ?? (UpdateNotifySettings.Load() is { _viewPath: var path } ? Overlay.Make<UIBase>(path) : null);
        // Also reached with null, when the settings are missing or no view could be made.
        if (_view is not IUpdateNotifyPopupView)
            Log.Error($"[UpdateNotifyHelper.TryLoadView] {nameof(UpdateNotifySettings)} names no {nameof(IUpdateNotifyPopupView)}");
        return _view as IUpdateNotifyPopupView;
    }
}
