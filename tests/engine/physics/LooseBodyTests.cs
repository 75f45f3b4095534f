/*
 * Checks bodies that are thrown, fall, land and rest. The ground's top is at y 0, so a resting
 * drop of radius 0.3 has its centre at 0.3. Drop makes a body whose Landed event adds the collider
 * it landed on to _landings, or null if there was none; the tests count these entries after
 * letting time pass on the stage. Between Stop and the next Throw or Push the game may place the
 * object freely.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Physics.TriggerTests;

namespace Corvane.Engine.Tests.Physics;

public sealed class LooseBodyTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly Collider _ground;
    private readonly List<Collider?> _landings = [];

    public LooseBodyTests() => _ground = Wall("Ground", new(0, -5, 0), new(100, 10, 100));

    public void Dispose() => _stage.Dispose();

    private static Collider Wall(string layer, Vector3 position, Vector3 size) =>
        (Collider)Thing(layer, layer, position).Add(new Collider { Size = size });

    private LooseBody Drop(Vector3 position)
    {
        // The collider lets others find the drop, the body moves it; both get the same radius.
        var drop = Thing("meat", "AbsorbItem", position);
        drop.Add(new Collider { Shape = Shape.Sphere, Radius = 0.3f });
        var body = (LooseBody)drop.Add(new LooseBody { Radius = 0.3f });
        body.Landed += (_, on) => _landings.Add(on);
        return body;
    }

    [Fact]
    public void A_drop_flies_lands_once_rests_and_is_still_found_by_triggers()
    {
        var body = Drop(new(0, 1, 0));
        body.Throw(new(2, 5, 0));
        _stage.Play(0.5);
        // Without gravity it would be at 1 + 5 * 0.5 = 3.5.
        Assert.InRange(body.Object.Position.Y, 2, 2.5f);
        Assert.Empty(_landings);
        _stage.Play(6);
        Assert.Same(_ground, Assert.Single(_landings));
        Assert.True(body is { HasLanded: true, IsAsleep: true });
        Assert.Equal(0.3f, body.Object.Position.Y, 0.05f);

        // The trigger is made only after the drop has fallen asleep, and has to notice it
        // nevertheless.
        var net = Thing("net", "Sensor", body.Object.Position);
        var ear = net.Add<Ear>();
        net.Add(new Trigger { Watches = LayerMask.Of("AbsorbItem") });
        _stage.Play(0.05);
        Assert.StartsWith("enter meat, stay meat", ear.Take());
    }

    /// <summary>Its body is put to sleep in the steps after its last flight.</summary>
    [Fact]
    public void A_drop_thrown_again_does_not_hang_in_the_air()
    {
        Drop(new(9, 1, 0)).Throw(default); // while there is another, time goes on for all
        var body = Drop(new(0, 1, 0));
        // Tries a gap of 0 to 5 frames between stopping and throwing, as the body may fall asleep
        // in any of them.
        for (var frames = 0; frames < 6; frames++)
        {
            body.Stop();
            for (var i = 0; i < frames; i++)
                _stage.Frame(0.02f);
            body.Object.Position = new(0, 1, 0);
            body.Throw(new(0, 5, 0));
            _stage.Play(2);
            Assert.True(body.HasLanded, $"thrown {frames} frames after its last flight, it hangs at {body.Object.Position}");
        }
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(false, false)]
    public void A_closed_fence_stops_drops(bool isClosed, bool isStopped)
    {
        // The fence is 40 high and wide, so the drop cannot get past it; its near side is at x
        // 2.75. Open means that its collider is disabled.
        Wall("LockZone", new(3, 1, 0), new(0.5f, 40, 40)).Enabled = isClosed;
        var body = Drop(new(0, 1, 0));
        body.Throw(new(6, 2, 0));
        _stage.Play(3);
        Assert.Equal(isStopped, body.Object.Position.X < 3);
    }

    [Theory]
    [InlineData(60, 0.3f)]
    [InlineData(100, 1)]
    public void Nothing_is_too_fast_for_the_ground(float speed, float thickness)
    {
        // The thick ground has its top at the same height and would catch whatever slips through
        // the thin one.
        _ground.Enabled = false;
        // In a fiftieth of a second a speed of 60 covers 1.2, four times the thickness of 0.3, so
        // checking only the end of a step could miss the slab.
        Wall("Ground", new(0, -thickness / 2, 0), new(100, thickness, 100));
        var body = Drop(new(0, 20, 0));
        body.Throw(new(0, -speed, 0));
        _stage.Play(6);
        Assert.Equal(0.3f, body.Object.Position.Y, 0.1f);
    }

    [Fact]
    public void What_falls_off_the_world_has_landed_too()
    {
        // The ground ends at x 50, so there is nothing below to land on.
        Drop(new(900, 0, 0)).Throw(default);
        _stage.Play(5.2);
        Assert.Null(Assert.Single(_landings));
    }

    [Fact]
    public void A_stopped_drop_is_the_games_again_and_can_be_thrown_anew()
    {
        var body = Drop(new(0, 3, 0));
        body.Push(new(0, 1, 0), new(1, 0, 0));
        _stage.Play(0.2);
        Assert.NotEqual(Quaternion.Identity, body.Object.Rotation);
        body.Stop();
        body.Object.Position = new(0, 8, 0);
        _stage.Play(1);
        // A stopped body neither falls nor returns to where it was in flight.
        Assert.Equal(new(0, 8, 0), body.Object.Position);
        body.Object.SetActive(false);
        body.Object.SetActive(true);
        body.Throw(default);
        _stage.Play(3);
        // The push was stopped in the air and counts as no landing; only the throw does.
        Assert.Single(_landings);
        body.Object.Position = new(0, 8, 0);
        body.Throw(new(0, 5, 0));
        _stage.Play(0.5);
        // A new throw takes back the landing, even without a call to Stop before it.
        Assert.False(body.HasLanded);
        Assert.InRange(body.Object.Position.Y, 8.5f, 10);
    }

    [Fact]
    public void A_fight_throws_for_nothing()
    {
        var body = Drop(new(0, 3, 0));
        Assert.Equal(
            0,
            Allocations.Of(() =>
            {
                for (var i = 0; i < 5; i++)
                {
                    body.Object.Position = new(0, 1, 0);
                    body.Throw(new(1, 2, 0));
                    _stage.Play(2);
                    body.Stop();
                }
            })
        );
    }

    [Fact]
    public void A_heap_that_lands_on_itself_lands_as_a_whole()
    {
        // The drops start 0.2 apart, less than their width of 0.6, so they overlap from the
        // beginning.
        for (var i = 0; i < 40; i++)
            Drop(new(i % 2 * 0.1f, 1 + i * 0.2f, 0)).Throw(new(0, -1, 0));
        _stage.Play(4.5);
        Assert.Equal(40, _landings.Count);
        // Those on top must name the ground too, not the drop beneath them.
        Assert.All(_landings, on => Assert.Same(_ground, on));
    }

    [Fact]
    public void Whoever_hears_of_a_landing_may_do_anything()
    {
        var first = Drop(new(0, 0.5f, 0));
        var second = Drop(new(9, 0.5f, 0));
        // Added after the handler from Drop, so the landing is counted before anything is
        // destroyed.
        first.Landed += (_, _) =>
        {
            second.Object.Destroy();
            first.Object.SetActive(false);
            Drop(new(0, 1, 5)).Throw(default);
        };
        first.Throw(default);
        second.Throw(default);
        _stage.Play(2);
        Complaints.None(_stage.Errors);
        // The first and the new drop land for certain. The second started at the same height, so
        // its landing may or may not be reported before it is destroyed.
        Assert.InRange(_landings.Count, 2, 3);
    }
}
