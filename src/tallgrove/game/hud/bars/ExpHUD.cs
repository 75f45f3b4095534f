/*
 * Shows the player's level and experience in two forms. ExpHUD builds on CurrencyHUDBase, follows
 * UserManager.OnChangedExp and lets icons fly in from a spread point; its static methods reach
 * either the focused HUD or all of them, and the middle position and the time of enabling are
 * shared between them. LevelInfoView stands alone and follows two events of UserManager between
 * Init and Release.
 */
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Level, and the way to the next one. What the player learns may fly in from where it was earned.</summary>
public sealed class ExpHUD : CurrencyHUDBase
{
    /// <summary>
    /// In seconds, counted from the enabling and not from the latest icon.
    /// </summary>
    private const float ENABLE_PARTICLE_TIME = 3;

    private static Vector3 _middlePos;
    private static double? _lastEnableAbsorbParticleTime;

    [Set]
    private Label TMP_LevelTxt = null!;

    [Set]
    private Image? IMG_ProgressBar = null;

    /// <summary>
    /// Static fields outlive a restart of the game, so they are put back by hand.
    /// </summary>
    static ExpHUD() => Restart.Register(() => (_middlePos, _lastEnableAbsorbParticleTime) = (default, null));

    /// <param name="middlePos">Where experience comes from unless somebody says otherwise.</param>
    public void Init(Vector3 middlePos)
    {
        // Off until somebody enables it, because experience does not usually fly in as icons.
        UseAbsorbFx = false;
        _middlePos = middlePos;
        SetSpreadMiddlePos();
    }

    public static void SetSpreadMiddlePos() => SetSpreadPoint(_middlePos);

    /// <summary>
    /// Moves the source for the focused HUD only, while SetSpreadPoint moves it for all.
    /// </summary>
    public static void SetSpreadQuestPos(Vector3 pos) => GetFocusedHUD<ExpHUD>().Alive()?.SetSpreadPoint_FromUI(pos);

    public static void SetSpreadPoint(Vector3 pos)
    {
        foreach (var hud in GetHUDList(typeof(ExpHUD)))
            hud.SetSpreadPoint_FromUI(pos);
    }

    public static void EnableUseAbsorbFxAll(bool isEnable)
    {
        foreach (var hud in GetHUDList(typeof(ExpHUD)))
            hud.UseAbsorbFx = isEnable;
    }

    /// <summary>Goes off by itself, some seconds after the last icon.</summary>
    public static void EnableUseAbsorbFx(bool isEnable)
    {
        GetFocusedHUD<ExpHUD>().Alive()?.UseAbsorbFx = isEnable;
        // Keeps the first time: enabled at 10 and again at 12, it still counts from 10.
        if (isEnable)
            _lastEnableAbsorbParticleTime ??= Time.Now;
    }

    protected override void _OnAbsorbParticle()
    {
        AudioHelper.PlaySFX(SoundData.Absorb_Item);
        // Enabled at 10, icons arriving at 11 and 12.5 change nothing, and the first one at 13 or
        // later switches the effect off. If none arrives after that, it stays on.
        if (_lastEnableAbsorbParticleTime is not { } enabledAt || Time.Now - enabledAt < ENABLE_PARTICLE_TIME)
            return;
        _lastEnableAbsorbParticleTime = null;
        // Switches off all HUDs, as the focus may have moved since one was enabled.
        EnableUseAbsorbFxAll(false);
    }

    protected override void RegistEvent(Action<int> callback) => UserManager.OnChangedExp += callback;

    protected override void UnregistEvent(Action<int> callback) => UserManager.OnChangedExp -= callback;

    /// <summary>
    /// Zero until the user's data is there, so a HUD can be shown before that.
    /// </summary>
    protected override int GetCurrencyValue_FromUserData() => UserManager.IsInited ? UserManager.Exp : 0;

    protected override string ValueToString(int value) => value.ToStringWithUnit();

    protected override void _ApplyValue_ForUI(int value)
    {
        // The given value is not used: level and share come from UserManager as they are now.
        var level = UserManager.LevelData;
        TMP_LevelTxt.Text = $"{level.CurrLevel}";
        IMG_ProgressBar.Alive()?.FillAmount = level.Percent;
    }
}

/// <summary>Level and experience on their own.</summary>
public sealed partial class LevelInfoView : UIBase
{
    public void Init()
    {
        UserManager.OnChangedLevelEvent += OnChangedLevel;
        UserManager.OnChangedLevelData += OnChangedExp;
        // The events tell only of changes, so both handlers are called once by hand to fill the
        // view.
        OnChangedLevel(UserManager.Level);
        OnChangedExp(UserManager.LevelData);
    }

    public void Release()
    {
        UserManager.OnChangedLevelEvent -= OnChangedLevel;
        UserManager.OnChangedLevelData -= OnChangedExp;
    }

    /// <summary>
    /// Harmless after an earlier Release, as removing a handler that is not there does nothing.
    /// </summary>
    protected override void OnDestroy() => Release();

    private void OnChangedLevel(int level) => TMP_LevelTxt.Text = $"{level}";

    private void OnChangedExp(LevelData level)
    {
        SLD_Gauge.Value = level.Percent;
        // 40 of 100 reads "40/100"; when both numbers are equal, the text for the highest level
        // stands there instead.
        TMP_SliderTxt.Text = level.CurrExp == level.MaxExp ? LocaleKey.LEVEL_MAX.Locale() : $"{level.CurrExp}/{level.MaxExp}";
    }
}
