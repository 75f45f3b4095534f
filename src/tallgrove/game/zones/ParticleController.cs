/*
 * Keeps one particle effect per type and starts or stops it on request. Init builds the lookup
 * from the list set on the component, and does nothing more until Release has emptied it again.
 * Play and Stop go through Find, which logs an error and gives null before Init or for a type
 * without an entry.
 */
using System.Numerics;

namespace Tallgrove.Game;

public enum EParticleType
{
    Unknown = -1,
    Move = 0,
    Heal = 1,
    LevelUp = 2,
}

/// <summary>The effects that the player always has with it.</summary>
public sealed class ParticleController : BehaviourBase
{
    public sealed class ParticleData
    {
        [Set]
        public EParticleType _type = EParticleType.Unknown;

        [Set]
        public Particles? _particle = null;
    }

    [Set]
    private List<ParticleData> _datas = [];

    [Set]
    private SceneObject? _rootTf = null;

    [Set]
    private SceneObject? _footprintParticle = null;
    private readonly Dictionary<EParticleType, Particles> _dict = [];
    private bool _isInitialize;

    public void Init()
    {
        if (_isInitialize)
            return;
        // A run that fails returns before the flag is set and leaves behind what it had added.
        // Clearing here keeps a later Init from meeting those entries as duplicates.
        _dict.Clear();
        foreach (var data in _datas)
            if (!data._particle.Exists())
            {
                Log.Error("데이터가 존재하지 않습니다. 인스펙터 할당을 확인하세요.");
                return;
            }
            else if (!_dict.TryAdd(data._type, data._particle))
            {
                Log.Error($"type {data._type} 중복 데이터가 존재합니다. 인스펙터 할당을 확인하세요.");
                return;
            }
        _isInitialize = true;
    }

    public void Release()
    {
        foreach (var particle in _dict.Values)
            particle.Alive()?.Stop();
        _dict.Clear();
        _isInitialize = false;
    }

    /// <summary>What plays already goes on.</summary>
    public void Play(EParticleType type)
    {
        // The pattern fails on null as well, so a type that Find could not supply ends here, with
        // its error logged.
        if (Find(type) is { IsSpraying: false } particle)
            particle.Play();
    }

    public void Stop(EParticleType type) => Find(type).Alive()?.Stop();

    public void SetScale(float scale)
    {
        if (_rootTf.Exists())
            _rootTf.LocalScale = new Vector3(scale);
        else
            Log.Error("_rootTf가 존재하지 않습니다. 인스펙터 할당을 확인하세요.");
    }

    public void OnQualityChanged(bool isHighQualityOn) => _footprintParticle.Alive()?.SetActive(isHighQualityOn);

    private Particles? Find(EParticleType type)
    {
        if (!_isInitialize)
            Log.Error("초기화를 수행하지 않았습니다.");
        else if (_dict.TryGetValue(type, out var particle))
            return particle.Alive();
        else
            Log.Error($"type {type} 데이터가 존재하지 않습니다. 인스펙터 할당을 확인하세요.");
        return null;
    }
}
