/*
 * Checks the guide hand when several quest cards could show it. Each card's own event is reported
 * so often that its quest can be claimed.
 */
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
        foreach (var card in Cards)
            EventCollector.AddEventCount(card.CompletionType, 100, card.CompletionParam);
        Stage.Play(3);
        // Several cards must want the hand, or the next check would prove nothing.
        Assert.True(Cards.Count(static card => card.WantsHandAtOnce && card.IsClaimable) > 1);
        Assert.Single(Cards, static card => card.IsGuideHandShowing);
        Assert.Empty(Stage.Errors);
    }

    private static List<QuestCard> Cards => SceneObject.FindAll<QuestCard>().FindAll(static card => card.IsValid);
}
