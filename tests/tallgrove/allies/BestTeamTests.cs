/*
 * Compares the button that picks the best team with a plain reference, over many random teams.
 * Each round `SendToBed` deals out levels, friends and beds, the test works out the strongest by
 * sorting, and `TryAutoEquipTeam` must come to the same team. It also checks that the mark on the
 * button agrees with what the button does, and that nobody changes beds needlessly.
 */
namespace Tallgrove.Tests.Allies;

public sealed class BestTeamTests : Progress.GrowthFixture
{
    /// <summary>Of equals the one with the lower number. The mark never promises what the button does not do.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(45)]
    [InlineData(300)]
    public void TheStrongestCardsComeAlongAndWhoStaysKeepsItsBed(int level)
    {
        // Seeded with the level, so a failing round comes again in the next run.
        var dice = new Random(level);
        UserManager.DEV_SetLevel(level);
        for (var round = 0; round < 200; round++)
        {
            // Forty rounds for each number of beds, from 1 up to 5.
            SendToBed(dice, beds: 1 + round / 40, level / 3);
            var (before, isPromised) = (Beds(), AllyManagementManager.HasAutoSetNotice);
            var strongest = AllyManagementManager
                .GetAllies()!
                .Where(static ally => ally.IsCollected)
                .OrderByDescending(static ally => ally.CombatPower)
                .ThenBy(static ally => ally.ID)
                .Select(static ally => ally.ID)
                .Take(before.Count)
                .ToList();
            // A mark obliges the button to change something; a change without a mark is allowed.
            Assert.True(AllyManagementManager.Loaded!.TryAutoEquipTeam() || !isPromised);
            Assert.False(AllyManagementManager.HasAutoSetNotice);
            // Who sleeps where does not matter here, and beds left empty for want of friends are
            // dropped.
            Assert.Equal(strongest.Order(), Beds().Where(static ally => ally != -1).Order());
            // A bed either keeps its friend or had one, or nobody, who is not among the strongest.
            Assert.All(before.Zip(Beds()), bed => Assert.True(bed.First == bed.Second || !strongest.Contains(bed.First)));
        }
    }

    private static List<int> Beds() =>
        [.. AllyManagementManager.GetSlotList().Where(static bed => !bed.IsLocked).Select(static bed => bed.AllyID)];

    /// <summary>Some friends of much the same level, and anybody of them in the beds.</summary>
    private static void SendToBed(Random dice, int beds, int level)
    {
        var document = SaveDataManager.GetData<AllyManagementSaveData>()!;
        foreach (var ally in AllyManagementManager.GetAllies()!)
        {
            // Adds 1 to 4, as the upper bound is excluded. Levels this close make the order a near
            // thing.
            document.GetOrGenerateAllySegment(ally.ID).SetLevel(level + dice.Next(1, 5));
            document.GetOrGenerateAllySegment(ally.ID).SetIsCollected(dice.Next(4) == 0);
        }
        var friends = AllyManagementManager.GetAllies()!.Where(static ally => ally.IsCollected).OrderBy(_ => dice.Next()).ToList();
        for (var bed = 1; bed <= beds; bed++)
        {
            document.GetOrGenerateSlotSegment(bed).SetIsLocked(false);
            // Beds are numbered from 1 and the list from 0. Beds without a friend get -1, which
            // also clears what the last round left.
            document.GetOrGenerateSlotSegment(bed).SetAllyID(bed <= friends.Count ? friends[bed - 1].ID : -1);
        }
        // The document was written past the manager, so the notice of the last round must not
        // stay.
        AllyManagementManager.ClearAutoSetNotice();
    }
}
