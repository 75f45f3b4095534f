/*
 * Keeps the start of the pass and the two records of how often it was offered, and works out the
 * time that is left. Grant sets the start and saves at once. The start is also sent to the
 * player's account as UTC text, and a value that comes back replaces the local one only if it is
 * later. Loading also understands an older file with a flat layout and a start written as text.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Ads;

/// <summary>When the pass against all videos was granted, and how often it was offered.</summary>
public sealed class RVNoAdsSaveData : SaveDataBase
{
    private const string KEY_ENABLE_SKIP_ADS_TIME_TICKS = "key_esat_ticks";
    private const string KEY_ENABLE_SKIP_ADS_CLOCK_TICKS = "key_esac_ticks";
    private const string KEY_POPUP_SAVE_SEGMENT = "pss";
    private const string BACKWARD_KEY_ENABLE_SKIP_ADS_TIME = "key_esat";
    private const string ACC_KEY_ENABLE_SKIP_ADS_TIME = "acc_key_esat";
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "RVNoAdsDataInst";
    private const string DATE_FORMAT = "yyyy/MM/dd HH:mm:ss";

    public override string Filename => "rvnoads";
    public override int Version => 1;

    private PaidSince _granted;

    /// <summary>
    /// The two records are saved into one JSON object, so their keys must stay different from each
    /// other.
    /// </summary>
    public ShownRecord AtStart { get; } = new("key_rndi_nsg", "key_day_gs", "key_lst_gs");
    public ShownRecord AfterVideo { get; } = new("key_rndi_nsr", "key_day_r", "key_lst_r");

    public void Grant()
    {
        _granted = PaidSince.At(DateTimeHelper.Now.Date.ToUniversalTime()); // its days are whole ones, and the player's own
        Save();
    }

    /// <param name="days">-1: for good.</param>
    public TimeSpan GetTimeLeft(int days)
    {
        // A pass for good has no end to count to: a start that was never set gives zero, any other
        // gives TimeSpan.MaxValue, which callers must not add to a date.
        if (days < 0)
            return _granted.Date == default ? TimeSpan.Zero : TimeSpan.MaxValue;
        var end = _granted.Date.ToLocalTime().AddDays(days).ToUniversalTime(); // clocks may be changed on the way
        // The start is midnight, so the day of purchase counts as a whole one: 7 days bought on a
        // Monday at 18:00 end the next Monday at 00:00, with 6 days and 6 hours left.
        return _granted.TimeLeft(end - _granted.Date);
    }

    public override void RegistAccountListener() => HearAccount<string>(ACC_KEY_ENABLE_SKIP_ADS_TIME, TakeFromAccount);

    /// <summary>
    /// A pass never granted is sent as the smallest date, which cannot be later than another start
    /// and so replaces nothing.
    /// </summary>
    protected override void UpdateDataForAccount(string json) =>
        CloudValues.Update(ACC_KEY_ENABLE_SKIP_ADS_TIME, _granted.Date.ToString(DATE_FORMAT, CultureInfo.InvariantCulture));

    /// <summary>The later of two passes counts: nothing that was paid for gets lost.</summary>
    private void TakeFromAccount(string time)
    {
        // The pattern always matches and just names the result. Unreadable text becomes the
        // default date, which is never later, so it cannot erase a pass.
        if (Parse(time) is var date && date > _granted.Date)
            _granted = PaidSince.At(date);
        SaveForNextStart();
    }

    protected override void OnSave(JsonObject node)
    {
        var offered = new JsonObject();
        AtStart.Save(offered);
        AfterVideo.Save(offered);
        _granted.Save(node, KEY_ENABLE_SKIP_ADS_TIME_TICKS, KEY_ENABLE_SKIP_ADS_CLOCK_TICKS);
        node[KEY_POPUP_SAVE_SEGMENT] = offered;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        // Decides both where to read from and which layout to expect.
        var isOld = node is null || loadedVersion < 1;
        if (isOld)
            node = SaveDataJsonReader.ReadOldFile(BACKWARD_COMPATIBLE_FILE_NAME, "RVNoAdsSaveData - LoadBackwardCompatible");
        _granted = PaidSince.Load(node, KEY_ENABLE_SKIP_ADS_TIME_TICKS, KEY_ENABLE_SKIP_ADS_CLOCK_TICKS);
        // Without a start under the newer keys, the text form is tried; if that is missing too,
        // the date stays default, meaning not granted.
        if (_granted.Date == default)
            _granted = PaidSince.At(Parse(node.Text(BACKWARD_KEY_ENABLE_SKIP_ADS_TIME)));
        // The old layout has the offer keys at the top level, the present one in a segment of
        // their own.
        var offered = isOld ? node : node.Member(KEY_POPUP_SAVE_SEGMENT);
        AtStart.Load(offered);
        AfterVideo.Load(offered);
    }

    private static DateTime Parse(string? text)
    {
        // The text carries no zone. The first flag reads it as UTC, and the second keeps it so;
        // without it the result would be turned into local time and no longer match the stored
        // start.
        const DateTimeStyles utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        return DateTime.TryParseExact(text, DATE_FORMAT, CultureInfo.InvariantCulture, utc, out var date) ? date : default;
    }
}
