/*
 * Tests how radiation builds up and fades in RadiationExposure, and which level and attack debuff
 * follow from its value. Exposure sets up four levels from small table rows.
 */
namespace Tallgrove.Tests.World;

public sealed class RadiationTests
{
    /// <summary>
    /// The threshold is where a level ends: level 1 runs from 100 up to 250.
    /// </summary>
    private static RadiationExposure Exposure() => new([Level(0, 100, 0), Level(1, 250, 0.1f), Level(2, 500, 0.25f), Level(3, 750, 0.45f)]);

    private static RadiationDebuffDef Level(int level, int threshold, float debuff) =>
        new(
            new RadiationDebuffData
            {
                exposure_level = level,
                threshold = threshold,
                debuff_attack = debuff,
            }
        );

    /// <summary>
    /// Air denser than the adaptation adds to the exposure. At equal density it already falls, and
    /// it falls faster the thinner the air.
    /// </summary>
    [Theory]
    [InlineData(10, 50, 5)]
    [InlineData(0, 1, 1)]
    [InlineData(100, 100, -1)]
    [InlineData(100, 80, -1.2925f)]
    [InlineData(100, 40, -5)]
    [InlineData(100, 8, -60)]
    [InlineData(0, 0, -90)]
    public void AirIsBreathedInAndOut(float adaptation, int density, float change)
    {
        var exposure = Exposure();
        exposure.Set(300);
        exposure.Breathe(density, adaptation, 1);
        Assert.Equal(300 + change, exposure.Value, 0.001f);
    }

    [Fact]
    public void EachMarkWeakensAndTheWayBackIsFree()
    {
        var exposure = Exposure();
        // Set returns true when the level changes, so the first 99 gives false. The share is the
        // way through the level: 375 lies halfway between 250 and 500. Values past the last
        // threshold stay at level 3 with a share of 1.
        var cases = new[]
        {
            (99f, 0, false, 0.99f, 0f),
            (100f, 1, true, 0f, 0.1f),
            (375f, 2, true, 0.5f, 0.25f),
            (9999f, 3, true, 1f, 0.45f),
            (50f, 0, true, 0.5f, 0f),
        };
        foreach (var (value, level, isNew, share, debuff) in cases)
        {
            Assert.Equal((isNew, ERadiationHazardTrend.Steady), (exposure.Set(value), exposure.Trend));
            Assert.Equal((level, share, debuff), (exposure.Level, exposure.LevelShare, exposure.GetDebuff(EStatType.Damage)));
            Assert.Equal(0, exposure.GetDebuff(EStatType.Range));
        }
    }
}
