using System.Numerics;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>Reads what covers the field, does there what shines most, and closes it.</summary>
internal sealed class Reader(Finger finger, Presses presses, Report report, Random random)
{
    private const double SECONDS_TO_READ = 1;
    private const double PATIENCE = 90;
    private const int MOST_PRESSES = 20;
    private const int MOST_OF_ONE = 4;

    private readonly Dictionary<Button, int> _pressed = [];
    private double _nextAt;
    private double _since = double.NaN;

    /// <summary>He only wants to know what is behind a button.</summary>
    public bool IsCurious { get; set; }

    /// <summary>Each frame while something covers the field.</summary>
    public void Step()
    {
        if (double.IsNaN(_since))
            (_since, _nextAt) = (Time.Real, Time.Real + SECONDS_TO_READ);
        if (SceneObject.Find<AssetDownloadProgressPopup>().Exists())
            _since = Time.Real; // it lasts as long as for a player, and this game runs much faster
        if (Time.Real < _nextAt)
            return;
        _nextAt = Time.Real + SECONDS_TO_READ;
        if (Time.Real > _since + PATIENCE)
        {
            report.Complain(
                "no way out of "
                    + $"{string.Join(", ", PopupManager.GetShowingAutoPlayables().Select(static page => page.GetType().Name))} for "
                    + $"{PATIENCE} s; {FirstHour.Where}"
            );
            _since = double.PositiveInfinity; // told once
        }
        if (!Sight.IsFieldCovered)
            return; // something will show in a moment: what he pressed now would only put it off
        if ((Sight.Lit ?? Choose()) is { } button)
        {
            _pressed[button] = _pressed.GetValueOrDefault(button) + 1;
            presses.Press(button);
        }
        else
            finger.Press(new Vector2(random.NextSingle(), random.NextSingle()) * Interface.Size); // "tap anywhere"
    }

    public void Forget()
    {
        (_since, IsCurious) = (double.NaN, false);
        _pressed.Clear();
    }

    private Button? Choose()
    {
        var buttons = Sight.Buttons;
        var ways = buttons.FindAll(IsWayOut);
        var shining =
            IsCurious || _pressed.Values.Sum() >= MOST_PRESSES
                ? null
                : buttons.Find(button => Sight.Shines(button) && !IsWayOut(button) && _pressed.GetValueOrDefault(button) < MOST_OF_ONE);
        return shining ?? ways.MinBy(_pressed.GetValueOrDefault) ?? buttons.Find(button => !_pressed.ContainsKey(button));
    }

    private static bool IsWayOut(Button button) =>
        button.Style.Contains("close") || button.Name.Contains("Close", StringComparison.OrdinalIgnoreCase);
}
