/*
 * Reports adverts: places reached and adverts called go through Send, earnings through
 * RevenuePaid. Send lets through only rewarded videos and interstitials, and asks
 * RVPlacementFilter about the former. RevenuePaid updates the player's totals, sends the
 * impression to the targets, then tells AttributionHelper and the listeners. Both paths refill the
 * same parameter lists, so an event must be sent before the next one is filled.
 */
namespace Tallgrove.Analytics;

/// <summary>
/// The names matter as much as the numbers: they are sent as "ad_format" and form the key that
/// remembers whether a type was seen. Renaming a member makes that type count as first again.
/// </summary>
public enum EAdType
{
    Banner = 0,
    Interstitial = 1,
    RewardedVideo = 2,
    AppOpen = 3,
    Native = 4,
}

/// <summary>One advert that was seen, and what it has earned.</summary>
public sealed record AdRevenuePaidInfo(
    EAdType AdType,
    string NetworkName,
    string AdUnitId,
    string Placement,
    string NetworkPlacement,
    double Revenue,
    string Waterfall,
    string AdFormat,
    string CountryCode
);

/// <summary>Where adverts could be had, which were asked for and what they earned.</summary>
public sealed class AdEventSender
{
    private const string ACTION = "action";
    private const string PLACEMENT = "placement";
    private const string IS_FIRST = "is_first";
    /// <summary>
    /// Filled with the type's name, as in "analytics_seen_RewardedVideo". Placement and action play
    /// no part: after a first "show", a "call" of the same type is no longer first.
    /// </summary>
    private const string KEY_SEEN = "analytics_seen_{0}";

    private static readonly LogClassPrinter s_log = new("AnalyticsV3.AdEvent.Sender", "#5588ff");

    public static event Action<AdRevenuePaidInfo>? OnRevenuePaid;

    private readonly AnalyticsStringParamList _texts = new();
    private readonly AnalyticsLongParamList _numbers = new();
    private readonly AnalyticsDoubleParamList _amounts = new();

    /// <summary>
    /// The event is static, so its listeners would otherwise outlive a restart.
    /// </summary>
    static AdEventSender() => Restart.Register(() => OnRevenuePaid = null);

    /// <summary>The player was where such an advert can be had.</summary>
    public void ReachedDisplayPlacement(
        EAdType adType,
        string placement,
        IReadOnlyDictionary<string, string>? extraParams = null,
        EEventTarget targets = EEventTarget.All
    ) => Send(adType, placement, "show", extraParams, targets);

    public void CallAd(EAdType adType, string placement) => Send(adType, placement, "call", null, EEventTarget.All);

    public void RevenuePaid(AdRevenuePaidInfo info)
    {
        // Written as a negation so that NaN is turned away along with zero and negative amounts.
        if (!(info.Revenue > 0))
            return;
        // Native adverts skip the check of the id; for the others an unknown id ends here, before
        // totals, events or listeners.
        if (info.AdType != EAdType.Native && !IsValidAdUnitId(info.AdUnitId))
        {
            s_log.Log(nameof(RevenuePaid), "Invalid adUnitId");
            return;
        }
        // The totals take a float, while the events below carry the full double.
        AddToTotals(info.AdType, (float)info.Revenue);
        Fill(
            ("ad_source", info.NetworkName),
            ("ad_unit_name", info.AdUnitId),
            ("ad_format", info.AdType.ToString()),
            ("ad_placement", info.Placement),
            ("ad_network_placement", info.NetworkPlacement),
            ("currency", "USD")
        );
        // Fill empties only the texts, so the amounts need their own clearing; Add would otherwise
        // keep the revenue of the previous advert.
        _amounts.Clear();
        _amounts.Add("revenue", info.Revenue);
        _amounts.Add("value", info.Revenue);
        EventTargets.Send(EEventTarget.EventLog, "ad_impression", new(_texts, null, _amounts));
        _texts.Add("country", info.CountryCode); // the makers' log knows where it comes from
        _texts.Add("ad_type", info.AdFormat);
        EventTargets.Send(EEventTarget.Player | EEventTarget.Reports, "ad_impression", new(_texts, null, _amounts));
        AttributionHelper.AdImpression(info.AdType);
        // Comes last, so listeners find the totals already saved and the events already sent.
        Guard.TellAll(OnRevenuePaid, info);
    }

    private void Send(EAdType type, string placement, string action, IReadOnlyDictionary<string, string>? more, EEventTarget targets)
    {
        // Leaves before the seen mark is set, so a video at a disabled placement does not use up
        // the first time.
        if (
            type is not (EAdType.RewardedVideo or EAdType.Interstitial)
            || type == EAdType.RewardedVideo && !RVPlacementFilter.IsEnabled(placement)
        )
            return;
        Fill((ACTION, action), (PLACEMENT, placement));
        // Extras come after action and placement, and since Add keeps the first value they cannot
        // replace those. "is_first" must be skipped by name, because it lives in the list of
        // numbers, where Add would not notice the double.
        foreach (var (key, value) in more ?? new Dictionary<string, string>())
            if (key is not ("" or IS_FIRST) && value.Length > 0)
                _texts.Add(key, value);
        var seen = string.Format(System.Globalization.CultureInfo.InvariantCulture, KEY_SEEN, type);
        _numbers.Clear();
        // Has to be read before the mark is set on the next line, or it would be 0 even the first
        // time.
        _numbers.Add(IS_FIRST, Preferences.Has(seen) ? 0 : 1);
        Preferences.Set(seen, 1);
        if (type == EAdType.RewardedVideo)
            EventTargets.Send(targets, "ad_rewarded", new(_texts, _numbers));
        else
            EventTargets.Send(targets & EEventTarget.Reports, "ad_interstitial", new(_texts, _numbers));
    }

    /// <summary>
    /// Throws away the texts of the previous event first, since Add ignores a name that is already
    /// there.
    /// </summary>
    private void Fill(params ReadOnlySpan<(string Key, string Value)> texts)
    {
        _texts.Clear();
        foreach (var (key, value) in texts)
            _texts.Add(key, value);
    }

    /// <summary>
    /// Only rewarded videos and interstitials have counts of their own. A banner that earns 0.01
    /// just adds to TotalIaaRev and AdImpressionCount.
    /// </summary>
    private static void AddToTotals(EAdType type, float revenue)
    {
        if (type == EAdType.RewardedVideo)
        {
            User.RvImpressionCount++;
            User.TotalAdRvRev += revenue;
            User.LastRvRev = revenue;
        }
        else if (type == EAdType.Interstitial)
            User.IsImpressionCount++;
        User.TotalIaaRev += revenue;
        User.AdImpressionCount++;
        User.Save();
    }

    /// <summary>Only the game's own places for adverts count.</summary>
    private static bool IsValidAdUnitId(string id) =>
        id.Length > 0
        && (
            RemoteConfig.AD_OPTIMIZER_AOS_REWARD.RemoteConfigAsString().Split(';').Contains(id)
            || RemoteConfig.AD_OPTIMIZER_AOS_INTER.RemoteConfigAsString().Split(';').Contains(id)
            || BuildSetting.ADVERT_IDS.Contains(id)
        );
}

/// <summary>Whose videos are told of: the table says it, and a feature may say otherwise for a while.</summary>
internal static class RVPlacementFilter
{
    private static readonly Dictionary<string, bool> s_overrides = Restart.Emptied(new Dictionary<string, bool>());

    /// <summary>
    /// An override wins over the table. Without one, only a row whose enable is 0 turns a placement
    /// off; a null row counts as enabled.
    /// </summary>
    public static bool IsEnabled(string placement) =>
        s_overrides.TryGetValue(placement, out var isEnabled)
            ? isEnabled
            : DataBase.Get<AnalyticsV3RVConfig>(placement) is not { enable: 0 };

    /// <summary>
    /// False is stored just as true is; only null removes the entry and hands the decision back to
    /// the table.
    /// </summary>
    public static void SetOverride(string placement, bool? enabled)
    {
        if (enabled is { } value)
            s_overrides[placement] = value;
        else
            s_overrides.Remove(placement);
    }
}
