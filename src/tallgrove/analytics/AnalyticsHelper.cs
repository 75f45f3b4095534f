namespace Tallgrove.Analytics;

/// <summary>What the game tells about how it is played. Nobody receives it yet.</summary>
public static partial class AnalyticsHelper
{
    public static class Ids
    {
        public static string New() => Guid.NewGuid().ToString("N");
    }

    public static class CommonMeaningful
    {
        /// <summary>None takes the property away.</summary>
        public static void SetCustomUserPropertyFunction(string key, Func<string>? value) => AnalyticsManager.Instance.SetUserPropertyFunc(key, value);
    }

    /// <summary>Each single change of a balance.</summary>
    public static class Resource
    {
        public static void SendEvent_CurGet(CurrencyChange change, GetSource source) { }
        public static void SendEvent_CurUse(CurrencyChange change, UseSource source) { }
        public static void SendEvent_CurUse_Building(ECurrencyType type, int previousBalance, int paidAmount) { }
    }

    /// <param name="ElapsedSeconds">Since the last level; -1 when nobody knows.</param>
    public sealed record PlayerLevelChangeResult(int PreviousLevel, int LevelCount, int Experience, long ElapsedSeconds);

    public static class Growth
    {
        public static PlayerLevelChangeResult OnPlayerLevelUp(int previousLevel, int currentLevel, int experience, bool sendNow) =>
            new(previousLevel, currentLevel - previousLevel, experience, -1);

        public static void SendEvent_PlayerLvUp(PlayerLevelChangeResult change, string source, string opId) { }
        public static void SendEvent_AbUpgrade(string opId, int abId, int abCat, int abPrevLv, int abLv, int upgCnt, int costTypeCnt) { }
        public static void SendEvent_PlayerTierUp(string opId, int playerPrevTierLv, int costTypeCnt) { }
        public static void SendEvent_TalentUpgrade(string opId, int talentId, int talentGrd, int talentOrder, bool isTalentOpen, int talentOpenCnt, int costTypeCnt) { }
    }

    public static partial class Ad
    {
        /// <summary>Such a video could be had here.</summary>
        public static void ReachedDisplayPlacement(ERewardedPlacement placement) =>
            AnalyticsManager.Instance.AdEvent.ReachedDisplayPlacement(EAdType.RewardedVideo, placement.ToString());

        public static void SendEvent_AdOfferShown(string placement, bool isInteractable) { }

        /// <summary>How a video ended. Whoever asked for it records what it bought.</summary>
        public sealed class Result(string? operationId)
        {
            public string OperationId { get; } = operationId ?? Ids.New();
            public bool Success { get; init; }

            /// <summary>"Rv" or "Ticket"; none when it cost nothing.</summary>
            public string? Method { get; init; }
            public int CostTypeCount { get; init; }
            public string BenefitType { get; private set; } = "Other";
            public string? ClaimId { get; private set; }
            public long? Seconds { get; private set; }

            public void RecordBenefit(string type, string? claimId, long? seconds = null) => (BenefitType, ClaimId, Seconds) = (type, claimId, seconds);

            public void RecordRewards(RewardReceipt? receipt)
            {
                if (receipt?.BenefitClaimId is { } claimId)
                    RecordBenefit("Reward", claimId);
            }
        }
    }

    public static class Combat
    {
        public static void SendEvent_PlayerDeath(string deathId, int zoneId, string playType, long? enemyId) { }
        public static void SendEvent_ReviveShow(string deathId, int zoneId, string playType, int revivalsLeft, int gemCost, bool isFree, long? enemyId) { }

        /// <param name="seconds">How long the player has thought about it; none when nobody asked.</param>
        public static void SendEvent_ReviveEnd(string opId, string deathId, string result, string method, int costTypeCount, long? seconds) { }
    }

    public static class CombatMeaningful
    {
        public static void SendDeathCnt(int deathCount, string cause, int level, int exp, string playType) { }
    }

    public static class AutoHunt
    {
        public static void SendEvent_AutoHuntStart(string runId, int zoneId, float range, int idleSeconds) { }
        public static void SendEvent_AutoHuntEnd(string runId, int zoneId, string reason, int killCount, int huntSeconds) { }
    }

    public static class Enemy
    {
        public static void SendEvent_EnemyFirstKill(int kind, string typeName, string name) { }
    }

    public static partial class Ally
    {
        public static void SendEvent_EggHatch(string opId, string? hatchId, int eggId, string eggSource, int hatchCount, string hatchMethod,
            string claimId, int rowIndex, int rowCount, ERewardType rewardType, int rewardId, long rewardAmount, int costTypeCount) { }
    }

    public static partial class AllyMeaningful
    {
        public static void SendEggRewardEvent(string allyName, int allyCount, int allyRarity, int eggId, string gachaMethod, int costGem, int openCount) { }
    }
}

public static class SendFunnelHelper
{
    public static void SendFunnelByLevelProgress(int level, float percent) { }
    public static void SendTutorialByCompleteOnboarding(int stepID) { }
    public static void SendTutorialByCompleteQuest(int questID) { }
}
