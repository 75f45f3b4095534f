/*
 * Steers the player through one boss fight on game time and leaves the measuring to a FightRecord.
 * GoThere comes first, since it sets the player down near the boss; a new BossFight then starts
 * the clock and hands each damage event to the record. After that the caller alternates Step with
 * a frame until IsOver.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>The boss of a land, and somebody who has come to bite him with all his friends.</summary>
internal sealed class BossFight
{
    public const double LONGEST = 240;
    private const float ARRIVAL = 14;
    private const double REACTION = 0.4;

    private readonly IAutoHuntContext _legs = StageHelper.GetPlayer()!.CreateAutoHuntContext()!;
    private readonly double _begin = Time.Now;
    private double _sawMarkAt = double.PositiveInfinity;

    public FightRecord Record { get; }

    /// <summary>Else he bites on in the red.</summary>
    public bool StepsAside { get; init; } = true;

    public bool IsOver => Record.IsWon || Record.IsLost || Time.Now > _begin + LONGEST;

    private EnemyCharacter Boss => Record.Boss;

    public BossFight(int zone)
    {
        Record = new FightRecord(Find(zone));
        CharacterBase.OnDamagedEvent += Record.Count;
    }

    private static EnemyCharacter Find(int zone) =>
        SceneObject
            .FindAll<EnemyCharacter>(includeInactive: true)
            .First(enemy => enemy.ZoneID == zone && enemy.Rarity == EEnemyRarityType.Champion);

    /// <summary>Games begin at home.</summary>
    public static void GoThere(int zone)
    {
        ZoneManager.EnableNearZone(zone, isHideNotNearZone: false);
        var (player, boss) = (StageHelper.GetPlayer()!, Find(zone).Object.Position);
        // Lands 14 units from the boss, on the line towards where the player stood before.
        player.TryWarp(boss + Vector3.Normalize(player.Object.Position - boss) * ARRIVAL);
        player.RestoreHPAll();
    }

    /// <summary>Each frame.</summary>
    public void Step()
    {
        Record.Step();
        var wayOut = StepsAside ? Marks.FindWayOut(_legs.Position) : null;
        // Keeps the moment the mark was first seen, and infinity while there is none, so the test
        // below fails by itself. A mark seen at 10.0 s moves him only after 10.4 s; leaving it
        // resets the wait.
        _sawMarkAt = wayOut is null ? double.PositiveInfinity : Math.Min(_sawMarkAt, Time.Now);
        if (wayOut is { } safe && Time.Now > _sawMarkAt + REACTION)
            _legs.MoveToDestination(safe);
        else if (
            _legs.IsInAttackRange(Boss)
            || StepsAside && Marks.FindWayOut(_legs.Position + Vector3.Normalize(Boss.Object.Position - _legs.Position)) is not null
        )
            _legs.StopMovement(); // bites, or waits until the ground is free again
        else
            _legs.MoveToDestination(Boss.Object.Position);
    }
}
