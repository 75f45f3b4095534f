/*
 * Follows an event from the AnalyticsManager to the phone's service and into the JSON record for
 * the server. Ear takes the place of the service and keeps each event as the line that EventLine
 * writes, so the tests compare plain text. They cover which events are switched on, what is told
 * only once, which sales and adverts count, and what a record may say without consent. Counters
 * that must outlive a run are checked after Again.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Analytics;

public sealed class SendingTests : GameFixture
{
    /// <summary>What the phone's service heard.</summary>
    private sealed class Ear : IReportService
    {
        /// <summary>
        /// One writer is kept for all events because it remembers the player's values. A new one
        /// each time would repeat them in every line.
        /// </summary>
        private readonly EventLine _line = new();

        public List<string> Lines { get; } = [];
        public Dictionary<string, string> Properties { get; } = [];
        public bool IsBroken { get; set; }

        public void SetProperty(string name, string value) => Properties[name] = value;

        public void Write(string line) { }

        public void Send(string eventName, AnalyticsParamSet values)
        {
            if (IsBroken)
                throw new InvalidOperationException("broken");
            // The first 21 characters stand before the event's name and are cut off, so that
            // expected lines begin with the name.
            Lines.Add(_line.Write(default, eventName, values)[21..]);
        }
    }

    private readonly Ear _ear = new();

    public SendingTests()
        : base(static _ => UI.Tables.Load()) => Phone.Reports = _ear;

    private static AnalyticsManager Manager => AnalyticsManager.Instance;

    /// <summary>
    /// The exception from Ear must not reach the caller of Send. Two failures leave a single entry
    /// in Stage.Errors.
    /// </summary>
    [Fact]
    public void AServiceThatFailsBreaksNoFeatureAndIsToldOnce()
    {
        _ear.IsBroken = true;
        Manager.VerboseEvent.Send("PlayerLvUp", null, null, null);
        Manager.VerboseEvent.Send("PlayerLvUp", null, null, null);
        Assert.Single(Stage.Errors);
    }

    [Fact]
    public void OnlyWhatIsSwitchedOnIsToldAndRemoteConfigurationDecides()
    {
        // A key is the event's name with A3C_ before it. An override can switch a known event off
        // and an unknown one on. The type and the value may be in capitals, but "ALL" is not
        // understood, so ChapEnter stays on.
        AnalyticsConfig.AddOverrideConfig("A3C_ZoneEnter", "all:verbose:false");
        AnalyticsConfig.AddOverrideConfig("A3C_brand_new", "all:VERBOSE:TRUE");
        AnalyticsConfig.AddOverrideConfig("A3C_ChapEnter", "ALL:verbose:false"); // makes no sense
        AnalyticsConfig.AddDefaultEnabledKey(EAnalyticsType.verbose, "by_default");
        foreach (var name in new[] { "PlayerLvUp", "ZoneEnter", "ChapEnter", "brand_new", "by_default", "resource", "nobody_knows", "" })
            Manager.VerboseEvent.Send(name, null, null, null);
        Assert.Equal(["PlayerLvUp", "ChapEnter", "brand_new", "by_default"], _ear.Lines);
    }

    [Fact]
    public void ALineTellsTheEventAndWhatHasChangedOfThePlayer()
    {
        var (texts, numbers, amounts) = (new AnalyticsStringParamList(), new AnalyticsLongParamList(), new AnalyticsDoubleParamList());
        foreach (var level in new[] { 4, 4, 5 })
        {
            numbers.Clear();
            numbers.Add("level", level);
            // What was added before EndCommon describes the player and goes behind the bar, only
            // when it differs from the line before. Levels 4, 4, 5 therefore give level=4,
            // nothing, level=5. What comes after it belongs to the event and is written each time.
            numbers.EndCommon();
            numbers.Add("level", 9); // the first one counts
            numbers.Add("gain", 1);
            texts.Clear();
            texts.Add("source", "a quest");
            amounts.Clear();
            amounts.Add("power", 1e15);
            Manager.VerboseEvent.Send("PlayerLvUp", texts, numbers, amounts);
        }
        const string own = "PlayerLvUp source=\"a quest\" gain=1 power=1E+15";
        Assert.Equal([own + " | level=4", own, own + " | level=5"], _ear.Lines);
    }

    [Fact]
    public void WhatIsNewOfThePlayerStandsInTheNextLine()
    {
        var lines = new EventLine();
        // The change is written once, with whichever event comes next, and then counts as known.
        lines.Change("transactions", "1");
        Assert.Equal(
            ["ad_impression | transactions=1", "ad_impression"],
            new[] { 1, 2 }.Select(_ => lines.Write(default, "ad_impression", default)[21..])
        );
    }

    [Fact]
    public void SomeStepsAreToldOnce()
    {
        Manager.FunnelEvent.Send("C", "A", "L");
        Manager.FunnelEvent.Send("C", "A", "L");
        Manager.UserLevelEvent.Start(7);
        Manager.UserLevelEvent.Start(7);
        Manager.StageEvent.Start(2, 5);
        // The funnel's parts come out as category, label, action, not in the order of the
        // arguments. The stage's 2 and 5 become 2005, told under two event names.
        Assert.Equal(
            ["C_L_A", "User_Level_Start_7 session_playtime=0", "Level_Start_2005 session_playtime=0", "level_start stage=2005"],
            _ear.Lines
        );
    }

    [Fact]
    public void ASaleCountsOnceAlsoAfterARestart()
    {
        var sale = new PaymentPurchaseInfo(
            "Gem",
            "gem_299",
            "",
            "USD",
            "2.99",
            """{"Store":"s","TransactionID":"one","Payload":"secret"}"""
        );
        Manager.PaymentEvent.Purchase(sale);
        Manager.PaymentEvent.Purchase(sale);
        Assert.Equal("1", _ear.Properties["transactions"]); // who pays may never come back to tell it
        Again();
        Manager.PaymentEvent.Purchase(sale);
        // The same transaction is recognised by its receipt, also in the next run. A receipt that
        // cannot be read matches none, so it counts as a second sale: 2 times 2.99 is 5.98.
        Manager.PaymentEvent.Purchase(sale with { Receipt = "no JSON" });
        Assert.Equal((2, 5.98f), (User.PurchaseCount, User.TotalIapRev));
        // The payload of the receipt may appear neither in an event nor in the log.
        Assert.DoesNotContain(
            "secret",
            string.Concat(_ear.Lines.Concat(Stage.Lines.Select(static line => line.Text))),
            StringComparison.Ordinal
        );
    }

    [Fact]
    public void OnlyOwnAdvertsThatEarnCount()
    {
        var seen = new AdRevenuePaidInfo(EAdType.RewardedVideo, "n", "test-video", "MeatRV", "", 0.5, "", "", "KR");
        var infos = new[]
        {
            seen,
            seen with
            {
                Revenue = 0,
            },
            seen with
            {
                Revenue = double.NaN,
            },
            seen with
            {
                AdUnitId = "stranger",
            },
            seen with
            {
                AdType = EAdType.Native,
                AdUnitId = "stranger",
            },
        };
        foreach (var info in infos)
            Manager.AdEvent.RevenuePaid(info);
        // Only the first and the last of the five count, 0.5 each, which makes 2 impressions and 1
        // in revenue. Zero, NaN and a rewarded video from a strange unit are passed over, while a
        // native advert counts whatever its unit.
        Assert.Equal((1, 2, 1f), (User.RvImpressionCount, User.AdImpressionCount, User.TotalIaaRev));
        Assert.Contains(
            _ear.Lines,
            static line =>
                line.StartsWith("ad_impression ", StringComparison.Ordinal) && line.Contains("country=KR", StringComparison.Ordinal)
        );
        Assert.Contains(_ear.Lines, static line => line.StartsWith("AdImpression_RewardedVideo_1 ", StringComparison.Ordinal));
    }

    /// <summary>
    /// The empty name is the invariant culture, which belongs to no language and so gives Unknown.
    /// </summary>
    [Theory]
    [InlineData("en-US", SystemLanguage.English)]
    [InlineData("nb-NO", SystemLanguage.Norwegian)]
    [InlineData("zh-TW", SystemLanguage.ChineseTraditional)]
    [InlineData("", SystemLanguage.Unknown)]
    public void ALanguageIsTheSameInAllItsCountries(string culture, SystemLanguage language) =>
        Assert.Equal(language, AWSLogEventSender.FindLanguage(new CultureInfo(culture)));

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ARecordIsJsonWhateverItSaysAndNamesOnlyWhoHasAgreed(bool hasAgreed)
    {
        if (!hasAgreed)
            Phone.Consent = new Nobody();
        // German writes 0,5 with a comma. The record must still say 0.5, whatever the culture of
        // the phone.
        CultureInfo.CurrentCulture = new CultureInfo("de-DE");
        User.AUTH_UID = "the player";
        DeviceInstallationInfo.SetAnalyticsInstanceId("instance");
        DeviceInstallationInfo.SetUserAcquisitionChannel("net", "Spring Promo (12345)");
        var (texts, amounts) = (new AnalyticsStringParamList(), new AnalyticsDoubleParamList());
        texts.Add("text", "\f\"\\\n한");
        amounts.Add("amount", 0.5);
        var text = AWSLogEventSender.SerializeSingleEvent(
            "id",
            "event",
            new(texts, null, amounts),
            new Dictionary<string, string> { ["user_id"] = "hidden", ["device"] = "1" }
        );
        var record = JsonNode.Parse(text)!;
        // A record has to stay on one line, so the line break in the text must be escaped.
        Assert.DoesNotContain('\n', text);
        // The members and their order are the same with and without consent. What may not be told,
        // such as app_instance_id, stays as a member with the value null.
        Assert.Equal(
            "event_id event_name user_id cv_user_id session_id session_time client_time app_instance_id appsflyer_id idfa gaid "
                + "idfv env testGroup schema_version project_id "
                + "app_version app_build os network_type install_time install_version campaign_id campaign_name privacy_info device "
                + "event_params user_properties",
            string.Join(' ', record.AsObject().Select(static member => member.Key))
        );
        Assert.Equal(["\f\"\\\n한", "0.5"], record["event_params"]!.AsArray().Select(static pair => pair!["value"]!.ToString()));
        // A user property named user_id is dropped, or the id would slip in past the check of
        // consent.
        Assert.Equal(["device"], record["user_properties"]!.AsArray().Select(static pair => pair!["name"]!.ToString()));
        Assert.Equal(("Spring Promo", "12345"), (record["campaign_name"]!.ToString(), record["campaign_id"]!.ToString()));
        Assert.Equal(hasAgreed, record["user_id"]!.ToString() == "the player");
        Assert.Equal(hasAgreed, record["app_instance_id"] is not null);
        Assert.Equal(hasAgreed ? "Yes" : "No", record["privacy_info"]!["analytics_storage"]!.ToString());
    }
}
