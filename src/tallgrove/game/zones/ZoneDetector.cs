/*
 * Casts a ray from the camera to the ground, at most once per tenth of a second, and tells the
 * listener when it meets another zone than before. Init clears the old state through Release, so
 * the first zone found is told anew.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Finds the zone at which the camera looks.</summary>
public sealed class ZoneDetector
{
    private const float DETECT_INTERVAL = 0.1f;
    private const float MOVE_SQR_THRESHOLD = 1;
    private const float RAY_DISTANCE = 1000;

    private static readonly LayerMask GROUND_LAYER_MASK = LayerMask.Of("Ground");

    private SceneObject? _cameraTf;
    private Action<ZoneIdentifier>? _onDetectZone;
    private float _detectTimer;
    private Vector3? _lastRayPosition;
    private ZoneIdentifier _detectedZone = ZoneIdentifier.None;

    public void Init(SceneObject? cameraTf, Action<ZoneIdentifier>? onDetectZone)
    {
        Release();
        (_cameraTf, _onDetectZone) = (cameraTf, onDetectZone);
    }

    public void Release() =>
        (_cameraTf, _onDetectZone, _detectTimer, _lastRayPosition, _detectedZone) = (null, null, 0, null, ZoneIdentifier.None);

    /// <summary>Every frame.</summary>
    public void UpdateCon()
    {
        _detectTimer += Time.Delta;
        if (_detectTimer < DETECT_INTERVAL || !_cameraTf.Exists())
            return;
        _detectTimer = 0;
        var eye = _cameraTf.Position;
        if (
            _lastRayPosition is { } last && Vector3.DistanceSquared(last, eye) < MOVE_SQR_THRESHOLD
            || !Physics.RayCast(eye, _cameraTf.Forward, RAY_DISTANCE, GROUND_LAYER_MASK, out var hit)
        )
            return;
        // Kept only after a hit: a ray that met no ground is tried again at the next interval,
        // even if the camera stands still.
        _lastRayPosition = eye;
        var zone = Zone_Ground.GetZoneIdentifier(hit.Collider);
        // Ground outside the zones leaves the last one standing, so 3, none, 3 is told once.
        if (zone.zoneId < 0 || zone == _detectedZone)
            return;
        _detectedZone = zone;
        Guard.TellAll(_onDetectZone, zone);
    }
}
