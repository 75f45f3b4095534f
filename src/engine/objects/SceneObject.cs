using System.Numerics;

namespace Corvane.Engine;

/// <summary>
/// Anything that is somewhere: a name, a place and components. Templates are objects too, that nobody has woken:
/// they can be read like all others, and none of their hooks ever runs.
/// </summary>
public sealed partial class SceneObject : IMortal
{
    [Lasting]
    private static int s_lastId;

    private readonly List<SceneComponent> _components = [];
    private readonly List<SceneObject> _children = [];
    private bool _activeSelf = true;

    /// <summary>Never used twice while the program runs.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref s_lastId);
    public string Name { get; set; }
    public int Layer { get; set; }
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => _children;
    public IReadOnlyList<SceneComponent> Components => _components;

    /// <summary>The scene it goes down with. None for templates.</summary>
    public Scene? Scene { get; private set; }
    public bool IsTemplate { get; }
    public bool IsDestroyed { get; private set; }

    /// <summary>Its own switch.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>Its own switch and those of all above.</summary>
    public bool ActiveInHierarchy { get; private set; }

    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Its rectangle, if it is part of an interface.</summary>
    public RectTransform? Rect { get; internal set; }

    /// <summary>A live object in the scene that is shown.</summary>
    public SceneObject(string name, SceneObject? parent = null, int layer = 0)
        : this(name, layer, parent?.IsTemplate ?? false)
    {
        if (parent is not null)
            SetParent(parent, keepPlace: false);
        else
        {
            Scene = Scenes.Active;
            Scene.Add(this);
            Activate();
        }
    }

    private SceneObject(string name, int layer, bool isTemplate) => (Name, Layer, IsTemplate) = (name, layer, isTemplate);

    /// <summary>One that sleeps until it is copied.</summary>
    public static SceneObject NewTemplate(string name, SceneObject? parent = null)
    {
        var template = new SceneObject(name, parent?.Layer ?? 0, isTemplate: true);
        if (parent is not null)
            template.SetParent(parent, keepPlace: false);
        return template;
    }

    // ---- components

    public T Add<T>()
        where T : SceneComponent, new() => (T)Add(new T());

    public SceneComponent Add(SceneComponent component)
    {
        component.Object = this;
        _components.Add(component);
        if (component is RectTransform rect)
            (Rect = rect).Begin();
        Rect?.PartsChanged();
        if (IsDestroyed)
        {
            component.IsDestroyed = true;
            return component;
        }
        if (ActiveInHierarchy)
        {
            component.Create();
            component.Refresh();
        }
        return component;
    }

    /// <summary>The first component that is a <typeparamref name="T"/>, enabled or not. Also by interface.</summary>
    public T? Get<T>()
        where T : class
    {
        if (IsDestroyed)
            return null;
        for (var i = 0; i < _components.Count; i++)
            if (_components[i] is T wanted)
                return wanted;
        return null;
    }

    public T GetOrAdd<T>()
        where T : SceneComponent, new() => Get<T>() ?? Add<T>();

    /// <summary>This object first, then those below, depth first.</summary>
    public T? GetInChildren<T>(bool includeInactive = false)
        where T : class
    {
        if (IsDestroyed || !(includeInactive || ActiveInHierarchy || IsTemplate && _activeSelf))
            return null;
        if (Get<T>() is { } own)
            return own;
        for (var i = 0; i < _children.Count; i++)
            if (_children[i].GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>This object first, then those above.</summary>
    public T? GetInParents<T>(bool includeInactive = false)
        where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if ((includeInactive || at.ActiveInHierarchy || at.IsTemplate) && at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Adds all to the caller's list, which is not emptied.</summary>
    public void GetAllInChildren<T>(List<T> found, bool includeInactive = false)
        where T : class
    {
        if (IsDestroyed || !(includeInactive || ActiveInHierarchy || IsTemplate && _activeSelf))
            return;
        for (var i = 0; i < _components.Count; i++)
            if (_components[i] is T wanted)
                found.Add(wanted);
        for (var i = 0; i < _children.Count; i++)
            _children[i].GetAllInChildren(found, includeInactive);
    }

    public List<T> GetAllInChildren<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, includeInactive);
        return found;
    }

    /// <summary>The child at a path such as "Frame/Title", active or not.</summary>
    public SceneObject? Child(ReadOnlySpan<char> path)
    {
        var at = this;
        foreach (var part in path.Split('/'))
        {
            SceneObject? next = null;
            foreach (var child in at._children)
                if (path[part].Equals(child.Name, StringComparison.Ordinal))
                {
                    next = child;
                    break;
                }
            if (next is null)
                return null;
            at = next;
        }
        return at;
    }

    /// <summary>An active one, of all scenes.</summary>
    public static T? Find<T>()
        where T : class
    {
        foreach (var scene in (ReadOnlySpan<Scene>)[Scenes.Kept, Scenes.Active])
        {
            foreach (var root in scene.Roots)
                if (root.GetInChildren<T>() is { } found)
                    return found;
        }
        return null;
    }

    public static List<T> FindAll<T>(bool includeInactive = false)
        where T : class
    {
        var found = new List<T>();
        foreach (var scene in (ReadOnlySpan<Scene>)[Scenes.Kept, Scenes.Active])
        {
            foreach (var root in scene.Roots)
                root.GetAllInChildren(found, includeInactive);
        }
        return found;
    }

    // ---- family

    /// <summary>None makes it a root of the scene.</summary>
    public void SetParent(SceneObject? parent, bool keepPlace = true)
    {
        if (IsDestroyed || parent == Parent && Scene is not null || parent is { IsDestroyed: true })
            return;
        for (var at = parent; at is not null; at = at.Parent)
            if (at == this)
            {
                Log.Error($"{Path} cannot hang below itself");
                return;
            }

        var (position, rotation, scale) = keepPlace ? (Position, Rotation, Scale) : default;
        Leave();
        Parent = parent;
        if (parent is not null)
            parent._children.Add(this);
        var scene =
            parent is not null ? parent.Scene
            : IsTemplate ? null
            : Scene ?? Scenes.Active;
        SetScene(scene);
        if (parent is null)
            scene?.Add(this);
        Rect?.Renew();
        MarkMoved();
        if (keepPlace)
        {
            (Position, Rotation) = (position, rotation);
            var above = parent?.Scale ?? Vector3.One;
            LocalScale = new Vector3(Divide(scale.X, above.X), Divide(scale.Y, above.Y), Divide(scale.Z, above.Z));
        }
        if (parent is not null)
            Interface.FamilyChanged(parent);
        Activate();
        Rect?.ContentChanged(); // the group that it left may have set its size

        static float Divide(float a, float b) => b == 0 ? a : a / b;
    }

    public int SiblingIndex
    {
        get => Parent?._children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null || IsDestroyed)
                return;
            var siblings = Parent._children;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Interface.FamilyChanged(Parent);
        }
    }

    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    public void SetAsFirstSibling() => SiblingIndex = 0;

    /// <summary>It and all below outlive changes of the scene.</summary>
    public void KeepWhenScenesChange()
    {
        if (IsDestroyed)
            return;
        SetParent(null);
        Scene?.Remove(this);
        SetScene(Scenes.Kept);
        Scenes.Kept.Add(this);
    }

    /// <summary>Its children become the roots. All stand there before the first hook runs, so that they find each other.</summary>
    internal void BecomeScene(Scene scene)
    {
        var roots = _children.ToArray();
        _children.Clear();
        foreach (var root in roots)
        {
            root.Parent = null;
            root.SetScene(scene);
            scene.Add(root);
            if (root._activeSelf)
                root.Mark(true);
        }
        foreach (var root in roots)
            if (root.ActiveInHierarchy)
                root.Wake();
    }

    /// <summary>A live copy, of a template or of another live object, active if the original is.</summary>
    public SceneObject Copy(SceneObject? parent = null) => Templates.Copy(this, parent);

    // ---- switching on and off

    public void SetActive(bool isActive)
    {
        if (_activeSelf == isActive || IsDestroyed)
            return;
        _activeSelf = isActive;
        if (Parent is not null)
            Interface.FamilyChanged(Parent);
        Activate();
    }

    /// <summary>
    /// Brings it and all below to the state that the switches ask for. Hooks may do anything meanwhile, so it looks at all,
    /// also when nothing seems to have changed.
    /// </summary>
    internal void Activate()
    {
        if (IsTemplate)
            return;
        var isActive = !IsDestroyed && Scene is not null && _activeSelf && (Parent?.ActiveInHierarchy ?? true);
        if (isActive != ActiveInHierarchy)
            Mark(isActive);
        if (isActive)
            Wake();
        else
            Sleep();
    }

    private void Mark(bool isActive)
    {
        ActiveInHierarchy = isActive;
        for (var i = 0; i < _children.Count; i++)
            if (_children[i]._activeSelf)
                _children[i].Mark(isActive);
    }

    private void Wake()
    {
        for (var i = 0; i < _components.Count && ActiveInHierarchy; )
        {
            var component = _components[i];
            component.Create();
            component.Refresh();
            i = Next(_components, i, component);
        }
        for (var i = 0; i < _children.Count && ActiveInHierarchy; )
        {
            var child = _children[i];
            if (child.ActiveInHierarchy)
                child.Wake();
            i = Next(_children, i, child);
        }
    }

    private void Sleep()
    {
        StopOwnRoutines();
        for (var i = 0; i < _components.Count && !ActiveInHierarchy; )
        {
            var component = _components[i];
            component.Refresh();
            i = Next(_components, i, component);
        }
        for (var i = 0; i < _children.Count && !ActiveInHierarchy; )
        {
            var child = _children[i];
            child.Sleep();
            i = Next(_children, i, child);
        }
    }

    /// <summary>A hook may have taken some away: then it begins again, and nothing happens to those that are done.</summary>
    private static int Next<T>(List<T> all, int place, T done)
        where T : class => place < all.Count && all[place] == done ? place + 1 : 0;

    // ---- the end

    /// <summary>Objects and single components.</summary>
    private static readonly List<IMortal> s_destroyed = Restart.Emptied(new List<IMortal>());

    /// <summary>From now on it counts as missing; it is taken apart at the end of the frame.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        var (position, rotation, scale) = (Position, Rotation, Scale);
        Leave();
        (_localPosition, _localRotation, _localScale) = (position, rotation, scale); // its last place stays to be asked for
        MarkDestroyed();
        StopRoutines();
        if (!IsTemplate)
            s_destroyed.Add(this);
    }

    private void MarkDestroyed()
    {
        IsDestroyed = true;
        ActiveInHierarchy = false;
        foreach (var component in _components)
            component.IsDestroyed = true;
        foreach (var child in _children)
            child.MarkDestroyed();
    }

    /// <summary>Once all are marked, since the last steps of a routine may do anything.</summary>
    private void StopRoutines()
    {
        StopOwnRoutines();
        foreach (var child in _children)
            child.StopRoutines();
    }

    /// <summary>Most objects never had one.</summary>
    internal bool HasRoutines;

    private void StopOwnRoutines()
    {
        if (HasRoutines)
            Loop.Routines.StopAll(this);
        HasRoutines = false;
    }

    internal void Forget(SceneComponent component)
    {
        _components.Remove(component);
        Rect?.PartsChanged();
        Interface.LookChanged(this);
    }

    internal static void BuryLater(SceneComponent component) => s_destroyed.Add(component);

    internal static void SweepDestroyed()
    {
        for (var i = 0; i < s_destroyed.Count; i++) // grows when a last hook destroys something else
            if (s_destroyed[i] is SceneObject thing)
                thing.Bury();
            else
                ((SceneComponent)s_destroyed[i]).Bury();
        s_destroyed.Clear();
    }

    private void Bury()
    {
        for (var i = 0; i < _components.Count; i++)
            _components[i].Bury();
        for (var i = 0; i < _children.Count; i++)
            _children[i].Bury();
    }

    private void Leave()
    {
        if (Parent is not null)
        {
            Parent._children.Remove(this);
            Interface.FamilyChanged(Parent);
        }
        else
            Scene?.Remove(this);
        Parent = null;
    }

    private void SetScene(Scene? scene)
    {
        if (Scene == scene)
            return;
        Scene = scene;
        foreach (var child in _children)
            child.SetScene(scene);
    }

    public override string ToString() => Path;
}
