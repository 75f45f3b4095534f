/*
 * Gives three kinds of pack offer their prefab, products and closing behaviour on top of the
 * shared strip popup. Two of them differ only in settings, while the chapter pack has a view with
 * its own entrance and exit. Its popup fills the view in TryRefresh and hands it the shop button
 * in OnPrepareDisappear, which must happen before Co_Disappear looks for a goal. The exit then
 * runs in order: the base animation, the cinematic, the icon's flight along a curve, and a bounce
 * of the button.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>More cards of a friend who has just come.</summary>
public sealed class AllyPackOfferPopup : StripOfferPopup
{
    protected override string ViewPrefabPath => "Shop/AllyPackOfferPopupView";
}

public sealed partial class AllyPackOfferPopupView : StripOfferPopupView;

/// <summary>The egg collector of this land, or of both.</summary>
public sealed class EggCollectorAllOfferPopup : StripOfferPopup
{
    private const int ALL_OFFER_BUNDLE_PRODUCT_ID = 502;

    protected override string ViewPrefabPath => "Shop/EggCollectorAllOfferPopupView";
    /// <summary>
    /// The base class removes sold-out and repeated products from this list, so the popup can still
    /// open with just one of the two.
    /// </summary>
    protected override IEnumerable<int> ProductIDs => [Data.ProductID, ALL_OFFER_BUNDLE_PRODUCT_ID];
    protected override EShopPurchaseLocation Location => EShopPurchaseLocation.EggCollector_AllOffer;
    protected override string OfferKey => "EggCollectorAllOffer";
    /// <summary>
    /// Any one purchase closes the popup, even if the other product is still for sale.
    /// </summary>
    protected override bool IsOver => true;
}

public sealed partial class EggCollectorAllOfferPopupView : StripOfferPopupView;

/// <summary>A bag for the next part of the journey. Closed, it hops into the shop's button.</summary>
public sealed class ChapterPackOfferPopup : StripOfferPopup
{
    protected override string ViewPrefabPath => "Shop/ChapterPackOfferPopupView";

    public override bool TryRefresh()
    {
        // The base must succeed first: only then is Products known to hold at least one entry for
        // SetPack.
        if (!base.TryRefresh())
            return false;
        ((ChapterPackOfferPopupView)View).SetPack(Products[0]);
        return true;
    }

    protected override void OnPrepareDisappear(bool skipAnim) => ((ChapterPackOfferPopupView)View).SetGoal(ShopManager.ShopButton);
}

public sealed partial class ChapterPackOfferPopupView : StripOfferPopupView
{
    private const string APPEAR_ANIMATION_NAME = "Cinematic_ChapterPackOffer";
    /// <summary>
    /// The curve's control point lies a tenth of the way to the goal and 250 higher, so the icon
    /// rises early and then falls towards the button.
    /// </summary>
    private const float BEZIER_LERP_PERCENT = 0.1f;
    private const float BEZIER_UP_PIXEL = 250;
    private const float CINEMATIC_SECONDS = 0.5f;
    private const float ANIM_DELAY = 0.5f;

    [Set]
    private SceneObject LeafDecoRoot = null!;

    [Set]
    private Label _titleText = null!;

    [Set]
    private Label _descriptionText = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private List<CanvasGroup> _canvasGroups = [];

    [Set]
    private Curve _curveShowDirecting = new(new(0, 0), new(1, 1));

    [Set]
    private Curve _speedCurve = new(new(0, 0), new(1, 1));

    [Set]
    private Curve _scaleCurve = new(new(0, 0), new(1, 1));

    [Set]
    private Curve _iconAlphaCurve = new(new(0, 1), new(1, 1));

    [Set]
    private Curve _dimdAlphaCurve = new(new(0, 1), new(1, 0));

    [Set]
    private Curve _targetBounceCurve = new(new(0, 1), new(1, 1));

    [Set]
    private float _showDirectingDuration = 0.25f;

    [Set]
    private float _moveDuration = 1;

    [Set]
    private float _targetScaleRatio = 0.2f;

    [Set]
    private float _dimdFadeDuration = 0.4f;

    [Set]
    private float _targetBounceDuration = 0.3f;

    /// <summary>Where in the button it lands, from its middle, in shares of its size.</summary>
    [Set]
    private Vector2 _targetPositionOffset = new(0, -0.5f);

    /// <summary>
    /// Taken once in OnInit, because Co_Fly overwrites the alpha of the image; read later, it could
    /// be an already faded value.
    /// </summary>
    private float _moveDimdOriginalAlpha;
    private RectTransform? _goal;
    /// <summary>
    /// The button belongs to the shop, not to this view, so its scale is remembered here and has to
    /// be given back.
    /// </summary>
    private RectTransform? _bouncing;
    private Vector3 _bouncingScale;

    protected override void OnInit(PopupViewEmptyContext viewContext) => _moveDimdOriginalAlpha = IMG_MoveDimd.Colour.A;

    public void SetPack(IShopProduct pack)
    {
        var isStarterPack = ShopHelper.IsChapterPackUsingDirectCardNumber(pack.OrderInCategory);
        LocaleHelper.Localize(_titleText, isStarterPack ? LocaleKey.SHOP_STARTER_PACK_TITLE : LocaleKey.POPUP_CHAPTERPACK_TITLE);
        LocaleHelper.Localize(_descriptionText, isStarterPack ? LocaleKey.SHOP_STARTER_PACK_DESC : LocaleKey.POPUP_CHAPTERPACK_DESC);
        IMG_IconRoot.Sprite = IMG_MoveIcon.Sprite = pack.ProductThumbnail;
        // Undoes the state in which Co_Disappear leaves the view, with its contents hidden;
        // without it a second showing would be blank.
        ShowContents(true);
    }

    /// <param name="goal">None: the player does not see it now.</param>
    public void SetGoal(RectTransform? goal) => _goal = goal;

    public override IEnumerator Co_Appear()
    {
        // Started beside the base animation and not waited for, so the two play together.
        StartRoutine(PageEntrance.Co_Appear(RTF_Top, _canvasGroups, _leafDecoAnis, _curveShowDirecting, _showDirectingDuration));
        yield return base.Co_Appear();
    }

    public override void AppearWithSkip()
    {
        base.AppearWithSkip();
        PageEntrance.Set(RTF_Top, _canvasGroups, 1, 1);
    }

    public override IEnumerator Co_Disappear()
    {
        yield return base.Co_Disappear();
        // Swaps the contents for the cinematic, and has to come before Play so that the animated
        // object is active.
        ShowContents(false);
        ANI_ShowCinematic.Play(APPEAR_ANIMATION_NAME);
        yield return CoroutineUtil.WaitForSeconds(CINEMATIC_SECONDS + ANIM_DELAY);
        // Looked at only after the wait of one second, as the button may have gone in the
        // meantime. Without a goal the exit ends here, with no flight or bounce.
        if (!_goal.Exists(out var goal))
            yield break;
        GO_AnimCinematic.SetActive(false);
        GO_MoveIconCinematic.SetActive(true);
        yield return Co_Fly(goal);
        GO_Cinematic.SetActive(false);
        yield return Co_Bounce(goal);
    }

    /// <summary>
    /// Covers a bounce that is cut short when the view is disabled; the button would otherwise keep
    /// a scale from the middle of it.
    /// </summary>
    protected override void OnDisable() => RestoreTargetScale();

    private void ShowContents(bool isShown)
    {
        CVG_Contents.Object.SetActive(isShown);
        CVG_Dimd.Object.SetActive(isShown);
        LeafDecoRoot.SetActive(isShown);
        GO_Cinematic.SetActive(!isShown);
        GO_AnimCinematic.SetActive(!isShown);
        // Off in both states; Co_Disappear turns it on when the flight begins.
        GO_MoveIconCinematic.SetActive(false);
    }

    private IEnumerator Co_Fly(RectTransform goal)
    {
        // Both ends are measured once, when the flight is set up, so a button that moves during it
        // is not followed.
        var (start, size) = (RTF_IconRoot.Centre, new Vector2(goal.Bounds.Width, goal.Bounds.Height));
        // With the default offset of (0, -0.5), a button 100 high is hit 50 below its centre, at
        // its lower edge.
        var end = goal.Centre + size * _targetPositionOffset;
        var control = Vector2.Lerp(start, end, BEZIER_LERP_PERCENT) + new Vector2(0, BEZIER_UP_PIXEL);
        return ViewUtil.Run(
            _moveDuration,
            share =>
            {
                // Shrinks from full size to _targetScaleRatio: with 0.2, a curve value of 0.5
                // gives 0.6.
                var scale = float.Lerp(1, _targetScaleRatio, Math.Clamp(_scaleCurve.At(share), 0, 1));
                // Moves the fade to the end of the flight. With a flight of 1 second and a fade of
                // 0.4, a share of 0.6 gives 0, 0.8 gives 0.5 and 1 gives 1; earlier shares are
                // negative and clamped to 0 below. The lower bound on the divisor avoids dividing
                // by zero.
                var faded = (share - 1) * _moveDuration / Math.Max(_dimdFadeDuration, float.Epsilon) + 1;
                // The speed curve is not clamped, so a value above 1 carries the icon past the
                // goal.
                RTF_MoveIcon.Position = Bezier(start, control, end, _speedCurve.At(share));
                RTF_MoveIcon.Object.LocalScale = new Vector3(scale, scale, 1);
                IMG_MoveIcon.Colour = IMG_MoveIcon.Colour with { A = Math.Clamp(_iconAlphaCurve.At(share), 0, 1) };
                var dimd = _moveDimdOriginalAlpha * Math.Clamp(_dimdAlphaCurve.At(Math.Clamp(faded, 0, 1)), 0, 1);
                IMG_MoveDimd.Colour = IMG_MoveDimd.Colour with { A = dimd };
            }
        );
    }

    /// <summary>
    /// A quadratic curve made of three blends: from (0, 0) by (100, 250) to (1000, 0), a share of
    /// 0.5 gives (300, 125).
    /// </summary>
    private static Vector2 Bezier(Vector2 start, Vector2 control, Vector2 end, float share) =>
        Vector2.Lerp(Vector2.Lerp(start, control, share), Vector2.Lerp(control, end, share), share);

    private IEnumerator Co_Bounce(RectTransform goal)
    {
        // The button may have been destroyed or hidden during the flight.
        if (!goal.Exists() || !goal.Object.ActiveInHierarchy)
            yield break;
        (_bouncing, _bouncingScale) = (goal, goal.Object.LocalScale);
        yield return ViewUtil.Run(
            _targetBounceDuration,
            share =>
            {
                // Checked at every step, since the button can also vanish in the middle of the
                // bounce. The scale is taken from the remembered one, so steps do not build on
                // each other.
                if (goal.Exists())
                    goal.Object.LocalScale = _bouncingScale * new Vector3(_targetBounceCurve.At(share), _targetBounceCurve.At(share), 1);
            }
        );
        // The curve need not end at 1, so the exact scale is put back.
        RestoreTargetScale();
    }

    private void RestoreTargetScale()
    {
        if (_bouncing.Exists(out var bounced))
            bounced.Object.LocalScale = _bouncingScale;
        // Forgetting the button makes a repeated call harmless, as when OnDisable follows a
        // finished bounce.
        _bouncing = null;
    }
}
