/*
 * Draws the menu's rows, one class for each kind of context. CheatView copies a template and calls
 * Init once with the context and the saved status text; the base fills the name and description,
 * and the subclass parses the status and wires its execute button to the context's delegate. Rows
 * save nothing themselves, as the delegates made by CheatManager do that. Rows with live text hand
 * a function to Follow, and OnUpdate then calls it at intervals.
 */
using System.Globalization;

namespace Tallgrove.Developer;

/// <summary>A row of the menu with its explanation below.</summary>
public abstract class CheatItemView : UIBase
{
    /// <summary>Seconds of the game.</summary>
    private const float UPDATE_INTERVAL = 0.2f;

    [Set]
    protected Label _textName = null!;

    [Set]
    protected SceneObject _objDescription = null!;

    [Set]
    protected Label _textDescription = null!;

    [Set]
    protected Button _btnDescription = null!;

    [Set]
    protected Button _buttonInfo = null!;

    private double _nextLabelUpdateTime;
    /// <summary>
    /// Stays null unless Follow was called, which makes OnUpdate return at once for rows with fixed
    /// text. There is room for one function, so a second Follow replaces the first.
    /// </summary>
    private Action? _update;

    /// <summary>
    /// Overrides call this first and then add their own part. Call it once for a row, since it adds
    /// click handlers.
    /// </summary>
    public virtual void Init(ICheatContext context, string status)
    {
        _textName.Text = context.Name;
        _textDescription.Text = context.Description;
        _objDescription.SetActive(false);
        _btnDescription.Clicked.Add(ToggleDescription);
        _buttonInfo.Clicked.Add(ToggleDescription);
    }

    protected override void OnUpdate()
    {
        if (_update is null || Time.Now < _nextLabelUpdateTime)
            return;
        // Counted from now and not from the missed moment, so a long frame leads to one update and
        // not to a burst. An update at 10.0 allows the next at 10.2.
        _nextLabelUpdateTime = Time.Now + UPDATE_INTERVAL;
        _update();
    }

    /// <summary>Shows that text now and again and again.</summary>
    protected void Follow(Label label, Func<string> text)
    {
        // Set at once, so the row does not show the template's text until the first interval has
        // passed.
        label.Text = text();
        _nextLabelUpdateTime = Time.Now + UPDATE_INTERVAL;
        _update = () => label.Text = text();
    }

    private void ToggleDescription() => _objDescription.SetActive(!_objDescription.ActiveSelf);
}

public sealed partial class CheatItemButton : CheatItemView
{
    [Set]
    private Button _buttonExecute = null!;

    public override void Init(ICheatContext context, string status)
    {
        base.Init(context, status);
        // A context of another class makes the cast null, and the click then does nothing.
        _buttonExecute.Clicked.Add(() => (context as CheatButtonContext)?.OnClick?.Invoke());
    }
}

public sealed partial class CheatItemCheckBox : CheatItemView
{
    [Set]
    private Button _buttonExecute = null!;

    [Set]
    private SceneObject _iconCheck = null!;

    public override void Init(ICheatContext context, string status)
    {
        base.Init(context, status);
        // The status is "True" or "False" as CheatManager writes it. A text that does not parse,
        // such as that of a row not used before, leaves the tick off.
        _iconCheck.SetActive(bool.TryParse(status, out var isOn) && isOn);
        _buttonExecute.Clicked.Add(() =>
        {
            // The icon's active flag is the row's only record of the state. It is flipped first,
            // so the delegate receives the new value.
            _iconCheck.SetActive(!_iconCheck.ActiveSelf);
            (context as CheatCheckboxContext)?.OnToggle?.Invoke(_iconCheck.ActiveSelf);
        });
    }
}

public sealed partial class CheatItemInputField : CheatItemView
{
    [Set]
    private InputField _inputField = null!;

    [Set]
    private Label _placeholder = null!;

    [Set]
    private Button _buttonExecute = null!;

    public override void Init(ICheatContext context, string status)
    {
        base.Init(context, status);
        _placeholder.Text = status;
        _inputField.HasManyLines = context is CheatInputFieldContext { HasManyLines: true };
        // Live text takes the place of the status set above, and CheatManager saves no status for
        // such a field.
        if ((context as CheatInputFieldContext)?.OnChangePlaceholder is { } text)
            Follow(_placeholder, text);
        _buttonExecute.Clicked.Add(() =>
        {
            // Read before the field is emptied below, since both the delegate and the placeholder
            // need it.
            var typed = _inputField.Text;
            (context as CheatInputFieldContext)?.OnClick?.Invoke(typed);
            _placeholder.Text = typed;
            _inputField.Text = "";
        });
    }
}

public sealed partial class CheatItemSlider : CheatItemView
{
    [Set]
    private Slider _slider = null!;

    [Set]
    private Label _textValue = null!;

    [Set]
    private Button _buttonExecute = null!;

    public override void Init(ICheatContext context, string status)
    {
        base.Init(context, status);
        _slider.Changed.Add(ShowValue);
        // The invariant culture matches how CheatManager writes the number, so "0.5" reads the
        // same on a device that uses decimal commas. Text that does not parse gives 0.
        _slider.Value = float.TryParse(status, CultureInfo.InvariantCulture, out var value) ? value : 0;
        // Called directly, so the text is right even if setting the value raised no change. A
        // value of 0.5 shows as 0.50.
        ShowValue(_slider.Value);
        // Dragging changes the text alone; the delegate runs when this button is pressed.
        _buttonExecute.Clicked.Add(() => (context as CheatSliderContext)?.OnClick?.Invoke(_slider.Value));
    }

    private void ShowValue(float value) => _textValue.Text = value.ToString("0.00", CultureInfo.InvariantCulture);
}

public sealed partial class CheatItemLabel : CheatItemView
{
    [Set]
    private Label _label = null!;

    public override void Init(ICheatContext context, string status)
    {
        base.Init(context, status);
        if ((context as CheatLabelContext)?.OnUpdate is { } text)
            Follow(_label, text);
    }
}

public sealed partial class CheatItemDropdown : CheatItemView
{
    [Set]
    private Dropdown _dropdown = null!;

    [Set]
    private Button _buttonExecute = null!;

    public override void Init(ICheatContext context, string status)
    {
        // Checked before the base Init, so a wrong context leaves the row unfilled and its buttons
        // unwired.
        if (context is not CheatDropdownContext dropdown)
        {
            Log.Error("CheatItemDropdown: Invalid context type");
            return;
        }
        base.Init(context, status);
        var options = dropdown.StringOptions;
        _dropdown.Options = [.. options];
        // Candidates in order of preference, of which the first within range wins. With three
        // options, status "5" and default 1, the 5 is refused and 1 is chosen. A status that is no
        // number becomes -1 and is refused likewise.
        int[] wanted = [int.TryParse(status, CultureInfo.InvariantCulture, out var saved) ? saved : -1, dropdown.DefaultIndex, 0];
        var chosen = wanted.FirstOrDefault(index => index >= 0 && index < options.Count, -1);
        // Reached when there are no options, as 0 would fit otherwise. The execute button then
        // stays unwired.
        if (chosen < 0)
            return;
        _dropdown.Chosen = chosen;
        _dropdown.Label.Alive()?.Text = options[chosen];
        _buttonExecute.Clicked.Add(() => dropdown.OnClick?.Invoke(_dropdown.Chosen));
    }
}
