using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>A member that files can set and copies take over.</summary>
internal abstract class Member(string name, Type type)
{
    /// <summary>Its value needs no look when it is copied: a number, a text or something that never changes.</summary>
    private readonly bool _isPlain = CopyMap.IsPlain(type);

    public string Name => name;
    public Type Type => type;
    public bool IsPath { get; set; }

    /// <summary>In play a missing file is told when somebody asks for it; the check of all content wants to know now.</summary>
    public string? MissingPath(string text) =>
        IsPath && Assets.IsChecking ? ValueText.Parts(text).FirstOrDefault(path => !Assets.Has(path)) : null;

    public abstract object? Get(object owner);
    public abstract void Set(object owner, object? value);

    public virtual void Copy(object from, object to, CopyMap map)
    {
        var value = Get(from);
        Set(to, _isPlain ? value : map.Take(value));
    }
}

internal sealed class FieldMember(string name, FieldInfo field) : Member(name, field.FieldType)
{
    public override object? Get(object owner) => field.GetValue(owner);

    public override void Set(object owner, object? value) => field.SetValue(owner, value);
}

/// <summary>Through the accessors, which may do more than keep the value.</summary>
internal sealed class PropertyMember<TOwner, TValue>(PropertyInfo property) : Member(property.Name, typeof(TValue))
    where TOwner : class
{
    private readonly Func<TOwner, TValue> _get = property.GetMethod!.CreateDelegate<Func<TOwner, TValue>>();
    private readonly Action<TOwner, TValue> _set = property.SetMethod!.CreateDelegate<Action<TOwner, TValue>>();

    public override object? Get(object owner) => _get((TOwner)owner);

    public override void Set(object owner, object? value) => _set((TOwner)owner, (TValue)value!);

    public override void Copy(object from, object to, CopyMap map)
    {
        if (typeof(TValue).IsValueType)
            _set((TOwner)to, _get((TOwner)from));
        else
            base.Copy(from, to, map);
    }
}

/// <summary>The members of one type, found once. Components open those with [Set], plain records also what is public.</summary>
internal sealed class MemberTable
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    [Lasting]
    private static readonly ConcurrentDictionary<Type, MemberTable> s_tables = new();

    private readonly Dictionary<string, Member> _byName = [];
    private readonly List<Member> _all = [];

    private MemberTable(Type type)
    {
        var isRecord = !type.IsAssignableTo(typeof(SceneComponent)) && !type.IsAssignableTo(typeof(IBindable));
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
        {
            foreach (var field in at.GetFields(Own))
                if (field.IsDefined(typeof(SetAttribute)) || isRecord && field.IsPublic)
                    Add(at, new FieldMember(field.Name, field), field);
            foreach (var property in at.GetProperties(Own))
                if (
                    property.IsDefined(typeof(SetAttribute))
                    || isRecord && property.GetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0
                )
                    Add(at, Open(at, property), property);
        }
    }

    public static MemberTable Of(Type type) => s_tables.GetOrAdd(type, static type => new MemberTable(type));

    public Member? Find(string name) => _byName.GetValueOrDefault(name);

    public void Copy(object from, object to, CopyMap map)
    {
        foreach (var member in _all)
            try
            {
                member.Copy(from, to, map);
            }
            catch (Exception error) // what the member itself refuses is no reason to lose a whole scene
            {
                Log.Error($"{from}, {member.Name}", error);
            }
    }

    private void Add(Type owner, Member? member, MemberInfo declaration)
    {
        if (member is null || !_byName.TryAdd(member.Name, member))
            return;
        member.IsPath = declaration.GetCustomAttribute<SetAttribute>() is { IsPath: true };
        _all.Add(member);
        if (owner.Assembly == typeof(MemberTable).Assembly) // in files the engine's own members begin small
            _byName.TryAdd(char.ToLowerInvariant(member.Name[0]) + member.Name[1..], member);
    }

    private static Member? Open(Type owner, PropertyInfo property)
    {
        var backing = owner.GetField($"<{property.Name}>k__BackingField", Own);
        if (backing is not null && property.SetMethod?.IsDefined(typeof(CompilerGeneratedAttribute)) != false)
            return new FieldMember(property.Name, backing); // the accessors do nothing else
        return property.SetMethod is null
            ? null
            : (Member)Activator.CreateInstance(typeof(PropertyMember<,>).MakeGenericType(owner, property.PropertyType), property)!;
    }
}
