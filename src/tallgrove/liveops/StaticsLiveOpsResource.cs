/*
 * Turns raw resource rows into groups, one for each event's set, and plays the sounds among them.
 * Each row becomes a LiveOpsResourceDef; GenerateGroup first reports doubtful rows and then builds
 * the LiveOpsResourceGroup, which files rows by resource key and also gathers sound keys into a
 * LiveOpsAudioInst for each EAudio. Callers fetch rows through the group or let it play a sound,
 * where the LiveOpsAudioInst picks one and keeps the pause.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.LiveOps;

public sealed class LiveOpsResourceDef : DefBase<LiveOpsResourceData>
{
    public LiveOpsResourceDef(LiveOpsResourceData rawData)
        : base(rawData)
    {
        // A number outside the enum is only logged; the row keeps Unknown, and the group leaves it
        // out.
        if (Enum.IsDefined((ELiveOpsResourceKey)rawData.resource_key))
            ResourceKey = (ELiveOpsResourceKey)rawData.resource_key;
        else
            Log.Error(
                $"[{nameof(LiveOpsResourceDef)}] ID({ID}) : resource_key({rawData.resource_key})은 {nameof(ELiveOpsResourceKey)}에 정의되지 않은 값입니다. 시트를 확인해주세요."
            );
    }

    public int GroupID => _rawData.group_id;
    public int Index => _rawData.index;
    public string PrefabPath => _rawData.prefab_path;
    /// <summary>
    /// Sound rows carry their key in the same column that holds the prefab path of other rows.
    /// </summary>
    public string SoundKey => _rawData.prefab_path;
    public ELiveOpsResourceKey ResourceKey { get; } = ELiveOpsResourceKey.Unknown;
}

/// <summary>All that one event needs, by what it is for.</summary>
public sealed class LiveOpsResourceGroup
{
    private readonly int _groupID;
    private readonly Dictionary<ELiveOpsResourceKey, List<LiveOpsResourceDef>> _dict = [];
    private readonly Dictionary<EAudio, LiveOpsAudioInst> _audioDict = [];

    public LiveOpsResourceGroup(int groupID, IEnumerable<LiveOpsResourceDef> defs)
    {
        _groupID = groupID;
        // Sorted here, so that each list is in order of Index, whatever the order of the rows.
        foreach (var def in defs.Where(static def => def.ResourceKey != ELiveOpsResourceKey.Unknown).OrderBy(static def => def.Index))
        {
            _dict.AddTo(def.ResourceKey, def);
            // Three rows with Hunting_Sound_Die_Enemy make one LiveOpsAudioInst with three sounds
            // under Die_Enemy. The rows stay in _dict too.
            if (def.ResourceKey.GetAudioType() is var audio and not EAudio.None)
                _audioDict.GetOrAdd(audio, static _ => new LiveOpsAudioInst()).AddSoundKey(def.SoundKey);
        }
    }

    /// <summary>Nothing and a line in the log when the group lacks it.</summary>
    public IReadOnlyList<LiveOpsResourceDef>? this[ELiveOpsResourceKey key]
    {
        get
        {
            if (_dict.TryGetValue(key, out var defs))
                return defs;
            Log.Error($"[{nameof(LiveOpsResourceGroup)}] group({_groupID})에 존재하지 않는 리소스 키({key})입니다.");
            return null;
        }
    }

    public LiveOpsAudioInst? this[EAudio audio] => _audioDict.GetValueOrDefault(audio);

    /// <summary>Nothing when the group lacks it.</summary>
    public void Play(EAudio audio, float volume = 1, bool useInterval = true) => this[audio]?.PlayWithRandom(volume, useInterval);

    /// <summary>
    /// For resources that may be absent: unlike the indexer, it logs nothing.
    /// </summary>
    public bool TryGetResourceDefs(ELiveOpsResourceKey key, [NotNullWhen(true)] out IReadOnlyList<LiveOpsResourceDef>? defs)
    {
        defs = _dict.GetValueOrDefault(key);
        return defs is { Count: > 0 };
    }

    /// <summary>
    /// Looks for the Index written in the row, not the place in the list: with rows 1 and 2, index
    /// 0 finds nothing.
    /// </summary>
    public LiveOpsResourceDef? Get(ELiveOpsResourceKey key, int index) => _dict.GetValueOrDefault(key)?.Find(def => def.Index == index);
}

public sealed class StaticsLiveOpsResource
    : StaticsBaseWithGroups<StaticsLiveOpsResource, LiveOpsResourceDef, LiveOpsResourceData, LiveOpsResourceGroup>
{
    private const int EVENT = 1000;

    protected override LiveOpsResourceDef GenerateDef(LiveOpsResourceData rawData) => new(rawData);

    protected override int GroupOf(LiveOpsResourceDef def) => def.GroupID;

    protected override LiveOpsResourceGroup GenerateGroup(int groupID, IEnumerable<LiveOpsResourceDef> defs)
    {
        // Unknown rows are taken out beforehand: -1 / 1000 is 0, so they would be reported as
        // belonging to another event.
        Check(groupID, [.. defs.Where(static def => def.ResourceKey != ELiveOpsResourceKey.Unknown)]);
        return new LiveOpsResourceGroup(groupID, defs);
    }

    /// <summary>
    /// Only reports; the group is built from the same rows either way.
    /// </summary>
    private static void Check(int groupID, List<LiveOpsResourceDef> defs)
    {
        var known = new HashSet<(ELiveOpsResourceKey, int)>();
        foreach (var def in defs)
        {
            if (!known.Add((def.ResourceKey, def.Index)))
                Complain($"resource_key({def.ResourceKey}) · index({def.Index}) 가 중복입니다.", def);
            // The first row sets the event: after 1101 (1) a 2201 (2) is reported, while 1905 (1)
            // fits.
            if ((int)def.ResourceKey / EVENT != (int)defs[0].ResourceKey / EVENT)
                Complain($"다른 이벤트의 resource_key({def.ResourceKey}) 가 섞여 있습니다.", def);
        }

        void Complain(string what, LiveOpsResourceDef def) =>
            Log.Error($"[{nameof(StaticsLiveOpsResource)}] group({groupID}) 에 {what} ID: {def.ID}. 시트를 확인해주세요.");
    }
}

/// <summary>Plays one of several sounds, and never the same twice in a row if there is another.</summary>
public sealed class LiveOpsAudioInst
{
    private const float AUDIO_INTERVAL = 0.5f;

    private readonly List<string> _soundKeys = [];
    private double _lastPlayAudio;
    /// <summary>
    /// Place of the last sound in _soundKeys; -1 until one has been played, so that the first pick
    /// is among all.
    /// </summary>
    private int _played = -1;

    public void AddSoundKey(string soundKey) => _soundKeys.Add(soundKey);

    /// <param name="useInterval">At most every half second.</param>
    public void PlayWithRandom(float volume, bool useInterval)
    {
        // The pause counts from the last sound of this instance, also one played without
        // useInterval.
        if (_soundKeys.Count == 0 || useInterval && Time.Now < _lastPlayAudio + AUDIO_INTERVAL)
            return;
        var hasChoice = _played >= 0 && _soundKeys.Count > 1;
        // Draws from one fewer and steps over the last one. With three sounds and 1 played last,
        // the draw is 0 or 1: 0 stays 0, and 1 becomes 2.
        var next = Dice.Range(0, _soundKeys.Count - (hasChoice ? 1 : 0));
        _played = hasChoice && next >= _played ? next + 1 : next;
        _lastPlayAudio = Time.Now;
        AudioHelper.PlaySFX(_soundKeys[_played], volume);
    }
}
