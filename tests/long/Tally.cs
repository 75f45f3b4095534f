/*
 * Counts bites, hits, steps and meat from its creation on and gives them as rates. Blows arrive
 * through the damage event, while Step has to be called each frame to add up the way. ToString
 * divides by the game time passed, so tallies of different lengths can be compared.
 */
using System.Numerics;

namespace Tallgrove.Tests.Long;

/// <summary>What happens in a minute of play. The length of a frame must not change it.</summary>
internal sealed class Tally
{
    private const float LONGEST_STEP = 10; // a longer one was no step

    private readonly double _begin = Time.Now;
    private readonly int _meat = Meat;
    private Vector3? _last;
    private float _steps;
    private int _bites;
    private int _friendsBites;
    private int _hits;

    private static int Meat => EventCollector.GetEventCount(EGlobalEventType.GetMeat);

    public Tally() => CharacterBase.OnDamagedEvent += Count;

    private void Count(SceneObject victim, AttackData blow, float _)
    {
        // The victim is asked first, so a blow against the player is a hit taken, whoever dealt
        // it.
        if (victim == StageHelper.GetPlayer()?.Object)
            _hits++;
        else if (FightRecord.IsBite(blow))
            _bites++;
        else
            _friendsBites++;
    }

    /// <summary>Each frame.</summary>
    public void Step()
    {
        var place = StageHelper.GetPlayer()?.Object.Position;
        if (place is { } here && _last is { } there && Vector3.Distance(here, there) is < LONGEST_STEP and var step)
            _steps += step;
        // Set to null while there is no player, so that the gap to where he next appears is not
        // counted as a step.
        _last = place;
    }

    public override string ToString()
    {
        // 30 bites in 90 seconds are 30 / 1.5 = 20 a minute.
        var minutes = (Time.Now - _begin) / 60;
        return $"a minute: {_bites / minutes:0} bites, {_friendsBites / minutes:0} of friends, {_steps / minutes:0} steps, "
            + $"{(Meat - _meat) / minutes:0} meat, {_hits / minutes:0} hits taken";
    }
}
