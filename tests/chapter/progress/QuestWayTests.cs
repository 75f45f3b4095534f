using System.Numerics;

namespace Tallgrove.Tests.Progress;

/// <summary>How the player finds what a quest asks for.</summary>
public sealed class QuestWayTests : Game.ChapterFixture
{
    private const int BITE_ACROSS_THE_SEA = 143, LATER_EGG = 18, CATCH_ROLLO = 44, SET_SAIL = 7000, RAISE_STATUE = 72, COLLECT_PURPLE_AMBER = 242, LANDS = 8, CELLAR = 13, CELLAR_LEVEL = 27, FIRST_BITES = 10, FETCH_PRESENT = 5003;

    /// <summary>Nobody is asked before he has it, and there is none here.</summary>
    private static readonly EGlobalEventType[] s_needBuilding = [EGlobalEventType.Farm_UpgradeAnyBySpecificFarm, EGlobalEventType.Station_Quest_Complete];

    /// <summary>What the button said that was pressed last.</summary>
    private string _promise = "";

    /// <summary>The camera went there after the last press.</summary>
    private bool _isShown;

    [Fact]
    public void EveryAnimalOfAnOpenLandCanBeFound()
    {
        OpenLands();
        foreach (var row in DataBase.GetValues<RenewalQuestData>())
            if (row.completion_cond_type == (int)EGlobalEventType.Kill_SpecificEnemy && StaticsEnemyUnit.GetDataByType((EEnemyType)row.completion_cond_param)!.ZoneID <= LANDS)
                Assert.True(QuestHelper.HasAvailableGuide(QuestManager.DEV_GetQuestViewInst(row.unique_id)), $"quest {row.unique_id}");
    }

    /// <summary>Both show it to him, and afterwards a trail leads there. Some pins open a page: so does the button.</summary>
    [Fact]
    public void TheButtonLeadsAsThePinDoes()
    {
        OpenLands();
        var quests = DataBase.GetValues<RenewalQuestData>().Select(static row => QuestManager.DEV_GetQuestViewInst(row.unique_id)).OfType<QuestInst>().Where(static quest => !QuestHelper.IsAcrossTheSea(quest));
        var wrong = new List<string>();
        foreach (var kind in quests.GroupBy(static quest => quest.CompletionType))
        {
            if (kind.FirstOrDefault(static quest => QuestHelper.HasAvailableGuide(quest)) is not { } quest)
                continue;
            var (pin, isShown, button) = (Press(quest, "BTN_Guide"), _isShown, Press(quest, "BTN_Complete"));
            if (pin != button || isShown != _isShown || pin.Length == 0 && !s_needBuilding.Contains(kind.Key))
                wrong.Add($"{kind.Key}, quest {quest.UniqueID}: the pin leads to '{pin}', the button to '{button}'");
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    [Fact]
    public void WhoHasSeenAStationIsLedThere()
    {
        OpenLands();
        BuildingManager.DEV_Active(BuildingIds.STATION_1_1);
        Settle();
        var quest = DataBase.GetValues<RenewalQuestData>().First(static row => row.completion_cond_type == (int)EGlobalEventType.Station_Quest_Complete);
        Assert.Contains("Station", Press((QuestInst)QuestManager.DEV_GetQuestViewInst(quest.unique_id)!, "BTN_Complete"));
    }

    /// <summary>Or he stands before it, and neither a trail nor a button says what to do.</summary>
    [Fact]
    public void WhereTheWayToAStationEndsItAnswers()
    {
        OpenLands();
        CharacterBase.DisableDamage();
        ZoneManager.EnableNearZone(4, false);
        BuildingManager.DEV_Active(BuildingIds.STATION_1_1);
        Settle();
        var (quest, station) = ((QuestInst)QuestManager.DEV_GetQuestViewInst(FETCH_PRESENT)!, BuildingManager.GetBuildingTF(BuildingIds.STATION_1_1)!);
        var distance = 14f;
        do
            Enter(station.Position + new Vector3(0, 0, -(distance -= 0.5f)));
        while (QuestManager.HasWay(quest) && distance > 0);
        Settle();
        Assert.True(station.Get<BuildingBase>()!.IsInteracting, $"he stands {distance} before it");
    }

    /// <summary>He may press while it comes back from what he was shown before.</summary>
    [Fact]
    public void TheButtonShowsThePlaceAlthoughTheCameraIsOnItsWay()
    {
        Press(Visit, "BTN_Complete", static () =>
        {
            CamContainer.GetCamController()!.ChangeTarget(SceneObject.FindAll<EnemyCharacter>()[0].Object, immediately: true, null);
            CamContainer.GetCamController()!.ChangeTargetToDefault(null);
        });
        Assert.True(_isShown);
    }

    private static QuestInst Visit => (QuestInst)QuestManager.DEV_GetQuestViewInst(DataBase.GetValues<RenewalQuestData>().First(static row => row.completion_cond_type == (int)EGlobalEventType.EnterZone).unique_id)!;

    private static SceneObject? Trail() => SceneObject.Find<NavigatorUnit_PathFinder>()?.Target.Alive();

    /// <returns>Where the player is led: the end of a trail, or a page. Empty: nowhere.</returns>
    private string Press(QuestInst quest, string button, Action? before = null, Action? onShown = null)
    {
        Settle();
        UnaskedGate.CountShown(); // some lead into the shop, and whoever leaves it may be offered something
        GlobalNavigator.Stop(ENavigator.Target);
        SceneObject.Find<QuestCardCanvas>()!.AddCard(quest);
        Stage.Play(0.5);
        var card = SceneObject.FindAll<QuestCard>().Find(card => card.UniqueID == quest.UniqueID)!;
        card.OnButtonEvent(card.BTN_Active);
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<QuestPopupViewV2>() is { Object.ActiveInHierarchy: true }, 5), $"quest {quest.UniqueID} has no page");
        Stage.Play(1);
        _promise = SceneObject.Find<QuestPopupViewV2>()!.Object.GetAllInChildren<Label>().Find(static label => label.Object.Name == "TMP_Button")!.Text;
        before?.Invoke();
        SceneObject.Find<QuestPopupViewV2>()!.Object.GetAllInChildren<Button>().Find(one => one.Object.Name == button)!.Press();
        _isShown = Stage.PlayUntil(static () => RenewOnboardingManager.IsFocusingOnboardingTarget, 3);
        onShown?.Invoke();
        var page = _isShown ? "" : string.Join(' ', PopupManager.GetShowingAutoPlayables().Select(static one => one.GetType().Name));
        Settle();
        return page + (SceneObject.Find<NavigatorUnit_PathFinder>()?.Target is { } goal ? $"{goal.GetInParents<EnemyCharacter>(includeInactive: true)?.EnemyType.ToString() ?? $"{goal.Name} at {goal.Position:0}"}" : "");
    }

    /// <summary>Another has come nearer meanwhile.</summary>
    [Fact]
    public void TheTrailLeadsToWhomThePlayerWasShown()
    {
        OpenLands();
        CharacterBase.DisableDamage();
        var animals = SceneObject.FindAll<EnemyCharacter>();
        Press((QuestInst)QuestManager.DEV_GetQuestViewInst(FIRST_BITES)!, "BTN_Complete", () => Place(12, 30), () => Place(20, 15));
        Assert.Same(animals[0].Object, Trail());

        void Place(float first, float others)
        {
            foreach (var animal in animals)
                animal.Object.Position = Player.Object.Position + new Vector3(0, 0, animal == animals[0] ? first : others);
        }
    }

    [Fact]
    public void WhoeverIsToFetchAnEggIsLedToTheNearest()
    {
        var nests = NestManager.GetDataInsts().Where(static nest => nest is { IsOpen: true, HasEgg: true }).Select(static nest => NestManager.GetNest(nest.NestIndex)!).ToList();
        Assert.True(nests.Count > 1);
        foreach (var nest in nests)
        {
            Player.Object.Position = nest.Object.Position + new Vector3(0, 0, 8);
            Assert.Equal(nest.Object, QuestManager.FindEgg()?.Place);
        }
    }

    /// <summary>With an egg in his arms he has no use for another nest.</summary>
    [Fact]
    public void WhoeverCarriesAnEggIsLedHome()
    {
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(LATER_EGG)!;
        Assert.StartsWith("Nest", Press(quest, "BTN_Complete"), StringComparison.Ordinal);
        Assert.True(Player.TryCarryEgg(MakeEgg()));
        Stage.Play(1);
        Assert.Null(SceneObject.Find<NavigatorUnit_PathFinder>()?.Target.Alive()); // the old trail would lead away from home
        Assert.StartsWith("Hatcher", Press(quest, "BTN_Complete"), StringComparison.Ordinal);
    }

    /// <summary>The trail itself may lead through a nest.</summary>
    [Fact]
    public void ATrailComesBackWhenTheEggIsHome()
    {
        var goal = Press(Visit, "BTN_Complete");
        Assert.True(Player.TryCarryEgg(MakeEgg()));
        Stage.Play(20);
        Assert.Null(Trail());
        EggHatcherManager.GetEggHatchers()[0].ReceiveEgg(Player.PullEgg()!);
        Stage.Play(1);
        Assert.StartsWith(Trail()!.Name, goal, StringComparison.Ordinal);
    }

    /// <summary>He asked for it with the egg on his back.</summary>
    [Fact]
    public void ATrailOutlastsTheEggWithWhichItBegan()
    {
        Assert.True(Player.TryCarryEgg(MakeEgg()));
        Press(Visit, "BTN_Complete");
        EggHatcherManager.GetEggHatchers()[0].ReceiveEgg(Player.PullEgg()!);
        Stage.Play(1);
        Assert.NotNull(Trail());
    }

    /// <summary>He cannot bite before.</summary>
    [Theory]
    [InlineData(CATCH_ROLLO)]
    [InlineData(FIRST_BITES)]
    public void WhoeverIsToHuntTakesHisEggHomeFirst(int hunt)
    {
        OpenLands();
        Assert.True(Player.TryCarryEgg(MakeEgg()));
        Press((QuestInst)QuestManager.DEV_GetQuestViewInst(hunt)!, "BTN_Complete");
        Assert.Equal(Player.Home, Trail());
        EggHatcherManager.GetEggHatchers()[0].ReceiveEgg(Player.PullEgg()!);
        Stage.Play(1);
        Assert.NotEqual(Player.Home, Trail()!);
    }

    /// <summary>Whoever is bitten on the way goes on afterwards. Whoever just stays has changed his mind.</summary>
    [Fact]
    public void ATrailOutlastsAFight()
    {
        Press(Visit, "BTN_Complete");
        CharacterBase.EnableZeroDamage();
        var foe = SceneObject.FindAll<EnemyCharacter>()[0];
        for (var second = 0; second < 20; second++)
        {
            Player.TakeDamage(new AttackData(), foe);
            Stage.Play(1);
        }
        Assert.True(GlobalNavigator.IsPlaying(ENavigator.Target), "it ends while he fights");
        Assert.True(Stage.PlayUntil(static () => !GlobalNavigator.IsPlaying(ENavigator.Target), 50), "it never ends");
    }

    /// <summary>They run away from whoever comes close, and one is not enough. Whatever else is bitten on the way turns him round to no other herd, but for one that he sees.</summary>
    [Fact]
    public void ATrailLeadsFromAnimalToAnimal()
    {
        OpenLands();
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(DataBase.GetValues<RenewalQuestData>().First(static row => row.completion_cond_type == (int)EGlobalEventType.Kill_SpecificEnemy
            && row.completion_cond_count > 1 && StaticsEnemyUnit.GetDataByType((EEnemyType)row.completion_cond_param) is { Rarity: EEnemyRarityType.Normal, ZoneID: 1 }).unique_id)!;
        Press(quest, "BTN_Complete");
        CharacterBase.DisableDamage();
        var first = Trail()!;
        Player.Object.Position = first.Position + new Vector3(2, 0, 0);
        Stage.Play(2);
        Assert.Equal(first, Trail());
        var herd = StageHelper.GetDataProvider<IEnemyDataProvider>()!.GetEnemies((EEnemyType)quest.CompletionParam)!.Where(static animal => animal.Exists() && !animal.IsDead);
        var other = herd.MaxBy(animal => Vector3.Distance(animal.Object.Position, first.Position))!.Object;
        Player.Object.Position = other.Position + (other.Position - first.Position).Normalised() * 30;
        EventCollector.AddEventCount(EGlobalEventType.Kill);
        Stage.Play(2);
        Assert.Equal(first, Trail());
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, quest.CompletionParam);
        Stage.Play(1);
        var second = Trail()!;
        Assert.NotEqual(first, second);
        Player.Object.Position = first.Position + new Vector3(2, 0, 0);
        second.GetInParents<EnemyCharacter>()!.Object.Position = first.Position + new Vector3(50, 0, 50);
        Stage.Play(5);
        Assert.NotEqual(second, Trail());
    }

    /// <summary>Also when he has nothing to do there, and follows a trail.</summary>
    [Fact]
    public void TheRingPointsHomeAllTheTime()
    {
        OpenLands();
        Press(Visit, "BTN_Complete");
        Stage.Play(1);
        Assert.Equal((true, Player.Home), (GlobalNavigator.IsPlaying(ENavigator.Target), SceneObject.Find<NavigatorUnit_Circle>()!.Target.Alive()));
    }

    /// <summary>He goes aside for half a minute, looks at a page there, and comes back.</summary>
    [Fact]
    public void ATrailOutlastsAStepAside()
    {
        Press(Visit, "BTN_Complete");
        var start = Player.Object.Position;
        var aside = (start - Trail()!.Position).Normalised();
        Walk(start + aside * 8, 30);
        var page = MainScreen.Hide();
        Stage.Play(5);
        page.Expire();
        Walk(start + aside * 5, 30);
        Assert.True(GlobalNavigator.IsPlaying(ENavigator.Target));
    }

    /// <summary>A guest can be a minute away.</summary>
    [Fact]
    public void ATrailOutlastsTheWayToAGuest()
    {
        Press(Visit, "BTN_Complete");
        var start = Player.Object.Position;
        var aside = (start - Trail()!.Position).Normalised();
        SuddenEnemyManager.DEV_ForceSpawn();
        Settle();
        SceneObject.FindAll<SuddenEnemyIndicatorView>(includeInactive: true)[0].SetTarget(Player.Object, new SceneObject("guest") { Position = start + aside * 30 });
        for (var way = 0f; way < 8; way += 1.5f)
            Walk(start + aside * way, 20);
        Assert.True(GlobalNavigator.IsPlaying(ENavigator.Target), "it ends on the way there");
        Assert.True(Stage.PlayUntil(static () => !GlobalNavigator.IsPlaying(ENavigator.Target), 50), "it never ends");
    }

    /// <summary>Nor does a look at something else take it away.</summary>
    [Fact]
    public void WhatThePlayerAsksForIsNotTakenAway()
    {
        Press(Visit, "BTN_Complete");
        var (goal, other) = (Trail(), SceneObject.FindAll<EnemyCharacter>()[0].Object);
        RenewOnboardingManager.ShowPath(other, static () => true);
        Assert.Same(goal, Trail());
        RenewOnboardingManager.FocusOnboardingTarget(other, -1, () => RenewOnboardingManager.ShowPath(other, static () => true), "", "");
        Stage.Play(1);
        Settle();
        Stage.Play(1);
        Assert.Same(goal, Trail());
        RenewOnboardingManager.ShowPath(other, static () => true, isAsked: true);
        Assert.Same(other, Trail());
    }

    [Fact]
    public void APageThatPromisesAWayLeadsSomewhere()
    {
        OpenLands();
        var wrong = new List<string>();
        foreach (var kind in DataBase.GetValues<RenewalQuestData>().Select(static row => QuestManager.DEV_GetQuestViewInst(row.unique_id)).OfType<QuestInst>().GroupBy(static quest => quest.CompletionType))
            if (!s_needBuilding.Contains(kind.Key) && kind.First() is var quest && Press(quest, "BTN_Complete") is var goal && goal.Length > 0 != (_promise == LocaleKey.QUEST_OK.Locale()))
                wrong.Add($"{kind.Key}, quest {quest.UniqueID}: '{_promise}' leads to '{goal}'");
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    [Fact]
    public void WhoeverIsToHatchEggsIsLedToTheOneThatIsReady()
    {
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(DataBase.GetValues<RenewalQuestData>().First(static row => row.completion_cond_type == (int)EGlobalEventType.OpenFieldEgg).unique_id)!;
        Assert.StartsWith("Nest", Press(quest, "BTN_Complete"), StringComparison.Ordinal);
        var house = EggHatcherManager.GetEggHatchers()[0];
        house.ReceiveEgg(MakeEgg());
        house.SkipTimerAndHatch();
        Assert.StartsWith("Hatcher", Press(quest, "BTN_Complete"), StringComparison.Ordinal);
    }

    [Fact]
    public void WhoeverCollectsSomethingIsLedToAnAnimalThatCarriesIt()
    {
        OpenLands();
        ZoneManager.EnableNearZone(LANDS, false);
        CharacterBase.EnableZeroDamage();
        Enter(ZoneManager.GetZone(LANDS)!.Entrance!.Position); // from outside the trail leads to the gate first
        Assert.Equal($"{EEnemyType.Lava_T_Rex}", Press((QuestInst)QuestManager.DEV_GetQuestViewInst(COLLECT_PURPLE_AMBER)!, "BTN_Complete"));
    }

    /// <summary>Not to the nearest, who has a few crumbs of it, nor to one that would eat him.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(400, true)]
    public void WhoeverCollectsSomethingIsLedToWhoHasMostOfItAndCanBeBeaten(int health, bool isStrong)
    {
        CharacterBase.EnableZeroDamage();
        UserManager.DEV_SetLevel(CELLAR_LEVEL);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, health);
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        Settle(static () => Chapter.CurrentChapter == 2 && GameManager.CurrentStateKey == GameManagerStateType.InGame);
        OpenLands(CELLAR_LEVEL);
        var goal = Press((QuestInst)QuestManager.DEV_GetQuestViewInst(COLLECT_PURPLE_AMBER)!, "BTN_Complete");
        Assert.Equal((isStrong, !isStrong), (Trail() == ZoneManager.GetZone(CELLAR)!.Entrance, goal == $"{EEnemyType.Brachiosaurus}"));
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

    [Fact]
    public void WhoeverIsToRaiseTheStatueIsLedToItsPage()
    {
        OpenLands();
        Assert.Equal(nameof(StatuePopup), Press((QuestInst)QuestManager.DEV_GetQuestViewInst(RAISE_STATUE)!, "BTN_Complete"));
    }

    /// <summary>However near he stands: he has to go in. The trail is too short to be seen then.</summary>
    [Fact]
    public void ThePortalIsShownForWhatIsAcrossTheSea()
    {
        OpenLands();
        var portal = SceneObject.FindAll<Portal>(includeInactive: true)[0].Object;
        ZoneManager.EnableNearZone(LANDS, false);
        Enter(portal.Position - new Vector3(7, 0, 0));
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(BITE_ACROSS_THE_SEA)!;
        foreach (var button in (string[])["BTN_Guide", "BTN_Complete"])
        {
            Assert.EndsWith($"at {portal.Position:0}", Press(quest, button), StringComparison.Ordinal);
            Assert.True(_isShown, button);
        }
    }

    /// <summary>He was led to the portal for it, and has nothing to press on the other shore.</summary>
    [Fact]
    public void TheTrailGoesOnAfterTheVoyage()
    {
        OpenLands();
        Press((QuestInst)QuestManager.DEV_GetQuestViewInst(BITE_ACROSS_THE_SEA)!, "BTN_Complete");
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        Stage.Play(2);
        Settle(static () => Chapter.CurrentChapter == 2 && GameManager.CurrentStateKey == GameManagerStateType.InGame);
        Stage.Play(2);
        Assert.NotNull(Trail());
    }

    /// <summary>Friends bite over the border, and the nearest animal stands just behind it.</summary>
    [Fact]
    public void TheTrailLeadsThroughTheGateWhateverHappensBehindIt()
    {
        OpenLands();
        var quest = (QuestInst)QuestManager.DEV_GetQuestViewInst(CATCH_ROLLO)!;
        Press(quest, "BTN_Complete");
        var gate = ZoneManager.GetZone(3)!.Object.Child("Gate3")!;
        Enter(gate.Position + gate.Forward * 8);
        EventCollector.AddEventCount(quest.CompletionType, 0, quest.CompletionParam);
        Stage.Play(1);
        Assert.Equal(ZoneManager.GetZone(3)!.Entrance, Trail());
    }

    private void Enter(Vector3 place)
    {
        Walk(place);
        ZoneManager.EnterZone(Player.GetCurrentZoneIdentifier(), false, "");
    }

    /// <summary>A gate is not yet the land behind it, but the end of the way while it is shut.</summary>
    [Fact]
    public void TheTrailToAnOpenLandEndsInsideIt()
    {
        var visit = (QuestInst)QuestManager.DEV_GetQuestViewInst(DataBase.GetValues<RenewalQuestData>().First(static row =>
            row.completion_cond_type == (int)EGlobalEventType.EnterZone && row.completion_cond_param == 3).unique_id)!;
        Assert.DoesNotContain("Nest", Press(visit, "BTN_Complete"), StringComparison.Ordinal);
        OpenLands();
        for (var land = 2; land <= LANDS; land++)
        {
            ZoneManager.EnableNearZone(land, false);
            Walk(ZoneManager.GetZone(land)!.Entrance!.Position);
            Assert.Equal(land, Player.GetCurrentZoneIdentifier().zoneId);
        }
        Assert.StartsWith(ZoneManager.GetZone(3)!.Entrance!.Name, Press(visit, "BTN_Complete"), StringComparison.Ordinal);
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
                Assert.True(Navigation.FindPath(gate.Position + gate.Forward * 12, gate.Position - gate.Forward * 20 + gate.Right * side, corners), $"gate {land}");
                var across = corners.Zip(corners.Skip(1)).Select(leg => (From: gate.ToLocal(leg.First), To: gate.ToLocal(leg.Second)))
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
