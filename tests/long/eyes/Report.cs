/*
 * Gathers what a played session shows: walks that signs asked for, loot of bosses, and complaints
 * in words. It is filled while the game runs; at the end FindFaults turns it into lines of text,
 * none if all went well enough, and ToString into a summary. Complaints go through as they are,
 * while trips and loot are judged by their totals for each kind.
 */
using System.Globalization;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>What became of all that the screen has promised.</summary>
internal sealed class Report
{
    /// <summary>
    /// Of 10 trips one may fail, of 60 three. Loot is a fault only if two or more pieces of a type
    /// are lost and the value falls short too: 185 of 200 is below the 190 that are needed.
    /// </summary>
    private const double MOST_LOST = 0.05;

    private readonly Dictionary<string, List<Trip>> _trips = [];
    private readonly Dictionary<EItemType, (long Promised, long Got, int LostPieces)> _loot = [];
    private readonly List<string> _faults = [];
    /// <summary>
    /// Minutes in the messages count from the making of the report, by Time.Real and not by
    /// Time.Now.
    /// </summary>
    private readonly double _begin = Time.Real;

    public int Pressed { get; set; }
    public int Bosses { get; set; }
    public double SecondsWithoutAim { get; set; }

    private string Now => string.Create(CultureInfo.InvariantCulture, $"minute {(Time.Real - _begin) / 60:0.0}");

    public void Complain(string fault) => _faults.Add($"{Now}: {fault}");

    public void Add(Trip trip)
    {
        if (!_trips.TryGetValue(trip.Sign.Kind, out var trips))
            _trips[trip.Sign.Kind] = trips = [];
        trips.Add(trip);
        if (!trip.IsThere)
            Console.WriteLine($"  {Now}: not there after twice the walk: {trip}");
    }

    public void Add(EItemType loot, int value, bool isGot)
    {
        var (promised, got, lostPieces) = _loot.GetValueOrDefault(loot);
        // A type not met before starts from zeros. After 100 of 100, a lost piece worth 30 makes
        // it 100 of 130, with one piece lost.
        _loot[loot] = (promised + value, got + (isGot ? value : 0), lostPieces + (isGot ? 0 : 1));
    }

    /// <summary>One may always go wrong.</summary>
    public IEnumerable<string> FindFaults() =>
        _faults
            .Concat(
                _trips
                    .Where(static sign => sign.Value.Count(static trip => !trip.IsThere) > Math.Max(1, sign.Value.Count * MOST_LOST))
                    .Select(static sign =>
                        $"{sign.Key}: followed {sign.Value.Count} times, and reached {sign.Value.Count(static trip => trip.IsThere)} times"
                    )
            )
            .Concat(
                _loot
                    .Where(static one => one.Value.LostPieces > 1 && one.Value.Got < one.Value.Promised * (1 - MOST_LOST))
                    .Select(static one => $"{one.Key} of bosses: {one.Value.Got} of {one.Value.Promised}")
            );

    public override string ToString() =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"""
              grown           to level {UserManager.Level}, with {EventCollector.GetEventCount(EGlobalEventType.Kill)} bites
              signs reached   {string.Join(
                ", ",
                _trips.OrderBy(static sign => sign.Key).Select(static sign =>
                    $"{sign.Key} {sign.Value.Count(static trip => trip.IsThere)}/{sign.Value.Count}"
                )
            )}
              presses         {Pressed}
              loot of bosses  {Bosses} bosses: {string.Join(
                ", ",
                _loot.Select(static one => $"{one.Key} {one.Value.Got}/{one.Value.Promised}")
            )}
              without an aim  {SecondsWithoutAim / 60:0.0} minutes
            """
        );
}
