using System.Globalization;
using System.Text.Json;

namespace Tallgrove.Analytics;

/// <summary>One request: records as a JSON array.</summary>
internal readonly record struct EventBatch(long Piece, byte[] Body, int Count);

/// <summary>
/// Records that have not arrived yet, in the order in which they happened. They lie in numbered pieces of some lines, each of which is sent
/// as one request and then deleted: nothing is ever rewritten, and a damaged line costs only itself. All but <see cref="Add"/> belongs to
/// one thread.
/// </summary>
internal sealed class EventQueue(string folder, long mostBytes = EventQueue.MOST_BYTES)
{
    public const int PIECE = 30;

    private const long MOST_BYTES = 8 << 20;
    private const int MOST_WAITING = 2000; // in memory, while the disk refuses
    private const string ENDING = ".ndjson";

    private readonly Lock _lock = new();
    private readonly SortedList<long, long> _pieces = []; // how long each is
    private List<byte[]> _waiting = [];
    private long _last;
    private int _linesInLast = PIECE; // nobody goes on with what an earlier run began: its last line may be torn
    private bool _hasFailed;

    public bool IsEmpty => _pieces.Count == 0;

    /// <summary>From any thread. It is on the disk after the next <see cref="Store"/>.</summary>
    /// <returns>How many are not there yet.</returns>
    public int Add(byte[] record)
    {
        lock (_lock)
        {
            if (_waiting.Count >= MOST_WAITING)
                _waiting.RemoveAt(0);
            _waiting.Add(record);
            return _waiting.Count;
        }
    }

    /// <summary>Finds what earlier runs have left.</summary>
    public void Open()
    {
        if (!Directory.Exists(folder))
            return;
        foreach (var file in new DirectoryInfo(folder).GetFiles("*" + ENDING))
            if (
                long.TryParse(Path.GetFileNameWithoutExtension(file.Name), NumberStyles.None, CultureInfo.InvariantCulture, out var number)
                && number < long.MaxValue
            )
                _pieces[number] = file.Length;
        _last = _pieces.Count > 0 ? _pieces.Keys[^1] : 0;
    }

    public void Store()
    {
        List<byte[]> records;
        lock (_lock)
        {
            if (_waiting.Count == 0)
                return;
            (records, _waiting) = (_waiting, []);
        }
        var stored = 0;
        try
        {
            Directory.CreateDirectory(folder);
            while (stored < records.Count)
            {
                if (_linesInLast >= PIECE)
                    (_pieces[++_last], _linesInLast) = (0, 0);
                var count = Math.Min(PIECE - _linesInLast, records.Count - stored);
                Append(records.GetRange(stored, count));
                (stored, _linesInLast) = (stored + count, _linesInLast + count);
            }
            _hasFailed = false;
            while (_pieces.Count > 1 && _pieces.Values.Sum() > mostBytes)
                Remove(_pieces.Keys[0]);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            if (!_hasFailed)
                Log.Warning($"Events stay in memory, since the disk refuses them: {error.Message}");
            (_hasFailed, _linesInLast) = (true, PIECE);
            lock (_lock)
                _waiting.InsertRange(0, records.Skip(stored));
        }
    }

    /// <summary>Later records go into the next one.</summary>
    public EventBatch? TakeOldest()
    {
        while (_pieces.Count > 0)
        {
            var piece = _pieces.Keys[0];
            if (piece == _last)
                _linesInLast = PIECE;
            try
            {
                if (Read(piece) is { Count: > 0 } batch)
                    return batch;
                Remove(piece);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"Some events wait for the next start: {error.Message}");
                _pieces.Remove(piece);
            }
        }
        return null;
    }

    public void Remove(long piece)
    {
        _pieces.Remove(piece);
        try
        {
            File.Delete(PathOf(piece));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Some events will be sent once more: {error.Message}"); // with the same ids, by which the server knows them
        }
    }

    public void Clear()
    {
        lock (_lock)
            _waiting.Clear();
        while (_pieces.Count > 0)
            Remove(_pieces.Keys[^1]);
        _linesInLast = PIECE;
    }

    private string PathOf(long piece) => Path.Combine(folder, piece.ToString("D8", CultureInfo.InvariantCulture) + ENDING);

    private void Append(List<byte[]> records)
    {
        using var text = new MemoryStream();
        foreach (var record in records)
        {
            text.Write(record);
            text.WriteByte((byte)'\n');
        }
        using var file = new FileStream(PathOf(_last), FileMode.Append, FileAccess.Write, FileShare.Read, bufferSize: 0);
        file.Write(text.GetBuffer(), 0, (int)text.Length);
        _pieces[_last] += text.Length;
    }

    private EventBatch Read(long piece)
    {
        ReadOnlyMemory<byte> text = File.ReadAllBytes(PathOf(piece));
        using var body = new MemoryStream(text.Length + 2);
        body.WriteByte((byte)'[');
        var (count, damaged) = (0, 0);
        while (text.Length > 0)
        {
            var end = text.Span.IndexOf((byte)'\n');
            var line = end < 0 ? text : text[..end];
            text = end < 0 ? default : text[(end + 1)..];
            if (!IsRecord(line))
            {
                damaged++;
                continue;
            }
            if (count++ > 0)
                body.WriteByte((byte)',');
            body.Write(line.Span);
        }
        body.WriteByte((byte)']');
        if (damaged > 0)
            Log.Warning($"Skipped {damaged} corrupted line(s) while loading.");
        return new EventBatch(piece, body.ToArray(), count);
    }

    private static bool IsRecord(ReadOnlyMemory<byte> line)
    {
        try
        {
            using var record = JsonDocument.Parse(line);
            return record.RootElement.ValueKind == JsonValueKind.Object && record.RootElement.TryGetProperty(EventRecord.KEY_ID, out _);
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
