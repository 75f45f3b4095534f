/*
 * Moves a pooled shot in a straight line and deals its damage to characters on the given layers.
 * After OnGet the shooter places it and calls SetShootInfo, which takes the direction from the
 * position it has then. OnUpdate first searches the way ahead, then moves, and returns the shot
 * when its time is over. The search and the physics trigger both end in OnTriggerEnter, where
 * _isCollision keeps a stopping shot from hitting twice.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Flies straight ahead and hurts whom it meets.</summary>
public class Projectile : IngameObject
{
    private static readonly int s_ground = Layers.Find("Ground");
    /// <summary>
    /// One buffer for all shots, overwritten by each cast: at most 8 hits, and only the first count
    /// entries are valid.
    /// </summary>
    private static readonly RayHit[] s_onWay = new RayHit[8];
    private static readonly Dictionary<Collider, Projectile> _identifierDict = Restart.Emptied(new Dictionary<Collider, Projectile>());

    [Set]
    private Collider? _col = null;

    [Set]
    private Particles? _particle = null;

    [Set]
    private Model? _look = null;

    /// <summary>Parts of its model, so that the player's own shots look different. Empty: they look like all others.</summary>
    [Set]
    private string _playersLook = "";

    [Set]
    private float _moveSpeed = 50;

    /// <summary>Otherwise it flies on through everybody, until its time is over.</summary>
    [Set]
    private bool _isReturnByCollision = true;

    [Set]
    private float _liveTime = 5;

    [Set]
    private EEffectType _hitType = EEffectType.Unknown;

    /// <summary>
    /// Reused for each shot, so its values hold only until the next SetShootInfo.
    /// </summary>
    private readonly AttackData _attackData = new();
    private double _launchTime;
    private bool _isCollision;
    private Vector3 _velocity;
    private LayerMask _layer;
    private ICharacter? _owner;
    /// <summary>
    /// The model's parts as they were at first. A pooled shot may go from the player to somebody
    /// else, and SetShootInfo then puts these back.
    /// </summary>
    private string _usualLook = "";

    public static Projectile? Identify(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var projectile) ? projectile.Alive() : null;

    protected override void OnInit()
    {
        if (_col.Exists())
            _identifierDict[_col] = this;
        _usualLook = _look.Alive()?.Parts ?? "";
    }

    public override void OnGet() => (_isCollision, _launchTime) = (false, Time.Now);

    public override void OnReturn() => (_velocity, _owner) = (default, null);

    protected override void OnRelease()
    {
        if (_col is { } key)
            _identifierDict.Remove(key);
        _col = null;
    }

    /// <param name="speed">Below 0: its own.</param>
    public virtual void SetShootInfo(
        Vector3 targetPos,
        int damage,
        LayerMask layerMask,
        ICharacter? owner,
        float speed,
        bool suppressHitFlash
    )
    {
        (_layer, _owner) = (layerMask, owner);
        _attackData.SetDamage(damage);
        _attackData.SuppressHitFlash = suppressHitFlash;
        var direction = (targetPos - Object.Position).Normalised();
        Object.LookAt(targetPos);
        // A speed of 0 is taken as it is: the shot stands still until its time is over.
        _velocity = direction * (speed < 0 ? _moveSpeed : speed);
        if (_playersLook != "")
            _look.Alive()?.Parts = owner is { CharacterType: ECharacterType.Player } ? _playersLook : _usualLook;
        _particle.Alive()?.Play();
    }

    protected override void OnUpdate()
    {
        var way = _velocity * Time.Delta;
        MeetOnWay(way);
        // The search has already returned the shot, so it must not be moved any more.
        if (_isCollision && _isReturnByCollision)
            return;
        Object.Position += way;
        if (Time.Now - _launchTime >= _liveTime)
            Return();
    }

    /// <summary>In a long frame a small one would leap over people.</summary>
    private void MeetOnWay(Vector3 way)
    {
        // Searches only when one step is longer than the shot is wide. At speed 50, a frame of
        // 0.02 seconds makes 1 unit, so a radius of 0.25 needs it and one of 0.5 does not.
        if (!_isReturnByCollision || !_col.Exists(out var own) || way.Length() <= own.Radius * 2)
            return;
        var count = Physics.SphereCast(Object.Position, own.Radius, way, way.Length(), _layer.Value | 1 << s_ground, s_onWay);
        for (var i = 0; i < count && !_isCollision; i++) // the fallen stop nobody
            OnTriggerEnter(own, s_onWay[i].Collider);
    }

    protected override void OnTriggerEnter(Collider own, Collider other)
    {
        if (_isCollision && _isReturnByCollision)
            return;
        // The ground stops a shot even if its layer is not among the targets. One that flies
        // through carries on after either.
        _isCollision = TryHit(other) | other.Object.Layer == s_ground;
        if (_isCollision && _isReturnByCollision)
            Return();
    }

    private bool TryHit(Collider other)
    {
        // TakeDamage comes last because it has an effect; the tests before it only sort out. If it
        // refuses, the shot counts as having met nobody and flies on.
        if (
            !_layer.Has(other.Object.Layer)
            || _attackData.Damage < 1
            || CharacterBase.Identify(other) is not { IsDead: false } victim
            || !victim.TakeDamage(_attackData, _owner)
        )
            return false;
        if (_hitType != EEffectType.Unknown && EffectPool.Get(_hitType).Exists(out var effect))
        {
            // Without a parent the effect stays where the hit was, whatever becomes of the shot.
            effect.Object.SetParent(null);
            effect.Object.Position = Object.Position;
            effect.Play();
        }
        return true;
    }
}
