namespace Tallgrove.Tests.Long.Devices;

/// <summary>What goes wrong with one call to the cloud, or with one file.</summary>
internal enum Fault
{
    None,

    /// <summary>Nothing is done, and the game hears so.</summary>
    Fails,

    /// <summary>From this call to the end of the step.</summary>
    AllFail,

    /// <summary>It is done, and the game hears that it was not.</summary>
    DoneButFails,

    /// <summary>
    /// It is done, and answered, some steps later, or when another device asks the cloud; also when the game has ended meanwhile.
    /// </summary>
    Late,

    /// <summary>It is done at once, and answered some steps later.</summary>
    AnsweredLate,

    /// <summary>It is done at once, and answered long after it was given up, right before the same call of the next upload fails.</summary>
    AnsweredIntoFailure,
    KilledBefore,
    KilledAfter,
    KilledBeforeFile,
}

/// <summary>What the player does next, and on which of his devices.</summary>
/// <param name="At">Which call or file of this step, from 0. Of a disk that fills up: how many kB are left.</param>
/// <param name="For">How many steps it takes.</param>
internal sealed record Step(int Device, string Action, Fault Fault = Fault.None, int At = 0, int For = 0)
{
    public override string ToString() =>
        $"{World.Names[Device]}: {Action}"
        + (
            Fault == Fault.None
                ? ""
                : $" ({Fault}, {(Fault == Fault.KilledBeforeFile ? "file" : "call")} {At}{(For > 0 ? $", for {For} steps" : "")})"
        );
}

/// <summary>Something that was earned is not where it belongs.</summary>
internal sealed class Wrong(string what, string details) : Exception(what)
{
    public string Details => details;
}

/// <summary>
/// A purse, a diary of all that has changed it, and the points of a pass that it has paid for. They lie in different documents, and always
/// belong together.
/// </summary>
internal sealed record Game(int Purse, HashSet<string> Diary, int Points)
{
    public const int AMOUNT = 1000;

    public static readonly Game None = new(0, [], 0);

    /// <summary>A present for a new account is smaller than all that is noted, and hides no mixture.</summary>
    public bool IsWhole =>
        Purse - Diary.Sum(static note => int.Parse(note.Split(':')[1])) is >= 0 and < AMOUNT
        && Diary.All(note => !note.StartsWith("points", StringComparison.Ordinal) || int.Parse(note.Split(' ', ':')[2]) <= Points);

    public static Game Read(string purse, string diary, string pass) =>
        new(
            SaveDataJsonReader
                .Parse(purse, out _)
                .Array("cs")
                .Where(static one => one.Int("ct") == (int)ECurrencyType.Gem)
                .Sum(static one => one.Int("ca")),
            [.. SaveDataJsonReader.Parse(diary, out _).Array("uc").Select(static one => one.AsText())],
            SaveDataJsonReader.Parse(pass, out _).Int("KEY_AMBER_POINT")
        );

    public bool IsSame(Game other) => Purse == other.Purse && Diary.SetEquals(other.Diary);

    /// <summary>A device still hands over what was paid for on it, to whichever game has not got it.</summary>
    public bool IsSameButForPaid(Game other) => other.Diary.IsSubsetOf(Diary) && Diary.Except(other.Diary).All(IsPaid);

    public static bool IsPaid(string note) => note.StartsWith("paid", StringComparison.Ordinal);

    public override string ToString() => $"{Purse} [{string.Join(", ", Diary)}] {Points}";
}
