/*
 * Sets up a bare field without the game's own start, places five enemies on it and has them hit
 * twice: lightly, then fatally. Play makes the land, the enemies, their manager and the camera in
 * that order, and Striker stands in the middle as the one the blows come from. A long row of
 * closely spaced pictures then follows the fall and the treats.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>Enemies that are beaten lie there for a while, and treats fly.</summary>
internal static class EnemyShow
{
    private static readonly EEnemyType[] s_kinds =
    [
        EEnemyType.Lizard,
        EEnemyType.Protoceratops,
        EEnemyType.Human_Tourist_Male_1,
        EEnemyType.Human_Doctor,
        EEnemyType.Special_Triceratops,
    ];

    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        Studio.OpenPools();
        var field = new SceneObject("Field");
        new SceneObject("Land", field, Layers.Find("Ground")).Add(new Land { Zones = "World/Zone_1" });
        var centre = new Vector3(1, 0, -1);
        // Puts them on a diagonal around the centre: the first at (-4.6, 4.6), the third at (0,
        // 0), the last at (4.6, -4.6). The camera looks along the other diagonal, so they stand
        // side by side in the picture.
        var enemies = s_kinds
            .Select((type, i) => EnemyGroup.Make(type, 1, field, centre + new Vector3(i * 2.3f - 4.6f, 0, 4.6f - i * 2.3f))!)
            .ToList();
        var manager = new EnemyManager();
        manager.Init(null);
        enemies.ForEach(static enemy => enemy.DisableCull());

        var eye = new SceneObject("Eye", field) { LocalPosition = centre + new Vector3(-20, 25, -20) };
        eye.LookAt(centre + new Vector3(0, 1, 0));
        Camera.Main = eye.Add<Camera>();
        yield return studio.Shoot("enemies", 40);

        var friend = new SceneObject("Friend", field) { LocalPosition = centre }.Add<Striker>();
        var blow = new AttackData();
        blow.SetDamage(5);
        enemies.ForEach(enemy => enemy.TakeDamage(blow, friend));
        yield return studio.Shoot("enemies-hit", 3);
        // The same AttackData is used again: 5 only hurts, a million is meant to fell them all.
        blow.SetDamage(1e6f);
        enemies.ForEach(enemy => enemy.TakeDamage(blow, friend));
        for (var i = 1; i <= 10; i++)
            yield return studio.Shoot($"enemies-beaten-{i}", frames: 3);
        yield return studio.Shoot("enemies-treats", 40);
        // The manager is released while its enemies still exist; destroying the field takes them
        // away.
        manager.Release();
        field.Destroy();
    }

    /// <summary>Somebody who may hurt them.</summary>
    private sealed class Striker : SceneComponent, ICharacter
    {
        /// <summary>
        /// Counts as an ally, so that enemies can be hurt in its name. The rest only fills the
        /// interface: it can't be damaged, healed or given an effect.
        /// </summary>
        public ECharacterType CharacterType => ECharacterType.Ally;
        public bool IsDead => false;
        public SceneObject Transform => Object;
        public float Radius => 1;
        public Vector3 Center => Object.Position;
        public ICharacter? Target => null;
        public bool IsInRange => false;
        public int MaxHP => 1;
        public float Defense => 0;

        public bool TakeDamage(AttackData data, ICharacter? target) => false;

        public bool TryApplyStatusEffect(StatusEffectParams? param) => false;

        public void RestoreHP(int value) { }

        public float GetModelScaleFactor() => 1;
    }
}
