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
        Assert.True(Stage.PlayUntil(() => _player.LastDealDamageTime > 0, 5), string.Join('\n', Stage.Errors));
        Assert.Equal((near.Object.InstanceId, 100f), (_player.LastDealDamageTargetId, far.HP));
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
        Assert.Equal([EEnemyType.Unknown], deaths);
        Assert.True(_player.IsDead);
        _player.SetAlive();
        Assert.Equal((false, new HPData(20, 20)), (_player.IsDead, health));
    }
}
