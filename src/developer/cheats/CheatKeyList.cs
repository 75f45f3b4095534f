using System.Reflection;

namespace Tallgrove.Developer;

/// <summary>A row for each key of a table of keys, in which a tester types a value of his own. A filter keeps the list short.</summary>
/// <param name="rows">Declares the keys, in the order of the list.</param>
/// <param name="filterKey">Where the filter is remembered.</param>
/// <param name="highlighted">Stands out.</param>
internal sealed class CheatKeyList(
    CheatGroup menu,
    Type rows,
    string filterKey,
    Func<string, string> getValue,
    Func<string, bool> hasOverride,
    Action<string, string> apply,
    Action<string> revert,
    string highlighted = ""
)
{
    private readonly string[] _keys =
    [
        .. rows.GetFields(BindingFlags.Static | BindingFlags.Public)
            .Where(static field => field.IsLiteral)
            .Select(static field => field.GetRawConstantValue())
            .OfType<string>()
            .Where(static key => key.Length > 0),
    ];
    private readonly List<int> _ids = [];
    private string _filter = "";

    public void Register(string filterDescription, Action clearAll)
    {
        menu.Button("Clear All Overrided Values", "모든 오버라이드 값을 제거합니다.", clearAll);
        menu.Field("Filter", filterDescription, Rebuild, () => _filter);
        Rebuild(Preferences.GetText(filterKey));
    }

    private void Rebuild(string filter)
    {
        _ids.ForEach(menu.Menu.UnRegister);
        _ids.Clear();
        _filter = filter.ToUpperInvariant();
        Preferences.Set(filterKey, _filter);
        foreach (var key in _keys)
            if (key.Contains(_filter, StringComparison.Ordinal))
                _ids.Add(Register(key));
        menu.Menu.Refresh(menu.Group);
    }

    private int Register(string key) =>
        menu.Field(
            key == highlighted ? $"<color=#FFE700><b>{key}</b></color>" : key,
            $"{key} - 해당 값을 오버라이드 할 수 있습니다. 빈 값을 입력할 경우 초기화됩니다.",
            text =>
            {
                if (text.Length == 0)
                    revert(key);
                else
                    apply(key, text);
            },
            () => getValue(key) + (hasOverride(key) ? "\n(Overrided)" : "")
        );
}
