using System.Numerics;

namespace Tallgrove.UI;

/// <summary>What the field has to say: why something does not work just now.</summary>
public static class IngameToastMessage
{
    private static IngameToastMessageView? _view;

    /// <summary>Where sparks go that shall lie over a notice.</summary>
    public static SceneObject? MessageParent => _view.Alive()?.Object;

    static IngameToastMessage() => Restart.Register(() => _view = null);

    /// <param name="textColor">None: the notice's own.</param>
    /// <param name="shift">None: beside the cards, if there are any.</param>
    public static void Show(string? message, float showingDuration = 2, Action? doneCallback = null, Colour textColor = default, Vector2? shift = null)
    {
        if (string.IsNullOrEmpty(message))
            return;
        if (!_view.Exists())
            _view = Overlay.Make<IngameToastMessageView>("UI/IngameToastMessageView");
        if (_view.Exists())
            _view.Show(message, showingDuration, doneCallback, textColor, shift);
        else
            Log.Error("[IngameToastMessage.Init] 프리팹을 로드하지 못했습니다.");
    }

    public static void HideImmediately() => _view.Alive()?.HideImmediately();
}

public sealed partial class IngameToastMessageView : ToastView
{
    [Set] private Colour _textColor = Colour.White;

    /// <summary>In the field, where cards lie at the right.</summary>
    [Set] private Vector2 _besideCards = Vector2.Zero;

    protected override bool TellsWhenReplaced => true;
    private Vector2? _shift;

    protected override Vector2 Shift => _shift ?? (PopupManager.HasShowing ? Vector2.Zero : _besideCards);

    public void Show(string message, float showingDuration, Action? doneCallback, Colour textColor, Vector2? shift)
    {
        _shift = shift;
        Message.Colour = textColor == default ? _textColor : textColor;
        Show(message, showingDuration, doneCallback);
    }
}

/// <summary>For what may be said in every frame: at most one notice every three seconds.</summary>
public static class IntervalToastMessage
{
    private const double INTERVAL_TIME = 3;
    private const float SHOWING_DURATION = 2;

    private static double _lastShowMessageTime;
    private static bool _isVisible = true;

    static IntervalToastMessage() => Restart.Register(() => (_lastShowMessageTime, _isVisible) = (0, true));

    /// <param name="doneCallback">Not called if the notice is dropped.</param>
    public static void Show(string? message, Action? doneCallback = null)
    {
        if (!_isVisible || Time.Now - _lastShowMessageTime < INTERVAL_TIME)
            return;
        _lastShowMessageTime = Time.Now;
        IngameToastMessage.Show(message, SHOWING_DURATION, doneCallback);
    }

    /// <summary>False drops all that come until it is true again.</summary>
    public static void SetVisibility(bool isVisible) => _isVisible = isVisible;
}
