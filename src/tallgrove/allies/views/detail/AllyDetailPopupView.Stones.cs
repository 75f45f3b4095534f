/*
 * Shows a two-part explanation over the card, one message at a time. Start and Progress each call
 * Explain with their own place, text and confirm button, and End takes the explanation away.
 */
using System.Collections;

namespace Tallgrove.Allies;

/// <summary>Says once, in two sentences, what rare friends grow with.</summary>
public sealed partial class AllyDetailPopupView
{
    /// <summary>Time to read.</summary>
    private const float ACTIVATE_DELAY = 1;

    private Routine? _coExplain;

    public void OnStartEvoStoneOnboarding() =>
        Explain(RTF_OnboardingMessagePos1, LocaleKey.EVOSTONE_ONBOARDING_DESC1, BTN_OnboardingComplete_1);

    public void OnProgressEvoStoneOnboarding() =>
        Explain(RTF_OnboardingMessagePos2, LocaleKey.EVOSTONE_ONBOARDING_DESC2, BTN_OnboardingComplete_2);

    public void OnEndEvoStoneOnboarding()
    {
        // Stopped first, so that a waiting Co_Confirm does not switch on its button after the
        // explanation has closed.
        this.ReleaseCoroutine(ref _coExplain);
        RTF_Onboarding.Object.SetActive(false);
    }

    private void Explain(RectTransform place, string localeKey, Button confirm)
    {
        RTF_Onboarding.Object.SetActive(true);
        RTF_OnboardingMessageBG.AnchoredPosition = place.AnchoredPosition;
        TMP_OnboardingMessage.Text = localeKey.Locale();
        // Both confirm buttons go off, including the one of the previous message; Co_Confirm
        // brings back the right one after the time to read.
        BTN_OnboardingComplete_1.Object.SetActive(false);
        BTN_OnboardingComplete_2.Object.SetActive(false);
        this.SwapCoroutine(ref _coExplain, Co_Confirm(confirm));
    }

    private static IEnumerator Co_Confirm(Button confirm)
    {
        yield return CoroutineUtil.WaitForSecondsUnscaled(ACTIVATE_DELAY);
        confirm.Object.SetActive(true);
    }
}
