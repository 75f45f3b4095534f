/*
 * Strikes living enemies near the owner one bolt at a time, chosen by weighted chance.
 * OnEnterSkill fixes the damage and the number of bolts and starts the sequence; each Strike then
 * looks for newcomers, draws a target, lowers its weight and returns the wait before the next. The
 * list of targets only grows while a chain runs, so the dead stay in it and Draw passes over them.
 * Subclasses supply the effect and the sound.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>
/// Bolts that find somebody around their owner, one after the other. Who is near is struck first; who has been struck, and
/// who comes later, has better chances to be spared.
/// </summary>
public abstract class SkillChain(EEffectType effectType) : SkillInst
{
    protected const float VOLUME = 0.53f;

    private const float DAMAGE_RADIUS = 30;
    private const float SKILL_INTERVAL = 0.3f;
    private const int NEAREST_TARGET_WEIGHT = 160;
    /// <summary>
    /// Stays above zero so that every living target can still be drawn, however often it was
    /// struck.
    /// </summary>
    private const int MIN_WEIGHT = 10;
    private const int DECREASE_WEIGHT_PER_TARGET = 30;
    private const int WEIGHT_BY_NEW_TARGET = 60;

    private readonly List<(CharacterBase Enemy, int Weight)> _targets = [];
    private SkillSequence? _bolts;
    /// <summary>
    /// Taken once at the start, so a change of SkillDamage during the chain does not reach its
    /// later bolts.
    /// </summary>
    private float _damage;
    /// <summary>
    /// Counts tries, not hits. It is read with an origin of 0, so percentage rows add nothing, and
    /// the cast drops any fraction.
    /// </summary>
    private int _left;

    public override EEffectType EffectType => effectType;

    protected abstract void PlayBoltSound();

    protected override void OnInit() => _bolts = AddSequence(Strike);

    /// <summary>A chain that still strikes goes on as it is.</summary>
    protected override void OnEnterSkill()
    {
        if (_bolts is not { IsRunning: false } bolts)
            return;
        (_damage, _left) = (SkillDamage, (int)GetTotalValue(ESkillEffectType.Attack_Count, 0));
        _targets.Clear();
        bolts.Start();
    }

    private float Strike(int bolt)
    {
        // A try that finds nobody is used up without a wait: with 5 left and no enemy near, all
        // five pass in this one call and the chain is over.
        while (_left > 0 && _owner.Exists(out var owner))
        {
            LookAround(owner.Transform.Position, isFirst: bolt == 0);
            _left--;
            if (Draw() is not (>= 0 and var drawn))
                continue;
            var (enemy, weight) = _targets[drawn];
            // A newcomer at 60 falls to 30, then to 10, and stays there.
            _targets[drawn] = (enemy, Math.Max(weight - DECREASE_WEIGHT_PER_TARGET, MIN_WEIGHT));
            PlayAt(EffectType, enemy.Object.Position, Quaternion.Identity);
            PlayBoltSound();
            Hit(enemy, _damage);
            return SKILL_INTERVAL;
        }
        return SkillSequence.OVER;
    }

    private void LookAround(Vector3 centre, bool isFirst)
    {
        foreach (var enemy in FindEnemies(centre, DAMAGE_RADIUS))
            if (!IsKnown(enemy))
                _targets.Add((enemy, WEIGHT_BY_NEW_TARGET));
        if (!isFirst)
            return;
        // Only the first bolt ranks by distance: the nearest get 160, 130, 100, 70 and 40, and all
        // after them 10. Later arrivals keep their 60 wherever they stand.
        SortByDistance(centre);
        for (var i = 0; i < _targets.Count; i++)
            _targets[i] = (_targets[i].Enemy, Math.Max(NEAREST_TARGET_WEIGHT - DECREASE_WEIGHT_PER_TARGET * i, MIN_WEIGHT));
    }

    private bool IsKnown(CharacterBase enemy)
    {
        foreach (var target in _targets)
            if (target.Enemy == enemy)
                return true;
        return false;
    }

    /// <summary>By hand: a comparison that knows the centre would have to be made anew each time.</summary>
    private void SortByDistance(Vector3 centre)
    {
        for (var i = 1; i < _targets.Count; i++)
        {
            for (var at = i; at > 0 && DistanceOf(at, centre) < DistanceOf(at - 1, centre); at--)
                (_targets[at], _targets[at - 1]) = (_targets[at - 1], _targets[at]);
        }
    }

    private float DistanceOf(int target, Vector3 centre) => Vector3.DistanceSquared(_targets[target].Enemy.Object.Position, centre);

    /// <returns>-1 when nobody is left.</returns>
    private int Draw()
    {
        var total = 0;
        foreach (var (enemy, weight) in _targets)
            total += IsAlive(enemy) ? weight : 0;
        var drawn = total > 0 ? Dice.Range(0, total) : 0;
        // Weights of 160 and 130 make 290; a draw of 200 leaves 40 after the first and falls below
        // zero at the second, which is chosen. The dead must be skipped here just as in the sum,
        // or the shares would shift.
        for (var i = 0; i < _targets.Count; i++)
            if (IsAlive(_targets[i].Enemy) && (drawn -= _targets[i].Weight) < 0)
                return i;
        return -1;
    }

    private static bool IsAlive(CharacterBase enemy) => enemy is { IsDestroyed: false, IsDead: false };
}

public sealed class Skill_ElectricShock() : SkillChain(EEffectType.Skill_ElectricShock)
{
    private static readonly string[] AVAILABLE_AUDIOS = [SoundData.Skill_Electric1, SoundData.Skill_Electric2, SoundData.Skill_Electric3];

    private int _lastPlayedAudio = -1;

    /// <summary>Never the same twice in a row.</summary>
    protected override void PlayBoltSound()
    {
        // The step is 1 or 2 for three sounds, never a full round: after index 2 come 0 or 1.
        _lastPlayedAudio =
            _lastPlayedAudio < 0
                ? Dice.Range(0, AVAILABLE_AUDIOS.Length)
                : (_lastPlayedAudio + Dice.Range(1, AVAILABLE_AUDIOS.Length)) % AVAILABLE_AUDIOS.Length;
        AudioHelper.PlaySFX(AVAILABLE_AUDIOS[_lastPlayedAudio], VOLUME);
    }
}

public sealed class Skill_SpookyThorn() : SkillChain(EEffectType.Skill_SpookyThorn)
{
    protected override void PlayBoltSound() => AudioHelper.PlaySFX(SoundData.Skill_SpookyThorn, VOLUME);
}
