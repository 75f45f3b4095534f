/*
 * Stands in for a consent service by asking the player with a panel and keeping a 1 or 0 in
 * Preferences. LoadForm hands over a form that starts a coroutine when shown, and this waits for
 * the logo before it asks. Status and HasAgreed read the kept number, so the answer outlasts the
 * run until Reset.
 */
using System.Collections;

namespace Tallgrove.Desktop.StandIns;

/// <summary>One question at the first start. The answer is kept.</summary>
internal sealed class LocalConsent(Mood mood) : IConsentService
{
    private const string Key = "desktop.consent";
    private const string Layout = "UI/GreetingView";
    private const float LongestLogo = 4;

    /// <summary>
    /// A refusal counts as Obtained too, since 0 is kept under the key; only HasAgreed tells the
    /// two apart.
    /// </summary>
    public EConsentStatus Status => Preferences.Has(Key) ? EConsentStatus.Obtained : EConsentStatus.Required;
    public bool HasAgreed => Preferences.GetInt(Key) == 1;

    public void Reset() => Preferences.Delete(Key);

    public void Update(bool isDeveloper, Action<string?> done) =>
        LocalService.Answer(mood, done, null, "The service fails, as it was told to");

    public void LoadForm(Action<ConsentForm?, string?> done) => done(dismissed => Application.StartRoutine(AskAfterLogo(dismissed)), null);

    /// <summary>Whoever asks says first who he is.</summary>
    private static IEnumerator AskAfterLogo(Action<string?> dismissed)
    {
        UI.Overlay.Prepare<ConsentView>(Layout);
        yield return CoroutineUtil.WaitForSecondsOrUntil(LongestLogo, static () => Loader.IsDoneLogoAnim);
        if (!LocalPanel.TryAsk("consent", "", Answer, Layout))
            dismissed("There is nothing to ask with");

        void Answer(bool isAllowed)
        {
            Preferences.Set(Key, isAllowed ? 1 : 0);
            dismissed(null);
        }
    }
}
