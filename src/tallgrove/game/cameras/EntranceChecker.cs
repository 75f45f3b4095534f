/*
 * Watches one trigger and compares how far a collider is from an inside and an outside point. Only
 * a collider on a chosen layer that is nearer to the outside point raises an event, on entering as
 * on leaving, so passing the trigger's inner edge tells nobody.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Tells who comes in from outside, and who goes out again.</summary>
public sealed class EntranceChecker : BehaviourBase
{
    [Set]
    private LayerMask _layerMask = 0;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private SceneObject? _insidePoint = null;

    [Set]
    private SceneObject? _outsidePoint = null;

    public event Action? OnTargetInside;
    public event Action? OnTargetOutside;

    protected override void OnCreate()
    {
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.Init();
        // The event is read when the trigger fires, so listeners added after OnCreate are told
        // too.
        _triggerReceiver.OnReceiveTriggerEnter += col => TellIfOutside(col, OnTargetInside);
        _triggerReceiver.OnReceiveTriggerExit += col => TellIfOutside(col, OnTargetOutside);
    }

    protected override void OnDestroy() => _triggerReceiver.Alive()?.Release();

    private void TellIfOutside(Collider col, Action? listeners)
    {
        if (
            _layerMask.Has(col.Object.Layer)
            && _insidePoint.Exists()
            && _outsidePoint.Exists()
            && Vector3.DistanceSquared(col.Object.Position, _outsidePoint.Position)
                < Vector3.DistanceSquared(col.Object.Position, _insidePoint.Position)
        )
            Guard.TellAll(listeners);
    }
}
