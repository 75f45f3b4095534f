/*
 * Shows a titled popup that splits the parts of a stat into one list per value unit.
 * PlayerStatsManager puts the title and the parts into Data before Show; TryRefresh drops the
 * invalid ones, groups the rest and hands them to the view. The view fills a PlayerStatsDetailList
 * for each group, which in turn fills a PlayerStatDetailElement for each part.
 */
namespace Tallgrove.Combat;

/// <summary>What one figure is made of: first what is added, then what multiplies.</summary>
public sealed class PlayerStatsDetailPopup
    : PopupBase<
        PlayerStatsDetailPopup.PopupContext,
        PlayerStatsDetailPopupView,
        PopupViewEmptyContext,
        PlayerStatsDetailPopupView.EEvent,
        PlayerStatsDetailPopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        public string Title { get; set; } = "";
        public IReadOnlyList<PlayerStatDetailInfo> StatInfos { get; set; } = [];

        public void Clear() => (Title, StatInfos) = ("", []);
    }

    protected override string ViewPrefabPath => "PlayerStats/PlayerStatsDetailPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// GroupBy keeps the order in which units first turn up: valid parts with the units Value,
    /// Percent, Value give a Value list of two rows, then a Percent list. Nothing is sorted here,
    /// so the caller's order decides what stands first.
    /// </summary>
    public override bool TryRefresh()
    {
        View.SetInfos(Data.Title, Data.StatInfos.Where(static info => info.IsValid).GroupBy(static info => info.ValueUnit));
        return true;
    }

    protected override void OnEvent(PlayerStatsDetailPopupView.EEvent eventType, object? param) => Hide();
}

public sealed partial class PlayerStatsDetailPopupView : ScalingPopupView<PopupViewEmptyContext, PlayerStatsDetailPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
        Click_Dimd = 2,
    }

    [Set]
    private PlayerStatsDetailList? _listPrefab = null;

    [Set]
    private PlayerStatDetailElement? _elementPrefab = null;
    private Rows<PlayerStatsDetailList>? _statsDetailListPool;

    public void SetInfos(string title, IEnumerable<IGrouping<EValueUnit, PlayerStatDetailInfo>> groups)
    {
        TMP_Player_Stats_Detail_title.Text = title;
        (_statsDetailListPool ??= new Rows<PlayerStatsDetailList>(_listPrefab!, RTF_Vertical_Content.Object)).Show(
            groups,
            (list, group) => list.SetStatsList(group.First().ValueUnitLocale, [.. group], _elementPrefab!)
        );
        // Comes after the rows are filled, since SetStatsList changes the heights of the lists.
        FitTo(RTF_Vertical_Content);
    }

    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Close ? EEvent.Click_Close : EEvent.Click_Dimd);
}

public sealed partial class PlayerStatsDetailList : UIBase
{
    private const float STAT_LIST_BASE_HEIGHT = 48;
    private const float STAT_DETAIL_ELEMENT_HEIGHT = 48;
    private const float BASE_DECO_WIDTH = 240;

    [Set]
    private RectTransform _rectTransform = null!;
    private Rows<PlayerStatDetailElement>? _elements;

    public void SetStatsList(string title, List<PlayerStatDetailInfo> infos, PlayerStatDetailElement elementPrefab)
    {
        TMP_List_Name.Text = title;
        // Each side gives up half of the title's width: a title 100 wide leaves 240 - 50 = 190 for
        // either decoration. The text has to be set first, as the width is measured from it.
        RTF_NameDecoLeft.Width = RTF_NameDecoRight.Width = BASE_DECO_WIDTH - TMP_List_Name.PreferredSize.X / 2;
        // Starts again at 0 on each call, so the first row is plain and the second has the stripe.
        var row = 0;
        (_elements ??= new Rows<PlayerStatDetailElement>(elementPrefab, RTF_VerticalDetailList.Object)).Show(
            infos,
            (element, info) => element.SetDetailStatText(info, hasStripe: row++ % 2 == 1)
        );
        // Three parts give 3 * 48 + 48 = 192; the base of 48 is there even with no parts.
        _rectTransform.Height = infos.Count * STAT_DETAIL_ELEMENT_HEIGHT + STAT_LIST_BASE_HEIGHT;
    }
}

/// <summary>Blue for what helps, red for what harms.</summary>
public sealed partial class PlayerStatDetailElement : UIBase
{
    private const float DECO_TEXT_IMAGE_ALPHA = 182 / 255f;
    private const float ZERO_VALUE_THRESHOLD = 0.001f;

    private static readonly Colour ZERO_VALUE_COLOR = new(0.212f, 0.235f, 0.141f);
    private static readonly Colour POSITIVE_VALUE_COLOR = new(0, 0.5f, 1);
    private static readonly Colour NEGATIVE_VALUE_COLOR = new(0.953f, 0.259f, 0.341f);

    [Set]
    private Image _decoTextImg = null!;

    public void SetDetailStatText(PlayerStatDetailInfo info, bool hasStripe)
    {
        (TMP_StatName.Text, TMP_StatValue.Text) = (info.StatName, info.ValueText);
        // The band around zero is tested first, so 0.0004 and -0.0004 both get the zero colour,
        // while -0.2 is red.
        TMP_StatValue.Colour =
            MathF.Abs(info.Value) < ZERO_VALUE_THRESHOLD ? ZERO_VALUE_COLOR
            : info.Value > 0 ? POSITIVE_VALUE_COLOR
            : NEGATIVE_VALUE_COLOR;
        // Set in both cases, so that an element filled a second time does not keep an old stripe.
        _decoTextImg.SetAlpha(hasStripe ? DECO_TEXT_IMAGE_ALPHA : 0);
    }
}
