/*
 * Checks the life of scene objects: the order of their hooks, waking, destruction, routines, and
 * places relative to a parent. Witness and Runner write what happens to them into the static
 * s_story, and reading Story returns the entries as one line and empties it. Each assertion
 * therefore covers only what happened since the last reading, and reading twice gives an empty
 * text. The constructor clears the list as well, because it outlives the single test.
 */
using System.Collections;
using System.Numerics;

namespace Corvane.Engine.Tests;

public sealed class SceneObjectTests : IDisposable
{
    private static readonly List<string> s_story = [];

    private readonly Stage _stage = new();

    public SceneObjectTests() => s_story.Clear();

    public void Dispose() => _stage.Dispose();

    private static string Story
    {
        get
        {
            var story = string.Join(' ', s_story);
            s_story.Clear();
            return story;
        }
    }

    /// <summary>Writes down each hook, with the name of its object.</summary>
    private class Witness : SceneComponent
    {
        public Action<Witness>? InCreate;
        public Action<Witness>? InStart;
        public Action? InUpdate;

        protected override void OnCreate()
        {
            Say("create");
            InCreate?.Invoke(this);
        }

        protected override void OnEnable() => Say("enable");

        protected override void OnStart()
        {
            Say("start");
            InStart?.Invoke(this);
        }

        protected override void OnUpdate()
        {
            Say("update");
            InUpdate?.Invoke();
        }

        protected override void OnDisable() => Say("disable");

        protected override void OnDestroy() => Say("destroy");

        /// <summary>No hook, although it is called like one.</summary>
        public void OnUpdate(float seconds) => Say($"{seconds}");

        private void Say(string hook) => s_story.Add($"{Name}.{hook}");
    }

    [Fact]
    public void HooksComeInTheirOrder()
    {
        var parent = new SceneObject("a");
        parent.Add<Witness>();
        var child = new SceneObject("b", parent);
        child.Add<Witness>();
        // Creating and enabling happen inside Add; starting and updating wait for the frame.
        Assert.Equal("a.create a.enable b.create b.enable", Story);

        _stage.Frame();
        // All starts come before the first update.
        Assert.Equal("a.start b.start a.update b.update", Story);

        parent.SetActive(false);
        // The second call changes nothing and must not be heard.
        parent.SetActive(false);
        Assert.Equal("a.disable b.disable", Story);
        Assert.True(child.ActiveSelf);
        Assert.False(child.ActiveInHierarchy);

        parent.SetActive(true);
        _stage.Frame();
        // Neither create nor start comes a second time.
        Assert.Equal("a.enable b.enable a.update b.update", Story);

        parent.Destroy();
        // The farewell hooks wait for the next frame, although the object counts as destroyed at
        // once.
        Assert.Equal("", Story);
        _stage.Frame();
        Assert.Equal("a.disable a.destroy b.disable b.destroy", Story);
    }

    [Fact]
    public void AnInactiveObjectIsCreatedAtItsFirstActivation()
    {
        var parent = new SceneObject("a");
        parent.SetActive(false);
        parent.Add<Witness>();
        _stage.Frame();
        Assert.Equal("", Story);
        parent.SetActive(true);
        Assert.Equal("a.create a.enable", Story);
    }

    [Fact]
    public void NobodyIsUpdatedBeforeItsStart()
    {
        var first = new SceneObject("a").Add<Witness>();
        first.InUpdate = () =>
        {
            // Cleared first, so that only one "b" is ever made.
            first.InUpdate = null;
            new SceneObject("b").Add<Witness>();
        };
        _stage.Frame();
        // "b" was made during the updates of this frame and has to wait for the next one to be
        // started.
        Assert.Equal("a.create a.enable a.start a.update b.create b.enable", Story);
        _stage.Frame();
        Assert.Equal("b.start a.update b.update", Story);
    }

    /// <summary>A row of three, of which the second one makes somebody go.</summary>
    [Theory]
    [InlineData("itself")]
    [InlineData("the first")]
    [InlineData("its component")]
    [InlineData("out")]
    public void WhoeverGoesWhileAllWakeTakesNobodyAlong(string who)
    {
        var parent = new SceneObject("p");
        parent.SetActive(false);
        var first = new SceneObject("a", parent);
        // Two witnesses sit on "b", and the first acts in the middle of waking the row. That
        // changes the lists being walked: without "a", "c" moves from index 2 to 1, where a plain
        // index would miss it.
        new SceneObject("b", parent).Add(new Witness { InCreate = witness => Go(witness) });
        parent.Child("b")!.Add<Witness>();
        new SceneObject("c", parent).Add<Witness>();
        parent.SetActive(true);
        Assert.Equal(
            who == "itself" ? "b.create c.create c.enable"
                : who == "its component" ? "b.create b.create b.enable c.create c.enable"
                : "b.create b.enable b.create b.enable c.create c.enable",
            Story
        );

        void Go(Witness witness)
        {
            switch (who)
            {
                case "itself":
                    witness.Object.Destroy();
                    break;
                case "the first":
                    first.Destroy();
                    break;
                case "its component":
                    witness.Destroy();
                    break;
                case "out":
                    witness.Object.SetParent(null);
                    break;
            }
        }
    }

    [Fact]
    public void NobodyStartsAfterItsEnd()
    {
        // Both wait for their start in the same frame, and index 1 is "b"; its turn comes after it
        // was destroyed.
        new SceneObject("a").Add(new Witness { InStart = _ => SceneObject.FindAll<Witness>()[1].Object.Destroy() });
        new SceneObject("b").Add<Witness>();
        _stage.Frame();
        Assert.DoesNotContain("b.start", Story);
    }

    [Fact]
    public void TheLastWordsOfARoutineSaveNobodyFromGoing()
    {
        var parent = new SceneObject("p");
        var children = new[] { "a", "b", "c" }.Select(name => new SceneObject(name, parent).Add<Runner>()).ToList();
        // The first step runs inside the start call, so the routine stands within its try block.
        // Ending it runs the last words, which destroy "b" while the parent is still going through
        // its children.
        children[0].StartRoutine(children[0].Run("x", () => children[1].Object.Destroy()));
        parent.Destroy();
        Assert.All(children, child => Assert.True(child.IsDestroyed));
    }

    [Fact]
    public void TheDestroyedIsMissingAtOnceEverywhere()
    {
        var parent = new SceneObject("a") { Position = Vector3.UnitX };
        var child = new SceneObject("b", parent) { LocalPosition = Vector3.UnitX };
        var witness = child.Add<Witness>();
        child.Destroy();

        Assert.False(child.Exists());
        Assert.False(witness.Exists());
        Assert.Null(witness.Alive());
        Assert.Empty(parent.Children);
        Assert.Null(SceneObject.Find<Witness>());
        Assert.Null(child.Get<Witness>());

        // all of these do nothing, and none throws
        child.SetActive(true);
        child.SetParent(parent);
        child.Position = Vector3.One;
        child.KeepWhenScenesChange();
        child.Destroy();
        // 1 from the parent and 1 of its own; the attempt to move it to (1, 1, 1) was ignored.
        Assert.Equal(new Vector3(2, 0, 0), child.Position); // the last place stays
        Assert.Null(witness.StartRoutine(Empty()));
        Assert.False(child.ActiveInHierarchy);
        // Adding to a destroyed object still returns a component, not null, but one that is
        // destroyed already.
        Assert.True(child.Add<Witness>().IsDestroyed);
    }

    private static IEnumerator Empty()
    {
        yield return null;
    }

    private sealed class Failing : SceneComponent
    {
        protected override void OnUpdate() => throw new InvalidOperationException("oops");
    }

    [Fact]
    public void AFailingHookIsLoggedOnceAndStopsNobody()
    {
        new SceneObject("bad").Add<Failing>();
        new SceneObject("good").Add<Witness>();
        _stage.Frame();
        _stage.Frame();
        Assert.EndsWith("good.update good.update", Story);
        // The hook threw in both frames, yet only one line is logged.
        Assert.Single(_stage.Errors, line => line.Contains("Failing on bad") && line.Contains("oops"));
    }

    private sealed class Runner : SceneComponent
    {
        public IEnumerator Run(string name, Action? lastWords = null)
        {
            try
            {
                while (true)
                {
                    s_story.Add(name);
                    yield return null;
                }
            }
            finally
            {
                s_story.Add("~" + name);
                lastWords?.Invoke();
            }
        }
    }

    [Fact]
    public void RoutinesEndWithTheirObjectAndNotWithTheirComponent()
    {
        var runner = new SceneObject("a").Add<Runner>();
        runner.StartRoutine(runner.Run("x"));
        runner.Enabled = false;
        _stage.Frame();
        _stage.Frame();
        // Two frames and the start call make three steps, although the component is disabled.
        Assert.Equal("x x x", Story); // the first step ran inside the start call

        runner.Object.SetActive(false);
        Assert.Equal("~x", Story);
        // On an inactive object the start is refused before the first step, so no "y" appears
        // below.
        Assert.Null(runner.StartRoutine(runner.Run("y")));
        runner.Object.SetActive(true);
        _stage.Frame();
        // Switching the object on again does not bring the ended routine back.
        Assert.Equal("", Story);
    }

    [Fact]
    public void PlacesFollowTheParent()
    {
        var parent = new SceneObject("a")
        {
            LocalPosition = new Vector3(10, 0, 0),
            LocalTurn = new Vector3(0, 90, 0),
            LocalScale = new Vector3(2),
        };
        var child = new SceneObject("b", parent) { LocalPosition = new Vector3(0, 0, 1) };
        // The child's z of 1 is doubled by the scale, turned to x, and added to 10: 12.
        AssertNear(new Vector3(12, 0, 0), child.Position); // yaw turns +z towards +x
        AssertNear(Vector3.UnitX, child.Forward);

        child.SetParent(null);
        // Leaving the parent keeps the place in the world, so the local values take over what the
        // parent had added.
        AssertNear(new Vector3(12, 0, 0), child.Position);
        AssertNear(Vector3.UnitX, child.Forward);
        AssertNear(new Vector3(2), child.Scale);

        child.SetParent(parent);
        // Coming back also keeps the place in the world; the local place is worked out backwards
        // from it.
        AssertNear(new Vector3(0, 0, 1), child.LocalPosition);
        parent.LocalPosition = Vector3.Zero;
        AssertNear(new Vector3(2, 0, 0), child.Position);
    }

    /// <summary>
    /// In the last row x is a right angle, where several sets of angles can describe the same
    /// rotation; the one with z 0 is expected.
    /// </summary>
    [Theory]
    [InlineData(20, 30, 40)]
    [InlineData(-80, 170, -10)]
    [InlineData(90, 45, 0)]
    public void AnglesComeBackAsTheyWere(float x, float y, float z) =>
        AssertNear(new Vector3(x, y, z), Angles.Of(Angles.ToRotation(new Vector3(x, y, z))), 0.1f);

    private static void AssertNear(Vector3 expected, Vector3 actual, float tolerance = 0.001f) =>
        Assert.True((expected - actual).Length() < tolerance, $"expected {expected}, was {actual}");

    [Fact]
    public void HiddenObjectsAndQuietFramesAllocateNothing()
    {
        for (var i = 0; i < 300; i++)
        {
            var thing = new SceneObject("thing");
            thing.Add<Mover>();
            // 100 of the 300 are hidden. The others move in each frame, so changing places is
            // measured too.
            if (i % 3 == 0)
                thing.SetActive(false);
        }
        Assert.Equal(0, Allocations.Of(() => _stage.Play(1)));
    }

    private sealed class Mover : SceneComponent
    {
        protected override void OnUpdate() => Object.LocalPosition += new Vector3(Time.Delta);
    }
}
