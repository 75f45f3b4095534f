using System.Numerics;
using Jitter2.Dynamics;

namespace Corvane.Engine;

/// <summary>Throws its object: it flies, bounces, comes to rest, and says exactly once that it has landed.</summary>
public sealed class LooseBody : SceneComponent
{
    private const float LongestFlight = 5;
    private const float FastestSpin = 7; // radians a second; faster only flickers
    private const float FastestOnGround = 3; // where they lie in each other they part, and are not shot away

    private RigidBody? _body;
    private float _flight;
    private float _radius;
    private int _seenMoves;
    private Vector3 _before;
    private Vector3 _now;
    private Quaternion _turnBefore;
    private Quaternion _turnNow;

    [Set]
    public float Radius { get; set; } = 0.5f;

    public bool HasLanded { get; private set; }

    internal bool IsAsleep => _body is { IsActive: false };

    /// <summary>What it lies on: a collider that stops loose bodies. None when it landed on nothing for too long.</summary>
    public Collider? Ground { get; private set; }

    /// <summary>With what it landed on, if anything.</summary>
    public event Action<LooseBody, Collider?>? Landed;

    /// <summary>From where its object stands, with this speed in units a second.</summary>
    public void Throw(Vector3 velocity)
    {
        Stop();
        if (!IsActiveAndEnabled)
            return;
        _radius = Radius * MathF.Max(0.01f, MathF.Abs(Object.Scale.X));
        _body = Physics.AddLoose(this, _radius);
        _body.Velocity = velocity.ToJitter();
        _body.Restitution = 0.4f;
        _body.Damping = (0.002f, 0.005f);
        _body.DeactivationThreshold = (0.32f, 0.32f);
        _body.DeactivationTime = TimeSpan.FromSeconds(1);
        _flight = 0;
        TakePlace();
    }

    /// <summary>A push and a spin on top of how it flies; begins a flight if there is none. It weighs 1.</summary>
    public void Push(Vector3 impulse, Vector3 torque = default)
    {
        if (_body is null)
            Throw(Vector3.Zero);
        if (_body is null)
            return;
        _body.Velocity += impulse.ToJitter();
        var spin = _body.AngularVelocity.ToNumerics() + torque / (0.4f * _radius * _radius);
        _body.AngularVelocity = (spin * MathF.Min(1, FastestSpin / MathF.Max(spin.Length(), FastestSpin))).ToJitter();
        _body.SetActivationState(true);
    }

    /// <summary>From now on its object stays where it is put.</summary>
    public void Stop()
    {
        if (_body is { } body)
            Physics.RemoveLoose(this, body);
        (_body, HasLanded, Ground) = (null, false, null);
    }

    protected override void OnDisable() => Stop();

    /// <summary>Frames and steps have different lengths: between two steps it glides.</summary>
    protected override void OnUpdate()
    {
        if (_body is not { IsActive: true })
            return;
        var share = Math.Clamp((float)((Time.Now - Time.FixedNow) / Time.FixedDelta), 0, 1);
        Place(Vector3.Lerp(_before, _now, share), Quaternion.Slerp(_turnBefore, _turnNow, share));
    }

    internal void BeforeStep(float seconds)
    {
        // a fast one would pass through the ground between two steps; looking out for that is dear
        _body!.EnableCcd = _body.Velocity.Length() * seconds > _radius;
        if (!HasLanded && !_body.IsActive)
            _body.SetActivationState(true); // the end of its last flight puts it to sleep a step late
        if (Object.Moves == _seenMoves)
            return;
        TakePlace(); // somebody else has moved it
        _body.SetActivationState(true);
    }

    /// <summary>Never inside the library's step, so whoever hears of the landing may do anything.</summary>
    internal void AfterStep(float seconds)
    {
        if (_body is not { IsActive: true } body)
            return;
        (_before, _turnBefore) = (_now, _turnNow);
        (_now, _turnNow) = (body.Position.ToNumerics(), body.Orientation.ToNumerics());
        Place(_now, _turnNow);
        _flight += seconds;
        if (HasLanded && body.Velocity.Length() is var speed && speed > FastestOnGround)
            body.Velocity *= FastestOnGround / speed;
        if (HasLanded || (FindGround() is null && _flight < LongestFlight))
            return;

        HasLanded = true; // also without ground: what never lands can never be picked up
        Ground = FindGround();
        // From now on any speed counts as rest, or a ball on a slope rolls for minutes and never sleeps.
        body.Damping = (0.05f, 0.1f);
        body.DeactivationThreshold = (float.MaxValue, float.MaxValue);
        body.DeactivationTime = TimeSpan.FromSeconds(2);
        Guard.TellAll(Landed, this, Ground);
    }

    /// <summary>One that lies on another lies on the same ground.</summary>
    private Collider? FindGround()
    {
        foreach (var contact in _body!.Contacts)
            switch ((contact.Body1 == _body ? contact.Body2 : contact.Body1).Tag)
            {
                case Collider ground:
                    return ground;
                case LooseBody { Ground: { } ground }:
                    return ground;
            }
        return null;
    }

    private void Place(Vector3 position, Quaternion rotation)
    {
        (Object.Position, Object.Rotation) = (position, rotation);
        _ = Object.World; // as seen, so that only the moves of others count
        _seenMoves = Object.Moves;
    }

    private void TakePlace()
    {
        _before = _now = Object.Position;
        _turnBefore = _turnNow = Quaternion.Normalize(Object.Rotation);
        _body!.Position = _now.ToJitter();
        _body.Orientation = _turnNow.ToJitter();
        _seenMoves = Object.Moves;
    }
}
