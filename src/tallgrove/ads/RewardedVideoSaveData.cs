/*
 * Keeps one count per rewarded placement and turns the counts into JSON and back.
 * AdsHelper.RewardedVideo reads a count, sets it one higher and reserves a save, before it is
 * known whether a video comes. OnLoad fills the dictionary either from the array that OnSave wrote
 * or from two older files; both ways go through Add, which drops Unknown and duplicates.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Ads;

/// <summary>How often the player has asked for a video at each place.</summary>
public sealed class RewardedVideoSaveData : SaveDataBase
{
    private const string KEY_WATCH_COUNT_SET = "wc";
    private const string KEY_WATCH_COUNT_KEY = "wc_k";
    private const string KEY_WATCH_COUNT_VALUE = "wc_v";
    private const string BACKWARD_COMPATIBLE_FILE_NAME_KEY = "ah_rv_fnwck";
    private const string BACKWARD_COMPATIBLE_FILE_NAME_VALUE = "ah_rv_fnwcv";

    private readonly Dictionary<ERewardedPlacement, int> _placementWatchCountSet = [];

    public override string Filename => "rv";
    public override int Version => 1;

    /// <summary>
    /// A place never asked for has no entry and gives 0.
    /// </summary>
    public int GetPlacementWatchCount(ERewardedPlacement placement) => _placementWatchCountSet.GetValueOrDefault(placement);

    public void SetPlacementWatchCount(ERewardedPlacement placement, int count) => _placementWatchCountSet[placement] = count;

    /// <summary>
    /// Shop asked for three times becomes an entry with wc_k 1 and wc_v 3.
    /// </summary>
    protected override void OnSave(JsonObject node) =>
        node[KEY_WATCH_COUNT_SET] = new JsonArray([
            .. _placementWatchCountSet.Select(static entry => new JsonObject
            {
                [KEY_WATCH_COUNT_KEY] = (int)entry.Key,
                [KEY_WATCH_COUNT_VALUE] = entry.Value,
            }),
        ]);

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Add keeps whatever is there already, so counts left from before would win over the
        // loaded ones.
        _placementWatchCountSet.Clear();
        if (node is null || loadedVersion < 1)
            LoadBackwardCompatibleData();
        else
            foreach (var entry in node.Array(KEY_WATCH_COUNT_SET))
                Add((ERewardedPlacement)entry.Int(KEY_WATCH_COUNT_KEY), entry.Int(KEY_WATCH_COUNT_VALUE));
    }

    /// <summary>Two lists of an earlier version: names, and at the same places their counts.</summary>
    private void LoadBackwardCompatibleData()
    {
        if (!FileSaveUtil.Exists(BACKWARD_COMPATIBLE_FILE_NAME_KEY))
            return;
        var names = SaveDataJsonReader.ReadOldList(BACKWARD_COMPATIBLE_FILE_NAME_KEY, nameof(RewardedVideoSaveData));
        var counts = SaveDataJsonReader.ReadOldList(BACKWARD_COMPATIBLE_FILE_NAME_VALUE, nameof(RewardedVideoSaveData));
        // Names and counts are matched by index, so a name that does not parse is skipped without
        // shifting the counts after it. Trim takes off quotes and backslashes around a name, which
        // would make the parse fail.
        for (var i = 0; i < names.Count; i++)
            if (Enum.TryParse<ERewardedPlacement>(names[i].AsText().Trim('"', '\\'), out var placement))
                Add(placement, counts.ElementAtOrDefault(i).AsInt());
    }

    private void Add(ERewardedPlacement placement, int count)
    {
        // Unknown drops out silently at the first test. For a repeated placement TryAdd leaves the
        // first count as it is.
        if (placement != ERewardedPlacement.Unknown && !_placementWatchCountSet.TryAdd(placement, count))
            Log.Warning($"[RewardedVideoSaveData] Duplicate key detected: {placement}. Skipping.");
    }
}
