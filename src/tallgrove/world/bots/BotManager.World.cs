namespace Tallgrove.World;

/// <summary>The helpers in the field.</summary>
public sealed partial class BotManager
{
    private BotWorldBehaviour? _behaviour;

    public static void SetVisibleBotHUD(bool isVisible) => Existing?._behaviour.Alive()?.SetVisibleHUD(isVisible);

    private void ReleaseBehaviour()
    {
        _behaviour.Alive()?.Object.Destroy();
        _behaviour = null;
    }
}
