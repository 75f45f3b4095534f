using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

/// <summary>When the pass against all videos was granted, and how often it was offered.</summary>
public sealed class RVNoAdsSaveData : SaveDataBase
{
    private const string KEY_ENABLE_SKIP_ADS_TIME_TICKS = "key_esat_ticks", KEY_POPUP_SAVE_SEGMENT = "pss", BACKWARD_KEY_ENABLE_SKIP_ADS_TIME = "key_esat",
        ACC_KEY_ENABLE_SKIP_ADS_TIME = "acc_key_esat", BACKWARD_COMPATIBLE_FILE_NAME = "RVNoAdsDataInst", DATE_FORMAT = "yyyy/MM/dd HH:mm:ss";

    public override string Filename => "rvnoads";
    public override int Version => 1;

    /// <summary>A day in UTC; the earliest date: never.</summary>
    public DateTime EnableSkipAllAdsTime { get; private set; }
    public ShownRecord AtStart { get; } = new("key_rndi_nsg", "key_day_gs", "key_lst_gs");
    public ShownRecord AfterVideo { get; } = new("key_rndi_nsr", "key_day_r", "key_lst_r");

    public void Grant()
    {
        EnableSkipAllAdsTime = DateTimeHelper.UtcNow.Date;
        Save();
    }

    /// <param name="days">-1: for good.</param>
    public bool IsRunning(int days) => EnableSkipAllAdsTime != default && (days < 0 || GameClock.TimeLeft(EnableSkipAllAdsTime, TimeSpan.FromDays(days)) > TimeSpan.Zero);
    public DateTime GetEnd(int days) => EnableSkipAllAdsTime.AddDays(days);

    public override void RegistAccountListener() => HearAccount<string>(ACC_KEY_ENABLE_SKIP_ADS_TIME, TakeFromAccount);

    protected override void UpdateDataForAccount(string json) =>
        CloudValues.Update(ACC_KEY_ENABLE_SKIP_ADS_TIME, EnableSkipAllAdsTime.ToString(DATE_FORMAT, CultureInfo.InvariantCulture));

    /// <summary>The later of two passes counts: nothing that was paid for gets lost.</summary>
    private void TakeFromAccount(string time)
    {
        if (Parse(time) is var date && date > EnableSkipAllAdsTime)
            EnableSkipAllAdsTime = date;
        SaveForNextStart();
    }

    protected override void OnSave(JsonObject node)
    {
        var offered = new JsonObject();
        AtStart.Save(offered);
        AfterVideo.Save(offered);
        (node[KEY_ENABLE_SKIP_ADS_TIME_TICKS], node[KEY_POPUP_SAVE_SEGMENT]) = (EnableSkipAllAdsTime.Ticks, offered);
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        var isOld = node is null || loadedVersion < 1;
        if (isOld)
            node = SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "RVNoAdsSaveData - LoadBackwardCompatible");
        EnableSkipAllAdsTime = node.Ticks(KEY_ENABLE_SKIP_ADS_TIME_TICKS) is { Ticks: > 0 } date ? date : Parse(node.Text(BACKWARD_KEY_ENABLE_SKIP_ADS_TIME));
        var offered = isOld ? node : node.Member(KEY_POPUP_SAVE_SEGMENT);
        AtStart.Load(offered);
        AfterVideo.Load(offered);
    }

    private static DateTime Parse(string? text) =>
        DateTime.TryParseExact(text, DATE_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out var date) ? date : default;
}
