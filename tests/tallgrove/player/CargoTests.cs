/*
 * Checks what the player carries in the cheeks: the shared limit, the count of full loads and the
 * way home into the bank. Add puts amounts in or, when negative, takes them out, and
 * ConvertResource moves the load to the currency balances. The constructor sets the room to 100,
 * on which the numbers in the tests rest. Again restarts from what is on the disk, so a test that
 * goes on filling afterwards makes room anew.
 */
using Corvane.Core;

namespace Tallgrove.Tests.Player;

public sealed class CargoTests : PlayerFixture
{
    private const ECurrencyType Meat = ECurrencyType.Meat;
    private const ECurrencyType Mutant = ECurrencyType.MutantMeat;

    public CargoTests() => MakeRoomFor(100);

    private static void Add(ECurrencyType currency, int amount, bool useLimit = true) =>
        UserManager.AddCargoAmount(currency, amount, useLimit);

    [Fact]
    public void BothKindsOfMeatShareTheCheeks()
    {
        Add(Mutant, 30);
        Add(Meat, 60);
        var told = 0;
        UserManager.OnChangedCargos += () => told++;
        // 30 and 60 fill 90 of 100, so 10 of these 20 fit: meat stands at 70, the event counts 70
        // and listeners are told once.
        Add(Meat, 20);
        Assert.Equal(
            (70, 70, 1),
            (UserManager.GetCargoAmount(Meat), EventCollector.GetEventCountWithParam(EGlobalEventType.Collect, 1), told)
        );
        Add(Meat, 20);
        Assert.Equal((70, 70), (UserManager.GetCargoAmount(Meat), EventCollector.GetEventCountWithParam(EGlobalEventType.Collect, 1)));
        Assert.False(UserManager.CheckAbsorbable(Meat));
        Assert.True(UserManager.CheckAbsorbable(ECurrencyType.Gem));
        Assert.Equal(1, Count(EGlobalEventType.PlayerCargo_BecameFull));

        // Emptying makes the next full load a new one: 500 is cut to 100 and the count goes to 2.
        UserManager.ConvertResource(true);
        Add(Meat, 500);
        Assert.Equal((100, 2), (UserManager.GetCargoAmount(Meat), Count(EGlobalEventType.PlayerCargo_BecameFull)));
    }

    /// <summary>Quests ask for full cheeks, also of whoever has a carrier that empties them all the time.</summary>
    [Fact]
    public void WhatACarrierTakesFillsTheCheeksToo()
    {
        // The load peaks at 65, so it is what was picked up that counts: three times 45 passes
        // 100, and the last two add just 90 more.
        for (var i = 0; i < 5; i++)
        {
            Add(Meat, 45);
            Add(Meat, -40);
        }
        Assert.Equal(1, Count(EGlobalEventType.PlayerCargo_BecameFull));
    }

    /// <summary>Also with a night in between.</summary>
    [Fact]
    public void HalfACheekfulTwiceIsOne()
    {
        Add(Meat, 60);
        UserManager.ConvertResource(true);
        Again();
        MakeRoomFor(100);
        // 60 before the night and 60 after it make 120, which is one full load and a part of the
        // next.
        Add(Meat, 60);
        Assert.Equal(1, Count(EGlobalEventType.PlayerCargo_BecameFull));
    }

    /// <summary>The same meat counts once, however often it makes the cheeks full.</summary>
    [Fact]
    public void WhatIsLeftInFullCheeksIsNoNewCheekful()
    {
        Add(Meat, 100);
        for (var i = 0; i < 3; i++)
        {
            Add(Meat, -15);
            Add(Meat, 15);
        }
        Assert.Equal(1, Count(EGlobalEventType.PlayerCargo_BecameFull));
    }

    [Fact]
    public void ABuffThatEndsTakesNothingAway()
    {
        Add(Meat, 80);
        // The room shrinks below the load: 80 stay in a space of 50, and the 1 added next is
        // refused without cutting the load down.
        MakeRoomFor(50);
        Add(Meat, 1);
        Assert.Equal(80, UserManager.GetCargoAmount(Meat));
        Add(Meat, -100);
        Assert.Equal(0, UserManager.GetCargoAmount(Meat));
    }

    [Fact]
    public void AKillWhileTheBankTellsLosesNothing()
    {
        Add(Meat, 90);
        Stage.Play(6);
        Dictionary<string, byte[]> disk = [];
        // Copies the save folder while ConvertResource is telling its listeners; once a copy holds
        // files, later calls keep it.
        UserManager.OnChangedCargos += () =>
            disk = disk.Count > 0 ? disk : Directory.GetFiles(FileSaveUtil.Folder).ToDictionary(static file => file, File.ReadAllBytes);
        UserManager.ConvertResource(true);
        // Putting the copy back and restarting equals a kill in that moment: the 90 must already
        // be in the bank and gone from the cargo, neither lost nor doubled.
        foreach (var (file, content) in disk)
            File.WriteAllBytes(file, content);
        Again();
        Assert.Equal((90, 0), (Meat.GetCurrency(), UserManager.GetCargoAmount(Meat)));
    }

    [Fact]
    public void EverythingComesHomeButWhatAStationNeeds()
    {
        AllyBuffManagementDataModel.AddBuff(EBuffType.Meat_Acquisition_Up, 1, EValueUnit.Percent, 0.25f, 0);
        Add(Meat, 10);
        Add(ECurrencyType.Gem, 3);
        Add(ECurrencyType.GoatBell, 2, useLimit: false);
        Add(ECurrencyType.Fin_01, 4, useLimit: false);
        UserManager.ConvertResource(true);
        // 10 meat with 25% more is 12.5, which comes home as 13. Fin_01 stays in the cargo and
        // adds nothing to its balance.
        Assert.Equal(
            (13, 3, 2, 0),
            (Meat.GetCurrency(), ECurrencyType.Gem.GetCurrency(), ECurrencyType.GoatBell.GetCurrency(), ECurrencyType.Fin_01.GetCurrency())
        );
        // The first event counts the 10 carried, the second the 13 received with the buff.
        Assert.Equal((10, 13), (Count(EGlobalEventType.GetMeat), Count(EGlobalEventType.Earn_Field)));
        Again(); // at once: both documents are on the disk
        Assert.Equal((13, 0, 4), (Meat.GetCurrency(), UserManager.GetCargoAmount(Meat), UserManager.GetCargoAmount(ECurrencyType.Fin_01)));
    }
}
