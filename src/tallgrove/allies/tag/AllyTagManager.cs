namespace Tallgrove.Allies;

public sealed class AllyTagDef(AllyTagData rawData) : DefBase<AllyTagData>(rawData)
{
    public int AllyID => _rawData.ally_id;

    /// <summary>How much of the friend's resistance the player takes over.</summary>
    public float StatusEffectResistValue => _rawData.status_effect_resist_value;
}

public sealed class StaticsAllyTag : StaticsBase<StaticsAllyTag, AllyTagDef, AllyTagData>
{
    public static AllyTagDef? GetByAllyID(int allyID) => GetAll().FirstOrDefault(def => def.AllyID == allyID);

    protected override AllyTagDef GenerateDef(AllyTagData rawData) => new(rawData);
}

/// <summary>Lets the player be one of the friends for a while. Nobody has tried yet.</summary>
public static class AllyTagManager
{
    public static int TagCount => 0;
    public static bool IsPlayTagTime => false;
    public static bool IsTaggingByBoneType(EAllyBoneType boneType) => false;
    public static bool IsTaggingAlly(int allyID) => false;
    public static float GetStat(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;
}
