/*
 * Shows a single quest, building or animal in the real chapter, given only its number. Each entry
 * point loads the tables, works out which land the thing belongs to, enters that land's chapter at
 * a sufficient level and then takes its pictures. Quests learn their land from their goal, while
 * buildings and animals are looked up by Find in the content's XML. A number that leads nowhere
 * ends in an exception before the chapter is entered.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Tallgrove.Screens;

/// <summary>One quest, building or animal in its chapter, by its number: for whoever has just added it.</summary>
internal static class ContentShow
{
    /// <summary>
    /// LevelIn takes the larger of this and the land's unlock level plus two: a land unlocked at 10
    /// is entered at 24, one unlocked at 30 at 32.
    /// </summary>
    private const int Level = 24;
    private const int LevelsToSettle = 2;

    public static IEnumerator PlayQuest(Studio studio, int id)
    {
        yield return Studio.Load();
        if (QuestManager.DEV_GetQuestViewInst(id) is not { } quest)
            throw new ArgumentException($"There is no quest {id} in RenewalQuestData_1.json.");
        // A goal may belong to no land; the quest is then shown at level 1 in chapter 1.
        var land = QuestHelper.GetLand(quest.CompletionType, quest.CompletionParam);
        yield return ChapterShow.Enter(land?.UnlockLevel ?? 1, land?.Chapter ?? 1);
        QuestManager.ForcedActive(id);
        yield return ChapterShow.Settle();
        var card = SceneObject.FindAll<QuestCard>().Find(card => card.IsValid && card.UniqueID == id);
        if (!card.Exists())
            throw new InvalidOperationException(
                $"Quest {id} has no card: is its friend the one who asks for it, or is it fulfilled already?"
            );
        yield return studio.Shoot($"quest-{id}-card", 1);
        card.Object.GetAllInChildren<Button>()
            .Find(static button => button.Object.Name.Contains("BTN_Active", StringComparison.Ordinal))
            ?.Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot($"quest-{id}-page", 1);
        SceneObject.FindAll<Button>().Find(static button => button.Object is { Name: "BTN_Guide", ActiveInHierarchy: true })?.Press();
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot($"quest-{id}-there", 1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot($"quest-{id}-way", 1);
        // A thousand at once, so a goal of 50, say, is passed without playing.
        EventCollector.AddEventCount(quest.CompletionType, 1000, quest.CompletionParam);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot($"quest-{id}-reached", 1);
    }

    public static IEnumerator PlayBuilding(Studio studio, int id)
    {
        yield return Studio.Load();
        // The space before the closing quotes keeps the pattern's last quote apart from them; Find
        // trims it off again. As the dot doesn't match a line break, zone and _id must stand on
        // one line.
        var land = Find("Chapters", $"""place="Building {id}" zone="(\d+)".*_id="{id}" """, $"building {id}");
        // The chapter goes first here, whereas ChapterShow.Enter takes the level first.
        yield return BuildingShow.Enter(land.Chapter, LevelIn(land));
        ZoneManager.EnterZone(new ZoneIdentifier(land.ID, EZoneType.Normal), withShowEnteringView: false, "Show");
        yield return BuildingShow.Build(studio, $"building-{id}", id, land.ID);
        yield return ChapterShow.Settle();
        yield return BuildingShow.Visit(studio, $"building-{id}", id, land.ID);
    }

    public static IEnumerator PlayAnimal(Studio studio, int id)
    {
        var kind = (EEnemyType)id;
        yield return Studio.Load();
        // The pattern holds the enum's name, not the number, because that is what the placement
        // files are searched for.
        var land = Find("World/EnemyPlacement", $"""_type="{kind}" _zoneID="(\d+)" """, $"{kind}");
        yield return ChapterShow.Enter(LevelIn(land), land.Chapter);
        ZoneManager.EnterZone(new ZoneIdentifier(land.ID, EZoneType.Normal), withShowEnteringView: false, "Show");
        yield return ChapterShow.Settle();
        var animal = SceneObject.FindAll<EnemyCharacter>().Find(animal => animal.EnemyType == kind && !animal.IsDead)!;
        var peace = CharacterBase.EnableZeroDamage(); // or one bite would end the show
        StageHelper.GetPlayer()!.TryWarp(animal.Object.Position + new Vector3(2, 0, 2)); // behind it, as the camera sees them
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Film($"animal-{id}", 8, frames: 10);
        // Ended before the blow, which carries the animal's whole MaxHP and has to count.
        peace.Expire();
        var blow = new AttackData();
        blow.SetDamage(animal.MaxHP);
        animal.TakeDamage(blow, StageHelper.GetPlayer());
        yield return studio.Film($"animal-{id}-falls", 3, frames: 5);
    }

    /// <summary>Of a player who has seen all of the land.</summary>
    private static int LevelIn(ZoneDef land) => Math.Max(Level, land.UnlockLevel + LevelsToSettle);

    /// <summary>Where the content places it.</summary>
    private static ZoneDef Find(string folder, string pattern, string what)
    {
        // The first match wins and the order of the files isn't guaranteed, so a thing placed
        // twice may be found in either land.
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Assets.Folder, folder), "*.xml"))
            if (Regex.Match(File.ReadAllText(file), pattern.TrimEnd()) is { Success: true } place)
                return StaticsZone.Get(int.Parse(place.Groups[1].Value, CultureInfo.InvariantCulture))!;
        throw new ArgumentException($"No file in content/{folder} places {what}.");
    }
}
