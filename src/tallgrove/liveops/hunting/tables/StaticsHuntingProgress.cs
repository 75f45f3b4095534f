namespace Tallgrove.LiveOps;

/// <summary>A step of the track: what it needs, what it pays, and what it adds to the player for good.</summary>
public sealed class HuntingProgressDef(HuntingProgressData rawData) : DefBase<HuntingProgressData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int NeedCurrencyAmount => _rawData.need_currency_amount;

    /// <summary>How large the event's house is on the way to this step.</summary>
    public int BuildingLevel => _rawData.building_level;
    public RewardInfo RewardInfo { get; } = new((ERewardType)rawData.reward_type, rawData.reward_param, rawData.reward_count);
    public EAbilityType AbilityTypeEnum { get; } = EnumExtension.Find(rawData.reward_ability_type, EAbilityType.Unknown);
    public float RewardAbilityValue => _rawData.reward_ability_value;
    public EValueUnit ValueUnitEnum { get; } = EnumExtension.Find(rawData.value_unit_type, EValueUnit.Unknown);
}

public sealed class HuntingProgressGroup(IEnumerable<HuntingProgressDef> defs) : DefGroup<HuntingProgressDef>(defs)
{
    /// <summary>How many steps so much is enough for.</summary>
    public int CountReached(int currencyAmount)
    {
        var count = 0;
        foreach (var step in this)
            if (step.NeedCurrencyAmount <= currencyAmount)
                count++;
        return count;
    }

    /// <summary>The one that the player is on the way to; in the end the last one.</summary>
    public HuntingProgressDef? GetCurrent(int currencyAmount)
    {
        foreach (var step in this)
            if (step.NeedCurrencyAmount >= currencyAmount)
                return step;
        return this[Count - 1];
    }
}

public sealed class StaticsHuntingProgress
    : StaticsBaseWithGroups<StaticsHuntingProgress, HuntingProgressDef, HuntingProgressData, HuntingProgressGroup>
{
    protected override HuntingProgressDef GenerateDef(HuntingProgressData rawData) => new(rawData);

    protected override int GroupOf(HuntingProgressDef def) => def.GroupID;

    protected override HuntingProgressGroup GenerateGroup(int groupID, IEnumerable<HuntingProgressDef> defs) => new(defs);

    public static EValueUnit GetValueUnit(EAbilityType abilityType)
    {
        foreach (var group in GetAllGroups())
        {
            foreach (var step in group)
                if (step.AbilityTypeEnum == abilityType)
                    return step.ValueUnitEnum;
        }
        return EValueUnit.Unknown;
    }
}
