/*
 * Holds the data behind a menu row: its words, its kind and one delegate whose signature the
 * concrete class fixes. CheatManager fills a context and wraps it in a CheatItem with an id.
 * CheatView picks the row's template by CheatType, and the row casts the context back to its
 * concrete class to reach the typed delegate.
 */
namespace Tallgrove.Developer;

/// <summary>
/// The member names matter: CheatView puts "CheatItem" before them to find the template, so
/// CheckBox loads CheatItemCheckBox. Renaming one means renaming its template too.
/// </summary>
public enum E_CheatType
{
    Button,
    CheckBox,
    InputField,
    Slider,
    Label,
    Dropdown,
}

/// <summary>What one row of the menu says and does.</summary>
public interface ICheatContext
{
    string Name { get; set; }
    string Description { get; set; }

    /// <summary>Its signature depends on the kind.</summary>
    Delegate? OnCheatExecute { get; }
    E_CheatType CheatType { get; set; }
}

public abstract class CheatContext : ICheatContext
{
    public string GroupName { get; set; } = "";
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public E_CheatType CheatType { get; set; }
    public abstract Delegate? OnCheatExecute { get; set; }
}

public abstract class CheatContext<TCall> : CheatContext
    where TCall : Delegate
{
    public TCall? OnClick { get; set; }
    /// <summary>
    /// Untyped access to OnClick, with a single delegate stored for both. Setting null is accepted,
    /// while a delegate of another type throws InvalidCastException.
    /// </summary>
    public override Delegate? OnCheatExecute
    {
        get => OnClick;
        set => OnClick = (TCall?)value;
    }
}

public sealed class CheatButtonContext : CheatContext<Action>;

public sealed class CheatCheckboxContext : CheatContext<Action<bool>>
{
    public Action<bool>? OnToggle
    {
        get => OnClick;
        set => OnClick = value;
    }
}

public sealed class CheatInputFieldContext : CheatContext<Action<string>>
{
    public Func<string>? OnChangePlaceholder { get; set; }
    public bool HasManyLines { get; set; }
}

public sealed class CheatSliderContext : CheatContext<Action<float>>;

/// <summary>
/// Here the delegate supplies text instead of receiving a value. OnUpdate is OnClick under another
/// name, and the row calls it repeatedly.
/// </summary>
public sealed class CheatLabelContext : CheatContext<Func<string>>
{
    public Func<string>? OnUpdate
    {
        get => OnClick;
        set => OnClick = value;
    }
}

/// <summary>Called with the position of the chosen option.</summary>
public sealed class CheatDropdownContext : CheatContext<Action<int>>
{
    public IReadOnlyList<string> StringOptions { get; set; } = [];
    public int DefaultIndex { get; set; }
}

public sealed record CheatItem(int Id, ICheatContext CheatContext);

public sealed record CheatGroupInfo(string GroupName, string Description);
