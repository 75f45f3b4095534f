using System.Numerics;

namespace Corvane.Engine;

/// <summary>Takes its rectangle out of the walkable area.</summary>
public sealed class Obstacle : SceneComponent
{
    private int _seenMoves = -1;

    [Set]
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>Whoever is steered against it wants to get past. All else is there to be visited.</summary>
    [Set]
    public bool IsPost { get; set; }

    internal Block Block { get; private set; }

    /// <summary>Things get their place after they came, so it counts from their first frame on.</summary>
    protected override void OnUpdate()
    {
        if (_seenMoves == Object.Moves)
            return;
        var right = Navigation.Flat(Object.Right);
        var scale = Vector3.Abs(Object.Scale);
        var block = new Block(
            Navigation.Flat(Object.Position),
            Size * new Vector2(scale.X, scale.Z) / 2,
            right == default ? Vector2.UnitX : Vector2.Normalize(right)
        );
        _seenMoves = Object.Moves;
        if (block == Block)
            return;
        Navigation.Remove(this);
        Block = block;
        Navigation.Add(this);
    }

    protected override void OnDisable()
    {
        Navigation.Remove(this);
        (Block, _seenMoves) = (default, -1);
    }
}
