namespace Tallgrove.Developer;

using Cheats = CheatManager<ECheatGroup>;

/// <summary>Fills the menu while a chapter is open. Each subject registers its rows in a file of its own.</summary>
public sealed partial class CheatInitializer
{
    private const string KeySkipIngameButtonCinematicPreset = "Cheat_Preset_SkipIngameButtonCinematic";

    private Action? _restart;

    public static event Action<bool>? OnEnableAutoPlayChanged;

    /// <summary>Whether its button shows.</summary>
    public static bool EnableAutoPlay { get; private set; }

    static CheatInitializer() => Restart.Register(static () => (OnEnableAutoPlayChanged, EnableAutoPlay) = (null, false));

    /// <param name="restart">Begins the game again in its window.</param>
    public void Init(Action restart)
    {
        _restart = restart;
        SetScreenDebugLogVisible(false);
        var cheats = Cheats.Instance;
        Action<Cheats>[] groups = [RegistCheat_AppInfo, RegistCheat_OneButtonCheat];
        foreach (var regist in groups)
            regist(cheats);
    }

    public void Release()
    {
        _restart = null;
        Cheats.Instance.UnRegisterAll();
    }

    public static void SetAutoPlayEnabled(bool on)
    {
        if (EnableAutoPlay != on)
        {
            EnableAutoPlay = on;
            Guard.TellAll(OnEnableAutoPlayChanged, on);
        }
        SimpleToastMessage.Show($"Auto Play Enabled: {on}");
    }

    public static void SetScreenDebugLogVisible(bool visible) => ScreenLogPrinter.Instance.UseDebugLogScreen = visible;
    public static bool GetScreenDebugLogVisible() => ScreenLogPrinter.Instance.IsShown;
}
