using System.Reflection;
using System.Text;

namespace Tallgrove.Developer;

/// <summary>All overrides as lines that can be edited.</summary>
public sealed class RemoteConfigCheatController
{
    /// <summary>What the lines say, and what is wrong with them.</summary>
    public sealed class ValidateResult
    {
        public OrderedDictionary<string, string> Entries { get; } = [];
        public StringBuilder Errors { get; } = new();
    }

    private static readonly Lazy<HashSet<string>> s_validKeys = new(static () =>
        [
            .. typeof(RemoteConfig)
                .GetFields(BindingFlags.Public | BindingFlags.Static)
                .Where(static field => field.IsLiteral)
                .Select(static field => field.GetRawConstantValue())
                .OfType<string>()
                .Where(static key => key.Length > 0),
        ]
    );

    private RemoteConfigCheatView? _view;

    public void Show()
    {
        if (!_view.Exists())
        {
            _view = RemoteConfigCheatView.Load(null);
            if (!_view.Exists())
                return;
            _view.Init(OnClickApply, Hide, OnAppend);
        }
        _view.Show(BuildOverrideText());
    }

    public void Hide()
    {
        if (!_view.Exists())
            return;
        _view.Hide();
        _view.Object.Destroy();
        _view = null;
    }

    public static string BuildOverrideText()
    {
        var text = new StringBuilder();
        RemoteConfigOverrideManager.ForEachOverride((key, value) => text.Append(key).Append('=').Append(value).Append('\n'));
        return text.ToString().TrimEnd();
    }

    /// <summary>A tab or a colon between key and value becomes "=".</summary>
    internal static string NormaliseSeparator(string line)
    {
        if (line.IndexOf('\t') is > 0 and var tab)
            return $"{line[..tab]}={line[tab..].Replace("\t", "")}";
        if (line.Contains('=') || line.IndexOf(':') is not (> 0 and var colon))
            return line;
        return $"{line[..colon].TrimEnd()}={line[(colon + 1)..].TrimStart()}";
    }

    internal static ValidateResult ValidateAndParse(string text)
    {
        var result = new ValidateResult();
        foreach (var (index, piece) in text.Split(['\n', '\r'], StringSplitOptions.RemoveEmptyEntries).Index())
        {
            if (piece.Trim() is not { Length: > 0 } line)
                continue;
            if (!TrySplit(line, out var key, out var value))
                result.Errors.Append($"[Line {index + 1}] KEY=VALUE format is not valid.\n");
            else if (key.Length == 0)
                result.Errors.Append($"[Line {index + 1}] Key is empty.\n");
            else if (!s_validKeys.Value.Contains(key))
                result.Errors.Append($"[Line {index + 1}] '{key}' key does not exist.\n");
            else
                result.Entries[key] = value;
        }
        return result;
    }

    private static bool TrySplit(string line, out string key, out string value)
    {
        line = NormaliseSeparator(line);
        var at = line.IndexOf('=');
        (key, value) = at > 0 ? (line[..at].Trim(), line[(at + 1)..].Trim()) : ("", "");
        return at > 0;
    }

    private void OnAppend(string text)
    {
        if (text.Length == 0 || !_view.Exists())
            return;
        var isSplit = TrySplit(text, out var key, out var value);
        key = key.ToUpperInvariant();
        if (!isSplit)
            _view.ShowValidation("Invalid format: KEY=VALUE\n(e.g. SE_ON=1)", isError: true);
        else if (key.Length == 0)
            _view.ShowValidation("Key is empty.", isError: true);
        else if (!s_validKeys.Value.Contains(key))
            _view.ShowValidation($"'{key}' key does not exist.", isError: true);
        else
        {
            _view.AppendOrUpdateOverrideLine(key, value);
            _view.ClearAppendInput();
        }
    }

    private void OnClickApply(string text)
    {
        if (string.IsNullOrWhiteSpace(text))
        {
            RemoteConfigOverrideManager.ClearAll();
            Toast("All overrides have been deleted.\n(Restart to apply)");
            Hide();
            return;
        }
        var result = ValidateAndParse(text);
        if (result.Errors.Length > 0)
        {
            _view.Alive()?.ShowValidation(result.Errors.ToString().TrimEnd(), isError: true);
            return;
        }
        RemoteConfigOverrideManager.ClearAll();
        foreach (var (key, value) in result.Entries)
            RemoteConfigOverrideManager.ApplyOverride(key, value);
        Toast($"{result.Entries.Count} overrides have been applied\n(Restart to apply)");
        Hide();
    }

    private static void Toast(string text) => SimpleToastMessage.Show($"<color=#57C73F>{text}</color>");
}
