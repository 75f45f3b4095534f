using System.Collections;
using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>Where the things of the original are in its copy.</summary>
internal sealed class CopyMap
{
    /// <summary>Objects and plain records: what two members share, their copies share too.</summary>
    private readonly Dictionary<object, object> _copies = new(ReferenceEqualityComparer.Instance);

    public void Add(SceneObject original, SceneObject copy) => _copies.Add(original, copy);

    /// <summary>What lies outside of the original stays what it is.</summary>
    public SceneObject Of(SceneObject original) => (SceneObject)_copies.GetValueOrDefault(original, original);

    public SceneComponent Of(SceneComponent original)
    {
        if (original.IsDestroyed || Of(original.Object) is var copy && copy == original.Object)
            return original;
        var components = original.Object.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] == original)
                return copy.Components[i];
        return original;
    }

    public object? Take(object? value) =>
        value switch
        {
            null => null,
            SceneObject thing => Of(thing),
            SceneComponent component => Of(component),
            _ when IsPlain(value.GetType()) || Assets.IsSettings(value) => value,
            Array array => TakeAll(array),
            IDictionary dictionary => TakeAll(dictionary),
            IList list => TakeAll(list),
            _ => TakeRecord(value),
        };

    /// <summary>All classes of the engine that are no part of an object are assets: they never change.</summary>
    public static bool IsPlain(Type type) =>
        type.IsValueType
        || type == typeof(string)
        || type.IsAssignableTo(typeof(Delegate))
        || type.IsAssignableTo(typeof(Type))
        || type is { IsClass: true, IsSealed: true, IsArray: false }
            && type.Assembly == typeof(CopyMap).Assembly
            && !type.IsAssignableTo(typeof(IMortal));

    private Array TakeAll(Array array)
    {
        var copy = (Array)array.Clone();
        if (!IsPlain(array.GetType().GetElementType()!))
            for (var i = 0; i < copy.Length; i++)
                copy.SetValue(Take(copy.GetValue(i)), i);
        return copy;
    }

    private IList TakeAll(IList list)
    {
        var copy = (IList)Activator.CreateInstance(list.GetType())!;
        foreach (var item in list)
            copy.Add(Take(item));
        return copy;
    }

    private IDictionary TakeAll(IDictionary dictionary)
    {
        var copy = (IDictionary)Activator.CreateInstance(dictionary.GetType())!;
        foreach (DictionaryEntry entry in dictionary)
            copy.Add(entry.Key, Take(entry.Value));
        return copy;
    }

    private object TakeRecord(object value)
    {
        if (_copies.TryGetValue(value, out var known))
            return known;
        var copy = NewRecord(value.GetType());
        _copies.Add(value, copy);
        MemberTable.Of(value.GetType()).Copy(value, copy, this);
        return copy;
    }

    /// <summary>A record whose constructor asks for its members gets them one by one all the same.</summary>
    public static object NewRecord(Type type) =>
        type.GetConstructor(Type.EmptyTypes) is null ? RuntimeHelpers.GetUninitializedObject(type) : Activator.CreateInstance(type)!;
}
