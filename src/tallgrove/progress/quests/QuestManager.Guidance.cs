using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Progress;

public sealed partial class QuestManager
{
    private const float PATH_ARRIVE_DISTANCE_SQR = 100;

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
        if (!QuestHelper.HasGuide(quest.CompletionType))
            return false;
        var isPathShown = isManual || quest.ShowPathOnActivate;
        switch (quest.CompletionType)
        {
            case Kill or UnlockZone_Kill:
                return TryFocusToAnyEnemy(isManual || quest.FocusTargetOnActivate, isPathShown);
            case Kill_SpecificEnemy:
                return quest.CompletionParam != -1 && TryFocusToEnemy(quest, quest.CompletionParam, isPathShown);
            case Kill_EvoEnemy:
                return TryFocusToEnemy(quest, QuestHelper.GetEvoEnemy(), isPathShown);
            case OpenFieldEgg when FindNest() is { } nest:
                Direct(() => RenewOnboardingManager.FocusOnboardingTarget(nest.Place, nest.Zone, LeadTo(quest, nest.Place, isPathShown), "", "", quest.FocusTargetOnActivate));
                break;
            case Upgrade:
                Guard.TellAll(OnShowUpgradeView, quest.CompletionType);
                break;
            case Upgrade_SpecificAbility:
                ShowAbility(quest);
                break;
            case OpenTalent:
                TalentManager.ShowView();
                break;
            case Ally_UpgradeSpecific or Ally_UpgradeAny or Ally_FirstAchieveLevel or Ally_UnlockSlotAny:
                Guard.TellAll(OnShowAllyManagementView);
                break;
            case Farm_UpgradeAnyBySpecificFarm:
                FarmManager.ShowPopUpView(quest.CompletionParam);
                break;
            case Station_Quest_Complete:
                Guard.TellAll(FocusGeneratorQuestTarget, quest.CompletionParam);
                break;
            default:
                ReserveDirectingToQuestTarget(quest, isPathShown);
                break;
        }
        return true;
    }

    private static void ShowAbility(QuestInst quest)
    {
        if (StaticsAbility.GetDef((EAbilityType)quest.CompletionParam) is not { } ability)
            return;
        if (ability.Category == EAbilityCategory.Normal)
            Guard.TellAll(OnShowUpgradeView, quest.CompletionType);
        else
            AbilityManager.ShowAbilityPopup(ability.Category);
    }

    /// <summary>As soon as nothing else is being shown.</summary>
    private void Direct(Action show)
    {
        _questDirectingTickets.RemoveAll(static ticket => !ticket.IsValid);
        if (GlobalScheduler.Schedule(show, static () => !RenewOnboardingManager.IsFocusingOnboardingTarget, ESchedulePriority.Medium) is { } ticket)
            _questDirectingTickets.Add(ticket);
    }

    private void ReserveDirectingToQuestTarget(QuestInst quest, bool isPathShown) => Direct(() =>
    {
        if (CameraViewPointManager.GetViewPoint(quest.CompletionType, quest.CompletionParam).Exists(out var point))
            RenewOnboardingManager.FocusOnboardingTarget(point, isPathShown ? CheckQuestPathCondition(quest, point.Object) : null, null, quest.FocusTargetOnActivate);
    });

    private bool TryFocusToAnyEnemy(bool isForced, bool isPathShown)
    {
        if (!TryGetAnyEnemyTarget(out var enemy))
            return false;
        var hint = EventCollector.HasEventCount(Kill) ? "" : LocaleKey.GUIDE_TEXT_ZUVI_AUTO_ATTACK.Locale(); // nobody has told him yet how to bite
        Direct(() => RenewOnboardingManager.FocusOnboardingTarget(enemy, -1, isPathShown ? () => RenewOnboardingManager.ShowPath(enemy, CheckAnyKillQuestPathCondition()) : null, "", hint, isForced));
        return true;
    }

    /// <summary>One that is alive, who is introduced by name, or the place where such live.</summary>
    private bool TryFocusToEnemy(QuestInst quest, int type, bool isPathShown)
    {
        var def = StaticsEnemyUnit.GetDataByType((EEnemyType)type);
        if (FindEnemyAnywhere(type).Exists(out var enemy) || !QuestHelper.HasViewPoint(quest) && FindEnemy(type, isAlive: false).Exists(out enemy))
            Direct(() => RenewOnboardingManager.FocusOnboardingTarget(enemy, def?.ZoneID ?? -1, LeadTo(quest, enemy, isPathShown), def?.NameLocale.Locale() ?? "", def?.StoryLocale.Locale() ?? "", quest.FocusTargetOnActivate));
        else
            ReserveDirectingToQuestTarget(quest, isPathShown);
        return true;
    }

    /// <summary>A trail without the camera, for whoever has read the page and goes.</summary>
    private static void LeadTo(QuestInst quest)
    {
        var (type, param) = (quest.CompletionType, quest.CompletionParam);
        IEnumerable<EEnemyType> prey = type switch
        {
            Kill_SpecificEnemy => [(EEnemyType)param],
            Kill_EvoEnemy => [(EEnemyType)QuestHelper.GetEvoEnemy()],
            Kill_EnemyInZone => GetEnemyTypesInZone(param),
            _ => [],
        };
        if (FindNearest(prey).Exists(out var place) || (CameraViewPointManager.GetViewPoint(type, param).Alive()?.Object).Exists(out place))
            RenewOnboardingManager.ShowPath(place, CheckQuestPathCondition(quest, place));
    }

    /// <summary>What the camera has shown is worth a path.</summary>
    private static Action? LeadTo(QuestInst quest, SceneObject place, bool isPathShown) =>
        isPathShown ? () => RenewOnboardingManager.ShowPath(place, CheckQuestPathCondition(quest, place)) : null;

    private static bool TryShowPathToAnyEnemy()
    {
        if (RenewOnboardingManager.IsArrowPlaying || !TryGetAnyEnemyTarget(out var enemy))
            return false;
        RenewOnboardingManager.ShowPath(enemy, CheckAnyKillQuestPathCondition());
        return true;
    }

    private static bool TryGetAnyEnemyTarget([NotNullWhen(true)] out SceneObject? enemy)
    {
        enemy = null;
        if (_playerTF.Exists(out var player) && (StageHelper.GetDataProvider<IEnemyDataProvider>()?.GetNearestCharacter(player.Position, float.MaxValue, player.Position, null)).Exists(out var nearest))
            enemy = nearest.Transform;
        return enemy.Exists();
    }

    internal static SceneObject? FindEnemy(int type, bool isAlive = true) => StageHelper.GetDataProvider<IEnemyDataProvider>() is { } enemies
        && enemies.TryGetRandomFilteredCharacter(new EnemyQueryCriteria(enemy => GetTargetableEnemy(enemy, type, isAlive), static (_, _) => 0, includeQuestTarget: true)).Exists(out var enemy)
            ? enemy.Transform : null;

    private static bool GetTargetableEnemy(EnemySnapshot enemy, int type, bool isAlive) =>
        (int)enemy.EnemyType == type && enemy.IsDead != isAlive && ZoneManager.GetUnlockSpecificZone(enemy.BelongZoneID);

    /// <summary>Also in a land that is hidden just now, which is woken for it.</summary>
    private static SceneObject? FindEnemyAnywhere(int type)
    {
        if (FindEnemy(type).Exists(out var enemy) || FindHome(type) is not { } zone)
            return enemy;
        ZoneManager.EnableNearZone(zone, false);
        return FindEnemy(type);
    }

    /// <summary>Hidden lands sleep on.</summary>
    private static SceneObject? FindNearest(IEnumerable<EEnemyType> types) => _playerTF.Exists(out var player) && StageHelper.GetDataProvider<IEnemyDataProvider>() is { } enemies
        ? types.SelectMany(type => enemies.GetEnemies(type) ?? []).Where(static enemy => enemy is { IsDead: false } && ZoneManager.GetUnlockSpecificZone(enemy.ZoneID))
            .MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, player.Position)).Alive()?.Object
        : null;

    /// <summary>The open land of this shore where such animals live.</summary>
    internal static int? FindHome(int type) =>
        StaticsEnemyUnit.GetDataByType((EEnemyType)type) is { ZoneID: var zone } && ZoneManager.GetZone(zone).Exists() && ZoneManager.GetUnlockSpecificZone(zone) ? zone : null;

    /// <summary>The one with the easiest eggs.</summary>
    internal static (SceneObject Place, int Zone)? FindNest() =>
        StageHelper.GetDataProvider<INestDataProvider>()?.TryGetLowestValidZoneNest() is { } nest ? (nest.Transform, nest.ZoneID) : null;

    // ---- how long a path stays

    private static Func<bool> CheckQuestPathCondition(QuestInst quest, SceneObject place)
    {
        var (type, param) = (quest.CompletionType, quest.CompletionParam);
        var count = EventCollector.GetEventCountWithParam(type, param);
        return () => place.Exists() && _playerTF.Exists(out var player) && IsFar(place.Position - player.Position)
            && EventCollector.GetEventCountWithParam(type, param) == count;

        static bool IsFar(Vector3 way) => way.X * way.X + way.Z * way.Z > PATH_ARRIVE_DISTANCE_SQR;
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

/// <summary>What an upgrade button wants to know of the quests.</summary>
public sealed class QuestAbilityPolicy
{
    private readonly List<EAbilityType> _abilityTypes = [];
    private Action? _onChangeQuestStatus;

    private QuestAbilityPolicy() => QuestManager.OnChangeQuestStatus += Tell;

    public static QuestAbilityPolicy CreatePolicyWithCallback(Action callback) => new() { _onChangeQuestStatus = callback };

    public void RegisterOnChangeQuestStatus(Action callback) => _onChangeQuestStatus += callback;
    public void UnregisterOnChangeQuestStatus(Action callback) => _onChangeQuestStatus -= callback;

    public void Release()
    {
        QuestManager.OnChangeQuestStatus -= Tell;
        _onChangeQuestStatus = null;
    }

    public bool HasAbilityGuideByActiveQuests() => QuestManager.HasActiveAbilityUpgradeGuideQuest();

    /// <summary>The list is used again for the next question.</summary>
    public List<EAbilityType>? GetAbilityTypesByActiveGuideQuests()
    {
        if (QuestManager.GetActiveQuestInstsWithGuide(Upgrade_SpecificAbility) is not { } quests)
            return null;
        _abilityTypes.Clear();
        foreach (var quest in quests)
            if (Enum.IsDefined((EAbilityType)quest.CompletionParam))
                _abilityTypes.Add((EAbilityType)quest.CompletionParam);
        return _abilityTypes;
    }

    private void Tell(EGlobalEventType type, int questID)
    {
        if (QuestHelper.IsAbilityUpgradeGuideQuest(type))
            Guard.TellAll(_onChangeQuestStatus);
    }
}
