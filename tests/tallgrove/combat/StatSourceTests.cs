namespace Tallgrove.Tests.Combat;

/// <summary>What the player reads about a stat, with something from everybody who gives any.</summary>
public sealed class StatSourceTests : Progress.GrowthFixture
{
    [Theory]
    [InlineData(EStatType.MaxHP, EAbilityType.HP, EBuffType.HP)]
    [InlineData(EStatType.Damage, EAbilityType.Power, EBuffType.Damage)]
    [InlineData(EStatType.Capacity, EAbilityType.Capacity, EBuffType.Capacity)]
    public void TheSourcesOfAStatAddUpToIt(EStatType stat, EAbilityType ability, EBuffType help)
    {
        UserManager.DEV_SetLevel(12);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, ability, 20);
        AllyBuffManagementDataModel.AddBuff(help, 1, EValueUnit.Value, 7, 0);
        AllyManagementManager.TryAddAllyExp(103, 30, default, null, -1, autoCollect: true, null);
        foreach (var talent in StaticsTalent.GetAll().Take(12))
            TalentManager.DEV_Open(talent.ID);

        var told = PlayerStatsManager.GetStatsGroups()[0].StatDetails[(int)stat];
        Assert.True(told.StatInfos.Count >= 4, string.Join('\n', told.StatInfos));
        Assert.All(told.StatInfos, static source => Assert.Equal(EValueUnit.Value, source.ValueUnit));
        Assert.Equal(Stat(stat), told.StatInfos.Sum(static source => source.Value), 0.01f);
    }
}
