/*
 * Draws one ability from the view data its context supplies, and reports presses back through that
 * context. Init fixes the ability and its icon; Refresh fetches new data and redraws values, lock
 * and price. UseAdsButton decides whether the buy button or the video button may stand there, and
 * OnUpdate unlocks the latter when its wait is over. The row itself changes neither level nor
 * currency, it only invokes OnBuyUpgrade and OnWatchAds.
 */
namespace Tallgrove.Progress;

/// <summary>An upgrade: what it gives now and next, and what the next level costs.</summary>
public sealed partial class AbilityListElement : UpgradeRow
{
    private const double ADS_BTN_WAIT_TIME = 1;
    private const float GUIDE_HAND_SCALE = 0.55f;
    private const string PATH_GUIDE_HAND = "UI/GuideHand";
    private static readonly Colour SUB_COST_ENOUGH_COLOR = Colour.Parse("#30261F");
    private static readonly Colour SUB_COST_LACK_COLOR = Colour.Parse("#EE4648");

    [Set]
    private CurrencyView _subCostCurrencyView = null!;

    [Set]
    private RVCostView _rvCostView = null!;

    [Set]
    private List<EquipmentStarElement> _stars = [];

    private EAbilityCategory _category = EAbilityCategory.Unknown;
    private IAbilityElementViewData? _viewData;
    private AbilityListElementContext? _elementContext;
    private GuideHand? _guideHand;
    /// <summary>
    /// The Time.Real from which a press on the video button counts.
    /// </summary>
    private double _nextAvailableAdsAt;
    /// <summary>
    /// Remembered so that OnUpdate unlocks the button once and not in each frame.
    /// </summary>
    private bool _isVideoLocked;

    public EAbilityType Type { get; private set; } = EAbilityType.Unknown;
    /// <summary>
    /// False as well while there is no view data.
    /// </summary>
    public bool IsBuyable => _viewData is { IsUpgradable: true, CanPurchase: true, IsLocked: false };

    public void Init(EAbilityCategory category, EAbilityType type, AbilityListElementContext elementContext)
    {
        (_category, Type, _elementContext) = (category, type, elementContext);
        _rvCostView.SetOnClickListener(OnClickRV);
        // Must start hidden, because ShowVideo begins its wait only when the button goes from
        // hidden to shown.
        _rvCostView.Object.SetActive(false);
        // The icon is loaded here only; Refresh leaves it as it is.
        if (elementContext.GetViewData?.Invoke(type) is { } data)
            ShowWhatStays(data);
        Refresh();
    }

    public void Release()
    {
        // The hand is a copy made by this row, so the row has to destroy it.
        _guideHand.Alive()?.Object.Destroy();
        _rvCostView.SetOnClickListener(null);
        (_viewData, _elementContext, _guideHand) = (null, null, null);
    }

    private void ShowWhatStays(IAbilityElementViewData data)
    {
        if (Assets.Load<Sprite>(data.ThumbnailPath).Exists(out var icon))
            IMG_Icon.Sprite = icon;
        else
            Log.Error($"AbilityData({Type})의 thumbnail_path({data.ThumbnailPath})는 유효하지 않은 경로입니다.");
    }

    // ---- what changes

    public void Refresh()
    {
        _viewData = _elementContext?.GetViewData?.Invoke(Type);
        // The old texts stay visible, but with _viewData null a press on the buy button is ignored
        // and auto play gets no button.
        if (_viewData is not { } data)
            return;
        ShowValues(data);
        ShowLock(data);
        ShowPrice(data);
    }

    private void ShowValues(IAbilityElementViewData data)
    {
        (TMP_Title.Text, TMP_Description.Text) = (data.TitleText, data.DescriptionText);
        TMP_Level.Text = data.LevelText;
        // The next value is passed only if the step to it is open; null stands for none.
        ShowValues(data.CurrValueText, data is { IsUpgradable: true, IsLocked: false } ? data.NextValueText : null);
    }

    private void ShowLock(IAbilityElementViewData data)
    {
        GO_Lock.SetActive(data.IsLocked);
        GO_Stars.SetActive(data.ShowStars);
        TMP_UnlockLevel.Object.SetActive(data.ShowUnlockText);
        TMP_UnlockLevel.Text = data.UnlockText;
        // With 3 enabled stars, indexes 0 to 2 light up. A count of 0 lights none, and one beyond
        // the list lights them all.
        for (var i = 0; i < _stars.Count; i++)
            _stars[i].SetEnableStar(i < data.EnabledStarCount);
    }

    private void ShowPrice(IAbilityElementViewData data)
    {
        var paysWithVideo = data.UseAdsButton;
        BTN_Buy.Object.SetActive(!paysWithVideo && !data.IsLocked);
        ShowCanBuy(data is { IsUpgradable: true, CanPurchase: true });
        // A row that cannot be upgraded passes null for its price. waitsForStar then separates a
        // row held back below its maximum from one that has reached it.
        ShowPrice(
            CurrencyHelper.LoadThumbnail(data.MainCurrencyType),
            data.IsUpgradable ? data.MainCostText : null,
            waitsForStar: !data.IsMax
        );
        ShowVideo(paysWithVideo, data.AdsRemainText);

        // Hidden at the end of upgrades even if a second cost is named. Without a second cost the
        // method ends below and leaves the old text on the hidden view.
        _subCostCurrencyView.Object.SetActive(data is { IsUpgradable: true, HasSubCost: true });
        if (!data.HasSubCost)
            return;
        _subCostCurrencyView.SetPrice(data.SubCurrencyType, data.SubCostAmount);
        _subCostCurrencyView.SetTextColor(data.HasEnoughSubCost ? SUB_COST_ENOUGH_COLOR : SUB_COST_LACK_COLOR);
    }

    /// <summary>It takes the place of the other button under the player's finger, so it answers only after a moment.</summary>
    private void ShowVideo(bool isShown, string remaining)
    {
        // Asked before SetActive below, which would hide the change. A refresh while the button is
        // already shown does not restart the wait: shown at 50, it answers from 51, however often
        // the row is redrawn meanwhile.
        if (isShown && !_rvCostView.Object.ActiveSelf)
        {
            _nextAvailableAdsAt = Time.Real + ADS_BTN_WAIT_TIME;
            LockVideo(true);
            _elementContext?.OnShowRewardVideoButton?.Invoke();
        }
        _rvCostView.Object.SetActive(isShown);
        if (isShown)
            _rvCostView.SetRemainCountText(remaining);
    }

    /// <summary>An offer is one only when it can be pressed.</summary>
    private void LockVideo(bool isLocked)
    {
        _isVideoLocked = isLocked;
        _rvCostView.SetInteractable(!isLocked);
        _rvCostView.TrackAnalyticsPlacement(isLocked ? null : nameof(ERewardedPlacement.UpgradeRV));
    }

    // ---- buying

    public override void OnButtonEvent(Button button)
    {
        if (button != BTN_Buy || _viewData is not { IsUpgradable: true, IsLocked: false })
            return;
        // The effect follows the data from before the purchase, as Refresh replaces it afterwards.
        // OnBuyUpgrade is invoked even when the price cannot be paid, so its receiver has to deal
        // with that case.
        if (_viewData.CanPurchase)
            PlayUpgrade();
        _elementContext?.OnBuyUpgrade?.Invoke(Type);
        Refresh();
    }

    private void OnClickRV()
    {
        // A press during the wait is dropped, not kept for later.
        if (Time.Real >= _nextAvailableAdsAt)
            _elementContext?.OnWatchAds?.Invoke(
                Type,
                isBought =>
                {
                    // The answer can come after the video, when the row may already be gone.
                    if (isBought && !IsDestroyed)
                        PlayUpgrade();
                }
            );
    }

    private void PlayUpgrade()
    {
        PlayUpgradeEffect();
        AudioHelper.PlaySFX(SoundData.upgrade_0);
    }

    protected override void OnUpdate()
    {
        // Uses the same comparison as OnClickRV, so the button looks pressable exactly when a
        // press counts.
        if (_isVideoLocked && Time.Real >= _nextAvailableAdsAt)
            LockVideo(false);
    }

    // ---- guides

    public OnboardingInfo GetOnboardinginfo() => new(RTF_Onboarding_Buy, BTN_Buy.Press);

    public void ShowUpgradeGuide(bool isShown)
    {
        // The hand is made at the first wish to show it. Hiding never creates one, and if the
        // asset is missing the method ends below.
        if (isShown && !_guideHand.Exists() && Assets.Load<GuideHand>(PATH_GUIDE_HAND).Exists(out var template))
        {
            _guideHand = Templates.Copy(template, BTN_Buy.Object.Parent);
            _guideHand.SetScale(new System.Numerics.Vector3(GUIDE_HAND_SCALE));
        }
        if (!_guideHand.Exists())
            return;
        // Set on each call, so that the hand follows a button that has moved.
        _guideHand.SetPosition(BTN_Buy.Object.Position);
        if (isShown)
            _guideHand.ShowImmediately();
        else
            _guideHand.HideImmediately();
    }

    // ---- for those that play by themselves

    public bool TryGetAutoPlayUpgradeButton([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out Button? button, out int cost)
    {
        // Filled even when no button is found, so callers must look at the result first. Only the
        // main cost counts, not the second one.
        cost = _viewData?.MainCostAmount ?? 0;
        // Rows that pay with a video are left out; the others need the manager's consent and a
        // button that is ready.
        button =
            _viewData is { UseAdsButton: false }
            && AbilityManager.CanAutoPlayPurchase(_category, Type)
            && AutoPlayButtonUtil.IsReady(BTN_Buy)
                ? BTN_Buy
                : null;
        return button.Exists();
    }
}
