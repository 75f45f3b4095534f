namespace Tallgrove.Allies;

/// <summary>What the player gains from friends alone by having them. Nobody has joined yet.</summary>
public static class AllyOwnershipEffect
{
    public static float GetAdditiveValue(EStatType statType) => 0;
    public static float GetMultiplicativeValue(EStatType statType) => 0;
    public static PlayerStatDetailInfo GetOwnershipEffectStatDetailInfo_Value(EStatType statType) => default;
    public static PlayerStatDetailInfo GetOwnershipEffectStatDetailInfo_Percent(EStatType statType) => default;
}
