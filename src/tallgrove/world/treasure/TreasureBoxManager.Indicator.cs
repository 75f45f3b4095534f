/*
 * Drives the arrow towards the nearest closed box. PlaceBox and SetIndicatorActivation both start
 * the routine through IndicateTarget; it ends by itself when no box is left to show, so each new
 * box has to start it again.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>An arrow at the edge of the screen leads to the nearest box that is out of sight. Nobody betrays the hidden ones.</summary>
public sealed partial class TreasureBoxManager
{
    private const double SEARCH_INTERVAL = 1.5;

    private TreasureBoxIndicatorView? _indicatorView;
    private Routine? _indicatorRoutine;
    /// <summary>
    /// Keeps PlaceBox from starting the arrow before SetIndicatorActivation has allowed it.
    /// </summary>
    private bool _canIndicator;

    public static void SetIndicatorVisibility(bool isVisible) => Existing?._indicatorView.Alive()?.SetVisibility(isVisible);

    public static void SetIndicatorActivation(bool active)
    {
        if (!IsInited)
            return;
        Instance!._canIndicator = active;
        if (active)
            Instance.IndicateTarget();
        else
            App.ReleaseCoroutine(ref Instance._indicatorRoutine);
    }

    private void IndicateTarget()
    {
        // Swapped, not added, so two routines do not move the same view.
        if (_canIndicator && _indicatorView.Exists(out var view))
            App.SwapCoroutine(ref _indicatorRoutine, Co_IndicateTarget(view));
    }

    /// <summary>Ends with the last box.</summary>
    private IEnumerator Co_IndicateTarget(TreasureBoxIndicatorView view)
    {
        var (target, nextSearchAt) = ((TempBoxData?)null, 0d);
        while (view.Exists())
        {
            // A target that is opened or destroyed is replaced at once; a box that has merely come
            // nearer waits for the next search, up to 1.5 seconds.
            if (target is null || !IsIndicated(target) || Time.Now >= nextSearchAt)
            {
                // Without a player the distances are measured from the origin.
                target = _boxes
                    .Where(IsIndicated)
                    .MinBy(box => Vector3.DistanceSquared(box.TreasureBoxObject.Object.Position, _playerTF.Alive()?.Position ?? default));
                if (target is null)
                    break;
                view.SetIndicatorThumbnail(target.Look.IndicatorPath);
                nextSearchAt = Time.Now + SEARCH_INTERVAL;
            }
            var place = target.TreasureBoxObject.Object.Position;
            // Hidden while the box itself can be seen. The routine runs on, so the arrow returns
            // when the box leaves the picture.
            view.Object.SetActive(!CamContainer.IsInPicture(place, out _));
            if (view.Object.ActiveSelf && CamContainer.GetMainCamera().Exists(out var camera))
                view.Point(camera.ToScreen(place).AsVector2());
            yield return null;
        }
        // Reached when the last box is gone or the view is destroyed, hence the check.
        view.Alive()?.Object.SetActive(false);
        _indicatorRoutine = null;
    }

    private static bool IsIndicated(TempBoxData box) =>
        box.Condition != EConditionType.Hidden && box.TreasureBoxObject is { IsDestroyed: false, IsOpen: false };
}
