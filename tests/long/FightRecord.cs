/*
 * Measures one fight against the given boss. Whoever runs the fight hands each blow to Count and
 * calls Step each frame; the first blow on the boss starts the clock. ToString turns the sums into
 * rates, using the time in reach rather than the whole fight.
 */
using System.Runtime.CompilerServices;

namespace Tallgrove.Tests.Long;

/// <summary>How a fight with a boss goes, and how strong whoever fights him is.</summary>
internal sealed class FightRecord(EnemyCharacter boss)
{
    private readonly PlayableCharacter _player = StageHelper.GetPlayer()!;
    private readonly IAutoHuntContext _legs = StageHelper.GetPlayer()!.CreateAutoHuntContext()!;
    /// <summary>
    /// Below zero until the boss is first hit.
    /// </summary>
    private double _begin = -1;
    private double _now;
    private double _inReach;
    private float _bitten;
    private float _helped;
    private float _healed;
    private float _healthBefore = 1;

    public EnemyCharacter Boss => boss;
    public bool IsWon => boss.IsDead;
    public bool IsLost => _player.IsDead;

    /// <summary>What was left of him at the worst moment.</summary>
    public float LeastHealth { get; private set; } = 1;

    /// <summary>From the first bite on.</summary>
    public double Seconds => _begin < 0 ? 0 : _now - _begin;

    /// <summary>For <see cref="CharacterBase.OnDamagedEvent"/>.</summary>
    public void Count(SceneObject victim, AttackData blow, float _)
    {
        // Blows on anybody else, the player included, are left out.
        if (victim != boss.Object)
            return;
        if (_begin < 0)
            _begin = _now = Time.Now;
        if (IsBite(blow))
            _bitten += blow.Damage;
        else
            _helped += blow.Damage;
    }

    /// <summary>Of the player himself: friends and their tricks have records of their own.</summary>
    public static bool IsBite(AttackData blow) => StageHelper.GetPlayer() is { } player && RecordOf(player) == blow;

    /// <summary>
    /// Reaches a private field by its name. If the field is renamed, this still compiles and fails
    /// when called.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_attackData")]
    private static extern ref AttackData RecordOf(CharacterBase fighter);

    /// <summary>Each frame.</summary>
    public void Step()
    {
        LeastHealth = MathF.Min(LeastHealth, _player.RemainHPRatio);
        // Only rises are added: from 0.5 to 0.6 gives 0.1, and a fall gives nothing. The sum is in
        // shares of full health and may pass 1.
        _healed += MathF.Max(_player.RemainHPRatio - _healthBefore, 0);
        _healthBefore = _player.RemainHPRatio;
        if (_begin < 0)
            return;
        // Adds the time since the last step, so it must come before _now moves on.
        if (_legs.IsInAttackRange(boss))
            _inReach += Time.Now - _now;
        _now = Time.Now;
    }

    public override string ToString()
    {
        // Damage he can take before armour: 1000 health with a reduction of 0.2 makes 1250.
        var health = _player.MaxHP / (1 - _player.GetFinalStat(EStatType.Damage_Reduction));
        // If both are dead, it counts as won. Divisors are at least 1, so a fight without a bite
        // gives 0 and not an error.
        return $"{boss.EnemyType} of land {boss.ZoneID}: {(IsWon ? "won" : IsLost ? "lost" : "no end")} after {Seconds:0} s, "
            + $"{LeastHealth:0 %} of his health left at the worst moment, {MathF.Max(boss.RemainHPRatio, 0):0 %} of the boss's"
            + $" | level {UserManager.Level}, bites {_bitten / Math.Max(_inReach, 1):0} a second, health {health:0} with his armour, "
            + $"heals {health * _healed / Math.Max(_inReach, 1):0} a second, friends do "
            + $"{_helped / Math.Max(_bitten + _helped, 1):0.0 %}";
    }
}
