/*
 * Plays the sounds and effects of a blow. ResetPlays clears flags and clocks on entry; each phase
 * then starts its sound track, and OnUpdate calls ProcessSounds, ProcessParticles and
 * UpdateActiveParticles. Sounds count seconds from the start of their track, while effects wait
 * for the progress of the current clip. A flag for each keeps it from playing twice, and effects
 * with a stop delay are listed until they go back to the pool.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What one sees and hears of a blow, each at its moment and once.</summary>
public abstract partial class CombatSubStateBase
{
    private readonly record struct ActiveParticle(EEffectType EffectType, HeldEffect Effect, double StopTime);

    private readonly List<ActiveParticle> _activeParticles = [];
    private readonly Dictionary<ParticlePlaySpec, Action<EffectObject>> _tracesInRange = [];
    /// <summary>
    /// Indexed by the track's number, as the enum runs from 0 to 4 without a gap. Below zero means
    /// not started in this blow.
    /// </summary>
    private readonly double[] _soundTrackStartTimes = new double[Enum.GetValues<ECombatSoundTrack>().Length];
    private bool[] _playedParticles = [];
    private bool[] _playedSounds = [];

    private void ResetPlays()
    {
        Array.Fill(_soundTrackStartTimes, -1);
        // Flags are cleared before the track starts, since StartSoundTrack plays due sounds at
        // once and would skip those still marked.
        Clear(ref _playedParticles, CombatParams?.Particles.Count ?? 0);
        Clear(ref _playedSounds, CombatParams?.Sounds.Count ?? 0);
        StartSoundTrack(ECombatSoundTrack.PatternStart);
    }

    protected static void Clear(ref bool[] flags, int count)
    {
        if (flags.Length < count)
            flags = new bool[count];
        Array.Clear(flags);
    }

    /// <summary>
    /// The first start counts: a later phase with the same track leaves its clock alone. A sound at
    /// 0 plays within this call.
    /// </summary>
    protected void StartSoundTrack(ECombatSoundTrack track)
    {
        if (_soundTrackStartTimes[(int)track] >= 0)
            return;
        _soundTrackStartTimes[(int)track] = Time.Now;
        ProcessSounds();
    }

    private void ProcessSounds()
    {
        for (var i = 0; i < CombatParams?.Sounds.Count; i++)
        {
            var sound = CombatParams.Sounds[i];
            // A track outside the enum is timed from PatternStart.
            var start = _soundTrackStartTimes[Enum.IsDefined(sound.Track) ? (int)sound.Track : 0];
            if (_playedSounds[i] || start < 0 || Time.Now - start < sound.Time)
                continue;
            _playedSounds[i] = true;
            if (sound.SoundKey != "")
                AudioHelper.PlaySFX(sound.SoundKey, sound.Volume, sound.Pitch);
        }
    }

    private void ProcessParticles(AttackPhase phase)
    {
        var progress = _context!.GetAnimNormalizedTime();
        if (progress > ANIM_END_THRESHOLD || !AllowParticles)
            return;
        for (var i = 0; i < CombatParams!.Particles.Count; i++)
        {
            var particle = CombatParams.Particles[i];
            // PatternStart effects play in the first phase even if it names another track.
            var isStart = particle.Track == ECombatSoundTrack.PatternStart && _currentPhaseIndex == 0;
            if (_playedParticles[i] || particle.Track != phase.SoundTrack && !isStart)
                continue;
            // Nothing plays past 0.95, so an effect set to 0.97 is reported once and marked as
            // played.
            if (particle.NormalizedTime > ANIM_END_THRESHOLD)
                Log.Warning(
                    $"[{GetType().Name}] 이펙트 재생 시각이 단계 종료 진행률을 넘어 재생되지 않습니다. index={i}, normalizedTime={particle.NormalizedTime:F2}, threshold={ANIM_END_THRESHOLD:F2}"
                );
            else if (progress >= particle.NormalizedTime)
                PlayParticle(particle);
            else
                continue;
            _playedParticles[i] = true;
        }
    }

    /// <summary>
    /// The caller marks the effect as played even when this gives up, so there is no second try.
    /// The pool is asked last, so the earlier checks leave nothing to return.
    /// </summary>
    private void PlayParticle(ParticlePlaySpec particle)
    {
        if (
            particle.EffectType == EEffectType.Unknown
            || _context!.GetOwner() is not { Transform: { } owner }
            || !EffectPool.Get(particle.EffectType).Exists(out var effect)
        )
            return;
        if (!TryPlaceParticle(particle, effect, owner))
        {
            Log.Error($"[CombatSubStateBase] '{owner.Name}'에 CombatVolumeAnchor '{particle.AnchorKey}'가 없습니다.");
            EffectPool.Return(particle.EffectType, effect);
            return;
        }
        effect.Play();
        if (particle.AutoStopDelay > 0)
            _activeParticles.Add(new ActiveParticle(particle.EffectType, effect, Time.Now + particle.AutoStopDelay));
    }

    /// <summary>
    /// False just for an anchor that is named but not found. Attached effects follow the anchor
    /// first, then the range of an area or breath blow, then the body.
    /// </summary>
    private bool TryPlaceParticle(ParticlePlaySpec particle, EffectObject effect, SceneObject owner)
    {
        var turn = Angles.ToRotation(particle.AttachToEnemy ? particle.LocalRotationOffset : particle.WorldRotationOffset);
        if (!particle.AttachToEnemy)
            effect.SetTraceTarget(owner, particle.WorldOffset, turn);
        else if (particle.AnchorKey != "")
        {
            if (!_context!.TryGetCombatVolumeAnchor(particle.AnchorKey, out var anchor))
                return false;
            effect.SetTraceTarget(anchor, particle.LocalOffset, turn);
        }
        else if (SharedRangeOffset is { } rangeOffset)
            effect.SetTraceCustomUpdate(TraceInRange(particle, rangeOffset));
        else
        {
            effect.SetTraceTarget(owner, particle.LocalOffset);
            effect.Object.Rotation = owner.Rotation * turn;
        }
        return true;
    }

    /// <summary>Keeps it between the enemy and its target. Made once for each particle.</summary>
    private Action<EffectObject> TraceInRange(ParticlePlaySpec particle, Vector3 rangeOffset) =>
        _tracesInRange.TryGetValue(particle, out var known) ? known : _tracesInRange[particle] = MakeTrace(particle, rangeOffset);

    /// <summary>
    /// Reads _context and SweepAngle when it runs, so it serves later blows too; the range offset
    /// stays that of the first call.
    /// </summary>
    private Action<EffectObject> MakeTrace(ParticlePlaySpec particle, Vector3 rangeOffset) =>
        effect =>
        {
            if (
                _context is not { } context
                || !context.TryGetRangeToTarget(rangeOffset, out var place, out var forward)
                || Angles.Towards(forward with { Y = 0 }) is not { } ahead
            )
                return;
            ahead *= Angles.ToRotation(new Vector3(0, SweepAngle, 0));
            // The offset turns with the sweep: at 30 degrees the effect moves round the place as
            // well as turning.
            effect.Object.Position = place + Vector3.Transform(particle.LocalOffset, ahead);
            effect.Object.Rotation = ahead * Angles.ToRotation(particle.LocalRotationOffset);
        };

    /// <summary>How far the blow has swung from its middle, in degrees.</summary>
    protected virtual float SweepAngle => 0;

    private Vector3? SharedRangeOffset =>
        CombatParams switch
        {
            AreaAttackParams area => area.RangeOffsetLocal,
            BreathAttackParams breath => breath.RangeOffsetLocal,
            _ => null,
        };

    /// <summary>Once the blow is over they end by themselves.</summary>
    private void UpdateActiveParticles()
    {
        // Backwards, because RemoveAt shifts later entries. OnUpdate comes here just with a
        // confirmed clip, so a stop that falls due during the wait for one comes after it.
        for (var i = _activeParticles.Count - 1; i >= 0; i--)
        {
            var (type, held, stopTime) = _activeParticles[i];
            if (Time.Now < stopTime)
                continue;
            _activeParticles.RemoveAt(i);
            if (!held.Exists(out var effect))
                continue; // it has ended before
            effect.Stop();
            EffectPool.Return(type, effect);
        }
    }
}
