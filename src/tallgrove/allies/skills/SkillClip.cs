namespace Tallgrove.Allies;

/// <summary>
/// Watches the clip of the skill in use. The clip itself says when it is over; a friend whose clip was torn off, or whom
/// nobody sees, must not wait for that for ever.
/// </summary>
internal sealed class SkillClip(ICharacter owner)
{
    private const string STATES = "Skill.";
    private const float GRACE = 1;

    /// <summary>All states of skills have it.</summary>
    private static readonly int s_tag = Animator.Hash("skill");

    private float _untilOver;
    private bool _isSeen;

    public static string StateOf(ESkillAnimType type) => STATES + type;

    /// <summary>True also for whoever has no body yet.</summary>
    public static bool Exists(ICharacter? owner, ESkillAnimType type) =>
        AnimatorOf(owner) is not { } animator || animator.HasState(StateOf(type));

    private static Animator? AnimatorOf(ICharacter? owner) => (owner as CharacterBase).Alive()?.Model.Alive()?.Animator;

    public void Begin() => (_untilOver, _isSeen) = (GRACE, false);

    /// <summary>Once in each frame of the skill.</summary>
    public bool IsOver()
    {
        _untilOver -= Time.Delta;
        if (AnimatorOf(owner) is not { } animator)
            return _untilOver <= 0;
        var isPlaying = animator.Current.Tag == s_tag;
        if (isPlaying && !_isSeen)
            (_isSeen, _untilOver) = (true, animator.Current.Length + GRACE);
        return _untilOver <= 0 || _isSeen && !isPlaying;
    }
}
