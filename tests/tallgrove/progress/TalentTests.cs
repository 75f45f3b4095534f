/*
 * Plays the talent board through its own views and checks who is guided to a talent, what a
 * purchase costs and gives, and what is still there after Again(). Most tests set a player level,
 * open the board with TalentManager.ShowView and let the stage play, because the cards and the
 * guide must be there before they can be pressed. Where a balance is checked, the currencies are
 * emptied first, so that the expected number is exact. One test opens no view and only compares
 * the tables of talents and abilities.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Progress;

public sealed class TalentTests : GrowthFixture
{
    /// <summary>
    /// The test with the video opens the talents with lower IDs first, then buys this one; IsOpen
    /// reads it back from the save data.
    /// </summary>
    private const int TalentOfAVideo = 109;

    /// <summary>Presses a card and the button over it.</summary>
    private void Buy(int id)
    {
        // The board must be open already: First throws if no card has this ID. The card comes
        // before the purchase button, which carries no ID and so relies on the card pressed last.
        SceneObject.FindAll<TalentCardView>().First(card => card.Inst.ID == id).OnButtonEvent(null!);
        SceneObject.Find<TalentPurchaseView>()!.OnButtonEvent(null!);
        Stage.Play(1);
    }

    [Fact]
    public void TheFirstVisitLeadsToAFirstTalentWhateverThePlayerHas()
    {
        UserManager.DEV_SetLevel(3);
        TalentManager.ShowView();
        // The guide takes two presses. Its blind must be ready again before the second one, so the
        // wait stands inside the loop.
        for (var press = 0; press < 2; press++)
        {
            Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsReady: true }, 5));
            RenewOnboardingManager.Blind!.AutoPlay(null);
            Stage.Play(1);
        }
        Assert.Equal(StaticsTalent.Get(31)!.TalentValue, TalentManager.GetStat(EStatType.Damage));
        Assert.False(RenewOnboardingManager.HasUiGuide);
    }

    /// <summary>He is to look at the card.</summary>
    [Fact]
    public void NoMeatFliesAboutWhenTheFirstTalentIsPaidForHim()
    {
        UserManager.DEV_SetLevel(3);
        CurrencyManager.DEV_ResetAllCurrency();
        TalentManager.ShowView();
        Assert.True(Stage.PlayUntil(static () => Has(ECurrencyType.Meat) > 0, 5));
        // So soon after the payment a counter that was still running up would show less than the
        // purse holds.
        Stage.Play(0.4);
        Assert.Equal(
            Has(ECurrencyType.Meat),
            SceneObject.Find<TalentPopupView>()!.Object.GetInChildren<CurrencyHUD>()!.Calc_CurrentValue()
        );
    }

    [Fact]
    public void WhoeverSpendsThePresentForHisFirstTalentElsewhereEarnsTheNextOne()
    {
        UserManager.DEV_SetLevel(3);
        var price = StaticsTalent.Get(31)!.CostValue;
        CurrencyManager.DEV_ResetAllCurrency();
        Assert.True(Visit());
        Assert.Equal(price, Has(ECurrencyType.Meat));

        // The present is gone without a talent. The second visit must neither pay again nor lead
        // him to a card he cannot afford.
        CurrencyManager.DEV_ResetAllCurrency();
        Assert.False(Visit());
        Assert.Equal(0, Has(ECurrencyType.Meat));

        Give(ECurrencyType.Meat, price);
        Assert.True(Visit());
    }

    /// <summary>Touches nothing on the board. True: he is led to a talent.</summary>
    private bool Visit()
    {
        TalentManager.ShowView();
        Stage.Play(2);
        // Read while the board is still open, because the lines below clear it away for the next
        // visit.
        var isLed = RenewOnboardingManager.HasUiGuide;
        Taps.Refuse(Stage);
        PopupManager.HideAllPopup();
        Stage.Play(1);
        return isLed;
    }

    [Fact]
    public void ATalentThatAVideoHasPaidIsKeptWhoeverIsKilledThen()
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        UserManager.DEV_SetLevel(10);
        // Talents open only in their order, so the earlier ones have to be open before this one
        // can be bought.
        foreach (var earlier in StaticsTalent.GetAllInSheetOrder().Where(static def => def.ID < TalentOfAVideo))
            TalentManager.DEV_Open(earlier.ID);
        TalentManager.ShowView();
        Stage.Play(1);
        Buy(TalentOfAVideo);
        video.End!(true);
        Assert.True(Stage.PlayUntil(static () => IsOpen, 2));
        Again();
        Assert.True(IsOpen);
    }

    /// <summary>What has just opened must not be the worse bargain.</summary>
    [Theory]
    [InlineData(ETalent.Attack, EAbilityType.Power)]
    [InlineData(ETalent.Cargo, EAbilityType.Capacity)]
    [InlineData(ETalent.Hp, EAbilityType.HP)]
    public void AnEarlyTalentGivesWhatAnUpgradeForItsPriceGives(ETalent kind, EAbilityType upgrade)
    {
        var ability = StaticsAbility.GetDef(upgrade)!;
        foreach (var talent in StaticsTalent.GetAllInSheetOrder().Where(def => def.TalentType == kind && def.Level <= 20))
        {
            // The last level whose upgrade costs no more than the talent. With costs 10, 20, 40
            // and a talent for 25 this is level 1, and the gain is the value at 2 less the value
            // at 1.
            var level = Enumerable
                .Range(0, ability.MaxLevel)
                .Last(level => StaticsAbilityCost.GetData(ability.CostGroup, level, ECurrencyType.Meat)!.Cost <= talent.CostValue);
            var gain = ValueAt(level + 1) - ValueAt(level);
            Assert.True(
                talent.TalentValue >= gain,
                $"talent {talent.ID} gives {talent.TalentValue}, the upgrade to level {level + 1} gives {gain} for less"
            );
        }

        float ValueAt(int level) => StaticsAbilityValue.GetData(ability.ValueGroup, level)!.Value;
    }

    private static bool IsOpen => SaveDataManager.GetData<TalentSaveData>()!.GetOpen(TalentOfAVideo);

    [Fact]
    public void TalentsAreBoughtInTheirOrderAndKept()
    {
        UserManager.DEV_SetLevel(3);
        TalentManager.ShowView();
        Stage.Play(1);
        var (first, second) = (StaticsTalent.Get(31)!, StaticsTalent.Get(32)!);
        CurrencyManager.DEV_ResetAllCurrency();
        Give(ECurrencyType.Meat, first.CostValue + second.CostValue + 5);

        // Out of turn: the second talent must give nothing and cost nothing while the first is
        // closed.
        Buy(second.ID);
        Assert.Equal(0, TalentManager.GetStat(EStatType.MaxHP));
        Buy(first.ID);
        // A second press on an open talent must not charge again. Otherwise the meat would not
        // reach for the second talent with 5 left over.
        Buy(first.ID);
        Buy(second.ID);
        Assert.Equal(
            (first.TalentValue, second.TalentValue, 5),
            (TalentManager.GetStat(EStatType.Damage), TalentManager.GetStat(EStatType.MaxHP), Has(ECurrencyType.Meat))
        );
        Assert.False(TalentManager.CanUpgradeTalent());
        Again();
        Assert.Equal((first.TalentValue, 5), (TalentManager.GetStat(EStatType.Damage), Has(ECurrencyType.Meat)));
    }
}
