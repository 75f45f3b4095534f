using System.Globalization;

namespace Tallgrove.Developer;

/// <summary>One group of the menu while it is filled: a row is a line.</summary>
internal readonly record struct CheatGroup(CheatManager<ECheatGroup> Menu, ECheatGroup Group)
{
    public int Button(string name, string description, Action onClick) => Menu.RegisterButton(Group, name, description, onClick);

    public int Label(string name, string description, Func<string?> text) => Menu.RegisterLabel(Group, name, description, text);

    public int Label(string name, string description, Func<IFormattable> value) =>
        Label(name, description, () => value().ToString(null, CultureInfo.InvariantCulture));

    /// <param name="placeholder">None: what was last typed.</param>
    public int Field(
        string name,
        string description,
        Action<string> onEnter,
        Func<string>? placeholder = null,
        bool hasManyLines = false
    ) => Menu.RegisterInputField(Group, name, description, onEnter, placeholder, hasManyLines);

    /// <summary>Whatever is no number counts as 0.</summary>
    public int Number(string name, string description, Action<int> onEnter, Func<string>? placeholder = null) =>
        Field(name, description, text => onEnter(text.IntValue()), placeholder);

    /// <summary>So many numbers with commas between them, each above 0; anything else does nothing.</summary>
    public int Numbers(string name, string description, int count, Action<int[]> onEnter, string placeholder) =>
        Field(
            name,
            description,
            text =>
            {
                int[] numbers = [.. text.Split(',').Take(count).Select(static part => part.Trim().IntValue())];
                if (numbers.Length == count && numbers.All(static number => number > 0))
                    onEnter(numbers);
            },
            () => placeholder
        );

    /// <param name="isRestored">It is set again when the next chapter begins.</param>
    public int CheckBox(string name, string description, Action<bool> onToggle, bool isRestored = true) =>
        Menu.RegisterCheckBox(Group, name, description, onToggle, isRestored);

    public int Slider(string name, string description, Action<float> onChange) =>
        Menu.RegisterSlider(Group, name, description, onChange, isFirstCall: true);

    public int Dropdown(
        string name,
        string description,
        IReadOnlyList<string> options,
        Action<string> onChoose,
        int first = 0,
        bool isRestored = true
    ) => Menu.RegisterDropdown(Group, name, description, options, onChoose, first, isRestored);
}
