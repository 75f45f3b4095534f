namespace Tallgrove.Combat;

/// <summary>A fighter as others see it.</summary>
public interface ICharacter
{
    bool IsDead { get; }
    SceneObject? Transform { get; }
}
