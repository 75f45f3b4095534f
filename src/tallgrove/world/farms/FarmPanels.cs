/*
 * Draws the parts of the farm popup and the label over a farm in the field. The views hold no
 * rules of their own about buying: they read an IFarmViewData, or figures handed to them, and pass
 * presses on through the actions given to Init. FarmTierView steers two FarmLevelViews, the
 * present level and the next, and its animation clips call back into it to time the stars.
 * FarmCollectView and FarmWorldView share BarnText, which spares them writing the same text again.
 */
using System.Globalization;

namespace Tallgrove.World;

/// <summary>A farm with its stars.</summary>
public sealed partial class FarmLevelView : UIBase
{
    private static readonly int IDLE_ANI_HASH = Animator.Hash("FarmStartEffect_Idle");
    private static readonly int OFF_ANI_HASH = Animator.Hash("FarmStartEffect_Off");
    private static readonly int EFFECT_ANI_HASH = Animator.Hash("FarmStartEffect");

    [Set]
    private List<Animator> _animators = [];

    [Set]
    private Label _labelCount = null!;

    /// <summary>
    /// Kept by Set and read when the stars are played, so Set has to come before RefreshAnimState
    /// or PlayAppearStarAnim.
    /// </summary>
    private int _level;

    public void SetIcon(Sprite? icon) => IMG_Icon.Sprite = icon;

    public void Set(int level, int multiplier)
    {
        _level = level;
        _labelCount.Text = $"X{multiplier}";
    }

    public void RefreshAnimState()
    {
        // At level 3 with five animators, indexes 0 to 2 play idle and 3 and 4 play off. A level
        // above the count lights them all.
        for (var i = 0; i < _animators.Count; i++)
            _animators[i].Play(i < _level ? IDLE_ANI_HASH : OFF_ANI_HASH);
    }

    /// <summary>The last star falls into its place.</summary>
    public void PlayAppearStarAnim()
    {
        RefreshAnimState();
        // At level 3 the star at index 2 gets the effect in place of the idle just played on it.
        // Level 0, or one beyond the list, has no such star and plays no effect.
        if (_level >= 1 && _level <= _animators.Count)
            _animators[_level - 1].Play(EFFECT_ANI_HASH);
    }
}

/// <summary>How far it is to the next star, and what that costs.</summary>
public sealed partial class FarmTierView : UIBase
{
    private static readonly int IDLE_ANI_HASH = Animator.Hash("Idle");
    private static readonly int BACKTOIDLE_ANI_HASH = Animator.Hash("BacktoIdle");
    private static readonly int UPGRADEPOSSIBLE_ANI_HASH = Animator.Hash("UpgradePossible");
    private static readonly int UPGRADEMAX_ANI_HASH = Animator.Hash("UpgradeMax");
    private static readonly int UPGRADING_ANI_HASH = Animator.Hash("Upgrading");
    private static readonly int UPGRADECOMPLETE_ANI_HASH = Animator.Hash("UpgradeComplete");
    private static readonly int TRANSITION_FINISHTOMAX_ANI_HASH = Animator.Hash("Transition_FinishtoMax");
    private static readonly int TRANSITION_IDLETOPOSSIBLE_ANI_HASH = Animator.Hash("Transition_IdletoPossible");
    private static readonly int TRANSITION_FINISHTOCOMPLETE_ANI_HASH = Animator.Hash("Transition_FinishtoComplete");

    private static readonly Colour COLOR_RED = Colour.Parse("#FFA6A6");

    [Set]
    private Animator _animator = null!;

    [Set]
    private FarmLevelView _currLevelView = null!;

    [Set]
    private FarmLevelView _nextLevelView = null!;

    [Set]
    private Sprite? _normalButtonSprite = null;

    [Set]
    private Sprite? _insufficientButtonSprite = null;

    private IFarmViewData? _data;
    private Action? _onLevelUp;
    /// <summary>
    /// Set by PlayLevelUpAnimation, and cleared by the clip's end in OnEndFinishAnim or by SetView.
    /// Meanwhile RefreshAnimState does nothing and presses are ignored, so the sequence is not cut
    /// short or started twice.
    /// </summary>
    private bool _isPlayingUpgradeAnim;

    /// <summary>
    /// Asks for upgrades made, not for money. A player who is short can still press, and
    /// FarmManager then tells what is missing.
    /// </summary>
    private bool IsReadyForStar =>
        _data is { HasNextLevel: true } farm && farm.TotalUpgradeCNTInLV >= StaticsFarmUpgrade.GetUpgradeCNTByLevel(farm.ID, farm.Level);

    public void Init(Action onLevelUp) => _onLevelUp = onLevelUp;

    /// <summary>
    /// Clears the animation flag too, or a farm opened while another's level-up was playing would
    /// stay locked. Stars and animator state are not drawn here; Refresh has to follow.
    /// </summary>
    public void SetView(IFarmViewData data)
    {
        (_data, _isPlayingUpgradeAnim) = (data, false);
        _currLevelView.SetIcon(data.LoadTierIcon());
        _nextLevelView.SetIcon(data.LoadTierIcon());
        SetUpgradeProgress();
    }

    public void SetUpgradeProgress()
    {
        if (_data is not { } farm)
            return;
        var needed = StaticsFarmUpgrade.GetUpgradeCNTByLevel(farm.ID, farm.Level);
        TMP_Progress.Text = $"{farm.TotalUpgradeCNTInLV}/{needed}";
        // With 4 of 10 the text is 4/10, the bar stands at 0.4 and the description gets 6. With 12
        // of 10 the bar stops at 1 and the description gets 0. When none are needed the bar is
        // full, which also avoids dividing by zero.
        IMG_UpgradeProgressFill.FillAmount = needed > 0 ? Math.Min((float)farm.TotalUpgradeCNTInLV / needed, 1) : 1;
        LocaleHelper.Localize(TMP_Desc, LocaleKey.FARM_DESC, Math.Max(needed - farm.TotalUpgradeCNTInLV, 0));
        // Both prices are read even at the last level, so the farm must answer without a next one.
        var (cost, subCost) = (farm.NextLevelUpCost, farm.NextLevelUpSubCost);
        IMG_MainCostIcn.Sprite = CurrencyHelper.LoadThumbnail(cost.Type);
        TMP_LvUpCost.Text = CurrencyHelper.ToPriceText(cost.Type, cost.Amount);
        IMG_Subcost.Object.SetActive(subCost.Amount > 0);
        // The second price is hidden by now, so its icon and text may keep their old content.
        if (subCost.Amount < 1)
            return;
        IMG_SubCostIcn.Sprite = CurrencyHelper.LoadThumbnail(subCost.Type);
        TMP_Subcost.Text = CurrencyHelper.ToPriceText(subCost.Type, subCost.Amount);
    }

    public void Refresh()
    {
        if (_data is not { } farm)
            return;
        RefreshAnimState(skip: true);
        _currLevelView.Set(farm.Level, farm.CurrentMultiplier);
        _currLevelView.RefreshAnimState();
        _nextLevelView.Set(farm.Level + 1, farm.Multiplier);
        _nextLevelView.RefreshAnimState();
    }

    /// <summary>Only the last upgrade of a level moves more than the bar.</summary>
    public void ChangeOnUpgrade()
    {
        SetUpgradeProgress();
        // Equality makes the change play once: with 10 needed, the step from 9 to 10 plays it and
        // an eleventh upgrade does not.
        if (_data is { } farm && farm.TotalUpgradeCNTInLV == StaticsFarmUpgrade.GetUpgradeCNTByLevel(farm.ID, farm.Level))
            RefreshAnimState(skip: false);
    }

    public void RefreshBuyBtns()
    {
        if (_data is not { } farm)
            return;
        var (canPay, canPaySub) = (CanAfford(farm.NextLevelUpCost), CanAfford(farm.NextLevelUpSubCost));
        // One button stands for two prices: it looks normal only when both can be paid, while each
        // text is coloured for its own. The button is not disabled here.
        BTN_LevelUp.Get<Image>()?.Sprite = canPay && canPaySub ? _normalButtonSprite : _insufficientButtonSprite;
        TMP_LvUpCost.Colour = canPay ? Colour.White : COLOR_RED;
        TMP_Subcost.Colour = canPaySub ? Colour.White : COLOR_RED;
    }

    public void PlayLevelUpAnimation()
    {
        _isPlayingUpgradeAnim = true;
        _animator.Play(UPGRADING_ANI_HASH);
    }

    private void RefreshAnimState(bool skip)
    {
        if (_data is not { } farm || _isPlayingUpgradeAnim)
            return;
        // With a next level the state depends on whether the star is ready. Without one it depends
        // on whether any upgrade is left, and the last arm means nothing is left to buy.
        // IsReadyForStar is false without a next level, so that value needs no care in the third
        // arm. skip chooses the state for a freshly opened page over the one for a change the
        // player has just made.
        _animator.Play(
            (farm.HasNextLevel, IsReadyForStar, HasUpgrade(farm)) switch
            {
                (true, false, _) => skip ? IDLE_ANI_HASH : BACKTOIDLE_ANI_HASH,
                (true, true, _) => skip ? TRANSITION_IDLETOPOSSIBLE_ANI_HASH : UPGRADEPOSSIBLE_ANI_HASH,
                (false, _, true) => skip ? TRANSITION_FINISHTOCOMPLETE_ANI_HASH : UPGRADECOMPLETE_ANI_HASH,
                _ => skip ? TRANSITION_FINISHTOMAX_ANI_HASH : UPGRADEMAX_ANI_HASH,
            }
        );
    }

    public override void OnButtonEvent(Button button)
    {
        if (IsReadyForStar && !_isPlayingUpgradeAnim)
            _onLevelUp?.Invoke();
    }

    // ---- called by the clips

    /// <summary>The new farm is large in the middle: now its star comes.</summary>
    public void PlayStarAnim()
    {
        if (_data is not { } farm)
            return;
        // Both views now show the level just reached. For a farm now at level 3 both are set to 3,
        // and the third star of the next view gets the effect. OnEndFinishAnim then moves that
        // view on to 4.
        _currLevelView.Set(farm.Level, farm.CurrentMultiplier);
        _currLevelView.RefreshAnimState();
        _nextLevelView.Set(farm.Level, farm.CurrentMultiplier);
        _nextLevelView.PlayAppearStarAnim();
    }

    public void PlayIdleAnim() => _animator.Play(IDLE_ANI_HASH);

    public void OnEndFinishAnim()
    {
        // Must be cleared first, as RefreshAnimState returns at once while it is set.
        _isPlayingUpgradeAnim = false;
        RefreshAnimState(skip: false);
        if (_data is not { } farm)
            return;
        _nextLevelView.Set(farm.Level + 1, farm.Multiplier);
        _nextLevelView.RefreshAnimState();
    }

    private static bool HasUpgrade(IFarmViewData farm) =>
        farm.HasNextUpgrade(EFarmUpgradeType.IncreaseValuePerSec) || farm.HasNextUpgrade(EFarmUpgradeType.MaxValue);

    private static bool CanAfford(CostInfo cost) => CurrencyManager.CanAffordCost(cost.Type, cost.Amount);
}

/// <summary>Harvest or barn: what it is worth now and next, and the price.</summary>
public sealed partial class FarmUpgradeElement : UpgradeRow
{
    private Action? _onClick;

    public void Init(Action onClick)
    {
        _onClick = onClick;
        OffEffect();
    }

    public void Refresh(bool canBuy)
    {
        ShowCanBuy(canBuy);
        GO_RedDot.SetActive(canBuy);
    }

    /// <summary>
    /// Draws level, values and price only. Whether the player can pay is drawn by Refresh, which
    /// runs more often because the purse changes more often.
    /// </summary>
    public void Set(IFarmViewData farm, EFarmUpgradeType type, float now, float next, string format, bool playEffect)
    {
        // The cost is read before hasNext is looked at, so NextUpgradeCost must also answer for a
        // finished upgrade. Its result is then left unused, and the row gets null for the next
        // value and the price.
        var (hasNext, cost) = (farm.HasNextUpgrade(type), farm.NextUpgradeCost(type));
        TMP_Level.Text = $"{LocaleKey.ABILITY_LEVEL.Locale()} {farm.GetUpgradeLevel(type)}";
        IMG_Icon.Sprite = farm.LoadUpgradeIcon(type);
        ShowValues(
            now.ToString(format, CultureInfo.InvariantCulture),
            hasNext ? next.ToString(format, CultureInfo.InvariantCulture) : null
        );
        ShowPrice(
            hasNext ? CurrencyHelper.LoadThumbnail(cost.Type) : null,
            hasNext ? CurrencyHelper.ToPriceText(cost.Type, cost.Amount) : null,
            farm.WaitsForStar(type)
        );
        if (playEffect)
            PlayUpgradeEffect();
    }

    public override void OnButtonEvent(Button button) => _onClick?.Invoke();
}

/// <summary>What lies in the barn.</summary>
public sealed partial class FarmCollectView : UIBase
{
    private Action? _onCollect;
    private BarnText _text;

    public void Init(Action onCollect) => _onCollect = onCollect;

    public void SetView(IFarmViewData data)
    {
        // A new BarnText has shown nothing yet, so the SetProgress below writes the text even if
        // the figures equal those of the farm before.
        _text = new BarnText(data.CurrencyType == ECurrencyType.Meat ? 0 : 2);
        IMG_CurrencyICN.Sprite = data.LoadTrimmingIcon();
        LocaleHelper.Localize(TMP_Trimming, LocaleKey.TRIMMING_CURRENCY, data.CurrencyType.ConvertToLocalizedName());
        SetProgress(data.LastUpdateValue, data.MaxValue, data.MaxValue > 0 ? (float)(data.LastUpdateValue / data.MaxValue) : 0);
    }

    public void SetProgress(double stored, int capacity, float fill)
    {
        if (_text.TryRenew(stored, capacity, out var text))
            TMP_Value.Text = text;
        IMG_ProgressFill.FillAmount = fill;
        IMG_Progress_Full.Object.SetActive(fill >= 1);
        // There must be a whole unit to harvest: 0.99 keeps the button off, 1 turns it on.
        BTN_Collect.Interactable = stored >= 1;
    }

    public override void OnButtonEvent(Button button) => _onCollect?.Invoke();
}

/// <summary>Over a farm in the field.</summary>
public sealed partial class FarmWorldView : UIBase
{
    private BarnText _text;

    public void SetTitle(string title) => TMP_Title.Text = title;

    /// <summary>
    /// Must come before SetProgress. A BarnText that was never constructed has a factor of 0, and
    /// its figure would come out as NaN. Meat gets one decimal here, though none in the popup.
    /// </summary>
    public void SetCurrency(ECurrencyType currency) => _text = new BarnText(currency == ECurrencyType.Meat ? 1 : 2);

    public void SetProgress(double stored, int capacity, float fill)
    {
        if (_text.TryRenew(stored, capacity, out var text))
            TMP_Value.Text = text;
        IMG_ProgressFill.FillAmount = fill;
    }
}

/// <summary>How full a barn is. It is written anew only when another figure shows. Decimals show that a small one fills.</summary>
internal struct BarnText(int decimals)
{
    private readonly double _factor = Math.Pow(10, decimals);
    /// <summary>
    /// No stored amount is negative, so the first call finds a difference and writes.
    /// </summary>
    private (double Stored, int Capacity) _shown = (-1, 0);

    public bool TryRenew(double stored, int capacity, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out string? text)
    {
        text = null;
        // Rounded down, so a barn never looks fuller than it is. With two decimals 12.349 becomes
        // 1234.9, then 1234, then 12.34; a rise to 12.3495 gives the same figure and no new text.
        // The capacity is compared as well, so a larger barn alone renews it.
        var now = (Math.Floor(stored * _factor) / _factor, capacity);
        if (now == _shown)
            return false;
        _shown = now;
        text = $"{now.Item1.ToString(decimals > 0 ? $"N{decimals}" : "0", CultureInfo.InvariantCulture)}/{capacity}";
        return true;
    }
}
