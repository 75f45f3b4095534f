/*
 * Counts paid videos for each currency and forgets them when a new local day begins. There is no
 * timer: GetWatchCount and AddWatchCount compare the stored Date with today on each call. OnSave
 * and OnLoad carry the day and the counts as JSON, and without usable JSON the counts come from an
 * older file.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

/// <summary>How many balloons of each currency have paid today.</summary>
public sealed class IngameRVSaveData : SaveDataBase
{
    private const string KEY_CURRENCY_RV_SAVE_SEGMENTS = "crs";
    private const string KEY_DATE_TICKS = "dt";
    private const string KEY_CURRENCY_TYPE = "ct";
    private const string KEY_WATCH_COUNT = "wc";
    private const string BACKWARD_COMPATIBLE_SAVE_FILE_NAME = "ingame_rv_save_data";

    private readonly Dictionary<ECurrencyType, int> _watchCounts = [];

    public override string Filename => "ingamerv";
    public override int Version => 1;
    /// <summary>
    /// The day to which the counts belong. The default lies far in the past, so such counts read as
    /// 0.
    /// </summary>
    public DateTime Date { get; private set; }

    /// <summary>Until the player's own midnight.</summary>
    private bool IsOver => GameClock.LocalNow.Date > Date;

    /// <summary>
    /// Reading on a new day gives 0 but leaves the old counts in place; the next AddWatchCount
    /// removes them.
    /// </summary>
    public int GetWatchCount(ECurrencyType currency) => IsOver ? 0 : _watchCounts.GetValueOrDefault(currency);

    public void AddWatchCount(ECurrencyType currency)
    {
        // This must come before Date is set, which would make yesterday's counts look like
        // today's. After 3 yesterday, the first video today gives 1, not 4.
        if (IsOver)
            _watchCounts.Clear();
        _watchCounts[currency] = _watchCounts.GetValueOrDefault(currency) + 1;
        Date = GameClock.LocalNow.Date;
    }

    protected override void OnSave(JsonObject node)
    {
        node[KEY_DATE_TICKS] = Date.Ticks;
        node[KEY_CURRENCY_RV_SAVE_SEGMENTS] = new JsonArray([
            .. _watchCounts.Select(static count => new JsonObject
            {
                [KEY_CURRENCY_TYPE] = (int)count.Key,
                [KEY_WATCH_COUNT] = count.Value,
            }),
        ]);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        _watchCounts.Clear();
        if (node is null || loadedVersion < 1)
        {
            LoadBackwardCompatible(SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_SAVE_FILE_NAME, nameof(IngameRVSaveData)));
            return;
        }
        Date = node.Ticks(KEY_DATE_TICKS).Date;
        // Entries with type -1 are skipped. If a currency appears twice, TryAdd keeps the first
        // and does not throw.
        foreach (var count in node.Array(KEY_CURRENCY_RV_SAVE_SEGMENTS))
            if (count.Int(KEY_CURRENCY_TYPE) is not -1 and var currency)
                _watchCounts.TryAdd((ECurrencyType)currency, count.Int(KEY_WATCH_COUNT));
    }

    private void LoadBackwardCompatible(JsonObject? file)
    {
        // Without a file or a readable date this stays, and whatever was counted is treated as
        // over.
        Date = default;
        if (file is null)
            return;
        (_watchCounts[ECurrencyType.Meat], _watchCounts[ECurrencyType.Amber]) = (file.Int("m_wc"), file.Int("a_wc"));
        // D2 writes month 4 as 04. Missing parts fall back to the first day of 2000, which is long
        // over.
        if (DateTimeHelper.TryParseUtcDateTime($"{file.Int("y", 2000)}-{file.Int("m", 1):D2}-{file.Int("d", 1):D2}", out var date))
            Date = date;
    }
}
