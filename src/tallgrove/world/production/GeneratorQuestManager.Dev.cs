namespace Tallgrove.World;

/// <summary>For those who try it out.</summary>
public sealed partial class GeneratorQuestManager
{
    /// <summary>Whatever the player carries is enough.</summary>
    public static bool DEV_EnableCollectCheat
    {
        get => BuildSetting.IS_DEV && field;
        set;
    }

    /// <summary>A swimmer comes, also where the station asks for dragonflies.</summary>
    public static void DEV_ForceSpawnGeneratorSpino(EGeneratorEnemyType type)
    {
        type = type.IsSpino() ? type : EGeneratorEnemyType.Spino_1;
        if (StaticsGeneratorQuestEnemyStat.GetAll().FirstOrDefault(def => def.EnemyTypeEnum == type) is not { } creature)
            Log.Error($"[GeneratorQuestManager - DEV_ForceSpawnGeneratorSpino] No figures for {type}.");
        else if (
            Instance is { CurrentBuilding: { IsActivated: true, HasFirstEnter: true, IsStartedRefine: false } building } manager
            && manager._enemyBehaviour.Exists(out var behaviour)
            && building.CurrentCollection is { IsActivated: true, IsRewardable: false } quest
        )
        {
            behaviour.CompleteQuest();
            behaviour.StartQuset(quest, creature);
            manager.RefreshField(building);
        }
        else
            Log.Warning("[GeneratorQuestManager - DEV_ForceSpawnGeneratorSpino] No station waits for a creature.");
    }

    /// <summary>All that the present station still wants.</summary>
    public static void DEV_ForcedCompleteBuildingCollections()
    {
        if (Instance is not { CurrentQuest: { IsWatchedDirect: false } } manager)
            return;
        if (manager.CurrentBuilding is not { } building)
        {
            manager.MakeAllOffersAvailable();
            return;
        }
        if (building.IsRewardable || building.IsRewarded || building.IsRefinable)
            return;
        foreach (var quest in building.CollectionInfos)
        {
            if (quest.IsRewarded)
                continue;
            EventCollector.AddEventCount(EGlobalEventType.Station_Quest_Complete, 1, building.ID);
            quest.Segment.CollectedAmount = quest.ConditionCollectionAmount;
            quest.Segment.IsRewarded = true;
            quest.Segment.IsWatchedDirect = true;
        }
        manager.ReserveSave();
        manager.RefreshField(building);
    }

    /// <summary>All that is still to be seen of the stations and the ship, as if their brews were paid out.</summary>
    public static void DEV_PlayForcedDirect(int chapter)
    {
        if (IsPlayingDirect || Instance is not { } manager || manager._questInfosByChapter.GetValueOrDefault(chapter) is not { } quest)
            return;
        foreach (var building in quest.BuildingInfos)
            building.Segment.IsRewarded = true;
        manager.Play(manager.Co_DirectCompleteRefine(quest), null);
    }

    /// <summary>Begins the offer of the present station, if it has one, and opens it.</summary>
    internal static void DEV_ShowOffer(EGeneratorQuestUnit unit)
    {
        if (Instance is not { } manager)
            return;
        manager.OfferOf(unit).AvailableActivate = true;
        manager.TryActivateOffer(unit);
        manager._offerViews[unit].Refresh();
        manager._offerViews[unit].TryShowPopup(immediately: false, EOffersShowMethod.offer);
    }
}
