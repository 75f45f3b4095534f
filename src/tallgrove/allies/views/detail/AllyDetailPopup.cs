/*
 * Opens the detail card of one friend and ties together its owner, its view and a separate stage
 * with the model. The owner's callbacks arrive in the context and are copied into the view's
 * context, so button presses go from the view straight to the owner; only the close event is
 * handled here. OnEnsureHierarchy loads the stage, TryRefresh switches it on and fills the view
 * from the popup data, OnHide switches it off, and OnDestoryHierarchy destroys it. The refresh
 * methods let the owner push changes into the card, and the last members let automatic play choose
 * and press a button.
 */
namespace Tallgrove.Allies;

/// <summary>One friend, alive and large. It only tells what was pressed; whoever owns it acts.</summary>
public sealed class AllyDetailPopup
    : PopupBase<
        AllyDetailPopup.PopupContext,
        AllyDetailPopupView,
        AllyDetailPopupView.PopupContext,
        AllyDetailPopupView.EEvent,
        AllyDetailPopup.PopupData
    >,
        IAutoPlayable
{
    private const string WORLD_PATH = "AllyManagement/AllyDetailPopupWorld";

    public sealed class PopupContext : PopupContextBase
    {
        public Action<IAllyInst>? EvtPressEquip { get; set; }
        public Action<IAllyInst>? EvtPressUpgrade { get; set; }
        public Action<IAllyInst>? EvtPressObtainAlly { get; set; }
        public Func<IAllyInst, bool>? CanGuideToObtainAlly { get; set; }

        /// <summary>
        /// Drops the delegates, so that a released context does not keep their owner alive or call
        /// it later.
        /// </summary>
        protected override void OnRelease() =>
            (EvtPressEquip, EvtPressUpgrade, EvtPressObtainAlly, CanGuideToObtainAlly) = (null, null, null, null);
    }

    public sealed class PopupData : IPopupData
    {
        public IAllyInst? Ally { get; set; }

        /// <summary>Below 1: the level that the friend has.</summary>
        public int TargetLevel { get; set; }

        /// <summary>Without buttons.</summary>
        public bool IsInfoOnly { get; set; }

        /// <summary>
        /// TargetLevel goes back to 0, which counts as the friend's own level.
        /// </summary>
        public void Clear() => (Ally, TargetLevel, IsInfoOnly) = (null, 0, false);
    }

    /// <summary>
    /// A copy held by this popup, apart from the view. It is reused from one showing to the next
    /// until the hierarchy is destroyed.
    /// </summary>
    private AllyDetailPopupWorld? _world;

    /// <summary>A guide may point at it.</summary>
    public bool IsShowAnimationComplete { get; private set; }

    protected override string ViewPrefabPath => "AllyManagement/AllyDetailPopupView";

    /// <summary>
    /// This and the guide targets below give null while there is no hierarchy, so asking early does
    /// not touch View.
    /// </summary>
    public OnboardingInfo? Onboarding_EquipButton => HasHierarchy ? View.EquipButton.Onboarding_Button : null;
    public OnboardingInfo? GuideHand_EquipButton => HasHierarchy ? View.EquipButton.GuideHand_Point : null;
    public OnboardingInfo? Onboarding_UpgradeButton => HasHierarchy ? View.UpgradeButton.Onboarding_Button : null;
    public OnboardingInfo? GuideHand_UpgradeButton => HasHierarchy ? View.UpgradeButton.GuideHand_Point : null;
    public OnboardingInfo? Onboarding_CloseButton => HasHierarchy ? View.Onboarding_CloseButton : null;
    public OnboardingInfo? Onboarding_Popup => HasHierarchy ? View.Onboarding_Popup : null;
    public OnboardingInfo? Onboarding_TabToContinue => HasHierarchy ? View.Onboarding_TabToContinue : null;

    /// <summary>Its level, cards or price have changed.</summary>
    public void RefreshAllyInfo()
    {
        if (IsShowing && HasHierarchy)
            View.RefreshAllyInfo();
    }

    public void RefreshUpgradeCostInfo()
    {
        if (IsShowing && HasHierarchy)
            View.RefreshUpgradeCostInfo();
    }

    /// <summary>Celebrates a level that it already has.</summary>
    public void LevelUpAlly()
    {
        // Raise the friend's level before calling this: the view takes Level as the new level and
        // Level - 1 as the one to count from.
        if (HasHierarchy)
            View.LevelUpAlly();
    }

    public void ExplainStones() => View.OnStartEvoStoneOnboarding();

    /// <summary>
    /// The stage is passed as a function, not as an object. The view looks it up at each use and
    /// gets null once it is gone, instead of holding on to a destroyed one.
    /// </summary>
    protected override AllyDetailPopupView.PopupContext GenerateViewContext() =>
        new()
        {
            EvtPressEquip = Context.EvtPressEquip,
            EvtPressUpgrade = Context.EvtPressUpgrade,
            EvtPressObtainAlly = Context.EvtPressObtainAlly,
            CanGuideToObtainAlly = Context.CanGuideToObtainAlly,
            GetWorld = () => _world.Alive(),
        };

    protected override void OnEnsureHierarchy(Action<bool> onResult)
    {
        // A stage left from an earlier showing is used again; a second load would leave two
        // copies.
        if (_world.Exists())
        {
            onResult(true);
            return;
        }
        ResourceLoader.LoadAsync<AllyDetailPopupWorld>(
            WORLD_PATH,
            template =>
            {
                if (template.Exists())
                {
                    _world = Templates.Copy(template);
                    // The copy has to outlast a scene change because it is reused. It stays
                    // switched off until TryRefresh needs it.
                    _world.Object.KeepWhenScenesChange();
                    _world.Object.SetActive(false);
                }
                else
                    Log.Error($"[AllyDetailPopup] Failed to load AllyDetailPopupWorld prefab: {WORLD_PATH}");
                // After a failed load _world is still missing, so this reports false. The result
                // is reported on both paths, or the caller would go on waiting.
                onResult(_world.Exists());
            }
        );
    }

    protected override void OnDestoryHierarchy()
    {
        _world.Alive()?.Object.Destroy();
        // With the field empty, the next OnEnsureHierarchy loads a new stage.
        _world = null;
    }

    public override bool TryRefresh()
    {
        // Without a friend nothing is touched, and false tells the caller that there is nothing to
        // show.
        if (Data.Ally is not { } ally)
            return false;
        // The stage goes on before SetAllyInfo, which may change the model standing on it.
        _world.Alive()?.Object.SetActive(true);
        View.SetAllyInfo(ally, Data.TargetLevel);
        // Comes after SetAllyInfo on purpose: that call sets the buttons by the mode of the
        // previous showing, and this one stores the new mode and sets them again.
        View.SetInfoOnlyMode(Data.IsInfoOnly);
        View.AdjustPopupHeightForScreenRatio();
        return true;
    }

    protected override void OnPrepareAppear(bool skipAnim) => AudioHelper.PlaySFX("CardGather1");

    /// <summary>
    /// From here until OnHide, IsReady may become true; automatic play therefore does not press
    /// during the opening animation.
    /// </summary>
    protected override void OnShow(bool skipAnim) => IsShowAnimationComplete = true;

    protected override void OnHide(bool skipAnim)
    {
        IsShowAnimationComplete = false;
        // Switched off, not destroyed, so the next showing needs no load.
        _world.Alive()?.Object.SetActive(false);
        base.OnHide(skipAnim);
    }

    protected override void OnEvent(AllyDetailPopupView.EEvent eventType, object? param)
    {
        if (eventType == AllyDetailPopupView.EEvent.Click_Close)
            Hide();
    }

    // ---- for those that play by themselves

    private Button? WantedButton =>
        AllyManagementManager.CanAutoPlayUpgrade(Data.Ally) && !Data.IsInfoOnly && AutoPlayButtonUtil.IsReady(View.UpgradeButton.Button)
            ? View.UpgradeButton.Button
            : AutoPlayButtonUtil.FindReady(View, "BTN_OnboardingComplete_1", "BTN_OnboardingComplete_2", "BTN_Close");

    public override bool IsActive => IsShowing && !AllyManagementManager.IsOnboardingPlaying;
    /// <summary>
    /// WantedButton comes last because it reads View; the checks before it stop the evaluation
    /// while the popup is not showing. It prefers the upgrade button, if an upgrade may be played
    /// and the card is not info-only, then the confirm buttons of the explanation, then the close
    /// button.
    /// </summary>
    public override bool IsReady => IsActive && IsShowAnimationComplete && WantedButton.Exists();

    /// <summary>
    /// The button is looked up anew here, so it fits the state at the moment of the click and not
    /// that of an earlier IsReady.
    /// </summary>
    public override void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(WantedButton, onDone);
}
