/*
 * Tests the interface where it meets the 3D scene: signs standing in the world, marks lying on the
 * ground and labels that follow a point. The constructor sets Camera.Main to an eye 20 up and 20
 * back, tilted down by 45 degrees, so it looks straight at the origin, and the expected numbers
 * rest on that. A test places its objects and runs a frame before it measures, because the views
 * are turned and moved then.
 */
using System.Numerics;

namespace Corvane.Engine.Tests;

public sealed class WorldViewTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly Content _content = new();
    private readonly Camera _camera;

    public WorldViewTests()
    {
        var eye = new SceneObject("Eye") { LocalPosition = new Vector3(0, 20, -20), LocalTurn = new Vector3(45, 0, 0) };
        Camera.Main = _camera = eye.Add<Camera>();
    }

    public void Dispose()
    {
        _screen.Dispose();
        _content.Dispose();
    }

    [Fact]
    public void AHundredUnitsAreOneOfTheField()
    {
        _content.Write("Sign.view.xml", "<Fragment size=\"200 100\" />");
        _content.Write(
            "Hut.object.xml",
            "<Object><WorldView layout=\"Sign\" /><Copy path=\"Sign\" name=\"More\" pos=\"0 50 0\" /></Object>"
        );
        var hut = Assets.Load<SceneObject>("Hut")!.Copy();
        hut.Position = new Vector3(5, 3, 0);
        _screen.Stage.Frame();

        var corners = new Vector3[4];
        // Edge 0 to 3 is the width and 0 to 1 the height, so 200 by 100 units must measure 2 by 1.
        // An upright edge square to the camera's forward means that the sign faces the viewer.
        foreach (var sign in hut.GetAllInChildren<RectTransform>().Where(rect => rect.Width == 200))
        {
            sign.GetWorldCorners(corners);
            Assert.Equal(2, Vector3.Distance(corners[0], corners[3]), 4);
            Assert.Equal(1, Vector3.Distance(corners[0], corners[1]), 4);
            Assert.Equal(0, Vector3.Dot(corners[1] - corners[0], _camera.Object.Forward), 4);
            Assert.Equal(5, (corners[0].X + corners[3].X) / 2, 4);
        }
        // One sign comes from WorldView, the other from Copy. Without this count the loop would
        // also pass if it found none.
        Assert.Equal(2, hut.GetAllInChildren<RectTransform>().Count(rect => rect.Width == 200));
    }

    [Fact]
    public void MarksLieOnTheGroundTowardsTheViewer()
    {
        var pad = new SceneObject("Pad");
        pad.Add<WorldView>().Faces = "up";
        var mark = Screen.Element(pad, new Vector2(100));
        _screen.Stage.Frame();
        // The camera stands at negative z, so a mark whose top points to positive z reads upright
        // from there.
        Assert.Equal(1, Vector3.Dot(Vector3.UnitZ, mark.Up), 4);
        Assert.Equal(1, Vector3.Dot(Vector3.UnitX, mark.Right), 4);
    }

    [Fact]
    public void ElementsStayOverTheirPoint()
    {
        var target = new SceneObject("Target");
        var label = Screen.Element<AtPoint>(_screen.Canvas);
        label.Target = target;
        _screen.Stage.Frame();
        Assert.Equal(360, label.Object.Rect!.Position.X, 2);
        Assert.Equal(640, label.Object.Rect.Position.Y, 2);

        target.Position = new Vector3(3, 0, 0);
        _screen.Stage.Frame();
        Assert.True(label.Object.Rect.Position.X > 400);
        // One unit straight behind the camera. Projected plainly, the point would fall on the
        // middle of the screen, so the label must be moved out to the left.
        target.Position = _camera.Object.Position - _camera.Object.Forward;
        _screen.Stage.Frame();
        Assert.True(label.Object.Rect.Position.X < 0);
    }
}
