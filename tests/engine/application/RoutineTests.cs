/*
 * Checks when routines go on, end and clean up, by comparing the order of words they say. Each row
 * of Scenes drives a Scene, whose Frame runs the moments of one frame in a fixed order; Say and
 * Clean build the routines from lists of steps. Words, errors and clean-ups all land in one story,
 * which Plays compares with the expected text. A last test counts the memory that waiting takes.
 */
using System.Collections;

namespace Corvane.Engine.Tests;

public class RoutineTests
{
    /// <summary>Each row plays a small scene and writes down what happens. A bar begins a frame.</summary>
    private static readonly Dictionary<string, (Action<Scene> Play, string Expected)> Scenes = new()
    {
        ["the first step runs inside the start call"] = (
            s =>
            {
                // The null waits one frame, so "b" comes after the bar, while "a" is said before
                // Start returns.
                s.Start(Say(s, "a", null, "b"));
                s.Say("started");
                s.Frame();
            },
            "a started | b"
        ),

        ["nested routines start at once, and finished ones cost no frame"] = (
            s =>
            {
                // The empty routine and the one saying "b" end without waiting, so "c" still falls
                // into the start call. Only the null costs a frame, and "e" follows "d" at once.
                s.Start(Say(s, "a", Say(s), Say(s, "b"), "c", Say(s, null, "d"), "e"));
                s.Frame();
            },
            "a b c | d e"
        ),

        ["what ends inside the start call has no handle"] = (s => s.Say(s.Start(Say(s, "a")) is null ? "none" : "a handle"), "a none"),

        ["started in an update, it goes on in the next frame"] = (
            s =>
            {
                // The update comes before Run(Moment.Frame) of the same frame, yet that run must
                // not take up the new wait, or "b" would come before the second bar.
                s.Frame(update: () => s.Start(Say(s, "a", null, "b")));
                s.Frame();
            },
            "| a | b"
        ),

        ["the markers go on in the frame's order"] = (
            s =>
            {
                // The routines start in the reverse of the order they go on in. A wait for the end
                // of the frame that begins at the end of a frame lasts until the next one.
                s.Start(Say(s, Moment.EndOfFrame, "end", Moment.EndOfFrame, "end"));
                s.Start(Say(s, null, "frame"));
                s.Start(Say(s, Moment.PhysicsStep, "physics"));
                s.Frame();
                s.Frame();
            },
            "| physics frame end | end"
        ),

        ["a stopped routine cleans up from the inside out, once"] = (
            s =>
            {
                var routine = s.Start(Clean(s, "outer", Clean(s, "inner", Moment.Frame)));
                s.Frame();
                routine!.Stop();
                routine.Stop();
                s.Frame();
            },
            "| ~inner ~outer |"
        ),

        ["a host switched off ends all its routines and no others"] = (
            s =>
            {
                // The host is whatever object Start is given: the scene here, a plain text on the
                // next line. StopAll(s) therefore leaves the other routine running.
                s.Start(Clean(s, "mine", Moment.Frame));
                s.Routines.Start("another host", Say(s, null, "other"));
                s.Routines.StopAll(s);
                s.Frame();
            },
            "~mine | other"
        ),

        ["a routine may end its own host, even in its first step"] = (
            s =>
                s.Say(
                    s.Start(Clean(s, "me", (Action)(() => s.Routines.StopAll(s)), "last words", null, "never")) is null
                        ? "none"
                        : "a handle"
                ),
            "last words ~me none"
        ),

        ["an error ends only its own routine"] = (
            s =>
            {
                // The error is reported before the routine's finally block runs, hence "oops"
                // before "~broken".
                s.Start(Clean(s, "broken", null, (Action)(() => throw new InvalidOperationException("oops"))));
                s.Start(Say(s, null, "other"));
                s.Frame();
            },
            "| oops ~broken other"
        ),

        ["a routine may end all others, itself too"] = (
            s =>
            {
                // Clear is called from inside a running routine. The second one is due in the same
                // frame but is cleaned up instead of going on.
                s.Start(Say(s, null, (Action)s.Routines.Clear, null, "never"));
                s.Start(Clean(s, "other", null, "never"));
                s.Frame();
            },
            "| ~other"
        ),

        ["waiting for another routine ends with it, in the same frame"] = (
            s =>
            {
                // Two nulls let it end in the second frame. The one that waits for its handle goes
                // on in that same frame, not a frame later.
                var first = s.Start(Say(s, null, null, "first"));
                s.Start(Say(s, first, "second"));
                s.Frame();
                s.Frame();
            },
            "| | first second"
        ),
    };

    /// <summary>
    /// Gives each row its own test, named by its key.
    /// </summary>
    public static TheoryData<string> Names => [.. Scenes.Keys];

    [Theory, MemberData(nameof(Names))]
    public void Plays(string name)
    {
        var scene = new Scene();
        Scenes[name].Play(scene);
        Assert.Equal(Scenes[name].Expected, scene.Story);
    }

    [Fact]
    public void WaitingAllocatesNothing()
    {
        static IEnumerator Forever()
        {
            while (true)
                yield return null;
        }
        static IEnumerator Outer()
        {
            yield return Forever();
        }

        var scene = new Scene();
        for (var i = 0; i < 300; i++)
            scene.Start(Outer());
        // A first run before the count keeps one-time costs, such as lists that grow, out of it.
        scene.Routines.Run(Moment.Frame);

        // Counts this thread only, so tests on other threads do not disturb it.
        var before = GC.GetAllocatedBytesForCurrentThread();
        // 300 routines over 100 frames make 30,000 waits, so even one small object per wait would
        // show.
        for (var i = 0; i < 100; i++)
        {
            scene.Routines.BeginFrame();
            scene.Routines.Run(Moment.Frame);
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>Says the words, does the actions, and yields everything else.</summary>
    private static IEnumerator Say(Scene scene, params object?[] steps)
    {
        foreach (var step in steps)
        {
            if (step is string word)
                scene.Say(word);
            else if (step is Action action)
                action();
            else
                yield return step;
        }
    }

    /// <summary>
    /// Runs the steps as a nested routine and says "~name" when it is left, whether it ends, fails
    /// or is stopped. The finally block of a stopped one runs only because the runner disposes the
    /// iterator.
    /// </summary>
    private static IEnumerator Clean(Scene scene, string name, params object?[] steps)
    {
        try
        {
            yield return Say(scene, steps);
        }
        finally
        {
            scene.Say("~" + name);
        }
    }

    private sealed class Scene
    {
        private readonly List<string> _story = [];

        public Routines Routines { get; }
        public string Story => string.Join(' ', _story);

        /// <summary>
        /// Errors become words of the story, so their place among the other events can be checked.
        /// </summary>
        public Scene() => Routines = new Routines((_, error) => Say(error.Message));

        public void Say(string word) => _story.Add(word);

        /// <summary>
        /// Null if the routine ended or was stopped before its first wait; otherwise the handle to
        /// stop it or wait for it.
        /// </summary>
        public Routine? Start(IEnumerator steps) => Routines.Start(this, steps);

        public void Frame(Action? update = null)
        {
            Say("|");
            // Must come before the runs: it parts waits from earlier frames from those that begin
            // in this one.
            Routines.BeginFrame();
            Routines.Run(Moment.PhysicsStep);
            update?.Invoke();
            Routines.Run(Moment.Frame);
            Routines.Run(Moment.EndOfFrame);
        }
    }
}
