namespace Tallgrove.World;

/// <summary>How weak one is after so much green air.</summary>
public sealed class RadiationDebuffDef(RadiationDebuffData rawData) : DefBase<RadiationDebuffData>(rawData)
{
    public int ExposureLevel => _rawData.exposure_level;

    /// <summary>Where the next level begins. Of the highest: the most that one can breathe.</summary>
    public int Threshold => _rawData.threshold;

    /// <summary>The share that this level takes.</summary>
    public float GetDebuff(EStatType statType) =>
        statType switch
        {
            EStatType.Damage => _rawData.debuff_attack,
            EStatType.Move_Speed => _rawData.debuff_move_speed,
            EStatType.Attack_Speed => _rawData.debuff_attack_speed,
            EStatType.Damage_Reduction => _rawData.debuff_defense,
            _ => 0,
        };
}

public sealed class StaticsRadiationDebuff : StaticsBase<StaticsRadiationDebuff, RadiationDebuffDef, RadiationDebuffData>
{
    protected override RadiationDebuffDef GenerateDef(RadiationDebuffData rawData) => new(rawData);
}
