using System.Numerics;

namespace Corvane.Engine;

/// <summary>A drawing, made at the size at which it is needed.</summary>
public sealed class Sprite
{
    public string Path { get; internal init; } = "";
    public Vector2 Size { get; internal init; }

    /// <summary>Borders that do not stretch: left, top, right, bottom.</summary>
    public Vector4 Slice { get; internal init; }
}
