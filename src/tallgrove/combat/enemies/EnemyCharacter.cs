namespace Tallgrove.Combat;

/// <summary>Whoever the player hunts.</summary>
public abstract class EnemyCharacter : CharacterBase
{
    /// <summary>Who fell, and by whom.</summary>
    public static event Action<EnemyCharacter, ICharacter?>? OnDieEvent;

    static EnemyCharacter() => Restart.Register(() => OnDieEvent = null);

    public override ECharacterType CharacterType => ECharacterType.Enemy;
    public abstract EEnemyType EnemyType { get; }
    public abstract int ZoneID { get; }

    protected static void TellDeath(EnemyCharacter enemy, ICharacter? killer) => Guard.TellAll(OnDieEvent, enemy, killer);
}
