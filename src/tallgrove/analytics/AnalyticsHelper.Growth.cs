/*
 * Reports growth in two ways: single upgrades as they happen, and a full account of the player at
 * each new level. OnPlayerLevelUp measures the time since the last level and freezes the common
 * values in a snapshot, so that SendEvent_PlayerLvUp can send them now or later with the state of
 * that moment. SendLevelUp is separate from this and sends a status event, the advertisers' event
 * and the levels of the allies. The level clock lives in the save data, the marks for advertisers
 * in Preferences.
 */
using System.Globalization;

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <param name="ElapsedSeconds">Since the last level; -1 when nobody knows.</param>
    /// <param name="Then">Where the player stood.</param>
    public sealed record PlayerLevelChangeResult(
        int PreviousLevel,
        int LevelCount,
        int Experience,
        int ElapsedSeconds,
        CommonVerbose.Snapshot Then
    );

    /// <summary>Levels, tiers, abilities and talents.</summary>
    public static class Growth
    {
        /// <summary>
        /// Names the clock in the save data. Under another name the next level-up would find no
        /// start and have no time.
        /// </summary>
        private const string PLAYER_LEVEL_TIME_KEY = "playerLevel";
        private const string OTHER_SOURCE = "Other";

        /// <summary>
        /// With sendNow false nothing is sent here, and the caller must pass the result to
        /// SendEvent_PlayerLvUp once it knows the source. With true the event is already out, and
        /// passing the result on would send it twice.
        /// </summary>
        public static PlayerLevelChangeResult OnPlayerLevelUp(int previousLevel, int currentLevel, int experience, bool sendNow)
        {
            var saveData = AnalyticsHelperSaveData.Loaded;
            // Must run before the clock is started again below, or it would measure from this very
            // moment. Without save data or a start time the result is -1, which a real 0 seconds
            // can't be confused with.
            var elapsed = saveData is not null && saveData.TryConsumeElapsedSeconds(PLAYER_LEVEL_TIME_KEY, out var seconds) ? seconds : -1;
            // A jump from 4 to 7 gives a LevelCount of 3 in one result, not three results.
            var change = new PlayerLevelChangeResult(
                previousLevel,
                currentLevel - previousLevel,
                experience,
                elapsed,
                new CommonVerbose.Snapshot()
            );
            if (sendNow)
                SendEvent_PlayerLvUp(change, OTHER_SOURCE, Ids.New());
            // Starts the clock for the next level, also when the event itself is to be sent later.
            saveData?.MarkStartTime(PLAYER_LEVEL_TIME_KEY);
            return change;
        }

        /// <summary>
        /// The event is built inside the action, not before it, because its common values are
        /// filled from the snapshot only while the action runs. An unknown time of -1 becomes null,
        /// while 0 stays 0.
        /// </summary>
        public static void SendEvent_PlayerLvUp(PlayerLevelChangeResult change, string source, string opId) =>
            CommonVerbose.RunWithSnapshot(
                change.Then,
                () =>
                    Verbose("PlayerLvUp")
                        .Add("OpId", opId)
                        .Add("PlayerPrevLv", change.PreviousLevel)
                        .Add("LvUpCnt", change.LevelCount)
                        .Add("PlayerExp", change.Experience)
                        .Add("ExpSrc", source)
                        .Add("LvTime", change.ElapsedSeconds < 0 ? null : (long)change.ElapsedSeconds)
                        .Send()
            );

        public static void SendEvent_PlayerTierUp(string opId, int playerPrevTierLv, int costTypeCnt) =>
            Verbose("PlayerTierUp").Add("OpId", opId).Add("PlayerPrevTierLv", playerPrevTierLv).Add("CostTypeCnt", costTypeCnt).Send();

        public static void SendEvent_AbUpgrade(string opId, int abId, int abCat, int abPrevLv, int abLv, int upgCnt, int costTypeCnt) =>
            Verbose("AbUpgrade")
                .Add("OpId", opId)
                .Add("AbId", abId)
                .Add("AbCat", abCat)
                .Add("AbPrevLv", abPrevLv)
                .Add("AbLv", abLv)
                .Add("UpgCnt", upgCnt)
                .Add("CostTypeCnt", costTypeCnt)
                .Send();

        /// <summary>
        /// Grade and order are sent beside the id as the caller gives them; nothing is looked up
        /// from the talent here.
        /// </summary>
        public static void SendEvent_TalentUpgrade(
            string opId,
            int talentId,
            int talentGrd,
            int talentOrder,
            bool isTalentOpen,
            int talentOpenCnt,
            int costTypeCnt
        ) =>
            Verbose("TalentUpgrade")
                .Add("OpId", opId)
                .Add("TalentId", talentId)
                .Add("TalentGrd", talentGrd)
                .Add("TalentOrder", talentOrder)
                .Add("isTalentOpen", isTalentOpen)
                .Add("TalentOpenCnt", talentOpenCnt)
                .Add("CostTypeCnt", costTypeCnt)
                .Send();
    }

    /// <summary>What the player has at each new level.</summary>
    public static class LevelUpMeaningful
    {
        private const int LAST_OF_EACH = 12;
        private const int LAST_OF_EVEN = 44;

        /// <summary>
        /// Handed to AddStatus for this event alone. The spellings on the right are those under
        /// which the data is sent, so correcting one would start a new key.
        /// </summary>
        private static readonly Dictionary<string, string> s_spelling = new()
        {
            ["criticalchanceLV"] = "criticalChanceLV",
            ["attackspeedLV"] = "attackSpeedLV",
            ["attackcountLV"] = "attackCountLV",
            ["normal_talentLV"] = "normal_talentLv",
            ["special_talentLV"] = "special_talentLv",
            ["ally_equipped_slot"] = "ally_equiped_slot",
        };

        private static readonly (string Key, EAllyRarityType Rarity)[] s_cards =
        [
            ("common_cards", EAllyRarityType.Common),
            ("uncommon_cards", EAllyRarityType.Uncommon),
            ("rare_cards", EAllyRarityType.Rare),
            ("epic_cards", EAllyRarityType.Epic),
            ("legendary_cards", EAllyRarityType.Legendary),
            ("mythic_card", EAllyRarityType.Mythic),
        ];

        /// <summary>
        /// Only the middle call remembers what it has sent. Calling this twice for one level sends
        /// the other two reports twice.
        /// </summary>
        public static void SendLevelUp(int level)
        {
            SendLevelUpStatusEvent();
            SendLevelUpEvent(level);
            SendLevelUpAllyLvStatus();
        }

        /// <summary>Advertisers hear of some levels, each once on this device.</summary>
        public static void SendLevelUpEvent(int level)
        {
            // The key is stored on the device, so its form must stay the same or levels already
            // told would be told again.
            var key = $"analytics_lvup_{level}";
            if (Preferences.Has(key))
                return;
            // Set before the level is checked, so levels that are not sent leave a mark too.
            // Widening the range later won't bring them back on this device.
            Preferences.Set(key, 1);
            // Each level from 1 to 12 counts, then the even ones up to 44: 12 and 14 are sent, 13
            // is not, 44 is the last. The && binds tighter than the ||, so the test for even
            // numbers doesn't touch the first range.
            if (level is >= 1 and <= LAST_OF_EACH || level <= LAST_OF_EVEN && level % 2 == 0)
                AnalyticsManager.Instance.UserLevelEvent.Start(level);
        }

        private static void SendLevelUpStatusEvent()
        {
            // One tag count is the sum of the events for two parameters, 2 and 3.
            var report = Meaningful("lvup_info")
                .Add(
                    "tag_count",
                    EventCollector.GetEventCountWithParam(EGlobalEventType.Move_to_Building, 2)
                        + EventCollector.GetEventCountWithParam(EGlobalEventType.Move_to_Building, 3)
                )
                .Add("player_attack_power", (long)StatCalculator.CalculateCombatPower())
                .AddStatus(s_spelling)
                .AddHoldings()
                .AddEggParams()
                .Add("evolution_pass", ToText(GetBattlePassStatus(EPassType.Evolution, 0)))
                .Add("amber_pass", ToText(GetBattlePassStatus(EPassType.Amber, 0)))
                .Add("levelpass_step1", ToText(GetBattlePassStatus(EPassType.Battle, 0)))
                .Add("levelpass_step2", ToText(GetBattlePassStatus(EPassType.Battle, 1)))
                .Add("levelpass_step3", ToText(GetBattlePassStatus(EPassType.Battle, 2)));
            // One count for each rarity in the table; a new rarity needs a row there to be
            // reported.
            foreach (var (key, rarity) in s_cards)
                report.Add(key, CountCards(rarity));
            report.Add("idle_playtime", AutoHuntController.GetTotalIdlePlaytime()).Send();
        }

        private static void SendLevelUpAllyLvStatus()
        {
            var report = Meaningful("lvup_allylv");
            // Without a set of allies the loop is empty and the event still goes out. An ally not
            // yet collected is sent with 0 for level and cards, so its keys are present. Keys come
            // from the name in lower case, "Rex" giving "rex_level", with the invariant culture so
            // that the device's language can't change them.
            foreach (var ally in AllyManagementManager.AllySet?.Values ?? [])
                report
                    .Add($"{ally.Name.ToLower(CultureInfo.InvariantCulture)}_level", ally.IsCollected ? ally.Level : 0)
                    .Add($"{ally.Name.ToLower(CultureInfo.InvariantCulture)}_cards", ally.IsCollected ? ally.GetTotalExp : 0);
            report.Send();
        }

        /// <summary>
        /// Writes lower case, where bool.ToString would give "True" and "False".
        /// </summary>
        private static string ToText(bool value) => value ? "true" : "false";
    }

    /// <summary>
    /// The number behind the rarity is the event's parameter, so renumbering the enum would break
    /// the counts.
    /// </summary>
    private static int CountCards(EAllyRarityType rarity) =>
        EventCollector.GetEventCountWithParam(EGlobalEventType.Ally_GetGrade, (int)rarity);
}
