using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Commerce;

public enum EShopProductItemType
{
    Unknown = 0,
    Currency = 1,
    Egg = 2,
    Card_Ally = 3,
    DynamicCurrency = 10,
    RefillCurrency = 11,
    NoAds = 20,
    RV_NoAds = 21,
    EggCollector = 30,
    BattlePass = 40,
    AmberPass = 41,
    EvolutionPass = 42,
    EventPass = 50,
    DailyGemRV = 60,
    PiggyBank = 70,
}

/// <summary>What is being handed over, and why.</summary>
public sealed record GrantContext(IShopProduct Product, EEarnLocationType Location, string Detail, RewardReceipt Receipt)
{
    /// <summary>None: it comes back with a restored purchase, or is late.</summary>
    public IShopCostData? Cost { get; init; }

    /// <summary>How a video was paid for.</summary>
    public string? VideoMethod { get; init; }

    /// <summary>In an offer the first friend makes his entrance as soon as all is paid. All others wait for their turn.</summary>
    public bool HasEntranceAtOnce { get; set; }
}

/// <summary>
/// All that is true of one kind of goods stands in its row here. The feature that owns the goods hands them over. A product with goods
/// of another kind is not on sale.
/// </summary>
/// <param name="Documents">Where the goods lie. While one of them cannot be written they are not sold, and what was paid for waits.</param>
/// <param name="HandOver">Changes documents, which are written together with the payment. It shows nothing and asks no service. If it
/// throws, it is tried again.</param>
/// <param name="Shown">What the player is shown afterwards. None: the feature shows it by itself.</param>
public sealed record ProductItemKind(
    Func<IShopProductItem, Type[]> Documents,
    Action<IShopProductItem, GrantContext> HandOver,
    Func<IShopProductItem, RewardInfo>? Shown = null
)
{
    public static readonly IReadOnlyDictionary<EShopProductItemType, ProductItemKind> All = new Dictionary<
        EShopProductItemType,
        ProductItemKind
    >
    {
        [EShopProductItemType.Currency] = new(
            Purse,
            Pay,
            static item => item.ItemId == (int)ECurrencyType.AwakeningTicket ? new RewardInfo(ERewardType.None, 0, 0) : FinalReward(item)
        ),
        [EShopProductItemType.DynamicCurrency] = new(Purse, Pay, FinalReward),
        [EShopProductItemType.Card_Ally] = new(In<AllyManagementSaveData>(), Introduce, FinalReward),
        [EShopProductItemType.Egg] = new(static _ => [typeof(AllyManagementSaveData), typeof(CurrencySaveData)], Hatch),
        [EShopProductItemType.RefillCurrency] = new(static _ => [typeof(RefillCurrencySaveData), typeof(CurrencySaveData)], Refill),
        [EShopProductItemType.NoAds] = new(
            static _ => [],
            static (_, _) =>
            {
                User.NoAds = true;
                User.Save();
            }
        ),
        [EShopProductItemType.RV_NoAds] = new(In<RVNoAdsSaveData>(), static (_, _) => RVNoAdsManager.Grant()),
        [EShopProductItemType.DailyGemRV] = new(
            In<CurrencySaveData>(),
            GemRVHelper.EarnRewardByPurchaseCount,
            static item => GemRVHelper.GetNext(item.ItemId)
        ),
        [EShopProductItemType.PiggyBank] = new(
            static _ => [typeof(PiggyBankSaveData), typeof(CurrencySaveData)],
            static (_, grant) => PiggyBankPayout.HandOver(grant)
        ),
        [EShopProductItemType.EggCollector] = new(In<EggCollectSaveData>(), static (item, _) => EggCollectManager.Purchase(item.ItemId)),
        [EShopProductItemType.BattlePass] = PassStep<BattlePassSaveData>(EPassType.Battle),
        [EShopProductItemType.AmberPass] = PassStep<AmberPassSaveData>(EPassType.Amber),
        [EShopProductItemType.EvolutionPass] = PassStep<EvolutionPassSaveData>(EPassType.Evolution),
    };

    public bool CanKeep(IShopProductItem item) => !Array.Exists(Documents(item), SaveDataManager.IsClosed);

    private static Func<IShopProductItem, Type[]> In<T>()
        where T : SaveDataBase => static _ => [typeof(T)];

    /// <summary>Some are carried, and never lie at home.</summary>
    private static Type[] Purse(IShopProductItem item) =>
        [CurrencyKind.Of((ECurrencyType)item.ToReward().Param).IsOnlyCarried ? typeof(UserSaveData) : typeof(CurrencySaveData)];

    /// <summary>Its page shows what has opened.</summary>
    private static ProductItemKind PassStep<T>(EPassType type)
        where T : PassSaveData =>
        new(
            In<T>(),
            (item, _) =>
            {
                if (PassManager.GetPass(EPassCategory.Permanent, type) is not { } pass)
                    throw new InvalidOperationException($"There is no {type} pass yet.");
                pass.EarnProduct(item.ItemId);
            }
        );

    private static RewardInfo FinalReward(IShopProductItem item)
    {
        if (item.ItemTypeEnum == EShopProductItemType.Currency && !EnumExtension.TryParse<ECurrencyType>(item.ItemId, out _))
            throw new InvalidOperationException($"지원하지 않는 재화 타입 입니다. itemId: {item.Id},  currencyType: {item.ItemId}");
        RewardHelper.GetFinal(
            new RewardInfo(item.ItemTypeEnum.GetRewardType(), item.ItemId, item.Amount),
            out var type,
            out var param,
            out var value
        );
        return new RewardInfo(type, param, value);
    }

    private static void Pay(IShopProductItem item, GrantContext grant)
    {
        var reward = FinalReward(item);
        RewardManager.Apply(reward, grant.Location, grant.Detail, grant.Receipt, showAllyPopup: true);
        if (reward.Type != ERewardType.Currency || CurrencyKind.Of((ECurrencyType)reward.Param).Homecoming != EHomecoming.OfEvent)
            return;
        HuntingEvent.TakeInSold((ECurrencyType)reward.Param, reward.Value);
        if (grant.Cost?.CurrencyTypeEnum == ECurrencyType.USD)
            HuntingEventCurrencyEarnBridge.RecordIap(reward.Value, grant.Product.ShopCategoryEnum);
    }

    /// <summary>Also whom the player knows: he shows how many cards he brings.</summary>
    private static void Introduce(IShopProductItem item, GrantContext grant)
    {
        var waits = !grant.HasEntranceAtOnce;
        grant.HasEntranceAtOnce = false;
        var friend = new ObtainAllyParams(
            item.ItemId,
            item.Amount,
            UseReserve: true,
            OnDone: null,
            grant.Location,
            grant.Detail,
            ShowDirecting: waits,
            SendEarnCardAnalytics: false
        );
        GachaEggManager.TryObtainAlly(friend, grant.Receipt);
    }

    private static void Refill(IShopProductItem item, GrantContext grant)
    {
        RefillCurrencyManager.Register(item.ItemId, grant.Receipt, grant.Location, grant.Detail);
        if (!RefillCurrencyManager.IsRegistered(item.ItemId))
            throw new InvalidOperationException($"Nobody refills {item.ItemId} yet.");
    }

    private static void Hatch(IShopProductItem item, GrantContext grant)
    {
        var trigger = grant.Cost?.CurrencyTypeEnum switch
        {
            ECurrencyType.Gem => EGachaTrigger.Crystall,
            ECurrencyType.Ads => EGachaTrigger.RV,
            ECurrencyType.Free => EGachaTrigger.Free,
            ECurrencyType.Key_Diamond or ECurrencyType.Key_Platinum or ECurrencyType.Key_Legendary or ECurrencyType.Key_Cosmic =>
                EGachaTrigger.Key,
            _ => EGachaTrigger.None,
        };
        var eggs = Enumerable.Repeat(item.ItemId, item.Amount).ToList();
        var (location, detail) = grant.Location switch
        {
            EEarnLocationType.restore or EEarnLocationType.chain_offer => (grant.Location, grant.Detail),
            EEarnLocationType.ads => (grant.Location, $"{ShopHelper.GetPlacement(grant.Cost!)}"),
            EEarnLocationType.free => (grant.Location, "field_egg_event_daily_free"),
            _ => (EEarnLocationType.egg, $"{StaticsGachaEgg.Get(item.ItemId)?.EggType}"),
        };
        var request = new GachaParams(
            item.ItemId,
            eggs,
            grant.Cost?.CurrencyValue ?? -1,
            UseReserve: true,
            EGachaDirectFlow.Full,
            () => EventCollector.AddEventCount(EGlobalEventType.GachaDone_Shop, eggs.Count),
            UseCheat: false,
            location,
            detail,
            trigger
        );
        if (!GachaEggManager.TryGacha(request, out _, grant.Receipt, grant.VideoMethod))
            throw new InvalidOperationException($"Nobody hatches from egg {item.ItemId}.");
    }
}
