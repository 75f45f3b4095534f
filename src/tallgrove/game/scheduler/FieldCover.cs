namespace Tallgrove.Game;

/// <summary>
/// Stands in the layout of a page that covers the field and is no popup: while it shows, nobody bites the player, and the field leaves him
/// alone.
/// </summary>
public sealed class FieldCover : BehaviourBase
{
    private static int s_showing;

    private SimpleRefCounter.Unit? _safety;

    static FieldCover() => Restart.Register(static () => s_showing = 0);

    public static bool HasShowing => s_showing > 0;

    protected override void OnEnable()
    {
        s_showing++;
        _safety = CharacterBase.DisableDamage();
    }

    protected override void OnDisable()
    {
        s_showing--;
        _safety?.Expire();
    }
}
