/*
 * Sorts the spawn points of a chapter by zone and draws a random one for a stage. Init has to run
 * first, as it fills both the dictionary and the bounds that GetRandomSpawnPoint uses; after
 * Release the answer is null.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Where lost guests may turn up in a chapter.</summary>
public sealed class SpawnPointContainer : BehaviourBase
{
    public sealed class SpawnPoint
    {
        [Set]
        private int _zoneID = -1;

        [Set]
        private int _index = -1;

        [Set]
        private SceneObject? _place = null;

        public int ZoneID => _zoneID;
        public int Index => _index;
        /// <summary>
        /// Gives the zero vector when the place is gone.
        /// </summary>
        public Vector3 Position => _place.Alive()?.Position ?? default;
    }

    [Set]
    private List<SpawnPoint> _spawnPoints = [];
    private readonly Dictionary<int, List<SpawnPoint>> _spawnPointDict = [];

    /// <summary>
    /// Starts at the far end, so the first point's zone replaces it.
    /// </summary>
    public int LeastStage { get; private set; } = int.MaxValue;
    public int MaxStage { get; private set; } = int.MinValue;

    public void Init()
    {
        _spawnPointDict.Clear();
        foreach (var point in _spawnPoints)
        {
            _spawnPointDict.AddTo(point.ZoneID, point);
            (LeastStage, MaxStage) = (Math.Min(LeastStage, point.ZoneID), Math.Max(MaxStage, point.ZoneID));
        }
    }

    public void Release()
    {
        _spawnPointDict.Clear();
        _spawnPoints.Clear();
    }

    /// <summary>
    /// With zones 2 to 5, stage 9 draws from zone 5, and a zone without points in between gives
    /// null. Count is tested first because Math.Clamp throws when the lower bound exceeds the
    /// upper.
    /// </summary>
    public SpawnPoint? GetRandomSpawnPoint(int stage) =>
        _spawnPointDict.Count > 0 && _spawnPointDict.TryGetValue(Math.Clamp(stage, LeastStage, MaxStage), out var points)
            ? points[Dice.Range(0, points.Count)]
            : null;
}
