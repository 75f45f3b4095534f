/*
 * Drives the cheat menu at random across repeated starts of one saved game. Play opens a Stage,
 * waits in Arrives, then repeats Do until the time is used up, the game quits or a fault is found.
 * The folder, the clock and the random sequence carry over from one start to the next, so later
 * starts meet what earlier presses left behind. Look turns the first logged exception into a
 * fault, and any fault ends the run.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Presses any row of the makers' menu and types anything, in the middle of everything. The game goes on, or closes and starts cleanly. It
/// may complain of what was typed, but nothing may break.
/// </summary>
internal sealed class CarelessMaker(int seed)
{
    /// <summary>
    /// Compared with Time.Real, while the minutes of play are counted in Time.Now.
    /// </summary>
    private const double LONGEST_START = 600;

    /// <summary>
    /// Mixes plausible input with edges: both ends of int, a number beyond it, lists, markup,
    /// control characters and 3000 digits.
    /// </summary>
    private static readonly string[] s_texts =
    [
        "",
        "0",
        "1",
        "7",
        "-5",
        "45",
        "2147483647",
        "-2147483648",
        "99999999999",
        "1e38",
        "NaN",
        "2, 3",
        "101, 5",
        "302,2147483647",
        "5,101,302",
        "100,5",
        "#FF0000",
        "F0A",
        "lhu",
        "QUILLON_A|gem100|gem300",
        "QUILLON_B|x",
        "{0} <b>한 \"';\n\u0000",
        new('9', 3000),
    ];

    private readonly Random _random = new(seed);
    private readonly List<string> _deeds = [];
    private readonly List<string> _faults = [];
    private readonly string _folder = Directory.CreateTempSubdirectory("tallgrove-maker-").FullName;
    /// <summary>
    /// Ten minutes before midnight, so the day changes early in a longer run.
    /// </summary>
    private DateTime _now = new(2026, 3, 10, 23, 50, 0, DateTimeKind.Utc);
    private Stage _stage = null!;

    /// <summary>What went wrong; empty when all is well.</summary>
    public IReadOnlyList<string> Play(int minutes)
    {
        DeveloperTools.Running = new Tools();
        // Only time after arrival is taken from what is left. A game that quits while starting
        // costs nothing and is simply started again.
        for (var left = minutes * 60d; left > 0 && _faults.Count == 0; )
        {
            _stage = new Stage(_folder, seed, _now);
            Files.ClaimDataFolder(); // a reset empties only what is ours
            GameStart.Begin();
            if (Arrives())
            {
                var start = Time.Now;
                while (Time.Now - start < left && !Application.IsQuitting && _faults.Count == 0)
                    Do();
                left -= Time.Now - start;
            }
            Application.Quit();
            _stage.Frame();
            // Looks once more after quitting, since closing and its last frame can log an
            // exception too.
            Look();
            // Read before the stage is gone; the next start goes on from this moment.
            _now = Time.UtcNow;
            _stage.Dispose();
        }
        DeveloperTools.Running = null;
        Directory.Delete(_folder, recursive: true);
        Console.WriteLine($"seed {seed}: {_deeds.Count} rows pressed");
        return _faults;
    }

    private static bool IsThere => GameManager.CurrentStateKey == GameManagerStateType.InGame && !SceneSelector.IsLoading;

    private bool Arrives()
    {
        // Each turn taps on and plays half a second. False means stuck or quitting, but only being
        // stuck is a fault.
        for (var end = Time.Real + LONGEST_START; !IsThere && !Application.IsQuitting; GoOn())
            if (Time.Real > end)
            {
                Fail(
                    $"stuck in {Scenes.Active.Name}, {GameManager.CurrentStateKey}, under "
                        + $"{string.Join(", ", PopupManager.GetShowingAutoPlayables())}"
                );
                return false;
            }
        return !Application.IsQuitting;
    }

    private void GoOn()
    {
        Taps.GoOn();
        SceneObject.Find<AssetDownloadPopup>().Alive()?.BTN_NotNow.Press();
        _stage.Play(0.5);
    }

    private void Do()
    {
        var menu = CheatManager<ECheatGroup>.Instance;
        var group = One([.. menu.Groups]);
        // The length test protects One, which needs at least one element; "is var" merely names
        // the row.
        if (menu.GetRows(group).ToArray() is { Length: > 0 } rows && One(rows) is var row)
        {
            var text = One(s_texts);
            // Noted before the press, so that a press which breaks something is in the report. The
            // text is noted for each kind of row, though only an input field receives it.
            _deeds.Add($"{group}/{row.Name.Replace('\n', ' ')}({text[..Math.Min(text.Length, 30)]})");
            Guard.Try(() => Press(row, text)); // as the interface does
        }
        if (_random.Next(4) == 0)
            _stage.Tap(new Vector2(_random.NextSingle(), _random.NextSingle()) * Interface.Size);
        _stage.Play(_random.NextDouble() * 3);
        Look();
        // Two times in three the next press comes while the game is still loading.
        if (!IsThere && _random.Next(3) == 0)
            Arrives();
    }

    private void Press(ICheatContext row, string text)
    {
        switch (row)
        {
            case CheatButtonContext button:
                button.OnClick?.Invoke();
                break;
            case CheatCheckboxContext box:
                box.OnToggle?.Invoke(_random.Next(2) == 0);
                break;
            case CheatInputFieldContext field:
                field.OnClick?.Invoke(text);
                break;
            case CheatSliderContext slider:
                slider.OnClick?.Invoke(_random.NextSingle());
                break;
            case CheatDropdownContext dropdown:
                // Reaches one past both ends: with three options it gives -1 to 3, where 0 to 2
                // exist.
                dropdown.OnClick?.Invoke(_random.Next(-1, dropdown.StringOptions.Count + 1));
                break;
            case CheatLabelContext label:
                label.OnUpdate?.Invoke();
                break;
        }
    }

    /// <summary>A complaint about a wrong number is right; whatever was thrown is not.</summary>
    private void Look()
    {
        if (
            _faults.Count == 0
            && _stage.Errors.FirstOrDefault(static error => error.Contains("Exception", StringComparison.Ordinal)) is { } fault
        )
            Fail(fault);
    }

    /// <summary>
    /// The seed and the last eight presses tell how to get there again.
    /// </summary>
    private void Fail(string fault) => _faults.Add($"seed {seed}, after {string.Join("; ", _deeds.TakeLast(8))}:\n{fault}");

    private T One<T>(T[] all) => all[_random.Next(all.Length)];
}
