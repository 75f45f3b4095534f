/*
 * Answers which walking path belongs to a number, from one scene instance held in a static field.
 * TryGetPath uses the held instance or lets TryInit search the scene for one, then looks the
 * number up in that instance's dictionary. The dictionary is a snapshot of the list of paths: once
 * built, it is renewed only when TryInit runs again.
 */
namespace Tallgrove.Combat;

/// <summary>The ways that animals of this scene walk, round and round.</summary>
public sealed class PathHelper : BehaviourBase
{
    /// <summary>Here, as files have paths, too.</summary>
    public sealed class Path
    {
        [Set]
        private int _pathID = 0;

        [Set]
        private List<SceneObject> _points = [];

        public int PathID => _pathID;

        /// <summary>Some may be gone.</summary>
        public IReadOnlyList<SceneObject> Points => _points;

        /// <summary>
        /// Gives null unless both targets exist, so a path made here begins with two live points.
        /// </summary>
        public static Path? CreateRuntimeTwoPoint(int pathId, SceneObject? firstMoveTarget, SceneObject? secondMoveTarget) =>
            firstMoveTarget.Exists() && secondMoveTarget.Exists()
                ? new Path { _pathID = pathId, _points = [firstMoveTarget, secondMoveTarget] }
                : null;
    }

    private static PathHelper? _nullableInstance;

    [Set]
    private List<Path> _paths = [];
    private Dictionary<int, Path>? _pathDict;

    /// <summary>
    /// Once this callback has emptied the field, the next TryGetPath searches the scene again.
    /// </summary>
    static PathHelper() => Restart.Register(() => _nullableInstance = null);

    public static bool TryInit()
    {
        var found = SceneObject.FindAll<PathHelper>();
        if (found.Count == 0)
        {
            Log.Warning("No PathHelper in the scene.");
            return false;
        }
        if (found.Count > 1)
            Log.Warning("More than one PathHelper in the scene.");
        _nullableInstance = found[0];
        _nullableInstance.GenerateDict();
        return true;
    }

    public static bool TryGetPath(int pathID, out Path? path)
    {
        path = null;
        return (_nullableInstance.Exists() || TryInit())
            && (_nullableInstance!._pathDict ?? _nullableInstance.GenerateDict()).TryGetValue(pathID, out path);
    }

    private Dictionary<int, Path> GenerateDict()
    {
        _pathDict = [];
        // TryAdd keeps the first path of a number; of two paths with ID 3, the later one cannot be
        // looked up.
        foreach (var path in _paths)
            _pathDict.TryAdd(path.PathID, path);
        return _pathDict;
    }
}
