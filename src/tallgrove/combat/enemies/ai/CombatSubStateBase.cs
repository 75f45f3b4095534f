/*
 * Drives one blow from entry to exit. OnEnterSetup takes the settings, gets their phases from
 * BuildPhases or the cache and enters the first; OnUpdate waits until the phase's clip really
 * plays, then runs the phase action, hits, damage track and effects, and moves on when
 * IsPhaseComplete says so. AdvancePhase ends a phase and enters the next, or sets the flag that
 * CanExit reads. Damage can end the blow in the middle of a tick, in which case OnExit has set
 * CombatParams to null, so IsRunning is asked after such steps.
 */
namespace Tallgrove.Combat;

/// <summary>
/// A blow runs through its phases. This class plays their clips, turns the body, lands the hits that have a moment and
/// tells when all is over. Each kind of blow says what its phases are.
/// </summary>
public abstract partial class CombatSubStateBase : EnemySubStateBase<EEnemyCombatSubStateType>
{
    protected const float ANIM_END_THRESHOLD = 0.95f;
    protected const float USUAL_READY_DURATION = 1;
    private const float COMBAT_LOOK_AT_DEG_PER_SEC = 180;
    private const float ANIM_WAIT_TIMEOUT = 2;
    private const float TAIL_LOOP_REWIND_HI = 0.98f;
    private const float SNAP_ANGLE = 2;

    protected static readonly int StrikeHash = Animator.Hash("Strike");

    /// <summary>A kind of enemy has few blows, and their phases never change.</summary>
    private readonly Dictionary<CombatSubStateParams, AttackPhase[]> _phasesOf = [];

    private AttackPhase[] _phases = [];
    private int _currentPhaseIndex = -1;
    private int _currentHitCount;
    /// <summary>
    /// With _phaseStartNormalizedTime, what the animator showed as the phase began;
    /// TryConfirmAnimTransition compares against both.
    /// </summary>
    private int _prevAnimHash;
    private double _phaseStartTime;
    private float _phaseStartNormalizedTime;
    private bool _isAllPhasesComplete;
    private bool _animConfirmed;
    private readonly TrackedVolumeDamageTrack _trackedVolumeDamageTrack = new();

    public sealed override bool CanExit => _isAllPhasesComplete;

    protected CombatSubStateParams? CombatParams { get; private set; }

    /// <summary>Ask after each hit: it can end the fight, and this blow with it.</summary>
    protected bool IsRunning => CombatParams is not null;
    protected AttackPhase? CurrentPhase =>
        _currentPhaseIndex >= 0 && _currentPhaseIndex < _phases.Length ? _phases[_currentPhaseIndex] : null;
    protected bool IsStriking => _context!.GetAnimHash() == StrikeHash;
    protected float PhaseTime => (float)(Time.Now - _phaseStartTime);

    /// <summary>
    /// Called once for each settings object and then cached, so phases must not keep values that
    /// belong to a single run.
    /// </summary>
    protected abstract AttackPhase[] BuildPhases(CombatSubStateParams combatParams);
    protected virtual bool ShouldApplyAimFacing => true;
    protected virtual bool ShouldRotateForAimCapture => CombatParams is not { DisablePatternFacing: true };
    protected virtual bool AllowParticles => true;
    protected virtual bool EnableTrackedVolumeDamageTrack => false;
    protected virtual bool ShouldUpdateTrackedVolumeDamageTrack => true;

    /// <summary>For a blow whose settings are of another kind: it hits the target when its clip says so.</summary>
    protected static AttackPhase[] PlainPhases(CombatSubStateParams combatParams) =>
        [new AttackPhase().WithCrossFade(combatParams.AttackAnimName).WithHitTimeline(combatParams, true)];

    protected static float ReadyDurationOf(CombatSubStateParams combatParams) =>
        combatParams.Duration > 0 ? combatParams.Duration : USUAL_READY_DURATION;

    protected override void OnEnterSetup()
    {
        CombatParams = GetSubStateParams() as CombatSubStateParams;
        ResetPlays();
        // Settings of another kind count as a finished blow: CanExit is true and OnUpdate does
        // nothing.
        _isAllPhasesComplete = CombatParams is null;
        if (CombatParams is null)
            return;
        if (!_phasesOf.TryGetValue(CombatParams, out _phases!))
            _phasesOf[CombatParams] = _phases = BuildPhases(CombatParams);
        _context!.PlayCustomAttack(CombatParams.AttackAnimHash);
        _context.CapturePatternAim(ShouldRotateForAimCapture);
        _context.StopMovement();
        EnterPhase(0);
        if (EnableTrackedVolumeDamageTrack)
            _trackedVolumeDamageTrack.Begin(CombatParams, _context);
    }

    protected override void OnUpdate()
    {
        if (_isAllPhasesComplete || CurrentPhase is not { } phase)
            return;
        // Before the wait for the clip, as sounds run on the clock.
        ProcessSounds();
        if (ShouldApplyAimFacing)
            _context!.UpdatePatternAimFacing(COMBAT_LOOK_AT_DEG_PER_SEC, SNAP_ANGLE);
        if (!_animConfirmed && !(_animConfirmed = TryConfirmAnimTransition(phase, out var isTimedOut)))
        {
            // The clip did not come within 2 seconds; the phase is skipped without its timed hits.
            if (isTimedOut)
                AdvancePhase(phase);
            return;
        }
        ProcessTailLoopHold(phase);
        phase.InvokePhaseUpdate();
        if (IsRunning)
            ProcessHit(phase);
        if (IsRunning && EnableTrackedVolumeDamageTrack && ShouldUpdateTrackedVolumeDamageTrack)
            _trackedVolumeDamageTrack.Update(phase.SoundTrack, _context!.GetAnimNormalizedTime());
        if (!IsRunning)
            return;
        ProcessParticles(phase);
        UpdateActiveParticles();
        // Asked last, so a hit due in this tick still lands.
        if (IsPhaseComplete(phase))
            AdvancePhase(phase);
    }

    protected override void OnExit()
    {
        // After a blow that ran to its end the index still points at the last phase, so its exit
        // is invoked a second time here; exit actions must bear that.
        CurrentPhase?.InvokePhaseExit();
        if (CombatParams is not null)
            _context!.StopCustomAttack(CombatParams.AttackAnimHash);
        if (CombatParams is RangedAttackParams { UsesAimFireSplit: true } ranged)
            _context!.StopCustomAttack(ranged.FireAnimHash);
        _context!.HideAreaMarker();
        _context.ClearStrikeRange();
        _context.ResetAnimSpeed();
        _context.ClearPatternAim();
        _activeParticles.Clear();
        _trackedVolumeDamageTrack.End();
        (_phases, _currentPhaseIndex, CombatParams) = ([], -1, null);
        base.OnExit();
    }

    private void EnterPhase(int index)
    {
        var phase = _phases[index];
        (_currentPhaseIndex, _phaseStartTime, _currentHitCount, _animConfirmed) = (index, Time.Now, 0, false);
        (_prevAnimHash, _phaseStartNormalizedTime) = (_context!.GetAnimHash(), _context.GetAnimNormalizedTime());
        // Runs after the fields are set, so the action can read PhaseTime and CurrentPhase, and
        // before the clip is changed.
        phase.InvokePhaseEnter();
        if (phase.CrossFadeHash != 0)
        {
            _context.TransitionAnimState(phase.CrossFadeHash, phase.CrossFadeTransition);
            // A held clip keeps its normal speed, because ProcessTailLoopHold repeats its end;
            // another is stretched or shortened to fill Duration.
            if (phase.UseTailLoopHold)
                _context.ResetAnimSpeed();
            else if (phase.Duration > 0)
                _context.ChangeAnimLength(phase.CrossFadeHash, phase.Duration);
        }
        StartSoundTrack(phase.SoundTrack);
    }

    private void AdvancePhase(AttackPhase phase)
    {
        phase.InvokePhaseExit();
        if (phase.ShowRange)
        {
            _context!.CaptureStrikeRange();
            _context.HideAreaMarker();
        }
        if (_currentPhaseIndex + 1 < _phases.Length)
            EnterPhase(_currentPhaseIndex + 1);
        else
            _isAllPhasesComplete = true;
    }

    private bool TryConfirmAnimTransition(AttackPhase phase, out bool isTimedOut)
    {
        isTimedOut = false;
        // With no clip to wait for, a phase that ends by time or arrival may start at once.
        if (phase.AnimHash == 0 && (phase.Duration > 0 || phase.CompleteWhenArrived))
            return true;
        var current = _context!.GetAnimHash();
        // A clip has started when the hash changed or, for the same clip again, when progress
        // fell: from 0.8 at the phase's start to 0.05 now.
        if (
            (phase.AnimHash == 0 || phase.AnimHash == current)
            && (current != _prevAnimHash || _context.GetAnimNormalizedTime() < _phaseStartNormalizedTime)
        )
            return true;
        // After 2 seconds a phase that names a clip times out, while one without a name goes on
        // with whatever plays.
        var isLate = PhaseTime > ANIM_WAIT_TIMEOUT;
        isTimedOut = isLate && phase.AnimHash != 0;
        return isLate && !isTimedOut;
    }

    private void ProcessTailLoopHold(AttackPhase phase)
    {
        var start = phase.TailLoopStartNormalized;
        if (!phase.UseTailLoopHold || phase.CrossFadeHash == 0 || _context!.GetAnimHash() != phase.CrossFadeShortNameHash)
            return;
        var length = _context.GetAnimLength();
        if (length < 0.001f || PhaseTime < length * start)
            return;
        // With start 0.6 and a clip of 2 seconds, nothing happens for 1.2 seconds; then progress
        // of 0.98 or more, or below 0.58 after a wrap, jumps back to 0.602.
        var progress = _context.GetAnimNormalizedTime();
        if (progress >= TAIL_LOOP_REWIND_HI || progress < start - 0.02f)
            _context.PlayStateNormalized(phase.CrossFadeHash, start + 0.002f);
    }

    /// <summary>At most one in a tick.</summary>
    private void ProcessHit(AttackPhase phase)
    {
        if (
            !phase.HasDamage
            || _currentHitCount >= phase.HitCount
            || _context!.GetAnimNormalizedTime() < phase.NormTimeAt(_currentHitCount)
        )
            return;
        // The count goes up before the hit lands, so it is right even if the damage ends the blow.
        // With times 0.2 and 0.4 and progress at 0.5, the second hit comes a tick later.
        HitTarget(_currentHitCount++);
    }

    protected int CalcDamageFromParams(int hitIndex) => CombatParams?.CalcDamage(StatMin, StatMax, hitIndex) ?? 0;

    protected int StatMin => (int)_context!.GetStatValue(EStatType.Damage_Min);
    protected int StatMax => (int)_context!.GetStatValue(EStatType.Damage_Max);

    /// <summary>Wherever it stands. False for no damage.</summary>
    protected bool HitTarget(int hitIndex)
    {
        var damage = CalcDamageFromParams(hitIndex);
        if (damage < 1)
            return false;
        // Read before the damage, which may end the blow and set CombatParams to null.
        var hit = CombatParams!.Hits[hitIndex];
        _context!.ApplyDamage(damage);
        if (IsRunning && hit.StatusEffectType != EStatusEffectType.None)
            _context.ApplyStatusEffect(hit.StatusEffectType, hit.StatusEffectDuration, hit.StatusEffectValue);
        return true;
    }

    /// <summary>
    /// MinimumDuration holds in each case. After it, Duration decides alone if set, then arrival;
    /// otherwise the clip must reach 0.95 or, where both MinimumDuration and a cross fade are set,
    /// have given way to another.
    /// </summary>
    private bool IsPhaseComplete(AttackPhase phase)
    {
        if (PhaseTime < phase.MinimumDuration)
            return false;
        if (phase.Duration > 0)
            return PhaseTime >= phase.Duration;
        if (phase.CompleteWhenArrived)
            return _context!.IsArrived();
        return phase is { MinimumDuration: > 0, CrossFadeHash: not 0 } && _context!.GetAnimHash() != phase.CrossFadeShortNameHash
            || _context!.GetAnimNormalizedTime() >= ANIM_END_THRESHOLD;
    }
}
