/*
 * Checks currency refills, both those a test registers and those that come with a new day. The
 * constructor opens the game once, and Reopen restarts it at a later time and opens it again,
 * because the managers have to be started anew after each restart. The clock begins at noon, which
 * the waiting times below count on.
 */
namespace Tallgrove.Tests.Player;

public sealed class RefillTests : PlayerFixture
{
    private const ECurrencyType Ticket = ECurrencyType.RVSkipTicket;
    private const ECurrencyType Gem = ECurrencyType.Gem;

    public RefillTests() => Open();

    private static void Open()
    {
        new SceneObject("App").Add<App>();
        RefillCurrencyManager.PreInit();
        RefillCurrencyManager.PostInit();
    }

    private void Reopen(TimeSpan later)
    {
        Again(later: later);
        Open();
        // A due refill is paid while the game runs, not inside Open, so a moment has to pass
        // before the balance is read.
        Stage.Play(0.1);
    }

    [Theory]
    [InlineData(2, 5)]
    [InlineData(8, 8)]
    public void ARefillFillsUpToItsCapAndTakesNothing(int before, int after)
    {
        // The cap limits the refill, not the balance: 2 + 5 stops at 5, while 8 is already above 5
        // and stays. The step goes to 1 either way, and a second Register leaves it there.
        CurrencyManager.Get(Ticket, before, default, isSaveImmediately: true);
        RefillCurrencyManager.Register(1, null, EEarnLocationType.ads, null);
        Assert.Equal((after, 1), (Ticket.GetCurrency(), RefillCurrencyManager.GetCurrentStep(1)));
        RefillCurrencyManager.Register(1, null, EEarnLocationType.ads, null);
        Assert.Equal(1, RefillCurrencyManager.GetCurrentStep(1));
    }

    [Fact]
    public void RefillsArriveWhileTheGameIsClosedOnce()
    {
        Assert.Equal(0, Gem.GetCurrency());
        Stage.Play(0.1);
        Assert.Equal(3, Gem.GetCurrency());
        Reopen(TimeSpan.FromHours(11)); // 23:00
        Assert.Equal(3, Gem.GetCurrency());
        // Five missed days pay one refill, 3 + 3 = 6, not five of them.
        Reopen(TimeSpan.FromDays(5));
        Assert.Equal(6, Gem.GetCurrency());
        Reopen(TimeSpan.FromMinutes(1));
        RefillCurrencyManager.ForceCheck();
        Assert.Equal(6, Gem.GetCurrency());
    }

    [Fact]
    public void ARefillComesAtMidnight()
    {
        // Noon plus 11:58:30 is 23:58:30. After 88 seconds it is still just before midnight, and 4
        // more seconds cross it.
        Reopen(new TimeSpan(11, 58, 30));
        Assert.Equal(3, Gem.GetCurrency());
        Stage.Play(88);
        Assert.Equal(3, Gem.GetCurrency());
        Stage.Play(4);
        Assert.Equal(6, Gem.GetCurrency());
    }

    [Fact]
    public void ARowWithAMistakePaysNothing()
    {
        // Row 3 exists but has an unknown currency, and row 9 does not exist. Each leaves its own
        // error line, and the step of row 3 stays 0.
        RefillCurrencyManager.Register(3, null, EEarnLocationType.ads, null);
        RefillCurrencyManager.Register(9, null, EEarnLocationType.ads, null);
        Assert.Equal(0, RefillCurrencyManager.GetCurrentStep(3));
        Assert.Contains(Stage.Errors, line => line.Contains("Invalid currency type. defId: 3"));
        Assert.Contains(Stage.Errors, line => line.Contains("Def not found. defId: 9"));
    }
}
