/*
 * Photographs allies as they use their skills on a fixed group of enemies. Play builds the field,
 * the camera and the enemies once, then gives each chosen ally its own Fight against them. Fight
 * waits for a skill to begin, takes pictures at set moments, and removes the ally before the next
 * one comes. Which skill is running is read by reflection from private fields.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;
using Tallgrove.Tests.Combat;

namespace Tallgrove.Screens;

/// <summary>Friends among enemies, from where the player sees them, in three moments of each of their skills.</summary>
internal static class SkillShow
{
    /// <summary>
    /// Seconds to wait for a new skill before the pictures are taken anyway.
    /// </summary>
    private const double Longest = 16;

    /// <summary>One of each rarity. Empty: all, which takes four minutes.</summary>
    private static readonly int[] s_friends = [103, 201, 306, 407, 502, 602];
    /// <summary>
    /// Each is a wait after the picture before, so they fall about .45, .6 and 1.2 seconds into the
    /// skill. The values must differ, because IndexOf turns them into the number in the file's
    /// name.
    /// </summary>
    private static readonly float[] s_moments = [0.45f, 0.15f, 0.6f];
    private static readonly Vector3[] s_enemies =
    [
        new(0, 0, 5),
        new(-4, 0, 8),
        new(4, 0, 7),
        new(-1, 0, 12),
        new(6, 0, 13),
        new(-5, 0, -3),
    ];

    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        Studio.OpenPools();
        Navigation.SetArea(new OpenField());
        Chapter.CurrentChapter = 1;
        var field = new SceneObject("Field");
        new SceneObject("Land", field, Layers.Find("Ground")).Add(new Land { Zones = "World/Zone_1" });
        var eye = new SceneObject("Eye", field) { LocalPosition = new Vector3(-17, 24, -14) };
        eye.LookAt(new Vector3(0, 1, 5));
        Camera.Main = eye.Add<Camera>();

        var enemies = s_enemies.Select(place => Stand(place, field)).ToList();
        foreach (var def in StaticsAlly.GetAll())
            if (s_friends.Length == 0 || s_friends.Contains(def.ID))
                yield return Fight(studio, def, enemies);
        field.Destroy();
    }

    /// <summary>
    /// Its health is raised to a billion and then filled up, so that it outlasts all the fights. It
    /// looks at the centre at its own height and so stays upright.
    /// </summary>
    private static Fighter Stand(Vector3 place, SceneObject field)
    {
        var enemy = Fighter.Stand(place);
        enemy.Object.SetParent(field);
        enemy.Stats[EStatType.MaxHP] = 1e9f;
        enemy.RestoreHPAll();
        enemy.Object.LookAt(new Vector3(0, place.Y, 0));
        new SceneObject("Body", enemy.Object).Add(
            new Model
            {
                Path = "Creatures/Biter",
                Skin = Colour.Parse("#E8793C"),
                Height = 2.4f,
                IsScenery = false,
            }
        );
        return enemy;
    }

    private static IEnumerator Fight(Studio studio, AllyDef def, List<Fighter> enemies)
    {
        // An ally that cannot be generated is passed over without pictures.
        if (!AllyUnitGenerator.Generate(def.ID, new Vector3(0, 0, 2.5f), default, null).Exists(out var friend))
            yield break;
        friend.UpdateTarget(enemies[0]);
        // Counts the different skills that work by cooldown. An ally without a skill group gets 0,
        // and so no pictures.
        var skills = (def.SkillGroup ?? new AllySkillGroup([]))
            .Where(static skill => skill.ActiveConditionType == ESkillActiveConditionType.CoolTime)
            .Select(static skill => skill.SkillKey)
            .Distinct()
            .Count();
        object? former = null;
        for (var skill = 1; skill <= skills; skill++)
        {
            // Compared with the former skill, since one may follow another without a pause in
            // which the field is null.
            yield return CoroutineUtil.WaitForSecondsOrUntil(Longest, () => SkillOf(friend) is { } next && next != former);
            former = SkillOf(friend);
            foreach (var moment in s_moments)
            {
                yield return CoroutineUtil.WaitForSeconds(moment);
                yield return studio.Shoot($"skill-{def.ID}-{skill}-{Array.IndexOf(s_moments, moment)}", 1);
            }
        }
        friend.Release();
        friend.Object.Destroy();
    }

    /// <summary>The second often begins as the first ends: their clips look like one.</summary>
    private static object? SkillOf(AllyUnit friend) => Read(Read(friend, "_skillController"), "_curUsingSkill");

    /// <summary>
    /// Gives null if the owner or the field is missing. Should one of the two names change in the
    /// ally's code, nothing fails to compile: each wait just runs its full 16 seconds.
    /// </summary>
    private static object? Read(object? owner, string field) =>
        owner?.GetType().GetField(field, BindingFlags.NonPublic | BindingFlags.Instance)?.GetValue(owner);
}
