using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>
/// What a sensible person does here whom nobody tells what to do: hunts in the newest place where he is a match for the animals,
/// and sees to eggs and houses when he is near them or on his way home.
/// </summary>
internal sealed class Habits : AutoPlayTask
{
    private const int ORDER = 1000;
    private const float HURT = 0.35f, WELL = 0.95f, BITES_FOR_A_SNACK = 10, BITES_FOR_A_BOSS = 100, BLOWS_TO_SURVIVE = 9, NEARLY_FULL = 0.7f, NEAR = 30;
    private const double PATIENCE = 4, STEP_ASIDE = 1.5, SECONDS_BETWEEN_LOOKS = 2;

    private readonly List<EnemyCharacter> _known = [];
    private PlayableCharacter _player = null!;
    private SceneObject? _goal;
    private EnemyCharacter? _prey;
    private double _givesUpAt, _stepsAsideUntil, _looksAgainAt;
    private bool _isHurt;

    public override bool IsActive => IsActiveAndEnabled && Context is not null && !GlobalScheduler.HasSchedule && !PopupManager.HasShowing && !RenewOnboardingManager.HasUiGuide
        && !RenewOnboardingManager.IsFocusingOnboardingTarget && (Time.Now < _stepsAsideUntil || FindGoal().Exists()) && !SceneObject.FindAll<QuestCard>().Exists(static card => card.IsReady);
    public override bool IsReady => IsActive;

    private static float Fullness => (float)UserManager.GetCargoAmount(ECurrencyType.Meat) / Math.Max(1, UserManager.GetCargoCapacity(ECurrencyType.Meat));

    public void Init(PlayableCharacter player)
    {
        _player = player;
        Begin(player.CreateAutoHuntContext());
    }

    public override int GetOrder() => ORDER;

    public override void AutoPlay(Action? onDone)
    {
        if (Time.Now >= _stepsAsideUntil && FindGoal().Exists(out var goal))
            GoTo(goal);
        onDone?.Invoke();
    }

    protected override void Reset() => (_goal, _prey) = (null, null);

    /// <summary>What notices only who comes in needs somebody who goes out again.</summary>
    private void GoTo(SceneObject goal)
    {
        Tell("Habits", $"{(_isHurt ? "home, hurt" : "to")} {goal.Name}");
        if (_player.IsPurchasing || _prey.Exists() && goal == _prey.Object && Context!.IsInAttackRange(_prey))
        {
            Context!.StopMovement();
            _givesUpAt = Time.Now + PATIENCE;
            return;
        }
        if (_goal != goal || !Context!.IsArrived)
            _givesUpAt = Time.Now + PATIENCE;
        _goal = goal;
        if (Time.Now < _givesUpAt)
        {
            Context!.MoveToDestination(goal.Position);
            return;
        }
        _stepsAsideUntil = Time.Now + STEP_ASIDE;
        Context!.MoveToDestination(goal.Position + Vector3.Transform(new Vector3(12, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, (float)Time.Now)));
    }

    /// <summary>None: whoever plays by himself carries home what he has.</summary>
    private SceneObject? FindGoal()
    {
        var place = Context!.Position;
        _isHurt = _player.RemainHPRatio < (_isHurt ? WELL : HURT);
        if (!Context.CanAutoHunt)
            return null;
        if (_isHurt)
            return EggHatcherManager.FindNearestHome(place);
        var isFull = !UserManager.CheckAbsorbable(ECurrencyType.Meat);
        var detour = isFull || Fullness > NEARLY_FULL ? NEAR * 2 : NEAR;
        return FindHatched(place, detour) ?? (isFull ? null : FindPad()) ?? FindEgg(place, detour) ?? (isFull ? null : (FindWanted() ?? FindPrey(place))?.Object);
    }

    private static SceneObject? FindHatched(Vector3 place, float within) => EggHatcherManager.GetEggHatchers()
        .FirstOrDefault(hatcher => hatcher is { IsReadyHatch: true, Object.ActiveInHierarchy: true } && Vector3.Distance(hatcher.Position, place) < within)?.Object;

    /// <summary>For which there is enough.</summary>
    private static SceneObject? FindPad() => Pads.FirstOrDefault(static pad => CurrencyManager.CanAffordCost(pad.CurrencyType, pad.RemainingCost))?.Object;

    private static SceneObject? FindEgg(Vector3 place, float within) => EggHatcherManager.FindAvailableHatcher().Exists()
        ? SceneObject.FindAll<Nest>().Where(nest => Vector3.Distance(nest.Object.Position, place) < within && nest.Object.GetInChildren<Egg>() is { Object.ActiveInHierarchy: true })
            .MinBy(nest => Vector3.DistanceSquared(nest.Object.Position, place))?.Object : null;

    // ---- whom to bite

    /// <summary>Whom somebody wants beaten, if that is no madness yet.</summary>
    private EnemyCharacter? FindWanted()
    {
        foreach (var type in QuestManager.GetTargetEnemyTypes())
            if (QuestManager.FindEnemy((int)type).Exists(out var enemy) && enemy.Get<EnemyCharacter>() is { } one && (IsFresh || one == _prey) && IsMatch(one, BITES_FOR_A_BOSS) && PlayerZoneHelper.CanStand(enemy.Position))
                return _prey = one;
        return null;
    }

    /// <summary>
    /// The nearest in the newest zone where they are no danger any more, and whoever carries treasure there. Far zones sleep, but one knows who lives there.
    /// </summary>
    private EnemyCharacter? FindPrey(Vector3 place)
    {
        if (_prey is { IsDestroyed: false, IsDead: false } && (Time.Now < _looksAgainAt || IsBig(_prey)))
            return _prey;
        _looksAgainAt = Time.Now + SECONDS_BETWEEN_LOOKS;
        _known.Clear();
        _known.AddRange(SceneObject.FindAll<EnemyCharacter>(includeInactive: true).Where(enemy => enemy is { IsDead: false, Object.ActiveSelf: true }
            && (IsMatch(enemy, BITES_FOR_A_SNACK) || IsBig(enemy) && IsFresh && UserManager.Level > 1 && IsMatch(enemy, BITES_FOR_A_BOSS))
            && ZoneManager.GetUnlockSpecificZone(enemy.ZoneID) && PlayerZoneHelper.CanStand(enemy.Object.Position)));
        var newest = _known.Where(static enemy => !IsBig(enemy)).Select(static enemy => enemy.ZoneID).DefaultIfEmpty().Max();
        return _prey = _known.Where(enemy => enemy.ZoneID == newest).OrderByDescending(IsBig).ThenBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, place)).FirstOrDefault();
    }

    private bool IsFresh => _player.RemainHPRatio > HURT * 2;

    private static bool IsBig(EnemyCharacter enemy) => StaticsEnemyUnit.GetDataByType(enemy.EnemyType)?.Rarity > EEnemyRarityType.Normal;

    private bool IsMatch(EnemyCharacter enemy, float bites) => enemy.MaxHP < _player.GetFinalStat(EStatType.Damage) * bites
        && (StaticsEnemyUnit.GetDataByType(enemy.EnemyType)?.MaxDamage ?? 0) * BLOWS_TO_SURVIVE < _player.MaxHP;

    private static IEnumerable<PurchasePlace> Pads => SceneObject.FindAll<PurchasePlace>().Where(static pad => pad.Object.ActiveInHierarchy && pad.RemainingCost > 0
        && pad is { CostType: EBuildingCostType.Currency, CurrencyType: not ECurrencyType.Ads });

    /// <summary>Nobody spends on himself what a building will soon need.</summary>
    public static bool IsSaving(ECurrencyType currency) => Pads.Any(pad => pad.CurrencyType == currency && (currency != ECurrencyType.Meat || pad.RemainingCost < UserManager.GetCargoCapacity(currency) * 4));
}
