/*
 * Answers questions about quests that have a guide, and takes the player to where a quest is done.
 * TryShowQuestGuide opens a page at once, or hands a goal to Direct, which queues Show on the
 * scheduler; Show then moves the camera and may start a trail. Since time passes between asking
 * and showing, the state of the quest is checked again in Show. Trails end by conditions that
 * compare event counts with those at their start. The last part picks the card that automatic play
 * follows and remembers its id between calls.
 */
using System.Diagnostics.CodeAnalysis;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Progress;

public sealed partial class QuestManager
{
    private const float PATH_ARRIVE_DISTANCE = 10;

    private readonly List<QuestCard> _autoPlayVisibleCardBuffer = [];
    /// <summary>
    /// Id of the card chosen last by FindAutoPlayTarget; -1 while there is none.
    /// </summary>
    private int _autoPlayTargetQuestId = -1;

    // ---- questions about quests that lead somewhere

    public static bool HasQuestByCompletionTypeWithGuide(EGlobalEventType type) => HasOpen(type, static quest => quest.UseGuide);

    public static bool HasQuestByCompletionTypeWithGuide(EGlobalEventType type, int param) =>
        HasOpen(type, quest => quest.UseGuide && quest.CompletionParam == param);

    /// <summary>Also those that are fulfilled. The list is used again for the next question.</summary>
    public static List<IQuestViewInst>? GetActiveQuestInstsWithGuide(EGlobalEventType type) =>
        IsInited ? Instance!.Collect(type, static quest => quest.UseGuide) : null;

    public static bool HasActiveUpgradeGuideQuest() =>
        HasActiveAbilityUpgradeGuideQuest()
        || HasQuestByCompletionTypeWithGuide(Ally_UpgradeAny)
        || HasQuestByCompletionTypeWithGuide(Ally_UpgradeSpecific)
        || HasQuestByCompletionTypeWithGuide(CargoBot_UpgradeCount)
        || HasQuestByCompletionTypeWithGuide(Upgrade_Sanctuary);

    public static bool HasActiveAbilityUpgradeGuideQuest() =>
        HasQuestByCompletionTypeWithGuide(Upgrade) || HasQuestByCompletionTypeWithGuide(Upgrade_SpecificAbility);

    /// <summary>The kinds of enemies that somebody wants beaten.</summary>
    public static IEnumerable<EEnemyType> GetTargetEnemyTypes()
    {
        // The body runs as the caller walks the result, so this check and the quest states are
        // read then, not at the call. A kind can come more than once, for instance when two quests
        // want the same one.
        if (!IsInited)
            yield break;
        foreach (var questID in Instance!._saveData.ActiveQuestIDs)
        {
            if (Find(questID) is not { IsCompleted: false, CompletionFulfilled: false } quest)
                continue;
            // A param that is no defined enemy kind is passed over. UnlockZone_Kill names no kind,
            // so it yields the kinds of zones 1 up to the highest zone id. Plain Kill quests add
            // nothing.
            if (quest.CompletionType == Kill_SpecificEnemy && Enum.IsDefined((EEnemyType)quest.CompletionParam))
                yield return (EEnemyType)quest.CompletionParam;
            else if (quest.CompletionType == UnlockZone_Kill)
                for (var zone = 1; zone <= StageHelper.GetMaxZoneId(); zone++)
                {
                    foreach (var type in GetEnemyTypesInZone(zone))
                        yield return type;
                }
        }
    }

    public static IEnumerable<EEnemyType> GetEnemyTypesInZone(int zoneID) =>
        DataBase.GetValues<EnemyUnitData>().Where(row => row.zone_id == zoneID).Select(static row => (EEnemyType)row.type);

    // ---- taking the player there

    /// <param name="isManual">The player asked for it.</param>
    /// <returns>False: nothing leads there, or there is nothing left to do.</returns>
    private bool TryShowQuestGuide(QuestInst quest, bool isManual)
    {
        // A Kill_SpecificEnemy quest with param -1 has no kind to look for and is refused here,
        // before any search.
        var type = quest.CompletionType;
        if (quest.CompletionFulfilled || !QuestHelper.HasGuide(type) || type == Kill_SpecificEnemy && quest.CompletionParam == -1)
            return false;
        if (FindPage(quest) is { } open)
        {
            open();
            return true;
        }
        // Without a place the answer depends on the type. Hunts for any enemy return false, upon
        // which OnClickPanelDetail opens the popup instead; other types return true, and no popup
        // follows.
        if (FindGoal(quest) is not { } goal)
            return !IsAnyHunt(type);
        // Forced if the quest focuses its target on activation, or if the player asked and it is a
        // hunt for any enemy. A press on another type does not force by itself.
        Direct(() => Show(quest, goal, quest.FocusTargetOnActivate || isManual && IsAnyHunt(type)));
        return true;
    }

    /// <summary>As soon as nothing else is being shown.</summary>
    private void Direct(Action show)
    {
        // Spent tickets are dropped before a new one joins, which keeps the list from growing with
        // each guide shown.
        _questDirectingTickets.RemoveAll(static ticket => !ticket.IsValid);
        var ticket = GlobalScheduler.ScheduleLook(
            show,
            static () => !RenewOnboardingManager.IsFocusingOnboardingTarget,
            ESchedulePriority.Medium
        );
        if (ticket is not null)
            _questDirectingTickets.Add(ticket);
    }

    /// <summary>Afterwards a trail leads there, if the quest wants one: not to animals of a certain kind, nor to nests.</summary>
    private static void Show(QuestInst quest, Goal goal, bool isForced)
    {
        if (quest.CompletionFulfilled)
            return; // while this had to wait
        if (goal.Point.Exists(out var point))
        {
            // Null means that no trail is wanted. Otherwise the condition takes its event count
            // now, when the look begins.
            var isPathWanted = quest.ShowPathOnActivate ? CheckQuestPathCondition(quest, point.Object) : null;
            RenewOnboardingManager.FocusOnboardingTarget(point, isPathWanted, doneCallback: null, isForced);
            return;
        }
        // The condition is built inside the action, so the kill count is taken when the trail
        // starts. A kill during the camera move therefore does not end it at once.
        Action? showPath =
            quest.ShowPathOnActivate && IsAnyHunt(quest.CompletionType)
                ? () => RenewOnboardingManager.ShowPath(goal.Place, CheckAnyKillQuestPathCondition())
                : null;
        RenewOnboardingManager.FocusOnboardingTarget(goal.Place, goal.Zone, showPath, notifyText: "", descriptionText: "", isForced);
    }

    private static bool IsAnyHunt(EGlobalEventType type) => type is Kill or UnlockZone_Kill;

    /// <summary>
    /// Starts a trail without moving the camera. While an arrow is playing nothing new begins, in
    /// either branch, and a quest with neither enemy nor view point gets no trail.
    /// </summary>
    private static void ShowPath(QuestInst quest)
    {
        if (IsAnyHunt(quest.CompletionType))
            TryShowPathToAnyEnemy();
        else if (
            !RenewOnboardingManager.IsArrowPlaying
            && CameraViewPointManager.GetViewPoint(quest.CompletionType, quest.CompletionParam).Exists(out var point)
        )
            RenewOnboardingManager.ShowPath(point.Object, CheckQuestPathCondition(quest, point.Object));
    }

    private static bool TryShowPathToAnyEnemy()
    {
        if (RenewOnboardingManager.IsArrowPlaying || !TryGetAnyEnemyTarget(out var enemy))
            return false;
        RenewOnboardingManager.ShowPath(enemy, CheckAnyKillQuestPathCondition());
        return true;
    }

    // ---- how long a path stays

    private static Func<bool> CheckQuestPathCondition(QuestInst quest, SceneObject place)
    {
        // The count is taken once and kept by the returned check. If it is 3 now, the check turns
        // false as soon as a matching event makes it 4; it also fails when the place or the player
        // is gone, or the player is within 10 of the place.
        var count = EventCollector.GetEventCountWithParam(quest.CompletionType, quest.CompletionParam);
        return () =>
            place.Exists()
            && _playerTF.Exists()
            && !NavigatorHelper.IsPlayerWithin(PATH_ARRIVE_DISTANCE, place)
            && EventCollector.GetEventCountWithParam(quest.CompletionType, quest.CompletionParam) == count;
    }

    private static Func<bool> CheckAnyKillQuestPathCondition()
    {
        // Counts kills of every kind, so beating a different enemy than the one pointed at ends
        // the trail as well.
        var count = EventCollector.GetEventCount(Kill);
        return () => EventCollector.GetEventCount(Kill) == count;
    }

    // ---- for those who play by themselves

    /// <summary>The card that they follow: it stays the same until it is done, or another can be claimed.</summary>
    public static bool TryGetAutoPlayTargetQuestCard([NotNullWhen(true)] out QuestCard? card)
    {
        card = IsInited ? Instance!.FindAutoPlayTarget() : null;
        return card.Exists();
    }

    /// <summary>
    /// Asking can change the answer's basis: the call below may choose a new target and store its
    /// id.
    /// </summary>
    public static bool IsAutoPlayTargetQuestCard(QuestCard? card) =>
        card.Exists() && TryGetAutoPlayTargetQuestCard(out var target) && target == card;

    private QuestCard? FindAutoPlayTarget()
    {
        // The buffer is filled anew and then thinned out below, so its content has no meaning
        // between calls.
        var cards = _autoPlayVisibleCardBuffer;
        if (!_questCardViewController.TryCollectVisibleCards(cards))
        {
            _autoPlayTargetQuestId = -1;
            return null;
        }
        var isAnyClaimable = cards.Exists(static card => card.IsClaimable);
        var held = cards.Find(card => card.UniqueID == _autoPlayTargetQuestId);
        // Suppose card 5 is held and not claimable, and cards 8 and 9 become claimable. Then 5 is
        // let go, the unclaimable cards are removed and one of 8 and 9 is drawn. If 5 were
        // claimable too, it would stay.
        if (held.Exists() && (!isAnyClaimable || held.IsClaimable))
            return held;
        if (isAnyClaimable)
            cards.RemoveAll(static card => !card.IsClaimable);
        // The draw needs at least one card. The removal above cannot empty the list, because it
        // runs only when a claimable card is present.
        var chosen = cards[Dice.Range(0, cards.Count)];
        _autoPlayTargetQuestId = chosen.UniqueID;
        return chosen;
    }
}
