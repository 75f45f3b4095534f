/*
 * Reports fights: first kills, deaths, revivals and automatic hunting. Two different memories
 * prevent repeats: the save data remembers first kills, while death events are held in a bounded
 * set in memory that a restart empties. The player's death, the revival offer and its outcome
 * share a death id, and each passes MarkDeathEvent before it is sent. AutoHunt keeps whether the
 * dinosaur hunts by itself, which SendEvent_EnemyFirstKill reads for its play type.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>Fights won and lost.</summary>
    public static class Combat
    {
        /// <summary>
        /// Bounds the memory for death keys. A fall that sends all three events takes three keys,
        /// so this covers the last 256 such falls.
        /// </summary>
        private const int MOST_REMEMBERED = 768;
        private const string MANUAL = "Manual";
        private const string AUTOMATIC = "AutoHunt";

        private static readonly HashSet<string> _sentDeathEvents = Restart.Emptied(new HashSet<string>());
        /// <summary>
        /// Holds the same keys as _sentDeathEvents in the order they came, since a HashSet cannot
        /// tell which is oldest. The two must be filled, trimmed and cleared together.
        /// </summary>
        private static readonly Queue<string> _deathEventOrder = new();

        static Combat() => Restart.Register(_deathEventOrder.Clear);

        /// <summary>Each kind once.</summary>
        public static void SendEvent_EnemyFirstKill(int kind, string typeName, string name)
        {
            // MarkSent both asks and records, so it must be called only when the event will
            // follow. While no save data is loaded, the verbose event is skipped.
            if (AnalyticsHelperSaveData.Loaded is { } saveData && saveData.MarkSent($"firstKill:{kind}"))
                Verbose("EnemyFirstKill")
                    .Add("EnemyId", kind)
                    .Add("EnemyType", typeName)
                    .Add("LocZoneId", ZoneManager.GetCurStage())
                    .Add("PlayType", AutoHunt.IsRunning ? AUTOMATIC : MANUAL)
                    .AddFormation()
                    .Send();
            // Stands outside the mark above, so it goes out with each call.
            CombatMeaningful.SendEnemyFirstKillEvent_Status(kind, name);
        }

        public static void SendEvent_PlayerDeath(string deathId, int zoneId, string playType, long? enemyId)
        {
            // The key is recorded by the test itself. An empty death id fails it, and nothing is
            // sent.
            if (MarkDeathEvent("PlayerDeath", deathId))
                Death("PlayerDeath", deathId, zoneId, playType, enemyId).AddFormation().Send();
        }

        public static void SendEvent_ReviveShow(
            string deathId,
            int zoneId,
            string playType,
            int revivalsLeft,
            int gemCost,
            bool isFree,
            long? enemyId
        )
        {
            // Marked under its own name, so an earlier PlayerDeath with the same id does not hold
            // it back. A negative number of revivals left goes out as 0.
            if (MarkDeathEvent("ReviveShow", deathId))
                Death("ReviveShow", deathId, zoneId, playType, enemyId)
                    .Add("ReviveRemainCnt", Math.Max(revivalsLeft, 0))
                    .Add("ReviveGemCost", gemCost)
                    .Add("ReviveLimitSec", RevivePopup.REVIVE_CHANCE_TIME_LIMIT)
                    .Add("isFreeRevive", isFree)
                    .Send();
        }

        /// <param name="seconds">How long the player has thought about it; none when nobody asked.</param>
        public static void SendEvent_ReviveEnd(string opId, string deathId, string result, string method, int costTypeCount, long? seconds)
        {
            // The first outcome for a fall stands; a later one with the same death id is dropped.
            if (MarkDeathEvent("ReviveEnd", deathId))
                Verbose("ReviveEnd")
                    .Add("OpId", opId)
                    .Add("DeathId", deathId)
                    .Add("ReviveResult", result)
                    .Add("ReviveMethod", method)
                    .Add("CostTypeCnt", costTypeCount)
                    .Add("ReviveTime", seconds)
                    .Send();
        }

        /// <summary>
        /// Common part of PlayerDeath and ReviveShow, returned unsent so that each can add its own.
        /// The play type is brought to two spellings: "manual" in any case becomes "Manual", and
        /// any other text becomes "AutoHunt". The cause follows from whether an enemy id is known.
        /// </summary>
        private static Event Death(string name, string deathId, int zoneId, string playType, long? enemyId) =>
            Verbose(name)
                .Add("DeathId", deathId)
                .Add("LocZoneId", zoneId)
                .Add("PlayType", playType.Equals(MANUAL, StringComparison.OrdinalIgnoreCase) ? MANUAL : AUTOMATIC)
                .Add("DeathCause", enemyId is null ? "Unknown" : "Enemy")
                .Add("EnemyId", enemyId);

        /// <returns>It is the first time for this fall.</returns>
        private static bool MarkDeathEvent(string name, string deathId)
        {
            // The event name is part of the key, so one fall can send each of its events once.
            var key = $"{name}:{deathId}";
            if (deathId.Length == 0 || !_sentDeathEvents.Add(key))
                return false;
            _deathEventOrder.Enqueue(key);
            // The 769th key pushes out the oldest, which brings both collections back to 768. An
            // event whose key has been pushed out would count as new again.
            if (_deathEventOrder.Count > MOST_REMEMBERED)
                _sentDeathEvents.Remove(_deathEventOrder.Dequeue());
            return true;
        }
    }

    public static class CombatMeaningful
    {
        /// <summary>
        /// The play type goes out as passed, without the two spellings that Death enforces.
        /// </summary>
        public static void SendDeathCnt(int deathCount, string cause, int level, int exp, string playType) =>
            Meaningful("death")
                .Add("death_cause", cause)
                .Add("playtype", playType)
                .Add("death_count", deathCount)
                .Add("player_level", level)
                .Add("level_exp", exp)
                .Send();

        internal static void SendEnemyFirstKillEvent_Status(int enemyID, string enemyName) =>
            Meaningful("enemy_first_kill")
                .Add("enemy_name", enemyName)
                .Add("enemyID", enemyID)
                .AddStatus(except: ["statueLV"])
                .Add("mutant_meat_upgrade_count", AbilityManager.GetLevelByCategory(EAbilityCategory.Mutant))
                .AddHoldings()
                .AddEggParams()
                .Send();
    }

    /// <summary>The dinosaur hunts by itself.</summary>
    public static class AutoHunt
    {
        /// <summary>
        /// Follows the start and end events, so a hunt that does not report them is taken for
        /// manual play in EnemyFirstKill.
        /// </summary>
        public static bool IsRunning { get; private set; }

        static AutoHunt() => Restart.Register(static () => IsRunning = false);

        public static void SendEvent_AutoHuntStart(string runId, int zoneId, float range, int idleSeconds)
        {
            IsRunning = true;
            Verbose("AutoHuntStart")
                .Add("HuntRunId", runId)
                .Add("LocZoneId", zoneId)
                .Add("HuntRange", range)
                .Add("IdleSec", idleSeconds)
                .Send();
        }

        public static void SendEvent_AutoHuntEnd(string runId, int zoneId, string reason, int killCount, int huntSeconds)
        {
            // Cleared whatever the run id, so the end of an older run reported after a new start
            // would also mark hunting as stopped.
            IsRunning = false;
            Verbose("AutoHuntEnd")
                .Add("HuntRunId", runId)
                .Add("LocZoneId", zoneId)
                .Add("HuntEndReason", reason)
                .Add("KillCnt", killCount)
                .Add("HuntTime", huntSeconds)
                .Send();
        }
    }
}
