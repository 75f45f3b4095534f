namespace Tallgrove.World;

/// <summary>The list of upgrades. Nobody sees it yet.</summary>
public sealed class BotViewController_UpgradePopup
{
    public bool IsShowing => false;
    public void ShowUpgradePopup(Func<EBotAbilityType, bool> onClickUpgrade, IReadOnlyDictionary<EBotAbilityType, BotAbilityInst> abilities, Action onClose) => onClose();
    public void ShowUpgradeResult(IBotAbilityViewData ability) { }
    public void RefreshUpgradePopup() { }
    public void Release() { }
}

/// <summary>The offer's button and popup. Nobody sees them yet.</summary>
public sealed class BotViewController_OfferPopup
{
    public bool IsOfferButtonActive => false;
    public void Init(Func<IShopProduct?> getOfferProduct, Action<IShopProduct> onPurchaseOfferProduct, Action? beforeShowOffer) { }
    public void ShowOfferButton() { }
    public void ShowOfferPopup(bool immediately, EOffersShowMethod showMethod) { }
    public void RefreshRemainTime(TimeSpan remainTime) { }
    public void DestroyViews() { }
    public void Release() { }
}

/// <summary>The name and load over one helper. Nobody sees it yet.</summary>
public sealed class BotHUD : BehaviourBase
{
    public void Init(SceneObject target, string nameLocaleKey) { }
}

/// <summary>The names and loads over all of them.</summary>
public sealed class BotHUDCanvas : BehaviourBase
{
    public void AddHUD(EBotAbilityCategory category, int key, BotHUD hud) { }
    public void RemoveHUD(EBotAbilityCategory category, int key) { }
    public void SetValues(EBotAbilityCategory category, int key, IEnumerable<CurrencyValue> currencyValues, int maxAmount) { }
    public void Release() { }
}

public sealed class BotHUDPool : BehaviourBase
{
    public void Init() { }
    public BotHUD? Get() => null;
    public void Release() { }
}
