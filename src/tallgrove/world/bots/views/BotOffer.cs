namespace Tallgrove.World;

/// <summary>Shows helpers' goods for real money.</summary>
public sealed class BotOfferPopup : OfferPopup
{
    protected override string ViewPrefabPath => "Bot/Prefabs/BotOfferPopupView";
    protected override bool TellsFailure => true;
}
