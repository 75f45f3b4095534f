/*
 * Works out which pass rewards a joint payment belongs to and sends one PassClaim event per
 * resulting row. A caller makes one PassClaimBatch per press, calls BeginGroup for the sources
 * that are paid together, and grants the rewards through the receipt it gets back. Sending that
 * receipt fills the batch's list; only then may SendEvent_PassClaim of the batch be called, since
 * it works a single time and needs the final number of rows. The batch hands its rows to Pass,
 * which builds the event.
 */
namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>
    /// The amount is the part that was credited to the source, which can be less than
    /// Source.Amount.
    /// </summary>
    public static class Pass
    {
        /// <param name="passRunId">Which run of an event, or "Permanent".</param>
        /// <param name="claimId">All presents that were taken with one press have the same.</param>
        internal static void SendEvent_PassClaim(
            string opId,
            string passType,
            string passRunId,
            PassClaimBatch.Source source,
            string claimId,
            int rowIndex,
            int rowCount,
            ERewardType type,
            int id,
            long amount
        ) =>
            Verbose("PassClaim")
                .Add("OpId", opId)
                .Add("PassType", passType)
                .Add("PassRunId", passRunId)
                .Add("PassStepNo", source.Step)
                .Add("PassRewardId", source.RewardId)
                .Add("PassRewardLv", source.RewardLevel)
                .Add("PassTrack", source.Track)
                .Add("ClaimId", claimId)
                .AddRow(rowIndex, rowCount, type, id, amount)
                .Send();
    }

    /// <summary>Presents of a pass are paid together and told one by one: this knows which row has brought how much.</summary>
    public sealed class PassClaimBatch(string opId, string passType, string runId)
    {
        /// <param name="Track">"Free" or "Paid".</param>
        public sealed record Source(int RewardId, int Step, int RewardLevel, string Track, ERewardType Type, int RewardParam, long Amount);

        /// <summary>
        /// Keeps the part that was credited and the snapshot to send it with, because sending
        /// happens later than crediting.
        /// </summary>
        private readonly record struct Receipt(Source Source, long Amount, CommonVerbose.Snapshot Then);

        /// <summary>
        /// Shared by all groups of the batch, so row numbers run on from one group to the next.
        /// </summary>
        private readonly List<Receipt> _receipts = [];
        private bool _sent;

        public string ClaimId { get; } = Ids.New();

        /// <summary>What is paid with this receipt belongs to those rows.</summary>
        public RewardReceipt BeginGroup(IReadOnlyList<Source> sources)
        {
            // What each source is still owed; negative amounts count as 0. The callback below
            // keeps this array between calls. With two matching sources of 10 and 5, a payment of
            // 12 gives 10 to the first and 2 to the second, and a following payment of 3 fills up
            // the second.
            var left = sources.Select(static source => Math.Max(source.Amount, 0)).ToArray();
            return new RewardReceipt(
                (_, _, _, type, id, amount) =>
                {
                    // Taken once per payment, so all parts of a split payment carry the same
                    // snapshot.
                    var then = new CommonVerbose.Snapshot();
                    // Sources are served in list order, and type and id must both match. What
                    // remains of the amount after the last source is not recorded.
                    for (var i = 0; i < left.Length && amount > 0; i++)
                        if (sources[i].Type == type && sources[i].RewardParam == id && Math.Min(amount, left[i]) is > 0 and var part)
                        {
                            _receipts.Add(new Receipt(sources[i], part, then));
                            (amount, left[i]) = (amount - part, left[i] - part);
                        }
                },
                opId,
                ClaimId,
                parent: null,
                isGeneric: false,
                isEggHatch: false
            );
        }

        public void SendEvent_PassClaim()
        {
            if (_sent)
                return;
            // Set before the loop, so a second call sends nothing, even if the first was broken
            // off.
            _sent = true;
            for (var i = 0; i < _receipts.Count; i++)
            {
                // Rows are numbered from 1, and the count covers all groups. That is why the
                // groups' receipts have to be sent first.
                var (index, (source, amount, then)) = (i + 1, _receipts[i]);
                CommonVerbose.RunWithSnapshot(then, Send);

                void Send() =>
                    Pass.SendEvent_PassClaim(
                        opId,
                        passType,
                        runId,
                        source,
                        ClaimId,
                        index,
                        _receipts.Count,
                        source.Type,
                        source.RewardParam,
                        amount
                    );
            }
        }
    }
}
