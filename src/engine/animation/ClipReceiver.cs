/*
 * Carries an event, which is only a method's name, to the components that can answer it. Call
 * climbs from an object through its parents and asks Find about the type of each component; Find
 * has Bind make a delegate and keeps it, so reflection searches once for a type and name.
 */
using System.Reflection;

namespace Corvane.Engine;

/// <summary>Calls public methods by the names that clips and timelines give.</summary>
internal static class ClipReceiver
{
    /// <summary>
    /// A null is kept too: it marks a type that was searched in vain.
    /// </summary>
    [Lasting]
    private static readonly Dictionary<(Type, string), Action<SceneComponent>?> s_methods = [];
    private static readonly MethodInfo s_bind = typeof(ClipReceiver).GetMethod(nameof(Bind), BindingFlags.Static | BindingFlags.NonPublic)!;

    /// <summary>On the components of this object, or else on the nearest object above where one has it. False when none has.</summary>
    public static bool Call(SceneObject? at, string method)
    {
        for (; at is not null; at = at.Parent)
        {
            var wasFound = false;
            for (var i = 0; i < at.Components.Count; i++)
            {
                var component = at.Components[i];
                if (component.IsDestroyed || Find(component.GetType(), method) is not { } call)
                    continue;
                wasFound = true;
                Hooks.Call(component, method, call);
            }
            // Asked only after all components had their turn, so two with the method on one object
            // are both called before the climb ends.
            if (wasFound)
                return true;
        }
        return false;
    }

    private static Action<SceneComponent>? Find(Type type, string name)
    {
        if (s_methods.TryGetValue((type, name), out var known))
            return known;
        var method = type.GetMethod(name, BindingFlags.Public | BindingFlags.Instance, []);
        return s_methods[(type, name)] = method is null
            ? null
            : (Action<SceneComponent>)s_bind.MakeGenericMethod(type).Invoke(null, [method])!;
    }

    private static Action<SceneComponent> Bind<T>(MethodInfo method)
        where T : SceneComponent
    {
        // A method with a result does not fit an Action, so it goes through reflection and its
        // result is dropped.
        if (method.ReturnType != typeof(void))
            return component => method.Invoke(component, null);
        var call = method.CreateDelegate<Action<T>>();
        return component => call((T)component);
    }
}
