/*
 * Checks how CharacterBase takes blows, poison, pushes and a release, using plain Fighters with
 * 100 health. The test framework makes a new instance for each case, so each begins with its own
 * Stage, a blow of 10 and an unhurt victim. The order of the fields matters: initialisers run from
 * top to bottom, and the Stage has to be there before a Fighter stands on it.
 */
using System.Numerics;

namespace Tallgrove.Tests.Combat;

public sealed class HitTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly AttackData _blow = new();
    private readonly Fighter _victim = Fighter.Stand(default);

    public HitTests() => _blow.SetDamage(10);

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData(0, 10)]
    [InlineData(0.25f, 8)] // a fraction counts as a whole point
    [InlineData(1, 0)]
    [InlineData(1.5f, 0)] // and never heals
    public void ReductionTakesItsShareAndTheBlowStaysAsItWas(float reduction, int lost)
    {
        _victim.Stats[EStatType.Damage_Reduction] = reduction;
        // No loss is ever -1, so the case that loses 0 still proves that the event was raised.
        var told = -1;
        CharacterBase.OnDamagedEvent += (_, data, _) => told = data.Damage;
        Assert.True(_victim.TakeDamage(_blow, null));
        // The event carries the reduced damage while the caller's own AttackData keeps its 10 and
        // can be used again.
        Assert.Equal((100f - lost, lost, 10), (_victim.HP, told, _blow.Damage));
    }

    [Fact]
    public void NobodyIsHurtWhileSomebodyForbidsItOrWhoRefuses()
    {
        var (first, second) = (CharacterBase.DisableDamage(), CharacterBase.DisableDamage());
        // Two bans overlap, and lifting one must not lift the other.
        first.Expire();
        Assert.False(_victim.TakeDamage(_blow, null));
        second.Expire();
        _victim.Refuses = true;
        Assert.False(_victim.TakeDamage(_blow, null));
        Assert.Equal((100f, 10), (_victim.HP, _blow.Damage));
    }

    [Fact]
    public void OneDiesOnce()
    {
        _blow.SetDamage(100);
        // The second blow still returns true although the victim is dead; only Deaths shows that
        // it did not die again.
        Assert.True(_victim.TakeDamage(_blow, null) && _victim.TakeDamage(_blow, null));
        Assert.Equal((1, 0f, true), (_victim.Deaths, _victim.HP, _victim.IsDead));
    }

    [Fact]
    public void PoisonHurtsAtOnceAndEverySecondAndANewerOneTakesItsPlace()
    {
        var source = Fighter.Stand(new Vector3(3, 0, 0));
        Assert.True(_victim.TryApplyStatusEffect(EStatusEffectType.Poison, 3, 7, source));
        _stage.Play(0.5);
        source.Object.Destroy(); // its poison goes on
        _stage.Play(5);
        // A duration of 3 means three bites of 7, the first at once, so 79 is left however long
        // one waits.
        Assert.Equal(100 - 3 * 7, _victim.HP);
        _blow.SetDamage(1000);
        _victim.TryApplyStatusEffect(EStatusEffectType.Poison, 3, 7, source);
        // Kills while the new poison is at work: the health may not move afterwards, and the dead
        // take no further effect.
        _victim.TakeDamage(_blow, source);
        var left = _victim.HP;
        _stage.Play(2);
        Assert.Equal(left, _victim.HP);
        Assert.False(_victim.TryApplyStatusEffect(EStatusEffectType.Poison, 3, 7, source));
    }

    [Fact]
    public void WhoIsReleasedIsNobodysAnyMore()
    {
        var collider = _victim.Get<Collider>();
        Assert.Same(_victim, CharacterBase.Identify(collider));
        _victim.Release();
        Assert.Null(CharacterBase.Identify(collider));
        _victim.Init();
        Assert.Same(_victim, CharacterBase.Identify(collider));
    }

    [Fact]
    public void APushLeadsAwayFromWhoPushes()
    {
        Navigation.SetArea(new OpenField());
        var (victim, source) = (Fighter.Stand(new Vector3(0, 0, 2)), _victim);
        // The agent is put into a private field by reflection, so the victim is released first and
        // initialised again with it.
        victim.Release();
        typeof(CharacterBase)
            .GetField("_agent", System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!
            .SetValue(victim, victim.Object.Add<NavAgent>());
        victim.Init();
        Assert.True(victim.TryApplyStatusEffect(EStatusEffectType.Knockback, 0.2f, 3, source));
        _stage.Play(1);
        // Pushed by 3 from Z = 2, away from the source at 0.
        Assert.Equal(5, victim.Object.Position.Z, 0.2f);
    }
}
