/*
 * Runs the interval adverts through the chapter along one long timeline, with an advert service of
 * its own that grants whatever is asked and remembers the placement. VisitNests asks for an
 * advert, Pass lets time go by, and PlayUntil alternates the two. The order of the steps is the
 * test: each assertion depends on how much of Time.Real the steps before it have used up.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

/// <summary>Adverts that come by themselves, in the real chapter.</summary>
public sealed class IntervalAdTests : ChapterFixture
{
    private sealed class Adverts : IAdvertService
    {
        public string Shown { get; private set; } = "";
        public bool IsInterstitialReady => true;
        public bool IsRewardedReady => true;

        public void Start(Action<bool> done) => done(true);

        public void ShowRewarded(string placement, Action<bool> done) => done(true);

        public void ShowInterstitial(string placement, Action<bool> done)
        {
            Shown = placement;
            done(true);
        }
    }

    private void Pass(double minutes)
    {
        // Minutes are turned into seconds of Time.Real, so Pass(14) runs frames until 840 seconds
        // have gone by.
        for (var end = Time.Real + minutes * 60; Time.Real < end; )
            Stage.Frame(1 / 3f);
    }

    /// <summary>Into the nest house and out again, often enough for any chance.</summary>
    private static bool VisitNests()
    {
        var isShown = false;
        // The result is looked at right after each call, so only a callback that has run by then
        // ends the loop. Thirty refusals give false.
        for (var i = 0; i < 30 && !isShown; i++)
            IntervalAdManager.TryTriggerAd(EInterstitialPlacement.NestInterval, result => isShown = result);
        return isShown;
    }

    [Fact]
    public void TheFirstComesLongAfterItsNoticeAndTheNextLongAfterTheFirst()
    {
        var adverts = new Adverts();
        Phone.Adverts = adverts;
        CharacterBase.DisableDamage();
        Assert.False(VisitNests());
        Assert.False(IntervalAdManager.IsEnabled); // the first level
        UserManager.DEV_SetLevel(12);
        UserManager.AddPlayDay(1);
        User.Stage = 4;
        PlayUntil(static () => VisitNests() || UserManager.GetNoticeCount(ENoticeType.IntervalAd) > 0);
        // The wait above ends with a notice or with an advert. An empty placement shows that it
        // was the notice, so the time taken next is the moment of the notice.
        Assert.Equal("", adverts.Shown);
        var noticed = Time.Real;
        PlayUntil(VisitNests);
        Stage.Play(1);
        Assert.Equal(("NestInterval", true), (adverts.Shown, Time.Real > noticed + 14 * 60));
        Pass(14);
        Assert.False(VisitNests());
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.TreasureBoxRV, null); // its time begins anew
        Pass(14);
        Assert.False(VisitNests());
        // Makes 20 minutes since the rewarded video, which is enough, while 14 were not.
        Pass(6);
        Assert.True(VisitNests());
        Complaints.None(Stage.Errors);
    }

    /// <summary>Asks each minute.</summary>
    private void PlayUntil(Func<bool> isTrue)
    {
        for (var end = Time.Real + 3600; !isTrue(); Settle())
        {
            Assert.True(Time.Real < end, FieldAttention.TakenBy);
            Pass(1);
        }
    }
}
