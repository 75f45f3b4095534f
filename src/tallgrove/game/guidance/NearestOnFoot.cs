using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The one of several places that the player reaches first on foot: what is near through the air may be a long way round.</summary>
public sealed class NearestOnFoot<T>(Predicate<T> isWanted, Func<T, Vector3> getPlace) where T : class
{
    /// <summary>Farther than any way: those whose way is not known, or that have none, count after all others.</summary>
    private const float UNKNOWN = 1e5f, UNREACHABLE = 2e5f;

    /// <summary>A nearer one may be wanted by then, though the player has stayed where he was.</summary>
    private const double SECONDS_KNOWN = 1;

    private T? _nearest;
    private int _round;
    private double _knownUntil;

    /// <param name="isUrgent">Whoever is not asked again wants to know it now. Others hear of the last one until then.</param>
    public T? Find(List<T> places, bool isUrgent = false)
    {
        if (StageHelper.GetPlayerTF().Exists(out var player))
            WayAhead.Paths.Follow(player.Position);
        if (_round == WayAhead.Paths.Round && Time.Now < _knownUntil && _nearest is not null && isWanted(_nearest))
            return _nearest;
        var (nearest, distance) = FindNow(places, player.Alive()?.Position ?? default);
        while (isUrgent && distance is >= UNKNOWN and < UNREACHABLE && WayAhead.Paths.LookFarther())
            (nearest, distance) = FindNow(places, player.Alive()?.Position ?? default);
        if (distance is >= UNKNOWN and < UNREACHABLE)
            return _nearest is not null && isWanted(_nearest) ? _nearest : nearest;
        (_round, _knownUntil) = (WayAhead.Paths.Round, Time.Now + SECONDS_KNOWN);
        if (isUrgent || _nearest is null || !places.Contains(_nearest) || !isWanted(_nearest)
            || WayAhead.IsMuchShorter(distance, Measure(getPlace(_nearest), player.Alive()?.Position ?? default)))
            _nearest = nearest;
        return _nearest;
    }

    private (T? Place, float Distance) FindNow(List<T> places, Vector3 player)
    {
        var (nearest, best) = ((T?)null, float.MaxValue);
        foreach (var place in places)
            if (isWanted(place) && Measure(getPlace(place), player) is var distance && distance < best)
                (nearest, best) = (place, distance);
        return (nearest, best);
    }

    private static float Measure(Vector3 place, Vector3 player) => WayAhead.Paths.DistanceTo(place) switch
    {
        null => UNKNOWN + Vector3.Distance(place, player),
        float.PositiveInfinity => UNREACHABLE + Vector3.Distance(place, player),
        var distance => distance.Value,
    };
}
