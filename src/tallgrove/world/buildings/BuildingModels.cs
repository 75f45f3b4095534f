namespace Tallgrove.World;

public enum ESanctuaryBuffVisualState
{
    Inactive = 0,
    Activating = 1,
    Active = 2,
}

/// <summary>Shines while it blesses.</summary>
public sealed class SanctuaryBuildingModel : BuildingModel
{
    private static readonly int STATE_INACTIVE = Animator.Hash("sanctuary_off");
    private static readonly int STATE_ACTIVATING = Animator.Hash("sanctuary_on");
    private static readonly int ANIM_INACTIVE = Animator.Hash("Inactive");
    private static readonly int ANIM_ACTIVATING = Animator.Hash("Activating");
    private static readonly int ANIM_ACTIVE = Animator.Hash("Active");

    [Set]
    private Animator? _buffVisualAnimator = null;

    [Set]
    private List<Particles> _buffVisualFx = [];

    private ESanctuaryBuffVisualState? _buffVisualState;

    public void SetBuffVisualState(ESanctuaryBuffVisualState state, bool immediate)
    {
        _buffVisualState = state;
        if (IsActiveAndEnabled)
            Show(state, immediate);
    }

    /// <summary>An animator that comes again begins anew.</summary>
    protected override void OnEnable()
    {
        if (_buffVisualState is { } state)
            Show(state, immediate: true);
    }

    private void Show(ESanctuaryBuffVisualState state, bool immediate)
    {
        var isOn = state != ESanctuaryBuffVisualState.Inactive;
        var trigger = state switch
        {
            ESanctuaryBuffVisualState.Active => ANIM_ACTIVE,
            ESanctuaryBuffVisualState.Activating => ANIM_ACTIVATING,
            _ => ANIM_INACTIVE,
        };
        if (immediate)
            _buffVisualAnimator.Alive()?.Play(isOn ? STATE_ACTIVATING : STATE_INACTIVE, 1);
        else
            _buffVisualAnimator.Alive()?.SetTrigger(trigger);
        foreach (var effect in _buffVisualFx)
        {
            effect.Object.SetActive(isOn);
            if (isOn)
                effect.Play();
        }
    }
}

/// <summary>Its stone shows how good the friends have become.</summary>
public sealed class StatueBuildingModel : BuildingModel
{
    [Set]
    private Model? _renderer = null;

    protected override void OnSetActive(bool isActive)
    {
        AllyStatueGradeManager.EvtSetNewTier -= ChangeMatByTier;
        if (!isActive)
            return;
        AllyStatueGradeManager.EvtSetNewTier += ChangeMatByTier;
        AllyStatueGradeManager.RefreshData();
    }

    protected override void OnDestroy() => AllyStatueGradeManager.EvtSetNewTier -= ChangeMatByTier;

    private void ChangeMatByTier(int tier)
    {
        if ((_renderer.Alive() ?? Get<Model>()).Exists(out var renderer))
            renderer.Material = Assets.Load<Material>($"Materials/Statue_{StaticsAllyStatueMat.GetMatTypeByTier(tier)}");
    }
}

/// <summary>Helpers wait before its door, and go in one after the other.</summary>
public sealed class BotHangarBuildingModel : BuildingModel
{
    private static readonly int ANIM_OPEN_DOOR = Animator.Hash("OpenDoor");
    private static readonly int ANIM_CLOSE_DOOR = Animator.Hash("CloseDoor");
    private static readonly int ANIM_CLOSE_IDLE = Animator.Hash("CloseDoorIdle");

    [Set]
    private SceneObject? _innerTf = null;

    [Set]
    private SceneObject? _exitTf = null;

    [Set]
    private List<SceneObject> _waitBotTfs = [];

    public SceneObject OuterTf => _waitBotTfs[0];
    public SceneObject? InnerTf => _innerTf.Alive();
    public SceneObject? ExitTf => _exitTf.Alive();
    public IReadOnlyList<SceneObject> WaitBotTfs => _waitBotTfs;

    public void PlayOpenDoorAnim() => Anim.Alive()?.SetTrigger(ANIM_OPEN_DOOR);

    public void PlayCloseDoorAnim() => Anim.Alive()?.SetTrigger(ANIM_CLOSE_DOOR);

    public void PlayCloseDoorIdleAnim() => Anim.Alive()?.SetTrigger(ANIM_CLOSE_IDLE);
}

/// <summary>Makes helpers. An enemy may stand before it.</summary>
public sealed class BotShopBuildingModel : BuildingModel
{
    private static readonly int ANIM_MAKE_BOT = Animator.Hash("Make");

    [Set]
    private EnemyCharacter? _probEnemy = null;

    public EnemyCharacter? ProbEnemy => _probEnemy.Alive();

    public void PlayMakeBotAnim()
    {
        Anim.Alive()?.SetTrigger(ANIM_MAKE_BOT);
        AudioHelper.PlaySFX(SoundData.LP_Gauge, 0.53f);
        AudioHelper.PlaySFX(SoundData.LP_Lock, 0.7f, delay: 0.18f);
        AudioHelper.PlaySFX(SoundData.GQ_Station2, 0.53f, delay: 0.53f);
    }
}
