/*
 * Reports what happens to allies: hatching, levelling, tagging, dispatches and their places in the
 * formation. Ally sends verbose events keyed by ids and numbers, while AllyMeaningful sends events
 * with readable names, with NameEgg turning egg ids into names. Dispatch sends the start and claim
 * of a journey and keeps early returns in the save data until the claim consumes them. Formation
 * takes snapshots of the beds: a caller captures one before a change and hands it to SendChanges
 * afterwards, which compares it with the present. AddFormation appends the present snapshot to
 * events here and in other parts of AnalyticsHelper.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Who joins, grows and comes along.</summary>
    public static class Ally
    {
        /// <summary>
        /// Describes a single reward row. rowIndex and rowCount place it among the rows of its
        /// claim, and OpId, HatchId and ClaimId are what rows of one hatch can be joined by.
        /// </summary>
        public static void SendEvent_EggHatch(
            string opId,
            string? hatchId,
            int eggId,
            string eggSource,
            int hatchCount,
            string hatchMethod,
            string claimId,
            int rowIndex,
            int rowCount,
            ERewardType rewardType,
            int rewardId,
            long rewardAmount,
            int costTypeCount
        ) =>
            Verbose("EggHatch")
                .Add("OpId", opId)
                .Add("HatchId", hatchId)
                .Add("EggId", eggId)
                .Add("EggSrc", eggSource)
                .Add("HatchCnt", hatchCount)
                .Add("HatchMethod", hatchMethod)
                .Add("ClaimId", claimId)
                .AddRow(rowIndex, rowCount, rewardType, rewardId, rewardAmount)
                .Add("CostTypeCnt", costTypeCount)
                .Send();

        /// <summary>
        /// The rarity goes out as its enum number, so renumbering EAllyRarityType would change the
        /// meaning of the data. HatchId uses the same key as in EggHatch, which links an ally to
        /// the hatch it came from.
        /// </summary>
        public static void SendEvent_AllyGet(
            string opId,
            int allyId,
            EAllyRarityType rarity,
            int level,
            string source,
            string detail,
            string? hatchId
        ) =>
            Verbose("AllyGet")
                .Add("OpId", opId)
                .Add("AllyId", allyId)
                .Add("AllyGrd", (int)rarity)
                .Add("AllyLv", level)
                .Add("Src", source)
                .Add("SrcDetail", detail)
                .Add("HatchId", hatchId)
                .Send();

        /// <summary>
        /// The gain is sent as passed and not worked out from the two levels, so the caller must
        /// keep the three in agreement: from 4 to 7 is a gain of 3.
        /// </summary>
        public static void SendEvent_AllyLvUp(
            string opId,
            int allyId,
            EAllyRarityType rarity,
            int previousLevel,
            int level,
            int gain,
            int costTypeCount,
            float combatPower
        ) =>
            Verbose("AllyLvUp")
                .Add("OpId", opId)
                .Add("AllyId", allyId)
                .Add("AllyGrd", (int)rarity)
                .Add("AllyPrevLv", previousLevel)
                .Add("AllyLv", level)
                .Add("UpgCnt", gain)
                .Add("CostTypeCnt", costTypeCount)
                .Add("AllyPower", combatPower)
                .Send();

        public static void SendEvent_AllySlotUnlock(string opId, int slotOrder, string unlockType, int costTypeCount) =>
            Verbose("AllySlotUnlock")
                .Add("OpId", opId)
                .Add("AllySlotNo", slotOrder)
                .Add("UnlockType", unlockType)
                .Add("CostTypeCnt", costTypeCount)
                .Send();

        /// <summary>
        /// An id of 0 means that the bed was or is now empty, and slotNo counts from 1.
        /// AddFormation reads the beds at the time of sending, so the event shows the formation
        /// after the change. changeCount is the total for the whole change and repeats in each of
        /// its events.
        /// </summary>
        internal static void SendEvent_AllyEquipChange(string opId, int slotNo, int previousId, int id, string action, int changeCount) =>
            Verbose("AllyEquipChange")
                .Add("OpId", opId)
                .Add("AllySlotNo", slotNo)
                .Add("AllyPrevId", previousId)
                .Add("AllyId", id)
                .Add("EquipAction", action)
                .Add("ChangeSlotCnt", changeCount)
                .AddFormation()
                .Send();

        public static void SendEvent_AllyTag(int allyId, string method, int tagCount)
        {
            // An ally without a definition is still reported, with the number of the Unknown
            // rarity.
            Verbose("AllyTag")
                .Add("AllyId", allyId)
                .Add("AllyGrd", (int)(StaticsAlly.GetDef(allyId)?.Rarity ?? EAllyRarityType.Unknown))
                .Add("TagMethod", method)
                .Add("TagCnt", tagCount)
                .Add("LocZoneId", ZoneManager.GetCurStage())
                .Send();
            // The same tag is told a second time, by name and with the player's progress instead
            // of by id and zone.
            AllyMeaningful.SendAllyTagStatus(method, AllyHelper.GetAllyName(allyId), tagCount);
        }

        public static void SendEvent_AllyStatueUp(int previousGrade, int grade, int previousTier, int tier, int allyLevelSum) =>
            Verbose("AllyStatueUp")
                .Add("StatuePrevGrd", previousGrade)
                .Add("StatueGrd", grade)
                .Add("StatuePrevTier", previousTier)
                .Add("StatueTier", tier)
                .Add("AllyLvSum", allyLevelSum)
                .Send();
    }

    /// <summary>
    /// Events for reading by name: rarities and eggs go out as text, unlike the numbers in Ally.
    /// Egg names come from NameEgg, so a change there alters several events at once.
    /// </summary>
    public static class AllyMeaningful
    {
        /// <summary>
        /// Upper bound for the ally_slot parameters that Dispatched writes, numbered 1 to 5.
        /// </summary>
        private const int MOST_IN_TEAM = 5;
        private const string FIELD = "field";
        private const string SHOP = "shop";

        /// <summary>Those of later zones are told by their kind, those of events by a number of their own.</summary>
        private static readonly (string Name, string Category)[] s_fieldEggs =
        [
            ("bronze", FIELD),
            ("silver", FIELD),
            ("gold", FIELD),
            ("emerald", FIELD),
            ("sapphire", FIELD),
        ];

        /// <summary>
        /// Mind the pairing: playerSpecialLevel carries the result of GetGradeLevel, and
        /// playerSpecialExp that of GetLevelByCategory. Both are read at the time of sending, not
        /// passed in.
        /// </summary>
        internal static void SendAllyTagStatus(string method, string allyName, int tagCount) =>
            Meaningful("ally_tag")
                .Add("tag_activate_method", method)
                .Add("tag_ally", allyName)
                .Add("ispaid", PaidText)
                .Add("tag_count", tagCount)
                .Add("playerlevel", UserManager.Level)
                .Add("playerSpecialLevel", AbilityManager.GetGradeLevel(EAbilityCategory.Special))
                .Add("playerSpecialExp", AbilityManager.GetLevelByCategory(EAbilityCategory.Special))
                .Add("totalplaytime", PlayTime.GetSeconds())
                .Send();

        /// <summary>The first of its rarity.</summary>
        public static void SendAllyUnlockedSpecificGradeEvent(
            int eggId,
            EAllyRarityType rarity,
            EEarnLocationType earnLocation,
            string? earnDetail
        )
        {
            // An ally that was restored, or whose source is unknown, is no new unlock and sends
            // nothing.
            if (earnLocation is EEarnLocationType.unknown or EEarnLocationType.restore)
                return;
            var report = Meaningful("ally_first_unlocked").Add("ally_tier", $"{rarity}");
            // For these two purchases the caller's earnDetail is the detail and there is no
            // category. Elsewhere the egg gives both: egg 2 yields detail "silver" and category
            // "field", and earnDetail is ignored.
            if (earnLocation is EEarnLocationType.field_egg_event_purchase or EEarnLocationType.iap_purchase)
                report.Add("detail", earnDetail);
            else
                report.Add("detail", NameEgg(eggId).Name).Add("category", NameEgg(eggId).Category);
            report.Add("location", $"{earnLocation}").Send();
        }

        /// <summary>
        /// Opening several eggs at once puts the number behind the egg's name: egg 3 opened 10
        /// times is "gold10", opened once just "gold". The rarity comes in as a number and is cast
        /// without a check, so it must be a value of EAllyRarityType.
        /// </summary>
        public static void SendEggRewardEvent(
            string allyName,
            int allyCount,
            int allyRarity,
            int eggId,
            string gachaMethod,
            int costGem,
            int openCount
        ) =>
            Meaningful("eggopen")
                .Add("ally_type", ToText((EAllyRarityType)allyRarity))
                .Add("ally_ID", allyName)
                .Add("egg_type", openCount > 1 ? $"{NameEgg(eggId).Name}{openCount}" : NameEgg(eggId).Name)
                .Add("egg_category", NameEgg(eggId).Category)
                .Add("open_method", gachaMethod)
                .Add("card_count", allyCount)
                .Add("amount", costGem)
                .Send();

        /// <summary>
        /// Shares the event name with start and complete but carries only action and target, so
        /// readers of the event have to filter by action.
        /// </summary>
        public static void SendAllyDispatchUnlock(string target) =>
            Meaningful("ally_dispatch").Add("action", "unlock").Add("target", target).Send();

        public static void SendAllyDispatchStart(
            string target,
            long regionId,
            long teamPower,
            long recommendedPower,
            long dispatchTime,
            IReadOnlyList<int> allyIds,
            long dailyLimit,
            long activeExpeditions
        ) =>
            Dispatched("start", target, regionId, teamPower, recommendedPower, dispatchTime, allyIds, dailyLimit, activeExpeditions).Send();

        /// <summary>
        /// Builds on the same parameters as the start and adds how time was skipped. gem_timeskip
        /// goes out as the text "True" or "False", rv_timeskip as a number.
        /// </summary>
        public static void SendAllyDispatchComplete(
            string target,
            long regionId,
            long teamPower,
            long recommendedPower,
            long dispatchTime,
            IReadOnlyList<int> allyIds,
            long dailyLimit,
            long activeExpeditions,
            bool gemTimeskip,
            long adTimeskip
        ) =>
            Dispatched("complete", target, regionId, teamPower, recommendedPower, dispatchTime, allyIds, dailyLimit, activeExpeditions)
                .Add("gem_timeskip", $"{gemTimeskip}")
                .Add("rv_timeskip", adTimeskip)
                .Send();

        /// <summary>
        /// Holds what start and complete have in common and returns the event unsent, so that the
        /// caller can add more. Nothing goes out until the caller calls Send.
        /// </summary>
        private static Event Dispatched(
            string action,
            string target,
            long regionId,
            long teamPower,
            long recommendedPower,
            long dispatchTime,
            IReadOnlyList<int> allyIds,
            long dailyLimit,
            long activeExpeditions
        )
        {
            var report = Meaningful("ally_dispatch")
                .Add("action", action)
                .Add("target", target)
                .Add("region_id", regionId)
                .Add("team_power", teamPower)
                .Add("recommended_power", recommendedPower)
                .Add("dispatch_time", dispatchTime)
                .Add("daily_limit", dailyLimit)
                .Add("active_expeditions", activeExpeditions);
            // Advances only when an ally is written, so gaps close up: ids 7, 0, 9 with both
            // allies known fill ally_slot1 and ally_slot2. Places left over get no parameter at
            // all. Rarity and level are looked up now, so a completed journey shows the level at
            // its end and not at departure.
            var place = 1;
            foreach (var id in allyIds)
                if (place <= MOST_IN_TEAM && id > 0 && AllyManagementManager.GetAlly(id) is { } ally)
                    report.Add($"ally_slot{place++}", $"{id},{ToText(ally.RarityType)},{ally.Level}");
            return report;
        }

        /// <summary>
        /// Each index into s_fieldEggs must stay within 0 to 4, and the order of that table decides
        /// the names. Egg 7 gives index 3, "emerald"; 1203 gives 1203 % 100 = 3, the same. The 1210
        /// to 1214 range needs % 10, since 1212 % 100 would be 12 and past the end, while 1212 % 10
        /// = 2 is "gold". Event eggs count from 1, so 10001 is "easter2". An id not listed yields
        /// UNKNOWN for both name and category.
        /// </summary>
        internal static (string Name, string Category) NameEgg(int eggId) =>
            eggId switch
            {
                >= 1 and <= 3 => s_fieldEggs[eggId - 1],
                4 or 101 => ("platinum", SHOP),
                5 => ("diamond", SHOP),
                6 => ("legendary", SHOP),
                7 or 8 => s_fieldEggs[eggId - 4],
                9 => ("cosmic", SHOP),
                100 => ("tutorial", "tutorial"),
                >= 1000 and <= 1004 or >= 1100 and <= 1104 or >= 1200 and <= 1204 => s_fieldEggs[eggId % 100],
                >= 1210 and <= 1214 => s_fieldEggs[eggId % 10],
                >= 10000 and <= 10002 => ($"easter{eggId % 10 + 1}", FIELD),
                >= 11000 and <= 11002 => ($"metor{eggId % 10 + 1}", FIELD),
                >= 12000 and <= 12002 or >= 12100 and <= 12102 => ($"christmas{eggId % 10 + 1}", FIELD),
                _ => (UNKNOWN, UNKNOWN),
            };
    }

    /// <summary>The journeys of friends, one by one.</summary>
    public static class Dispatch
    {
        /// <summary>
        /// Number of team places written to each DispatchStart, whether filled or not.
        /// </summary>
        private const int MOST_IN_TEAM = 5;

        /// <param name="team">Who goes; without a level when nobody knows it.</param>
        public static void SendEvent_DispatchStart(
            string dispatchId,
            int regionId,
            int slotNo,
            float teamPower,
            float recommendedPower,
            int seconds,
            IReadOnlyList<(int AllyId, int? Level)> team
        )
        {
            // Empty places are dropped before counting, so TeamCnt is the number who really go,
            // and those behind an empty place move up.
            var going = team.Where(static ally => ally.AllyId > 0).ToList();
            var report = Verbose("DispatchStart")
                .Add("DispatchId", Ids.Tell(dispatchId))
                .Add("RegionId", regionId)
                .Add("DispatchSlotNo", slotNo)
                .Add("TeamPower", teamPower)
                .Add("RecPower", recommendedPower)
                .Add("DispatchSec", seconds)
                .Add("TeamCnt", going.Count);
            // Past the end of the list ElementAtOrDefault yields id 0 and a null level, so the
            // same ten keys are added for a team of one as for a team of five.
            for (var i = 0; i < MOST_IN_TEAM; i++)
                report
                    .Add($"Team{i + 1}AllyId", going.ElementAtOrDefault(i).AllyId)
                    .Add($"Team{i + 1}AllyLv", going.ElementAtOrDefault(i).Level);
            report.Send();
        }

        /// <param name="returnSeconds">How long they were away; none when nobody knows.</param>
        public static void SendEvent_DispatchClaim(
            string opId,
            string dispatchId,
            int regionId,
            int slotNo,
            float teamPower,
            float recommendedPower,
            int seconds,
            string returnMethod,
            int rvSkipSeconds,
            string claimId,
            int rowIndex,
            int rowCount,
            ERewardType rewardType,
            int rewardId,
            long rewardAmount,
            int costTypeCount,
            long? returnSeconds
        ) =>
            Verbose("DispatchClaim")
                .Add("OpId", opId)
                .Add("DispatchId", Ids.Tell(dispatchId))
                .Add("RegionId", regionId)
                .Add("DispatchSlotNo", slotNo)
                .Add("TeamPower", teamPower)
                .Add("RecPower", recommendedPower)
                .Add("DispatchSec", seconds)
                .Add("ReturnMethod", returnMethod)
                .Add("RvSkipSec", rvSkipSeconds)
                .Add("ClaimId", claimId)
                .AddRow(rowIndex, rowCount, rewardType, rewardId, rewardAmount)
                .Add("CostTypeCnt", costTypeCount)
                .Add("DispatchTime", returnSeconds)
                .Send();

        /// <summary>They are back before their time: the claim may come much later.</summary>
        public static void MarkInstantComplete(int regionKey, DateTime startUtc)
        {
            // Without a start time there is nothing to tell journeys of one region apart, so no
            // mark is made. Nothing is kept either while no save data is loaded.
            if (startUtc != default)
                AnalyticsHelperSaveData.Loaded?.SetValue(ToKey(regionKey, startUtc), DateTimeHelper.UtcNow.Ticks);
        }

        /// <summary>
        /// Finds the mark left by MarkInstantComplete, which must have been given the same region
        /// key and start time. It returns false, with a default time, when there is no mark or no
        /// save data.
        /// </summary>
        public static bool TryConsumeInstantComplete(int regionKey, DateTime startUtc, out DateTime completedUtc)
        {
            completedUtc = default;
            if (AnalyticsHelperSaveData.Loaded is not { } saveData || !saveData.TryGetValue(ToKey(regionKey, startUtc), out var ticks))
                return false;
            // Taken out on reading, so a mark answers one claim only and does not stay behind in
            // the save data.
            saveData.RemoveValue(ToKey(regionKey, startUtc));
            // The DateTime constructor throws for ticks out of its range. Clamping turns a damaged
            // saved value into the nearest valid time instead.
            completedUtc = new DateTime(Math.Clamp(ticks, 0, DateTime.MaxValue.Ticks), DateTimeKind.Utc);
            return true;
        }

        /// <summary>
        /// The start ticks separate one journey from the next in the same region. The text is a key
        /// in the save data, so changing its form would orphan marks already stored. Ticks ignore
        /// the time zone, so both callers must pass UTC.
        /// </summary>
        private static string ToKey(int regionKey, DateTime startUtc) => $"dispatchEnd:{regionKey}:{startUtc.Ticks}";
    }

    /// <summary>Who sleeps in which bed, and who has changed.</summary>
    public static class Formation
    {
        /// <summary>
        /// Length of each snapshot and of Keys. Both are indexed by slot number minus 1, so they
        /// must keep the same size.
        /// </summary>
        public const int SLOT_COUNT = 6;

        /// <param name="Id">0: nobody.</param>
        public readonly record struct SlotSnapshot(bool IsOpen, int Id, EAllyRarityType Grd, int Lv);

        /// <summary>Written once: these stand in many events.</summary>
        internal static readonly (string IsOpen, string Id, string Grade, string Level)[] Keys =
        [
            .. Enumerable
                .Range(1, SLOT_COUNT)
                .Select(static slot => ($"isAllySlot{slot}Open", $"Ally{slot}Id", $"Ally{slot}Grd", $"Ally{slot}Lv")),
        ];

        /// <summary>None before there is a cave.</summary>
        public static SlotSnapshot[]? Capture()
        {
            if (!AllyManagementManager.IsInited)
                return null;
            var (beds, slots) = (new SlotSnapshot[SLOT_COUNT], AllyManagementManager.GetSlotList());
            // Beds are placed by their Order and not by their position in the list. Order 3, open
            // but empty, sets beds[2] to open with id 0. Locked beds stay at their default, closed
            // with id 0, and orders outside 1 to 6 are skipped.
            for (var i = 0; i < slots.Count; i++)
                if (slots[i] is { IsLocked: false, Order: >= 1 and <= SLOT_COUNT } slot)
                    beds[slot.Order - 1] =
                        slot.IsEquipped && AllyManagementManager.GetAlly(slot.AllyID) is { } ally
                            ? new(true, ally.ID, ally.RarityType, ally.Level)
                            : new(true, 0, default, 0);
            return beds;
        }

        /// <summary>
        /// Expects a snapshot from Capture taken before the change, and compares it with a fresh
        /// one. If either is missing nothing is sent, since there is nothing to compare.
        /// </summary>
        public static void SendChanges(SlotSnapshot[]? previous, string opId)
        {
            if (previous is null || Capture() is not { } now)
                return;
            // Only a different ally counts as a change, not a new level or a newly opened bed.
            // Swapping the allies of beds 1 and 2 gives 2, and both events carry that number.
            var count = previous.Zip(now).Count(static bed => bed.First.Id != bed.Second.Id);
            for (var i = 0; i < SLOT_COUNT; i++)
            {
                var (before, after) = (previous[i].Id, now[i].Id);
                // From 5 to 0 is "Unequip", from 0 to 5 "Equip", from 5 to 8 "Replace". An
                // unchanged bed also gets an action here, but the comparison below keeps it from
                // being sent.
                var action = (before, after) switch
                {
                    (_, 0) => "Unequip",
                    (0, _) => "Equip",
                    _ => "Replace",
                };
                if (before != after)
                    Ally.SendEvent_AllyEquipChange(opId, i + 1, before, after, action, count);
            }
        }
    }

    /// <param name="withOpen">Also which beds there are.</param>
    private static Event AddFormation(this Event report, bool withOpen = false)
    {
        // Captured once for all beds, so the event shows a single moment.
        var beds = Formation.Capture();
        for (var i = 0; i < Formation.SLOT_COUNT; i++)
        {
            // Before there is a cave each bed counts as closed and empty, so its id still goes
            // out, as 0.
            var (keys, bed) = (Formation.Keys[i], beds?[i] ?? default);
            if (withOpen)
                report.Add(keys.IsOpen, bed.IsOpen);
            report.Add(keys.Id, bed.Id);
            // Grade and level are left out for an empty bed, so their absence means nobody is
            // there, not a level of 0.
            if (bed.Id > 0)
                report.Add(keys.Grade, (int)bed.Grd).Add(keys.Level, bed.Lv);
        }
        return report;
    }
}
