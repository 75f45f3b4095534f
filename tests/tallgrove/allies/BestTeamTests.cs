namespace Tallgrove.Tests.Allies;

public sealed class BestTeamTests : Progress.GrowthFixture
{
    private const float LITTLE = 0.005f, ROUGHLY = 0.9f;

    /// <summary>Friends count by themselves, and by what they give to the player. So whoever has chosen well himself loses nothing when he asks for the best, and nobody else would bring much more.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(10)]
    [InlineData(20)]
    [InlineData(45)]
    [InlineData(300)]
    public void NoOtherTeamIsStronger(int level)
    {
        var dice = new Random(level);
        UserManager.DEV_SetLevel(level);
        for (var round = 0; round < 200; round++)
        {
            foreach (var ability in StaticsAbility.GetAll())
                AbilityManager.DEV_SetLevel(ability.Category, ability.AbilityType, dice.Next(level));
            SendToBed(dice, beds: 1 + round / 40, level / 3);
            AskForTheBest();
            foreach (var ally in AllyManagementManager.GetAllies()!.Where(static ally => !ally.IsCollected).OrderBy(_ => dice.Next()).Take(2).Cast<AllyInst>())
            {
                ally.Collect();
                AllyManagementManager.ClearAutoSetNotice();
                AskForTheBest();
            }
        }
    }

    private static void AskForTheBest()
    {
        var (before, cards, isPromised) = (StatCalculator.CalculateCombatPower(), Cards(), AllyManagementManager.HasAutoSetNotice);
        Assert.Equal(isPromised, AllyManagementManager.Loaded!.TryAutoEquipTeam());
        Assert.False(AllyManagementManager.HasAutoSetNotice);
        var best = StatCalculator.CalculateCombatPower();
        Assert.InRange(before, float.MinValue, best);
        Assert.InRange(PowerWithAnother(0.95f), float.MinValue, best + MathF.Abs(best) * LITTLE);
        Assert.InRange(PowerWithAnother(1), float.MinValue, best);
        Assert.True(Cards() >= cards || best - before > MathF.Max((cards - Cards()) * 2, before * LITTLE) * ROUGHLY, "strong friends were sent home for weak ones who bring hardly more");

        static float Cards() => AllyManagementManager.GetAllies()!.Where(static ally => ally.IsEquipped).Sum(static ally => ally.CombatPower);
    }

    /// <summary>Some friends of much the same level, and anybody of them in the beds.</summary>
    private static void SendToBed(Random dice, int beds, int level)
    {
        var document = SaveDataManager.GetData<AllyManagementSaveData>()!;
        foreach (var ally in AllyManagementManager.GetAllies()!)
        {
            document.GetOrGenerateAllySegment(ally.ID).SetLevel(level + dice.Next(1, 5));
            document.GetOrGenerateAllySegment(ally.ID).SetIsCollected(dice.Next(4) == 0);
        }
        var friends = AllyManagementManager.GetAllies()!.Where(static ally => ally.IsCollected).OrderBy(_ => dice.Next()).ToList();
        for (var bed = 1; bed <= beds; bed++)
        {
            document.GetOrGenerateSlotSegment(bed).SetIsLocked(false);
            document.GetOrGenerateSlotSegment(bed).SetAllyID(bed <= friends.Count ? friends[bed - 1].ID : -1);
        }
        AllyManagementManager.ClearAutoSetNotice();
    }

    /// <summary>The most that one gets with somebody else in one of the beds, whose card has at least so many times the power.</summary>
    private static float PowerWithAnother(float times)
    {
        var most = float.MinValue;
        var others = AllyManagementManager.GetAllies()!.FindAll(static ally => ally is { IsCollected: true, IsEquipped: false });
        foreach (var bed in AllyManagementManager.GetSlotList().Where(static bed => bed.IsEquipped).Cast<AllySlotInst>())
        {
            var own = bed.AllyID;
            var least = AllyManagementManager.GetAlly(own)!.CombatPower * times;
            foreach (var ally in others.Where(other => other.CombatPower >= least))
            {
                bed.EquipAlly(ally.ID);
                most = Math.Max(most, StatCalculator.CalculateCombatPower());
            }
            bed.EquipAlly(own);
        }
        return most;
    }
}
