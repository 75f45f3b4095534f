/*
 * Gives the tests a character whose figures they can write directly. Stand builds the scene
 * object, adds the fighter and its collider and calls Init, while OnTryInit wraps the Stats
 * dictionary in a Numbers object and fills the health. Numbers looks into that same dictionary at
 * each query, so a stat that a test changes later counts without another Init.
 */
using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>The plainest character: numbers, a place, and what happened to it.</summary>
public sealed class Fighter : CharacterBase, IProjectileSource
{
    private const float FireHeight = 2;

    private sealed class Numbers(Dictionary<EStatType, float> stats) : CharacterStat
    {
        protected override void OnInit() { }

        /// <summary>
        /// A stat that nobody has set reads as 0.
        /// </summary>
        public override float GetFinalStat(EStatType type) => stats.GetValueOrDefault(type);
    }

    public Dictionary<EStatType, float> Stats { get; } = new() { [EStatType.MaxHP] = 100, [EStatType.Radius] = 1 };
    public ECharacterType Kind { get; set; } = ECharacterType.Enemy;
    public float Skin { get; set; }
    public bool Refuses { get; set; }
    public int Deaths { get; private set; }
    public float HP => _hp;

    public override ECharacterType CharacterType => Kind;
    public override float Defense => Skin;
    public override bool IsMoving => false;

    public override float GetModelScaleFactor() => 1;

    public static Fighter Stand(Vector3 place, ECharacterType kind = ECharacterType.Enemy)
    {
        // The layer is Enemy whatever the kind, so an ally made here differs only in its
        // CharacterType.
        var fighter = new SceneObject("Fighter", layer: Layers.Find("Enemy")) { LocalPosition = place }.Add<Fighter>();
        fighter.Kind = kind;
        // Set before Init, since initialising is what makes a collider lead back to its character
        // in CharacterBase.Identify.
        fighter._col = fighter.Object.Add<Collider>();
        fighter.Init();
        return fighter;
    }

    public Vector3 GetFirePosition() => Object.Position + Vector3.UnitY * FireHeight;

    public ICharacter GetOwner() => this;

    public void Fight(CharacterBase target) => (_target, IsInRange) = (target, true);

    protected override IStatusEffectResistProvider? GetResistDef() => _statusEffectResistProvider;

    protected override bool OnTryInit()
    {
        _stat = new Numbers(Stats);
        // Needs _stat, which holds the maximum to fill up to.
        RestoreHPAll();
        return true;
    }

    protected override void OnRelease() { }

    protected override bool OnTakeDamage(int damage, ICharacter? target) => !Refuses;

    protected override void OnDie(ICharacter? target) => Deaths++;
}
