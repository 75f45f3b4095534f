using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.UI;

/// <summary>
/// Catches presses while the game waits for something: over the full screen, or with no more than a turning sign. Each
/// stays until somebody hides it, however often it was shown.
/// </summary>
public static class SimpleLoading
{
    private static SimpleLoadingView? _view;

    public static bool IsVisibleFullOfScreen => _view.Exists() && _view.IsVisibleFullOfScreen;
    public static bool IsVisiblePartsOfScreen => _view.Exists() && _view.IsVisiblePartsOfScreen;

    static SimpleLoading() => Restart.Register(() => _view = null);

    /// <param name="doneCallback">Once it covers the screen.</param>
    public static void ShowFullOfScreen(Action? doneCallback = null)
    {
        if (TryInit())
            _view.ShowFullOfScreen(doneCallback);
        else
            doneCallback?.Invoke();
    }

    public static void HideFullOfScreen(Action? doneCallback = null)
    {
        if (TryInit())
            _view.HideFullOfScreen(doneCallback);
        else
            doneCallback?.Invoke();
    }

    public static void ShowPartsOfScreen()
    {
        if (TryInit())
            _view.ShowPartsOfScreen();
    }

    public static void HidePartsOfScreen()
    {
        if (TryInit())
            _view.HidePartsOfScreen();
    }

    [MemberNotNullWhen(true, nameof(_view))]
    private static bool TryInit()
    {
        if (_view.Exists())
            return true;
        _view = Overlay.Make<SimpleLoadingView>("SimpleLoadingView");
        if (!_view.Exists())
            Log.Error("[SimpleLoading.InitView] 뷰 프리팹을 로드하지 못했습니다.");
        return _view.Exists();
    }
}
