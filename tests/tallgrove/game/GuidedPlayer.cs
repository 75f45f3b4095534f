namespace Tallgrove.Tests.Game;

/// <summary>Does what a new player is shown, and else what anybody would do who likes it here.</summary>
internal sealed class GuidedPlayer
{
    private const double SECONDS_BETWEEN_PAGES = 20;

    private double _toldAt = double.PositiveInfinity, _looksAgainAt;

    /// <summary>The longest time for which nothing told the player what to do.</summary>
    public double LongestDoubt { get; private set; }

    /// <summary>Does everything but press what lies in the light.</summary>
    public bool IsStubborn { get; init; }

    /// <summary>Before the game begins.</summary>
    public GuidedPlayer() => AutoPlayManager.IsAvailable = true;

    /// <summary>Each frame.</summary>
    public void Step()
    {
        var isFree = GameManager.CurrentStateKey == GameManagerStateType.InGame;
        if (IsStubborn && RenewOnboardingManager.HasUiGuide)
            AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        else if (isFree && !AutoPlayManager.IsRunning)
        {
            AutoPlayManager.Instance.Init(EDefaultType.Autoplay, null); // a chapter that begins at once has not done so
            AutoPlayManager.Instance.SetDefaultType(EDefaultType.Autoplay);
        }
        if (isFree && StageHelper.GetPlayer().Exists(out var player))
            Live(player);
        if (!isFree || IsTold)
            _toldAt = Time.Now;
        LongestDoubt = Math.Max(LongestDoubt, Time.Now - _toldAt);
    }

    private void Live(PlayableCharacter player)
    {
        if (!player.Object.Get<Habits>().Exists())
            player.Object.Add<Habits>().Init(player);
        if (Time.Now < _looksAgainAt || MainScreen.IsHidden || IsBusy || player.IsCarry)
            return;
        _looksAgainAt = Time.Now + SECONDS_BETWEEN_PAGES;
        if (TalentManager.CanUpgradeTalent() && BuildingManager.IsBuildingActive(10))
            TalentManager.ShowView();
        else if (AbilityManager.IsCategoryContentActive(EAbilityCategory.Special) && AbilityManager.IsUpgradableInCategory(EAbilityCategory.Special))
            AbilityManager.ShowAbilityPopup(EAbilityCategory.Special);
        else if (IngameButtonManager.IsShown(EIngameButtonType.NormalUpgrade) && !Habits.IsSaving && AbilityManager.IsUpgradableInCategory(EAbilityCategory.Normal))
            AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
    }

    private static bool IsBusy => GlobalScheduler.HasSchedule || PopupManager.HasShowing || RenewOnboardingManager.HasUiGuide || RenewOnboardingManager.IsFocusingOnboardingTarget;

    /// <summary>An arrow, a message, a card or a popup says it.</summary>
    private static bool IsTold => PopupManager.HasShowing || RenewOnboardingManager.HasUiGuide || RenewOnboardingManager.IsArrowPlaying || RenewOnboardingManager.IsFocusingOnboardingTarget
        || MainScreen.IsHidden || SceneObject.FindAll<QuestCard>().Exists(static card => card.IsValid);
}
