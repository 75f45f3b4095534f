/*
 * Tells components when something enters, stays in or leaves a trigger. In each step
 * LookIntoTriggers has Look compare what a trigger touches now with its Inside list from the last
 * step, and queues the differences in s_news. Only when the looks are done does Tell pass them on,
 * to both sides of each meeting. Removing a solid goes through LeaveTriggers, even in the middle
 * of the telling, and Part then mends the queue from s_told onwards.
 */
namespace Corvane.Engine;

public static partial class Physics
{
    /// <summary>
    /// None marks news that was struck out. The other names end up in the hook names that Tell
    /// reports, such as OnTriggerEnter.
    /// </summary>
    private enum Change
    {
        None,
        Enter,
        Stay,
        Exit,
    }

    private static readonly List<Solid> s_triggers = [];
    private static readonly List<(Solid Trigger, Solid Other, Change Change)> s_news = [];
    private static readonly List<Solid> s_inside = [];

    /// <summary>
    /// Goes up with each look, so stamps left on a solid by another trigger or an earlier step do
    /// not count and need no wiping.
    /// </summary>
    [Lasting]
    private static int s_look;

    [Lasting]
    private static int s_told;

    private static void ClearTriggers()
    {
        // These lists hang on the solids, so emptying s_triggers alone would leave old guests in
        // them.
        foreach (var trigger in s_triggers)
            trigger.Inside.Clear();
        s_triggers.Clear();
        s_news.Clear();
        s_inside.Clear();
        s_told = 0;
    }

    private static void LookIntoTriggers()
    {
        foreach (var trigger in s_triggers)
            Look(trigger);
        // Told afterwards, and not with foreach: whoever hears it may switch off or destroy anything, which adds exits.
        while (s_told < s_news.Count)
        {
            // The index moves on before anyone is told. If a listener then destroys a side of this
            // very Enter, Part no longer finds it and adds an Exit, which this same loop still
            // reaches.
            var (trigger, other, change) = s_news[s_told++];
            if (change == Change.None)
                continue;
            Tell(trigger.Collider, other.Collider, change);
            Tell(other.Collider, trigger.Collider, change);
        }
        s_news.Clear();
        s_told = 0;
    }

    /// <summary>
    /// With A and B inside before and B and C found now, B stays, C enters and A exits.
    /// </summary>
    private static void Look(Solid trigger)
    {
        var look = ++s_look;
        foreach (var other in trigger.Inside)
            other.SeenBefore = look;

        s_inside.Clear();
        FindInside(trigger, s_inside);
        foreach (var other in s_inside)
        {
            other.SeenNow = look;
            s_news.Add((trigger, other, other.SeenBefore == look ? Change.Stay : Change.Enter));
        }
        foreach (var other in trigger.Inside)
            if (other.SeenNow != look)
                s_news.Add((trigger, other, Change.Exit));
        trigger.Inside.Clear();
        trigger.Inside.AddRange(s_inside);
    }

    private static void FindInside(Solid trigger, List<Solid> found)
    {
        FindNear(trigger.Box, trigger.Collider.Watched);
        foreach (var proxy in s_near)
        {
            var other = (Solid)proxy;
            if (other.Object == trigger.Object || IsToldByOther(trigger, other))
                continue;
            foreach (var shape in trigger.Shapes)
            {
                if (!Touches(shape, trigger.Rotation, trigger.Position, other))
                    continue;
                found.Add(other);
                // One touching shape is enough; a second would list the same solid twice.
                break;
            }
        }
    }

    /// <summary>Two triggers that watch each other are one meeting.</summary>
    private static bool IsToldByOther(Solid trigger, Solid other) =>
        other.Collider.Watched.Has(trigger.Layer) && other.Object.InstanceId < trigger.Object.InstanceId;

    private static void LeaveTriggers(Solid solid)
    {
        foreach (var other in solid.Inside)
            Part(solid, other);
        solid.Inside.Clear();
        if (solid.Collider is Trigger)
            s_triggers.Remove(solid);
        foreach (var trigger in s_triggers)
            if (trigger.Inside.Remove(solid))
                Part(trigger, solid);
    }

    /// <summary>Nobody hears of a meeting that is over before it was told.</summary>
    private static void Part(Solid trigger, Solid other)
    {
        for (var i = s_told; i < s_news.Count; i++)
        {
            if (s_news[i].Trigger != trigger || s_news[i].Other != other)
                continue;
            var change = s_news[i].Change;
            s_news[i] = (trigger, other, Change.None);
            // An untold Enter vanishes with its Exit. An untold Stay is struck out too, but the
            // Exit below must follow, since the Enter was heard in an earlier step.
            if (change == Change.Enter)
                return;
        }
        s_news.Add((trigger, other, Change.Exit));
    }

    private static void Tell(Collider own, Collider other, Change change)
    {
        var components = own.Object.Components;
        for (var i = 0; i < components.Count; i++)
        {
            var listener = components[i];
            if (!listener.HookSet.Triggers || !listener.IsRunning)
                continue;
            // Caught for each listener, so that one failure does not keep the news from the rest.
            try
            {
                switch (change)
                {
                    case Change.Enter:
                        listener.Enter(own, other);
                        break;
                    case Change.Stay:
                        listener.Stay(own, other);
                        break;
                    case Change.Exit:
                        listener.Exit(own, other);
                        break;
                }
            }
            catch (Exception error)
            {
                Hooks.Report(listener, $"OnTrigger{change}", error);
            }
        }
    }
}
