/*
 * Checks that queued events outlive a run that was cut short. The tests write the store's files by
 * hand in Files.DataFolder, call AWSEventQueueStore, and compare what LoadAll returns or what is
 * left on disk. Three files matter: the queue with one encoded record per line, its .tmp twin, and
 * the list of removed ids. The store is static, so the order of the calls within a test is part of
 * what is tested.
 */
namespace Tallgrove.Tests.Analytics;

/// <summary>However a run ends, the next one finds what has not arrived.</summary>
public sealed class EventStoreTests() : GameFixture
{
    private const string Queue = "aws_event_queue.ndjson";
    private const string Removed = "aws_event_queue.removed";

    private static string PathOf(string file) => Path.Combine(Files.DataFolder, file);

    private static string Json(string id) => $$"""{"event_id":"{{id}}","event_name":"event"}""";

    /// <summary>"2~" is torn in the middle, where it still can be decoded.</summary>
    private static string Line(string id) =>
        Corvane.Core.ExtensionMethod.EncodeToBase64(Json(id.TrimEnd('~')))[..(id.EndsWith('~') ? 96 : ^0)];

    private static IEnumerable<string> Load() => AWSEventQueueStore.LoadAll().Select(static one => one.EventId);

    /// <summary>
    /// An id in the removed list that the queue does not hold, such as 9, does no harm. A queue
    /// that exists only as .tmp is read all the same: 1 and 2 without 1 leaves 2.
    /// </summary>
    [Theory]
    [InlineData(Queue, "1 2 3", "", "1 2 3")]
    [InlineData(Queue, "1 2~ 3", "", "1 3")]
    [InlineData(Queue, "1 2 3~", "", "1 2")]
    [InlineData(Queue, "1 2 3", "2 9", "1 3")]
    [InlineData(Queue + ".tmp", "1 2", "1", "2")]
    public void WhatIsTornOrGoneIsLeftOut(string file, string lines, string removed, string left)
    {
        File.WriteAllLines(PathOf(file), lines.Split(' ').Select(Line));
        if (removed.Length > 0)
            File.WriteAllLines(PathOf(Removed), removed.Split(' '));
        Assert.Equal(left.Split(' '), Load());
        AWSEventQueueStore.Append("new", Json("new"));
        Assert.Equal([.. left.Split(' '), "new"], Load());
        Assert.False(File.Exists(PathOf(Removed)));
    }

    [Fact]
    public void WhatAFullDiskHasCutOffTakesNothingElseAlong()
    {
        // WriteAllText adds no line break, so Append has to begin a line of its own. Otherwise
        // record 2 would be glued to the torn one and lost with it.
        File.WriteAllText(PathOf(Queue), Line("1~"));
        AWSEventQueueStore.Append("2", Json("2"));
        Assert.Equal(["2"], Load());
    }

    [Fact]
    public void NothingComesBackAfterAllWasThrownAway()
    {
        foreach (var file in new[] { Queue, Queue + ".tmp" })
            File.WriteAllLines(PathOf(file), [Line("1")]);
        AWSEventQueueStore.Clear();
        Assert.Empty(Load());
    }

    [Fact]
    public void TheFileIsWrittenAnewWhenTwoHundredAreGone()
    {
        // With 199 of the 205 gone the file still has all its lines. The 200th removal has it
        // rewritten with the last five, 200 to 204.
        var ids = Enumerable.Range(0, 205).Select(static number => $"{number}").ToList();
        ids.ForEach(static id => AWSEventQueueStore.Append(id, Json(id)));
        AWSEventQueueStore.RemoveByIds(ids.GetRange(0, 199));
        AWSEventQueueStore.Finish();
        Assert.Equal(205, File.ReadLines(PathOf(Queue)).Count(static line => line.Length > 0));
        AWSEventQueueStore.RemoveByIds(ids.GetRange(199, 1));
        AWSEventQueueStore.Finish();
        Assert.Equal(ids.Skip(200).Select(Line), File.ReadLines(PathOf(Queue)));
        Assert.False(File.Exists(PathOf(Removed)));
    }
}
