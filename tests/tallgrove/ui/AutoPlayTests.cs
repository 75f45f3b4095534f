/*
 * Checks the auto-play manager on a simulated stage with three kinds of playables: bare dummies,
 * the hunting task and the task that follows a quest to its place. Apart from the test of
 * unavailable auto-play, a test puts components in the scene, calls Start and advances the stage,
 * then reads the outcome from _story or from where the walker stands. The tasks only set the
 * walker's goal; it moves when WalkTo calls Walk, one step before each stage frame. Tables, save
 * data and the quest are in place before the quest task starts.
 */
using System.Numerics;
using System.Text;
using Tallgrove.Tests.Combat;

namespace Tallgrove.Tests.UI;

public sealed class AutoPlayTests : IDisposable
{
    private readonly Stage _stage = new();
    private string _story = "";
    private string _obstacle = "";
    private bool _isCargoFull;
    private readonly Walker _walker = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The act receives the done callback and decides itself whether to call it, so a dummy can
    /// finish, throw or never report back.
    /// </summary>
    private Dummy Add(string name, int order, Action<Action?> act) =>
        (Dummy)new SceneObject(name).Add(new Dummy { Order = order, Act = act });

    /// <summary>
    /// Availability is set before Init, because while it is off a request for Autoplay leaves the
    /// type at None, as NoPlayerCanSwitchItOn checks.
    /// </summary>
    private void Start(Func<bool>? isBlocked = null)
    {
        AutoPlayManager.IsAvailable = true;
        AutoPlayManager.Instance.Init(EDefaultType.Autoplay, isBlocked);
    }

    /// <summary>
    /// The text is written before the callback runs, so the story keeps its order even if the
    /// callback starts the next playable at once.
    /// </summary>
    private Action<Action?> Say(string text) =>
        onDone =>
        {
            _story += text;
            onDone?.Invoke();
        };

    [Fact]
    public void NoPlayerCanSwitchItOn()
    {
        // A playable that would write at once: without it an empty story would prove nothing.
        Add("a", 0, Say("a"));
        AutoPlayManager.Instance.Init(EDefaultType.Autoplay, null);
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.Autoplay);
        _stage.Play(1);
        Assert.Equal(("", EDefaultType.None), (_story, AutoPlayManager.Instance.DefaultType));
        // Both Init and SetDefaultType asked for Autoplay above, yet one warning is expected, not
        // two.
        Assert.Single(_stage.Warnings);
    }

    [Fact]
    public void OnlyTheMostImportantActAndNobodyHoldsTheRestUp()
    {
        // The lambda given to Start reads this variable live, so changing it later lifts the block
        // without another Init.
        var isBlocked = true;
        var running = new List<bool>();
        AutoPlayManager.OnRunningChanged += running.Add;
        // Order 1 against 2 for the others: the higher number goes first, so "low" must not turn
        // up before b, z and c.
        Add("low", 1, Say("low"));
        var high = Add("high", 2, Say("b"));
        // The exception must not end the round; the turn has to pass on to the next dummy of the
        // same order.
        Add("fails", 2, _ => throw new InvalidOperationException());
        // Writes z but drops its callback, so the turn can only move on when the time limit runs
        // out.
        Add("sleeps", 2, _ => _story += "z");
        Add("last", 2, Say("c"));
        Start(() => isBlocked);
        _stage.Play(1);
        Assert.Equal("", _story);

        isBlocked = false;
        // After 4 seconds the sleeper still holds the turn. Another 1.5 take it past its limit, so
        // c follows and the warning is logged. The check there is StartsWith because the round may
        // go on after c.
        _stage.Play(4);
        Assert.Equal("bz", _story);
        _stage.Play(1.5);
        Assert.StartsWith("bzc", _story);
        Assert.Contains("[AutoPlay] Dummy 실행 제한 시간을 초과했습니다.", _stage.Warnings);

        // The short play lets what is under way settle before the story is cleared, so the second
        // that follows shows whether anything still starts.
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        _stage.Play(0.1);
        _story = "";
        high.Ready = false;
        _stage.Play(1);
        Assert.Equal("", _story);
        // One start and one stop over the entire test: the failure, the timeout and the passing of
        // turns raise no further change.
        Assert.Equal([true, false], running);
        Assert.False(AutoPlayManager.IsRunning);
    }

    /// <summary>
    /// The one walker serves as context, target policy and destination policy. Obstacle and cargo
    /// are passed as lambdas over fields, so a test can change them while the task runs.
    /// </summary>
    private AutoPlayHuntTask Hunter(SceneObject nest)
    {
        var task = new SceneObject("Player").Add<AutoPlayHuntTask>();
        task.Init(_walker, _walker, _walker, () => _obstacle, static () => false, () => _isCargoFull, () => nest);
        Start();
        return task;
    }

    [Fact]
    public void ItHuntsUntilItsCargoIsFullAndGoesOnAfterTheNest()
    {
        var nest = new SceneObject("Nest") { LocalPosition = new Vector3(20, 0, 0) };
        new SceneObject("Ground", layer: Layers.Find("Ground")).Add(new Collider { Size = new Vector3(200, 0.1f, 200) });
        _walker.Enemy = Fighter.Stand(new Vector3(0, 0, 12));
        _obstacle = "HasShowing";
        var task = Hunter(nest);
        _stage.Play(2);
        Assert.Equal(Vector3.Zero, _walker.Position);

        _obstacle = "";
        var enemy = _walker.Enemy.Transform.Position;
        // The enemy was placed 12 units away, which is about 60 steps of 0.2 and well within the
        // 300 frames that WalkTo allows.
        Assert.True(WalkTo(at => at == enemy));
        _isCargoFull = true;
        Assert.True(WalkTo(at => at == nest.Position));
        // The nest lies at x = 20, so passing 24 means the task leads the walker more than 4 units
        // beyond it while the cargo is still full. Waiting at the nest would fail here.
        Assert.True(WalkTo(static at => at.X > 24), "a nest that has not noticed it needs another visit");
        Assert.True(WalkTo(at => at == nest.Position));
        _isCargoFull = false;
        Assert.True(WalkTo(at => at == enemy));

        // Release destroys the task while auto-play is still on. Switching off and playing on
        // afterwards must not bring up errors about the task that is gone.
        task.Release();
        Assert.True(task.IsDestroyed);
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        _stage.Play(0.5);
        Complaints.None(_stage.Errors);
    }

    /// <summary>
    /// The condition is tested before each step, so being there already costs no frame, and once
    /// more after the loop, so an arrival on the last frame counts. With steps of 0.2 the walker
    /// covers at most 60 units before this gives up and returns false.
    /// </summary>
    private bool WalkTo(Func<Vector3, bool> isThere)
    {
        for (var frame = 0; frame < 300 && !isThere(_walker.Position); frame++)
        {
            _walker.Walk(0.2f);
            _stage.Frame();
        }
        return isThere(_walker.Position);
    }

    /// <summary>
    /// Ten Meat and ten Ads are owned. Meat at 5 is therefore a goal and Gem is not, while Ads is
    /// refused although there is enough of it. Free is a goal with an amount of 5 but not with 0.
    /// FindNPC leads to the NPC with id 7 without regard to the cost, and Kill leads nowhere.
    /// </summary>
    [Theory]
    [InlineData(EGlobalEventType.Build, 5, EBuildingCostType.Currency, ECurrencyType.Meat, true)]
    [InlineData(EGlobalEventType.Build, 5, EBuildingCostType.Currency, ECurrencyType.Gem, false)]
    [InlineData(EGlobalEventType.Build, 5, EBuildingCostType.Currency, ECurrencyType.Ads, false)]
    [InlineData(EGlobalEventType.Build, 5, EBuildingCostType.Free, ECurrencyType.Unknown, true)]
    [InlineData(EGlobalEventType.Build, 0, EBuildingCostType.Free, ECurrencyType.Unknown, false)]
    [InlineData(EGlobalEventType.Build, 5, EBuildingCostType.AutoOpen, ECurrencyType.Unknown, false)]
    [InlineData(EGlobalEventType.FindNPC, 0, EBuildingCostType.Unknown, ECurrencyType.Unknown, true)]
    [InlineData(EGlobalEventType.Kill, 5, EBuildingCostType.Free, ECurrencyType.Unknown, false)]
    public void ItFollowsTheQuestToWhatThePlayerCanPay(
        EGlobalEventType type,
        int cost,
        EBuildingCostType costType,
        ECurrencyType currency,
        bool isGoal
    )
    {
        // The stores are registered before LoadAll, and the amounts are set after it, so loading
        // cannot replace them.
        SaveDataManager.TryRegistData(new CurrencySaveData());
        SaveDataManager.TryRegistData(new EventCollectorSaveData());
        SaveDataManager.TryRegistData(new BuildingSaveData());
        SaveDataManager.TryRegistData(new QuestSaveData());
        SaveDataManager.LoadAll();
        EventCollector.PreInit();
        foreach (var owned in (ECurrencyType[])[ECurrencyType.Meat, ECurrencyType.Ads])
            SaveDataManager.GetData<CurrencySaveData>()!.SetCurrencyAmount(owned, 10);
        var place = new SceneObject("Place") { LocalPosition = new Vector3(8, 0, 0) };
        place.Add(new NPC { ID = 7 });
        Offer(place, cost, costType, currency);
        BeginQuest(type, 7);
        new SceneObject("Player").Add<QuestBuildGuideAutoPlayTask>().Init(_walker, static () => false);
        Start();
        // The place is 8 units away, or 40 steps. When it is no goal, all 300 frames pass without
        // an arrival.
        Assert.Equal(isGoal, WalkTo(at => at == place.Position));
        if (!isGoal)
            return;
        // The task has to follow the place to where it is now, not to where it was when the walk
        // began.
        place.LocalPosition = new Vector3(8, 0, 5);
        Assert.True(WalkTo(at => at == place.Position));
        // One event fills the quest's count of 1. The place then moves away from the walker, which
        // must no longer follow.
        EventCollector.AddEventCount(type, eventParam: 7);
        place.LocalPosition = Vector3.Zero;
        Assert.False(WalkTo(at => at == place.Position));
    }

    /// <summary>
    /// The first JSON object names the column types and the second is the only row. Its id 7 is
    /// also the building's id and the parameter that the test gives the quest, which is what ties
    /// the offer to the quest.
    /// </summary>
    private static void Offer(SceneObject place, int cost, EBuildingCostType costType, ECurrencyType currency)
    {
        DataBase.Parse<BuildingData>(
            Encoding.UTF8.GetBytes(
                $$"""
                [{ "id": "int", "enabled": "bool", "unlock_cond_group": "int", "cost_type": "int", "cost_param": "int", "cost_amount": "int" },
                { "id": 7, "enabled": true, "unlock_cond_group": 7, "cost_type": {{(int)costType}}, "cost_param": {{(int)currency}}, "cost_amount": {{cost}} }]
                """
            )
        );
        var pad = new SceneObject("Pad", place).Add<PurchasePlace>();
        place.Add(new Plot { Pad = pad });
        BuildingManager.SetupScene();
        var building = (BuildingBase)place.Add(new BuildingBase { Id = 7 });
        BuildingManager.AddBuilding(building);
        building.ActivatePurchasePlace(immediate: true);
    }

    /// <summary>
    /// The completion count is 1, so a single matching event ends the quest. The table and the top
    /// view are ready before the quest manager runs through its steps.
    /// </summary>
    private static void BeginQuest(EGlobalEventType type, int param)
    {
        new Parser().ParseStatic(
            "RenewalQuestData",
            System.Text.Encoding.UTF8.GetBytes(
                $$"""[{"id":"int"},{"id":1,"unique_id":1,"group":101,"completion_cond_type":{{(int)type}},"completion_cond_param":{{param}},"completion_cond_count":1,"reward_type":1,"reward_param":1}]"""
            )
        );
        StageHelper.RegisterTopUIViewTF(new SceneObject("Screen").Add<Canvas>().Object);
        QuestManager.PreInit();
        QuestManager.PostInit();
        QuestManager.SetupQuestView();
        QuestManager.ExcutePostProcessing();
    }

    private sealed class Dummy : SceneComponent, IAutoPlayable
    {
        public int Order { get; init; }
        public Action<Action?> Act { get; init; } = null!;
        /// <summary>
        /// Can be switched off during a test to withdraw the dummy from its turn while it stays in
        /// the scene.
        /// </summary>
        public bool Ready { get; set; } = true;

        public int GetOrder() => Order;

        public bool IsActive => true;
        public bool IsReady => Ready;

        public void AutoPlay(Action? onDone) => Act(onDone);
    }

    /// <summary>A creature on an empty field, and the one enemy that it knows.</summary>
    private sealed class Walker : IAutoHuntContext, IAutoHuntTargetPolicy, IAutoHuntDestPolicy
    {
        private Vector3 _goal;

        public Fighter? Enemy { get; set; }
        public Vector3 Position { get; private set; }
        public bool CanAutoHunt => true;
        public float LastDealDamageTime => 0;
        public int LastDealDamageTargetId => 0;
        public SceneObject? CarryDestination => null;
        public bool IsMoving => !IsArrived;
        /// <summary>
        /// Exact equality is enough because Walk assigns the goal itself on the last step. Both
        /// vectors start at zero, so a new walker has already arrived.
        /// </summary>
        public bool IsArrived => _goal == Position;

        public float GetAttackReach(ICharacter? target) => 0;

        /// <summary>
        /// Only the very spot of the target counts, so a hunter has to walk all the way and WalkTo
        /// can compare positions exactly. The target must not be null.
        /// </summary>
        public bool IsInAttackRange(ICharacter? target) => Position == target!.Transform.Position;

        public void MoveToDestination(Vector3 destination) => _goal = destination;

        public void StopMovement() => _goal = Position;

        public ICharacter? FindNearest(Vector3 origin, float range, Vector3 playerPosition) => Enemy;

        public bool TryPickOnDamaged(ICharacter? current, ICharacter attacker, Vector3 origin, float range, ref ICharacter? selected) =>
            false;

        public bool CanChase(ICharacter target, Vector3 playerPosition) => true;

        public Vector3 GetChaseDestination(IAutoHuntContext context, ICharacter target) => target.Transform.Position;

        /// <summary>
        /// When the step covers what is left, say 0.1 with a step of 0.2, the walker lands exactly
        /// on the goal. That branch also takes a distance of zero, which could not be normalized.
        /// </summary>
        public void Walk(float step)
        {
            var way = _goal - Position;
            Position = way.Length() <= step ? _goal : Position + Vector3.Normalize(way) * step;
        }
    }
}
