/*
 * Gives the hunter its rules for work and delivery, and the faces it shows to the fighting and
 * item code. FindWork names the prey, StartAttack strikes it, and items assigned to the hunter fly
 * to it and enter its cargo through OnAbsorbed. A full cargo then makes MustDeliver true.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>Hunts by itself, collects what its prey leaves behind, and brings it home when it is full or alone.</summary>
public sealed class HunterBot : Bot, ICharacter, IDropClaimer
{
    private const float DAMAGE_TIMING = 0.276f;

    private readonly AttackData _attackData = new();

    public override EBotAbilityCategory Category => EBotAbilityCategory.HunterBot;
    public override bool MustDeliver => Context.IsCargoFull(this);
    public override float LookInterval => 0.5f; // it looks at every enemy there is

    public override (EBotStateType, ICharacter?)? FindWork() =>
        Context.GetHuntEnemy(this) is { IsDead: false } prey ? (EBotStateType.MoveToTarget, prey) : null;

    // ---- to others it is a fighter whom nobody can hurt

    public ECharacterType CharacterType => ECharacterType.Bot;
    public bool IsDead => false;
    public SceneObject Transform => Object;
    public float Radius => 0;
    public Vector3 Center => Object.Position;
    public ICharacter? Target => null;
    public bool IsInRange => false;
    public int MaxHP => 0;
    public float Defense => 0;

    public bool TakeDamage(AttackData data, ICharacter? target) => false;

    public bool TryApplyStatusEffect(StatusEffectParams? param) => false;

    public void RestoreHP(int value) { }

    public float GetModelScaleFactor() => 1;

    /// <summary>
    /// The blow lands in a callback during the animation, not at the call.
    /// </summary>
    public void StartAttack(ICharacter target) =>
        Model.PlayAttackAnimation(
            DAMAGE_TIMING,
            () =>
            {
                // The prey may have died or vanished since the swing began, so it is checked again
                // here.
                if (target.Exists() && !target.IsDead)
                {
                    // Power is read at the moment of the hit, so an upgrade bought meanwhile
                    // counts. The same AttackData object serves every blow and is overwritten each
                    // time.
                    _attackData.SetDamage(Context.GetBotWorldInst(Category).Power);
                    target.TakeDamage(_attackData, this);
                }
            }
        );

    /// <summary>
    /// The cargo grows when the item has been absorbed, not when it is assigned.
    /// </summary>
    public void AssignItemCallback(Item item) => item.SetupForCharacterAutoAbsorb(Object, OnAbsorbed);

    private void OnAbsorbed(Item item, SceneObject owner) =>
        Context.UpdateBotCargo(this, item.ItemType.ConvertToCurrencyType(), item.CurrencyValue);
}
