using System.Collections;

namespace Corvane.Engine;

/// <summary>A group of objects that come and go together.</summary>
public sealed class Scene(string name)
{
    private readonly List<SceneObject> _roots = [];

    public string Name => name;
    public IReadOnlyList<SceneObject> Roots => _roots;

    internal void Add(SceneObject root) => _roots.Add(root);

    internal void Remove(SceneObject root) => _roots.Remove(root);

    /// <summary>What its objects make on their way out goes too.</summary>
    internal void Close()
    {
        for (var round = 0; round < 10 && _roots.Count > 0; round++)
        {
            while (_roots.Count > 0)
                _roots[^1].Destroy();
            SceneObject.SweepDestroyed();
        }
    }
}

/// <summary>The scene that is shown, and the objects that outlive all scenes. Scene files lie in content/Scenes.</summary>
public static class Scenes
{
    private static SceneLoad? s_next;

    public static Scene Active { get; private set; } = new("");
    public static Scene Kept { get; private set; } = new("kept");

    /// <summary>The scenes of the game in the order of their build indices.</summary>
    [Lasting]
    public static IReadOnlyList<string> Names { get; set; } = [];

    /// <summary>After the objects of the new scene have been woken.</summary>
    public static event Action<Scene>? Loaded;

    static Scenes() =>
        Restart.Register(() =>
        {
            Loaded = null;
            s_next = null;
            Active.Close();
            Kept.Close();
            Active.Close();
            (Active, Kept) = (new Scene(""), new Scene("kept"));
        });

    /// <summary>At the end of this frame the old scene goes and the new one stands.</summary>
    public static SceneLoad Load(string name) => Begin(name, isInBackground: false);

    public static SceneLoad Load(int buildIndex) => Load(Names[buildIndex]);

    /// <summary>Reads it while the game goes on; it comes when <see cref="SceneLoad.MayShow"/> is true.</summary>
    public static SceneLoad LoadInBackground(string name) => Begin(name, isInBackground: true);

    /// <summary>Reads one that will be wanted soon, and begins all slow work for it.</summary>
    public static void Prepare(string name) => Assets.LoadInBackground<SceneObject>(PathOf(name), static _ => { });

    internal static string PathOf(string name) => "Scenes/" + name;

    private static SceneLoad Begin(string name, bool isInBackground)
    {
        var load = new SceneLoad(name);
        s_next?.End(); // nobody waits for it any more
        s_next = load;
        if (isInBackground)
            Assets.LoadInBackground<SceneObject>(load.Path, load.Come);
        else
            load.Come(Assets.Load<SceneObject>(load.Path));
        return load;
    }

    internal static void EndFrame()
    {
        if (s_next is not { IsRead: true, MayShow: true } load)
            return;
        s_next = null;
        if (load.Content is { } content)
            Show(load.Name, content);
        else
            Log.Error($"There is no scene \"{load.Name}\"");
        load.End();
    }

    /// <summary>The template's root stands for the scene; what hangs below it becomes the scene's roots.</summary>
    private static void Show(string name, SceneObject content)
    {
        Active.Close();
        Active = new Scene(name);
        Templates.CopyAsleep(content, isTemplate: false).BecomeScene(Active);
        Guard.TellAll(Loaded, Active);
    }
}

/// <summary>A scene on its way. Yield it in a routine to wait for it.</summary>
public sealed class SceneLoad : IEnumerator
{
    internal SceneLoad(string name) => Name = name;

    internal SceneObject? Content { get; private set; }
    internal bool IsRead { get; private set; }
    internal string Path => Scenes.PathOf(Name);

    public string Name { get; }

    /// <summary>0.9 when all is read and only waits to be shown.</summary>
    public float Progress { get; private set; }
    public bool IsDone { get; private set; }
    public bool MayShow { get; set; } = true;

    internal void Come(SceneObject? content) => (Content, IsRead, Progress) = (content, true, 0.9f);

    internal void End() => (IsDone, Progress) = (true, 1);

    bool IEnumerator.MoveNext() => !IsDone;

    object? IEnumerator.Current => null;

    void IEnumerator.Reset() { }
}
