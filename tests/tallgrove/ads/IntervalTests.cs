/*
 * Checks that a caller waiting for an interstitial is released with false when the interval
 * manager is stopped. The manager must be initialised, started and played until it waits for a
 * command before the request is made.
 */
namespace Tallgrove.Tests.Ads;

public sealed class IntervalTests() : GameFixture(Load)
{
    /// <summary>The advert that was promised never comes: whoever waits for its end goes on.</summary>
    [Fact]
    public void WhoWaitsForAnAdvertIsToldWhenNoneComesAnyMore()
    {
        DISManager<DISWPSampleView>.Init(
            new DISContext(
                static () => true,
                static _ => { },
                static () => true,
                static _ => { },
                static () => "",
                AutoInterstitialExposure: false
            ),
            useDebugLogScreen: false
        );
        DISManager<DISWPSampleView>.Start();
        Assert.True(Stage.PlayUntil(static () => DISManager<DISWPSampleView>.IsWaitingForCommandToShow, 3600));
        var answers = new List<bool>();
        DISManager<DISWPSampleView>.TryShowInterstitial(answers.Add);
        Stage.Play(1);
        // The request stays open while the manager runs; Stop then has to answer it within the
        // call, as no time is played afterwards.
        Assert.Empty(answers);
        DISManager<DISWPSampleView>.Stop();
        Assert.Equal([false], answers);
    }
}
