namespace Corvane.Engine;

/// <summary>
/// What changes and is not part of an object names here how it becomes fresh again. Everything registered runs when
/// a stage ends or the whole game starts anew, the last registered first. What all others may ask while they take leave goes last.
/// </summary>
public static class Restart
{
    [Lasting]
    private static readonly List<Action> s_resets = [];

    [Lasting]
    private static readonly List<Action> s_last = [];

    public static void Register(Action reset, bool isLast = false)
    {
        lock (s_resets)
            (isLast ? s_last : s_resets).Add(reset);
    }

    /// <summary><c>static readonly List&lt;X&gt; s_all = Restart.Emptied(new List&lt;X&gt;());</c></summary>
    public static List<T> Emptied<T>(List<T> list)
    {
        Register(list.Clear);
        return list;
    }

    public static HashSet<T> Emptied<T>(HashSet<T> set)
    {
        Register(set.Clear);
        return set;
    }

    public static Dictionary<TKey, TValue> Emptied<TKey, TValue>(Dictionary<TKey, TValue> dictionary, bool isLast = false)
        where TKey : notnull
    {
        Register(dictionary.Clear, isLast);
        return dictionary;
    }

    public static void Run()
    {
        Run(s_resets);
        Run(s_last);
    }

    private static void Run(List<Action> resets)
    {
        for (var i = resets.Count - 1; i >= 0; i--)
        {
            try
            {
                resets[i]();
            }
            catch (Exception error)
            {
                Log.Error("Starting afresh", error);
            }
        }
    }
}

/// <summary>
/// A static that changes but means the same in every game, such as what has been found out about a type. No restart touches it.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Event | AttributeTargets.Class)]
public sealed class LastingAttribute : Attribute;
