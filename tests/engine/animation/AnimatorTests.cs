/*
 * Tests the Animator with a small controller written as JSON: states that play clips, transitions
 * between them, and events at set times. The constructor builds one creature from a Diary, a Model
 * with a four-joint Pose and the Animator. Clip events call the Diary's methods of the same name,
 * and Take returns and forgets what was noted. Some tests play the Stage, others call Apply with
 * exact seconds. Results are read from the current state, the diary and the joints.
 */
using System.Numerics;

namespace Corvane.Engine.Tests.Animation;

public sealed class AnimatorTests : IDisposable
{
    /// <summary>
    /// The tests' numbers come from here. A state with "while" holds as long as its parameter is
    /// true. A transition without "from" leads out of any state, and "end" waits for the clip to
    /// finish. Bite lists Done before Hit on purpose: events must come by time, not as written.
    /// </summary>
    private const string Biter = """
        {
          "parameters": { "MoveSpeed": 0.0, "AttackSpeed": 1.0, "Attack": false, "Roar": false, "Damaged": "trigger", "Die": "trigger", "Alive": "trigger", "Again": "trigger" },
          "default": "Idle",
          "states": {
            "Idle":    { "clip": "idle" },
            "Move":    { "clip": "walk", "speed": "MoveSpeed" },
            "Attack":  { "clip": "bite", "while": "Attack", "speed": "AttackSpeed", "tag": "attack" },
            "Roar":    { "clip": "bite", "while": "Roar" },
            "Damaged": { "clip": "hurt" },
            "Die":     { "clip": "die" }
          },
          "transitions": [
            { "to": "Die", "when": "Die" },
            { "from": "Die", "to": "Idle", "when": "Alive" },
            { "from": "Attack", "to": "Attack", "when": "Again" },
            { "from": "Idle Move", "to": "Damaged", "when": "Damaged", "fade": 0.05 },
            { "from": "Damaged", "to": "Idle", "when": "end", "fade": 0.1 },
            { "from": "Idle", "to": "Move", "when": "MoveSpeed > 0.05", "fade": 0.2 },
            { "from": "Move", "to": "Idle", "when": "MoveSpeed <= 0.05", "fade": 0.2 }
          ],
          "clips": {
            "idle": { "length": 2.4, "loop": true, "keys": { "head.turn": "0 8, 3, 0 -8, 3" } },
            "walk": { "length": 0.5, "loop": true, "events": "0: Step, 0.25: Step, 0.5: Turn", "keys": { "legL.turn": "40, 40", "body.move": "1" } },
            "bite": { "length": 0.8, "events": "0.78: Done, 0.34: Hit", "keys": { "jaw.turn": "0: 0, .34: 44, .8: 0" } },
            "hurt": { "length": 0.35, "keys": { "body.size": "0: 1, .08: 1.1 .88 .94, .35: 1" } },
            "die": { "length": 0.9, "keys": { "body.turn": "0: 0, .18: -30, .9: -82" } }
          }
        }
        """;

    private readonly Stage _stage = new();
    private readonly SceneObject _creature = new("creature");
    private readonly Animator _animator;
    private readonly Diary _diary;

    public AnimatorTests()
    {
        _diary = _creature.Add<Diary>();
        // The order of names fixes the numbers used with Joint: 0 body, 1 head, 2 jaw, 3 legL.
        _creature.Add<Model>().Pose = new Pose(["body", "head", "jaw", "legL"]);
        _animator = (Animator)_creature.Add(new Animator { Controller = AnimationController.Parse(Biter) });
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Single throws unless exactly one of these names matches. A state from another controller,
    /// such as Dance, has to be asked for with Is.
    /// </summary>
    private string State => new[] { "Idle", "Move", "Attack", "Roar", "Damaged", "Die" }.Single(name => _animator.Current.Is(name));

    private JointPose Joint(int joint) => _creature.Get<Model>()!.Pose!.Joints[joint];

    /// <summary>Each step sets a parameter (+ true, - false, a number, or a trigger), lets time pass and names the state.</summary>
    [Theory]
    [InlineData("MoveSpeed=1 0.02 Move; MoveSpeed=0 0.02 Idle")]
    [InlineData("+Attack 0.02 Attack; 5 Attack; -Attack 0.02 Idle")]
    [InlineData("MoveSpeed=1 0.02 Move; +Attack 0.02 Attack; -Attack 0.02 Move")]
    [InlineData("+Attack 0.02 Attack; +Roar 0.02 Attack; -Attack 0.02 Roar; -Roar 0.02 Idle")]
    [InlineData("Damaged 0.02 Damaged; 0.2 Damaged; 0.2 Idle")]
    [InlineData("Damaged 0.02 Damaged; +Attack 0.02 Attack; Die 0.02 Die; 9 Die; -Attack 0.02 Die; Alive 0.02 Idle")]
    [InlineData("+Attack 0.02 Attack; Damaged 0.02 Attack; -Attack 0.02 Damaged")]
    public void Parameters_lead_from_state_to_state(string story)
    {
        // Some stories turn on timing. Hurt lasts 0.35 s, so Damaged still holds after 0.22 s and
        // is over after 0.42 s. With Attack and Roar both on, the one already running stays until
        // its own flag falls. A Damaged trigger set during Attack has no way out of that state, so
        // it waits and acts once Attack ends.
        foreach (var step in story.Split("; "))
        {
            var words = step.Split(' ');
            // A step of two words, such as "5 Attack", sets nothing and only lets time pass.
            if (words.Length == 3)
                Set(words[0]);
            _stage.Play(float.Parse(words[^2], System.Globalization.CultureInfo.InvariantCulture));
            Assert.True(words[^1] == State, $"{story}: after \"{step}\" it is {State}");
        }

        void Set(string what)
        {
            // The sign is tested first, then name=number; what is left is a trigger. The list
            // pattern matches only if there is exactly one equals sign.
            if (what[0] is '+' or '-')
                _animator.SetBool(what[1..], what[0] == '+');
            else if (what.Split('=') is [var name, var number])
                _animator.SetFloat(name, float.Parse(number));
            else
                _animator.SetTrigger(what);
        }
    }

    /// <summary>
    /// The same events must come whether a frame is far shorter than the gap between two of them
    /// or, at 0.33 s, longer than the 0.25 s from one step to the next.
    /// </summary>
    [Theory]
    [InlineData(0.001f)]
    [InlineData(0.016f)]
    [InlineData(0.11f)]
    [InlineData(0.33f)]
    public void Events_come_once_per_pass_in_the_order_of_time(float frame)
    {
        _animator.SetFloat("MoveSpeed", 1);
        // Enters Move before any time is counted, so that the 1.4 s below belong to it alone.
        _animator.Apply();
        for (var time = 0f; time < 1.4f; time += frame)
            _animator.Apply(MathF.Min(frame, 1.4f - time));
        // Walk lasts 0.5 s, so 1.4 s are 2.8 passes. Step falls at 0 and 0.25 of a pass and Turn
        // at its end, just before the next pass's first Step.
        Assert.Equal("Step Step Turn Step Step Turn Step Step", _diary.Take());
        Assert.Equal(2.8f, _animator.Current.Progress, 0.01f);

        _animator.SetBool("Attack", true);
        for (var time = 0f; time < 1.5f; time += frame)
            _animator.Apply(frame);
        // Bite does not loop: though 1.5 s exceed its 0.8 s, its events come once and progress
        // stays at 1 or more.
        Assert.Equal("Hit Done", _diary.Take());
        Assert.True(_animator.Current is { Progress: >= 1, Length: 0.8f } && _animator.Current.HasTag("attack"));

        // Attack leads to itself on Again and starts over: 0.5 of 0.8 s is a progress of 0.625,
        // past Hit at 0.34 s but short of Done at 0.78 s.
        _animator.SetTrigger("Again");
        _animator.Apply(0.5f);
        Assert.Equal("Hit", _diary.Take());
        Assert.InRange(_animator.Current.Progress, 0.6f, 0.7f);
    }

    /// <summary>
    /// One Apply of 0.8 s spans both Hit and Done. Hit switches to Idle on the way, so Done must
    /// not follow.
    /// </summary>
    [Fact]
    public void An_event_that_leaves_the_state_is_its_last()
    {
        _diary.OnHit = () => _animator.Play("Idle");
        _animator.Play("Attack");
        _animator.Apply(0.8f);
        Assert.Equal("Hit", _diary.Take());
        // The second argument is progress, not seconds: half of 0.8 s is 0.4 s, after Hit and
        // before Done.
        _animator.Play("Attack", 0.5f); // the bite is over by then
        _animator.Apply(0.8f);
        Assert.Equal("Done", _diary.Take());
    }

    /// <summary>
    /// 600 steps of 1/250 s are 2.4 s, one pass of idle, so progress must grow by 1. A step adds
    /// about 0.0017, but near 50,000 neighbouring floats lie about 0.0039 apart. Adding such steps
    /// to a single float would round them away, and the creature would freeze.
    /// </summary>
    [Fact]
    public void Whoever_stood_idle_for_a_day_still_moves()
    {
        _animator.Play("Idle", 50_000);
        for (var i = 0; i < 600; i++)
            _animator.Apply(1 / 250f);
        Assert.Equal(50_001, _animator.Current.Progress, 0.01f);
    }

    /// <summary>
    /// The object goes off in the middle of its own update. Done must not come afterwards, and no
    /// error may be reported.
    /// </summary>
    [Fact]
    public void An_event_may_switch_its_object_off()
    {
        _diary.OnHit = () => _creature.SetActive(false);
        _animator.Play("Attack");
        _stage.Play(1);
        Assert.Equal("Hit", _diary.Take());
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void Speeds_multiply_and_shorten_the_state()
    {
        _animator.SetFloat("AttackSpeed", 2);
        _animator.Speed = 0.5f;
        _animator.SetBool("Attack", true);
        _stage.Play(0.4);
        // The speeds 2 and 0.5 cancel out, so 0.4 s is half of the 0.8 s clip.
        Assert.Equal(0.5f, _animator.Current.Progress, 0.03f);
        // Length reckons with the state's speed only: 0.8 / 2 is 0.4, and the animator's own Speed
        // does not enter.
        Assert.Equal(0.4f, _animator.Current.Length, 0.001f);
    }

    [Fact]
    public void The_target_of_a_fade_is_current_at_once_while_joints_glide()
    {
        _stage.Frame();
        // Without this, the transition for MoveSpeed <= 0.05 would lead back out of Move.
        _animator.SetFloat("MoveSpeed", 1);
        _animator.CrossFade("Move", 0.2f);
        Assert.Equal("Move", State);
        Assert.True(_animator.IsInTransition && _animator.Next!.Value.Is("Move"));
        _animator.Apply(0.1f);
        // Walk moves the body to 1 and idle leaves it at 0, so halfway through the 0.2 s fade it
        // stands at 0.5.
        Assert.Equal(0.5f, Joint(0).Move.X, 0.01f);
        _animator.Apply(0.1f);
        Assert.Equal(1, Joint(0).Move.X);
        Assert.False(_animator.IsInTransition);
    }

    /// <summary>
    /// Two ways of switching off differ. A disabled Animator keeps its state, progress and pose and
    /// goes on from there. Deactivating the object starts it over, in the default state with
    /// parameters back at their first values.
    /// </summary>
    [Fact]
    public void Switched_off_it_holds_and_its_object_begins_anew()
    {
        _animator.SetFloat("MoveSpeed", 1);
        _stage.Play(0.3);
        var progress = _animator.Current.Progress;
        _animator.Enabled = false;
        _stage.Play(1);
        Assert.Equal((progress, 1f), (_animator.Current.Progress, Joint(0).Move.X));
        _animator.Enabled = true;
        _stage.Play(0.1);
        Assert.Equal("Move", State);
        Assert.True(_animator.Current.Progress > progress);

        _creature.SetActive(false);
        _creature.SetActive(true);
        Assert.Equal(("Idle", 0f), (State, _animator.GetFloat(Animator.Hash("MoveSpeed"))));
    }

    /// <summary>
    /// An unseen pose is left alone, so its Version does not move, yet Hit and Done still come.
    /// </summary>
    [Fact]
    public void Nobody_poses_what_nobody_sees_but_events_come_on_time()
    {
        var pose = _creature.Get<Model>()!.Pose!;
        pose.IsSeen = false;
        _stage.Frame();
        var version = pose.Version;
        _animator.SetBool("Attack", true);
        _stage.Play(2);
        Assert.Equal(("Hit Done", version), (_diary.Take(), pose.Version));
        pose.IsSeen = true;
        // Seen again, the pose catches up within one frame, although the bite has long been over.
        _stage.Frame();
        Assert.NotEqual(version, pose.Version);
        version = pose.Version;
        _stage.Frame();
        Assert.Equal(version, pose.Version); // it stands still now
    }

    /// <summary>
    /// What the derived controller names is replaced or added, and the rest comes from the base.
    /// Bite gets new events, so Hit is gone, and a head key, while its jaw keys stay. "with" lets
    /// walk move legL during Attack as long as MoveSpeed is above 0.05.
    /// </summary>
    [Fact]
    public void A_controller_builds_on_another()
    {
        var basis = AnimationController.Parse(Biter);
        var controller = AnimationController.Parse(
            """
            {
              "base": "Biter",
              "parameters": { "Dance": false, "MoveSpeed": 1.0 },
              "states": {
                "Dance": { "clip": "dance", "while": "Dance" },
                "Attack": { "with": { "clip": "walk", "joints": "legL", "when": "MoveSpeed > 0.05" } }
              },
              "clips": {
                "dance": { "length": 1, "keys": { "body.turn": "0 90" } },
                "bite": { "events": "0.1: Done", "keys": { "head.turn": "0: 5, .8: 5" } }
              }
            }
            """,
            _ => basis
        );
        _animator.Controller = controller;
        _animator.Apply();
        // MoveSpeed now starts at 1, so the creature walks without anything being set.
        Assert.Equal("Move", State);
        _animator.SetBool("Attack", true);
        // 0.34 s is where the jaw key peaks at 44 degrees.
        _animator.Apply(0.34f);
        Assert.Equal("Step Done", _diary.Take());
        Near(new(5, 0, 0), Joint(1).Turn); // added
        Near(new(44, 0, 0), Joint(2).Turn); // kept
        Near(new(40, 0, 0), Joint(3).Turn); // the legs run on
        _animator.SetBool("Attack", false);
        _animator.SetBool("Dance", true);
        _animator.Apply(0.2f);
        Assert.True(_animator.Current.Is("Dance"));

        static void Near(Vector3 turn, Quaternion rotation) =>
            Assert.True(Vector3.Distance(turn, Angles.Of(rotation)) < 0.1f, $"{turn} {Angles.Of(rotation)}");
    }

    /// <summary>
    /// Covers unknown clips, keys, joint channels, parameters and states, a bad number, an event
    /// after its clip's end, and text that breaks off.
    /// </summary>
    [Theory]
    [InlineData("""{ "states": { "A": { "clip": "a" } }, "clips": { "b": { "length": 1 } } }""", "no clip 'a'")]
    [InlineData("""{ "states": { "A": { "clip": "a", "spede": 2 } }, "clips": { "a": { "length": 1 } } }""", "\"spede\"")]
    [InlineData("""{ "clips": { "a": { "length": 1, "keys": { "leg.twist": "1" } } } }""", "\"leg.twist\"")]
    [InlineData("""{ "clips": { "a": { "length": 1, "keys": { "leg.turn": "0: 1, x: 2" } } } }""", "'x' is no number")]
    [InlineData("""{ "clips": { "a": { "length": 1, "events": "2: Late" } } }""", "outside")]
    [InlineData("""{ "states": { "A": { "clip": "a" } }, "transitions": [{ "to": "A", "when": "Go" }] }""", "no parameter 'Go'")]
    [InlineData("""{ "states": { "A": { "clip": "a" } }, "transitions": [{ "to": "B", "when": "end" }] }""", "no state 'B'")]
    [InlineData("{ \"clips\": {", "text:")]
    public void Mistakes_name_their_line(string text, string message)
    {
        var error = Assert.Throws<FormatException>(() => AnimationController.Parse("\n" + text));
        Assert.Contains(message, error.Message);
        Assert.StartsWith("text:2: ", error.Message);
    }

    /// <summary>
    /// The exact number pins the hash down. string.GetHashCode would not do, as .NET seeds it anew
    /// for each process.
    /// </summary>
    [Fact]
    public void Only_the_empty_name_hashes_to_nothing() =>
        Assert.Equal((0, -713_918_561, true), (Animator.Hash(""), Animator.Hash("MoveSpeed"), Animator.Hash("a") != Animator.Hash("b")));

    /// <summary>
    /// One creature in ten is seen and every second one walks, so posing, looping and events are
    /// all measured. Allocations.Of plays once beforehand, which lets lists grow and code compile
    /// uncounted.
    /// </summary>
    [Fact]
    public void Three_hundred_creatures_allocate_nothing()
    {
        var controller = AnimationController.Parse(Biter);
        string[] names = ["body", "head", "jaw", "legL"];
        for (var i = 0; i < 300; i++)
        {
            var creature = new SceneObject("one of many");
            // A talking diary would add to its list and spoil the count.
            creature.Add<Diary>().IsSilent = true;
            creature.Add<Model>().Pose = new Pose(names) { IsSeen = i % 10 == 0 };
            var animator = (Animator)creature.Add(new Animator { Controller = controller });
            animator.SetFloat("MoveSpeed", i % 2);
        }
        Assert.Equal(0, Allocations.Of(() => _stage.Play(3)));
    }

    /// <summary>
    /// The events' receiver. Its method names must match the event names in the clips, so renaming
    /// one means changing the JSON as well.
    /// </summary>
    internal sealed class Diary : SceneComponent
    {
        private readonly List<string> _told = [];
        public Action? OnHit;
        public bool IsSilent;

        /// <summary>
        /// Empties the list too, so a check sees only what came since the one before.
        /// </summary>
        public string Take()
        {
            var told = string.Join(" ", _told);
            _told.Clear();
            return told;
        }

        private void Tell(string what)
        {
            if (!IsSilent)
                _told.Add(what);
        }

        public void Step() => Tell("Step");

        public void Turn() => Tell("Turn");

        public void Done() => Tell("Done");

        public void Hit()
        {
            // Noted before the action runs, so Hit is on record even if OnHit leaves the state or
            // switches the object off.
            Tell("Hit");
            OnHit?.Invoke();
        }
    }
}
