/*
 * Creates the upgrade popup on first use, hands it the callback and abilities, and keeps it for
 * later openings until Release destroys it. Once shown, the popup calls ShowRound, which decides
 * whether the newcomer's guide applies, registers a walk of two presses (hunter, then carrier) and
 * tries to play it. The steps read the popup field when they run, not when they are made, so they
 * cope with a popup that has gone.
 */
namespace Tallgrove.World;

/// <summary>Opens the helper shop, and shows newcomers round.</summary>
public sealed class BotViewController_UpgradePopup
{
    private const int BOT_UPGRADE_ONBOARDING_ID = 8017;

    private BotUpgradePopup? _popup;
    private OnboardingRunTimeTask_Walk? _walk;

    public bool IsShowing => _popup is { IsShowing: true };

    public void ShowUpgradePopup(
        Func<EBotAbilityType, bool> onClickUpgrade,
        IReadOnlyDictionary<EBotAbilityType, BotAbilityInst> abilities,
        Action onClose
    )
    {
        // If no popup can be made, onClose runs at once, so a caller that waits for the closing is
        // not left hanging.
        if (_popup is null && !PopupManager.TryCreatePopup(new BotUpgradePopup.PopupContext(), out _popup))
        {
            onClose();
            return;
        }
        if (IsShowing)
            return;
        (_popup.Data.OnClickUpgrade, _popup.Data.Abilities) = (onClickUpgrade, [.. abilities.Values]);
        _popup.Show(onShow: () => ShowRound(abilities), onHide: onClose);
    }

    public void ShowUpgradeResult(IBotAbilityViewData ability) => _popup?.ShowUpgradeResult(ability);

    public void RefreshUpgradePopup() => _popup?.Refresh();

    public void Release()
    {
        PopupManager.DestroyPopup(ref _popup);
        _walk = null;
    }

    // ---- the first visit

    /// <summary>The first carrier, and before him a hunter for those who can pay both. Nobody is led to what he cannot have.</summary>
    private void ShowRound(IReadOnlyDictionary<EBotAbilityType, BotAbilityInst> abilities)
    {
        if (
            RenewOnboardingManager.IsComplete(BOT_UPGRADE_ONBOARDING_ID)
            || !abilities.TryGetValue(EBotAbilityType.HunterBot_Count, out var hunter)
            || !abilities.TryGetValue(EBotAbilityType.CargoBot_Count, out var carrier)
        )
            return;
        // Whoever owns a carrier needs no guide, so it is marked complete without being played.
        if (carrier.CurLevel > 0)
        {
            RenewOnboardingManager.CompleteForced(BOT_UPGRADE_ONBOARDING_ID);
            return;
        }
        // Not marked complete here: a later opening checks again, when the carrier can perhaps be
        // paid.
        if (!carrier.CanUpgrade)
            return;
        // A walk that is still registered is only played again, never registered twice.
        if (_walk is not { IsRegistered: true })
        {
            _walk = new OnboardingRunTimeTask_Walk(
                Hire(hunter, LocaleKey.BOT_ABILITY_ONBOARDING_DESC1, () => hunter.CurLevel > 0 || !CanPayBoth(hunter, carrier)),
                Hire(carrier, LocaleKey.BOT_ABILITY_ONBOARDING_DESC2, () => carrier.CurLevel > 0) with
                {
                    Prepare = () => _popup?.ScrollAbilityCellToTop(carrier.Type),
                }
            );
            RenewOnboardingManager.RegistTask(_walk, new OnboardingTaskData(BOT_UPGRADE_ONBOARDING_ID, 1));
        }
        RenewOnboardingManager.TryPlay(BOT_UPGRADE_ONBOARDING_ID);
    }

    private GuidedPress Hire(BotAbilityInst count, string text, Func<bool> isDone) =>
        new(() => _popup?.GetOnboardingInfo(count.Type), isDone) { Text = text, Rest = 1 };

    /// <summary>
    /// In one currency the sum counts: prices of 100 and 150 with 200 in hand fail, so the hunter's
    /// step counts as done and the carrier stays affordable. In two currencies neither price eats
    /// into the other, and ShowRound has already tested the carrier.
    /// </summary>
    private static bool CanPayBoth(BotAbilityInst one, BotAbilityInst other) =>
        one.CostType_1 != other.CostType_1
            ? one.CanUpgrade
            : CurrencyManager.CanAffordCost(one.CostType_1, one.CostAmount_1 + other.CostAmount_1);
}
