using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>What anybody does here whom nobody tells what to do: heals, fetches eggs, builds, and looks for what is worth biting.</summary>
internal sealed class Habits : AutoPlayTask
{
    private const int ORDER = 1000;
    private const float HURT = 0.35f, WELL = 0.95f, BITES_FOR_A_SNACK = 12, BITES_FOR_A_BOSS = 60;
    private const double PATIENCE = 4, STEP_ASIDE = 1.5;

    private PlayableCharacter _player = null!;
    private SceneObject? _goal, _wanted;
    private double _givesUpAt, _stepsAsideUntil;
    private bool _isHurt;

    public override bool IsActive => IsActiveAndEnabled && Context is not null && !GlobalScheduler.HasSchedule && !PopupManager.HasShowing && !RenewOnboardingManager.HasUiGuide
        && !RenewOnboardingManager.IsFocusingOnboardingTarget && (Time.Now < _stepsAsideUntil || FindGoal().Exists());
    public override bool IsReady => IsActive;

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

    protected override void Reset() => _goal = null;

    /// <summary>What notices only who comes in needs somebody who goes out again.</summary>
    private void GoTo(SceneObject goal)
    {
        Tell("Habits", $"{(_isHurt ? "home, hurt" : "to")} {goal.Name}");
        if (_player.IsPurchasing)
        {
            Context!.StopMovement();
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

    private SceneObject? FindGoal()
    {
        var place = Context!.Position;
        _isHurt = _player.RemainHPRatio < (_isHurt ? WELL : HURT);
        if (_isHurt)
            return EggHatcherManager.FindNearestHome(place);
        if (!Context.CanAutoHunt || !UserManager.CheckAbsorbable(ECurrencyType.Meat))
            return null; // home first, and hunters know the way
        return FindHatched() ?? FindPad() ?? FindEgg(place) ?? FindWanted() ?? FindHuntingGround();
    }

    private static SceneObject? FindHatched() => EggHatcherManager.GetEggHatchers().FirstOrDefault(static hatcher => hatcher is { IsReadyHatch: true, Object.ActiveInHierarchy: true })?.Object;

    /// <summary>For which there is enough.</summary>
    private static SceneObject? FindPad() => Pads.FirstOrDefault(static pad => CurrencyManager.CanAffordCost(pad.CurrencyType, pad.RemainingCost))?.Object;

    private static SceneObject? FindEgg(Vector3 place) => EggHatcherManager.FindAvailableHatcher().Exists()
        ? SceneObject.FindAll<Nest>().Where(static nest => nest.Object.GetInChildren<Egg>() is { Object.ActiveInHierarchy: true }).MinBy(nest => Vector3.DistanceSquared(nest.Object.Position, place))?.Object : null;

    /// <summary>Whom somebody wants beaten, if that is no madness yet.</summary>
    private SceneObject? FindWanted() => _player.RemainHPRatio > HURT * 2 || _wanted.Exists() ? _wanted = QuestManager.GetTargetEnemyTypes().Select(static type => QuestManager.FindEnemy((int)type))
        .FirstOrDefault(enemy => enemy.Exists() && enemy.Get<EnemyCharacter>() is { } one && IsMatch(one, BITES_FOR_A_BOSS) && PlayerZoneHelper.CanStand(enemy.Position)) : null;

    /// <summary>Into the thick of the newest zone whose animals are no match any more.</summary>
    private SceneObject? FindHuntingGround()
    {
        var prey = SceneObject.FindAll<EnemyCharacter>().FindAll(enemy => !enemy.IsDead && IsMatch(enemy, BITES_FOR_A_SNACK) && ZoneManager.GetUnlockSpecificZone(enemy.ZoneID)
            && PlayerZoneHelper.CanStand(enemy.Object.Position));
        if (prey.Count == 0 || prey.Max(static enemy => enemy.ZoneID) is var newest && newest == ZoneManager.GetCurStage())
            return null;
        prey.RemoveAll(enemy => enemy.ZoneID != newest);
        var middle = prey.Aggregate(Vector3.Zero, static (sum, enemy) => sum + enemy.Object.Position) / prey.Count;
        return prey.MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, middle))!.Object;
    }

    private bool IsMatch(EnemyCharacter enemy, float bites) => enemy.MaxHP < _player.GetFinalStat(EStatType.Damage) * bites;

    private static IEnumerable<PurchasePlace> Pads => SceneObject.FindAll<PurchasePlace>().Where(static pad => pad.Object.ActiveInHierarchy && pad.RemainingCost > 0
        && pad is { CostType: EBuildingCostType.Currency, CurrencyType: not ECurrencyType.Ads });

    /// <summary>Nobody spends on himself what a building will soon need.</summary>
    public static bool IsSaving => Pads.Any(static pad => pad.CurrencyType == ECurrencyType.Meat && pad.RemainingCost < UserManager.GetCargoCapacity(ECurrencyType.Meat) * 4);
}
