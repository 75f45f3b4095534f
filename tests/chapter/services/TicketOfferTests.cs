/*
 * Lets a bought ticket pass run out, finishes a rewarded video and waits for the offer of new
 * tickets.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Services;

public sealed class TicketOfferTests : ChapterFixture
{
    [Fact]
    public void WhoseTicketsHaveRunOutIsOfferedNewOnesAfterAVideo()
    {
        UserManager.DEV_SetLevel(7);
        IngameButtonManager.DEV_UnlockForced(EIngameButtonType.RVSkipTicket);
        SaveDataManager.GetData<RVSkipTicketSaveData>()!.RecordPurchase();
        // One day more than the pass lasts, so it has surely ended.
        DateTimeHelper.Adjust(RVSkipTicketManager.DurationDays + 1, 0, 0);
        Stage.Play(2);
        Settle();
        var video = new LongVideo();
        Phone.Adverts = video;
        AdsHelper.RewardedVideo.Show(ERewardedPlacement.ReviveRV, null);
        video.End!(true);
        static bool SeesOffer()
        {
            // Looks before it goes on, so that the offer is not tapped away once it is there.
            if (!IsOffered)
                Taps.GoOn();
            return IsOffered;
        }
        Assert.True(Stage.PlayUntil(SeesOffer, 60), FieldAttention.TakenBy);
    }

    private static bool IsOffered => SceneObject.Find<RVSkipTicketPopupView>().Exists();
}
