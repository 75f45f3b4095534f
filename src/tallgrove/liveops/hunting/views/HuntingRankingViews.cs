/*
 * Shows the places of a hunt with their prizes, the player's own place and the time left.
 * HuntingPrizesView holds what the list rows and the player's row have in common: prizes, medals
 * and the text for a range of places. HuntingRankingView owns the list and feeds both; Init has to
 * run before Show, which returns early without a list. On scrolling it keeps the player's row
 * inside the window and hides the list row of the same tier, so _elementAtMyTier has to follow the
 * recycled views.
 */
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>What a place brings: two presents, and a third for the best.</summary>
public abstract class HuntingPrizesView : UIBase
{
    [Set]
    private protected RectTransform _rectTf = null!;

    [Set]
    private RewardView _extraRewardView = null!;

    [Set]
    private RewardView _rewardView = null!;

    [Set]
    private RewardView _subrewardView = null!;

    public float Height => _rectTf.Height;

    protected void ShowPrizes(IRankingViewData tier)
    {
        Show(_extraRewardView, tier.ExtraRewardInfo);
        Show(_rewardView, tier.RewardInfo);
        Show(_subrewardView, tier.SubRewardInfo);
    }

    internal static void Show(RewardView view, RewardInfo reward)
    {
        // Hiding matters because rows are used again: a tier without a third prize would otherwise
        // keep that of the tier shown before.
        if (reward.IsValid)
            view.Set(reward);
        else
            view.Hide();
    }

    /// <returns>Whether there is a medal for it.</returns>
    internal static bool ShowMedal(IReadOnlyList<Image> medals, int place)
    {
        // Places count from 0 here. With three medals, place 1 lights the second alone, while -1
        // or 3 switches them all off and returns false.
        for (var i = 0; i < medals.Count; i++)
            medals[i].Object.SetActive(i == place);
        return place >= 0 && place < medals.Count;
    }

    protected static string GetPlaces(IRankingViewData tier) =>
        $"{LocaleKey.EVENT_GOATHUNT_RANKING_PLACES.Locale()} {tier.TopRank}-{tier.BottomRank}";
}

/// <summary>A row of the list of places.</summary>
public sealed partial class HuntingRankingTierView : HuntingPrizesView, IRecyclingScrollElementView<IRankingViewData>
{
    private IRankingViewData? _data;

    /// <summary>The player's own row lies on top of the others.</summary>
    public void Init() => Object.SetAsFirstSibling();

    public void Set(float yPos, IRankingViewData data)
    {
        _data = data;
        _rectTf.AnchoredPosition = new Vector2(0, yPos);
        Refresh();
    }

    public void Refresh()
    {
        if (_data is not { } tier)
            return;
        // Medal and text exclude each other: the range is readable just where no medal stands for
        // it.
        TMP_Tier.Object.SetActive(!ShowMedal(LIST_IMG_TierIcn, tier.IdxInGroup));
        TMP_Tier.Text = GetPlaces(tier);
        ShowPrizes(tier);
    }
}

/// <summary>The player's own place: always to be seen, however far the list is moved.</summary>
public sealed partial class HuntingMyTierView : HuntingPrizesView
{
    /// <summary>
    /// Where the row belongs in the list; SetYPosLimit moves the row but leaves this, so it can
    /// return there.
    /// </summary>
    private float _anchoredYPos;

    public void OnShow(ECurrencyType currency, int rank, int need, IRankingViewData tier, float yPos)
    {
        // Ranks count from 1. Anything lower leaves position, texts and prizes as they were.
        if (rank < 1)
            return;
        _anchoredYPos = yPos;
        _rectTf.AnchoredPosition = new Vector2(0, yPos);
        // Ranks start at 1 and medals at 0. The player's exact rank picks the medal here, not the
        // tier as in the list rows.
        IMG_TitleBg.Object.SetActive(!ShowMedal(LIST_IMG_TierIcn, rank - 1));
        TMP_Rank.Text = $"{LocaleKey.EVENT_GOATHUNT_RANKING_PLAYER_POSITION.Locale()} {rank}";
        // A tier of a single place reads 5 instead of 5-5.
        TMP_Tier.Text =
            tier.TopRank == tier.BottomRank ? $"{LocaleKey.EVENT_GOATHUNT_RANKING_PLACES.Locale()} {tier.BottomRank}" : GetPlaces(tier);
        IMG_CurrencyIcn.Sprite = CurrencyHelper.LoadThumbnail(currency);
        // The first has no amount left to collect, so the icon goes along with the number.
        IMG_CurrencyIcn.Object.SetActive(rank > 1);
        TMP_Goal.Text =
            rank == 1
                ? LocaleKey.EVENT_GOATHUNT_RANKING_PLAYER_COLLECT_1ST_DESC.Locale()
                : LocaleKey.EVENT_GOATHUNT_RANKING_PLAYER_COLLECT_DESC.Locale($"<color=#FF6C00><size=26>{need}</size></color>");
        ShowPrizes(tier);
    }

    public void SetYPosLimit(float least, float most) =>
        _rectTf.AnchoredPosition = new Vector2(0, most < _anchoredYPos ? most : Math.Max(least, _anchoredYPos));
}

/// <summary>All places, best first, and the time that is left.</summary>
public sealed partial class HuntingRankingView : UIBase
{
    private const float FOCUS_SECONDS = 1;

    [Set]
    private HuntingRankingTierView _elementView = null!;

    [Set]
    private ScrollView _scrollRect = null!;

    [Set]
    private HuntingMyTierView _myRankView = null!;

    private RecyclingScrollView<HuntingRankingTierView, IRankingViewData>? _recyclingScrollView;
    /// <summary>
    /// The list row now hidden behind the player's own; null while his tier has no visible row.
    /// </summary>
    private HuntingRankingTierView? _elementAtMyTier;
    private Action? _onClickTab;
    private DateTime _endDateTimeUtc;
    /// <summary>
    /// No real remaining time equals this, so the first OnUpdate writes the text even when the hunt
    /// is over.
    /// </summary>
    private TimeSpan _currRemainTime = TimeSpan.MinValue;
    private bool _enableAutoScroll = true;
    private int _myTierIdxInGroup;

    public void Init(DateTime endDateTimeUtc, IReadOnlyList<IRankingViewData> tiers, Action onClickTab)
    {
        (_endDateTimeUtc, _onClickTab) = (endDateTimeUtc, onClickTab);
        _recyclingScrollView = new(_scrollRect, _elementView);
        _recyclingScrollView.Init(tiers, null, _ => OnScrollValueChanged());
        _myRankView.Object.SetAsLastSibling();
    }

    public void Release() => _recyclingScrollView?.Release();

    public void Show(ECurrencyType currency, int myRank, int need, IRankingViewData myTier)
    {
        if (_recyclingScrollView is not { } list)
            return;
        Object.SetActive(true);
        _myTierIdxInGroup = myTier.IdxInGroup;
        _myRankView.OnShow(currency, myRank, need, myTier, list.GetYPos(myTier.IdxInGroup));
        _myRankView.Object.SetAsLastSibling();
        list.RefreshAll();
        // Needed without any scrolling too: the player may have changed tier since the last time,
        // and another row has to be hidden.
        OnScrollValueChanged();
        // Moves to the player's place once, then not again until Hide is told to reset it.
        if (!_enableAutoScroll)
            return;
        _enableAutoScroll = false;
        list.SetFocusAtFirst();
        list.SetFocusGradually(myTier.IdxInGroup, FOCUS_SECONDS);
    }

    /// <param name="resetAutoScroll">The next time the list moves to the player's place again.</param>
    public void Hide(bool resetAutoScroll)
    {
        // With |= a false leaves a move that is still due in place.
        _enableAutoScroll |= resetAutoScroll;
        Object.SetActive(false);
    }

    /// <summary>His place is not shown twice.</summary>
    private void OnScrollValueChanged()
    {
        if (_recyclingScrollView is not { } list)
            return;
        // One row height is added at the bottom so that the whole row fits above the edge, not
        // just its top.
        _myRankView.SetYPosLimit(list.MinVisibleYPos + _myRankView.Height, list.MaxVisibleYPos);
        var row = list.GetVisibleElement(_myTierIdxInGroup);
        if (row == _elementAtMyTier)
            return;
        // The old view comes back before the new one goes: it may by now show another tier, which
        // would be missing from the list.
        _elementAtMyTier.Alive()?.Object.SetActive(true);
        row.Alive()?.Object.SetActive(false);
        _elementAtMyTier = row;
    }

    protected override void OnUpdate()
    {
        // Whole seconds, never below 0: 59.9 becomes 59. The text is thus written when the second
        // changes, not in each frame.
        var remain = TimeSpan.FromSeconds(Math.Floor(Math.Max((_endDateTimeUtc - DateTimeHelper.UtcNow).TotalSeconds, 0)));
        if (remain == _currRemainTime)
            return;
        _currRemainTime = remain;
        TMP_Time.Text = remain.GetFormattedTime();
    }

    public override void OnButtonEvent(Button button) => _onClickTab?.Invoke();
}
