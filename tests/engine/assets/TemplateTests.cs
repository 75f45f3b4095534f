/*
 * Writes small object files into a temporary content folder, loads them through Assets and checks
 * what arrives, what Templates.Copy carries over and which complaints the Stage collects. Hoard is
 * the component that most of the files describe: it has marked and unmarked members, so a test can
 * see which of them a copy takes along. Each case has its own Stage and Content, and Dispose takes
 * the Stage down while Assets.Folder still points at the temporary directory.
 */
namespace Corvane.Engine.Tests;

public sealed class Hoard : SceneComponent
{
    /// <summary>
    /// A plain class, neither component nor scene object. Its members carry no Set mark, yet they
    /// are filled from the file and copied along with the room.
    /// </summary>
    public sealed class Room
    {
        public SceneObject? Door;
        public int Level { get; set; }
        public Room? Next { get; set; }
    }

    [Set]
    private List<Room> _rooms = [];

    [Set]
    private SceneObject[] _guards = [];

    [Set]
    private Room? _hall;

    [Set]
    public LayerMask Thieves { get; set; }

    [Set]
    public int Gold
    {
        get => field;
        // Each write raises Counts, so a copy with 1 there had its Gold set once through this
        // setter and did not inherit the original's count.
        set => (field, Counts) = (value, Counts + 1);
    }

    /// <summary>
    /// This and the next two members have no Set mark, and a copy is expected to start without
    /// their values.
    /// </summary>
    public int Counts;
    public int Visitors;
    public event Action? Robbed;

    public IReadOnlyList<Room> Rooms => _rooms;
    public SceneObject[] Guards => _guards;
    public Room? Hall
    {
        get => _hall;
        set => _hall = value;
    }
    public bool HasListeners => Robbed is not null;
}

public sealed class TemplateTests : IDisposable
{
    /// <summary>
    /// A # refers to an object of this file by its name or path, even one that is declared further
    /// down. Repeated _rooms elements each add an entry to the list, while _guards takes several
    /// references in one attribute and keeps their order: Ape before Bat, though Bat is declared
    /// first.
    /// </summary>
    private const string Cave = """
        <Object name="Cave">
          <Hoard Gold="7" Thieves="Player Ally" _guards="#Ape #Bat">
            <_rooms Door="#Door" Level="2" />
            <_rooms Level="3" />
            <_hall Door="#Ape/Club" />
          </Hoard>
          <Object name="Door" /><Object name="Bat" />
          <Object name="Ape"><Object name="Club" /></Object>
        </Object>
        """;

    private readonly Stage _stage = new();
    private readonly Content _content = new();

    public void Dispose()
    {
        _stage.Dispose();
        _content.Dispose();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Copies_refer_to_their_own_parts(bool isFromLiveObject)
    {
        _content.Write("Cave.object.xml", Cave);
        var outside = new SceneObject("outside");
        var original = Assets.Load<Hoard>("Cave")!;
        if (isFromLiveObject)
            original = Templates.Copy(original);
        // The original is changed after loading, so the copy has to follow its present state.
        // Visitors and the listener must stay behind, a Door outside the copied tree must stay the
        // same object, and Next makes a circle that copying has to survive.
        original.Visitors = 3;
        original.Robbed += () => { };
        original.Hall!.Door = outside;
        original.Hall.Next = original.Hall;

        var copy = Templates.Copy(original);

        Assert.Equal((7, 1, 0, false), (copy.Gold, copy.Counts, copy.Visitors, copy.HasListeners));
        Assert.Equal(LayerMask.Of("Player", "Ally"), copy.Thieves);
        Assert.Equal([copy.Object.Child("Ape")!, copy.Object.Child("Bat")!], copy.Guards);
        Assert.Equal((copy.Object.Child("Door"), 2), (copy.Rooms[0].Door, copy.Rooms[0].Level));
        Assert.Equal((null, 3), (copy.Rooms[1].Door, copy.Rooms[1].Level));
        Assert.Equal(outside, copy.Hall!.Door);
        // The circle closes on the copy's own hall, not on the original's.
        Assert.Same(copy.Hall, copy.Hall.Next);
        copy.Rooms[1].Level = 4;
        Assert.Equal(3, original.Rooms[1].Level);
        Complaints.None(_stage.Errors);
    }

    private sealed class Proud : SceneComponent
    {
        /// <summary>
        /// The initializer fills the backing field without running the setter, so adding the
        /// component does not throw. Writing the value to a copy named Cave does.
        /// </summary>
        [Set]
        public string Motto
        {
            get;
            set => field = Object.Name == "" ? value : throw new FormatException("nobody tells me what to say");
        } = "";
    }

    [Fact]
    public void What_a_member_refuses_spoils_no_copy()
    {
        var cave = new SceneObject("Cave");
        cave.Add<Proud>();
        cave.Add<Hoard>().Gold = 7;
        // Hoard was added after Proud and still gets its Gold: the refused member costs one
        // complaint, which names object and member, and nothing more.
        Assert.Equal(7, cave.Copy().Get<Hoard>()!.Gold);
        Assert.Contains("Cave, Motto", Assert.Single(_stage.Errors));
    }

    [Fact]
    public void A_copy_in_a_file_changes_what_it_names_and_keeps_the_rest()
    {
        _content.Write("Cave.object.xml", Cave);
        _content.Write(
            "Caves/Deep.object.xml",
            """
            <Copy path="Cave" name="Deep" pos="0 -9 0">
              <Hoard Gold="70" />
              <Object name="Ape" scale="2"><Object name="Hat" /></Object>
            </Copy>
            """
        );

        var deep = Assets.Load<Hoard>("Caves/Deep")!;

        // Name, position and Gold come from the copying file, the two rooms from Cave.
        Assert.Equal(("Deep", -9, 70, 2), (deep.Name, deep.Object.LocalPosition.Y, deep.Gold, deep.Rooms.Count));
        // The Hoard element changes the component that is already there. A second one would make
        // two.
        Assert.Single(deep.Object.Components);
        // The Ape named again is the same Ape: it keeps its Club, and the Hat is added behind it.
        Assert.Equal(["Club", "Hat"], deep.Guards[0].Children.Select(child => child.Name));
        Assert.Equal(7, Assets.Load<Hoard>("Cave")!.Gold);
    }

    [Theory]
    [InlineData("<Hoard Gould='1' />", "<Hoard> has no 'Gould'")]
    [InlineData("<Hoard Gold='much' />", "<Hoard> Gold: \"much\" is no whole number that fits")]
    [InlineData("<Hoard Thieves='Cat' />", "<Hoard> Thieves: there is no layer \"Cat\"")]
    [InlineData("<Hoard _guards='#Nobody' />", "<Hoard> there is no #Nobody in this file")]
    [InlineData("<Hoard><_cellars /></Hoard>", "<_cellars> is no member of Hoard")]
    [InlineData("<Horde />", "<Horde> is no component")]
    [InlineData("<Copy path='Nowhere' />", "<Copy> there is no template \"Nowhere\"")]
    [InlineData("<Object size='1' />", "<Object> has no 'size'")]
    public void A_mistake_is_told_with_its_line_and_spoils_nothing_else(string wrong, string problem)
    {
        _content.Write("Thing.object.xml", $"<Object>\n{wrong}\n<Object name=\"Rest\" /></Object>");

        Assert.NotNull(Assets.Load<SceneObject>("Thing")!.Child("Rest"));
        Assert.Equal(["Thing.object.xml:2: " + problem], _stage.Errors);
    }

    [Theory]
    [InlineData("<Object><Copy path='Thing' /></Object>", "Thing.object.xml contains itself")]
    [InlineData("<Object>\n<Object></Object>", "Thing.object.xml:2: ")]
    public void What_cannot_be_read_is_missing(string text, string problem)
    {
        _content.Write("Thing.object.xml", text);

        var thing = Assets.Load<SceneObject>("Thing");

        // Both outcomes are accepted, no object at all or one without children. Only the beginning
        // of the first complaint is fixed, since more may follow.
        Assert.True(thing is null || thing.Children.Count == 0);
        Assert.StartsWith(problem, _stage.Errors.First());
    }
}
