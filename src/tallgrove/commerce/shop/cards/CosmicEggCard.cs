/*
 * Adds the choice of an ally to the egg card, and blocks buying until one is picked. TryDraw
 * compares the picked ally with the one on show; if they differ, ShowAlly hands the old one to the
 * lower card and plays Co_RefreshAlly. Each way ends in Rest, which sets the final look from
 * _selectedAllyID alone.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Commerce;

/// <summary>Cosmic eggs, one or ten, with a friend who comes for sure: the player picks it first.</summary>
public sealed partial class ShopProductView_Egg3 : ShopProductView_Egg2
{
    private const float TOAST_SECONDS = 2;
    private static readonly Vector3 s_startScale = new(2.5f, 2.5f, 1);

    [Set]
    private readonly ShopAllyCard _oldAllyCard = null!;

    [Set]
    private readonly ShopAllyCard _newAllyCard = null!;

    [Set]
    private readonly Curve _appearNewCardScaleCurve = new(new(0, 0), new(1, 1));

    [Set]
    private readonly Curve _appearNewCardAlphaCurve = new(new(0, 0), new(1, 1));

    [Set]
    private readonly Curve _appearHaloAlphaCurve = new(new(0, 0), new(1, 1));

    [Set]
    private readonly Curve _disappearOldCardAlphaCurve = new(new(0, 0), new(1, 1));

    [Set]
    private readonly float _appearNewCardDuration = 0.5f;

    [Set]
    private readonly float _appearHaloDuration = 0.3f;

    [Set]
    private readonly float _appearHaloDelay = 0.35f;

    [Set]
    private readonly CosmicKeyOfferButton _offerButton = null!;

    /// <summary>
    /// The ally on show, which may lag behind PickedAllyID until the next TryDraw. It starts at -1,
    /// the same as "none picked", so a first draw without a pick starts no change.
    /// </summary>
    private int _selectedAllyID = -1;
    private Routine? _coRefreshAlly;

    protected override int PityCountSize => 30;
    private GachaPityDef? PickupStep => Egg?.PityGroup?.FirstOrDefault();
    /// <summary>
    /// Gives -1 when there is no egg, no pity step or no pick; of several picks the first counts.
    /// </summary>
    private int PickedAllyID =>
        Egg is { } egg && PickupStep is { } step && GachaEggManager.GetPitySelectedAllyIDs(egg.ID, step.ID) is { Count: > 0 } picked
            ? picked[0]
            : -1;

    protected override void OnCreate()
    {
        _oldAllyCard.Init(new ShopAllyCard.Context(UseYellowGlow: true));
        _newAllyCard.Init(new ShopAllyCard.Context(_ => Pick(), UseChange: true, UseYellowGlow: true));
    }

    protected override bool TryDraw()
    {
        if (!base.TryDraw())
            return false;
        if (PickedAllyID != _selectedAllyID)
            ShowAlly(PickedAllyID);
        _offerButton.Refresh();
        return true;
    }

    /// <summary>
    /// Goes straight to the final look, so a card that was switched off halfway through the change
    /// doesn't stay half faded.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        Rest();
    }

    /// <summary>
    /// Without a pick nothing is bought: the player gets a hint and the picker, and has to press
    /// again afterwards.
    /// </summary>
    protected override void BuyEgg(IShopProduct product, Button button)
    {
        if (PickedAllyID > 0)
        {
            base.BuyEgg(product, button);
            return;
        }
        IngameToastMessage.Show(LocaleKey.COSMICEGG_NEED_SELECT_PICKUP.Locale(), TOAST_SECONDS);
        Pick();
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_UnselectCard)
            Pick();
        else
            base.OnButtonEvent(button);
    }

    private void Pick()
    {
        // Refresh goes along as the callback, so that a new pick can reach TryDraw and be shown.
        if (Egg is { } egg && PickupStep is { } step)
            GachaEggManager.TryShowPickupPopup(egg.ID, step.ID, Refresh);
    }

    private void ShowAlly(int allyID)
    {
        // Must come before _selectedAllyID is overwritten: going from ally 5 to 8, the old card
        // gets 5 and the new one 8.
        _oldAllyCard.SetAllyID(_selectedAllyID);
        var hadAlly = _selectedAllyID > 0;
        _selectedAllyID = allyID;
        _newAllyCard.SetAllyID(allyID);
        // A second pick during the animation would otherwise leave two routines moving the same
        // cards.
        _coRefreshAlly?.Stop();
        if (allyID > 0 && IsActiveAndEnabled)
            _coRefreshAlly = StartRoutine(Co_RefreshAlly(hadAlly));
        else
            Rest();
    }

    /// <summary>The new card falls upon the old one, and begins to shine.</summary>
    private IEnumerator Co_RefreshAlly(bool hadAlly)
    {
        // Rest lays out the final state first; the lines below then bring back what is to fade
        // away: the old card, or the empty place if there was none.
        Rest();
        CVG_OldCard.Object.SetActive(hadAlly);
        CVG_Unselect.Object.SetActive(!hadAlly);
        GO_Twinckle.SetActive(false);
        CVG_Effect.Alpha = 0;
        _newAllyCard.HideChange();
        yield return ViewUtil.Run(
            _appearNewCardDuration,
            share =>
            {
                // Vector3.Lerp of System.Numerics doesn't clamp, so a curve above 1 overshoots:
                // 1.2 gives 2.5 - 1.5 * 1.2 = 0.7. The alphas are clamped.
                RTF_NewCard.Object.LocalScale = Vector3.Lerp(s_startScale, Vector3.One, _appearNewCardScaleCurve.At(share));
                CVG_NewCard.Alpha = Math.Clamp(_appearNewCardAlphaCurve.At(share), 0, 1);
                // The curve rises as the card fades: at 0.25 the alpha is 0.75.
                CVG_OldCard.Alpha = CVG_Unselect.Alpha = 1 - Math.Clamp(_disappearOldCardAlphaCurve.At(share), 0, 1);
            }
        );
        _newAllyCard.ShowChange();
        yield return CoroutineUtil.WaitForSecondsUnscaled(_appearHaloDelay);
        yield return ViewUtil.Run(_appearHaloDuration, share => CVG_Effect.Alpha = Math.Clamp(_appearHaloAlphaCurve.At(share), 0, 1));
        Rest();
    }

    private void Rest()
    {
        var isPicked = _selectedAllyID > 0;
        GO_Select.SetActive(isPicked);
        GO_Twinckle.SetActive(isPicked);
        CVG_NewCard.Object.SetActive(isPicked);
        CVG_OldCard.Object.SetActive(false);
        CVG_Unselect.Object.SetActive(!isPicked);
        (CVG_NewCard.Alpha, CVG_Unselect.Alpha, CVG_Effect.Alpha) = (1, 1, isPicked ? 1 : 0);
        RTF_NewCard.Object.LocalScale = Vector3.One;
    }
}
