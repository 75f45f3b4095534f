/*
 * Checks that a quest counts only what happens after its activation. Begin activates a quest by id
 * and returns its count at once; the first test does the matching deeds beforehand and expects
 * three zeros. The second test watches whether HuntTargets still offers prey once a quest has
 * begun.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Progress;

/// <summary>What counts from the moment when a quest begins.</summary>
public sealed class QuestStartTests : ChapterFixture
{
    private const int SHORE_LEVEL = 21;
    private const int COME_HOME = 1314;
    private const int PICK_UP_EGG = 245;
    private const int FILL_CHEEKS = 1317;
    private const int BITE_ON_STEPS = 240;

    [Fact]
    public void WhatWasDoneBeforeDoesNotCount()
    {
        Settle();
        Walk(EggHatcherManager.GetEggHatchers()[0].CareTransform.Position, 0.5);
        Assert.True(Player.TryCarryEgg(MakeEgg()));
        UserManager.AddCargoAmount(ECurrencyType.Meat, int.MaxValue, useLimit: true);
        Assert.Equal((0, 0, 0), (Begin(COME_HOME), Begin(PICK_UP_EGG), Begin(FILL_CHEEKS)));
    }

    /// <summary>Their bites do not count.</summary>
    [Fact]
    public void HuntersLeaveTheSnacksOfALandToWhoeverWasAskedForThem()
    {
        UserManager.DEV_SetLevel(SHORE_LEVEL);
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        // The change of scene runs on for a while, and prey and quest must be looked up in the new
        // chapter.
        Settle(static () =>
            Chapter.CurrentChapter == 2
            && GameManager.CurrentStateKey == GameManagerStateType.InGame
            && !MainScreen.IsHidden
            && !GlobalScheduler.HasSchedule
        );
        // Without this, the null below would also pass in a land that had no prey to begin with.
        Assert.NotNull(FindPrey());
        Begin(BITE_ON_STEPS);
        Assert.Null(FindPrey());

        static ICharacter? FindPrey() => HuntTargets.Find(int.MaxValue, Player.Object.Position);
    }

    private static int Begin(int id)
    {
        // An unknown id gives null and fails at Activate. No frame is played before the count is
        // read, so nothing done later can slip in.
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(id)!;
        quest.Activate();
        return quest.CompletionProgressionCount;
    }
}
