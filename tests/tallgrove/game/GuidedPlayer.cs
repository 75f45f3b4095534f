using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>Does what a new player is shown: follows arrows, presses what lies in the light, answers, and else bites what is near.</summary>
internal sealed class GuidedPlayer
{
    private const double Pause = 0.5;

    private IAutoHuntContext? _legs;
    private double _next, _toldAt = double.PositiveInfinity;

    /// <summary>The longest time for which nothing told the player what to do.</summary>
    public double LongestDoubt { get; private set; }

    /// <summary>Each frame.</summary>
    public void Step()
    {
        var isFree = GameManager.CurrentStateKey == GameManagerStateType.InGame;
        if (!isFree || IsTold)
            _toldAt = Time.Now;
        LongestDoubt = Math.Max(LongestDoubt, Time.Now - _toldAt);
        if (Time.Now < _next)
            return;
        _next = Time.Now + Pause;
        if (RenewOnboardingManager.Blind is { IsReady: true } blind)
            blind.AutoPlay(null);
        else if (PopupManager.HasShowing)
            PopupManager.GetShowingAutoPlayables().FirstOrDefault(static popup => popup.IsActive && popup.IsReady)?.AutoPlay(null);
        else if (isFree && StageHelper.GetPlayer().Exists(out var player))
            Go(player);
    }

    private void Go(PlayableCharacter player)
    {
        _legs ??= player.CreateAutoHuntContext();
        if (SceneObject.FindAll<QuestCard>().Find(static card => card.IsClaimable && card.IsReady).Exists(out var card))
            card.AutoPlay(null);
        else if (SceneObject.FindAll<OnboardingMonoTask_NavigateArrow>().Find(static arrow => arrow.IsActive).Exists(out var arrow))
            arrow.AutoPlay(null);
        else if (!UserManager.CheckAbsorbable(ECurrencyType.Meat) && EggHatcherManager.FindNearestHome(player.Object.Position).Exists(out var home))
            _legs.MoveToDestination(home.Position);
        else if (NearestPrey(player.Object.Position) is { } prey)
            _legs.MoveToDestination(prey.Object.Position);
    }

    /// <summary>An arrow, a message, a card or a popup says it.</summary>
    private static bool IsTold => PopupManager.HasShowing || RenewOnboardingManager.HasUiGuide || RenewOnboardingManager.IsArrowPlaying || RenewOnboardingManager.IsFocusingOnboardingTarget
        || MainScreen.IsHidden || SceneObject.FindAll<QuestCard>().Exists(static card => card.IsValid);

    private static EnemyCharacter? NearestPrey(Vector3 place) => SceneObject.FindAll<EnemyCharacter>().Where(static enemy => !enemy.IsDead && enemy.ZoneID == 1)
        .MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, place));
}
