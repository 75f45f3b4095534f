using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What the field has to say: why something does not work just now.</summary>
public static class IngameToastMessage
{
    private static IngameToastMessageView? _view;

    /// <summary>Where sparks go that shall lie over a notice.</summary>
    public static SceneObject? MessageParent => _view.Alive()?.Object;

    static IngameToastMessage() => Restart.Register(() => _view = null);

    /// <param name="textColor">None: the notice's own.</param>
    public static void Show(string? message, float showingDuration = 2, Action? doneCallback = null, Colour textColor = default)
    {
        if (string.IsNullOrEmpty(message))
            return;
        if (!_view.Exists())
            _view = Overlay.Make<IngameToastMessageView>("UI/IngameToastMessageView");
        if (!_view.Exists())
        {
            Log.Error("[IngameToastMessage.Init] 프리팹을 로드하지 못했습니다.");
            return;
        }
        _view.Show(message, showingDuration, doneCallback, textColor);
    }

    /// <summary>Something good, in white.</summary>
    public static void ShowGoodNews(string message, float showingDuration = 2, Action? doneCallback = null) =>
        Show(message, showingDuration, doneCallback, Colour.White);

    public static void HideImmediately() => _view.Alive()?.HideImmediately();

    public static void MakeRoom() => _view.Alive()?.MakeRoom();
}

public sealed partial class IngameToastMessageView : ToastView
{
    private const float GAP = 12;

    [Set]
    private Colour _textColor = Colour.White;

    /// <summary>In the field, between the buttons at the left and the cards at the right.</summary>
    [Set]
    private Vector2 _besideCards = Vector2.Zero;

    /// <summary>In the field, while an arrow shows the way where it would lie, or a land says its name.</summary>
    [Set]
    private Vector2 _belowFeet = Vector2.Zero;

    /// <summary>Where no cards lie, but what the film shows.</summary>
    [Set]
    private Vector2 _aboveFilm = Vector2.Zero;

    protected override bool TellsWhenReplaced => true;
    protected override Vector2 Shift =>
        PopupManager.HasShowing ? Vector2.Zero
        : MainScreen.IsHidden && !ZoneManager.IsNameShown ? _aboveFilm
        : PastButton(ZoneManager.IsNameShown || HidesArrow(_besideCards) ? _belowFeet : _besideCards);

    private bool HidesArrow(Vector2 shift) =>
        GetPlace(shift) is var place && (GlobalNavigator.IsWayHomeUnder(place) || RenewOnboardingManager.IsArrowUnder(place));

    /// <summary>What has come up over a building is there to be pressed now. The buttons at the left edge are there later, too.</summary>
    private Vector2 PastButton(Vector2 shift)
    {
        var place = GetPlace(shift);
        for (var x = 1; x <= 4; x++)
        {
            for (var y = 0; y <= 2; y++)
            {
                var point = place.Min + place.Size * new Vector2(x / 4f, y / 2f);
                if (
                    Interface.ElementAt(point)?.GetInParents<Button>() is not { Object.Rect.Bounds: var button } sign
                    || sign.GetInParents<FieldSign>() is null // past a card's edge it would lie on the buttons above
                )
                    continue;
                var isBelow = place.Centre.Y < button.Centre.Y;
                return shift + new Vector2(0, isBelow ? button.Y - GAP - place.Top : button.Top + GAP - place.Y);
            }
        }
        return shift;
    }

    public void Show(string message, float showingDuration, Action? doneCallback, Colour textColor)
    {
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
