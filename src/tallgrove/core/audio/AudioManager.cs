/*
 * Owns the scene objects that make sound: one source for music, a pool for effects, and the
 * listener. Sounds come in as paths, which go through the cache, or as loaded clips; both ways end
 * in the private Play, which sets up a source, starts it and files the resulting AudioPlayInfo in
 * a play list so that it can be stopped by key. Static members reach the one object through
 * Instance, which creates it when it is missing.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>One source for music, many for effects, and the player's two switches.</summary>
public sealed class AudioManager : BehaviourBase
{
    private const string KEY_MUTE_BGM = "IsMuteBGM";
    private const string KEY_MUTE_SFX = "IsMuteSFX";
    private const int SOURCES = 64;
    private const int CLEAR_CONDITION = 64;
    private const int CLEAR_TARGET = 32;

    /// <summary>For plays that nobody will want to stop by name.</summary>
    private static readonly object s_anybody = typeof(AudioManager);
    private static AudioManager? _instance;

    private readonly List<AudioSource> _sfxPool = [];
    private readonly AudioPlayList _playList = new();
    private AudioListener _listener = null!;
    private AudioSource _bgm = null!;
    private CacheAudio _cachedAudio = null!;
    private Routine? _coroutinePlayBGMList;
    private Routine? _coroutineListenerAutoPositioning;
    private int _lastPlayedIndex = -1;

    static AudioManager() => Restart.Register(() => _instance = null);

    private static AudioManager Instance
    {
        get
        {
            // Builds the object with the default numbers if nobody has called Init, so an Init
            // with other numbers counts only before the first use of a member that goes through
            // here.
            if (!_instance.Exists())
                Init(SOURCES, CLEAR_CONDITION, CLEAR_TARGET);
            return _instance!;
        }
    }

    public static void Init(int effectSources, int clearCondition, int clearTarget)
    {
        if (_instance.Exists())
            return;
        _instance = new SceneObject(nameof(AudioManager)).Add<AudioManager>();
        _instance.Object.KeepWhenScenesChange();
        _instance._cachedAudio = new CacheAudio(clearCondition, clearTarget);
        _instance._listener = new SceneObject("Listener", _instance.Object).Add<AudioListener>();
        _instance._bgm = new SceneObject("BGM", _instance.Object).Add<AudioSource>();
        _instance._bgm.IsMuted = IsMuteBGM;
        var pool = new SceneObject("SFXPool", _instance.Object);
        for (var i = 0; i < effectSources; i++)
        {
            var source = new SceneObject($"SFX_{i:00}", pool).Add<AudioSource>();
            source.IsMuted = IsMuteSFX;
            _instance._sfxPool.Add(source);
        }
    }

    public static bool IsMuteBGM
    {
        get => Preferences.GetInt(KEY_MUTE_BGM) == 1;
        set
        {
            Preferences.Set(KEY_MUTE_BGM, value ? 1 : 0);
            Instance._bgm.IsMuted = value;
        }
    }

    public static bool IsMuteSFX
    {
        get => Preferences.GetInt(KEY_MUTE_SFX) == 1;
        set
        {
            Preferences.Set(KEY_MUTE_SFX, value ? 1 : 0);
            foreach (var source in Instance._sfxPool)
                source.IsMuted = value;
        }
    }

    public static bool IsPlayingBGM => Instance._bgm.IsPlaying;

    public static bool CacheAudio(string path) => Instance._cachedAudio.Cache(path);

    public static void ClearAudio_BasedOnPriority(int remaining) => Instance._cachedAudio.ClearAudio_BasedOnPriority(remaining);

    public static void ClearAudio_All()
    {
        // Stopped first, because the cache then forgets its clips without asking whether they are
        // still played.
        StopAudio_All();
        Instance._cachedAudio.ClearAudio_All();
    }

    /// <summary>Always from the beginning.</summary>
    public static AudioPlayInfo PlayBGM(string path, float volume = 1, float pitch = 1, bool loop = true, float delay = 0)
    {
        var manager = Instance;
        var info = PlayBGM(manager._cachedAudio.Get(path), volume, pitch, loop, delay);
        // Chained only after the play has begun: the cache takes a source as playing its clip only
        // while the source holds that clip and runs.
        if (info.Source.Exists())
            manager._cachedAudio.Chain(path, manager._bgm);
        return info;
    }

    public static AudioPlayInfo PlayBGM(Sound? clip, float volume = 1, float pitch = 1, bool loop = true, float delay = 0)
    {
        var manager = Instance;
        // The list routine has to end before the source stops; otherwise it would take the silence
        // for the end of a tune and start its next one. A null clip thus means silence and an
        // empty play.
        manager.ReleaseCoroutine(ref manager._coroutinePlayBGMList);
        manager._bgm.Stop();
        return clip is null ? default : manager.Play(s_anybody, manager._bgm, clip, volume, pitch, loop, delay);
    }

    /// <summary>One after another; those that cannot be played are left out.</summary>
    public static AudioPlayInfo PlayBGMList(IEnumerable<string> paths, float volume = 1, float pitch = 1, bool loop = true)
    {
        var manager = Instance;
        // ToList loads the clips now, before the old list is given up. Empty paths are dropped
        // before the cache sees them, failed loads by OfType.
        var clips = paths.Where(static path => !string.IsNullOrEmpty(path)).Select(manager._cachedAudio.Get).OfType<Sound>().ToList();
        manager.ReleaseCoroutine(ref manager._coroutinePlayBGMList);
        if (clips.Count == 0)
            return default;
        manager._coroutinePlayBGMList = manager.StartRoutine(manager.Co_PlayList(clips, volume, pitch, loop));
        return new AudioPlayInfo(manager._bgm, 0);
    }

    public static void StopBGMList()
    {
        Instance.ReleaseCoroutine(ref Instance._coroutinePlayBGMList);
        Instance._bgm.Stop();
    }

    public static AudioPlayInfo PlaySFX(
        string path,
        float volume = 1,
        float pitch = 1,
        bool loop = false,
        float delay = 0,
        PlayOption3D option = default,
        object? key = null
    )
    {
        var info = PlaySFX(Instance._cachedAudio.Get(path), volume, pitch, loop, delay, option, key);
        if (info.Source.Exists())
            Instance._cachedAudio.Chain(path, info.Source);
        return info;
    }

    /// <summary>Nothing that plays is cut off for it: when all sources are busy, it is not heard.</summary>
    public static AudioPlayInfo PlaySFX(
        Sound? clip,
        float volume = 1,
        float pitch = 1,
        bool loop = false,
        float delay = 0,
        PlayOption3D option = default,
        object? key = null
    )
    {
        // The clip is checked before a source is looked for, so a missing one neither moves the
        // round of the pool nor warns about busy sources. A source keeps the settings of its last
        // play, therefore an option is applied each time; the empty one is replaced by the
        // default, with distances from 1 to 500.
        var manager = Instance;
        if (clip is null || !manager.GetSource().Exists(out var source))
            return default;
        (option == PlayOption3D.Empty ? PlayOption3D.GenerateDefaultOption() : option).ApplyOption(source);
        return manager.Play(key ?? s_anybody, source, clip, volume, pitch, loop, delay);
    }

    /// <summary>
    /// The list holds music as well as effects, so both end.
    /// </summary>
    public static void StopAudio_All() => Instance._playList.StopAudio_All();

    public static void StopAudio_TargetKey(object key) => Instance._playList.StopAudio_TargetKey(key);

    public static void StopAudio_PlayInfo(AudioPlayInfo info) => info.Stop();

    public static void SetListener_Position(Vector3 position) => Instance._listener.Object.Position = position;

    /// <summary>As long as it exists.</summary>
    public static void SetListener_AutoPositioning(SceneObject? target) =>
        Instance.SwapCoroutine(ref Instance._coroutineListenerAutoPositioning, Instance.Co_Follow(target));

    /// <summary>A desktop mixes all programs by itself.</summary>
    public static void SetMixWithOthers(bool mixes) => Log.Info($"[AudioManager] SetMixWithOthers: {mixes}");

    private AudioPlayInfo Play(object key, AudioSource source, Sound clip, float volume, float pitch, bool loop, float delay)
    {
        (source.Sound, source.Volume, source.Pitch, source.Loops) = (clip, volume, pitch, loop);
        source.Play(delay);
        // Made after the source is set up, since it takes clip, pitch and looping from it; made
        // earlier, it would describe the sound before.
        var info = new AudioPlayInfo(source, delay);
        _playList.AddPlayDict(key, info);
        return info;
    }

    private AudioSource? GetSource()
    {
        for (var i = 1; i <= _sfxPool.Count; i++)
        {
            // Begins behind the source used last, so that sources take turns: with 64 of them,
            // index 63 is followed by (63 + 1) % 64 = 0, and the initial -1 also leads to 0. With
            // an empty pool the loop does not run, so nothing is divided by zero.
            var index = (_lastPlayedIndex + i) % _sfxPool.Count;
            if (_sfxPool[index].IsPlaying)
                continue;
            _lastPlayedIndex = index;
            return _sfxPool[index];
        }
        Log.Warning("[AudioManager - GetSource] Need more SFX's Source !");
        return null;
    }

    private IEnumerator Co_PlayList(List<Sound> clips, float volume, float pitch, bool loop)
    {
        do foreach (var clip in clips)
        {
            // Not looped by the source itself, or the wait below would not end; loop repeats the
            // whole list instead.
            Play(s_anybody, _bgm, clip, volume, pitch, false, 0);
            while (_bgm.IsPlaying)
                yield return null;
            yield return null; // also without a single playable one the game goes on
        }
        while (loop);
    }

    private IEnumerator Co_Follow(SceneObject? target)
    {
        if (!target.Exists())
            Log.Warning("[AudioManager - CoroutineListener_AutoPositioning] Target is null !");
        // Once the target is gone the routine ends and the listener stays at its last position; a
        // null target ends it at once.
        while (target.Exists())
        {
            _listener.Object.Position = target.Position;
            yield return null;
        }
    }
}
