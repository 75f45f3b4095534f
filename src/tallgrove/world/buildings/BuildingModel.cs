using System.Numerics;

namespace Tallgrove.World;

/// <summary>How a building looks, and where one comes near it.</summary>
public class BuildingModel : BehaviourBase
{
    public static readonly int ANIM_TO_APPEAR = Animator.Hash("ToAppear");
    public static readonly int ANIM_TO_IDLE = Animator.Hash("ToIdle");
    public static readonly int ANIM_TO_DISAPPEAR = Animator.Hash("ToDisappear");
    public static readonly int ANIM_TO_EMPTY = Animator.Hash("ToEmpty");

    [Set]
    private Animator? _anim = null;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    /// <summary>
    /// Looked for when it is asked for: a building may rise in a land that is hidden, where nothing has been created yet.
    /// </summary>
    public Animator? Anim => _anim = _anim.Alive() ?? Get<Animator>();
    public TriggerReceiver? TriggerReceiver =>
        _triggerReceiver = _triggerReceiver.Alive() ?? GetInChildren<TriggerReceiver>(includeInactive: true);

    /// <summary>Over its roof.</summary>
    public Vector3 SignPlace => Get<Model>()?.AnchorPlace("Sign").Translation ?? Object.Position;

    protected virtual void OnSetActive(bool isActive) { }

    /// <param name="immediate">Without rising or sinking.</param>
    public void SetActive(bool isActive, bool immediate = false)
    {
        if (Anim.Exists(out var anim))
            anim.SetTrigger(
                (isActive, immediate) switch
                {
                    (true, false) => ANIM_TO_APPEAR,
                    (true, true) => ANIM_TO_IDLE,
                    (false, false) => ANIM_TO_DISAPPEAR,
                    (false, true) => ANIM_TO_EMPTY,
                }
            );
        else
            Object.SetActive(isActive);
        OnSetActive(isActive);
    }
}
