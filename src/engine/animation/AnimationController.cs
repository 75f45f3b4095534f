/*
 * Reads an animation controller from JSON, optionally on top of a base controller, and turns its
 * names into array indexes so that conditions can be tested without looking up text. The
 * constructor does all the work, and its order matters: states need the parameters and clips, and
 * transitions need the states. Names are resolved through their hashes, and an unknown one stops
 * the load with an error. At the end each state receives the transitions that may leave it, and
 * Condition.Holds tests their conditions against the current parameter values.
 */
using System.Globalization;
using System.Text;

namespace Corvane.Engine;

internal enum Is
{
    True,
    False,
    Above,
    AtLeast,
    Below,
    AtMost,
    Equal,
    Other,
    /// <summary>
    /// The one case that looks at the clip's progress instead of a parameter.
    /// </summary>
    Ended,
}

/// <summary>
/// Parameter is an index into the controller's Parameters, so the array given to Holds must be in
/// that same order.
/// </summary>
internal readonly record struct Condition(int Parameter, Is Is, float Value)
{
    /// <summary>
    /// Flags are held as numbers, so anything but 0 counts as true. Equal and Other compare
    /// exactly, without tolerance.
    /// </summary>
    public bool Holds(float[] parameters, float progress) =>
        Is switch
        {
            Is.True => parameters[Parameter] != 0,
            Is.False => parameters[Parameter] == 0,
            Is.Above => parameters[Parameter] > Value,
            Is.AtLeast => parameters[Parameter] >= Value,
            Is.Below => parameters[Parameter] < Value,
            Is.AtMost => parameters[Parameter] <= Value,
            Is.Equal => parameters[Parameter] == Value,
            Is.Other => parameters[Parameter] != Value,
            _ => progress >= 1,
        };
}

/// <summary>
/// Start is the value as a number: 1 or 0 for a flag, and 0 for a trigger.
/// </summary>
internal sealed record Parameter(string Name, int Hash, float Start, bool IsTrigger);

/// <summary>From null: from every state.</summary>
internal sealed record Transition(string[]? From, int To, Condition[] When, float Fade);

/// <summary>Some joints that go on with another clip, as legs do that run while the head bites.</summary>
internal sealed record Undertone(Movement Clip, string[] Joints, int Speed, Condition[] When);

/// <summary>
/// SpeedParameter and While are indexes into Parameters, or -1 if the file names none. Clip is null
/// only in a controller that has no clips at all.
/// </summary>
internal sealed record ControllerState(
    string Name,
    int Hash,
    int Tag,
    Movement? Clip,
    float Speed,
    int SpeedParameter,
    int While,
    float Fade,
    Undertone? With
)
{
    /// <summary>Of what follows the last dot.</summary>
    public int ShortHash { get; } = Animator.Hash(Name[(Name.LastIndexOf('.') + 1)..]);
    /// <summary>
    /// Set after construction, because transitions refer to states by index and so need the
    /// finished array.
    /// </summary>
    public Transition[] Ways { get; set; } = [];

    /// <summary>Every state can lead here, so it outranks those that last while a parameter is true.</summary>
    public bool IsReachedFromAll { get; set; }
    /// <summary>
    /// True if a parameter keeps the state going or one of its ways waits for the clip's end.
    /// </summary>
    public bool HasWayAtEnd { get; set; }
}

/// <summary>A controller file: parameters, states, transitions and clips.</summary>
public sealed class AnimationController
{
    /// <summary>
    /// Fade of a state whose file gives none.
    /// </summary>
    private const float SoftEnd = 0.1f;

    private readonly Dictionary<int, int> _parameterPlaces = [];
    private readonly Dictionary<int, int> _statePlaces = [];
    private readonly AnimationController? _base;
    /// <summary>
    /// The JSON behind each state, the most derived first. It is kept so that a controller built on
    /// this one can read the states again with its own clips and parameters.
    /// </summary>
    private readonly Dictionary<string, JsonNode[]> _stateNodes = [];
    private readonly Transition[] _transitions;

    internal readonly Parameter[] Parameters;
    internal readonly ControllerState[] States;
    internal readonly Dictionary<string, Movement> Clips;
    internal readonly int Default;

    internal static AnimationController Read(AssetFile file) => new(JsonNode.Read(file), Assets.Load<AnimationController>);

    /// <summary>
    /// Without findBase no base can be found, so a text that names one throws.
    /// </summary>
    internal static AnimationController Parse(string text, Func<string, AnimationController?>? findBase = null) =>
        new(JsonNode.Read(Encoding.UTF8.GetBytes(text), "text"), findBase ?? (_ => null));

    /// <summary>The base gives what this file leaves out: clips track by track, states member by member.</summary>
    private AnimationController(JsonNode node, Func<string, AnimationController?> findBase)
    {
        if (node.Find("base") is { } name)
            _base = findBase(name.Text) ?? throw name.Error($"there is no '{name.Text}'");

        // A parameter named here replaces the base's parameter of the same name.
        var parameters = (_base?.Parameters ?? []).ToDictionary(parameter => parameter.Name);
        foreach (var parameter in node.Find("parameters")?.Children ?? [])
            parameters[parameter.Name] = ReadParameter(parameter);
        Parameters = [.. parameters.Values];
        for (var i = 0; i < Parameters.Length; i++)
            _parameterPlaces[Parameters[i].Hash] = i;

        // A copy, so that replacing a clip here doesn't change the base.
        Clips = _base is null ? [] : new(_base.Clips);
        foreach (var clip in node.Find("clips")?.Children ?? [])
            Clips[clip.Name] = Movement.Read(clip, Clips.GetValueOrDefault(clip.Name));

        foreach (var (state, nodes) in _base?._stateNodes ?? [])
            _stateNodes[state] = nodes;
        // This file's node goes before the base's, and ReadState takes the first that has a
        // member. If the base has Run with a clip and speed 1, and this file gives Run only speed
        // 2, the result is the base's clip at speed 2.
        foreach (var state in node.Find("states")?.Children ?? [])
            _stateNodes[state.Name] = [state, .. _stateNodes.GetValueOrDefault(state.Name, [])];
        States = [.. _stateNodes.Select(state => ReadState(state.Key, state.Value))];
        for (var i = 0; i < States.Length; i++)
            _statePlaces[States[i].Hash] = i;
        // The base's index is taken over as it stands, which relies on the base's states having
        // been entered first above. With no base either, it is the first state.
        Default = node.Find("default") is { } first ? StateNamed(first, first.Text) : _base?.Default ?? 0;

        // This file's transitions come before the base's, and Ways keeps that order. The base's
        // hold indexes into its own arrays, so Moved translates them first.
        _transitions = [.. (node.Find("transitions")?.Children ?? []).Select(ReadTransition), .. (_base?._transitions ?? []).Select(Moved)];
        foreach (var state in States)
        {
            // A transition without From goes to all states, its own target included.
            state.Ways = [.. _transitions.Where(way => way.From is null || way.From.Contains(state.Name))];
            state.IsReachedFromAll = _transitions.Any(way => way.From is null && States[way.To] == state);
            state.HasWayAtEnd = state.While >= 0 || state.Ways.Any(way => way.When.Any(condition => condition.Is == Is.Ended));
        }
        node.Finish();
    }

    public IEnumerable<string> StateNames => States.Select(static state => state.Name);

    /// <summary>
    /// Gives -1 for an unknown hash, as does FindState.
    /// </summary>
    internal int FindParameter(int hash) => _parameterPlaces.GetValueOrDefault(hash, -1);

    internal int FindState(int hash) => _statePlaces.GetValueOrDefault(hash, -1);

    /// <summary>A base alone may leave its clips to those that build on it.</summary>
    private bool MayLackClips => Clips.Count == 0;

    /// <summary>
    /// The kind of JSON value decides the kind of parameter: true starts at 1, false at 0, a number
    /// at itself, and the text "trigger" makes a trigger.
    /// </summary>
    private static Parameter ReadParameter(JsonNode node)
    {
        if (node.IsText && node.Text != "trigger")
            throw node.Error("should be true, false, a number or \"trigger\"");
        var start =
            node.IsFlag ? Convert.ToSingle(node.Flag)
            : node.IsText ? 0
            : node.Number;
        return new Parameter(node.Name, Animator.Hash(node.Name), start, IsTrigger: node.IsText);
    }

    private ControllerState ReadState(string name, JsonNode[] nodes)
    {
        // Looks up one member at a time through the nodes, so each member can come from a
        // different level of the base chain.
        JsonNode? Find(string member) => nodes.Select(node => node.Find(member)).FirstOrDefault(found => found is not null);

        var clipName = Find("clip") ?? throw nodes[0].Error("needs a 'clip'");
        var clip = FindClip(clipName);
        var speed = Find("speed");
        // A text names the parameter that drives the speed, and the fixed speed is then 1. A
        // number is the fixed speed itself, with -1 as the parameter.
        var speedParameter = speed is { IsText: true } ? ParameterNamed(speed, speed.Text) : -1;
        var state = new ControllerState(
            name,
            Animator.Hash(name),
            Animator.Hash(Find("tag")?.Text ?? ""),
            clip,
            speed is { IsText: false } ? speed.Number : 1,
            speedParameter,
            Find("while") is { } during ? ParameterNamed(during, during.Text) : -1,
            Find("fade")?.Number ?? SoftEnd,
            Find("with") is { } with && !MayLackClips ? ReadUndertone(with) : null
        );
        foreach (var node in nodes)
            node.Finish();
        return state;
    }

    private Undertone ReadUndertone(JsonNode node)
    {
        // The clip can't be null here: ReadState calls this only when there are clips, and
        // FindClip then throws for a missing one.
        var undertone = new Undertone(
            FindClip(node.Get("clip"))!,
            node.Get("joints").Text.Split(' '),
            node.Find("speed") is { } speed ? ParameterNamed(speed, speed.Text) : -1,
            node.Find("when") is { } when ? ReadConditions(when) : []
        );
        node.Finish();
        return undertone;
    }

    /// <summary>
    /// A missing clip is an error once the controller has any clips; with none at all it gives
    /// null.
    /// </summary>
    private Movement? FindClip(JsonNode name) =>
        Clips.GetValueOrDefault(name.Text) ?? (MayLackClips ? null : throw name.Error($"there is no clip '{name.Text}'"));

    private int ParameterNamed(JsonNode node, string name) =>
        FindParameter(Animator.Hash(name)) is >= 0 and var place ? place : throw node.Error($"there is no parameter '{name}'");

    private int StateNamed(JsonNode node, string name) =>
        FindState(Animator.Hash(name)) is >= 0 and var place ? place : throw node.Error($"there is no state '{name}'");

    private Transition ReadTransition(JsonNode node)
    {
        var from = node.Find("from");
        var names = from?.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Called only for its check, so that a misspelt state fails at load instead of leaving a
        // transition that no state gets.
        foreach (var name in names ?? [])
            StateNamed(from!, name);
        var to = node.Get("to");
        // No fade means 0 here, unlike the 0.1 of a state.
        var transition = new Transition(names, StateNamed(to, to.Text), ReadConditions(node.Get("when")), node.Find("fade")?.Number ?? 0);
        node.Finish();
        return transition;
    }

    /// <summary>Parameters and states of the base may stand elsewhere here.</summary>
    private Transition Moved(Transition way) =>
        way with
        {
            To = FindState(_base!.States[way.To].Hash),
            When =
            [
                .. way.When.Select(condition =>
                    condition.Is == Is.Ended
                        ? condition
                        : condition with
                        {
                            Parameter = FindParameter(_base.Parameters[condition.Parameter].Hash),
                        }
                ),
            ],
        };

    /// <summary>Such as <c>"end"</c>, <c>"Open"</c>, <c>"!IsShow"</c> or <c>"MoveSpeed > 0.05 &amp; IsCarry"</c>.</summary>
    private Condition[] ReadConditions(JsonNode node) =>
        [.. node.Text.Split('&', StringSplitOptions.TrimEntries).Select(text => ReadCondition(node, text))];

    /// <summary>
    /// Reads one piece between the &amp; signs. "MoveSpeed &gt; 0.05 &amp; IsCarry" arrives as two
    /// calls and gives Above with 0.05, then True.
    /// </summary>
    private Condition ReadCondition(JsonNode node, string text)
    {
        // Tested before any name, so "end" alone can't mean a parameter. The index 0 is not used:
        // Holds skips it and Moved leaves it as it is.
        if (text == "end")
            return new Condition(0, Is.Ended, 0);
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // The ! must touch its name: "! Open" is two words and ends in the error below.
        if (words is [var single])
            return single.StartsWith('!')
                ? new Condition(ParameterNamed(node, single[1..]), Is.False, 0)
                : new Condition(ParameterNamed(node, single), Is.True, 0);
        // Needs spaces around the sign. "Speed>0.5" is a single word and is looked up above as a
        // parameter's name. The invariant culture keeps the dot as decimal sign on every machine.
        if (
            words is not [var parameter, var sign, var number]
            || !float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
        )
            throw node.Error($"'{text}' is no condition such as Open, !Open or Speed > 0.5");
        return new Condition(
            ParameterNamed(node, parameter),
            sign switch
            {
                ">" => Is.Above,
                ">=" => Is.AtLeast,
                "<" => Is.Below,
                "<=" => Is.AtMost,
                "==" => Is.Equal,
                "!=" => Is.Other,
                _ => throw node.Error($"'{sign}' compares nothing"),
            },
            value
        );
    }
}
