/*
 * Plays a timeline in the field, with the player bound into it if wanted, and reports its end.
 * Init hands over the fades and the skip button; SetPlayerAnimatorTrack and SetPlayerTransform
 * lend the player to the film, and ClearPlayer gives back what they changed. PlayTimeline starts
 * the director beside a routine that keeps time, shows the skip button and darkens the end. The
 * callback waits in _onDone, which the routine or OnDisable tells, whichever comes first, and
 * which Skip drops.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What a film may ask of whoever shows it.</summary>
public sealed record CutsceneContext(
    bool IsSkippable,
    Action<float, Action?> OnFadeIn,
    Action<float, Action?> OnFadeOut,
    Action<bool> SetActiveSkipButton
);

/// <summary>A little film in the field. The player may have a part in it.</summary>
public sealed class Cutscene : BehaviourBase
{
    private const string PLAYER_ANIMATOR_TRACK_NAME = "PlayerAnimator";
    private const string PLAYER_TRANSFORM_TRACK_NAME = "PlayerTransform";
    private const float DEFAULT_FADE_DURATION = 1;
    private const float LEAD_FADE_OUT_END_MARGIN = 0.2f;
    /// <summary>
    /// Seconds of real time that a film may run over its length before it counts as over.
    /// </summary>
    private const double LONGEST_DELAY = 5;

    [Set]
    private TimelinePlayer? _director = null;

    /// <summary>So long before its end the screen begins to darken; 0 does not.</summary>
    [Set]
    private float _fadeOutLeadTime = 0;

    [Set]
    private float _skipButtonShowDelay = 1;

    /// <summary>The states that the film asks of the player.</summary>
    [Set]
    private AnimationController? _playerMoves = null;

    private CutsceneContext? _context;
    private Action? _onDone;
    private Animator? _playerAnimator;
    private AnimationController? _playerOwnMoves;
    private SceneObject? _focusedPlayerTF;
    private SceneObject? _originPlayerTFParent;
    private Vector3 _originPlayerScale;
    /// <summary>
    /// Set if the agent was on when the film took the player, so ClearPlayer leaves an agent alone
    /// that was off before.
    /// </summary>
    private NavAgent? _playerAgentSuspendedForCutscene;
    private bool _isSkipped;

    public bool CanPlay => _director is { IsDestroyed: false, Timeline: not null };

    public void Init(CutsceneContext context) => _context = context;

    /// <param name="doneCallback">Once, also when the film is taken away.</param>
    public void PlayTimeline(Action? doneCallback)
    {
        // The caller is told even so, since it may be waiting for the end.
        if (!CanPlay)
        {
            Log.Error($"[{nameof(Cutscene)}] - [{nameof(PlayTimeline)}] {Name} has no {nameof(TimelinePlayer)} with a timeline");
            Guard.TellAll(doneCallback);
            return;
        }
        (_isSkipped, _onDone) = (false, doneCallback);
        // Taken off again in OnDisable.
        _director!.SoundWanted += PlaySound;
        _director.Play();
        StartRoutine(Co_PlayTimeline(_director.Timeline!.Length));
    }

    /// <summary>It goes on in the dark until it is taken away.</summary>
    public void Skip()
    {
        // From here on the timeline's own FadeIn and FadeOut are ignored, so they cannot light up
        // a screen that is dark. The director is not stopped, and the callback is dropped: whoever
        // skips has to carry on by itself.
        _isSkipped = true;
        _context?.SetActiveSkipButton(false);
        StopAllRoutines();
        _onDone = null;
    }

    /// <summary>The timeline calls these two.</summary>
    public void FadeIn() => Fade(_context?.OnFadeIn);

    public void FadeOut() => Fade(_context?.OnFadeOut);

    public void SetPlayerAnimatorTrack(Animator? playerAnimator)
    {
        if (!playerAnimator.Exists() || !CanPlay)
            return;
        _playerAnimator = playerAnimator;
        // The right side is read first, so the player's own controller is saved before the film's
        // replaces it.
        if (_playerMoves is not null)
            (_playerOwnMoves, playerAnimator.Controller) = (playerAnimator.Controller, _playerMoves);
        _director!.Bind(PLAYER_ANIMATOR_TRACK_NAME, playerAnimator);
    }

    public void SetPlayerTransform(SceneObject? player)
    {
        // Without a place bound to the track the player stays where it is, agent and parent
        // untouched.
        if (!player.Exists() || !CanPlay || _director!.BoundTo(PLAYER_TRANSFORM_TRACK_NAME) is not { } place)
            return;
        if (player.Get<NavAgent>() is { Enabled: true } agent)
            (_playerAgentSuspendedForCutscene, agent.Enabled) = (agent, false);
        (_focusedPlayerTF, _originPlayerTFParent, _originPlayerScale) = (player, player.Parent, player.LocalScale);
        // Parent and scale have been noted above, before this changes them. The player then sits
        // exactly on the place and moves with it.
        player.SetParent(place, keepPlace: false);
        (player.LocalPosition, player.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>The player steps out of the film where it stands.</summary>
    public void ClearPlayer()
    {
        if (_playerOwnMoves is not null)
            _playerAnimator.Alive()?.Controller = _playerOwnMoves;
        if (_focusedPlayerTF.Exists())
        {
            _focusedPlayerTF.SetParent(_originPlayerTFParent.Alive());
            _focusedPlayerTF.LocalScale = _originPlayerScale; // it may still sit in its egg
            if (_playerAgentSuspendedForCutscene.Exists(out var agent))
            {
                // The agent is switched on before it is warped to where the film left the player.
                agent.Enabled = true;
                agent.Warp(_focusedPlayerTF.Position);
            }
        }
        // Everything borrowed is forgotten, so a second call changes nothing.
        _playerAnimator = null;
        _playerOwnMoves = null;
        _focusedPlayerTF = null;
        _originPlayerTFParent = null;
        _playerAgentSuspendedForCutscene = null;
    }

    protected override void OnDisable()
    {
        if (_director.Exists())
            _director.SoundWanted -= PlaySound;
        // The field is passed by reference, so that a callback told here or by the routine is not
        // told again.
        Guard.TellOnce(ref _onDone);
    }

    private static void PlaySound(string key) => AudioHelper.PlayFilmSFX(key);

    private IEnumerator Co_PlayTimeline(float length)
    {
        var (last, canSkip, fades) = (Time.Real + length + LONGEST_DELAY, _context?.IsSkippable == true, _fadeOutLeadTime > 0);
        if (!canSkip)
            _context?.SetActiveSkipButton(false);
        // Film time adds up Time.Delta and may stand still, so real time sets a limit: a film of
        // 10 seconds is over after 15 at the latest.
        for (var time = 0f; time < length && Time.Real < last; time += Time.Delta)
        {
            // canSkip doubles as a reminder that the button has yet to be shown, which makes this
            // happen once.
            if (canSkip && time >= _skipButtonShowDelay)
            {
                canSkip = false;
                _context?.SetActiveSkipButton(true);
            }
            if (fades && time >= length - _fadeOutLeadTime)
            {
                fades = false;
                _context?.SetActiveSkipButton(false);
                // The dark should be complete 0.2 seconds before the end. With 1.5 seconds left,
                // 1.3 is cut to 1; with 0.8 left the fade takes 0.6.
                _context?.OnFadeOut(Math.Clamp(length - time - LEAD_FADE_OUT_END_MARGIN, 0, DEFAULT_FADE_DURATION), null);
            }
            yield return null;
        }
        Guard.TellOnce(ref _onDone);
    }

    private void Fade(Action<float, Action?>? fade)
    {
        // A fade never outlasts the film: at 9.6 of 10 seconds it takes 0.4, and earlier than 9 it
        // takes the full second.
        if (!_isSkipped && CanPlay)
            fade?.Invoke(MathF.Min(_director!.Timeline!.Length - _director.Now, DEFAULT_FADE_DURATION), null);
    }
}
