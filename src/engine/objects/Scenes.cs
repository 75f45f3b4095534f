namespace Corvane.Engine;

/// <summary>A group of objects that come and go together.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> _roots = [];

    public string Name => name;
    public IReadOnlyList<SceneObject> Roots => _roots;

    internal void Add(SceneObject root) => _roots.Add(root);
    internal void Remove(SceneObject root) => _roots.Remove(root);

    internal void Close()
    {
        while (_roots.Count > 0)
            _roots[^1].Destroy();
    }
}

/// <summary>The scene that is shown, and the objects that outlive all scenes. Scene files lie in content/Scenes.</summary>
public static class Scenes
{
    public static Scene Active { get; private set; } = new("");
    public static Scene Kept { get; private set; } = new("kept");
    public static IEnumerable<Scene> All => [Kept, Active];

    /// <summary>The scenes of the game in the order of their build indices.</summary>
    public static IReadOnlyList<string> Names { get; set; } = [];

    public static event Action<Scene>? Loaded;

    static Scenes() => Restart.Register(() =>
    {
        Active.Close();
        Kept.Close();
        SceneObject.SweepDestroyed();
        (Active, Kept, Loaded) = (new Scene(""), new Scene("kept"), null);
    });

    /// <summary>At the end of this frame the old scene goes and the new one stands.</summary>
    public static SceneLoad Load(string name) => throw new NotImplementedException();
    public static SceneLoad Load(int buildIndex) => Load(Names[buildIndex]);

    /// <summary>Reads it in the background; it comes when <see cref="SceneLoad.MayShow"/> is true.</summary>
    public static SceneLoad LoadInBackground(string name) => throw new NotImplementedException();

    internal static void EndFrame() { }
}

/// <summary>A scene on its way. Yield it in a routine to wait.</summary>
public sealed class SceneLoad : System.Collections.IEnumerator
{
    public float Progress { get; internal set; }
    public bool IsDone { get; internal set; }
    public bool MayShow { get; set; } = true;

    bool System.Collections.IEnumerator.MoveNext() => !IsDone;
    object? System.Collections.IEnumerator.Current => null;
    void System.Collections.IEnumerator.Reset() { }
}
