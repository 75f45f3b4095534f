/*
 * Gives the radiation density at the player's place in a spherical zone. Enter and stay events of
 * the trigger store the player and register the area with RadiationManager, which reads
 * CurrentDensity at its ticks; exit and disabling undo both. Only the stored player decides
 * whether he counts as inside: GetDensityAt itself gives the minimum density for places beyond the
 * rim.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>Green air in the field, thickest in the middle.</summary>
public sealed class RadiationArea : BehaviourBase
{
    private const float MIN_VALID_RADIUS = 0.0001f;

    [Set]
    private int _radiationMinDensity = 0;

    [Set]
    private int _radiationMaxDensity = 0;

    [Set]
    private TriggerReceiver _triggerReceiver = null!;

    [Set]
    private Collider _sphereCollider = null!;

    private SceneObject? _player;

    /// <summary>Where the player stands. 0: he is not here.</summary>
    public int CurrentDensity => _player.Exists(out var player) ? GetDensityAt(player.Position) : 0;

    internal int GetDensityAt(Vector3 place)
    {
        var area = _sphereCollider.Object;
        var scale = Vector3.Abs(area.Scale);
        // The longest axis counts: a radius of 2 under a scale of (1, 3, 1) becomes 6.
        var radius = _sphereCollider.Radius * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        // Without a usable radius the division below could be by zero, so the whole area counts as
        // its middle.
        if (radius < MIN_VALID_RADIUS)
            return _radiationMaxDensity;
        // The square keeps the middle thick: with 100 in the middle and 20 at the rim, half the
        // radius gives a share of 0.25 and so 80, not 60.
        var share = MathF.Min(Vector3.DistanceSquared(place, area.Position) / (radius * radius), 1);
        return (int)MathF.Round(float.Lerp(_radiationMaxDensity, _radiationMinDensity, share));
    }

    protected override void OnCreate()
    {
        _triggerReceiver.Init();
        _triggerReceiver.OnReceiveTriggerEnter += OnEnter;
        _triggerReceiver.OnReceiveTriggerStay += OnEnter;
        _triggerReceiver.OnReceiveTriggerExit += OnExit;
    }

    protected override void OnDisable() => Leave();

    protected override void OnDestroy() => _triggerReceiver.Alive()?.Release();

    /// <summary>Also for who stays while all areas are forgotten.</summary>
    private void OnEnter(Collider visitor)
    {
        _player = visitor.Object;
        RadiationManager.RegisterRadiationArea(this);
    }

    private void OnExit(Collider visitor) => Leave();

    private void Leave()
    {
        _player = null;
        RadiationManager.UnregisterRadiationArea(this);
    }
}
