using System.Diagnostics.CodeAnalysis;
using System.Numerics;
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

    /// <summary>Of the usual animals in open lands the one that leaves most of it behind, and is not too strong for the player.</summary>
    private static EnemyUnitDef? FindCarrier(ECurrencyType currency)
    {
        var power = StatCalculator.CalculateCombatPower();
        return StaticsEnemyUnit.GetAll().Where(animal => animal.Rarity == EEnemyRarityType.Normal && animal.GetDropped(currency) > 0 && FindHome((int)animal.EnemyType) is not null)
            .MaxBy(animal => animal.CombatPower <= power ? animal.GetDropped(currency) : -animal.CombatPower);
    }

    // ---- taking the player there

    /// <summary>Where a quest is done. The pin of its page shows it, and a trail leads there.</summary>
    /// <param name="Point">Says how to look at it. None: any object will do.</param>
    private sealed record Goal(SceneObject Place, int Zone = -1, CameraViewPoint? Point = null, string Name = "", string Story = "")
    {
        /// <summary>It wants to be bitten: whoever has an egg on his back takes that home first.</summary>
        public bool IsPrey { get; } = Place.GetInParents<EnemyCharacter>(includeInactive: true).Exists();
    }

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

    /// <summary>Opens it. Some things are done on a page, not in the field.</summary>
    private static Action? FindPage(QuestInst quest) => quest.CompletionType switch
    {
        Upgrade => () => Guard.TellAll(OnShowUpgradeView, quest.CompletionType),
        Upgrade_SpecificAbility => () => ShowAbility(quest),
        OpenTalent => TalentManager.ShowView,
        Ally_UpgradeSpecific or Ally_UpgradeAny or Ally_FirstAchieveLevel or Ally_UnlockSlotAny => static () => Guard.TellAll(OnShowAllyManagementView),
        StatueGradeUp => static () => AllyStatueGradeManager.ShowStatueView(),
        Farm_UpgradeAnyBySpecificFarm => () => FarmManager.ShowPopUpView(quest.CompletionParam),
        Station_Quest_Complete => () => Guard.TellAll(FocusGeneratorQuestTarget, quest.CompletionParam),
        _ => null,
    };

    private static void ShowAbility(QuestInst quest)
    {
        if (StaticsAbility.GetDef((EAbilityType)quest.CompletionParam) is not { } ability)
            return;
        if (ability.Category == EAbilityCategory.Normal)
            Guard.TellAll(OnShowUpgradeView, quest.CompletionType);
        else
            AbilityManager.ShowAbilityPopup(ability.Category);
    }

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

    private static Goal? FindGoal(QuestInst quest)
    {
        var (type, param) = (quest.CompletionType, quest.CompletionParam);
        return type switch
        {
            Kill or UnlockZone_Kill => FindAnyEnemy(),
            Kill_SpecificEnemy => FindAnimal(param, canBeDead: !QuestHelper.HasViewPoint(quest)),
            Kill_EvoEnemy => FindAnimal(QuestHelper.GetEvoEnemy(), canBeDead: !QuestHelper.HasViewPoint(quest)),
            Collect_SpecificCurrency when FindCarrier((ECurrencyType)param) is { } carrier => FindAnimal((int)carrier.EnemyType, canBeDead: true),
            Kill_EnemyInZone when FindNearest(GetEnemyTypesInZone(param)).Exists(out var enemy) => new Goal(enemy, param, Name: type.GetParamAsDescStr(param)),
            EnterZone when ZoneManager.GetUnlockSpecificZone(param) && ZoneManager.GetZone(param).Alive()?.Entrance is { } entrance => new Goal(entrance, param, Name: type.GetParamAsDescStr(param)),
            OpenFieldEgg when !StageHelper.IsPlayerCarryingEgg && EggHatcherManager.FindReadyHouse().Exists(out var house) => new Goal(house.Object),
            OpenFieldEgg or FieldEgg_PickUp or FieldEgg_PlaceToHatcher => FindEgg() is { } egg ? new Goal(egg.Place, egg.Zone) : null,
            EggHatcher_Enter when FindHome().Exists(out var home) => new Goal(home),
            _ => null,
        } ?? (CameraViewPointManager.GetViewPoint(type, param).Exists(out var point) ? new Goal(point.Object, point.ZoneId, point, type.GetParamAsDescStr(param))
            : QuestHelper.IsAcrossTheSea(quest) ? FindPortal(quest) : null);
    }

    private static Goal? FindPortal(QuestInst quest) =>
        CameraViewPointManager.GetViewPoint(Open_Chapter, QuestHelper.GetLand(quest.CompletionType, quest.CompletionParam)?.Chapter ?? 0).Exists(out var portal)
            ? new Goal(portal.Object, portal.ZoneId, portal, LocaleKey.WORLDMAP_MOVE_CONFIRM.Locale(), QuestHelper.DescribeLand(quest)) : null;

    private static bool IsAnyHunt(EGlobalEventType type) => type is Kill or UnlockZone_Kill;

    private static Goal? FindAnyEnemy()
    {
        var hint = EventCollector.HasEventCount(Kill) ? "" : LocaleKey.GUIDE_TEXT_ZUVI_AUTO_ATTACK.Locale(); // nobody has told him yet how to bite
        return TryGetAnyEnemyTarget(out var enemy) ? new Goal(enemy, Story: hint) : null;
    }

    /// <summary>The nearest, who is introduced by name. Its land may sleep, and is woken for the search.</summary>
    private static Goal? FindAnimal(int type, bool canBeDead)
    {
        EEnemyType[] kind = [(EEnemyType)type];
        if (!FindNearest(kind).Exists(out var enemy) && FindHome(type) is { } zone)
        {
            ZoneManager.EnableNearZone(zone, false);
            enemy = FindNearest(kind);
            ZoneManager.RefreshPlayerIn(true);
        }
        var def = StaticsEnemyUnit.GetDataByType(kind[0]);
        return enemy.Exists() || canBeDead && FindNearest(kind, isAlive: false).Exists(out enemy)
            ? new Goal(enemy, def?.ZoneID ?? -1, Name: def?.NameLocale.Locale() ?? "", Story: def?.StoryLocale.Locale() ?? "") : null;
    }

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

    /// <summary>Also in a land that is hidden just now.</summary>
    internal static SceneObject? FindNearest(IEnumerable<EEnemyType> types, bool isAlive = true) => _playerTF.Exists(out var player) && StageHelper.GetDataProvider<IEnemyDataProvider>() is { } enemies
        ? types.SelectMany(type => enemies.GetEnemies(type) ?? []).Where(enemy => enemy.Exists() && enemy.IsDead != isAlive && ZoneManager.GetUnlockSpecificZone(enemy.ZoneID))
            .MinBy(enemy => Vector3.DistanceSquared(enemy.Object.Position, player.Position)).Alive()?.Object
        : null;

    /// <summary>The open land of this shore where such animals live.</summary>
    internal static int? FindHome(int type) =>
        StaticsEnemyUnit.GetDataByType((EEnemyType)type) is { ZoneID: var zone } && ZoneManager.GetZone(zone).Exists() && ZoneManager.GetUnlockSpecificZone(zone) ? zone : null;

    /// <summary>A nest with an egg; home for whoever has his arms full, or no room for another.</summary>
    internal static (SceneObject Place, int Zone)? FindEgg()
    {
        if (StageHelper.IsPlayerCarryingEgg || !EggHatcherManager.HasAvailableHatcher)
            return FindHome().Exists(out var home) ? (home, -1) : null;
        return StageHelper.GetDataProvider<INestDataProvider>()?.TryGetLowestValidZoneNest() is { } nest ? (nest.Transform, nest.ZoneID) : null;
    }

    /// <summary>The ring before a house, where eggs and cheeks are put down.</summary>
    private static SceneObject? FindHome() => StageHelper.GetPlayer().Alive()?.Home;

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
