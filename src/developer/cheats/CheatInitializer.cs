/*
 * Fills the cheat menu when a chapter opens and empties it when the chapter closes. Init takes the
 * restart action and the shared menu, then hands the menu to one registration method per group;
 * Release takes the rows out and puts damage and time scale back. The auto play switch and the set
 * of missing rows are static, so they outlive an instance and are reset through Restart instead.
 * The small helpers below serve the registration methods in the other parts of the class.
 */
namespace Tallgrove.Developer;

using Cheats = CheatManager<ECheatGroup>;

/// <summary>Fills the menu while a chapter is open. Each group registers its rows in a file of its own.</summary>
public sealed partial class CheatInitializer
{
    private const string KeySkipIngameButtonCinematicPreset = "Cheat_Preset_SkipIngameButtonCinematic";

    private static readonly GetSource CheatGetSource = new(EEarnLocationType.unknown, "cheat");
    private static readonly UseSource CheatUseSource = new(ESpendLocationType.unknown, "cheat");

    /// <summary>What a row of a table is lacking for was told already.</summary>
    private static readonly HashSet<string> s_toldMissing = Restart.Emptied(new HashSet<string>());

    /// <summary>
    /// Null before Init and after Release; HideAndRestart then only hides the menu.
    /// </summary>
    private Action? _restart;
    private Cheats? _menu;

    public static event Action<bool>? OnEnableAutoPlayChanged;

    /// <summary>Whether its button shows.</summary>
    public static bool EnableAutoPlay { get; private set; }

    /// <summary>
    /// The event is emptied by assignment, so its listeners are dropped without being told that the
    /// switch went to false.
    /// </summary>
    static CheatInitializer() => Restart.Register(static () => (OnEnableAutoPlayChanged, EnableAutoPlay) = (null, false));

    /// <param name="restart">Begins the game again in its window.</param>
    public void Init(Action restart)
    {
        (_restart, _menu) = (restart, Cheats.Instance);
        SetScreenDebugLogVisible(false);
        TryApplyCommonSettingOfNewUser();
        // The order in which groups register, which is not that of ECheatGroup: Ext has the
        // highest value there, yet registers before Bot.
        Action<Cheats>[] groups =
        [
            RegistCheat_AppInfo,
            RegistCheat_OneButtonCheat,
            RegistCheat_Preset,
            RegistCheat_RemoteConfig,
            RegistCheat_StaticDefine,
            RegistCheat_Currency,
            RegistCheat_RefillCurrency,
            RegistCheat_Ability,
            RegistCheat_Quest,
            RegistCheat_Ally,
            RegistCheat_GlobalEvent,
            RegistCheat_Coupon,
            RegistCheat_PlayerStat,
            RegistCheat_Building,
            RegistCheat_Ext,
            RegistCheat_Bot,
            RegistCheat_Codex,
            RegistCheat_Radiation,
            RegistCheat_SevenDayCarnival,
            RegistCheat_LiveOps,
            RegistCheat_Pass,
            RegistCheat_Attend,
            RegistCheat_MissionCenter,
            RegistCheat_Expedition,
            RegistCheat_Enemy,
            RegistCheat_Quillon,
            RegistCheat_StatusEffect,
            RegistCheat_Cutscene,
            RegistCheat_View,
        ];
        foreach (var regist in groups)
            Guard.Try(() => regist(_menu)); // one broken table leaves the others their rows
    }

    /// <summary>
    /// Can be called without Init: a null menu is skipped and the other steps still run.
    /// </summary>
    public void Release()
    {
        _restart = null;
        StopPreset();
        _menu?.UnRegisterAll();
        SetZeroDamage(false);
        SetTimeScale(0);
    }

    /// <summary>
    /// Listeners hear of a change only, while the toast appears on each call, even when the value
    /// stays the same.
    /// </summary>
    public static void SetAutoPlayEnabled(bool on)
    {
        if (EnableAutoPlay != on)
        {
            // Set before the listeners are told, so one that reads the property sees the new
            // value.
            EnableAutoPlay = on;
            Guard.TellAll(OnEnableAutoPlayChanged, on);
        }
        SimpleToastMessage.Show($"Auto Play Enabled: {on}");
    }

    public static void SetScreenDebugLogVisible(bool visible) => ScreenLogPrinter.Instance.UseDebugLogScreen = visible;

    public static bool GetScreenDebugLogVisible() => ScreenLogPrinter.Instance.IsShown;

    private static void Hide() => Cheats.Instance.Hide();

    private void HideAndRestart()
    {
        Hide();
        _restart?.Invoke();
    }

    /// <summary>For what this game does not have.</summary>
    private static void SayAbsent(string what)
    {
        Log.Info($"[Cheat] This game has no {what}.");
        SimpleToastMessage.Show($"This game has no {what}.");
    }

    /// <summary>Says once what the tables lack; whoever asks goes on with the rest.</summary>
    private static bool HasRow<T>(int id)
        where T : Data
    {
        if (DataBase.Get<T>(id) is not null)
            return true;
        // Add returns false for a text already in the set, which silences the repeat. The type
        // name is part of it, so row 5 missing from two tables gives two warnings.
        if (s_toldMissing.Add($"{typeof(T).Name} {id}"))
            Log.Warning($"[Cheat] {typeof(T).Name} has no row {id}.");
        return false;
    }
}
