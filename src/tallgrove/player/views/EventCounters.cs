/*
 * Shows currency counters that follow a balance, and one for gems that does not. A
 * LiveOpsCurrencyHUD subclass names only its Currency; the base class uses that for the icon, the
 * balance and the change listener, and refreshes with animation at each change. IndependentGemHUD
 * reads the gem balance too but listens to nothing, so later gains reach it through AddValue.
 */
namespace Tallgrove.Player;

/// <summary>A counter of a live event's currency. What its plus does is for the event to say.</summary>
public abstract partial class LiveOpsCurrencyHUD : CurrencyHUDBase
{
    [Set]
    private Button? _plusBtn;

    public event Action? OnClickPlusBtn;

    protected abstract ECurrencyType Currency { get; }

    /// <summary>
    /// A counter without a plus button ignores this call.
    /// </summary>
    public void SetActivePlusButton(bool isActive) => _plusBtn.Alive()?.Object.SetActive(isActive);

    public override void OnButtonEvent(Button button) => Guard.TellAll(OnClickPlusBtn);

    protected override int GetCurrencyValue_FromUserData() => CurrencyManager.GetCurrencyAmount(Currency);

    /// <summary>
    /// Registers RefreshWithAni and not the callback passed in. UnregistEvent has to name the same
    /// method, or the listener would stay registered.
    /// </summary>
    protected override void RegistEvent(Action<int> callback) => CurrencyManager.AddOnChangeListener(Currency, RefreshWithAni);

    protected override void UnregistEvent(Action<int> callback) => CurrencyManager.RemoveOnChangeListener(Currency, RefreshWithAni);

    protected override void OnCreate()
    {
        base.OnCreate();
        SetIcon(CurrencyHelper.LoadThumbnail(Currency));
    }

    private void RefreshWithAni(ECurrencyType type, int balance) => Refresh(useSkipAnim: false);
}

public sealed partial class BellHUD : LiveOpsCurrencyHUD
{
    protected override ECurrencyType Currency => ECurrencyType.GoatBell;
}

public sealed partial class WingHUD : LiveOpsCurrencyHUD
{
    protected override ECurrencyType Currency => ECurrencyType.PteroWing;
}

/// <summary>Counts gems that its owner hands to it, whatever the balance does.</summary>
public sealed partial class IndependentGemHUD : CurrencyHUDBase
{
    /// <summary>
    /// Adds to what Calc_TargetValue gives, not to the gem balance.
    /// </summary>
    public void AddValue(int value, bool useSkipAnim) => Refresh(MathUtil.Sum(Calc_TargetValue(), value), useSkipAnim);

    protected override int GetCurrencyValue_FromUserData() => CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);

    protected override void RegistEvent(Action<int> callback) { }

    protected override void UnregistEvent(Action<int> callback) { }

    protected override string ValueToString(int value) => value.ToStringWithUnit();
}
