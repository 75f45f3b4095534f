/*
 * Carries ability levels and watched-video counts between the player's account, four older files
 * and the current save object. Incoming account lists are written to the files, and
 * LoadBackwardCompatible reads those when OnLoad has no document of version 1 or later. Each pair
 * of lists, keys and values, is matched by position alone, so both must keep the same order.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Progress;

/// <summary>Levels in the four files of earlier versions, through which they also come from the player's other devices.</summary>
public sealed partial class AbilitySaveData
{
    /// <summary>
    /// File names, and below them the account's keys. Existing data is found by these texts, so
    /// they must not change.
    /// </summary>
    private const string OLD_ABILITIES = "key_ability_user_data";
    private const string OLD_LEVELS = "value_ability_user_data";
    private const string OLD_CATEGORIES = "key_ability_watch_ads_category";
    private const string OLD_WATCHED = "value_ability_watch_ads_category";
    private const string ACC_ABILITIES = "aud_k";
    private const string ACC_LEVELS = "aud_l";
    private const string ACC_CATEGORIES = "aud_wak";
    private const string ACC_WATCHED = "aud_wav";

    public override void RegistAccountListener()
    {
        // Each list arrives and is written separately, so a file and its partner can differ in
        // length; ValueAt allows for that.
        HearAccount<List<int>>(ACC_ABILITIES, WriteAbilities);
        HearAccount<List<int>>(ACC_LEVELS, WriteLevels);
        HearAccount<List<int>>(ACC_CATEGORIES, WriteCategories);
        HearAccount<List<int>>(ACC_WATCHED, WriteWatched);
    }

    protected override void UpdateDataForAccount(string json)
    {
        // Keys and Values of one ordered dictionary run in the same order, so the type at place 2
        // belongs to the level at place 2.
        CloudValues.Update(ACC_ABILITIES, (List<int>)[.. _abilitySegmentSet.Keys.Select(static type => (int)type)]);
        CloudValues.Update(ACC_LEVELS, (List<int>)[.. _abilitySegmentSet.Values.Select(static segment => segment.Level)]);
        CloudValues.Update(ACC_CATEGORIES, (List<int>)[.. _categorySegmentSet.Keys.Select(static category => (int)category)]);
        CloudValues.Update(ACC_WATCHED, (List<int>)[.. _categorySegmentSet.Values.Select(static segment => segment.WatchAdsCount)]);
    }

    /// <summary>
    /// The account sends numbers, but the file holds names, because LoadBackwardCompatible parses
    /// names.
    /// </summary>
    private static void WriteAbilities(List<int> types) =>
        Write(OLD_ABILITIES, types.Select(static type => (JsonNode)((EAbilityType)type).ToString()));

    private static void WriteLevels(List<int> levels) => Write(OLD_LEVELS, levels.Select(static level => (JsonNode)level));

    private static void WriteCategories(List<int> categories) =>
        Write(OLD_CATEGORIES, categories.Select(static category => (JsonNode)((EAbilityCategory)category).ToString()));

    private static void WriteWatched(List<int> counts) => Write(OLD_WATCHED, counts.Select(static count => (JsonNode)count));

    private static void Write(string fileName, IEnumerable<JsonNode> values) =>
        FileSaveUtil.Save(fileName, new JsonArray([.. values]).ToJsonString());

    private void LoadBackwardCompatible()
    {
        // Types without levels, or levels without types, mean nothing, so the video counts are not
        // read then either.
        if (ReadOld(OLD_ABILITIES) is not { } types || ReadOld(OLD_LEVELS) is not { } levels)
            return;
        for (var i = 0; i < types.Count; i++)
        {
            // An unreadable name ends the whole reading. Levels set before it stay, and the video
            // counts are skipped.
            if (!Enum.TryParse<EAbilityType>(types[i].AsText(), out var type))
            {
                Log.Error("Load Fail : Key Parse Fail");
                return;
            }
            // A type without a definition is passed over, yet i still advances, so later levels
            // keep their places. A saved 12 with a MaxLevel of 10 becomes 10.
            if (StaticsAbility.GetDef(type) is { } def)
                Segment(type).SetLevel(Math.Min(ValueAt(levels, i), def.MaxLevel));
        }
        if (ReadOld(OLD_CATEGORIES) is { } categories && ReadOld(OLD_WATCHED) is { } counts)
            ReadOldWatched(categories, counts);
    }

    private void ReadOldWatched(JsonArray categories, JsonArray counts)
    {
        for (var i = 0; i < categories.Count; i++)
        {
            var count = ValueAt(counts, i);
            // The old files hold no date. A count above 0 is dated now, so RefreshAdsCount clears
            // it a full day from this load; a count of 0 needs no date.
            if (Enum.TryParse<EAbilityCategory>(categories[i].AsText(), out var category))
                _categorySegmentSet.TryAdd(category, new AbilityCategorySaveSegment(category, count, count > 0 ? GameClock.Now : default));
            else
                Log.Error("Load Fail : WatchAds Category Key Parse Fail");
        }
    }

    /// <summary>
    /// A value list that is too short gives 0 for the missing places.
    /// </summary>
    private static int ValueAt(JsonArray values, int place) => place < values.Count ? values[place].AsInt() : 0;

    /// <summary>
    /// An empty list counts as no file, so callers test for null alone.
    /// </summary>
    private static JsonArray? ReadOld(string fileName) =>
        SaveDataJsonReader.ReadOldList(fileName, "AbilitySaveData - LoadBackwardCompatibleData") is { Count: > 0 } values ? values : null;
}
