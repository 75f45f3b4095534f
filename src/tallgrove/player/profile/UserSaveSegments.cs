/*
 * Each segment keeps one part of the player's saved state in memory, turns it into a JSON node
 * with Save and fills itself from one with Load. The segments share no state, and Save only builds
 * the node; writing it is up to the caller. Loading is meant to bear missing data: an absent key
 * falls back to a starting value, and list entries without a usable type are passed over. Notices,
 * failures and play data can also be taken over from a file of their own through
 * LoadBackwardCompatible, which differs in whether it keeps or replaces what is already there.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Player;

public enum ENoticeType
{
    Unknown = 0,
    IntervalAd = 1,
}

public sealed class LevelSaveSegment : SaveSegment
{
    /// <summary>
    /// The key strings are the stored format. Changing one makes existing saves read as if the
    /// value were missing.
    /// </summary>
    private const string KEY_LEVEL = "level";
    private const string KEY_EXP = "exp";
    private const string KEY_CELEBRATED = "celebrated";

    public int Level { get; private set; } = 1;
    public int Exp { get; private set; }

    /// <summary>Up to here all presents have been paid.</summary>
    public int CelebratedLevel { get; set; } = 1;

    public void ChangeLevel(int level) => Level = level;

    public void ChangeExp(int exp) => Exp = exp;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_LEVEL] = Level,
            [KEY_EXP] = Exp,
            [KEY_CELEBRATED] = CelebratedLevel,
        };

    /// <summary>
    /// The level is read before the celebrated level, because the level is the fallback for it.
    /// </summary>
    public override void Load(JsonNode? node)
    {
        (Level, Exp) = (node.Int(KEY_LEVEL, 1), node.Int(KEY_EXP));
        // A save without this key counts every level reached so far as celebrated. A player loaded
        // at level 7 gets 7 here, not 1, so presents for levels 2 to 7 do not fall due again.
        CelebratedLevel = node.Int(KEY_CELEBRATED, Level);
    }
}

/// <summary>What the player carries. A currency once carried keeps its entry.</summary>
public sealed class CargoSaveSegment : SaveSegment
{
    private const string KEY_CURRENCY_TYPE = "currencyType";
    private const string KEY_AMOUNT = "amount";

    /// <summary>
    /// Ordered, so that Save writes the currencies in the order in which they were first added.
    /// </summary>
    private readonly OrderedDictionary<ECurrencyType, int> _saveCargoAmountSet = [];

    public IReadOnlyDictionary<ECurrencyType, int> SaveCargoAmountSet => _saveCargoAmountSet;

    /// <summary>
    /// Sets the total and does not add to it. An amount of 0 is stored like any other, so the entry
    /// stays.
    /// </summary>
    public void ChangeCargoAmount(ECurrencyType currency, int amount) => _saveCargoAmountSet[currency] = amount;

    public override JsonNode Save() =>
        new JsonArray([
            .. _saveCargoAmountSet.Select(static cargo => new JsonObject
            {
                [KEY_CURRENCY_TYPE] = (int)cargo.Key,
                [KEY_AMOUNT] = cargo.Value,
            }),
        ]);

    public override void Load(JsonNode? node)
    {
        // Anything but an array reads as an empty list, and elements that are not objects are
        // skipped. Loading does not empty the set first: a loaded amount replaces the one of the
        // same currency, the last of duplicates wins, and other currencies stay.
        foreach (var element in (node as JsonArray ?? []).OfType<JsonObject>())
            if ((ECurrencyType)element.Int(KEY_CURRENCY_TYPE, -1) is var type and not ECurrencyType.Unknown)
                _saveCargoAmountSet[type] = element.Int(KEY_AMOUNT);
    }
}

/// <summary>How often each notice was shown.</summary>
public sealed class NoticeSaveSegment : SaveSegment
{
    private const string KEY_NOTICE_TYPE = "nt";
    private const string KEY_COUNT = "c";
    private const string OLD_FILE_NAME = "interval_ad_notice";
    private const string OLD_KEY_COUNT = "sc";

    private readonly Dictionary<ENoticeType, int> _noticeCountSet = [];

    /// <summary>
    /// A notice that was never counted gives 0, which also lets AddNoticeCount start at 1 without a
    /// special case.
    /// </summary>
    public int GetNoticeCount(ENoticeType type) => _noticeCountSet.GetValueOrDefault(type);

    public void AddNoticeCount(ENoticeType type) => _noticeCountSet[type] = GetNoticeCount(type) + 1;

    public override JsonNode Save() =>
        new JsonArray([
            .. _noticeCountSet.Select(static notice => new JsonObject { [KEY_NOTICE_TYPE] = (int)notice.Key, [KEY_COUNT] = notice.Value }),
        ]);

    public override void Load(JsonNode? node)
    {
        // An entry without a type reads as 0, which is Unknown, and is dropped. TryAdd keeps a
        // count that is already there, so the first of two entries with the same type wins.
        foreach (var element in (node as JsonArray ?? []).OfType<JsonObject>())
            if ((ENoticeType)element.Int(KEY_NOTICE_TYPE) is var type and not ENoticeType.Unknown)
                _noticeCountSet.TryAdd(type, element.Int(KEY_COUNT));
    }

    /// <summary>
    /// Takes over the single count of the old file as the one for IntervalAd. It only fills a gap:
    /// with 5 already loaded and 3 in the old file, the count stays 5. Call it after Load, or the
    /// old count would keep the newer one out.
    /// </summary>
    public void LoadBackwardCompatible()
    {
        if (SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, $"{nameof(NoticeSaveSegment)} - {nameof(LoadBackwardCompatible)}") is { } node)
            _noticeCountSet.TryAdd(ENoticeType.IntervalAd, node.Int(OLD_KEY_COUNT));
    }
}

/// <summary>Defeats and revivals, mostly of one day.</summary>
public sealed class FailSaveSegment : SaveSegment
{
    private const string KEY_DATE = "lfts";
    private const string KEY_REVIVE = "rc";
    private const string KEY_TOTAL_FAIL = "tfc";
    private const string KEY_FAIL = "fc";
    private const string KEY_REVIVE_VIEW = "rvsc";
    private const string OLD_FILE_NAME = "fail_save_data";

    public int ReviveCount { get; private set; }
    public int TotalFailCount { get; private set; }
    public int FailCnt { get; private set; }
    public int ReviveViewShowingCnt { get; private set; }
    public DateTime Date { get; private set; }

    public void AddReviveCount() => ReviveCount++;

    public void AddFailCount() => FailCnt++;

    public void AddReviveViewShowingCnt() => ReviveViewShowingCnt++;

    /// <summary>
    /// Counted apart from AddFailCount. Neither calls the other, so a defeat that belongs in both
    /// counts needs both calls.
    /// </summary>
    public void AddTotalFailCount() => TotalFailCount++;

    public void UpdateReviveDate(DateTime date) => Date = date;

    /// <summary>
    /// Starts the short-term counts anew. TotalFailCount goes on, and Date stays as it was, so a
    /// caller that begins a new day must also call UpdateReviveDate.
    /// </summary>
    public void Clear() => ReviveCount = FailCnt = ReviveViewShowingCnt = 0;

    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_DATE] = Date.Ticks,
            [KEY_REVIVE] = ReviveCount,
            [KEY_TOTAL_FAIL] = TotalFailCount,
            [KEY_FAIL] = FailCnt,
            [KEY_REVIVE_VIEW] = ReviveViewShowingCnt,
        };

    public override void Load(JsonNode? node)
    {
        Date = UserSaveData.ReadTicks(node, KEY_DATE);
        LoadCounts(node);
    }

    /// <summary>
    /// Replaces the counts and the date with those of the old file, if there is one; without it
    /// everything stays as it is.
    /// </summary>
    public void LoadBackwardCompatible()
    {
        if (SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, "FailStateSaveData - LoadBackwardCompatible") is not { } node)
            return;
        LoadCounts(node);
        // The old file holds year, month and day as three numbers. 2021, 3 and 7 become
        // "2021/3/7", which the one-letter month and day in the format accept without leading
        // zeros. A missing part becomes -1, so that the text cannot match the format.
        Date = $"{node.Int("y", -1)}/{node.Int("m", -1)}/{node.Int("d", -1)}".ToDateTime("yyyy/M/d");
    }

    /// <summary>
    /// Shared by both ways of loading, since the counts have the same keys in both formats and only
    /// the date is stored differently.
    /// </summary>
    private void LoadCounts(JsonNode? node)
    {
        ReviveCount = node.Int(KEY_REVIVE);
        TotalFailCount = node.Int(KEY_TOTAL_FAIL);
        FailCnt = node.Int(KEY_FAIL);
        ReviveViewShowingCnt = node.Int(KEY_REVIVE_VIEW);
    }
}

/// <summary>When and how long the game is played.</summary>
public sealed class PlayDataSaveSegment : SaveSegment
{
    private const string KEY_PLAYTIME = "KEY_PLAYTIME";
    private const string KEY_PLAY_DAY = "pd";
    private const string KEY_CONSECUTIVE_PLAY_DAY = "cpd";
    private const string KEY_SESSION = "pd_ssct";
    private const string KEY_TOTAL_SESSION = "pd_tsct";
    private const string KEY_INSTALL = "idt";
    private const string KEY_LAST_PLAY = "lpdt";
    private const string KEY_DOWNLOAD_POPUP = "dlpcnt";
    private const string KEY_EXTRA_DOWNLOAD_POPUP = "edlpcnt";
    private const string OLD_FILE_NAME = "KEY_PLAYTIME_DATA";

    private double _playtime; // single precision would stop counting frames after some days of play
    private int _playDay;
    /// <summary>
    /// The day being played counts as the first, so the streak starts at 1. Load uses the same
    /// fallback, and SetConsecutivePlayDay lets nothing lower in.
    /// </summary>
    private int _consecutivePlayDay = 1;
    private int _sessionCount;
    private int _totalSessionCount;

    public int DownloadPopupShowingCount { get; private set; }
    public int ExtraDownloadPopupShowingCount { get; private set; }

    /// <summary>Local, as all that concerns the player's own days.</summary>
    public DateTime InstallDateTime { get; set; }
    public DateTime LastPlayDateTime { get; set; }

    /// <summary>
    /// Whole seconds. Math.Round takes an exact half to the even neighbour, so 2.5 gives 2 and 3.5
    /// gives 4. The stored value keeps its fraction.
    /// </summary>
    public int GetPlaytime() => (int)Math.Round(_playtime);

    public void AddPlaytime(float seconds) => _playtime += seconds;

    public void SetPlaytime(float seconds) => _playtime = seconds;

    public int GetPlayDay() => _playDay;

    public void AddPlayDay(int count) => _playDay += count;

    public int GetConsecutivePlayDay() => _consecutivePlayDay;

    public void SetConsecutivePlayDay(int count) => _consecutivePlayDay = Math.Max(count, 1);

    public int GetSessionCount() => _sessionCount;

    public int GetTotalSessionCount() => _totalSessionCount;

    /// <summary>
    /// Only the running count goes back to 0; the total over all sessions is kept.
    /// </summary>
    public void ClearSessionCount() => _sessionCount = 0;

    public void AddDownloadPopupShowingCount(int count) => DownloadPopupShowingCount += count;

    public void AddExtraDownloadPopupShowingCount(int count) => ExtraDownloadPopupShowingCount += count;

    /// <summary>
    /// Both counts rise together here. They drift apart only through ClearSessionCount: after 3
    /// sessions, a clear and 1 more, they are 1 and 4.
    /// </summary>
    public void UpdateSessionCount()
    {
        _sessionCount++;
        _totalSessionCount++;
        Log.Info($"세션 횟수 업데이트 / 세션 카운트 : {_sessionCount}, / 총합 세션 카운트 : {_totalSessionCount}");
    }

    /// <summary>0 on the day itself, 1 from the next midnight on.</summary>
    public int GetCalendarDayFromInstall() => Math.Max((DateTimeHelper.Now.Date - InstallDateTime.Date).Days, 0);

    /// <summary>
    /// The playtime is written unrounded, so that repeated saving and loading loses no fractions.
    /// </summary>
    public override JsonNode Save() =>
        new JsonObject
        {
            [KEY_PLAYTIME] = _playtime,
            [KEY_PLAY_DAY] = _playDay,
            [KEY_CONSECUTIVE_PLAY_DAY] = _consecutivePlayDay,
            [KEY_SESSION] = _sessionCount,
            [KEY_TOTAL_SESSION] = _totalSessionCount,
            [KEY_INSTALL] = InstallDateTime.ToDocumentText(),
            [KEY_LAST_PLAY] = LastPlayDateTime.ToDocumentText(),
            [KEY_DOWNLOAD_POPUP] = DownloadPopupShowingCount,
            [KEY_EXTRA_DOWNLOAD_POPUP] = ExtraDownloadPopupShowingCount,
        };

    public override void Load(JsonNode? node)
    {
        _playtime = node.Double(KEY_PLAYTIME);
        (_playDay, _consecutivePlayDay) = (node.Int(KEY_PLAY_DAY), node.Int(KEY_CONSECUTIVE_PLAY_DAY, 1));
        (_sessionCount, _totalSessionCount) = (node.Int(KEY_SESSION), node.Int(KEY_TOTAL_SESSION));
        InstallDateTime = ReadDate(node, KEY_INSTALL, "설치");
        LastPlayDateTime = ReadDate(node, KEY_LAST_PLAY, "마지막 플레이");
        (DownloadPopupShowingCount, ExtraDownloadPopupShowingCount) = (node.Int(KEY_DOWNLOAD_POPUP), node.Int(KEY_EXTRA_DOWNLOAD_POPUP));
    }

    /// <summary>
    /// The old file uses the same keys, so Load reads it as it is. This replaces every value of the
    /// segment, and a key that the file lacks goes back to its starting value.
    /// </summary>
    public void LoadBackwardCompatible()
    {
        if (SaveDataJsonReader.ReadOldFile(OLD_FILE_NAME, $"{nameof(PlayDataSaveSegment)} - {nameof(LoadBackwardCompatible)}") is { } node)
            Load(node);
    }

    /// <summary>
    /// Reads a date and tells a missing one from a broken one. Both give the default date, but only
    /// text that is there and cannot be read is logged.
    /// </summary>
    private static DateTime ReadDate(JsonNode? node, string key, string name)
    {
        // The latest possible date serves as the mark for "not read", because the default date
        // could not be told from a stored one.
        var date = node.Date(key, DateTime.MaxValue);
        if (date != DateTime.MaxValue)
            return date;
        if (node.Text(key) is { Length: > 0 } text)
            Log.Error($"{name} 날짜 문자열({text})의 파싱이 실패했습니다.");
        return default;
    }
}
