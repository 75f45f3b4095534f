/*
 * Shows the team as models standing in a cave and tells where each spot appears in the camera's
 * picture. Init makes one Guest per manager slot and subscribes to the manager's events; from then
 * on RefreshModel compares each slot with its guest and swaps only the models that differ. Guests,
 * slots and the returned positions are matched by index. Release must be called before the cave is
 * destroyed, because the events are static.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>A spot in the cave: bare ground, or a rug with somebody on it.</summary>
public sealed class AllyWorldSlot : BehaviourBase
{
    [Set]
    private SceneObject _lockedFloorObject = null!;

    [Set]
    private SceneObject _activatedFloorObject = null!;

    [Set]
    private Animator? _activatedAnimator = null;

    [Set]
    private Particles? _equippedEffect = null;

    [Set]
    private Particles? _unlockEffect = null;

    /// <summary>
    /// Null when the effect is not set or no longer alive.
    /// </summary>
    public Particles? EquippedEffect => _equippedEffect.Alive();

    /// <summary>What is for sale looks like what is not.</summary>
    public void SetSlotState(ESlotState state)
    {
        // Exactly one of the two floors is on; any state other than Activated shows the locked
        // one.
        _lockedFloorObject.SetActive(state != ESlotState.Activated);
        _activatedFloorObject.SetActive(state == ESlotState.Activated);
    }

    public void PlayUnlockAnimation()
    {
        _unlockEffect.Alive()?.Play();
        _activatedAnimator.Alive()?.SetTrigger("Unlock");
    }
}

/// <summary>How friends pass their time on each spot.</summary>
public sealed class CaveAnimatorSet
{
    public sealed class Entry
    {
        [Set]
        public EAllyBoneType BoneType { get; set; } = EAllyBoneType.Unknown;

        [Set]
        public List<AnimationController> SlotControllers { get; set; } = [];

        /// <summary>
        /// Null when this bone type has no controller for the spot, which lets the caller fall
        /// back. The spot counts from 0.
        /// </summary>
        public AnimationController? GetController(int spot) => spot >= 0 && spot < SlotControllers.Count ? SlotControllers[spot] : null;
    }

    [Set]
    private List<Entry> _entries = [];

    public AnimationController? GetController(EAllyBoneType boneType, int spot) =>
        _entries.Find(entry => entry.BoneType == boneType)?.GetController(spot);
}

/// <summary>The cave where the team lives. It is filmed only while somebody looks.</summary>
public sealed class CaveController : BehaviourBase
{
    /// <summary>
    /// Also used as the height above a spot's ground at which its position in the picture is
    /// measured.
    /// </summary>
    private const float MODEL_SCALE = 2;

    private static readonly LogClassPrinter _logger = new("CaveController", "32a852");

    [Set]
    private Camera _previewCam = null!;

    [Set]
    private List<AllyWorldSlot> _allySlotList = [];

    [Set]
    private CaveAnimatorSet? _animatorSet = null;

    /// <summary>
    /// Holds an entry even for a slot without a valid spot, so that index i means the same slot
    /// here, in the manager's list and in the viewport positions.
    /// </summary>
    private Guest[] _guests = [];

    /// <summary>Who stands where the manager's slot of this place lives.</summary>
    private sealed class Guest(AllyWorldSlot? spot)
    {
        public AllyWorldSlot? Spot => spot;
        /// <summary>
        /// -1 means nobody, as in IAllySlotInst.
        /// </summary>
        public int AllyID { get; set; } = -1;
        public RaptorModel? Model { get; set; }
    }

    public void Init()
    {
        _guests = [.. AllyManagementManager.GetSlotList().Select(slot => new Guest(FindSpot(slot)))];
        AllyManagementManager.EvtEquipEnd += RefreshModel;
        AllyManagementManager.EvtUnequipEnd += RefreshModel;
        AllyManagementManager.EvtSlotUnlocked += OnSlotUnlocked;
        RefreshModel();
        Hide();
    }

    /// <summary>
    /// Undoes the subscriptions of Init. Left in place, the manager would go on calling a cave that
    /// is gone.
    /// </summary>
    public void Release()
    {
        AllyManagementManager.EvtEquipEnd -= RefreshModel;
        AllyManagementManager.EvtUnequipEnd -= RefreshModel;
        AllyManagementManager.EvtSlotUnlocked -= OnSlotUnlocked;
    }

    public void Show()
    {
        Object.SetActive(true);
        IngameToastMessage.HideImmediately();
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>As shares of the picture.</summary>
    public List<Vector2> GetSlotViewportPositions() =>
        [
            .. _guests.Select(guest =>
                guest.Spot.Exists(out var spot) ? _previewCam.ToPicture(spot.Object.Position + new Vector3(0, MODEL_SCALE, 0), 1) : default
            ),
        ];

    private AllyWorldSlot? FindSpot(IAllySlotInst slot)
    {
        // LocationIndex counts from 1. With 5 spots, 5 means the last entry, while 0 and 6 are
        // logged and give no spot.
        if (slot.LocationIndex >= 1 && slot.LocationIndex <= _allySlotList.Count)
            return _allySlotList[slot.LocationIndex - 1];
        _logger.Error(nameof(Init), $"order {slot.Order}의 location_index({slot.LocationIndex})가 유효하지 않습니다.");
        return null;
    }

    /// <summary>Whoever stays is left alone.</summary>
    public void RefreshModel()
    {
        // The list must keep the order and at least the length it had at Init, since it is read by
        // the guests' indexes.
        var slots = AllyManagementManager.GetSlotList();
        for (var i = 0; i < _guests.Length; i++)
        {
            var (guest, slot) = (_guests[i], slots[i]);
            guest.Spot.Alive()?.SetSlotState(slot.SlotState);
            // A slot that is not activated counts as empty, even if it names a friend.
            var allyID = slot.SlotState == ESlotState.Activated ? slot.AllyID : -1;
            // The floor has been updated by now; only the model is skipped when the same friend
            // stays or there is no spot to stand on.
            if (guest.AllyID == allyID || !guest.Spot.Exists(out var spot))
                continue;
            guest.Model.Alive()?.Object.Destroy();
            // Noted even if Receive then returns null, so a model that cannot be made is not tried
            // again at every refresh.
            guest.AllyID = allyID;
            // The spot's number is made to count from 0 for the animator lookup, so LocationIndex
            // 1 becomes place 0.
            guest.Model = allyID == -1 ? null : Receive(allyID, spot, slot.LocationIndex - 1);
        }
    }

    private RaptorModel? Receive(int allyID, AllyWorldSlot spot, int place)
    {
        if (!AllyUnitGenerator.GenerateModel(allyID, spot.Object).Exists(out var model))
            return null;
        model.Object.LocalScale = new Vector3(MODEL_SCALE);
        // The model takes over the cave's layer, children included, to be treated by cameras like
        // the cave around it.
        model.SetLayerWithChildren(Object.Layer);
        // A controller for this bone type and place comes first. Failing that, a dragon gets the
        // player's, and other bones keep what the generator gave them.
        if (_animatorSet?.GetController(model.BoneType, place) is { } controller)
            model.SetAnimatorController(controller);
        else if (model.BoneType == EAllyBoneType.Dragon)
            model.SetAnimatorController(EAnimUserType.Player);
        // Light and sound belong to a change somebody can see, so a model placed while the cave is
        // hidden arrives silently.
        if (Object.ActiveInHierarchy && spot.EquippedEffect is { } effect)
        {
            effect.Play();
            AudioHelper.PlaySFX("BuyButtonShine", 0.3f, 0.8409f);
        }
        return model;
    }

    private void OnSlotUnlocked(int index)
    {
        // Comes first so that the activated floor is switched on before its unlock animation is
        // triggered.
        RefreshModel();
        if (index >= 0 && index < _guests.Length)
            _guests[index].Spot.Alive()?.PlayUnlockAnimation();
    }
}
