namespace Tallgrove.Game;

/// <summary>Stands in the layout of whatever floats over the field for who has stopped there. Notes keep off it.</summary>
public class FieldSign : BehaviourBase
{
    private static int s_showing;

    static FieldSign() => Restart.Register(static () => s_showing = 0);

    public static bool IsShowing => s_showing > 0;

    protected override void OnEnable() => s_showing++;

    protected override void OnDisable() => s_showing--;
}
