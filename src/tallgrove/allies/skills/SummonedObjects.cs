namespace Tallgrove.Allies;

/// <summary>The head that a story calls. Its clip tells when it comes and when it bites.</summary>
public sealed class Skill_DragoHead : IngameObject
{
    private const float AUTO_RETURN_TIME = 3;

    [Set]
    private Animator? _animator = null;

    [Set]
    private Particles? _biteEffect = null;

    [Set]
    private Particles? _backEffect = null;
    private float _untilReturn;

    /// <summary>Again from the start, if it is still there.</summary>
    public void StartSkillEffect()
    {
        _untilReturn = AUTO_RETURN_TIME;
        _animator.Alive()?.Rebind();
    }

    public void PlayBiteEffect() => _biteEffect.Alive()?.Play();

    public void PlayBackEffect() => _backEffect.Alive()?.Play();

    protected override void OnUpdate()
    {
        _untilReturn -= Time.Delta;
        if (_untilReturn <= 0)
            Return();
    }

    public override void OnReturn()
    {
        _biteEffect.Alive()?.Stop();
        _backEffect.Alive()?.Stop();
    }
}

/// <summary>A second self for a moment; its light stays a little longer.</summary>
public sealed class Skill_LunaClone : IngameObject
{
    private const float AUTO_MODEL_OFF_TIME = 1.4f;
    private const float AUTO_RETURN_TIME = 5;

    private static readonly int s_cut = Animator.Hash(SkillClip.StateOf(ESkillAnimType.Scratch));

    [Set]
    private SceneObject? _lunaModel = null;

    [Set]
    private Animator? _lunaAnimator = null;

    [Set]
    private Particles? _lunaCloneEffect = null;
    private float _time;

    public void StartSkillEffect()
    {
        _time = 0;
        _lunaModel.Alive()?.SetActive(true);
        _lunaAnimator.Alive()?.Play(s_cut);
        _lunaCloneEffect.Alive()?.Play();
    }

    protected override void OnUpdate()
    {
        _time += Time.Delta;
        if (_time >= AUTO_MODEL_OFF_TIME)
            _lunaModel.Alive()?.SetActive(false);
        if (_time >= AUTO_RETURN_TIME)
            Return();
    }

    public override void OnReturn() => _lunaCloneEffect.Alive()?.Stop();
}
