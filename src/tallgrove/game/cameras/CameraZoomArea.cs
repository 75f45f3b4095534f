/*
 * Counts the colliders in its trigger receivers and, while it is activated, publishes one
 * CameraZoomInfo through the callback given to Init. UpdateArea drives this: it makes the info,
 * holds it back for its rest time, reports it once with true, and withdraws it with false when the
 * area is no longer activated. Release unhooks the receivers and withdraws what is still
 * published, before it lets go of the callback.
 */
namespace Tallgrove.Game;

/// <summary>While the player stands in it, the camera looks from another distance.</summary>
public class CameraZoomArea : BehaviourBase
{
    [Set]
    private List<TriggerReceiver> _receivers = [];

    [Set]
    private float _zoomRadius = 100;

    [Set]
    private int _priority = 1;

    [Set]
    private float _restSecs = 0.5f;

    private CameraZoomInfo? _publishedInfo;
    private bool _isRegisteredToCam;
    private Action<CameraZoomInfo, bool>? _onChangeZoomArea;

    public int InCount { get; private set; }
    public virtual bool IsActivated => InCount > 0;

    /// <param name="onChangeZoomArea">True: the wish counts from now on.</param>
    public void Init(Action<CameraZoomInfo, bool>? onChangeZoomArea)
    {
        _onChangeZoomArea = onChangeZoomArea;
        foreach (var receiver in _receivers)
        {
            receiver.Init();
            receiver.OnReceiveTriggerEnter += OnEnter;
            receiver.OnReceiveTriggerExit += OnExit;
        }
    }

    public void Release()
    {
        foreach (var receiver in _receivers)
        {
            receiver.OnReceiveTriggerEnter -= OnEnter;
            receiver.OnReceiveTriggerExit -= OnExit;
        }
        Withdraw();
        _onChangeZoomArea = null;
    }

    /// <summary>Ten times a second.</summary>
    public void UpdateArea()
    {
        if (!IsActivated)
        {
            Withdraw();
            return;
        }
        // An info that has expired is replaced by a new one, whose rest time starts again. With
        // 0.5 seconds, an info made at 10.0 is reported by the first call from 10.5 on.
        if (_publishedInfo is null or { IsExpired: true })
            (_publishedInfo, _isRegisteredToCam) = (new CameraZoomInfo(_zoomRadius, _priority, _restSecs), false);
        if (_isRegisteredToCam || !_publishedInfo.IsAvailable)
            return;
        _isRegisteredToCam = true;
        Guard.TellAll(_onChangeZoomArea, _publishedInfo, true);
    }

    private void Withdraw()
    {
        if (_publishedInfo is not { } info)
            return;
        // False is told only for an info that was told with true; leaving during the rest time
        // tells nothing.
        if (_isRegisteredToCam)
            Guard.TellAll(_onChangeZoomArea, info, false);
        info.Expire();
        (_publishedInfo, _isRegisteredToCam) = (null, false);
    }

    private void OnEnter(Collider col) => InCount++;

    /// <summary>
    /// Each collider in each receiver counts, so the area stays active until the last exit. An exit
    /// without its enter leaves the count at 0.
    /// </summary>
    private void OnExit(Collider col) => InCount = Math.Max(InCount - 1, 0);
}

/// <summary>Only as long as somebody in it is alive, such as a boss.</summary>
public sealed class CameraZoomArea_WithAliveEnemy : CameraZoomArea
{
    /// <summary>Otherwise the one that stands around it.</summary>
    [Set]
    private CharacterBase? _targetEnemy = null;

    protected override void OnStart() =>
        _targetEnemy = _targetEnemy.Alive() ?? Object.Parent.Alive()?.GetInChildren<EnemyCharacter>(includeInactive: true);

    public override bool IsActivated => base.IsActivated && _targetEnemy is { IsDestroyed: false, IsDead: false };
}
