namespace Tallgrove.Progress;

public sealed class AbilityDef(AbilityData rawData) : DefBase<AbilityData>(rawData)
{
    public EAbilityType AbilityType => (EAbilityType)_rawData.ability_type;
    public string ThumbnailPath => _rawData.thumbnail_path;
}

public sealed class StaticsAbility : StaticsBase<StaticsAbility, AbilityDef, AbilityData>
{
    protected override AbilityDef GenerateDef(AbilityData rawData) => new(rawData);
}
