namespace Tallgrove.Commerce;

/// <summary>What a monthly card brings. The numbers are those of its table.</summary>
public enum ESubscriptionRewardType
{
    Unknown = -1,
    GameCurrency = 1,
    Buff = 2,
    Egg = 3,
    NoAds = 10,
}

public sealed class SubscriptionRewardDef(SubscriptionRewardData rawData) : DefBase<SubscriptionRewardData>(rawData)
{
    public int Group => _rawData.group;
    public ESubscriptionRewardType RewardType => (ESubscriptionRewardType)_rawData.reward_type;

    /// <summary>A currency's row, or a buff's.</summary>
    public int Value => _rawData.value;
    public int Amount => _rawData.amount;

    /// <summary>None for what is no currency.</summary>
    public SubscriptionCurrencyDef? Currency =>
        RewardType == ESubscriptionRewardType.GameCurrency ? StaticsSubscriptionCurrency.Get(Value) : null;

    /// <summary>None for what is no buff.</summary>
    public RewardBuffDef? Buff => RewardType == ESubscriptionRewardType.Buff ? StaticsRewardBuff.Get(Value) : null;
}

public sealed class StaticsSubscriptionReward : StaticsBase<StaticsSubscriptionReward, SubscriptionRewardDef, SubscriptionRewardData>
{
    protected override SubscriptionRewardDef GenerateDef(SubscriptionRewardData rawData) => new(rawData);

    /// <summary>In the order of their ids.</summary>
    public static IReadOnlyList<SubscriptionRewardDef> GetGroup(int group) =>
        [.. GetAll().Where(def => def.Group == group).OrderBy(static def => def.ID)];
}

public sealed class SubscriptionCurrencyDef(SubscriptionCurrencyData rawData) : DefBase<SubscriptionCurrencyData>(rawData)
{
    public ECurrencyType CurrencyTypeEnum => (ECurrencyType)_rawData.currency_type;
    public Sprite? Thumbnail => _rawData.thumbnail_path.Length == 0 ? null : Assets.Load<Sprite>(_rawData.thumbnail_path);
}

public sealed class StaticsSubscriptionCurrency
    : StaticsBase<StaticsSubscriptionCurrency, SubscriptionCurrencyDef, SubscriptionCurrencyData>
{
    protected override SubscriptionCurrencyDef GenerateDef(SubscriptionCurrencyData rawData) => new(rawData);
}

/// <summary>A monthly card.</summary>
/// <param name="detail">How analytics calls it.</param>
/// <param name="tierNames">All names under which the store has ever sold it: they are one card. The first is today's.</param>
public sealed class SubscriptionProduct(
    string detail,
    EProductName[] tierNames,
    string costKey,
    string immediateGroupKey,
    string dailyGroupKey
)
{
    public string Detail => detail;
    public IReadOnlyList<EProductName> TierNames => tierNames;
    public EProductName ProductName => tierNames[0];
    public int CostId { get; } = DefineHelper.GetDefineInt(costKey);
    public IReadOnlyList<SubscriptionRewardDef> ImmediateRewards { get; } =
        StaticsSubscriptionReward.GetGroup(DefineHelper.GetDefineInt(immediateGroupKey));

    /// <summary>What each day brings. None: nothing.</summary>
    public SubscriptionRewardDef? DailyReward { get; } =
        StaticsSubscriptionReward.GetGroup(DefineHelper.GetDefineInt(dailyGroupKey)).FirstOrDefault();

    public bool IsSoldAs(string storeProductID) =>
        tierNames.Any(name => PurchaseItem.Find(EProductCategory.Subscription, name)?.ProductId == storeProductID);
}
