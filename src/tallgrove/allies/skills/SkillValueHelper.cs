namespace Tallgrove.Allies;

/// <summary>One thing that a skill does, as long as it lasts.</summary>
public interface ISkillEffectInst
{
    ESkillEffectType EffectType { get; }
    EValueUnit StatUnit { get; }

    /// <summary>In seconds; 0 without end.</summary>
    float Duration { get; }
    float Value { get; }
    bool IsOverDuration { get; }
}

public static class SkillValueHelper
{
    /// <summary>What a skill's rows of one kind make together.</summary>
    /// <param name="originValue">What percentages are taken of.</param>
    public static float GetTotalValue(ESkillEffectType effectType, float originValue, IReadOnlyList<ISkillEffectInst> skills)
    {
        var total = 0f;
        for (var i = 0; i < skills.Count; i++)
            if (skills[i] is { } skill && skill.EffectType == effectType)
                total += skill.StatUnit switch
                {
                    EValueUnit.Percent => skill.Value * originValue,
                    EValueUnit.Value => skill.Value,
                    _ => 0,
                };
        return total;
    }
}
