/*
 * Reports where the player goes, which content opens and what the player has. Progress sends zone
 * and chapter events and relies on the save data for first visits and for the time between two
 * unlocks; SeedEnterHistory fills that data from visits counted earlier, so it has to run before
 * the enter events. ProgressMeaningful feeds the other stream and sends some milestones a single
 * time, remembered in Preferences. Progression sends one status event per run from a coroutine
 * that first waits for the store, and adds the full snapshot when the save data accepts the day.
 */
using System.Collections;
using System.Globalization;

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Where the player is, and what has opened.</summary>
    public static class Progress
    {
        /// <summary>
        /// Names the one clock that SeedEnterHistory starts and SendEvent_ZoneUnlock reads and
        /// starts again. All of them must use the same key.
        /// </summary>
        private const string TIME_KEY_ZONE_UNLOCK = "zoneUnlock";

        /// <summary>With how long the player has waited for it.</summary>
        public static void SendEvent_ZoneUnlock(int openZoneId, int openChapNo, int openStageNo, string unlockType)
        {
            // Stays null when no start time was kept or no save data is loaded. isTimeKnown then
            // becomes false, which keeps an unknown wait apart from a wait of 0 seconds.
            long? wait = null;
            if (AnalyticsHelperSaveData.Loaded?.TryConsumeElapsedSeconds(TIME_KEY_ZONE_UNLOCK, out var seconds) == true)
                wait = seconds;
            Verbose("ZoneUnlock")
                .Add("OpenZoneId", openZoneId)
                .Add("OpenChapNo", openChapNo)
                .Add("OpenStageNo", openStageNo)
                .Add("UnlockType", unlockType)
                .Add("ZoneWaitTime", wait)
                .Add("isTimeKnown", wait is not null)
                .AddFormation()
                .Send();
            // Starts the wait for the next zone. It has to follow the reading above, or the old
            // start would be lost and the wait would come out near 0.
            AnalyticsHelperSaveData.Loaded?.MarkStartTime(TIME_KEY_ZONE_UNLOCK);
        }

        public static void SendEvent_ZoneEnter(int fromZoneId, int locZoneId, string locZoneType, string enterType)
        {
            // A zone that belongs to no stage is told as chapter 1, stage 1, so these two numbers
            // alone do not prove that the player was there; LocZoneId still holds the real zone.
            if (!StageHelper.TryGetChapterAndStageFromZoneId(locZoneId, out var chapter, out var stage))
                (chapter, stage) = (1, 1);
            Verbose("ZoneEnter")
                .Add("FromZoneId", fromZoneId)
                .Add("LocZoneId", locZoneId)
                .Add("LocChapNo", chapter)
                .Add("LocStageNo", stage)
                .Add("LocZoneType", locZoneType)
                .Add("EnterType", enterType)
                .Add("isFirstEnter", AnalyticsHelperSaveData.Loaded?.TryMarkZoneEntered(locZoneId) ?? false)
                .Send();
        }

        /// <summary>Each chapter once.</summary>
        public static void SendEvent_ChapEnter(int enterChapNo, int entryZoneId)
        {
            // TryMarkChapterEntered both decides whether the chapter is new and gives the previous
            // one for PrevChapNo. Without save data nothing is sent, unlike ZoneEnter, which is
            // still sent with isFirstEnter false.
            if (AnalyticsHelperSaveData.Loaded is { } saveData && saveData.TryMarkChapterEntered(enterChapNo, out var previous))
                Verbose("ChapEnter")
                    .Add("EnterChapNo", enterChapNo)
                    .Add("EntryZoneId", entryZoneId)
                    .Add("PrevChapNo", previous)
                    .AddFormation()
                    .Send();
        }

        /// <param name="result">"confirm", "cancel" or "fail".</param>
        public static void SendEvent_ChapMove(string result, int fromChapId, int toChapId) =>
            Verbose("ChapMove").Add("Result", result).Add("FromChapId", fromChapId).Add("ToChapId", toChapId).Send();

        /// <param name="unlockId">Which level, quest or zone has brought it. 0: none.</param>
        internal static void SendEvent_ContentUnlock(string contentKey, string unlockType, int unlockId) =>
            Verbose("ContentUnlock")
                .Add("ContentKey", contentKey)
                .Add("UnlockType", unlockType)
                .Add("UnlockId", unlockId > 0 ? unlockId : (long?)null)
                .Add("LocZoneId", ZoneManager.GetCurStage())
                .Send();

        /// <summary>What was entered before anybody told of it is not new.</summary>
        internal static void SeedEnterHistory()
        {
            if (AnalyticsHelperSaveData.Loaded is not { } saveData)
                return;
            // A missing history is treated as an empty one, which the steps below take for a
            // player who has entered no zone yet.
            var entered = EventCollector.GetParamsByCount(EGlobalEventType.EnterZone) ?? [];
            // Zones that do not map to a chapter are passed over. The visit count does not matter,
            // only that the zone is in the history.
            foreach (var (zone, _) in entered)
                if (StageHelper.TryGetChapterAndStageFromZoneId(zone, out var chapter, out _))
                    saveData.SeedEntered(zone, chapter);
            // Also seeds the chapters below the highest one, in case the zone history does not
            // name them all. With a highest chapter of 4 this covers 1, 2 and 3; chapter 4 is left
            // to the loop above. Zone 0 is passed because only the chapter is known. An empty
            // history skips the loop.
            for (var chapter = 1; entered.Count > 0 && chapter < StageHelper.GetMaxChapter(); chapter++)
                saveData.SeedEntered(0, chapter);
            // Starts the clock for a new player, so that the first unlock has a wait to tell. The
            // check for an existing start keeps a later call from setting a running clock back. A
            // player with a history gets no start here, since the true beginning is unknown, and
            // the next unlock then says isTimeKnown false.
            if (entered.Count == 0 && !saveData.HasStartTime(TIME_KEY_ZONE_UNLOCK))
                saveData.MarkStartTime(TIME_KEY_ZONE_UNLOCK);
        }
    }

    public static class ProgressMeaningful
    {
        /// <summary>
        /// A new member needs its own arm in SendSpecificCaseEvent. Without one it falls into the
        /// last arm, and shares both the name and the once-only mark of UnlockAdditionalHatch1.
        /// </summary>
        public enum ESpecificCaseEvent
        {
            EnterCave = 0,
            UnlockFriend1 = 1,
            EnterStore = 2,
            FreeEggFromShop = 3,
            KillBoss1 = 4,
            ClearFirstQuest = 5,
            UnlockAdditionalHatch1 = 6,
        }

        public static void SendOpendZone(int zoneNumber)
        {
            // A zone that belongs to no stage sends nothing here, whereas SendEvent_ZoneEnter
            // falls back to 1 and 1.
            if (StageHelper.TryGetChapterAndStageFromZoneId(zoneNumber, out var chapter, out var stage))
                AnalyticsManager.Instance.StageEvent.Start(chapter, stage);
        }

        /// <summary>Once on this device.</summary>
        public static void SendSpecificCaseEvent(ESpecificCaseEvent caseEvent)
        {
            // The name is used twice, as the event and as the end of the Preferences key. Changing
            // a text here would therefore also make the event go out again on devices that have
            // sent it.
            var name = caseEvent switch
            {
                ESpecificCaseEvent.EnterCave => "enter_cave",
                ESpecificCaseEvent.UnlockFriend1 => "unlock_friend1",
                ESpecificCaseEvent.EnterStore => "enter_store",
                ESpecificCaseEvent.FreeEggFromShop => "freeegg",
                ESpecificCaseEvent.KillBoss1 => "kill_boss1",
                ESpecificCaseEvent.ClearFirstQuest => "clear_firstquest",
                _ => "unlock_hatch1",
            };
            // Only the presence of the key counts, not its value.
            if (Preferences.Has($"analytics_{name}"))
                return;
            // Written before sending, so an event whose sending fails is not tried again.
            Preferences.Set($"analytics_{name}", 1);
            AnalyticsManager.Instance.CustomEvent.Send(name);
        }

        /// <summary>
        /// The level, experience and play time are read at the moment of the call, not when the
        /// content opened. total_playtime is 0 while there is no session.
        /// </summary>
        internal static void SendContentsUnlockStat(string contentsName, string contentsType, long contentsId) =>
            Meaningful("contents_unlock")
                .Add("contents_name", contentsName)
                .Add("contents_type", contentsType)
                .Add("contents_id", contentsId)
                .Add("cohort", UserManager.GetCalendarDayFromInstall())
                .Add("level_exp", UserManager.Exp)
                .Add("player_level", UserManager.Level)
                .Add("total_playtime", PlayTime.GetSeconds())
                .AddStatus()
                .AddHoldings()
                .AddEggParams()
                .Send();
    }

    /// <summary>What the player has, once in a run; the first time in a day in full.</summary>
    public static class Progression
    {
        /// <summary>
        /// The longest that the status event is held up by a store that gives no answer.
        /// </summary>
        private const float RESTORE_TIMEOUT_SECONDS = 10;

        /// <summary>
        /// Pairs an event field with the ability whose level it tells. AddSnapshot walks through
        /// this table, so an ability that is not listed is missing from the daily snapshot, and a
        /// key used twice would be added twice.
        /// </summary>
        private static readonly (string Key, EAbilityType Type)[] s_abilities =
        [
            ("AbSpNimbleLv", EAbilityType.Nimble_Step),
            ("AbSpTeethLv", EAbilityType.Sharp_Teeth),
            ("AbSpBodyLv", EAbilityType.Strong_Body),
            ("AbSpCapacityLv", EAbilityType.Extra_Capacity),
            ("AbSpDeboneLv", EAbilityType.Deboning_Ability),
            ("AbSpCritDmgLv", EAbilityType.Critical_Damage),
            ("AbSpLeatherLv", EAbilityType.Heavy_Leather),
            ("AbSpGunDmgLv", EAbilityType.Gun_Damage),
            ("AbSpExpLv", EAbilityType.Exp_Bonus),
            ("AbSpGunSpeedLv", EAbilityType.Gun_Speed),
            ("AbSpHpRegenLv", EAbilityType.HP_Regen),
            ("AbPaIntLv", EAbilityType.Purple_Intelligence_Enhancement),
            ("AbPaSkinLv", EAbilityType.Purple_Steel_Skin),
            ("AbPaLavaResLv", EAbilityType.Purple_Lava_Resistance),
            ("AbPaConsumeLv", EAbilityType.Purple_Instant_Consumption),
            ("AbPaDigestLv", EAbilityType.Purple_Fast_Digestion),
            ("AbPaDragonDmgLv", EAbilityType.Purple_Red_Dragon_Damage),
            ("AbPaDragonHpLv", EAbilityType.Purple_Red_Dragon_Health),
            ("AbMtRadAdaptLv", EAbilityType.Mutant_Radiation_Adaptation),
            ("AbMtRadImmuneLv", EAbilityType.Mutant_Radiation_Immunity),
            ("AbMtDigestLv", EAbilityType.Mutant_Enhanced_Digestion),
            ("AbMtPowerLv", EAbilityType.Mutant_Evolve_Power),
            ("AbMtCapacityLv", EAbilityType.Mutant_Evolve_Capacity),
            ("AbMtHpLv", EAbilityType.Mutant_Evolve_Health),
            ("AbMtSkinLv", EAbilityType.Mutant_Evolve_Skin),
            ("AbMtGrowthLv", EAbilityType.Mutant_Growth_Accelerator),
            ("AbAcMightLv", EAbilityType.Ancient_Might_Legacy),
            ("AbAcVitalityLv", EAbilityType.Ancient_Vitality_Legacy),
            ("AbAcSharpLv", EAbilityType.Ancient_Sharpness_Legacy),
            ("AbAcUnityLv", EAbilityType.Ancient_Ancient_Unity),
            ("AbAcInstinctLv", EAbilityType.Ancient_Ancient_Instinct),
            ("AbAcFlameLv", EAbilityType.Ancient_Ancient_Flame),
            ("AbAcSpreadLv", EAbilityType.Ancient_Spreading_Flames),
        ];

        /// <summary>
        /// Works like the table above, for the number of cards per rarity.
        /// </summary>
        private static readonly (string Key, EAllyRarityType Rarity)[] s_cards =
        [
            ("AllyCommonCardCnt", EAllyRarityType.Common),
            ("AllyUncommonCardCnt", EAllyRarityType.Uncommon),
            ("AllyRareCardCnt", EAllyRarityType.Rare),
            ("AllyEpicCardCnt", EAllyRarityType.Epic),
            ("AllyLegendCardCnt", EAllyRarityType.Legendary),
            ("AllyMythicCardCnt", EAllyRarityType.Mythic),
        ];

        private static bool _sentThisLaunch;

        static Progression() => Restart.Register(static () => _sentThisLaunch = false);

        public static void SendEvent_Status()
        {
            if (_sentThisLaunch)
                return;
            // Set before the coroutine starts. It may wait for seconds, and a second call in that
            // time would otherwise start another one.
            _sentThisLaunch = true;
            App.Coroutine(Co_Send());
        }

        /// <summary>
        /// Until it has said what the player owns. One that is silent, or fails, holds nothing up for longer than some seconds.
        /// </summary>
        internal static IEnumerator Co_AwaitStore()
        {
            // Looks once per frame and ends without waiting if the store has already answered.
            // Unscaled time is counted, so a game that is paused by its time scale still reaches
            // the limit. The caller is not told which of the two ended the wait.
            for (var waited = 0f; !PurchaseHelper.IsRestored && waited < RESTORE_TIMEOUT_SECONDS; waited += Time.UnscaledDelta)
                yield return null;
        }

        private static IEnumerator Co_Send()
        {
            // The purchases have to be known before the report is built, or a paying player could
            // be described as one who owns nothing.
            yield return Co_AwaitStore();
            // Taken after the wait, so the date is the UTC day of sending. The invariant culture
            // keeps the device's calendar from changing the year.
            var date = DateTimeHelper.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
            // Asks for the day and marks it in one step. A later run on the same day gets false
            // and sends only the short event, as does a run without loaded save data.
            var isDaily = AnalyticsHelperSaveData.Loaded?.TryMarkDailySnap(date) ?? false;
            var report = Verbose("progression_STATUS").Add("isDailySnap", isDaily).Add("SnapDate", date);
            if (isDaily)
                AddSnapshot(report);
            report.Send();
        }

        private static void AddSnapshot(Event report)
        {
            // Everything is read live while the event is built. The three social rewards are added
            // up into one number, so it does not tell which of them was taken.
            report
                .Add("PlayerExp", UserManager.Exp)
                .Add("isMusicOn", OptionManager.GetOption(OptionManager.EOptionType.Music))
                .Add("isSoundOn", OptionManager.GetOption(OptionManager.EOptionType.Sound))
                .Add("isHapticOn", OptionManager.GetOption(OptionManager.EOptionType.Haptic))
                .Add("isHighQualityOn", OptionManager.GetOption(OptionManager.EOptionType.HighQuality))
                .Add(
                    "SnsRewardCnt",
                    CommonVerbose.ToFlag(UserManager.IsRewarded_Youtube)
                        + CommonVerbose.ToFlag(UserManager.IsRewarded_Tiktok)
                        + CommonVerbose.ToFlag(UserManager.IsRewarded_Instagram)
                );
            // A level below 0 is told as 0, so such an ability looks the same as one that has not
            // been raised.
            foreach (var (key, type) in s_abilities)
                report.Add(key, Math.Max(AbilityManager.GetLevel(type), 0));
            report.AddFormation(withOpen: true);
            foreach (var (key, rarity) in s_cards)
                report.Add(key, CountCards(rarity));
        }
    }
}
