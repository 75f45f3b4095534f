namespace Tallgrove.Services;

public enum EQualityLevel { High = 0, Medium = 1, Low = 2 }

/// <summary>What the player has chosen, and the page to choose on.</summary>
public sealed class OptionManager : ManagerBase<OptionManager>
{
    public enum EOptionType { Unknown = 0, Music = 1, Sound = 2, Haptic = 3, HighQuality = 4 }

    private static Action<bool>? _onQualityChanged;
    private OptionSaveData? _optionSaveData;
    private OptionPopup? _optionPopup;
    private Action? _onLanguageChangeCallback;

    public static event Action<EQualityLevel>? OnQualityLevelChanged;

    /// <summary>Asked for on the command line: it holds until the player changes it, and is not saved.</summary>
    [Lasting] public static Quality? QualityOfThisRun { get; set; }

    static OptionManager() => Restart.Register(() => (_onQualityChanged, OnQualityLevelChanged) = (null, null));

    public static void RegisterOnQualityChanged(Action<bool> listener) => _onQualityChanged += listener;
    public static void UnregisterOnQualityChanged(Action<bool> listener) => _onQualityChanged -= listener;

    public static bool GetOption(EOptionType type)
    {
        switch (type)
        {
            case EOptionType.Music: return !AudioManager.IsMuteBGM;
            case EOptionType.Sound: return !AudioManager.IsMuteSFX;
            case EOptionType.Haptic: return HapticHelper.Enabled;
            case EOptionType.HighQuality: return QualityHelper.CurrentQualityLevel != EQualityLevel.Low;
            default:
                Log.Warning($"[OptionManager - GetOption] 옵션타입이 올바르지 않습니다. {type}");
                return false;
        }
    }

    public static void SetOptionManual(EOptionType type, bool isOn) => Instance?.OnSetOption(type, isOn);

    /// <summary>The new value.</summary>
    public static bool InvertOption(EOptionType type)
    {
        var isOn = !GetOption(type);
        SetOptionManual(type, isOn);
        return isOn;
    }

    /// <param name="onRebootGame">After another language was chosen.</param>
    public static void ShowOptionPopup(Action? onRebootGame) => Instance?.OnShowOptionPopup(onRebootGame);

    protected override bool OnPreInit() => SaveDataManager.TryGetData(ref _optionSaveData);

    protected override bool OnPostInit()
    {
        if (QualityOfThisRun is null)
            ApplyQuality(_optionSaveData!.IsHighQualityOn);
        return true;
    }

    protected override void OnRelease() => PopupManager.DestroyPopup(ref _optionPopup);

    private static void ApplyQuality(bool isHigh)
    {
        QualityHelper.SetHighQuality(isHigh);
        Guard.TellAll(_onQualityChanged, isHigh);
        Guard.TellAll(OnQualityLevelChanged, QualityHelper.CurrentQualityLevel);
    }

    private void OnSetOption(EOptionType type, bool isOn)
    {
        switch (type)
        {
            case EOptionType.Music: AudioManager.IsMuteBGM = !isOn; break;
            case EOptionType.Sound: AudioManager.IsMuteSFX = !isOn; break;
            case EOptionType.Haptic: HapticHelper.Enabled = isOn; break;
            case EOptionType.HighQuality:
                QualityOfThisRun = null;
                (_optionSaveData!.IsHighQualityOn, _optionSaveData.IsManualChangedQuality) = (isOn, true);
                ApplyQuality(isOn);
                _optionSaveData.ReserveSave();
                break;
            default: Log.Warning($"[OptionManager - SetOption] 옵션타입이 올바르지 않습니다. {type}"); break;
        }
    }

    private void OnShowOptionPopup(Action? onRebootGame)
    {
        var context = new OptionPopup.PopupContext { LanguageChangedDuringPopup = ChangeLanguage, OnRestore = HandleRestore };
        if (_optionPopup is null && !PopupManager.TryCreatePopup(context, out _optionPopup) || _optionPopup!.IsShowing)
            return;
        _onLanguageChangeCallback = onRebootGame;
        _optionPopup.Show();
    }

    /// <summary>Names and amounts are written in many places: the game begins again, in the new language.</summary>
    private void ChangeLanguage(SystemLanguage language)
    {
        FontManager.ChangeLanguage(language);
        UserManager.ConvertResource(saveIfChanged: false);
        if (ProgramLoader.IsLoaded)
            SaveDataManager.FlushAllDatas();
        Guard.TellAll(_onLanguageChangeCallback);
    }

    /// <summary>It answers within seconds, whatever the store does.</summary>
    private static void HandleRestore()
    {
        SimpleLoading.ShowPartsOfScreen();
        PurchaseHelper.TryRestore(SimpleLoading.HidePartsOfScreen, forced: true);
    }
}

public static class QualityHelper
{
    public static EQualityLevel CurrentQualityLevel => Graphics.Quality switch
    {
        Quality.High => EQualityLevel.High,
        Quality.Medium => EQualityLevel.Medium,
        _ => EQualityLevel.Low,
    };

    public static void SetHighQuality(bool isHigh) =>
        Graphics.Quality = !isHigh ? Quality.Low : RemoteConfig.AB_QS.RemoteConfigAsString() == "1" ? Quality.Medium : Quality.High;
}
