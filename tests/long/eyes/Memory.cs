using System.Numerics;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>What he has gone to, followed or pressed, which is worth another look after a while, and loot.</summary>
internal sealed class Memory
{
    private const double SECONDS_TO_FORGET = 240;

    private readonly Dictionary<object, double> _at = [];
    private readonly HashSet<DropItem> _loot = [];

    public void Note(object thing) => _at[thing] = Time.Now;

    public bool Knows(object thing) => _at.ContainsKey(thing);

    public bool IsFresh(object thing) => !_at.TryGetValue(thing, out var at) || Time.Now > at + SECONDS_TO_FORGET;

    /// <summary>At each look: it flies and rolls out of sight, or his cheeks are full.</summary>
    public void NoteLoot()
    {
        _loot.UnionWith(SceneObject.FindAll<DropItem>().Where(static item => Sight.Sees(item.Object)));
        _loot.RemoveWhere(static item => !item.Exists() || !item.Object.ActiveInHierarchy);
    }

    /// <returns>The nearest that he has room for.</returns>
    public SceneObject? FindLoot(Vector3 place) =>
        _loot
            .Where(static item => item.CanAbsorb && item.ItemType.IsAbsorbable())
            .MinBy(item => Trip.Distance(item.Object.Position, place))
            ?.Object;
}
