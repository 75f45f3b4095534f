/*
 * Keeps one tune running for the kind of place the player is in and controls its loudness. Play
 * looks the type up in a table asset, hands the sound key to AudioHelper and keeps the returned
 * play with its type, so asking for the same type again changes nothing. Volume changes go
 * straight to that play or through a fade routine, and a new change ends the fade before it.
 * Suppression lies on top: the tune goes on at volume zero until it is lifted.
 */
using System.Collections;

namespace Tallgrove.Core;

public enum EBGMType
{
    Unknown = -1,
    Stage_1 = 1,
    Stage_2 = 2,
    Stage_3 = 3,
    Stage_4 = 4,
    Stage_5 = 5,
    Stage_6 = 6,
    Stage_7 = 7,
    Stage_8 = 8,
    Stage_5_2 = 100,
}

/// <summary>Which tune each kind of place has.</summary>
public sealed class BGMTableSO
{
    public sealed class BGMInfo
    {
        [Set]
        public EBGMType BGMType = EBGMType.Unknown;

        [Set]
        public string SoundKey = "";

        [Set]
        public float Volume = 1;
    }

    [Set]
    private List<BGMInfo> _infos = [];

    public BGMInfo? GetBGMInfo(EBGMType type)
    {
        var info = _infos.Find(info => info.BGMType == type);
        if (info is null)
            Log.Warning($"[BGMTableSO - GetInfo] 해당 타입({type})에 대응되는 BGMInfo가 존재하지 않습니다.");
        return info;
    }
}

/// <summary>The music of the place where the player is.</summary>
public static class BGMManager
{
    private const string TABLE_PATH = "BGM/BGMTableSO";
    private const float CHANGE_VOLUME_DURATION = 0.25f;

    private static readonly LogClassPrinter _log = new("BGMManager", "ACD568");

    private static BGMTableSO? _tableSO;
    private static EBGMType _currentBGMType = EBGMType.Unknown;
    private static AudioPlayInfo _playInfo;
    private static Routine? _volumeChangeCoroutine;
    private static bool _isSuppressed;

    static BGMManager() =>
        Restart.Register(() =>
        {
            (_tableSO, _currentBGMType, _playInfo) = (null, EBGMType.Unknown, default);
            (_volumeChangeCoroutine, _isSuppressed) = (null, false);
        });

    public static void Init()
    {
        // Loaded once; after a failure the next lookup tries again, as FindInfo calls this each
        // time.
        _tableSO ??= Assets.Load<BGMTableSO>(TABLE_PATH);
        if (_tableSO is null)
            _log.Error(nameof(Init), $"TABLE_PATH({TABLE_PATH})가 유효하지 않습니다.");
    }

    public static void Play(EBGMType type)
    {
        if (type == _currentBGMType || FindInfo(type, nameof(Play)) is not { } info)
            return;
        // A fade writes to whatever play is current, so the old one must end before the new tune
        // takes its place.
        StopVolumeChange();
        // A suppressed tune starts at zero instead of not at all, so RestoreVolume later finds a
        // running play to bring up.
        var play = AudioHelper.PlayBGM(info.SoundKey, _isSuppressed ? 0 : info.Volume);
        if (!play.IsPlaying)
        {
            (_playInfo, _currentBGMType) = (default, EBGMType.Unknown); // the old tune has stopped: going back shall bring it again
            return;
        }
        (_playInfo, _currentBGMType) = (play, type);
        _log.Log(nameof(Play), $"BGM 변경 ({type})");
    }

    public static void Stop()
    {
        StopVolumeChange();
        _playInfo.Stop();
        (_playInfo, _currentBGMType) = (default, EBGMType.Unknown);
        _log.Log(nameof(Stop), "BGM 중단");
    }

    public static void Mute(bool immediately) => SetVolume(0, immediately);

    public static void RestoreVolume(bool immediately)
    {
        // Suppression holds against this call until SetSuppressed(false), and the target comes
        // from the table, not from the volume before Mute.
        if (!_isSuppressed && _playInfo.IsPlaying && FindInfo(_currentBGMType, nameof(RestoreVolume)) is { } info)
            SetVolume(info.Volume, immediately);
    }

    /// <summary>Silent whatever plays, until it is released.</summary>
    public static void SetSuppressed(bool isSuppressed)
    {
        if (_isSuppressed == isSuppressed)
            return;
        // Set before the call below, as RestoreVolume does nothing while the flag is up.
        _isSuppressed = isSuppressed;
        if (isSuppressed)
            Mute(immediately: true);
        else
            RestoreVolume(immediately: false);
    }

    public static void ChangeVolumeWithLerp(float target)
    {
        StopVolumeChange();
        // Starts from the present volume, so a fade that replaces another continues without a
        // jump. With nothing playing it reads 0 and its writes are ignored.
        _volumeChangeCoroutine = Application.StartRoutine(Co_Fade(_playInfo.Volume, target));
    }

    public static void StopVolumeChange() => _volumeChangeCoroutine?.Stop();

    private static void SetVolume(float volume, bool immediately)
    {
        if (!immediately)
        {
            ChangeVolumeWithLerp(volume);
            return;
        }
        StopVolumeChange();
        _playInfo.Volume = volume;
    }

    private static BGMTableSO.BGMInfo? FindInfo(EBGMType type, string function)
    {
        Init();
        var info = _tableSO?.GetBGMInfo(type);
        // Without a table Init has already logged an error, so only a missing row is reported
        // here.
        if (_tableSO is not null && info is null)
            _log.Warning(function, $"bgmType({type})에 대응되는 BGM정보가 Table에 존재하지 않습니다. Table 경로 : {TABLE_PATH}");
        return info;
    }

    private static IEnumerator Co_Fade(float start, float target) =>
        ViewUtil.Run(CHANGE_VOLUME_DURATION, share => _playInfo.Volume = float.Lerp(start, target, share), isScaled: true);
}
