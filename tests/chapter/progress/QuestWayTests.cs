using System.Numerics;

namespace Tallgrove.Tests.Progress;

/// <summary>How the player finds what a quest asks for.</summary>
public sealed class QuestWayTests : Game.ChapterFixture
{
    private const int BITE_ACROSS_THE_SEA = 143;
    private const int CATCH_ROLLO = 44;
    private const int SET_SAIL = 7000;
    private const int BITE_BOSS = 2;
    private const int BITE_GRUFF = 3;
    private const int ENTER_LAND = 16;
    private const int BUILD_CHAMBER = 21;
    private const int BITE_THE_ONLY_ONE = 1207;
    private const int LANDS = 8;

    /// <summary>The camera went there after the last press.</summary>
    private bool _isShown;

    [Fact]
    public void EveryAnimalOfAnOpenLandCanBeFound()
    {
        OpenLands();
        foreach (var row in DataBase.GetValues<RenewalQuestData>())
            if (
                row.completion_cond_type == (int)EGlobalEventType.Kill_SpecificEnemy
                && StaticsEnemyUnit.GetDataByType((EEnemyType)row.completion_cond_param)!.ZoneID <= LANDS
            )
                Assert.True(QuestHelper.HasAvailableGuide(QuestManager.DEV_GetQuestViewInst(row.unique_id)), $"quest {row.unique_id}");
    }

    /// <summary>Some open a page. What can only be done on the other shore has none.</summary>
    [Theory]
    [InlineData(SceneSelector.EScene.Chapter1)]
    [InlineData(SceneSelector.EScene.Chapter2)]
    public void EachPinLeadsSomewhere(SceneSelector.EScene shore)
    {
        if (shore == SceneSelector.EScene.Chapter2)
            SceneSelector.ChangeScene(shore);
        Settle(() => Chapter.CurrentChapter == (int)shore && GameManager.CurrentStateKey == GameManagerStateType.InGame);
        OpenLands();
        BuildingManager.DEV_ActiveAll(); // nobody is asked for more of a farm or a station before he has it
        var wrong = new List<string>();
        foreach (var kind in Quests.GroupBy(static quest => quest.CompletionType))
            if (
                kind.FirstOrDefault(static quest => QuestHelper.HasAvailableGuide(quest)) is { } quest
                && Press(quest, "BTN_Guide").Length == 0
                && !_isShown
            )
                wrong.Add($"{kind.Key}, quest {quest.UniqueID}");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    [Fact]
    public void TheLargeButtonOfAPageOnlyClosesIt() => Assert.Equal(("", false), (Press(Place, "BTN_Complete"), _isShown));

    /// <summary>The boss is not there, and comes back in half an hour. Friends may beat him while the player reads.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void WhoHasBeatenABossAlreadyIsNotLedToHim(bool isBeatenBefore, bool isBeatenMeanwhile)
    {
        Settle();
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(BITE_BOSS)!;
        void Beat(bool isBeaten) => EventCollector.AddEventCount(quest.CompletionType, isBeaten ? 1 : 0, quest.CompletionParam);
        Beat(isBeatenBefore);
        quest.Activate();
        Assert.True(ComesAfterOthers(static () => SceneObject.Find<QuestPopupViewV2>() is { Object.ActiveInHierarchy: true }));
        Stage.Play(1);
        Beat(isBeatenMeanwhile);
        SceneObject.Find<QuestPopupViewV2>()!.OnClickClose();
        var isBeaten = isBeatenBefore || isBeatenMeanwhile;
        Assert.Equal(!isBeaten, Stage.PlayUntil(static () => RenewOnboardingManager.IsFocusingOnboardingTarget, 3));
        Settle();
        Assert.Equal(isBeaten, SceneObject.FindAll<QuestCard>().Find(static card => card.UniqueID == BITE_BOSS)!.IsClaimable);
    }

    /// <summary>The same page came again as soon as it was closed.</summary>
    [Fact]
    public void AFriendWhoseBossHasBeenBeatenAlreadySpeaksOfHimOnce()
    {
        static bool HasPage() => SceneObject.Find<QuestPopupViewV2>() is { Object.ActiveInHierarchy: true };
        OpenLands();
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(BITE_GRUFF)!;
        Assert.True(NPC.TryGetNPC(quest.OwnerNpcID, out var friend));
        EventCollector.AddEventCount(quest.CompletionType, 1, quest.CompletionParam);
        quest.GetReadyToActivate();
        Settle();
        Walk(friend.Object.Position + new Vector3(0, 0, -2));
        Assert.True(ComesAfterOthers(HasPage));
        Stage.Play(1);
        SceneObject.Find<QuestPopupViewV2>()!.OnClickClose();
        Stage.Play(0.5);
        Assert.False(Stage.PlayUntil(HasPage, 5));
        Assert.True(SceneObject.FindAll<QuestCard>().Find(static card => card.UniqueID == BITE_GRUFF)!.IsClaimable);
    }

    /// <summary>Neither by a trail nor by the pin of its page.</summary>
    [Theory]
    [InlineData(ENTER_LAND, false)]
    [InlineData(BUILD_CHAMBER, true)]
    [InlineData(BITE_BOSS, true)]
    public void NobodyIsSentToWhatHeHasDone(int id, bool hasPage)
    {
        OpenLands();
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(id)!;
        EventCollector.AddEventCount(quest.CompletionType, 1, quest.CompletionParam);
        Settle();
        GlobalNavigator.Stop(ENavigator.Target);
        quest.Activate();
        Assert.Equal(hasPage, Stage.PlayUntil(static () => SceneObject.Find<QuestPopupViewV2>() is { Object.ActiveInHierarchy: true }, 3));
        Assert.Null(Trail());
        Assert.False(hasPage && SceneObject.Find<QuestPopupViewV2>()!.BTN_Guide.Interactable);
    }

    /// <summary>There he can read how long that takes.</summary>
    [Fact]
    public void ThePinShowsWhereWhoeverHasBeenBeatenComesBack()
    {
        OpenLands();
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(BITE_THE_ONLY_ONE)!;
        var blow = new AttackData();
        blow.SetDamage(int.MaxValue);
        foreach (var one in SceneObject.FindAll<EnemyCharacter>().FindAll(one => (int)one.EnemyType == quest.CompletionParam))
            Assert.True(one.TakeDamage(blow, Player));
        Press(quest, "BTN_Guide");
        Assert.True(_isShown);
    }

    [Fact]
    public void ATrailEndsAfterAQuarterOfAMinute()
    {
        Assert.NotEqual("", Press(Place, "BTN_Guide"));
        Stage.Play(15);
        Assert.Null(Trail());
    }

    [Fact]
    public void ThePinShowsAStation()
    {
        OpenLands();
        BuildingManager.DEV_Active(BuildingIds.STATION_1_1);
        Settle();
        Press(Quests.First(static quest => quest.CompletionType == EGlobalEventType.Station_Quest_Complete), "BTN_Guide");
        Assert.True(_isShown);
    }

    /// <summary>He may press while it comes back from what he was shown before.</summary>
    [Fact]
    public void ThePinShowsThePlaceAlthoughTheCameraIsOnItsWay()
    {
        Press(
            Place,
            "BTN_Guide",
            static () =>
            {
                CamContainer.GetCamController()!.ChangeTarget(SceneObject.FindAll<EnemyCharacter>()[0].Object, immediately: true, null);
                CamContainer.GetCamController()!.ChangeTargetToDefault(null);
            }
        );
        Assert.True(_isShown);
    }

    private static IEnumerable<QuestInst> Quests =>
        DataBase.GetValues<RenewalQuestData>().Select(static row => QuestManager.DEV_GetQuestViewInst(row.unique_id)).OfType<QuestInst>();

    /// <summary>A trail leads there.</summary>
    private static QuestInst Place =>
        Quests.First(static quest =>
            quest is { CompletionType: EGlobalEventType.Build, ShowPathOnActivate: true } && QuestHelper.HasAvailableGuide(quest)
        );

    private static SceneObject? Trail() => SceneObject.Find<NavigatorUnit_PathFinder>()?.Target.Alive();

    /// <summary>Something else may have opened by itself.</summary>
    private bool ComesAfterOthers(Func<bool> isThere) =>
        Stage.PlayUntil(
            () =>
            {
                if (!isThere())
                    Game.Taps.GoOn();
                return isThere();
            },
            10
        );

    /// <returns>Where the player is led: the end of a trail, or a page. Empty: nowhere.</returns>
    private string Press(QuestInst quest, string button, Action? before = null)
    {
        Settle();
        GlobalNavigator.Stop(ENavigator.Target);
        SceneObject.Find<QuestCardCanvas>()!.AddCard(quest);
        Stage.Play(0.5);
        var card = SceneObject.FindAll<QuestCard>().Find(card => card.UniqueID == quest.UniqueID)!;
        card.OnButtonEvent(card.BTN_Active);
        Assert.True(
            ComesAfterOthers(static () => SceneObject.Find<QuestPopupViewV2>() is { Object.ActiveInHierarchy: true }),
            $"quest {quest.UniqueID} has no page, but {string.Join(", ", PopupManager.GetShowingAutoPlayables())}; {FieldAttention.TakenBy}"
        );
        Stage.Play(1);
        before?.Invoke();
        SceneObject.Find<QuestPopupViewV2>()!.Object.GetAllInChildren<Button>().Find(one => one.Object.Name == button)!.Press();
        _isShown = Stage.PlayUntil(static () => RenewOnboardingManager.IsFocusingOnboardingTarget, 3);
        var page = _isShown ? "" : string.Join(' ', PopupManager.GetShowingAutoPlayables().Select(static one => one.GetType().Name));
        Settle();
        return page
            + (
                SceneObject.Find<NavigatorUnit_PathFinder>()?.Target is { } goal
                    ? $"{goal.GetInParents<EnemyCharacter>(includeInactive: true)?.EnemyType.ToString() ?? $"{goal.Name} at {goal.Position:0}"}"
                    : ""
            );
    }

    [Fact]
    public void WhoeverIsToFetchAnEggIsLedToTheFirstNestWhereverHeIs()
    {
        var nests = NestManager
            .GetDataInsts()
            .Where(static nest => nest is { IsOpen: true, HasEgg: true })
            .OrderBy(static nest => (nest.ZoneID, nest.NestIndex))
            .Select(static nest => NestManager.GetNest(nest.NestIndex)!)
            .ToList();
        Assert.True(nests.Count > 1);
        Player.Object.Position = nests[^1].Object.Position + new Vector3(0, 0, 8);
        Assert.Equal(nests[0].Object, StageHelper.GetDataProvider<INestDataProvider>()?.TryGetLowestValidZoneNest()?.Transform);
    }

    /// <summary>Also when he has nothing to do there, and follows a trail.</summary>
    [Fact]
    public void TheRingPointsHomeAllTheTime()
    {
        OpenLands();
        GlobalNavigator.Play(ENavigator.Target, Player.Object, new SceneObject("goal"));
        Stage.Play(1);
        Assert.Equal(
            (true, Player.Home),
            (GlobalNavigator.IsPlaying(ENavigator.Target), SceneObject.Find<NavigatorUnit_Circle>()!.Target.Alive())
        );
    }

    [Theory]
    [InlineData(CATCH_ROLLO, "Gusty Shelf")]
    [InlineData(SET_SAIL, "Cinder Bowl")]
    [InlineData(BITE_ACROSS_THE_SEA, "Mossy Steps, Across the Sea")]
    public void ThePageNamesTheLand(int quest, string land)
    {
        OpenLands();
        Assert.Equal(land, QuestHelper.DescribeLand(QuestManager.DEV_GetQuestViewInst(quest)!));
    }

    /// <summary>Its posts and wings are no way, wherever behind it the trail leads.</summary>
    [Fact]
    public void TrailsLeadThroughTheMiddleOfEachGate()
    {
        const float Half = 1.8f;
        OpenLands();
        var corners = new List<Vector3>();
        for (var land = 2; land <= LANDS; land++)
        {
            ZoneManager.EnableNearZone(land, false);
            Stage.Play(0.1);
            var gate = ZoneManager.GetZone(land)!.Object.Child($"Gate{land}")!;
            foreach (var side in (float[])[-20, 20])
            {
                Assert.True(
                    Navigation.FindPath(gate.Position + gate.Forward * 12, gate.Position - gate.Forward * 20 + gate.Right * side, corners),
                    $"gate {land}"
                );
                var across = corners
                    .Zip(corners.Skip(1))
                    .Select(leg => (From: gate.ToLocal(leg.First), To: gate.ToLocal(leg.Second)))
                    .First(static leg => leg.From.Z > 0 && leg.To.Z <= 0);
                Assert.InRange(MathF.Abs(float.Lerp(across.From.X, across.To.X, across.From.Z / (across.From.Z - across.To.Z))), 0, Half);
            }
        }
    }

    private void OpenLands(int level = 50)
    {
        UserManager.DEV_SetLevel(level);
        ZoneManager.UnlockZone(level, true, null);
        ZoneManager.ChangeMaxZone(level);
        Settle();
    }
}
