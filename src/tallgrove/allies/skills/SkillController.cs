namespace Tallgrove.Allies;

/// <summary>Lets a friend, or the player who is one, use that friend's skills. Nobody has learned any yet.</summary>
public sealed class SkillController
{
    /// <param name="onAnimSkill">Hears that a skill begins or ends, and how it moves.</param>
    /// <param name="fixedCooltime">-1: as the skill says.</param>
    public SkillController(IAllyInst? allyInst, SceneObject owner, ICharacter ownerCharacter, ICharacter? player, Action<bool, AnimData> onAnimSkill,
        Func<EEffectType, SceneObject?> getEffectTransform, Action<float>? onChangedRangeBonus, float fixedCooltime, bool isPlayer) { }

    public bool IsUsingSkill => false;

    public void OnUpdate() { }
    public void SetActiveSkillState(bool isActive) { }
    public void OnEnterSkill(AttackData attackData, Action<EEffectType> playHitEffect) { }
    public void PlaySkillEffect() { }
    public void RefreshSkill() { }
    public void Release() { }
}
