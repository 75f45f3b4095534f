/*
 * Loads the supported languages, settles on one and passes its code to Fonts. Init does its work
 * once, and ChangeLanguage and CodeOf call it themselves, so callers need no set order. A change
 * runs through GameLanguage, the font, the localized labels and then the listeners.
 */
using System.Globalization;

namespace Tallgrove.UI;

/// <summary>Lets all texts follow the player's language. Each letter finds its font by itself.</summary>
public static class FontManager
{
    private const string SETTINGS_PATH = "FontManagerSettings";

    private static readonly Dictionary<SystemLanguage, LanguageInfo> _supportedLanguageSet = Restart.Emptied(
        new Dictionary<SystemLanguage, LanguageInfo>()
    );
    private static Action? _onFontChangeEvent;

    public static bool IsInited { get; private set; }
    public static SystemLanguage CurrentLanguage => GameLanguage.Current;
    public static IReadOnlyCollection<SystemLanguage> SupportedLanguages => _supportedLanguageSet.Keys;

    /// <summary>
    /// Listeners are dropped here too and have to register again afterwards.
    /// </summary>
    static FontManager() => Restart.Register(() => (_onFontChangeEvent, IsInited) = (null, false));

    /// <summary>Speaks the device's language, if the game knows it and the player has not chosen another.</summary>
    public static void Init()
    {
        if (IsInited)
            return;
        // Set before the work: RefreshFont calls CodeOf, which calls Init again and would
        // otherwise never come to an end.
        IsInited = true;
        // If a language is listed twice, the first entry counts.
        foreach (var info in Assets.Load<FontManagerSettings>(SETTINGS_PATH)?.SupportedLanguageInfos ?? [])
            _supportedLanguageSet.TryAdd(info.Language, info);
        if (_supportedLanguageSet.Count == 0)
        {
            Log.Error(
                "[FontManagerSettings.Instance] FontManagerSettings 파일을 로드하지 못했습니다. Resources 경로에 FontManagerSettings 파일을 생성하세요."
            );
            // Keeps the set from being empty, so that English can still be chosen.
            _supportedLanguageSet.Add(SystemLanguage.English, new LanguageInfo { Language = SystemLanguage.English, Code = "en" });
        }

        // ChangeLanguage returns early for the current language and would leave the font unset, so
        // that case goes to RefreshFont directly.
        if (!GameLanguage.IsChosen && FindDeviceLanguage() is { } own && own != GameLanguage.Current)
            ChangeLanguage(own);
        else
            RefreshFont();
    }

    public static void ChangeLanguage(SystemLanguage language)
    {
        // Comes before the comparison, because Init may itself switch to the device's language.
        Init();
        if (language == GameLanguage.Current)
            return;
        if (!_supportedLanguageSet.ContainsKey(language))
        {
            Log.Error($"[FontManager.ChangeLanguage] 지원하지 않는 언어 입니다. {language}");
            return;
        }
        Log.Info($"<color=#55aaff>[FontManager.InitFirstLanguage]</color> 언어 변경. {GameLanguage.Current} -> {language}");
        // The order matters: labels are rewritten in the language set here, and listeners come
        // last, when labels and font have already changed.
        GameLanguage.Current = language;
        RefreshFont();
        LocaleHelper.OnChangeLanguage();
        Guard.TellAll(_onFontChangeEvent);
    }

    /// <summary>Told after each change of the language.</summary>
    public static void RegisteListener(Action onFontChange) => _onFontChangeEvent += onFontChange;

    /// <summary>
    /// The static event holds on to its listeners, so an object that goes away has to take itself
    /// off.
    /// </summary>
    public static void UnregisteListener(Action onFontChange) => _onFontChangeEvent -= onFontChange;

    private static void RefreshFont()
    {
        if (!_supportedLanguageSet.ContainsKey(GameLanguage.Current))
        {
            Log.Warning($"[FontManager] 해당 언어를 지원하지 않습니다. 영어를 사용하도록 합니다. 언어: {GameLanguage.Current}");
            GameLanguage.Current = SystemLanguage.English;
        }
        Fonts.Language = CodeOf(GameLanguage.Current);
    }

    /// <summary>As in "en" or "zh-Hant".</summary>
    public static string CodeOf(SystemLanguage language)
    {
        Init();
        return _supportedLanguageSet.GetValueOrDefault(language)?.Code ?? "en";
    }

    /// <summary>What the device speaks, the nearest first: "zh-TW", "zh-Hant", "zh".</summary>
    public static IEnumerable<string> DeviceCodes
    {
        get
        {
            // The chain of parents ends at the invariant culture, whose name is empty.
            for (var kind = CultureInfo.CurrentUICulture; kind.Name.Length > 0; kind = kind.Parent)
                yield return kind.Name;
        }
    }

    /// <summary>None: the game does not speak it.</summary>
    private static SystemLanguage? FindDeviceLanguage() =>
        DeviceCodes
            .Select(static code => _supportedLanguageSet.Values.FirstOrDefault(info => info.Code == code))
            .FirstOrDefault(static info => info is not null)
            ?.Language;
}
