/*
 * Picks one object at a time for the hero to walk to, and steers him there. IsActive and AutoPlay
 * both go through Goal, which keeps the answer of FindGoal for half a second. FindGoal tries
 * wounds, hatched eggs, pads, nests, errands and catches in that order, and hunts last; FindPrey
 * then renews the list of known animals and the zone to hunt in, which FindHunt and FindFallen
 * read. Init must run first, because the searches need the player and the Context. IsSaving stands
 * apart: GuidedPlayer asks it before opening a page that spends.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>
/// What a sensible person does here whom nobody tells what to do: hunts in the newest place where he is a match for the animals,
/// and sees to eggs and houses when he is near them or on his way home.
/// </summary>
internal sealed class Habits : AutoPlayTask
{
    private const int ORDER = 1000;
    /// <summary>
    /// So many small animals that he can beat must live in a zone before it becomes his ground
    /// without a quest.
    /// </summary>
    private const int MANY = 12;
    private const float HURT = 0.35f;
    private const float WELL = 0.95f;
    private const float BITES_FOR_A_SNACK = 4;
    private const float BLOWS_TO_SURVIVE = 9;
    private const float NEARLY_FULL = 0.7f;
    private const float NEAR = 30;
    private const float STRONGER = 1.1f;
    private const float A_LITTLE_STRONGER = 1.01f;

    // whoever has crossed the sea bites faster, has more luck and knows whom to dodge; whoever does a favour takes his time
    private const float PRACTICE = 3.5f;
    /// <summary>
    /// Runs only while he has arrived at an unchanged goal, not on the way there.
    /// </summary>
    private const double PATIENCE = 4;
    private const double STEP_ASIDE = 1.5;
    private const double SECONDS_BETWEEN_ERRANDS = 90;
    private const double SECONDS_BETWEEN_LOOKS = 3;
    private const double SECONDS_TO_FORGIVE = 12;
    private const double SECONDS_BETWEEN_THOUGHTS = 0.5;
    private const double SECONDS_TO_RECOVER = 300;

    private const int LEVEL_WITH_MANY_FRIENDS = 15;

    /// <summary>
    /// Living prey, and dead prey that can come back. Renewed by FindPrey only when it looks for
    /// new prey, so it can be older than the current thought.
    /// </summary>
    private readonly List<EnemyCharacter> _known = [];
    private readonly HashSet<EEnemyType> _wanted = [];
    private EEnemyRarityType _wantedRarity;

    // until one bites that hard, or wants to know again
    private readonly Dictionary<EEnemyType, (float Damage, double Until)> _tooStrong = [];
    /// <summary>
    /// When he last came near a dead one that might have been back. Only MayBeBack reads it, for
    /// big ones.
    /// </summary>
    private readonly Dictionary<EnemyCharacter, double> _seenDeadAt = [];
    private PlayableCharacter _player = null!;
    private SceneObject? _goal;
    private SceneObject? _errand;
    private SceneObject? _thought;
    private EnemyCharacter? _prey;
    /// <summary>
    /// A small animal he could not catch up with. FindPrey passes it over until _forgivesAt.
    /// </summary>
    private EnemyCharacter? _letsGo;
    private float _distance;
    /// <summary>
    /// The zone chosen by the last full search of FindPrey.
    /// </summary>
    private int _ground;
    private double _givesUpAt;
    private double _stepsAsideUntil;
    private double _looksAgainAt;
    private double _nextErrandAt;
    private double _thinksAgainAt;
    private double _forgivesAt;
    private bool _isHurt;

    /// <summary>For whoever wonders why he stands there.</summary>
    public string Thoughts
    {
        get
        {
            // Can start a new search, with all that goes with it: an errand he has reached is
            // pressed even if only the text was wanted.
            var wish = Goal.Exists(out var goal) ? Describe(goal) : "do nothing";
            var prey = _prey.Exists()
                ? $" ({_prey.EnemyType}, {_prey.RemainHPRatio:0 %} of {_prey.MaxHP} health, zone {_prey.ZoneID}, "
                    + $"in reach {Context!.IsInAttackRange(_prey)})"
                : "";
            var egg = _player.IsCarry
                ? $", carries an egg to {(Context!.CarryDestination.Exists(out var house) ? Describe(house) : "no house")}"
                : "";
            var known = _known.GroupBy(static enemy => enemy.ZoneID).Select(static zone => $"{zone.Count()} in zone {zone.Key}");
            return $"{(_isHurt ? "hurt, " : "")}wants to {wish}{prey}{(_player.IsPurchasing ? ", pays" : "")}{egg}"
                + $"{(Time.Now < _stepsAsideUntil ? ", steps aside" : "")}, knows {string.Join(", ", known)}";
        }
    }

    private string Describe(SceneObject goal)
    {
        var isWay = Navigation.FindPath(_player.Object.Position, goal.Position, []);
        return $"{goal.Name} at {goal.Position:0}{(isWay ? "" : ", where no way leads")}";
    }

    /// <summary>He is asked many times a second, and looks around twice.</summary>
    private SceneObject? Goal
    {
        get
        {
            // The death of the prey ends a thought early, so he does not stand by a body for the
            // rest of the half second. An empty answer is not kept, so without a goal each
            // question searches again.
            if (Time.Now < _thinksAgainAt && _thought.Exists() && _prey is not { IsDead: true })
                return _thought;
            _thinksAgainAt = Time.Now + SECONDS_BETWEEN_THOUGHTS;
            return _thought = FindGoal();
        }
    }

    /// <summary>
    /// The cheap questions come first, and Context is checked before Goal because the search uses
    /// it unchecked. While he steps aside, Goal is not asked at all. A quest card that is ready
    /// makes this task inactive.
    /// </summary>
    public override bool IsActive =>
        IsActiveAndEnabled
        && Context is not null
        && !GlobalScheduler.HasSchedule
        && !PopupManager.HasShowing
        && !RenewOnboardingManager.HasUiGuide
        && !RenewOnboardingManager.IsFocusingOnboardingTarget
        && (Time.Now < _stepsAsideUntil || Goal.Exists())
        && !SceneObject.FindAll<QuestCard>().Exists(static card => card.IsReady);
    public override bool IsReady => IsActive;

    /// <summary>
    /// The cast keeps the fraction, and the 1 prevents a division by zero where there is no
    /// capacity.
    /// </summary>
    private static float Fullness =>
        (float)UserManager.GetCargoAmount(ECurrencyType.Meat) / Math.Max(1, UserManager.GetCargoCapacity(ECurrencyType.Meat));

    public void Init(PlayableCharacter player)
    {
        _player = player;
        Begin(player.CreateAutoHuntContext());
    }

    public override int GetOrder() => ORDER;

    public override void AutoPlay(Action? onDone)
    {
        // Marks come before all else, even before stepping aside.
        if (Marks.FindWayOut(Context!.Position) is { } safe)
            Context.MoveToDestination(safe);
        else if (Time.Now >= _stepsAsideUntil && Goal.Exists(out var goal))
            GoTo(goal);
        // Called even if he did not move: one call is one correction of his course, not the whole
        // journey.
        onDone?.Invoke();
    }

    /// <summary>
    /// What he has learned stays: which animals are too strong, when he saw them dead, and when the
    /// next errand is due.
    /// </summary>
    protected override void Reset() => (_goal, _prey, _thought) = (null, null, null);

    /// <summary>What notices only who comes in needs somebody who goes out again.</summary>
    private void GoTo(SceneObject goal)
    {
        Tell("Habits", $"{(_isHurt ? "home, hurt" : "to")} {goal.Name}");
        // Paying, opening a treasure box and biting all need him to stand still. The patience is
        // renewed here, so that such standing is not taken for being stuck.
        if (
            _player.IsPurchasing
            || SceneObject.Find<TreasureBoxOpenGage>().Exists()
            || _prey.Exists() && goal == _prey.Object && Context!.IsInAttackRange(_prey)
        )
        {
            Context!.StopMovement();
            _givesUpAt = Time.Now + PATIENCE;
            return;
        }
        // Each new goal and each moment on the way renews the patience. If he arrives at 100 and
        // still has the same goal at 104, he steps aside until 105.5 and then comes back.
        if (_goal != goal || !Context!.IsArrived)
            _givesUpAt = Time.Now + PATIENCE;
        _goal = goal;
        if (Time.Now < _givesUpAt)
        {
            Context!.MoveToDestination(goal.Position);
            return;
        }
        _stepsAsideUntil = Time.Now + STEP_ASIDE;
        // A point 12 from the goal. The time serves as the angle in radians, so a later attempt
        // leaves in another direction.
        Context!.MoveToDestination(
            goal.Position + Vector3.Transform(new Vector3(12, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, (float)Time.Now))
        );
    }

    /// <summary>None: whoever plays by himself carries home what he has.</summary>
    private SceneObject? FindGoal()
    {
        var place = Context!.Position;
        // Two limits, so that he does not turn round at each bite: he is hurt below 0.35 and stays
        // so until 0.95. At 0.6 he hunts on if he comes from above, and keeps resting if he comes
        // from below.
        _isHurt = _player.RemainHPRatio < (_isHurt ? WELL : HURT);
        // A big animal that hurt him is left alone until he is stronger. With a damage of 100 he
        // needs 110 in the first chapter, however long it takes; later 101 will do, or 300
        // seconds. This has to come before the prey is forgotten below, and because it is
        // forgotten, one wound teaches one lesson.
        if (_isHurt && _prey.Exists() && IsBig(_prey) && Vector3.Distance(_prey.Object.Position, place) < NEAR)
            _tooStrong[_prey.EnemyType] =
                Chapter.CurrentChapter > 1
                    ? (_player.GetFinalStat(EStatType.Damage) * A_LITTLE_STRONGER, Time.Now + SECONDS_TO_RECOVER)
                    : (_player.GetFinalStat(EStatType.Damage) * STRONGER, double.PositiveInfinity);
        // No goal makes the task inactive, unless he is just stepping aside.
        if (!Context.CanAutoHunt)
            return null;
        if (_isHurt)
        {
            _prey = null;
            return EggHatcherManager.FindNearestHome(place);
        }
        var isFull = !UserManager.CheckAbsorbable(ECurrencyType.Meat);
        // With a load above 0.7 he looks 60 around him instead of 30.
        var detour = isFull || Fullness > NEARLY_FULL ? NEAR * 2 : NEAR;
        // The first answer wins, so the order is the priority. With a full load, pads, catches and
        // the hunt fall away, and null is returned if nothing else is within reach.
        return FindHatched(place, detour)
            ?? (isFull ? null : FindPad())
            ?? FindEgg(place, detour)
            ?? FindErrand(place, detour, isFull)
            ?? (isFull ? null : FindCatch(place, NEAR * 2) ?? FindHunt(place));
    }

    /// <summary>
    /// The first one in the list that is near enough, not the nearest.
    /// </summary>
    private static SceneObject? FindHatched(Vector3 place, float within) =>
        EggHatcherManager
            .GetEggHatchers()
            .FirstOrDefault(hatcher =>
                hatcher is { IsReadyHatch: true, Object.ActiveInHierarchy: true } && Vector3.Distance(hatcher.Position, place) < within
            )
            ?.Object;

    /// <summary>For which there is enough.</summary>
    private static SceneObject? FindPad() =>
        Pads.FirstOrDefault(static pad =>
            pad.CostType == EBuildingCostType.Free || CurrencyManager.CanAffordCost(pad.CurrencyType, pad.RemainingCost)
        )?.Object;

    /// <summary>
    /// Without a free hatcher he takes no egg, as he would have nowhere to carry it.
    /// </summary>
    private static SceneObject? FindEgg(Vector3 place, float within) =>
        EggHatcherManager.FindAvailableHatcher().Exists()
            ? SceneObject
                .FindAll<Nest>()
                .Where(nest => Vector3.Distance(nest.Object.Position, place) < within && Errands.HasEgg(nest.Object))
                .MinBy(nest => Vector3.DistanceSquared(nest.Object.Position, place))
                ?.Object
            : null;

    private SceneObject? FindErrand(Vector3 place, float within, bool isFull)
    {
        // Once he is there, the errand is pressed and forgotten, and the pause of 90 seconds
        // starts. The next check therefore returns null in the same call.
        if (_errand.Exists(out var there) && Errands.IsThere(there, place))
        {
            (_nextErrandAt, _errand) = (Time.Now + SECONDS_BETWEEN_ERRANDS, null);
            Errands.Press(there);
        }
        if (Time.Now < _nextErrandAt)
            return null;
        // Only what lies on the way is bound to the distance; farewells and journeys may be
        // anywhere, but journeys need room in the load. With nothing to choose from, MinBy gives
        // null and no errand is remembered.
        return _errand = Errands
            .OnTheWay.Where(goal => Vector3.Distance(goal.Position, place) < within)
            .Concat(Errands.Farewell)
            .Concat(isFull ? [] : Errands.WorthAJourney)
            .MinBy(goal => Vector3.DistanceSquared(goal.Position, place));
    }

    /// <summary>A creature that a station wants. It has no teeth worth mentioning, and flies away from whoever is slow.</summary>
    private SceneObject? FindCatch(Vector3 place, float within)
    {
        if (!IsFresh)
            return null;
        // The health that he can bite away in 60 rounds, or in 120 from level 15 on.
        var most = _player.GetFinalStat(EStatType.Damage) * _player.GetFinalStat(EStatType.Attack_Count) * BitesForABoss;
        return SceneObject
            .FindAll<GeneratorQuestEnemy>()
            .Find(one => !one.IsDead && one.MaxHP < most && Vector3.Distance(one.Object.Position, place) < within)
            ?.Object;
    }

    // ---- whom to bite

    /// <summary>
    /// Whoever is wanted and fell far away comes back when somebody looks there again. So do all others, where none is left.
    /// </summary>
    private SceneObject? FindHunt(Vector3 place)
    {
        // Must come first, because it renews _known and _ground for the lines below. Then a living
        // wanted animal wins over a fallen wanted one, that over any living prey, and that over
        // the fallen of his ground.
        var prey = FindPrey(place);
        return prey.Exists() && IsWanted(prey)
            ? prey.Object
            : FindFallen(place, IsWanted) ?? prey?.Object ?? FindFallen(place, enemy => enemy.ZoneID == _ground);
    }

    /// <summary>
    /// Only places more than 30 away count. Otherwise he would choose the spot where he already
    /// waits.
    /// </summary>
    private SceneObject? FindFallen(Vector3 place, Func<EnemyCharacter, bool> isMeant) =>
        _known
            .Where(enemy => enemy.IsDead && MayBeBack(enemy) && isMeant(enemy) && Vector3.Distance(enemy.Object.Position, place) > NEAR)
            .MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, place))
            ?.Object;

    /// <summary>Big ones take their time.</summary>
    private bool MayBeBack(EnemyCharacter enemy) =>
        !IsBig(enemy)
        || Chapter.CurrentChapter > 1
            && Time.Now > _seenDeadAt.GetValueOrDefault(enemy) + StaticsEnemyUnit.GetDataByType(enemy.EnemyType)!.GenDelaySec;

    /// <summary>
    /// Whom somebody wants beaten, then whoever carries treasure, then the nearest: where he is wanted, else in the newest zone where they
    /// are no danger any more. Far zones sleep, but one knows who lives there.
    /// </summary>
    private EnemyCharacter? FindPrey(Vector3 place)
    {
        if (_prey is { IsDestroyed: false, IsDead: false })
        {
            // A big one is kept until it is dead or gone, a small one at least until the next
            // look.
            if (Time.Now < _looksAgainAt || IsBig(_prey))
                return _prey;
            var distance = Vector3.Distance(_prey.Object.Position, place);
            // Compares with the distance noted at the last such check. From 20 to 19.5 he has
            // gained less than 1, so he lets it go for 12 seconds; from 20 to 18 he goes on.
            if (distance < NEAR && distance > _distance - 1 && !Context!.IsInAttackRange(_prey))
                (_letsGo, _forgivesAt) = (_prey, Time.Now + SECONDS_TO_FORGIVE); // nobody runs for long after a small one that is as fast
            _distance = distance;
        }
        _looksAgainAt = Time.Now + SECONDS_BETWEEN_LOOKS;
        _wanted.Clear();
        _wanted.UnionWith(QuestManager.GetTargetEnemyTypes());
        if (QuestManager.HasActiveQuestByCompletionType(EGlobalEventType.Kill_EvoEnemy))
            _wanted.Add((EEnemyType)QuestHelper.GetEvoEnemy());
        // The lowest rarity that any of these quests asks for. Without such a quest it is Unknown,
        // which IsWanted does not count.
        _wantedRarity =
            QuestManager
                .GetActiveQuestInsts(EGlobalEventType.Kill_RareOrHigher)
                ?.Select(static quest => (EEnemyRarityType)quest.CompletionParam)
                .DefaultIfEmpty(EEnemyRarityType.Unknown)
                .Min()
            ?? EEnemyRarityType.Unknown;
        _known.Clear();
        // Animals that are inactive only because something above them is switched off are kept, so
        // sleeping zones are known too. ActiveSelf leaves out those that are switched off
        // themselves.
        _known.AddRange(
            SceneObject.FindAll<EnemyCharacter>(includeInactive: true).Where(enemy => enemy.Object.ActiveSelf && IsPrey(enemy))
        );
        // He came to look, and it is still dead, so a big one has to wait its whole delay again.
        // With a GenDelaySec of 60 and a look at 200, it is worth a journey only after 260.
        foreach (var enemy in _known)
            if (enemy.IsDead && MayBeBack(enemy) && Vector3.Distance(enemy.Object.Position, place) < NEAR)
                _seenDeadAt[enemy] = Time.Now;
        // The highest zone with a small wanted animal. 0 stands for none and lets the next two
        // rules have their say.
        var ground = _known.Where(enemy => !IsBig(enemy) && IsWanted(enemy)).Select(static enemy => enemy.ZoneID).DefaultIfEmpty().Max();
        if (
            ground == 0
            && UserManager.LevelData.MaxExp == 0
            && QuestManager.GetActiveQuestInsts(EGlobalEventType.Kill_EnemyInZone) is { } favours
        ) // the newest zone makes nobody grow any more
            ground = _known
                .Where(enemy => !IsBig(enemy) && favours.Exists(quest => quest.CompletionParam == enemy.ZoneID))
                .Select(static enemy => enemy.ZoneID)
                .DefaultIfEmpty()
                .Max();
        // The highest zone with at least 12 small ones: with 14 in zone 3 and 5 in zone 4 he hunts
        // in zone 3. Where no zone has enough, it is zone 1.
        if (ground == 0)
            ground = _known
                .Where(static enemy => !IsBig(enemy))
                .GroupBy(static enemy => enemy.ZoneID)
                .Where(static zone => zone.Count() >= MANY)
                .Select(static zone => zone.Key)
                .DefaultIfEmpty(1)
                .Max();
        _ground = ground;
        // Big wanted ones may come from any zone, all others only from his ground. True sorts
        // before false here, so distance decides only among equals.
        return _prey = _known
            .Where(enemy =>
                !enemy.IsDead && (enemy != _letsGo || Time.Now > _forgivesAt) && (enemy.ZoneID == ground || IsBig(enemy) && IsWanted(enemy))
            )
            .OrderByDescending(IsWanted)
            .ThenByDescending(IsBig)
            .ThenBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, place))
            .FirstOrDefault();
    }

    /// <summary>Also those who will be back soon.</summary>
    private bool IsPrey(EnemyCharacter enemy) =>
        (!enemy.IsDead || StaticsEnemyUnit.GetDataByType(enemy.EnemyType)?.CanAutoRegen == true)
        && (
            IsMatch(enemy, BITES_FOR_A_SNACK)
            || IsFresh && IsBig(enemy) && (IsWanted(enemy) || UserManager.Level > 1) && IsMatch(enemy, BitesForABoss)
        )
        && ZoneManager.GetUnlockSpecificZone(enemy.ZoneID)
        && PlayerZoneHelper.CanStand(enemy.Object.Position);

    /// <summary>Also who only stands in the way of the bot shop.</summary>
    private bool IsWanted(EnemyCharacter enemy) =>
        _wanted.Contains(enemy.EnemyType)
        || _wantedRarity > EEnemyRarityType.Normal && enemy.Rarity >= _wantedRarity
        || StaticsEnemyUnit.GetDataByType(enemy.EnemyType)?.MaxDamage == 0;

    /// <summary>
    /// Above 0.7, twice the limit for being hurt, so that he has something to lose when he starts
    /// on a big one or a catch.
    /// </summary>
    private bool IsFresh => _player.RemainHPRatio > HURT * 2;

    private static float BitesForABoss => UserManager.Level < LEVEL_WITH_MANY_FRIENDS ? 60 : 120;

    /// <summary>
    /// An animal without data compares as null, which is not greater, so it counts as small.
    /// </summary>
    private static bool IsBig(EnemyCharacter enemy) => StaticsEnemyUnit.GetDataByType(enemy.EnemyType)?.Rarity > EEnemyRarityType.Normal;

    private bool IsMatch(EnemyCharacter enemy, float bites)
    {
        var damage = _player.GetFinalStat(EStatType.Damage);
        // A lesson holds while he is weaker than it demands and its time has not run out. It then
        // outweighs the sums below.
        if (_tooStrong.TryGetValue(enemy.EnemyType, out var lesson) && damage < lesson.Damage && Time.Now <= lesson.Until)
            return false;
        var isBeyond = Chapter.CurrentChapter > 1;
        // After the first chapter practice counts against everybody; in the first only against
        // small ones that are wanted.
        var practice = isBeyond || !IsBig(enemy) && IsWanted(enemy) ? PRACTICE : 1;
        var blow = StaticsEnemyUnit.GetDataByType(enemy.EnemyType)?.MaxDamage ?? 0;
        // With a damage of 10, 2 attacks and 4 bites, the animal must have less than 80 health, or
        // less than 280 with practice. At 100 health of his own, a blow of 11 is bearable in the
        // first chapter (9 blows make 99) and 12 is not; later 4.5 blows are enough, so 22 still
        // is. Without data the blow is 0 and only its health decides.
        return enemy.MaxHP < damage * _player.GetFinalStat(EStatType.Attack_Count) * bites * practice
            && blow * (isBeyond ? BLOWS_TO_SURVIVE / 2 : BLOWS_TO_SURVIVE) < _player.MaxHP;
    }

    /// <summary>
    /// Free pads, and those that still want some currency other than Ads. FindPad and IsSaving
    /// share this list, and it is searched anew each time it is used.
    /// </summary>
    private static IEnumerable<PurchasePlace> Pads =>
        SceneObject
            .FindAll<PurchasePlace>()
            .Where(static pad =>
                pad.Object.ActiveInHierarchy
                && pad
                    is { CostType: EBuildingCostType.Free }
                        or { CostType: EBuildingCostType.Currency, CurrencyType: not ECurrencyType.Ads, RemainingCost: > 0 }
            );

    /// <summary>Nobody spends on himself what a quest, a building, a helper, a bed or a lever will soon need.</summary>
    public static bool IsSaving(ECurrencyType currency) =>
        currency == ECurrencyType.Meat && QuestManager.HasActiveQuestByCompletionType(EGlobalEventType.CargoBot_UpgradeCount)
        || currency == ECurrencyType.Amber && QuestManager.HasActiveQuestByCompletionType(EGlobalEventType.Refine_Start)
        || currency is ECurrencyType.Amber or ECurrencyType.PurpleAmber
            && QuestManager.HasActiveQuestByCompletionType(EGlobalEventType.Upgrade_Sanctuary)
        || currency == ECurrencyType.Meat
            && Errands.WantedAbility(EAbilityCategory.Normal) is { } ability
            && !AbilityManager.CanAutoPlayPurchase(EAbilityCategory.Normal, ability)
        || Pads.Any(pad => pad.CurrencyType == currency && (IsNear(currency, pad.RemainingCost) || IsAskedFor(pad)))
        || AllyManagementManager
            .GetSlotList()
            .Any(bed => bed.SlotState == ESlotState.Unlocked && bed.UnlockPriceType == currency && IsNear(currency, bed.UnlockPrice))
        || Treats.IsSavingFor(currency);

    /// <summary>
    /// Near means less than four full loads of meat, or less than 150 of anything else. If he can
    /// carry 50 meat, he saves for prices below 200 and spends freely beside dearer ones.
    /// </summary>
    private static bool IsNear(ECurrencyType currency, int price) =>
        price < (currency == ECurrencyType.Meat ? UserManager.GetCargoCapacity(currency) * 4 : 150);

    /// <summary>A quest wants it built.</summary>
    private static bool IsAskedFor(PurchasePlace pad) =>
        QuestManager.GetActiveQuestInsts(EGlobalEventType.Build) is { } quests
        && SceneObject
            .FindAll<BuildingBase>()
            .Exists(house => house.Object.Get<Plot>()?.Pad == pad && quests.Exists(quest => quest.CompletionParam == house.Id));
}
