/*
 * Offers a visiting ally in a popup whose content prefab is loaded per visit and whose main button
 * depends on the player's situation. PopupData must hold the visit before TryRefresh runs, which
 * loads the content through the view's Prepare, fills it from the ally and sets button and time.
 * Clicks travel the other way: the content turns its buttons into EEventType values, the view
 * passes them on with DoEvent, and OnEvent acts through the manager. The content also keeps a
 * separate world object, whose timeline is played on each refresh.
 */
using System.Collections;
using System.Globalization;

namespace Tallgrove.Allies;

/// <summary>Shows off the visitor, and one button that fits the moment.</summary>
public sealed class AllyTrialPopup
    : PopupBase<
        AllyTrialPopup.PopupContext,
        AllyTrialPopupView,
        PopupViewEmptyContext,
        AllyTrialPopupView.EEventType,
        AllyTrialPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public AllyTrialInst? Visit { get; set; }
        public AllyTrialManager? Manager { get; set; }
        public EAllyTrialPopupIntent Intent { get; set; }

        /// <summary>
        /// Intent is reset too, because Choose tests it first and a leftover DirectPurchase would
        /// turn a later trial offer into a purchase.
        /// </summary>
        public void Clear() => (Visit, Manager, Intent) = (null, null, EAllyTrialPopupIntent.Default);
    }

    protected override string ViewPrefabPath => "AllyTrialPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // Prepare stands last so that no prefab is loaded for a visit whose ally cannot be found.
        if (
            Data.Visit is not { } visit
            || AllyManagementManager.GetAlly(visit.Def.AllyId) is not { } ally
            || View.Prepare(visit.Def.PopupPath) is not { } content
        )
            return false;
        content.Refresh(ally);
        RefreshButtons();
        UpdateRemainTime();
        return true;
    }

    /// <summary>Also when a change ends before the player's eyes.</summary>
    public void RefreshButtons()
    {
        // State and price are worked out anew on each call, since completing the free trial or
        // entering tag time changes the answer while the popup is open.
        if (HasHierarchy && Data is { Visit: { } visit, Manager: { } manager })
            View.Content.Alive()?.SetButtons(Choose(visit, manager), manager.GetProductPriceText(visit.Id));
    }

    /// <summary>
    /// The first match wins. Direct purchase ignores tag time; otherwise a running tag time gives
    /// Wait even to someone whose free trial is unused. Next comes an unused free trial, and once
    /// it is used IsRVEnabled decides between RV and Shop.
    /// </summary>
    private AllyTrialPopupView.EButtonState Choose(AllyTrialInst visit, AllyTrialManager manager) =>
        Data.Intent == EAllyTrialPopupIntent.DirectPurchase ? AllyTrialPopupView.EButtonState.DirectPurchase
        : AllyTagManager.IsPlayTagTime ? AllyTrialPopupView.EButtonState.Wait
        : !manager.HasCompletedFreeTrial(visit.Id) ? AllyTrialPopupView.EButtonState.FreeTrial
        : visit.Def.IsRVEnabled ? AllyTrialPopupView.EButtonState.RV
        : AllyTrialPopupView.EButtonState.Shop;

    public void UpdateRemainTime()
    {
        if (!HasHierarchy || Data.Visit is not { } visit)
            return;
        // During tag time the label counts that down instead of the visit; the value is taken as
        // seconds, so 90 means one and a half minutes.
        var left = AllyTagManager.IsPlayTagTime
            ? TimeSpan.FromSeconds(AllyTagManager.GetRemainTaggingTime())
            : visit.Handler.GetRemainTime();
        View.Content.Alive()?.UpdateRemainTime(left);
    }

    protected override void OnEvent(AllyTrialPopupView.EEventType eventType, object? param)
    {
        if (Data is not { Visit: { } visit, Manager: { } manager })
            return;
        switch (eventType)
        {
            case AllyTrialPopupView.EEventType.Click_WaitRV:
                IngameToastMessage.Show(LocaleKey.TOAST_COOLDOWN.Locale());
                return;
            // The buy button sends Click_Shop in both of its states, so the intent tells them
            // apart. A direct purchase begins with the popup still open; without that intent the
            // click leaves the switch and ends at the shop below.
            case AllyTrialPopupView.EEventType.Click_Shop when Data.Intent == EAllyTrialPopupIntent.DirectPurchase:
                manager.TryDirectBuyAllyProduct(visit.Id);
                return;
            case AllyTrialPopupView.EEventType.Click_Close:
                Hide();
                return;
        }
        // Reached by Click_FreeTrial, Click_RV and a Click_Shop without purchase intent. A new
        // event type without its own case would start a trial here.
        Hide(skipAnim: true);
        OverlayButtonManager.CloseActivePopupAndControlPanel();
        if (eventType == AllyTrialPopupView.EEventType.Click_Shop)
            manager.ShowShopPopup(visit.Id);
        else
            manager.StartAllyTrial(visit.Id);
    }
}

/// <summary>Holds the show of whoever is on a visit. Each friend may bring one of its own.</summary>
public sealed partial class AllyTrialPopupView : PopupViewBase<PopupViewEmptyContext, AllyTrialPopupView.EEventType>
{
    public enum EEventType
    {
        Click_Close = 0,
        Click_FreeTrial = 1,
        Click_Shop = 2,
        Click_RV = 3,
        Click_WaitRV = 4,
    }

    public enum EButtonState
    {
        FreeTrial = 0,
        DirectPurchase = 1,
        RV = 2,
        Shop = 3,
        Wait = 4,
    }

    [Set]
    private SceneObject _contentRoot = null!;
    private string _contentPath = "";

    public AllyTrialPopupContentView? Content { get; private set; }
    protected override ITransitionAnim? TransitionAnim => Content.Alive()?.TransitionAnim;

    public AllyTrialPopupContentView? Prepare(string path)
    {
        // The same path reuses the living content together with the handlers from its Init. After
        // a failed load Content is null, so the next call tries again although the path matches.
        if (Content.Exists() && _contentPath == path)
            return Content;
        Content.Alive()?.Object.Destroy();
        (Content, _contentPath) = (ObjectUtil.LoadAndInstantiate<AllyTrialPopupContentView>(path, _contentRoot), path);
        Content.Alive()?.Init(eventType => DoEvent(eventType));
        return Content;
    }
}

public sealed partial class AllyTrialPopupContentView : UIBase, IClickable
{
    /// <summary>
    /// The ally is presented at this level, whatever its present one: skills, level text and attack
    /// all use it.
    /// </summary>
    private const int TARGET_LEVEL = 20;
    private const float PRICE_TEXT_X_WITH_RV_ICON = 33;
    private const float TEXT_ANIMATION_TIME = 0.33f;
    private const string WORLD_PATH = "AllyTrial/AllyTrialWorld_";
    private const string CONTENT_TRACK = "Content";

    [Set]
    private TransitionAnim_Animator _transitionAnim = null!;

    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private List<SkillIcon> _icons = [];

    [Set]
    private SkillDescBubble _skillDescBubble = null!;

    private Action<AllyTrialPopupView.EEventType>? _onEvent;
    private SceneObject? _world;
    private int _atkDmg;
    private int _worldOf;
    private Routine? _coCountAnimation;

    public ITransitionAnim TransitionAnim => _transitionAnim;

    public void Init(Action<AllyTrialPopupView.EEventType> onEvent)
    {
        _onEvent = onEvent;
        _rvCostView.TrackAnalyticsPlacement(nameof(ERewardedPlacement.MythicDragonTrialRV));
        _rvCostView.SetOnClickListener(() => onEvent(AllyTrialPopupView.EEventType.Click_RV));
        foreach (var icon in _icons)
            icon.Init(
                (skill, place) =>
                {
                    // Any icon closes an open bubble, so going from one skill to another takes two
                    // presses.
                    if (_skillDescBubble.IsShowing)
                        _skillDescBubble.Hide();
                    else
                        _skillDescBubble.Show(skill, place);
                }
            );
    }

    void IClickable.OnClick(Pointer pointer) => _skillDescBubble.Hide();

    // ---- the friend as it will be

    public void Refresh(IAllyInst ally)
    {
        _skillDescBubble.Hide();
        // One icon stands for one SkillKey, at the highest stage reached by TARGET_LEVEL. With
        // stages at levels 5, 15 and 25, the last is filtered out and 15 is kept.
        var skills = (ally.SkillGroup ?? new AllySkillGroup([]))
            .Where(static skill => skill.RequireLevel <= TARGET_LEVEL && skill.SkillDef?.IconThumbnail is not null)
            .GroupBy(static skill => skill.SkillKey)
            .Select(static stages => stages.MaxBy(static stage => stage.RequireLevel))
            .ToList();
        // Icons left over get null, so that nothing remains from an ally shown before; skills
        // beyond the number of icons are not shown.
        for (var i = 0; i < _icons.Count; i++)
            _icons[i].Refresh(i < skills.Count ? skills[i] : null, isUnlocked: true);
        TMP_Name.Text = ally.LocalizedName;
        TMP_Level.Text = $"{LocaleKey.INGAME_LV.Locale()}{TARGET_LEVEL}";
        _atkDmg = ally.GetAtkDmg(TARGET_LEVEL);
        // The final number is written at once, so the text is right even if the count animation
        // does not run.
        ShowPower(_atkDmg);
        FilmIt(ally.ID);
    }

    /// <summary>It comes down anew each time.</summary>
    private void FilmIt(int allyID)
    {
        // Only another ally needs a new world; for the same one the living copy stays and its
        // timeline plays again. If the asset does not load, the film calls below are skipped.
        if (_worldOf != allyID)
            _world.Alive()?.Destroy();
        (_world, _worldOf) = (_world.Alive() ?? Assets.Load<SceneObject>(WORLD_PATH + allyID)?.Copy(), allyID);
        var film = _world.Alive()?.Get<TimelinePlayer>();
        film.Alive()?.Bind(CONTENT_TRACK, this);
        film.Alive()?.Play();
    }

    /// <summary>
    /// The world is copied without being given this view as parent, so its visibility and its end
    /// must follow the view by hand.
    /// </summary>
    protected override void OnEnable() => _world.Alive()?.SetActive(true);

    protected override void OnDisable() => _world.Alive()?.SetActive(false);

    protected override void OnDestroy() => _world.Alive()?.Destroy();

    /// <summary>
    /// Midpoints round to the even number, so 2.5 shows as 2. The invariant culture keeps the
    /// digits the same in each locale.
    /// </summary>
    private void ShowPower(float power) =>
        TMP_Power.Text = TMP_Power_Anim.Text = MathF.Round(power).ToString("F0", CultureInfo.InvariantCulture);

    /// <summary>Called once, as the page comes; the film calls the sounds below.</summary>
    public void StartCountAnimation() => this.SwapCoroutine(ref _coCountAnimation, Co_Count());

    private IEnumerator Co_Count()
    {
        AudioHelper.PlaySFX(SoundData.gauge_up_010);
        // Scales the stored attack by the share handed in: 1000 at a share of 0.5 shows 500. The
        // two closing sounds wait for the run to end.
        yield return ViewUtil.Run(TEXT_ANIMATION_TIME, share => ShowPower(_atkDmg * share));
        AudioHelper.PlaySFX(SoundData.HE_PteroMixedProduct, 0.5f);
        AudioHelper.PlaySFX(SoundData.EvolutionStone_UI, 0.7f);
    }

    public void PlayRoarSound() => AudioHelper.PlaySFX(SoundData.vivedodo_roar_019);

    public void PlaySwingSound() => AudioHelper.PlaySFX(SoundData.Skill_Swing);

    public void PlayFireWhooshSound() => AudioHelper.PlaySFX(SoundData.fire_whoosh_008);

    public void PlayButtonAppearSound() => AudioHelper.PlaySFX(SoundData.BuyButtonAppear);

    public void PlayButtonShineSound() => AudioHelper.PlaySFX(SoundData.BuyButtonShine);

    public void PlayGroundCrashSound() => AudioHelper.PlaySFX(SoundData.Skill_GroundCrash);

    public void PlayCardGather1Sound() => AudioHelper.PlaySFX(SoundData.CardGather1);

    // ---- its button

    public void SetButtons(AllyTrialPopupView.EButtonState state, string price)
    {
        var isPurchase = state == AllyTrialPopupView.EButtonState.DirectPurchase;
        TMP_Title.Text = (isPurchase ? LocaleKey.ALLY_TRIAL_PURCHASE_POPUP_TITLE : LocaleKey.ALLY_TRIAL_POPUP_TITLE).Locale();
        TMP_Price.Text = state switch
        {
            AllyTrialPopupView.EButtonState.FreeTrial => LocaleKey.FREE_TRIAL.Locale(),
            AllyTrialPopupView.EButtonState.Wait => LocaleKey.FREE_TRIAL_WAIT.Locale(),
            AllyTrialPopupView.EButtonState.RV => LocaleKey.FREE_TRIAL_START.Locale(),
            AllyTrialPopupView.EButtonState.DirectPurchase => price,
            _ => LocaleKey.EASTER_EXCHANGE_BUTTON_TEXT.Locale(),
        };
        BTN_FreeTrial.Object.SetActive(state == AllyTrialPopupView.EButtonState.FreeTrial);
        BTN_Buy.Object.SetActive(state is AllyTrialPopupView.EButtonState.DirectPurchase or AllyTrialPopupView.EButtonState.Shop);
        BTN_WaitRV.Object.SetActive(state == AllyTrialPopupView.EButtonState.Wait);
        _rvCostView.Object.SetActive(state == AllyTrialPopupView.EButtonState.RV);
        GO_ButtonEffect.SetActive(state != AllyTrialPopupView.EButtonState.Wait);
        GO_RemainTime.SetActive(state is not (AllyTrialPopupView.EButtonState.FreeTrial or AllyTrialPopupView.EButtonState.RV));
        var place = TMP_Price.Object.Rect!;
        // Only X moves, and the zero matters: the content is reused, so a shift made for RV must
        // be undone in the other states.
        place.AnchoredPosition = place.AnchoredPosition with
        {
            X = state == AllyTrialPopupView.EButtonState.RV ? PRICE_TEXT_X_WITH_RV_ICON : 0,
        };
    }

    public void UpdateRemainTime(TimeSpan left) => TMP_RemainTime.Text = left.GetFormattedTime();

    /// <summary>
    /// Any button not named here counts as close, so a new one needs its own branch. The RV button
    /// reports through the listener set in Init.
    /// </summary>
    public override void OnButtonEvent(Button button) =>
        _onEvent?.Invoke(
            button == BTN_FreeTrial ? AllyTrialPopupView.EEventType.Click_FreeTrial
            : button == BTN_Buy ? AllyTrialPopupView.EEventType.Click_Shop
            : button == BTN_WaitRV ? AllyTrialPopupView.EEventType.Click_WaitRV
            : AllyTrialPopupView.EEventType.Click_Close
        );
}
