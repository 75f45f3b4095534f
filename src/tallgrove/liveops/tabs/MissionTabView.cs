/*
 * Builds cells for unfinished missions, puts them in daily, weekly and event sections, and keeps
 * them refreshed, ordered and scrolled to something claimable. Init comes first: it stores the
 * callbacks and fills _missionCells, from which RefreshAndSort derives _sortedMissionCells and
 * arranges each section. Show refreshes and sorts again, and Release destroys the cells and drops
 * the callbacks. The scroll routine reads the sorted list and switches the scroll view off while
 * it moves, so whatever interrupts it has to go through StopScrolling.
 */
using System.Collections;

namespace Tallgrove.LiveOps;

/// <summary>What to do in an event: every day, every week, and once.</summary>
public sealed partial class MissionTabView : EventTabView
{
    private const string PATH_CELL_VIEW = "LiveOps/Common/LiveOpsMissionCellView";
    private const float NEAR = 5;

    /// <summary>
    /// Sets the order of the types in the sorted list and decides which sections are arranged and
    /// shown or hidden. RefreshAll relies on FindCellParent knowing each type listed here, so a new
    /// type needs an entry in both.
    /// </summary>
    private static readonly EEventMissionType[] MISSION_TYPE_ORDER =
    [
        EEventMissionType.Daily,
        EEventMissionType.Weekly,
        EEventMissionType.Event,
    ];
    private static readonly LogClassPrinter s_logger = new(nameof(MissionTabView), "FFB347");

    [Set]
    private float _scrollTime = 0.25f;

    [Set]
    private Curve _scrollCurve = new(new(0, 0), new(1, 1));

    private readonly Dictionary<int, LiveOpsMissionCellView> _missionCells = [];
    private List<LiveOpsMissionCellView> _sortedMissionCells = [];
    private Action<EEventTabType, SceneObject>? _onClaimAll;
    private Func<EEventTabType, bool>? _checkClaimAllBtnActive;
    private Func<EEventMissionType, ERewardedPlacement>? _getRVPlacement;
    private Routine? _coScrollTo;

    public override EEventTabType TabType => EEventTabType.Mission;
    protected override ScrollView Scroll => SR_ScrollRect;

    /// <param name="onButtonClick">A present was claimed, or a video is wanted.</param>
    /// <param name="checkClaimAllBtnActive">Several can be taken at once.</param>
    public void Init(
        IReadOnlyDictionary<int, ILiveOpsMissionCellViewData> missionViewDatas,
        EventTabPress onButtonClick,
        Action<EEventTabType, SceneObject>? onClaimAll,
        Func<EEventTabType, bool>? checkClaimAllBtnActive,
        Func<EEventMissionType, ERewardedPlacement>? getRVPlacement
    )
    {
        (_onClaimAll, _checkClaimAllBtnActive, _getRVPlacement) = (onClaimAll, checkClaimAllBtnActive, getRVPlacement);
        if (!Assets.Load<LiveOpsMissionCellView>(PATH_CELL_VIEW).Exists(out var template))
            return;
        // Missions already finished at this point get no cell, so a later Refresh with their
        // GroupID ends in the logged error.
        foreach (var data in missionViewDatas.Values.Where(static data => !data.IsFinished))
        {
            if (FindCellParent(data.MissionType) is not { } parent)
            {
                s_logger.Error(nameof(Init), $"미션타입={data.MissionType}에 해당하는 CellParent가 없습니다.");
                continue;
            }
            var cell = _missionCells[data.GroupID] = Templates.Copy(template, parent);
            cell.Init(
                data,
                getRVPlacement?.Invoke(data.MissionType) ?? ERewardedPlacement.Unknown,
                pressed => onButtonClick(TabType, data.GroupID, pressed)
            );
        }
        RefreshAndSort();
    }

    public void Release()
    {
        StopScrolling();
        foreach (var cell in _missionCells.Values)
            cell.Object.Destroy();
        _missionCells.Clear();
        _sortedMissionCells.Clear();
        (_onClaimAll, _checkClaimAllBtnActive, _getRVPlacement) = (null, null, null);
    }

    private SceneObject? FindCellParent(EEventMissionType type) =>
        type switch
        {
            EEventMissionType.Daily => CLS_DailyMission.RTF_Group.Object,
            EEventMissionType.Weekly => CLS_WeeklyMission.RTF_Group.Object,
            EEventMissionType.Event => CLS_EventMission.RTF_Group.Object,
            _ => null,
        };

    public override void Show()
    {
        base.Show();
        RefreshAndSort();
        foreach (var cell in _sortedMissionCells)
            if (_getRVPlacement is not null && cell.Data.IsVideo() && cell.Data.HasVideosLeft())
                AnalyticsHelper.Ad.ReachedDisplayPlacement(_getRVPlacement(cell.Data.MissionType));
    }

    public override void Hide()
    {
        StopScrolling();
        base.Hide();
    }

    public void RefreshAndSort()
    {
        RefreshAll();
        // After the type comes GetSortPriority: a claimable daily mission (0) stands before one in
        // progress (1) and one already claimed today (2). Order breaks ties and GroupID settles
        // the rest, so the result does not depend on the dictionary's order.
        _sortedMissionCells =
        [
            .. _missionCells
                .Values.OrderBy(static cell => Array.IndexOf(MISSION_TYPE_ORDER, cell.Data.MissionType))
                .ThenBy(static cell => cell.Data.GetSortPriority())
                .ThenBy(static cell => cell.Data.Order)
                .ThenBy(static cell => cell.Data.GroupID),
        ];
        foreach (var type in MISSION_TYPE_ORDER)
            Arrange(_sortedMissionCells.Where(cell => cell.Data.MissionType == type));
    }

    public void RefreshAll()
    {
        foreach (var cell in _missionCells.Values)
            cell.Refresh();
        // A section shows only while one of its cells is active, which is why the cells are
        // refreshed before this loop.
        foreach (var type in MISSION_TYPE_ORDER)
            FindCellParent(type)!
                .Parent!.SetActive(_missionCells.Values.Any(cell => cell.Data.MissionType == type && cell.Object.ActiveSelf));
        SetClaimAllBtnActive(_checkClaimAllBtnActive?.Invoke(TabType) ?? false);
    }

    /// <summary>
    /// Updates one cell only; section visibility and the claim-all button wait for RefreshAll, the
    /// order for RefreshAndSort.
    /// </summary>
    public void Refresh(int groupID)
    {
        if (_missionCells.TryGetValue(groupID, out var cell))
            cell.Refresh();
        else
            s_logger.Error(nameof(Refresh), $"groupID={groupID}에 해당하는 cellView가 딕셔너리에 없습니다.");
    }

    public void RefreshTime(TimeSpan dailyRemain, TimeSpan weeklyRemain)
    {
        // Only Daily is told apart, so event missions are handed the weekly time as well.
        foreach (var cell in _missionCells.Values)
            cell.RefreshTime(cell.Data.MissionType == EEventMissionType.Daily ? dailyRemain : weeklyRemain);
    }

    public bool CheckHasActiveRedDot() => _missionCells.Values.Any(static cell => cell.Data.CanExchange());

    public bool IsAnyExchangableItem() => CheckHasActiveRedDot();

    public void SetClaimAllBtnActive(bool isActive) => GO_ClaimAll.SetActive(isActive);

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_ClaimAll)
            _onClaimAll?.Invoke(TabType, GO_ClaimAll);
    }

    // ---- scrolling

    public override void ScrollToCanExchangeCell()
    {
        // A routine that is still running is kept; a new one starts only when there is none or the
        // last is over.
        if (_missionCells.Count > 0 && _coScrollTo is not { IsOver: false })
            _coScrollTo = StartRoutine(Co_ScrollToCanExchangeCell());
    }

    private void StopScrolling()
    {
        _coScrollTo?.Stop();
        // The routine may be stopped between switching the scroll view off and on again, so it is
        // switched on here.
        SR_ScrollRect.Enabled = true;
    }

    private IEnumerator Co_ScrollToCanExchangeCell()
    {
        // The layout is rebuilt at the end of the frame, before anything is measured, so that the
        // heights and bounds below match the cells as they now stand.
        yield return Moment.EndOfFrame;
        Interface.RebuildNow(RTF_ScrollContent);
        SR_ScrollRect.Stop();
        if (_sortedMissionCells.Find(static cell => cell.Object.ActiveSelf && cell.Data.CanExchange()) is not { } cell)
        {
            ResetScrollPos();
            yield break;
        }
        // The largest offset: content 1800 high in a viewport of 1000 leaves 800. Shorter content
        // gives 0 and not a negative number, with which Math.Clamp below would throw.
        var room = MathF.Max(RTF_ScrollContent.Height - SR_ScrollRect.Viewport!.Height, 0);
        var start = RTF_ScrollContent.AnchoredPosition;
        // Dividing by the scale turns the distance between the two tops into the content's own
        // units: 900 and 600 at scale 0.5 give 600. If room is only 400, the clamp stops at 400.
        var y = (RTF_ScrollContent.Bounds.Top - cell.Object.Rect!.Bounds.Top) / RTF_ScrollContent.Object.Scale.Y;
        var to = start with { Y = Math.Clamp(y, 0, room) };
        if (MathF.Abs(to.Y - start.Y) > NEAR)
        {
            SR_ScrollRect.Enabled = false;
            yield return ViewUtil.Run(
                _scrollTime,
                share => RTF_ScrollContent.AnchoredPosition = start + (to - start) * _scrollCurve.At(share)
            );
            SR_ScrollRect.Enabled = true;
        }
        // Sets the exact target, both for distances too short to animate and for a curve that does
        // not end at 1.
        RTF_ScrollContent.AnchoredPosition = to;
    }
}
