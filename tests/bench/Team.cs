/*
 * Builds a fight without a window and measures its frames. Run loads tables and program first,
 * then ground and pools, then the herd, the player and the friends, since each step uses what
 * stands before it. Its local Frame heals both sides and plays one frame; the same Frame warms the
 * code up and is then measured. PlaceOf and Bring are public and depend only on what they are
 * given and on the loaded tables.
 */
using System.Numerics;
using Tallgrove.Tests.Combat;

namespace Tallgrove.Bench;

/// <summary>Friends who have learned everything, in the middle of a herd.</summary>
internal static class Team
{
    private const int Friends = 6;
    private const int Enemies = 60;
    private const int EnoughForAllSkills = 25;
    /// <summary>
    /// A second counted in frames.
    /// </summary>
    private const int Second = 60;

    // milliseconds: often used code becomes its final one while time passes, and the first one allocates more
    private const int UntilCompiled = 150;
    private const float Ring = 9;

    public static IEnumerable<Figure> Run()
    {
        using var stage = new Stage();
        Tests.UI.Tables.Load();
        // The routine moves on only while the stage plays, so the wait below is what carries it
        // out.
        Application.StartRoutine(ProgramLoader.Co_Load());
        stage.PlayUntil(static () => ProgramLoader.IsLoaded, 60);
        Navigation.SetArea(new OpenField());
        // Two high with its middle at -1, so its upper side lies at height 0, where PlaceOf puts
        // the herd.
        new SceneObject("Ground", layer: Layers.Find("Ground")) { LocalPosition = new(0, -1, 0) }
            .Add<Collider>()
            .Size = new(200, 2, 200);
        EffectPool.Init();
        IngameObjectPool.Init();
        UIPool.Init();
        AudioHelper.SetSuppressSFX(true); // each sound is a voice of its own
        Chapter.CurrentChapter = 1;

        // The highest HP among the types that come before Special_Stegosaurus in the enum; at
        // least one has to remain.
        var toughest = StaticsEnemyUnit
            .GetAll()
            .Where(static def => def.EnemyType < EEnemyType.Special_Stegosaurus)
            .MaxBy(static def => def.HP)!
            .EnemyType;
        // The list makes the herd once; left as a query, it would make new enemies at every pass.
        // The last one stands 9 + 59 / 3, about 28.7, from the middle.
        var herd = Enumerable.Range(0, Enemies).Select(i => EnemyGroup.Make(toughest, 1, null, PlaceOf(i, Ring, step: 1 / 3f))!).ToList();
        new EnemyManager().Init(static (_, _) => { });
        herd.ForEach(static enemy => enemy.DisableCull());
        var player = Templates.Copy(Assets.Load<PlayableCharacter>("Player/PlayableCharacter")!);
        player.Init();
        Bring(Friends, herd, player.Object.Position);

        void Frame()
        {
            // Wounds do not add up from frame to frame, so the fight keeps its size.
            player.RestoreHPAll();
            foreach (var enemy in herd)
                enemy.RestoreHPAll();
            stage.Frame();
        }

        // 1500 frames, with a pause before every sixtieth from the second one on, 25 pauses in
        // all.
        for (var i = 0; i < EnoughForAllSkills * Second; i++)
        {
            Frame();
            if (i % Second == 0)
                Thread.Sleep(UntilCompiled);
        }
        yield return new Figure(
            $"{Friends} friends with their skills among {Enemies}: a frame without drawing",
            Measure.Thread(EnoughForAllSkills * Second, Frame, rounds: 1),
            "ms",
            2
        );
        yield return new Figure("allocated in a second of that fight", Measure.Allocated(Second, Frame), "bytes", 0);
    }

    /// <summary>In a growing spiral.</summary>
    public static Vector3 PlaceOf(int i, float ring, float step)
    {
        // 2.4 radians are about 137.5 degrees, so neighbours in number stand far apart: with ring
        // 9 and step 1/3, place 0 is (0, 0, 9) and place 1 about (6.3, 0, -6.9).
        var (sin, cos) = MathF.SinCos(i * 2.4f);
        return new Vector3(sin, 0, cos) * (ring + i * step);
    }

    /// <summary>The rarest friends, each halfway to an enemy of its own.</summary>
    public static void Bring(int friends, IReadOnlyList<EnemyCharacter> herd, Vector3 middle)
    {
        // Zip ends with the shorter side, so a herd smaller than the number of friends brings
        // fewer of them.
        foreach (var (def, enemy) in StaticsAlly.GetAll().OrderByDescending(static def => def.Rarity).Take(friends).Zip(herd))
        {
            // The level is set before the friend is generated.
            SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateAllySegment(def.ID).SetLevel(20);
            AllyUnitGenerator.Generate(def.ID, (middle + enemy.Object.Position) / 2, default, null)!.UpdateTarget(enemy);
        }
    }
}
