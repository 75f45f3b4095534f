/*
 * Checks the quest cards on the main screen: the hand that points at a present, the page of a
 * quest, the reuse of cards and the folding of the list. Most tests raise the player to level 6,
 * let QuestManager catch up and then settle, in this order, before they read the cards. Quests are
 * fulfilled by sending the event that a card itself names, so the tests do not depend on which
 * quests are in the list.
 */
using System.Globalization;

namespace Tallgrove.Tests.Progress;

/// <summary>The list of quests on the main screen.</summary>
public sealed class QuestCardTests : Game.ChapterFixture
{
    [Fact]
    public void OneHandAtATimeShowsWhereAPresentIsTaken()
    {
        UserManager.DEV_SetLevel(6);
        QuestManager.ExcutePostProcessing();
        Settle();
        // A hundred at once is meant to fulfil whatever the card asks for. The loop runs over a
        // list of its own, so cards may change meanwhile.
        foreach (var card in Cards)
            EventCollector.AddEventCount(card.CompletionType, 100, card.CompletionParam);
        Stage.Play(3);
        // With fewer than two cards wanting the hand, the next check would prove nothing.
        Assert.True(Cards.Count(static card => card.WantsHandAtOnce && card.IsClaimable) > 1);
        Assert.Single(Cards, static card => card.IsGuideHandShowing);
        Complaints.None(Stage.Errors);
    }

    /// <summary>The card takes a second to go.</summary>
    [Fact]
    public void NoHandComesBackOverAPresentThatWasTaken()
    {
        UserManager.DEV_SetLevel(6);
        QuestManager.ExcutePostProcessing();
        Settle();
        foreach (var one in Cards)
            EventCollector.AddEventCount(one.CompletionType, 100, one.CompletionParam);
        Stage.Play(3);
        for (var taken = 0; taken < 2; taken++) // the second is the uppermost, to which the hand always returns
        {
            var card = Cards.First(static card => card.IsGuideHandShowing);
            card.OnButtonEvent(card.BTN_Complete);
            // The wait has to run out: for half a second, while the card is still going, the hand
            // may not return to it. The 2 seconds after that let the hand move on to the next
            // card.
            Assert.False(Stage.PlayUntil(() => card.IsGuideHandShowing, 0.5));
            Stage.Play(2);
        }
    }

    /// <summary>His friends hunt on while he reads.</summary>
    [Fact]
    public void AnOpenPageCountsOn()
    {
        UserManager.DEV_SetLevel(6);
        QuestManager.ExcutePostProcessing();
        Settle();
        // A card that is not yet full is needed, since its count must still be able to grow.
        var card = Cards.First(static card => !card.IsClaimable);
        card.OnButtonEvent(card.BTN_Active);
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<QuestPopupViewV2>() is { Object.ActiveInHierarchy: true }, 5));
        Stage.Play(1);
        var page = SceneObject.Find<QuestPopupViewV2>()!;
        // A text such as 3/10 is split into 3 and 10, and after one more event it must read 4/10.
        // No frame is played in between, so the open page has to follow the event directly.
        var count = page.TMP_Progress.Text.Split('/');
        EventCollector.AddEventCount(card.CompletionType, 1, card.CompletionParam);
        Assert.Equal($"{int.Parse(count[0], CultureInfo.InvariantCulture) + 1}/{count[1]}", page.TMP_Progress.Text);
    }

    /// <summary>It points at the cards from where the note lies.</summary>
    [Fact]
    public void NoMedalsNoteHidesTheHand()
    {
        Settle();
        Assert.True(
            OrderOf(Templates.Copy(Assets.Load<NotificationView>("UI/MedalNote")!).Object)
                < OrderOf(SceneObject.Find<QuestCardCanvas>()!.GetInChildren<OnboardingGuideHands>(includeInactive: true)!.Object)
        );

        // Finds the order in which an element is really drawn. A canvas that overrides the order,
        // or has none above it, counts with its own; any other passes the question on to its
        // parent. An element in a plain canvas within one of order 5 thus gets 5, and one without
        // a canvas 0.
        static int OrderOf(SceneObject element) =>
            element.GetInParents<Canvas>() is not { } canvas ? 0
            : canvas.OverridesOrder || canvas.Object.Parent?.GetInParents<Canvas>() is null ? canvas.Order
            : OrderOf(canvas.Object.Parent);
    }

    /// <summary>Cards are used again, and the last one went by getting flat.</summary>
    [Fact]
    public void EachPresentStandsUprightAlsoOnACardThatHasBeenTakenBefore()
    {
        UserManager.DEV_SetLevel(6);
        QuestManager.ExcutePostProcessing();
        Settle();
        for (var i = 0; i < 4; i++)
        {
            // Taken anew in each round, because the card before it has been claimed and may since
            // have come back with another quest.
            var card = Cards[0];
            EventCollector.AddEventCount(card.CompletionType, 100, card.CompletionParam);
            Stage.Play(2);
            Assert.Equal(1, card.BTN_Complete.Object.LocalScale.Y, 0.01);
            card.OnButtonEvent(card.BTN_Complete);
            Stage.Play(2);
        }
    }

    [Fact]
    public void WhoeverReadsTheLastCardStillSeesItWhenTheListIsFolded()
    {
        UserManager.DEV_SetLevel(6);
        QuestManager.ExcutePostProcessing();
        Settle();
        var list = SceneObject.Find<QuestCardCanvas>()!;
        list.CLS_FoldButton.BTN_Fold.Press();
        Stage.Play(1);
        list.SR_CardScroll.NormalisedPosition = default;
        // Makes sure that the list is long enough to scroll; otherwise the last check would hold
        // without meaning anything.
        Assert.True(list.RTF_Content.AnchoredPosition.Y > 0, $"{Cards.Count} cards");
        list.CLS_FoldButton.BTN_Fold.Press();
        Stage.Play(1);
        // Zero is the lower end, where the last card lies. Folding changes the height of the list,
        // and the position has to survive that.
        Assert.Equal(0, list.SR_CardScroll.NormalisedPosition.Y, 0.01);
    }

    /// <summary>
    /// Searched anew at each reading, so an index or a list kept from earlier may no longer fit
    /// after a card was taken. Cards without a valid quest are left out.
    /// </summary>
    private static List<QuestCard> Cards => SceneObject.FindAll<QuestCard>().FindAll(static card => card.IsValid);
}
