namespace Tallgrove.Developer;

/// <summary>U lets an animator strike.</summary>
public sealed class SKILL_TEST : BehaviourBase
{
    private static readonly int s_skill = Animator.Hash("Skill");

    [Set]
    private Animator? _anim = null;

    [Set]
    private Particles? _particle = null;

    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.U))
            _anim.Alive()?.SetTrigger(s_skill);
    }

    /// <summary>By the clip.</summary>
    public void OnTriggerSkill()
    {
        _particle.Alive()?.Stop();
        _particle.Alive()?.Play();
    }
}

/// <summary>0 counts a level more, for all who wait for one.</summary>
public sealed class ONB_TEST : BehaviourBase
{
    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.Digit0))
            EventCollector.AddEventCount(EGlobalEventType.LevelUp);
    }
}
