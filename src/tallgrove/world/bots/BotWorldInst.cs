/*
 * Turns the upgrades of one helper category into the numbers it works with. Data objects are added
 * first and kept by ability type; the properties then choose the type that suits the category and
 * read its current value through GetValue.
 */
namespace Tallgrove.World;

/// <summary>What one kind of helper can do. 0 is what it cannot.</summary>
public sealed class BotWorldInst(EBotAbilityCategory category)
{
    private readonly Dictionary<EBotAbilityType, IBotWorldObjectData> _botWorldObjectDataByType = [];

    public EBotAbilityCategory CategoryType => category;

    public string NameLocaleKey => NameKeyOf(category);

    /// <summary>
    /// Values are floats, so the count is rounded, and a half goes to the even side: 2.5 gives 2,
    /// 3.5 gives 4.
    /// </summary>
    public int Count => (int)MathF.Round(GetValue(CountAbilityOf(category)));
    public float Capacity =>
        GetValue(category == EBotAbilityCategory.HunterBot ? EBotAbilityType.HunterBot_Capacity : EBotAbilityType.CargoBot_Capacity);

    /// <summary>So much faster than without upgrades.</summary>
    public float Speed =>
        GetValue(category == EBotAbilityCategory.HunterBot ? EBotAbilityType.HunterBot_Speed : EBotAbilityType.CargoBot_Speed);
    public float Power => GetValue(EBotAbilityType.HunterBot_Power);

    /// <summary>
    /// The first object of a type stays, and a later one is ignored. The value is read from it at
    /// each call, not stored here.
    /// </summary>
    public void AddBotWorldObjectData(IBotWorldObjectData data) => _botWorldObjectDataByType.TryAdd(data.Type, data);

    /// <summary>What they are called.</summary>
    public static string NameKeyOf(EBotAbilityCategory category) =>
        category == EBotAbilityCategory.HunterBot ? LocaleKey.BOT_HUNTER : LocaleKey.BOT_CARGO;

    public static EBotAbilityType CountAbilityOf(EBotAbilityCategory category) =>
        category == EBotAbilityCategory.HunterBot ? EBotAbilityType.HunterBot_Count : EBotAbilityType.CargoBot_Count;

    private float GetValue(EBotAbilityType type) => _botWorldObjectDataByType.GetValueOrDefault(type)?.CurValue ?? 0;
}
