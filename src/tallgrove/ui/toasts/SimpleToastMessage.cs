/*
 * Shows notices through one view, which is made by the first call that needs it and then used
 * again. Show and SetFont both get it from Init, which makes another if the old one is gone.
 */
namespace Tallgrove.UI;

/// <summary>A short notice over everything else.</summary>
public static class SimpleToastMessage
{
    /// <summary>For two sentences that come once.</summary>
    public const float LONG_DURATION = 6;
    private const float SHOWING_DURATION = 2;

    private static SimpleToastMessageView? _view;

    static SimpleToastMessage() => Restart.Register(() => _view = null);

    /// <param name="doneCallback">Not called if another notice comes first.</param>
    /// <param name="sortingOrder">None: above all else.</param>
    public static void Show(
        string? message,
        Action? doneCallback = null,
        int sortingOrder = int.MinValue,
        float showingDuration = SHOWING_DURATION
    )
    {
        // An empty message returns before Init, so no view is made and doneCallback is not called.
        if (string.IsNullOrEmpty(message) || !Init().Exists(out var view))
            return;
        view.SetSortingOrder(sortingOrder);
        view.Show(message, showingDuration, doneCallback);
    }

    /// <param name="style">A style of content/Common/TextStyles.</param>
    public static void SetFont(string style) => Init().Alive()?.SetFont(style);

    private static SimpleToastMessageView? Init()
    {
        if (!_view.Exists())
            _view = Overlay.Make<SimpleToastMessageView>("SimpleToastMessageView");
        if (!_view.Exists())
            Log.Error("[SimpleToastMessage.Init] 토스트 팝업 프리팹을 로드하지 못했습니다.");
        return _view;
    }
}

public sealed partial class SimpleToastMessageView : ToastView
{
    private int? _ownOrder;

    protected override bool TellsWhenReplaced => false;

    public void SetFont(string style) => Message.Style = style;

    public void SetSortingOrder(int order)
    {
        var canvas = Get<Canvas>()!;
        // The order is remembered once, before the first change. If it was 500 and a notice asks
        // for 20, the next notice without an order gets 500 again, not 20.
        _ownOrder ??= canvas.Order;
        canvas.Order = order == int.MinValue ? _ownOrder.Value : order;
    }
}
