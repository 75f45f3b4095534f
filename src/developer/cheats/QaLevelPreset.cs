/*
 * Holds fixed player states for levels 5 to 50 in steps of 5, from which a tester's account can be
 * set to a typical point of the game.
 */
namespace Tallgrove.Developer;

/// <summary>Where players of a level usually stand.</summary>
/// <param name="NormalLevels">In the order of the first seven abilities.</param>
/// <param name="SpecialLevels">In the order of the eleven abilities of the evolution chamber.</param>
internal sealed record QaLevelPreset(
    int Level,
    int Chapter,
    int MaxZoneId,
    int[] NormalLevels,
    int SpecialTier,
    int[] SpecialLevels,
    int[] AllyLevels,
    int SlotCount
)
{
    /// <summary>
    /// The arrays are read by position and nothing checks their lengths: each row needs seven
    /// normal, eleven special and three ally levels. Level 20, for example, means chapter 1, zone
    /// 8, first ability at 64, tier 3, allies at 7, 6 and 5, and six slots. The arrays are shared,
    /// so a reader must not write to them.
    /// </summary>
    public static readonly QaLevelPreset[] All =
    [
        new(5, 1, 3, [22, 10, 4, 15, 3, 1, 1], 1, [2, 2, 2, 2, 2, 0, 0, 0, 0, 0, 0], [2, 1, 1], 2),
        new(10, 1, 5, [27, 19, 7, 15, 6, 1, 1], 2, [2, 2, 2, 2, 2, 0, 0, 0, 0, 0, 0], [7, 1, 3], 3),
        new(15, 1, 6, [55, 43, 16, 41, 14, 3, 2], 3, [7, 8, 7, 7, 7, 5, 5, 0, 0, 0, 0], [7, 4, 3], 6),
        new(20, 1, 8, [64, 51, 16, 45, 16, 3, 2], 3, [12, 12, 12, 12, 12, 10, 10, 5, 5, 0, 0], [7, 6, 5], 6),
        new(25, 2, 12, [164, 127, 30, 140, 30, 10, 2], 4, [16, 17, 16, 15, 15, 14, 14, 9, 8, 5, 5], [7, 9, 9], 6),
        new(30, 2, 13, [187, 127, 30, 140, 30, 10, 2], 4, [24, 23, 20, 15, 17, 19, 21, 11, 11, 5, 5], [12, 9, 9], 6),
        new(35, 2, 14, [260, 174, 30, 165, 30, 10, 2], 4, [39, 36, 33, 25, 28, 33, 37, 14, 23, 5, 11], [12, 9, 9], 6),
        new(40, 2, 16, [380, 337, 30, 333, 30, 10, 2], 4, [85, 83, 81, 78, 79, 80, 83, 18, 73, 10, 63], [15, 13, 13], 6),
        new(45, 2, 17, [500, 500, 30, 500, 30, 10, 2], 5, [130, 130, 130, 130, 130, 128, 128, 23, 123, 15, 115], [17, 16, 16], 6),
        new(50, 2, 19, [500, 500, 30, 500, 30, 10, 2], 5, [130, 130, 130, 130, 130, 128, 128, 23, 123, 15, 115], [20, 20, 20], 6),
    ];
}
