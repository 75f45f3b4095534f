/*
 * Describes one change to an animator parameter as a plain value that can be made in one place and
 * applied in another. The Create methods fix the target parameter, the kind of change and its
 * value, if it has one; TryApply then picks the animator call from the kind. Targets known by
 * EAnimType are looked up in a table of hashes made from the member names, while Custom carries a
 * hash supplied by the caller.
 */
namespace Tallgrove.Combat;

/// <summary>The parameters of the creatures' controllers: the names are theirs, to the letter.</summary>
public enum EAnimType
{
    Unknown = -1,
    MoveSpeed = 0,
    Damaged = 1,
    Die = 2,
    AttackStart = 3,
    AttackValue = 5,
    Alive = 6,
    IsCarry = 7,
    AttackSpeed = 8,
    Attack = 9,
    WakeUp = 10,
    Skill = 11,
    SkillValue = 12,
    Shoot = 13,
    Walk = 14,
    Idle = 15,
    Run = 16,
    FireSpeed = 17,
    StartBattle = 18,
    FinishBattle = 19,
    IsBlend = 20,
    IsCaring = 21,
    Custom = 1000000,
}

public enum EAnimParamType
{
    Unknown = -1,
    Int = 1,
    Float = 2,
    Bool = 3,
    Trigger = 4,
    ResetTrigger = 5,
}

/// <summary>One order to an animator: by a known parameter, or by the hash of any other.</summary>
public readonly record struct AnimData
{
    /// <summary>
    /// Filled once from the member names, so renaming a member addresses another parameter, and two
    /// members with the same number would make ToDictionary throw on the repeated key.
    /// </summary>
    private static readonly Dictionary<EAnimType, int> s_hashes = Enum.GetValues<EAnimType>()
        .ToDictionary(static type => type, static type => Animator.Hash(type.ToString()));

    public EAnimType AnimType { get; private init; }
    public EAnimParamType AnimParamType { get; private init; }
    /// <summary>
    /// TryApply reads only the value that matches AnimParamType; the others stay at their defaults,
    /// though they still count when two orders are compared.
    /// </summary>
    public int Param_Int { get; private init; }
    public float Param_Float { get; private init; }
    public bool Param_Bool { get; private init; }
    public int CustomHash { get; private init; }

    /// <summary>
    /// Walk yields the hash of the word "Walk"; Custom skips the table, whose entry for it is
    /// merely the hash of its own name. A number outside the enum throws here.
    /// </summary>
    internal int Hash => AnimType == EAnimType.Custom ? CustomHash : s_hashes[AnimType];

    public static AnimData CreateInt(EAnimType animType, int value) =>
        new()
        {
            AnimType = animType,
            AnimParamType = EAnimParamType.Int,
            Param_Int = value,
        };

    public static AnimData CreateFloat(EAnimType animType, float value) =>
        new()
        {
            AnimType = animType,
            AnimParamType = EAnimParamType.Float,
            Param_Float = value,
        };

    public static AnimData CreateBool(EAnimType animType, bool value) =>
        new()
        {
            AnimType = animType,
            AnimParamType = EAnimParamType.Bool,
            Param_Bool = value,
        };

    public static AnimData CreateTrigger(EAnimType animType) => new() { AnimType = animType, AnimParamType = EAnimParamType.Trigger };

    public static AnimData CreateResetTrigger(EAnimType animType) =>
        new() { AnimType = animType, AnimParamType = EAnimParamType.ResetTrigger };

    /// <summary>
    /// Builds the ordinary order first, then copies it with the hash added, since Hash reads
    /// CustomHash under Custom alone.
    /// </summary>
    public static AnimData CreateCustomInt(int customHash, int value) =>
        CreateInt(EAnimType.Custom, value) with
        {
            CustomHash = customHash,
        };

    public static AnimData CreateCustomFloat(int customHash, float value) =>
        CreateFloat(EAnimType.Custom, value) with
        {
            CustomHash = customHash,
        };

    public static AnimData CreateCustomBool(int customHash, bool value) =>
        CreateBool(EAnimType.Custom, value) with
        {
            CustomHash = customHash,
        };

    public static AnimData CreateCustomTrigger(int customHash) => CreateTrigger(EAnimType.Custom) with { CustomHash = customHash };

    /// <summary>False for an order that no animator understands.</summary>
    internal bool TryApply(Animator animator)
    {
        switch (AnimParamType)
        {
            case EAnimParamType.Int:
                animator.SetInt(Hash, Param_Int);
                return true;
            case EAnimParamType.Float:
                animator.SetFloat(Hash, Param_Float);
                return true;
            case EAnimParamType.Bool:
                animator.SetBool(Hash, Param_Bool);
                return true;
            case EAnimParamType.Trigger:
                animator.SetTrigger(Hash);
                return true;
            case EAnimParamType.ResetTrigger:
                animator.ResetTrigger(Hash);
                return true;
            // Reached by Unknown and by a default AnimData, whose kind is 0 and matches no member;
            // the animator stays untouched.
            default:
                return false;
        }
    }
}
