namespace Tallgrove.Game;

/// <summary>The edges of the screen blush when a bite hurts.</summary>
public sealed partial class DamageView : UIBase
{
    private static readonly int KEY_ANIM_DAMAGED = Animator.Hash("Damaged");

    public void Show() => AMT_RedDamage.SetTrigger(KEY_ANIM_DAMAGED);
}

/// <summary>Says that the player has fallen. While it comes or goes it hears nobody.</summary>
public sealed partial class FailView : UIBase
{
    [Set]
    private Curve? _showAnimCurve = null;

    [Set]
    private Curve? _hideAnimCurve = null;

    [Set]
    private float _showTime = 1;

    [Set]
    private float _hideTime = 1;

    private Routine? _coLerp;

    public void Show(bool immediate, Action? doneCallback)
    {
        if (CVG_Root.Alpha < 1)
            Lerp(0, 1, immediate ? 0 : _showTime, _showAnimCurve, doneCallback);
    }

    public void Hide(bool immediate) => Lerp(1, 0, immediate ? 0 : _hideTime, _hideAnimCurve, null);

    private void Lerp(float from, float to, float duration, Curve? curve, Action? doneCallback)
    {
        if (_coLerp is null or { IsOver: true })
            _coLerp = this.Invoke(ViewUtil.Co_SetAlpha(CVG_Root, from, to, duration, curve), doneCallback);
    }
}
