/*
 * Builds the board when the view is set up and keeps the gauge of what has been bought. LayOut
 * stacks the normal cards from the bottom up, picks the first of each level, and hangs the level
 * emblems and the special cards on those. The order counts: emblems need the placed cards and the
 * content height, and a special card needs its normal neighbour. The lists filled here are what
 * refreshing, buying and scrolling work on.
 */
using System.Numerics;

namespace Tallgrove.Progress;

/// <summary>Where everything stands on the board. Heights are counted from its lower end.</summary>
public sealed partial class TalentPopupView
{
    private const float FIRST_CARD_Y = 250;
    private const float GAP = 100;
    private const float END_CARD_FIXED_Y_FACTOR = 500;
    private const int LEVEL_EMBLEM_GENERATE_TALENT_ORDER = 1;
    private const int SPECIAL_CARD_GENERATE_TALENT_ORDER = 1;

    [Set]
    private LevelEmblemView _levelEmblem = null!;

    [Set]
    private TalentBoughtGauge _boughtGauge = null!;

    [Set]
    private TalentDotLine _topDotLine = null!;

    private readonly List<TalentCardView> _cardsByID = [];
    private readonly List<LevelEmblemView> _levelEmblems = [];

    private void LayOut(IReadOnlyDictionary<ETalentGrade, SortedDictionary<int, List<TalentInst>>> instSet)
    {
        // ChangeBoughtGauge adds to the height it finds, so the gauge has to start from 0. That 0
        // also tells it that the next card is the first.
        _boughtGauge.ChangeHeight(0, immediately: true);
        CreateNormalCards(instSet.GetValueOrDefault(ETalentGrade.Normal) ?? []);
        // Picked while the list holds nothing but normal cards, so a special card of order 1
        // cannot become a beginning.
        var beginnings = _cardsByID.Where(static card => card.Inst.Order == LEVEL_EMBLEM_GENERATE_TALENT_ORDER).ToList();
        CreateLevelEmblems(beginnings);
        CreateSpecialCards(instSet.GetValueOrDefault(ETalentGrade.Special) ?? [], beginnings);
        // Sorted last, because the emblems climb along the order in which the cards were placed.
        _cardsByID.Sort(static (a, b) => a.Inst.ID.CompareTo(b.Inst.ID));
    }

    private void CreateNormalCards(SortedDictionary<int, List<TalentInst>> steps)
    {
        // With cards 200 high the first stands at 250 and ends at 450, and the second stands at
        // 450 + 100 = 550. After these two y is 850, so the content becomes 1350 high.
        var (y, below, previous) = (FIRST_CARD_Y, 0f, (TalentCardView?)null);
        foreach (var inst in steps.Values.SelectMany(static step => step))
        {
            previous = CreateCard(inst, RTF_NormalCards, y, below, previous);
            // For cards 200 high with a GaugeHeight of 250 and then 100, the gauge goes to 250 +
            // 100 = 350 and then to 350 + 100 + 200 = 650, the middle of a card at 550.
            if (inst.IsOpen)
                ChangeBoughtGauge(previous, immediately: true);
            below = y + previous.Height;
            y = below + GAP;
        }
        RTF_Content.Height = y + END_CARD_FIXED_Y_FACTOR;
    }

    /// <summary>Each beside the first card of its level.</summary>
    private void CreateSpecialCards(SortedDictionary<int, List<TalentInst>> steps, List<TalentCardView> beginnings)
    {
        var (below, previous) = (0f, (TalentCardView?)null);
        foreach (var inst in steps.Values.SelectMany(static step => step))
        {
            if (!beginnings.Find(card => card.Inst.NeedLevel == inst.NeedLevel).Exists(out var neighbour))
            {
                Log.Warning(
                    $"[TalentPopupView] 특별 카드를 배치할 일반 {SPECIAL_CARD_GENERATE_TALENT_ORDER}번 카드가 같은 레벨에 없어 표시하지 않습니다. id : {inst.ID}, level : {inst.NeedLevel}"
                );
                // below and previous stay as they are, so the next card placed is linked to the
                // last one that stands.
                continue;
            }
            previous = CreateCard(inst, RTF_SpecialCards, neighbour.Place.Y, below, previous);
            below = neighbour.Place.Y + previous.Height;
        }
    }

    private TalentCardView CreateCard(TalentInst inst, RectTransform parent, float y, float below, TalentCardView? previous)
    {
        var card = Templates.Copy(_cards.Find(data => data.Grade == inst.GradeType)!.Card, parent.Object);
        card.Init(new Vector2(0, y), y - below, inst, OnClickCard);
        // OnPurchaseSuccess follows this chain to the next focus. Normal and special cards form
        // separate chains, as each pass starts without a previous card.
        previous.Alive()?.SetNextCard(card);
        _cardsByID.Add(card);
        return card;
    }

    private void CreateLevelEmblems(List<TalentCardView> beginnings)
    {
        var top = 0f;
        foreach (var card in beginnings)
        {
            // The emblem sits at the middle of its card, and its line starts at the upper edge of
            // the beginning before. Cards 200 high at 250 and 1150 give emblems at 350 and 1250,
            // with lines of 350 and 1250 - 450 = 800.
            var y = card.Place.Y + card.Height / 2;
            var emblem = Templates.Copy(_levelEmblem, RTF_LevelEmblems.Object);
            emblem.Init(card.Inst.NeedLevel, y - top, y);
            _levelEmblems.Add(emblem);
            top = card.Place.Y + card.Height;
        }
        _topDotLine.SetHeight(RTF_Content.Height - top);
    }

    /// <summary>Up to the middle of the first card, then from middle to middle.</summary>
    private void ChangeBoughtGauge(TalentCardView card, bool immediately) =>
        _boughtGauge.ChangeHeight(
            _boughtGauge.Height + card.GaugeHeight + card.Height * (_boughtGauge.Height == 0 ? 0.5f : 1),
            immediately
        );
}
