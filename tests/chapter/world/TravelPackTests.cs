using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class TravelPackTests : ChapterFixture
{
    private static bool IsOpen => SceneObject.Find<ChapterPackOfferPopupView>() is { IsActiveAndEnabled: true };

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
        Assert.False(IsOpen);
        UserManager.DEV_SetLevel(level);
        SaveDataManager.FlushAllDatas();
        Again();
        Assert.Equal(comes, Opens(5));
        if (!comes)
            return;
        Settle();
        Assert.False(Opens(20));
    }

    private bool Opens(double minutes)
    {
        for (var end = Time.Real + minutes * 60; Time.Real < end; Taps.GoOn())
        {
            Stage.Frame(0.3f);
            if (IsOpen)
                return true;
        }
        return false;
    }
}
