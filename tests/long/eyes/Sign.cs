using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>Something on the screen that points: an arrow, a trail or a pin.</summary>
/// <param name="Goal">What it means. The player doesn't know: it is for whoever counts his steps.</param>
/// <param name="Read">Where the stick has to be pushed for it. None: it has gone.</param>
internal sealed record Sign(string Kind, SceneObject Goal, Func<Vector2?> Read)
{
    private const string ARROW = "arrow";
    private const string HOME = "home";
    private const string PIN = "pin";
    private const string HIDDEN_TAG = "hide";

    /// <summary>Nothing else will do.</summary>
    public bool IsUrgent => Kind is ARROW or HOME;

    /// <summary>What wants him most comes first.</summary>
    public static IEnumerable<Sign> Seen =>
        Arrows.Concat(Home).Concat(Trails).Concat(Pins).Concat(Chests).Where(static sign => sign.Read() is not null);

    private static IEnumerable<Sign> Arrows =>
        from arrow in SceneObject.FindAll<OnboardingArrow>()
        where arrow.IsPlaying && GoalOf(arrow).Exists()
        select new Sign(ARROW, GoalOf(arrow)!, () => !arrow.IsPlaying ? null : GoTowards(GoalOf(arrow)));

    /// <summary>It points there all the time. He follows it with an egg, a wound or cheeks as good as full.</summary>
    private static IEnumerable<Sign> Home =>
        from ring in SceneObject.FindAll<NavigatorUnit_Circle>()
        where
            ring.Target is not null
            && StageHelper.GetPlayer().Exists(out var player)
            && (player.IsCarry || player.RemainHPRatio < 0.5f || UserManager.CheekFullness >= 0.9f)
        select new Sign(HOME, ring.Target!, () => ring.IsPlaying && IsShown(ring.Object) ? GoTowards(ring.Target) : null);

    private static IEnumerable<Sign> Trails =>
        from trail in SceneObject.FindAll<NavigatorUnit_PathFinder>()
        where trail.Target is not null
        select new Sign(
            "trail",
            trail.Target!,
            () =>
                trail
                    .Object.GetAllInChildren<PathArrow>()
                    .FindAll(static arrow => IsShown(arrow.Object))
                    .MinBy(static arrow => Vector3.DistanceSquared(arrow.Object.Position, Place))
                    is { } next
                    ? Sight.ToStick(next.Object.Position - Place)
                    : null
        );

    private static IEnumerable<Sign> Pins =>
        from pin in SceneObject.FindAll<EdgePointerView>()
        where GoalOf(pin).Exists()
        let tip = pin
            .Object.GetAllInChildren<RectTransform>(includeInactive: true)
            .Find(static part => part.Object.Name == "_arrowPivotRTF")
        select new Sign(PIN, GoalOf(pin)!, () => pin.Exists() && tip.Object.ActiveInHierarchy ? GoTowards(GoalOf(pin)) : null);

    private static IEnumerable<Sign> Chests =>
        from pin in SceneObject.FindAll<TreasureBoxIndicatorView>()
        let chest = SceneObject
            .FindAll<TreasureBoxObject>()
            .FindAll(static chest => !chest.IsOpen && !chest.Name.Contains(nameof(EConditionType.Hidden)))
            .MinBy(static chest => Vector3.DistanceSquared(chest.Object.Position, Place))
        where chest is not null
        select new Sign(PIN, chest.Object, () => pin.Exists() && pin.Object.ActiveInHierarchy ? GoTowards(chest.Object) : null);

    private static Vector3 Place => StageHelper.GetPlayerTF().Alive()?.Position ?? default;

    private static bool IsShown(SceneObject sign) =>
        sign.ActiveInHierarchy && sign.GetInChildren<Animator>() is { } look && !look.Current.HasTag(HIDDEN_TAG);

    /// <summary>These signs point straight there. He goes round what lies between, as people do.</summary>
    private static Vector2? GoTowards(SceneObject? goal)
    {
        if (!goal.Exists())
            return null;
        var corners = new List<Vector3>();
        var (from, to) = (NavMeshHelper.Calc_AvailableMovePoint(Place), NavMeshHelper.Calc_AvailableMovePoint(goal.Position));
        var isWay = Navigation.FindPath(from, to, corners) && corners.Count > 1;
        return Sight.ToStick((isWay ? corners[1] : goal.Position) - Place);
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_lookTo")]
    private static extern ref SceneObject? GoalOf(OnboardingArrow arrow);

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_targetTF")]
    private static extern ref SceneObject? GoalOf(EdgePointerView pin);
}
