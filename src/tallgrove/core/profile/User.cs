/*
 * Keeps the player's profile in memory and in two files: UserData as JSON and the big coin as
 * plain digits. Properties reach the profile's fields through Data, which loads the JSON file on
 * first use, and setters mark the state dirty. Save writes both files when something is dirty;
 * Load writes the profile itself when it is new or its time offset had to be corrected. Only Init
 * reads the big coin, so it has to run before BigCoin is used. A restart returns the state to its
 * unloaded start.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Corvane.Core;

namespace Tallgrove.Core;

/// <summary>The profile's file: one member for each field, in this order.</summary>
public sealed class UserData
{
    /// <summary>
    /// The field names are the JSON names. A renamed field would no longer find its stored value,
    /// which would end up in Others.
    /// </summary>
    public int score;
    public int last_ranking;
    public string fb_id = "";
    public int color = -1;
    public int skin = -1;
    public int item = -1;
    public int coin;
    public int key;
    public int stage = 1;
    public int cur_stage = 1;
    public int level = 1;
    public int purchaseCount;
    public float totalIapRev;
    public float totalIaaRev;
    public float totalAdRvRev;
    public float lastRvRev;
    public int adimpressionCount;
    public int rvimpressionCount;
    public int isimpressionCount;
    public string nick_name = "";
    public string country = "US";
    public string createTime = "";
    public string updateTime = "";
    public List<int> banner_total_cnt = [];
    public List<int> banner_daily_cnt = [];
    /// <summary>
    /// The day of the month on which each daily count was last reset; 0 matches no day.
    /// </summary>
    public List<int> banner_daily_time = [];
    public List<int> skin_piece_cnt = [];
    public List<bool> skin_unlock = [];
    public List<bool> skin_find = [];
    public bool is_country_unlocked;
    public bool is_reward_shown;
    public bool no_ads;
    public int roundCoin;
    public bool isOnOpenAppAds;
    /// <summary>
    /// Hours from UTC as text. Empty means not chosen yet, and Load then takes the device's offset.
    /// </summary>
    public string timeOffsetStr = "";

    /// <summary>What a newer version has written: it is kept.</summary>
    [JsonExtensionData]
    public Dictionary<string, JsonElement>? Others;

    /// <summary>An edited file may say that there is none.</summary>
    internal void FillIn()
    {
        (fb_id, nick_name, country) = (fb_id ?? "", nick_name ?? "", country ?? "US");
        (createTime, updateTime, timeOffsetStr) = (createTime ?? "", updateTime ?? "", timeOffsetStr ?? "");
        (banner_total_cnt, banner_daily_cnt, banner_daily_time) = (banner_total_cnt ?? [], banner_daily_cnt ?? [], banner_daily_time ?? []);
        (skin_piece_cnt, skin_unlock, skin_find) = (skin_piece_cnt ?? [], skin_unlock ?? [], skin_find ?? []);
    }
}

[JsonSourceGenerationOptions(
    IncludeFields = true,
    NumberHandling = JsonNumberHandling.AllowReadingFromString | JsonNumberHandling.AllowNamedFloatingPointLiterals
)]
[JsonSerializable(typeof(UserData))]
internal sealed partial class UserDataJson : JsonSerializerContext;

/// <summary>A few values apart from the documents: who this is, how often adverts showed, how far the clock is off.</summary>
public static class User
{
    /// <summary>
    /// The highest ID, so lists get one entry more: 101 for IDs 0 to 100.
    /// </summary>
    private const int SKIN_ID_MAX = 100;
    private const int BANNER_ID_MAX = 10;
    private const string FILE_NAME = "UserData";
    private const string FILENAME_BIGCOIN = "UserData_BigCoin";
    private const double LARGEST_OFFSET = 15;

    private static UserData? _data;
    private static bool _dirty;
    /// <summary>
    /// Set when the profile file could not be read; Write then refuses, so that defaults do not
    /// replace it.
    /// </summary>
    private static bool _isHeld;
    private static double _timeOffset;
    private static BigInteger _bigCoin;

    public static event Action<int>? OnChangedCoinEvent;
    public static event Action<BigInteger>? OnChangeBigCoinEvent;

    /// <summary>Called when the player no longer sees adverts, or does again.</summary>
    public static Action? RefreshNoAds { get; set; }
    public static DateTime LastAdTime { get; set; } = Time.LocalNow;
    public static int LastLoseCoin { get; set; }

    /// <summary>
    /// Subscribers are dropped as well, so they must subscribe anew after a restart.
    /// </summary>
    static User() =>
        Restart.Register(() =>
        {
            (_data, _dirty, _isHeld, _timeOffset, _bigCoin, LastLoseCoin) = (null, false, false, 0, 0, 0);
            (OnChangedCoinEvent, OnChangeBigCoinEvent, RefreshNoAds) = (null, null, null);
            LastAdTime = Time.LocalNow;
        });

    public static bool IsInitialize => _data is not null;
    public static DateTime UtcNow => Time.UtcNow;
    /// <summary>
    /// Uses the offset kept in the profile, not the device's zone: 5.5 turns 10:00 UTC into 15:30.
    /// Before the profile is loaded the offset is 0.
    /// </summary>
    public static DateTime LocalNow => Time.UtcNow.AddHours(_timeOffset);

    public static int Score
    {
        get => Data.score;
        set => Set(ref Data.score, value);
    }
    public static int LastRanking
    {
        get => Data.last_ranking;
        set => Set(ref Data.last_ranking, value);
    }
    public static int Color
    {
        get => Data.color;
        set => Set(ref Data.color, value);
    }
    public static int Skin
    {
        get => Data.skin;
        set => Set(ref Data.skin, value);
    }
    public static int Item
    {
        get => Data.item;
        set => Set(ref Data.item, value);
    }
    public static int Key
    {
        get => Data.key;
        // Spending more than there is leaves 0: with 2 keys, 2 - 3 stores 0.
        set => Set(ref Data.key, Math.Max(value, 0));
    }
    public static int RoundCoin
    {
        get => Data.roundCoin;
        set => Set(ref Data.roundCoin, Math.Max(value, 0));
    }
    public static int Stage
    {
        get => Data.stage;
        set => Set(ref Data.stage, value);
    }
    public static int CurStage
    {
        get => Data.cur_stage;
        set => Set(ref Data.cur_stage, value);
    }
    public static int Level
    {
        get => Data.level;
        set => Set(ref Data.level, value);
    }
    public static int PurchaseCount
    {
        get => Data.purchaseCount;
        set => Set(ref Data.purchaseCount, value);
    }
    public static float TotalIapRev
    {
        get => Data.totalIapRev;
        set => Set(ref Data.totalIapRev, value);
    }
    public static float TotalIaaRev
    {
        get => Data.totalIaaRev;
        set => Set(ref Data.totalIaaRev, value);
    }
    public static float TotalAdRvRev
    {
        get => Data.totalAdRvRev;
        set => Set(ref Data.totalAdRvRev, value);
    }
    public static float LastRvRev
    {
        get => Data.lastRvRev;
        set => Set(ref Data.lastRvRev, value);
    }
    public static int AdImpressionCount
    {
        get => Data.adimpressionCount;
        set => Set(ref Data.adimpressionCount, value);
    }
    public static int RvImpressionCount
    {
        get => Data.rvimpressionCount;
        set => Set(ref Data.rvimpressionCount, value);
    }
    public static int IsImpressionCount
    {
        get => Data.isimpressionCount;
        set => Set(ref Data.isimpressionCount, value);
    }
    public static string NickName
    {
        get => Data.nick_name;
        set => Set(ref Data.nick_name, value);
    }
    public static string Country
    {
        get => Data.country;
        set => Set(ref Data.country, value);
    }
    public static bool IsCountryUnlocked
    {
        get => Data.is_country_unlocked;
        set => Set(ref Data.is_country_unlocked, value);
    }
    public static bool IsRewardShown
    {
        get => Data.is_reward_shown;
        set => Set(ref Data.is_reward_shown, value);
    }
    public static bool IsOnOpenAppAds
    {
        get => Data.isOnOpenAppAds;
        set => Set(ref Data.isOnOpenAppAds, value);
    }

    /// <summary>The first one stays.</summary>
    public static string? AUTH_UID
    {
        // Reads _data directly, so asking does not load the profile; it gives null before that.
        get => _data?.fb_id;
        set
        {
            if (Data.fb_id.Length == 0 && !string.IsNullOrEmpty(value))
                Set(ref Data.fb_id, value);
        }
    }

    public static int Coin
    {
        get => Data.coin;
        set
        {
            Set(ref Data.coin, Math.Max(value, 0));
            // Outside of Set, so listeners hear each assignment, even of the same amount, and get
            // the stored value: -5 is told as 0.
            Guard.TellAll(OnChangedCoinEvent, Data.coin);
        }
    }

    public static BigInteger BigCoin
    {
        get => _bigCoin;
        set
        {
            _bigCoin = BigInteger.Max(value, 0);
            _dirty = true;
            Guard.TellAll(OnChangeBigCoinEvent, _bigCoin);
        }
    }

    public static bool NoAds
    {
        get => Data.no_ads;
        set
        {
            if (Data.no_ads == value)
                return;
            Set(ref Data.no_ads, value);
            RefreshNoAds?.Invoke();
        }
    }

    /// <summary>
    /// Loads the profile on first use. The big coin is not read here.
    /// </summary>
    private static UserData Data => _data ?? Load();

    /// <summary>Reads the files, again if asked to.</summary>
    public static void Init(bool dataClear)
    {
        // Despite its name, dataClear erases no file: it reads the profile again and drops unsaved
        // changes in it.
        if (dataClear || _data is null)
            Load();
        // Read on each call, so an unsaved amount gives way to the file's; text that is no number
        // counts as 0.
        var text = FileSaveUtil.Load(FILENAME_BIGCOIN);
        _bigCoin = BigInteger.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var coin) ? coin : 0;
    }

    public static void Save()
    {
        if (!_dirty || _data is null)
            return;
        // The second file is written only after the first succeeded. If either fails, the state
        // stays dirty and the next Save tries both.
        _dirty = !(Write(_data) && FileSaveUtil.Save(FILENAME_BIGCOIN, _bigCoin.ToString(CultureInfo.InvariantCulture)));
    }

    /// <summary>
    /// An ID outside the list, negative included, gives 0; the two methods below give false.
    /// </summary>
    public static int GetSkinCnt(int skinID) => Data.skin_piece_cnt.ElementAtOrDefault(skinID);

    public static bool IsSkinFound(int skinID) => Data.skin_find.ElementAtOrDefault(skinID);

    public static bool IsSkinUnlocked(int skinID) => Data.skin_unlock.ElementAtOrDefault(skinID);

    /// <summary>
    /// An ID beyond the end lengthens the list; a negative one throws in Put.
    /// </summary>
    public static void IncreaseSkinCnt(int skinID, int val) => Put(Data.skin_piece_cnt, skinID, GetSkinCnt(skinID) + val);

    public static void SetSkinFound(int skinID) => Put(Data.skin_find, skinID, true);

    public static void SetSkinUnlocked(int skinID) => Put(Data.skin_unlock, skinID, true);

    public static void SetSkinUnlockedAll()
    {
        for (var i = 0; i < Data.skin_unlock.Count; i++)
            Put(Data.skin_unlock, i, true);
    }

    public static int GetBannerCount(int bannerID) => Data.banner_total_cnt.ElementAtOrDefault(bannerID);

    public static int GetDailyBannerCount(int bannerID)
    {
        if (!Data.banner_daily_cnt.TryGetValue(bannerID, out var count))
            return 0;
        // Reading may write: 3 counted under day 14 gives 0 on day 15, with the new day noted and
        // the state dirty.
        var today = LocalNow.Day;
        if (Data.banner_daily_time[bannerID] == today)
            return count;
        Put(Data.banner_daily_time, bannerID, today);
        Put(Data.banner_daily_cnt, bannerID, 0);
        return 0;
    }

    public static void IncreaseBannerCount(int bannerID)
    {
        // Unlike Put, this does not lengthen the list: with the lists that Load makes, IDs outside
        // 0 to 10 are ignored.
        if (bannerID < 0 || bannerID >= Data.banner_total_cnt.Count)
            return;
        Put(Data.banner_total_cnt, bannerID, GetBannerCount(bannerID) + 1);
        // GetDailyBannerCount resets on a new day first, so the first showing of the day counts as
        // 1.
        Put(Data.banner_daily_cnt, bannerID, GetDailyBannerCount(bannerID) + 1);
    }

    private static void Set<T>(ref T field, T value)
    {
        // An equal value leaves _dirty alone, so it gives Save no reason to write.
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        _dirty = true;
    }

    private static void Put<T>(List<T> list, int place, T value)
    {
        // Gaps get default values: place 5 in a list of 3 adds three, then sets the last.
        while (list.Count <= place)
            list.Add(default!);
        list[place] = value;
        _dirty = true;
    }

    private static UserData Load()
    {
        // Null also stands for a file that could not be read: play goes on with defaults in
        // memory, and Write refuses below.
        var data = Read();
        var isNew = data is null;
        data ??= new UserData
        {
            createTime = Now(),
            skin_piece_cnt = [.. new int[SKIN_ID_MAX + 1]],
            skin_unlock = [.. new bool[SKIN_ID_MAX + 1]],
            skin_find = [.. new bool[SKIN_ID_MAX + 1]],
        };
        // An existing profile without banner counts gets all three lists anew and is written too.
        if (data.banner_total_cnt.IsNullOrEmpty())
        {
            isNew = true;
            data.banner_total_cnt = [.. new int[BANNER_ID_MAX + 1]];
            data.banner_daily_cnt = [.. new int[BANNER_ID_MAX + 1]];
            data.banner_daily_time = [.. new int[BANNER_ID_MAX + 1]];
        }

        // Two decimals keep quarter hours exact: 5 hours 45 minutes becomes 5.75.
        var offset = string.IsNullOrEmpty(data.timeOffsetStr)
            ? Math.Round(TimeZoneInfo.Local.GetUtcOffset(Time.UtcNow).TotalHours, 2, MidpointRounding.AwayFromZero)
            : data.timeOffsetStr.DoubleValue();
        // A stored 20 becomes 15, and NaN or infinity becomes 0. The comparison below notices the
        // change and has the file corrected.
        _timeOffset = double.IsFinite(offset) ? Math.Clamp(offset, -LARGEST_OFFSET, LARGEST_OFFSET) : 0;
        data.timeOffsetStr = _timeOffset.ToString(CultureInfo.InvariantCulture);
        _data = data;
        if (isNew || _timeOffset != offset)
            Write(data);
        return data;
    }

    /// <summary>
    /// The invariant culture keeps the text's form the same whatever the device's language.
    /// </summary>
    private static string Now() => Time.LocalNow.ToString("M/d/yyyy h:mm:ss tt", CultureInfo.InvariantCulture);

    private static UserData? Read()
    {
        _isHeld = !FileSaveUtil.TryRead(FILE_NAME, out var text);
        if (_isHeld || !FileSaveUtil.Exists(FILE_NAME))
            return null;
        try
        {
            // JSON that says just null also gives null, so Load starts a new profile.
            var data = JsonSerializer.Deserialize(text, UserDataJson.Default.UserData);
            data?.FillIn();
            return data;
        }
        catch (JsonException error)
        {
            Log.Error($"The profile begins anew, the old one is kept beside: {error.Message}");
            // Done before Load writes a new profile under the same name, which would replace the
            // broken one.
            FileSaveUtil.SetAside(FILE_NAME);
            return null;
        }
    }

    private static bool Write(UserData data)
    {
        if (_isHeld)
            return false;
        data.updateTime = Now();
        return FileSaveUtil.Save(FILE_NAME, JsonSerializer.Serialize(data, UserDataJson.Default.UserData));
    }
}
