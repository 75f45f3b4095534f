/*
 * Plays a player's steps on up to three devices, each a separately loaded copy of the game with
 * its own folder, against a cloud kept in memory, and throws Wrong when something earned is
 * missing or misplaced. Do takes one step: the device acts and comes back through Call and
 * BeforeFile, where the step's fault strikes, and Carry changes the cloud. LookAtAccount checks
 * after such a change and LookAtAll after the step, against the games, notes and choices
 * remembered from before. Settle comes last and brings the devices back into the account one by
 * one.
 */
using System.Reflection;
using System.Runtime.Loader;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Long.Devices;

/// <summary>One player, his devices and their cloud. After each step everything that he has earned must still be his.</summary>
internal sealed class World : IDisposable
{
    private const int NOBODY = -1;
    private const string GAMES = "user_data";

    public static readonly string[] Names = ["phone", "tablet", "pc"];
    /// <summary>
    /// Loaded once and kept for all worlds, so a device's statics outlive its world. There is one
    /// copy for each name, so a world can have at most three devices.
    /// </summary>
    private static readonly Type[] s_types =
    [
        .. Names.Select(static _ => new Copy().LoadFromAssemblyName(typeof(Device).Assembly.GetName()).GetType(typeof(Device).FullName!)!),
    ];

    /// <summary>All of the game is loaded once more, with statics of its own.</summary>
    private sealed class Copy : AssemblyLoadContext
    {
        /// <summary>
        /// What lies beside the program is loaded anew; null leaves the rest to the default
        /// context. The game's own types therefore differ from copy to copy, which is why Place
        /// holds its device as dynamic and only shared types such as string, DateTime and Action
        /// pass between them.
        /// </summary>
        protected override Assembly? Load(AssemblyName name) =>
            Path.Combine(AppContext.BaseDirectory, name.Name + ".dll") is var path && File.Exists(path) ? LoadFromAssemblyPath(path) : null;
    }

    private sealed class Place
    {
        public required dynamic Device;
        public Game Game = Game.None;
        /// <summary>
        /// Raised by End, so that an answer which set out in an earlier run is not handed to the
        /// game of a later one.
        /// </summary>
        public int Run;
        public bool IsDead;

        /// <summary>This document is gone, and has not come back yet. The account has it.</summary>
        public string? Damaged;

        /// <summary>The account has nothing from it that its disk lacks.</summary>
        public bool HasAll;

        /// <summary>It lacks a document, and has not been started since.</summary>
        public bool IsIncomplete;

        /// <summary>Bytes that all files together may have. None: there is room.</summary>
        public long? Room;

        /// <summary>A call that is answered when its like comes, and where it went.</summary>
        public (string Where, Action Release)? OnItsWay;

        /// <summary>What the player has pressed that takes this device's game away, and what the account has held since.</summary>
        public string? Choice;
        public List<Game> Account = [];
    }

    private readonly string _folder = Directory.CreateTempSubdirectory("tallgrove-devices-").FullName;
    private readonly List<Place> _places = [];
    private readonly Dictionary<string, JsonObject> _cloud = [];
    private readonly List<(int Device, int Until, Action Release)> _late = [];

    /// <summary>All notes that there ever were, and those that the player has given up.</summary>
    private readonly HashSet<string> _earned = [];
    private readonly HashSet<string> _givenUp = [];

    private DateTime _now = new(2026, 3, 10, 12, 0, 0, DateTimeKind.Utc);
    private Game _account = Game.None;
    private Step _step = new(0, "");
    private Wrong? _wrong;
    private int _number;
    private int _calls;
    private int _files;
    private int _playing = NOBODY;
    private int _lastWriter = NOBODY;
    private int _lastPlayer = NOBODY;

    public List<string> Tale { get; } = [];

    public World(int devices)
    {
        for (var i = 0; i < devices; i++)
        {
            var place = i;
            Action<string, string, string, Action<string?>> cloud = (what, where, fields, done) => Call(place, what, where, fields, done);
            _places.Add(new Place { Device = Activator.CreateInstance(s_types[i], FolderOf(i), cloud, () => BeforeFile(place))! });
        }
    }

    public void Dispose()
    {
        foreach (var place in _places)
            place.Device.End();
        Directory.Delete(_folder, recursive: true);
    }

    public string See(int device) => _places[device].Device.See();

    public int Purse(int device) => _places[device].Game.Purse;

    public bool IsDamaged(int device, string? document = null) =>
        _places[device].Damaged is { } damaged && (document ?? damaged) == damaged;

    public bool IsIncomplete(int device) => _places[device].IsIncomplete;

    public bool IsFull(int device) => _places[device].Room is not null;

    /// <summary>The account has all of the game that this device has.</summary>
    public bool IsKept(int device) => _account.Diary.Count > 0 && _places[device].Game.IsSame(_account);

    /// <summary>And what is in the purse then needs no note.</summary>
    public bool CanUpdate(int device) =>
        See(device) == "off"
        && _cloud.ContainsKey(GAMES)
        && _places[device].Game is { Purse: < Game.AMOUNT } game
        && game.IsSame(_account)
        && _places.TrueForAll(other => other == _places[device] || other.Game.Diary.Count == 0);

    // ---- the cloud

    private void Call(int device, string what, string where, string fields, Action<string?> done)
    {
        var place = _places[device];
        if (place.IsDead)
            return;
        if (device == _step.Device && _calls == 0)
            Release(late => late.Device != device); // without a comparison of its own the cloud cannot keep apart what crosses on the way
        // Kept from now, because an answer may come when another step or run has begun. A game
        // that is leaving is answered at once, as End would make a later answer void.
        var (run, isLeaving) = (place.Run, _step.Action == "quit");
        // Only calls of the step's own device are counted. With At 2, calls 0 and 1 go well and
        // call 2 is hit; under AllFail call 3 is hit too, as the count is then 4 and above At.
        var isHit = device == _step.Device && (_calls++ == _step.At || _step.Fault == Fault.AllFail && _calls > _step.At);
        var fault = isHit && _step.Fault != Fault.KilledBeforeFile ? _step.Fault : Fault.None;
        // The earlier answer goes out first, while the new call is still open, and then that call
        // fails, whatever the step had in store for it.
        if (what != "read" && place.OnItsWay is { } onItsWay && onItsWay.Where == where)
        {
            onItsWay.Release();
            (place.OnItsWay, fault) = (null, Fault.Fails);
        }
        Tale.Add($"      {Names[device]} {what} {where}{(fault == Fault.None ? "" : $": {fault}")}");
        switch (fault)
        {
            case Fault.Fails or Fault.AllFail:
                done(null);
                break;
            case Fault.DoneButFails:
                Carry(device, what, where, fields);
                done(null);
                break;
            case Fault.Late:
                // Carry runs only on release, and runs even if Answer then finds the game ended:
                // the cloud changes all the same.
                _late.Add((device, _number + _step.For, () => Answer(Carry(device, what, where, fields))));
                if (isLeaving)
                    done(null);
                break;
            case Fault.AnsweredLate:
                var answer = Carry(device, what, where, fields);
                if (isLeaving)
                    done(null);
                else
                    _late.Add((device, _number + _step.For, () => Answer(answer)));
                break;
            case Fault.AnsweredIntoFailure:
                var earlier = Carry(device, what, where, fields);
                if (isLeaving || what == "read")
                    done(earlier);
                else
                    place.OnItsWay = (where, () => Answer(earlier));
                break;
            case Fault.KilledBefore:
                Die(place);
                break;
            case Fault.KilledAfter:
                Carry(device, what, where, fields);
                Die(place);
                break;
            default:
                done(Carry(device, what, where, fields));
                break;
        }

        void Answer(string? answer)
        {
            Tale.Add($"      {Names[device]} {what} {where}: now");
            if (place.Run != run || place.IsDead)
                return;
            done(answer);
            // Within its own Do the device is still at work; at other times it has to be told to
            // go on with the answer.
            if (device != _playing)
                place.Device.GoOn();
        }
    }

    private void Release(Predicate<(int Device, int Until, Action)> isDue)
    {
        // FindAll gives a separate list, as an answer may make the game call again and change
        // _late. Remove keeps an entry that such a nested release has already sent from going out
        // twice.
        foreach (var late in _late.FindAll(isDue))
            if (_late.Remove(late))
                late.Release();
    }

    private void BeforeFile(int device)
    {
        if (device == _step.Device && _step.Fault == Fault.KilledBeforeFile && !_places[device].IsDead && _files++ == _step.At)
            Die(_places[device]);
        // Compared is what lies in the folder already, not what is about to come, so the file that
        // crosses the limit still gets through and the next one fails.
        if (_places[device] is { Room: { } room, IsDead: false } place && SizeOf(device) > room)
            throw new IOException("There is no room.", hresult: 28);
    }

    private long SizeOf(int device) =>
        new DirectoryInfo(FolderOf(device)) is { Exists: true } folder
            ? folder.EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => file.Length)
            : 0;

    private string FolderOf(int device) => Path.Combine(_folder, $"{device}");

    private static void Die(Place place)
    {
        // Only frozen here, since this may run in the middle of a call from that very game. Do
        // ends it after the step, and again after each further step until the next start, which
        // Device.End must bear.
        place.Device.Freeze();
        place.IsDead = true;
    }

    private string? Carry(int device, string what, string where, string fields)
    {
        if (what != "read" && where != GAMES)
            _lastPlayer = device;
        switch (what)
        {
            case "read":
                return _cloud.TryGetValue(where, out var found) ? found.ToJsonString() : "";
            case "delete":
                _cloud.Remove(where);
                _lastWriter = device;
                LookAtAccount();
                return "done";
            // A change needs a document and goes on to the merge below; a write begins with an
            // empty one. On a document with a = 1 and b = 2, changing a to 3 keeps b, and writing
            // a = 3 loses it.
            case "change" when !_cloud.ContainsKey(where):
                return null;
            case "write":
                _cloud[where] = [];
                break;
        }
        foreach (var (name, value) in (JsonObject)JsonNode.Parse(fields)!)
            _cloud[where][name] = value?.DeepClone();
        if (where == GAMES)
            _lastWriter = device;
        LookAtAccount();
        return "done";
    }

    // ---- the player

    public void Do(Step step)
    {
        (_step, _calls, _files) = (step, 0, 0);
        _number++;
        var place = _places[step.Device];
        var hasAll = HasAll(step.Device);
        Tale.Add($"{_number}. {step}");
        if (step.Action == "start" && See(step.Device) == "off")
            (place.IsDead, place.IsIncomplete, place.Choice) = (false, false, null);
        NoteChoice(place, step);
        // What happens to the device from outside is done here, and only the rest reaches the
        // game. Filling the disk with At 2 leaves 2048 bytes.
        if (step.Action.Split(' ') is ["damage" or "lose", var document])
            Damage(step.Device, document, isGone: step.Action.StartsWith("lose", StringComparison.Ordinal));
        else if (step.Action == "update")
            Update(step.Device);
        else if (step.Action is "fill disk" or "empty disk")
            place.Room = step.Action == "fill disk" ? SizeOf(step.Device) + step.At * 1024 : null;
        else if (step.Action == "kill" && See(step.Device) != "off")
            Die(place);
        else if (!IsInVain(place, step.Action))
        {
            _playing = step.Device;
            // Step 7 gives "earn 7:1000" or "spend 7:-1000". The number makes the note unique in
            // its tale, and Game.IsWhole adds up the amounts behind the colon.
            place.Device.Do(step.Action, $"{step.Action} {_number}:{(step.Action == "spend" ? -Game.AMOUNT : Game.AMOUNT)}", _now);
            _playing = NOBODY;
        }
        if (See(step.Device) != "off")
            _now = place.Device.Now;
        _now = _now.AddSeconds(3);
        if (step.Action == "quit")
            End(place);
        Release(late => late.Until <= _number);
        _places.FindAll(static one => one.IsDead).ForEach(End); // perhaps only now
        // A wrong found inside a call may have been caught by the game, so it is thrown again
        // here.
        if (_wrong is not null)
            throw _wrong;
        Check(
            step.Action != "start" || !IsAskedForNothing(step.Device),
            "the player is asked which game goes on, and nobody else has played",
            See(step.Device)
        );
        // Must hold before and after the step. While the device is off the last value stays, and
        // the check of a start just above relies on it; the start itself begins from off and so
        // makes it false.
        if (See(step.Device) != "off")
            place.HasAll = hasAll && HasAll(step.Device);
        LookAtAll();
        // Not before the look: a game that changes during the wait still has the choice behind it,
        // and one that changes later has not.
        if (step.Action == "wait")
            place.Choice = null;
    }

    /// <summary>What is earned until the document is back is not in it.</summary>
    private static bool IsInVain(Place place, string action) =>
        action is "earn" or "spend" or "points" && place.Damaged is Device.PURSE or Device.DIARY;

    private bool IsAskedForNothing(int device) =>
        _places[device].HasAll && _lastPlayer == device && See(device).EndsWith("overtaken", StringComparison.Ordinal);

    private bool HasAll(int device) =>
        See(device).EndsWith(" in", StringComparison.Ordinal) && !IsFull(device) && !(bool)_places[device].Device.IsRefused;

    /// <summary>
    /// Answers in _late stay, for the cloud may still have to carry them out; the new run number
    /// only keeps them from the game.
    /// </summary>
    private static void End(Place place)
    {
        place.Device.End();
        place.Run++;
        place.OnItsWay = null;
    }

    private void Damage(int device, string document, bool isGone)
    {
        // Damage is done only where the account holds the same game, so that there is something to
        // bring back. Elsewhere the step does nothing.
        if (See(device) != "off" || !IsKept(device))
            return;
        var place = _places[device];
        place.Device.Damage(document, isGone);
        place.IsIncomplete = true;
        if (place.Room is not null)
            place.Room = SizeOf(device) - 1; // others have taken what became free
        // Game reads nothing from the user document, so without it the device is still looked at
        // as usual.
        if (document != Device.USER)
            place.Damaged = document;
    }

    /// <summary>A new version brings the diary: neither a device nor the account has had one.</summary>
    private void Update(int device)
    {
        // Asked again, because a shortened tale may play this step where it no longer fits.
        if (!CanUpdate(device))
            return;
        Release(late => late.Device == device); // the old version's, which knew no diary
        var place = _places[device];
        // Must come before LookAtAccount, which would take the vanished notes for lost. CanUpdate
        // has seen to it that the purse holds less than 1000, so even without a diary it passes as
        // whole.
        _givenUp.UnionWith(place.Game.Diary);
        place.Game = place.Game with { Diary = [] };
        place.Device.Damage(Device.DIARY, true);
        _cloud[GAMES].Remove(Device.DIARY);
        LookAtAccount();
    }

    private void NoteChoice(Place place, Step step)
    {
        var sees = See(step.Device);
        if (
            step.Action == "load" && IsOn("which")
            || (step.Action == "delete" || step.Action == "log out" && place.Choice != "delete") && IsOn("account")
        ) // what was pressed first is carried out
            (place.Choice, place.Account) = (step.Action, [_account]);
        // Cancel keeps this device's game, so only what the account has beyond it is given up.
        if (step.Action == "cancel" && sees == "which overtaken")
            _givenUp.UnionWith(_account.Diary.Except(place.Game.Diary));
        if (step.Action == "delete" && IsOn("account"))
            _givenUp.UnionWith(_account.Diary.Concat(place.Game.Diary));

        bool IsOn(string page) => sees.StartsWith(page, StringComparison.Ordinal);
    }

    // ---- what has become of it

    private void LookAtAll()
    {
        for (var i = 0; i < _places.Count; i++)
            LookAt(i);
        // LookAt has just renewed each Game and _earned. A device still damaged counts as empty,
        // so its notes must be found elsewhere, as in the account.
        var lost = _earned.Except(_places.SelectMany(static place => place.Game.Diary)).Except(_account.Diary).Except(_givenUp).ToList();
        Check(lost.Count == 0, "a game that nobody gave up is nowhere any more", string.Join(", ", lost));
        Tale.Add($"      {string.Join(" | ", _places.Select((place, i) => $"{Names[i]} {See(i)} {place.Game}"))} | account {_account}");
    }

    /// <summary>After each change: nothing may pass through the account that no device has had.</summary>
    private void LookAtAccount()
    {
        var data = _cloud.GetValueOrDefault(GAMES);
        var account = Game.Read(data.Text(Device.PURSE), data.Text(Device.DIARY), data.Text(Device.PASS));
        Check(account.IsWhole, "the account holds a mixture of two games", $"{account}");
        var lost = _account.Diary.Except(account.Diary).Except(_givenUp).ToList();
        if (_places.Any(static place => place.Choice == "delete")) // perhaps pressed earlier, and only now carried out
            _givenUp.UnionWith(lost);
        else
            Check(lost.Count == 0, "the account has gone back, and nobody was asked", string.Join(", ", lost));
        // Only a changed purse or diary makes a new entry. Each place gets it, as a load may bring
        // any game that the account has held since it was pressed.
        if (account.IsSame(_account))
            return;
        _account = account;
        foreach (var place in _places)
            place.Account.Add(account);
    }

    private void LookAt(int device)
    {
        var place = _places[device];
        string[] files = place.Device.Read();
        var (before, now) = (place.Game, Game.Read(files[0], files[1], files[2]));
        if (place.Damaged is not null)
        {
            // It is back when no document waits, the game is whole, and it matches the account
            // with nothing but paid notes on top. Till then the device counts as having no game.
            var isBack = !Array.Exists(files, Device.IsWaiting) && now.IsWhole && now.IsSameButForPaid(_account);
            (place.Damaged, place.Game) = isBack ? (null, now) : (place.Damaged, Game.None);
            var hasStartedWell = _step.Action == "start" && _step.Device == device && _step.Fault == Fault.None;
            var isLost = !isBack && hasStartedWell && !IsFull(device) && See(device) == "free in";
            Check(!isLost, "what was damaged has not come back", $"{now} / {_account}");
            return;
        }
        place.Game = now;
        Check(now.IsWhole, "a device holds a mixture of two games", $"{now}");
        Check(
            !now.Diary.Any(static note => note.StartsWith("TWICE", StringComparison.Ordinal)),
            "something was paid once and came twice",
            $"{now}"
        );
        var lost = before.Diary.Except(now.Diary).ToList();
        // Another game shows by notes that are gone, or that turn up here though they were known
        // before. This must be found out before _earned takes in the new ones: "earn 5:1000" from
        // this very step is not in it yet, but is when it later reaches a second device. Paid
        // notes may come to a device without a choice.
        var isOther = lost.Count > 0 || now.Diary.Except(before.Diary).Any(note => _earned.Contains(note) && !Game.IsPaid(note));
        _earned.UnionWith(now.Diary);
        Check(
            _lastWriter != device || See(device) != "free in" || !(bool)place.Device.IsSent || now.Diary.IsSubsetOf(_account.Diary),
            "a device says that all has gone up, and the account lacks something",
            $"{now} / {_account}"
        );
        if (!isOther)
            return;
        Check(place.Choice is not null, "a device has another game, and nobody was asked", $"{before} -> {now}");
        Check(
            place.Choice != "load" || place.Account.Exists(now.IsSameButForPaid),
            "\"Load\" has brought another game than the account's",
            $"{now} instead of {place.Account[^1]}"
        );
        // Logging out gives nothing up, so LookAtAll must still find these notes somewhere, as in
        // the account.
        if (place.Choice != "log out")
            _givenUp.UnionWith(lost);
        place.Choice = null;
    }

    /// <summary>
    /// The first wrong stays: a later check that fails throws that one again, not its own.
    /// </summary>
    private void Check(bool isRight, string what, string details)
    {
        if (!isRight)
            throw _wrong ??= new Wrong(what, details); // the game catches what its listeners throw
    }

    /// <summary>All is well again. On each device in turn the player gets back into his account, with its game.</summary>
    public void Settle()
    {
        // What is still on its way goes first, since a late write could otherwise change the
        // account while the devices settle.
        Release(static _ => true);
        _places.ForEach(static place => place.Room = null);
        for (var i = 0; i < _places.Count; i++)
            Do(new Step(i, "kill"));
        for (var i = 0; i < _places.Count; i++)
        {
            // A device that is not in after 16 tries fails the first check below. Where no other
            // case fits, the player opens the account and waits by turns.
            for (var tries = 0; tries < 16 && !IsSettled(i); tries++)
                Do(
                    new Step(
                        i,
                        See(i) switch
                        {
                            "off" => "start",
                            "free in" => "upload", // which finds out whether another one has played
                            "free overtaken" => "kill",
                            var sees when sees.StartsWith("which", StringComparison.Ordinal) => "load",
                            var sees when sees.StartsWith("account", StringComparison.Ordinal) => "close",
                            _ => tries % 2 == 0 ? "account" : "wait",
                        }
                    )
                );
            Check(See(i) == "free in", "a device does not get into the account any more", See(i));
            Check(
                _places[i].Game.Diary.IsSupersetOf((string[])_places[i].Device.Orders),
                "something was paid and has not come",
                $"{_places[i].Game}"
            );
            Check(
                _places[i].Game.IsSame(_account),
                "a device says that it is in the account, and has another game",
                $"{_places[i].Game} / {_account}"
            );
            Do(new Step(i, "quit"));
        }
    }

    /// <summary>
    /// Records compare by value, so this holds only right after a faultless upload by this very
    /// device; to be in after a start is not enough.
    /// </summary>
    private bool IsSettled(int device) => _step == new Step(device, "upload") && See(device) == "free in" && _places[device].Device.IsSent;
}
