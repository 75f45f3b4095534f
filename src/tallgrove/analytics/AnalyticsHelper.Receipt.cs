/*
 * Collects what one action grants and sends it later as numbered rows that share an operation id
 * and a claim id. AddReward stores a row with a snapshot and copies it to certain receipts around
 * it; level-ups, new allies and child receipts are stored as actions. SendEvent_RewardClaim then
 * runs those actions first and the rows after them, a single time, so everything must be added
 * before it. How a row becomes an event is up to the callback given to the constructor; ForSource
 * supplies the one that ends in Reward.
 */
using Snapshot = Tallgrove.Analytics.AnalyticsHelper.CommonVerbose.Snapshot;

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>
    /// Everything that one action of the player granted, told at its end, each thing with where the player stood when he got it.
    /// </summary>
    public sealed class RewardReceipt
    {
        /// <summary>
        /// Then is taken when the reward is added and is put back around the sending.
        /// </summary>
        private readonly record struct Row(ERewardType Type, int Id, long Amount, Snapshot Then);

        private readonly List<Row> _rows = [];
        private readonly List<Action> _collectedEvents = [];
        private readonly Action<RewardReceipt, int, int, ERewardType, int, long>? _sendReceipt;
        private readonly RewardReceipt? _parent;
        private readonly bool _isGeneric;
        private readonly bool _isEggHatch;
        /// <summary>
        /// Lets an action that granted nothing itself point to the claim of a child that did.
        /// </summary>
        private string? _childBenefitClaimId;
        private bool _sent;

        public string OpId { get; }
        public string ClaimId { get; }
        public string? HatchId { get; set; }

        /// <summary>None as long as nothing was granted.</summary>
        public string? BenefitClaimId => _rows.Count > 0 ? ClaimId : _childBenefitClaimId;

        /// <summary>How many kinds of currency the action cost, when that is known.</summary>
        public int? CostTypeCount { get; set; }

        /// <param name="sendReceipt">Sends one row: receipt, place from 1, number of rows, type, id, amount. None: no rows are
        /// kept.</param>
        public RewardReceipt(
            Action<RewardReceipt, int, int, ERewardType, int, long>? sendReceipt,
            string? operationId,
            string? claimId,
            RewardReceipt? parent,
            bool isGeneric,
            bool isEggHatch
        )
        {
            // A nested receipt joins the operation of its parent unless it is given an id, but
            // gets a claim id of its own.
            OpId = operationId ?? parent?.OpId ?? Ids.New();
            ClaimId = claimId ?? Ids.New();
            (_sendReceipt, _parent, _isGeneric, _isEggHatch) = (sendReceipt, parent, isGeneric, isEggHatch);
        }

        public static RewardReceipt ForSource(string source, string? detail, string? operationId, string? rewardKey)
        {
            // The reward key falls back to the detail and then to the source: source "Shop" with
            // neither gives the key "Shop" and the detail UNKNOWN.
            return new RewardReceipt(Send, operationId, claimId: null, parent: null, isGeneric: true, isEggHatch: false);

            void Send(RewardReceipt receipt, int index, int count, ERewardType type, int id, long amount) =>
                Reward.SendEvent_RewardClaim(
                    receipt.OpId,
                    source,
                    detail ?? UNKNOWN,
                    rewardKey ?? detail ?? source,
                    receipt.ClaimId,
                    index,
                    count,
                    type,
                    id,
                    amount
                );
        }

        /// <summary>
        /// Without a callback no rows are kept, so no claim id is given out that would never appear
        /// in an event.
        /// </summary>
        public GetSource ToGetSource(EEarnLocationType location, string? detail) =>
            new(location, detail, OpId, _sendReceipt is null ? null : ClaimId);

        /// <summary>Also told by the actions around this one, up to the first that only tells its own.</summary>
        public void AddReward(ERewardType type, int id, long amount)
        {
            // Amounts of 0 or less leave no row and so do not count in the number of rows.
            if (amount <= 0 || _sendReceipt is null)
                return;
            var row = new Row(type, id, amount, new Snapshot());
            _rows.Add(row);
            // Walks outwards and stops at the first receipt that is generic or has no callback. An
            // egg hatch is passed over without ending the walk: from a reward inside a hatch
            // inside a pass claim, the row reaches the pass claim but not the hatch.
            for (var at = _parent; at is { _isGeneric: false, _sendReceipt: not null }; at = at._parent)
                if (!at._isEggHatch)
                    at._rows.Add(row);
        }

        /// <summary>
        /// Runs without a snapshot, so the event is sent with the state at the end of the action.
        /// </summary>
        public void AddEvent_PlayerLvUp(PlayerLevelChangeResult change, string source) =>
            _collectedEvents.Add(() => Growth.SendEvent_PlayerLvUp(change, source, OpId));

        public void AddEvent_AllyGet(int allyId, EAllyRarityType rarity, int level, string source, string detail)
        {
            // Both are fixed now, because HatchId can be set anew and the player can move on
            // before the receipt is sent.
            var (then, hatchId) = (new Snapshot(), HatchId);
            _collectedEvents.Add(() =>
                CommonVerbose.RunWithSnapshot(then, () => Ally.SendEvent_AllyGet(OpId, allyId, rarity, level, source, detail, hatchId))
            );
        }

        public void AddChild(RewardReceipt? child)
        {
            // A receipt that was its own child would lead sending back into itself.
            if (child is null || child == this)
                return;
            _collectedEvents.Add(child.SendEvent_RewardClaim);
            // Read now and not at sending, so the child must already hold its rewards. A child
            // without any keeps the earlier id, and of several with rewards the last one counts.
            _childBenefitClaimId = child.BenefitClaimId ?? _childBenefitClaimId;
        }

        public void SendEvent_RewardClaim()
        {
            if (_sent)
                return;
            // Set first, so a child that is also sent on its own, or that is added twice, is still
            // told once.
            _sent = true;
            foreach (var send in _collectedEvents)
                Guard.TellAll(send);
            for (var i = 0; i < _rows.Count; i++)
            {
                var (index, row) = (i + 1, _rows[i]);
                // The callback cannot be null here: AddReward stores rows only in receipts that
                // have one, both for itself and on the walk outwards. A receipt without a callback
                // has no rows and sends just its collected events.
                CommonVerbose.RunWithSnapshot(row.Then, () => _sendReceipt!(this, index, _rows.Count, row.Type, row.Id, row.Amount));
            }
        }
    }

    public static class Reward
    {
        /// <summary>
        /// Sends a single row. The caller must give all rows of a claim the same ids and count,
        /// with rowIndex running from 1 to rowCount, so that a missing row can be noticed.
        /// </summary>
        public static void SendEvent_RewardClaim(
            string opId,
            string source,
            string detail,
            string rewardKey,
            string claimId,
            int rowIndex,
            int rowCount,
            ERewardType type,
            int id,
            long amount
        ) =>
            Verbose("RewardClaim")
                .Add("OpId", opId)
                .Add("Src", source)
                .Add("SrcDetail", detail)
                .Add("RewardKey", rewardKey)
                .Add("ClaimId", claimId)
                .AddRow(rowIndex, rowCount, type, id, amount)
                .Send();
    }

    /// <summary>One of the things that were granted together.</summary>
    private static Event AddRow(this Event report, int index, int count, ERewardType type, int id, long amount) =>
        report.Add("RwIdx", index).Add("RwCnt", count).Add("RwType", (int)type).Add("RwId", id).Add("RwAmt", amount);
}
