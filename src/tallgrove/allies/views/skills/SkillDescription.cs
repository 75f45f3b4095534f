using System.Globalization;

namespace Tallgrove.Allies;

/// <summary>A skill in words, with its numbers in them.</summary>
internal static class SkillDescription
{
    private const int MAX_SKILL_PARAMS = 5;

    /// <summary>The name, and the values of the effects 1 to 4.</summary>
    public static object[] GetArguments(string name, SkillDef skill, Func<SkillEffectInfoDef, string> toText)
    {
        var arguments = new object[MAX_SKILL_PARAMS];
        Array.Fill(arguments, "");
        arguments[0] = name;
        foreach (var effect in skill.EffectInfoGroup ?? new SkillEffectInfoGroup([]))
            if (effect.Order is > 0 and < MAX_SKILL_PARAMS)
                arguments[effect.Order] = toText(effect);
        return arguments;
    }

    /// <summary>2 or 12%.</summary>
    public static string ToText(SkillEffectInfoDef effect, float value) =>
        effect.ValueUnitType == (int)EValueUnit.Value
            ? MathF.Round(value).ToString(CultureInfo.InvariantCulture)
            : string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(value * 100)}%");

    public static string InColour(string text, Colour colour) => $"<color={colour}>{text}</color>";

    /// <summary>What this stage of a skill adds to the one before, where that is how it is told.</summary>
    public static float GetShownValue(SkillDef skill, SkillEffectInfoDef effect)
    {
        if (
            StaticsSkillLocaleType.Get((int)effect.EffectType) is not { IsRelative: true }
            || StaticsSkill.GetDef(skill.ID - 1)?.EffectInfoGroup is not { } previous
        )
            return effect.EffectValue;
        foreach (var old in previous)
            if (old.Order == effect.Order)
                return effect.EffectValue - old.EffectValue;
        return effect.EffectValue;
    }
}
