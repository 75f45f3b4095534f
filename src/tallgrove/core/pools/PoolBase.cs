/*
 * Holds reusable things in two groups, a set of those handed out and a list of those put away,
 * both counted against Capacity. Get takes from the end of the list, or calls Generate when the
 * list is empty and there is room. Return moves a thing back through PutAway; Terminate, Clear and
 * a shrinking Resize end things through End. At each step the pool's virtual hook runs before the
 * thing's own IPoolObject method. The code takes no locks, so calls from several threads must not
 * overlap.
 */
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>A thing that wants to hear what its pool does with it.</summary>
public interface IPoolObject
{
    IPoolBase? OwnPool { get; set; }
    void OnGenerate();
    void OnGet();
    void OnReturn();
    void OnTerminate();
}

/// <summary>A pool as its things see it.</summary>
public interface IPoolBase
{
    bool Contains(object item);
    void Return(object item);
    void Terminate(object item);
}

/// <summary>Keeps things for the next use. The one put away last is handed out first.</summary>
public class PoolBase<T> : IPoolBase
    where T : class
{
    /// <summary>
    /// Resize refuses more than this, and GetOptimalCapacity answers with it above 1 &lt;&lt; 30.
    /// </summary>
    public const int Limit = 2147483591;

    private readonly HashSet<T> actives = [];
    private readonly List<T> inactives = [];
    private readonly Func<T, T?> generator;
    private readonly Action<T> terminator;

    public T Origin { get; }

    /// <summary>How many it may hold, taken or put away.</summary>
    public int Capacity { get; private set; }
    public int Count => actives.Count + inactives.Count;
    public int ActiveCount => actives.Count;
    public int InactiveCount => inactives.Count;
    /// <summary>
    /// With Capacity 20, 5 taken and 12 put away this is 15, while EmptyCount is 3: only the latter
    /// is room for new things.
    /// </summary>
    public int AvailableCount => Capacity - ActiveCount;
    public int EmptyCount => Capacity - Count;

    public PoolBase(T origin, Func<T, T?> generator, Action<T> terminator, int capacity)
    {
        this.generator = generator ?? throw new ArgumentNullException(nameof(generator), "PoolBase : generator is null");
        this.terminator = terminator ?? throw new ArgumentNullException(nameof(terminator), "PoolBase : terminator is null");
        Origin = origin;
        // Resize comes first so that a negative capacity throws; Prepare alone would return
        // quietly. Prepare reaches the virtual hooks, so overrides run before the derived
        // constructor's body.
        Resize(capacity, false);
        Prepare(capacity, true);
    }

    protected virtual void OnGenerate(T item) { }

    protected virtual void OnGet(T item) { }

    protected virtual void OnReturn(T item) { }

    protected virtual void OnTerminate(T item) { }

    bool IPoolBase.Contains(object item) => item is T own && Contains(own);

    void IPoolBase.Return(object item) => Return(item as T);

    void IPoolBase.Terminate(object item) => Terminate(item as T);

    public bool Contains(T? item) => item is not null && (actives.Contains(item) || inactives.Contains(item));

    public T? Get(bool growCapacity = false)
    {
        T? item;
        if (inactives.Count > 0)
        {
            item = inactives[^1];
            inactives.RemoveAt(inactives.Count - 1);
        }
        else
        {
            // A full pool of 20 grows to 21. At Limit the growth is refused, and the next check
            // gives null without generating.
            if (growCapacity && EmptyCount < 1)
                Resize(Capacity + 1, false);
            if (EmptyCount <= 0 || (item = Generate()) is null)
                return null;
        }
        // Entered before the hooks run, so Contains already finds it there.
        actives.Add(item);
        OnGet(item);
        if (item is IPoolObject member)
            member.OnGet();
        return item;
    }

    public void Return(T? item)
    {
        // Remove is also the guard: foreign things and second returns stop here, so nothing enters
        // the list twice.
        if (item is null || !actives.Remove(item))
            return;
        PutAway(item);
        inactives.Add(item);
    }

    public void ReturnAll()
    {
        // A hook must not call Get here, as adding to the set breaks the enumeration.
        foreach (var item in actives)
            PutAway(item);
        inactives.AddRange(actives);
        actives.Clear();
    }

    public void Terminate(T? item)
    {
        if (item is null)
            return;
        // A thing in use hears OnReturn before its end; one put away has heard it already.
        if (actives.Remove(item))
            PutAway(item);
        else if (!inactives.Remove(item))
            return;
        End(item);
    }

    /// <summary>Ends all of them; the capacity stays.</summary>
    public virtual void Clear(bool trim = false)
    {
        foreach (var item in actives)
        {
            PutAway(item);
            End(item);
        }
        actives.Clear();
        foreach (var item in inactives)
            End(item);
        inactives.Clear();
        if (trim)
            Trim();
    }

    /// <summary>Makes so many in advance, or none when there is no room.</summary>
    public void Prepare(int count, bool growCapacity)
    {
        if (count < 1)
            return;
        // Capacity grows by the whole count, not by the shortfall: 20 with 18 held and 5 wanted
        // becomes 25.
        if (growCapacity && EmptyCount < count)
            Resize(Capacity + count, false);
        if (EmptyCount < count)
            return;
        inactives.EnsureCapacity(GetOptimalCapacity(inactives.Count + count));
        for (; count > 0; count--)
        {
            if (Generate() is not { } item)
                continue;
            // New things hear OnReturn before their first use, which is how ObjectPool hides them.
            PutAway(item);
            inactives.Add(item);
        }
    }

    public virtual void Resize(int capacity, bool trim)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(capacity);
        if (capacity == Capacity || capacity < ActiveCount)
            return;
        if (capacity > Limit)
        {
            Log.Error($"Resize : capacity greater than Limit({capacity}/{Limit})");
            return;
        }
        Capacity = capacity;
        // With 5 taken and 12 put away, Resize(10) ends 7. The list cannot run out, as a capacity
        // below ActiveCount was refused above.
        while (Count > capacity)
        {
            var item = inactives[^1];
            inactives.RemoveAt(inactives.Count - 1);
            End(item);
        }
        if (trim)
            Trim();
    }

    public IEnumerable<T> GetActives() => actives;

    public IEnumerable<T> GetInactives() => inactives;

    /// <summary>For callers that change the pool on the way.</summary>
    public T[] CloneActives() => [.. actives];

    public T[] CloneInactives() => [.. inactives];

    /// <summary>
    /// Get takes from the end, so what sorts last goes out first.
    /// </summary>
    public void SortInactives(Comparison<T> comparison) => inactives.Sort(comparison);

    public static bool IsTrueNull(T? item) => item is null;

    /// <summary>
    /// 3 gives 4 and 20 gives 32; above 1 &lt;&lt; 30 the next power of two no longer fits an int.
    /// </summary>
    public static int GetOptimalCapacity(int count) =>
        count switch
        {
            < 4 => 4,
            > 1 << 30 => Limit,
            _ => (int)BitOperations.RoundUpToPowerOf2((uint)count),
        };

    private T? Generate()
    {
        T? item = null;
        try
        {
            item = generator(Origin);
            if (item is null)
                return null;
            if (item is IPoolObject member)
                member.OwnPool = this;
            OnGenerate(item);
            if (item is IPoolObject own)
                own.OnGenerate();
            return item;
        }
        catch (Exception error)
        {
            Log.Error($"A pool of {typeof(T).Name}", error);
            // A hook failed after the thing was made, so it is ended here and does not linger
            // outside both groups.
            if (item is not null)
                End(item);
            return null;
        }
    }

    private void PutAway(T item)
    {
        OnReturn(item);
        if (item is IPoolObject member)
            member.OnReturn();
    }

    private void End(T item)
    {
        // Two separate tries, so that the terminator runs even if a hook throws.
        try
        {
            OnTerminate(item);
            if (item is IPoolObject member)
            {
                member.OnTerminate();
                member.OwnPool = null;
            }
        }
        catch (Exception error)
        {
            Log.Error($"A pool of {typeof(T).Name}", error);
        }
        try
        {
            terminator(item);
        }
        catch (Exception error)
        {
            Log.Error($"A pool of {typeof(T).Name}", error);
        }
    }

    private void Trim()
    {
        actives.TrimExcess();
        inactives.Capacity = Math.Max(inactives.Count, GetOptimalCapacity(inactives.Count));
    }
}
