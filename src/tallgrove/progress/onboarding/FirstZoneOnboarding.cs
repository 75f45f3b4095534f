/*
 * Holds the enemies back until onboarding step 1001 is done. Init shows the environment and
 * switches the enemies off while the step is open, then listens for its completion. When that
 * comes, the farewell callback is told first and the enemies are switched on a frame later. The
 * environment class offers a switch and a farewell that fit the two environment callbacks of Init.
 */
using System.Collections;

namespace Tallgrove.Progress;

/// <summary>
/// Whoever comes for the first time is welcomed before anybody bites: the animals come once the player has met his friend.
/// </summary>
public sealed class FirstZoneOnboardingController
{
    private const int FIND_NPC_ONBOARDING_ID = 1001;

    private Action<bool>? _setEnemiesActive;
    private Action? _playEnvironmentComplete;

    public void Init(Action<bool> setEnvironmentActive, Action playEnvironmentComplete, Action<bool> setEnemiesActive)
    {
        // Must stand before the new callbacks are stored, since Release empties those fields. It
        // also takes off the listener of an earlier Init, which would otherwise be registered
        // twice.
        Release();
        (_playEnvironmentComplete, _setEnemiesActive) = (playEnvironmentComplete, setEnemiesActive);
        var isWaiting = !RenewOnboardingManager.IsComplete(FIND_NPC_ONBOARDING_ID);
        setEnvironmentActive(isWaiting);
        // With the step done, the environment has just been switched off and setEnemiesActive
        // isn't called at all: the enemies stay as they are.
        if (!isWaiting)
            return;
        setEnemiesActive(false);
        EventCollector.RegistListener(EGlobalEventType.CompleteOnboarding, OnCompleteOnboarding);
    }

    public void Release()
    {
        EventCollector.UnregistListener(EGlobalEventType.CompleteOnboarding, OnCompleteOnboarding);
        (_playEnvironmentComplete, _setEnemiesActive) = (null, null);
    }

    private void OnCompleteOnboarding(IEventInfo info)
    {
        // The completion of other steps arrives here too; the parameter carries the step's id.
        if (info.EventParam != FIND_NPC_ONBOARDING_ID)
            return;
        EventCollector.UnregistListener(EGlobalEventType.CompleteOnboarding, OnCompleteOnboarding);
        Guard.TellAll(_playEnvironmentComplete);
        App.Coroutine(Co_LetEnemiesCome());
    }

    private IEnumerator Co_LetEnemiesCome()
    {
        yield return null;
        // Release doesn't stop this coroutine, but it empties the callback: if it comes within the
        // waited frame, nothing is switched on.
        _setEnemiesActive?.Invoke(true);
    }
}

/// <summary>What decorates the first zone for the welcome. It goes once its farewell has been seen.</summary>
public sealed class FirstZoneOnboardingEnvironment : BehaviourBase
{
    private static readonly int COMPLETE_TRIGGER = Animator.Hash("Complete");

    [Set]
    private SceneObject? _environment = null;

    [Set]
    private Animator? _animator = null;

    [Set]
    private float _farewellTime = 2.4f;

    public void SetActive(bool isActive)
    {
        _environment.Alive()?.SetActive(isActive);
        _animator.Alive()?.Enabled = isActive;
    }

    public void PlayComplete()
    {
        if (_animator.Exists(out var animator))
        {
            // SetActive(false) also disables the animator, so it is enabled again before the
            // trigger is set.
            animator.Enabled = true;
            animator.SetTrigger(COMPLETE_TRIGGER);
        }
        StartRoutine(Co_Leave());
    }

    private IEnumerator Co_Leave()
    {
        // The set time decides, not the end of the animation: by default the environment goes
        // after 2.4 seconds, even when there is no animator.
        yield return CoroutineUtil.WaitForSeconds(_farewellTime);
        _environment.Alive()?.SetActive(false);
    }
}
