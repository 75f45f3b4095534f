using System.Collections;
using System.Numerics;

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
            if (CamContainer.GetMainCamera().Exists(out var camera) && _playerTF.Exists(out var player))
                Point(view, camera, player, target.TreasureBoxObject.Object);
            yield return null;
        }
        view.Alive()?.Object.SetActive(false);
        _indicatorRoutine = null;
    }

    private static bool IsIndicated(TempBoxData box) => box.Condition != EConditionType.Hidden && box.TreasureBoxObject is { IsDestroyed: false, IsOpen: false };

    /// <summary>It does not vanish before the eyes of whoever is on his way to it.</summary>
    private static IEnumerator Co_CloseUnseen(TreasureBoxObject box)
    {
        while (CamContainer.GetMainCamera().Exists(out var camera) && IsOnScreen(camera, box.Object, out _))
            yield return null;
        box.CloseBox();
    }

    private static bool IsSeen(Camera camera, SceneObject box) => IsOnScreen(camera, box, out var place) && !TakenPlaces.IsHidden(place);

    /// <summary>Perhaps beneath the cards, beside which one may still see half of it.</summary>
    private static bool IsOnScreen(Camera camera, SceneObject box, out Vector2 place)
    {
        var point = camera.ToScreen(box.Position);
        place = point.AsVector2();
        return point.Z > 0 && new Rect(0, 0, Interface.Size.X, Interface.Size.Y).Contains(place);
    }

    private void Point(TreasureBoxIndicatorView view, Camera camera, SceneObject player, SceneObject box)
    {
        var isSeen = IsSeen(camera, box);
        view.Object.SetActive(!isSeen);
        if (!isSeen)
            view.Point(_wayToBox.Find(player, box));
    }
}
