/*
 * Carries farms between the live set, an older JSON file and the account's cloud values. Going
 * out, each farm becomes one JSON string with its two upgrade grades as plain fields. Coming in,
 * Acc_FetchFarmData writes the account's strings into the old file and not into the live farms.
 * LoadBackwardCompatible turns that file into segments when OnLoad finds no new save, or one with
 * a version below 1.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.World;

/// <summary>The file of older versions. What another device sends goes through it, too.</summary>
public sealed partial class FarmSaveData
{
    private const string OLD_FILE = "farm_save_data";
    private const string OLD_KEY_FARMS = "farm_list";
    private const string CATEGORY = "farm_data";
    private const string KEY_ID = "id";
    private const string KEY_LEVEL = "lv";
    private const string KEY_UPGRADES_IN_LEVEL = "cil";
    private const string OLD_KEY_INCOME = "ivg";
    private const string OLD_KEY_CAPACITY = "mvg";

    public override void RegistAccountListener() => HearAccount<List<string>>(CATEGORY, Acc_FetchFarmData);

    /// <summary>
    /// Barn content, claim count and time are not sent. A farm that arrives this way therefore
    /// starts with an empty barn, counted from the moment it is loaded.
    /// </summary>
    protected override void UpdateDataForAccount(string json) =>
        CloudValues.Update(
            CATEGORY,
            _segmentSet
                .Values.Select(static segment =>
                    SaveDataJsonWriter.ToSaveJson(
                        new JsonObject
                        {
                            [KEY_ID] = segment.FarmID,
                            [KEY_LEVEL] = segment.Level,
                            [KEY_UPGRADES_IN_LEVEL] = segment.TotalUpgradeCNTInLV,
                            [OLD_KEY_INCOME] = segment.GetUpgradeLevel(EFarmUpgradeType.IncreaseValuePerSec),
                            [OLD_KEY_CAPACITY] = segment.GetUpgradeLevel(EFarmUpgradeType.MaxValue),
                        }
                    )
                )
                .ToList()
        );

    private static void Acc_FetchFarmData(List<string> farms)
    {
        // Without this check an empty answer would replace the stored farm list with an empty one.
        if (farms is not { Count: > 0 })
            return;
        // The file is read first so that its other keys survive; the farm list itself is replaced
        // whole, without the strings that do not parse.
        var root = SaveDataJsonReader.ReadOldFile(OLD_FILE, "FarmSaveData - Acc_FetchFarmData") ?? new JsonObject();
        root[OLD_KEY_FARMS] = new JsonArray([
            .. farms.Select(static farm => SaveDataJsonReader.Parse(farm, out _)).Where(static farm => farm is not null),
        ]);
        FileSaveUtil.Save(OLD_FILE, SaveDataJsonWriter.ToSaveJson(root));
    }

    private void LoadBackwardCompatible()
    {
        foreach (var farm in SaveDataJsonReader.ReadOldFile(OLD_FILE, "FarmSaveData - LoadBackwardCompatible").Array(OLD_KEY_FARMS))
        {
            if (farm is null)
                continue;
            // The initializer runs after the constructor, so the old time replaces what Load read
            // from the tick key.
            var segment = new FarmSaveSegment(farm) { LastUpdateDateTime = ReadOldTime(farm) };
            segment.SetUpgradeLevel(EFarmUpgradeType.IncreaseValuePerSec, farm.Int(OLD_KEY_INCOME, 1));
            segment.SetUpgradeLevel(EFarmUpgradeType.MaxValue, farm.Int(OLD_KEY_CAPACITY, 1));
            _segmentSet[segment.FarmID] = segment;
        }
    }

    /// <summary>Now, for what came from another device.</summary>
    private static DateTime ReadOldTime(JsonNode farm)
    {
        // A missing part becomes -1. A text like "2023/5/12 8:30:0" parses, while "-1/-1/-1
        // -1:-1:-1" does not and gives the current game time.
        int Part(string key) => farm.Int(key, -1);
        var text = $"{Part("y")}/{Part("month")}/{Part("d")} {Part("h")}:{Part("min")}:{Part("s")}";
        return DateTime.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : GameClock.Now;
    }
}
