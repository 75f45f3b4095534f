namespace Tallgrove.World;

/// <summary>What one kind of helper can do.</summary>
public interface IBotWorldInst
{
    EBotAbilityCategory CategoryType { get; }
    bool IsValid { get; }

    /// <summary>What they are called.</summary>
    string NameLocaleKey { get; }
    IBotWorldObjectData? GetBotWorldObjectData(EBotAbilityType type);
}

public sealed class BotWorldInst(EBotAbilityCategory category) : IBotWorldInst
{
    private readonly Dictionary<EBotAbilityType, IBotWorldObjectData> _botWorldObjectDataByType = [];

    public EBotAbilityCategory CategoryType => category;
    public bool IsValid => _botWorldObjectDataByType.Count > 0;
    public string NameLocaleKey => NameKeyOf(category);

    public IBotWorldObjectData? GetBotWorldObjectData(EBotAbilityType type) => _botWorldObjectDataByType.GetValueOrDefault(type);
    public void AddBotWorldObjectData(IBotWorldObjectData data) => _botWorldObjectDataByType.TryAdd(data.Type, data);
    public void Release() => _botWorldObjectDataByType.Clear();

    public static string NameKeyOf(EBotAbilityCategory category) => category == EBotAbilityCategory.HunterBot ? LocaleKey.BOT_HUNTER : LocaleKey.BOT_CARGO;

    public static EBotAbilityType CountAbilityOf(EBotAbilityCategory category) =>
        category == EBotAbilityCategory.HunterBot ? EBotAbilityType.HunterBot_Count : EBotAbilityType.CargoBot_Count;

    public static EBotAbilityType CapacityAbilityOf(EBotAbilityCategory category) =>
        category == EBotAbilityCategory.HunterBot ? EBotAbilityType.HunterBot_Capacity : EBotAbilityType.CargoBot_Capacity;

    public static EBotAbilityType SpeedAbilityOf(EBotAbilityCategory category) =>
        category == EBotAbilityCategory.HunterBot ? EBotAbilityType.HunterBot_Speed : EBotAbilityType.CargoBot_Speed;
}

public static class BotWorldInstExtension
{
    /// <summary>0 for what it cannot do.</summary>
    public static float GetValue(this IBotWorldInst? inst, EBotAbilityType type) => inst?.GetBotWorldObjectData(type)?.CurValue ?? 0;
    public static float GetCapacity(this IBotWorldInst? inst) => inst is null ? 0 : inst.GetValue(BotWorldInst.CapacityAbilityOf(inst.CategoryType));
    public static int GetCount(this IBotWorldInst? inst) => inst is null ? 0 : (int)MathF.Round(inst.GetValue(BotWorldInst.CountAbilityOf(inst.CategoryType)));
}
