using System.Numerics;

namespace Tallgrove.Game;

/// <summary>A text that stays with somebody in the field, and where he was last once he is gone.</summary>
public abstract class FloatingText : UIPoolObject
{
    private AtPoint _place = null!;
    private SceneObject? _target;

    /// <summary>Seconds since it was shown.</summary>
    protected float Age { get; set; }

    /// <summary>Of the one it belongs to, in the interface.</summary>
    protected Vector2 PlaceOnScreen => Camera.Main.Exists(out var camera) ? camera.ToScreen(_place.Offset).AsVector2() : default;

    protected void Begin(SceneObject? target, Vector3 place)
    {
        (_target, Age) = (target, 0);
        _place = Object.GetOrAdd<AtPoint>();
        _place.Offset = place;
    }

    /// <param name="shift">From there, on the screen.</param>
    protected void MoveTo(Vector2 shift) => _place.Shift = shift;

    protected void SetScale(float scale) => Object.LocalScale = new Vector3(scale, scale, 1);

    protected override void OnLateUpdate()
    {
        Age += Time.Delta;
        if (_target is { IsDestroyed: false, ActiveInHierarchy: true })
            _place.Offset = _target.Position;
        OnMove();
    }

    protected abstract void OnMove();

    protected void ShowTextDone()
    {
        _target = null;
        UIPool.Return(Type, this);
    }
}

/// <summary>How much a bite took off: it leaps up over who was bitten, drifts aside and fades.</summary>
public sealed partial class DamageText : FloatingText
{
    /// <summary>Full white would leave the colour to the style.</summary>
    private static readonly Colour COLOR_NORMAL_ATTACK = Colour.Parse("#FFFFFE");
    private static readonly Colour COLOR_CRITICAL_ATTACK = Colour.Parse("#FF0000");

    [Set]
    private CanvasGroup _CVG_root = null!;

    [Set]
    private float _appearScale_normal = 1.5f;

    [Set]
    private float _appearScale_critical = 2;

    [Set]
    private float _beginPosY = 35;

    [Set]
    private float _midPosY = 70;

    [Set]
    private float _endPosY = -20;

    [Set]
    private float _animTime = 0.75f;

    [Set]
    private float _fadeStartTime = 0.6f;

    [Set]
    private float _radiusForRandomPos = 50;

    private float _drift;

    public void Show(SceneObject target, AttackData data, float multiplierScale)
    {
        var isCritical = data.Type == EAttackType.Critical_Attack;
        TMP_Damage.Colour = isCritical ? COLOR_CRITICAL_ATTACK : COLOR_NORMAL_ATTACK;
        TMP_Damage.Write($"{data.Damage.WithUnit()}");
        TMP_Damage.Align = new Vector2(0.5f, isCritical ? 1 : 0); // they come together, and cover each other less in two lines
        SetScale((isCritical ? _appearScale_critical : _appearScale_normal) * multiplierScale);
        _drift = Dice.Range(-_radiusForRandomPos, _radiusForRandomPos);
        Begin(target, target.Position);
        OnMove();
    }

    protected override void OnMove()
    {
        if (Age >= _animTime)
        {
            ShowTextDone();
            return;
        }
        var (t, u) = (Age / _animTime, 1 - Age / _animTime);
        MoveTo(u * u * new Vector2(0, _beginPosY) + 2 * u * t * new Vector2(_drift / 2, _midPosY) + t * t * new Vector2(_drift, _endPosY));
        _CVG_root.Alpha = Age <= _fadeStartTime ? 1 : 1 - (Age - _fadeStartTime) / (_animTime - _fadeStartTime);
    }
}

/// <summary>Comes with a bounce, stays for a while, and shrinks away.</summary>
public abstract class PoppingText : FloatingText
{
    [Set]
    private Curve _appearAnimCurve = null!;

    [Set]
    private Curve _disappearAnimCurve = null!;

    [Set]
    private float _appearTime = 0.3f;

    [Set]
    private float _disapperTime = 0.3f;

    [Set]
    private float _disappearScale = 0.1f;

    /// <returns>False: it is over.</returns>
    protected bool Pop(float stay, float fullScale)
    {
        var left = _appearTime + stay + _disapperTime - Age;
        if (left <= 0)
            return false;
        var share =
            Age < _appearTime ? _appearAnimCurve.At(Age / _appearTime)
            : left < _disapperTime ? 1 - _disappearAnimCurve.At(1 - left / _disapperTime)
            : 1;
        SetScale(fullScale * (_disappearScale + (1 - _disappearScale) * share));
        return true;
    }

    /// <summary>Between the columns of buttons and cards, and on its whole way up the same: below them is his face.</summary>
    protected float GetWayAside(float low, float high)
    {
        var (place, half) = (PlaceOnScreen, Object.Rect!.Size / 2);
        var (left, right) = TakenPlaces.GetRoom(
            Rect.Between(place + new Vector2(-half.X, low - half.Y), place + new Vector2(half.X, high + half.Y))
        );
        return MathF.Max(MathF.Min(place.X, right - half.X), left + half.X) - place.X;
    }

    protected float LengthWith(float stay) => _appearTime + stay + _disapperTime;

    /// <summary>It has come already, and stays as long again.</summary>
    protected void StayAgain() => Age = Math.Min(Age, _appearTime);
}

/// <summary>What a meal taught.</summary>
public sealed partial class ExpText : PoppingText
{
    [Set]
    private Curve _floatingAnimCurve = null!;

    [Set]
    private float _floatingWaitTime = 0.5f;

    [Set]
    private float _startPosY = 0;

    [Set]
    private float _endPosY = 0;

    [Set]
    private float _appearScale = 0.5f;

    public void Show(SceneObject target, int exp)
    {
        TMP_Exp.Write($"+{exp.WithUnit()}{LocaleKey.EXP.Locale()}");
        Begin(target, target.Position);
        OnMove();
    }

    protected override void OnMove()
    {
        MoveTo(
            new Vector2(0, float.Lerp(_startPosY, _endPosY, Math.Clamp(_floatingAnimCurve.At(Age / LengthWith(_floatingWaitTime)), 0, 1)))
        );
        if (!Pop(_floatingWaitTime, _appearScale))
            ShowTextDone();
    }
}
