/*
 * Builds a small field with land, player and camera, and leads the player through running, biting,
 * carrying, falling and shooting. Each step starts from the state the last one left: the prey
 * stands where the run ended, and the player must fall before he is set alive. Strip takes the
 * numbered pictures and calls Look each frame, so the camera keeps up with the player. At the end
 * the field is destroyed and the chapter number goes back to -1.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>The dinosaur in the hand: it runs, bites, fills its cheeks, is hurt, gets up again and shoots.</summary>
internal static class HeroShow
{
    private static readonly Vector3 s_start = new(2, 0, -30);

    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        var field = new SceneObject("Field");
        var land = (Land)new SceneObject("Land", field, Layers.Find("Ground")).Add(new Land { Zones = "World/Zone_1" });
        // Opened before the frame in which the land is measured, so that zone 1 is counted in.
        land.SetOpen(1, isOpen: true);
        Chapter.CurrentChapter = 1;
        var player = Templates.Copy(Assets.Load<PlayableCharacter>("Player/PlayableCharacter")!, field);
        yield return null; // the land measures where one can walk
        player.Init();
        player.TryWarp(s_start);
        var eye = new SceneObject("Eye", field);
        Camera.Main = eye.Add<Camera>();
        Camera.Main.Subject = player.Object;
        Look(eye, player, 15);
        yield return studio.Shoot("hero-idle", 20);

        // Stands in for a finger: control begins once, the same direction is fed again before
        // every frame, and control ends before the prey appears.
        var stick = player.CreateJoypadInputContext();
        stick.BeginControl();
        for (var i = 0; i < 8; i++)
            yield return Strip(
                studio,
                "hero-run",
                i,
                () =>
                {
                    stick.UpdateMoveFactor(MathF.PI / 2);
                    Look(eye, player, 15);
                }
            );
        stick.EndControl();
        stick.FinishMoveFactor();

        // Set 3.2 units in front of the player. No attack is ordered below; he bites by himself.
        var prey = EnemyGroup.Make(EEnemyType.Lizard, 1, field, player.Object.Position + player.Object.Forward * 3.2f)!;
        prey.Init();
        for (var i = 0; i < 16; i++)
            yield return Strip(studio, "hero-bite", i, () => Look(eye, player, 15));
        // Grants up to 8 more seconds. A survivor is only logged, so the remaining pictures are
        // still taken.
        yield return CoroutineUtil.WaitForSecondsOrUntil(8, () => prey.IsDead);
        if (!prey.IsDead)
            Log.Error("The prey still stands");

        UserManager.AddCargoAmount(ECurrencyType.Meat, 100, useLimit: true);
        yield return studio.Shoot("hero-full", 20);
        UserManager.ClearCargoAll();

        // One blow serves twice: 3 points hurt, then 1000 fell him.
        var blow = new AttackData();
        blow.SetDamage(3);
        player.TakeDamage(blow, null);
        yield return studio.Shoot("hero-hurt", 5);
        blow.SetDamage(1000);
        player.TakeDamage(blow, null);
        // Six frames between pictures instead of three, so that eight pictures reach across the
        // whole fall.
        for (var i = 0; i < 8; i++)
            yield return Strip(studio, "hero-fall", i, () => Look(eye, player, 15), 6);
        player.SetAlive();
        player.LevelUp();
        yield return studio.Shoot("hero-up", 16);
        yield return Shoot(studio, player, eye);
        player.Release();
        field.Destroy();
        Chapter.CurrentChapter = -1;
    }

    /// <summary>With the gun of each tier.</summary>
    private static IEnumerator Shoot(Studio studio, PlayableCharacter player, SceneObject eye)
    {
        for (var tier = 3; tier <= 5; tier++)
        {
            AbilityManager.DEV_GradeUpForced(EAbilityCategory.Special, tier);
            // Each tier gets a fresh target 8 units to the player's right, and it is destroyed
            // before the next tier.
            var target = EnemyGroup.Make(EEnemyType.Armadilo, 1, eye.Parent, player.Object.Position + player.Object.Right * 8)!;
            target.Init();
            for (var i = 0; i < 4; i++)
                yield return Strip(studio, $"hero-tier{tier}", i, () => Look(eye, player, 15), 10);
            target.Object.Destroy();
        }
    }

    /// <summary>
    /// The callback runs once more after the last frame, since the game has moved on during the
    /// yield: with 3 frames it is called 4 times, and the picture has the camera in place.
    /// </summary>
    private static IEnumerator Strip(Studio studio, string name, int number, Action eachFrame, int frames = 3)
    {
        for (var i = 0; i < frames; i++)
        {
            eachFrame();
            yield return null;
        }
        eachFrame();
        yield return studio.Shoot($"{name}-{number:D2}", 1);
    }

    private static void Look(SceneObject eye, PlayableCharacter player, float distance)
    {
        var aim = player.Object.Position + new Vector3(0, 1.6f, 0);
        // Normalizing makes the distance exact. At 15 the eye is about 7.5 above the aim and 9.2
        // away along both x and z.
        eye.Position = aim + Vector3.Normalize(new Vector3(-.612f, .5f, -.612f)) * distance;
        eye.LookAt(aim);
    }
}
