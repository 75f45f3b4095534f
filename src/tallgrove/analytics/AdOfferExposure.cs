/*
 * Reports an ad offer when its placement appears, and stays silent while it remains or when a
 * rebuild hides and shows it again at once.
 */
namespace Tallgrove.Analytics;

/// <summary>Counts each appearance of an offer that is paid with a video, once.</summary>
public sealed class AdOfferExposure
{
    private const int FRAMES_OF_A_REBUILD = 2;

    private string? _shownPlacement;
    private string? _hiddenPlacement;
    private int _hiddenFrame;

    public void Show(string? placement, bool isInteractable)
    {
        if (string.IsNullOrEmpty(placement))
        {
            Hide();
            return;
        }
        if (placement == _shownPlacement)
            return;
        // Hidden in frame 100, the same placement is silent in 100 and 101 and counts anew from
        // 102.
        var isBack = placement == _hiddenPlacement && Time.Frame - _hiddenFrame < FRAMES_OF_A_REBUILD;
        (_shownPlacement, _hiddenPlacement) = (placement, null);
        if (!isBack)
            AnalyticsHelper.Ad.SendEvent_AdOfferShown(placement, isInteractable);
    }

    public void Hide()
    {
        // A second Hide finds nothing shown and keeps the frame of the first.
        if (_shownPlacement is not null)
            (_hiddenPlacement, _hiddenFrame) = (_shownPlacement, Time.Frame);
        _shownPlacement = null;
    }
}
