/*
 * Turns the popup's data into the list of scenes to film and, for two or more rewards, the cards
 * shown afterwards. TryRefresh is the entry: it resets the marks of this showing, builds the
 * scenes, then the cards, then the bonus offer. That order matters, because the scenes decide who
 * is new and the cards take their marks from that. Three sets keep an ally from being marked
 * twice; _newCheckSet lasts between showings and grows in OnHide.
 */
namespace Tallgrove.Eggs;

/// <summary>What is filmed, and which cards follow.</summary>
public sealed partial class GachaEggPopup
{
    private const int MOST_CHEAT_CARDS = 9;

    private static readonly int[] MYTHIC_ALLY_IDS = [601, 602, 603];

    /// <summary>Who was new in this run; who is new in this film; who has the mark on a card.</summary>
    private readonly HashSet<int> _newCheckSet = [];
    /// <summary>
    /// Filled while scenes are built; CreateCards looks here to see which drawn allies deserve a
    /// mark.
    /// </summary>
    private readonly HashSet<int> _sessionNewCheckSet = [];
    /// <summary>
    /// Holds allies whose mark is already on a card, so a second copy of the same ally stays
    /// unmarked.
    /// </summary>
    private readonly HashSet<int> _resultViewNewCheckSet = [];

    private IReadOnlyList<IDirectInfo> _directInfos = [];
    private ResultViewInfo? _resultViewInfo;

    public override bool TryRefresh()
    {
        _sessionNewCheckSet.Clear();
        _resultViewNewCheckSet.Clear();
        if (Data.GroupResultInfo is { } result)
        {
            // A fresh list, so the cheat allies added below do not end up in the group result.
            // hasCards is worked out before they are added: one drawn reward gives no result view
            // even with the cheat on.
            var rewards = result.ResultInfos.SelectMany(static egg => egg.Rewards).ToList();
            var hasCards = Data.DirectType != EGachaDirectFlow.OnlyIndividualAllies && rewards.Count >= 2;
            if (Data.UseCheat)
                rewards.AddRange(
                    MYTHIC_ALLY_IDS.Select(static id => new RewardInfo(ERewardType.Ally, id, Dice.Range(1, MOST_CHEAT_CARDS + 1)))
                );
            // Must come before CreateCards, which reads the marks that the scenes put into
            // _sessionNewCheckSet.
            _directInfos = CreateScenes(result, rewards);
            _resultViewInfo = hasCards ? new ResultViewInfo(CreateCards(rewards), CreateBonusRewardInfo(result)) : null;
            return true;
        }
        if (Data.OnlyAllyData is not { } ally)
            return false;
        // On a first obtain the caller's word replaces the question to AllyManagementManager; only
        // the check against earlier showings remains. Either way the mark is noted for this
        // showing.
        var isNew = Data.OnlyAllyIsFirstObtain ? !_newCheckSet.Contains(ally.ID) && _sessionNewCheckSet.Add(ally.ID) : TakeNewMark(ally.ID);
        (_directInfos, _resultViewInfo) = ([new AppearAllyDirectInfo(ally, isNew, Data.OnlyAllyObtainedCount, NeedTransition: true)], null);
        return true;
    }

    /// <summary>The first friend steps out of the light of the eggs; leaves lead to all others.</summary>
    private List<IDirectInfo> CreateScenes(GachaEggGroupResultInfo result, List<RewardInfo> rewards)
    {
        // Mark changes the sets, so the sequence is run once and kept as a list; a second run
        // would find the marks already taken.
        var friends = CreateAppearInfos(rewards).Select(Mark).ToList();
        if (Data.DirectType != EGachaDirectFlow.Full)
            return [.. friends];
        // The egg scene gets the highest rarity among the friends. The appended Common keeps Max
        // from throwing when no ally was drawn.
        var best = Data.UseCheat
            ? EAllyRarityType.Legendary
            : friends.Select(static friend => friend.AllyDef.Rarity).Append(EAllyRarityType.Common).Max();
        if (friends.Count > 0)
            friends[0] = friends[0] with { NeedTransition = false };
        return [new EggHatchDirectInfo(result.MainDef, best, result.PackageSize, NeedTransition: true), .. friends];
    }

    /// <summary>
    /// Skips rewards that are not allies and allies without a definition. IsNew stays false here,
    /// so the same method can serve to prepare resources without using up a mark.
    /// </summary>
    private static IEnumerable<AppearAllyDirectInfo> CreateAppearInfos(IEnumerable<RewardInfo> rewards)
    {
        foreach (var reward in rewards)
            if (reward.Type == ERewardType.Ally && StaticsAlly.GetDef(reward.Param) is { } ally)
                yield return new AppearAllyDirectInfo(ally, IsNew: false, reward.Value, NeedTransition: true);
    }

    private AppearAllyDirectInfo Mark(AppearAllyDirectInfo friend) => friend with { IsNew = TakeNewMark(friend.AllyDef.ID) };

    /// <summary>Friends one by one; of everything else one card with the sum.</summary>
    private List<ResultCardInfo> CreateCards(List<RewardInfo> rewards) =>
        [
            .. rewards
                .Where(static reward => reward.Type == ERewardType.Ally)
                .Select(reward => new ResultCardInfo(
                    reward,
                    _sessionNewCheckSet.Contains(reward.Param) && _resultViewNewCheckSet.Add(reward.Param)
                )),
            .. rewards
                .Where(static reward => reward.Type != ERewardType.Ally)
                .GroupBy(static reward => (reward.Type, reward.Param))
                .Select(static same => new ResultCardInfo(new RewardInfo(same.Key.Type, same.Key.Param, SumOf(same)), IsNew: false)),
        ];

    /// <summary>
    /// Starts from 0, so amounts of 50 and 30 for the same type and parameter become one card of
    /// 80.
    /// </summary>
    private static int SumOf(IEnumerable<RewardInfo> rewards) =>
        rewards.Aggregate(0, static (sum, reward) => MathUtil.Sum(sum, reward.Value));

    private ResultCardInfo CreateBonusCard(RewardInfo reward) =>
        new(reward, reward.Type == ERewardType.Ally && IsStillNew(reward.Param) && _resultViewNewCheckSet.Add(reward.Param));

    /// <summary>Once in a run, at the first entrance.</summary>
    private bool TakeNewMark(int allyID) => IsStillNew(allyID) && _sessionNewCheckSet.Add(allyID);

    /// <summary>
    /// Only asks and claims nothing; the callers add the ally to the set that fits their purpose.
    /// </summary>
    private bool IsStillNew(int allyID) => !_newCheckSet.Contains(allyID) && AllyManagementManager.IsNewAlly(allyID);
}
