using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class UnaskedOfferTests : ChapterFixture
{
    /// <summary>Its land opens once in a life, so it waits for another moment if something else has just been shown, also when the game is closed meanwhile.</summary>
    [Theory]
    [InlineData(7, true)]
    [InlineData(8, false)] // he has gone on
    public void ThePackOfANewLandComesALittleLaterAndOnce(int level, bool comes)
    {
        CharacterBase.DisableDamage();
        UnaskedGate.CountShown();
        UserManager.DEV_SetLevel(6);
        Settle(static () => EventCollector.HasEventCountWithParam(EGlobalEventType.Open_SpecificZone, 4));
        Assert.False(IsOpen<ChapterPackOfferPopupView>());
        UserManager.DEV_SetLevel(level);
        SaveDataManager.FlushAllDatas();
        Again();
        Assert.Equal(comes, Opens<ChapterPackOfferPopupView>(5));
        if (!comes)
            return;
        Settle();
        Assert.False(Opens<ChapterPackOfferPopupView>(20));
    }

    [Fact]
    public void TheChainOfGiftsOpensOnceADay()
    {
        CharacterBase.DisableDamage();
        UserManager.DEV_SetLevel(14);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.ChainOffer);
        Assert.True(Opens<ChainOfferPopupView>(60));
        Stage.Play(1);
        Again();
        Assert.False(Opens<ChainOfferPopupView>(20));
    }

    private static bool IsOpen<TView>() where TView : SceneComponent => SceneObject.Find<TView>() is { IsActiveAndEnabled: true };

    private bool Opens<TView>(double minutes) where TView : SceneComponent
    {
        for (var end = Time.Real + minutes * 60; Time.Real < end; Taps.GoOn())
        {
            Stage.Frame(0.3f);
            if (IsOpen<TView>())
                return true;
        }
        return false;
    }
}
