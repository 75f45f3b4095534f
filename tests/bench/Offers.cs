/*
 * Run loads the program, starts a buff and measures a stage without offers, then adds twenty and
 * measures again. The buff is started before the first measurement, so that it counts on both
 * sides of the difference.
 */
using Tallgrove.Tests.UI;

namespace Tallgrove.Bench;

/// <summary>What offers cost that wait for the player.</summary>
internal static class Offers
{
    private const int Count = 20;
    private const int Second = 60;
    private const int Frames = 10 * Second;

    public static IEnumerable<Figure> Run()
    {
        using var stage = new Stage();
        Tables.Load();
        Application.StartRoutine(ProgramLoader.Co_Load());
        stage.PlayUntil(static () => ProgramLoader.IsLoaded, 10);
        stage.Play(2);
        RewardBuffManager.ActivateBuff(StaticsBuffRV.GetAll().First().RewardValue, null);
        stage.Play(2);
        // The least of ten seconds, so what is allocated only now and then doesn't show.
        yield return new Figure("a blessing runs, adverts wait: allocated in a second", Measure.Allocated(Second, stage.Frame), "bytes", 0);
        var alone = Measure.Thread(Frames, stage.Frame);
        var product = ShopManager.GetProduct(500001)!;
        // Two days ahead, so that no offer ends while it is measured.
        var end = GameClock.Now.AddDays(2);
        for (var i = 0; i < Count; i++)
            OfferViewController
                .Of<BotOfferPopup>("Bot/Prefabs/BotOfferButtonView", () => new OfferTerms(product, end), static _ => { })
                .Refresh();
        stage.Play(2);
        // What all twenty add together, not each of them.
        yield return new Figure($"{Count} offers: a frame above none", Measure.Thread(Frames, stage.Frame) - alone, "ms", .01);
        yield return new Figure($"{Count} offers: allocated in a second", Measure.Allocated(Second, stage.Frame), "bytes", 0);
    }
}
