namespace Tallgrove.Combat;

/// <summary>A part of a blow: what is played, what ends it, and what the blow does meanwhile.</summary>
public sealed class AttackPhase
{
    private float[] _hitNormalizedTimes = [];
    private Action? _onPhaseEnter;
    private Action? _onPhaseUpdate;
    private Action? _onPhaseExit;

    /// <summary>0: any state will do.</summary>
    public int AnimHash { get; private set; }
    public int CrossFadeHash { get; private set; }

    /// <summary>What the model calls the state when it plays: the part after the last dot.</summary>
    public int CrossFadeShortNameHash { get; private set; }
    public float CrossFadeTransition { get; private set; } = 0.1f;

    /// <summary>Above 0 it lasts exactly as long.</summary>
    public float Duration { get; private set; }
    public float MinimumDuration { get; private set; }

    /// <summary>From here on the clip repeats its end until the time is over.</summary>
    public float TailLoopStartNormalized { get; private set; } = -1;
    public bool HasDamage { get; private set; }
    public int HitCount => _hitNormalizedTimes.Length;
    public bool ShowRange { get; private set; }
    public ECombatSoundTrack SoundTrack { get; private set; } = ECombatSoundTrack.AttackStart;
    public bool CompleteWhenArrived { get; private set; }
    public bool UseTailLoopHold => Duration > 0 && TailLoopStartNormalized is > 0 and < 1;

    public float NormTimeAt(int hitIndex) => hitIndex >= 0 && hitIndex < _hitNormalizedTimes.Length ? _hitNormalizedTimes[hitIndex] : 0;

    public void InvokePhaseEnter() => _onPhaseEnter?.Invoke();

    public void InvokePhaseUpdate() => _onPhaseUpdate?.Invoke();

    public void InvokePhaseExit() => _onPhaseExit?.Invoke();

    public AttackPhase WithAnimName(string name) => With(() => AnimHash = Animator.Hash(name));

    public AttackPhase WithCrossFade(string stateName, float transition = 0.1f) =>
        With(() =>
        {
            CrossFadeHash = Animator.Hash(stateName);
            CrossFadeShortNameHash = Animator.Hash(stateName[(stateName.LastIndexOf('.') + 1)..]);
            CrossFadeTransition = transition;
        });

    public AttackPhase WithDuration(float seconds) => With(() => Duration = seconds);

    public AttackPhase WithMinimumDuration(float seconds) => With(() => MinimumDuration = MathF.Max(seconds, 0));

    public AttackPhase WithTailLoopHold(float normalizedStart) =>
        With(() => TailLoopStartNormalized = Math.Clamp(normalizedStart, 0.02f, 0.98f));

    /// <param name="directDamage">Each hit lands on the target by itself.</param>
    public AttackPhase WithHitTimeline(CombatSubStateParams? combatParams, bool directDamage) =>
        With(() =>
        {
            _hitNormalizedTimes = [.. combatParams?.Hits.Select(hit => hit.NormalizedTime) ?? []];
            HasDamage = directDamage && HitCount > 0;
        });

    public AttackPhase WithShowRange() => With(() => ShowRange = true);

    public AttackPhase WithSoundTrack(ECombatSoundTrack track) => With(() => SoundTrack = track);

    public AttackPhase WithCompleteWhenArrived() => With(() => CompleteWhenArrived = true);

    public AttackPhase WithOnPhaseEnter(Action action) => With(() => _onPhaseEnter = action);

    public AttackPhase WithOnPhaseUpdate(Action action) => With(() => _onPhaseUpdate = action);

    public AttackPhase WithOnPhaseExit(Action action) => With(() => _onPhaseExit = action);

    private AttackPhase With(Action set)
    {
        set();
        return this;
    }
}
