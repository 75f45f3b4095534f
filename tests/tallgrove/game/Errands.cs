/*
 * Tells an automatic player where to go and does there what is needed. OnTheWay, WorthAJourney and
 * Farewell offer goals, chosen by the signs over houses, the active quests and what can be paid.
 * Once IsThere finds the player near enough, Press works the button that floats over the goal, and
 * Use buys, claims or trains on the page that is open. The class keeps no state and asks the
 * managers and the scene anew on each call, so a goal can disappear as soon as its reason is gone.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>Where something waits for the player that is no animal, and what he does there.</summary>
internal static class Errands
{
    /// <summary>
    /// Distance below which a goal counts as reached. It does not apply to portals, which count
    /// once their view exists, and a building that is already interacting counts at whatever
    /// distance.
    /// </summary>
    private const float THERE = 4;
    /// <summary>
    /// Ends the training in Use after five presses, even if the page keeps offering a wanted
    /// lesson. Without a limit, a button that stays ready after its press would hold the loop for
    /// ever.
    /// </summary>
    private const int MOST_LESSONS = 5;
    /// <summary>
    /// Houses are numbered in ones from 30, their stations in tens from 100. House 30 therefore
    /// belongs to station 100, house 31 to 110 and house 32 to 120.
    /// </summary>
    private const int STATION_HOUSE = 30;
    private const int STATION = 100;
    private const int STATIONS_APART = 10;

    /// <summary>A sign over a house, or a station that wants what he has.</summary>
    public static IEnumerable<SceneObject> OnTheWay =>
        SceneObject
            .FindAll<BuildingBase>()
            .Where(static house =>
                house.HasNotification
                || house is Building_GeneratorStation
                    && IsWaiting(GeneratorQuestManager.GetBuildingInfo(STATION + (house.Id - STATION_HOUSE) * STATIONS_APART))
            )
            .Select(static house => house.Object)
            .Where(static house => PlayerZoneHelper.CanStand(house.Position));

    /// <summary>Where a quest sends him, however far it is.</summary>
    public static IEnumerable<SceneObject> WorthAJourney =>
        (
            IsWanted(EGlobalEventType.EggCollector_Enter) || IsWanted(EGlobalEventType.EggCollector_FreeHire)
                ? Places<EggCollectorSeller>()
                : []
        )
            .Concat(
                IsWanted(EGlobalEventType.CargoBot_UpgradeCount) && BotManager.IsAvailableUpgradeAny() ? Places<Building_BotShop>() : []
            )
            .Concat(
                (IsWanted(EGlobalEventType.OpenFieldEgg) || IsWanted(EGlobalEventType.FieldEgg_PickUp))
                && EggHatcherManager.FindAvailableHatcher().Exists()
                    ? Places<Nest>().Where(HasEgg)
                    : []
            )
            .Concat(
                IsWanted(EGlobalEventType.OpenBox)
                    ? Places<TreasureBoxObject>()
                        .Where(static box => box.Name.Contains(nameof(EConditionType.Field)) && PlayerZoneHelper.CanStand(box.Position))
                    : []
            )
            .Concat(
                Places<NPC>()
                    .Where(static person => person.GetInChildren<TriggerReceiver>(includeInactive: true) is { Object.ActiveSelf: true })
            ) // he has something to say
            .Concat(
                Places<Building_Sanctuary>()
                    .Where(static house =>
                        QuestManager
                            .GetActiveQuestInsts(EGlobalEventType.Upgrade_Sanctuary)
                            ?.Exists(quest => quest.CompletionParam == house.Get<BuildingBase>()!.Id) == true
                        && IsBlessingAffordable(house)
                    )
            )
            .Concat(
                NewZone is { } zone
                    ? SceneObject
                        .FindAll<EnemyCharacter>(includeInactive: true)
                        .Where(enemy => enemy.ZoneID == zone)
                        .Select(static enemy => enemy.Object)
                    : []
            );

    /// <summary>Beyond the sea zones fall asleep on the way to a nest, and he does not turn back for that.</summary>
    public static bool HasEgg(SceneObject nest) =>
        (
            nest.GetInChildren<Egg>() is { Object.ActiveInHierarchy: true }
            || Chapter.CurrentChapter > 1
                && ZoneManager.GetUnlockSpecificZone(DataBase.Get<NestData>(nest.Get<Nest>()!.ID)!.zone_id)
                && nest.GetInChildren<Egg>(includeInactive: true) is { Object.ActiveSelf: true }
        ) && PlayerZoneHelper.CanStand(nest.Position);

    /// <summary>Whoever leaves for good takes along what he has.</summary>
    public static IEnumerable<SceneObject> Farewell => IsWanted(EGlobalEventType.Open_Chapter) ? Places<Portal>() : [];

    /// <summary>What a quest wants trained on that page.</summary>
    public static EAbilityType? WantedAbility(EAbilityCategory category) =>
        (EAbilityType?)
            QuestManager
                .GetActiveQuestInsts(EGlobalEventType.Upgrade_SpecificAbility)
                ?.Find(quest => StaticsAbility.GetDef((EAbilityType)quest.CompletionParam)?.Category == category)
                ?.CompletionParam;

    /// <summary>
    /// The zone of the first active EnterZone quest that is already unlocked, or null when there is
    /// no such quest. WorthAJourney then takes the enemies of that zone as goals, sleeping ones
    /// included, since walking to them leads into it.
    /// </summary>
    private static int? NewZone =>
        QuestManager
            .GetActiveQuestInsts(EGlobalEventType.EnterZone)
            ?.Find(static quest => ZoneManager.GetUnlockSpecificZone(quest.CompletionParam))
            ?.CompletionParam;

    /// <summary>
    /// Guards most goals of a journey: as soon as the last active quest of this type is done, the
    /// places tied to it are no longer offered.
    /// </summary>
    private static bool IsWanted(EGlobalEventType type) => QuestManager.HasActiveQuestByCompletionType(type);

    /// <summary>
    /// Looks at inactive objects too, but keeps those that are switched on themselves. A place that
    /// sleeps because its parent is off is still a goal, while one that was itself switched off is
    /// not.
    /// </summary>
    private static IEnumerable<SceneObject> Places<T>()
        where T : SceneComponent =>
        SceneObject.FindAll<T>(includeInactive: true).Where(static place => place.Object.ActiveSelf).Select(static place => place.Object);

    /// <summary>
    /// False when the sanctuary has no buff or the buff has no next step, because the pattern then
    /// meets null. Otherwise the costs of that step must be affordable, so that he does not travel
    /// to a blessing he cannot buy.
    /// </summary>
    private static bool IsBlessingAffordable(SceneObject house) =>
        SanctuaryManager.GetBuffInfos()?.Find(info => info.BuildingID == house.Get<BuildingBase>()!.Id)?.GetCurrentBuffUpgradeInfo()
            is { } next
        && CurrencyManager.CanAffordCost(next.CostInfos, out _);

    /// <summary>
    /// A missing, inactive or already rewarded station never waits. Others do when he has not
    /// entered yet, when a reward is ready, when the collection can be gathered or its quest has
    /// not started, or when he can pay for refining. A station that has been entered, whose
    /// collection is under way and which has nothing to refine, is left alone, or he would return
    /// to it in vain.
    /// </summary>
    private static bool IsWaiting(GeneratorBuildingInfo? station) =>
        station is { IsActivated: true, IsRewarded: false }
        && (
            !station.HasFirstEnter
            || station.IsRewardable
            || station.CurrentCollection is { } wanted && (wanted.IsColletable || !GeneratorQuestManager.IsStartQuest(wanted))
            || CanRefine(station)
        );

    /// <summary>
    /// Serves both the choice of the goal and the action in Use, so he is not sent to refine what
    /// Use would then refuse. A station without costs passes, since All is true for an empty list.
    /// </summary>
    private static bool CanRefine(GeneratorBuildingInfo station) =>
        station.IsRefinable && station.Def.RefineCostInfos.All(static cost => CurrencyManager.CanAffordCost(cost.Type, cost.Amount));

    /// <summary>Near enough for its button.</summary>
    public static bool IsThere(SceneObject goal, Vector3 place) =>
        goal.Get<Portal>() is not null
            ? First<PortalView>() is not null
            : goal.Get<BuildingBase>() is { IsInteracting: true } || Vector3.Distance(goal.Position, place) < THERE;

    /// <summary>The button that floats over the place.</summary>
    public static void Press(SceneObject goal)
    {
        // The parent view is checked as well as the name, so that a BTN_Buy on another page is not
        // pressed. There is no return afterwards: the button that floats over the house is still
        // looked for below.
        if (goal.Get<Building_Sanctuary>() is not null)
            SceneObject
                .FindAll<Button>()
                .Find(static button => button.Name == "BTN_Buy" && button.Object.GetInParents<SanctuaryUpgradeView>() is not null)
                ?.Press();
        // Portals and egg collectors have views of their own, and the other goals share the
        // building button. That one is found by type and not by house, so IsThere should have
        // agreed before this is called.
        var view =
            goal.Get<Portal>() is not null ? First<PortalView>()
            : goal.Get<EggCollectorSeller>() is not null ? First<EggCollectorGetView>()
            : First<BuildingInteractionButtonView>();
        // A missing view or a button that is not ready leads to nothing, so the call may be
        // repeated until the button can be pressed.
        if (view?.GetInChildren<Button>() is { } button && AutoPlayButtonUtil.IsReady(button))
            button.Press();
    }

    /// <summary>
    /// Returns the view's scene object and not the component, which gives the different views in
    /// Press one common type. The result is null when none is found.
    /// </summary>
    private static SceneObject? First<T>()
        where T : SceneComponent => SceneObject.FindAll<T>().FirstOrDefault()?.Object;

    /// <summary>What he buys or takes on a page before he closes it.</summary>
    public static void Use(object? page)
    {
        // The type of the page decides what is done. Null or a page of another type matches none
        // of the patterns and ends in the search for a wanted lesson, which does nothing when no
        // quest asks for one.
        if (page is BotUpgradePopup shop)
        {
            // Buys at most one level of each ability per call. Both currencies have to suffice,
            // and an ability at its highest level or not yet activated is passed over.
            foreach (var ability in shop.Data.Abilities)
                if (
                    ability is { IsCurrencyEnough_1: true, IsCurrencyEnough_2: true }
                    && ability.CurLevel < ability.MaxLevel
                    && ability.GetIsActivated()
                )
                    BotManager.OnClickUpgrade(ability.Type);
        }
        else if (page is CodexMainPopup)
            SceneObject.FindAll<Button>().Find(static button => button.Name == "BTN_ClaimAll")?.Press();
        else if (page is GeneratorQuestPopup { Data.GeneratorBuildingInfo: { } station })
        {
            // One step per call, in order of gain: a finished collection is claimed first, then a
            // finished refinement, and a new one is paid for when neither claim succeeded. The
            // short circuit keeps a successful claim from being followed by spending.
            if (
                !GeneratorQuestManager.TryClaimCollectionReward(station.CurrentCollection)
                && !GeneratorQuestManager.TryClaimRefineReward(station)
                && CanRefine(station)
            )
                GeneratorQuestManager.TryRefine(station);
        }
        else
            for (var i = 0; i < MOST_LESSONS && FindWantedLesson() is { } button; i++)
                button.Press();
    }

    /// <summary>On the page that is open.</summary>
    private static Button? FindWantedLesson() =>
        SceneObject
            .FindAll<AbilityListElement>()
            .Find(static row => StaticsAbility.GetDef(row.Type) is { } ability && row.Type == WantedAbility(ability.Category))
            .Alive()
            ?.TryGetAutoPlayUpgradeButton(out var button, out _) == true
            ? button
            : null;
}
