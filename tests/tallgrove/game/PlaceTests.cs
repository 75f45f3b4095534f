/*
 * Tests things in the world that begin and end again: a place that notices who is inside, the dust
 * behind a runner and the weather of a zone. Each test switches something off and on while traces
 * of the first time may remain, then lets _stage play. What counts is the state afterwards, so a
 * restart that got lost shows up.
 */
namespace Tallgrove.Tests.Game;

public sealed class PlaceTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void WhoeverStandsInAPlaceThatIsSwitchedOffHasLeftIt()
    {
        var place = Templates.Copy(Assets.Load<SceneObject>("Chapters/Lava")!);
        var visitor = new SceneObject("Visitor", layer: Layers.Find("Player"));
        visitor.Add(new Collider { Shape = Shape.Sphere });
        var receiver = place.Get<TriggerReceiver>()!;
        var story = "";
        receiver.OnReceiveTriggerEnter += _ => story += "in ";
        receiver.OnReceiveTriggerExit += _ => story += "out ";
        // The visitor doesn't move in this loop, so switching the place has to cause the events by
        // itself. The exact story below also rules out doubled ones.
        foreach (var isOn in (bool[])[true, false, true])
        {
            place.SetActive(isOn);
            _stage.Play(0.2);
            Assert.Equal(isOn, receiver.IsIn);
        }
        visitor.Position = new(50, 0, 0);
        _stage.Play(0.2);
        Assert.Equal("in out in out ", story);
    }

    /// <summary>Also after a short stop, while the last puffs still hang in the air.</summary>
    [Fact]
    public void DustFollowsWhoeverRunsOn()
    {
        var runner = Assets
            .Load<SceneObject>("Player/PlayableCharacter")!
            .GetInChildren<ParticleController>(includeInactive: true)!
            .Object.Copy()
            .Get<ParticleController>()!;
        runner.Init();
        runner.Play(EParticleType.Move);
        _stage.Play(1);
        runner.Stop(EParticleType.Move);
        // Short enough that old puffs are still there when Play comes again.
        _stage.Play(0.2);
        runner.Play(EParticleType.Move);
        // Long enough for the old puffs to end: if they alone kept it playing, it would have
        // stopped by now.
        _stage.Play(3);
        Assert.True(runner.Object.Child("Move")!.Get<Particles>()!.IsPlaying);
    }

    /// <summary>Over the border and back, while the last flakes still fall.</summary>
    [Fact]
    public void ItSnowsAgainForWhoeverComesBack()
    {
        var view = new ZoneBackgroundParticleView();
        view.Init();
        var (snow, leaves) = (Add(14, "Effects/Air_Snow"), Add(15, "Effects/Air_Leaves"));
        foreach (var zone in (int[])[14, 15, 14])
        {
            view.StopCurrPlaying();
            view.Play(zone);
            _stage.Play(1);
        }
        // Lets leftover flakes and leaves run out, so that what still plays was started by the
        // last Play(14).
        _stage.Play(20);
        Assert.Equal((true, false), (snow.IsPlaying, leaves.IsPlaying));

        Particles Add(int zone, string effect)
        {
            // With PlaysAtOnce off, an effect runs only when the view starts it.
            var air = new Particles { Effect = effect, PlaysAtOnce = false };
            new SceneObject("Air").Add(air);
            view.Add(zone, air);
            return air;
        }
    }
}
