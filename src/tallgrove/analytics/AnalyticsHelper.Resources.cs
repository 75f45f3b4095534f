/*
 * Reports what players gain and pay, in two ways. Resource sends one verbose event for each change
 * of a balance, with the amounts before and after it. ResourcesMeaningful adds up what an action
 * brought or cost and sends totals per currency, and for allies per rarity. Its senders gather
 * entries until Finish, which hands them to SendEarnAnalytics or SendSpendAnalytics; both end in
 * the generic Send, where a key table decides which amounts are told and under which name.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Each single change of a balance.</summary>
    public static class Resource
    {
        private const string BUILDING_DETAIL = "building";

        /// <summary>
        /// CurAmt has no sign, so only the event's name, CurGet or CurUse, tells a gain from a
        /// cost. A change sent through the wrong one of the two would look like its opposite.
        /// </summary>
        public static void SendEvent_CurGet(CurrencyChange change, GetSource source)
        {
            // Both checks come before Begin, so an event nobody wants costs neither new ids nor
            // the reading of the player's state.
            if (IsSendable(change) && IsTold("CurGet"))
                Begin("CurGet", change, source.OpId)
                    .Add("ClaimId", source.ClaimId)
                    .Add("Src", source.Location.ToString())
                    .Add("SrcDetail", source.Detail)
                    .Add("isAgg", 0)
                    .Add("GetCnt", 1)
                    .Send();
        }

        public static void SendEvent_CurUse(CurrencyChange change, UseSource source)
        {
            if (IsSendable(change) && IsTold("CurUse"))
                Begin("CurUse", change, source.OpId).Add("UseSrc", source.Location.ToString()).Add("UseDetail", source.Detail).Send();
        }

        /// <summary>All that one visit has brought to a place that is being paid for.</summary>
        public static void SendEvent_CurUse_Building(ECurrencyType type, int previousBalance, int paidAmount)
        {
            // A visit that paid nothing sends nothing. Otherwise the balance afterwards is worked
            // out here: 500 before and 120 paid gives 380, which Begin reports as CurPrev 500,
            // CurBal 380 and CurAmt 120.
            if (paidAmount >= 1)
                SendEvent_CurUse(
                    new CurrencyChange(type, previousBalance, previousBalance - paidAmount),
                    new UseSource(ESpendLocationType.unknown, BUILDING_DETAIL)
                );
        }

        private static bool IsSendable(CurrencyChange change) => change is { Delta: not 0, IsCurrency: true };

        /// <summary>
        /// A change without an OpId gets one of its own, while changes of one action share the OpId
        /// they are given and still differ by CurTxnId. The difference is taken in long: from
        /// 2,000,000,000 down to -2,000,000,000 is 4,000,000,000, which int cannot hold.
        /// </summary>
        private static Event Begin(string name, CurrencyChange change, string? opId) =>
            Verbose(name)
                .Add("OpId", opId ?? Ids.New())
                .Add("CurTxnId", Ids.New())
                .Add("CurType", (int)change.Type)
                .Add("CurAmt", Math.Abs((long)change.Balance - change.Previous))
                .Add("CurPrev", change.Previous)
                .Add("CurBal", change.Balance);
    }

    /// <summary>What one action of the player earned or cost, in one event.</summary>
    public static class ResourcesMeaningful
    {
        /// <summary>The names are part of the events.</summary>
        public enum EEarnLocationType
        {
            /// <summary>
            /// Send receives the member's name as text and not its number, so renaming a member
            /// changes what is reported, while a value without a member would be told as its bare
            /// number.
            /// </summary>
            unknown = -1,
            nest = 0,
            ads = 1,
            box = 2,
            egg = 3,
            farm = 4,
            free = 5,
            field_egg_event_purchase = 6,
            iap_purchase = 7,
            quest = 8,
            generator = 9,
            subscription = 10,
            events = 11,
            settings = 12,
            coupon = 13,
            download = 14,
            restore = 15,
            codex = 16,
            carnival = 17,
            pass = 18,
            chain_offer = 19,
            dispatch = 20,
            unreceiving_reward = 999,
        }

        /// <summary>
        /// The numbers do not match those of EEarnLocationType: generator is 3 here and 9 there. A
        /// cast from one to the other would tell the wrong place.
        /// </summary>
        public enum ESpendLocationType
        {
            unknown = -1,
            common = 0,
            amber = 1,
            purple_amber = 2,
            generator = 3,
            farm = 4,
            talent_common = 5,
            talent_special = 6,
            ally_upgrade = 7,
            botshop = 8,
            gachabonus = 9,
            field_egg = 10,
            egg = 11,
            ally_slot = 12,
            store = 13,
            field_egg_event = 14,
            mutant_meat = 15,
            sanctuary = 16,
            mythic_hatch_shop = 17,
            ancient = 18,
            dispatch = 19,
            talent_special_v2 = 20,
            lapis = 21,
        }

        /// <summary>All others are not told.</summary>
        private static readonly (ECurrencyType Type, string Key)[] CURRENCY_KEY_LIST =
        [
            (ECurrencyType.Meat, "meat"),
            (ECurrencyType.Amber, "amber"),
            (ECurrencyType.Gem, "gem"),
            (ECurrencyType.MutantMeat, "mutant_meat"),
            (ECurrencyType.Lapis, "lapis"),
            (ECurrencyType.EvolutionStone, "evolution_stone"),
            (ECurrencyType.PurpleAmber, "purple_amber"),
            (ECurrencyType.EasterCandy, "candy"),
            (ECurrencyType.Obsidian, "obsidian"),
            (ECurrencyType.Ornament, "ornament"),
            (ECurrencyType.DragonStone, "dragon_stone"),
            (ECurrencyType.InfernoStone, "inferno_stone"),
            (ECurrencyType.Key_Platinum, "key1"),
            (ECurrencyType.Key_Diamond, "key2"),
            (ECurrencyType.Key_Legendary, "key3"),
            (ECurrencyType.Key_Cosmic, "key4"),
        ];

        /// <summary>
        /// Gathers the rewards of one action and keeps them as they came; SendEarnAnalytics
        /// resolves and adds them up only at Finish. Without that call nothing is told.
        /// </summary>
        public sealed class EarnAnalyticsSender(EEarnLocationType location, string? detail)
        {
            /// <summary>
            /// None until the first reward, and again after Finish.
            /// </summary>
            private List<RewardInfo>? _infos;

            public void AddEarnInfo(RewardInfo reward) => (_infos ??= []).Add(reward);

            public void Finish()
            {
                if (_infos is not null)
                    SendEarnAnalytics(location, detail, _infos);
                // Forgetting the list makes a second Finish do nothing and lets the sender start
                // on another action with the same location and detail.
                _infos = null;
            }
        }

        /// <summary>Adds up what one action costs, however many steps it takes.</summary>
        public sealed class SpendAnalyticsSender(ESpendLocationType location, string? detail)
        {
            /// <summary>
            /// Totals are long, so many int amounts of one currency can add up past the range of
            /// int.
            /// </summary>
            private readonly Dictionary<ECurrencyType, long> _amounts = [];

            public void AddSpendInfo(ECurrencyType currency, int amount)
            {
                // Amounts of zero or less never make an entry, so an action that was free leaves
                // the dictionary empty and Finish sends nothing.
                if (currency != ECurrencyType.Unknown && amount > 0)
                    _amounts[currency] = _amounts.GetValueOrDefault(currency) + amount;
            }

            public void Finish()
            {
                if (_amounts.Count > 0)
                    SendSpendAnalytics(location, detail, _amounts);
                // Cleared only after the event has been sent, because Send reads this very
                // dictionary and not a copy.
                _amounts.Clear();
            }
        }

        public static SpendAnalyticsSender CreateSpendAnalyticsSender(ESpendLocationType location, string? detail) => new(location, detail);

        /// <summary>For what is paid at once.</summary>
        public static void SendSpendAnalytics(ESpendLocationType location, string? detail, IEnumerable<CostInfo> costs)
        {
            // Going through a sender applies its filter and merges equal currencies: costs of 30
            // and 20 gems become one "gem" of 50.
            var spent = CreateSpendAnalyticsSender(location, detail);
            foreach (var cost in costs)
                spent.AddSpendInfo(cost.Type, cost.Amount);
            spent.Finish();
        }

        /// <summary>
        /// Takes totals that are already added up. Amounts are not checked here, so an entry of
        /// zero under a known currency is still told.
        /// </summary>
        public static void SendSpendAnalytics(
            ESpendLocationType location,
            string? detail,
            IReadOnlyDictionary<ECurrencyType, long> amounts
        ) => Send("resource", "spend", $"{location}", detail, CURRENCY_KEY_LIST, amounts);

        public static EarnAnalyticsSender CreateEarnAnalyticsSender(EEarnLocationType location, string? detail) => new(location, detail);

        public static void SendEarnAnalytics(EEarnLocationType location, string? detail, IEnumerable<RewardInfo> rewards)
        {
            // Kept apart because they go out as two events with different key tables.
            var (currencies, cards) = (new Dictionary<ECurrencyType, long>(), new Dictionary<EAllyRarityType, long>());
            foreach (var reward in rewards)
            {
                // What param means depends on type: the currency for a Currency reward, the ally's
                // id for an Ally one. It must not be read before type is known.
                RewardManager.GetFinal(reward, out var type, out var param, out var value);
                // Allies are counted by rarity and not by id: 3 cards of one rare ally and 2 of
                // another give "rare_card" 5. An ally without a definition, and rewards of other
                // types, are passed over.
                if (type == ERewardType.Currency)
                    currencies[(ECurrencyType)param] = currencies.GetValueOrDefault((ECurrencyType)param) + value;
                else if (type == ERewardType.Ally && StaticsAlly.GetDef(param) is { Rarity: var rarity })
                    cards[rarity] = cards.GetValueOrDefault(rarity) + value;
            }
            // Each call decides for itself whether there is anything to tell, so one action may
            // send both events, one or none.
            Send("resource", "earn", $"{location}", detail, CURRENCY_KEY_LIST, currencies);
            Send("earn_cards", "earn", $"{location}", detail, ALY_RARE_KEY_LIST, cards);
        }

        /// <summary>
        /// A rarity missing from this table is still counted in SendEarnAnalytics, but Send leaves
        /// it out.
        /// </summary>
        private static readonly (EAllyRarityType Type, string Key)[] ALY_RARE_KEY_LIST =
        [
            (EAllyRarityType.Common, "common_cards"),
            (EAllyRarityType.Uncommon, "uncommon_card"),
            (EAllyRarityType.Rare, "rare_card"),
            (EAllyRarityType.Epic, "epic_card"),
            (EAllyRarityType.Legendary, "legendary_card"),
            (EAllyRarityType.Mythic, "mythic_card"),
        ];

        /// <summary>Nothing when none of it has a name.</summary>
        private static void Send<T>(
            string name,
            string action,
            string location,
            string? detail,
            (T Type, string Key)[] keys,
            IReadOnlyDictionary<T, long> amounts
        )
        {
            // Looks for a known key and not for an amount above zero. It must come before
            // Meaningful, which takes an event from the pool that only Send gives back.
            if (!Array.Exists(keys, known => amounts.ContainsKey(known.Type)))
                return;
            var report = Meaningful(name).Add("location", location).Add("detail", detail?.ToLowerInvariant()).Add("action", action);
            // The table leads, not the dictionary: values follow its order, and an amount whose
            // type has no key is dropped without notice.
            foreach (var (type, key) in keys)
                if (amounts.TryGetValue(type, out var amount))
                    report.Add(key, amount);
            // Send empties the event and puts it back for reuse, so nothing may be added to it
            // afterwards.
            report.Add("tier", AbilityManager.GetGradeLevel(EAbilityCategory.Special)).Send();
        }
    }
}
