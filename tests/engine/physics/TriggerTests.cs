/*
 * Checks when triggers tell of enters, stays and exits, and to whom. The constructor builds a pad
 * whose trigger reaches 2 to each side and watches the Player layer, and a player 10 away, each
 * with an Ear that writes down what it hears. A test moves or switches something, then Step runs a
 * frame and returns the news as text such as "enter player". Taking the news also empties the
 * ears, so the next Step tells only what is new.
 */
using System.Numerics;

namespace Corvane.Engine.Tests.Physics;

public sealed class TriggerTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly SceneObject _pad;
    private readonly SceneObject _player;
    private readonly Collider _area;
    private readonly Collider _body;
    private readonly Ear _padEar;
    private readonly Ear _playerEar;

    /// <summary>
    /// The field initialiser has made the stage before this body creates objects. The player starts
    /// outside the pad's area, so the first step of a test is silent unless the test moves it.
    /// </summary>
    public TriggerTests()
    {
        _pad = Thing("pad", "PurchasePlace", default);
        _padEar = _pad.Add<Ear>();
        _area = (Collider)_pad.Add(new Trigger { Size = new(4), Watches = LayerMask.Of("Player") });
        _player = Thing("player", "Player", new(10, 0, 0));
        _playerEar = _player.Add<Ear>();
        _body = (Collider)_player.Add(new Collider { Shape = Shape.Capsule, Radius = 0.5f });
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Shared with QueryTests. The layer is looked up by its name, and the position is set before a
    /// caller adds any component.
    /// </summary>
    internal static SceneObject Thing(string name, string layer, Vector3 position) =>
        new(name, layer: Layers.Find(layer)) { Position = position };

    /// <summary>What both sides hear in one physics step; they must hear the same.</summary>
    private string Step()
    {
        // Slightly more than one fixed step, so that rounding cannot leave the frame just short of
        // it.
        Loop.Frame(Time.FixedDelta + 0.0001f);
        var (atPad, atPlayer) = (_padEar.Take(), _playerEar.Take());
        // The two stories mirror each other: "enter player" at the pad is "enter pad" at the
        // player. Once one side is inactive it may hear nothing, so they are compared only while
        // both are active.
        if (_player.ActiveInHierarchy && _pad.ActiveInHierarchy)
            Assert.Equal(atPad.Replace("player", "pad"), atPlayer);
        // The pad's story goes first; the player's is used when the pad heard nothing, as after
        // the pad itself is switched off.
        return atPad == "" ? atPlayer : atPad;
    }

    [Fact]
    public void Enters_stays_at_every_step_and_leaves()
    {
        Assert.Equal("", Step());
        _player.Position = new(1, 0, 0);
        Assert.Equal("enter player", Step());
        Assert.Equal("stay player", Step());
        Assert.Equal("stay player", Step());
        // Even a jump far away in a single step must give an exit, and only one.
        _player.Position = new(500, 0, 0);
        Assert.Equal("exit player", Step());
        Assert.Equal("", Step());
    }

    /// <summary>
    /// What is switched off, and what Step then returns. "exit pad" stands where the pad itself
    /// goes, because then only the player is left to hear it.
    /// </summary>
    public static TheoryData<string, string> Switches =>
        new()
        {
            { "body", "exit player" },
            { "player", "exit player" },
            { "area", "exit player" },
            { "pad", "exit pad" },
            { "destroy player", "exit player" },
            { "destroy pad", "exit pad" },
            { "remove area", "exit player" },
            { "destroy player, then area", "exit player" },
        };

    [Theory, MemberData(nameof(Switches))]
    public void Going_off_inside_is_an_exit_and_coming_back_an_enter(string what, string exit)
    {
        _player.Position = new(1, 0, 0);
        Step();
        Switch(false);
        Assert.Equal(exit, Step());
        Assert.Equal("", Step());
        // The names with a blank are the cases that destroy something, and those cannot be
        // switched on again.
        if (what.Contains(' '))
            return;
        Switch(true);
        Assert.Equal("enter player", Step());
        // Off and on again between two steps must not go unnoticed: both pieces of news come in
        // one step, the exit first.
        Switch(false);
        Switch(true);
        Assert.Equal("exit player, enter player", Step());

        void Switch(bool isOn)
        {
            switch (what)
            {
                case "body":
                    _body.Enabled = isOn;
                    break;
                case "player":
                    _player.SetActive(isOn);
                    break;
                case "area":
                    _area.Enabled = isOn;
                    break;
                case "pad":
                    _pad.SetActive(isOn);
                    break;
                case "destroy player":
                    _player.Destroy();
                    break;
                case "destroy pad":
                    _pad.Destroy();
                    break;
                case "remove area":
                    _area.Destroy();
                    break;
                // Both sides of the meeting vanish before the next step, yet the pad, which is
                // still active, must hear the exit.
                case "destroy player, then area":
                    _player.Destroy();
                    _area.Enabled = false;
                    break;
            }
        }
    }

    [Fact]
    public void Nobody_hears_of_a_meeting_that_ended_before_it_was_told()
    {
        // Hearing of the enter, the pad switches the player off at once. The second pad lies in
        // the same place and would be told of the same arrival, but by then the meeting is over,
        // so its ear must stay empty.
        _padEar.OnEnter = _ => _player.SetActive(false);
        var second = Thing("second", "PurchasePlace", default);
        var ear = second.Add<Ear>();
        second.Add(new Trigger { Size = new(4), Watches = LayerMask.Of("Player") });
        _player.Position = default;
        Loop.Frame(0.021f);
        Loop.Frame(0.021f);
        Assert.Equal("enter player, exit player", _padEar.Take());
        Assert.Equal("", ear.Take());
    }

    [Fact]
    public void A_failing_listener_silences_nobody()
    {
        // The ear notes the news before it calls OnEnter and throws. The player must still be
        // told, and the exception must end up in the stage's errors together with the name of the
        // callback.
        _padEar.OnEnter = _ => throw new InvalidOperationException("no");
        _player.Position = default;
        Loop.Frame(0.021f);
        Assert.Equal("enter pad", _playerEar.Take());
        Assert.Contains("OnTriggerEnter", Assert.Single(_stage.Errors));
    }

    [Fact]
    public void Watches_only_its_layers_and_notices_a_new_one()
    {
        _player.Position = default;
        _player.Layer = Layers.Find("Enemy");
        Assert.Equal("", Step());
        // Nothing moves here: the change of layer alone must bring about the enter.
        _player.Layer = Layers.Find("Player");
        Assert.Equal("enter player", Step());
    }

    [Fact]
    public void Two_triggers_that_watch_each_other_meet_once()
    {
        // Without the body, only the two triggers can meet. Both watch the other's layer, so the
        // pair could be found twice, but one enter is expected.
        _body.Enabled = false;
        _player.Add(new Trigger { Watches = LayerMask.Of("PurchasePlace") });
        _player.Position = default;
        Assert.Equal("enter player", Step());
    }

    [Fact]
    public void A_trigger_grows_and_turns_with_its_object()
    {
        _player.Position = new(0, 0, 5);
        Assert.Equal("", Step());
        // The area reaches 2 along z and the player's capsule begins at 4.5. Scaled by 3 the area
        // reaches 6 and touches it; turned by 90 degrees the long side lies along x, and z is back
        // to 2.
        _pad.LocalScale = new(1, 1, 3);
        Assert.Equal("enter player", Step());
        _pad.Turn = new(0, 90, 0);
        Assert.Equal("exit player", Step());
    }

    [Fact]
    public void A_calm_field_allocates_nothing_and_hidden_things_cost_nothing()
    {
        for (var i = 0; i < 300; i++)
        {
            // Rows of 20, 3 apart: creature 47 stands at x = 7 * 3 = 21 and z = 2 * 3 = 6.
            var creature = Thing("creature", "Enemy", new(i % 20 * 3, 0, i / 20 * 3));
            creature.Add(new Collider { Shape = Shape.Capsule });
            creature.Add(
                new Trigger
                {
                    Shape = Shape.Sphere,
                    Radius = 8,
                    Watches = LayerMask.Of("Player"),
                }
            );
        }
        // ToList creates the objects once; the loop below then gives them colliders and hides them
        // before anything is measured.
        var pool = Enumerable.Range(0, 2100).Select(_ => Thing("pooled", "AbsorbItem", default)).ToList();
        foreach (var pooled in pool)
        {
            pooled.Add<Collider>();
            pooled.SetActive(false);
        }
        Assert.Equal(0, Allocations.Of(Walk));

        void Walk()
        {
            for (var i = 0; i < 150; i++)
            {
                // The player wanders through the triggers' spheres, so enters, stays and exits
                // occur while allocations are counted.
                _player.Position = new(i % 50, 0, i % 30);
                Loop.Frame(0.02f);
                // Forget and not Take, because Take builds strings and would itself be counted.
                _padEar.Forget();
                _playerEar.Forget();
            }
        }
    }

    internal sealed class Ear : SceneComponent
    {
        /// <summary>
        /// Room for 1000 entries is reserved at once, so that the list need not grow while a test
        /// counts allocations.
        /// </summary>
        private readonly List<(string What, string Who)> _heard = new(1000);
        public Action<Collider>? OnEnter;

        public void Forget() => _heard.Clear();

        public string Take()
        {
            var heard = string.Join(", ", _heard.Select(news => $"{news.What} {news.Who}"));
            _heard.Clear();
            return heard;
        }

        protected override void OnTriggerEnter(Collider own, Collider other)
        {
            // Written down before the listener is called, so the news is kept even if the listener
            // throws.
            _heard.Add(("enter", other.Name));
            OnEnter?.Invoke(other);
        }

        protected override void OnTriggerStay(Collider own, Collider other) => _heard.Add(("stay", other.Name));

        protected override void OnTriggerExit(Collider own, Collider other) => _heard.Add(("exit", other.Name));
    }
}
