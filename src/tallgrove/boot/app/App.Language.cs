/*
 * Keeps the game's language in the preferences and a copy of it in s_language, which the first
 * read fills.
 */
namespace Tallgrove.Boot;

public sealed partial class App
{
    private const string KEY_LANGUAGE = "qe_l", KEY_CHANGED_LANGUAGE = "qe_cl";

    private static SystemLanguage? s_language;

    public static SystemLanguage Language
    {
        get => s_language ??= ReadLanguage();
        set
        {
            // The language already in force is not written again, so setting it does not count as
            // a change by the player.
            if (Language == value)
                return;
            s_language = value;
            Preferences.Set(KEY_LANGUAGE, (int)value);
            Preferences.Set(KEY_CHANGED_LANGUAGE, 1);
        }
    }

    /// <summary>From then on the device's own language does not count.</summary>
    public static bool IsChangedLanguage => Preferences.GetInt(KEY_CHANGED_LANGUAGE, 0) == 1;

    private static SystemLanguage ReadLanguage()
    {
        var language = (SystemLanguage)Preferences.GetInt(KEY_LANGUAGE, (int)SystemLanguage.English);
        // A stored number that the enum does not define gives English.
        return Enum.IsDefined(language) ? language : SystemLanguage.English;
    }
}
