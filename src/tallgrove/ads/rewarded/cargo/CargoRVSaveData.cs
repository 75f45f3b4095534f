/*
 * Stores how many cargo videos were watched and on which day the last one was, so the daily limit
 * also holds after a restart.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

public sealed class CargoRVSaveData : SaveDataBase
{
    private const string KEY_WATCH_ADS_COUNT = "watch_ads_count";
    private const string KEY_LAST_SHOW_TIME = "last_show_time";

    private int _watchAdsCount;
    private DateTime _lastShowTime;

    public override string Filename => "cargo_rv";
    public override int Version => 0;

    /// <summary>
    /// A new day is recognised on reading; the old count stays stored until CountVideo replaces it.
    /// </summary>
    public int WatchAdsCountToday => GameClock.IsNewDay(_lastShowTime) ? 0 : _watchAdsCount;

    /// <summary>
    /// The right side is worked out before either field changes, so the old day still decides: 3
    /// videos from yesterday become 1, 3 from today become 4.
    /// </summary>
    public void CountVideo()
    {
        (_watchAdsCount, _lastShowTime) = (WatchAdsCountToday + 1, GameClock.Today);
        Save();
    }

    protected override void OnSave(JsonObject node) =>
        (node[KEY_WATCH_ADS_COUNT], node[KEY_LAST_SHOW_TIME]) = (_watchAdsCount, _lastShowTime.Ticks);

    protected override void OnLoad(JsonObject? node, int loadedVersion) =>
        (_watchAdsCount, _lastShowTime) = (node.Int(KEY_WATCH_ADS_COUNT), node.Ticks(KEY_LAST_SHOW_TIME));
}
