/*
 * Checks the player as the game's template builds it, by playing frames: whom it bites and how
 * often, what it reports on death and healing, and when its body and guns change. The constructor
 * copies the template and initialises it; the tests then set abilities or buffs through the
 * managers, place opponents and let Stage advance the time. Results come from events or from the
 * player itself. A fresh player has 20 health, and several expected numbers rest on that.
 */
using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>The dinosaur from its own template, on an empty field.</summary>
public sealed class PlayerTests : Progress.GrowthFixture
{
    private readonly PlayableCharacter _player;

    public PlayerTests()
    {
        _player = Templates.Copy(Assets.Load<PlayableCharacter>("Player/PlayableCharacter")!);
        _player.Init();
    }

    [Fact]
    public void ItBitesWhoIsNearUntilThatOneFallsAndLeavesOthersAlone()
    {
        var (near, far) = (Fighter.Stand(new Vector3(0, 0, 2)), Fighter.Stand(new Vector3(0, 0, 30)));
        (near.Stats[EStatType.Radius], _player.Object.Position) = (3, default);
        // The time of the last hit stays at 0 until the first one lands; if none does within five
        // seconds, the errors of the stage are the message.
        Assert.True(Stage.PlayUntil(() => _player.LastDealDamageTime > 0, 5), string.Join('\n', Stage.Errors));
        Assert.Equal((near.Object.InstanceId, 100f), (_player.LastDealDamageTargetId, far.HP));
    }

    /// <summary>What a long frame runs too far is made up for.</summary>
    [Theory]
    [InlineData(60, 0, 85)]
    [InlineData(10, 0, 85)]
    [InlineData(60, 3, 346)]
    [InlineData(10, 3, 346)]
    public void ItBitesAsOftenAtFewFramesASecondAsAtMany(int frames, int moreHits, int hitsAMinute)
    {
        AbilityManager.DEV_SetLevel(EAbilityCategory.Special, EAbilityType.Attack_Count, moreHits);
        // Full reduction turns each hit into 0 damage, so the victim lasts the whole minute while
        // the event is still raised and counted.
        var victim = Fighter.Stand(new Vector3(0, 0, 2));
        (victim.Stats[EStatType.Radius], victim.Stats[EStatType.Damage_Reduction], _player.Object.Position) = (3, 1, default);
        var hits = 0;
        CharacterBase.OnDamagedEvent += (_, _, _) => hits++;
        // One minute of play at either rate: 3600 frames at 60 a second, 600 at 10.
        for (var i = 0; i < 60 * frames; i++)
            Stage.Frame(1f / frames);
        // For 85 the margin of 4% lets 82 to 88 hits pass.
        Assert.InRange(hits, hitsAMinute * 0.96, hitsAMinute * 1.04);
    }

    [Fact]
    public void DeathIsToldOnceAndItGetsUpWithAllItsHealth()
    {
        var (deaths, health) = (new List<EEnemyType>(), new HPData());
        _player.OnDieEvent += deaths.Add;
        _player.OnChangedHPEvent += data => health = data;
        var blow = new AttackData();
        blow.SetDamage(1000);
        _player.TakeDamage(blow, null);
        _player.TakeDamage(blow, null);
        // A blow without an attacker is told as Unknown, and the second blow, on the dead, adds no
        // entry.
        Assert.Equal([EEnemyType.Unknown], deaths);
        Assert.True(_player.IsDead);
        _player.SetAlive();
        Assert.Equal((false, new HPData(20, 20)), (_player.IsDead, health));
    }

    [Fact]
    public void HealthThatABlessingLentGoesWithIt()
    {
        var health = new HPData();
        _player.OnChangedHPEvent += data => health = data;
        AllyBuffManagementDataModel.AddBuff(EBuffType.HP, 1, EValueUnit.Value, 20, 60);
        _player.RestoreHPWithFX(isPlayFX: false);
        // The 20 that are lent come on top of the player's own 20, and the restore fills both.
        Assert.Equal(new HPData(40, 40), health);
        AllyBuffManagementDataModel.RemoveBuff(EBuffType.HP, 1);
        Stage.Play(6);
        // Maximum and current health must both be back at 20 after the buff is gone; a current
        // value of 40 would mean that he kept what was lent.
        Assert.Equal(new HPData(20, 20), health);
    }

    [Theory]
    [InlineData(EAbilityCategory.Special, EAbilityType.HP_Regen)]
    [InlineData(EAbilityCategory.PurpleAmber, EAbilityType.Purple_Fast_Digestion)]
    public void ItsRestGivesBackWhatThePageSays(EAbilityCategory category, EAbilityType type)
    {
        AbilityManager.DEV_SetLevel(category, type, 1);
        Assert.Equal("1%", AbilityManager.Of(category)!.GetElementViewData(type)!.CurrValueText);
        var blow = new AttackData();
        blow.SetDamage(10);
        _player.TakeDamage(blow, null);
        var hurt = _player.RemainHPRatio;
        // Enough time for two portions of 1%, hence the 0.02 below. The blow before has taken half
        // of the health, so there is room to heal.
        Stage.Play(10.5);
        Assert.Equal(hurt + 0.02, _player.RemainHPRatio, 4);
    }

    [Fact]
    public void ItKeepsItsBodyUntilAnotherOneIsThere()
    {
        var body = _player.GetInChildren<RaptorModel>();
        // No body comes for this id, and the player has to keep the very same model object.
        _player.ChangeAllyModel(allyID: 424242);
        Assert.Same(body, _player.GetInChildren<RaptorModel>());
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, 3);
        Stage.Frame();
        // After one frame the new model must be found and the old one destroyed, so that he has
        // neither two bodies nor none.
        Assert.True(_player.GetInChildren<RaptorModel>().Exists(out var next) && next != body && body!.IsDestroyed);
    }

    [Theory]
    [InlineData(3, 8, true)]
    [InlineData(5, 8, true)]
    [InlineData(2, 8, false)]
    [InlineData(5, 12, false)]
    [InlineData(5, 20, true, 3)]
    public void ItsGunsHitWhoIsTooFarToBite(int tier, float distance, bool isExpected, int level = 1)
    {
        UserManager.DEV_SetLevel(level);
        IngameObjectPool.Init();
        StageHelper.RegistPlayer(_player);
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, tier);
        // The box is 2 high with its middle at -1, so the ground's surface lies at height 0, where
        // the characters stand.
        new SceneObject("Ground", layer: Layers.Find("Ground")) { LocalPosition = new(0, -1, 0) }
            .Add<Collider>()
            .Size = new(200, 2, 200);
        var enemy = EnemyGroup.Make(EEnemyType.Special_Stegosaurus, 1, null, new Vector3(distance, 0, 0))!;
        enemy.Init();
        var isHit = false;
        CharacterBase.OnDamagedEvent += (victim, _, _) => isHit |= victim == enemy.Object;
        // PlayUntil gives false when two seconds pass without a hit, so the rows that expect false
        // need the enemy to stay unhurt for the whole time.
        Assert.Equal(
            isExpected,
            Stage.PlayUntil(
                () =>
                {
                    enemy.Object.Position = new Vector3(distance, 0, 0); // it would come nearer
                    return isHit;
                },
                2
            )
        );
    }
}
