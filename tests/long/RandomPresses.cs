/*
 * Plays copies of a saved morning, in turn sensibly and wildly, and tells what goes wrong. Play
 * opens a stage for each game; Arrives brings the game into the chapter, PressFor presses at
 * random, and GetsOn checks that sensible play still leads to a bite. Both sensible phases run
 * PlaySensibly until their goal is met. _stage and _player are set by Play and must exist before
 * the other methods run. _pressed lasts over all games, so later ones turn to what was pressed
 * least, while _deeds begins anew with each game.
 */
using System.Numerics;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Presses whatever a finger can reach in a saved game, what it has pressed least first: shop, offers, passes, settings, account and all
/// that lies behind them. Nothing may be thrown or logged as an error, and whoever plays sensibly afterwards has to get on.
/// </summary>
internal sealed class RandomPresses(Morning morning, int seed)
{
    private const int MINUTES_OF_A_GAME = 10;
    private const int DEEDS_TOLD = 15;
    private const int SECONDS_BETWEEN_CLOSES = 3;

    private readonly Random _random = new(seed);
    private readonly Dictionary<string, int> _pressed = [];
    private readonly List<string> _deeds = [];
    private Stage _stage = null!;
    private GuidedPlayer _player = null!;
    private double _closesAgainAt;

    public IEnumerable<string> Play(int minutes)
    {
        // Rounds up to whole games: 25 minutes make three games, 0 minutes none.
        for (var game = 0; game * MINUTES_OF_A_GAME < minutes; game++)
        {
            var folder = Mode.NewFolder();
            morning.CopyTo(folder);
            _deeds.Clear();
            _closesAgainAt = 0;
            using (_stage = new Stage(folder, seed + game, morning.Begin))
            {
                Files.ClaimDataFolder(); // whoever changes his account empties it
                LocalPhone.Install(new Moods(), cloudFolder: PlayedUntilKilled.CloudOf(folder));
                Boot.GameStart.Begin();
                _player = new GuidedPlayer();
                // How many of the stage's errors were already told. The list keeps growing, so
                // only those past this index are new.
                var told = 0;
                for (var end = Time.Real + MINUTES_OF_A_GAME * 60; Time.Real < end && !Application.IsQuitting; )
                {
                    if (!Arrives())
                    {
                        yield return Tell($"the chapter does not begin: {GameManager.CurrentStateKey}, {FirstHour.Where}", game);
                        break;
                    }
                    PressFor(seconds: 60 + _random.Next(120));
                    for (; told < _stage.Errors.Count(); told++)
                        yield return Tell(_stage.Errors.ElementAt(told), game);
                    if (!GetsOn())
                    {
                        yield return Tell($"nobody was bitten for {FirstHour.LONGEST_WITHOUT_BITE} s; {FirstHour.Where}", game);
                        break;
                    }
                }
                Application.Quit();
                _stage.Frame();
            }
            Directory.Delete(folder, recursive: true);
        }
        Console.WriteLine(
            $"{_pressed.Count} different buttons were pressed, {_pressed.Values.Sum()} times in all, on "
                + $"{string.Join(", ", _pressed.Keys.Select(static name => name.Split('/')[0]).Distinct().Order())}"
        );
    }

    private string Tell(string fault, int game) =>
        $"seed {seed + game}, after {string.Join(", ", _deeds.TakeLast(DEEDS_TOLD))}:\n  {fault}";

    /// <summary>
    /// Quitting also counts as arriving, since random presses may end the program; the loop in Play
    /// then stops without a complaint.
    /// </summary>
    private bool Arrives() =>
        _stage.PlayUntil(
            () =>
            {
                PlaySensibly();
                return GameManager.CurrentStateKey == GameManagerStateType.InGame && !SceneSelector.IsLoading || Application.IsQuitting;
            },
            Arrival.LONGEST
        );

    private bool GetsOn()
    {
        // The count is taken before playing: from 40, both 41 and 0 end the wait with success, and
        // only a count that stays at 40 until the time is up is a fault.
        var bites = EventCollector.GetEventCount(EGlobalEventType.Kill);
        return _stage.PlayUntil(
            () =>
            {
                PlaySensibly();
                return EventCollector.GetEventCount(EGlobalEventType.Kill) is var count && count > bites
                    || count < bites
                    || Application.IsQuitting; // fewer: another game has begun
            },
            FirstHour.LONGEST_WITHOUT_BITE
        );
    }

    /// <summary>
    /// Lets the guided player act, then clears away what covers the field, at most once in 3
    /// seconds so that a page has time to close. A button with "Close" in its name is preferred;
    /// without one, any reachable button may lead out.
    /// </summary>
    private void PlaySensibly()
    {
        _player.Step();
        Chores.TakePresentOfCard();
        Answers.Leave();
        if (
            Time.Real < _closesAgainAt
            || !FieldAttention.IsCovered
            || PopupManager.GetShowingAutoPlayables().Any(static page => page.IsReady)
        )
            return;
        _closesAgainAt = Time.Real + SECONDS_BETWEEN_CLOSES;
        // Read once, because each access searches the scene again and the random index must fit
        // the same list. If it is empty, Next(0) gives 0 and ElementAtOrDefault gives null, so
        // nothing is tapped.
        var ways = Reachable;
        var way =
            ways.Find(static button => button.Name.Contains("Close", StringComparison.OrdinalIgnoreCase))
            ?? ways.ElementAtOrDefault(_random.Next(ways.Count));
        if (way is not null)
            _stage.Tap(Middle(way));
    }

    private void PressFor(double seconds)
    {
        AutoPlayManager.Instance.SetDefaultType(EDefaultType.None);
        for (var end = Time.Real + seconds; Time.Real < end && !Application.IsQuitting; )
        {
            // Taps, drags and answers get one chance in 12 each, and the other nine go to the
            // rarest button.
            switch (_random.Next(12))
            {
                case 0:
                    _stage.Tap(Anywhere());
                    break;
                case 1:
                    _stage.Drag(Anywhere(), Anywhere(), _random.NextDouble());
                    break;
                case 2:
                    Answers.Say();
                    break;
                default:
                    PressRarest();
                    break;
            }
            // The product favours short waits: under 3 seconds, 0.75 on average.
            _stage.Play(_random.NextDouble() * _random.NextDouble() * 3); // often before the last press has done its work
        }
    }

    private void PressRarest()
    {
        // Up to 3 is added to each count, so near ties are mixed. A button pressed 5 times scores
        // at least 5 and cannot come before one pressed twice, which stays below 5; one pressed 4
        // times can.
        if (Reachable.MinBy(button => _pressed.GetValueOrDefault(NameOf(button)) + _random.NextDouble() * 3) is not { } button)
            return;
        var name = NameOf(button);
        _pressed[name] = _pressed.GetValueOrDefault(name) + 1;
        // Noted before the tap, so that an error it causes is told with this button among the last
        // deeds.
        _deeds.Add(name);
        _stage.Tap(Middle(button));
    }

    /// <summary>
    /// Only buttons that a finger would hit: the element found at the button's middle must belong
    /// to that same button, so one covered by another page drops out.
    /// </summary>
    private static List<Button> Reachable =>
        SceneObject
            .FindAll<Button>()
            .FindAll(static button => Interface.ElementAt(Middle(button)) is { } above && above.GetInParents<Button>() == button);

    /// <summary>
    /// The centre lies in the button's own measure and has to be scaled: position (100, 50), centre
    /// (20, 10) and scale 2 give (140, 70).
    /// </summary>
    private static Vector2 Middle(Button button) =>
        button.Object.Rect!.Position + button.Object.Rect.Rect.Centre * new Vector2(button.Object.Scale.X, button.Object.Scale.Y);

    /// <summary>Rows of a list are all alike.</summary>
    private static string NameOf(Button button) => $"{button.Object.GetInParents<UIBase>()?.GetType().Name}/{button.Name}";

    private Vector2 Anywhere() => new Vector2(_random.NextSingle(), _random.NextSingle()) * Interface.Size;
}
