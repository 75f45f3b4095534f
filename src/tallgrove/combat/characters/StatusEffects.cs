/*
 * Defines the effects that can last on a character, and how each of them acts over time. The
 * factory makes an instance and gives it its context; after that Apply starts it, Update counts
 * down and lets the subclass act, and End closes it. The same instance may go through Apply again
 * after it has ended, so OnApply must reset all that a subclass remembers. Subclasses reach the
 * character only through the shared StatusEffectContext.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public enum EStatusEffectType
{
    None = 0,
    Poison = 1,
    Burn = 2,
    Stun = 3,
    Knockback = 4,
    Root = 5,
}

/// <param name="Value">Damage of each tick, or how far one is pushed.</param>
/// <param name="SourcePosition">What a push leads away from; none: the attacker.</param>
public readonly record struct StatusEffectParams(
    EStatusEffectType Type,
    float Duration,
    float Value,
    ICharacter? Source,
    Vector3? SourcePosition
);

public interface IStatusEffect
{
    EStatusEffectType Type { get; }
    float Duration { get; }
    float Value { get; }
    void Apply(StatusEffectParams param);
    void Update();
    void End();
}

/// <summary>Something that lasts on a character for some seconds.</summary>
public abstract class StatusEffectInst : IStatusEffect
{
    protected const double TICK_INTERVAL = 1;

    protected StatusEffectContext? _context;
    private float _remainingTime;
    private bool _isEnd;

    public abstract EStatusEffectType Type { get; }
    public float Duration { get; private set; }
    public float RemainingTime => _remainingTime;
    public float Value { get; private set; }
    public ICharacter? Source { get; private set; }
    /// <summary>
    /// A missing or released context counts as expired, whatever time is left. So OnUpdate, which
    /// runs only when this is false, can rely on _context not being null.
    /// </summary>
    public bool IsExpired => _remainingTime <= 0 || _context is not { IsExpired: false };

    protected virtual void OnApply(StatusEffectParams param) { }

    protected virtual void OnUpdate() { }

    protected virtual void OnEnd() { }

    public void Init(StatusEffectContext context) => _context = context;

    /// <summary>
    /// Clearing _isEnd is what lets a used instance end a second time.
    /// </summary>
    public void Apply(StatusEffectParams param)
    {
        (Duration, _remainingTime, Value, Source, _isEnd) = (param.Duration, param.Duration, param.Value, param.Source, false);
        OnApply(param);
    }

    public void Update()
    {
        // Time is taken off first, so in the frame where it reaches 0 OnUpdate no longer runs.
        _remainingTime = MathF.Max(_remainingTime - Time.Delta, 0);
        if (!IsExpired)
            OnUpdate();
    }

    public void End()
    {
        // OnEnd runs once for each Apply, however often End is called.
        if (_isEnd)
            return;
        _isEnd = true;
        OnEnd();
    }
}

public sealed class BurnStatusEffectInst : StatusEffectInst
{
    public override EStatusEffectType Type => EStatusEffectType.Burn;
}

public sealed class StunStatusEffectInst : StatusEffectInst
{
    public override EStatusEffectType Type => EStatusEffectType.Stun;
}

public sealed class RootStatusEffectInst : StatusEffectInst
{
    public override EStatusEffectType Type => EStatusEffectType.Root;
}

/// <summary>Hurts at once, and then every second.</summary>
public sealed class PoisonStatusEffectInst : StatusEffectInst
{
    /// <summary>
    /// Set to the lowest double on Apply, so the first OnUpdate finds the interval long past and
    /// hurts at once. A Duration of 3 hurts at about 0, 1 and 2 seconds; by the next tick it has
    /// expired.
    /// </summary>
    private double _lastDamageTime;

    public override EStatusEffectType Type => EStatusEffectType.Poison;

    protected override void OnApply(StatusEffectParams param) => _lastDamageTime = double.MinValue;

    protected override void OnUpdate()
    {
        if (Time.Now - _lastDamageTime < TICK_INTERVAL)
            return;
        _lastDamageTime = Time.Now;
        _context!.TakeDamage(Value, Source);
    }
}

/// <summary>Pushes along the ground, fast at first, as far as there is room.</summary>
public sealed class KnockbackStatusEffectInst : StatusEffectInst
{
    private const float USUAL_SLIDE = 0.2f;
    private const float SHORTEST_SLIDE = 0.05f;
    private const float LONGEST_SLIDE = 0.5f;

    private Vector3 _dir;
    private float _totalDistance;
    /// <summary>
    /// Moves that were really passed to the agent; OnUpdate takes the next step from the difference
    /// to where the push should be by now.
    /// </summary>
    private float _movedDistance;
    private float _slideDuration;
    private float _elapsed;

    public override EStatusEffectType Type => EStatusEffectType.Knockback;

    /// <summary>
    /// The distances are zeroed before the target is looked up, so that a reused instance without a
    /// target does not go on with its last push. Room is measured once, here, and not again while
    /// sliding.
    /// </summary>
    protected override void OnApply(StatusEffectParams param)
    {
        (_totalDistance, _movedDistance, _elapsed) = (0, 0, 0);
        if (!(_context?.Target).Exists(out var target))
            return;
        var place = target.Transform;
        // The given position wins, then that of a source that still exists. With neither, the
        // character is pushed the way it faces.
        var away = param.SourcePosition ?? param.Source.Alive()?.Transform.Position;
        _dir = away is { } from ? (place.Position - from) with { Y = 0 } : place.Forward with { Y = 0 };
        // Within 0.01 of the source there is no usable direction, so it takes the way it faces
        // here too.
        _dir = (_dir.LengthSquared() <= 1e-4f ? place.Forward : _dir).Normalised();
        // A longer Duration does not stretch the push: with 2 seconds it slides for 0.5 and then
        // stays in place until the effect expires.
        _slideDuration = param.Duration <= 0 ? USUAL_SLIDE : Math.Clamp(param.Duration, SHORTEST_SLIDE, LONGEST_SLIDE);
        _totalDistance = _context!.GetAllowedMoveDistance(_dir, param.Value <= 0 ? 1 : param.Value);
    }

    protected override void OnUpdate()
    {
        if (_movedDistance >= _totalDistance || Time.Delta <= 0)
            return;
        _elapsed += Time.Delta;
        // The cube of the rest makes it fast at first: halfway through the time rest is 0.5, and 1
        // - 0.125 = 0.875 of the way is done, 1.75 of a push of 2.
        var rest = 1 - Math.Clamp(_elapsed / _slideDuration, 0, 1);
        var step = MathF.Min(_totalDistance * (1 - rest * rest * rest), _totalDistance) - _movedDistance;
        // A step that finds no agent is not counted, so the next one that does makes up for it.
        if (step > 0 && _context!.TryMoveAlong(_dir, step))
            _movedDistance += step;
    }
}

public static class StatusEffectFactory
{
    /// <summary>
    /// Gives null for None without a word, and for unknown types with an error; TryApply then
    /// answers false. The context is set before the instance is handed out, since Apply may already
    /// need it.
    /// </summary>
    public static StatusEffectInst? Create(StatusEffectContext context, EStatusEffectType type)
    {
        StatusEffectInst? inst = type switch
        {
            EStatusEffectType.Poison => new PoisonStatusEffectInst(),
            EStatusEffectType.Burn => new BurnStatusEffectInst(),
            EStatusEffectType.Stun => new StunStatusEffectInst(),
            EStatusEffectType.Knockback => new KnockbackStatusEffectInst(),
            EStatusEffectType.Root => new RootStatusEffectInst(),
            _ => null,
        };
        inst?.Init(context);
        if (inst is null && type != EStatusEffectType.None)
            Log.Error($"지원하지 않는 상태 이상 타입입니다. type : {type}");
        return inst;
    }
}
