/*
 * Gives each page building its page and its notification mark. Entering or pressing the button
 * runs Interact in PageBuilding, which calls the ShowPage given here. The cave is pushed its mark
 * through an event, while the statue, talent and ability buildings work theirs out whenever
 * HasNotification is read. Ability buildings differ only in the category they hand to their base.
 * Chapter item buildings hold the place found in their model from OnSetActive to OnRelease, and
 * register it with the current chapter meanwhile.
 */
namespace Tallgrove.World;

/// <summary>The friends live here.</summary>
public sealed class Building_Cave : PageBuilding
{
    private const int FIRST_ONBOARDING_ID = 1005;

    protected override void OnInit()
    {
        // The event tells only of later changes, so the state is also read once by hand.
        AllyManagementManager.EvtNotificationStateChanged += RefreshNotificationState;
        RefreshNotificationState();
    }

    /// <summary>
    /// The event is static and would go on calling, and holding, a building that has been released.
    /// </summary>
    protected override void OnRelease() => AllyManagementManager.EvtNotificationStateChanged -= RefreshNotificationState;

    /// <summary>Says nothing before the guide has led the player in.</summary>
    public void RefreshNotificationState()
    {
        // Until both conditions hold the mark is left as it is, not cleared.
        if (_isActive && RenewOnboardingManager.IsComplete(FIRST_ONBOARDING_ID))
            SetHasNotification(AllyManagementManager.ShouldShowNotification());
    }

    protected override void ShowPage()
    {
        AllyManagementManager.ShowView();
        AnalyticsHelper.ProgressMeaningful.SendSpecificCaseEvent(AnalyticsHelper.ProgressMeaningful.ESpecificCaseEvent.EnterCave);
    }
}

/// <summary>Lets the player be one of the friends.</summary>
public sealed class Building_AllyTag : PageBuilding
{
    protected override void ShowPage() => AllyTagManager.ShowView(isSkipAnimation: false, null);
}

public sealed class Building_Statue : PageBuilding
{
    public override bool HasNotification => _isActive && AllyStatueGradeManager.CanUpgradeStatueTier();

    protected override void ShowPage() => AllyStatueGradeManager.ShowStatueView(isSkipAnimation: false, null);
}

public sealed class Building_Talent : PageBuilding
{
    public override bool HasNotification => _isActive && TalentManager.CanUpgradeTalent();

    protected override void ShowPage() => TalentManager.ShowView();
}

/// <summary>Teaches one kind of abilities.</summary>
public abstract class AbilityBuilding(EAbilityCategory category) : PageBuilding
{
    public override bool HasNotification => _isActive && AbilityManager.IsUpgradableInCategory(category);

    protected override void ShowPage() => AbilityManager.ShowAbilityPopup(category);
}

public sealed class Building_EvolutionChamber() : AbilityBuilding(EAbilityCategory.Special);

public sealed class Building_PurpleAmberRefinery() : AbilityBuilding(EAbilityCategory.PurpleAmber);

public sealed class Building_MutantMarket() : AbilityBuilding(EAbilityCategory.Mutant);

public sealed class Building_AncientTemple() : AbilityBuilding(EAbilityCategory.Ancient);

/// <summary>Where the finds of a chapter come together.</summary>
public abstract class ChapterItemBuilding : PageBuilding
{
    private ChapterItemPlace? _place;

    protected override void OnSetActive()
    {
        // A place already held ends the call, so a repeated activation does not run Init or
        // AddPlace again before OnRelease has let the place go.
        if (_place.Exists() || !(_model as ChapterItemPlace).Exists(out _place))
            return;
        _place.Init();
        ChapterItemManager.AddPlace(Chapter.CurrentChapter, _place);
    }

    protected override void OnRelease()
    {
        ChapterItemManager.RemovePlace(Chapter.CurrentChapter, _place);
        _place = null;
    }

    protected override void ShowPage()
    {
        // Without a place in the model there is no item type to ask for, so nothing opens.
        if (_place.Exists())
            ChapterItemManager.ShowPopup(_place.ChapterItemType);
    }
}

public sealed class Building_AncientStone : ChapterItemBuilding;

public sealed class Building_EssencePlace : ChapterItemBuilding;
