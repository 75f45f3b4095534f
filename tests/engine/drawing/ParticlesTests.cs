/*
 * Plays a one-spray effect on a stage and checks when it ends and how often it says so. The helper
 * Play writes the effect with a length of .5, adds Particles that use it and counts Stopped in
 * _stopped. The tests then let stage time pass and compare IsPlaying and that count shortly before
 * and after the expected end.
 */
namespace Corvane.Engine.Tests;

public sealed class ParticlesTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly Content _content = new();
    private int _stopped;

    public void Dispose()
    {
        _stage.Dispose();
        _content.Dispose();
    }

    private Particles Play(string spray, bool loops = false)
    {
        _content.Write("Spray.effect.xml", $"""<Effect length=".5" loops="{(loops ? "true" : "false")}"><Spray {spray} /></Effect>""");
        var particles = (Particles)new SceneObject("effect").Add(new Particles { Effect = "Spray" });
        particles.Stopped += () => _stopped++;
        return particles;
    }

    /// <summary>
    /// The end is the later of two moments, the effect's length and the death of the last particle:
    /// .5 although the lives end by .3, then 0 + 2 = 2, then about .5 + 1 = 1.5.
    /// </summary>
    [Theory]
    [InlineData("""count="5" life=".2 .3" """, .45, .6)] // no longer than it sprays
    [InlineData("""count="5" life="2 2" """, 1.9, 2.2)] // until the last one has gone
    [InlineData("""rate="20" life="1 1" """, 1.3, 1.6)]
    public void It_tells_once_when_the_last_one_has_gone(string spray, double still, double over)
    {
        var particles = Play(spray);
        _stage.Play(still);
        Assert.True(particles.IsPlaying && _stopped == 0);
        _stage.Play(over - still);
        Assert.True(!particles.IsPlaying && _stopped == 1);
        particles.StopAndClear();
        Assert.Equal(1, _stopped);

        particles.Play();
        _stage.Play(over);
        Assert.Equal(2, _stopped);
    }

    [Fact]
    public void An_endless_one_ends_when_it_is_told_and_costs_no_memory()
    {
        var particles = Play("""rate="60" count="10" life="1 1" speed="1 2" spread="0 90" """, loops: true);
        _stage.Play(3);
        // Memory is measured after 3 seconds of play, when the spray, with lives of 1, has long
        // been in full swing.
        Assert.Equal(0, Allocations.Of(() => _stage.Play(1)));

        particles.Stop();
        _stage.Play(.5);
        Assert.True(particles.IsPlaying);
        // Stop lets the living ones finish: those born just before it last 1 second, so it still
        // plays at .5 and is over at 1.1.
        _stage.Play(.6);
        Assert.Equal((false, 1), (particles.IsPlaying, _stopped));
    }

    [Theory]
    [InlineData("")]
    [InlineData("Missing")]
    public void One_that_loses_its_effect_ends(string effect)
    {
        var particles = Play("""rate="20" life="1 1" """, loops: true);
        _stage.Play(.2);
        particles.Effect = effect;
        _stage.Play(.2);
        // It does not wait for the particles alive, which would last up to 1 second.
        Assert.Equal((false, 1), (particles.IsPlaying, _stopped));
        Complaints.None(_stage.Errors);
    }
}
