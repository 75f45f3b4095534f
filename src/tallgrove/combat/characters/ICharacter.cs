using System.Numerics;

namespace Tallgrove.Combat;

public enum ECharacterType
{
    None = 0,
    Player = 1,
    Ally = 2,
    Enemy = 3,
    Bot = 4,
}

/// <summary>A fighter as others see it.</summary>
public interface ICharacter
{
    ECharacterType CharacterType { get; }
    bool IsDead { get; }
    SceneObject Transform { get; }
    float Radius { get; }
    Vector3 Center { get; }
    ICharacter? Target { get; }
    bool IsInRange { get; }
    int MaxHP { get; }
    float Defense { get; }

    /// <param name="target">Who strikes.</param>
    /// <returns>False when the hit was refused.</returns>
    bool TakeDamage(AttackData data, ICharacter? target);
    bool TryApplyStatusEffect(StatusEffectParams? param);

    /// <summary>Sets it, and does not add.</summary>
    void RestoreHP(int value);
    float GetModelScaleFactor();
}
