/*
 * Follows a carrier bot through one round in the chapter: bought, parked, called out by new cargo
 * and home again with the money. OpenShop prepares level, zones, buildings and Meat, and Buy makes
 * the purchase. The test then waits for each state in turn, with a time limit for each.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class BotTests : ChapterFixture
{
    private const int Shop = 60, Hangar = 61;

    [Fact]
    public void CarriersTakeTheirShareHomeAndParkAgain()
    {
        OpenShop();
        Buy(EBotAbilityType.CargoBot_Count);
        Assert.True(Stage.PlayUntil(static () => Carrier is { Object.ActiveSelf: false }, 40), "it does not park");
        // The balance is read after the purchase and before the cargo is added, so a later rise
        // comes from income and not from the starting Meat.
        var (balance, carried) = (CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat), 60);
        UserManager.AddCargoAmount(ECurrencyType.Meat, carried, useLimit: false);
        Assert.True(Stage.PlayUntil(static () => Carrier.MustDeliver, 40), "it does not take its share");
        Assert.True(Stage.PlayUntil(() => CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat) > balance, 90), $"it does not bring it home: {Carrier.State} at {Carrier.Object.Position}, home {BotSharedContext.GetHathcerTransform(Carrier.Object.Position)?.Position}");
    }

    /// <summary>
    /// A parked carrier is inactive, so the search has to include inactive objects.
    /// </summary>
    private static CargoBot Carrier => SceneObject.FindAll<CargoBot>(includeInactive: true)[0];

    private void OpenShop()
    {
        UserManager.DEV_SetLevel(8);
        for (var level = 2; level <= 8; level++)
            ZoneManager.UnlockZone(level, immdiate: true, null);
        BuildingManager.ForcedActiveBuilding(Shop);
        BuildingManager.ForcedActiveBuilding(Hangar);
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100000);
        Stage.Play(3);
        Walk(BuildingManager.GetBuildingTF(Hangar)!.Position + BuildingManager.GetBuildingTF(Hangar)!.Forward * 12);
    }

    private static void Buy(EBotAbilityType type)
    {
        Assert.True(BotManager.OnClickUpgrade(type));
        BotManager.OnCloseUpgradePopup();
    }
}
