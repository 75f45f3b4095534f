/*
 * Brings a figure out of the pool for the looks, while the skill itself deals the damage.
 * Skill_DragoCrusher puts a dragon's head on its owner on entering and strikes a box in
 * PlaySkillEffect. Skill_MoonlightFlash sets a clone ahead, picks its victims at once and lets a
 * sequence of cuts end in the hit.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>The head of a dragon comes out of a story and bites ahead.</summary>
public sealed class Skill_DragoCrusher : SkillInst
{
    private const float BOX_FORWARD_OFFSET = 10;

    private static readonly Vector3 BOX = new(10, 30, 20);

    public override EEffectType EffectType => EEffectType.Skill_DragoCrusher;
    protected override bool HasLooks => !IngameObjectPool.IsReady || IngameObjectPool.Contains(EIngameObjectType.Pool_Skill_DragoHead);

    protected override void OnEnterSkill()
    {
        if (
            !_owner.Exists(out var owner)
            || !IngameObjectPool.Get<Skill_DragoHead>(EIngameObjectType.Pool_Skill_DragoHead).Exists(out var head)
        )
            return;
        // The parent is set before the reset, so that the head is reset under its owner and not
        // where it last was.
        head.Object.SetParent(owner.Transform);
        ResetTf(head.Object);
        head.SetScale(owner.GetModelScaleFactor());
        head.StartSkillEffect();
        AudioHelper.PlaySFX(SoundData.ShopProductAppear, 0.52f, 0.8909f);
        AudioHelper.PlaySFX(SoundData.GQ_SpinoHit3, 0.38f, 0.8409f, delay: 0.32f);
        AudioHelper.PlaySFX(SoundData.Bite_Raptor2, 0.38f, delay: 0.4f);
    }

    /// <summary>
    /// Does not ask for the head, so the bite hurts even if the pool had none.
    /// </summary>
    public override void PlaySkillEffect() => HitBox(BOX, BOX_FORWARD_OFFSET, SkillDamage);
}

/// <summary>A second self appears ahead and cuts whoever stood there.</summary>
public sealed class Skill_MoonlightFlash : SkillInst
{
    private const float CLONE_SUMMON_Z_OFFSET = 10;
    private const float DAMAGE_Z_OFFSET = 20;
    private const float DAMAGE_RADIUS = 12;

    /// <summary>Each is heard, the last one hurts.</summary>
    private static readonly float[] s_cuts = [0.6f, 0.15f, 0.15f];

    private SkillSequence? _flash;
    private List<CharacterBase> _targetedEnemies = [];

    protected override bool HasLooks => !IngameObjectPool.IsReady || IngameObjectPool.Contains(EIngameObjectType.Pool_Skill_LunaClone);

    protected override void OnInit() => _flash = AddSequence(Cut);

    protected override void OnEnterSkill()
    {
        if (!_owner.Exists(out var owner))
            return;
        var tf = owner.Transform;
        if (IngameObjectPool.Get<Skill_LunaClone>(EIngameObjectType.Pool_Skill_LunaClone).Exists(out var clone))
        {
            clone.Object.SetParent(null);
            (clone.Object.Position, clone.Object.Rotation) = (tf.Position + tf.Forward * CLONE_SUMMON_Z_OFFSET, tf.Rotation * s_back);
            clone.SetScale(AllyScale);
            clone.StartSkillEffect();
        }
        // Chosen now and hit about 0.9 seconds later, so walking away does not help. This happens
        // with or without a clone.
        _targetedEnemies = FindEnemies(PlaceAhead(owner, DAMAGE_Z_OFFSET), DAMAGE_RADIUS);
        _flash?.Start();
    }

    /// <summary>
    /// Step 0 is silent and waits 0.6 seconds. Steps 1, 2 and 3 sound at 0.6, 0.75 and 0.9; step 3
    /// is past the end of s_cuts, so it also hits and ends the run.
    /// </summary>
    private float Cut(int cut)
    {
        if (cut > 0)
            AudioHelper.PlaySFX(SoundData.Skill_MoonLightFlash);
        if (cut < s_cuts.Length)
            return s_cuts[cut];
        HitAll(_targetedEnemies, SkillDamage);
        return SkillSequence.OVER;
    }
}
