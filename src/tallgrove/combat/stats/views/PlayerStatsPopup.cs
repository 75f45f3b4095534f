/*
 * Shows the player's stats in lists, one per group, and opens the detail popup for a stat that is
 * pressed. TryRefresh asks the context's delegate for the groups and gives them to the view, which
 * fills a PlayerStatsList for each group and a PlayerStatElement for each stat. A press goes back
 * the same way: the element calls the callback it was given, the view raises Click_Detail with the
 * stat's set, and OnEvent passes that to PlayerStatsManager.
 */
namespace Tallgrove.Combat;

/// <summary>Everything that the player and its helpers are good at.</summary>
public sealed class PlayerStatsPopup
    : PopupBase<PlayerStatsPopup.PopupContext, PlayerStatsPopupView, PopupViewEmptyContext, PlayerStatsPopupView.EEvent>,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase
    {
        public Func<List<PlayerStatDetailGroup>>? GetStatGroups { get; init; }
    }

    protected override string ViewPrefabPath => "PlayerStats/PlayerStatsPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>
    /// False when there is no delegate or it returns null, and the view is then left as it was. An
    /// empty list still counts as success.
    /// </summary>
    public override bool TryRefresh()
    {
        if (Context.GetStatGroups?.Invoke() is not { } groups)
            return false;
        View.SetGroups(groups);
        return true;
    }

    /// <summary>
    /// While the detail popup is already showing, TryShowStatsDetailView returns false and a press
    /// on a stat changes nothing.
    /// </summary>
    protected override void OnEvent(PlayerStatsPopupView.EEvent eventType, object? param)
    {
        if (eventType is PlayerStatsPopupView.EEvent.Click_Close or PlayerStatsPopupView.EEvent.Click_Dimd)
            Hide();
        else if (param is PlayerStatDetailInfoSet set)
            PlayerStatsManager.TryShowStatsDetailView(set.LocaleName, set.StatInfos);
    }
}

public sealed partial class PlayerStatsPopupView : ScalingPopupView<PopupViewEmptyContext, PlayerStatsPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Close = 1,
        Click_Dimd = 2,
        Click_Detail = 3,
    }

    [Set]
    private PlayerStatsList? _listPrefab = null;

    [Set]
    private PlayerStatElement? _elementPrefab = null;
    private Rows<PlayerStatsList>? _statsListPool;

    public void SetGroups(List<PlayerStatDetailGroup> groups)
    {
        (_statsListPool ??= new Rows<PlayerStatsList>(_listPrefab!, RTF_Vertical_Content.Object)).Show(
            groups,
            (list, group) =>
                list.SetStatsList(group.LocaleName, group.StatDetails.Values, _elementPrefab!, set => DoEvent(EEvent.Click_Detail, set))
        );
        FitTo(RTF_Vertical_Content);
    }

    /// <summary>
    /// A button of this view other than BTN_Close is reported as Click_Dimd; Click_Detail comes
    /// through the callback in SetGroups instead.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Close ? EEvent.Click_Close : EEvent.Click_Dimd);
}

/// <summary>One kind of helper, and its figures in two columns.</summary>
public sealed partial class PlayerStatsList : UIBase
{
    private const float STAT_LIST_BASE_HEIGHT = 34;
    private const float STAT_ELEMENT_HEIGHT = 50;

    [Set]
    private RectTransform _rectTransform = null!;
    private Rows<PlayerStatElement>? _elements;

    public void SetStatsList(
        string name,
        IEnumerable<PlayerStatDetailInfoSet> sets,
        PlayerStatElement elementPrefab,
        Action<PlayerStatDetailInfoSet> onDetail
    )
    {
        TMP_StatsListName.Text = name;
        _elements ??= new Rows<PlayerStatElement>(elementPrefab, RTF_GridStatList.Object);
        _elements.Show(sets, (element, set) => element.SetStatInfo(set, onDetail));
        // Two stats share a row, and adding 1 before the whole-number division rounds up: 5 stats
        // make 3 rows and 3 * 50 + 34 = 184, 4 make 134, none leaves 34. The count is read after
        // Show, so that it is the count of this call.
        _rectTransform.Height = (_elements.Shown.Count + 1) / 2 * STAT_ELEMENT_HEIGHT + STAT_LIST_BASE_HEIGHT;
    }
}

/// <summary>A figure. A press tells what it is made of.</summary>
public sealed partial class PlayerStatElement : UIBase
{
    private const float GAP = 6;

    private PlayerStatDetailInfoSet? _statInfo;
    private Action<PlayerStatDetailInfoSet>? _onDetailButtonClicked;

    public void SetStatInfo(PlayerStatDetailInfoSet statInfo, Action<PlayerStatDetailInfoSet> onDetail)
    {
        (_statInfo, _onDetailButtonClicked) = (statInfo, onDetail);
        TMP_StatName.Text = statInfo.LocaleName;
        TMP_StatValue.Text = statInfo.FinalText;
        FitName();
    }

    public override void OnButtonEvent(Button button)
    {
        if (_statInfo is not null)
            _onDetailButtonClicked?.Invoke(_statInfo);
    }

    /// <summary>It gets all that the figure leaves. Only the longest take two lines.</summary>
    private void FitName()
    {
        // The sum of both widths stays the same, so this can run again for another stat: from 120
        // + 60 = 180, a figure 44 wide takes 50 with the gap and the name gets 130.
        var (name, value) = (TMP_StatName.Object.Rect!, TMP_StatValue.Object.Rect!);
        var room = name.Width + value.Width;
        value.Width = TMP_StatValue.PreferredSize.X + GAP;
        name.Width = room - value.Width;
        // One line is tried first, because Fits has to be judged in that state; a name that does
        // not fit may then wrap.
        TMP_StatName.IsOneLine = true;
        TMP_StatName.IsOneLine = TMP_StatName.Fits;
    }
}
