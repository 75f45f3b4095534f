/*
 * Checks that JSON tables become typed rows, and that rows, typed definitions, translated texts
 * and remote values can be read back from them. Parse feeds the text to the parser, and the
 * lookups then go through static classes, so a table has to be parsed before it is read. The first
 * row of a table is a header that gives column types and never counts as data. Stage collects the
 * errors that bad input leaves behind.
 */
using System.Text;

namespace Tallgrove.Tests.Core;

public sealed class TableTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    private static void Parse(string name, string table) => new Parser().ParseStatic(name, Encoding.UTF8.GetBytes(table));

    [Fact]
    public void RowsAreFoundByIdAndKey()
    {
        // Two rows share id 5: the later one wins by id, yet both stay reachable by key. Id 0 is
        // not stored as an id, so the count is 1, but that row is found by its key and has an
        // empty name. The texts " 12 " and "12.9" both become 12, and an unknown column is
        // ignored.
        Parse(
            "ZoneData",
            """
            [{"id": "int", "key": "string", "name": "string"},
            {"id": 5, "key": "a", "name": "one", "unlock_level": " 12 "},
            {"id": 5, "key": "b", "name": "two", "unlock_level": "12.9", "unheard_of": [1]},
            {"id": 0, "key": "c"}]
            """
        );
        Assert.Equal("two", DataBase.Get<ZoneData>(5)!.name);
        Assert.Equal(("one", 12), (DataBase.Get<ZoneData>("a")!.name, DataBase.Get<ZoneData>("a")!.unlock_level));
        Assert.Equal(12, DataBase.Get<ZoneData>(5)!.unlock_level);
        Assert.Equal("", DataBase.Get<ZoneData>("c")!.name);
        Assert.Null(DataBase.Get<ZoneData>(0));
        Assert.Equal(1, DataBase.GetCount<ZoneData>());
    }

    /// <summary>
    /// The cell goes into the JSON as it stands, so the last two cases are texts: an empty one is
    /// false, and "0" is true.
    /// </summary>
    [Theory]
    [InlineData("true", true)]
    [InlineData("FALSE", false)]
    [InlineData("\"\"", false)]
    [InlineData("\"0\"", true)]
    public void Flags(string cell, bool expected)
    {
        // A table without even a header has to leave an error that names it.
        Parse("BuffRVData", "[]");
        Parse("AllySlotData", $$"""[{"id":"int"},{"id":1,"is_popup_active":{{cell.ToLowerInvariant()}}}]""");
        Assert.Equal(expected, DataBase.Get<AllySlotData>(1)!.is_popup_active);
        Assert.Contains(_stage.Errors, line => line.Contains("Static - BuffRVData"));
    }

    [Fact]
    public void ABrokenRowCostsOnlyItself()
    {
        Parse(
            "ZoneData",
            """
            [{"id": "int"},
            {"id": 1, "name": "one"},
            {"id": 2, "name": "two},
            {"id": 3, "name": "three"}]
            """
        );
        Assert.Equal([1, 3], DataBase.GetIds<ZoneData>());
        Assert.Contains(_stage.Errors, line => line.Contains("ZoneData, line 3"));
    }

    private sealed class ZoneDef(ZoneData row) : DefBase<ZoneData>(row)
    {
        public bool IsProcessed;

        /// <summary>
        /// Flips the flag instead of setting it, so a second run on the same definition would show
        /// as false.
        /// </summary>
        public override void ExcutePostProcessing() => IsProcessed = !IsProcessed;
    }

    private sealed class Zones : StaticsBase<Zones, ZoneDef, ZoneData>
    {
        protected override ZoneDef GenerateDef(ZoneData rawData) => new(rawData);
    }

    [Fact]
    public void TypedTablesAreMadeOnFirstUse()
    {
        Assert.Empty(Zones.GetAll()); // too early, and no reason to stay empty
        Parse("ZoneData", """[{"id":"int","key":"string"},{"id":3,"key":"x"},{"id":4}]""");
        Assert.Equal(2, Zones.GetAll().Count);
        // Id and key lead to the same object, not to two definitions of one row.
        Assert.Same(Zones.Get(3), Zones.Get("x"));
        Assert.False(Zones.IsValid);
        Assert.True(Zones.TryPostProcessing());
        Assert.True(Zones.IsValid && Zones.Get(3)!.IsProcessed); // once, though it has an id and a key
        Zones.TryRelease();
        Assert.False(Zones.TryPostProcessing());
    }

    [Fact]
    public void TextsComeInThePlayersLanguage()
    {
        // The JSON holds an escaped backslash followed by n, so the cell contains those two
        // characters and the line break is made when the text is looked up.
        Parse("Locale", """[{"key":"string"},{"key":"HELLO","en":"Hi\\n{0}","ko":"안녕 {0}"}]""");
        Assert.Equal("Hi\nNib", "HELLO".Locale("Nib"));
        App.Language = SystemLanguage.Korean;
        Assert.Equal("안녕 Nib", "HELLO".Locale("Nib"));
        // A key without a text comes back as itself.
        Assert.Equal("NOBODY", "NOBODY".Locale());
    }

    [Fact]
    public void RemoteValuesKeepTheirFirstMeaningUntilCleared()
    {
        Parse(
            "RemoteConfig",
            """[{"key":"string"},{"key":"A","value":"12"},{"key":"B","value":"abc"},{"key":"D","value":"2024/05/01/10/30"}]"""
        );
        Assert.Equal(12, RemoteConfigCacher.GetInt("A", 5));
        Assert.Equal(5, RemoteConfigCacher.GetInt("B", 5));
        // B is no number, so the first fallback, 5, was remembered and the 7 is not used.
        Assert.Equal(5, RemoteConfigCacher.GetInt("B", 7));
        Assert.Equal(7, RemoteConfigCacher.GetInt("C", 7));
        Assert.Equal(new DateTime(2024, 5, 1, 10, 30, 0), RemoteConfigCacher.GetDateTime("D", null, default));
        DataBase.Get<RemoteConfig>("A")!.value = "13";
        // The row has changed, but the value read first counts until Clear.
        Assert.Equal(12, RemoteConfigCacher.GetInt("A", 5));
        RemoteConfigCacher.Clear();
        Assert.Equal(13, RemoteConfigCacher.GetInt("A", 5));
        // Takes either the key of a remote value or a plain number, with blanks around it.
        Assert.True(RemoteConfigExtensions.TryResolveConfigInt(" A ", out var value) && value == 13);
        Assert.True(RemoteConfigExtensions.TryResolveConfigInt(" 42 ", out value) && value == 42);
    }
}
