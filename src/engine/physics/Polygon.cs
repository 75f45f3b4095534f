/*
 * Cuts a flat outline into convex pieces. Triangles clips it into triangles that all wind the same
 * way, and ToConvex joins each to the first piece that stays convex with it. The signs of Cross
 * and Area carry the whole method, so the winding is settled before the first cut.
 */
using System.Numerics;

namespace Corvane.Engine;

internal static class Polygon
{
    /// <summary>Cuts an outline of any form into pieces without hollows.</summary>
    public static List<Vector2[]> ToConvex(IReadOnlyList<Vector2> outline)
    {
        var pieces = new List<Vector2[]>();
        foreach (var triangle in Triangles(outline))
        {
            var joined = -1;
            for (var i = 0; i < pieces.Count && joined < 0; i++)
                if (Join(pieces[i], triangle) is { } larger)
                    pieces[joined = i] = larger;
            if (joined < 0)
                pieces.Add(triangle);
        }
        return pieces;
    }

    /// <summary>Cuts off one ear after the other.</summary>
    private static IEnumerable<Vector2[]> Triangles(IReadOnlyList<Vector2> outline)
    {
        var left = outline.ToList();
        // From here on a positive Cross means a corner that points outwards.
        if (Area(left) < 0)
            left.Reverse();
        while (left.Count > 3)
        {
            var ear = 0;
            while (ear < left.Count && !IsEar(left, ear))
                ear++;
            ear %= left.Count; // an outline that crosses itself has none: go on as well as it goes
            // A flat or inward corner is dropped without a triangle, yet it is still removed, so
            // the loop comes to an end.
            if (Cross(At(left, ear - 1), left[ear], At(left, ear + 1)) > 0)
                yield return [At(left, ear - 1), left[ear], At(left, ear + 1)];
            left.RemoveAt(ear);
        }
        if (left.Count == 3 && Area(left) > 0)
            yield return [.. left];
    }

    private static bool IsEar(List<Vector2> corners, int i)
    {
        // An ear points outwards or is flat, and no other corner lies in its triangle or on its
        // edge.
        var (a, b, c) = (At(corners, i - 1), corners[i], At(corners, i + 1));
        if (Cross(a, b, c) < 0)
            return false;
        foreach (var p in corners)
            if (p != a && p != b && p != c && Cross(a, b, p) >= 0 && Cross(b, c, p) >= 0 && Cross(c, a, p) >= 0)
                return false;
        return true;
    }

    /// <summary>None if they share no side or the whole would have a hollow.</summary>
    private static Vector2[]? Join(Vector2[] piece, Vector2[] triangle)
    {
        for (var i = 0; i < piece.Length; i++)
        {
            for (var j = 0; j < 3; j++)
            {
                // Both wind alike, so a shared side runs in opposite directions. Exact comparison
                // works since corners are copied, never computed.
                if (piece[i] != triangle[(j + 1) % 3] || piece[(i + 1) % piece.Length] != triangle[j])
                    continue;
                // Piece A, B, C and triangle A, C, D share the side from C to A; D goes in after
                // C, which gives A, B, C, D.
                Vector2[] whole = [.. piece[..(i + 1)], triangle[(j + 2) % 3], .. piece[(i + 1)..]];
                return IsConvex(whole) ? whole : null;
            }
        }
        return null;
    }

    private static bool IsConvex(Vector2[] corners)
    {
        for (var i = 0; i < corners.Length; i++)
            if (Cross(corners[i], corners[(i + 1) % corners.Length], corners[(i + 2) % corners.Length]) < 0)
                return false;
        return true;
    }

    /// <summary>
    /// Wraps around at both ends: -1 is the last corner, Count the first.
    /// </summary>
    private static Vector2 At(List<Vector2> corners, int i) => corners[(i + corners.Count) % corners.Count];

    /// <summary>
    /// Twice the signed area of the triangle: (0, 0), (1, 0), (0, 1) gives 1, and the reverse order
    /// -1.
    /// </summary>
    private static float Cross(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    public static float Area(IReadOnlyList<Vector2> corners)
    {
        var area = 0f;
        for (var i = 0; i < corners.Count; i++)
            area += Cross(default, corners[i], corners[(i + 1) % corners.Count]);
        return area / 2;
    }
}
