/*
 * Drives attacks that are wound up before they strike, and the body-bound spheres that can deal
 * their damage. ChargePatternCombatStateBase lays out the phases and leaves the marker and the
 * attack itself to its subclasses through hooks. TrackedVolumeDamageTrack works on its own: Begin
 * binds spheres to anchors, Update is called with the phase's track and clip time, and End lets go
 * of everything. Between updates it remembers where each sphere was, so that fast movement cannot
 * skip a target.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Winds up, strikes and, if it has clips for that, gets ready before and rests after.</summary>
public abstract class ChargePatternCombatStateBase : CombatSubStateBase
{
    private const float USUAL_LOOP_START = 0.95f;

    private readonly List<ICharacter> _damageTargets = [];

    /// <summary>
    /// Keeps the spheres out of the phases before the charge and after the attack, which carry
    /// other tracks.
    /// </summary>
    protected sealed override bool ShouldUpdateTrackedVolumeDamageTrack =>
        CurrentPhase is { SoundTrack: ECombatSoundTrack.ChargeStart or ECombatSoundTrack.AttackStart };

    protected abstract void ShowChargeRangeMarker();

    protected virtual float GetMinimumAttackDuration(CombatSubStateParams combatParams) => 0;

    /// <summary>
    /// False means that the hit times are stored but the phase does not itself claim to deal
    /// damage.
    /// </summary>
    protected virtual bool UseDirectHitTimeline(CombatSubStateParams combatParams) => false;

    protected virtual void OnAttackEnter() { }

    protected virtual void OnAttackUpdate() { }

    protected virtual void OnAttackExit() { }

    /// <summary>
    /// Order is play order: optional pre-charge, charge, attack, optional rest. Charge and attack
    /// are there for any params; the other two need ChargePatternParams with a state name that is
    /// not empty.
    /// </summary>
    protected sealed override AttackPhase[] BuildPhases(CombatSubStateParams combatParams)
    {
        var charge = combatParams as ChargePatternParams;
        var phases = new List<AttackPhase>();
        if (charge is { PreChargeAnimStateName: not "" })
            phases.Add(new AttackPhase().WithCrossFade(charge.PreChargeAnimStateName).WithSoundTrack(ECombatSoundTrack.PatternStart));
        phases.Add(
            new AttackPhase()
                .WithCrossFade(combatParams.AttackAnimName + ".Charge")
                .WithSoundTrack(ECombatSoundTrack.ChargeStart)
                .WithDuration(ReadyDurationOf(combatParams))
                .WithShowRange()
                .WithTailLoopHold(charge?.ChargeLoopStart ?? USUAL_LOOP_START)
                .WithOnPhaseEnter(ShowChargeRangeMarker)
                .WithOnPhaseUpdate(OnChargeUpdate)
        );
        // Sets no sound track and so relies on AttackPhase's default, AttackStart, which
        // ShouldUpdateTrackedVolumeDamageTrack checks for. No duration is set either, just a
        // minimum.
        phases.Add(
            new AttackPhase()
                .WithCrossFade(combatParams.AttackAnimName + ".Attack")
                .WithMinimumDuration(GetMinimumAttackDuration(combatParams))
                .WithHitTimeline(combatParams, UseDirectHitTimeline(combatParams))
                .WithOnPhaseEnter(OnAttackEnter)
                .WithOnPhaseUpdate(OnAttackUpdate)
                .WithOnPhaseExit(OnAttackExit)
        );
        if (charge is { PostAttackAnimStateName: not "" })
            phases.Add(new AttackPhase().WithCrossFade(charge.PostAttackAnimStateName).WithSoundTrack(ECombatSoundTrack.PostAttackStart));
        return [.. phases];
    }

    /// <summary>
    /// Fills the marker in step with the charge: 0.5 s into a phase of 2 s gives 0.25, and overtime
    /// stays at 1.
    /// </summary>
    private void OnChargeUpdate() => _context!.SetAreaMarkerProgress(Math.Clamp(PhaseTime / CurrentPhase!.Duration, 0, 1));

    protected void TellMissingAnchor(ICharacter owner, string key) =>
        Log.Error($"[{GetType().Name}] '{owner.Transform.Name}'에 CombatVolumeAnchor '{key}'가 없습니다.");

    /// <summary>Copied out first: who is hit may change the set.</summary>
    protected void HurtAll(HashSet<ICharacter> targets, CombatDamageSpec damage, Vector3? source = null)
    {
        _damageTargets.Clear();
        _damageTargets.AddRange(targets);
        // Read once before the first blow, so all targets are hit with the same owner and damage
        // bounds, whatever the blows change.
        var (owner, min, max) = (_context!.GetOwner(), StatMin, StatMax);
        foreach (var target in _damageTargets)
            CombatDamageUtility.Apply(target, owner, damage, min, max, source);
    }
}

/// <summary>Parts of the body hurt whom they touch.</summary>
public sealed class CombatState_TrackedVolumeAttack : ChargePatternCombatStateBase
{
    private const float FULL_CIRCLE_DEGREES = 360;

    public override EEnemyCombatSubStateType StateKey => EEnemyCombatSubStateType.TrackedVolumeAttack;
    protected override bool EnableTrackedVolumeDamageTrack => true;

    /// <summary>
    /// Spheres and hit timeline exclude each other; with both, one swing would deal its damage
    /// twice.
    /// </summary>
    protected override bool UseDirectHitTimeline(CombatSubStateParams combatParams) => !combatParams.HasTrackedVolumes;

    protected override void ShowChargeRangeMarker()
    {
        if (CombatParams is TrackedVolumeAttackParams volume)
            _context!.ShowAreaMarker(EAreaMarkerType.Circle, FULL_CIRCLE_DEGREES, volume.ChargeRangeRadius, default, 0);
    }
}

/// <summary>Spheres on parts of a body. What they pass between two ticks counts, too.</summary>
public sealed class TrackedVolumeDamageTrack
{
    /// <summary>
    /// How far the clip time may slip back before it counts as a new run of the clip.
    /// </summary>
    private const float REWOUND = 0.01f;
    /// <summary>
    /// Shortest step that is still divided by when the path is cut to the active window.
    /// </summary>
    private const float NO_TIME = 0.0001f;

    private sealed class RuntimeVolume(TrackedVolumeSpec spec, SceneObject anchor)
    {
        public readonly TrackedVolumeSpec Spec = spec;
        public readonly SceneObject Anchor = anchor;
        /// <summary>
        /// Kept per sphere, so a target hit by one sphere is not thereby used up for another.
        /// </summary>
        public readonly CombatHitThrottle Hits = new();
        /// <summary>
        /// Null means there is no earlier point to sweep from; the next update then tests only the
        /// sphere's present place.
        /// </summary>
        public Vector3? PreviousCenter;
        public float PreviousNormalizedTime;
    }

    private readonly List<RuntimeVolume> _volumes = [];
    private readonly HashSet<ICharacter> _queryResults = [];
    private readonly List<ICharacter> _damageTargets = [];
    private EnemySubStateContext? _context;
    private ICharacter? _owner;

    /// <summary>
    /// Ends any earlier run first. Without spheres or an owner the context stays null, which makes
    /// Update do nothing.
    /// </summary>
    public void Begin(CombatSubStateParams combatParams, EnemySubStateContext context)
    {
        End();
        if (!combatParams.HasTrackedVolumes || context.GetOwner() is not { } owner)
            return;
        (_context, _owner) = (context, owner);
        // Specs without radius, anchor key or a forward time window are passed over silently; a
        // missing anchor is logged, and the remaining spheres still work.
        foreach (var spec in combatParams.TrackedVolumes)
            if (spec.Radius <= 0 || spec.EndNormalizedTime < spec.StartNormalizedTime || spec.AnchorKey == "")
                continue;
            else if (context.TryGetCombatVolumeAnchor(spec.AnchorKey, out var anchor))
                _volumes.Add(new RuntimeVolume(spec, anchor!));
            else
                Log.Error($"[TrackedVolumeDamageTrack] '{owner.Transform.Name}'에 CombatVolumeAnchor '{spec.AnchorKey}'가 없습니다.");
    }

    /// <summary>
    /// Discards the throttles along with the spheres, so the next Begin starts with no memory of
    /// who was hit.
    /// </summary>
    public void End()
    {
        _volumes.Clear();
        (_context, _owner) = (null, null);
    }

    public void Update(ECombatSoundTrack phaseTrack, float normalizedTime)
    {
        if (_context is null || _owner is null or { IsDead: true })
            return;
        foreach (var volume in _volumes)
        {
            if (volume.Spec.Track != phaseTrack || !volume.Anchor.Exists())
            {
                // Forgets the point, or the sphere would later sweep from where it was before the
                // pause and hit everyone along that line.
                volume.PreviousCenter = null;
                continue;
            }
            var center = volume.Anchor.ToWorld(volume.Spec.LocalOffset);
            Collect(volume, center, normalizedTime);
            (volume.PreviousCenter, volume.PreviousNormalizedTime) = (center, normalizedTime);
            Hurt(volume);
            // Ending clears the list this loop is walking, so it must leave before the enumerator
            // moves on, which would throw.
            if (_context is null) // a blow can end the fight, and with it this
                return;
        }
    }

    private void Collect(RuntimeVolume volume, Vector3 center, float time)
    {
        _queryResults.Clear();
        // From 0.50 back to 0.05 is a new run and tests the sphere alone. From 0.50 to 0.495 is
        // within the tolerance, takes the other branch and finds nothing, as time did not advance.
        if (volume.PreviousCenter is not { } previous || time + REWOUND < volume.PreviousNormalizedTime)
        {
            if (IsActive(volume.Spec, time))
                CombatTargetQuery.CollectSphere(center, volume.Spec.Radius, _owner, _queryResults);
        }
        else if (TryGetActiveSegment(previous, volume.PreviousNormalizedTime, center, time, volume.Spec, out var from, out var to))
            CombatTargetQuery.CollectSweptSphere(from, to, volume.Spec.Radius, _owner, _queryResults);
    }

    private void Hurt(RuntimeVolume volume)
    {
        _damageTargets.Clear();
        _damageTargets.AddRange(_queryResults);
        // Fetched before the loop because a blow may end the track and set the context to null.
        var (min, max) = ((int)_context!.GetStatValue(EStatType.Damage_Min), (int)_context.GetStatValue(EStatType.Damage_Max));
        for (var i = 0; i < _damageTargets.Count; i++)
            if (volume.Hits.TryConsume(_damageTargets[i], volume.Spec.HitPolicy, volume.Spec.RepeatInterval))
                CombatDamageUtility.Apply(_damageTargets[i], _owner, volume.Spec.Damage, min, max);
    }

    private static bool IsActive(in TrackedVolumeSpec spec, float time) =>
        time >= spec.StartNormalizedTime && time <= spec.EndNormalizedTime;

    /// <summary>The part of the way that lies within the time in which it hurts.</summary>
    internal static bool TryGetActiveSegment(
        Vector3 previous,
        float previousTime,
        Vector3 current,
        float time,
        in TrackedVolumeSpec spec,
        out Vector3 from,
        out Vector3 to
    )
    {
        (from, to) = (default, default);
        // The window and the tick are intersected. With a window of 0.4 to 0.6 and a tick from 0.3
        // to 0.7, the sweep covers the path from 25% to 75%, although neither end of the tick was
        // active.
        var start = MathF.Max(spec.StartNormalizedTime, previousTime);
        var end = MathF.Min(spec.EndNormalizedTime, time);
        if (time < previousTime || end < start)
            return false;
        (from, to) = (current, current);
        // Too little time has passed to divide by, so the segment shrinks to the present point.
        if (time - previousTime <= NO_TIME)
            return IsActive(spec, time);
        from = Vector3.Lerp(previous, current, (start - previousTime) / (time - previousTime));
        to = Vector3.Lerp(previous, current, (end - previousTime) / (time - previousTime));
        return true;
    }
}
