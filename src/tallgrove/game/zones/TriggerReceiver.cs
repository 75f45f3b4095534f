/*
 * Follows which colliders are inside a trigger and passes their coming, staying and going on.
 * Enter and stay drop layers outside the mask, remember the visitor, call the virtual hook of the
 * derived class, then tell the collider event and, for a player, OnPlayerHere. Every departure
 * goes through Leave, whether physics reports it or the receiver is disabled. The two derived
 * classes override the hooks to light a rim or colour an image, and share the base's visitor list
 * and events.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Tells who enters, stays in and leaves a place in the field.</summary>
public class TriggerReceiver : BehaviourBase
{
    /// <summary>
    /// Compared with a squared distance, so it allows a gap of just under 0.01 units.
    /// </summary>
    private const float SqrInsideTriggerEpsilon = 0.0001f;

    [Set]
    private LayerMask _layerMask = 0;

    [Set]
    protected SceneObject? _transform = null;

    [Set]
    private Collider? _col = null;
    private readonly List<Collider> _inside = [];

    public event Action<Collider>? OnReceiveTriggerEnter;
    public event Action<Collider>? OnReceiveTriggerStay;
    public event Action<Collider>? OnReceiveTriggerExit;

    /// <summary>
    /// The player stands here, and goes on standing: told at each step of the physics, so that nobody misses who was here before him.
    /// </summary>
    public event Action<PlayableCharacter>? OnPlayerHere;
    public event Action? OnPlayerLeft;

    public SceneObject Transform => _transform.Alive() ?? Object;
    public int InCount => _inside.Count;
    public bool IsIn => _inside.Count > 0;

    public bool IsPlayerHere
    {
        get
        {
            foreach (var visitor in _inside)
                if (CharacterBase.Identify(visitor) is PlayableCharacter)
                    return true;
            return false;
        }
    }

    public bool IsEnable => _col.Exists() && _col.Enabled;

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected virtual void OnTriggerEnterProcess(Collider col) { }

    protected virtual void OnTriggerStayProcess(Collider col) { }

    protected virtual void OnTriggerExitProcess(Collider col) { }

    protected virtual void OnShow() { }

    protected virtual void OnHide() { }

    public void Init() => OnInit();

    public void Show() => OnShow();

    public void Hide() => OnHide();

    /// <summary>
    /// The list is emptied without Leave, so no exit is told for those still inside. Listeners are
    /// gone afterwards and must subscribe again; the derived hook runs last.
    /// </summary>
    public void Release()
    {
        (OnReceiveTriggerEnter, OnReceiveTriggerStay, OnReceiveTriggerExit, OnPlayerHere, OnPlayerLeft) = (null, null, null, null, null);
        _inside.Clear();
        OnRelease();
    }

    public void SetEnable(bool enable)
    {
        if (_col.Exists())
            _col.Enabled = enable;
    }

    public void SetTriggerRange(float range)
    {
        if (_col is { Shape: Shape.Sphere })
            _col.Radius = range;
    }

    /// <summary>
    /// Example: a radius of 2 on an object with an X scale of 1.5 reaches 3 units, and a target at
    /// exactly 3 is outside. Other shapes give false.
    /// </summary>
    public bool IsInRangeBySphere(SceneObject? target) =>
        _col is { IsDestroyed: false, Shape: Shape.Sphere }
        && target.Exists()
        && Vector3.Distance(Object.Position, target.Position) < _col.Radius * _col.Object.Scale.X;

    /// <summary>
    /// Rests on ClosestPoint giving back the point itself when it lies inside, which makes the
    /// distance zero.
    /// </summary>
    public bool IsWorldPointInsideTrigger(SceneObject? worldPoint) =>
        _col.Exists()
        && worldPoint.Exists()
        && Vector3.DistanceSquared(worldPoint.Position, _col.ClosestPoint(worldPoint.Position)) < SqrInsideTriggerEpsilon;

    /// <summary>Whoever stands in a place that is switched off has left it.</summary>
    protected override void OnDisable()
    {
        // Leave removes the visitor before it tells anybody, so the count falls at each turn and
        // the loop ends. A foreach would throw as soon as the list changed.
        while (_inside.Count > 0)
            Leave(_inside[^1]);
    }

    protected override void OnTriggerEnter(Collider own, Collider other)
    {
        if (!_layerMask.Has(other.Object.Layer))
            return;
        Remember(other);
        OnTriggerEnterProcess(other);
        Guard.TellAll(OnReceiveTriggerEnter, other);
        TellOfPlayer(other);
    }

    protected override void OnTriggerStay(Collider own, Collider other)
    {
        if (!_layerMask.Has(other.Object.Layer))
            return;
        // Needed here too: if Release emptied the list while somebody stood inside, no new enter
        // comes, and this step takes the visitor in again.
        Remember(other);
        // The derived class goes first, so its own state is up to date when outside listeners are
        // told.
        OnTriggerStayProcess(other);
        Guard.TellAll(OnReceiveTriggerStay, other);
        TellOfPlayer(other);
    }

    private void TellOfPlayer(Collider visitor)
    {
        // The null test comes first and spares the character lookup, at each physics step, where
        // nobody listens.
        if (OnPlayerHere is not null && CharacterBase.Identify(visitor) is PlayableCharacter player)
            Guard.TellAll(OnPlayerHere, player);
    }

    protected override void OnTriggerExit(Collider own, Collider other) => Leave(other);

    private void Remember(Collider visitor)
    {
        // A collider is listed once however often it is reported, so InCount is right and a single
        // Remove in Leave is enough.
        if (!_inside.Contains(visitor))
            _inside.Add(visitor);
    }

    private void Leave(Collider visitor)
    {
        // This takes the place of the layer test: a collider that was never let in is not listed
        // and is ignored. It also keeps an exit from being told twice, when OnDisable has told it
        // and physics reports it afterwards.
        if (!_inside.Remove(visitor))
            return;
        OnTriggerExitProcess(visitor);
        Guard.TellAll(OnReceiveTriggerExit, visitor);
        if (OnPlayerLeft is not null && CharacterBase.Identify(visitor) is PlayableCharacter)
            Guard.TellAll(OnPlayerLeft);
    }
}

/// <summary>How far a fighter reaches. Its rim lights up while somebody is inside.</summary>
public sealed class TriggerReceiver_AttackRange : TriggerReceiver
{
    [Set]
    private SceneObject? _outline = null;

    protected override void OnInit() => EnableOutline(false);

    protected override void OnRelease() => _outline = null;

    protected override void OnTriggerEnterProcess(Collider col) => OnTriggerStayProcess(col);

    protected override void OnTriggerStayProcess(Collider col)
    {
        // The dead do not light the rim. Enter calls this as well, so the rim need not wait for
        // the first stay.
        if (CharacterBase.Identify(col) is { IsDead: false })
            EnableOutline(true);
    }

    protected override void OnTriggerExitProcess(Collider col)
    {
        // One fighter's exit darkens the rim though others may be inside; the next stay of a
        // living one lights it again.
        if (CharacterBase.Identify(col).Exists())
            EnableOutline(false);
    }

    public void EnableOutline(bool isEnabled) => _outline.Alive()?.SetActive(isEnabled);

    public void SetScale(float factor)
    {
        if (_transform.Exists())
            _transform.LocalScale = new Vector3(factor);
    }
}

/// <summary>A mark on the ground that changes its colour while somebody stands on it.</summary>
public sealed class TriggerReceiver_Image : TriggerReceiver
{
    [Set]
    private Image? _outline = null;

    [Set]
    private Colour _color_Enter = new(0.2f, 1, 0);

    [Set]
    private Colour _color_Exit = Colour.White;

    protected override void OnInit() => Paint(_color_Exit);

    protected override void OnEnable() => Paint(_color_Exit);

    protected override void OnRelease() => _outline = null;

    protected override void OnTriggerEnterProcess(Collider col) => Paint(_color_Enter);

    /// <summary>
    /// Painted at each step because another visitor's exit, or SetColorExit, puts the exit colour
    /// on while somebody still stands here.
    /// </summary>
    protected override void OnTriggerStayProcess(Collider col) => Paint(_color_Enter);

    protected override void OnTriggerExitProcess(Collider col) => Paint(_color_Exit);

    protected override void OnShow() => Object.SetActive(true);

    protected override void OnHide() => Object.SetActive(false);

    public void SetVisible(bool visible) => _outline.Alive()?.Enabled = visible;

    public void SetColorExit(Colour color)
    {
        _color_Exit = color;
        Paint(color);
    }

    /// <summary>
    /// Does nothing once OnRelease has dropped the image, so late exits and colour changes pass
    /// without effect.
    /// </summary>
    private void Paint(Colour colour) => _outline.Alive()?.Colour = colour;
}
