/*
 * Holds the list of stat kinds and answers what the player's side has of a stat: a fixed number if
 * one was set, a starting number otherwise. Fix also goes through PlayerStatManager.NotifyChanged,
 * which calls the callbacks registered with the live manager. These get no number with the call,
 * so they have to ask CalculatePlayerStat again.
 */
namespace Tallgrove.Combat;

public enum EStatType
{
    Unknown = -1, MaxHP = 100, Damage = 101, Move_Speed = 102, Range = 103, HP_Regen = 104, Critical_Chance = 105, Critical_Damage = 106, Radius = 107,
    Attack_Speed = 108, DefensePenetration = 110, Capacity = 200, Attack_Count = 201, Damage_Reduction = 202, Meat_Acquisition_Up = 203, Exp_Up = 204,
    Gun_Damage = 205, Gun_Speed = 206, Purple_Lava_Resistance = 210, Purple_Instant_Consumption = 211, Purple_Red_Dragon_Damage = 212,
    Purple_Red_Dragon_Health = 213, Mutant_Radiation_Adaptation = 220, Mutant_Radiation_Immunity = 221, Mutant_MutantMeat_Acquisition_Up = 222,
    Ancient_AreaDamage = 230, Ancient_AreaRadius = 231, Damage_Min = 300, Detect_Range = 301, Attack_Delay = 302, Exp = 303, Regen_Delay = 304, Hp_RegenRatio = 305,
    Damage_Max = 306, Ally_Damage = 400, Ally_Attack_Speed = 401,
}

public enum EPlayerStatCalculateCategory { Unknown = 0, Player = 1, Bot = 2, Farm_Meat = 3, Farm_Amber = 4, Farm_Evo = 5, Ally = 6 }

/// <summary>The final numbers of the player's side: so far those with which everybody starts.</summary>
public static class StatCalculator
{
    private const float FIRST_CAPACITY = 10;

    private static readonly Dictionary<EStatType, float> s_fixed = Restart.Emptied(new Dictionary<EStatType, float>());

    /// <summary>
    /// A fixed number wins, even for Capacity. With nothing fixed, Capacity gives 10 and Damage
    /// gives 1; an int that matches no named stat gives 1 too, since the cast does not check it.
    /// </summary>
    public static float CalculatePlayerStat(EPlayerStatCalculateCategory category, int stat) =>
        s_fixed.TryGetValue((EStatType)stat, out var value) ? value : (EStatType)stat == EStatType.Capacity ? FIRST_CAPACITY : 1;

    internal static void Fix(EStatType stat, float value)
    {
        // Stored before the listeners are told, so that one who asks again at once gets the new
        // number.
        s_fixed[stat] = value;
        PlayerStatManager.NotifyChanged();
    }
}

/// <summary>Whoever changes what a stat is made of says so here.</summary>
public sealed class PlayerStatManager : ManagerBase<PlayerStatManager>
{
    private Action? _notifyChanged;

    /// <summary>
    /// Without a manager the callback is dropped silently, so register once it exists.
    /// </summary>
    public static void RegistOnChanged(Action callback)
    {
        if (Instance is { } manager)
            manager._notifyChanged += callback;
    }

    public static void UnregistOnChanged(Action callback)
    {
        if (IsInited)
            Instance!._notifyChanged -= callback;
    }

    public static void NotifyChanged() => Guard.TellAll(Instance?._notifyChanged);
}
