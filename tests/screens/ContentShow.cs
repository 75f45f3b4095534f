using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Tallgrove.Screens;

/// <summary>One quest, building or animal in its chapter, by its number: for whoever has just added it.</summary>
internal static class ContentShow
{
    private const int Level = 24, Chapters = 2;

    public static IEnumerator PlayQuest(Studio studio, int id)
    {
        yield return ChapterShow.Enter();
        if (QuestManager.DEV_GetQuestViewInst(id) is not { } quest)
            throw new ArgumentException($"There is no quest {id} in RenewalQuestData_1.json.");
        if (QuestHelper.GetLand(quest.CompletionType, quest.CompletionParam) is { UnlockLevel: > 1 and var level })
        {
            UserManager.DEV_SetLevel(level);
            ZoneManager.UnlockZone(level, true, null);
            yield return ChapterShow.Settle();
        }
        QuestManager.ForcedActive(id);
        yield return ChapterShow.Settle();
        var card = SceneObject.FindAll<QuestCard>().Find(card => card.IsValid && card.UniqueID == id);
        if (!card.Exists())
            throw new InvalidOperationException($"Quest {id} has no card: is its friend the one who asks for it, or is it fulfilled already?");
        yield return studio.Shoot("quest-card", 1);
        card.Object.GetAllInChildren<Button>().Find(static button => button.Object.Name.Contains("BTN_Active", StringComparison.Ordinal))?.Press();
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("quest-page", 1);
        SceneObject.FindAll<Button>().Find(static button => button.Object is { Name: "BTN_Guide", ActiveInHierarchy: true })?.Press();
        yield return CoroutineUtil.WaitForSeconds(3);
        yield return studio.Shoot("quest-there", 1);
        yield return ChapterShow.Settle();
        yield return studio.Shoot("quest-way", 1);
        EventCollector.AddEventCount(quest.CompletionType, 1000, quest.CompletionParam);
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Shoot("quest-reached", 1);
    }

    public static IEnumerator PlayBuilding(Studio studio, int id)
    {
        var (chapter, zone) = Find("Chapters", $"""place="Building {id}" zone="(\d+)".*_id="{id}" """, $"building {id}");
        yield return BuildingShow.Enter(chapter);
        yield return BuildingShow.Build(studio, "building", id, zone);
        yield return ChapterShow.Settle();
        yield return BuildingShow.Visit(studio, "building", id, zone);
    }

    public static IEnumerator PlayAnimal(Studio studio, int id)
    {
        var kind = (EEnemyType)id;
        var (chapter, zone) = Find("World/EnemyPlacement", $"""_type="{kind}" _zoneID="(\d+)" """, $"{kind}");
        yield return ChapterShow.Enter(Level, chapter);
        ZoneManager.EnterZone(new ZoneIdentifier(zone, EZoneType.Normal), withShowEnteringView: false, "Show");
        var animal = SceneObject.FindAll<EnemyCharacter>().Find(animal => animal.EnemyType == kind && !animal.IsDead)!;
        StageHelper.GetPlayer()!.TryWarp(animal.Object.Position + new Vector3(-3, 0, -3));
        yield return CoroutineUtil.WaitForSeconds(1);
        yield return studio.Film("animal", 8, frames: 10);
        var blow = new AttackData();
        blow.SetDamage(animal.MaxHP);
        animal.TakeDamage(blow, StageHelper.GetPlayer());
        yield return studio.Film("animal-falls", 3, frames: 5);
    }

    /// <summary>Where the content places it.</summary>
    private static (int Chapter, int Zone) Find(string folder, string pattern, string what)
    {
        foreach (var file in Directory.EnumerateFiles(Path.Combine(Assets.Folder, folder), "*.xml"))
            if (Regex.Match(File.ReadAllText(file), pattern.TrimEnd()) is { Success: true } place)
            {
                var zone = int.Parse(place.Groups[1].Value, CultureInfo.InvariantCulture);
                return (zone > 10 ? Chapters : 1, zone);
            }
        throw new ArgumentException($"No file in content/{folder} places {what}.");
    }
}
