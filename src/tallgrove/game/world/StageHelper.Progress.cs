/*
 * Answers how far the player has come in zones, chapters and stages. It takes User.Stage as the
 * furthest zone id, looks it up in StaticsZone and reads chapter and stage from the zone found.
 * Nothing is stored here, so each answer follows the current value.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.Game;

/// <summary>How far the player has come.</summary>
public static partial class StageHelper
{
    public const int DEFAULT_CHAPTER = 1;
    public const int DEFAULT_STAGE = 1;
    public const int LAST_CHAPTER = 2;

    /// <summary>
    /// A zone id, not to be mixed up with ZoneDef.Stage, which counts within a chapter.
    /// </summary>
    public static int GetMaxZoneId() => User.Stage;

    public static bool IsAtLeastZoneId(int zoneId) => GetMaxZoneId() >= zoneId;

    public static ZoneDef? GetZoneDef(int zoneId) => StaticsZone.Get(zoneId);

    public static ZoneDef? GetFirstZoneDefFromChapter(int chapter) => StaticsZone.GetFirstZoneFrom(chapter);

    public static ZoneDef? GetZoneDefByUnlockLevel(int level) => StaticsZone.GetZoneDefByUnlockLevel(level);

    public static IReadOnlyList<ZoneDef> GetAllZoneDefs() => StaticsZone.GetAll();

    public static bool TryGetUserMaxZoneDef([NotNullWhen(true)] out ZoneDef? zone) => (zone = GetZoneDef(GetMaxZoneId())) is not null;

    public static int GetMaxChapter() => TryGetUserMaxZoneDef(out var zone) ? zone.Chapter : DEFAULT_CHAPTER;

    public static void GetMaxChapterAndStage(out int chapter, out int stage) =>
        TryGetChapterAndStageFromZoneId(GetMaxZoneId(), out chapter, out stage);

    public static bool TryGetChapterAndStageFromZoneId(int zoneId, out int chapter, out int stage)
    {
        // An unknown zone yields chapter 1, stage 1, so only the returned false tells it from the
        // real first stage.
        var zone = zoneId < 1 ? null : GetZoneDef(zoneId);
        (chapter, stage) = (zone?.Chapter ?? DEFAULT_CHAPTER, zone?.Stage ?? DEFAULT_STAGE);
        return zone is not null;
    }

    public static bool IsAtLeastChapter(int chapter) => GetMaxChapter() >= chapter;

    public static bool IsAtLeastLastChapter() => IsAtLeastChapter(LAST_CHAPTER);

    /// <summary>
    /// False without a known zone, even for 1-1, whereas IsAtLeastChapter(1) is then true through
    /// the default.
    /// </summary>
    public static bool IsAtLeastChapterStage(int chapter, int stage) =>
        TryGetUserMaxZoneDef(out var zone) && CompareChapterStage(zone.Chapter, zone.Stage, chapter, stage) >= 0;

    /// <summary>
    /// The chapter decides first: 2-1 against 1-9 gives 1, 1-3 against 1-5 gives -1.
    /// </summary>
    public static int CompareChapterStage(int chapterA, int stageA, int chapterB, int stageB) =>
        Math.Sign((chapterA, stageA).CompareTo((chapterB, stageB)));

    public static int GetFirstZoneIdOfChapter(int chapter) => GetFirstZoneDefFromChapter(chapter)?.ID ?? 0;

    public static bool IsFirstZoneInChapter(int zoneId) =>
        GetZoneDef(zoneId) is { } zone && GetFirstZoneIdOfChapter(zone.Chapter) == zoneId;

    /// <summary>
    /// The highest chapter number, not a tally: chapters 1 and 3 give 3. The appended 1 keeps Max
    /// from throwing on an empty list.
    /// </summary>
    public static int GetChapterCount() => GetAllZoneDefs().Select(static zone => zone.Chapter).Append(1).Max();

    public static int GetMaxStageInChapter(int chapter) =>
        GetAllZoneDefs().Where(zone => zone.Chapter == chapter).Select(static zone => zone.Stage).Append(1).Max();
}
