/*
 * Prepares what a row of the page shows and gives the row its way back to the upgrader. A row
 * calls through AbilityListElementContext, whose delegates lead to BuyUpgrade, WatchAds and
 * GetElementViewData. GetElementViewData keeps one AbilityElementViewData for each ability and
 * refills it from the current level, values, prices and lock. Rows see it through the read-only
 * interface, and its contents change under them at the next question.
 */
namespace Tallgrove.Progress;

/// <summary>What a row of the page calls.</summary>
public sealed class AbilityListElementContext(
    Action<EAbilityType> onBuyUpgrade,
    Func<EAbilityType, IAbilityElementViewData?> getViewData,
    Action<EAbilityType, Action<bool>?> onWatchAds,
    Action onShowRewardVideoButton
)
{
    public Action<EAbilityType>? OnBuyUpgrade { get; private set; } = onBuyUpgrade;
    public Func<EAbilityType, IAbilityElementViewData?>? GetViewData { get; private set; } = getViewData;

    /// <summary>Calls back whether the level has risen.</summary>
    public Action<EAbilityType, Action<bool>?>? OnWatchAds { get; private set; } = onWatchAds;
    public Action? OnShowRewardVideoButton { get; private set; } = onShowRewardVideoButton;

    /// <summary>
    /// Cuts a row that still holds the context off from the upgrader; rows must therefore expect
    /// null delegates.
    /// </summary>
    public void Release() => (OnBuyUpgrade, GetViewData, OnWatchAds, OnShowRewardVideoButton) = (null, null, null, null);
}

/// <summary>What a row shows.</summary>
public interface IAbilityElementViewData
{
    int MainCostAmount { get; }
    EAbilityCategory Category { get; }
    EAbilityType Type { get; }
    string TitleText { get; }
    string ThumbnailPath { get; }
    string DescriptionText { get; }
    string CurrValueText { get; }

    /// <summary>Empty at the last level.</summary>
    string NextValueText { get; }
    bool IsUpgradable { get; }
    bool CanPurchase { get; }
    bool IsMax { get; }
    string LevelText { get; }
    ECurrencyType MainCurrencyType { get; }
    string MainCostText { get; }
    bool HasSubCost { get; }
    ECurrencyType SubCurrencyType { get; }
    int SubCostAmount { get; }
    bool HasEnoughSubCost { get; }
    bool IsLocked { get; }

    /// <summary>The grade that opens it, as lit stars.</summary>
    bool ShowStars { get; }
    int EnabledStarCount { get; }
    bool ShowUnlockText { get; }
    string UnlockText { get; }

    /// <summary>A video pays for the next level.</summary>
    bool UseAdsButton { get; }
    string AdsRemainText { get; }
}

/// <summary>One for each ability. It is filled again at every question, so that a row may hold on to it.</summary>
internal sealed class AbilityElementViewData(EAbilityCategory category, AbilityDef def) : IAbilityElementViewData
{
    public int MainCostAmount { get; set; }
    public EAbilityCategory Category => category;
    public EAbilityType Type => def.AbilityType;
    /// <summary>
    /// Translated at each reading, not when the data is filled. An empty key gives an empty text
    /// without a lookup.
    /// </summary>
    public string TitleText => def.TitleLocale is "" ? "" : def.TitleLocale.Locale();
    public string ThumbnailPath => def.ThumbnailPath;
    public string DescriptionText => def.DescriptionLocale is "" ? "" : def.DescriptionLocale.Locale();
    public string CurrValueText { get; set; } = "";
    public string NextValueText { get; set; } = "";
    public bool IsUpgradable { get; set; }
    public bool CanPurchase { get; set; }
    public bool IsMax { get; set; }
    public string LevelText { get; set; } = "";
    public ECurrencyType MainCurrencyType { get; set; }
    public string MainCostText { get; set; } = "";
    public bool HasSubCost => SubCostAmount > 0;
    public ECurrencyType SubCurrencyType { get; set; }
    public int SubCostAmount { get; set; }
    public bool HasEnoughSubCost { get; set; }
    /// <summary>
    /// Stars and player level are shown only above 0, so the default lock shows neither and leaves
    /// the row open.
    /// </summary>
    public AbilityLock Lock { get; set; }
    public bool IsLocked => Lock.IsLocked;
    public bool ShowStars => Lock.Stars > 0;
    public int EnabledStarCount => Lock.Stars;
    public bool ShowUnlockText => Lock.PlayerLevel > 0;
    public string UnlockText => ShowUnlockText ? $"{LocaleKey.ABILITY_LEVEL.Locale()} {Lock.PlayerLevel}" : "";
    public bool UseAdsButton { get; set; }
    public string AdsRemainText { get; set; } = "";
}

/// <summary>What an ability waits for: a level of the player, or a grade of the dinosaur.</summary>
public readonly record struct AbilityLock(bool IsLocked, int PlayerLevel = 0, int Stars = 0);

public abstract partial class AbilityUpgraderBase
{
    /// <summary>
    /// Entries hold on to their definitions, so Release has to empty this before another Init
    /// brings a new group.
    /// </summary>
    private readonly Dictionary<EAbilityType, AbilityElementViewData> _elementViewDataCache = [];

    /// <summary>
    /// The unlock level itself is enough: with 5, a player at 4 sees a lock that names 5, and at 5
    /// the lock is gone. A tree with grades can override this to show stars.
    /// </summary>
    public virtual AbilityLock GetElementLockViewState(AbilityDef def) =>
        UserManager.Level < def.UnlockLevel ? new AbilityLock(true, PlayerLevel: def.UnlockLevel) : default;

    protected virtual string BuildLevelText(AbilityDef def, int level, bool isMax) => ToLevelText(level, def.MaxLevel);

    protected static string ToLevelText(int level, int maxLevel) => $"{LocaleKey.ABILITY_LEVEL.Locale()} {level} / {maxLevel}";

    /// <summary>Tables hold shares: 0.1234 is 12.3 %. Cut off, never rounded up.</summary>
    protected virtual float ConvertRawPercentToDisplayPercent(float rawValue) =>
        (float)(Math.Floor(Math.Round(Math.Abs((double)rawValue) * 1000, 3)) / 10);

    /// <summary>None: there is no such ability here.</summary>
    public IAbilityElementViewData? GetElementViewData(EAbilityType type)
    {
        if (GetDef(type) is not { } def)
            return null;
        // Made at the first question and reused. Whoever wants to compare old with new must copy
        // the values, as the object is the same.
        if (!_elementViewDataCache.TryGetValue(type, out var data))
            _elementViewDataCache[type] = data = new AbilityElementViewData(Category, def);

        // The level is already limited to the ability's maximum, so the text cannot read 12 / 10.
        var (level, isMax) = (GetLevel(type), IsMax(type));
        data.IsMax = isMax;
        data.IsUpgradable = IsUpgradable(type);
        data.CanPurchase = CanPurchase(type);
        data.CurrValueText = ToValueText(def, GetValue(type));
        // At the last level the next value is not asked for, since a missing row would be logged
        // as an error.
        data.NextValueText = isMax ? "" : ToValueText(def, GetNextValue(type));
        data.LevelText = BuildLevelText(def, level, isMax);
        data.Lock = GetElementLockViewState(def);
        data.MainCurrencyType = Kind.Main;
        // 0 if the ability has no next level or no price in the main currency.
        data.MainCostAmount = GetCost(type, Kind.Main);
        data.MainCostText = CurrencyHelper.ToPriceText(data.MainCurrencyType, data.MainCostAmount);
        // Reads IsUpgradable from data, so it must come after that is filled; the same holds for
        // the video button and CanPurchase.
        FillSubCost(data);
        // A video is a way out only when the price is out of reach. The ability must also be below
        // its UseAdsMaxLevel: with 10, levels 0 to 9 qualify.
        data.UseAdsButton = data.IsUpgradable && !data.CanPurchase && CheckAvailableAds(type);
        // A limit of -1 leaves the text empty. With a limit of 5 and 2 watched it reads 3/5.
        data.AdsRemainText =
            data.UseAdsButton && _abilitySave!.GetMaxWatchAdsCount(Category) is var limit and not -1
                ? $"{limit - _abilitySave.GetWatchAdsCount(Category)}/{limit}"
                : "";
        return data;
    }

    /// <summary>
    /// Percentages go through the conversion, which rounds before it cuts: a float 0.29 is slightly
    /// less than 0.29, and 289.99999 would be cut to 28.9 % if it were not first rounded to 290.
    /// Plain values keep their sign and digits, and other units show nothing.
    /// </summary>
    private string ToValueText(AbilityDef def, float value) =>
        def.UnitType switch
        {
            EValueUnit.Percent => $"{ConvertRawPercentToDisplayPercent(value)}%",
            EValueUnit.Value => $"{value}",
            _ => "",
        };

    /// <summary>The first price in another currency.</summary>
    private void FillSubCost(AbilityElementViewData data)
    {
        (data.SubCurrencyType, data.SubCostAmount, data.HasEnoughSubCost) = (ECurrencyType.Unknown, 0, false);
        // The fields were emptied first because the object is reused; otherwise the price of an
        // earlier level would stay.
        if (!data.IsUpgradable || GetCosts(data.Type) is not { Count: > 1 } costs)
            return;
        // A row has room for one further price, while CanPurchase asks for all of them. The button
        // can thus stay shut though both prices shown are affordable.
        foreach (var cost in costs)
            if (cost.CurrencyType != Kind.Main && cost.CurrencyType != ECurrencyType.Unknown)
            {
                data.SubCurrencyType = cost.CurrencyType;
                data.SubCostAmount = cost.Cost;
                data.HasEnoughSubCost = CurrencyManager.CanAffordCost(cost.CurrencyType, cost.Cost);
                return;
            }
    }
}
