/*
 * Keeps the newest 2000 lines in a ring buffer and derives from them the rows to be shown.
 * EnqueueLog only puts lines into a concurrent queue; ProcessPendingLogs, which LogController
 * calls in its update, numbers and stores them. A change of lines, filters, search text or
 * collapsing rebuilds _filteredEntries as a whole and then raises one event, OnDataChanged for
 * lines and OnFilterChanged for settings. Listeners therefore find the rows finished.
 */
using System.Collections.Concurrent;

namespace Tallgrove.Developer;

/// <summary>The last lines of the log, and which of them are to be seen. All but <see cref="EnqueueLog"/> is for the main thread.</summary>
public sealed class LogModel
{
    public const int MaxLogCount = 2000;

    private readonly ConcurrentQueue<PendingLog> _pendingLogs = [];
    private readonly LogEntry[] _circularBuffer = new LogEntry[MaxLogCount];
    private readonly List<LogEntry> _filteredEntries = new(256);
    /// <summary>
    /// Leads from a CollapseHash to its row in _filteredEntries. Both are emptied together, as the
    /// indexes hold for one run of Filter only.
    /// </summary>
    private readonly Dictionary<int, int> _collapseIndexByHash = new(128);
    /// <summary>
    /// Indexed by the numbers of ELogFilter, so length and order must match that enum.
    /// </summary>
    private readonly bool[] _isEnabled = [true, true, true];
    /// <summary>
    /// The slot of the oldest line; 0 until the buffer is full.
    /// </summary>
    private int _bufferStart;
    private int _bufferCount;
    private int _nextEntryId = 1;

    public event Action? OnDataChanged;

    /// <summary>Other lines are wanted than before.</summary>
    public event Action? OnFilterChanged;

    public bool IsCollapseEnabled { get; private set; }
    public string SearchText { get; private set; } = "";
    public bool IsVerboseEnabled => _isEnabled[(int)ELogFilter.Verbose];
    public bool IsWarningEnabled => _isEnabled[(int)ELogFilter.Warning];
    public bool IsErrorEnabled => _isEnabled[(int)ELogFilter.Error];

    /// <summary>The rows, the oldest first.</summary>
    public IReadOnlyList<LogEntry> FilteredEntries => _filteredEntries;

    /// <summary>From any thread.</summary>
    public void EnqueueLog(string? message, string? stackTrace, LogLevel logType) =>
        _pendingLogs.Enqueue(new PendingLog(message, stackTrace, logType));

    /// <returns>How many lines have come.</returns>
    public int ProcessPendingLogs()
    {
        var count = 0;
        // Empties the queue before filtering, so a burst of 500 lines costs one rebuild and one
        // event.
        for (; _pendingLogs.TryDequeue(out var log); count++)
            Keep(new LogEntry(_nextEntryId++, log.Message, log.StackTrace, log.LogType, 1));
        if (count == 0)
            return 0;
        Filter();
        Guard.TellAll(OnDataChanged);
        return count;
    }

    /// <summary>Ids go on.</summary>
    public void ClearAll()
    {
        _pendingLogs.Clear();
        (_bufferStart, _bufferCount) = (0, 0);
        // Resetting the two numbers already hides the lines; clearing the array also lets go of
        // their strings.
        Array.Clear(_circularBuffer);
        Filter();
        Guard.TellAll(OnDataChanged);
    }

    public void SetFilterEnabled(ELogFilter filter, bool enabled)
    {
        if (_isEnabled[(int)filter] == enabled)
            return;
        _isEnabled[(int)filter] = enabled;
        FilterAnew();
    }

    public void SetCollapseEnabled(bool enabled)
    {
        if (IsCollapseEnabled == enabled)
            return;
        IsCollapseEnabled = enabled;
        FilterAnew();
    }

    public void SetSearchText(string? searchText)
    {
        if (SearchText == (searchText ?? ""))
            return;
        SearchText = searchText ?? "";
        FilterAnew();
    }

    public bool TryGetEntryById(int entryId, out LogEntry entry)
    {
        // Searches the kept lines, not the rows: a line is found even while a filter hides it, but
        // not once it has been overwritten.
        for (var i = 0; i < _bufferCount; i++)
            if (At(i).Id == entryId)
            {
                entry = At(i);
                return true;
            }
        entry = default;
        return false;
    }

    public LogEntry GetEntryById(int entryId) => TryGetEntryById(entryId, out var entry) ? entry : default;

    public int GetFilteredCount() => _filteredEntries.Count;

    /// <summary>
    /// An index out of range gives default, with Id 0 and strings that are null, not empty.
    /// </summary>
    public LogEntry GetFilteredEntry(int filteredIndex) =>
        filteredIndex >= 0 && filteredIndex < _filteredEntries.Count ? _filteredEntries[filteredIndex] : default;

    /// <param name="age">0 is the oldest.</param>
    private ref LogEntry At(int age) => ref _circularBuffer[(_bufferStart + age) % MaxLogCount];

    private void Keep(in LogEntry entry)
    {
        if (_bufferCount < MaxLogCount)
            At(_bufferCount++) = entry;
        else
        {
            // When full, the new line takes the oldest slot and the start moves on. From start 0,
            // slot 0 is overwritten and the start becomes 1; the new line then has age 1999, since
            // (1 + 1999) % 2000 is 0.
            At(0) = entry;
            _bufferStart = (_bufferStart + 1) % MaxLogCount;
        }
    }

    private void FilterAnew()
    {
        Filter();
        Guard.TellAll(OnFilterChanged);
    }

    private void Filter()
    {
        _filteredEntries.Clear();
        _collapseIndexByHash.Clear();
        for (var i = 0; i < _bufferCount; i++)
        {
            ref readonly var entry = ref At(i);
            if (!_isEnabled[(int)FilterOf(entry.LogType)] || !IsFound(entry))
                continue;
            // TryAdd notes the index the row is about to get. It fails for a later line with the
            // same hash, which only raises the count: three such lines give one row with Count 3,
            // in the place and with the id of the oldest.
            if (IsCollapseEnabled && !_collapseIndexByHash.TryAdd(entry.CollapseHash, _filteredEntries.Count))
            {
                var row = _collapseIndexByHash[entry.CollapseHash];
                // Entries are structs, so the raised count goes into the row alone and the line in
                // the buffer keeps 1.
                _filteredEntries[row] = _filteredEntries[row].WithIncrementedCount();
            }
            else
                _filteredEntries.Add(entry);
        }
    }

    private static ELogFilter FilterOf(LogLevel type) =>
        type switch
        {
            LogLevel.Error => ELogFilter.Error,
            LogLevel.Warning => ELogFilter.Warning,
            _ => ELogFilter.Verbose,
        };

    /// <summary>
    /// The stack trace is searched too, so a row can match by text that it does not show.
    /// </summary>
    private bool IsFound(in LogEntry entry) =>
        SearchText.Length == 0
        || entry.Message.Contains(SearchText, StringComparison.OrdinalIgnoreCase)
        || entry.StackTrace.Contains(SearchText, StringComparison.OrdinalIgnoreCase);
}
