/*
 * Builds a row for each ability of a category and looks after refreshing, guide hands, the fading
 * scroll edge and the entry animation. OnInit has to come first, as it stores the context and
 * creates the rows in the order of the group's keys. RefreshSoon only sets a flag; OnUpdate raises
 * the Refresh event while it is set, and Refresh clears it. Animated and skipped entry both draw
 * through Set, which takes a share from 0 to 1.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Progress;

public enum EAbilityPageEvent
{
    None = 0,
    Click_Close = 1,
    Click_BuyGrade = 2,
    Refresh = 3,
}

/// <summary>A page with a row for each upgrade of a tree.</summary>
public abstract class AbilityPageView : PopupViewBase<AbilityPageContext, EAbilityPageEvent>
{
    private const float GRADATION_ALPHA_CHANGE_RATE = 20;
    private const float TOP_Y = 57;
    private const float LEAVES_AFTER = 0.75f;

    [Set]
    private CanvasGroup CVG_Dimd = null!;

    [Set]
    private CanvasGroup CVG_Content = null!;

    [Set]
    private RectTransform RTF_Top = null!;

    [Set]
    private RectTransform RTF_Content = null!;

    [Set]
    private ScrollView SR_Scroll_Items = null!;

    [Set]
    private Image IMG_Top_Hide_Gradation = null!;

    [Set]
    private AbilityListElement _rowTemplate = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private Curve _curveShowDirecting = ViewUtil.ShowCurve;

    [Set]
    private float _showDirectingDuration = 0.25f;

    [Set]
    private float _slidesFrom = 200;

    private AbilityPageContext _context = null!;
    private Rows<AbilityListElement>? _elements;
    private bool _isOutdated;

    protected AbilityPageContext Context => _context;
    /// <summary>
    /// None, because Co_Appear and AppearWithSkip draw the entry themselves.
    /// </summary>
    protected override ITransitionAnim? TransitionAnim => null;

    /// <summary>
    /// Empty when the category has no group, so the loops over it simply do nothing.
    /// </summary>
    protected IReadOnlyList<AbilityListElement> Elements => _elements?.Shown ?? [];

    protected override void OnInit(AbilityPageContext viewContext)
    {
        _context = viewContext;
        if (StaticsAbility.GetGroup(viewContext.Category) is not { } group)
        {
            Log.Error($"어빌리티 그룹이 null입니다. 카테고리({viewContext.Category})");
            return;
        }
        _elements = new Rows<AbilityListElement>(_rowTemplate, RTF_Content.Object);
        _elements.Show(group.Keys, (row, type) => row.Init(viewContext.Category, type, viewContext.ElementContext!));
        SR_Scroll_Items.Changed.Add(OnScrollValueChanged);
    }

    protected override void OnRelease()
    {
        SR_Scroll_Items.Changed.Remove(OnScrollValueChanged);
        foreach (var row in Elements)
            row.Release();
    }

    public virtual void Refresh()
    {
        // Cleared before the rows are redrawn, so that a RefreshSoon called by one of them still
        // counts for the next frame.
        _isOutdated = false;
        foreach (var row in Elements)
            row.Refresh();
        // New texts can change the content's height, and with it the need for the fade.
        UpdateGradationAlpha();
    }

    /// <summary>Once in the next frame, however much changes until then.</summary>
    public void RefreshSoon() => _isOutdated = true;

    protected override void OnUpdate()
    {
        // The flag is not cleared here. The page must answer the event by calling Refresh,
        // otherwise it is raised again in each frame.
        if (_isOutdated)
            DoEvent(EAbilityPageEvent.Refresh);
    }

    public void OffElementsEffect()
    {
        foreach (var row in Elements)
            row.OffEffect();
    }

    /// <summary>Hands point at these, and at no others.</summary>
    public void ShowGuides(List<EAbilityType> types)
    {
        // Rows outside the list are told false, so an empty list hides all hands.
        foreach (var row in Elements)
            row.ShowUpgradeGuide(types.Contains(row.Type));
    }

    public OnboardingInfo? GetOnboardinginfo(EAbilityType type) =>
        Elements.FirstOrDefault(row => row.Type == type).Alive()?.GetOnboardinginfo();

    /// <summary>The cheapest that the player can have.</summary>
    public virtual Button? FindAutoPlayUpgradeButton()
    {
        // The check for a missing best lets the first row win at any price. Equal prices keep the
        // earlier row: of 30, 20 and 20 the second is taken.
        var (best, cost) = ((Button?)null, int.MaxValue);
        foreach (var row in Elements)
            if (row.TryGetAutoPlayUpgradeButton(out var button, out var price) && (!best.Exists() || price < cost))
                (best, cost) = (button, price);
        return best;
    }

    // ---- its edges

    private void OnScrollValueChanged(Vector2 position) => UpdateGradationAlpha();

    private void UpdateGradationAlpha()
    {
        // Content that fits needs no fade. Otherwise Y is 1 at the top and the fade grows quickly:
        // 0.98 gives 0.02 * 20 = 0.4, and from 0.95 downwards it is full.
        var isLonger = RTF_Content.Height > SR_Scroll_Items.Viewport!.Height;
        var alpha = isLonger ? Math.Clamp((1 - SR_Scroll_Items.NormalisedPosition.Y) * GRADATION_ALPHA_CHANGE_RATE, 0, 1) : 0;
        IMG_Top_Hide_Gradation.Colour = IMG_Top_Hide_Gradation.Colour.WithAlpha(alpha);
    }

    public override IEnumerator Co_Appear()
    {
        // The invisible start is set before the frame's pause, so the finished page does not flash
        // up first.
        Set(0);
        yield return null;
        // With the default duration this is 0.25 * 0.75 = 0.1875.
        LeafDecoAni.ShowAll(_leafDecoAnis, _showDirectingDuration * LEAVES_AFTER);
        yield return ViewUtil.Run(_showDirectingDuration, Set);
    }

    public override void AppearWithSkip() => Set(1);

    private void Set(float share)
    {
        CVG_Dimd.Alpha = CVG_Content.Alpha = share;
        // Only the movement follows the curve, while the alpha above is linear. At share 1 the
        // curve is not asked, so the top ends exactly at TOP_Y. Halfway along, between 200 and 57,
        // it lies at 128.5.
        var way = share < 1 ? Math.Clamp(_curveShowDirecting.At(share), 0, 1) : 1;
        RTF_Top.AnchoredPosition = new Vector2(0, float.Lerp(_slidesFrom, TOP_Y, way));
    }
}
