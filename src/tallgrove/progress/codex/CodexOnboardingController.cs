/*
 * Plays the guided walk that leads from the book's button to the target enemy's page, its claim
 * button and back out. PostProcessing arms it; from then on each kill and each finished button
 * cinematic calls TryStart, which schedules Start if CanStart agrees. Start checks again,
 * registers the walk when needed and plays it. Completion is kept by RenewOnboardingManager under
 * ONBOARDING_ID, while _hasLed only stops repeats until the next PostProcessing.
 */
namespace Tallgrove.Progress;

/// <summary>Leads the player once into the book, as soon as the first present waits in it, and out again.</summary>
internal sealed class CodexOnboardingController(CodexManager codex)
{
    private const int ONBOARDING_ID = 1007;
    private const int ONBOARDING_ENEMY_ID = 103;
    private const float BUTTON_HAND_EULER_Z = -40;
    private const float TIME_TO_LOOK = 0.5f;

    /// <summary>
    /// Looked up once, so the manager must have filled its entries before it makes this object.
    /// Null when the book lacks that enemy; CanStart then refuses, and the walk may rely on a
    /// target.
    /// </summary>
    private readonly CodexEntry? _target = codex.Find(ONBOARDING_ENEMY_ID);
    private OnboardingRunTimeTask_Walk? _walk;
    private ScheduleTicket? _startTicket;
    private bool _hasLed; // who walks away from it is asked again after the next start, not every ten seconds

    public static bool IsPlaying => RenewOnboardingManager.IsPlaying(ONBOARDING_ID);

    /// <param name="isSkipped">The player knows the book from before there was a walk.</param>
    public void PostProcessing(bool isSkipped)
    {
        // Drops the listener and ticket of an earlier call, so that calling again does not listen
        // twice.
        Release();
        _hasLed = false;
        if (isSkipped)
            RenewOnboardingManager.CompleteForced(ONBOARDING_ID);
        if (RenewOnboardingManager.IsComplete(ONBOARDING_ID))
            return;
        EventCollector.RegistListener(EGlobalEventType.CompleteIngameButtonCinematic, OnCompleteIngameButtonCinematic);
        TryStart();
    }

    public void Release()
    {
        EventCollector.UnregistListener(EGlobalEventType.CompleteIngameButtonCinematic, OnCompleteIngameButtonCinematic);
        _startTicket?.Cancel();
    }

    /// <summary>Asked whenever something has changed that it waits for.</summary>
    public void TryStart()
    {
        // TryStart is called often; a ticket that is still valid is kept rather than joined by
        // another.
        if (CanStart() && _startTicket is not { IsValid: true })
            _startTicket = GlobalScheduler.ScheduleLook(Start, static () => !IsPlaying, ESchedulePriority.Medium);
    }

    private bool CanStart()
    {
        if (_target is null || _hasLed || IsPlaying || RenewOnboardingManager.IsComplete(ONBOARDING_ID))
            return false;
        // Asking has an effect here: a target whose step was already taken marks the onboarding as
        // complete.
        if (_target.CurStep > 0)
            RenewOnboardingManager.CompleteForced(ONBOARDING_ID); // he has found it without us
        return _target.CurStep == 0 && _target.CanClaimReward && IngameButtonManager.IsShown(EIngameButtonType.Codex);
    }

    private void Start()
    {
        // Time passes between scheduling and this call, and the reward may have been claimed
        // meanwhile.
        if (!CanStart())
            return;
        if (_walk is not { IsRegistered: true })
        {
            _walk = MakeWalk();
            RenewOnboardingManager.RegistTask(_walk, new OnboardingTaskData(ONBOARDING_ID, 1));
        }
        // If playing fails, this stays false and the next trigger may try again.
        _hasLed = RenewOnboardingManager.TryPlay(ONBOARDING_ID);
    }

    /// <summary>
    /// Each press pairs the button to point at with the state that ends it. The first two also end
    /// once the target's step is taken, so a claim made early does not hold the walk up.
    /// </summary>
    private OnboardingRunTimeTask_Walk MakeWalk() =>
        new(
            new GuidedPress(() => Info(codex.Button), () => codex.MainView.Exists() || _target!.CurStep > 0)
            {
                HandEulerZ = BUTTON_HAND_EULER_Z,
            },
            new GuidedPress(
                () => Info(codex.MainView.Alive()?.FocusEntry(_target!)),
                () => codex.DetailView.Exists() || _target!.CurStep > 0
            ),
            new GuidedPress(() => Info(codex.DetailView.Alive()?.BTN_ClaimReward), () => _target!.CurStep > 0) { Rest = TIME_TO_LOOK },
            new GuidedPress(() => Info(codex.DetailView.Alive()?.BTN_Close), () => !codex.DetailView.Exists())
            {
                HandEulerZ = GuidedPress.CLOSE_HAND_EULER_Z,
            },
            new GuidedPress(() => Info(codex.MainView.Alive()?.BTN_Close), () => !codex.MainView.Exists())
            {
                HandEulerZ = GuidedPress.CLOSE_HAND_EULER_Z,
            }
        );

    /// <summary>
    /// Null while the button is missing or cannot be pressed, so there is nothing to point at yet.
    /// </summary>
    private static OnboardingInfo? Info(Button? button) => button is { IsInteractable: true } ? new OnboardingInfo(button) : null;

    private void OnCompleteIngameButtonCinematic(IEventInfo info) => TryStart();
}
