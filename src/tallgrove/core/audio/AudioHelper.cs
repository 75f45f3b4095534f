/*
 * Turns a key of the sound table into something heard: the key gives a path, the path a loaded
 * clip, and AudioManager plays that clip. Loaded clips stay in one shared dictionary, each with
 * its running plays and the earliest time of its next one; effects must pass these two limits,
 * music does not. A view goes through SoundMap, which knows the loudness and pitch it wants. Init
 * has to run before buttons and timelines are heard.
 */
using System.Collections;

namespace Tallgrove.Core;

public sealed class SoundDef(SoundData rawData) : DefBase<SoundData>(rawData)
{
    public string Path => _rawData.path;
}

public sealed class StaticsSound : StaticsBase<StaticsSound, SoundDef, SoundData>
{
    protected override DataBase.TYPE_BY PriorityManagementType => DataBase.TYPE_BY.KEY;

    protected override SoundDef GenerateDef(SoundData rawData) => new(rawData);
}

/// <summary>How the game plays everything: by a key of the sound table. A burst of one sound cannot take all sources.</summary>
public static class AudioHelper
{
    public const string SILENT_BUTTON = "none";

    private const float AUDIO_INTERVAL = 0.066f;
    /// <summary>
    /// With one start per 0.066 seconds, a sound of one second at normal pitch overlaps itself
    /// about 16 times at most. This limit is therefore met by loops, delayed plays and sounds
    /// longer than about two seconds.
    /// </summary>
    private const int MAX_PLAY_COUNT = 30;

    private sealed class Known(Sound clip)
    {
        public readonly Sound Clip = clip;
        public readonly List<AudioPlayInfo> Plays = [];
        public double NextPlayableAt;
    }

    private static readonly Dictionary<string, Known> s_known = Restart.Emptied(new Dictionary<string, Known>());
    private static bool _isSFXSuppressed;

    static AudioHelper() => Restart.Register(() => _isSFXSuppressed = false);

    public static float SfxReplayInterval => AUDIO_INTERVAL;

    /// <summary>From then on buttons and timelines are heard by themselves.</summary>
    public static void Init()
    {
        Button.Pressed += static button =>
        {
            if (button.Sound != SILENT_BUTTON)
                PlaySFX(button.Sound == "" ? SoundData.Button_Click : button.Sound);
        };
        TimelinePlayer.AnySoundWanted += static sound => PlaySFX(sound);
    }

    /// <summary>For a moment, whatever the player has chosen.</summary>
    public static void SetSuppressSFX(bool isSuppressed) => _isSFXSuppressed = isSuppressed;

    public static AudioPlayInfo PlaySFX(string? key, float volume = 1, float pitch = 1, bool loop = false, float delay = 0) =>
        _isSFXSuppressed ? default : Play(key, volume, pitch, loop, delay);

    /// <summary>One sound several times. Of those that are ordered at once only the first is heard.</summary>
    /// <param name="delay">Before each.</param>
    public static IEnumerator Co_PlayRow(string key, float volume, int count, double interval, float delay = 0)
    {
        // An interval below AUDIO_INTERVAL loses plays: at 0.05 the second comes too early, and
        // the third, 0.1 after the first, is heard again.
        for (var i = 0; i < count; i++)
        {
            PlaySFX(key, volume, delay: delay);
            yield return CoroutineUtil.WaitForSecondsUnscaled(interval);
        }
    }

    /// <summary>Of a film, while the field is silent.</summary>
    public static AudioPlayInfo PlayFilmSFX(string? key) => Play(key, 1, 1, loop: false, 0);

    private static AudioPlayInfo Play(string? key, float volume, float pitch, bool loop, float delay)
    {
        if (AudioManager.IsMuteSFX || string.IsNullOrEmpty(key) || Find(key, nameof(PlaySFX)) is not { } sound)
            return default;
        // Finished plays go first, or they would count towards the limit. A refused play is
        // dropped, not queued: after a start at 10.0 a call at 10.05 gets an empty play.
        sound.Plays.RemoveAll(static play => !play.IsPlaying);
        if (sound.Plays.Count >= MAX_PLAY_COUNT || Time.Now < sound.NextPlayableAt)
            return default;
        var info = AudioManager.PlaySFX(sound.Clip, volume, pitch, loop, delay);
        sound.Plays.Add(info);
        sound.NextPlayableAt = Time.Now + AUDIO_INTERVAL;
        return info;
    }

    /// <summary>
    /// An empty key leaves the running tune alone. An unknown key becomes a null clip, and that
    /// stops the tune, since AudioManager stops before it looks at the clip.
    /// </summary>
    public static AudioPlayInfo PlayBGM(string? key, float volume = 1, float pitch = 1, bool loop = true, float delay = 0) =>
        string.IsNullOrEmpty(key) ? default : AudioManager.PlayBGM(Find(key, nameof(PlayBGM))?.Clip, volume, pitch, loop, delay);

    /// <summary>
    /// Plays and waiting times go with the clips, so both limits begin anew; what already sounds is
    /// not stopped.
    /// </summary>
    public static void ClearAudioClipCache() => s_known.Clear();

    private static Known? Find(string key, string caller)
    {
        if (s_known.TryGetValue(key, out var known))
            return known;
        var path = StaticsSound.Get(key)?.Path;
        if (string.IsNullOrEmpty(path))
        {
            Log.Warning($"[AudioHelper - {caller}] SoundData key is not registered: {key}");
            return null;
        }
        // Only success is remembered; a key that failed is looked up and warned about again at the
        // next call.
        if (ResourceLoader.Load<Sound>(path) is { } clip)
            return s_known[key] = new Known(clip);
        Log.Warning($"[AudioHelper - {caller}] Failed to load AudioClip from path: {path}");
        return null;
    }
}

/// <summary>The sounds of one view, each with its loudness and pitch.</summary>
public sealed class SoundMap
{
    public sealed class Entry
    {
        [Set]
        public string SoundKey = "";

        [Set]
        public float Volume = 1;

        [Set]
        public float Pitch = 1;
    }

    [Set]
    private List<Entry> _entries = [];
    private Dictionary<string, Entry>? _dict;

    public Entry? GetEntry(string soundKey) => (_dict ??= MakeDict()).GetValueOrDefault(soundKey);

    public void PlaySFX(string soundKey)
    {
        if (GetEntry(soundKey) is { } entry)
            AudioHelper.PlaySFX(entry.SoundKey, entry.Volume, entry.Pitch);
    }

    public void PlaySFX(string soundKey, float volume, float pitch, bool loop = false, float delay = 0)
    {
        // The entry only proves that the view knows the sound; its own loudness and pitch give way
        // to those of the caller.
        if (GetEntry(soundKey) is { } entry)
            AudioHelper.PlaySFX(entry.SoundKey, volume, pitch, loop, delay);
    }

    private Dictionary<string, Entry> MakeDict()
    {
        var dict = new Dictionary<string, Entry>();
        // Of two entries with one key the first wins; entries without a key are left out in
        // silence.
        foreach (var entry in _entries)
            if (entry.SoundKey.Length > 0 && !dict.TryAdd(entry.SoundKey, entry))
                Log.Warning($"[SoundMap] 중복 SoundKey가 존재합니다: {entry.SoundKey}");
        return dict;
    }
}
