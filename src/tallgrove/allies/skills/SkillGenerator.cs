/*
 * Turns a skill id into a new SkillInst that belongs to one owner. Generate first demands that the
 * id is a member of ESkillType, then Make picks the class, and Init ties the result to its owner
 * and loads its row. An active skill therefore needs both an enum member and an entry in s_kinds;
 * with either one missing, the caller gets null.
 */
namespace Tallgrove.Allies;

/// <summary>Knows the kind of each skill. The stages of one differ only in their rows.</summary>
public static class SkillGenerator
{
    private const int LAST_PASSIVE = 1000000;
    /// <summary>
    /// Whole division by this drops the stage: 4080103 / 100 is 40801, which gives Skill_TrickyGift
    /// for stage 3 as for stage 1.
    /// </summary>
    private const int STAGES = 100;

    /// <summary>
    /// Holds makers and not instances, because a SkillInst keeps its owner, cooldown and sequences,
    /// and Init refuses a second call. Two keys may share a class, as 10401 and 20301 do with
    /// Skill_TailSlap.
    /// </summary>
    private static readonly Dictionary<int, Func<SkillInst>> s_kinds = new()
    {
        [10101] = static () => new Skill_CriticalScratch(),
        [10201] = static () => new Skill_Scream(),
        [10301] = static () => new Skill_Bite(),
        [10401] = static () => new Skill_TailSlap(),
        [10501] = static () => new Skill_Headbutt(),
        [20101] = static () => new Skill_HealingRoar(),
        [20201] = static () => new Skill_Dig(),
        [20301] = static () => new Skill_TailSlap(),
        [20401] = static () => new Skill_Bite(),
        [20501] = static () => new Skill_CriticalScratch(),
        [30101] = static () => new Skill_TailSweep(),
        [30201] = static () => new Skill_ToxicSpit(),
        [30301] = static () => new Skill_Headbutt(),
        [30401] = static () => new Skill_RockBlast(),
        [30501] = static () => new Skill_IceBlast(),
        [30601] = static () => new Skill_FeatherBarrage(),
        [40101] = static () => new Skill_ChargeBash(),
        [40201] = static () => new Skill_RageAttack(),
        [40301] = static () => new Skill_GroundCrash(),
        [40401] = static () => new Skill_JumpSlash(),
        [40501] = static () => new Skill_Radioactivity(),
        [40601] = static () => new Skill_SpineEruption(),
        [40701] = static () => new Skill_NeedleRain(),
        [40801] = static () => new Skill_TrickyGift(),
        [50101] = static () => new Skill_RaptorsSpirit(),
        [50102] = static () => new Skill_DragoCrusher(),
        [50201] = static () => new Skill_FireBreath(),
        [50202] = static () => new Skill_FlameDischarge(),
        [50301] = static () => new Skill_IceWave(),
        [50302] = static () => new Skill_FreezeSpike(),
        [50401] = static () => new Skill_ElectricShock(),
        [50402] = static () => new Skill_SparkBall(),
        [50501] = static () => new Skill_MoonlightFlash(),
        [50502] = static () => new Skill_CrescentSlash(),
        [50601] = static () => new Skill_Earthquake(),
        [50602] = static () => new Skill_StoneEdge(),
        [50701] = static () => new Skill_SpookyThorn(),
        [50801] = static () => new Skill_DeadlyBloom(),
        [60101] = static () => new Skill_AzakBreath(),
        [60102] = static () => new Skill_AzakRoar(),
        [60201] = static () => new Skill_LightsVerdict(),
        [60202] = static () => new Skill_HeliosEmbrace(),
        [60301] = static () => new Skill_SirensRoar(),
        [60302] = static () => new Skill_AquaticBless(),
    };

    /// <summary>None for an id that no kind serves, and for what would strengthen the player for being a friend.</summary>
    public static SkillInst? Generate(
        int id,
        int ownerId,
        ICharacter owner,
        ICharacter? player,
        ESkillActiveConditionType conditionType,
        float conditionValue,
        Action<bool, AnimData>? onAnim,
        Func<EEffectType, SceneObject?>? onGetEffectTf
    )
    {
        if (!Enum.IsDefined((ESkillType)id) || Make(id, owner == player) is not { } skill)
            return null;
        // When Init finds a fault it logs it and leaves IsInitialized false, yet the skill is
        // still returned. A result that is not null may thus be one that never becomes available.
        skill.Init(id, ownerId, owner, conditionType, conditionValue, onAnim, onGetEffectTf);
        return skill;
    }

    private static SkillInst? Make(int id, bool isPlayer)
    {
        // Must come before the lookup, since 900001 / 100 is 9000 and no key matches that.
        if (id <= LAST_PASSIVE)
            return isPlayer ? null : new Skill_PlayerBuff();
        return s_kinds.GetValueOrDefault(id / STAGES)?.Invoke();
    }
}
