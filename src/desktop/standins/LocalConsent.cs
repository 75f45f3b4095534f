using System.Collections;

namespace Tallgrove.Desktop.StandIns;

/// <summary>One question at the first start. The answer is kept.</summary>
internal sealed class LocalConsent(Mood mood) : IConsentService
{
    private const string Key = "desktop.consent", Layout = "UI/GreetingView";
    private const float LongestLogo = 4;

    private static readonly Dictionary<string, string[]> s_texts = new()
    {
        ["en"] = ["Hello!", "May we remember how you play, to show adverts that suit you? The game is the same either way.", "Sure", "No, thanks"],
        ["ko"] = ["안녕하세요!", "어울리는 광고를 보여 드리도록 플레이 기록을 기억해도 될까요? 거절해도 게임은 똑같아요.", "좋아요", "아니요"],
    };

    public EConsentStatus Status => Preferences.Has(Key) ? EConsentStatus.Obtained : EConsentStatus.Required;
    public bool HasAgreed => Preferences.GetInt(Key) == 1;

    public void Reset() => Preferences.Delete(Key);
    public void Update(bool isDeveloper, Action<string?> done) => LocalService.Answer(mood, done, null, "The service fails, as it was told to");
    public void LoadForm(Action<ConsentForm?, string?> done) => done(dismissed => Application.StartRoutine(AskAfterLogo(dismissed)), null);

    /// <summary>Whoever asks says first who he is.</summary>
    private static IEnumerator AskAfterLogo(Action<string?> dismissed)
    {
        UI.Overlay.Prepare<ConsentView>(Layout);
        yield return CoroutineUtil.WaitForSecondsOrUntil(LongestLogo, static () => Loader.IsDoneLogoAnim);
        if (!LocalPanel.TryAsk(s_texts, "", Answer, Layout))
            dismissed("There is nothing to ask with");

        void Answer(bool isAllowed)
        {
            Preferences.Set(Key, isAllowed ? 1 : 0);
            dismissed(null);
        }
    }
}
