/*
 * Checks the arithmetic of stats without playing a frame: the figures of a fresh player, help that
 * is kept by id, the telling of changes, and how a StatInst joins points and percentages.
 */
using Tallgrove.Tests.Player;

namespace Tallgrove.Tests.Combat;

public sealed class StatTests : PlayerFixture
{
    private static float Stat(EStatType type) => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)type);

    [Fact]
    public void EverybodyBeginsAlike()
    {
        var expected = new Dictionary<EStatType, float>
        {
            [EStatType.MaxHP] = 20,
            [EStatType.Critical_Chance] = 0.15f,
            [EStatType.Critical_Damage] = 1.5f,
            [EStatType.Attack_Speed] = 1,
            [EStatType.Radius] = 5,
            [EStatType.Attack_Count] = 1,
            [EStatType.Damage_Reduction] = 0,
            [EStatType.Ancient_AreaDamage] = 0,
            [EStatType.Mutant_Radiation_Immunity] = 0,
        };
        // The type stands on both sides so that a failure names the stat.
        foreach (var (type, value) in expected)
            Assert.Equal((type, value), (type, Stat(type)));
    }

    [Fact]
    public void AFriendsHelpCountsOnceAndEnds()
    {
        AllyBuffManagementDataModel.AddBuff(EBuffType.AttackSpeed, 1, EValueUnit.Percent, 0.5f, 0);
        AllyBuffManagementDataModel.AddBuff(EBuffType.AttackSpeed, 1, EValueUnit.Percent, 0.9f, 0);
        AllyBuffManagementDataModel.AddBuff(EBuffType.AttackSpeed, 2, EValueUnit.Percent, 0.25f, 0);
        // The second help with id 1 is ignored: 1 + 0.5 + 0.25 is 1.75, where 0.9 would give 2.15.
        // It does not step in later either, as 1.25 is left once id 1 is removed.
        Assert.Equal(1.75f, Stat(EStatType.Attack_Speed));
        AllyBuffManagementDataModel.RemoveBuff(EBuffType.AttackSpeed, 1);
        Assert.Equal(1.25f, Stat(EStatType.Attack_Speed));
    }

    [Fact]
    public void AChangeMadeWhileOneIsToldIsToldOnceMore()
    {
        var (told, before) = (0, PlayerStatManager.ChangeVersion);
        PlayerStatManager.RegistOnChanged(() =>
        {
            told++;
            PlayerStatManager.NotifyChanged();
        });
        PlayerStatManager.NotifyChanged();
        // Each call raises the version, the outer one and the two made by the handler, which gives
        // 3. The handler itself runs only twice, so a listener that notifies every time cannot go
        // on forever.
        Assert.Equal((2, 3), (told, PlayerStatManager.ChangeVersion - before));
    }

    [Fact]
    public void PartsOfAStatAddUpByUnit()
    {
        var inst = new StatInst();
        inst.Init(ECharacterType.Ally, EStatType.Damage);
        inst.Add(1, EValueUnit.Percent, 0.2f, false);
        // With no points to act on, the percentage stands for itself; once 10 points are there,
        // the result is 10 * 1.2 = 12.
        Assert.Equal(0.2f, inst.Stat_Final);
        inst.Add(2, EValueUnit.Value, 10, false);
        Assert.Equal(12, inst.Stat_Final);
        // The same id again replaces its value: 20 is left at the end, not 30.
        inst.Add(2, EValueUnit.Value, 20, false);
        inst.Remove(1, false);
        Assert.Equal(20, inst.Stat_Final);
    }
}
