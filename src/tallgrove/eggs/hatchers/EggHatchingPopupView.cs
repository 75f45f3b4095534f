/*
 * Shows a popup above a hatcher with the time left and a button for each way to shorten it. Init
 * binds the skips to the buttons and hides the popup, Show picks the egg and the hatcher to
 * follow, and OnLateUpdate moves the panel each frame. Refresh reads times and costs from the
 * skips, so UpdateSkipInfo must have run on them first. A click goes from EggHatchingSkipBtnView
 * to the callback given to Init. ProbColumnView stands apart and shows one rarity with its chance.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Floats over a hatcher while the player stands beside its egg.</summary>
public sealed partial class EggHatchingPopupView : UIBase, IAutoPlayable
{
    // it has a button at its corner, and stands beside the quests
    private const float Y_OFFSET = 7.5f;
    private const float TOP_MARGIN = TakenPlaces.TOP + 20;
    private const float SIDE_MARGIN = 8;
    private const float QUESTS = 316;
    private const float TAIL = 56;
    private const string ICON_PATH = "Icons/Eggs/";

    [Set]
    private List<EggHatchingSkipBtnView> _eggHatchingSkipBtnViews = [];

    private IReadOnlyList<EggHatchingSkipInst> _skips = [];
    private Action? _onShowProbCallBack;
    private SceneObject? _followingTf;

    /// <summary>
    /// Tells whether Show or Hide came last; it stays true while OnLateUpdate hides the panel along
    /// with the main screen.
    /// </summary>
    public bool IsShowing { get; private set; }

    /// <summary>A button for each way, as far as the layout has buttons.</summary>
    public void Init(IReadOnlyList<EggHatchingSkipInst> skips, Action<EggHatchingSkipInst> onSkip, Action onShowProbs)
    {
        (_skips, _onShowProbCallBack) = (skips, onShowProbs);
        for (var i = 0; i < _eggHatchingSkipBtnViews.Count; i++)
        {
            _eggHatchingSkipBtnViews[i].Object.SetActive(i < skips.Count);
            if (i < skips.Count)
                _eggHatchingSkipBtnViews[i].Init(skips[i], onSkip);
        }
        Hide();
    }

    public void Show(EEggType eggType, SceneObject hatcher)
    {
        _followingTf = hatcher;
        // Without an icon for this type the previous picture stays.
        IMG_Stat.Sprite = Assets.Load<Sprite>(ICON_PATH + eggType) ?? IMG_Stat.Sprite;
        TMP_Egg.Text = StaticsRewardInfo.GetDefWithParam(ERewardType.Egg, (int)eggType)?.NameLocaleKey.Locale() ?? "";
        IsShowing = true;
        Object.SetActive(true);
    }

    /// <summary>Over the egg, but never beyond the screen, nor in the way of what is celebrated.</summary>
    protected override void OnLateUpdate()
    {
        // Just the panel is switched off, not the whole object, so this method goes on running and
        // can bring the panel back.
        RTF_Panel.Object.SetActive(!MainScreen.IsHidden);
        if (!_followingTf.Exists())
            return;
        UIHelper.PlaceOver(RTF_Panel, _followingTf.Position + new Vector3(0, Y_OFFSET, 0), SIDE_MARGIN, TOP_MARGIN);
        // The X that PlaceOver gave is kept before the next line moves the panel, because the tail
        // needs the difference.
        var (egg, room) = (RTF_Panel.Position.X, RTF_Panel.Width / 2);
        // On a screen 1080 wide, a panel 400 wide stops at 1080 - 316 - 200 = 564. For an egg at
        // 700 the tail moves 136 to the right; for one at 800 it stops at 200 - 56 = 144, so it
        // stays within the panel.
        RTF_Panel.Position = RTF_Panel.Position with { X = MathF.Min(egg, Interface.Size.X - QUESTS - room) };
        RTF_Tail.AnchoredPosition = RTF_Tail.AnchoredPosition with { X = MathF.Min(egg - RTF_Panel.Position.X, room - TAIL) };
    }

    /// <summary>It may hide the time over the egg, so it tells the same, and writes it as the egg's page does.</summary>
    public void Refresh(bool isSkipAllAdsActive, int remainCount, int maxCount, TimeSpan timeToReset)
    {
        if (_skips.Count > 0)
        {
            // Rounded up, so 59.2 seconds read 01:00 and 00:00 appears when nothing is left.
            // Minutes do not turn into hours: 3725 seconds read 62:05.
            var left = (int)MathF.Ceiling(_skips[0].RemainSecs);
            TMP_Time.Write($"{left / 60:D2}:{left % 60:D2}");
        }
        foreach (var view in _eggHatchingSkipBtnViews)
            if (view.Object.ActiveSelf)
                view.Refresh(isSkipAllAdsActive, remainCount, maxCount, timeToReset);
    }

    public void Hide()
    {
        IsShowing = false;
        Object.SetActive(false);
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_ShowProbs)
            Guard.TellAll(_onShowProbCallBack);
    }

    // ---- the game plays by itself: whatever is free

    private Button? FreeButton =>
        _eggHatchingSkipBtnViews.Select(static view => view.TryGetAutoPlayButton()).FirstOrDefault(static button => button.Exists());

    public int GetOrder() => AutoPlayButtonUtil.GetSortingOrder(this, int.MinValue);

    /// <summary>
    /// FreeButton is searched anew at each read, so a button that stops being free drops out at
    /// once.
    /// </summary>
    public bool IsActive => IsShowing && IsActiveAndEnabled && FreeButton.Exists();
    public bool IsReady => IsActive;

    public void AutoPlay(Action? onDone) => AutoPlayButtonUtil.Click(FreeButton, onDone);
}

/// <summary>One way to wait less: what it brings and what it costs.</summary>
public sealed partial class EggHatchingSkipBtnView : UIBase
{
    private const int SECONDS_A_MINUTE = 60;

    [Set]
    private RVCostView? _rvCostView = null;

    private EggHatchingSkipInst? _eggHatchingSkipInst;
    private Action<EggHatchingSkipInst>? _onClickSkipBtnCallBack;
    /// <summary>
    /// A cost by the minute is at least 0, so -1 differs from it and the first Refresh writes the
    /// price.
    /// </summary>
    private int _currCost = -1;

    public void Init(EggHatchingSkipInst skip, Action<EggHatchingSkipInst> onClick)
    {
        (_eggHatchingSkipInst, _onClickSkipBtnCallBack) = (skip, onClick);
        if (skip.CurrencyType == ECurrencyType.Ads)
            _rvCostView.Alive()?.TrackAnalyticsPlacement(nameof(ERewardedPlacement.EggHatchingRV));
        else
            IMG_CurrencyIcon.Sprite = CurrencyHelper.LoadThumbnail(skip.CurrencyType) ?? IMG_CurrencyIcon.Sprite;
    }

    public void Refresh(bool isSkipAllAdsActive, int remainCount, int maxCount, TimeSpan timeToReset)
    {
        if (_eggHatchingSkipInst is not { } skip)
            return;
        var isVideo = skip.CurrencyType == ECurrencyType.Ads;
        IMG_CurrencyIcon.Object.SetActive(!isVideo);
        _rvCostView.Alive()?.Object.SetActive(isVideo && !isSkipAllAdsActive);
        // TryGetAutoPlayButton reads this label to learn whether a video is free, so it is more
        // than decoration.
        TMP_Free.Object.SetActive(isVideo && isSkipAllAdsActive);
        // Exactly 0 means used up. Below 0 the videos are unlimited, so the button stays bright
        // and the next line hides the count.
        IMG_DimedBlock.Object.SetActive(isVideo && remainCount == 0);
        TMP_CurrencyValue.Object.SetActive(!isVideo || remainCount >= 0);
        // The button offers to open the egg when the skip covers the rest: with 1800 seconds to
        // take off, 1500 left reads as open now, while 4000 left reads -30 and the word for
        // minutes.
        TMP_ShortenTime.Text =
            skip.IsOpenNow || skip.RemainSecs <= skip.SkipSecsOnAds
                ? LocaleKey.EGG_HATCHING_SKIP_OPENNOW.Locale()
                : $"-{skip.SkipSecsOnAds / SECONDS_A_MINUTE} {LocaleKey.EGG_HATCHING_SKIP_MIN.Locale()}";
        if (isVideo)
        {
            TMP_CurrencyValue.Text = $"{remainCount}/{maxCount}";
            // Seconds are dropped, so the last minute before the reset reads 00h:00m.
            TMP_RemainTime.Text = $"{timeToReset.Hours:D2}h:{timeToReset.Minutes:D2}m";
        }
        else if (skip.Cost != _currCost)
        {
            _currCost = skip.Cost;
            TMP_CurrencyValue.Text = $"{_currCost}";
        }
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Self && _eggHatchingSkipInst is not null)
            Guard.TellAll(_onClickSkipBtnCallBack, _eggHatchingSkipInst);
    }

    /// <summary>None while it costs something.</summary>
    public Button? TryGetAutoPlayButton()
    {
        // Gems are left out even at a cost of 0; other currencies count as free below 1, and a
        // button without a skip does not.
        var isFree = _eggHatchingSkipInst?.CurrencyType switch
        {
            null or ECurrencyType.Gem => false,
            ECurrencyType.Ads => TMP_Free.Object.ActiveInHierarchy,
            _ => _eggHatchingSkipInst.Cost < 1,
        };
        // A free video whose count is used up is still dimmed, and so is not offered.
        return isFree && Object.ActiveInHierarchy && !IMG_DimedBlock.Object.ActiveSelf && AutoPlayButtonUtil.IsReady(BTN_Self)
            ? BTN_Self
            : null;
    }
}

/// <summary>How often friends of one rarity hide in an egg.</summary>
public sealed partial class ProbColumnView : UIBase
{
    private const string ICON_PATH = "Icons/Rarity/";

    public void Init(EAllyRarityType rarityType, float probInPercent)
    {
        IMG_Icon.Sprite = Assets.Load<Sprite>(ICON_PATH + rarityType) ?? IMG_Icon.Sprite;
        TMP_Grade.Text = AllyHelper.GetRarityText(rarityType);
        SetProb(probInPercent);
    }

    /// <summary>
    /// Whole percents are cut, not rounded: 12.9 reads 12%. Between 0 and 1 one decimal is kept, so
    /// 0.46 reads 0.5% instead of 0%, while an exact 0 reads 0%.
    /// </summary>
    public void SetProb(float probInPercent) =>
        TMP_Prob.Text = probInPercent is >= 1 or 0 ? $"{(int)probInPercent}%" : $"{probInPercent:F1}%";
}
