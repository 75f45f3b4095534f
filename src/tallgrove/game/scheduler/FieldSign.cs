namespace Tallgrove.Game;

/// <summary>
/// Stands in the layout of whatever floats over the field for who has stopped there. While he may be reading it, nobody takes him
/// away. Whoever does so for long is resting, and whoever has opened a page has read it.
/// </summary>
public class FieldSign : BehaviourBase
{
    private const double TIME_TO_READ = 30;

    private static int s_showing;
    private static double s_readUntil;

    static FieldSign() => Restart.Register(static () => (s_showing, s_readUntil) = (0, 0));

    public static bool IsShowing => s_showing > 0;
    public static bool IsBeingRead => IsShowing && Time.Now < s_readUntil;

    protected override void OnEnable()
    {
        s_showing++;
        s_readUntil = Time.Now + TIME_TO_READ;
    }

    protected override void OnUpdate()
    {
        if (PopupManager.HasShowing)
            s_readUntil = 0;
    }

    protected override void OnDisable() => s_showing--;
}
