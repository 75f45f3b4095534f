/*
 * Passes on what a TriggerReceiver reports to registered callbacks and to subclasses. Init hooks
 * the receiver up and Release lets it go; in between, each enter or exit first tells the callbacks
 * and then runs the subclass's own step. Other code finds the place by its Type, as ZoneManager
 * does for the boss zone.
 */
namespace Tallgrove.Game;

public enum EZoneObjectType
{
    Unknwon = -1,
    Mainbase = 0,
    AncientStone = 1,
    Cave = 2,
    Upgrader = 3,
    BossZone = 4,
}

/// <summary>A place of a zone with a role. It tells when the player comes and goes.</summary>
public class ZoneTriggerObject : BehaviourBase
{
    [Set]
    private EZoneObjectType _type = EZoneObjectType.Unknwon;

    [Set]
    private SceneObject? _camTf = null;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    /// <summary>
    /// Both lists are dropped by Release, so callers need not unregister beforehand.
    /// </summary>
    private Action? _onEnterTrigger;
    private Action? _onExitTrigger;

    public virtual EZoneObjectType Type => _type;
    public SceneObject? CamTf => _camTf.Alive();

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected virtual void OnEnterTriggerProcess(Collider col) { }

    protected virtual void OnExitTriggerProcess(Collider col) { }

    /// <summary>
    /// Call once for each Release, or the receiver's events arrive twice.
    /// </summary>
    public void Init()
    {
        if (_triggerReceiver.Exists())
        {
            _triggerReceiver.Init();
            _triggerReceiver.OnReceiveTriggerEnter += OnEnter;
            _triggerReceiver.OnReceiveTriggerExit += OnExit;
        }
        // Runs without a receiver too, so a subclass cannot count on one.
        OnInit();
    }

    public void Release()
    {
        // Must come before the fields are emptied, since the receiver is needed to unsubscribe
        // from it.
        if (_triggerReceiver.Exists())
        {
            _triggerReceiver.OnReceiveTriggerEnter -= OnEnter;
            _triggerReceiver.OnReceiveTriggerExit -= OnExit;
        }
        (_camTf, _triggerReceiver, _onEnterTrigger, _onExitTrigger) = (null, null, null, null);
        // Comes last: an override already finds CamTf null and the callbacks gone. As the receiver
        // is forgotten too, a later Init would hook up nothing.
        OnRelease();
    }

    /// <summary>The same callback counts once.</summary>
    public void RegisterEnterTriggerEvent(Action callback) => _onEnterTrigger = _onEnterTrigger - callback + callback;

    /// <summary>
    /// Taking the callback off before adding it keeps it single, but moves it to the end: A, B with
    /// A registered again becomes B, A.
    /// </summary>
    public void RegisterExitTriggerEvent(Action callback) => _onExitTrigger = _onExitTrigger - callback + callback;

    public void UnregisterEnterTriggerEvent(Action callback) => _onEnterTrigger -= callback;

    public void UnregisterExitTriggerEvent(Action callback) => _onExitTrigger -= callback;

    /// <summary>
    /// Switches the receiver's object, not this one; without a receiver nothing happens.
    /// </summary>
    public void SetAcitveTrigger(bool isActive) => _triggerReceiver.Alive()?.Object.SetActive(isActive);

    private void OnEnter(Collider col)
    {
        Guard.TellAll(_onEnterTrigger);
        OnEnterTriggerProcess(col);
    }

    private void OnExit(Collider col)
    {
        Guard.TellAll(_onExitTrigger);
        OnExitTriggerProcess(col);
    }
}
