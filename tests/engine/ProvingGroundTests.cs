/*
 * Plays the proving ground scene on a Stage and watches it from outside. One test waits until the
 * hero has gathered meat; the other steers him with a simulated drag and measures his speed. The
 * constructor opens the scene and plays one frame before a test looks for objects. The stage is
 * disposed before the base fixture.
 */
using System.Numerics;
using Tallgrove.Proving;

namespace Corvane.Engine.Tests;

/// <summary>The whole engine at work, without a window.</summary>
public sealed class ProvingGroundTests : GameContentFixture
{
    private readonly Stage _stage = new();

    public ProvingGroundTests()
    {
        ProvingGround.Open();
        _stage.Frame();
    }

    public override void Dispose()
    {
        _stage.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Creatures_are_bitten_and_leave_meat()
    {
        var hero = SceneObject.Find<Hero>()!;
        Assert.True(_stage.PlayUntil(() => hero.Meat >= 3));
        Assert.Equal(100, SceneObject.FindAll<Beast>().Count);
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void A_drag_steers_the_hero_with_eased_start_and_stop()
    {
        _stage.Play(.5);
        var hero = SceneObject.Find<Hero>()!.Object;
        var start = hero.Position;
        // Gives the mean speed over the time played, measured in a straight line from start to
        // end.
        float Walk(double seconds)
        {
            var before = hero.Position;
            _stage.Play(seconds);
            return Vector3.Distance(before, hero.Position) / (float)seconds;
        }

        _stage.Hand.Move(new Vector2(360, 400));
        _stage.Hand.Press();
        _stage.Frame();
        _stage.Hand.Move(new Vector2(360, 300)); // towards the player
        // In the first twentieth of a second he is still speeding up, so the mean stays under 4;
        // half a second later it is between 7.5 and 9.5.
        Assert.InRange(Walk(.05), .1f, 4);
        Walk(.5);
        Assert.InRange(Walk(.3), 7.5f, 9.5f);
        // The drag went from 400 down to 300, so he must now stand lower on the screen than at the
        // start.
        Assert.True(Camera.Main!.ToScreen(start).Y > Camera.Main.ToScreen(hero.Position).Y);

        _stage.Hand.Release();
        // Letting go does not stop him at once: he still glides here and stands still a second
        // later.
        Assert.InRange(Walk(.05), 3, 9);
        Walk(1);
        Assert.Equal(0, Walk(.3), .05f);
    }
}
