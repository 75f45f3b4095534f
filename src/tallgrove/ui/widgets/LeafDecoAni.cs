using System.Collections;

namespace Tallgrove.UI;

/// <summary>A leaf at the edge of a window: it is tilted when the window opens, and swings to rest.</summary>
public sealed class LeafDecoAni : BehaviourBase
{
    [Set]
    private Curve _curveShow = new(new(0, 1), new(1, 0));

    [Set]
    private float _beginRotMin = 15;

    [Set]
    private float _beginRotMax = 20;

    [Set]
    private float _aniDuration = 1;

    private float _beginRot;

    /// <summary>All leaves of a window that is about to open.</summary>
    public static void ShowAll(List<LeafDecoAni> leaves, float delay)
    {
        foreach (var leaf in leaves)
            leaf.ShowAppearAnimation(delay);
    }

    private void ShowAppearAnimation(float delay)
    {
        _beginRot = Dice.Range(_beginRotMin, _beginRotMax) * (Dice.Range(0, 2) == 0 ? -1 : 1);
        Turn(_beginRot);
        StartRoutine(Co_Swing(delay));
    }

    private IEnumerator Co_Swing(float delay)
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(delay);
        yield return ViewUtil.Run(_aniDuration, share => Turn(share < 1 ? _curveShow.At(share) * _beginRot : 0));
    }

    private void Turn(float angle) => Object.LocalTurn = new System.Numerics.Vector3(0, 0, angle);
}
