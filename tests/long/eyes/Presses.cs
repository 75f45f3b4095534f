namespace Tallgrove.Tests.Long.Eyes;

/// <summary>Presses buttons where they are to be seen, and notes those that don't answer.</summary>
internal sealed class Presses(Finger finger, Report report)
{
    private const int TRIES = 3;

    private readonly Dictionary<Button, int> _deaf = [];

    /// <returns>False: it may have moved away under the finger, so he tries again.</returns>
    public bool Press(Button button)
    {
        var isAnswered = false;
        void Hear(Button pressed) => isAnswered = true;
        var (path, above) = (button.Object.Path, Sight.FindWhatTakesPressesOf(button));
        Button.Pressed += Hear;
        finger.Press(Sight.Middle(button));
        Button.Pressed -= Hear;
        report.Pressed++;
        if (isAnswered || !button.Exists() || !button.IsInteractable)
        {
            _deaf.Remove(button);
            return true;
        }
        var tries = _deaf[button] = _deaf.GetValueOrDefault(button) + 1;
        if (tries == TRIES)
            report.Complain($"{path} doesn't answer: {above?.Path ?? "nothing"} takes the press");
        return tries >= TRIES;
    }
}
