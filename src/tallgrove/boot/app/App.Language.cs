namespace Tallgrove.Boot;

public sealed partial class App
{
    private const string KEY_LANGUAGE = "qe_l";

    private static SystemLanguage? s_language;

    public static SystemLanguage Language
    {
        get => s_language ??= ReadLanguage();
        set
        {
            s_language = value;
            Preferences.Set(KEY_LANGUAGE, (int)value);
        }
    }

    private static SystemLanguage ReadLanguage()
    {
        var language = (SystemLanguage)Preferences.GetInt(KEY_LANGUAGE, (int)SystemLanguage.English);
        return Enum.IsDefined(language) ? language : SystemLanguage.English;
    }
}
