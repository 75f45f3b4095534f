/*
 * Checks that the start of the game goes on exactly once, and at the expected second, however
 * slowly the consent service answers. The fake service delays its replies with coroutines on the
 * stage's clock, and the test records the time of each call that lets the start go on. No tables
 * are loaded, as the fixture gets no start action.
 */
namespace Tallgrove.Tests.Ads;

public sealed class ConsentTests() : GameFixture
{
    /// <summary>Answers after so many seconds, or never.</summary>
    private sealed class Consent(EConsentStatus status, double updateAfter, double formAfter) : IConsentService
    {
        public EConsentStatus Status { get; private set; } = status;
        public bool HasAgreed => true;
        public int Asked { get; private set; }

        public void Reset() { }

        public void Update(bool isDeveloper, Action<string?> done) => Later(updateAfter, () => done(null));

        public void LoadForm(Action<ConsentForm?, string?> done) => Later(formAfter, () => done(Ask, null));

        private void Ask(Action<string?> dismissed)
        {
            // The status must change before dismissed is called, so that whoever reacts to the
            // closed form already reads the consent.
            void Agree()
            {
                Status = EConsentStatus.Obtained;
                dismissed(null);
            }
            Asked++;
            Later(60, Agree); // he thinks for a minute
        }

        private static void Later(double seconds, Action act) => Application.StartRoutine(Wait(seconds, act));

        private static System.Collections.IEnumerator Wait(double seconds, Action act)
        {
            yield return CoroutineUtil.WaitForSeconds(seconds);
            act();
        }
    }

    /// <summary>
    /// Each service step is given 10 seconds. Required with quick replies takes 1 + 1 + 60 = 62; a
    /// late update ends the wait at 10, and a late form at 1 + 10 = 11. When nothing is required,
    /// or consent is there already, only the update's second passes.
    /// </summary>
    [Theory]
    [InlineData(EConsentStatus.NotRequired, 1, 1, 0, 1)]
    [InlineData(EConsentStatus.Obtained, 1, 1, 0, 1)]
    [InlineData(EConsentStatus.Required, 1, 1, 1, 62)]
    [InlineData(EConsentStatus.Required, 12, 1, 0, 10)] // too late to count
    [InlineData(EConsentStatus.Required, 1, 12, 0, 11)]
    public void TheStartGoesOnOnceWhateverTheServiceDoes(
        EConsentStatus status,
        double updateAfter,
        double formAfter,
        int asked,
        int expected
    )
    {
        var consent = new Consent(status, updateAfter, formAfter);
        Phone.Consent = consent;
        var times = new List<double>();
        UMPHelper.RunUMPProc(() => times.Add(Math.Round(Time.Real)));
        // Runs well past the late replies at 12 and 13 seconds, so a second call or a form shown
        // too late would be noticed.
        Stage.Play(90);
        Assert.Equal([expected], times);
        Assert.Equal((asked, status != EConsentStatus.Required || asked == 1), (consent.Asked, UMPHelper.HasConsent));
    }
}
