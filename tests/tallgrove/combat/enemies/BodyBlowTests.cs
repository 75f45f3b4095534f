using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>Blows that come from a part of the body.</summary>
public sealed class BodyBlowTests : IDisposable
{
    private const string ANIM = "BurstAttack";
    private const string TAIL = "Tail";

    private readonly Arena _arena = new();
    private readonly List<int> _hits = [];

    public BodyBlowTests() => CharacterBase.OnDamagedEvent += (_, blow, _) => _hits.Add(blow.Damage);

    public void Dispose() => _arena.Dispose();

    private static CombatSubStateParams Common(params TrackedVolumeSpec[] volumes) =>
        new(1, 0.5f, 0, 1, 60, null, null, ANIM, false, null, volumes);

    private void Strike(EEnemyCombatSubStateType type, CombatSubStateParams settings, float distance, Vector3 anchor)
    {
        var blow = new EnemyStateConfig(EEnemyMainStateType.Combat, (int)type, 1, 1, null, settings);
        _hits.Clear();
        _arena.Meet(
            EEnemyType.Brachiosaurus,
            new EnemyPresetBundle([
                new EnemyStatePreset(
                    [blow],
                    new() { [EEnemyMainStateType.Combat] = new MainStateEntryCondition(null, EEnemyEvent.None, null) }
                ),
            ]),
            distance
        );
        new SceneObject(TAIL, _arena.Enemy.Object) { LocalPosition = anchor }
            .Add<CombatVolumeAnchor>()
            ._key = TAIL;
        _arena.Play(3);
    }

    [Theory]
    [InlineData(4, ETrackedVolumeHitPolicy.OncePerWindow, 1, 1)]
    [InlineData(4, ETrackedVolumeHitPolicy.RepeatInterval, 2, 9)]
    [InlineData(7, ETrackedVolumeHitPolicy.RepeatInterval, 0, 0)]
    public void ATailHurtsWhomItTouchesAsOftenAsItMay(float distance, ETrackedVolumeHitPolicy policy, int least, int most)
    {
        var tail = new TrackedVolumeSpec(
            ECombatSoundTrack.AttackStart,
            TAIL,
            LocalOffset: default,
            Radius: 1,
            StartNormalizedTime: 0.1f,
            EndNormalizedTime: 0.9f,
            policy,
            RepeatInterval: 0.1f,
            new CombatDamageSpec(5, 1, EStatusEffectType.None, 0, 0)
        );
        var sweep = new TrackedVolumeAttackParams(Common(tail), "", "", 0.95f, 5);
        Strike(EEnemyCombatSubStateType.TrackedVolumeAttack, sweep, distance, new Vector3(0, 1, 3));
        Assert.InRange(_hits.Count, least, most);
        Assert.All(_hits, damage => Assert.Equal(15, damage));
    }

    /// <summary>A tail that swings past between two frames.</summary>
    [Fact]
    public void OnlyTheWayWithinTheWindowCounts()
    {
        var tail = new TrackedVolumeSpec(default, TAIL, default, 1, 0.3f, 0.5f, default, 0, default);
        Assert.True(TrackedVolumeDamageTrack.TryGetActiveSegment(Vector3.Zero, 0.2f, new(4, 0, 0), 0.6f, tail, out var from, out var to));
        Assert.Equal((1, 3), (from.X, to.X), (a, b) => MathF.Abs(a.Item1 - b.Item1) + MathF.Abs(a.Item2 - b.Item2) < 0.001f);
        Assert.False(TrackedVolumeDamageTrack.TryGetActiveSegment(Vector3.Zero, 0.6f, new(4, 0, 0), 0.7f, tail, out _, out _));
    }

    [Theory]
    [InlineData(5, 6, 1)]
    [InlineData(5, 2, 0)] // too short
    public void ABreathGrowsAsFarAsItReaches(float distance, float reach, int hits)
    {
        var breath = new ProgressiveBreathAttackParams(
            Common(),
            preChargeAnimStateName: "",
            postAttackAnimStateName: "",
            chargeLoopStart: 0.95f,
            originAnchorKey: TAIL,
            localOffset: default,
            localForward: Vector3.UnitZ,
            useOwnerForward: true,
            maxDistance: reach,
            startRadius: 0.5f,
            endRadius: 0.8f,
            startNormalizedTime: 0.1f,
            endNormalizedTime: 0.8f,
            expansionExponent: 1,
            ETrackedVolumeHitPolicy.OncePerWindow,
            repeatInterval: 0,
            new CombatDamageSpec(0, 2, EStatusEffectType.None, 0, 0)
        );
        Strike(EEnemyCombatSubStateType.ProgressiveBreathAttack, breath, distance, new Vector3(0, 2, 0.5f));
        Assert.Equal(Enumerable.Repeat(20, hits), _hits);
    }
}
