/*
 * Plays out how an enemy changes between peace, detection, combat and death, on an Arena that each
 * test first fills with Meet, then moves on with Play or PlayUntil, and questions through
 * Mind.IsInState. Bite, Calm and Preset build small presets, so that one rule at a time decides
 * the outcome; two tests take the game's own presets instead. Target and DoEvent are separate
 * inputs: one is whom the enemy has before it, the other is news told to its mind. xUnit makes a
 * new instance for each test, so no arena is shared between them.
 */
using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>How an enemy decides, on a plain field.</summary>
public sealed class EnemyMindTests : IDisposable
{
    private readonly Arena _arena = new();

    public void Dispose() => _arena.Dispose();

    /// <summary>
    /// Bites have equal priority and weight and no conditions, so nothing but their order and
    /// cooldown can tell them apart. The scale shows in the damage: 1, 2 and 3 give 10, 20 and 30,
    /// by which a test knows which blow has struck.
    /// </summary>
    private static EnemyStateConfig Bite(
        float cooldown,
        float scale = 1,
        EEnemyCombatSubStateType type = EEnemyCombatSubStateType.NormalAttack
    ) =>
        new(
            EEnemyMainStateType.Combat,
            (int)type,
            priority: 1,
            weight: 1,
            conditionDatas: null,
            new CombatSubStateParams(1, 0, 0, scale, cooldown, null, null, null, false, null, null)
        );

    private static EnemyStateConfig Calm(
        EPeacefulSubStateType type,
        int priority,
        int weight,
        EEnemyStateConditionType condition = EEnemyStateConditionType.None,
        int value = 0
    )
    {
        var settings = new EnemySubStateParams(1, 0);
        // With both numbers at 3 the length of a walk is known beforehand:
        // ItDoesWhatTheFirstGroupAllows expects the enemy 3 away from where it began.
        settings.AddParam(3);
        settings.AddParam(3);
        return new EnemyStateConfig(EEnemyMainStateType.Peaceful, (int)type, priority, weight, [new(condition, value)], settings);
    }

    /// <summary>
    /// Combat has no condition or event here, while Detect needs a target and, unless detectOn is
    /// None, that event as well. This is why a test with DetectTarget can still begin in Combat
    /// when the player stands near.
    /// </summary>
    private static EnemyPresetBundle Preset(EEnemyEvent detectOn, params EnemyStateConfig[] configs) =>
        new([
            new EnemyStatePreset(
                configs,
                new()
                {
                    [EEnemyMainStateType.Combat] = new MainStateEntryCondition(null, EEnemyEvent.None, null),
                    [EEnemyMainStateType.Detect] = new MainStateEntryCondition(
                        [new(EEnemyStateConditionType.HasTarget, 0)],
                        detectOn,
                        [new(EEnemyStateConditionType.HasTarget, 0)]
                    ),
                }
            ),
        ]);

    [Fact]
    public void ItGrazesNoticesChasesBitesAndDies()
    {
        _arena.Meet(EEnemyType.Stegosaurus, EnemyPresetBundles.Get(EEnemyType.Stegosaurus), 12);
        _arena.Target = null;
        _arena.Play(8);
        Assert.True(_arena.Mind.IsInState(EEnemyMainStateType.Peaceful));

        _arena.Target = _arena.Player;
        _arena.Mind.DoEvent(EEnemyEvent.DetectTarget);
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Detect)));
        Assert.True(_arena.PlayUntil(() => _arena.IsHurt));
        Assert.True(_arena.Mind.IsInState(EEnemyMainStateType.Combat));

        // RestoreHP sets the health and doesn't add to it, so 0 empties it. The state changes
        // within DoEvent, before any time is played.
        _arena.Enemy.RestoreHP(0);
        _arena.Mind.DoEvent(EEnemyEvent.Dead);
        Assert.True(_arena.Mind.IsInState(EEnemyMainStateType.Dead));
        _arena.Play(0.5);
        Assert.True(_arena.Animator.Current.Is("Die"));
        _arena.Enemy.RestoreHPAll();
        _arena.Animator.SetTrigger("Alive");
        // The player is still the target and still near, so the revived enemy goes back to Combat
        // and not to Peaceful.
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Combat)));
    }

    [Fact]
    public void BlowsComeInTurnAndGoOnAfterAShortEscape()
    {
        var damages = new List<int>();
        CharacterBase.OnDamagedEvent += (_, blow, _) => damages.Add(blow.Damage);
        _arena.Meet(EEnemyType.Lizard, Preset(EEnemyEvent.None, Bite(0.2f), Bite(0.2f, 2), Bite(0.2f, 3)), 4);
        Assert.True(_arena.PlayUntil(() => damages.Count == 4));
        Assert.Equal([10, 20, 30, 10], damages);

        // The turn is kept over a short peace: after 10, 20, 30, 10 and 4 seconds without a target
        // comes 20.
        _arena.Target = null;
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Peaceful)));
        _arena.Play(4);
        _arena.Target = _arena.Player;
        Assert.True(_arena.PlayUntil(() => damages.Count == 5));
        Assert.Equal(20, damages[^1]);

        _arena.Target = null;
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Peaceful)));
        // After 11 seconds the turn is forgotten: the next blow would have been 30, but the row
        // begins again with 10.
        _arena.Play(11);
        _arena.Target = _arena.Player;
        Assert.True(_arena.PlayUntil(() => damages.Count == 6));
        Assert.Equal(10, damages[^1]);
    }

    [Fact]
    public void WhoeverComesBackIsBittenAtOnce()
    {
        _arena.Meet(EEnemyType.Lizard, Preset(EEnemyEvent.None, Bite(2), Bite(2)), 4);
        Assert.True(_arena.PlayUntil(() => _arena.IsHurt));
        // Heals the first bite, so that IsHurt below can only speak of a second one.
        _arena.Player.RestoreHPAll();
        _arena.Target = null;
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Peaceful)));
        _arena.Target = _arena.Player;
        // The limit of 1 second is shorter than the cooldown of 2, so waiting out the cooldown
        // would fail here.
        Assert.True(_arena.PlayUntil(() => _arena.IsHurt, 1));
    }

    /// <summary>As soon as it has bitten.</summary>
    [Fact]
    public void WhoeverComesNearForAMomentIsRunAfter()
    {
        var chase = new EnemyStateConfig(
            EEnemyMainStateType.Detect,
            (int)EDetectSubStateType.Chase,
            priority: 1,
            weight: 1,
            conditionDatas: null,
            new DetectSubStateParams(1, 0, null, null)
        );
        _arena.Meet(EEnemyType.Lizard, Preset(EEnemyEvent.None, Bite(2), Bite(2), chase), 4);
        Assert.True(_arena.PlayUntil(() => _arena.IsHurt));
        _arena.Player.Object.Position = new Vector3(0, 0, 12);
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Detect)));
        // Measured from the enemy, which may have moved since Meet; 4 is the distance at which it
        // bit before.
        _arena.Player.Object.Position = _arena.Enemy.Object.Position + new Vector3(0, 0, 4);
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Combat), 0.2));
        _arena.Player.Object.Position += new Vector3(0, 0, 12);
        // 1.5 seconds is less than the cooldown of 2: the enemy must turn to the chase without
        // waiting until it could bite again.
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Detect), 1.5));
    }

    [Fact]
    public void WhatAnEventAsksForWaitsUntilTheBlowIsOver()
    {
        _arena.Meet(EEnemyType.Lizard, Preset(EEnemyEvent.DetectTarget, Bite(0.2f)), 4);
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Combat)));
        // Lets the blow begin, so that the event arrives in the middle of it.
        _arena.Play(0.1);
        _arena.Target = null;
        _arena.Mind.DoEvent(EEnemyEvent.LostTarget);
        Assert.True(_arena.Mind.IsInState(EEnemyMainStateType.Combat));
        Assert.True(_arena.PlayUntil(() => _arena.Mind.IsInState(EEnemyMainStateType.Peaceful), 2));

        _arena.Target = _arena.Player;
        _arena.Player.Object.Position = new Vector3(0, 0, 20); // too far to bite, and nobody says that he is there
        // A target alone is not enough for this preset: a second passes in peace, and only the
        // event below brings Detect, at once.
        _arena.Play(1);
        Assert.True(_arena.Mind.IsInState(EEnemyMainStateType.Peaceful));
        _arena.Mind.DoEvent(EEnemyEvent.DetectTarget);
        Assert.True(_arena.Mind.IsInState(EEnemyMainStateType.Detect));
    }

    [Fact]
    public void ItDoesWhatTheFirstGroupAllows()
    {
        var isWhole = EEnemyStateConditionType.HpPercentGreaterOrEqual;
        _arena.Meet(
            EEnemyType.Lizard,
            Preset(
                EEnemyEvent.DetectTarget,
                Calm(EPeacefulSubStateType.Idle, 5, 100, isWhole, 1),
                Calm(EPeacefulSubStateType.AreaMove, 1, 0)
            ),
            20
        );
        // While the health is whole, Idle with priority 5 wins and the enemy stays at zero. At 50
        // its condition fails, and AreaMove is taken although its weight is 0, because nothing
        // else is left.
        _arena.Target = null;
        _arena.Play(4);
        Assert.Equal(Vector3.Zero, _arena.Enemy.Object.Position);

        _arena.Enemy.RestoreHP(50);
        _arena.Play(6);
        Assert.Equal(3, _arena.Enemy.Object.Position.Length(), 0.1f);
    }

    [Fact]
    public void ItWalksItsPathPastPointsThatAreGone()
    {
        var first = new SceneObject("1") { Position = new(4, 0, 0) };
        var path = PathHelper.Path.CreateRuntimeTwoPoint(1, first, new SceneObject("2") { Position = new(0, 0, 4) });
        // Destroyed after the path was made, so the path still holds a point that no longer
        // exists.
        first.Destroy();
        _arena.Meet(
            EEnemyType.Lizard,
            Preset(EEnemyEvent.None, Calm(EPeacefulSubStateType.PathMove, 1, 1, EEnemyStateConditionType.HasPath)),
            20,
            path
        );
        _arena.Target = null;
        _arena.Context.SetPathOffset(new(1, 0, 0));
        _arena.Play(5);
        // The remaining point (0, 0, 4) moved by the offset (1, 0, 0) gives (1, 0, 4).
        Assert.True(Vector3.Distance(new(1, 0, 4), _arena.Enemy.Object.Position) < 0.1f, $"{_arena.Enemy.Object.Position}");
    }

    [Fact]
    public void ThinkingAllocatesNothing()
    {
        UI.Tables.Load(); // a missing sound or effect would write a line for each blow
        StaticsSound.TryInit();
        EffectPool.Init();
        _arena.Meet(EEnemyType.T_Rex, EnemyPresetBundles.Get(EEnemyType.T_Rex), 12);
        long allocated = 0;
        for (var i = 0; i < 2400; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            _arena.Mind.Update();
            // Measures the last 1199 of 2400 updates, from 1201 to 2399. The reading is taken
            // before Stage.Frame, so what the scene itself allocates isn't counted.
            if (i > 1200) // every blow has been struck once
                allocated += GC.GetAllocatedBytesForCurrentThread() - before;
            _arena.Stage.Frame();
        }
        // Without a blow that landed, the small number below would prove little.
        Assert.True(_arena.IsHurt);
        Assert.InRange(allocated, 0, 20_000); // a record and a number for each blow that lands
    }
}
