/*
 * Gathers the values that stand at the head of an event and writes them into an EventValues
 * through Fill. Normally Fill reads the managers live: AddCommonParams writes the texts, walks the
 * table row by row, then adds the combat power. A Snapshot runs the same Fill when it is
 * constructed and keeps the result; RunWithSnapshot lays it in s_replay, and the next Fill copies
 * it instead of reading live. Network state and combat power are remembered in static fields
 * between calls, and Forget, handed to Restart, empties these together with a pending snapshot.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Where the player stands: every verbose event begins with it.</summary>
    public static class CommonVerbose
    {
        /// <summary>
        /// Measured on Time.Real. A look at 100 sets the limit to 110, so reads before 110 repeat
        /// the remembered answer and a read at 110 looks again.
        /// </summary>
        private const double SECONDS_BETWEEN_LOOKS = 10;

        /// <summary>One row for each feature. Before its manager has come, its values are missing.</summary>
        private static readonly (Func<bool> IsReady, (string Key, Func<long> Read)[] Values)[] s_common =
        [
            (
                static () => UserManager.IsInited,
                [
                    ("PlayerLv", static () => UserManager.Level),
                    ("PlayerExpPct", static () => Math.Clamp((int)(UserManager.LevelData.Percent * 100), 0, 100)),
                    ("CalendarDay", static () => UserManager.GetCalendarDayFromInstall()),
                    ("PlayDay", static () => UserManager.GetPlayDay()),
                    ("PlayTime", static () => PlayTime.GetSeconds()),
                    ("SessionCnt", static () => UserManager.GetSessionCount()),
                    ("TotalSessionCnt", static () => UserManager.GetTotalSessionCount()),
                    ("DeathCnt", static () => UserManager.GetTotalFailCount()),
                ]
            ),
            (
                static () => true,
                [
                    ("UserGroup", static () => VipOfferSegmentCalculator.CalcCurrentUserGroup()),
                    ("ZoneId", static () => StageHelper.GetMaxZoneId()),
                    ("ChapNo", static () => MaxPlace.Chapter),
                    ("StageNo", static () => MaxPlace.Stage),
                    ("isPaid", static () => ToFlag(ShopMeaningful.IsPaidUser)),
                    ("isNoAdsActive", static () => ToFlag(User.NoAds)),
                    ("NetworkState", static () => NetworkState),
                ]
            ),
            (
                static () => AbilityManager.IsInited,
                [
                    ("PlayerTierLv", static () => Math.Max(AbilityManager.GetGradeLevel(EAbilityCategory.Special), 0)),
                    ("AbPowerLv", static () => Level(EAbilityType.Power)),
                    ("AbCapacityLv", static () => Level(EAbilityType.Capacity)),
                    ("AbSpeedLv", static () => Level(EAbilityType.Speed)),
                    ("AbHpLv", static () => Level(EAbilityType.HP)),
                    ("AbCritChanceLv", static () => Level(EAbilityType.Critical_Chance)),
                    ("AbAtkSpeedLv", static () => Level(EAbilityType.Attack_Speed)),
                    ("AbAtkCntLv", static () => Level(EAbilityType.Attack_Count)),
                    ("AbSpecialUpgCnt", static () => AbilityManager.GetLevelByCategory(EAbilityCategory.Special)),
                    ("AbPurpleAmberUpgCnt", static () => AbilityManager.GetLevelByCategory(EAbilityCategory.PurpleAmber)),
                    ("AbMutantUpgCnt", static () => AbilityManager.GetLevelByCategory(EAbilityCategory.Mutant)),
                ]
            ),
            (
                static () => EventCollector.IsInited,
                [
                    (
                        "TalentNormalLv",
                        static () => EventCollector.GetEventCountWithParam(EGlobalEventType.Open_SpecificGradeTalent, NORMAL_TALENT)
                    ),
                    (
                        "TalentSpecialLv",
                        static () => EventCollector.GetEventCountWithParam(EGlobalEventType.Open_SpecificGradeTalent, SPECIAL_TALENT)
                    ),
                    ("ReviveCnt", static () => EventCollector.GetEventCount(EGlobalEventType.Revive)),
                    ("AdIsCnt", static () => EventCollector.GetEventCount(EGlobalEventType.Show_Interstitial)),
                    ("AdRvCnt", static () => EventCollector.GetEventCount(EGlobalEventType.RewardVideo)),
                ]
            ),
            (
                static () => CurrencyManager.IsInited,
                [
                    ("CurMeat", static () => ECurrencyType.Meat.GetCurrency()),
                    ("CurAmber", static () => ECurrencyType.Amber.GetCurrency()),
                    ("CurGem", static () => ECurrencyType.Gem.GetCurrency()),
                    ("CurPurpleAmber", static () => ECurrencyType.PurpleAmber.GetCurrency()),
                    ("CurMutantMeat", static () => ECurrencyType.MutantMeat.GetCurrency()),
                    ("CurLapis", static () => ECurrencyType.Lapis.GetCurrency()),
                    ("CurEvoStone", static () => ECurrencyType.EvolutionStone.GetCurrency()),
                ]
            ),
            (
                static () => AllyManagementManager.IsInited,
                [("AllySlotCnt", static () => CountSlots(isTaken: false)), ("AllyEquipSlotCnt", static () => CountSlots(isTaken: true))]
            ),
            (
                static () => AllyStatueGradeManager.IsInited,
                [("AllyStatueGrd", static () => Math.Max(AllyStatueGradeManager.StatueGrade, 0))]
            ),
            (
                static () => BotManager.IsInited,
                [
                    ("BotCargoCnt", static () => (long)BotManager.GetBotAbilityStat(EBotAbilityType.CargoBot_Count)),
                    ("BotHunterCnt", static () => (long)BotManager.GetBotAbilityStat(EBotAbilityType.HunterBot_Count)),
                ]
            ),
            (static () => true, [("IdlePlayTime", static () => AutoHuntController.GetTotalIdlePlaytime())]),
            (
                static () => PurchaseHelper.IsRestored && GemSubscriptionManager.IsInited,
                [
                    ("isMonthlyCardActive", static () => ToFlag(HasMonthlyCard(isSuper: false))),
                    ("isSuperMonthlyCardActive", static () => ToFlag(HasMonthlyCard(isSuper: true))),
                ]
            ),
            (
                static () => PassManager.IsInited,
                [
                    ("isLvPass1Active", static () => ToFlag(GetBattlePassStatus(EPassType.Battle, 0))),
                    ("isLvPass2Active", static () => ToFlag(GetBattlePassStatus(EPassType.Battle, 1))),
                    ("isLvPass3Active", static () => ToFlag(GetBattlePassStatus(EPassType.Battle, 2))),
                    ("isEvoPassActive", static () => ToFlag(GetBattlePassStatus(EPassType.Evolution, 0))),
                    ("isAmberPassActive", static () => ToFlag(GetBattlePassStatus(EPassType.Amber, 0))),
                    ("isEventPassActive", static () => ToFlag(GetBattlePassStatus(EPassType.Easter, 0, EPassCategory.Limited))),
                    ("isMythicHatchActive", static () => ToFlag(GetBattlePassStatus(EPassType.Awakening, 0, EPassCategory.Limited))),
                ]
            ),
            (static () => RVSkipTicketManager.IsInited, [("isRvSkipActive", static () => ToFlag(RVSkipTicketManager.IsActive))]),
        ];

        /// <summary>
        /// Good for one event. Fill empties it when it uses it, so a second event written in the
        /// same send reads live values.
        /// </summary>
        private static Snapshot? s_replay;
        /// <summary>
        /// Frame and Version are the key under which the two powers were calculated;
        /// RefreshCombatPower replaces all four together, so the powers belong to the key beside
        /// them.
        /// </summary>
        private static (int Frame, int Version, float Player, float Allies) s_power;
        /// <summary>
        /// Until is the moment from which the answer counts as old. The default of 0 makes the
        /// first read ask the system.
        /// </summary>
        private static (double Until, bool IsReachable) s_network;

        /// <summary>
        /// Runs before the first use of this class, so Forget is registered before Fill can put
        /// anything in the fields it clears.
        /// </summary>
        static CommonVerbose() => Restart.Register(Forget);

        /// <summary>Where the player stood at one moment, for events that are sent later.</summary>
        public sealed class Snapshot
        {
            /// <summary>
            /// Filled once in the constructor and then copied out by Fill, so one snapshot can
            /// serve several events, each in its own RunWithSnapshot.
            /// </summary>
            internal readonly EventValues Values = new();

            /// <summary>
            /// Goes through the same Fill as an event. Built while a replay is pending, it
            /// therefore takes over that older moment and uses it up, instead of reading the
            /// present.
            /// </summary>
            public Snapshot() => Fill(Values);
        }

        /// <summary>The first event that is written meanwhile tells of that moment.</summary>
        public static void RunWithSnapshot(Snapshot? snapshot, Action send)
        {
            // Kept so that calls can be nested. If the send of A runs B inside, A is pending again
            // after B, provided that no event has used A yet.
            var previous = s_replay;
            // A null snapshot is allowed: events in this send then read live values, even inside
            // another replay.
            s_replay = snapshot;
            try
            {
                send();
            }
            finally
            {
                // In a finally because send may throw or write no event at all. Without it the
                // snapshot would stay behind and give its old values to the next unrelated event.
                s_replay = previous;
            }
        }

        /// <summary>
        /// Flags go out as numbers because the readers in the table return long: true becomes 1,
        /// false 0.
        /// </summary>
        internal static long ToFlag(bool value) => value ? 1 : 0;

        internal static void Fill(EventValues values)
        {
            // The snapshot replaces the whole live reading; the two are not mixed. A manager that
            // was not ready at that moment stays missing from the event even if it is ready now.
            if (s_replay is { } then)
            {
                s_replay = null;
                values.AddRange(then.Values);
            }
            else
                AddCommonParams(values);
            // Needed on both paths, after the last common value and before the event adds its own.
            values.EndCommon();
        }

        /// <summary>
        /// The -1 in Frame and Version is there so that the remembered power does not match a frame
        /// or version counted from zero, which forces a new calculation. The default for the
        /// network has Until at 0, which forces a new look.
        /// </summary>
        private static void Forget() => (s_replay, s_power, s_network) = (null, (-1, -1, 0, 0), default);

        private static void AddCommonParams(EventValues values)
        {
            // The key is written in any case, but the user id goes in only when there is consent
            // and the player is logged in.
            values.Texts.Add("UID", UMPHelper.HasConsent && AccountManager.IsLoggedIn ? AccountManager.LoggedInUserId : "");
            // Without consent the id of the log sender stands in place of the account's own id, so
            // the key has two sources.
            values.Texts.Add("FID", UMPHelper.HasConsent ? User.AUTH_UID : AWSLogEventSender.UserId);
            // The name of the enum member is the text that is sent, so renaming a member changes
            // the data.
            values.Texts.Add("LoginType", (AccountManager.IsLoggedIn ? AccountManager.LoggedInAccountType : EAccountType.None).ToString());
            // Readiness is asked once for each row, before its readers run, so they don't touch a
            // manager that is not there yet. A row that is not ready leaves its keys out; it does
            // not write zeros, which would look like real values.
            foreach (var (isReady, known) in s_common)
                if (isReady())
                    foreach (var (key, read) in known)
                        values.Numbers.Add(key, read());
            // Leaves the three power values out altogether, for the same reason as with the rows
            // above.
            if (!StatCalculator.IsInited)
                return;
            // Must come before the reads of s_power below, which otherwise would report the power
            // of an earlier event.
            RefreshCombatPower();
            values.Fractions.Add("StatPower", s_power.Player + s_power.Allies);
            values.Fractions.Add("StatPlayerPower", s_power.Player);
            values.Fractions.Add("StatAllyPower", s_power.Allies);
        }

        /// <summary>
        /// A negative level is reported as 0.
        /// </summary>
        private static int Level(EAbilityType type) => Math.Max(AbilityManager.GetLevel(type), 0);

        /// <summary>
        /// Raises both numbers to at least 1, so (0, 0) is reported as chapter 1, stage 1. Each
        /// read asks StageHelper anew, and the table reads it twice, once for each number.
        /// </summary>
        private static (int Chapter, int Stage) MaxPlace
        {
            get
            {
                StageHelper.GetMaxChapterAndStage(out var chapter, out var stage);
                return (Math.Max(chapter, 1), Math.Max(stage, 1));
            }
        }

        /// <summary>0 for none, 1 for one that costs nothing. Asking the system takes longer than all the rest.</summary>
        private static long NetworkState
        {
            get
            {
                if (Time.Real >= s_network.Until)
                    s_network = (Time.Real + SECONDS_BETWEEN_LOOKS, Web.IsReachable);
                return ToFlag(s_network.IsReachable);
            }
        }

        /// <summary>Once in a frame, however much happens in it.</summary>
        private static void RefreshCombatPower()
        {
            // A new frame or a new version is enough to calculate again. Three events in frame 500
            // at version 7 share one calculation; if the version turns to 8 in that frame, the
            // next event calculates once more.
            if (s_power.Frame != Time.Frame || s_power.Version != PlayerStatManager.ChangeVersion)
                s_power = (
                    Time.Frame,
                    PlayerStatManager.ChangeVersion,
                    StatCalculator.CalculatePlayerCombatPower(),
                    StatCalculator.CalculateAllyCombatPower()
                );
        }
    }

    /// <summary>
    /// The value is handed over as a function, not as a finished text.
    /// </summary>
    public static class CommonMeaningful
    {
        /// <param name="value">None takes the property away.</param>
        public static void SetCustomUserPropertyFunction(string key, Func<string>? value) =>
            AnalyticsManager.Instance.SetUserPropertyFunc(key, value);
    }
}
