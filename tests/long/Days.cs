/*
 * Plays day after day on one game folder and gathers faults instead of stopping at the first. Play
 * walks through the days and their visits; PlayVisit opens a stage on the folder, listens for
 * news, lets Live run the frames, has Tell print the outcome and saves, so that the next visit
 * goes on from there. The list of faults, the shop, the fights, the random numbers and the newest
 * land outlast a visit. A fault given to Stop ends the whole run, while one merely added to the
 * list lets it go on.
 */
using System.Numerics;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Commerce;
using Tallgrove.Tests.Game;
using static Corvane.Statics.EGlobalEventType;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Three visits of twenty minutes a day, hours apart, with everything that is on for a player: prints day by day what was
/// reached, what opened by itself, and where gems and meat came from and went. Each visit has to bring something new until
/// the story is over, and every few days another land.
/// </summary>
internal sealed class Days(string folder, int seed)
{
    /// <summary>
    /// Seconds of game time, measured with Time.Now: 1200, or about 24,000 frames of 0.05 s.
    /// </summary>
    private const double VISIT = 20 * 60;
    private const double LONGEST_STAND = 60;
    private const float FRAME = 1f / 20;
    private const float A_STEP = 1;
    private const int TRAVEL_PACK = 1204;
    private const int MOST_DAYS_IN_A_LAND = 5;
    private const int LAST_QUEST = 436;

    /// <summary>
    /// Hours of the day at which a visit begins, so the starts lie 5, 7 and 12 hours apart.
    /// </summary>
    private static readonly TimeSpan[] s_visits = [TimeSpan.FromHours(8), TimeSpan.FromHours(13), TimeSpan.FromHours(20)];
    private static readonly DateTime s_firstDay = new(2026, 3, 10, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// What counts as new in a visit. The listener in PlayVisit lets most of it count once per
    /// parameter, so the hundredth upgrade of the same thing is no news.
    /// </summary>
    private static readonly EGlobalEventType[] s_news = [.. FirstHour.News, Upgrade, Ally_UpgradeAny, OpenFieldEgg, GachaDone_Shop];

    /// <summary>Two sides of one book: what came and went must be what has changed.</summary>
    private static readonly (string Name, ECurrencyType Type, EGlobalEventType Getting, EGlobalEventType Spending)[] s_books =
    [
        ("gems", ECurrencyType.Gem, GetJem, SpendJem),
        ("meat", ECurrencyType.Meat, GetMeat, SpendMeat),
        ("amber", ECurrencyType.Amber, GetAmber, SpendAmber),
    ];

    private readonly TrialStore _store = new();
    private readonly GreatFights _fights = new();
    private readonly List<string> _faults = [];
    /// <summary>
    /// Shared by the chores of all visits. A run that begins at a later day therefore draws other
    /// numbers there than one that came through the days before.
    /// </summary>
    private readonly Random _random = new(seed);
    /// <summary>
    /// Begins as land 0, which differs from any open land, so the first look only notes the land
    /// and does not judge the days since the default date.
    /// </summary>
    private (int Zone, DateTime Since) _land;
    private bool _isStuck;

    /// <summary>A monthly card and a travel pack, on the first day.</summary>
    public bool IsPaying { get; init; }

    /// <returns>What went wrong; empty when all is well.</returns>
    public IReadOnlyList<string> Play(int days, int from = 1)
    {
        for (var day = from; day <= days && !_isStuck; day++)
        {
            // Keeps the game as it was before the day: with day 3 the copy "-3" holds the end of
            // day 2. No stage is open here, so the files are at rest.
            if (day > 1)
                FirstHour.Copy(folder, $"{folder}-{day}");
            for (var visit = 0; visit < s_visits.Length && !_isStuck; visit++)
                PlayVisit(day, visit + 1);
        }
        return _faults;
    }

    private void PlayVisit(int day, int visit)
    {
        // Each visit gets its own seed and hour: day 1 has seed + 4 to seed + 6, day 2 begins with
        // seed + 7. The visit counts from 1, hence the - 1 for the table.
        using var stage = new Stage(folder, seed + day * s_visits.Length + visit, s_firstDay.AddDays(day - 1) + s_visits[visit - 1]);
        Phone.Adverts = new LocalVideos();
        if (IsPaying)
            BringMoney();
        LocalBundles.Open(Mood.Working);
        var (player, chores, name) = (new GuidedPlayer(), new Chores(_random), $"day {day}, visit {visit}");
        // Text means the game did not get as far as play. The run ends here, and nothing is told
        // or saved for this visit.
        if (Arrival.Begin(stage, player) is { } stop)
        {
            Stop($"{name}: {stop}");
            return;
        }
        var news = new List<string>();
        // Registered after the arrival, so whatever that sets off is not taken for news of the
        // visit.
        foreach (var type in s_news)
            EventCollector.RegistListener(
                type,
                info =>
                {
                    // A level always counts, anything else the first time only: then the total for
                    // this parameter equals the last increase. A first upgrade gives 1 == 1, the
                    // second 2 against 1. This relies on the total already holding the increase.
                    if (
                        info.GlobalEventType == LevelUp
                        || EventCollector.GetEventCountWithParam(info.GlobalEventType, info.EventParam) == info.LastIncreasedCount
                    )
                        news.Add($"{info.GlobalEventType} {info.EventParam}");
                }
            );
        // Bought once, in the second visit of day 1. A run begun from a later day does not buy it
        // again.
        if (IsPaying && (day, visit) == (1, 2))
        {
            ShopManager.TryBuyByProduct(
                ShopManager.GetProduct(TRAVEL_PACK),
                ShopManager.GetProduct(TRAVEL_PACK)!.GetCostGroupData(0),
                EShopPurchaseLocation.Shop,
                static _ => { }
            );
            _store.Pay();
        }
        // ToList reads the books now. Left lazy, they would be read in Tell after the visit, and
        // each difference would be zero.
        var (before, opened) = (s_books.Select(static book => Read(book)).ToList(), new List<(double Minute, string Page)>());
        Live(stage, player, chores, name, opened);
        Tell(name, news, opened, before);
        // Compares with the text the listener puts together, so both must be written alike: type,
        // space, parameter.
        if (news.Contains($"{CompleteQuest} {LAST_QUEST}"))
            Console.WriteLine("  the story is over: from now on a visit may bring nothing new");
        if (news.Count == 0 && !QuestManager.IsCompleted(LAST_QUEST))
            _faults.Add($"{name} brings nothing new");
        LookForNewLand(name);
        // An error that comes back in frame after frame is told once for the visit.
        _faults.AddRange(stage.Errors.Distinct().Select(error => $"{name}: {error}"));
        // Comes last, while the stage is still open: the next visit reads its game from the same
        // folder.
        SaveDataManager.SaveAll();
    }

    private void BringMoney()
    {
        // Set anew in each visit, but always to 30 days after the first day, so repeating it does
        // not prolong anything.
        _store.Owned[PurchaseItem.Find(EProductCategory.Subscription, EProductName.fnamnormal)!.ProductId] = s_firstDay.AddDays(30);
        Phone.Purchases = _store;
    }

    private void Live(Stage stage, GuidedPlayer player, Chores chores, string name, List<(double Minute, string Page)> opened)
    {
        var (begin, bites, bittenAt, wasShown) = (Time.Now, 0, Time.Now, false);
        var (place, cameAt) = (default(Vector3), Time.Now);
        Time.FixedDelta = FRAME;
        _fights.Begin();
        while (Time.Now - begin < VISIT)
        {
            // Player and chores act first, then the frame carries out what they did. The checks
            // below see the state after it.
            player.Step();
            chores.Step();
            stage.Frame(FRAME);
            if (_fights.Step() is { } loss)
                _faults.Add($"{name}: {loss}");
            // A page shown while something is scheduled counts as opened by itself. Only the
            // change from hidden to shown is noted, so a page that stays for 100 frames gives one
            // entry, and one that follows without a gap gives none.
            var isShown = GlobalScheduler.HasSchedule && PopupManager.HasShowing;
            if (isShown && !wasShown)
                opened.Add(
                    ((Time.Now - begin) / 60, PopupManager.GetShowingAutoPlayables().LastOrDefault()?.GetType().Name ?? "something")
                );
            wasShown = isShown;
            // A bite restarts both clocks, so whoever fights on one spot is not said to stand
            // still.
            if (EventCollector.GetEventCount(Kill) is var count && count != bites)
                (bites, bittenAt, cameAt) = (count, Time.Now, Time.Now);
            var now = StageHelper.GetPlayerTF().Alive()?.Position ?? default;
            // The place moves along only after more than a step, so slow walking adds up, while
            // pacing within one step counts as standing. Time in which his attention is taken does
            // not count.
            if (!FieldAttention.IsFree || Vector3.Distance(now, place) > A_STEP)
                (place, cameAt) = (now, Time.Now);
            else if (Time.Now - cameAt > LONGEST_STAND)
            {
                // Standing still does not end the visit. With infinity the difference stays below
                // the limit until a step or a bite sets the time again.
                _faults.Add($"{name}: stands still for {LONGEST_STAND} s; {FirstHour.Where}");
                cameAt = double.PositiveInfinity; // told once
            }
            if (Time.Now - bittenAt < FirstHour.LONGEST_WITHOUT_BITE)
                continue;
            // Unlike standing still, this ends the run, but PlayVisit still tells and saves the
            // visit.
            Stop(
                $"{name}: nobody was bitten for {FirstHour.LONGEST_WITHOUT_BITE} s; {FirstHour.Where}"
                    + $"\n  {string.Join("\n  ", stage.Lines.TakeLast(12).Select(static line => line.Text))}"
            );
            return;
        }
    }

    private void Stop(string fault)
    {
        _faults.Add(fault);
        _isStuck = true;
    }

    /// <summary>Beyond the sea there is one every few days. Whoever goes on from a saved day has just come to his.</summary>
    private void LookForNewLand(string name)
    {
        // The highest number among the open lands. Max throws on an empty sequence, so at least
        // one land must be open.
        var newest = StaticsZone.GetAll().Where(static zone => ZoneManager.GetUnlockSpecificZone(zone.ID)).Max(static zone => zone.ID);
        var now = Time.UtcNow;
        var days = (now - _land.Since).TotalDays;
        if (newest != _land.Zone)
        {
            Console.WriteLine($"  land {newest} is open{(_land.Zone > 0 ? $", after {days:0.0} days in land {_land.Zone}" : "")}");
            _land = (newest, now);
        }
        else if (days > MOST_DAYS_IN_A_LAND && newest != StaticsZone.GetAll().Max(static zone => zone.ID))
        {
            // The days start again after the fault, so it comes back only after another five. The
            // last land is exempt, as none can follow.
            _faults.Add($"{name}: more than {MOST_DAYS_IN_A_LAND} days in land {newest}");
            _land = (newest, now);
        }
    }

    /// <summary>
    /// Got and spent are totals of the whole game, so a visit is the difference of two readings.
    /// </summary>
    private static (int Amount, int Got, int Spent) Read(
        (string, ECurrencyType Type, EGlobalEventType Getting, EGlobalEventType Spending) book
    ) => (book.Type.GetCurrency(), EventCollector.GetEventCount(book.Getting), EventCollector.GetEventCount(book.Spending));

    private static string Upgrades =>
        AbilityManager.TryGetLevels(EAbilityCategory.Normal, out var levels, zeroIfLocked: true) ? string.Join('/', levels!) : "";

    private static void Tell(
        string name,
        List<string> news,
        List<(double Minute, string Page)> opened,
        List<(int Amount, int Got, int Spent)> before
    )
    {
        // Pairs by position, so the readings must be in the order of the books. With 120 gems
        // before, 50 got and 20 spent, it prints "gems 150 (+50 -20, +30)"; in a book that is
        // right the last number is the first less the second.
        var books = s_books.Zip(
            before,
            static (book, then) =>
            {
                var now = Read(book);
                var growth = now.Amount - then.Amount;
                return $"{book.Name} {now.Amount} (+{now.Got - then.Got} -{now.Spent - then.Spent}, {growth:+0;-0;0})";
            }
        );
        var player = StageHelper.GetPlayer();
        var friends = AllyManagementManager.AllySet?.Values.Count(static friend => friend.IsCollected);
        Console.WriteLine(
            $"{name} | level {UserManager.Level} {UserManager.LevelData.Percent, 4:0 %} | zone {ZoneManager.GetCurStage()}"
                + $" | {string.Join(", ", books)}"
                + $" | damage {player?.GetFinalStat(EStatType.Damage):0}, health {player?.MaxHP}"
                + $", cheeks {UserManager.GetCargoCapacity(ECurrencyType.Meat)}"
                + $", bites {EventCollector.GetEventCount(Kill)}, upgrades {Upgrades}"
                + $" | friends {friends}, levels {AllyManagementManager.AllyLevelSum}, {Chores.PowerOfTravellers:0} for a journey"
                + $" | falls {EventCollector.GetEventCount(Die)}"
                + $" | by itself: {string.Join(", ", opened.Select(static one => $"{one.Page} in minute {one.Minute:0}"))}"
                + $" | {news.Count} new: {string.Join(", ", news.Take(12))}"
                + $" | open quests: {FirstHour.OpenQuests}"
        );
    }
}
