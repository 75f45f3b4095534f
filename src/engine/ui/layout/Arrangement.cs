namespace Corvane.Engine;

/// <summary>
/// The groups and fitters that something has changed for, those further up first. Widths are settled before heights,
/// since the height of a text hangs on its width.
/// </summary>
internal static class Arrangement
{
    private const int MostSteps = 100_000;
    private const int MostRounds = 8;

    private static readonly PriorityQueue<RectTransform, int>[] s_due = [new(), new()];
    private static readonly Queue<RectTransform> s_resized = new();

    /// <summary>Elements that are switched off or asleep are arranged only when somebody asks.</summary>
    [ThreadStatic]
    private static bool s_takesInactive;

    /// <summary>Places its children just now, and need not hear that they were moved.</summary>
    [ThreadStatic]
    private static RectTransform? s_current;
    public static RectTransform? Current => s_current;

    static Arrangement() =>
        Restart.Register(() =>
        {
            s_due[0].Clear();
            s_due[1].Clear();
            s_resized.Clear();
            (s_takesInactive, s_current) = (false, null);
        });

    public static bool Add(RectTransform element, Axes axes)
    {
        if (!element.Object.ActiveInHierarchy && !s_takesInactive)
            return false;
        var depth = 0;
        for (var at = element.Object.Parent; at is not null; at = at.Parent)
            depth++;
        if ((axes & Axes.X) != 0)
            s_due[0].Enqueue(element, depth);
        if ((axes & Axes.Y) != 0)
            s_due[1].Enqueue(element, depth);
        return true;
    }

    public static void TellLater(RectTransform element)
    {
        if (element.IsTellingDue || !element.Object.ActiveInHierarchy)
            return;
        element.IsTellingDue = true;
        s_resized.Enqueue(element);
    }

    /// <summary>Until nothing is due any more. Whoever hears of a new size may change others.</summary>
    public static void Run()
    {
        for (var round = 0; round < MostRounds; round++)
        {
            Settle();
            if (s_resized.Count == 0)
                return;
            TellAll();
        }
    }

    /// <summary>Also what is switched off: from there down.</summary>
    public static void RunAsleep(SceneObject element)
    {
        s_takesInactive = true;
        try
        {
            MakeDue(element);
            Settle();
        }
        finally
        {
            s_takesInactive = false;
        }
    }

    private static void MakeDue(SceneObject element)
    {
        element.Rect?.ContentChanged();
        for (var i = 0; i < element.Children.Count; i++)
            if (element.Children[i].ActiveSelf)
                MakeDue(element.Children[i]);
    }

    private static void Settle()
    {
        for (var step = 0; s_due[0].Count + s_due[1].Count > 0; step++)
        {
            var axis = s_due[0].Count > 0 ? 0 : 1;
            var element = s_due[axis].Dequeue();
            if (step == MostSteps)
            {
                Log.Error($"The layout of {element.Object} never comes to rest");
                s_due[0].Clear();
                s_due[1].Clear();
                return;
            }
            s_current = element;
            try
            {
                element.Arrange(axis);
            }
            finally
            {
                s_current = null;
            }
        }
    }

    /// <summary>Whoever hears of it may want all rebuilt at once, which tells the rest.</summary>
    private static void TellAll()
    {
        for (var count = s_resized.Count; count > 0 && s_resized.TryDequeue(out var element); count--)
        {
            element.IsTellingDue = false;
            for (var j = 0; j < element.Object.Components.Count; j++)
                if (element.Object.Components[j] is { IsRunning: true, HookSet.RectChanged: true } component)
                    Hooks.Call(component, "OnRectChanged", SceneComponent.RectChanging);
        }
    }
}
