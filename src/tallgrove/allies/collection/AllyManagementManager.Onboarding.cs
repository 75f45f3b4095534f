/*
 * Leads the player through his first visit to the cave and later prepares a guide about evolution
 * stones. PlayOnboarding closes an interrupted guide, lets the guided friend join, registers the
 * walk built by MakeWalk and plays it. The walk finds its buttons through Cave and Page and judges
 * its progress by the state of beds, friend and screens. Before a purchase, PayForBed and
 * PayForLevel hand out currency through Give, which remembers each present in the event counts.
 * Progress is kept twice, as phases in AllyOnboardingManager and as a task in
 * RenewOnboardingManager, and both have to be completed.
 */
namespace Tallgrove.Allies;

/// <summary>
/// The first visit to the cave: a bed for the first friend, a first level for it, and the way out. Later the first rare friend, and what it
/// grows with.
/// </summary>
public sealed partial class AllyManagementManager
{
    private const int ONB_STEP_ID = 1006;
    private const int WAY_STEP_ID = 1005;
    private const int EVOSTONE_ONB_ID = 6002;
    /// <summary>
    /// This and the next are parameters of the StartOnboarding count, by which IsGiven knows a
    /// present again. With another number a player could get the same present twice.
    /// </summary>
    private const int BED_PRESENT = 10061;
    private const int LEVEL_PRESENT = 10062;
    private const float BESIDE_THE_PRICE = 62; // the hand comes from the right
    private const string ONBOARDING_DETAIL = "onboarding";

    private static readonly EOnboardingType[] s_phases =
    [
        EOnboardingType.Ally_Start,
        EOnboardingType.Ally_SlotOpen,
        EOnboardingType.Ally_Equip,
        EOnboardingType.Ally_LevelUp,
        EOnboardingType.Ally_End,
    ];

    /// <summary>
    /// Kept so that a later visit plays the registered walk again instead of registering a second
    /// one.
    /// </summary>
    private OnboardingRunTimeTask_Walk? _walk;

    public static bool IsOnboardingPlaying => RenewOnboardingManager.IsPlaying(ONB_STEP_ID);

    /// <summary>When the cave's screen has come.</summary>
    private void PlayOnboarding()
    {
        RenewOnboardingManager.CompleteForced(WAY_STEP_ID); // it only asked him to come in
        // Comes before the check below, so that a guide broken off near its end is closed and not
        // played from the start.
        TryRecoverInterruptedAllyOnboarding();
        var guided = DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID);
        if (RenewOnboardingManager.IsComplete(ONB_STEP_ID) || GetAlly(guided) is not { } friend)
            return;
        TryCollectAlly(friend.ID);
        // CanGoOn is false when the present has been given and its price can no longer be paid. A
        // friend on an expedition may not be put to bed either, so in both cases the guide waits
        // for a later visit.
        if (!CanGoOn(friend) || IsAllyDispatching(friend.ID))
            return;
        if (_walk is not { IsRegistered: true })
        {
            AllyOnboardingManager.Complete(EOnboardingType.Ally_Start);
            _walk = MakeWalk(friend);
            RenewOnboardingManager.RegistTask(_walk, new OnboardingTaskData(ONB_STEP_ID, 1));
            SendFunnelHelper.SendTutorialBySpecificCase(8);
        }
        RenewOnboardingManager.TryPlay(ONB_STEP_ID);
    }

    /// <summary>He was led to the end and left before it was noted, or has found out without us.</summary>
    private bool ShouldSkipAllyOnboarding =>
        AllyOnboardingManager.IsComplete(EOnboardingType.Ally_LevelUp)
        || AllyOnboardingManager.IsComplete(EOnboardingType.Ally_End)
        || _slots.Exists(static slot => slot.IsEquipped && GetAlly(slot.AllyID) is { Level: > 1 });

    /// <summary>Also when the game starts.</summary>
    private void TryRecoverInterruptedAllyOnboarding()
    {
        if (RenewOnboardingManager.IsComplete(ONB_STEP_ID) || !ShouldSkipAllyOnboarding)
            return;
        AllyOnboardingManager.Complete(s_phases);
        RenewOnboardingManager.CompleteForced(ONB_STEP_ID);
    }

    /// <summary>
    /// Builds the steps in the order of play: open a bed, open the friend's page, read it, equip,
    /// return to the card, level up, close the page, close the cave. A step gets a lookup for its
    /// target, since screens come and go, and a condition that reads the real state, so it also
    /// holds when the player got there by another way.
    /// </summary>
    private OnboardingRunTimeTask_Walk MakeWalk(IAllyInst friend)
    {
        // Shared by the lookup and the condition of the third step; it lives with this walk and is
        // not saved.
        var isPageRead = false;
        return new(
            new GuidedPress(
                () => FirstLocked is { } bed ? Cave?.Onboarding_SlotView(bed) : null,
                () => _slots.Exists(static slot => !slot.IsLocked)
            )
            {
                HandEulerZ = BESIDE_THE_PRICE,
                Prepare = PayForBed,
                Then = static () => AllyOnboardingManager.Complete(EOnboardingType.Ally_SlotOpen),
                Rest = 1.3f,
            },
            new GuidedPress(() => Cave?.Onboarding_CollectionCardView(friend), () => friend.IsEquipped || IsPageOpen),
            new GuidedPress(
                () => Page?.Onboarding_Popup is { } page ? new OnboardingInfo(page.RTF, () => isPageRead = true) : null,
                () => friend.IsEquipped || isPageRead
            )
            {
                Hand = static () => null,
                Text = LocaleKey.TAP_TO_CONTINUE,
            },
            new GuidedPress(() => Page?.Onboarding_EquipButton, () => friend.IsEquipped && !IsPageOpen)
            {
                Hand = () => Page?.GuideHand_EquipButton,
                Then = static () => AllyOnboardingManager.Complete(EOnboardingType.Ally_Equip),
                Rest = 1.3f,
            },
            new GuidedPress(() => Cave?.Onboarding_CollectionCardView(friend), () => friend.Level > 1 || IsPageOpen)
            {
                Prepare = () => PayForLevel(friend),
            },
            new GuidedPress(() => Page?.Onboarding_UpgradeButton, () => friend.Level > 1)
            {
                Hand = () => Page?.GuideHand_UpgradeButton,
                Prepare = () => PayForLevel(friend),
                Then = static () => AllyOnboardingManager.Complete(EOnboardingType.Ally_LevelUp),
                Rest = 1.9f,
            },
            new GuidedPress(() => Page?.Onboarding_CloseButton, () => !IsPageOpen) { HandEulerZ = GuidedPress.CLOSE_HAND_EULER_Z },
            new GuidedPress(() => Cave?.Onboarding_CloseButton, static () => !IsVisibleView)
            {
                HandEulerZ = GuidedPress.CLOSE_HAND_EULER_Z,
                Then = static () =>
                {
                    SendFunnelHelper.SendTutorialBySpecificCase(10);
                    // No earlier step completes Ally_End; the other phases are named again, which
                    // closes one that was missed.
                    AllyOnboardingManager.Complete(s_phases);
                },
            }
        );
    }

    /// <summary>Not before the next start: its egg has been spectacle enough.</summary>
    public static void RegistStoneGuide(OnboardingInfo? caveButton)
    {
        if (Loaded is not { _viewController: { } screens } manager)
            return;
        if (RenewOnboardingManager.IsComplete(EVOSTONE_ONB_ID) || !RenewOnboardingManager.CheckCondition(EVOSTONE_ONB_ID))
            return;
        var friends = manager._allyDict.Values.Where(static ally =>
            ally is { IsCollected: true, IsModelLoadable: true, UpgradePriceType: ECurrencyType.EvolutionStone }
        );
        // MaxBy ranks true above false: a friend with the cards for a level is preferred,
        // otherwise the first of them is taken, and with none the result is null.
        if (friends.MaxBy(static ally => ally is { IsFillExp: true, IsMaxLevel: false }) is not { } friend)
            return;
        // Declared first because the action has to complete the very task it belongs to; the
        // lambda reads the variable when it runs, not when it is made.
        OnboardingRunTimeTask_CustomAction explain = null!;
        explain = new OnboardingRunTimeTask_CustomAction(() => screens.ExplainStones(friend, explain.CompleteForced), null);
        RenewOnboardingManager.RegistTask(explain, new OnboardingTaskData(EVOSTONE_ONB_ID, 2));
        OnboardingRunTimeTask_GuideBtn.RegistFirst(EVOSTONE_ONB_ID, caveButton);
    }

    private AllyManagementPopup? Cave => _viewController?.MainPopup;
    /// <summary>
    /// Null until the page has finished appearing, while IsPageOpen looks at IsShowing alone; so
    /// the walk finds no button on a page still in motion.
    /// </summary>
    private AllyDetailPopup? Page => _viewController is { IsDetailShowAnimationComplete: true } controller ? controller.DetailPopup : null;
    private bool IsPageOpen => _viewController?.DetailPopup is { IsShowing: true };
    private IAllySlotInst? FirstLocked => _slots.Find(static slot => slot.IsLocked);

    /// <summary>What is missing is given once: whoever spends it elsewhere is led on when he can pay himself.</summary>
    private bool CanGoOn(IAllyInst friend) =>
        _slots.Exists(static slot => !slot.IsLocked)
            ? !IsGiven(LEVEL_PRESENT) || CurrencyManager.CanAffordCost(friend.UpgradePriceType, friend.UpgradePrice)
            : !IsGiven(BED_PRESENT) || FirstLocked is { } bed && CurrencyManager.CanAffordCost(bed.UnlockPriceType, bed.UnlockPrice);

    private static bool IsGiven(int present) => EventCollector.HasEventCountWithParam(EGlobalEventType.StartOnboarding, present);

    private void PayForBed()
    {
        if (FirstLocked is { } bed)
            Give(BED_PRESENT, bed.UnlockPriceType, bed.UnlockPrice);
    }

    private void PayForLevel(IAllyInst friend)
    {
        CurrencyHUD.Quietly(() => Give(LEVEL_PRESENT, friend.UpgradePriceType, friend.UpgradePrice)); // he is to look at his friend
        // With 10 cards needed and 4 held, 6 are added. Two steps of the walk prepare with this
        // method, and a repeat finds nothing missing.
        if (friend.NeedUpgradeExp - friend.Exp is > 0 and var missing)
            TryAddAllyExp(friend.ID, missing, EEarnLocationType.unknown, "", -1, autoCollect: true, null);
        Cave?.RefreshView(); // its card shows that he can grow
    }

    /// <summary>As much as is missing.</summary>
    private static void Give(int present, ECurrencyType currency, int price)
    {
        if (CurrencyManager.CanAffordCost(currency, price) || IsGiven(present))
            return;
        // Noted before the currency is handed over, so a break in between cannot lead to a second
        // present.
        EventCollector.AddEventCount(EGlobalEventType.StartOnboarding, 1, present);
        // The whole price is given, not the difference: at a price of 100 with 30 in hand, Get
        // receives 100.
        CurrencyManager.Get(currency, price, new GetSource(EEarnLocationType.free, ONBOARDING_DETAIL), isSaveImmediately: true);
        if (currency.ConvertToEventType(isSpendingEvent: false) is var earned and not EGlobalEventType.Unknown)
            EventCollector.AddEventCount(earned, price, (int)EGettingCurrencyMethod.Onboarding);
    }
}
