/*
 * Checks how Assets finds, makes, shares and frees content. Each test writes small files through
 * Content, asks Assets for them by path without ending, and compares the answers with what the
 * stage has recorded. Further tests cover loading in the background, bundles, the check over all
 * content, and settings files that fill plain classes such as Menu.
 */
namespace Corvane.Engine.Tests;

public sealed class AssetsTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly Content _content = new();

    public void Dispose()
    {
        _stage.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void Missing_is_a_normal_answer_with_one_line()
    {
        _content.Write("Rows.json", "[]");

        Assert.Null(Assets.Load<SceneObject>("Nowhere/Thing"));
        // Rows is there, but not as a Hoard: a path counts only together with the type asked for.
        Assert.Null(Assets.Load<Hoard>("Rows"));
        Assert.Equal(["There is no SceneObject \"Nowhere/Thing\"", "There is no Hoard \"Rows\""], _stage.Lines.Select(line => line.Text));
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void Further_names_give_the_same_asset()
    {
        // The left name is the further one, the right name is where the file really is.
        _content.Write("aliases.json", """{ "Shop/Rows": "Rows" }""");
        _content.Write("Rows.json", "[]");

        Assert.Same(Assets.Load<RawFile>("Rows"), Assets.Load<RawFile>("Shop/Rows"));
    }

    [Theory]
    [InlineData("Faces/Ball", true)]
    [InlineData("Faces/Small_Ball", true)]
    [InlineData("Faces/Nobody", false)]
    [InlineData("Other/Ball", false)]
    public void Whoever_has_a_template_or_model_has_a_portrait(string path, bool isThere)
    {
        // The longest matching beginning wins: Faces/Small_Ball becomes Things/Ball. By the
        // shorter one it would become Things/Small_Ball, which is not there.
        _content.Write("portraits.json", """{ "Faces/": "Things/", "Faces/Small_": "Things/ crop=.5,.5,.5" }""");
        _content.Write("Things/Ball.model.xml", """<Model><Ball at="0 0 0" size="1 1 1" /></Model>""");

        Assert.Equal(isThere, Assets.Has(path));
        Assert.Equal(isThere, Assets.Load<Sprite>(path) is { Size.X: > 0 });
        // Asking twice gives one and the same sprite; for the paths without a portrait both
        // answers are null.
        Assert.Same(Assets.Load<Sprite>(path), Assets.Load<Sprite>(path));
    }

    [Fact]
    public void The_background_calls_back_once_on_the_main_thread()
    {
        _content.Write("Rows.json", "[]");
        var answers = new List<(RawFile?, int)>();

        Assets.LoadInBackground<RawFile>("Rows", rows => answers.Add((rows, Environment.CurrentManagedThreadId)));
        Assets.LoadInBackground<RawFile>("Nowhere", rows => answers.Add((rows, Environment.CurrentManagedThreadId)));

        // No answer may come from inside the call itself, not even for a file that is not there.
        Assert.Empty(answers);
        Assert.True(_stage.PlayUntil(() => answers.Count == 2));
        // Gives a second, wrong call the time to arrive before the answers are compared.
        _stage.Play(0.1);
        // The two answers may come in either order, so sorting puts the null first.
        Assert.Equal([null, Assets.Load<RawFile>("Rows")], answers.Select(answer => answer.Item1).OrderBy(rows => rows is not null));
        Assert.All(answers, answer => Assert.Equal(Environment.CurrentManagedThreadId, answer.Item2));
    }

    [Fact]
    public void A_bundle_loads_like_all_else_once_it_is_open()
    {
        _content.Write("bundles/winter/Snow/Rows.json", "[1]");
        _content.Write("Common/Rows.json", "[2]");
        var file = Path.Combine(Files.DataFolder, "winter.zip");
        // Packs what lies below bundles/winter, under paths without that beginning, and adds the
        // named file from outside it.
        Assets.PackBundle("winter", file, "Common/Rows.json");
        var bytes = File.ReadAllBytes(file);
        // Another file time must not change the zip: the same content has to pack to the same
        // bytes.
        File.SetLastWriteTimeUtc(Path.Combine(Assets.Folder, "Common/Rows.json"), DateTime.UnixEpoch);
        Assets.PackBundle("winter", file, "Common/Rows.json");
        Assert.Equal(bytes, File.ReadAllBytes(file));

        // Lying in the bundles folder is not enough; the path exists only once the zip is open.
        Assert.False(Assets.Has("Snow/Rows"));
        Assert.True(Assets.OpenBundle(file));
        Assert.Equal("[1]", Assets.Load<RawFile>("Snow/Rows")!.Text);

        File.WriteAllText(file + "2", "no zip");
        Assert.False(Assets.OpenBundle(file + "2"));
        Assert.Single(_stage.Errors);
    }

    [Fact]
    public void What_somebody_holds_is_not_freed()
    {
        _content.Write("Held.json", "[]");
        _content.Write("Loose.json", "[]");
        var held = Assets.Load<RawFile>("Held");
        // Only a weak reference comes back, so nothing in this test holds the asset when
        // FreeUnused runs.
        var loose = Load("Loose");

        Assets.FreeUnused();

        // Using held after the call also keeps the collector from taking it earlier.
        Assert.Same(held, Assets.Load<RawFile>("Held"));
        Assert.False(loose.TryGetTarget(out _));

        // Inlined, the loaded asset could live on in the test's own frame and never be freed.
        [System.Runtime.CompilerServices.MethodImpl(System.Runtime.CompilerServices.MethodImplOptions.NoInlining)]
        static WeakReference<RawFile> Load(string path) => new(Assets.Load<RawFile>(path)!);
    }

    [Fact]
    public void The_check_finds_what_would_only_be_missed_in_play()
    {
        _content.Write("Nest.object.xml", "<Object>\n<Model path='Nets' /></Object>");
        _content.Write("Shop.veiw.xml", "<View />");
        _content.Write("aliases.json", """{ "Egg": "Gone" }""");

        // Sorted by character code, so the answer does not depend on the order of the search;
        // capitals come before "aliases".
        Assert.Equal(
            [
                "Nest.object.xml:2: <Model> Path: there is no \"Nets\"",
                "Shop.veiw.xml: no kind of content ends like that",
                "aliases.json: \"Egg\" leads to \"Gone\", which is not there",
            ],
            Assets.Check().Order(StringComparer.Ordinal)
        );
    }

    [Fact]
    public void Settings_hold_derived_records_and_tables()
    {
        // The byte order mark before the brace must neither stop the reading nor shift the line
        // numbers in the messages.
        _content.Write(
            "Menu.asset.json",
            "\uFEFF"
                + """
                {
                  "type": "Menu",
                  "Dishes": [ { "type": "Soup", "Price": 2, "IsHot": true }, { "Price": 3 } ],
                  "Guests": { "CargoBot": 4 },
                  "Chef": "nobody knows him",
                  "Best": { "Price": "dear" }
                }
                """
        );

        var menu = Assets.Load<Menu>("Menu")!;

        // "type" picks the derived class; the second dish names none and becomes a plain Dish.
        Assert.True(((Menu.Soup)menu.Dishes[0]).IsHot);
        Assert.Equal((3, 4), (menu.Dishes[1].Price, menu.Guests[BotCategory.CargoBot]));
        // Each mistake costs only its own member: the menu still loads, and both lines are
        // reported.
        Assert.Equal(
            ["Menu.asset.json:5: \"Chef\" is no member of Menu", "Menu.asset.json:6: \"Price\" \"dear\" is no whole number that fits"],
            _stage.Errors
        );
    }
}

/// <summary>
/// Filled from Menu.asset.json by member name. Fields and init properties both take values, and the
/// names of enum members serve as table keys.
/// </summary>
public sealed class Menu
{
    public class Dish
    {
        public int Price { get; init; }
    }

    public sealed class Soup : Dish
    {
        public bool IsHot { get; init; }
    }

    public Dish[] Dishes = [];
    public Dictionary<BotCategory, int> Guests = [];
    public Dish? Best;
}
