/*
 * Turns a quest into whatever leads the player to it: an action that opens a page, or a Goal with
 * a place in the field. TryShowQuestGuide asks FindPage first and calls FindGoal when that gives
 * null. FindGoal tries several searches in a fixed order, and null from it means that no place was
 * found. Searches for one kind of enemy run through FindAnimal, which looks in unlocked zones and
 * may wake the home zone of that kind for a second try.
 */
using System.Diagnostics.CodeAnalysis;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Progress;

/// <summary>Where what quests ask for is done: on a page, or somewhere in the field.</summary>
public sealed partial class QuestManager
{
    /// <summary>Where a quest is done.</summary>
    /// <param name="Point">Says how to look at it. None: any object will do.</param>
    private sealed record Goal(SceneObject Place, int Zone = -1, CameraViewPoint? Point = null);

    /// <summary>Opens it. Some things are done on a page, not in the field.</summary>
    private static Action? FindPage(QuestInst quest) =>
        quest.CompletionType switch
        {
            Upgrade => () => Guard.TellAll(OnShowUpgradeView, quest.CompletionType),
            Upgrade_SpecificAbility => () => ShowAbility(quest),
            OpenTalent => TalentManager.ShowView,
            Ally_UpgradeSpecific or Ally_UpgradeAny or Ally_FirstAchieveLevel or Ally_UnlockSlotAny => static () =>
                Guard.TellAll(OnShowAllyManagementView),
            Farm_UpgradeAnyBySpecificFarm => () => FarmManager.ShowPopUpView(quest.CompletionParam),
            Station_Quest_Complete => () => Guard.TellAll(FocusGeneratorQuestTarget, quest.CompletionParam),
            _ => null,
        };

    /// <summary>
    /// A param without a definition opens nothing. Normal abilities share the upgrade view, and the
    /// other categories go to the popup of their category.
    /// </summary>
    private static void ShowAbility(QuestInst quest)
    {
        if (StaticsAbility.GetDef((EAbilityType)quest.CompletionParam) is not { } ability)
            return;
        if (ability.Category == EAbilityCategory.Normal)
            Guard.TellAll(OnShowUpgradeView, quest.CompletionType);
        else
            AbilityManager.ShowAbilityPopup(ability.Category);
    }

    /// <summary>
    /// The first hit wins. For Kill_SpecificEnemy with param 12, a living enemy of kind 12 comes
    /// first, then the view point set for that type and param, and last a beaten enemy of kind 12.
    /// Kill has no such last step, so without an enemy and a view point it ends in null.
    /// </summary>
    private static Goal? FindGoal(QuestInst quest)
    {
        var (type, param) = (quest.CompletionType, quest.CompletionParam);
        var goal = type switch
        {
            Kill or UnlockZone_Kill => TryGetAnyEnemyTarget(out var enemy) ? new Goal(enemy) : null,
            Kill_SpecificEnemy or Kill_EvoEnemy => FindAnimal(AnimalOf(quest), isBeaten: false),
            OpenFieldEgg => FindNest(),
            _ => null,
        };
        // A goal made here carries its Point, and by that Show later chooses the view point
        // instead of the bare place.
        if (goal is null && CameraViewPointManager.GetViewPoint(type, param).Exists(out var point))
            goal = new Goal(point.Object, point.ZoneId, point);
        if (goal is null && type is Kill_SpecificEnemy or Kill_EvoEnemy)
            goal = FindAnimal(AnimalOf(quest), isBeaten: true); // where it comes back, often with the time until then
        return goal;
    }

    /// <summary>
    /// For Kill_EvoEnemy the param is ignored: the helper names the kind at the moment of the call.
    /// </summary>
    private static EEnemyType AnimalOf(QuestInst quest) =>
        (EEnemyType)(quest.CompletionType == Kill_EvoEnemy ? QuestHelper.GetEvoEnemy() : quest.CompletionParam);

    private static Goal? FindNest()
    {
        var nests = StageHelper.GetDataProvider<INestDataProvider>();
        return nests?.TryGetLowestValidZoneNest() is { } nest ? new Goal(nest.Transform, nest.ZoneID) : null;
    }

    /// <summary>Any of its kind. Its land may sleep, and is woken for the search.</summary>
    private static Goal? FindAnimal(EEnemyType type, bool isBeaten)
    {
        var animal = FindRandom(type, isBeaten);
        if (!animal.Exists() && FindHome(type) is { } zone)
        {
            // The second search must stand between these two zone calls: the home zone has to be
            // enabled for it, and the refresh afterwards sets the zones by the player again,
            // whether or not an animal was found.
            ZoneManager.EnableNearZone(zone, false);
            animal = FindRandom(type, isBeaten);
            ZoneManager.RefreshPlayerIn(true);
        }
        // The zone comes from the static data of the kind, not from the animal found, so each kind
        // that can be found needs a row there.
        return animal.Exists() && animal.Transform is { } place ? new Goal(place, StaticsEnemyUnit.GetDataByType(type)!.ZoneID) : null;
    }

    private static bool TryGetAnyEnemyTarget([NotNullWhen(true)] out SceneObject? enemy)
    {
        enemy = null;
        if (!_playerTF.Exists(out var player))
            return false;
        var enemies = StageHelper.GetDataProvider<IEnemyDataProvider>();
        // With float.MaxValue as range, distance rules out no enemy; the nearest one to the player
        // is taken, however far away.
        var nearest = enemies?.GetNearestCharacter(player.Position, float.MaxValue, player.Position, filter: null);
        if (nearest.Exists())
            enemy = nearest.Transform;
        return enemy.Exists();
    }

    /// <summary>In an open land.</summary>
    internal static ICharacter? FindRandom(EEnemyType type, bool isBeaten = false)
    {
        // IsDead must equal isBeaten, so false finds the living alone and true the dead alone, not
        // both. Without a data provider the result is null, the same as when nothing matches.
        var criteria = new EnemyQueryCriteria(IsWanted, comparer: null, includeQuestTarget: true);
        return StageHelper.GetDataProvider<IEnemyDataProvider>()?.TryGetRandomFilteredCharacter(criteria);

        bool IsWanted(EnemySnapshot enemy) =>
            enemy.EnemyType == type && enemy.IsDead == isBeaten && ZoneManager.GetUnlockSpecificZone(enemy.BelongZoneID);
    }

    /// <summary>The open land of this shore where such animals live.</summary>
    internal static int? FindHome(EEnemyType type) =>
        StaticsEnemyUnit.GetDataByType(type) is { ZoneID: var zone }
        && ZoneManager.GetZone(zone).Exists()
        && ZoneManager.GetUnlockSpecificZone(zone)
            ? zone
            : null;
}
