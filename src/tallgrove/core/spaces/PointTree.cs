/*
 * Splits a rectangle into quarters, level by level, and files each thing in the leaf cell that
 * holds its position. PointTree keeps the root and a second map from thing to leaf, so a removal
 * need not search the plane; the two records must change together. PointNode builds its whole
 * subtree when it is made, and LeafAt walks down from the root both for filing and for searching.
 */
using System.Numerics;

namespace Corvane.Util.Quadtree;

/// <summary>Files things by their place on a plane, and finds the nearest one in the same cell.</summary>
public sealed class PointTree<T>(Vector2 center, Vector2 size, int depthLimit)
    where T : notnull
{
    private readonly Dictionary<T, PointNode<T>> _leaves = [];
    private PointNode<T>? _rootNode = new(center, size, 1, depthLimit);

    /// <summary>What was filed elsewhere moves.</summary>
    public void Add(T t, Vector2 pos)
    {
        // The old place goes first, even when the new one is out of bounds: such a thing ends up
        // filed nowhere.
        Remove(t);
        if (_rootNode?.LeafAt(pos) is { } leaf)
        {
            leaf.Things[t] = pos;
            _leaves[t] = leaf;
        }
        else
            Log.Error($"[Corvane.Util.Quadtree.Node.Add] 정보를 추가하지 못했습니다. pos: {pos}");
    }

    public void Remove(T t)
    {
        if (_leaves.Remove(t, out var leaf))
            leaf.Things.Remove(t);
    }

    public void Clear()
    {
        _rootNode = null;
        _leaves.Clear();
    }

    public bool TryGetNearby(Vector2 pos, out T? value)
    {
        value = default;
        var best = float.MaxValue;
        // A tie keeps the thing met first, since only a smaller distance replaces it.
        foreach (var (thing, place) in _rootNode?.LeafAt(pos)?.Things ?? [])
            if (Vector2.DistanceSquared(place, pos) is var distance && distance < best)
                (value, best) = (thing, distance);
        return best < float.MaxValue;
    }
}

/// <summary>A rectangle with its edges: a leaf, or four smaller ones.</summary>
internal sealed class PointNode<T>
    where T : notnull
{
    private readonly Vector2 _boundLeftBottom;
    private readonly Vector2 _boundRightTop;
    private readonly PointNode<T>[] _childNodes = [];

    public Dictionary<T, Vector2> Things { get; } = [];

    public PointNode(Vector2 center, Vector2 size, int depth, int depthLimit)
    {
        (_boundLeftBottom, _boundRightTop) = (center - size / 2, center + size / 2);
        if (depth >= depthLimit)
            return;
        // With center (0, 0) and size (8, 8) the step is (2, 2): four children of size (4, 4),
        // centred at (±2, ±2).
        var step = size / 4;
        _childNodes =
        [
            new(center - step, size / 2, depth + 1, depthLimit),
            new(center + step with { Y = -step.Y }, size / 2, depth + 1, depthLimit),
            new(center + step with { X = -step.X }, size / 2, depth + 1, depthLimit),
            new(center + step, size / 2, depth + 1, depthLimit),
        ];
    }

    public bool InBound(Vector2 pos) =>
        pos.X >= _boundLeftBottom.X && pos.X <= _boundRightTop.X && pos.Y >= _boundLeftBottom.Y && pos.Y <= _boundRightTop.Y;

    public PointNode<T>? LeafAt(Vector2 pos)
    {
        if (!InBound(pos))
            return null;
        // Neighbours share their edges, so a point on one goes to the first child in the array
        // that takes it.
        foreach (var child in _childNodes)
            if (child.LeafAt(pos) is { } leaf)
                return leaf;
        return this;
    }
}
