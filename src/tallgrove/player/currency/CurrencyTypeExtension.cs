
namespace Tallgrove.Player;

/// <summary>What a currency is called elsewhere.</summary>
public static class CurrencyTypeExtension
{
    public static EItemType ConvertToAbsorbItemType(this ECurrencyType currency) => currency switch
    {
        ECurrencyType.Meat => EItemType.Meat,
        ECurrencyType.Amber => EItemType.Amber,
        ECurrencyType.Gem => EItemType.Gem,
        _ => EItemType.Unknown,
    };

    public static EDropItemType ConvertToAbsorbDropItemType(this ECurrencyType currency) => currency switch
    {
        ECurrencyType.Meat => EDropItemType.Meat,
        ECurrencyType.Amber => EDropItemType.Amber,
        ECurrencyType.Gem => EDropItemType.Gem,
        ECurrencyType.MutantMeat => EDropItemType.MutantMeat,
        ECurrencyType.Lapis => EDropItemType.Lapis,
        ECurrencyType.GoatBell => EDropItemType.EventItem_GoatBell,
        ECurrencyType.PteroWing => EDropItemType.EventItem_PteroWing,
        >= ECurrencyType.Dragonfly_Liquid_01 and <= ECurrencyType.Dragonfly_Liquid_03 => (EDropItemType)currency,
        >= ECurrencyType.Fin_01 and <= ECurrencyType.Fin_03 => (EDropItemType)currency,
        _ => EDropItemType.None,
    };

    public static EIngameObjectType ConvertToIngameObjectType(this ECurrencyType currency) => currency switch
    {
        ECurrencyType.Meat => EIngameObjectType.Pool_Meat_Small,
        ECurrencyType.Amber => EIngameObjectType.Pool_Amber,
        ECurrencyType.Gem => EIngameObjectType.Pool_Gem,
        _ => EIngameObjectType.Unknown,
    };

    /// <summary>What is counted when it is spent or collected. Unknown: nothing.</summary>
    public static EGlobalEventType ConvertToEventType(this ECurrencyType currency, bool isSpendingEvent)
    {
        var (collecting, spending) = currency switch
        {
            ECurrencyType.Meat => (EGlobalEventType.GetMeat, EGlobalEventType.SpendMeat),
            ECurrencyType.Amber => (EGlobalEventType.GetAmber, EGlobalEventType.SpendAmber),
            ECurrencyType.Gem => (EGlobalEventType.GetJem, EGlobalEventType.SpendJem),
            ECurrencyType.MutantMeat => (EGlobalEventType.GetMutantMeat, EGlobalEventType.SpendMutantMeat),
            ECurrencyType.Key_Diamond or ECurrencyType.Key_Platinum or ECurrencyType.Key_Legendary or ECurrencyType.Key_Cosmic =>
                (EGlobalEventType.GetKey, EGlobalEventType.SpendKey),
            ECurrencyType.EvolutionStone => (EGlobalEventType.GetEvolutionStone, EGlobalEventType.SpendEvolutionStone),
            ECurrencyType.PurpleAmber => (EGlobalEventType.GetPurpleAmber, EGlobalEventType.SpendPurpleAmber),
            ECurrencyType.Lapis => (EGlobalEventType.GetLapis, EGlobalEventType.SpendLapis),
            ECurrencyType.EasterCandy => (EGlobalEventType.Easter_GetCandy, EGlobalEventType.Easter_SpendCandy),
            ECurrencyType.EasterPoint => (EGlobalEventType.Easter_GetPoint, EGlobalEventType.Easter_SpendPoint),
            ECurrencyType.ZuviRushPoint => (EGlobalEventType.GetZuviRushPoint, EGlobalEventType.SpendZuviRushPoint),
            ECurrencyType.Obsidian => (EGlobalEventType.Easter_GetObsidian, EGlobalEventType.Easter_SpendObsidian),
            ECurrencyType.MeteorPoint => (EGlobalEventType.Easter_GetMeteorPoint, EGlobalEventType.Easter_SpendMeteorPoint),
            ECurrencyType.Ornament => (EGlobalEventType.Easter_GetOrnament, EGlobalEventType.Easter_SpendOrnament),
            ECurrencyType.ChristmasPoint => (EGlobalEventType.Easter_GetChristmasPoint, EGlobalEventType.Easter_SpendChristmasPoint),
            ECurrencyType.DragonStone => (EGlobalEventType.GetDragonStone, EGlobalEventType.SpendDragonStone),
            ECurrencyType.InfernoStone => (EGlobalEventType.GetInfernoStone, EGlobalEventType.SpendInfernoStone),
            ECurrencyType.AwakeningPassPoint => (EGlobalEventType.GetAwakeningPassPoint, EGlobalEventType.SpendAwakeningPassPoint),
            _ => (EGlobalEventType.Unknown, EGlobalEventType.Unknown),
        };
        if (spending == EGlobalEventType.Unknown && !Enum.IsDefined(currency))
            Log.Error($"해당 타입은 변환을 지원하지 않습니다. {currency}");
        return isSpendingEvent ? spending : collecting;
    }

    public static bool IsConsumable(this ECurrencyType currency) => currency.GetCurrency() > 0;
    public static int GetCurrency(this ECurrencyType currency) => CurrencyManager.GetCurrencyAmount(currency);

    /// <summary>Empty for those that are never named.</summary>
    public static string ConvertToLocalizedName(this ECurrencyType currency) => currency switch
    {
        ECurrencyType.Meat => "CURRENCY_MEAT",
        ECurrencyType.Amber => "CURRENCY_AMBER",
        ECurrencyType.Gem => "CURRENCY_GEM",
        ECurrencyType.MutantMeat => "CURRENCY_MUTANTMEAT",
        ECurrencyType.Key_Diamond => "KEY_DIA",
        ECurrencyType.Key_Platinum => "KEY_PLATINUM",
        ECurrencyType.Key_Legendary => "KEY_LEGENDARY",
        ECurrencyType.Key_Cosmic => "KEY_COSMIC",
        ECurrencyType.EvolutionStone => "CURRENCY_EVOSTONE",
        ECurrencyType.PurpleAmber => "CURRENCY_PURPLEAMBER",
        ECurrencyType.Lapis => "CURRENCY_LAPIS",
        ECurrencyType.RVSkipTicket => "CURRENCY_RVSKIPTICKET",
        ECurrencyType.GoatBell => "CURRENCY_GOATBELL",
        ECurrencyType.PteroWing => "CURRENCY_PTEROWING",
        ECurrencyType.EasterCandy => "CURRENCY_EASTERCANDY",
        ECurrencyType.EasterPoint => "CURRENCY_EASTERPOINT",
        ECurrencyType.ZuviRushPoint => "CURRENCY_DINORUSHPOINT",
        ECurrencyType.Obsidian => "CURRENCY_OBSIDIAN",
        ECurrencyType.MeteorPoint => "CURRENCY_METEORPOINT",
        ECurrencyType.Ornament => "CURRENCY_ORNAMENT",
        ECurrencyType.ChristmasPoint => "CURRENCY_CHRISTMASPOINT",
        ECurrencyType.DragonStone => "CURRENCY_DRAGONSTONE",
        ECurrencyType.InfernoStone => "CURRENCY_INFERNOSTONE",
        ECurrencyType.AwakeningPassPoint => "CURRENCY_AWAKENINGPASSPOINT",
        _ => "",
    } is { Length: > 0 } key ? key.Locale() : "";
}

public static class CurrencyTypeConvertHelper
{
    public static ECurrencyType ConvertFromTalentCost(ETalentCost cost) => cost switch
    {
        ETalentCost.Meat => ECurrencyType.Meat,
        ETalentCost.Amber => ECurrencyType.Amber,
        ETalentCost.Gem => ECurrencyType.Gem,
        ETalentCost.RV => ECurrencyType.Ads,
        _ => ECurrencyType.Unknown,
    };

    public static ECurrencyType ConvertFromDropItemType(EDropItemType type) => type switch
    {
        EDropItemType.Meat => ECurrencyType.Meat,
        EDropItemType.Amber => ECurrencyType.Amber,
        EDropItemType.Gem => ECurrencyType.Gem,
        EDropItemType.MutantMeat => ECurrencyType.MutantMeat,
        EDropItemType.Lapis => ECurrencyType.Lapis,
        _ => ECurrencyType.Unknown,
    };
}

public static class ResourceTypeExtension
{
    public static EIngameObjectType ConvertToIngameObjectType(this EResourceType type) => type switch
    {
        EResourceType.Meat => EIngameObjectType.Pool_Meat_Small,
        EResourceType.Amber => EIngameObjectType.Pool_Amber,
        EResourceType.Gem => EIngameObjectType.Pool_Gem,
        _ => EIngameObjectType.Unknown,
    };
}
