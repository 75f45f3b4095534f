/*
 * Exercises two kinds of state machine: one that changes state when a state or a caller asks, and
 * one that decides for itself on each Update. The nested states write their callbacks into the
 * shared _story list, and the tests compare it with the exact expected order. Each test gets a
 * fresh Stage, whose Errors hold what was complained about meanwhile.
 */
namespace Tallgrove.Tests.Core;

public sealed class StateMachineTests : IDisposable
{
    private enum Mood
    {
        None,
        Calm,
        Angry,
    }

    private readonly Stage _stage = new();
    private readonly List<string> _story = [];

    public void Dispose() => _stage.Dispose();

    private sealed class Simple(Mood mood, List<string> story) : SimpleState<Mood>
    {
        public override Mood StateKey => mood;
        public SimpleStateMachine<Mood>? Machine;
        public bool IsRestless;

        protected override void _Release() => story.Add($"release {mood}");

        protected override void _Init(object? initParam) => story.Add($"init {mood}");

        /// <summary>
        /// Names the machine's current key instead of its own mood, which proves that the machine
        /// still reports the old state while that state finishes.
        /// </summary>
        protected override void _Finish(Mood nextStateKey) => story.Add($"{Machine?.CurrentStateKey} ends for {nextStateKey}");

        protected override void _Start(Mood preStateKey, object? startParam)
        {
            story.Add($"{mood} after {preStateKey} {startParam}");
            // Asks for a change from inside _Start, so that one change is nested in another.
            if (IsRestless)
                ChangeState(Mood.Calm);
        }

        public void Ask(Mood other) => ChangeState(other);

        public Routine? Walk() => StartCoroutine(CoroutineUtil.WaitForSeconds(1));
    }

    [Fact]
    public void WhoeverAsksGetsTheChangeAtOnce()
    {
        var machine = new SimpleStateMachine<Mood>();
        // There are no states before Init, so this must leave one error and no current state, as
        // "Calm after None" shows later.
        machine.ChangeState(Mood.Calm);
        Assert.Single(_stage.Errors);

        var calm = new Simple(Mood.Calm, _story) { Machine = machine };
        var angry = new Simple(Mood.Angry, _story) { Machine = machine, IsRestless = true };
        machine.Init(new() { [Mood.Calm] = calm, [Mood.Angry] = angry }, new SceneObject("Owner").Add<Canvas>());
        _story.Clear();
        machine.ChangeState(Mood.Calm);
        Assert.NotNull(calm.Walk());
        calm.Ask(Mood.Angry);
        // Ask(Angry) ends Calm and starts Angry, whose _Start goes straight back to Calm, all
        // before Ask returns. The lines end in a blank because startParam is null.
        Assert.Equal(["Calm after None ", "Calm ends for Angry", "Angry after Calm ", "Angry ends for Calm", "Calm after Angry "], _story);

        _story.Clear();
        machine.Release();
        calm.Ask(Mood.Angry);
        Assert.Null(calm.Walk());
        Assert.Equal(["release Calm", "release Angry"], _story);
    }

    private sealed class Feelings;

    private sealed class Layered(Mood mood, List<string> story, Action? tick) : StateBase<Mood, Feelings>
    {
        public bool IsStuck;
        public override Mood StateKey => mood;
        public override bool CanExit => !IsStuck;

        protected override void OnInit() => story.Add($"init {mood}");

        protected override void OnRelease() => story.Add($"release {mood}");

        protected override void OnEnter() => story.Add($"enter {mood}");

        protected override void OnExit() => story.Add($"exit {mood}");

        protected override void OnUpdate() => tick?.Invoke();
    }

    private sealed class Mind(List<string> story) : StateMachineBase<Mood, Layered, Feelings>
    {
        public Mood Wish = Mood.Calm;
        public Layered? Last;
        public Action? Tick;

        protected override bool TryDecideNextState(out Mood nextStateKey)
        {
            nextStateKey = Wish;
            return Wish != Mood.None;
        }

        /// <summary>
        /// Tick is read when the state is made, so a test has to set it before the Update that
        /// creates the state.
        /// </summary>
        protected override Layered? GetOrCreateState(Mood stateKey) => Last = new Layered(stateKey, story, Tick);
    }

    [Fact]
    public void AMindDecidesOnceATickUnlessItsStateHoldsOn()
    {
        var mind = new Mind(_story);
        mind.Init(new Feelings(), null);
        mind.Update();
        mind.Update();
        mind.Last!.IsStuck = true;
        mind.Wish = Mood.Angry;
        mind.Update();
        // The second Update wished for Calm again and did not enter it twice. The stuck state kept
        // Angry from even being created.
        Assert.Equal(["init Calm", "enter Calm"], _story);
        mind.Last.IsStuck = false;
        mind.Update();
        // The new state is initialised before the old one exits.
        Assert.Equal(["init Calm", "enter Calm", "init Angry", "exit Calm", "enter Angry"], _story);
        mind.Abort();
        Assert.Equal((Mood.None, false), (mind.CurrentStateKey, mind.CanExitByCurrenctState));
    }

    [Fact]
    public void AStateMayReleaseItsMachine()
    {
        var mind = new Mind(_story);
        // Release is called from within the state's own OnUpdate. One release without an exit must
        // follow, and no error.
        mind.Tick = mind.Release;
        mind.Init(new Feelings(), null);
        mind.Update();
        mind.Update();
        Assert.Equal(["init Calm", "enter Calm", "release Calm"], _story);
        Complaints.None(_stage.Errors);
    }
}
