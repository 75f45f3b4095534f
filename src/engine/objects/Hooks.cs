/*
 * Finds out which hooks each type of component overrides, and calls those hooks. HookSet answers
 * the first question by reflection and keeps the answer for the type. When a component comes on,
 * Hooks.Enlist puts it into the HookList of each frame hook it has, and among the newcomers if it
 * has not started; Dismiss takes it out of the lists. StartNewcomers has to come before the lists
 * are run, since HookList.Run passes over whoever has not started. Errors are caught component by
 * component and go to Report.
 */
using System.Reflection;

namespace Corvane.Engine;

/// <summary>Which hooks a type of component has written. Only those are ever called.</summary>
internal sealed class HookSet
{
    [Lasting]
    private static readonly Dictionary<Type, HookSet> s_sets = [];

    private static readonly Type[] s_colliders = [typeof(Collider), typeof(Collider)];

    public readonly bool Update;
    public readonly bool Animate;
    public readonly bool LateUpdate;
    public readonly bool Start;
    public readonly bool Triggers;
    public readonly bool RectChanged;

    private HookSet(Type type)
    {
        Update = Has("OnUpdate");
        Animate = Has("OnAnimate");
        LateUpdate = Has("OnLateUpdate");
        Start = Has("OnStart");
        RectChanged = Has("OnRectChanged");
        Triggers = Has("OnTriggerEnter", s_colliders) || Has("OnTriggerStay", s_colliders) || Has("OnTriggerExit", s_colliders);

        // Climbs from the type to just below SceneComponent, whose own empty hooks do not count. A
        // hook written anywhere on the way is found, so subclasses inherit it. The name has to
        // match the method exactly, or the hook is taken as not written.
        bool Has(string name, params Type[] takes)
        {
            const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            for (var at = type; at != typeof(SceneComponent); at = at.BaseType!)
                if (at.GetMethod(name, Own, takes) is { IsVirtual: true })
                    return true;
            return false;
        }
    }

    public static HookSet Of(Type type)
    {
        lock (s_sets)
            return s_sets.TryGetValue(type, out var set) ? set : s_sets[type] = new HookSet(type);
    }
}

/// <summary>The components that wait for each hook, in the order in which they came.</summary>
internal static class Hooks
{
    public static readonly HookList Update = new("OnUpdate", SceneComponent.Updating);
    public static readonly HookList Animate = new("OnAnimate", SceneComponent.Animating);
    public static readonly HookList LateUpdate = new("OnLateUpdate", SceneComponent.LateUpdating);

    private static readonly List<SceneComponent> s_newcomers = Restart.Emptied(new List<SceneComponent>());
    private static readonly HashSet<(SceneComponent, string)> s_failed = [];

    static Hooks() => Restart.Register(s_failed.Clear);

    /// <summary>
    /// SceneComponent.Refresh calls this as a component comes on. One that goes off and on again
    /// before its start is among the newcomers twice, and HasStarted makes the second entry pass.
    /// </summary>
    public static void Enlist(SceneComponent component)
    {
        var hooks = component.HookSet;
        if (!component.HasStarted)
            s_newcomers.Add(component);
        if (hooks.Update)
            Update.Add(component);
        if (hooks.Animate)
            Animate.Add(component);
        if (hooks.LateUpdate)
            LateUpdate.Add(component);
    }

    public static void Dismiss(SceneComponent component)
    {
        Update.Remove(component);
        Animate.Remove(component);
        LateUpdate.Remove(component);
    }

    /// <summary>Nobody is updated before this, so whoever comes in the middle of a frame waits for the next.</summary>
    public static void StartNewcomers()
    {
        for (var i = 0; i < s_newcomers.Count; i++) // grows when a start makes something new
        {
            var component = s_newcomers[i];
            // Dismiss leaves this list alone, so whoever has gone off is skipped here. Coming on
            // again adds it anew, as HasStarted is still false.
            if (component.HasStarted || !component.IsRunning)
                continue;
            // Set even without an OnStart, or the component would never be updated. It comes
            // before the call, so a start that throws is not tried again.
            component.HasStarted = true;
            if (component.HookSet.Start)
                Call(component, "OnStart", SceneComponent.Starting);
        }
        s_newcomers.Clear();
    }

    public static void Call(SceneComponent component, string hook, Action<SceneComponent> call)
    {
        try
        {
            call(component);
        }
        catch (Exception error)
        {
            Report(component, hook, error);
        }
    }

    /// <summary>Once: a hook that fails in every frame would bury all other lines.</summary>
    public static void Report(SceneComponent component, string hook, Exception error)
    {
        if (s_failed.Add((component, hook)))
            Log.Error($"{component}, {hook}", error);
    }
}

internal sealed class HookList(string hook, Action<SceneComponent> call)
{
    private readonly List<SceneComponent?> _components = Restart.Emptied(new List<SceneComponent?>());
    private readonly Dictionary<SceneComponent, int> _places = Restart.Emptied(new Dictionary<SceneComponent, int>());
    private int _gaps;

    public void Add(SceneComponent component)
    {
        _places[component] = _components.Count;
        _components.Add(component);
    }

    public void Remove(SceneComponent component)
    {
        if (!_places.Remove(component, out var place))
            return;
        // An empty place instead of a removal keeps the other indexes valid, also for a Run that
        // is under way.
        _components[place] = null;
        _gaps++;
    }

    public void Run()
    {
        // Of 10 places, 6 gaps are closed up and 5 are not. This moves indexes, so it comes before
        // the loop.
        if (_gaps * 2 > _components.Count)
            Close();
        // Taken before the loop, so a component that a hook adds waits for the next run.
        var count = _components.Count;
        for (var i = 0; i < count && i < _components.Count; i++)
        {
            if (_components[i] is not { HasStarted: true, IsDestroyed: false } component)
                continue;
            try
            {
                call(component);
            }
            catch (Exception error)
            {
                Hooks.Report(component, hook, error);
            }
        }
    }

    private void Close()
    {
        _components.RemoveAll(static component => component is null);
        for (var i = 0; i < _components.Count; i++)
            _places[_components[i]!] = i;
        _gaps = 0;
    }
}
