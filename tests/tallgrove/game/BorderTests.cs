using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>The ways out of where the player is, which must neither open too early nor stay closed.</summary>
public sealed class BorderTests : ChapterFixture
{
    private const int FRAMES = 180;

    [Fact]
    public void AnEdgeStopsWhoIsTooYoungAndOpensWithTheLevel()
    {
        var gate = ZoneManager.GetUnlockCamTf(2)!.Position with { Y = 0 };
        Assert.NotEqual(2, RunThrough(gate));
        UserManager.Exp += UserManager.LevelData.MaxExp;
        Stage.Play(1);
        Settle();
        Assert.Equal(2, RunThrough(gate));
        Assert.Empty(Stage.Errors);
    }

    /// <summary>Quests pay once: without its rune the way over the sea would stay closed for ever.</summary>
    [Fact]
    public void ARuneThatAQuestHasPaidIsThereEvenIfItsDocumentIsLost()
    {
        var quest = QuestManager.GetSelectedQuestData().First(static quest => (ERewardType)quest.reward_type is ERewardType.ChapterItem or ERewardType.Stone);
        var save = SaveDataManager.GetData<QuestSaveData>()!;
        save.CompleteQuest(quest.unique_id);
        save.Save();
        Assert.Empty(Runes());
        Again();
        Assert.Single(Runes());

        static IEnumerable<ChapterItemDef> Runes() => StaticsChapterItem.GetAll().Where(static item => ChapterItemManager.IsActivated(item.ID));
    }

    /// <returns>The zone where the player ends.</returns>
    private int RunThrough(Vector3 gate)
    {
        var way = Vector3.Normalize(gate);
        Walk(gate - way * 10);
        var stick = Player.CreateJoypadInputContext();
        stick.BeginControl();
        for (var frame = 0; frame < FRAMES; frame++, Stage.Frame())
            stick.UpdateMoveFactor(MathF.Atan2(way.X, way.Z) - MathF.PI / 4);
        stick.EndControl();
        stick.FinishMoveFactor();
        return Player.GetCurrentZoneIdentifier().zoneId;
    }
}
