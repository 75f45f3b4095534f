using System.Collections;
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>Moves one property of an element over time, also while the game stands still. Run the routine on the view.</summary>
public static class ViewUtil
{
    /// <summary>How windows come and go.</summary>
    public static readonly Curve ShowCurve = new(new(0, 0.8f, 0, 0.9f), new(0.42f, 1.04f), new(0.65f, 1), new(1, 1));
    public static readonly Curve HideCurve = new(new(0, 0), new(1, 0.15f, 0.3f, 0));

    public static IEnumerator Co_SetAlpha(CanvasGroup group, float begin, float end, float duration, Curve? curve = null) =>
        Run(duration, share => group.Alpha = float.Lerp(begin, end, share), curve);

    public static IEnumerator Co_SetScale(RectTransform rect, Vector3 begin, Vector3 end, float duration, Curve curve) =>
        Run(duration, share => rect.Object.LocalScale = Vector3.Lerp(begin, end, share), curve);

    public static IEnumerator Co_SetRotation(RectTransform rect, Vector3 begin, Vector3 end, float duration, Curve curve) =>
        Run(duration, share => rect.Object.LocalTurn = Vector3.Lerp(begin, end, share), curve);

    public static IEnumerator Co_SetAnchoredPosition(RectTransform rect, Vector2 begin, Vector2 end, float duration, Curve curve) =>
        Run(duration, share => rect.AnchoredPosition = Vector2.Lerp(begin, end, share), curve);

    public static IEnumerator Co_SetSizeDelta(RectTransform rect, Vector2 begin, Vector2 end, float duration, Curve curve) =>
        Run(duration, share => rect.SizeDelta = Vector2.Lerp(begin, end, share), curve);

    public static Curve GetCurve(EaseType type, ushort keyCount) => EaseUtil.ToAnimationCurve(type, keyCount);

    /// <summary>Shows the end exactly, however long the last frame was.</summary>
    /// <param name="isScaled">It slows down and stands still with the game.</param>
    public static IEnumerator Run(float duration, Action<float> set, Curve? curve = null, bool isScaled = false)
    {
        for (var timer = 0f; timer < duration; timer += isScaled ? Time.Delta : Time.UnscaledDelta)
        {
            set(curve?.At(timer / duration) ?? timer / duration);
            yield return null;
        }
        set(1);
    }
}
