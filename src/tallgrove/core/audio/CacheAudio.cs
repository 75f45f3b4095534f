/*
 * Loads clips by path and holds them until room is needed. Each entry counts its plays and
 * remembers the sources that played it; when the limit is near, those with the fewest plays are
 * dropped first and those still heard are kept. Chain has to follow a started play, or the play
 * does not count.
 */
namespace Tallgrove.Core;

/// <summary>Sounds by path. When there are many, those that nobody plays and few have played are forgotten.</summary>
public sealed class CacheAudio(int autoClearCondition, int autoClearTargetCount)
{
    private sealed class ClipInfo(Sound clip)
    {
        private readonly List<AudioSource> _chain = [];

        public Sound Clip => clip;
        public uint Priority { get; private set; }
        public bool HasValidChain => _chain.Exists(source => source.Exists() && source.IsPlaying && source.Sound == clip);

        public void Chain(AudioSource source)
        {
            _chain.RemoveAll(old => !old.Exists() || !old.IsPlaying || old.Sound != clip);
            _chain.Add(source);
            Priority++;
        }
    }

    private readonly Dictionary<string, ClipInfo> _dict = [];

    public int Count => _dict.Count;

    public bool Cache(string path)
    {
        if (_dict.ContainsKey(path))
            return true;
        if (Assets.Load<Sound>(path) is not { } clip)
        {
            Log.Warning($"[CacheAudio - OnPreloadAudio] Clip({path}) is null !");
            return false;
        }
        // With 64 and 32, the 64th clip finds 63 held, cuts them to 31 and becomes the 32nd. It is
        // added after the cut, since without plays it would be among the first to go.
        if (_dict.Count >= autoClearCondition - 1)
            ClearAudio_BasedOnPriority(autoClearTargetCount - 1);
        _dict[path] = new ClipInfo(clip);
        return true;
    }

    public Sound? Get(string path) => Cache(path) ? _dict[path].Clip : null;

    /// <summary>Remembers that it was played.</summary>
    public void Chain(string path, AudioSource source) => _dict.GetValueOrDefault(path)?.Chain(source);

    public void ClearAudio_All() => _dict.Clear();

    public void ClearAudio_BasedOnPriority(int remaining)
    {
        // False sorts before true, so clips still playing come last and the first of them ends the
        // loop, even if more than remaining are left. The copy allows removal during the loop.
        var oldest = _dict.OrderBy(static pair => pair.Value.HasValidChain).ThenBy(static pair => pair.Value.Priority).ToList();
        foreach (var (path, info) in oldest)
        {
            if (_dict.Count <= remaining || info.HasValidChain)
                return;
            _dict.Remove(path);
        }
    }
}
