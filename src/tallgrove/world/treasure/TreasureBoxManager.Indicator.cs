using System.Collections;

namespace Tallgrove.World;

/// <summary>An arrow at the edge of the screen leads to the nearest box that is out of sight. Nobody betrays the hidden ones.</summary>
public sealed partial class TreasureBoxManager
{
    private readonly WayAhead _wayToBox = new();
    private TreasureBoxIndicatorView? _indicatorView;
    private Routine? _indicatorRoutine;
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
        if (_canIndicator && _indicatorView.Exists(out var view))
            App.SwapCoroutine(ref _indicatorRoutine, Co_IndicateTarget(view));
    }

    /// <summary>Ends with the last box.</summary>
    private IEnumerator Co_IndicateTarget(TreasureBoxIndicatorView view)
    {
        var (nearest, shown) = (new NearestOnFoot<TempBoxData>(IsIndicated, static box => box.TreasureBoxObject.Object.Position), (TempBoxData?)null);
        while (view.Exists() && nearest.Find(_boxes) is { } target)
        {
            if (!ReferenceEquals(shown, target))
                view.SetIndicatorThumbnail((shown = target).Look.IndicatorPath);
            if (_playerTF.Exists(out var player))
                Point(view, player, target.TreasureBoxObject.Object);
            yield return null;
        }
        view.Alive()?.Object.SetActive(false);
        _indicatorRoutine = null;
    }

    private static bool IsIndicated(TempBoxData box) => box.Condition != EConditionType.Hidden && box.TreasureBoxObject is { IsDestroyed: false, IsOpen: false };

    private void Point(TreasureBoxIndicatorView view, SceneObject player, SceneObject box)
    {
        var isNeeded = !CamContainer.IsInPicture(box.Position, out _);
        view.Object.SetActive(isNeeded);
        if (!isNeeded)
            return;
        var way = _wayToBox.Find(player, box);
        view.Point(_wayToBox.IsStraight ? box : null, way);
    }
}
