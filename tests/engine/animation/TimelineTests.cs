/*
 * Plays one cutscene that uses each kind of track and checks places, events and their order. The
 * constructor builds the scene and routes method calls, signals, sounds and the end into the
 * single list _news, so their order across tracks can be compared. Take empties that list, which
 * means each assert sees only what happened since the last one. The tests move time either by
 * playing the stage or by setting Now, which puts things in place without a frame.
 */
using System.Numerics;

namespace Corvane.Engine.Tests.Animation;

public sealed class TimelineTests : IDisposable
{
    /// <summary>
    /// A target with # is looked up by name in the scene, while one without it waits for Bind,
    /// which goes by the track's "name". Places are relative to the object that holds the player.
    /// </summary>
    private const string Opening = """
        {
          "length": 6,
          "tracks": [
            { "camera": "#Camera", "keys": ["0: pos 20 14 -20 look 0 1 0 fov 40", "4: pos 6 8 -8 look 0 1 0 fov 36 ease inout"] },
            { "name": "PlayerAnimator", "animator": "bound at run time", "keys": ["0: Idle", "3.2: Attack"] },
            { "name": "PlayerTransform", "move": "#Slot", "keys": ["0: -4 0 0", "3: 0 0 0 ease out"] },
            { "active": "#Title", "keys": ["1.5: true", "4.5: false"] },
            { "signals": ["5.2: SkipPoint", "5.9: FinishPoint"] },
            { "calls": "#Cutscene", "keys": ["0: FadeIn", "5.5: FadeOut"] },
            { "sounds": ["0.4: positive_jingle_027"] },
            { "keys": { "Title.scale": "1.5: 0, 2: 1" } }
          ]
        }
        """;

    private readonly Stage _stage = new();
    /// <summary>
    /// The offset of 100 shows whether track places are taken relative to the scene: -4 has to come
    /// out as 96.
    /// </summary>
    private readonly SceneObject _scene = new("Cutscene") { LocalPosition = new(100, 0, 0) };
    private readonly SceneObject _camera;
    private readonly SceneObject _slot;
    private readonly SceneObject _title;
    private readonly TimelinePlayer _player;
    private readonly List<string> _news = [];

    public TimelineTests()
    {
        _camera = new SceneObject("Camera", _scene);
        _camera.Add<Camera>();
        _slot = new SceneObject("Slot", _scene);
        _title = new SceneObject("Title", _scene);
        _title.SetActive(false);
        // Fader writes into the shared list, so its calls line up with signals and sounds in the
        // order they happen.
        _scene.Add<Fader>().News = _news;
        _player = (TimelinePlayer)_scene.Add(new TimelinePlayer { Timeline = Timeline.Parse(Opening) });
        _player.Signalled += _news.Add;
        _player.SoundWanted += _news.Add;
        _player.Ended += () => _news.Add("end");
    }

    public void Dispose() => _stage.Dispose();

    private string Take()
    {
        var news = string.Join(" ", _news);
        _news.Clear();
        return news;
    }

    [Fact]
    public void Everything_happens_at_its_time_and_place()
    {
        _player.Play();
        // Play itself puts the camera at its first key, before any frame: 100 + 20 = 120.
        Assert.Equal(new(120, 14, -20), _camera.Position);
        _stage.Play(1);
        Assert.Equal("FadeIn positive_jingle_027", Take());
        Assert.False(_title.ActiveSelf);
        // Ease out is quadratic: after 1 of 3 seconds (2/3)² = 4/9 of the way is left, so the slot
        // stands at 100 - 4 * 4/9 = 98.22.
        Assert.Equal(100 - 4 * 4 / 9f, _slot.Position.X, 0.05f);
        _stage.Play(2);
        Assert.True(_title.ActiveSelf && _title.LocalScale == Vector3.One);
        _stage.Play(4);
        // FadeOut at 5.5 comes from another track than the signals at 5.2 and 5.9, yet falls
        // between them: events go by time, not by track.
        Assert.Equal("SkipPoint FadeOut FinishPoint end", Take());
        Assert.Equal((new(106, 8, -8), 36f), (_camera.Position, _camera.Get<Camera>()!.FieldOfView));
        // The look point 0 1 0 is relative to the scene too, hence 100 1 0 in the world.
        Assert.True(Vector3.Dot(_camera.Forward, Vector3.Normalize(new Vector3(100, 1, 0) - _camera.Position)) > 0.9999f);
        Assert.False(_player.IsPlaying || _title.ActiveSelf);
        _stage.Play(1);
        Assert.Equal("", Take());
        // The animator track was never bound, and that counts as no error.
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void A_jump_fires_nothing_that_it_jumps_over()
    {
        _player.Play();
        _stage.Play(0.1);
        // Drops the FadeIn from time 0, so that only events after the jump are compared.
        Take();
        // The jump passes the sound at 0.4, which must stay silent, and lands exactly on
        // SkipPoint, which must still fire.
        _player.Now = _player.Timeline!.Signals.Single(signal => signal.Name == "SkipPoint").Time;
        Assert.Equal(100, _slot.Position.X);
        _stage.Play(1);
        Assert.Equal("SkipPoint FadeOut FinishPoint end", Take());
    }

    [Theory]
    [InlineData("stop")]
    [InlineData("off")]
    [InlineData("empty")]
    public void It_ends_once_however_it_ends(string how)
    {
        // Even with nothing to play, Play must raise Ended, or whoever waits for it would wait
        // forever.
        if (how == "empty")
            _player.Timeline = null;
        _player.Play();
        if (how == "stop")
            _player.Stop();
        if (how == "off")
            _scene.SetActive(false);
        // Seven seconds outlast the timeline's six, so one that secretly ran on would add its
        // events or a second end.
        _stage.Play(7);
        Assert.Equal("end", Take());
    }

    [Fact]
    public void Code_binds_who_plays_and_unbound_tracks_move_their_slot()
    {
        var actor = new SceneObject("actor");
        var animator = (Animator)
            actor.Add(
                new Animator
                {
                    Controller = AnimationController.Parse(
                        """
                        { "default": "Idle", "states": { "Idle": { "clip": "a" }, "Attack": { "clip": "a" } }, "clips": { "a": { "length": 1, "loop": true } } }
                        """
                    ),
                }
            );
        Assert.Same(_slot, _player.BoundTo("PlayerTransform"));
        Assert.Null(_player.BoundTo("PlayerAnimator"));
        _player.Bind("PlayerAnimator", animator);
        _player.Bind("PlayerTransform", animator);
        // Binding a component binds the object it sits on.
        Assert.Same(actor, _player.BoundTo("PlayerTransform"));
        _player.Play();
        _stage.Play(3.3);
        Assert.True(animator.Current.Is("Attack"));
        Assert.Equal(100, actor.Position.X);
        _player.Now = 1;
        // Going back to 1 leaves Attack and starts Idle as if it had run since 0: one second of a
        // one second clip is Progress 1, not wrapped to 0 although it loops.
        Assert.True(animator.Current is { Progress: 1 } current && current.Is("Idle"));
        // Binding null gives the track back to #Slot, which then stands at 100 - 4 = 96.
        _player.Bind("PlayerTransform", null);
        _player.Now = 0;
        Assert.Equal(96, _slot.Position.X);
    }

    [Fact]
    public void What_it_cannot_find_is_named_once_and_the_rest_goes_on()
    {
        _slot.Destroy();
        _player.Play();
        _stage.Play(7);
        Assert.EndsWith("end", Take());
        // The track looks for its slot over the whole run but complains once.
        Assert.Contains("Slot", Assert.Single(_stage.Errors));
    }

    [Theory]
    [InlineData("""{ "camera": "#C", "keys": ["0: pos 1 2"] }""", "lacks a number")]
    [InlineData("""{ "camera": "bound", "keys": ["0: 1 2 3"] }""", "#Camera")]
    [InlineData("""{ "active": "#C", "keys": ["0: maybe"] }""", "true or false")]
    [InlineData("""{ "signals": ["9: Late"] }""", "outside")]
    [InlineData("""{ "signals": ["1: B", "0: A"] }""", "after a later one")]
    [InlineData("""{ "dance": "#C" }""", "one of camera")]
    public void Mistakes_name_their_line(string track, string message)
    {
        var error = Assert.Throws<FormatException>(() =>
            Timeline.Parse(
                $$"""
                { "length": 6, "tracks": [
                {{track}} ] }
                """
            )
        );
        Assert.Contains(message, error.Message);
        // The track is put on the second line of the text, so the position in the message must say
        // 2.
        Assert.StartsWith("text:2: ", error.Message);
    }

    private sealed class Fader : SceneComponent
    {
        public List<string> News = [];

        /// <summary>
        /// The timeline finds this method by the name written in its "calls" track.
        /// </summary>
        public void FadeIn() => News.Add("FadeIn");

        public void FadeOut() => News.Add("FadeOut");
    }
}
