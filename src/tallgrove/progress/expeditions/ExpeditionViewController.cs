/*
 * Opens and closes the expedition button, the main popup and the formation popup, and passes the
 * player's choices on to ExpeditionManager, which decides whether they succeed. CreateButtonView
 * registers the button and the tab; from then on either of them leads to ShowMainPopup, and a
 * region chosen there leads to ShowFormationPopup. The contexts built here carry the popups'
 * requests back as delegates. Both popups are created when first needed and kept in their fields,
 * so their Data is written again before each Show. Release takes back the registrations and
 * destroys both popups.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>The screens of the journeys: a button, a page with all places, and one on which a team is put together.</summary>
public sealed class ExpeditionViewController
{
    private const ETabContentType EXPEDITION_TAB_CONTENT_TYPE = ETabContentType.Contents_Expedition;
    private const string BUTTON_PATH = "Expedition/ExpeditionBtnView";
    private const float TOAST_SECONDS = 2;

    private static readonly Vector3 s_cinematicStartScale = new(2, 2, 1);

    private readonly ExpeditionManager _manager;
    private readonly ExpeditionOnboardingController _onboardingController;
    private ExpeditionBtnView? _expeditionBtnView;
    private ExpeditionMainPopup? _expeditionMainPopup;
    private ExpeditionFormationPopup? _expeditionFormationPopup;

    /// <summary>
    /// The right side is evaluated first, so the onboarding controller receives this object while
    /// _manager is still null. Its constructor must not call back into members that use the
    /// manager.
    /// </summary>
    public ExpeditionViewController(ExpeditionManager manager) =>
        (_manager, _onboardingController) = (manager, new ExpeditionOnboardingController(this));

    /// <summary>
    /// Counterpart of CreateButtonView. The delegates registered there hold this object, and a tab
    /// left registered could still call ShowMainPopup on it.
    /// </summary>
    public void Release()
    {
        TabViewManager.UnregisterTabContext(EXPEDITION_TAB_CONTENT_TYPE);
        IngameButtonManager.RemoveButtonContext(EIngameButtonType.Expedition);
        // There is no button if its prefab did not load; then nothing is released here.
        _expeditionBtnView.Alive()?.Release();
        // Stopped while the popups that the guide points at still exist.
        _onboardingController.StopOnboarding();
        PopupManager.DestroyPopup(ref _expeditionMainPopup);
        PopupManager.DestroyPopup(ref _expeditionFormationPopup);
    }

    // ---- the button

    public void CreateButtonView()
    {
        // Without the template neither the button nor the tab is registered.
        if (!Assets.Load<ExpeditionBtnView>(BUTTON_PATH).Exists(out var template))
            return;
        var button = _expeditionBtnView = Templates.Copy(template);
        button.Init(new ExpeditionBtnView.IngameButtonContext(OnClickExpeditionButton));
        IngameButtonManager.AddButtonContext(
            EIngameButtonType.Expedition,
            onSetActiveButton: null,
            button.SetAlpha,
            () => button.RectTransformSelf,
            s_cinematicStartScale,
            button
        );
        // Both refreshes work through _expeditionBtnView and do nothing while it is null, so they
        // come after the copy. They bring the new button to the manager's present state.
        RefreshExpeditionButtonRedDot();
        RefreshExpeditionButtonGuideHand();
        // The tab opens the same popup as the button, but without its animation, and passes onDone
        // on as the show callback.
        TabViewManager.RegisterTabContext(EXPEDITION_TAB_CONTENT_TYPE, onDone => ShowMainPopup(skipAnim: true, onDone), HideMainPopup);
    }

    public void RefreshExpeditionButtonRedDot() => _expeditionBtnView.Alive()?.SetActiveRedDot(_manager.ShouldShowQuickBtnRedDot());

    /// <summary>
    /// The hand points at the button until the popup has been entered once, so HasEnteredPopup is
    /// turned round here.
    /// </summary>
    public void RefreshExpeditionButtonGuideHand() => _expeditionBtnView.Alive()?.SetActiveGuideHand(!_manager.HasEnteredPopup);

    private void OnClickExpeditionButton()
    {
        ShowMainPopup(skipAnim: false, onShow: null);
    }

    // ---- all places

    public bool IsMainPopupShowing => _expeditionMainPopup is { IsShowing: true };

    /// <summary>
    /// Shows the popup, creating it if there is none yet. Slots and regions are taken from the
    /// manager on each call, before Show, so that a popup kept from an earlier showing does not
    /// come up with old lists.
    /// </summary>
    public void ShowMainPopup(bool skipAnim, Action? onShow)
    {
        if (_expeditionMainPopup is null && !PopupManager.TryCreatePopup(MakeMainContext(), out _expeditionMainPopup))
            return;
        (_expeditionMainPopup.Data.SlotInfos, _expeditionMainPopup.Data.RegionInfos) = (_manager.SlotInfos, _manager.RegionInfos);
        // The caller's onShow runs first and the onboarding after it. A null onShow is no problem:
        // adding delegates then gives TryShowFirstEnterOnboarding alone.
        _expeditionMainPopup.Show(skipAnim, onShow + TryShowFirstEnterOnboarding, _onboardingController.StopOnboarding);
    }

    public void RefreshMainPopupIfShowing()
    {
        // Showing is not enough: the hierarchy that a refresh writes to must exist as well.
        if (_expeditionMainPopup is { IsShowing: true, HasHierarchy: true })
            _expeditionMainPopup.TryRefresh();
    }

    private void HideMainPopup()
    {
        if (IsMainPopupShowing)
            _expeditionMainPopup!.Hide();
    }

    /// <summary>
    /// The delegates are bound once, when the popup is created. Requests that need a question, a
    /// toast or another popup go through methods of this class; the others go straight to the
    /// manager.
    /// </summary>
    private ExpeditionMainPopup.PopupContext MakeMainContext() =>
        new()
        {
            GetRegionInfoBySlot = slot => _manager.GetRegionInfo(slot.RegionKey),
            OnClickRegionDispatch = RequestShowFormationPopup,
            OnClickOnboarding = static () => CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.Expedition),
            OnClickReduceTimeByAd = _manager.TryReduceTimeByAd,
            OnClickReduceTimeByGem = RequestReduceTimeByGem,
            OnClickCompleteExpedition = RequestCompleteExpedition,
        };

    /// <summary>The player is shown around once, also if he does not listen to the end.</summary>
    private void TryShowFirstEnterOnboarding()
    {
        // If the popup is gone again by the time the callback comes, the entry is not marked, so
        // the onboarding gets its chance at the next showing.
        if (_manager.HasEnteredPopup || !IsMainPopupShowing)
            return;
        _manager.MarkPopupEntered();
        // Reads HasEnteredPopup, so it has to follow the mark; the hand on the button goes away
        // now.
        RefreshExpeditionButtonGuideHand();
        _onboardingController.StartOnboarding();
    }

    // ---- a team

    private void RequestShowFormationPopup(ExpeditionRegionInfo region) =>
        ShowFormationPopup(region, null, null, suppressCancelToast: false);

    /// <param name="onHide">Also when it cannot come.</param>
    public void ShowFormationPopupForOnboarding(ExpeditionRegionInfo region, Action onShow, Action onHide) =>
        ShowFormationPopup(region, onShow, onHide, suppressCancelToast: true);

    /// <summary>
    /// A full set of slots gives a toast, a popup that cannot be created gives none, and both run
    /// on to onHide at the end. A popup that is shown returns early, because Show has then taken
    /// onHide over and calling it here as well would report the end too soon.
    /// </summary>
    private void ShowFormationPopup(ExpeditionRegionInfo region, Action? onShow, Action? onHide, bool suppressCancelToast)
    {
        if (!_manager.HasAvailableExpeditionSlot)
            ShowToast(LocaleKey.EXPEDITION_FAILED_TOAST_NO_SLOT);
        else if (
            _expeditionFormationPopup is not null
            || PopupManager.TryCreatePopup(MakeFormationContext(), out _expeditionFormationPopup)
        )
        {
            (_expeditionFormationPopup.Data.RegionInfo, _expeditionFormationPopup.Data.SuppressCancelToast) = (region, suppressCancelToast);
            // The popup's TryRefresh returns false while RegionInfo is null, so the Data above has
            // to be written before this call.
            _expeditionFormationPopup.Show(onShow: onShow, onHide: onHide);
            return;
        }
        onHide?.Invoke();
    }

    /// <summary>
    /// CanStartExpedition merely validates, and the popup uses it for the look of the dispatch
    /// button. RequestStartExpedition really starts, and may hide the popup or show a toast.
    /// </summary>
    private ExpeditionFormationPopup.PopupContext MakeFormationContext() =>
        new()
        {
            GetAvailableAllies = ExpeditionManager.GetAvailableAlliesForExpedition,
            IsAllyOnExpedition = ExpeditionManager.IsAllyOnExpedition,
            IsAllyEquippedForExpedition = ExpeditionManager.IsAllyEquippedForExpedition,
            IsAllyTaggingForExpedition = ExpeditionManager.IsAllyTaggingForExpedition,
            CalculateTotalAllyCombatPower = ExpeditionManager.CalculateTotalAllyCombatPower,
            CanStartExpedition = (region, team) => _manager.ValidateStartExpedition(region, team) == EStartExpeditionResult.Success,
            RequestStartExpedition = RequestStartExpedition,
        };

    /// <summary>
    /// Starts the expedition and tells the popup whether it began, by which the popup chooses its
    /// sound. This is reached through the formation popup's own context, so the field is set, hence
    /// the "!". SuppressCancelToast silences these failure messages too, not just the one for
    /// cancelling.
    /// </summary>
    private bool RequestStartExpedition(ExpeditionRegionInfo region, IReadOnlyList<int> allyIDs)
    {
        var result = _manager.TryStartExpedition(region, allyIDs);
        if (result == EStartExpeditionResult.Success)
            _expeditionFormationPopup!.Hide();
        else if (!_expeditionFormationPopup!.Data.SuppressCancelToast)
            ShowToast(GetStartExpeditionFailedMessage(result));
        return result == EStartExpeditionResult.Success;
    }

    /// <summary>
    /// Results without a line of their own get the general text. Success would get it too, but the
    /// caller asks for a message after a failure only.
    /// </summary>
    private static string GetStartExpeditionFailedMessage(EStartExpeditionResult result) =>
        result switch
        {
            EStartExpeditionResult.Failed_DailyLimitReached => LocaleKey.EXPEDITION_FAILED_TOAST_DAILY_LIMIT,
            EStartExpeditionResult.Failed_RegionInProgress => LocaleKey.EXPEDITION_FAILED_TOAST_IN_PROGRESS,
            EStartExpeditionResult.Failed_NoAvailableSlot => LocaleKey.EXPEDITION_FAILED_TOAST_NO_SLOT,
            EStartExpeditionResult.Failed_InsufficientPower => LocaleKey.EXPEDITION_FAILED_TOAST_INSUFFICIENT_POWER,
            EStartExpeditionResult.Failed_InvalidAllyIncluded => LocaleKey.EXPEDITION_FAILED_TOAST_INVALID_ALLY,
            _ => LocaleKey.EXPEDITION_FAILED_TOAST,
        };

    // ---- home again

    private void RequestReduceTimeByGem(ExpeditionSlotInfo slot)
    {
        // Goes on with a slot that is still in progress and costs more than 0 gems; a cost of 0
        // ends here without a question.
        if (slot.GetState() != EExpeditionSlotState.InProgress || slot.GetGemCostForInstantReturn() is not (> 0 and var cost))
            return;
        // The press itself spends nothing: TryReduceTimeByGem runs when the player agrees in the
        // popup. It receives the slot alone, while cost serves the check and the price on display.
        if (CurrencyManager.CanAffordCost(ECurrencyType.Gem, cost))
            CommonGuideManager.ShowSimpleChoicePopup(
                () => _manager.TryReduceTimeByGem(slot),
                onRightButton: null,
                LocaleKey.EXPEDITION_INSTANT_RETURN_TITLE,
                LocaleKey.EXPEDITION_INSTANT_RETURN_DESC,
                currencyType: ECurrencyType.Gem,
                currencyAmount: cost
            );
        else
            _manager.TryShowInsufficientGemCurrencyPopup(slot, cost);
    }

    private void RequestCompleteExpedition(ExpeditionSlotInfo slot)
    {
        // Rewards are shown only when the manager has completed the slot. EndSlotActionProcessing
        // is handed to the reward view as a callback and not called here.
        if (_manager.TryCompleteExpedition(slot))
            RewardResultView.Show(slot.Rewards, _manager.EndSlotActionProcessing);
    }

    // ---- what the guide points at

    /// <summary>The first place to which a team can go now.</summary>
    public ExpeditionRegionView? ShowFreeRegion() => _expeditionMainPopup?.ShowFreeRegion();

    /// <summary>
    /// Null until the popup has been created, so the guide must be ready for null from both of
    /// these.
    /// </summary>
    public RectTransform? OnboardingExpeditionSlotsRect => _expeditionMainPopup?.OnboardingExpeditionSlotsRect;
    public RectTransform? OnboardingAllysAreaRect => _expeditionFormationPopup?.OnboardingAllysAreaRect;

    private static void ShowToast(string localeKey) => IngameToastMessage.Show(localeKey.Locale(), TOAST_SECONDS);
}
