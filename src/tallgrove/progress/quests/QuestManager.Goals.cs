using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Progress;

/// <summary>Where what quests ask for is done: on a page, or somewhere in the field.</summary>
public sealed partial class QuestManager
{
    /// <summary>Where a quest is done. The pin of its page shows it, and a trail leads there.</summary>
    /// <param name="Point">Says how to look at it. None: any object will do.</param>
    private sealed record Goal(SceneObject Place, int Zone = -1, CameraViewPoint? Point = null, string Name = "", string Story = "")
    {
        /// <summary>It wants to be bitten: whoever has an egg on his back takes that home first.</summary>
        public bool IsPrey { get; } = Place.GetInParents<EnemyCharacter>(includeInactive: true).Exists();
    }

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

    /// <summary>Of the usual animals in open lands the one that leaves most of it behind, and is not too strong for the player.</summary>
    private static EnemyUnitDef? FindCarrier(ECurrencyType currency)
    {
        var power = StatCalculator.CalculateCombatPower();
        return StaticsEnemyUnit.GetAll().Where(animal => animal.Rarity == EEnemyRarityType.Normal && animal.GetDropped(currency) > 0 && FindHome((int)animal.EnemyType) is not null)
            .MaxBy(animal => animal.CombatPower <= power ? animal.GetDropped(currency) : -animal.CombatPower);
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
}
