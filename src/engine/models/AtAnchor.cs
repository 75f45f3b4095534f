using System.Numerics;

namespace Corvane.Engine;

/// <summary>Keeps its object at a point of the model above: a hat, a carried egg, the breath of a dragon.</summary>
public sealed class AtAnchor : SceneComponent
{
    private Model? _model;

    internal Model? Holder => _model.Alive();

    [Set]
    public string Anchor { get; set; } = "";

    protected override void OnEnable()
    {
        _model = Object.Parent?.GetInParents<Model>(includeInactive: true);
        Follow();
    }

    protected override void OnLateUpdate()
    {
        if (_model is { IsDestroyed: false, IsSeen: true })
            Follow();
    }

    private void Follow()
    {
        if (_model is null || !Matrix4x4.Decompose(_model.AnchorPlace(Anchor), out _, out var rotation, out var position))
            return;
        (Object.Position, Object.Rotation) = (position, rotation);
    }
}
