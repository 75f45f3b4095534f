/*
 * Holds unsent records in an append-only file of base64 lines, with a second file naming the ids
 * that have gone since. Public operations hand their work to Do, which chains it onto s_work, so
 * they run one after another in the order of the calls. LoadAll and Finish block until that chain
 * has run. A load or a compaction merges the two files: Read leaves out the removed ids, and
 * Compact writes the rest and deletes the second file.
 */
using Corvane.Core;

namespace Tallgrove.Analytics;

/// <summary>A record that has not arrived yet.</summary>
internal readonly record struct PendingEvent(string EventId, string Json);

/// <summary>
/// Keeps records on the disk until they have arrived. A new one is one more line of a file, and one that goes is a line of a second file:
/// only now and then the first is written anew without it. All this happens on another thread, in order, and the game does not wait.
/// </summary>
internal static class AWSEventQueueStore
{
    private const string FILE_NAME = "aws_event_queue.ndjson";
    private const string TOMBSTONE_NAME = "aws_event_queue.removed";
    /// <summary>
    /// Compact writes with this ending and Load looks for a leftover with it, so both have to use
    /// the same one.
    /// </summary>
    private const string TEMPORARY_ENDING = ".tmp";
    private const int TOMBSTONE_COMPACT_THRESHOLD = 200;

    private static readonly LogClassPrinter s_log = new("AnalyticsV3.AWS.Store", "#ff8855");
    private static Task s_work = Task.CompletedTask;
    /// <summary>
    /// Ids written to the second file since it was last deleted, as counted in this run. Work on
    /// the chain changes it, and a restart resets it after Finish, so the two do not meet.
    /// </summary>
    private static int s_pendingTombstoneCount;

    static AWSEventQueueStore() =>
        Restart.Register(static () =>
        {
            Finish();
            s_pendingTombstoneCount = 0;
        });

    private static string FilePath => Path.Combine(Files.DataFolder, FILE_NAME);
    private static string TemporaryPath => FilePath + TEMPORARY_ENDING;
    private static string TombstonePath => Path.Combine(Files.DataFolder, TOMBSTONE_NAME);

    /// <summary>It begins a line of its own, whatever a full disk has cut off before it.</summary>
    public static void Append(string eventId, string eventJson) =>
        Do(nameof(Append), $"Failed to append event {eventId}", _ => File.AppendAllText(FilePath, "\n" + EncodeLine(eventJson)));

    /// <summary>What earlier runs have left, in its order.</summary>
    public static List<PendingEvent> LoadAll()
    {
        List<PendingEvent> events = [];
        // The list is filled on the other thread, and Finish makes it complete before the caller
        // sees it. If loading fails, it holds what was read until then.
        Do(nameof(LoadAll), "Failed to load events", log => Load(events, log));
        Finish();
        return events;
    }

    /// <summary>
    /// The list is read later on another thread, so the caller must not change it after the call.
    /// </summary>
    public static void RemoveByIds(List<string> eventIds) =>
        Do(nameof(RemoveByIds), "Failed to tombstone events", log => Tombstone(eventIds, log));

    public static void CompactNow() => Do(nameof(CompactNow), "Failed to compact", CompactInternal);

    public static void Clear() =>
        Do(
            nameof(Clear),
            "Failed to clear storage",
            static _ =>
            {
                File.Delete(TemporaryPath); // first: without the other one it would count
                File.Delete(FilePath);
                DeleteTombstoneFile();
            }
        );

    /// <summary>Waits until all of it is on the disk.</summary>
    public static void Finish() => s_work.Wait();

    /// <summary>
    /// The default scheduler keeps the work on the thread pool. Since Try catches what the work
    /// throws, one failed step neither stops the later ones nor makes Finish throw.
    /// </summary>
    private static void Do(string operation, string fault, Action<FuncLogPrinter> work) =>
        s_work = s_work.ContinueWith(_ => Try(operation, fault, work), TaskScheduler.Default);

    private static void Try(string operation, string fault, Action<FuncLogPrinter> work)
    {
        var log = s_log.GetFuncPrinter(operation);
        try
        {
            work(log);
        }
        catch (Exception error)
        {
            log.Warning($"{fault}: {error.Message}");
        }
    }

    private static void Load(List<PendingEvent> events, FuncLogPrinter log)
    {
        // A leftover temporary file counts only when the main one is missing. Recovery has a Try
        // of its own, so if it fails the load goes on and finds no queue.
        if (!File.Exists(FilePath) && File.Exists(TemporaryPath))
            Try(nameof(LoadAll), "Failed to recover .tmp", Recover);
        if (!File.Exists(FilePath))
        {
            DeleteTombstoneFile();
            return;
        }
        var removed = LoadTombstoneSet();
        var damaged = Read(events, removed);
        if (damaged > 0)
            log.Warning($"Skipped {damaged} corrupted line(s) while loading.");
        // An intact file with nothing removed stays as it is. Otherwise it is rewritten: of five
        // lines with one torn and one tombstoned, three remain.
        if (damaged == 0 && removed.Count == 0)
        {
            log.Log($"Loaded {events.Count} pending event(s) from storage.");
            return;
        }
        Compact(events);
        log.Log($"Startup compaction done. {events.Count} event(s) remain (removed {removed.Count} tombstoned).");
    }

    private static void Recover(FuncLogPrinter log)
    {
        File.Move(TemporaryPath, FilePath);
        log.Warning("Recovered queue body from leftover .tmp file.");
    }

    private static void Tombstone(List<string> eventIds, FuncLogPrinter log)
    {
        if (!File.Exists(FilePath))
            return;
        File.AppendAllLines(TombstonePath, eventIds);
        s_pendingTombstoneCount += eventIds.Count;
        log.Log($"Tombstoned {eventIds.Count} id(s). Pending tombstones: {s_pendingTombstoneCount}");
        // With batches of 30 and a queue that does not run empty, six removals make 180 and the
        // seventh makes 210, which starts the rewrite.
        if (s_pendingTombstoneCount >= TOMBSTONE_COMPACT_THRESHOLD)
            Try(nameof(RemoveByIds), "Failed to compact", CompactInternal);
    }

    private static void CompactInternal(FuncLogPrinter log)
    {
        // An empty set, which is also what a second file that cannot be opened gives, leaves both
        // files untouched.
        if (s_pendingTombstoneCount == 0 || LoadTombstoneSet() is not { Count: > 0 } removed)
            return;
        List<PendingEvent> events = [];
        Read(events, removed);
        Compact(events);
        log.Log($"Compacted. Removed {removed.Count} id(s). {events.Count} event(s) remain.");
    }

    private static void Compact(List<PendingEvent> events)
    {
        // The body has to be written before the tombstones go. If the run ends between the two
        // steps, the leftover ids match nothing; the other way round, records already sent would
        // come back.
        Files.WriteWhole(FilePath, string.Concat(events.Select(static one => EncodeLine(one.Json))), TEMPORARY_ENDING);
        DeleteTombstoneFile();
    }

    /// <returns>How many lines are torn.</returns>
    private static int Read(List<PendingEvent> events, HashSet<string> removed)
    {
        var damaged = 0;
        // Append puts a line break before its line and EncodeLine one after it, so blank lines are
        // normal and do not count as torn.
        foreach (var line in File.ReadLines(FilePath).Where(static line => !string.IsNullOrWhiteSpace(line)))
            if (DecodeLine(line) is not { } one)
                damaged++;
            else if (!removed.Contains(one.EventId))
                events.Add(one);
        return damaged;
    }

    private static string EncodeLine(string json) => json.EncodeToBase64() + "\n";

    /// <summary>
    /// Text that is not base64 and a record without an event_id both give null, which Read counts
    /// as torn. Another kind of exception goes up to Try and ends the load.
    /// </summary>
    private static PendingEvent? DecodeLine(string line)
    {
        try
        {
            var json = line.DecodeFromBase64();
            var id = SaveDataJsonReader.Parse(json, out _).Text("event_id");
            return id.Length > 0 ? new PendingEvent(id, json) : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    private static HashSet<string> LoadTombstoneSet()
    {
        HashSet<string> ids = [];
        if (File.Exists(TombstonePath))
            Try(
                nameof(LoadTombstoneSet),
                "Failed to load tombstones",
                _ => ids.UnionWith(File.ReadLines(TombstonePath).Select(static line => line.Trim()))
            );
        return ids;
    }

    private static void DeleteTombstoneFile()
    {
        s_pendingTombstoneCount = 0;
        Try(nameof(DeleteTombstoneFile), "Failed to delete tombstone file", static _ => File.Delete(TombstonePath));
    }
}
