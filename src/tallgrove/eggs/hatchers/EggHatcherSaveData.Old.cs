/*
 * Carries the saves of earlier versions into the current one. LoadBackwardCompatible turns each
 * readable hatcher file into a segment in _saveSegments, then takes the day's video count and time
 * from a file they share. ReadOldStart works out when an egg began, and a hatcher without a usable
 * start gets no segment. OnLoad must empty _saveSegments and set RemoteConfigRVCount beforehand,
 * because both are used here.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Eggs;

/// <summary>In earlier versions each hatcher had a file of its own, and the videos of the day another.</summary>
public sealed partial class EggHatcherSaveData
{
    private readonly record struct SaveFileNameInfo(int Chapter, int ID, string FileName);

    private const string BACKWARD_COMPATIBLE_FILE_NAME = "egg_hatcher_manager";
    private const string BACKWARD_COMPATIBLE_KEY_REMAIN_AD_WATCH_COUMT = "KEY_REMAIN_AD_WATCH_COUMT";
    private const string BACKWARD_COMPATIBLE_KEY_LAST_AD_WATCH_TIME = "KEY_LAST_AD_WATCH_TIME";
    private const string BACKWARD_COMPATIBLE_KEY_EGG_ID = "hatch_egg_id";
    private const string BACKWARD_COMPATIBLE_KEY_CUR_REGENERATE_TIME = "hatch_cur_regenerate_time";

    /// <summary>
    /// The ID becomes the key in _saveSegments, so two rows with one ID would keep just the first
    /// that can be read.
    /// </summary>
    private static readonly SaveFileNameInfo[] BACKWARD_COMPATIBLE_KEY_EGG_HATCHER_SAVE_INFO =
    [
        new(1, 101, "Egg_Hathcer"),
        new(1, 102, "Egg_Hacther (1)"),
        new(1, 103, "Egg_Hathcer (2)"),
        new(2, 201, "Egg_Hathcer (3)"),
        new(1, 10000, "EasterEggHatcher_1"),
        new(2, 10001, "EasterEggHatcher_2"),
    ];

    private void LoadBackwardCompatible()
    {
        foreach (var (chapter, id, fileName) in BACKWARD_COMPATIBLE_KEY_EGG_HATCHER_SAVE_INFO)
            if (
                SaveDataJsonReader.ReadOldFile(fileName, nameof(EggHatcherSaveData), isEncoded: false) is { } node
                && ReadOldStart(node) is { } start
            )
                _saveSegments.TryAdd(
                    id,
                    new EggHathcerSaveSegment(id, chapter) { EggID = node.Int(BACKWARD_COMPATIBLE_KEY_EGG_ID, -1), StartDateTime = start }
                );

        var counts = SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, nameof(EggHatcherSaveData));
        RemainAdWatchCount = counts.Int(BACKWARD_COMPATIBLE_KEY_REMAIN_AD_WATCH_COUMT, RemoteConfigRVCount);
        // Without a stored time the count is taken as today's.
        LastAdWatchTime = counts.Has(BACKWARD_COMPATIBLE_KEY_LAST_AD_WATCH_TIME)
            ? counts.Text(BACKWARD_COMPATIBLE_KEY_LAST_AD_WATCH_TIME).ToDateTime()
            : GameClock.Now;
        // A stored count also gives way when just one side is unlimited: 3 left under a setting of
        // -1 becomes -1, while 3 left under 5 stays 3 for the same day.
        if (GetRemainTimeToRVReset() <= TimeSpan.Zero || RemainAdWatchCount < 0 != RemoteConfigRVCount < 0)
            RemainAdWatchCount = RemoteConfigRVCount;
    }

    /// <summary>None: nobody knows such an egg any more, or its date makes no sense.</summary>
    private static DateTime? ReadOldStart(JsonObject node)
    {
        var eggID = node.Int(BACKWARD_COMPATIBLE_KEY_EGG_ID, -1);
        if (StaticsGachaEgg.Get(eggID) is not { } egg || StaticsGachaEggTime.Get(egg.EggType) is not { } time)
            return null;
        string[] parts = ["year", "month", "day", "hour", "min", "sec"];
        // A part that is missing becomes -1, which the format cannot match, so an incomplete date
        // ends as no start at all.
        var savedAt = string.Join('/', parts.Select(part => node.Int("hatch_" + part, -1))).ToDateTime("yyyy/M/d/H/m/s");
        if (savedAt == DateTime.MinValue)
            return null;
        var left = node.Float(BACKWARD_COMPATIBLE_KEY_CUR_REGENERATE_TIME) - (DateTimeHelper.Now - savedAt).TotalSeconds;
        return GameClock.Now.AddSeconds(-(left < 0 ? time.SpawnTime : left));
    }
}
