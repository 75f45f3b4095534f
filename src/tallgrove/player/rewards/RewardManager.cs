/*
 * Pays rewards into the player's stores and writes what was paid into a RewardReceipt. Receive is
 * the full route: it sends the earn analytics, runs Apply inside SaveDataManager.SaveTogether,
 * then sends the claim event from the receipt. Apply walks a list and hands its entries to
 * ApplyReward, which branches on the type and either pays directly or passes the receipt on. Apply
 * neither groups the save nor sends the claim event, so whoever calls it directly has both to take
 * care of. GetRewardInfoData, GetFinal and TryGenerateRandomDynamicCurrency pay nothing; they
 * resolve dynamic currency groups.
 */
using static Tallgrove.Analytics.AnalyticsHelper;

namespace Tallgrove.Player;

/// <summary>How a currency came to the player, as quests count it.</summary>
public enum EGettingCurrencyMethod
{
    /// <summary>
    /// The numbers start at 1 because 0 is what ToGettingCurrencyMethod returns for a location
    /// without a method. They reach EventCollector as plain integers, so a changed number changes
    /// what is counted.
    /// </summary>
    KillingEnemy = 1,
    RV = 2,
    IAP = 3,
    Quest = 4,
    Gacha = 5,
    Onboarding = 6,
    Box = 7,
    Farm = 8,
    Free = 9,
    Pass = 10,
    Generator = 11,
    Subscription = 12,
    Event = 13,
    Settings = 14,
    Coupon = 15,
    Download = 16,
    Restore = 17,
    Carnival = 18,
    Codex = 19,
    ChainOffer = 20,
    Dispatch = 21,
    FieldEggEventPurchase = 22,
}

/// <summary>Pays what features promise. Rewards that belong to one feature alone, such as a building, are paid by that feature.</summary>
public static partial class RewardManager
{
    private const float PERCENT_MULT_FACTOR = 100;

    /// <summary>Where the player stands, for amounts that grow along.</summary>
    private readonly record struct DynamicLevel(int Level, int ExpPercent)
    {
        /// <summary>
        /// Reads the level data anew at each use. Whoever needs one level for several rewards has
        /// to keep the value, as Apply does.
        /// </summary>
        public static DynamicLevel Now
        {
            get
            {
                var data = UserManager.LevelData;
                // Rounded up, so progress that has barely begun already counts as 1: a Percent of
                // 0.001 gives 1, and 0.425 gives 43.
                return new DynamicLevel(data.CurrLevel, (int)MathF.Ceiling(data.Percent * PERCENT_MULT_FACTOR));
            }
        }
    }

    /// <summary>All of it is kept, or nothing, whenever the game is killed; with it what the caller has reserved to be saved.</summary>
    /// <param name="toldDetail">How the makers' log names it, if not as <paramref name="earnDetail"/>.</param>
    public static void Receive(
        IReadOnlyList<RewardInfo> rewards,
        EEarnLocationType earnLocation,
        string? earnDetail,
        bool showAllyPopup,
        string? rewardKey = null,
        string? toldDetail = null
    )
    {
        // first: a new level makes some amounts larger
        ResourcesMeaningful.SendEarnAnalytics(earnLocation, toldDetail ?? earnDetail, rewards);
        // The receipt is made outside the save and filled by Apply within it, so that it is still
        // at hand for the claim event.
        var receipt = RewardReceipt.ForSource(earnLocation.ToString(), earnDetail, null, rewardKey);
        SaveDataManager.SaveTogether(() => Apply(rewards, earnLocation, earnDetail, receipt, showAllyPopup));
        // Comes after SaveTogether because the receipt has its rewards and level-up events only
        // once Apply has run.
        receipt.SendEvent_RewardClaim();
    }

    /// <summary>
    /// Wraps the reward in a list of one. With no toldDetail to pass, the analytics get earnDetail.
    /// </summary>
    public static void Receive(
        RewardInfo reward,
        EEarnLocationType earnLocation,
        string? earnDetail,
        bool showAllyPopup,
        string? rewardKey = null
    ) => Receive([reward], earnLocation, earnDetail, showAllyPopup, rewardKey);

    public static void Receive(
        ERewardType type,
        int param,
        int value,
        EEarnLocationType earnLocation,
        string? earnDetail,
        bool showAllyPopup
    ) => Receive(new RewardInfo(type, param, value), earnLocation, earnDetail, showAllyPopup);

    /// <summary>Pays without telling analytics yet. A level that the list itself brings makes nothing in it larger.</summary>
    public static RewardReceipt Apply(
        IEnumerable<RewardInfo>? rewards,
        EEarnLocationType earnLocation,
        string? earnDetail,
        RewardReceipt receipt,
        bool showAllyPopup
    )
    {
        // Read at most once, at the first Exp or dynamic reward and before that reward is paid.
        // For a list of Exp followed by Currency_Dynamic, the amount therefore follows the level
        // held before the Exp. Reading it inside ApplyReward would make the result depend on the
        // order of the list.
        DynamicLevel? level = null;
        // A null list counts as an empty one: nothing is paid and the receipt comes back
        // unchanged.
        foreach (var reward in rewards ?? [])
        {
            // Exp does not use the level itself. It is named here because paying it may change the
            // level that a later dynamic reward would read.
            if (reward.Type is ERewardType.Exp or ERewardType.Currency_Dynamic)
                level ??= DynamicLevel.Now;
            // The default level goes to types that do not look at it; for Currency_Dynamic the
            // level has been filled just above.
            ApplyReward(reward, earnLocation, earnDetail, receipt, showAllyPopup, level ?? default);
        }
        // The same object that was passed in, returned so that calls can be chained.
        return receipt;
    }

    /// <summary>
    /// Each call takes a level of its own. Paying a list one by one through here would let an early
    /// Exp enlarge a later dynamic amount, which the list overload prevents.
    /// </summary>
    public static RewardReceipt Apply(
        RewardInfo reward,
        EEarnLocationType earnLocation,
        string? earnDetail,
        RewardReceipt receipt,
        bool showAllyPopup
    ) => Apply([reward], earnLocation, earnDetail, receipt, showAllyPopup);

    /// <summary>
    /// Pays one resolved currency and notes it. It does not count the amount for events;
    /// ApplyReward does that in its Currency case.
    /// </summary>
    public static void GetCurrency(ECurrencyType currency, int amount, EEarnLocationType location, string? detail, RewardReceipt receipt)
    {
        // Currencies that are only carried go into the cargo with the limit switched off, so a
        // reward is not held to it. The others go through CurrencyManager with a source taken from
        // the receipt.
        if (CurrencyKind.Of(currency).IsOnlyCarried)
            UserManager.AddCargoAmount(currency, amount, useLimit: false);
        else
            CurrencyManager.Get(currency, amount, receipt.ToGetSource(location, detail), isSaveImmediately: true);
        // Noted as Currency with the real currency and amount, even if the reward was a Key or a
        // Currency_Dynamic, so the receipt tells what was paid and not what was promised.
        receipt.AddReward(ERewardType.Currency, (int)currency, amount);
    }

    /// <summary>0 for what has no method.</summary>
    public static int ToGettingCurrencyMethod(EEarnLocationType location) =>
        (int)(
            location switch
            {
                EEarnLocationType.nest => EGettingCurrencyMethod.KillingEnemy,
                EEarnLocationType.ads => EGettingCurrencyMethod.RV,
                EEarnLocationType.box => EGettingCurrencyMethod.Box,
                EEarnLocationType.egg => EGettingCurrencyMethod.Gacha,
                EEarnLocationType.farm => EGettingCurrencyMethod.Farm,
                EEarnLocationType.free => EGettingCurrencyMethod.Free,
                EEarnLocationType.field_egg_event_purchase => EGettingCurrencyMethod.FieldEggEventPurchase,
                EEarnLocationType.iap_purchase => EGettingCurrencyMethod.IAP,
                EEarnLocationType.quest => EGettingCurrencyMethod.Quest,
                EEarnLocationType.generator => EGettingCurrencyMethod.Generator,
                EEarnLocationType.subscription => EGettingCurrencyMethod.Subscription,
                EEarnLocationType.events => EGettingCurrencyMethod.Event,
                EEarnLocationType.settings => EGettingCurrencyMethod.Settings,
                EEarnLocationType.coupon => EGettingCurrencyMethod.Coupon,
                EEarnLocationType.download => EGettingCurrencyMethod.Download,
                EEarnLocationType.restore => EGettingCurrencyMethod.Restore,
                EEarnLocationType.codex => EGettingCurrencyMethod.Codex,
                EEarnLocationType.carnival => EGettingCurrencyMethod.Carnival,
                EEarnLocationType.pass => EGettingCurrencyMethod.Pass,
                EEarnLocationType.chain_offer => EGettingCurrencyMethod.ChainOffer,
                EEarnLocationType.dispatch => EGettingCurrencyMethod.Dispatch,
                _ => default(EGettingCurrencyMethod),
            }
        );

    /// <summary>
    /// Finds the name and picture of a reward, or null if the tables have none.
    /// </summary>
    public static RewardInfoDef? GetRewardInfoData(ERewardType type, int param)
    {
        // Other types are looked up directly by type and parameter.
        if (type != ERewardType.Currency_Dynamic)
            return StaticsRewardInfo.GetDefWithParam(type, param);
        // The parameter of a dynamic reward is a group and not a currency. The entry nearest to
        // level 0 and 0 percent serves to learn the group's currency, so the answer does not
        // depend on the player's level.
        return StaticsCurrencyDynamicAmount.GetNearDef(param, 0, 0) is { } lowest
            ? StaticsRewardInfo.GetDefWithParam(ERewardType.Currency, (int)lowest.CurrencyType)
            : null;
    }

    /// <summary>What a reward comes down to right now.</summary>
    public static void GetFinal(RewardInfo reward, out ERewardType finalType, out int finalParam, out int finalValue)
    {
        (finalType, finalParam, finalValue) = reward;
        // Other types are final as they stand: the out values already hold the reward's own three
        // parts.
        if (reward.Type != ERewardType.Currency_Dynamic)
            return;
        finalType = ERewardType.Currency;
        // The amount comes from the group's entry for the present level and replaces the reward's
        // own value. Since the level is read now, the result can differ from a payment made after
        // a level-up.
        if (GetDynamicDef(reward.Param) is { } def)
            (finalParam, finalValue) = ((int)def.CurrencyType, def.Amount);
        else
            Log.Error($"Wrong Param. Type: {reward.Type} Param: {reward.Param} Value: {reward.Value}");
    }

    /// <summary>Between the amounts of two groups, both included.</summary>
    public static bool TryGenerateRandomDynamicCurrency(int dynamicCurrencyID_Min, int dynamicCurrencyID_Max, out RewardInfo reward)
    {
        // Set first, so that a false result leaves a default reward. That happens when either
        // group has no entry or the two give different currencies.
        reward = default;
        if (
            GetDynamicDef(dynamicCurrencyID_Min) is not { } least
            || GetDynamicDef(dynamicCurrencyID_Max) is not { } most
            || least.CurrencyType != most.CurrencyType
        )
            return false;
        // The two groups may come in either order of size: amounts of 50 and 20 become 20 and 50.
        var (from, to) = (Math.Min(least.Amount, most.Amount), Math.Max(least.Amount, most.Amount));
        // The integer range leaves out its upper end, so one is added to let the larger amount be
        // drawn. With 20 and 50 the call is Range(20, 51), which gives 20 to 50.
        reward = new RewardInfo(ERewardType.Currency, (int)least.CurrencyType, Dice.Range(from, MathUtil.Sum(to, 1)));
        return true;
    }

    /// <summary>
    /// For the player's level at this moment. Apply uses the other overload, to hold one level for
    /// a whole list.
    /// </summary>
    internal static CurrencyDynamicAmountDef? GetDynamicDef(int group) => GetDynamicDef(group, DynamicLevel.Now);

    private static CurrencyDynamicAmountDef? GetDynamicDef(int group, DynamicLevel level) =>
        StaticsCurrencyDynamicAmount.GetNearDef(group, level.Level, level.ExpPercent);

    /// <summary>
    /// Pays one reward. A branch must either add to the receipt itself or hand the receipt to what
    /// it calls, otherwise the claim event would not know of the payment.
    /// </summary>
    private static void ApplyReward(
        RewardInfo reward,
        EEarnLocationType location,
        string? detail,
        RewardReceipt receipt,
        bool showAllyPopup,
        DynamicLevel level
    )
    {
        var (type, param, value) = reward;
        switch (type)
        {
            case ERewardType.Currency:
                GetCurrency((ECurrencyType)param, value, location, detail, receipt);
                // Counted separately from the payment, with the location translated into the
                // number that quests use.
                CountCollected((ECurrencyType)param, value, ToGettingCurrencyMethod(location));
                break;
            case ERewardType.Exp:
                // SetExperience takes the new total, not the gain, hence the sum. It returns
                // something only when a level was reached, and that goes to the receipt as an
                // event of its own.
                if (UserManager.SetExperience(MathUtil.Sum(UserManager.Exp, value)) is { } levelUp)
                    receipt.AddEvent_PlayerLvUp(levelUp, location == EEarnLocationType.quest ? "Quest" : "Reward");
                receipt.AddReward(type, param, value);
                break;
            case ERewardType.Egg:
                // TryHatch gets the receipt, so nothing is added here. A failure is logged and
                // does not stop the rest of the list.
                if (!TryHatch(param, 1, 0, location, detail, EGachaTrigger.Reward, receipt, null))
                    Log.Error($"Failed to gacha egg. eggID: {param}");
                break;
            case ERewardType.Ally:
                ApplyAlly(reward, location, detail, receipt, showAllyPopup);
                break;
            case ERewardType.Stone:
                // Stones lie 100 above their parameter among the chapter items: parameter 3
                // receives item 103, while the receipt keeps 3.
                ChapterItemManager.ReceiveItem(param + 100);
                receipt.AddReward(type, param, value);
                break;
            case ERewardType.Key:
                // Parameter 1 pays diamond keys as a currency. With another parameter this case
                // pays and notes nothing.
                if (param == 1)
                    GetCurrency(ECurrencyType.Key_Diamond, value, location, detail, receipt);
                break;
            case ERewardType.ChapterItem:
                ChapterItemManager.ReceiveItem(param);
                receipt.AddReward(type, param, value);
                break;
            case ERewardType.Currency_Dynamic:
                // Uses the level that Apply took for the whole list, and the amount of the group's
                // entry; the reward's own value plays no part. A group without an entry pays
                // nothing.
                if (GetDynamicDef(param, level) is { } def)
                    GetCurrency(def.CurrencyType, def.Amount, location, detail, receipt);
                break;
            default:
                // A known type without a branch passes silently, since its own feature pays it. An
                // error is logged only for a number that the enum does not define.
                if (!Enum.IsDefined(type))
                    Log.Error($"[RewardManager] 지급을 지원하지 않는 보상 타입입니다. Type: {type} Param: {param} Value: {value}");
                break;
        }
    }

    /// <summary>Somebody new, or rare enough, makes an entrance. Of all others there are more cards.</summary>
    private static void ApplyAlly(RewardInfo reward, EEarnLocationType location, string? detail, RewardReceipt receipt, bool showAllyPopup)
    {
        // An ally whose definition is missing fails the pattern and so does not count as usual.
        var isUsual =
            AllyManagementManager.IsCollected(reward.Param) && StaticsAlly.GetDef(reward.Param) is { Rarity: < EAllyRarityType.Legendary };
        // Both conditions are needed for the entrance. Without showAllyPopup, even a new or
        // legendary ally goes through TryAddAllyExp. The entrance takes the receipt along, while
        // the other way notes the reward here, and only if it succeeded.
        if (showAllyPopup && !isUsual)
            GachaEggManager.TryObtainAlly(
                new ObtainAllyParams(reward.Param, reward.Value, true, null, location, detail, true, false),
                receipt
            );
        else if (AllyManagementManager.TryAddAllyExp(reward.Param, reward.Value, location, detail, -1, true, receipt))
            receipt.AddReward(reward.Type, reward.Param, reward.Value);
    }

    private static void CountCollected(ECurrencyType currency, int amount, int method)
    {
        // Currencies that convert to Unknown have no collecting event and are skipped.
        if (currency.ConvertToEventType(isSpendingEvent: false) is var eventType and not EGlobalEventType.Unknown)
            EventCollector.AddEventCount(eventType, amount, method);
    }
}
