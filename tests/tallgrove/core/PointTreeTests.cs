/*
 * Checks that a lookup in the point tree stays within the cell of the asked point, and that adding
 * a known item again moves it.
 */
using System.Numerics;
using Corvane.Util.Quadtree;

namespace Tallgrove.Tests.Core;

public sealed class PointTreeTests
{
    [Fact]
    public void TheNearestOfTheCellIsFoundAndMovedThingsLeaveTheirOldCell()
    {
        var tree = new PointTree<string>(Vector2.Zero, new Vector2(8), 3);
        tree.Add("a", new(1, 1));
        tree.Add("b", new(1.9f, 1.9f));
        tree.Add("far", new(-3, -3));
        Assert.True(tree.TryGetNearby(new(1.8f, 1.8f), out var found) && found == "b");
        tree.Add("b", new(-3, 3));
        Assert.True(tree.TryGetNearby(new(1.8f, 1.8f), out found) && found == "a");
        tree.Remove("a");
        // "b" and "far" are still in the tree, but in other cells, so nothing is found.
        Assert.False(tree.TryGetNearby(new(1.8f, 1.8f), out _));
        using var stage = new Stage();
        tree.Add("out", new(9, 0));
        Assert.Single(stage.Errors);
    }
}
