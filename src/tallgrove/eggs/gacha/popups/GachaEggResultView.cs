/*
 * Shows the rewards of a pull with the bonus offer, and passes clicks on to the callbacks given to
 * Init. SetView picks one of two lists by the number of rewards, and from then on that list alone
 * is updated, skipped and asked whether it has finished. Both lists call back into PlayCardSFX,
 * which keeps the pace of the card sounds.
 */
namespace Tallgrove.Eggs;

/// <summary>All cards of a pull, and one more to win.</summary>
public sealed partial class GachaEggResultView : UIBase
{
    private const float CARD_SFX_INTERVAL = 0.21f;
    private const float CARD_SFX_BORN_VOLUMT = 0.53f;

    private static readonly string[] s_cardSounds =
    [
        SoundData.CardGather1,
        SoundData.CardSpread1,
        SoundData.CardSpread2,
        SoundData.CardGather2,
    ];
    private static readonly int ANIM_SKIP = Animator.Hash("skip");

    [Set]
    private Animator _anim = null!;

    [Set]
    private GachaEggResultSimpleListView _simpleListView = null!;

    [Set]
    private GachaEggResultRecyclingListView _recyclingListView = null!;

    [Set]
    private GachaEggResultBonusRewardView _bonusRewardView = null!;

    private GachaEggResultListView _shownList = null!;
    private Action? _onClickScreen;
    private int _cardSFXIndex;
    private double _nextCardSFXAt;

    /// <summary>All cards are there.</summary>
    public bool IsFinishedDirect => !_shownList.IsDirecting;

    public void Init(
        Action onClickScreen,
        Action onClickBonusAds,
        Action onClickBonusCost,
        Action onClickUnlockExtraBonus,
        Action<int> onClickAllyDetailCard
    )
    {
        _onClickScreen = onClickScreen;
        // OnUpdate and IsFinishedDirect read this field without a null check, so it needs a list
        // even before the first SetView. A list without cards counts as finished.
        _shownList = _simpleListView;
        _simpleListView.Init(PlayCardSFX, onClickAllyDetailCard, OnClickScreen);
        _recyclingListView.Init(PlayCardSFX, onClickAllyDetailCard, OnClickScreen);
        _bonusRewardView.Init(onClickBonusAds, onClickBonusCost, onClickUnlockExtraBonus, onClickAllyDetailCard);
    }

    public void SetView(ResultViewInfo info)
    {
        // Six rewards still go to the simple list; seven go to the recycling one.
        _shownList = info.Rewards.Count > GachaEggResultSimpleListView.MOST_CARDS ? _recyclingListView : _simpleListView;
        _simpleListView.Object.SetActive(_shownList == _simpleListView);
        _recyclingListView.Object.SetActive(_shownList == _recyclingListView);
        _shownList.SetView(info.Rewards);
        SetBonusRewardInfo(info.BonusRewardInfo);
    }

    public void SetBonusRewardInfo(ResultBonusRewardInfo info) => _bonusRewardView.SetView(info);

    public void SkipDirect()
    {
        _anim.SetTrigger(ANIM_SKIP);
        _shownList.SkipDirect();
    }

    public void OnClickScreen() => _onClickScreen?.Invoke();

    protected override void OnUpdate()
    {
        _shownList.UpdateContents();
        _bonusRewardView.UpdateContents();
    }

    private void PlayCardSFX()
    {
        // Cards can come faster than sounds may follow. Calls within 0.21 s of the last sound are
        // dropped, not queued: with a card each 0.05 s, about every fifth one is heard.
        if (Time.UnscaledNow < _nextCardSFXAt)
            return;
        AudioHelper.PlaySFX(s_cardSounds[_cardSFXIndex]);
        AudioHelper.PlaySFX(SoundData.TUT_Born, CARD_SFX_BORN_VOLUMT);
        _nextCardSFXAt = Time.UnscaledNow + CARD_SFX_INTERVAL;
        // Runs 0, 1, 2, 3, 0. SetView does not reset it, so the next pull goes on where this one
        // stopped.
        _cardSFXIndex = (_cardSFXIndex + 1) % s_cardSounds.Length;
    }
}
