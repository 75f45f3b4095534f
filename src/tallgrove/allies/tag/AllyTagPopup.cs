/*
 * Lets the player pick the ally to tag with, or send the current one away, from a list of cards
 * and a slot. Whoever opens the popup supplies the allies and three callbacks in its context, and
 * GenerateViewContext wraps these for the view. A card press comes back to OnPressCard, which may
 * refuse it with a toast, while a slot press goes straight to the change callback. The drawing is
 * pulled, not pushed: TryRefresh makes the view ask again for the tagged ally.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>Whom shall I be?</summary>
public sealed class AllyTagPopup
    : PopupBase<AllyTagPopup.PopupContext, AllyTagPopupView, AllyTagPopupView.PopupContext, AllyTagPopupView.EEventType>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public required IReadOnlyDictionary<int, IAllyInst> AllySet { get; init; }

        /// <summary>Chooses a friend, or sends away the one who is chosen.</summary>
        public Action<int>? EvtChangeTagAlly { get; set; }
        /// <summary>
        /// Null when no ally is tagged; the slot is then drawn with null and a press on it does
        /// nothing.
        /// </summary>
        public Func<IAllyInst?>? EvtGetTagAlly { get; set; }
        /// <summary>
        /// Left unset, it counts as "not dispatching" for the cards as well as for OnPressCard.
        /// </summary>
        public Func<int, bool>? IsAllyDispatching { get; set; }

        protected override void OnRelease() => (EvtChangeTagAlly, EvtGetTagAlly, IsAllyDispatching) = (null, null, null);
    }

    /// <summary>
    /// Held only from OnPrepareAppear to OnHide, hence the null checks wherever it is used.
    /// </summary>
    private TabViewHandler? _tabViewHandler;

    protected override string ViewPrefabPath => "AllyTag/AllyTagPopupView";
    protected override Button? ReadyButton => AllyTagManager.IsOnboardingPlaying ? null : _tabViewHandler?.CloseButton;

    public OnboardingInfo? Onboarding_CollectionCardView(int allyID) => HasHierarchy ? View.Onboarding_CollectionCardView(allyID) : null;

    /// <summary>
    /// The lambdas look up Context's callbacks at each call instead of copying them. A callback set
    /// later is thus picked up, and one cleared by OnRelease turns into a no-op, null or false.
    /// </summary>
    protected override AllyTagPopupView.PopupContext GenerateViewContext() =>
        new()
        {
            AllySet = Context.AllySet,
            EvtPressCard = OnPressCard,
            EvtChangeTagAlly = id => Context.EvtChangeTagAlly?.Invoke(id),
            EvtGetTagAlly = () => Context.EvtGetTagAlly?.Invoke(),
            IsAllyDispatching = id => Context.IsAllyDispatching?.Invoke(id) ?? false,
        };

    public override bool TryRefresh()
    {
        View.Refresh();
        return true;
    }

    /// <summary>
    /// Empty because the enum has only None; presses travel through the context's delegates
    /// instead.
    /// </summary>
    protected override void OnEvent(AllyTagPopupView.EEventType eventType, object? param) { }

    protected override void OnPrepareAppear(bool skipAnim) =>
        _tabViewHandler = TabViewManager.Show(ETabContentType.Ally_Tag, View.SortingOrder, this);

    protected override void OnSetupCanvas(int sortingOrder) => _tabViewHandler?.ResetTabCanvasOrder(ETabContentType.Ally_Tag, sortingOrder);

    protected override void OnHide(bool skipAnim) => _tabViewHandler = null;

    private void OnPressCard(IAllyInst ally)
    {
        // Ownership is tested first, so an uncollected ally gets the "need collect" toast and its
        // dispatch state is not asked.
        if (!ally.IsCollected)
            IngameToastMessage.Show(LocaleKey.TOAST_NEED_COLLECT.Locale());
        else if (Context.IsAllyDispatching?.Invoke(ally.ID) == true)
            IngameToastMessage.Show(LocaleKey.THIS_ALLY_IS_DISPATCHING.Locale());
        else
            Context.EvtChangeTagAlly?.Invoke(ally.ID);
    }
}

public sealed partial class AllyTagPopupView : PopupViewBase<AllyTagPopupView.PopupContext, AllyTagPopupView.EEventType>
{
    public enum EEventType
    {
        None = 0,
    }

    public sealed class PopupContext : IPopupViewContext
    {
        public required IReadOnlyDictionary<int, IAllyInst> AllySet { get; init; }
        public required Action<IAllyInst> EvtPressCard { get; init; }
        public required Action<int> EvtChangeTagAlly { get; init; }
        public required Func<IAllyInst?> EvtGetTagAlly { get; init; }
        public required Func<int, bool> IsAllyDispatching { get; init; }

        public void Release() { }
    }

    private const float TOP_START_Y = 200;
    private const float TOP_END_Y = 100;

    [Set]
    private AllyTagSlotView _allyTagSlotView = null!;

    [Set]
    private AllyTagCollectionScrollView _allyCollectionScrollView = null!;

    [Set]
    private CanvasGroup _CVG_Self = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private Curve _curveShowDirecting = new(new CurveKey(0, 0), new CurveKey(1, 1));

    [Set]
    private float _showDirectingDuration = 0.25f;

    private PopupContext _context = null!;

    protected override void OnInit(PopupContext viewContext)
    {
        _context = viewContext;
        _allyCollectionScrollView.Init(viewContext.AllySet, viewContext.EvtPressCard, viewContext.IsAllyDispatching);
        _allyTagSlotView.Init(() =>
        {
            // Hands the tagged ally's own ID back to the change callback, which takes the chosen
            // ID as a dismissal. This way round skips the checks in OnPressCard.
            if (viewContext.EvtGetTagAlly() is { } ally)
                viewContext.EvtChangeTagAlly(ally.ID);
        });
    }

    /// <summary>
    /// Needs OnInit to have run, since that sets _context.
    /// </summary>
    public void Refresh()
    {
        _allyCollectionScrollView.Refresh();
        _allyTagSlotView.ShowAlly(_context.EvtGetTagAlly());
    }

    public OnboardingInfo? Onboarding_CollectionCardView(int allyID) => _allyCollectionScrollView.Onboarding_CollectionCardView(allyID);

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_StepTutorial)
            CommonGuideManager.ShowStepTutorialPopup(EStepTutorialType.AllyTag);
    }

    public override IEnumerator Co_Appear()
    {
        LeafDecoAni.ShowAll(_leafDecoAnis, _showDirectingDuration);
        yield return ViewUtil.Run(
            _showDirectingDuration,
            share =>
            {
                // Alpha follows the raw share and only the top bar follows the curve: where the
                // curve gives 0.5, Y is 150, halfway from 200 to 100.
                _CVG_Self.Alpha = share;
                RTF_Top.AnchoredPosition = new Vector2(0, float.Lerp(TOP_START_Y, TOP_END_Y, _curveShowDirecting.At(share)));
            }
        );
    }

    /// <summary>
    /// Must match the last frame of Co_Appear, or a skipped opening would end up looking different.
    /// </summary>
    public override void AppearWithSkip() => (_CVG_Self.Alpha, RTF_Top.AnchoredPosition) = (1, new Vector2(0, TOP_END_Y));
}
