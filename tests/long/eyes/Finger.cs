using System.Numerics;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>The mouse. It holds the stick, or presses something else.</summary>
internal sealed class Finger(Stage stage)
{
    private const float FULL_PUSH = 100;

    /// <summary>Where a thumb would lie, and where else there is room between cards and buttons.</summary>
    private static readonly Vector2[] s_ground =
    [
        new(0.5f, 0.3f),
        new(0.35f, 0.4f),
        new(0.65f, 0.4f),
        new(0.5f, 0.55f),
        new(0.3f, 0.25f),
        new(0.7f, 0.2f),
        new(0.5f, 0.65f),
    ];

    private Vector2? _stick;

    /// <summary>The field answers to it.</summary>
    public static bool HasGround => FindGround() is not null;

    private static Vector2? FindGround()
    {
        foreach (var share in s_ground)
            if (Interface.ElementAt(share * Interface.Size)?.GetInParents<PanelJoypad>() is not null)
                return share * Interface.Size;
        return null;
    }

    public void Push(Vector2 way)
    {
        if (way.Length() < 0.01f)
            return;
        if (_stick is null && (_stick = FindGround()) is { } ground)
        {
            stage.Hand.Move(ground);
            stage.Hand.Press();
        }
        else if (_stick is { } middle)
            stage.Hand.Move(middle + Vector2.Normalize(way) * FULL_PUSH);
    }

    public void LetGo()
    {
        if (_stick is null)
            return;
        _stick = null;
        stage.Hand.Release();
        stage.Frame();
    }

    public void Press(Vector2 point)
    {
        LetGo();
        stage.Tap(point);
    }
}
