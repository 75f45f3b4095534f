namespace Tallgrove.Services;

public enum EQualityLevel { High = 0, Medium = 1, Low = 2 }

/// <summary>What the player has chosen. There is no page to choose on yet.</summary>
public static class OptionManager
{
    public enum EOptionType { Unknown = 0, Music = 1, Sound = 2, Haptic = 3, HighQuality = 4 }

    private static Action<bool>? _onQualityChanged;

    public static event Action<EQualityLevel>? OnQualityLevelChanged;

    static OptionManager() => Restart.Register(() => (_onQualityChanged, OnQualityLevelChanged) = (null, null));

    public static void RegisterOnQualityChanged(Action<bool> listener) => _onQualityChanged += listener;
    public static void UnregisterOnQualityChanged(Action<bool> listener) => _onQualityChanged -= listener;

    public static bool GetOption(EOptionType type) => type switch
    {
        EOptionType.Music => !AudioManager.IsMuteBGM,
        EOptionType.Sound => !AudioManager.IsMuteSFX,
        EOptionType.Haptic => HapticHelper.Enabled,
        EOptionType.HighQuality => QualityHelper.CurrentQualityLevel != EQualityLevel.Low,
        _ => false,
    };

    /// <summary>The picture has another quality than before.</summary>
    internal static void TellQuality()
    {
        Guard.TellAll(_onQualityChanged, GetOption(EOptionType.HighQuality));
        Guard.TellAll(OnQualityLevelChanged, QualityHelper.CurrentQualityLevel);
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
}
