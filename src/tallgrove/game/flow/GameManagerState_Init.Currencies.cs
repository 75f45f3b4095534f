/*
 * Keeps the button and the list of these currencies in step with what the player earns.
 * SetUpCurrencies subscribes OnAddCurrency, which shows the button and its effect, and draws the
 * list again through OnClickCurrencyInventory if it is open.
 */
namespace Tallgrove.Game;

/// <summary>Currencies without a counter of their own lie behind one button. It comes with the first of them.</summary>
public sealed partial class GameManagerState_Init
{
    private bool _isInventoryOpen;

    private static bool HaveSubCurrency => SubCurrencies.Any();

    /// <summary>
    /// Evaluated anew at each use. Types without view data yield null, which OfType drops, and a
    /// null list counts as empty.
    /// </summary>
    private static IEnumerable<CurrencyInventoryViewDef> SubCurrencies =>
        (CurrencyManager.GetAllCurrencyTypes() ?? [])
            .Select(CurrencyHelper.GetCurrencyInventoryViewData)
            .OfType<CurrencyInventoryViewDef>();

    private void SetUpCurrencies(UIManager screen)
    {
        CurrencyManager.OnAddCurrencyAmount += OnAddCurrency;
        screen.RefreshCurrencyButton(HaveSubCurrency, screen.CurrencySpreadPoint);
    }

    private void OnClickCurrencyInventory(bool isShow)
    {
        _isInventoryOpen = isShow;
        // With nothing to list, the cards stay visible even on opening.
        QuestManager.FadeCards(isShow && HaveSubCurrency ? 0 : 1); // it opens over them, and their hand would point into it
        if (isShow && UIManager.Exists(out var screen) && HaveSubCurrency)
            screen.ShowCurrencyInventory([.. SubCurrencies.OrderBy(static def => def.Order)]);
    }

    private void OnAddCurrency(ECurrencyType currency, int change)
    {
        // Spending, a missing screen, a HUD without the absorb effect and currencies that have no
        // view data all end here.
        if (
            change <= 0
            || !UIManager.Exists(out var screen)
            || CurrencyHUD.GetFocusedHUD<CurrencyHUD>() is not { IsDestroyed: false, UseAbsorbFx: true }
            || CurrencyHelper.GetCurrencyInventoryViewData(currency) is null
        )
            return;
        screen.RefreshCurrencyButton(true, screen.CurrencySpreadPoint);
        screen.PlayCurrencyEffect(currency, change);
        if (_isInventoryOpen)
            OnClickCurrencyInventory(true);
    }
}
