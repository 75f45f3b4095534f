/*
 * Works the helpers' screens by their own buttons and events: the trial offer, the upgrade list
 * and the chain of paid offers. LongVideo and TrialStore hold back their answer until a test gives
 * it, which lets a page close or the game die in between. Where a purchase is made, the balance of
 * meat or gems tells whether it went through.
 */
using Tallgrove.Tests.Commerce;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class BotScreenTests : ChapterFixture
{
    /// <summary>
    /// Throws when there is no such row, so the upgrade page must be open.
    /// </summary>
    private static BotAbilityCellView Row(EBotAbilityType type) => SceneObject.FindAll<BotAbilityCellView>().First(row => row.Type == type);

    [Fact]
    public void HelpersComeForAVideoUnlessTheirOfferIsGone()
    {
        var video = new LongVideo();
        Phone.Adverts = video;
        // The closed case has to come first: it leaves the trial unused, while the second pass
        // uses it up and CanUseTrial turns false.
        foreach (var isClosedBefore in (bool[])[true, false])
        {
            Assert.True(IngameRVManager.ShowBotTrialOffer(StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial), 1));
            Stage.Play(1);
            SceneObject.Find<BotTrialPopupView>()!.DoEvent(BotTrialPopupView.EEventType.Click_RewardedTrial);
            if (isClosedBefore)
                PopupManager.HideAllPopup();
            video.End!(true);
            Stage.Play(1);
            Assert.Equal(
                (false, isClosedBefore),
                (SceneObject.Find<BotTrialPopupView>()?.Object.ActiveInHierarchy ?? false, BotManager.CanUseTrial(1))
            );
        }
    }

    [Fact]
    public void TheFirstCarrierOpensWhatHeCanLearn()
    {
        // Brings the balance to exactly 1500 whatever it was. The first carrier costs 900, which
        // leaves the 600 checked below.
        CurrencyManager.GetSilently(ECurrencyType.Meat, 1500 - CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat));
        BotManager.ShowUpgradePopup();
        Stage.Play(1);
        Assert.True(Row(EBotAbilityType.CargoBot_Capacity).GO_Locked.ActiveSelf);
        Row(EBotAbilityType.CargoBot_Count).OnButtonEvent(null!);
        Assert.Equal(
            (600, false),
            (CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat), Row(EBotAbilityType.CargoBot_Capacity).GO_Locked.ActiveSelf)
        );
    }

    [Fact]
    public void ANewcomerIsLedToTheFirstCarrier()
    {
        CurrencyManager.GetSilently(ECurrencyType.Meat, 1500 - CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat));
        BotManager.ShowUpgradePopup();
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.Blind is { IsReady: true }, 5));
        // Below 0.5 the list has been scrolled past its middle, to where the carriers stand.
        Assert.True(
            Row(EBotAbilityType.CargoBot_Count).Object.GetInParents<ScrollView>()!.NormalisedPosition.Y < 0.5f,
            "the list still stands at the hunters"
        );
        // Plays the led step in place of the player. The missing 900 shows that it pressed the
        // right button.
        RenewOnboardingManager.Blind!.AutoPlay(null);
        Stage.Play(1);
        Assert.Equal(600, CurrencyManager.GetCurrencyAmount(ECurrencyType.Meat));
    }

    /// <summary>The game dies while the player pays for the first of the chain. The second one stands there when it starts again.</summary>
    [Fact]
    public void TheirOfferGoesOnAfterAKill()
    {
        var store = new TrialStore();
        Phone.Purchases = store;
        BotManager.Cheat_ForceOfferPopup();
        Stage.Play(3);
        var popup = SceneObject.Find<OfferPopupView>()!;
        popup.OnButtonEvent(popup.BTN_Buy);
        // The money is taken but the game does not hear of it, as when it dies in the middle of
        // paying.
        store.Pay(isTold: false);
        // The same store goes into the new run, since it alone remembers the unfinished purchase.
        Again(early: () => Phone.Purchases = store);
        Settle();
        Assert.Equal(100, CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem));
        Taps.OfferButton<BotOfferPopup>()!.Button!.Press();
        Stage.Play(3);
        Assert.Contains("botshop02", SceneObject.Find<OfferPopupView>()!.TMP_Price.Text, StringComparison.Ordinal);
    }
}
