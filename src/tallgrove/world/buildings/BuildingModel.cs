using System.Numerics;

namespace Tallgrove.World;

/// <summary>How a building looks, and where one comes near it.</summary>
public class BuildingModel : BehaviourBase
{
    public static readonly int ANIM_TO_APPEAR = Animator.Hash("ToAppear"), ANIM_TO_IDLE = Animator.Hash("ToIdle"),
        ANIM_TO_DISAPPEAR = Animator.Hash("ToDisappear"), ANIM_TO_EMPTY = Animator.Hash("ToEmpty");

    [Set] private Animator? _anim = null;
    [Set] private TriggerReceiver? _triggerReceiver = null;

    public Animator? Anim => _anim.Alive();
    public TriggerReceiver? TriggerReceiver => _triggerReceiver.Alive();

    /// <summary>Over its roof.</summary>
    public Vector3 SignPlace => Get<Model>()?.AnchorPlace("Sign").Translation ?? Object.Position;

    protected override void OnCreate()
    {
        if (!_anim.Exists())
            _anim = Get<Animator>();
        if (!_triggerReceiver.Exists())
            _triggerReceiver = GetInChildren<TriggerReceiver>();
    }

    protected virtual void OnSetActive(bool isActive) { }

    /// <param name="immediate">Without rising or sinking.</param>
    public void SetActive(bool isActive, bool immediate = false)
    {
        if (_anim.Exists())
            _anim.SetTrigger((isActive, immediate) switch
            {
                (true, false) => ANIM_TO_APPEAR,
                (true, true) => ANIM_TO_IDLE,
                (false, false) => ANIM_TO_DISAPPEAR,
                (false, true) => ANIM_TO_EMPTY,
            });
        else
            Object.SetActive(isActive);
        OnSetActive(isActive);
    }
}
