/*
 * Holds the player's profile and turns it into JSON and back. Each segment writes its own part,
 * while the reward flags, gathered count and login dates are written here. OnLoad starts with
 * fresh segments and then either reads the node or, without one, takes everything from
 * OldUserSaveData through Migrate. Level, experience and reward flags also go to the account; what
 * the account sends back is written to OldUserSaveData, where Migrate looks.
 */
using System.Text.Json.Nodes;

namespace Tallgrove.Player;

/// <summary>The player's profile.</summary>
public sealed class UserSaveData : SaveDataBase
{
    /// <summary>
    /// These names are in documents already stored; under a changed name the old value would not be
    /// found.
    /// </summary>
    private const string KEY_CARGO = "cargo_data";
    private const string KEY_GATHERED = "gathered";
    private const string KEY_LEVEL = "level_data";
    private const string KEY_NOTICE = "nd";
    private const string KEY_FAIL = "fail_data";
    private const string KEY_PLAY = "play_data";
    private const string KEY_LAST_LOGIN = "last_login_utc_date";
    private const string KEY_PREVIOUS_LOGIN = "previous_login_utc_date";

    /// <summary>What the account keeps, and where it waits for the next start.</summary>
    private static readonly (string Category, string Key)[] s_accountValues =
    [
        ("user_save_level", OldUserSaveData.KEY_CURR_LEVEL),
        ("user_save_exp", OldUserSaveData.KEY_CURR_EXP),
        (OldUserSaveData.KEY_IS_REWARDED_YOUTUBE, OldUserSaveData.KEY_IS_REWARDED_YOUTUBE),
        (OldUserSaveData.KEY_IS_REWARDED_TIKTOK, OldUserSaveData.KEY_IS_REWARDED_TIKTOK),
        (OldUserSaveData.KEY_IS_REWARDED_INSTAGRAM, OldUserSaveData.KEY_IS_REWARDED_INSTAGRAM),
    ];

    public override string Filename => "userData";
    public override int Version => 0;
    public override bool UseAutoSyncForAccount => true;

    public LevelSaveSegment Levels { get; private set; } = new();
    public CargoSaveSegment Cargo { get; private set; } = new();
    public NoticeSaveSegment Notices { get; private set; } = new();
    public FailSaveSegment Fails { get; private set; } = new();
    public PlayDataSaveSegment PlayData { get; private set; } = new();

    /// <summary>Of the next cheekful, whoever took it out of the cheeks.</summary>
    public long Gathered { get; set; }

    /// <summary>
    /// The first load of a UTC day sets it, and later loads that day leave it alone.
    /// </summary>
    public DateTime LastLoginUtcDate { get; private set; }

    /// <summary>The last login of an earlier day.</summary>
    public DateTime PreviousLoginUtcDate { get; private set; }

    /// <summary>Whether following the game there was rewarded.</summary>
    public bool IsRewarded_Youtube { get; set; }
    public bool IsRewarded_Tiktok { get; set; }
    public bool IsRewarded_Instagram { get; set; }

    public override void RegistAccountListener()
    {
        // Each handler keeps its own key, as foreach makes a new variable for every round. All
        // values travel as int, the flags as 0 or 1.
        foreach (var (category, key) in s_accountValues)
            HearAccount<int>(category, value => OldUserSaveData.Write(key, value));
    }

    protected override void UpdateDataForAccount(string json)
    {
        // Matched to s_accountValues by position alone: index 0 is the level, index 1 the
        // experience, then the three flags. A new value must go to the same place in both.
        int[] values = [Levels.Level, Levels.Exp, Number(IsRewarded_Youtube), Number(IsRewarded_Tiktok), Number(IsRewarded_Instagram)];
        for (var i = 0; i < values.Length; i++)
            AccountManager.UpdateData(s_accountValues[i].Category, values[i]);
    }

    protected override void OnSave(JsonObject node)
    {
        // Written as 0 or 1, the form the account uses too; OnLoad takes anything above 0 as true.
        node[OldUserSaveData.KEY_IS_REWARDED_YOUTUBE] = Number(IsRewarded_Youtube);
        node[OldUserSaveData.KEY_IS_REWARDED_TIKTOK] = Number(IsRewarded_Tiktok);
        node[OldUserSaveData.KEY_IS_REWARDED_INSTAGRAM] = Number(IsRewarded_Instagram);
        node[KEY_CARGO] = Cargo.Save();
        node[KEY_GATHERED] = Gathered;
        node[KEY_LEVEL] = Levels.Save();
        node[KEY_NOTICE] = Notices.Save();
        node[KEY_FAIL] = Fails.Save();
        node[KEY_PLAY] = PlayData.Save();
        // Dates are stored as ticks, so an unset one becomes 0, which ReadTicks turns back into
        // the default.
        node[KEY_LAST_LOGIN] = LastLoginUtcDate.Ticks;
        node[KEY_PREVIOUS_LOGIN] = PreviousLoginUtcDate.Ticks;
    }

    protected override void OnLoad(JsonObject? node, int loadedVersion)
    {
        (Levels, Cargo, Notices, Fails, PlayData, Gathered) = (new(), new(), new(), new(), new(), node.Long(KEY_GATHERED));
        // No document yet: everything comes from the older store, and nothing below may touch the
        // node.
        if (node is null)
        {
            Migrate();
            return;
        }
        Levels.Load(node.Member(KEY_LEVEL));
        Cargo.Load(node.Member(KEY_CARGO));
        // These three segments each have a fallback of their own, so a document that lacks one of
        // them still gets its older values.
        LoadOr(Notices, KEY_NOTICE, Notices.LoadBackwardCompatible);
        LoadOr(Fails, KEY_FAIL, Fails.LoadBackwardCompatible);
        LoadOr(PlayData, KEY_PLAY, PlayData.LoadBackwardCompatible);
        IsRewarded_Youtube = node.Int(OldUserSaveData.KEY_IS_REWARDED_YOUTUBE) > 0;
        IsRewarded_Tiktok = node.Int(OldUserSaveData.KEY_IS_REWARDED_TIKTOK) > 0;
        IsRewarded_Instagram = node.Int(OldUserSaveData.KEY_IS_REWARDED_INSTAGRAM) > 0;
        LastLoginUtcDate = ReadTicks(node, KEY_LAST_LOGIN);
        PreviousLoginUtcDate = ReadTicks(node, KEY_PREVIOUS_LOGIN);
        // Only after both dates are read, since it compares the stored last login with today and
        // may move it to the previous one.
        UpdateLoginDates();

        void LoadOr(SaveSegment segment, string key, Action loadOld)
        {
            // Goes by whether the key is there, not by what it holds, so a stored segment is never
            // replaced by older values.
            if (node.Has(key))
                segment.Load(node[key]);
            else
                loadOld();
        }
    }

    /// <summary>From the files of earlier versions. Without any this is a new player.</summary>
    private void Migrate()
    {
        var old = new OldUserSaveData();
        // The result is not needed: if nothing was loaded, the values old starts with become those
        // of the new player.
        old.TryLoad();
        Levels.ChangeLevel(old.CurrLevel);
        // Levels reached earlier count as celebrated. With level 9 the next one due is 10, so no
        // presents are paid again for the first nine.
        Levels.CelebratedLevel = old.CurrLevel;
        Levels.ChangeExp(old.CurrExp);
        // Goes into the document only; OnPreInit later copies these amounts into the live cargo.
        foreach (var (currency, amount) in old.SaveCargoAmountSet)
            Cargo.ChangeCargoAmount(currency, amount);
        IsRewarded_Youtube = old.IsRewared_Youtube;
        IsRewarded_Tiktok = old.IsRewared_Tiktok;
        IsRewarded_Instagram = old.IsRewared_Instagram;
        (LastLoginUtcDate, PreviousLoginUtcDate) = (default, default);
        Notices.LoadBackwardCompatible();
        Fails.LoadBackwardCompatible();
        PlayData.LoadBackwardCompatible();
    }

    private void UpdateLoginDates()
    {
        var now = DateTimeHelper.UtcNow;
        // The right side is read before either date is set, so no helper variable is needed. Last
        // login on the 3rd and a load on the 5th give previous 3rd and last 5th; another load on
        // the 5th changes nothing.
        if (LastLoginUtcDate.Date != now.Date)
            (PreviousLoginUtcDate, LastLoginUtcDate) = (LastLoginUtcDate, now);
    }

    /// <summary>The earliest date for what is none.</summary>
    internal static DateTime ReadTicks(JsonNode? node, string key) =>
        node.Long(key) is > 0 and var ticks && ticks <= DateTime.MaxValue.Ticks ? new DateTime(ticks) : default;

    private static int Number(bool flag) => flag ? 1 : 0;
}
