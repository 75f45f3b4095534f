namespace Tallgrove.Tests.Progress;

/// <summary>How the player finds what a quest asks for.</summary>
public sealed class QuestWayTests : Game.ChapterFixture
{
    private const int BITE_IN_LAND_4 = 46, VISIT_LAND_2 = 16, BITE_ACROSS_THE_SEA = 143, LATER_EGG = 18, LANDS = 8;

    [Fact]
    public void EveryAnimalOfAnOpenLandCanBeFound()
    {
        OpenLands();
        foreach (var row in DataBase.GetValues<RenewalQuestData>())
            if (row.completion_cond_type == (int)EGlobalEventType.Kill_SpecificEnemy && StaticsEnemyUnit.GetDataByType((EEnemyType)row.completion_cond_param)!.ZoneID <= LANDS)
                Assert.True(QuestHelper.HasAvailableGuide(QuestManager.DEV_GetQuestViewInst(row.unique_id)), $"quest {row.unique_id}");
    }

    /// <summary>The pin shows it to him, and afterwards a trail leads there; whoever only closes the page gets the trail alone.</summary>
    [Theory]
    [InlineData(BITE_IN_LAND_4, "BTN_Guide", true)]
    [InlineData(BITE_IN_LAND_4, "BTN_Complete", false)]
    [InlineData(VISIT_LAND_2, "BTN_Complete", false)]
    public void ThePageLeadsThere(int quest, string button, bool isShown)
    {
        OpenLands();
        QuestManager.ForcedActive(quest);
        Settle();
        GlobalNavigator.Stop(ENavigator.Target);
        var card = SceneObject.FindAll<QuestCard>().Find(card => card.UniqueID == quest)!;
        card.OnButtonEvent(card.BTN_Active);
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<QuestPopupViewV2>() is { Object.ActiveInHierarchy: true }, 5));
        Stage.Play(1);
        SceneObject.Find<QuestPopupViewV2>()!.Object.GetAllInChildren<Button>().Find(one => one.Object.Name == button)!.Press();
        Assert.Equal(isShown, Stage.PlayUntil(static () => RenewOnboardingManager.IsFocusingOnboardingTarget, 2));
        Settle();
        Assert.True(GlobalNavigator.IsPlaying(ENavigator.Target));
    }

    /// <summary>What nobody can do without sailing says where it is, and waits behind all else, however important.</summary>
    [Fact]
    public void TheOtherShoreWaits()
    {
        OpenLands();
        var list = SceneObject.Find<QuestCardCanvas>()!;
        foreach (var id in (int[])[BITE_ACROSS_THE_SEA, LATER_EGG])
            list.AddCard(QuestManager.DEV_GetQuestViewInst(id)!);
        Settle();
        var cards = new List<QuestCard>();
        list.TryCollectVisibleCards(cards);
        Assert.Equal([LATER_EGG, BITE_ACROSS_THE_SEA], cards.Select(static card => card.UniqueID).Where(static id => id is BITE_ACROSS_THE_SEA or LATER_EGG));
        Assert.Equal("Mossy Steps, Across the Sea", QuestHelper.DescribeLand(QuestManager.DEV_GetQuestViewInst(BITE_ACROSS_THE_SEA)!));
    }

    private void OpenLands()
    {
        UserManager.DEV_SetLevel(50);
        ZoneManager.UnlockZone(50, true, null);
        ZoneManager.ChangeMaxZone(50);
        Settle();
    }
}
