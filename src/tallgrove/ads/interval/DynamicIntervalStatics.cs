namespace Tallgrove.Ads;

/// <summary>How long the player is left alone before the next advert, and what goes with it.</summary>
/// <param name="Interval">Seconds.</param>
/// <param name="NeedPopupExposure">A present is offered first.</param>
/// <param name="OrderWithinDay">From 0.</param>
/// <param name="Count">From 1, within its row; <paramref name="TotalCount"/> within the day.</param>
public sealed record IntervalData(
    float Interval,
    bool NeedPopupExposure,
    int RewardAmount,
    int Group,
    int Day,
    int OrderWithinDay,
    int Count,
    int TotalCount
);

public interface IStaticDayData
{
    IntervalData GetIntervalData(int totalCount);
}

/// <summary>The rows of one day of play.</summary>
public sealed class StaticsDayData(int day) : IStaticDayData
{
    private const float WITHOUT_ROWS = 90;

    private readonly List<DISWPData> _rows = [];
    private bool _isSorted;

    public int Day => day;

    public void AddData(DISWPData row)
    {
        if (row.day != day)
            return;
        _rows.Add(row);
        _isSorted = false;
    }

    /// <summary>For so manieth advert of the day. Beyond the rows the last one goes on.</summary>
    public IntervalData GetIntervalData(int totalCount)
    {
        if (_rows.Count == 0)
            return new IntervalData(WITHOUT_ROWS, false, 0, 0, 0, 0, 0, 0);
        if (!_isSorted)
            _rows.Sort(static (a, b) => a.order.CompareTo(b.order));
        _isSorted = true;
        var (place, left) = (0, totalCount);
        for (; place < _rows.Count && _rows[place].count < left; place++)
            left -= _rows[place].count;
        var row = _rows[Math.Min(place, _rows.Count - 1)];
        return new IntervalData(
            row.interval,
            CalcNeedPopupExposure(row.count, row.number_of_popup_shown, left),
            row.reward_amount,
            row.group,
            row.day,
            place,
            left,
            totalCount
        );
    }

    /// <summary>So many presents are spread evenly over the adverts of a row, and the last one has one.</summary>
    internal static bool CalcNeedPopupExposure(int count, int popups, int place)
    {
        if (popups <= 0 || count < place)
            return false;
        for (var i = 1; i <= popups; i++)
            if (popups >= count || place == (int)MathF.Round((float)count / popups * i))
                return true;
        return false;
    }
}

/// <summary>The days of one group. Who plays on beyond the last one stays there.</summary>
public sealed class StaticsGroupData(int group)
{
    private readonly SortedList<int, StaticsDayData> _days = [];

    public int Group => group;
    public int LastDay => _days.Count;

    public void AddData(DISWPData row)
    {
        if (row.group != group)
            return;
        if (!_days.TryGetValue(row.day, out var day))
            _days[row.day] = day = new StaticsDayData(row.day);
        day.AddData(row);
    }

    /// <summary>By its place: a day that has no rows is passed over.</summary>
    public StaticsDayData? GetData(int day) => _days.Count == 0 ? null : _days.Values[Math.Clamp(day, 1, LastDay) - 1];
}
