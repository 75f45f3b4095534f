namespace Tallgrove.UI;

/// <summary>Remembers which text shows which key, so that a new language changes them all.</summary>
public static class LocaleHelper
{
    private readonly record struct Info(string LocaleKey, object?[] Args);

    /// <summary>Leaves a text as its layout has it.</summary>
    public const string NOP_KEY = "__NOP__";

    private const int FEWEST_TO_SWEEP = 256;

    private static readonly Dictionary<Label, Info> _infos = Restart.Emptied(new Dictionary<Label, Info>());
    private static int s_sweepAt = FEWEST_TO_SWEEP;

    static LocaleHelper() => Restart.Register(() => s_sweepAt = FEWEST_TO_SWEEP);

    /// <summary>The last key of a text counts.</summary>
    public static void Localize(Label? text, string? key, params object?[] args)
    {
        if (!text.Exists())
            return;
        if (string.IsNullOrEmpty(key))
        {
            Log.Warning("[LocaleHelper.Localize] key 가 null 이거나 empty 입니다.");
            return;
        }
        _infos[text] = new Info(key, args);
        Show(text, _infos[text]);
        if (_infos.Count >= s_sweepAt)
            Sweep();
    }

    public static void OnChangeLanguage()
    {
        Sweep();
        foreach (var (text, info) in _infos)
            Show(text, info);
    }

    private static void Show(Label text, Info info) =>
        text.Text = info.Args.Length == 0 ? info.LocaleKey.Locale() : info.LocaleKey.Locale(info.Args);

    /// <summary>Forgets texts that are gone: when a scene is left, and each time twice as many have come.</summary>
    internal static void Sweep()
    {
        foreach (var text in _infos.Keys)
            if (!text.Exists())
                _infos.Remove(text);
        s_sweepAt = Math.Max(FEWEST_TO_SWEEP, _infos.Count * 2);
    }
}
