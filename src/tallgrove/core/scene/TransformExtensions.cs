/*
 * Turns objects about the vertical axis, and sets anchors and pivots of rectangles from named
 * places. The names are looked up by number in two tables, so enumerations and tables must keep
 * the same order. CircleBounds works on X and Z alone: its clamping methods build on Contains and
 * leave the height as it was given.
 */
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>
/// The first nine values are indices into s_points; the others, less nine, are indices into
/// s_stretches. A value that is moved or inserted needs the same change in the tables.
/// </summary>
public enum AnchorType
{
    LeftTop,
    LeftMiddle,
    LeftBottom,
    CenterTop,
    CenterMiddle,
    CenterBottom,
    RightTop,
    RightMiddle,
    RightBottom,
    LeftStretch,
    CenterStretch,
    RightStretch,
    TopStretch,
    MiddleStretch,
    BottomStretch,
    FullStretch,
}

/// <summary>
/// Must match the first nine values of AnchorType in order, since both index s_points.
/// </summary>
public enum PivotType
{
    LeftTop,
    LeftMiddle,
    LeftBottom,
    CenterTop,
    CenterMiddle,
    CenterBottom,
    RightTop,
    RightMiddle,
    RightBottom,
}

public static class TransformExtensions
{
    /// <summary>Left, centre, right; top, middle, bottom: in the order of both enumerations.</summary>
    private static readonly Vector2[] s_points =
    [
        new(0, 1),
        new(0, 0.5f),
        new(0, 0),
        new(0.5f, 1),
        new(0.5f),
        new(0.5f, 0),
        new(1, 1),
        new(1, 0.5f),
        new(1, 0),
    ];

    /// <summary>
    /// Lower and upper anchor, from LeftStretch on: a stretched axis runs from 0 to 1, the other
    /// has the same value in both.
    /// </summary>
    private static readonly (Vector2 Min, Vector2 Max)[] s_stretches =
    [
        (new(0, 0), new(0, 1)),
        (new(0.5f, 0), new(0.5f, 1)),
        (new(1, 0), new(1, 1)),
        (new(0, 1), new(1, 1)),
        (new(0, 0.5f), new(1, 0.5f)),
        (new(0, 0), new(1, 0)),
        (new(0, 0), new(1, 1)),
    ];

    /// <summary>The turn about the vertical axis that faces the target, in degrees.</summary>
    public static float LookAngle_OnlyYAxis(this SceneObject tf, Vector3 target)
    {
        var way = target - tf.Position;
        // X comes first, so 0 degrees faces along +Z and 90 along +X: a way of (1, 0, 0) gives 90.
        // A target straight above or below gives 0.
        return float.RadiansToDegrees(MathF.Atan2(way.X, way.Z));
    }

    public static float LookAngle_OnlyYAxis(this SceneObject tf, SceneObject target) => tf.LookAngle_OnlyYAxis(target.Position);

    /// <summary>
    /// Replaces the whole turn, so any tilt about X or Z is lost.
    /// </summary>
    public static void LookAt_OnlyYAxis(this SceneObject tf, Vector3 target) => tf.Turn = new Vector3(0, tf.LookAngle_OnlyYAxis(target), 0);

    public static void LookAt_OnlyYAxis(this SceneObject tf, SceneObject target) => tf.LookAt_OnlyYAxis(target.Position);

    public static void SetFullStretch(this RectTransform rtf)
    {
        rtf.SetAnchor(AnchorType.FullStretch);
        rtf.SizeDelta = rtf.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>
    /// CenterTop is 3, and both anchors become (0.5, 1). FullStretch is 15, and 15 - 9 picks entry
    /// 6, from (0, 0) to (1, 1).
    /// </summary>
    public static void SetAnchor(this RectTransform rtf, AnchorType type) =>
        (rtf.AnchorMin, rtf.AnchorMax) =
            (int)type < s_points.Length ? (s_points[(int)type], s_points[(int)type]) : s_stretches[(int)type - s_points.Length];

    public static void SetAnchor(this RectTransform rtf, Rect anchors) =>
        (rtf.AnchorMin, rtf.AnchorMax) = (new Vector2(anchors.X, anchors.Y), new Vector2(anchors.Right, anchors.Top));

    public static void SetPivot(this RectTransform rtf, PivotType type) => rtf.Pivot = s_points[(int)type];
}

/// <summary>Circles on the ground: heights do not count.</summary>
public static class CircleBounds
{
    public static bool Contains(Vector3 center, float radius, Vector3 worldPosition)
    {
        var way = new Vector2(worldPosition.X - center.X, worldPosition.Z - center.Z);
        // Comparing squares saves the root; a point exactly on the edge counts as inside.
        return way.LengthSquared() <= radius * radius;
    }

    public static Vector3 ClampPosition(Vector3 center, float radius, Vector3 worldPosition)
    {
        if (Contains(center, radius, worldPosition))
            return worldPosition;
        // With centre (0, 0, 0) and radius 5, the point (6, 2, 8) is 10 away on the ground; its
        // way is cut to (3, 0, 4), and the result is (3, 2, 4).
        var way = new Vector3(worldPosition.X - center.X, 0, worldPosition.Z - center.Z).Normalised() * radius;
        return new Vector3(center.X + way.X, worldPosition.Y, center.Z + way.Z);
    }

    /// <summary>
    /// The step that may be taken: with centre 0, radius 5 and current X 4, a delta of 3 along X
    /// becomes 1. From outside the circle, even a zero delta gives a step back to the edge.
    /// </summary>
    public static Vector3 ClampDelta(Vector3 center, float radius, Vector3 current, Vector3 delta) =>
        ClampPosition(center, radius, current + delta) - current;
}
