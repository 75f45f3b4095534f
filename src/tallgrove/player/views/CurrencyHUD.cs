/*
 * Shows the balance of a currency with an optional plus button that opens the shop, and offers
 * static calls that reach many counters at once. A counter registers for changes of its currency,
 * and each change goes to the base class's Refresh, with animation only for the last counter in
 * the list for that currency. The static calls set where gains fly from and whether they fly at
 * all, so they belong before the payment. The default spread point and the plus button lock are
 * shared by all counters and return to their defaults on Restart.
 */
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>The balance of one currency. A press leads to where the shop sells it.</summary>
public sealed partial class CurrencyHUD : CurrencyHUDBase
{
    private const float PLUS_WIDTH = 22;

    private static Vector3 _defaultSpreadPoint;
    private static bool _interactablePlusBtn = true;

    /// <summary>It listens to its balance by itself.</summary>
    [Set]
    private bool _isAutoManaging = true;

    [Set]
    private ECurrencyType _currencyType = ECurrencyType.Unknown;

    [Set]
    private Image? _btnIMG;

    [Set]
    private RectTransform? _parts;

    [Set]
    private Button? _btn;

    [Set]
    private CurrencyGainTextView? _gainTextView;

    [Set]
    private bool _enablePlusBtn = true;

    [Set]
    private bool _canShowGainText;

    /// <summary>
    /// Held from a press on plus until the shop closes or this counter is disabled, whichever comes
    /// first.
    /// </summary>
    private SimpleRefCounter.Unit? _disableDamageRef;

    public RectTransform SelfRTF => Object.Rect!;

    static CurrencyHUD() => Restart.Register(() => (_defaultSpreadPoint, _interactablePlusBtn) = (default, true));

    // ---- all counters at once, before something is paid

    public static void EnableUseAbsorbFx(bool isEnabled)
    {
        foreach (var counter in All)
            counter.UseAbsorbFx = isEnabled;
    }

    /// <summary>Counters only count what is paid meanwhile: nothing flies to them.</summary>
    public static void Quietly(Action pay)
    {
        // The list has to be made now: a lazy query would run only in the finally block, when the
        // flags are already off, and find nothing to restore.
        var flying = All.Where(static counter => counter.UseAbsorbFx).ToList();
        EnableUseAbsorbFx(false);
        try
        {
            // Only changes made before this returns are quiet; what a callback pays later flies as
            // usual.
            pay();
        }
        finally
        {
            // Runs even if paying throws, and turns on only the counters that had it on before.
            foreach (var counter in flying)
                counter.UseAbsorbFx = true;
        }
    }

    /// <summary>Where the next gains come from.</summary>
    public static void SetSpreadPoint(Vector3 worldPosition)
    {
        foreach (var counter in All)
            counter.SetSpreadPoint_FromUI(worldPosition);
    }

    public static void SetDefaultSpreadPoint() => SetSpreadPoint(_defaultSpreadPoint);

    public static void OverrideDefaultSpreadPoint(Vector3 worldPosition) => _defaultSpreadPoint = worldPosition;

    public static void SetInteractablePlusBtn(bool isInteractable) => _interactablePlusBtn = isInteractable;

    public static void ShowGainText(ECurrencyType currency, int amount)
    {
        foreach (var counter in GetHUDList<CurrencyHUD>())
            if (counter._currencyType == currency && counter._canShowGainText)
                counter._gainTextView.Alive()?.ShowGainText(amount);
    }

    /// <summary>
    /// KeyA_HUD is a separate type and not among these, so the calls above do not reach it.
    /// </summary>
    private static IEnumerable<CurrencyHUDBase> All =>
        GetHUDList<CurrencyHUD>().Concat<CurrencyHUDBase>(GetHUDList<BellHUD>()).Concat(GetHUDList<WingHUD>());

    // ---- this one

    public void SetCurrencyType(ECurrencyType currency)
    {
        if (_currencyType == currency)
            return;
        // Has to come before the new type is stored, because UnregistEvent uses the field to find
        // the listener's currency. The null is harmless here, as both methods ignore their
        // argument and use OnChangeCurrency.
        if (IsActiveAndEnabled)
            UnregistEvent(null!);
        _currencyType = currency;
        if (IsActiveAndEnabled)
            RegistEvent(null!);
        SetIcon(CurrencyHelper.LoadThumbnail(currency));
        // No animation, since the step from one currency's balance to another's is not a gain.
        Refresh(useSkipAnim: true);
    }

    public void SetCanShowGainText(bool canShow) => _canShowGainText = canShow;

    /// <summary>Seen only once the shop is open.</summary>
    public void EnablePlusBtn(bool isEnabled)
    {
        // Keeps the wish even while the shop is locked, so that OnChangeButtonUnlock can apply it
        // once the shop opens.
        _enablePlusBtn = isEnabled;
        if (!_btnIMG.Exists())
            return;
        var isShown = isEnabled && IngameButtonManager.IsUnlock(EIngameButtonType.Shop);
        _btnIMG.Object.SetActive(isShown);
        // Pulls the right edge in by 22 to make room for the plus, and gives the room back when it
        // is hidden.
        _parts.Alive()?.OffsetMax = new Vector2(isShown ? -PLUS_WIDTH : 0, 0);
        if (_btn.Exists())
            _btn.Interactable = isShown;
    }

    public override void OnButtonEvent(Button button) => TouchPlus();

    /// <summary>Nobody bites the player while the shop is open.</summary>
    public void TouchPlus()
    {
        if (!_interactablePlusBtn)
            return;
        AudioHelper.PlaySFX(SoundData.Button_Click);
        Action? onHide = null;
        // With the shop already open, no new protection is taken and no callback is passed.
        if (!ShopManager.IsVisibleShop)
        {
            // Ends an earlier protection before taking the next, so this counter never holds two.
            _disableDamageRef?.Expire();
            _disableDamageRef = CharacterBase.DisableDamage();
            // Bound to this very handle, so a later press that fills the field anew does not
            // change what this callback ends.
            onHide = _disableDamageRef.Expire;
        }
        ShopManager.ShowShop(onHide, CurrencyKind.Of(_currencyType).Product, nameof(CurrencyHUD));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (_currencyType != ECurrencyType.Unknown)
            SetIcon(CurrencyHelper.LoadThumbnail(_currencyType));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        EnablePlusBtn(_enablePlusBtn);
        IngameButtonManager.RegistOnChangeButtonUnlock(OnChangeButtonUnlock);
    }

    protected override void OnDisable()
    {
        IngameButtonManager.UnregistOnChangeButtonUnlock(OnChangeButtonUnlock);
        // Ends the protection along with the counter, even if the shop has not called back yet.
        _disableDamageRef?.Expire();
        _disableDamageRef = null;
        base.OnDisable();
    }

    protected override int GetCurrencyValue_FromUserData() =>
        _currencyType == ECurrencyType.Unknown ? 0 : CurrencyManager.GetCurrencyAmount(_currencyType);

    protected override string ValueToString(int value) => value.ToStringWithUnit();

    protected override void _OnAbsorbParticle() => AudioHelper.PlaySFX("Absorb_Item");

    protected override void RegistEvent(Action<int> callback)
    {
        // A counter without automatic management or without a currency gets no updates from here;
        // others have to refresh it.
        if (_isAutoManaging && _currencyType != ECurrencyType.Unknown)
            CurrencyManager.AddOnChangeListener(_currencyType, OnChangeCurrency);
    }

    protected override void UnregistEvent(Action<int> callback)
    {
        if (_isAutoManaging)
            CurrencyManager.RemoveOnChangeListener(_currencyType, OnChangeCurrency);
    }

    /// <summary>Only the uppermost counter of a currency plays a gain: nothing flies to one that a popup covers.</summary>
    private void OnChangeCurrency(ECurrencyType currency, int balance) =>
        Refresh(balance, useSkipAnim: GetHUDList<CurrencyHUD>().LastOrDefault(counter => counter._currencyType == currency) != this);

    private void OnChangeButtonUnlock(EIngameButtonType type)
    {
        if (type == EIngameButtonType.Shop)
            EnablePlusBtn(_enablePlusBtn);
    }
}

/// <summary>How many diamond keys there are.</summary>
public sealed partial class KeyA_HUD : CurrencyHUDBase
{
    protected override void OnCreate()
    {
        base.OnCreate();
        SetIcon(CurrencyHelper.LoadThumbnail(ECurrencyType.Key_Diamond));
    }

    protected override int GetCurrencyValue_FromUserData() => CurrencyManager.GetCurrencyAmount(ECurrencyType.Key_Diamond);

    protected override void RegistEvent(Action<int> callback) =>
        CurrencyManager.AddOnChangeListener(ECurrencyType.Key_Diamond, RefreshWithAni);

    protected override void UnregistEvent(Action<int> callback) =>
        CurrencyManager.RemoveOnChangeListener(ECurrencyType.Key_Diamond, RefreshWithAni);

    /// <summary>
    /// Leaves the passed balance unused and asks for animation on every change, without
    /// CurrencyHUD's check for the uppermost counter.
    /// </summary>
    private void RefreshWithAni(ECurrencyType currency, int balance) => Refresh(useSkipAnim: false);
}
