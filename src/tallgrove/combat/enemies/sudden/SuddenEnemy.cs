/*
 * Lends a GuestEnemy the figures of one definition for one appearance and passes word of its end
 * to whoever placed it. ExcutePostProcessing stores the definition and two callbacks, then starts
 * the base class; GetOwnStat and the defeat hooks read those fields afterwards. The enemy must
 * already stand at its spawn point, because OriginPos is taken from its position at that moment.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>A lost guest.</summary>
public sealed class SuddenEnemy : GuestEnemy
{
    [Set]
    private EEnemyType _enemyTypeEnum = EEnemyType.Unknown;

    private SuddenEnemyStatDef? _def;
    private Action<SuddenEnemy>? _onDie;
    private Action<SuddenEnemy>? _onDieDone;

    public EEnemyType EnemyType => _enemyTypeEnum;
    public Vector3 OriginPos { get; private set; }

    /// <summary>It appears here, in full health.</summary>
    public void ExcutePostProcessing(
        SuddenEnemyStatDef? def,
        DropItemInfoGroup? drops,
        Action<SuddenEnemy>? onDie,
        Action<SuddenEnemy>? onDieDone
    )
    {
        (_def, _onDie, _onDieDone, OriginPos) = (def, onDie, onDieDone, Object.Position);
        // Without a definition the guest still begins, with sight 0 and default figures.
        SetSight(def?.DetectRange ?? 0);
        Begin(_enemyTypeEnum, path: null, def is null ? default : FiguresOf(def), drops?.Self, def?.ResistDef);
    }

    private static GuestFigures FiguresOf(SuddenEnemyStatDef def) =>
        new(def.Hp, def.Radius, def.AttackRange, def.MinDamage, def.MaxDamage, def.AttackDelay, def.HpRegenSec, def.HpRegenRatio, def.Exp);

    /// <summary>
    /// Speed and sight alone come from the definition here; they are 0 while none is set.
    /// </summary>
    protected override float GetOwnStat(EStatType type) =>
        type switch
        {
            EStatType.Move_Speed => _def?.MoveSpeed ?? 0,
            EStatType.Detect_Range => _def?.DetectRange ?? 0,
            _ => 0,
        };

    /// <summary>It bites nobody now.</summary>
    protected override void ShowRecovery() => _infoPanel?.SetInfo((int)_hp, MaxHP, 0, 0, _drops, backHpAnim: true);

    protected override void OnDefeat() => _onDie?.Invoke(this);

    protected override void OnDefeatDone() => _onDieDone?.Invoke(this);

    protected override void OnRelease()
    {
        base.OnRelease();
        (_def, _onDie, _onDieDone) = (null, null, null);
    }
}
