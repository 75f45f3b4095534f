/*
 * Sends app_open, a report of the player's currencies, abilities, passes and allies, and starts
 * the other reports due on entering a chapter. BeginVisit is the way in; it calls
 * TrySendAppOpenOnce, whose flag lets only the first call of a run through. A coroutine then waits
 * for the store and fills the event from the three tables. The tables pair an event key with the
 * place its value is read from, so most additions need only a new row.
 */
using System.Collections;

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>All that the player has, once in a run, as soon as the store has said what he owns.</summary>
    public static class AppOpenMeaningful
    {
        /// <summary>
        /// The left side is the key sent in the event and need not match the enum, as "candy" for
        /// EasterCandy. Renaming a key starts a new series in the data.
        /// </summary>
        private static readonly (string Key, ECurrencyType Type)[] s_currencies =
        [
            ("meat", ECurrencyType.Meat),
            ("amber", ECurrencyType.Amber),
            ("purple_amber", ECurrencyType.PurpleAmber),
            ("mutant_meat", ECurrencyType.MutantMeat),
            ("lapis", ECurrencyType.Lapis),
            ("evolution_stone", ECurrencyType.EvolutionStone),
            ("gem", ECurrencyType.Gem),
            ("candy", ECurrencyType.EasterCandy),
            ("obsidian", ECurrencyType.Obsidian),
            ("key1", ECurrencyType.Key_Diamond),
            ("key2", ECurrencyType.Key_Platinum),
            ("key3", ECurrencyType.Key_Legendary),
            ("key4", ECurrencyType.Key_Cosmic),
            ("ornament", ECurrencyType.Ornament),
        ];

        private static readonly (string Key, EAbilityCategory Category)[] s_abilities =
        [
            ("normal_ability_level", EAbilityCategory.Normal),
            ("special_ability_level", EAbilityCategory.Special),
            ("purpleamber_ability_level", EAbilityCategory.PurpleAmber),
            ("mutant_ability_level", EAbilityCategory.Mutant),
            ("ancient_ability_level", EAbilityCategory.Ancient),
        ];

        /// <summary>
        /// Functions rather than values, so that each status is read when the report is built.
        /// Plain values would be fixed when the class is first used, before the store has answered.
        /// </summary>
        private static readonly (string Key, Func<bool> IsActive)[] s_bought =
        [
            ("levelpass_step1", static () => GetBattlePassStatus(EPassType.Battle, 0)),
            ("levelpass_step2", static () => GetBattlePassStatus(EPassType.Battle, 1)),
            ("levelpass_step3", static () => GetBattlePassStatus(EPassType.Battle, 2)),
            ("ads_skip", static () => User.NoAds),
            ("monthly_card", static () => HasMonthlyCard(isSuper: false)),
            ("super_monthly_card", static () => HasMonthlyCard(isSuper: true)),
            ("event_pass", static () => GetBattlePassStatus(EPassType.Easter, 0, EPassCategory.Limited)),
            ("evolution_pass", static () => GetBattlePassStatus(EPassType.Evolution, 0)),
            ("amber_pass", static () => GetBattlePassStatus(EPassType.Amber, 0)),
            ("mythic_hatch", static () => GetBattlePassStatus(EPassType.Awakening, 0, EPassCategory.Limited)),
            ("rv_skip", static () => RVSkipTicketManager.IsActive),
        ];

        /// <summary>
        /// Means that sending has begun, not that the event is out: it is set before the wait for
        /// the store.
        /// </summary>
        private static bool _hasAppOpenSentThisSession;

        /// <summary>
        /// Lets the report go out again after a restart within the same process.
        /// </summary>
        static AppOpenMeaningful() => Restart.Register(static () => _hasAppOpenSentThisSession = false);

        public static void TrySendAppOpenOnce()
        {
            if (_hasAppOpenSentThisSession)
                return;
            // Set before the coroutine starts, because that one waits. Set at its end, a second
            // visit during the wait would start a second report.
            _hasAppOpenSentThisSession = true;
            App.Coroutine(Co_SendAppOpen());
        }

        private static IEnumerator Co_SendAppOpen()
        {
            // What is owned may not be known before this, and passes would then read "inactive".
            // All values below are read after the wait, not at the time of the visit.
            yield return Progression.Co_AwaitStore();
            var report = Meaningful("app_open");
            foreach (var (key, type) in s_currencies)
                report.Add(key, type.GetCurrency());
            // The cast drops the fraction of the combat power.
            report
                .Add("player_attack_power", (long)StatCalculator.CalculateCombatPower())
                .AddStatus(except: ["powerLV", "capacityLV", "speedLV", "hpLV", "criticalchanceLV", "attackspeedLV", "attackcountLV"])
                .Add("mutant_meat_upgrade_count", AbilityManager.GetLevelByCategory(EAbilityCategory.Mutant));
            foreach (var (key, category) in s_abilities)
                report.Add(key, BuildAbilityLevelParam(category));
            foreach (var (key, isActive) in s_bought)
                report.Add(key, isActive() ? "active" : "inactive");
            report.AddEquippedAllyParams().AddFarmParams().AddBotParams().AddEggParams().Send();
        }
    }

    /// <summary>Somebody has come into a chapter.</summary>
    public static void BeginVisit()
    {
        // Runs on each entry. Of the steps here, the app_open one holds itself to once a run, so
        // calling it on later visits has no effect.
        Progress.SeedEnterHistory();
        ContentsUnlockAnalyticsHelper.Init();
        AppOpenMeaningful.TrySendAppOpenOnce();
        Progression.SendEvent_Status();
        Quality.FlushReserved();
    }
}
