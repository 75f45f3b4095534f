/*
 * Plays a bot's animations and gives out its pivots. An attack runs as a coroutine kept in one
 * field, which IsAttackPlaying reads and CancelAttackExecution releases.
 */
using System.Collections;

namespace Tallgrove.World;

/// <summary>A helper as one sees it.</summary>
public sealed class BotModel : BehaviourBase
{
    private const string ATTACK = "Attack";

    private static readonly int ANIM_MOVE = Animator.Hash("MoveSpeed");

    [Set]
    private Animator _anim = null!;

    [Set]
    private SceneObject? _meatCarryObject = null;

    [Set]
    private SceneObject _centerPivot = null!;

    [Set]
    private SceneObject _speechBubbleViewPivot = null!;

    private Routine? _coAttack;

    public SceneObject CenterPivot => _centerPivot;
    public SceneObject SpeechBubbleViewPivot => _speechBubbleViewPivot;
    /// <summary>
    /// False before the first attack as well, since the pattern does not match null.
    /// </summary>
    public bool IsAttackPlaying => _coAttack is { IsOver: false };

    public void PlayMoveAnimation(bool isMoving) => _anim.SetFloat(ANIM_MOVE, isMoving ? 1 : 0);

    public void SetMeatActive(bool isActive) => _meatCarryObject.Alive()?.SetActive(isActive);

    /// <param name="damageTime">Seconds from the begin; at the latest it hits at the end.</param>
    public void PlayAttackAnimation(float damageTime, Action onDamage)
    {
        _anim.CrossFade(ATTACK, 0.05f);
        this.SwapCoroutine(ref _coAttack, Co_Attack(damageTime, onDamage));
    }

    /// <summary>It hits nobody any more.</summary>
    public void CancelAttackExecution() => this.ReleaseCoroutine(ref _coAttack);

    private IEnumerator Co_Attack(float damageTime, Action onDamage)
    {
        // For a clip of 1 s and a damageTime of 0.4 it waits 0.4, hits, then waits 0.6. With a
        // damageTime of 1.5 it hits at 1 s, and the rest is cut to 0, so the wait is not negative.
        var length = _anim.LengthOf(ATTACK);
        yield return CoroutineUtil.WaitForSeconds(MathF.Min(damageTime, length));
        onDamage();
        yield return CoroutineUtil.WaitForSeconds(MathF.Max(length - damageTime, 0));
    }
}
