/*
 * Brings the player's consent up to date before adverts start. RunUMPProc leads the way: Init asks
 * the service for the current status, and if that is fresh but still leaves something to ask,
 * LoadAndShowConsentFormIfRequired loads the form and shows it. Both put their question through
 * AskWithin, which lets either the answer or the time-out through, whichever is first. IsInited is
 * the shared state: it turns true only after an update without error, and CanRequestAds stays
 * false until then.
 */
using System.Collections;
using Corvane.Core;

namespace Tallgrove.Ads;

/// <summary>
/// Asks once what adverts may know about the player. A silent service holds the start up for ten seconds at each step, and
/// not at all while the player thinks.
/// </summary>
public static class UMPHelper
{
    /// <summary>Steps of the way, for whoever counts how far players come.</summary>
    public enum EFunnelType
    {
        ump_0100_call_init = 0,
        ump_0110_call_update = 1,
        ump_0111_callback_update = 2,
        ump_0112_update_haserror = 3,
        ump_0113_done_update = 4,
        ump_0200_callback_init = 5,
        ump_0210_failed_init = 6,
        ump_0220_canrequestads = 7,
        /// <summary>
        /// StatusStep adds 0 to 3 to this value, so the four steps must stay next to each other in
        /// this order: 8 + 1 is obtained, 8 + 3 is unknown. The same holds for the four that begin
        /// at 16.
        /// </summary>
        ump_0221_notrequired = 8,
        ump_0221_obtained = 9,
        ump_0221_required = 10,
        ump_0221_unknown = 11,
        ump_0300_call_showpopup = 12,
        ump_0310_callback_shopopup = 13,
        ump_0320_haserror = 14,
        ump_0330_isok = 15,
        ump_0331_notrequired = 16,
        ump_0331_obtained = 17,
        ump_0331_required = 18,
        ump_0331_unknown = 19,
    }

    private const string SAVE_FILE_NAME = "qe_umph";
    private const string SAVE_TEXT = "notfirst";
    /// <summary>
    /// Counts for each question by itself. An update that answers just in time and a form that
    /// never loads hold the start up for nearly 20 s. An update that runs out ends the way after 10
    /// s, since no form is asked for then.
    /// </summary>
    private const float TIMEOUT_SECONDS = 10;
    private const string KNOWN_ERROR = "Failed to read publisher's account configuration";

    private static readonly LogClassPrinter _logPrinter = new(nameof(UMPHelper), "#9932cc");

    /// <summary>What is known about the player's consent is fresh.</summary>
    public static bool IsInited { get; private set; }

    /// <summary>Adverts may go by what they know about the player: he has agreed, or nobody has to ask him.</summary>
    public static bool HasConsent =>
        Phone.Consent.Status == EConsentStatus.NotRequired || Phone.Consent.Status == EConsentStatus.Obtained && Phone.Consent.HasAgreed;
    public static bool IsNotRequiredStatus => Phone.Consent.Status == EConsentStatus.NotRequired;

    /// <summary>Nothing is left to ask.</summary>
    public static bool CanRequestAds
    {
        get
        {
            if (!IsInited)
                Log.Error("[Corvane.UMPHelper.CanRequestAds] You must first initialize the UMPHelper class and then use the features.");
            // Obtained is enough here even if the player refused, because he has answered.
            // HasConsent looks at the answer as well.
            return IsInited && Phone.Consent.Status is EConsentStatus.NotRequired or EConsentStatus.Obtained;
        }
    }

    /// <summary>
    /// After a restart Init has to ask the service again instead of answering from the last run.
    /// </summary>
    static UMPHelper() => Restart.Register(() => IsInited = false);

    /// <param name="doneCallback">Once, whatever happens.</param>
    public static void RunUMPProc(Action doneCallback)
    {
        SendFunnelEvent(EFunnelType.ump_0100_call_init);
        Init(isFresh =>
        {
            _logPrinter.Log(nameof(RunUMPProc), $"Result: {isFresh},  consentStatus: {Phone.Consent.Status}");
            SendFunnelEvent(EFunnelType.ump_0200_callback_init);
            // isFresh must be tested first: CanRequestAds logs an error when it is read before a
            // successful Init, and a failed update is an ordinary outcome here.
            if (isFresh && !CanRequestAds)
            {
                SendFunnelEvent(EFunnelType.ump_0300_call_showpopup);
                LoadAndShowConsentFormIfRequired(error =>
                {
                    OnFormClosed(error);
                    Finish();
                });
                return;
            }
            SendFunnelEvent(isFresh ? EFunnelType.ump_0220_canrequestads : EFunnelType.ump_0210_failed_init);
            if (isFresh)
                SendFunnelEvent(StatusStep(EFunnelType.ump_0221_notrequired));
            Finish();
        });

        void Finish()
        {
            MarkedAsNotFirst();
            doneCallback();
        }
    }

    private static void OnFormClosed(string? error)
    {
        SendFunnelEvent(EFunnelType.ump_0310_callback_shopopup);
        // Null stands for a form that closed without trouble. An empty text is still an error.
        SendFunnelEvent(error is null ? EFunnelType.ump_0330_isok : EFunnelType.ump_0320_haserror);
        if (error is null)
            SendFunnelEvent(StatusStep(EFunnelType.ump_0331_notrequired));
        else
            _logPrinter.Error(nameof(RunUMPProc), "Failed to load or show consent form");
    }

    /// <param name="first">Of the four steps that tell how it stands.</param>
    private static EFunnelType StatusStep(EFunnelType first) =>
        first
        + Phone.Consent.Status switch
        {
            EConsentStatus.NotRequired => 0,
            EConsentStatus.Obtained => 1,
            EConsentStatus.Required => 2,
            _ => 3,
        };

    public static void Init(Action<bool> doneCallback)
    {
        if (IsInited)
        {
            doneCallback(true);
            return;
        }
        // Clears the stored answer before the update, so a development build can be asked anew.
        if (BuildSetting.IS_DEV)
            Phone.Consent.Reset();
        SendFunnelEvent(EFunnelType.ump_0110_call_update);
        AskWithin<string?>(
            TIMEOUT_SECONDS,
            answer => Phone.Consent.Update(BuildSetting.IS_DEV, answer),
            error =>
            {
                SendFunnelEvent(EFunnelType.ump_0111_callback_update);
                // The known error is only kept out of the warnings. It still counts as a failed
                // update: the funnel gets haserror, and IsInited stays false.
                if (error is not null && !error.Contains(KNOWN_ERROR, StringComparison.Ordinal))
                    Log.Warning($"[Corvane.UMPHelper.UpdateConsentStatus] Failed to get the consent info: {error}");
                SendFunnelEvent(error is null ? EFunnelType.ump_0113_done_update : EFunnelType.ump_0112_update_haserror);
                // Set only by an answer that came in time. After an error or a time-out it stays
                // false, and the next Init asks the service again.
                IsInited = error is null;
                doneCallback(IsInited);
            },
            () => doneCallback(false)
        );
    }

    /// <param name="onDismissed">What went wrong, if anything did.</param>
    public static void LoadAndShowConsentFormIfRequired(Action<string?> onDismissed)
    {
        if (CanRequestAds)
        {
            onDismissed(null);
            return;
        }
        AskWithin<(ConsentForm? Form, string? Error)>(
            TIMEOUT_SECONDS,
            answer => Phone.Consent.LoadForm((form, error) => answer((form, error))),
            loaded =>
            {
                if (loaded.Form is not null)
                {
                    // The question was how to load the form, and it is answered by now, so the
                    // clock can no longer cut in. From here onDismissed is in the hands of the
                    // form, however long the player reads.
                    loaded.Form(onDismissed);
                    return;
                }
                Log.Warning($"[Corvane.UMPHelper.LoadAndShowConsentFormIfRequired] Failed to load the form: {loaded.Error}");
                // Without a form there must be an error, even if the service gave no text for it:
                // null would be taken for success by OnFormClosed.
                onDismissed(loaded.Error ?? "");
            },
            () => onDismissed(null)
        );
    }

    public static void MarkedAsNotFirst()
    {
        // Written once and then left alone, so later starts do not touch the file.
        if (!FileSaveUtil.Exists(SAVE_FILE_NAME))
            FileSaveUtil.Save(SAVE_FILE_NAME, SAVE_TEXT);
    }

    /// <summary>Nobody counts them yet.</summary>
    public static void SendFunnelEvent(EFunnelType funnelType) { }

    /// <summary>One of the two is told: the answer or that there was none in time.</summary>
    private static void AskWithin<T>(float seconds, Action<Action<T>> ask, Action<T> answered, Action late)
    {
        var isOver = false;
        // The clock starts before the question, so late is still told if ask throws or never
        // answers. It is not stopped by an answer: it runs to its end, and GiveUp then finds
        // isOver set and returns.
        App.Coroutine(Co_TimeoutHandler(seconds, GiveUp));
        ask(answer =>
        {
            if (isOver)
                _logPrinter.Log(nameof(AskWithin), "An answer came too late");
            else
            {
                // Set before the callback runs, so a second answer, or a clock that runs out
                // meanwhile, finds the matter closed.
                isOver = true;
                answered(answer);
            }
        });

        void GiveUp()
        {
            if (isOver)
                return;
            isOver = true;
            _logPrinter.Error(nameof(AskWithin), $"No answer within {seconds} s");
            late();
        }
    }

    private static IEnumerator Co_TimeoutHandler(float timeoutSeconds, Action onTimeout)
    {
        yield return CoroutineUtil.WaitForSeconds(timeoutSeconds);
        onTimeout();
    }
}
