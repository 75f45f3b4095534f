using static Tallgrove.Services.OptionManager;

namespace Tallgrove.Services;

public sealed partial class OptionLanguageButtonView : UIBase
{
    private SystemLanguage _language;
    private Action<SystemLanguage>? _onClick;

    public void Init(OptionPopupView.SystemLanguageInfo info, Action<SystemLanguage> onClick)
    {
        (_language, _onClick) = (info.language, onClick);
        (TMP_ChangeLanguage.Text, IMG_ChangeLanguage.Sprite) = (info.Name, info.buttonImage);
    }

    public void SetChecked(SystemLanguage chosen) => IMG_Check.Object.SetActive(chosen == _language);
    public override void OnButtonEvent(Button button) => _onClick?.Invoke(_language);
}

public sealed partial class OptionPopupView : ScalingPopupView<PopupViewEmptyContext, OptionPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close, Click_Music, Click_Sound, Click_Haptic, Click_HighQuality, Click_Restore, Click_LanguageOpen, Click_LanguageButton, Click_SaveAccount,
        Click_Coupon, Click_SupportCenter, Click_Youtube, Click_Tiktok, Click_Insta, Click_TermsOfService, Click_PrivacyPolicy,
    }

    public sealed record SystemLanguageInfo
    {
        [Set] public SystemLanguage language;
        [Set] public Sprite? buttonImage = null;

        /// <summary>In the language itself, for those who can read no other.</summary>
        public string Name => language == SystemLanguage.Korean ? "한국어" : language.ToString();
    }

    [Set] private readonly List<SystemLanguageInfo> _languageInfoList = [];
    [Set] private OptionLanguageButtonView _languageButton = null!;

    private Rows<OptionLanguageButtonView>? _languages;
    private SystemLanguage _selectedLanguage;

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        _languages = new Rows<OptionLanguageButtonView>(_languageButton);
        _languages.Show(_languageInfoList, (row, info) => row.Init(info, OnClickLanguageButton));
        TMP_Version.Text = "Build Version : " + Application.Version;
    }

    public void RefreshAllUI(SystemLanguage language)
    {
        GO_LanguageList.SetActive(false);
        RefreshLanguageButton(language);
        RefreshOption(EOptionType.Music, GetOption(EOptionType.Music));
        RefreshOption(EOptionType.Sound, GetOption(EOptionType.Sound));
        RefreshOption(EOptionType.Haptic, GetOption(EOptionType.Haptic));
        RefreshOption(EOptionType.HighQuality, GetOption(EOptionType.HighQuality));
    }

    public void RefreshOption(EOptionType type, bool isOn)
    {
        var (on, off) = type switch
        {
            EOptionType.Music => (GO_MusicOn, GO_MusicOff),
            EOptionType.Sound => (GO_SoundOn, GO_SoundOff),
            EOptionType.Haptic => (GO_HapticOn, GO_HapticOff),
            _ => (GO_HighQualOn, GO_HighQualOff),
        };
        on.SetActive(isOn);
        off.SetActive(!isOn);
    }

    public void ToggleLanguages() => GO_LanguageList.SetActive(!GO_LanguageList.ActiveSelf);

    public void OnClickClose() => DoEvent(EEvent.Click_Close);
    public void OnClickMusic() => DoEvent(EEvent.Click_Music);
    public void OnClickSound() => DoEvent(EEvent.Click_Sound);
    public void OnClickHaptic() => DoEvent(EEvent.Click_Haptic);
    public void OnClickHighQuality() => DoEvent(EEvent.Click_HighQuality);
    public void OnClickRestore() => DoEvent(EEvent.Click_Restore);
    public void OnClickLanguageOpen() => DoEvent(EEvent.Click_LanguageOpen);

    private void OnClickLanguageButton(SystemLanguage language)
    {
        if (language == _selectedLanguage)
            return;
        RefreshLanguageButton(language);
        DoEvent(EEvent.Click_LanguageButton, language);
    }

    private void RefreshLanguageButton(SystemLanguage language)
    {
        _selectedLanguage = language;
        if (_languageInfoList.Find(info => info.language == language) is not { } shown)
        {
            Log.Error($"OptionPopupView {language} 언어의 정보가 없습니다.");
            return;
        }
        (TMP_LanguageOpen.Text, IMG_LanguageOpen.Sprite) = (shown.Name, shown.buttonImage);
        _languages!.Show(_languageInfoList, (row, _) => row.SetChecked(language));
    }
}

public sealed class OptionPopup : PopupBase<OptionPopup.PopupContext, OptionPopupView, PopupViewEmptyContext, OptionPopupView.EEvent>
{
    public sealed class PopupContext : PopupContextBase
    {
        public Action<SystemLanguage>? LanguageChangedDuringPopup { get; set; }
        public Action? OnRestore { get; set; }
    }

    private SystemLanguage _selectedLanguage;

    protected override string ViewPrefabPath => "UI/OptionPopupView";
    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        _selectedLanguage = GameLanguage.Current;
        View.RefreshAllUI(_selectedLanguage);
        return true;
    }

    /// <summary>Another language is taken only now: whoever changes his mind on the page loses nothing.</summary>
    protected override void OnHide(bool skipAnim)
    {
        if (_selectedLanguage != GameLanguage.Current)
            Context.LanguageChangedDuringPopup?.Invoke(_selectedLanguage);
    }

    protected override void OnEvent(OptionPopupView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case OptionPopupView.EEvent.Click_Close: Hide(); break;
            case OptionPopupView.EEvent.Click_Music: Invert(EOptionType.Music); break;
            case OptionPopupView.EEvent.Click_Sound: Invert(EOptionType.Sound); break;
            case OptionPopupView.EEvent.Click_Haptic: Invert(EOptionType.Haptic); break;
            case OptionPopupView.EEvent.Click_HighQuality: Invert(EOptionType.HighQuality); break;
            case OptionPopupView.EEvent.Click_Restore: Context.OnRestore?.Invoke(); break;
            case OptionPopupView.EEvent.Click_LanguageOpen: View.ToggleLanguages(); break;
            case OptionPopupView.EEvent.Click_LanguageButton when param is SystemLanguage language: _selectedLanguage = language; break;
        }
    }

    private void Invert(EOptionType type) => View.RefreshOption(type, InvertOption(type));
}
