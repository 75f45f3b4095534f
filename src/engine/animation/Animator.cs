namespace Corvane.Engine;

/// <summary>
/// Plays the states of a controller on the model or the elements of its object. Switched off it holds its pose; an
/// object that comes on again begins in the default state.
/// </summary>
public sealed class Animator : SceneComponent
{
    private const int MostStatesAtOnce = 8; // a ring of transitions that all hold would never end
    private const float UndertoneFade = 0.15f;

    private static readonly List<Animator> s_newcomers = Restart.Emptied(new List<Animator>());

    private AnimationController? _given;
    private AnimationController? _controller;
    private Puppet? _puppet;
    private string? _modelsController;
    private float[] _parameters = [];
    private ControllerState? _state;
    private ClipRun _run;
    private float _fade;
    private float _fadeLength;
    private float _undertoneTime;
    private float _undertoneShare;
    private int _entries;
    private bool _hasNews;
    private bool _isStill;
    private bool _isHeld; // somebody asked for this state, though its parameter does not

    /// <summary>None: the one that the file of the object's model names.</summary>
    [Set]
    public AnimationController? Controller
    {
        get => _given ?? _controller;
        set
        {
            if (_given == value)
                return;
            _given = _controller = value;
            _state = null;
        }
    }

    [Set]
    public float Speed { get; set; } = 1;

    [Set]
    public bool IgnoresTimeScale { get; set; }

    /// <summary>A stable number for a name of a parameter, state or tag; 0 only for "".</summary>
    public static int Hash(string name)
    {
        if (name == "")
            return 0;
        var hash = 2166136261;
        foreach (var letter in name)
            hash = (hash ^ letter) * 16777619;
        return hash == 0 ? 1 : (int)hash;
    }

    public void SetBool(int parameter, bool value) => Set(parameter, value ? 1 : 0);

    public void SetInt(int parameter, int value) => Set(parameter, value);

    public void SetFloat(int parameter, float value) => Set(parameter, value);

    /// <summary>Stays set until a transition takes it.</summary>
    public void SetTrigger(int parameter) => Set(parameter, 1);

    public void ResetTrigger(int parameter) => Set(parameter, 0);

    public bool GetBool(int parameter) => GetFloat(parameter) != 0;

    public float GetFloat(int parameter) => IsReady && _controller!.FindParameter(parameter) is >= 0 and var place ? _parameters[place] : 0;

    public void SetBool(string parameter, bool value) => SetBool(Hash(parameter), value);

    public void SetInt(string parameter, int value) => SetInt(Hash(parameter), value);

    public void SetFloat(string parameter, float value) => SetFloat(Hash(parameter), value);

    public void SetTrigger(string parameter) => SetTrigger(Hash(parameter));

    public void ResetTrigger(string parameter) => ResetTrigger(Hash(parameter));

    private void Set(int parameter, float value)
    {
        if (!IsReady || _controller!.FindParameter(parameter) is not (>= 0 and var place) || _parameters[place] == value)
            return;
        _parameters[place] = value;
        _hasNews = true;
    }

    public void Play(int state, float progress = 0) => Go(state, progress, 0, "");

    public void Play(string state, float progress = 0) => Go(Hash(state), progress, 0, state);

    /// <summary>The target counts as current at once.</summary>
    public void CrossFade(int state, float seconds) => Go(state, 0, seconds, "");

    public void CrossFade(string state, float seconds) => Go(Hash(state), 0, seconds, state);

    private void Go(int hash, float progress, float fade, string name)
    {
        if (!IsReady)
            return;
        if (_controller!.FindState(hash) is not (>= 0 and var place))
        {
            Log.Warning($"{this}: there is no state {(name == "" ? hash : $"\"{name}\"")}");
            return;
        }
        Enter(_controller.States[place], fade, progress);
        _isHeld = true;
    }

    /// <summary>Back to the default state and the controller's own parameters.</summary>
    public void Rebind() => (_state, _isStill) = (null, false);

    /// <summary>Shows the pose of this moment at once, after this many seconds more.</summary>
    public void Apply(float seconds = 0)
    {
        if (!IsReady)
            return;
        TakeWays();
        var state = _state!;
        var speed = Math.Max(0, SpeedOf(state));
        if (!_isStill)
        {
            _run.Advance(seconds * speed);
            TellEvents();
            if (_state is null)
                return; // whoever heard one switched the object off
        }
        if (_hasNews || _state!.HasWayAtEnd && _run.Progress >= 1)
            TakeWays();
        Show(seconds);
    }

    public bool HasState(int state) => IsReady && _controller!.FindState(state) >= 0;

    public bool HasState(string state) => HasState(Hash(state));

    /// <summary>Seconds, whether it plays or not. 0 without such a state.</summary>
    public float LengthOf(string state) =>
        IsReady && _controller!.FindState(Hash(state)) is >= 0 and var place ? LengthOf(_controller.States[place]) : 0;

    public AnimationState Current => !IsReady ? default : new(_state!.Hash, _state.ShortHash, _state.Tag, LengthOf(_state), _run.Progress);

    /// <summary>Where a fade leads, which is the current state already.</summary>
    public AnimationState? Next => IsInTransition ? Current : null;
    public bool IsInTransition => IsReady && _fade < _fadeLength;

    protected override void OnEnable()
    {
        _isStill = false;
        if (!HasStarted)
            s_newcomers.Add(this);
    }

    protected override void OnDisable()
    {
        if (!Object.ActiveInHierarchy)
            Rebind();
    }

    protected override void OnAnimate()
    {
        if (_isStill && !_hasNews)
            return; // its clip is over and shown, and nobody has asked for more
        Apply(IgnoresTimeScale ? Time.UnscaledDelta : Time.Delta);
    }

    /// <summary>Those that came in this frame are drawn in it: they must not be seen as their layout left them.</summary>
    internal static void ShowNewcomers()
    {
        for (var i = 0; i < s_newcomers.Count; i++)
            if (s_newcomers[i] is { HasStarted: false, IsRunning: true } animator)
                Hooks.Call(animator, nameof(OnAnimate), static animator => ((Animator)animator).Apply());
        s_newcomers.Clear();
    }

    /// <summary>Whether there is a controller, with its parameters and a state.</summary>
    private bool IsReady
    {
        get
        {
            _puppet ??= new Puppet(Object);
            if (_given is null && _puppet.Model is { } model && model.Controller != _modelsController)
            {
                _modelsController = model.Controller;
                _controller = model.Controller == "" ? null : Assets.Load<AnimationController>(model.Controller);
                _state = null;
            }
            if (_state is not null)
                return true;
            if (_controller is null or { States.Length: 0 })
                return false;
            if (_parameters.Length != _controller.Parameters.Length)
                _parameters = new float[_controller.Parameters.Length];
            for (var i = 0; i < _parameters.Length; i++)
                _parameters[i] = _controller.Parameters[i].Start;
            Enter(_controller.States[_controller.Default], 0);
            return true;
        }
    }

    private void Enter(ControllerState state, float fade, float progress = 0)
    {
        if (fade > 0 && _state is not null)
            _puppet!.BeginFade(state.Clip);
        if (state.With is { } with && _state?.With is null) // legs that ran go on from where they are
            (_undertoneTime, _undertoneShare) = (_run.ClipTime, Holds(with.When) ? 1 : 0);
        (_state, _fade, _fadeLength) = (state, 0, fade);
        _run.Start(state.Clip, progress);
        _entries++;
        _hasNews = true;
        (_isHeld, _isStill) = (false, false);
    }

    private void TakeWays()
    {
        for (var i = 0; i < MostStatesAtOnce && (_hasNews || _state!.HasWayAtEnd && _run.Progress >= 1); i++)
        {
            _hasNews = false;
            if (!TakeWay())
                return;
        }
    }

    private bool TakeWay()
    {
        var state = _state!;
        _isHeld &= state.While >= 0 && _parameters[state.While] == 0 && !_run.IsOver;
        if (state.While >= 0 && _parameters[state.While] == 0 && !_isHeld)
        {
            Enter(FindWanted() ?? _controller!.States[_controller.Default], state.Fade);
            return true;
        }
        foreach (var way in state.Ways)
        {
            if (!Holds(way.When) || !TakeTriggers(way.When) && way.From is null && _controller!.States[way.To] == state)
                continue;
            Enter(_controller!.States[way.To], way.Fade);
            return true;
        }
        if (state.While >= 0 || state.IsReachedFromAll || FindWanted() is not { } wanted)
            return false;
        Enter(wanted, wanted.Fade);
        return true;
    }

    /// <summary>A state that lasts as long as its parameter is true.</summary>
    private ControllerState? FindWanted()
    {
        foreach (var state in _controller!.States)
            if (state.While >= 0 && _parameters[state.While] != 0)
                return state;
        return null;
    }

    private bool Holds(Condition[] conditions)
    {
        foreach (var condition in conditions)
            if (!condition.Holds(_parameters, _run.Progress))
                return false;
        return true;
    }

    /// <summary>Whether there was one.</summary>
    private bool TakeTriggers(Condition[] conditions)
    {
        var hadTrigger = false;
        foreach (var condition in conditions)
            if (condition.Is == Is.True && _controller!.Parameters[condition.Parameter].IsTrigger)
            {
                _parameters[condition.Parameter] = 0;
                hadTrigger = true;
            }
        return hadTrigger;
    }

    private void TellEvents()
    {
        var entries = _entries;
        while (entries == _entries && _state is not null && !IsDestroyed && _run.TakeEvent(out var method))
            ClipReceiver.Call(Object, method);
    }

    private float SpeedOf(ControllerState state) =>
        Speed * state.Speed * (state.SpeedParameter < 0 ? 1 : _parameters[state.SpeedParameter]);

    private float LengthOf(ControllerState state)
    {
        var speed = state.Speed * (state.SpeedParameter < 0 ? 1 : _parameters[state.SpeedParameter]);
        return (state.Clip?.Length ?? 0) / (speed > 0 ? speed : 1);
    }

    private void Show(float seconds)
    {
        var state = _state!;
        _fade += seconds;
        if (state.With is { } with)
        {
            _undertoneTime += seconds * Speed * (with.Speed < 0 ? 1 : _parameters[with.Speed]);
            _undertoneShare = Math.Clamp(_undertoneShare + (Holds(with.When) ? seconds : -seconds) / UndertoneFade, 0, 1);
        }
        if (state.Clip is not { } clip)
            return;
        var share = _fade < _fadeLength ? _fade / _fadeLength : 1;
        var undertones = new Undertones(
            state.With,
            state.With is { Clip.Length: > 0 } tone ? _undertoneTime % tone.Clip.Length : 0,
            _undertoneShare
        );
        var isShown = _puppet!.Show(clip, _run.ClipTime, share, undertones);
        _isStill = isShown && share == 1 && _run.IsOver && state is { With: null };
    }
}

/// <param name="ShortName">Without the group before the dot: "Strike" of "AreaAttack.Strike".</param>
/// <param name="Progress">In lengths of the clip. Not wrapped in loops, and 1 or more after the end.</param>
public readonly record struct AnimationState(int Name, int ShortName, int Tag, float Length, float Progress)
{
    public bool Is(string name) => Name == Animator.Hash(name);

    public bool HasTag(string tag) => Tag == Animator.Hash(tag);
}
