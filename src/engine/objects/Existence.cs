using System.Diagnostics.CodeAnalysis;

namespace Corvane.Engine;

/// <summary>What can be destroyed while somebody still holds it.</summary>
public interface IMortal
{
    bool IsDestroyed { get; }
}

/// <summary>A destroyed object counts as missing, but is not null: ask these two instead.</summary>
public static class Existence
{
    public static bool Exists<T>([NotNullWhen(true)] this T? thing)
        where T : class => thing is not null && thing is not IMortal { IsDestroyed: true };

    /// <summary>The same, and names it: <c>if (Find(id).Exists(out var egg))</c>.</summary>
    public static bool Exists<T>(this T? thing, [NotNullWhen(true)] out T? found)
        where T : class => (found = thing.Alive()) is not null;

    /// <summary>For going on with what may be gone: <c>view.Alive()?.Show()</c>.</summary>
    public static T? Alive<T>(this T? thing)
        where T : class => thing.Exists() ? thing : null;

    /// <summary>Last of all, and once. Those that are gone leave the list.</summary>
    public static void AddToLiving<T>(this List<T> things, T thing)
        where T : class
    {
        things.RemoveAll(other => !other.Exists() || other == thing);
        things.Add(thing);
    }
}
