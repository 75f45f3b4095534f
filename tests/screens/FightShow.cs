/*
 * Lets eight enemies at a time fight, each against a player of its own, and takes pictures of all
 * eight at set moments. Play loads the tables, opens the pools and sets the area before the first
 * duel is made, and puts up one camera for all the fights. Fight then lays out a group, updates
 * the duels' minds by hand and clears the group away. The next group can therefore use the same
 * places.
 */
using System.Collections;
using System.Numerics;
using Tallgrove.Tests.Combat;

namespace Tallgrove.Screens;

/// <summary>One enemy of each body fights a player who stays where he is: what it marks, how it strikes.</summary>
internal static class FightShow
{
    private const float BetweenFights = 16;
    private const int FightsInRow = 2;
    /// <summary>
    /// Seconds since the start of a fight, in rising order, as the loop only ever waits forwards.
    /// They go into the picture's name with one decimal, so two moments must differ by at least
    /// 0.1.
    /// </summary>
    private static readonly double[] s_moments = [0.5, 1, 1.4, 1.7, 2, 2.4, 3, 4];

    /// <summary>
    /// Each row is one group and one set of pictures. Its order decides the places, two side by
    /// side and then the next two nearer to the camera.
    /// </summary>
    private static readonly EEnemyType[][] s_kinds =
    [
        [
            EEnemyType.Armadilo,
            EEnemyType.ComodoDragon,
            EEnemyType.Stegosaurus,
            EEnemyType.Triceratops,
            EEnemyType.Baryonyx,
            EEnemyType.Brachiosaurus,
            EEnemyType.Frog,
            EEnemyType.Galimimus,
        ],
        [
            EEnemyType.Robot_Stego,
            EEnemyType.Human_Police_Gun,
            EEnemyType.Human_Strong_Man,
            EEnemyType.Kong,
            EEnemyType.Helicopter,
            EEnemyType.Griffin,
            EEnemyType.Special_Mosasaurus,
            EEnemyType.Special_Tank,
        ],
        [
            EEnemyType.Fire_Dragon,
            EEnemyType.Ice_Dragon,
            EEnemyType.Godzila,
            EEnemyType.Chimera_Dragon,
            EEnemyType.Indominus,
            EEnemyType.T_Rex,
            EEnemyType.Special_Plesiosaurus,
            EEnemyType.Leopard,
        ],
    ];

    public static IEnumerator Play(Studio studio)
    {
        Tables.Load();
        Studio.OpenPools();
        Navigation.SetArea(new OpenField());
        var eye = new SceneObject("Eye") { LocalPosition = new Vector3(0, 66, -42) };
        eye.LookAt(new Vector3(0, 0, -1));
        Camera.Main = eye.Add(new Camera { Clear = ClearMode.Colour, Background = Colour.Parse("#8CC65A") }) as Camera;
        for (var i = 0; i < s_kinds.Length; i++)
            yield return Fight(studio, $"fights-{i + 1}", s_kinds[i]);
        eye.Destroy();
    }

    private static IEnumerator Fight(Studio studio, string name, EEnemyType[] kinds)
    {
        // ToList sets up the duels here and now, before the clock is read. Without it each later
        // pass over them would make new ones.
        var duels = kinds
            .Select(
                (kind, i) =>
                {
                    // The columns lie evenly around the middle at x -8 and 8, and the rows at z
                    // 22, 6, -10 and -26. The row relies on whole-number division: the sixth kind,
                    // i = 5, gets column 1 and row 2, and so (8, 0, -10).
                    var duel = new Duel(
                        new Vector3((i % FightsInRow - (FightsInRow - 1) / 2f) * BetweenFights, 0, i / FightsInRow * -BetweenFights + 22)
                    );
                    new SceneObject("Hero", duel.Player.Object).Add(
                        new Model
                        {
                            Path = "Creatures/Hero",
                            Skin = Colour.Parse("#5CDB3C"),
                            Height = 4,
                            IsScenery = false,
                        }
                    );
                    duel.Meet(kind, EnemyPresetBundles.Get(kind), Duel.BiteOf(kind));
                    return duel;
                }
            )
            .ToList();
        var start = Time.Now;
        foreach (var moment in s_moments)
        {
            // The minds are updated once a frame from here. Since each moment counts from the same
            // start, the time a picture takes doesn't add up over the fight.
            while (Time.Now < start + moment)
            {
                duels.ForEach(duel => duel.Mind.Update());
                yield return null;
            }
            yield return studio.Shoot($"{name}-{moment:0.0}", 1);
        }
        // Each enemy's side is wound up through Leave first, while its player still exists.
        foreach (var duel in duels)
        {
            duel.Leave();
            duel.Player.Object.Destroy();
        }
    }
}
