using System.Collections;
using System.Numerics;

namespace Tallgrove.World;

/// <summary>A chest in the field. It opens for whoever stands beside it long enough.</summary>
public sealed class TreasureBoxObject : Item
{
    private const float HOP_TIME = 0.7f;
    private const float HOP_HEIGHT = 3;
    private const double FEAST_TIME = 3;

    private static readonly int ANIM_BOX_OPEN = Animator.Hash("Treasure_chest_open");
    private static readonly int ANIM_BOX_CLOSE = Animator.Hash("close");
    private static readonly int ANIM_BOX_RESET = Animator.Hash("reset");

    [Set]
    private Animator? _boxAnim = null;

    [Set]
    private float _closeTime = 1.7f;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private TreasureBoxOpenGage? _gageUI = null;

    private Action? _onInteractGuageFull;
    private Action? _onClose;
    private Action<bool>? _onTriggered;
    private Func<bool>? _tryBoxOpen;
    private Vector3 _ground;
    private bool _isClosing;
    private bool _wasRefused;
    private double _opensFrom;

    /// <summary>The player stands there, and the ring fills.</summary>
    public bool IsOpening { get; private set; }
    public bool IsOpen { get; private set; }

    /// <param name="onTriggered">Whether the ring has begun to fill, or has lost all again.</param>
    public void Init(Action onInteractGaugeFull, Action onClose, Action<bool> onTriggered, Func<bool> tryBoxOpen)
    {
        _onInteractGuageFull = onInteractGaugeFull;
        _onClose = onClose;
        _onTriggered = onTriggered;
        _tryBoxOpen = tryBoxOpen;
        _ground = Object.Position;
        _gageUI.Alive()?.ClearView();
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.OnPlayerLeft += OnPlayerLeft;
    }

    /// <summary>The player has left what was in it. It opens again for whoever comes back.</summary>
    public void ResetBox()
    {
        (IsOpen, _wasRefused) = (false, true);
        _boxAnim.Alive()?.SetTrigger(ANIM_BOX_RESET);
    }

    /// <summary>Nobody can open it any more, and then it is gone.</summary>
    public void CloseBox()
    {
        if (_isClosing)
            return;
        _isClosing = true;
        StopOpening();
        _triggerReceiver.Alive()?.Object.SetActive(false);
        StartRoutine(Co_CloseBox());
    }

    /// <summary>Its chapter goes, and it with it.</summary>
    public void Release()
    {
        (_onInteractGuageFull, _onClose, _onTriggered, _tryBoxOpen) = (null, null, null, null);
        _triggerReceiver.Alive()?.Release();
        StopAllRoutines();
    }

    /// <summary>
    /// It does not tumble: it hops from where it was put to its place. Whoever stands there sees first how its owner falls, and what else
    /// he leaves.
    /// </summary>
    public override void AddForceTorque(Vector3 force, Vector3 torque, Vector3 initialVelocity)
    {
        var from = Object.Position;
        _opensFrom = Time.Now + FEAST_TIME;
        StartRoutine(
            ViewUtil.Run(
                HOP_TIME,
                share => Object.Position = Vector3.Lerp(from, _ground, share) + Vector3.UnitY * (HOP_HEIGHT * 4 * share * (1 - share))
            )
        );
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (
            IsOpen
            || _isClosing
            || _wasRefused
            || Time.Now < _opensFrom
            || _triggerReceiver is not { IsDestroyed: false, IsPlayerHere: true }
        )
            return;
        if (TakenPlaces.IsSeen(Object.Position, out _) && _tryBoxOpen?.Invoke() == true) // his tail may touch it outside of the picture
            GoOnOpening();
        else
            StopOpening();
    }

    private void OnPlayerLeft()
    {
        _wasRefused = false;
        StopOpening();
    }

    private void GoOnOpening()
    {
        if (!IsOpening)
        {
            IsOpening = true;
            Guard.TellAll(_onTriggered, true);
        }
        _gageUI.Alive()?.UpdateView(Time.Delta);
        if (_gageUI.Alive()?.IsFull != false)
            Open();
    }

    private void StopOpening()
    {
        if (!IsOpening)
            return;
        IsOpening = false;
        _gageUI.Alive()?.ClearView();
        Guard.TellAll(_onTriggered, false);
    }

    private void Open()
    {
        (IsOpen, IsOpening) = (true, false);
        _gageUI.Alive()?.ClearView();
        _boxAnim.Alive()?.Play(ANIM_BOX_OPEN);
        StartRoutine(Co_PlayOpenSFX());
        HapticHelper.PlayOneshot(HapticPreset.MediumImpact);
        Guard.TellAll(_onInteractGuageFull);
    }

    private static IEnumerator Co_PlayOpenSFX()
    {
        AudioHelper.PlaySFX(SoundData.LP_Unlock_Cell, 0.18f);
        yield return CoroutineUtil.WaitForSeconds(0.18);
        AudioHelper.PlaySFX(SoundData.LP_Lock);
        yield return CoroutineUtil.WaitForSeconds(0.32);
        AudioHelper.PlaySFX(SoundData.GQ_Station4);
    }

    private IEnumerator Co_CloseBox()
    {
        _boxAnim.Alive()?.SetBool(ANIM_BOX_CLOSE, true);
        yield return CoroutineUtil.WaitForSeconds(_closeTime);
        Guard.TellOnce(ref _onClose);
    }
}

/// <summary>The ring around a box.</summary>
public sealed class TreasureBoxOpenGage : StandingGauge;

/// <summary>Where a box can stand.</summary>
public sealed class TreasureBoxPos : SceneComponent
{
    [Set]
    private int _id = -1;

    [Set]
    private int _zoneID = -1;

    public int ID => _id;
    public int ZoneID => _zoneID;
    public SceneObject Area => Object;
}

/// <summary>All such places of one kind in a chapter.</summary>
public sealed class TreasureBoxPosParents : SceneComponent
{
    [Set]
    private EConditionType _conditionType = EConditionType.Unknown;

    public void Init() =>
        TreasureBoxManager.SetTreasureBoxPosition(_conditionType, Object.GetAllInChildren<TreasureBoxPos>(includeInactive: true));
}
