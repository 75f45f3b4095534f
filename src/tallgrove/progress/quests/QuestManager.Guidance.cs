using System.Diagnostics.CodeAnalysis;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Progress;

public sealed partial class QuestManager
{
    private const float PATH_ARRIVE_DISTANCE = 10;
    private const double SECONDS_TO_LOOK_ROUND = 4;

    private readonly List<QuestCard> _autoPlayVisibleCardBuffer = [];
    private int _autoPlayTargetQuestId = -1;

    // ---- questions about quests that lead somewhere

    public static bool HasQuestByCompletionTypeWithGuide(EGlobalEventType type) => HasOpen(type, static quest => quest.UseGuide);
    public static bool HasQuestByCompletionTypeWithGuide(EGlobalEventType type, int param) => HasOpen(type, quest => quest.UseGuide && quest.CompletionParam == param);

    /// <summary>Also those that are fulfilled. The list is used again for the next question.</summary>
    public static List<IQuestViewInst>? GetActiveQuestInstsWithGuide(EGlobalEventType type) => IsInited ? Instance!.Collect(type, static quest => quest.UseGuide) : null;

    public static bool HasActiveUpgradeGuideQuest() => HasActiveAbilityUpgradeGuideQuest() || HasQuestByCompletionTypeWithGuide(Ally_UpgradeAny)
        || HasQuestByCompletionTypeWithGuide(Ally_UpgradeSpecific) || HasQuestByCompletionTypeWithGuide(CargoBot_UpgradeCount) || HasQuestByCompletionTypeWithGuide(Upgrade_Sanctuary);

    public static bool HasActiveAbilityUpgradeGuideQuest() => HasQuestByCompletionTypeWithGuide(Upgrade) || HasQuestByCompletionTypeWithGuide(Upgrade_SpecificAbility);

    /// <summary>The kinds of enemies that somebody wants beaten.</summary>
    public static IEnumerable<EEnemyType> GetTargetEnemyTypes()
    {
        if (!IsInited)
            yield break;
        foreach (var questID in Instance!._saveData.ActiveQuestIDs)
        {
            if (Find(questID) is not { IsCompleted: false, CompletionFulfilled: false } quest)
                continue;
            if (quest.CompletionType == Kill_SpecificEnemy && Enum.IsDefined((EEnemyType)quest.CompletionParam))
                yield return (EEnemyType)quest.CompletionParam;
            else if (quest.CompletionType == UnlockZone_Kill)
                for (var zone = 1; zone <= StageHelper.GetMaxZoneId(); zone++)
                    foreach (var type in GetEnemyTypesInZone(zone))
                        yield return type;
        }
    }

    public static IEnumerable<EEnemyType> GetEnemyTypesInZone(int zoneID) =>
        DataBase.GetValues<EnemyUnitData>().Where(row => row.zone_id == zoneID).Select(static row => (EEnemyType)row.type);

    // ---- taking the player there

    /// <param name="isManual">The player asked for it.</param>
    /// <returns>False: nothing leads there.</returns>
    private bool TryShowQuestGuide(QuestInst quest, bool isManual)
    {
        var type = quest.CompletionType;
        if (!isManual && !QuestHelper.HasGuide(type) || type == Kill_SpecificEnemy && quest.CompletionParam == -1)
            return false;
        if (FindPage(quest) is { } open)
        {
            open();
            return true;
        }
        if (FindGoal(quest) is not { } goal)
            return !IsAnyHunt(type);
        var isForced = quest.FocusTargetOnActivate || isManual && (IsAnyHunt(type) || QuestHelper.IsAcrossTheSea(quest));
        Direct(() => Show(goal, isManual || quest.ShowPathOnActivate ? quest : null, isForced, isManual), isManual);
        return true;
    }

    /// <summary>There is somewhere to go for it, and the player is not there yet.</summary>
    internal static bool HasWay(QuestInst quest) => FindPage(quest) is not null || FindGoal(quest) is { } goal && CheckQuestPathCondition(quest, goal)();

    /// <summary>Without the camera.</summary>
    /// <param name="shown">What the player has just seen. It may be eaten by now, and another is as good.</param>
    private static void LeadTo(QuestInst quest, bool isAsked, Goal? shown = null)
    {
        if (FindPage(quest) is { } open)
            open();
        else if ((IsStillThere(shown) ? shown : FindGoal(quest)) is { } goal)
        {
            if (isAsked)
                Instance!._awaitedAcross = QuestHelper.IsAcrossTheSea(quest) ? quest : null;
            var hunted = quest.CompletionType is Kill_SpecificEnemy or Collect_SpecificCurrency ? FindHunted(goal.Place) : null;
            RenewOnboardingManager.ShowPath(FindNext, hunted is null ? CheckQuestPathCondition(quest, goal) : () => !quest.CompletionFulfilled, isAsked);

            SceneObject? FindNext()
            {
                if (goal.IsPrey && StageHelper.IsPlayerCarryingEgg)
                    return FindHome();
                if (IsOutside(goal) && ZoneManager.GetZone(goal.Zone).Alive()?.Entrance is { } entrance)
                    return entrance;
                return hunted is null ? goal.Place.Alive() : hunted();
            }
        }
    }

    private static bool IsStillThere(Goal? goal) =>
        goal is { Place.IsDestroyed: false } && goal.Place.GetInParents<EnemyCharacter>(includeInactive: true) is not { IsDead: true };

    private void LeadOnAfterVoyage()
    {
        if (_awaitedAcross is not { } quest || QuestHelper.IsAcrossTheSea(quest))
            return;
        _awaitedAcross = null;
        if (!quest.CompletionFulfilled)
            Direct(() => LeadTo(quest, isAsked: true), isAsked: true);
    }

    /// <summary>
    /// Usual animals run away from whoever comes close, and one is seldom enough: the nearest, and again when one of its kind is bitten,
    /// the player comes into another land, or he has long seen others and not the one shown: whoever chases one is not turned round. While none is left, the place of the last, where they come back. None: it is no such animal.
    /// </summary>
    private static Func<SceneObject?>? FindHunted(SceneObject place)
    {
        if (!place.GetInParents<EnemyCharacter>(includeInactive: true).Exists(out var animal) || StaticsEnemyUnit.GetDataByType(animal.EnemyType)?.Rarity != EEnemyRarityType.Normal)
            return null;
        var (type, last, asksAt) = (animal.EnemyType, (Bites: -1L, Land: -1, IsDead: false), 0d);
        return () =>
        {
            var now = (EventCollector.GetEventCountWithParam(Kill_SpecificEnemy, (int)type), ZoneManager.GetCurStage(), IsDead: !animal.Exists() || animal.IsDead);
            if (now == last && Time.Now < asksAt)
                return animal.Alive()?.Object;
            if (FindNearest([type]).Exists(out var nearest) && nearest.Get<EnemyCharacter>().Exists(out var next) && (now != last || now.IsDead || IsSeen(nearest) && !IsSeen(animal.Object)))
                animal = next;
            (last, asksAt) = (now, Time.Now + SECONDS_TO_LOOK_ROUND);
            return animal.Alive()?.Object;
        };

        static bool IsSeen(SceneObject place) => TakenPlaces.IsSeen(place.Position, out _);
    }

    /// <summary>What he sees over a border can be eaten by his friends, and is no way through the gate.</summary>
    private static bool IsOutside(Goal goal) => goal.Zone > 0 && ZoneManager.GetCurStage() != goal.Zone;

    /// <summary>As soon as nothing else is being shown. It would be left out while the camera is still on its way back from the last.</summary>
    private void Direct(Action show, bool isAsked)
    {
        _questDirectingTickets.RemoveAll(static ticket => !ticket.IsValid);
        var cameraIsBack = Reserve(null, static () => CamContainer.GetCamController() is not { IsChangingTarget: true }, ESchedulePriority.Medium, isAsked);
        var isShown = Reserve(show, static () => !RenewOnboardingManager.IsFocusingOnboardingTarget, ESchedulePriority.Medium, isAsked);
        _questDirectingTickets.AddRange(new[] { cameraIsBack, isShown }.OfType<ScheduleTicket>());
    }

    /// <param name="led">A trail leads there afterwards.</param>
    private static void Show(Goal goal, QuestInst? led, bool isForced, bool isAsked)
    {
        var leadOn = led is null ? (Action?)null : () =>
        {
            if (!led.CompletionFulfilled)
                LeadTo(led, isAsked, goal);
        };
        if (goal.Point.Exists(out var point))
            RenewOnboardingManager.FocusOnboardingTarget(point, null, leadOn, isForced, goal.Name, goal.Story);
        else
            RenewOnboardingManager.FocusOnboardingTarget(goal.Place, goal.Zone, leadOn, goal.Name, goal.Story, isForced);
    }

    private static bool IsAnyHunt(EGlobalEventType type) => type is Kill or UnlockZone_Kill;

    private static bool TryShowPathToAnyEnemy()
    {
        if (RenewOnboardingManager.IsArrowPlaying || !TryGetAnyEnemyTarget(out var enemy))
            return false;
        RenewOnboardingManager.ShowPath(enemy, CheckAnyKillQuestPathCondition());
        return true;
    }

    // ---- how long a path stays

    private static Func<bool> CheckQuestPathCondition(QuestInst quest, Goal goal)
    {
        var (type, param, place) = (quest.CompletionType, quest.CompletionParam, goal.Place);
        if (IsAnyHunt(type))
            return CheckAnyKillQuestPathCondition();
        var arrived = goal.IsPrey ? PATH_ARRIVE_DISTANCE : NavigatorHelper.AT_THE_DOOR;
        var (count, leadsInside) = (EventCollector.GetEventCountWithParam(type, param), type == EnterZone || QuestHelper.IsAcrossTheSea(quest));
        return () => place.Exists() && _playerTF.Exists() && !quest.CompletionFulfilled
            && (IsOutside(goal) || (leadsInside || !NavigatorHelper.IsPlayerWithin(arrived, place)) && EventCollector.GetEventCountWithParam(type, param) == count);
    }

    private static Func<bool> CheckAnyKillQuestPathCondition()
    {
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

    public static bool IsAutoPlayTargetQuestCard(QuestCard? card) => card.Exists() && TryGetAutoPlayTargetQuestCard(out var target) && target == card;

    private QuestCard? FindAutoPlayTarget()
    {
        var cards = _autoPlayVisibleCardBuffer;
        if (!_questCardViewController.TryCollectVisibleCards(cards))
        {
            _autoPlayTargetQuestId = -1;
            return null;
        }
        var isAnyClaimable = cards.Exists(static card => card.IsClaimable);
        var held = cards.Find(card => card.UniqueID == _autoPlayTargetQuestId);
        if (held.Exists() && (!isAnyClaimable || held.IsClaimable))
            return held;
        if (isAnyClaimable)
            cards.RemoveAll(static card => !card.IsClaimable);
        var chosen = cards[Dice.Range(0, cards.Count)];
        _autoPlayTargetQuestId = chosen.UniqueID;
        return chosen;
    }
}
