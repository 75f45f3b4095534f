namespace Tallgrove.LiveOps;

/// <summary>A sale that the calendar can call up.</summary>
public sealed class SaleEventDef(SaleEventData rawData) : DefBase<SaleEventData>(rawData)
{
    /// <summary>The player must be beyond this level, or at it with so much of the way to the next.</summary>
    public int ActiveLevel => _rawData.active_level;
    public float ActiveExp => _rawData.active_exp;
    public int ActiveMaxStage => _rawData.active_max_stage;
    public int DailyPopupMaxCnt => _rawData.daily_popup_max_cnt;
    public float DailyPopupCooltime => _rawData.daily_popup_cooltime;

    /// <summary>The smallest one hangs on the shop button.</summary>
    public int LabelPriority => _rawData.label_priority;
    public int ResourceGroupId => _rawData.resource_group_id;
    public EShopCategory ShopCategory { get; } =
        Enum.IsDefined((EShopCategory)rawData.shop_product_category_id)
            ? (EShopCategory)rawData.shop_product_category_id
            : EShopCategory.Unknown;

    public bool IsBlackFriday => _rawData.is_black_friday;

    /// <summary>How much more there is for the money in the best of its packs, in percent.</summary>
    public int MostValue =>
        ShopManager
            .GetFilteredProducts(ShopCategory)
            .SelectMany(static product => product.Costs)
            .Select(static cost => cost.PromotionValue)
            .DefaultIfEmpty()
            .Max();

    public LiveOpsResourceGroup? ResourceGroup { get; private set; }

    /// <summary>The friend that comes along to be met.</summary>
    public AllyTrialDef? AllyTrialDef { get; private set; }

    /// <summary>Empty: there is none.</summary>
    public string LabelPath => ResourceGroup?.Get(ELiveOpsResourceKey.Sale_ShopTag, 0)?.PrefabPath ?? "";
    public string StartPopupPath => ResourceGroup?.Get(ELiveOpsResourceKey.Sale_Popup_Start, 0)?.PrefabPath ?? "";

    public override void ExcutePostProcessing() =>
        (ResourceGroup, AllyTrialDef) = (StaticsLiveOpsResource.GetGroup(ResourceGroupId), StaticsAllyTrial.Get(_rawData.ally_trial_id));

    public bool IsFor(LevelData player, int zone) => player.HasReached(ActiveLevel, ActiveExp) && zone >= ActiveMaxStage;
}

public sealed class StaticsSaleEvent : StaticsBase<StaticsSaleEvent, SaleEventDef, SaleEventData>
{
    protected override SaleEventDef GenerateDef(SaleEventData rawData) => new(rawData);
}
