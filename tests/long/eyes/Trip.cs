using System.Numerics;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>A sign that is followed, beside the way of somebody who knows the land.</summary>
internal sealed class Trip
{
    private const float THERE = 10;
    private const float MOST_WAYS = 2;
    private const float SECONDS_TO_START = 4;

    private readonly PlayableCharacter _player = StageHelper.GetPlayer()!;
    private readonly Vector3 _from;
    private float _seconds;

    public Sign Sign { get; }

    /// <summary>On foot. None: no way leads there.</summary>
    public float? Length { get; }
    public bool IsThere { get; private set; }
    public bool IsOver => IsThere || IsLate;

    /// <summary>It has gone, though nothing is to be seen there.</summary>
    public bool IsLost => !Sign.Goal.Exists() || Sign.Read() is null && !Sight.Sees(Sign.Goal);

    private bool IsLate => _seconds > SECONDS_TO_START + MOST_WAYS * (Length ?? 0) / _player.GetFinalStat(EStatType.Move_Speed);

    public Trip(Sign sign)
    {
        (Sign, _from) = (sign, _player.Object.Position);
        var corners = new List<Vector3>();
        var start = NavMeshHelper.Calc_AvailableMovePoint(_from); // he may lean over an edge
        if (Navigation.FindPath(start, NavMeshHelper.Calc_AvailableMovePoint(sign.Goal.Position), corners))
            Length = corners.Zip(corners.Skip(1), Vector3.Distance).Sum();
    }

    /// <summary>Only while he walks: whoever reads or rests is not late.</summary>
    public void Walk(float seconds)
    {
        _seconds += seconds;
        IsThere |= Distance(_player.Object.Position, Sign.Goal.Position) < THERE;
    }

    public static float Distance(Vector3 a, Vector3 b) => Vector3.Distance(a with { Y = 0 }, b with { Y = 0 });

    public override string ToString() =>
        $"{Sign.Kind}: from {_from:0} to {Sign.Goal.Name} at {Sign.Goal.Position:0}, {Length:0} m on foot; after {_seconds:0} s of "
        + $"walking at {_player.Object.Position:0}";
}
