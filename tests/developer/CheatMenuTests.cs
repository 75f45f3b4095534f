/*
 * Checks the developer menu through its own view: rows are registered with callbacks, Open shows
 * the menu and picks a group by its label, and Press runs the button of a row found there.
 * Callbacks write into a shared list, which the tests compare with what was set. Other tests cover
 * the stored menu data and the emptying of the data folder.
 */
namespace Tallgrove.Tests.Developer;

public sealed class CheatMenuTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly List<string> _calls = [];

    private static CheatManager<ECheatGroup> Menu => CheatManager<ECheatGroup>.Instance;

    public CheatMenuTests() => Tools.OpenLayouts();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The expected numbers are fixed because string.GetHashCode differs between .NET processes; a
    /// key hashed that way would not be found again after a restart.
    /// </summary>
    [Theory]
    [InlineData("", 371857150)]
    [InlineData("abc", 1099313834)]
    [InlineData("AppInfo_Canvas Alpha", -171346414)]
    public void WhatWasSetIsFoundAgainInEveryRun(string key, int hash) => Assert.Equal(hash, CheatMetaData.Hash(key));

    [Fact]
    public void RowsComeBackAsTheyWereLeft()
    {
        int Register() => Menu.RegisterCheckBox(ECheatGroup.View, "Lamp", "", isOn => _calls.Add(isOn.ToString()), isFirstCall: true);
        var first = Register();
        Assert.Empty(_calls);

        Press("View", nameof(CheatItemCheckBox));
        Assert.Equal(["True"], _calls);
        // A row that still stands refuses its twin with -1. Once the rows are cleared, the same
        // registration gets a higher id and the callback hears the stored True without another
        // press.
        Assert.Equal(-1, Register());
        Menu.UnRegisterAll();

        Assert.True(Register() > first);
        Assert.Equal(["True", "True", "True"], _calls);
    }

    [Fact]
    public void AMenuThatCannotBeReadBeginsEmpty()
    {
        File.WriteAllText(Path.Combine(Files.DataFolder, "cheat_metafile.json"), "{ broken");

        Menu.Show();

        Assert.True(Menu.IsCheatViewVisible);
        Assert.Contains("Failed to load CheatMetaData", Assert.Single(_stage.Errors));
    }

    [Fact]
    public void ADropdownAnswersOnlyForOptionsThatItHas()
    {
        // Index 9 is past the two options and ends at the last one, so "green" is reported both at
        // registration and by the press.
        Menu.RegisterDropdown(ECheatGroup.View, "Colour", "", ["red", "green"], _calls.Add, defaultIndex: 9, isFirstCall: true);
        Press("View", nameof(CheatItemDropdown));

        Assert.Equal(["green", "green"], _calls);
        Assert.Equal(-1, Menu.RegisterDropdown(ECheatGroup.View, "Nothing", "", [], _calls.Add));
    }

    [Fact]
    public void ListsKeepTheirLines()
    {
        Menu.RegisterInputField(ECheatGroup.View, "List", "", _calls.Add, hasManyLines: true);
        var row = Open("View", nameof(CheatItemInputField));
        row.GetInChildren<InputField>()!.Enter();
        _stage.Hand.Type("a\nb");
        // The typed text needs a frame to reach the field before the button reads it.
        _stage.Frame();
        row.GetInChildren<Button>()!.Press();

        Assert.Equal(["a\nb"], _calls);
    }

    [Fact]
    public void AResetEmptiesOnlyAFolderThatIsOurs()
    {
        var folder = Files.DataFolder;
        var elsewhere = Directory.CreateTempSubdirectory();
        File.WriteAllText(Path.Combine(elsewhere.FullName, "letter"), "dear");
        // The link leads out of the data folder: emptying must remove the link itself and leave
        // the letter behind it alone.
        if (!OperatingSystem.IsWindows()) // it lets hardly anybody make links
            Directory.CreateSymbolicLink(Path.Combine(folder, "link"), elsewhere.FullName);
        File.WriteAllText(Path.Combine(folder, "game"), "old");

        // An unclaimed folder is refused and keeps its files. After the claim the same call
        // succeeds, and "running" is the one entry left.
        Assert.False(Files.EmptyDataFolder());
        Assert.True(File.Exists(Path.Combine(folder, "game")));

        Assert.Equal(FolderClaim.Ours, Files.ClaimDataFolder());
        Assert.True(Files.EmptyDataFolder());
        Assert.Equal(["running"], Directory.EnumerateFileSystemEntries(folder).Select(Path.GetFileName));
        Assert.True(File.Exists(Path.Combine(elsewhere.FullName, "letter")));
        elsewhere.Delete(recursive: true);
    }

    /// <summary>Runs the only row of that kind.</summary>
    private static void Press(string group, string row) => Open(group, row).GetInChildren<Button>()!.Press();

    private static SceneObject Open(string group, string row)
    {
        Menu.Show();
        var view = SceneObject.Find<CheatView>()!;
        List<CheatGroupButton> groups = [];
        view.Object.GetAllInChildren(groups);
        groups.Single(button => button.GetInChildren<Label>()!.Text == group).GetInChildren<Button>()!.Press();
        // Rows bear the name of their view type, so Single fails when a group holds two rows of
        // one kind.
        return view.CheatItemViewParent.Children.Single(child => child.Name == row);
    }
}
