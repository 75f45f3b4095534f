/*
 * Shows the options page and turns its presses into actions. OptionPopupView draws and sends an
 * EEvent for a press; OptionPopup.OnEvent answers by inverting an option, calling a delegate of
 * its PopupContext, opening a legal page or having the view redraw. Both keep the chosen language,
 * the view to draw it and the popup to pass it on. TryRefresh sets both from GameLanguage.Current,
 * a press in the list changes both, and OnHide hands on the choice if it differs from the language
 * in use.
 */
using System.Numerics;
using static Tallgrove.Services.OptionManager;

namespace Tallgrove.Services;

public sealed partial class OptionLanguageButtonView : UIBase
{
    private SystemLanguage _language;
    private Action<SystemLanguage>? _onClick;

    public void Init(OptionPopupView.SystemLanguageInfo info, Action<SystemLanguage> onClick)
    {
        (_language, _onClick) = (info.language, onClick);
        (TMP_ChangeLanguage.Text, IMG_ChangeLanguage.Sprite) = ($"{info.language}", info.buttonImage);
    }

    public void SetChecked(SystemLanguage chosen) => IMG_Check.Object.SetActive(chosen == _language);

    /// <summary>
    /// Does not look at which button was pressed: any button of the row means its language.
    /// </summary>
    public override void OnButtonEvent(Button button) => _onClick?.Invoke(_language);
}

public sealed partial class OptionPopupView : ScalingPopupView<PopupViewEmptyContext, OptionPopupView.EEvent>
{
    public enum EEvent
    {
        Click_Close,
        Click_Music,
        Click_Sound,
        Click_Haptic,
        Click_HighQuality,
        Click_Restore,
        Click_LanguageOpen,
        /// <summary>
        /// The one event that carries a parameter, the language of the pressed row.
        /// </summary>
        Click_LanguageButton,
        Click_SaveAccount,
        Click_Coupon,
        Click_SupportCenter,
        Click_Youtube,
        Click_Tiktok,
        Click_Insta,
        Click_TermsOfService,
        Click_PrivacyPolicy,
    }

    public sealed record SystemLanguageInfo
    {
        [Set]
        public SystemLanguage language;

        [Set]
        public Sprite? buttonImage = null;
    }

    /// <summary>
    /// The languages on offer. One that is missing here has no row, and RefreshLanguageButton logs
    /// an error for it.
    /// </summary>
    [Set]
    private readonly List<SystemLanguageInfo> _languageInfoList = [];

    [Set]
    private readonly List<CurrencyHUD> _hudList = [];

    [Set]
    private Animator _anim = null!;

    [Set]
    private OptionLanguageButtonView _languageButton = null!;

    [Set]
    private BonusRewardView _bonusView_Account = null!;

    [Set]
    private BonusRewardView _bonusView_Youtube = null!;

    [Set]
    private BonusRewardView _bonusView_Tiktok = null!;

    [Set]
    private BonusRewardView _bonusView_Insta = null!;

    /// <summary>Left free beside the window, and above and below it.</summary>
    private static readonly Vector2 s_margin = new(32, 160);

    /// <summary>Feet and spikes.</summary>
    private static readonly Vector2 s_ornaments = new(0, 80);

    /// <summary>
    /// None until OnInit, which therefore has to run before RefreshAllUI.
    /// </summary>
    private Rows<OptionLanguageButtonView>? _languages;
    private SystemLanguage _selectedLanguage;

    /// <summary>
    /// A page added here also needs a case in OptionManager.IsRewarded, which throws for an unknown
    /// one, and in OnFollow, whose default marks Instagram as paid.
    /// </summary>
    private (ESNSType Page, Button Button, BonusRewardView Bonus)[] Pages =>
        [
            (ESNSType.Youtube, BTN_EnterYoutube, _bonusView_Youtube),
            (ESNSType.TikTok, BTN_EnterTiktok, _bonusView_Tiktok),
            (ESNSType.Instagram, BTN_EnterInsta, _bonusView_Insta),
        ];

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        foreach (var counter in _hudList)
            counter.EnablePlusBtn(false);
        _languages = new Rows<OptionLanguageButtonView>(_languageButton);
        _languages.Show(_languageInfoList, (row, info) => row.Init(info, OnClickLanguageButton));
        TMP_Version.Text = "Build Version : " + Application.Version;
        PopupNumberFont.Apply(Object, Fonts.Latin);
    }

    public void RefreshAllUI(SystemLanguage language)
    {
        GO_LanguageList.SetActive(false);
        RefreshLanguageButton(language);
        foreach (var option in AllOptions)
            RefreshOption(option, GetOption(option));
        RefreshOffers();
        // Comes after the offers, which show and hide buttons and so change the height of the
        // rows. The size read below must be the fitted one.
        FitTo(RTF_Rows);
        // On a screen of 1080 by 1920 there are 1048 by 1760 free. A window of 900 by 2000 needs
        // 900 by 2080 with its ornaments, which gives about 1.16 and 0.85. The smaller counts, so
        // the window is drawn at 0.85. The 1 below keeps a small window from being enlarged.
        var free = (Interface.Size - s_margin) / (_rtfPopup!.Size + s_ornaments);
        RTF_Fit.Object.LocalScale = new Vector3(MathF.Min(1, MathF.Min(free.X, free.Y)));
    }

    /// <summary>Only what leads somewhere has a button.</summary>
    private void RefreshOffers()
    {
        BTN_SaveAccount.Object.SetActive(AccountManager.IsEnabled);
        BTN_Coupon.Object.SetActive(CouponManager.IsAvailable);
        // The frame around both buttons goes only when neither of them is left.
        GO_Gifts.SetActive(AccountManager.IsEnabled || CouponManager.IsAvailable);
        BTN_SupportCenter.Object.SetActive(SupportCenterManager.IsAvailable);
        ShowBonus(_bonusView_Account, AccountManager.LinkReward, AccountManager.IsLoggedIn);
        foreach (var (page, button, _) in Pages)
            button.Object.SetActive(SNSLinker.HasPage(page));
        GO_Social.SetActive(SNSLinker.Enabled && Pages.Any(static page => SNSLinker.HasPage(page.Page)));
        RefreshSocialBonuses();
    }

    /// <summary>
    /// Apart from RefreshOffers, so that ShowPaid can take away a paid gift without touching the
    /// rest of the page.
    /// </summary>
    private void RefreshSocialBonuses()
    {
        foreach (var (page, _, bonus) in Pages)
            ShowBonus(bonus, SocialReward, IsRewarded(page));
    }

    private static void ShowBonus(BonusRewardView bonus, RewardInfo reward, bool isRewarded)
    {
        bonus.SetRewardInfo((ECurrencyType)reward.Param, reward.Value);
        // Hidden once paid, and also when the configured amount is 0 or less.
        bonus.Object.SetActive(!isRewarded && reward.Value > 0);
    }

    /// <summary>Following that page has just been paid.</summary>
    public void ShowPaid(ESNSType page)
    {
        // The point is taken before RefreshSocialBonuses hides the gift from which the currency
        // flies. First throws for a page that is not among Pages.
        CurrencyHUD.SetSpreadPoint(Pages.First(other => other.Page == page).Bonus.SpreadPoint);
        _anim.SetTrigger("appear");
        RefreshSocialBonuses();
    }

    public void RefreshOption(EOptionType type, bool isOn)
    {
        var (on, off) = type switch
        {
            EOptionType.Music => (GO_MusicOn, GO_MusicOff),
            EOptionType.Sound => (GO_SoundOn, GO_SoundOff),
            EOptionType.Haptic => (GO_HapticOn, GO_HapticOff),
            EOptionType.HighQuality => (GO_HighQualOn, GO_HighQualOff),
            _ => throw new ArgumentException($"Name the switch of {type} in OptionPopupView.RefreshOption"),
        };
        // Both pictures are set each time, so that just one of the two is seen.
        on.SetActive(isOn);
        off.SetActive(!isOn);
    }

    /// <summary>The list lies over all rows and hangs on its button, wherever that has moved.</summary>
    public void ToggleLanguages()
    {
        // Copied on each press, as the button moves when rows above it come or go.
        GO_LanguageList.Position = RTF_LanguageListTop.Object.Position;
        GO_LanguageList.SetActive(!GO_LanguageList.ActiveSelf);
    }

    /// <summary>
    /// The handlers from here to OnClickPrivacyPolicy decide nothing: they send their event, and
    /// OptionPopup.OnEvent holds the answer.
    /// </summary>
    public void OnClickClose() => DoEvent(EEvent.Click_Close);

    public void OnClickMusic() => DoEvent(EEvent.Click_Music);

    public void OnClickSound() => DoEvent(EEvent.Click_Sound);

    public void OnClickHaptic() => DoEvent(EEvent.Click_Haptic);

    public void OnClickHighQuality() => DoEvent(EEvent.Click_HighQuality);

    public void OnClickRestore() => DoEvent(EEvent.Click_Restore);

    public void OnClickLanguageOpen() => DoEvent(EEvent.Click_LanguageOpen);

    public void OnClickSaveAccount() => DoEvent(EEvent.Click_SaveAccount);

    public void OnClickCoupon() => DoEvent(EEvent.Click_Coupon);

    public void OnClickSupportCenter() => DoEvent(EEvent.Click_SupportCenter);

    public void OnClickYoutube() => DoEvent(EEvent.Click_Youtube);

    public void OnClickTiktok() => DoEvent(EEvent.Click_Tiktok);

    public void OnClickInsta() => DoEvent(EEvent.Click_Insta);

    public void OnClickTermsOfService() => DoEvent(EEvent.Click_TermsOfService);

    public void OnClickPrivacyPolicy() => DoEvent(EEvent.Click_PrivacyPolicy);

    private void OnClickLanguageButton(SystemLanguage language)
    {
        // A press on the chosen language ends here: no redraw, no event, and the list stays as it
        // is.
        if (language == _selectedLanguage)
            return;
        RefreshLanguageButton(language);
        DoEvent(EEvent.Click_LanguageButton, language);
    }

    private void RefreshLanguageButton(SystemLanguage language)
    {
        // Kept even if the search below fails. The button and the check marks then stay as they
        // were.
        _selectedLanguage = language;
        if (_languageInfoList.Find(info => info.language == language) is not { } shown)
        {
            Log.Error($"OptionPopupView {language} 언어의 정보가 없습니다.");
            return;
        }
        (TMP_LanguageOpen.Text, IMG_LanguageOpen.Sprite) = ($"{language}", shown.buttonImage);
        // The rows were filled in OnInit, so this pass only moves the check mark.
        _languages!.Show(_languageInfoList, (row, _) => row.SetChecked(language));
    }
}

public sealed class OptionPopup : PopupBase<OptionPopup.PopupContext, OptionPopupView, PopupViewEmptyContext, OptionPopupView.EEvent>
{
    /// <summary>
    /// Each delegate may be missing, and a press then does nothing.
    /// </summary>
    public sealed class PopupContext : PopupContextBase
    {
        public Action<SystemLanguage>? LanguageChangedDuringPopup { get; set; }
        public Action? OnSignIn { get; set; }
        public Action? OnCoupon { get; set; }
        public Action? OnSupportCenter { get; set; }
        public Action<ESNSType>? OnFollow { get; set; }
        public Action? OnRestore { get; set; }
    }

    /// <summary>
    /// Runs ahead of GameLanguage.Current while the page is open. The legal pages use it too, so
    /// they open in the language just chosen, before the game has taken it.
    /// </summary>
    private SystemLanguage _selectedLanguage;

    protected override string ViewPrefabPath => "UI/OptionPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // Drops a choice that was not handed on, so each refresh starts from the language in use.
        _selectedLanguage = GameLanguage.Current;
        View.RefreshAllUI(_selectedLanguage);
        return true;
    }

    /// <summary>Another language is taken only now: whoever changes his mind on the page loses nothing.</summary>
    protected override void OnHide(bool skipAnim)
    {
        // Whoever picks another language and then the first one again ends with equal values, and
        // the game is not restarted.
        if (_selectedLanguage != GameLanguage.Current)
            Context.LanguageChangedDuringPopup?.Invoke(_selectedLanguage);
    }

    protected override void OnEvent(OptionPopupView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case OptionPopupView.EEvent.Click_Close:
                Hide();
                break;
            case OptionPopupView.EEvent.Click_Music:
                Invert(EOptionType.Music);
                break;
            case OptionPopupView.EEvent.Click_Sound:
                Invert(EOptionType.Sound);
                break;
            case OptionPopupView.EEvent.Click_Haptic:
                Invert(EOptionType.Haptic);
                break;
            case OptionPopupView.EEvent.Click_HighQuality:
                Invert(EOptionType.HighQuality);
                break;
            case OptionPopupView.EEvent.Click_Restore:
                Context.OnRestore?.Invoke();
                break;
            case OptionPopupView.EEvent.Click_SaveAccount:
                Context.OnSignIn?.Invoke();
                break;
            case OptionPopupView.EEvent.Click_Coupon:
                Context.OnCoupon?.Invoke();
                break;
            case OptionPopupView.EEvent.Click_SupportCenter:
                Context.OnSupportCenter?.Invoke();
                break;
            case OptionPopupView.EEvent.Click_Youtube:
                Follow(ESNSType.Youtube);
                break;
            case OptionPopupView.EEvent.Click_Tiktok:
                Follow(ESNSType.TikTok);
                break;
            case OptionPopupView.EEvent.Click_Insta:
                Follow(ESNSType.Instagram);
                break;
            case OptionPopupView.EEvent.Click_TermsOfService:
                LegalDocumentHelper.OpenTermsOfService(_selectedLanguage);
                break;
            case OptionPopupView.EEvent.Click_PrivacyPolicy:
                LegalDocumentHelper.OpenPrivacyPolicy(_selectedLanguage);
                break;
            case OptionPopupView.EEvent.Click_LanguageOpen:
                View.ToggleLanguages();
                break;
            // Without a language as its parameter the event matches no case and is ignored.
            case OptionPopupView.EEvent.Click_LanguageButton when param is SystemLanguage language:
                _selectedLanguage = language;
                break;
        }
    }

    /// <summary>
    /// The argument is worked out first: the option is inverted, and then its switch is drawn with
    /// the new value.
    /// </summary>
    private void Invert(EOptionType type) => View.RefreshOption(type, InvertOption(type));

    private void Follow(ESNSType page)
    {
        // Read before and after the call, since OnFollow returns nothing. False then true means it
        // has just been paid and is shown. True before means it was paid earlier, and false twice
        // means the page did not open. This works only as long as OnFollow sets the mark before it
        // returns.
        var isRewarded = IsRewarded(page);
        Context.OnFollow?.Invoke(page);
        if (!isRewarded && IsRewarded(page))
            View.ShowPaid(page);
    }
}
