/*
 * Requests to vibrate are checked against the player's stored choice, then handed to Device. With
 * no Device set they do nothing there, though the times and the flag kept here still change. A
 * one-shot that is let through and a new continuous vibration both end the continuous one first,
 * which the flag remembers. The callback given to Restart clears Device, so it must be set again
 * afterwards.
 */
namespace Tallgrove.Core;

public enum HapticPreset
{
    LightImpact,
    MediumImpact,
}

/// <summary>What the device can do with its motor. None on a desktop.</summary>
public interface IHaptics
{
    void Play(HapticPreset preset);
    void PlayConstant(float intensity, float sharpness, float seconds);
    void Stop();
}

/// <summary>Makes the device vibrate, if it can and the player likes it.</summary>
public static class HapticHelper
{
    public enum EContinuousType
    {
        Default = 0,
    }

    public readonly record struct ContinuousInfo(float Intensity, float Sharpness);

    private const string KEY_ENABLE = "hh_e";
    /// <summary>
    /// Added to Time.Now for each preset by itself: a LightImpact played at 10 drops further ones
    /// until 10.066, while MediumImpact may still play.
    /// </summary>
    private const float HAPTIC_INTERVAL = 0.066f;

    private static readonly Dictionary<EContinuousType, ContinuousInfo> _continuousInfoSet = new()
    {
        [EContinuousType.Default] = new(0.4f, 0.6f),
    };
    private static readonly Dictionary<HapticPreset, double> _nextPlayableAtDict = Restart.Emptied(new Dictionary<HapticPreset, double>());
    private static bool _isPlayingContinuous;
    /// <summary>
    /// -1 means not read yet; the first use of Enabled replaces it with the stored number, which is
    /// 1 if nothing was stored.
    /// </summary>
    private static int _enabledHaptic = -1;

    public static IHaptics? Device { get; set; }

    static HapticHelper() => Restart.Register(() => (Device, _isPlayingContinuous, _enabledHaptic) = (null, false, -1));

    public static bool Enabled
    {
        get
        {
            if (_enabledHaptic < 0)
                _enabledHaptic = Preferences.GetInt(KEY_ENABLE, 1);
            return _enabledHaptic == 1;
        }
        set
        {
            // Asking the getter first loads the stored choice, so setting the same value again
            // writes nothing.
            if (Enabled == value)
                return;
            _enabledHaptic = value ? 1 : 0;
            Preferences.Set(KEY_ENABLE, _enabledHaptic);
        }
    }

    public static void PlayOneshot(HapticPreset preset)
    {
        if (!Enabled || Time.Now < _nextPlayableAtDict.GetValueOrDefault(preset))
            return;
        StopContinuous();
        Device?.Play(preset);
        _nextPlayableAtDict[preset] = Time.Now + HAPTIC_INTERVAL;
    }

    public static void PlayContinuous(EContinuousType type, float duration)
    {
        if (!Enabled)
            return;
        StopContinuous();
        // An unknown type still ends the running vibration, because the stop comes before this
        // lookup.
        if (!_continuousInfoSet.TryGetValue(type, out var info))
            return;
        Device?.PlayConstant(info.Intensity, info.Sharpness, duration);
        _isPlayingContinuous = true;
    }

    public static void StopContinuous()
    {
        // Without a continuous vibration no Stop is sent, so a one-shot does not cut off the
        // one-shot before it. The flag stays set when the duration has run out.
        if (!_isPlayingContinuous)
            return;
        StopAllHaptic();
        _isPlayingContinuous = false;
    }

    public static void StopAllHaptic() => Device?.Stop();
}
