/*
 * Moves a timeline's clock on in each frame, shows its tracks at that moment and then fires the
 * cues that have come due. There are two ways to change the moment: OnAnimate advances _now, while
 * the Now setter jumps, which finds the next cue anew and forgets the keys already applied.
 * Playing, binding and ending build on these. Since listeners may call back into the player while
 * cues fire, _jumps tells the firing loop that its place is no longer valid.
 */
namespace Corvane.Engine;

/// <summary>
/// Plays a timeline. It always ends, and a jump does not fire what it jumps over. Places count from its object, so
/// that a whole scene can be put anywhere.
/// </summary>
public sealed class TimelinePlayer : SceneComponent
{
    private const float StateFade = 0.15f;

    private readonly Dictionary<string, SceneComponent> _bound = [];
    /// <summary>
    /// Serves twice: each complaint is logged once, and an object that was not found is not
    /// searched for again.
    /// </summary>
    private readonly HashSet<string> _missing = [];
    private Timeline? _timeline;
    /// <summary>
    /// Objects already found, by the index of their track.
    /// </summary>
    private SceneObject?[] _slots = [];
    /// <summary>
    /// The key last applied for each track, or -1 if it must be applied afresh.
    /// </summary>
    private int[] _keys = [];
    private Puppet? _puppet;
    private float _now;
    private int _nextCue;
    private int _jumps;

    [Set]
    public Timeline? Timeline
    {
        get => _timeline;
        set
        {
            if (_timeline == value)
                return;
            // The arrays must fit the new timeline before Now is set, because that may show it at
            // once. Play goes on with the new timeline if the old one was playing.
            _timeline = value;
            _slots = new SceneObject?[value?.Tracks.Length ?? 0];
            _keys = new int[_slots.Length];
            Now = 0;
        }
    }

    [Set]
    public bool PlaysAtOnce { get; set; }

    [Set]
    public bool IgnoresTimeScale { get; set; }

    /// <summary>Set, it shows that moment at once.</summary>
    public float Now
    {
        get => _now;
        set
        {
            _now = Math.Clamp(value, 0, _timeline?.Length ?? 0);
            _jumps++;
            _nextCue = 0;
            // A cue exactly at the new moment still fires: with cues at 0, 2 and 5, a jump to 2
            // passes over only the first. This is also how a cue at 0 is heard.
            while (_timeline is not null && _nextCue < _timeline.Cues.Length && _timeline.Cues[_nextCue].Time < _now)
                _nextCue++;
            Array.Fill(_keys, -1);
            if (IsRunning)
                Show(isJump: true);
        }
    }

    public bool IsPlaying { get; private set; }

    public event Action<string>? Signalled;

    /// <summary>With the name that the timeline gives.</summary>
    public event Action<string>? SoundWanted;

    /// <summary>The same of all timelines, for whoever plays the game's sounds.</summary>
    public static event Action<string>? AnySoundWanted;

    static TimelinePlayer() => Restart.Register(() => AnySoundWanted = null);

    /// <summary>Once for each play, however it ends.</summary>
    public event Action? Ended;

    /// <summary>What a named track moves. None: what the timeline itself names.</summary>
    public void Bind(string track, SceneComponent? target)
    {
        if (target is null)
            _bound.Remove(track);
        else
            _bound[track] = target;
        // The new target has not had the current key yet; forgetting the keys applies it in the
        // next frame played.
        Array.Fill(_keys, -1);
    }

    /// <summary>The object that a named track moves.</summary>
    public SceneObject? BoundTo(string track)
    {
        foreach (var one in _timeline?.Tracks ?? [])
            if (one.Name == track && TargetOf(one) is { } target)
                return target;
        return null;
    }

    /// <summary>Goes on from <see cref="Now"/>, or from the start if it was over.</summary>
    public void Play()
    {
        if (!IsActiveAndEnabled)
            return;
        IsPlaying = true;
        // Setting Now even to the same moment is meant: it shows the scene and sets up the cues.
        // Without a timeline the comparison is false, and OnAnimate then ends the play.
        Now = _now >= _timeline?.Length ? 0 : _now;
    }

    public void Stop()
    {
        // The flag falls before listeners hear of the end, so one of them may call Play again, and
        // a second Stop tells nobody.
        var wasPlaying = IsPlaying;
        IsPlaying = false;
        if (wasPlaying)
            Guard.TellAll(Ended);
    }

    protected override void OnEnable()
    {
        if (PlaysAtOnce)
            Play();
    }

    protected override void OnDisable() => Stop();

    protected override void OnAnimate()
    {
        if (!IsPlaying)
            return;
        if (_timeline is not { } timeline)
        {
            Stop();
            return;
        }
        // Sets the field, not Now, which would count as a jump. The cap lets the last frame show
        // the exact end and fire cues that stand there.
        _now = Math.Min(timeline.Length, _now + (IgnoresTimeScale ? Time.UnscaledDelta : Time.Delta));
        Show(isJump: false);

        var jumps = _jumps;
        // The index moves on before the cue fires; otherwise a jump made by a listener would have
        // its new index changed afterwards. After such a jump the remaining cues wait for the next
        // frame.
        while (IsHere() && _nextCue < timeline.Cues.Length && timeline.Cues[_nextCue].Time <= _now)
            Fire(timeline.Cues[_nextCue++]);
        if (IsHere() && _now >= timeline.Length)
            Stop();

        bool IsHere() => IsPlaying && jumps == _jumps; // whoever hears a cue may jump or stop
    }

    private void Fire(Cue cue)
    {
        switch (cue.Kind)
        {
            case CueKind.Signal:
                Guard.TellAll(Signalled, cue.Text);
                break;
            case CueKind.Sound:
                Guard.TellAll(SoundWanted, cue.Text);
                Guard.TellAll(AnySoundWanted, cue.Text);
                break;
            // Without a target nothing is called, and TargetOf has already reported an object it
            // could not find.
            case CueKind.Call when TargetOf(cue.Track!) is { } target && !ClipReceiver.Call(target, cue.Text):
                Miss($"{target.Name}.{cue.Text}");
                break;
        }
    }

    private void Show(bool isJump)
    {
        if (_timeline is not { } timeline)
            return;
        // Calls are left out, since their keys fire as cues.
        for (var i = 0; i < timeline.Tracks.Length; i++)
            if (timeline.Tracks[i].Use != TrackUse.Calls && TargetOf(timeline.Tracks[i], i) is { } target)
                Show(timeline.Tracks[i], target, ref _keys[i], isJump);
        if (timeline.Elements.Tracks.Length > 0)
            (_puppet ??= new Puppet(Object)).Show(timeline.Elements, _now, 1, default);
    }

    private void Show(TimelineTrack track, SceneObject target, ref int lastKey, bool isJump)
    {
        if (track.Stops.Length > 0)
        {
            Place(target, track.At(_now));
            return;
        }
        var key = track.KeyAt(_now);
        // Keys act only when they change, and before the first one the target stays as it is. If a
        // frame passes several keys, just the last is applied.
        if (key == lastKey || key < 0)
            return;
        // Noted before acting, so that a missing state is not tried again in every frame.
        lastKey = key;
        var (time, text) = track.Keys[key];
        if (track.Use == TrackUse.Active)
            target.SetActive(text == "true");
        else if (target.Get<Animator>() is not { } animator || !animator.HasState(text))
            Miss($"{target.Name}: the state {text}");
        else if (isJump)
        {
            // A jump shows the state without a fade, as far in as it would be by now: a key at 3.5
            // seen from 5 gives 1.5.
            animator.Play(text);
            animator.Apply(_now - time);
        }
        else
            animator.CrossFade(text, StateFade);
    }

    private void Place(SceneObject target, in Stop stop)
    {
        // The place comes first, because the direction to the looked-at point depends on it. A
        // Look wins over a Turn.
        target.Position = Object.ToWorld(stop.Position);
        if (stop.Look is { } point)
            target.LookAt(Object.ToWorld(point));
        else
            target.Rotation = Object.Rotation * Angles.ToRotation(stop.Turn);
        if (stop.FieldOfView > 0 && target.Get<Camera>() is { } camera)
            camera.FieldOfView = stop.FieldOfView;
        if (target.Get<Camera>() is null)
            target.LocalScale = stop.Scale;
    }

    /// <summary>
    /// IndexOf compares records by value but their arrays by reference, so two tracks with the same
    /// name and object are still told apart.
    /// </summary>
    private SceneObject? TargetOf(TimelineTrack track) => TargetOf(track, Array.IndexOf(_timeline!.Tracks, track));

    private SceneObject? TargetOf(TimelineTrack track, int place)
    {
        // What is bound comes first; once it is no longer alive, the track falls back to the
        // object it names.
        if (track.Name != "" && _bound.GetValueOrDefault(track.Name).Alive() is { } bound)
            return bound.Object;
        if (track.Slot == "" || _missing.Contains(track.Slot))
            return null;
        if (_slots[place].Alive() is { } known)
            return known;
        if (Puppet.Find(Object, track.Slot) is not { } found)
            Miss(track.Slot);
        else
            return _slots[place] = found;
        return null;
    }

    private void Miss(string what)
    {
        if (_missing.Add(what))
            Log.Error($"{this}: the timeline finds no {what}");
    }
}
