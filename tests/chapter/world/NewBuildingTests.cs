/*
 * Puts up buildings in the running chapter and walks the player to them, to see that they work
 * without a restart. Where Visit is used, OpenAllZones has run before it; Visit then enters the
 * zone, activates the building and returns its door, from which the tests measure the way off
 * again. The two purchase tests rewrite the cost of the TALENT row before they unlock it, and then
 * stand on its pad. The others follow the guide at the farm's button, a level gained while that
 * guide is up, and a station's progress read back after a restart.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

/// <summary>In the real chapter.</summary>
public sealed class NewBuildingTests : ChapterFixture
{
    private const int Level = 18;

    private void OpenAllZones()
    {
        for (var level = 2; level <= Level; level++)
            ZoneManager.UnlockZone(level, immdiate: true, null);
        ZoneManager.ChangeMaxZone(Level);
        Settle();
    }

    /// <summary>Its door.</summary>
    private SceneObject Visit(int id, int zone)
    {
        ZoneManager.EnterZone(new ZoneIdentifier(zone, EZoneType.Normal), withShowEnteringView: false, "Test");
        BuildingManager.ForcedActiveBuilding(id);
        Settle();
        // The model is looked for among inactive children, too, and the object of its trigger
        // receiver serves as the door.
        var door = BuildingManager.GetBuildingTF(id)!.GetInChildren<BuildingModel>(includeInactive: true)!.TriggerReceiver!.Object;
        Walk(door.Position + new Vector3(0, 0, -1), seconds: 2);
        // A button that merely exists is not enough: it has to be active in the hierarchy after
        // two seconds before the door.
        Assert.True(
            SceneObject.FindAll<BuildingInteractionButtonView>().Any(static button => button.Object.ActiveInHierarchy),
            $"{id} does not greet who comes"
        );
        return door;
    }

    /// <summary>Without a restart in between.</summary>
    [Fact]
    public void WhatHasJustBeenBuiltServesWhoeverComes()
    {
        OpenAllZones();
        // Counts the barrier's defeat without a fight, before any of the buildings is visited.
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, (int)EEnemyType.Bot_Shop_Barrier);
        var buildings = new[]
        {
            (BuildingIds.STATUE, 3),
            (BuildingIds.FARM_MEAT, 3),
            (BuildingIds.BOT_SHOP_1, 4),
            (BuildingIds.STATION_1_1, 4),
            (BuildingIds.TALENT, 2),
        };
        // Leads 25 units off along X and Z, about 35 in all. Visit accepts any active button, so
        // one left over from the last building could pass for the greeting of the next.
        foreach (var (id, zone) in buildings)
            Walk(Visit(id, zone).Position + new Vector3(25, 0, 25), seconds: 2);
    }

    /// <summary>Of some currencies nothing can fly.</summary>
    [Theory]
    [InlineData(ECurrencyType.EvolutionStone)]
    [InlineData(ECurrencyType.EasterCandy)]
    public void AnyCurrencyPaysForABuilding(ECurrencyType currency)
    {
        const int Price = 5;
        var row = DataBase.Get<BuildingData>(BuildingIds.TALENT)!;
        (row.cost_param, row.cost_amount) = ((int)currency, Price);
        BuildingManager.DEV_Unlock(BuildingIds.TALENT);
        Settle();
        // Exactly the price is handed out, so a balance of 0 at the end means that all 5 were
        // taken.
        CurrencyManager.GetSilently(currency, Price);
        Walk(BuildingManager.GetBuildingTF(BuildingIds.TALENT)!.GetInChildren<PurchasePlace>()!.Object.Position, seconds: 4);
        Assert.Equal((0, true), (currency.GetCurrency(), BuildingManager.IsBuildingActive(BuildingIds.TALENT)));
        Assert.NotNull(Navigation.Nearest(Player.Object.Position, 0.1f)); // not within its walls
    }

    [Fact]
    public void WhoDeclinesTheVideoForABuildingIsAskedAgainWhenItsRingIsFull()
    {
        // Requests are told apart by their callbacks. The set keeps one that is still in video.End
        // on the next leg from being answered and counted twice.
        var (video, asked) = (new LongVideo { IsRewardedReady = false }, new HashSet<Action<bool>>());
        Phone.Adverts = video;
        var row = DataBase.Get<BuildingData>(BuildingIds.TALENT)!;
        (row.cost_param, row.cost_amount) = ((int)ECurrencyType.Ads, 1);
        BuildingManager.DEV_Unlock(BuildingIds.TALENT);
        Settle();
        var pad = BuildingManager.GetBuildingTF(BuildingIds.TALENT)!.GetInChildren<PurchasePlace>()!.Object.Position;
        Walk(pad, seconds: 3);
        video.IsRewardedReady = true; // it was still loading
        // Two legs keep him on the pad, the third leads 12 units away and the fourth back. A leg
        // adds one callback at most, and three are expected, so a refusal must not silence the pad
        // for good.
        foreach (var place in new[] { pad, pad, pad + new Vector3(0, 0, 12), pad })
        {
            Walk(place, seconds: 4);
            if (video.End is { } end && asked.Add(end))
                end(false);
        }
        Stage.Play(1); // the last result comes
        Assert.Equal(3, asked.Count);
    }

    [Fact]
    public void TheFirstFarmsButtonIsPointedAtUntilItIsPressed()
    {
        OpenAllZones();
        var door = Visit(BuildingIds.FARM_MEAT, zone: 3);
        Assert.True(RenewOnboardingManager.HasUiGuide);
        Walk(door.Position + new Vector3(25, 0, 25), seconds: 2);
        Assert.False(RenewOnboardingManager.HasUiGuide); // whoever is carried away is free

        Visit(BuildingIds.FARM_MEAT, zone: 3);
        // The blind has to be ready before SetAsClick is called in place of a tap. The popup and
        // the end of the guide are both expected from that one click.
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsReady: true }, 5));
        RenewOnboardingManager.Blind!.SetAsClick();
        Stage.Play(1);
        Assert.Equal((true, false), (SceneObject.Find<FarmPopupView>().Exists(), RenewOnboardingManager.HasUiGuide));
    }

    /// <summary>A friend may bite on while somebody reads.</summary>
    [Fact]
    public void ANewLevelWaitsForTheEndOfALesson()
    {
        OpenAllZones();
        var door = Visit(BuildingIds.FARM_MEAT, zone: 3);
        UserManager.Exp += UserManager.LevelData.MaxExp;
        // This wait is meant to run out: in none of its 6 seconds may the guide and an open popup
        // be there together.
        Assert.False(Stage.PlayUntil(static () => RenewOnboardingManager.HasUiGuide && PopupManager.IsAnyOpen, 6)); // below its blind
        // Leaving the door ends the guide, and only then is the level's reward view waited for.
        Walk(door.Position + new Vector3(25, 0, 25), seconds: 2);
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<LevelUpRewardView>().Exists(), 10));
    }

    /// <summary>Between a station's present and its show.</summary>
    [Fact]
    public void TheNextStationOpensEvenIfTheGameWasClosedTooEarly()
    {
        var document = SaveDataManager.GetData<GeneratorQuestSaveData>()!;
        // Station 100 is stored as rewarded, and nothing is noted about its film. After the
        // restart, station 110 has to be activated from that record.
        document.AddGetSegment_Building(100).IsRewarded = true;
        document.Save();
        Again();
        Settle();
        Assert.True(GeneratorQuestManager.GetBuildingInfo(110)!.IsActivated);
    }
}
