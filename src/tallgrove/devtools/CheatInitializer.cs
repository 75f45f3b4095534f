/*
 * Holds the auto-play switch and tells its listeners at every assignment, even of an unchanged
 * value.
 */
namespace Tallgrove.Devtools;

/// <summary>The switches of the developers' menu.</summary>
public static class CheatInitializer
{
    public static event Action<bool>? OnEnableAutoPlayChanged;

    public static bool EnableAutoPlay
    {
        get;
        set
        {
            field = value;
            Guard.TellAll(OnEnableAutoPlayChanged, value);
        }
    }

    static CheatInitializer() => Restart.Register(static () =>
    {
        // Listeners go first, so the assignment below reaches none of them.
        OnEnableAutoPlayChanged = null;
        EnableAutoPlay = false;
    });
}
