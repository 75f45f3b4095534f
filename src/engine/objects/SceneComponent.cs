using System.Collections;

namespace Corvane.Engine;

/// <summary>Something that an object does. The hooks run only while it is enabled and its object active.</summary>
public abstract class SceneComponent : IMortal
{
    private bool _enabled = true;
    private bool _isRunning;

    internal HookSet HookSet { get; }
    internal bool WasCreated;
    internal bool HasStarted;
    internal bool IsRunning => _isRunning && !IsDestroyed;

    public SceneObject Object { get; internal set; } = null!;
    public bool IsDestroyed { get; internal set; }
    public string Name => Object.Name;

    /// <summary>Its own switch; it also needs an active object to run.</summary>
    [Set]
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (Replace(ref _enabled, value))
                Refresh();
        }
    }

    public bool IsActiveAndEnabled => _enabled && !IsDestroyed && Object.ActiveInHierarchy;

    protected SceneComponent() => HookSet = HookSet.Of(GetType());

    /// <summary>For setters. False: nothing has changed.</summary>
    private protected static bool Replace<T>(ref T member, T value)
    {
        if (EqualityComparer<T>.Default.Equals(member, value))
            return false;
        member = value;
        return true;
    }

    /// <summary>Once, inside the call that makes an active object or activates it first.</summary>
    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }

    /// <summary>Once, before the first update.</summary>
    protected virtual void OnStart() { }

    protected virtual void OnUpdate() { }

    /// <summary>After routines, before whoever follows: for animators and timelines.</summary>
    protected virtual void OnAnimate() { }

    protected virtual void OnLateUpdate() { }

    protected virtual void OnDisable() { }

    protected virtual void OnDestroy() { }

    /// <summary>Told to both objects. <paramref name="own"/> is the collider on this one.</summary>
    protected virtual void OnTriggerEnter(Collider own, Collider other) { }

    protected virtual void OnTriggerStay(Collider own, Collider other) { }

    protected virtual void OnTriggerExit(Collider own, Collider other) { }

    /// <summary>The element has another size.</summary>
    protected virtual void OnRectChanged() { }

    // the engine's way to the hooks
    internal static readonly Action<SceneComponent> Creating = static component => component.OnCreate();
    internal static readonly Action<SceneComponent> Enabling = static component => component.OnEnable();
    internal static readonly Action<SceneComponent> Starting = static component => component.OnStart();
    internal static readonly Action<SceneComponent> Updating = static component => component.OnUpdate();
    internal static readonly Action<SceneComponent> Animating = static component => component.OnAnimate();
    internal static readonly Action<SceneComponent> LateUpdating = static component => component.OnLateUpdate();
    internal static readonly Action<SceneComponent> Disabling = static component => component.OnDisable();
    internal static readonly Action<SceneComponent> Destroying = static component => component.OnDestroy();
    internal static readonly Action<SceneComponent> RectChanging = static component => component.OnRectChanged();

    internal void Enter(Collider own, Collider other) => OnTriggerEnter(own, other);

    internal void Stay(Collider own, Collider other) => OnTriggerStay(own, other);

    internal void Exit(Collider own, Collider other) => OnTriggerExit(own, other);

    public T? Get<T>()
        where T : class => Object.Get<T>();

    public T? GetInChildren<T>(bool includeInactive = false)
        where T : class => Object.GetInChildren<T>(includeInactive);

    public T? GetInParents<T>(bool includeInactive = false)
        where T : class => Object.GetInParents<T>(includeInactive);

    /// <summary>Runs the first step at once. None when that was all, or when the object is not active.</summary>
    public Routine? StartRoutine(IEnumerator steps)
    {
        if (!IsDestroyed && Object.ActiveInHierarchy)
        {
            Object.HasRoutines = true;
            return Loop.Routines.Start(Object, steps, this);
        }
        if (!IsDestroyed)
            Log.Warning($"{this}: no routine starts on an inactive object");
        return null;
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    /// <summary>Those that this component started.</summary>
    public void StopAllRoutines() => Loop.Routines.StopAllOf(this);

    /// <summary>Takes it off its object.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        Object.Forget(this);
        IsDestroyed = true;
        Loop.Routines.StopAllOf(this);
        SceneObject.BuryLater(this);
    }

    /// <summary>Tells the hooks when it has come on or gone off.</summary>
    internal void Refresh()
    {
        var isRunning = _enabled && !IsDestroyed && Object is not null && Object.ActiveInHierarchy;
        if (isRunning && !WasCreated)
            return; // its object creates it first
        if (isRunning == _isRunning)
            return;
        _isRunning = isRunning;
        if (isRunning)
        {
            Hooks.Enlist(this);
            Hooks.Call(this, nameof(OnEnable), Enabling);
        }
        else
        {
            Hooks.Dismiss(this);
            Hooks.Call(this, nameof(OnDisable), Disabling);
        }
    }

    internal void Create()
    {
        if (WasCreated || IsDestroyed)
            return;
        WasCreated = true;
        Hooks.Call(this, nameof(OnCreate), Creating);
    }

    internal void Bury()
    {
        Refresh();
        if (WasCreated)
            Hooks.Call(this, nameof(OnDestroy), Destroying);
    }

    public override string ToString() => $"{GetType().Name} on {Object?.Path ?? "nothing"}";
}
