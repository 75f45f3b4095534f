using System.Numerics;
using Tallgrove.Tests.Game;
using Tallgrove.Tests.Long;

namespace Tallgrove.Bench;

/// <summary>The real game in the middle of a herd, with a full team. Nobody falls, so that the fight never ends.</summary>
internal static class Fight
{
    private const int Enemies = 30;
    private const int Friends = 6;
    private const int Second = 60;
    private const int Pieces = 5;
    private const int Level = 50;
    private const int Health = 100_000_000;
    private const float Ring = 5;
    private const float Settling = 22; // until as much meat sinks as falls
    private const int SecondsUntilPoolsAreFull = 240;
    private const int SecondsOfBlows = 120;

    /// <summary>A look at it.</summary>
    public static IEnumerable<Figure> Run() => Run(seconds: 10);

    /// <summary>Ten minutes, to see whether anything grows or stutters. Only on request.</summary>
    public static IEnumerable<Figure> RunLong() => Run(seconds: 600);

    private static IEnumerable<Figure> Run(double seconds)
    {
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        Graphics.Quality = Quality.Low;
        Phone.Adverts = new LocalVideos(); // whoever has none is asked again every second
        GameStart.BeginAt("stage");
        Start.PlayUntil(window, static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        Taps.SkipGuide();
        Application.TargetFrameRate = 0;
        var player = StageHelper.GetPlayer()!;
        var place = player.Object.Position;
        var herd = Gather(place);

        var (meat, fallen) = (DropItemInfo.Of(EDropItemType.Meat, Pieces, Pieces), Time.Now);
        Action drawn = window.Frame;
        void Frame() => Play(drawn);
        void Play(Action frame)
        {
            KeepAlive();
            if (Time.Now > fallen + 1) // as if one of them fell each second
            {
                fallen = Time.Now;
                DropItemEmitter.EmitItemAsCornShape(meat, herd[Time.Frame % Enemies].Center, null);
            }
            frame();
        }
        void KeepAlive()
        {
            player.Agent!.Warp(place); // whatever knocks him back
            player.RestoreHPAll();
            if (PopupManager.HasShowing)
                Taps.GoOn();
            foreach (var enemy in herd)
                enemy.RestoreHPAll();
        }
        for (
            var begun = Time.Now;
            Time.Now < begun + Settling
                || PopupManager.HasShowing
                || GlobalScheduler.HasSchedule
                || GameManager.CurrentStateKey != GameManagerStateType.InGame;
            Frame()
        )
            Taps.GoOn(); // presents of the first levels
        GlobalScheduler.SetEnable(false); // nothing else covers the field

        var (memory, longest, busiest, frames, start) = (Environment.WorkingSet, 0.0, 0.0, 0, Time.Real);
        for (; Time.Real < start + seconds; frames++)
        {
            var work = Measure.ThreadTime();
            longest = Math.Max(longest, Measure.Clock(1, Frame));
            busiest = Math.Max(busiest, Measure.ThreadTime() - work);
        }
        yield return new Figure(
            $"a fight with {Enemies} and {Friends} friends: frames",
            frames / (Time.Real - start),
            "fps",
            30,
            IsAtLeast: true
        );
        yield return new Figure($"its longest frame in {seconds:0} s", longest, "ms", 100);
        yield return new Figure("the same in processor time of its thread", busiest, "ms", 100);
        yield return new Figure("its memory grew by", (Environment.WorkingSet - memory) / 1e6, "MB", 10);
        yield return new Figure("memory of the process", Environment.WorkingSet / 1e6, "MB", 650);

        Loop.Display = null;
        var unseen = () => Play(static () => Loop.Frame(1f / Second));
        yield return new Figure("a frame of it without drawing", Measure.Thread(Second, unseen), "ms", 4);
        for (var i = 0; i < SecondsUntilPoolsAreFull * Second; i++)
            unseen();
        SaveDataManager.DisableSaveAll(); // what is saved every few seconds is another matter
        yield return new Figure(
            "allocated in a second of it, on average, without drawing",
            Measure.Allocated(SecondsOfBlows * Second, unseen, rounds: 1) / SecondsOfBlows,
            "bytes",
            12_000
        );
    }

    /// <summary>A herd around that place, and friends who fight it.</summary>
    private static List<EnemyCharacter> Gather(Vector3 place)
    {
        SceneObject.Find<Chapter>()!.DisableAllFieldEnemies(); // who kills gains levels, and their presents cover the field
        UserManager.DEV_SetLevel(Level);
        AllyBuffManagementDataModel.AddBuff(EBuffType.HP, allyID: 1, EValueUnit.Value, Health, duration: 0); // nobody falls
        var kinds = StaticsEnemyUnit
            .GetAll()
            .Where(static def => def.EnemyType < EEnemyType.Special_Stegosaurus)
            .OrderByDescending(static def => def.HP)
            .Take(Friends)
            .ToList();
        var herd = Enumerable
            .Range(0, Enemies)
            .Select(i => EnemyGroup.Make(kinds[i % kinds.Count].EnemyType, 1, null, place + Team.PlaceOf(i, Ring, step: 1 / 6f))!)
            .ToList();
        herd.ForEach(static enemy => enemy.Init());
        Team.Bring(Friends, herd, place);
        // two blows in one frame would fell some
        CharacterBase.OnDamagedEvent += static (who, _, _) => who.Get<EnemyCharacter>()?.RestoreHPAll();
        return herd;
    }
}
