namespace Tallgrove.Tests.Game;

/// <summary>Does what a new player is shown, and else what anybody would do who likes it here.</summary>
internal sealed class GuidedPlayer
{
    private const int CAVE = 13;
    private const double SECONDS_BETWEEN_PAGES = 20, SECONDS_BETWEEN_QUESTIONS = 0.25, SECONDS_TO_READ = 2;

    private double _toldAt = double.PositiveInfinity, _looksAgainAt, _asksAgainAt, _readsUntil;
    private object? _page;
    private bool _hasBegun;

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
        if (IsReading || IsStubborn && RenewOnboardingManager.HasUiGuide)
            AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        else if ((isFree || _hasBegun || PopupManager.HasShowing) && !AutoPlayManager.IsRunning)
        {
            _hasBegun = true;
            AutoPlayManager.Instance.Init(EDefaultType.Autoplay, null); // a chapter that begins at once has not done so
            AutoPlayManager.Instance.SetDefaultType(EDefaultType.Autoplay);
        }
        if (isFree && StageHelper.GetPlayer().Exists(out var player))
            Live(player);
        if (Time.Now < _asksAgainAt)
            return;
        _asksAgainAt = Time.Now + SECONDS_BETWEEN_QUESTIONS;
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
        CareForFriends();
        if (BuildingManager.IsBuildingActive(CAVE) && AllyManagementManager.AllySet?.Values.Any(AllyManagementManager.CanAutoPlayUpgrade) == true)
            AllyManagementManager.ShowView();
        else if (TalentManager.CanUpgradeTalent() && BuildingManager.IsBuildingActive(10))
            TalentManager.ShowView();
        else if (AbilityManager.IsCategoryContentActive(EAbilityCategory.Special) && !Habits.IsSaving(ECurrencyType.Amber) && AbilityManager.IsUpgradableInCategory(EAbilityCategory.Special))
            AbilityManager.ShowAbilityPopup(EAbilityCategory.Special);
        else if (IngameButtonManager.IsShown(EIngameButtonType.NormalUpgrade) && !Habits.IsSaving(ECurrencyType.Meat) && AbilityManager.IsUpgradableInCategory(EAbilityCategory.Normal))
            AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
    }

    /// <summary>All that can have a bed in the cave, the strongest first.</summary>
    private static void CareForFriends()
    {
        if (!BuildingManager.IsBuildingActive(CAVE) || AllyManagementManager.Loaded is not { } cave)
            return;
        foreach (var slot in AllyManagementManager.GetSlotList())
            if (slot.SlotState == ESlotState.Unlocked && CurrencyManager.CanAffordCost(slot.UnlockPriceType, slot.UnlockPrice))
                cave.UnlockSlot(slot);
        if (AllyManagementManager.HasAutoSetNotice)
            cave.TryAutoEquipTeam();
    }

    /// <summary>Nobody presses in the moment in which something appears.</summary>
    private bool IsReading
    {
        get
        {
            object? page = PopupManager.GetShowingAutoPlayables().LastOrDefault();
            if (page != _page)
                (_page, _readsUntil) = (page, page is null ? 0 : Time.UnscaledNow + SECONDS_TO_READ);
            return Time.UnscaledNow < _readsUntil;
        }
    }

    private static bool IsBusy => GlobalScheduler.HasSchedule || PopupManager.HasShowing || RenewOnboardingManager.HasUiGuide || RenewOnboardingManager.IsFocusingOnboardingTarget;

    /// <summary>An arrow, a message, a card or a popup says it.</summary>
    private static bool IsTold => PopupManager.HasShowing || RenewOnboardingManager.HasUiGuide || RenewOnboardingManager.IsArrowPlaying || RenewOnboardingManager.IsFocusingOnboardingTarget
        || MainScreen.IsHidden || SceneObject.FindAll<QuestCard>().Exists(static card => card.IsValid);
}
