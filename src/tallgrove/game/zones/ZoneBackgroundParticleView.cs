/*
 * Holds one drifting effect per zone ID, hung on the main camera, and remembers which one was
 * started last. Init has to come before Play and Stop, since Find otherwise logs an error and
 * gives null. Play records the key, and stopping sets it back to -1, which stands for none.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What drifts before the camera in each zone: leaves, snow or ash.</summary>
public sealed class ZoneBackgroundParticleView
{
    private static readonly Vector3 FIXED_PARTICLE_POS = new(0, 0, 30);

    private readonly Dictionary<int, Particles> _dict = [];
    private bool _isInitialize;
    private int _currPlayingKey = -1;

    public void Init() => _isInitialize = true;

    public void Release()
    {
        _dict.Clear();
        (_isInitialize, _currPlayingKey) = (false, -1);
    }

    public void Add(int key_id, Particles particle)
    {
        // The first effect under a key stays; a second is not even attached to the camera.
        if (!_dict.TryAdd(key_id, particle))
            return;
        if (CamContainer.GetMainCamera() is { } camera)
            particle.Object.SetParent(camera.Object);
        // Set after the parent, so that the offset counts from the camera and moves along with it.
        particle.Object.LocalPosition = FIXED_PARTICLE_POS;
        particle.Object.LocalRotation = Quaternion.Identity;
    }

    public bool ContainsParticle(int key_id) => _dict.ContainsKey(key_id);

    public void Play(int key_id)
    {
        if (key_id == _currPlayingKey || Find(key_id) is not { } particle)
            return;
        particle.Play(); // perhaps while the last ones still fly from before
        _currPlayingKey = key_id;
    }

    public void Stop(int key_id)
    {
        // With 3 playing, Stop(2) changes nothing, so a late call for an old zone cannot end the
        // new one's effect.
        if (Find(key_id) is not { } particle || key_id != _currPlayingKey)
            return;
        particle.Stop();
        _currPlayingKey = -1;
    }

    public void StopCurrPlaying()
    {
        if (_currPlayingKey != -1)
            Stop(_currPlayingKey);
    }

    private Particles? Find(int key_id)
    {
        if (!_isInitialize)
            Log.Error("초기화를 수행하지 않았습니다.");
        else if (!_dict.TryGetValue(key_id, out var particle))
            Log.Warning($"key_id {key_id}의 데이터가 존재하지 않습니다.");
        else if (particle.Exists())
            return particle;
        else
            Log.Warning($"key_id {key_id}의 데이터가 null 입니다.");
        return null;
    }
}
