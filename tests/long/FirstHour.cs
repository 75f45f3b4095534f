/*
 * Runs the game frame by frame with a guided player, either for a stretch to see whether he gets
 * stuck, or for many minutes against a plan. PlayOn and FindStop do the first, Play the second;
 * all go through Begin and Step. In Play, listeners call Note for news, Watch checks plan, land
 * and patience after each frame, and Tell prints each full minute. Times are game time, counted
 * from _start. The static parts, such as News, Copy, Where and OpenQuests, also serve the longer
 * runs of days.
 */
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Tests.Long;

/// <summary>
/// The real game without a window, from a fresh install on, played as a new player would. Prints minute by minute what was
/// reached, beside what was meant. Nobody may get stuck, or wait too long for something new.
/// </summary>
internal sealed class FirstHour
{
    /// <summary>A short run only finds out whether anybody is stuck: a minute more or less is luck.</summary>
    private const double LONGEST_WITHOUT_NEWS = 240;
    /// <summary>
    /// Patience in seconds for runs under an hour, and for longer runs once minute 60 is past. The
    /// first hour of a long run has the stricter limit above.
    /// </summary>
    private const double STUCK = 480;

    /// <summary>Minutes by which somebody may be late for the plan. With the same game one has his talent tree in minute 11, another in 17.</summary>
    private const double LUCK = 5;

    /// <summary>
    /// Seconds of game time. In FindStop they come on top of the time asked for.
    /// </summary>
    internal const double LONGEST_WITHOUT_BITE = 300;
    private const int FRAMES = 30;
    private const int LATER_FRAMES = 20; // hours take long enough
    private const int MINUTES_BETWEEN_COPIES = 10;
    /// <summary>
    /// Play ends early at this number, since more of the same would tell nothing new.
    /// </summary>
    private const int MANY_FAULTS = 40;
    /// <summary>
    /// Seconds in a row. A zone may take a moment to wake, so a single look is not enough.
    /// </summary>
    private const int MOST_SECONDS_WITHOUT_LAND = 10;

    /// <summary>
    /// IsReached asks the state of the game and is called each frame until it is true, so it has to
    /// be cheap and change nothing.
    /// </summary>
    private sealed record Moment(double Minute, string Name, Func<bool> IsReached);

    /// <summary>The plan.</summary>
    private static readonly Moment[] s_plan =
    [
        new(0.25, "first bite", static () => Has(Kill)),
        new(0.9, "first upgrade", static () => Has(Upgrade)),
        new(1.75, "first egg carried", static () => Has(FieldEgg_PickUp)),
        new(2.2, "first friend", static () => Has(OpenFieldEgg)),
        new(3, "the cave, with a bed", static () => Has(Ally_Equip)),
        new(3.5, "free play", static () => QuestManager.IsCompleted(100001)),
        new(7, "level 2", static () => UserManager.Level >= 2),
        new(8, "zone 2", static () => Has(EnterZone, 2)),
        new(8.5, "Grand Threepoke falls", static () => Has(Kill_SpecificEnemy, 301)),
        new(12, "level 3", static () => UserManager.Level >= 3),
        new(13, "talent tree", static () => Has(Build, 10)),
        new(16, "Gruff falls", static () => Has(Kill_SpecificEnemy, 108)),
        new(18, "zone 3", static () => Has(EnterZone, 3)),
        new(19, "evolution chamber", static () => Has(Build, 41)),
        new(26, "level 5", static () => UserManager.Level >= 5),
        new(27, "meat farm", static () => Has(Build, 20)),
        new(28, "Bullhorn falls", static () => Has(Kill_SpecificEnemy, 312)),
        new(30, "second look", static () => AbilityManager.GetGradeLevel(EAbilityCategory.Special) >= 2),
        new(39, "zone 4", static () => Has(EnterZone, 4)),
        new(79, "zone 5", static () => Has(EnterZone, 5)),
        new(168, "zone 6", static () => Has(EnterZone, 6)),
        new(314, "zone 7", static () => Has(EnterZone, 7)),
        new(492, "zone 8", static () => Has(EnterZone, 8)),
        new(620, "zone 11", static () => Has(EnterZone, 11)),
    ];

    /// <summary>
    /// Each type counts once for each parameter; LevelUp counts each time.
    /// </summary>
    internal static readonly EGlobalEventType[] News =
    [
        CompleteQuest,
        LevelUp,
        Build,
        EnterZone,
        Ally_GetSpecific,
        CompleteIngameButtonCinematic,
        OpenTalent,
        Station_Quest_Complete,
        Kill_SpecificEnemy,
        Ally_UnlockSlotAny,
        Ally_FirstAchieveLevel,
        StatueGradeUp,
    ];

    /// <summary>After an hour these are enough for a while.</summary>
    private static readonly EGlobalEventType[] s_steps = [Upgrade, Ally_UpgradeAny, OpenFieldEgg];

    /// <summary>
    /// A copy of the plan, because Watch takes out what is reached.
    /// </summary>
    private readonly List<Moment> _open = [.. s_plan];
    private readonly List<string> _faults = [];
    private readonly List<string> _newsOfMinute = [];
    private readonly HashSet<(EGlobalEventType, int)> _known = [];
    private readonly Dictionary<string, float> _secondsSpent = [];
    /// <summary>
    /// How long each wait for news was, and the minute in which it ended.
    /// </summary>
    private readonly List<(double Seconds, double Until)> _waits = [];
    private readonly string? _copies;
    private readonly int _firstMinute;
    private readonly Stage _stage;
    private GuidedPlayer? _player;
    private double _start;
    private double _lastNews;
    private double _patience;
    private float _frame = 1f / FRAMES;
    /// <summary>
    /// Totals at the end of the last minute told, from which Tell gets the gain of the next.
    /// </summary>
    private int _earned;
    private int _earnedAmber;
    /// <summary>
    /// Seconds in a row in which a neighbouring zone was asleep.
    /// </summary>
    private int _seconds;

    private static bool Has(EGlobalEventType type) => EventCollector.HasEventCount(type);

    private static bool Has(EGlobalEventType type, int param) => EventCollector.HasEventCountWithParam(type, param);

    /// <summary>
    /// Begins at the first minute, not at 0, when a saved game is played on, as Play sets _start
    /// back.
    /// </summary>
    private double Minutes => (Time.Now - _start) / 60;

    /// <param name="stage">With a new folder, or with that of a saved game.</param>
    /// <param name="copies">Where the saved game of every tenth minute is kept, so that one can begin there.</param>
    /// <param name="firstMinute">0: a fresh install.</param>
    public FirstHour(Stage stage, int firstMinute = 0, string? copies = null) =>
        (_stage, _firstMinute, _copies) = (stage, firstMinute, copies);

    /// <summary>One beyond the sea, where it begins. 0: where the game stands.</summary>
    public int Zone { get; init; }

    /// <summary>A second. 0: as many as a test needs.</summary>
    public int Frames { get; init; }

    /// <summary>Where each event goes, if anybody wants to read them. They are summed up anyway.</summary>
    public string? Events { get; init; }

    /// <summary>A game that was killed begins and goes on. Null when all is well.</summary>
    public string? PlayOn(double seconds)
    {
        // Play first, then look at the errors, or those of this stretch would be missed. An error
        // goes before being stuck, as it may well be the cause.
        var stop = FindStop(seconds);
        return _stage.Errors.FirstOrDefault() ?? stop;
    }

    /// <summary>Whatever is logged.</summary>
    public string? FindStop(double seconds)
    {
        if (Begin() is { } fault)
            return fault;
        // Runs for the time asked, and longer only while nobody has been bitten. With 60 s it ends
        // at 60 after a bite, otherwise at the first bite or at 360.
        var (bites, end) = (EventCollector.GetEventCount(Kill), Time.Now + seconds);
        while (Time.Now < end || EventCollector.GetEventCount(Kill) == bites && Time.Now < end + LONGEST_WITHOUT_BITE)
            Step();
        return EventCollector.GetEventCount(Kill) == bites ? $"nobody was bitten; {Where}" : null;
    }

    /// <summary>What went wrong; empty when all is well.</summary>
    public IReadOnlyList<string> Play(int minutes)
    {
        _patience = minutes < 60 ? STUCK : LONGEST_WITHOUT_NEWS;
        // Set before the game begins, so the events of the arrival are in the sums too.
        using var diary = new Diary(Events);
        Phone.Reports = diary;
        if (Begin() is { } fault)
            return [fault];
        Log.Least = LogLevel.Info;
        // Before the clock starts and the listeners are there, so gifts of the head start are not
        // told as news.
        if (Zone > 0)
            Headstart.Take(Zone);
        _lastNews = Time.Now;
        // Set back by the minutes already played: from minute 30 on, _start lies 1800 s in the
        // past and the plan's times still fit.
        _start = Time.Now - _firstMinute * 60;
        foreach (var type in News)
            EventCollector.RegistListener(type, Note);
        // These renew the patience after minute 60 only. They appear neither among the waits nor
        // in the news of the minute.
        foreach (var type in s_steps)
            EventCollector.RegistListener(type, _ => _lastNews = Minutes > 60 ? Time.Now : _lastNews);
        var tally = new Tally();
        for (var minute = _firstMinute + 1; minute <= minutes && _faults.Count < MANY_FAULTS; minute++)
        {
            // Watch comes after the frame, so what was reached in it is told at once.
            while (Minutes < minute)
            {
                Step();
                tally.Step();
                Watch();
            }
            Tell(minute);
            if (minute % MINUTES_BETWEEN_COPIES == 0)
                Console.WriteLine($"  open quests: {OpenQuests}");
            // Taken while the game runs, which is why Copy leaves out files that are still being
            // written. The folder's name is the minute.
            if (_copies is not null && minute % MINUTES_BETWEEN_COPIES == 0)
                Copy(Files.DataFolder, Path.Combine(_copies, $"{minute}"));
        }
        diary.Tell();
        Console.WriteLine($"  {tally}");
        _faults.AddRange(_stage.Errors.Distinct());
        // With 5 minutes of luck, level 5, meant for minute 26, is missed in a run of 32 minutes
        // but not in one of 31.
        foreach (var late in _open.Where(moment => moment.Minute + LUCK < minutes))
            _faults.Add($"not yet: {late.Name}, meant for minute {late.Minute}; {Where}");
        var longest = _waits.OrderByDescending(static wait => wait.Seconds).Take(5);
        var told = longest.Select(static wait => $"{wait.Seconds:0} s until minute {wait.Until:0}");
        Console.WriteLine($"  longest without news: {string.Join(", ", told)}");
        // Not earlier, since Where and the list of errors above still need the stage.
        _stage.Dispose();
        return _faults;
    }

    /// <returns>Why the chapter does not begin.</returns>
    private string? Begin()
    {
        // A new player for each beginning, so no plans are left over from a game that was killed.
        _player = new GuidedPlayer();
        if (_firstMinute > 0)
            LocalBundles.Open(Mood.Working); // who was beyond the sea has to load that shore again
        return Arrival.Begin(_stage, _player);
    }

    private void Step()
    {
        // A rate asked for holds throughout. Otherwise it is 30 frames a second, and 20 after an
        // hour; the fixed step is then made as long as the frame.
        if (Frames > 0)
            _frame = 1f / Frames;
        else if (Minutes > 60)
            _frame = Time.FixedDelta = 1f / LATER_FRAMES;
        _player!.Step();
        _stage.Frame(_frame);
    }

    private void Note(IEventInfo info)
    {
        // Add returns false for a pair already known, which ends it here. Only levels pass again.
        if (!_known.Add((info.GlobalEventType, info.EventParam)) && info.GlobalEventType != LevelUp)
            return;
        // Must come before _lastNews is renewed, or each wait would be 0.
        _waits.Add((Time.Now - _lastNews, Minutes));
        _lastNews = Time.Now;
        _newsOfMinute.Add($"{info.GlobalEventType} {info.EventParam}");
    }

    /// <summary>
    /// Keeps the folders below and overwrites files of the same name, but does not remove others
    /// already in the target.
    /// </summary>
    public static void Copy(string from, string to)
    {
        foreach (var file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            if (file.EndsWith(".new", StringComparison.Ordinal) || Path.GetFileName(file) == "running")
                continue; // half written, or nobody's but the program's that holds it
            var copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
    }

    private void Watch()
    {
        // Adds the length of the frame, so the sums are in seconds whatever the frame rate.
        _secondsSpent[Occupation] = _secondsSpent.GetValueOrDefault(Occupation) + _frame;
        // Backwards, because RemoveAt moves up all that follows. Moments reached in the same frame
        // are thus printed last one first.
        for (var i = _open.Count - 1; i >= 0; i--)
            if (_open[i].IsReached())
            {
                Console.WriteLine($"  {Minutes, 5:0.0}  {_open[i].Name} (meant for {_open[i].Minute:0.0})");
                _open.RemoveAt(i);
            }
        // Looks once a second: each 30th frame at 1/30 s, each 20th at 1/20 s. The count falls
        // back to 0 as soon as nothing is missing, and since it is compared with ==, a zone that
        // stays asleep is told once, in the tenth second.
        if (
            Time.Frame % (int)MathF.Round(1 / _frame) == 0
            && (_seconds = FindMissingLand() is null ? 0 : _seconds + 1) == MOST_SECONDS_WITHOUT_LAND
        )
            _faults.Add($"minute {Minutes:0.0}: {FindMissingLand()}; {Where}");
        if (Time.Now - _lastNews <= (Minutes > 60 ? STUCK : _patience))
            return;
        _faults.Add(
            $"nothing new since minute {(_lastNews - _start) / 60:0.0}; {Where}\n  "
                + $"{string.Join("\n  ", _stage.Lines.TakeLast(12).Select(static line => line.Text))}"
        );
        // Starts the wait again, so the next fault comes after another full one and not in the
        // next frame.
        _lastNews = Time.Now;
    }

    /// <summary>Whoever walks on must find the next zone awake.</summary>
    private static string? FindMissingLand()
    {
        // Behind a hidden screen or without a player there is nothing to judge, so it counts as
        // well.
        if (MainScreen.IsHidden || !StageHelper.GetPlayer().Exists(out var player))
            return null;
        if (player.GetCurrentZoneIdentifier() is not { zoneId: > 0 and var here })
            return null;
        // All three must hold: a zone still locked may sleep, and so may one that is not near.
        bool IsMissing(Zone zone) =>
            !zone.Object.ActiveSelf && ZoneManager.GetUnlockSpecificZone(zone.ID) && StaticsZone.Get(here)!.IsNearZoneId(zone.ID);
        return SceneObject.FindAll<Zone>(includeInactive: true).Find(IsMissing) is { } asleep
            ? $"zone {asleep.ID} sleeps beside zone {here} ({ZoneManager.GetCurStage()})"
            : null;
    }

    /// <summary>What the player does with his time.</summary>
    private static string Occupation =>
        PopupManager.HasShowing || GlobalScheduler.HasSchedule || MainScreen.IsHidden || !StageHelper.GetPlayer().Exists(out var player)
            ? "looking"
        : player.IsCarry ? "carrying an egg"
        : !UserManager.CheckAbsorbable(ECurrencyType.Meat) ? "going home"
        : Time.Now - player.LastDealDamageTime < 1 ? "biting"
        : "walking";

    /// <summary>
    /// All that was ever collected, not what he has: spending does not lower it, so the difference
    /// of two readings is the gain.
    /// </summary>
    private static int Amber => EventCollector.GetEventCountWithParam(Collect_SpecificCurrency, (int)ECurrencyType.Amber);

    private void Tell(int minute)
    {
        var player = StageHelper.GetPlayer()!;
        // Longest first. The shares add up to the game time of the minute.
        var spent = _secondsSpent.OrderByDescending(static one => one.Value).Select(static one => $"{one.Value:0} s {one.Key}");
        Console.WriteLine(
            $"{minute, 3} | level {UserManager.Level} {UserManager.LevelData.Percent, 4:0 %} | zone {ZoneManager.GetCurStage()}"
                + $" | damage {player.GetFinalStat(EStatType.Damage):0.0}, health {player.MaxHP}"
                + $", cheeks {UserManager.GetCargoCapacity(ECurrencyType.Meat)}"
                + $" | meat {ECurrencyType.Meat.GetCurrency()} (+{EventCollector.GetEventCount(GetMeat) - _earned})"
                + $", amber {ECurrencyType.Amber.GetCurrency()} (+{Amber - _earnedAmber})"
                + $", stones {ECurrencyType.EvolutionStone.GetCurrency()}"
                + $" | bites {EventCollector.GetEventCount(Kill)}, falls {EventCollector.GetEventCount(Die)}, friends {Friends}"
                + $" | {string.Join(", ", spent)} | {string.Join(", ", _newsOfMinute)}"
        );
        // Only after printing: the next minute begins with empty lists and with today's totals as
        // its base.
        _newsOfMinute.Clear();
        _secondsSpent.Clear();
        (_earned, _earnedAmber) = (EventCollector.GetEventCount(GetMeat), Amber);
    }

    /// <summary>The levels of those in the team.</summary>
    private static string Friends =>
        string.Join(
            '/',
            AllyManagementManager
                .GetSlotList()
                .Where(static bed => bed.IsEquipped)
                .Select(static bed => AllyManagementManager.GetAlly(bed.AllyID)!.Level)
        );

    /// <summary>
    /// Taken from the cards in the scene rather than from the quest manager; empty when no card is
    /// valid.
    /// </summary>
    internal static string OpenQuests =>
        string.Join(", ", SceneObject.FindAll<QuestCard>().Where(static card => card.IsValid).Select(static card => card.UniqueID));

    /// <summary>
    /// A picture of the moment for the text of a fault, so it must be read when the fault is found.
    /// It also works without a player, whose place then stays blank.
    /// </summary>
    internal static string Where
    {
        get
        {
            var player = StageHelper.GetPlayer()?.Object;
            var pages = PopupManager.GetShowingAutoPlayables();
            var steps = StaticsOnboardingCondition.GetAll().Select(static step => step.ID).Where(RenewOnboardingManager.IsPlaying);
            // Union drops doubles, so a page found both in the scene and among those showing is
            // listed once.
            var wanted = SceneObject.FindAll<IAutoPlayable>().Union(pages).Where(static one => one.IsActive);
            return $"the player stands at {player?.Position:0}, {player?.Get<Habits>()?.Thoughts}"
                + $", before him {string.Join(", ", pages.Select(static page => page.GetType().Name))}"
                + $", quests {OpenQuests}, steps {string.Join(", ", steps)}"
                + $", wanted {string.Join(", ", wanted.Select(static one => $"{one.GetType().Name} {one.GetOrder()} {one.IsReady}"))}"
                + $", light {RenewOnboardingManager.Blind?.IsVisible}, blocked {RenewOnboardingManager.RayBlocker?.IsBlock}"
                + $", waiting {GlobalScheduler.HasSchedule}, looks at {FieldAttention.TakenBy}";
        }
    }
}
