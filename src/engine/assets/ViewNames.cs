using System.Collections;

namespace Corvane.Engine;

/// <summary>The named elements of a view in the order of its layout. Every copy is given its own anew.</summary>
internal sealed class ViewNames
{
    /// <param name="Taker">0 is the view, all others are its groups in the order in which they came.</param>
    private readonly record struct Entry(int Taker, string Name, SceneObject Element);

    private readonly List<Entry> _entries = [];
    private readonly List<object> _takers;

    public ViewNames(SceneComponent view) => _takers = [view];

    /// <summary>Returns who takes the elements below: the same one, or a group that begins here. Negative: it has no such name.</summary>
    public int Add(int taker, string name, SceneObject element)
    {
        var count = _takers.Count;
        if (!Fill(taker, name, element))
            return -1;
        _entries.Add(new Entry(taker, name, element));
        return _takers.Count > count ? count : taker;
    }

    public object OwnerOf(int taker) => _takers[taker];

    public ViewNames Copy(CopyMap map)
    {
        var copy = new ViewNames(map.Of((SceneComponent)_takers[0]));
        copy._entries.EnsureCapacity(_entries.Count);
        foreach (var (taker, name, element) in _entries)
            copy.Add(taker, name, map.Of(element));
        return copy;
    }

    /// <summary>Members of the code itself carry [Set]; all others were written by the build.</summary>
    private bool Fill(int taker, string name, SceneObject element)
    {
        var owner = _takers[taker];
        if (MemberTable.Of(owner.GetType()).Find(name) is { } member)
            return Fill(owner, member, element);
        if ((owner as IBindable)?.Bind(name, element) is not { } next)
            return false;
        if (next != owner)
            _takers.Add(next);
        return true;
    }

    private static bool Fill(object owner, Member member, SceneObject element)
    {
        if (member.Type.IsGenericType && member.Type.GetGenericTypeDefinition() == typeof(List<>))
        {
            if (element.As(member.Type.GenericTypeArguments[0]) is not { } item)
                return false;
            if (member.Get(owner) is not IList list)
                member.Set(owner, list = (IList)Activator.CreateInstance(member.Type)!);
            list.Add(item);
            return true;
        }
        var value = element.As(member.Type) ?? (member.Type == typeof(CanvasGroup) ? element.Add<CanvasGroup>() : null);
        member.Set(owner, value);
        return value is not null;
    }
}
