/*
 * Checks how tables of static data are found, loaded, parsed and read back, and what is built on
 * them: unique columns, remote values, time windows, defines, test groups and event conditions.
 * Tests hand text straight to the real parser through Parse, or write files through Content, which
 * points the static Assets.Folder at a folder of the test's own. Where it only matters which
 * tables arrive, Reader stands in for the parser and records them. Dispose puts the folder back,
 * since the setting would otherwise outlive the test.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Tallgrove.Tests.Core;

public sealed class StaticsTests : IDisposable
{
    private readonly Stage _stage = new();
    /// <summary>
    /// Taken when the test object is built, before Content can change the folder.
    /// </summary>
    private readonly string _content = Assets.Folder;

    public void Dispose()
    {
        Assets.Folder = _content;
        _stage.Dispose();
    }

    private static void Parse(string name, string table) => new Parser().ParseStatic(name, Encoding.UTF8.GetBytes(table));

    /// <summary>Content of its own for a test.</summary>
    private static void Content(params (string Name, string Text)[] files)
    {
        // Called without files it only moves the folder and writes nothing, which is how a test
        // gets a missing index.
        Assets.Folder = Path.Combine(Files.DataFolder, "content");
        foreach (var (name, text) in files)
        {
            // Names may hold subfolders, and WriteAllText does not create them.
            var file = Path.Combine(Assets.Folder, name);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, text);
        }
    }

    private sealed class Reader : IParser
    {
        public readonly List<string> Tables = [];

        /// <summary>
        /// A span cannot be kept in a list, so the bytes become text at once. The order of the list
        /// is the order in which tables arrived.
        /// </summary>
        public void ParseStatic(string key, ReadOnlySpan<byte> json) => Tables.Add($"{key} {Encoding.UTF8.GetString(json)}");
    }

    [Fact]
    public void TheIndexSaysWhichVersionOfWhichTable()
    {
        // The index decides, not the highest number: ZoneData_4 exists, but version 3 is asked
        // for. Locale gives its version as text, and Lost has an entry without a file.
        Content(
            ("text/statics/versions.json", """{"ZoneData": 3, "Lost": 1, "Locale": "7"}"""),
            ("text/statics/ZoneData_3.json", "[1]"),
            ("text/statics/ZoneData_4.json", "[2]"),
            ("text/statics/Locale_7.json", "[3]")
        );
        var (reader, isLoaded) = (new Reader(), false);
        Helper.Init(reader);
        Helper.Load(isSuccess => isLoaded = isSuccess);

        // A table that is missing costs an error, yet the load as a whole still succeeds.
        Assert.True(isLoaded);
        Assert.Equal(["ZoneData [1]", "Locale [3]"], reader.Tables);
        Assert.Contains(_stage.Errors, line => line.Contains("Lost", StringComparison.Ordinal));
        // The callback may be null. The second load parses both tables again, so the list grows
        // from 2 to 4.
        Helper.Load(null);
        Assert.Equal(4, reader.Tables.Count);
    }

    [Fact]
    public void WithoutAnIndexNothingIsLoaded()
    {
        Content();
        // Starts as true, so the assertion holds only if the callback really reported false.
        var isLoaded = true;
        Helper.Init(new Reader());
        Helper.Load(isSuccess => isLoaded = isSuccess);
        Assert.False(isLoaded);
    }

    /// <summary>On this machine, for one test. What it does not have is not found.</summary>
    private sealed class Server : IDisposable
    {
        private readonly HttpListener _listener = new();

        public string Address { get; }

        public Server(Dictionary<string, string> pages)
        {
            // Port 0 lets the system choose a free port, which is known only after Start. The
            // probe has to stop before the HttpListener can take the same port.
            using var free = new TcpListener(IPAddress.Loopback, 0);
            free.Start();
            Address = $"http://localhost:{((IPEndPoint)free.LocalEndpoint).Port}";
            free.Stop();
            // HttpListener accepts only prefixes that end in a slash, while Address stays without
            // one so that a path can follow it.
            _listener.Prefixes.Add(Address + "/");
            _listener.Start();
            _listener.BeginGetContext(Answer, pages);
        }

        private void Answer(IAsyncResult request)
        {
            // Closing the listener also completes the pending request, and EndGetContext would
            // then throw.
            if (!_listener.IsListening)
                return;
            var context = _listener.EndGetContext(request);
            var pages = (Dictionary<string, string>)request.AsyncState!;
            // Each BeginGetContext brings a single request, so the next one is asked for before
            // this one is answered. The pages travel along as the async state.
            _listener.BeginGetContext(Answer, pages);
            context.Response.StatusCode = pages.TryGetValue(context.Request.RawUrl!, out var page) ? 200 : 404;
            // An unknown path leaves page null and gets an empty body with the 404.
            context.Response.Close(Encoding.UTF8.GetBytes(page ?? ""), willBlock: false);
        }

        public void Dispose() => _listener.Close();
    }

    [Fact]
    public void AServerBringsNewerTables()
    {
        // One table for each outcome. ZoneData 3 is already on disk and has no page here, Locale 2
        // replaces the local 1, SkillData 5 answers with something that is no table and falls back
        // to the local 1, and Lost is found nowhere. All of it together may leave one error.
        using var server = new Server(
            new()
            {
                ["/grove/versions.json"] = """{"ZoneData": 3, "Locale": 2, "SkillData": 5, "Lost": 1}""",
                ["/grove/Locale/data.json"] = "[new]",
                ["/grove/SkillData/data.json"] = "<html>Please log in</html>",
            }
        );
        Content(
            (
                "Corvane/BuildSetting.asset.json",
                $$"""{ "type": "BuildSettings", "Code": "grove", "StaticDataServer": "{{server.Address}}" }"""
            ),
            ("text/statics/ZoneData_3.json", "[3]"),
            ("text/statics/Locale_1.json", "[1]"),
            ("text/statics/SkillData_1.json", "[1]")
        );
        var (reader, isLoaded) = (new Reader(), false);
        Helper.Init(reader);
        Application.StartRoutine(Helper.Co_LoadFromServer(isSuccess => isLoaded = isSuccess));

        Assert.True(_stage.PlayUntil(() => isLoaded, double.MaxValue));
        Assert.Equal(["ZoneData [3]", "Locale [new]", "SkillData [1]"], reader.Tables);
        Assert.Single(_stage.Errors);
    }

    /// <summary>
    /// Answers the first request with an index and fails every later one. Asked also counts the
    /// requests that fail.
    /// </summary>
    private sealed class SoonGone : HttpMessageHandler
    {
        public int Asked { get; private set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop) =>
            Asked++ == 0
                ? Task.FromResult(
                    new HttpResponseMessage(HttpStatusCode.OK)
                    {
                        Content = new StringContent("""{"ZoneData": 3, "Locale": 2, "SkillData": 5}"""),
                    }
                )
                : throw new HttpRequestException("gone");
    }

    [Fact]
    public void AServerThatGoesSilentIsWaitedForOnce()
    {
        var server = new SoonGone();
        Web.AddHost("tables.localhost", server);
        Content(
            (
                "Corvane/BuildSetting.asset.json",
                """{ "type": "BuildSettings", "Code": "grove", "StaticDataServer": "http://tables.localhost" }"""
            ),
            ("text/statics/ZoneData_1.json", "[1]"),
            ("text/statics/Locale_1.json", "[1]"),
            ("text/statics/SkillData_1.json", "[1]")
        );
        var (reader, isLoaded) = (new Reader(), false);
        Helper.Init(reader);
        Application.StartRoutine(Helper.Co_LoadFromServer(isSuccess => isLoaded = isSuccess));

        Assert.True(_stage.PlayUntil(() => isLoaded, double.MaxValue));
        // Two requests are the index and one failed table. The index names three newer tables, so
        // asking for each of them would make four. All three then come from the local files.
        Assert.Equal((3, 2), (reader.Tables.Count, server.Asked));
    }

    [Fact]
    public void LettersThatAreNoneCostOnlyTheirRow()
    {
        // The byte 0xFF never occurs in UTF-8 and cannot be written in a string literal, so the
        // table is put together from bytes. Each row stands on its own line, and only the damaged
        // one may be lost.
        byte[] table = [.. "[{\"id\":\"int\"},\n{\"id\":1,\"name\":\""u8, 0xFF, .. "\"},\n{\"id\":2,\"name\":\"two\"}]"u8];
        new Parser().ParseStatic("ZoneData", table);

        Assert.Equal([2], DataBase.GetIds<ZoneData>());
        Assert.Single(_stage.Errors);
    }

    [Fact]
    public void LookingUpAllocatesNothing()
    {
        Parse("RemoteConfig", """[{"key":"string"},{"key":"A","value":"12"}]""");
        Parse("ZoneData", """[{"id":"int"},{"id":1}]""");
        // 14 is the id 1, plus 1 for the row found by key, plus the value 12. This first call also
        // does whatever is done only once, so that the next line measures a plain lookup.
        Assert.Equal(14, Look());
        // The static lambda captures nothing and so adds no closure to the count.
        Assert.Equal(0, Allocations.Of(static () => Look()));

        static int Look() =>
            DataBase.Get<ZoneData>(1)!.id + (DataBase.Get<RemoteConfig>("A") is null ? 0 : 1) + RemoteConfigCacher.GetInt("A", 0);
    }

    /// <summary>
    /// Rows are counted from 1 after the header. In the first case 7 stands in rows 2 and 5 and as
    /// "007" in row 8, while the repeated 0 and the "x", which is no int, are not reported. In the
    /// second the type " INT " is still understood, empty keys are passed over, and id comes before
    /// key whatever the header's order. A repeated name is allowed, because that column is not
    /// unique by default.
    /// </summary>
    [Theory]
    [InlineData(
        """[{"id":"int"},{"id":1},{"id":7},{"id":0},{"id":"x"},{"id":7},{"id":0},{"id":"x"},{"id":"007"}]""",
        "[T]\n  id = 7 (row 2, 5, 8)\n"
    )]
    [InlineData(
        """[{"key":"string","id":" INT "},{"key":"a","id":1},{"key":"","id":2},{"key":"a","id":1},{"key":""}]""",
        "[T]\n  id = 1 (row 1, 3)\n  key = a (row 1, 3)\n"
    )]
    [InlineData("""[{"name":"string"},{"name":"a"},{"name":"a"}]""", null)]
    [InlineData("""[{"id":"int"}]""", null)]
    [InlineData("no table", null)]
    public void ValuesThatStandTwiceAreFound(string table, string? expected)
    {
        Assert.Equal(expected is not null, UniqueValidator.HasDuplicates("T", table, out var report));
        Assert.Equal(expected, report);
    }

    [Fact]
    public void TablesCanHaveMoreUniqueColumns()
    {
        // The names id and key come first without being configured. " code " is trimmed, the empty
        // name is dropped, repeated names are listed once, and the rule for the lower-case "t"
        // adds nothing to "T". Without a table name only the common columns remain.
        Content(
            (
                "Corvane/StaticsSettings.asset.json",
                """
                { "type": "StaticsSettings", "commonUniqueColumns": [" code ", "id", ""],
                  "tableRules": [{ "tableName": "T", "uniqueColumns": ["code", "name"] }, { "tableName": "t", "uniqueColumns": ["no"] }] }
                """
            )
        );
        Assert.Equal(["id", "key", "code", "name"], StaticsSettings.GetUniqueColumns("T"));
        Assert.Equal(["id", "key", "code"], StaticsSettings.GetUniqueColumns(null));
    }

    /// <summary>
    /// Both ends of the window belong to it: midnight on 1 May and midnight on 8 May are live. One
    /// minute past the end is only grace, and two hours and one minute past it is neither. Grace
    /// also holds while the window is live. " 01 " switches it on, "true" does not.
    /// </summary>
    [Theory]
    [InlineData("1", "2024/05/01/00/00", true, true)]
    [InlineData(" 01 ", "2024/05/08/00/00", true, true)]
    [InlineData("1", "2024/05/08/00/01", false, true)]
    [InlineData("1", "2024/05/08/02/01", false, false)]
    [InlineData("1", "2024/04/30/23/59", false, false)]
    [InlineData("0", "2024/05/02/00/00", false, false)]
    [InlineData("true", "2024/05/02/00/00", false, false)]
    public void RemoteValuesOpenATimeWindow(string isOn, string now, bool isLive, bool isGrace)
    {
        Parse(
            "RemoteConfig",
            $$"""
            [{"key":"string"},{"key":"ON","value":"{{isOn}}"},{"key":"SD","value":"2024/05/01/00/00"},{"key":"ED","value":"2024/05/08/00/00"},{"key":"GRACE","value":"120"}]
            """
        );
        // The timer gets its clock as a function, so each case can fix the current time.
        var timer = ActiveTimer.CreateFromRemoteConfig("ON", "SD", "ED", "GRACE", () => TimeUtil.ParseDateTime(now));

        Assert.Equal((isLive, isGrace), (timer.IsLivePeriod(), timer.IsGracePeriod()));
        timer.SetEnd();
        timer.ForceActive_ForCheat();
        // Forcing makes a timer live even after SetEnd, except for MIN_TIMER, which has to stay as
        // it is.
        Assert.Equal(timer != ActiveTimer.MIN_TIMER, timer.IsLivePeriod());
        Assert.False(ActiveTimer.MIN_TIMER.IsGracePeriod());
    }

    [Theory]
    [InlineData(-1, "A")]
    [InlineData(0.99, "A")]
    [InlineData(1, "C")]
    [InlineData(4, "C")]
    [InlineData(99, "C")]
    public void WeightsDecideWhatIsDrawn(double point, string expected)
    {
        var picker = new WeightedRandomPicker<string>();
        picker.Add("B", 0);
        // B has weight 0, so there is nothing to draw from and the result is null.
        Assert.Null(picker.RandomPick());
        picker.Add("A", 5);
        picker.Add("C", 3);
        // ModifyWeight sets the weight and does not add to it. A now covers 0 up to 1 and C covers
        // 1 up to 4, so 0.99 draws A and 1 draws C. Points outside, such as -1 and 99, go to the
        // nearest end. With 5 + 1 for A, point 1 would still draw A.
        picker.ModifyWeight("A", 1);
        Assert.Equal(expected, picker.RandomPick(point));
        Complaints.None(_stage.Errors);
        picker.Add("A", 9);
        picker.ModifyWeight("A", -1);
        picker.Remove("D");
        // Adding a name twice, a negative weight and removing an unknown name cost one error each
        // and leave the weights alone, so the same point draws the same name.
        Assert.Equal(3, _stage.Errors.Count());
        Assert.Equal(expected, picker.RandomPick(point));
    }

    [Fact]
    public void DefinesAreReadByKey()
    {
        Parse("StaticDefine", """[{"key":"string"},{"key":"REVIVE_COST","value":"50"},{"key":"SHARE","value":"0.25"}]""");
        WrappedStaticDefine.ApplyOverride("REVIVE_COST", "60");

        Assert.Equal(50, DefineHelper.GetDefineInt("REVIVE_COST"));
        Assert.True(WrappedStaticDefine.HasOverride("REVIVE_COST"));
        WrappedStaticDefine.ClearAll();
        Assert.False(WrappedStaticDefine.HasOverride("REVIVE_COST"));
        // A key without a row gives 0.
        Assert.Equal(
            (50, 0.25f, 0),
            (DefineHelper.GetDefineInt("REVIVE_COST"), DefineHelper.GetDefineFloat("SHARE"), DefineHelper.GetDefineInt("NOBODY"))
        );
    }

    [Fact]
    public void PlayersStayInTheirGroupUntilAnotherIsFetched()
    {
        // Nothing is stored yet, so the group comes from the remote value 3.
        Parse("RemoteConfig", """[{"key":"string"},{"key":"AB_TEST_ID","value":"3"}]""");
        Parse("ABTestData", """[{"id":"int"},{"id":3,"level_exp_group":2},{"id":101,"level_exp_group":1}]""");
        Assert.Equal(2, StaticsABTestHelper.GetABTestDef()!.LevelExpGroup);

        // A stored group goes before the remote value. Group 7 has no row, and the result is then
        // the 1 that row 101 holds.
        Preferences.Set("qeth_ati", 7);
        Assert.Equal(7, StaticsABTestHelper.ABTestID);
        Assert.Equal(1, StaticsABTestHelper.GetABTestDef()!.LevelExpGroup); // nobody filled group 7
        Complaints.None(_stage.Errors);

        App.MarkRemoteConfigDone("failure"); // without a network the player stays in the group
        Assert.Equal((7, 7), (StaticsABTestHelper.ABTestID, Preferences.GetInt("qeth_ati")));

        // A successful fetch moves the player to group 3 and stores it.
        App.MarkRemoteConfigDone("success");
        Assert.Equal((3, 3), (StaticsABTestHelper.ABTestID, Preferences.GetInt("qeth_ati")));
        // Changing the remote value and clearing its cache is not enough to move the player,
        // because no fetch was reported since.
        DataBase.Get<RemoteConfig>("AB_TEST_ID")!.value = "5";
        RemoteConfigCacher.Clear();
        Assert.Equal(3, StaticsABTestHelper.ABTestID);
    }

    private sealed record Happened(EGlobalEventType GlobalEventType, int EventParam, int AccumulatedCount) : IEventInfo
    {
        public int LastIncreasedCount => 1;
    }

    /// <summary>
    /// Group 8 matches if either of its rows does. The first wants param 5 and a count of at least
    /// 10, so a count of 9 or a param of 4 fails. Collect meets the second, which names no param
    /// and needs a count of 1. Unknown meets neither, however high its count.
    /// </summary>
    [Theory]
    [InlineData(EGlobalEventType.Kill, 5, 10, true)]
    [InlineData(EGlobalEventType.Kill, 5, 9, false)]
    [InlineData(EGlobalEventType.Kill, 4, 10, false)]
    [InlineData(EGlobalEventType.Collect, 0, 1, true)]
    [InlineData(EGlobalEventType.Unknown, 0, 99, false)]
    public void OneConditionOfAGroupIsEnough(EGlobalEventType type, int param, int count, bool isMatched)
    {
        Parse(
            "EventConditionData",
            """
            [{"id":"int"},{"id":1,"group_id":8,"event_type":2,"event_param":5,"min_event_count":10},{"id":2,"group_id":8,"event_type":3,"min_event_count":1},
            {"id":3,"group_id":9,"event_type":3,"event_param":4}]
            """
        );
        Assert.Equal(isMatched, StaticsEventCondition.GetGroup(8)!.IsMatched(new Happened(type, param, count)));
        Assert.Null(StaticsEventCondition.GetGroup(7));
    }
}
