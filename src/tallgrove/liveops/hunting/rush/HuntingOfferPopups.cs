/*
 * Offers a hunt's bonus for a video on a page with texts, a picture and a button, in one version
 * for the herd and one for the bonus time. A controller loads HuntingOfferTexts and calls the Show
 * of the concrete popup, which stores its own extra value and then the shared ones; TryRefresh
 * puts them on the view. A click locks the button and calls the context's OnTryPlayRewarded, and
 * OnPlayed takes the answer, closing the page on success. The popup itself knows nothing of how
 * the bonus is granted.
 */
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>How the main picture of an offer lies on its page.</summary>
public sealed class HuntingContentSpriteLayout
{
    private const float USUAL_SIZE = 300;

    [Set]
    public Sprite? Sprite { get; private set; }

    [Set]
    public Vector2 AnchoredPosition { get; private set; }

    /// <summary>
    /// While true, the sprite's own size is used and Width and Height are ignored.
    /// </summary>
    [Set]
    public bool UseNativeSize { get; private set; } = true;

    [Set]
    public float Width { get; private set; } = USUAL_SIZE;

    [Set]
    public float Height { get; private set; } = USUAL_SIZE;

    public void ShowOn(Image? image)
    {
        // Without an image or a sprite nothing is changed, and the page keeps the picture and
        // place it has.
        if (!image.Exists() || Sprite is null)
            return;
        image.Sprite = Sprite;
        if (UseNativeSize)
            image.SetNativeSize();
        else
            image.Object.Rect!.SizeDelta = new Vector2(Width, Height);
        image.Object.Rect!.AnchoredPosition = AnchoredPosition;
    }
}

/// <summary>
/// Holds locale keys, not finished words; HuntingOfferTexts.Load translates them.
/// </summary>
public abstract class HuntingOfferLocale
{
    [Set]
    public string Title { get; private set; } = "";

    [Set]
    public string DescTitle { get; private set; } = "";

    [Set]
    public string DescDetail { get; private set; } = "";
}

public sealed class HuntingFieldRushPopupLocale : HuntingOfferLocale;

/// <summary>Its last text says for how many minutes.</summary>
public sealed class HuntingBonusTimePopupLocale : HuntingOfferLocale;

public sealed record HuntingOfferTexts(
    string Title,
    string DescTitle,
    string DescDetail,
    HuntingContentSpriteLayout? Picture,
    LiveOpsResourceGroup Resources
)
{
    public static HuntingOfferTexts Load(
        LiveOpsResourceGroup resources,
        ELiveOpsResourceKey localeKey,
        ELiveOpsResourceKey pictureKey,
        int minutes = 0
    )
    {
        var locale = Load<HuntingOfferLocale>(resources, localeKey);
        // The brackets matter: without them a missing locale would skip the call of Locale and
        // leave null in a text that must not be null. The minutes go into the detail text alone.
        return new(
            (locale?.Title).Locale(),
            (locale?.DescTitle).Locale(),
            (locale?.DescDetail).Locale(minutes),
            Load<HuntingContentSpriteLayout>(resources, pictureKey),
            resources
        );
    }

    /// <summary>
    /// Null if the group has no such entry or its path is empty, so the assets are not asked for an
    /// empty path.
    /// </summary>
    private static T? Load<T>(LiveOpsResourceGroup resources, ELiveOpsResourceKey key)
        where T : class => resources.Get(key, 0) is { PrefabPath: { Length: > 0 } path } ? Assets.Load<T>(path) : null;
}

public sealed class HuntingOfferPopupContext : PopupContextBase
{
    /// <summary>Says once whether it has worked.</summary>
    public required Action<Action<bool>> OnTryPlayRewarded { get; init; }
    /// <summary>
    /// Asked again at each TryRefresh. Null counts as not free.
    /// </summary>
    public Func<bool>? IsFree { get; init; }
}

/// <summary>Offers something for a video. It closes by itself when the player has it.</summary>
public abstract class HuntingOfferPopup<TView>
    : PopupBase<HuntingOfferPopupContext, TView, PopupViewEmptyContext, HuntingOfferPopupView.EEvent>,
        IAutoPlayable
    where TView : HuntingOfferPopupView
{
    /// <summary>
    /// Null until the first Show with texts, and until then TryRefresh refuses.
    /// </summary>
    private HuntingOfferTexts? _texts;
    private ERewardedPlacement _placement;
    private bool _isLocked;

    /// <summary>
    /// The prefab is found by the name of the view class, as in
    /// LiveOps/HuntingEvent/HuntingFieldRushPopupView, so class and prefab have to be renamed
    /// together.
    /// </summary>
    protected override string ViewPrefabPath => $"LiveOps/HuntingEvent/{typeof(TView).Name}";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// The same name as the view's field for the close button; as it is plain text, a renamed field
    /// has to be followed by hand.
    /// </summary>
    protected override string[] AutoPlayButtons => ["_btnClose"];

    protected void Show(HuntingOfferTexts texts, ERewardedPlacement placement)
    {
        // A page already open keeps its texts and placement, so a second call does not change the
        // offer under the player's finger.
        if (IsShowing)
            return;
        (_texts, _placement) = (texts, placement);
        Show();
    }

    public override bool TryRefresh()
    {
        if (_texts is not { } texts)
            return false;
        View.SetOffer(texts, _placement);
        View.SetFreeMode(Context.IsFree?.Invoke() == true);
        Lock(false);
        return true;
    }

    private void Lock(bool isLocked)
    {
        _isLocked = isLocked;
        View.Alive()?.SetSpawnButtonInteractable(!isLocked);
    }

    protected override void OnEvent(HuntingOfferPopupView.EEvent eventType, object? param)
    {
        if (eventType == HuntingOfferPopupView.EEvent.Click_Close)
            Hide();
        else if (!_isLocked)
        {
            // Locked before the call, because the free herd answers inside it: locked afterwards,
            // the button would stay dead.
            Lock(true);
            Context.OnTryPlayRewarded(OnPlayed);
        }
    }

    /// <summary>Perhaps the hunt has ended in between, and its pages with it.</summary>
    private void OnPlayed(bool isSuccess)
    {
        if (!HasHierarchy)
            return;
        // Unlocked after a failure too; the page then stays open and the player can try again.
        Lock(false);
        if (isSuccess && IsShowing)
            Hide();
    }
}

public abstract class HuntingOfferPopupView : PopupViewBase<PopupViewEmptyContext, HuntingOfferPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Spawn = 0,
        Click_Close = 1,
    }

    [Set]
    private Image? _imgContent = null;

    [Set]
    private Label? _tmpTitle = null;

    [Set]
    private Label? _tmpDescTitle = null;

    [Set]
    private Label? _tmpDescDetail = null;

    [Set]
    private Button? _btnClose = null;

    [Set]
    private TransitionAnim_Animator? _transitionAnim = null;

    protected override ITransitionAnim? TransitionAnim => _transitionAnim;
    protected abstract RVCostView VideoButton { get; }

    /// <summary>
    /// The video button reports through its own listener, while other buttons arrive in
    /// OnButtonEvent. VideoButton must be wired before this runs.
    /// </summary>
    protected override void OnInit(PopupViewEmptyContext viewContext) => VideoButton.SetOnClickListener(() => DoEvent(EEvent.Click_Spawn));

    public virtual void SetOffer(HuntingOfferTexts texts, ERewardedPlacement placement)
    {
        _tmpTitle.Alive()?.Text = texts.Title;
        _tmpDescTitle.Alive()?.Text = texts.DescTitle;
        _tmpDescDetail.Alive()?.Text = texts.DescDetail;
        texts.Picture?.ShowOn(_imgContent);
        VideoButton.TrackAnalyticsPlacement($"{placement}");
    }

    public void SetSpawnButtonInteractable(bool interactable) => VideoButton.SetInteractable(interactable);

    /// <summary>
    /// The popup calls this for both pages; the bonus time page has no free button and leaves it
    /// empty.
    /// </summary>
    public virtual void SetFreeMode(bool isFree) { }

    /// <summary>
    /// Every button but the close button counts as taking the offer. That is how the free button of
    /// the herd page works without a listener being set for it here.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == _btnClose ? EEvent.Click_Close : EEvent.Click_Spawn);
}

public sealed class HuntingFieldRushPopup : HuntingOfferPopup<HuntingFieldRushPopupView>
{
    private string _showPopupSoundKey = "";

    public void Show(HuntingOfferTexts texts, ERewardedPlacement placement, string showPopupSoundKey)
    {
        // Stored before the page is shown, because OnShow plays it.
        _showPopupSoundKey = showPopupSoundKey;
        Show(texts, placement);
    }

    protected override void OnShow(bool skipAnim) => AudioHelper.PlaySFX(_showPopupSoundKey);
}

public sealed partial class HuntingFieldRushPopupView : HuntingOfferPopupView
{
    private const float SHINE_VOLUME = 0.7f;

    [Set]
    private RVCostView _rvCostButton = null!;

    [Set]
    private Button? _freeCostButton = null;

    /// <summary>
    /// Set by SetOffer; until then the sounds called by the clip are skipped.
    /// </summary>
    private LiveOpsResourceGroup? _resources;

    protected override RVCostView VideoButton => _rvCostButton;

    public override void SetOffer(HuntingOfferTexts texts, ERewardedPlacement placement)
    {
        base.SetOffer(texts, placement);
        _resources = texts.Resources;
    }

    // ---- called by the clip that shows it

    public void PlayShowBuyButton() => _resources?.Play(EAudio.Show_BuyButton);

    public void PlayAnimateBuyButton() => _resources?.Play(EAudio.Animate_BuyButton, useInterval: false);

    public void PlayShineBuyButton() => _resources?.Play(EAudio.Shine_BuyButton, SHINE_VOLUME);

    public override void SetFreeMode(bool isFree)
    {
        _rvCostButton.Object.SetActive(!isFree);
        _freeCostButton.Alive()?.Object.SetActive(isFree);
    }
}

public sealed class HuntingBonusTimePopup : HuntingOfferPopup<HuntingBonusTimePopupView>
{
    private int _minutes;

    public void Show(HuntingOfferTexts texts, ERewardedPlacement placement, int minutes)
    {
        _minutes = minutes;
        Show(texts, placement);
    }

    public override bool TryRefresh()
    {
        // The label needs the bare number, which HuntingOfferTexts holds only inside the finished
        // detail text. Show stores it before the page opens.
        View.SetBonusDurationCompact(_minutes);
        return base.TryRefresh();
    }
}

public sealed partial class HuntingBonusTimePopupView : HuntingOfferPopupView
{
    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private Label? _tmpBonusDurationCompact = null;

    protected override RVCostView VideoButton => _rvCostView;

    public void SetBonusDurationCompact(int minutes)
    {
        // With 0 minutes the label is hidden; 2 gives 2m.
        _tmpBonusDurationCompact.Alive()?.Object.SetActive(minutes > 0);
        _tmpBonusDurationCompact.Alive()?.Text = $"{minutes}m";
    }
}
