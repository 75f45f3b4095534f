/*
 * Guards what is shipped and what is saved. One test uses reflection and the asset folder to show
 * that neither game assembly refers to the tools and that none of the tools' view layouts lies
 * among the assets. The other sends a snapshot's description through JSON and back.
 */
using System.Reflection;
using System.Text.Json;

namespace Tallgrove.Tests.Developer;

public sealed class ReleaseTests
{
    [Fact]
    public void PlayersGetNothingOfTheMakersTools()
    {
        Assembly[] game = [typeof(Desktop.DesktopGame).Assembly, typeof(GameManager).Assembly];
        Assert.All(
            game,
            static part =>
                Assert.DoesNotContain(part.GetReferencedAssemblies(), static name => name.Name == typeof(Tools).Assembly.GetName().Name)
        );

        // Layouts are matched by type name: a UIBase type X in the tools' assembly stands for
        // X.view.xml.
        var views = typeof(Tools)
            .Assembly.GetTypes()
            .Where(static type => type.IsAssignableTo(typeof(UIBase)))
            .Select(static type => type.Name + ".view.xml")
            .ToHashSet();
        // With an empty set the next check would pass without proving anything.
        Assert.NotEmpty(views);
        Assert.DoesNotContain(
            Directory.EnumerateFiles(Assets.Folder, "*.view.xml", SearchOption.AllDirectories).Select(Path.GetFileName),
            name => views.Contains(name!)
        );
    }

    [Fact]
    public void ACopysDateIsReadAsItWasWritten()
    {
        var made = new SaveDataSnapshotData("Before the boss", "1") { Path = "somewhere" };
        var text = JsonSerializer.Serialize(made);
        // Path is left out of the JSON, while the date must come back equal.
        Assert.DoesNotContain("somewhere", text, StringComparison.Ordinal);
        Assert.Equal(made.CreatedDate, JsonSerializer.Deserialize<SaveDataSnapshotData>(text)!.CreatedDate);
        // An empty date reads as DateTime.MinValue instead of throwing.
        Assert.Equal(DateTime.MinValue, JsonSerializer.Deserialize<SaveDataSnapshotData>("""{"_createdDate":""}""")!.CreatedDate);
    }
}
