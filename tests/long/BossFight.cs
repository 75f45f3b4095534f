using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>The boss of a land, and somebody who has come to bite him with all his friends.</summary>
internal sealed class BossFight
{
    public const double LONGEST = 240;
    private const float ARRIVAL = 14;
    private const double REACTION = 0.4;

    private readonly PlayableCharacter _player = StageHelper.GetPlayer()!;
    private readonly IAutoHuntContext _legs;
    private readonly double _begin = Time.Now;
    private double _sawMarkAt = double.PositiveInfinity, _bittenAt;

    public EnemyCharacter Boss { get; }

    /// <summary>Else he bites on in the red.</summary>
    public bool StepsAside { get; init; } = true;

    /// <summary>What was left of him at the worst moment.</summary>
    public float LeastHealth { get; private set; } = 1;

    public bool IsWon => Boss.IsDead;
    public bool IsOver => IsWon || _player.IsDead || Time.Now > _begin + LONGEST;

    /// <summary>From the first bite on.</summary>
    public double Seconds => Time.Now - (_bittenAt > 0 ? _bittenAt : _begin);

    public BossFight(int zone)
    {
        _legs = _player.CreateAutoHuntContext();
        Boss = SceneObject.FindAll<EnemyCharacter>(includeInactive: true).First(enemy => enemy.ZoneID == zone && enemy.Rarity == EEnemyRarityType.Champion);
    }

    /// <summary>Games begin at home.</summary>
    public static void GoThere(int zone)
    {
        ZoneManager.EnableNearZone(zone, isHideNotNearZone: false);
        var (player, boss) = (StageHelper.GetPlayer()!, new BossFight(zone).Boss.Object.Position);
        player.TryWarp(boss + Vector3.Normalize(player.Object.Position - boss) * ARRIVAL);
        player.RestoreHPAll();
    }

    /// <summary>Each frame.</summary>
    public void Step()
    {
        LeastHealth = MathF.Min(LeastHealth, _player.RemainHPRatio);
        if (_bittenAt == 0 && Boss.RemainHPRatio < 1)
            _bittenAt = Time.Now;
        var wayOut = StepsAside ? Marks.FindWayOut(_legs.Position) : null;
        _sawMarkAt = wayOut is null ? double.PositiveInfinity : Math.Min(_sawMarkAt, Time.Now);
        if (wayOut is { } safe && Time.Now > _sawMarkAt + REACTION)
            _legs.MoveToDestination(safe);
        else if (_legs.IsInAttackRange(Boss) || StepsAside && Marks.FindWayOut(_legs.Position + Vector3.Normalize(Boss.Object.Position - _legs.Position)) is not null)
            _legs.StopMovement(); // bites, or waits until the ground is free again
        else
            _legs.MoveToDestination(Boss.Object.Position);
    }

    public override string ToString() => $"{Boss.EnemyType}: {(IsWon ? "won" : _player.IsDead ? "lost" : "no end")} after {Seconds:0} s, {LeastHealth:0 %} of his health left at the worst moment, {Boss.RemainHPRatio:0 %} of the boss's";
}
