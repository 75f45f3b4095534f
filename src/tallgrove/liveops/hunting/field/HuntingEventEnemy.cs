/*
 * The pooled animal of a hunt, from its spawn to its return. A spawner takes it from the pool and
 * calls ExcutePostProcessing, which stores the def and callbacks and starts the base enemy;
 * OnReturn ends it and clears them again. Health runs on a fixed scale of 1000, and Cal_HP
 * replaces the incoming damage by a share of that scale, from which the speed also follows. On
 * defeat _onDie is told first, and _onDieDone once the animal has been given back to its pool.
 */
namespace Tallgrove.LiveOps;

/// <summary>
/// Who asked for the animal. Those of FieldRush play a spawn effect and can be taken away silently
/// when the rush ends.
/// </summary>
public enum EHuntingEventEnemySpawnSource
{
    Normal = 0,
    FieldRush = 1,
}

/// <summary>
/// An animal that the player chases. It hurts nobody and runs away, faster or slower the more it has lost. Every blow takes a share of its
/// health, whoever strikes: a chase is as long for a strong player as for a weak one.
/// </summary>
public sealed class HuntingEventEnemy : GuestEnemy, IPoolObject, ICullable
{
    /// <summary>
    /// Full health of each animal, whatever its def; shares are multiplied by it, so 0.1 means 100
    /// points.
    /// </summary>
    private const int MAX_HP = 1000;
    private const float RADIUS = 3;
    private const float RANGE = 5;
    /// <summary>
    /// In seconds. It is the gap between two counted hits, and also the rest that all but the boss
    /// need before they recover.
    /// </summary>
    private const float INVINCIBLE_TIME = 0.25f;
    private const float HP_REGEN_DELAY_AFTER_DAMAGE = 3;
    private const float HIT_AUDIO_VOLUME = 0.18f;
    private const float DIE_AUDIO_VOLUME = 0.21f;

    [Set]
    private Particles? _fieldRushSpawnEffect = null;

    /// <summary>
    /// Time of the last counted hit for each type of character, not for each character.
    /// </summary>
    private readonly Dictionary<ECharacterType, double> _startInvincibleTimeSet = [];
    /// <summary>
    /// This and the next three are null while the animal lies in the pool; their readers then fall
    /// back to 0, to Normal or to no call.
    /// </summary>
    private HuntingEnemyStatDef? _def;
    private LiveOpsResourceGroup? _resources;
    private Action<HuntingEventEnemy>? _onDie;
    private Action<HuntingEventEnemy>? _onDieDone;

    public IPoolBase? OwnPool { get; set; }
    public EHuntingEventEnemySpawnSource SpawnSource { get; private set; }
    public EHuntingEnemyType EnemyType => _def?.EnemyType ?? EHuntingEnemyType.Normal;
    public bool IsCulling { get; private set; }
    protected override float WaitDyingTime => 7;
    protected override bool IsGreatFight => EnemyType == EHuntingEnemyType.GoldBoss;

    /// <summary>It stands at the begin of its way.</summary>
    /// <param name="onDieDone">A while after its end: it can come again. Also when it was taken away.</param>
    public void ExcutePostProcessing(
        HuntingEnemyStatDef def,
        PathHelper.Path? path,
        List<DropItemInfo> dropItemInfos,
        LiveOpsResourceGroup resources,
        EHuntingEventEnemySpawnSource source,
        Action<HuntingEventEnemy>? onDie,
        Action<HuntingEventEnemy>? onDieDone
    )
    {
        (_def, _resources, SpawnSource, _onDie, _onDieDone) = (def, resources, source, onDie, onDieDone);
        // The def must be stored before this, since GetOwnStat takes the speed from it and gives 0
        // without one.
        Begin(
            EEnemyType.Hunted_Animal,
            path,
            new GuestFigures(MAX_HP, RADIUS, RANGE, 0, 0, 1, def.HpRegenSec, def.HpRegenRatio, 0),
            dropItemInfos,
            def.ResistDef
        );
        if (source == EHuntingEventEnemySpawnSource.FieldRush)
            _fieldRushSpawnEffect.Alive()?.Play();
    }

    protected override float GetOwnStat(EStatType type) =>
        type switch
        {
            EStatType.Move_Speed => Cal_MoveSpeed(),
            EStatType.Detect_Range => RANGE,
            _ => 0,
        };

    /// <summary>
    /// MaxSpeed at or below the health share HpPercentAtMaxSpeed, BasicSpeed at full health, and a
    /// straight line between. With a share of 0.2, least is 200; at 600 health (600 - 200) / 800 =
    /// 0.5, so the speed lies halfway. The share must be below 1, or there is no span to divide by.
    /// </summary>
    private float Cal_MoveSpeed()
    {
        if (_def is not { } def)
            return 0;
        var least = def.HpPercentAtMaxSpeed * MAX_HP;
        return float.Lerp(def.MaxSpeed, def.BasicSpeed, Math.Clamp((_hp - least) / (MAX_HP - least), 0, 1));
    }

    // ---- hits

    public static float GetIncomingDamageMultiplier(EHuntingEnemyType enemyType) =>
        enemyType switch
        {
            EHuntingEnemyType.GoldNormal => 0.85f,
            EHuntingEnemyType.GoldBoss => 0.45f,
            _ => 1,
        };

    /// <summary>All friends together count as one, so that a team does not take the chase away.</summary>
    protected override bool OnTakeDamage(int damage, ICharacter? attacker)
    {
        // A hit without a living attacker is refused. The window is shared by type: if one ally
        // hits at 10.0 s, a hit of another ally at 10.2 s is dropped and one at 10.25 s counts,
        // while the player has an entry of his own.
        if (
            !attacker.Exists()
            || _startInvincibleTimeSet.TryGetValue(attacker.CharacterType, out var last) && Time.Now - last < INVINCIBLE_TIME
        )
            return false;
        // The window starts here, whatever the base class then answers.
        _startInvincibleTimeSet[attacker.CharacterType] = Time.Now;
        // The blow of a player who has died meanwhile still goes on to the base class, but the
        // animal does not notice him.
        if (attacker is PlayableCharacter { IsDead: false } player)
            Notice(player);
        return base.OnTakeDamage(damage, attacker);
    }

    protected override void Cal_HP(AttackData data, ICharacter? attacker)
    {
        // Overwrites the damage of the attack before the base class gets it. A share of 0.05
        // against the gold boss makes floor(0.05 * 0.45 * 1000) = 22 points.
        data.SetDamage(MathF.Floor(DrawShare(attacker) * GetIncomingDamageMultiplier(EnemyType) * MAX_HP));
        base.Cal_HP(data, attacker);
        if (EnemyType == EHuntingEnemyType.Normal)
            _resources?[EAudio.Hit_Enemy]?.PlayWithRandom(HIT_AUDIO_VOLUME, useInterval: true);
    }

    private float DrawShare(ICharacter? attacker)
    {
        if (_def is not { } def)
            return 0;
        // An attacker that is gone yields null here and ends in the default case with 0.
        switch (attacker.Alive()?.CharacterType)
        {
            case ECharacterType.Player:
                return def.DamagePercentByPlayer + StatCalculator.Cal_HuntingEventPlayerDmg();
            // Needs both the ally's record and its def to draw from a range; an ally that lacks
            // either falls to the fixed share in the next case.
            case ECharacterType.Ally
                when attacker is AllyUnit unit
                    && AllyManagementManager.GetAlly(unit.ID) is { } ally
                    && StaticsAlly.GetDef(unit.ID) is { } allyDef:
                StatCalculator.Cal_HuntingEventAllyDmg(allyDef.Rarity, ally.Level, out var least, out var most);
                return Dice.Range(least, most);
            case ECharacterType.Ally:
                return def.DamagePercentByAlly;
            default:
                return 0;
        }
    }

    /// <summary>The boss only when it is left alone; the others whenever nobody bites them for long enough.</summary>
    protected override void RegenHP()
    {
        var rest = Time.Now - _lastDamagedAt;
        // The boss waits 3 s after its last damage and needs to be without a target; the others
        // wait 0.25 s, even while chased. A fresh hit also sets the _recoveryTime of the others
        // back to 0, which the boss is spared.
        if (EnemyType == EHuntingEnemyType.GoldBoss ? !HasTarget && rest >= HP_REGEN_DELAY_AFTER_DAMAGE : rest >= INVINCIBLE_TIME)
            Recover();
        else if (EnemyType != EHuntingEnemyType.GoldBoss)
            _recoveryTime = 0;
    }

    protected override void OnDefeat()
    {
        _resources?[EAudio.Die_Enemy]?.PlayWithRandom(DIE_AUDIO_VOLUME, useInterval: true);
        Guard.TellAll(_onDie, this);
    }

    protected override void OnDefeatDone() => ReturnToPool();

    /// <summary>A rush is over: whoever only walks about goes without a farewell.</summary>
    public bool TrySilentDespawnForFieldRushEnd()
    {
        if (SpawnSource != EHuntingEventEnemySpawnSource.FieldRush || IsDead || HasTarget)
            return false;
        // Goes straight to the pool: _onDie is not told, so this is not counted as a kill, but
        // _onDieDone is.
        ReturnToPool();
        return true;
    }

    private void ReturnToPool()
    {
        // Kept before the return, because OnReturn clears the field. It is told only afterwards,
        // so a listener that spawns at once finds this animal in the pool again.
        var onDieDone = _onDieDone;
        OwnPool?.Return(this);
        Guard.TellAll(onDieDone, this);
    }

    // ---- out of sight

    public void EnableCull() => SetCulled(true);

    public void DisableCull() => SetCulled(false);

    private void SetCulled(bool isCulled)
    {
        // Without a change nothing is done, so both calls may be repeated.
        if (IsCulling == isCulled)
            return;
        IsCulling = isCulled;
        if (isCulled)
            _enemyModel.Alive()?.EnableCull();
        else
            _enemyModel.Alive()?.DisableCull();
        _triggerReceiver.Alive()?.Object.SetActive(!isCulled);
    }

    protected override void OnUpdate()
    {
        // While culled the whole base update is left out, and what it drives stands still.
        if (!IsCulling)
            base.OnUpdate();
    }

    // ---- in the pool

    public void OnGenerate() { }

    /// <summary>
    /// Areas cull their animals right after the spawn, so one that was never seen may come back
    /// culled; it has to start awake.
    /// </summary>
    public void OnGet() => DisableCull();

    public void OnReturn()
    {
        End();
        _fieldRushSpawnEffect.Alive()?.Stop();
        // Otherwise the next life would begin with the hit times of this one.
        _startInvincibleTimeSet.Clear();
        (_def, _resources, _onDie, _onDieDone, SpawnSource) = (null, null, null, null, EHuntingEventEnemySpawnSource.Normal);
    }

    public void OnTerminate() => Release();
}

public sealed class HuntingEventEnemyPool : EnemyPool<HuntingEventEnemy>;
