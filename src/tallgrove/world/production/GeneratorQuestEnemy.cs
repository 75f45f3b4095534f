/*
 * Runs a pooled creature whose speed follows its remaining health. ExcutePostProcessing starts an
 * outing; OnReturn ends it and clears what belonged to it. Damage and regained health choose a
 * speed section by the HP ratio, OnUpdate moves _moveSpeed towards that section's speed, and
 * GetOwnStat hands the result to the base class. Dragonflies and spinos differ in how they move,
 * sense and sound.
 */
namespace Tallgrove.World;

/// <summary>A creature with what a station wants. The more it is hurt the faster it goes.</summary>
public sealed class GeneratorQuestEnemy : GuestEnemy, IPoolObject
{
    private const float VOLUME_AFAR = 0.7f;

    [Set]
    private EGeneratorEnemyType _enemyTypeEnum = EGeneratorEnemyType.Unknown;

    private GeneratorQuestEnemyStatDef? _def;
    private GeneratorQuestEnemyMoveSpeedDef? _moveSpeedDef;
    /// <summary>
    /// The speed at this moment. _moveSpeedFrom and _moveSpeedTime hold where the present change
    /// began and how long it has run.
    /// </summary>
    private float _moveSpeed;
    private float _moveSpeedFrom;
    private float _moveSpeedTime;
    private SceneObject? _sensesHome;

    public IPoolBase? OwnPool { get; set; }
    public EGeneratorEnemyType EnemyTypeEnum => _enemyTypeEnum;

    /// <summary>Of the fight that it is in.</summary>
    public float LastBattleTime { get; private set; }

    /// <summary>The player has left a fight with it, or has lost it.</summary>
    public event Action<GeneratorQuestEnemy>? OnLostTarget;
    /// <summary>
    /// Raised when the creature's target is dead at the moment the creature lets go of it. Its own
    /// death is told by OnDieDone.
    /// </summary>
    public event Action<GeneratorQuestEnemy>? OnDieTarget;
    public event Action<GeneratorQuestEnemy>? OnDieDone;

    protected override MovementModule CreateLegs()
    {
        if (!_enemyTypeEnum.IsDragonfly())
            return base.CreateLegs();
        // FreeMovementModule moves the dragonfly, so the agent must not steer it as well.
        _agent.Alive()?.Enabled = false;
        return new FreeMovementModule(Object, _enemyModel.Alive()?.GetHandler());
    }

    /// <summary>It stands at the begin of its way.</summary>
    public void ExcutePostProcessing(GeneratorQuestEnemyStatDef def, PathHelper.Path? path)
    {
        (_def, _moveSpeedDef, _moveSpeed, LastBattleTime) = (def, null, 0, 0);
        // Uses the creature's present position, so it must already have been warped to its spawn
        // point.
        LeaveSensesHere();
        Begin(
            _enemyTypeEnum.IsDragonfly() ? EEnemyType.Special_Pteranodon : EEnemyType.Spinosaurus,
            path,
            def.Figures,
            def.DropItemInfos,
            def.ResistDef
        );
        // The speed was set to 0 above, so the creature gathers speed from a standstill.
        RefreshMoveSpeed();
    }

    protected override float GetOwnStat(EStatType type) =>
        type switch
        {
            EStatType.Move_Speed => _moveSpeed,
            EStatType.Detect_Range => float.MaxValue, // its senses are an area, not a distance
            _ => 0,
        };

    protected override void OnUpdate()
    {
        // Before the base update, so that whatever reads Move_Speed there gets this frame's value.
        GainSpeed();
        base.OnUpdate();
        LastBattleTime = HasTarget ? LastBattleTime + Time.Delta : LastBattleTime;
    }

    protected override void Cal_HP(AttackData data, ICharacter? attacker)
    {
        base.Cal_HP(data, attacker);
        RefreshMoveSpeed();
        // A spino is quieter when its target stands outside the sphere of its senses. Without a
        // target or a receiver the volume stays at 1.
        if (_enemyTypeEnum.IsDragonfly())
            PlaySound(EAudio.Hit_EnemyDragonfly);
        else
            PlaySound(
                EAudio.Hit_EnemySpino,
                _target.Exists(out var target) && _triggerReceiver.Alive()?.IsInRangeBySphere(target.Object) == false ? VOLUME_AFAR : 1
            );
    }

    protected override void RegenHP()
    {
        var before = _hp;
        base.RegenHP();
        if (_hp != before)
            RefreshMoveSpeed();
    }

    protected override void ShowInfo(bool backHpAnim)
    {
        base.ShowInfo(backHpAnim);
        _infoPanel?.SetDifficulty(_def?.EnemyDifficultyTypeEnum ?? EEnemyDifficultyType.Unknown);
    }

    protected override void LoseTarget()
    {
        // Asked before the base lets go of the target, since _target may be gone afterwards.
        var hasWon = _target is { IsDead: true };
        base.LoseTarget();
        Guard.TellAll(hasWon ? OnDieTarget : OnLostTarget, this);
        // Reset after the listeners are told, so that they can still read how long the fight
        // lasted.
        LastBattleTime = 0;
    }

    private static void PlaySound(EAudio audio, float volume = 1) =>
        StaticsGeneratorQuestResource.GetAudio(audio)?.PlayWithRandom(volume, useInterval: true);

    protected override void OnDefeat() => PlaySound(EAudio.Die_Enemy);

    protected override void OnDefeatDone() => Guard.TellAll(OnDieDone, this);

    /// <summary>A spino guards the water where it came up; a dragonfly looks around wherever it is.</summary>
    private void LeaveSensesHere()
    {
        if (!_enemyTypeEnum.IsSpino() || !_triggerReceiver.Exists())
            return;
        var senses = _triggerReceiver.Object;
        // The first parent is kept so that OnReturn can put the senses back. Until then they are a
        // sibling of the creature and do not move along with it.
        if (!_sensesHome.Exists())
            _sensesHome = senses.Parent;
        senses.SetParent(Object.Parent);
        senses.Position = Object.Position;
    }

    private void RefreshMoveSpeed()
    {
        var ratio = MaxHP > 0 ? _hp / MaxHP : 0;
        foreach (var section in _def?.MoveSpeedGroup ?? [])
            if (section.Holds(ratio))
            {
                // A hit within the same section leaves the running change alone; restarting it
                // would hold the speed back under steady fire. A new section starts from the speed
                // reached so far.
                if (section != _moveSpeedDef)
                    (_moveSpeedDef, _moveSpeedFrom, _moveSpeedTime) = (section, _moveSpeed, 0);
                return;
            }
    }

    private void GainSpeed()
    {
        if (_moveSpeedDef is not { } section || _moveSpeed == section.MoveSpeed)
            return;
        _moveSpeedTime += Time.Delta;
        // From 2 to 6 in 4 seconds, the speed is 3 after one second. The cap at 1 makes it end
        // exactly on the section's speed, which stops the work at the test above. A change time of
        // 0 or less sets the speed at once.
        _moveSpeed =
            section.MoveSpeedChangeSec > 0
                ? float.Lerp(_moveSpeedFrom, section.MoveSpeed, Math.Min(_moveSpeedTime / section.MoveSpeedChangeSec, 1))
                : section.MoveSpeed;
    }

    // ---- in the pool

    public void OnGenerate() { }

    public void OnGet() { }

    public void OnReturn()
    {
        // The events are emptied below because StartQuset adds its handlers at each outing; a
        // reused creature would otherwise call the old ones too.
        End();
        if (_sensesHome.Exists() && _triggerReceiver.Exists())
            _triggerReceiver.Object.SetParent(_sensesHome);
        (_def, _moveSpeedDef, OnLostTarget, OnDieTarget, OnDieDone) = (null, null, null, null, null);
    }

    public void OnTerminate() => Release();
}

public sealed class GeneratorQuestEnemyPool : EnemyPool<GeneratorQuestEnemy>;
