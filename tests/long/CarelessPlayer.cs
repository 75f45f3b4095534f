/*
 * Plays a row of games on one save folder with random deeds, and checks the game against two
 * accounts of its own. The first is _books, which adds up each currency change the game announces
 * and must equal what the game holds. The second is _last, the progress noted by Remember before a
 * scene change or closing, which Arrives expects to find again. Each game opens a Stage, arrives,
 * does up to 59 deeds and quits; errors logged by the stage count as faults. The first game with a
 * fault is the last.
 */
using System.Numerics;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Plays the whole game as somebody does who takes no care: presses anywhere, walks away, sets the clock, closes the
/// window while it loads. Whatever is done, nothing may be lost and the game may not complain.
/// </summary>
internal sealed class CarelessPlayer(int seed)
{
    /// <summary>
    /// What can be carried; Progress adds up these three.
    /// </summary>
    private static readonly ECurrencyType[] s_carried = [ECurrencyType.Meat, ECurrencyType.Amber, ECurrencyType.Gem];

    /// <summary>
    /// The deeds are static and get the player as an argument, so that one table serves all
    /// instances. Do picks from it evenly, and the name is what a report shows.
    /// </summary>
    private static readonly (string Name, Action<CarelessPlayer> Do)[] s_deeds =
    [
        ("press", static me => me._stage.Tap(me.Anywhere())),
        ("drag", static me => me._stage.Drag(me.Anywhere(), me.Anywhere(), me._random.NextDouble())),
        ("type", static me => me._stage.Hand.Type("\b\n\u001b한7")),
        ("minimise", static me => me.Away(Application.SetPaused)),
        ("look away", static me => me.Away(away => Application.SetFocus(!away))),
        ("sleep", static me => me._stage.Skip(TimeSpan.FromHours(me._random.Next(100)))),
        ("clock back", static me => me._stage.Skip(-TimeSpan.FromHours(me._random.Next(50)))),
        ("midnight", static me => me._stage.Skip(Time.UtcNow.Date.AddDays(1) - Time.UtcNow - TimeSpan.FromSeconds(0.5))),
        ("language", static me => FontManager.ChangeLanguage(me.One([.. FontManager.SupportedLanguages]))),
        (
            "earn",
            static me =>
                RewardManager.Receive(ERewardType.Currency, (int)me.Currency(), me._random.Next(1000), EEarnLocationType.free, "", true)
        ),
        ("earn all there is", static me => CurrencyManager.Get(me.Currency(), int.MaxValue, default, isSaveImmediately: false)),
        (
            "spend",
            static me =>
            {
                // "is var" only names the two draws and is always true. The real condition is the
                // last one: a price from 0 to 799 is paid only if it can be afforded.
                if (me.Currency() is var currency && me._random.Next(800) is var price && CurrencyManager.CanAffordCost(currency, price))
                    CurrencyHelper.UseCurrency(currency, price, default);
            }
        ),
        ("carry", static me => UserManager.AddCargoAmount(me.One(s_carried), me._random.Next(50), useLimit: true)),
        ("bring home", static _ => UserManager.ConvertResource(true)),
        (
            "buy helpers",
            static me =>
            {
                BotManager.OnClickUpgrade(me.One(Enum.GetValues<EBotAbilityType>()));
                BotManager.OnCloseUpgradePopup();
            }
        ),
        (
            "learn",
            static me =>
                RewardManager.Receive(ERewardType.Exp, 0, Math.Max(UserManager.LevelData.MaxExp, 0) / 2, EEarnLocationType.quest, "", true)
        ),
        ("refill", static _ => RefillCurrencyManager.Register(1, null, EEarnLocationType.free, null)),
        (
            "send friends away",
            static me =>
            {
                // Unlocks expeditions first, whatever the level. The two friends are drawn
                // separately, so the same one can be in the team twice.
                ExpeditionManager.DEV_ForceUnlockContent();
                var friends = AllyManagementManager.AllySet!.Keys.ToList();
                if (ExpeditionManager.Loaded is { } journeys)
                    journeys.TryStartExpedition(me.One([.. journeys.RegionInfos]), [me.One([.. friends]), me.One([.. friends])]);
            }
        ),
        (
            "welcome friends",
            static _ =>
            {
                // Tries to finish the first journey, and pays gems only if that fails. The
                // processing is ended only when one of the two has worked; without slots nothing
                // happens.
                if (
                    ExpeditionManager.Loaded is { SlotInfos: [var first, ..] } journeys
                    && (journeys.TryCompleteExpedition(first) || journeys.TryReduceTimeByGem(first))
                )
                    journeys.EndSlotActionProcessing();
            }
        ),
        (
            "take presents",
            static me =>
            {
                // Asks for any step, reached or not. The count is tested because One cannot draw
                // from an empty array.
                if (
                    PassManager.GetPass(EPassCategory.Permanent, me.One([EPassType.Battle, EPassType.Evolution, EPassType.Amber])) is
                    { Steps: { Count: > 0 } steps } pass
                )
                    pass.OnReceiveRewards(me.One([.. steps]));
            }
        ),
        ("open the shop", static me => ShopManager.ShowShop(null, me.One(Enum.GetValues<EShopCategory>()), "")),
        ("buy anything", static me => Shopper.BuyAnything(me._random, isHatching: true)),
        ("notice", static me => SimpleToastMessage.Show(me.One(["", "…", "Hm?"]))),
        (
            "question",
            static _ =>
                CommonGuideManager.ShowSimpleChoicePopup(
                    static () => true,
                    static () => true,
                    "YES",
                    "NO",
                    "OK",
                    "CANCEL",
                    isShowCloseButton: true
                )
        ),
        ("tutorial", static me => CommonGuideManager.ShowStepTutorialPopup(me.One(Enum.GetValues<EStepTutorialType>()))),
        ("stop the time", static _ => TimeScaleManager.Acquire(0)),
        (
            "change scene",
            static me => me.Go(me.One([SceneSelector.EScene.Chapter1, SceneSelector.EScene.Chapter2, (SceneSelector.EScene)7]))
        ),
        ("start again", static me => me.Go(SceneSelector.EScene.Restart)),
    ];

    private readonly Random _random = new(seed);
    /// <summary>
    /// Kept over all games of a run, as the save folder is. A currency without an entry counts as
    /// 0.
    /// </summary>
    private readonly Dictionary<ECurrencyType, int> _books = [];
    private readonly List<string> _faults = [];
    private readonly List<string> _deeds = [];
    /// <summary>
    /// A new game starts at level 1 with nothing learned and nothing carried, so the first arrival
    /// is compared with this.
    /// </summary>
    private (int Level, int Exp, int Cargo) _last = (1, 0, 0);
    /// <summary>
    /// Ten minutes before midnight; each later game begins when the one before it ended.
    /// </summary>
    private DateTime _now = new(2026, 3, 10, 23, 50, 0, DateTimeKind.Utc);
    private Stage _stage = null!;

    /// <summary>What went wrong; empty when all is well.</summary>
    public IReadOnlyList<string> Play(int games)
    {
        var folder = Directory.CreateTempSubdirectory("tallgrove-careless-").FullName;
        for (var game = 0; game < games && _faults.Count == 0; game++)
        {
            _deeds.Clear();
            // A different seed for each game, while _random runs on through all of them.
            _stage = new Stage(folder, seed + game, _now);
            GameStart.Begin();
            CurrencyManager.OnAddCurrencyAmount += Book;
            // One game in four is closed within 20 s, perhaps while loading.
            if (_random.Next(4) == 0)
                Dawdle(_random.NextDouble() * 20); // and closes it before it is there
            else if (Arrives())
                for (var deeds = _random.Next(60); deeds > 0 && _faults.Count == 0; deeds--)
                    Do();
            // Has to come before quitting, as it reads the progress of the running game.
            Remember();
            Application.Quit();
            _stage.Frame();
            _now = Time.UtcNow;
            _stage.Dispose();
            // Gathered after Dispose, so that the errors of closing are among them.
            _faults.AddRange(_stage.Errors);
            // Put in front, so that the report opens with the seed, the game and its last twelve
            // deeds.
            if (_faults.Count > 0)
                _faults.Insert(0, $"seed {seed}, game {game + 1}: {string.Join(", ", _deeds.TakeLast(12))}");
        }
        Directory.Delete(folder, recursive: true);
        return _faults;
    }

    private void Do()
    {
        var (name, deed) = s_deeds[_random.Next(s_deeds.Length)];
        _deeds.Add(name);
        deed(this);
        Dawdle(_random.NextDouble());
        // A deed may have started a load; the currencies are compared only once the program is
        // loaded.
        if (ProgramLoader.IsLoaded)
            CheckBooks();
    }

    /// <summary>
    /// Unknown is left out here and in CheckBooks, as it is no currency to hold.
    /// </summary>
    private ECurrencyType Currency() => One([.. Enum.GetValues<ECurrencyType>().Where(static type => type != ECurrencyType.Unknown)]);

    private Vector2 Anywhere() => new Vector2(_random.NextSingle(), _random.NextSingle()) * Interface.Size;

    private T One<T>(T[] all) => all[_random.Next(all.Length)];

    /// <summary>
    /// True means away. Up to 199 s pass at once, then up to a second in frames, before he returns.
    /// Focus has the opposite sense, so "look away" passes a negated call.
    /// </summary>
    private void Away(Action<bool> set)
    {
        set(true);
        _stage.Skip(TimeSpan.FromSeconds(_random.Next(200)));
        Dawdle(_random.NextDouble());
        set(false);
    }

    private void Go(SceneSelector.EScene scene)
    {
        // Notes the progress before the scene goes, because Arrives compares what comes back with
        // it.
        Remember();
        SceneSelector.ChangeScene(scene);
        if (_random.Next(3) == 0)
            SceneSelector.ChangeScene(One(Enum.GetValues<SceneSelector.EScene>())); // twice, in a hurry
        Arrives();
    }

    /// <summary>Some frames take long.</summary>
    private void Dawdle(double seconds)
    {
        // One frame in twenty lasts up to a second, the others 1/60 s. The last frame may
        // overshoot: with 0.01 s left a whole one is still played.
        while (seconds > 0)
        {
            var frame = _random.Next(20) == 0 ? _random.NextSingle() : 1 / 60f;
            _stage.Frame(frame);
            seconds -= frame;
        }
    }

    /// <summary>
    /// The scene name alone is not enough, since a further change may already be loading.
    /// </summary>
    private static bool IsThere =>
        ProgramLoader.IsLoaded && Scenes.Active.Name.EndsWith("stage", StringComparison.Ordinal) && !SceneSelector.IsLoading;

    /// <summary>Who closed the game in a chapter that is not on this device is asked whether to load it.</summary>
    private static AssetDownloadPopup? Question => SceneObject.FindAll<AssetDownloadPopup>().Find(static popup => popup.IsShowing);

    /// <summary>
    /// Plays half a second on either side of the press, so the popup can settle and then close.
    /// </summary>
    private void Refuse()
    {
        _stage.Play(0.5);
        Question.Alive()?.BTN_NotNow.Press();
        _stage.Play(0.5);
    }

    private bool Arrives()
    {
        _stage.Play(1);
        // Stops on arrival or at a question. A question is refused and the wait begins anew; 60 s
        // without either ends the loop and counts as stuck.
        while (_stage.PlayUntil(static () => IsThere || Question.Exists(), 60) && !IsThere)
            Refuse();
        if (!IsThere)
        {
            _faults.Add($"stuck in the scene {Scenes.Active.Name}");
            return false;
        }
        // Compares level, experience and cargo by value. Remember ran just before the change, so
        // any difference arose on the way.
        if (Progress != _last)
            _faults.Add($"lost: {_last} was there, {Progress} came back");
        CheckBooks();
        return true;
    }

    /// <summary>
    /// If the program is not loaded there is no progress to read, and the older note stays valid.
    /// </summary>
    private void Remember() => _last = ProgramLoader.IsLoaded ? Progress : _last;

    private static (int Level, int Exp, int Cargo) Progress =>
        (UserManager.Level, UserManager.Exp, s_carried.Sum(UserManager.GetCargoAmount));

    /// <summary>Below 0 while a celebration has paid and not told yet.</summary>
    private void Book(ECurrencyType currency, int change) =>
        _books[currency] = (int)Math.Min((long)_books.GetValueOrDefault(currency) + change, int.MaxValue);

    /// <summary>To the last coin. Only a celebration may still be telling what it has paid.</summary>
    private void CheckBooks()
    {
        // While a level-up is celebrated the game may hold coins it has not announced yet, so a
        // comparison would report a false difference.
        if (GameManager.CurrentStateKey == GameManagerStateType.LevelUp)
            return;
        foreach (var currency in Enum.GetValues<ECurrencyType>())
            if (currency != ECurrencyType.Unknown && _books.GetValueOrDefault(currency) is var amount && currency.GetCurrency() != amount)
                _faults.Add($"{currency}: {amount} in the books, {currency.GetCurrency()} there");
    }
}
