/*
 * Sums ability values of claimed steps by type and answers what they add to a stat. Values are
 * only added, so a step passed twice counts twice until Clear.
 */
namespace Tallgrove.LiveOps;

/// <summary>What steps of hunts have added to the player's figures.</summary>
public sealed class HuntingAbilities
{
    private const float ABILITY_REWARD_CALC_FACTOR = 0.01f;

    private readonly Dictionary<EAbilityType, float> _values = [];

    public IEnumerable<(EAbilityType Type, float Value)> Values => _values.Select(static ability => (ability.Key, ability.Value));

    /// <param name="claimIndex">The last of the steps; -1 for none.</param>
    public void Add(HuntingProgressGroup? steps, int claimIndex)
    {
        // Without steps the comparison with a null count is false and nothing is added. An index
        // past the end stops at the last step.
        for (var i = 0; i <= claimIndex && i < steps?.Count; i++)
            Add(steps[i]!);
    }

    public void Add(HuntingProgressDef step)
    {
        // A step without a type is logged and left out. Percent values are stored as fractions: 5
        // becomes 0.05.
        if (step.AbilityTypeEnum == EAbilityType.Unknown)
            Log.Error($"Progress ID({step.ID})의 어빌리티 타입이 없습니다.");
        else
            _values[step.AbilityTypeEnum] =
                _values.GetValueOrDefault(step.AbilityTypeEnum)
                + step.RewardAbilityValue * (step.ValueUnitEnum == EValueUnit.Percent ? ABILITY_REWARD_CALC_FACTOR : 1);
    }

    /// <summary>Asked in each frame.</summary>
    public float Calc_ObtainedStat(EStatType statType)
    {
        var sum = 0f;
        // Several ability types may convert to one stat, so the loop goes on after a match.
        foreach (var (type, value) in _values)
            if (StatConvertHelper.ConvertToStatType(type) == statType)
                sum += value;
        return sum;
    }

    public void Clear() => _values.Clear();
}
