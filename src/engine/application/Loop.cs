namespace Corvane.Engine;

/// <summary>One frame, in the order on which everything relies.</summary>
public static class Loop
{
    public static Routines Routines { get; } = new(static (host, error) => Log.Error($"A routine of {host} ended", error));

    /// <summary>What a window adds. Without one nothing is drawn.</summary>
    [Lasting]
    public static IDisplay? Display { get; set; }

    static Loop() => Restart.Register(Routines.Clear);

    public static void Frame(float seconds)
    {
        Time.BeginFrame(seconds);
        Routines.BeginFrame();
        MainThread.Run();
        Input.BeginFrame();
        Hooks.StartNewcomers();

        while (Time.BeginPhysicsStep())
        {
            Time.IsPhysicsStep = true;
            Physics.Step(Time.FixedDelta);
            Routines.Run(Moment.PhysicsStep);
            Time.IsPhysicsStep = false;
        }

        Hooks.Update.Run();
        Routines.Run(Moment.Frame);
        Hooks.Animate.Run();
        Animator.ShowNewcomers();
        Hooks.LateUpdate.Run();
        Audio.Frame();
        Interface.Layout();
        Rendering.Field.Look();
        Display?.Draw();
        Routines.Run(Moment.EndOfFrame);
        SceneObject.SweepDestroyed();
        Scenes.EndFrame();
        Preferences.EndFrame();
    }
}

/// <summary>Draws what is there: the field through its cameras, then the interface.</summary>
public interface IDisplay
{
    void Draw();

    /// <summary>What one camera sees, apart from what the window shows.</summary>
    Bitmap Film(Camera camera, int width, int height);
}
