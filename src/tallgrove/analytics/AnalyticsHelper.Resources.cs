namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>What one action of the player earned, in one event.</summary>
    public static class ResourcesMeaningful
    {
        /// <summary>The names are part of the events.</summary>
        public enum EEarnLocationType
        {
            unknown = -1, nest = 0, ads = 1, box = 2, egg = 3, farm = 4, free = 5, field_egg_event_purchase = 6, iap_purchase = 7, quest = 8, generator = 9,
            subscription = 10, events = 11, settings = 12, coupon = 13, download = 14, restore = 15, codex = 16, carnival = 17, pass = 18, chain_offer = 19,
            dispatch = 20, unreceiving_reward = 999,
        }

        public enum ESpendLocationType
        {
            unknown = -1, common = 0, amber = 1, purple_amber = 2, generator = 3, farm = 4, talent_common = 5, talent_special = 6, ally_upgrade = 7, botshop = 8,
            gachabonus = 9, field_egg = 10, egg = 11, ally_slot = 12, store = 13, field_egg_event = 14, mutant_meat = 15, sanctuary = 16, mythic_hatch_shop = 17,
            ancient = 18, dispatch = 19, talent_special_v2 = 20, lapis = 21,
        }

        public sealed class EarnAnalyticsSender(EEarnLocationType location, string? detail)
        {
            private List<RewardInfo>? _infos;

            public void AddEarnInfo(RewardInfo reward) => (_infos ??= []).Add(reward);

            public void Finish()
            {
                if (_infos is not null)
                    SendEarnAnalytics(location, detail, _infos);
                _infos = null;
            }
        }

        /// <summary>Adds up what one action costs, however many steps it takes.</summary>
        public sealed class SpendAnalyticsSender(ESpendLocationType location, string? detail)
        {
            private readonly Dictionary<ECurrencyType, long> _amounts = [];

            public void AddSpendInfo(ECurrencyType currency, int amount)
            {
                if (currency != ECurrencyType.Unknown)
                    _amounts[currency] = _amounts.GetValueOrDefault(currency) + amount;
            }

            public void Finish()
            {
                if (_amounts.Count > 0)
                    SendSpendAnalytics(location, detail, _amounts);
                _amounts.Clear();
            }
        }

        public static SpendAnalyticsSender CreateSpendAnalyticsSender(ESpendLocationType location, string? detail) => new(location, detail);
        public static void SendSpendAnalytics(ESpendLocationType location, string? detail, IReadOnlyDictionary<ECurrencyType, long> amounts) { }
        public static EarnAnalyticsSender CreateEarnAnalyticsSender(EEarnLocationType location, string? detail) => new(location, detail);
        public static void SendEarnAnalytics(EEarnLocationType location, string? detail, IEnumerable<RewardInfo> rewards) { }
    }
}
