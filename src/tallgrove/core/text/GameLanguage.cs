namespace Tallgrove.Core;

/// <summary>The language that the game speaks. <c>FontManager.ChangeLanguage</c> also changes what is shown already.</summary>
public static class GameLanguage
{
    private const string KEY_LANGUAGE = "qe_l";
    private const string KEY_CHANGED_LANGUAGE = "qe_cl";

    private static SystemLanguage? s_current;

    static GameLanguage() => Restart.Register(() => s_current = null);

    public static SystemLanguage Current
    {
        get => s_current ??= Read();
        set
        {
            if (Current == value)
                return;
            s_current = value;
            Preferences.Set(KEY_LANGUAGE, (int)value);
            Preferences.Set(KEY_CHANGED_LANGUAGE, 1);
        }
    }

    /// <summary>From then on the device's own language does not count.</summary>
    public static bool IsChosen => Preferences.GetInt(KEY_CHANGED_LANGUAGE, 0) == 1;

    private static SystemLanguage Read()
    {
        var language = (SystemLanguage)Preferences.GetInt(KEY_LANGUAGE, (int)SystemLanguage.English);
        return Enum.IsDefined(language) ? language : SystemLanguage.English;
    }
}
