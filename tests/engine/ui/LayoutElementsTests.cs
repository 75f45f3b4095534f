/*
 * Checks how the attributes in view files turn into places on the canvas. Show writes a view
 * around the given elements, with a sprite and a second view they may refer to, then loads it,
 * copies it onto the Screen's canvas and runs a frame. The tests read the bounds of the copy's
 * elements, so they cover the whole way from text to finished layout.
 */
namespace Corvane.Engine.Tests;

public sealed class LayoutElementsTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly Content _content = new();

    public void Dispose()
    {
        _screen.Dispose();
        _content.Dispose();
    }

    private SceneObject Show(string elements)
    {
        _content.Write("Test.view.xml", $"<Fragment size=\"400 300\">{elements}</Fragment>");
        _content.Write("Box.svg", "<svg width=\"40\" height=\"30\"/>");
        _content.Write("Part.view.xml", "<Fragment size=\"50 60\"><Group stretch=\"5\" /></Fragment>");
        var view = Assets.Load<SceneObject>("Test")!.Copy(_screen.Canvas);
        _screen.Stage.Frame();
        // An error noted by the stage fails the test here, before it can show up as a mere wrong
        // place.
        Complaints.None(_screen.Stage.Errors);
        return view;
    }

    [Theory]
    [InlineData("""<Group />""", "0 0 400 300")]
    [InlineData("""<Group size="40 20" />""", "180 140 40 20")]
    [InlineData("""<Group at="top left" size="40 20" pos="10 -5" />""", "10 275 40 20")]
    [InlineData("""<Group at="bottom" size="40 20" pos="0 8" />""", "180 8 40 20")]
    [InlineData("""<Group stretch="8" />""", "8 8 384 284")]
    [InlineData("""<Group stretch="1 2 3 4" />""", "1 4 396 294")]
    [InlineData("""<Group at="top" wide="10 20" height="50" />""", "10 250 370 50")]
    [InlineData("""<Group at="right" tall="10" width="50" pos="-5 0" />""", "345 10 50 280")]
    [InlineData("""<Image sprite="Box" />""", "180 135 40 30")]
    [InlineData("""<Image sprite="Box" at="left" width="80" />""", "0 135 80 30")]
    [InlineData("""<Use layout="Part" />""", "175 120 50 60")]
    [InlineData("""<Use layout="Part" at="top left" />""", "0 240 50 60")]
    [InlineData("""<Use layout="Part" stretch="0" />""", "0 0 400 300")]
    [InlineData(
        """<Horizontal at="left" spacing="10" padding="5"><Image sprite="Box" /><Image sprite="Box" /></Horizontal>""",
        "0 130 100 40"
    )]
    public void ElementsStandWhereTheirLayoutSays(string element, string place)
    {
        var view = Show(element);
        var bounds = view.Children[0].Rect!.Bounds;
        // The 400 x 300 view stands in the middle of the 720 x 1280 canvas, with its lower left
        // corner at 160 490; taking that off gives places within the view.
        Assert.Equal(place, $"{bounds.X - 160:0.#} {bounds.Y - 490:0.#} {bounds.Width:0.#} {bounds.Height:0.#}");
    }

    [Fact]
    public void RowsFillTheWidthOfAColumnAndBackgroundsStayOut()
    {
        var view = Show(
            """
            <Vertical stretch="0" spacing="10">
              <Image stretch="0" />
              <Group wide="0" height="50" />
              <Group size="20 30" />
            </Vertical>
            """
        );
        // The stretched image covers the column and takes no room. The first group hangs from the
        // top, 790 - 50 = 740, and the next follows at 740 - 10 - 30 = 700.
        Assert.Equal(["160 490 400 300", "160 740 400 50", "160 700 20 30"], view.Children[0].Children.Select(Screen.Place));

        view.Children[0].Rect!.Width = 300;
        _screen.Stage.Frame();
        Assert.Equal("210 740 300 50", Screen.Place(view.Children[0].Children[1]));
    }
}
