/*
 * Draws the label of one helper and keeps the labels of a chapter by category and key. A label is
 * taken from a pool, given its target and name by Init, and handed to the canvas, which passes
 * cargo changes on to it. The canvas also returns labels to their pool when they are replaced,
 * removed or released.
 */
namespace Tallgrove.World;

/// <summary>Below a helper in the field: what it is called, what it carries, and how full it is.</summary>
public sealed partial class BotHUD : UIBase, IPoolObject
{
    [Set]
    private ProgressView _progressView = null!;

    [Set]
    private CurrencyViewGroup _currencyViewGroup = null!;

    [Set]
    private AtPoint _place = null!;

    public IPoolBase? OwnPool { get; set; }

    public void Init(SceneObject target, string nameLocaleKey)
    {
        _place.Target = target;
        LocaleHelper.Localize(TMP_Name, nameLocaleKey);
        // Clears what an earlier helper left on this pooled label; it reads 0/0 until the first
        // real values arrive.
        SetValues([], 0);
    }

    public void SetValues(IReadOnlyList<CurrencyValue> currencyValues, int maxAmount)
    {
        var load = currencyValues.Sum(static value => value.Amount);
        _currencyViewGroup.SetValues(currencyValues);
        // The cast keeps the fraction: 30 of 40 gives 0.75, where whole numbers would give 0. A
        // maximum of 0 shows an empty bar instead of dividing by zero.
        _progressView.Progress = maxAmount > 0 ? (float)load / maxAmount : 0;
        _progressView.Text = $"{LocaleKey.CARGO.Locale()} ({load}/{maxAmount})";
    }

    public void OnGenerate() { }

    public void OnGet() { }

    /// <summary>
    /// Lets go of the helper, so that a label waiting in the pool does not follow it.
    /// </summary>
    public void OnReturn() => _place.Target = null;

    public void OnTerminate() { }
}

public sealed class BotHUDPool : ObjectPoolElement<BotHUD>;

/// <summary>The labels of all helpers in a chapter.</summary>
public sealed class BotHUDCanvas : BehaviourBase
{
    private readonly Dictionary<(EBotAbilityCategory Category, int Key), BotHUD> _botHUDs = [];

    /// <summary>Takes the place of the one that the helper had.</summary>
    public void AddHUD(EBotAbilityCategory category, int key, BotHUD hud)
    {
        // The old label goes back to its pool first; overwriting the entry would lose track of it.
        RemoveHUD(category, key);
        hud.Object.SetParent(Object, keepPlace: false);
        _botHUDs[(category, key)] = hud;
    }

    public void RemoveHUD(EBotAbilityCategory category, int key)
    {
        if (_botHUDs.Remove((category, key), out var hud))
            hud.OwnPool?.Return(hud);
    }

    /// <summary>
    /// Values for a helper without a living label are dropped.
    /// </summary>
    public void SetValues(EBotAbilityCategory category, int key, IReadOnlyList<CurrencyValue> currencyValues, int maxAmount) =>
        _botHUDs.GetValueOrDefault((category, key)).Alive()?.SetValues(currencyValues, maxAmount);

    public void Release()
    {
        foreach (var hud in _botHUDs.Values)
            hud.OwnPool?.Return(hud);
        _botHUDs.Clear();
    }
}
