namespace Tallgrove.Player;

/// <summary>What becomes of a currency that is carried home.</summary>
public enum EHomecoming
{
    /// <summary>It stays with who carries it, such as parts for a station.</summary>
    Stays,
    Paid,

    /// <summary>Paid with the player's bonus for it.</summary>
    Grown,

    /// <summary>Paid as the hunting event says.</summary>
    OfEvent,
}

/// <summary>All that is true of one currency stands in its row here. Whoever asks something of a currency reads it from there.</summary>
/// <param name="NameKey">Empty for those that are never named.</param>
public sealed record CurrencyKind(string NameKey, EHomecoming Homecoming = EHomecoming.Stays)
{
    private static readonly CurrencyKind s_none = new("");

    /// <summary>A row for each currency, in their order.</summary>
    public static readonly OrderedDictionary<ECurrencyType, CurrencyKind> All = new()
    {
        [ECurrencyType.Unknown] = s_none,
        [ECurrencyType.Meat] = new("CURRENCY_MEAT", EHomecoming.Grown)
        {
            Getting = EGlobalEventType.GetMeat, Spending = EGlobalEventType.SpendMeat, Product = 301, Growth = EStatType.Meat_Acquisition_Up, IsInCheeks = true,
            Item = EItemType.Meat, Drop = EDropItemType.Meat, IsPaidByDrop = true, Pool = EIngameObjectType.Pool_Meat_Small,
        },
        [ECurrencyType.Amber] = new("CURRENCY_AMBER", EHomecoming.Paid)
        {
            Getting = EGlobalEventType.GetAmber, Spending = EGlobalEventType.SpendAmber, Product = 304, IsUnlimited = true,
            Item = EItemType.Amber, Drop = EDropItemType.Amber, IsPaidByDrop = true, Pool = EIngameObjectType.Pool_Amber,
        },
        [ECurrencyType.Gem] = new("CURRENCY_GEM", EHomecoming.Paid)
        {
            Getting = EGlobalEventType.GetJem, Spending = EGlobalEventType.SpendJem, Product = 113, IsUnlimited = true,
            Item = EItemType.Gem, Drop = EDropItemType.Gem, IsPaidByDrop = true, Pool = EIngameObjectType.Pool_Gem,
        },
        [ECurrencyType.Claw] = s_none,
        [ECurrencyType.MutantMeat] = new("CURRENCY_MUTANTMEAT", EHomecoming.Grown)
        {
            Getting = EGlobalEventType.GetMutantMeat, Spending = EGlobalEventType.SpendMutantMeat, Product = 315, Growth = EStatType.Mutant_MutantMeat_Acquisition_Up,
            IsInCheeks = true, Drop = EDropItemType.MutantMeat, IsPaidByDrop = true,
        },
        [ECurrencyType.Ads] = s_none,
        [ECurrencyType.Free] = s_none,
        [ECurrencyType.Key_Diamond] = Key("KEY_DIA"),
        [ECurrencyType.Key_Platinum] = Key("KEY_PLATINUM"),
        [ECurrencyType.Key_Legendary] = Key("KEY_LEGENDARY"),
        [ECurrencyType.Key_Cosmic] = Key("KEY_COSMIC"),
        [ECurrencyType.USD] = s_none,
        [ECurrencyType.EvolutionStone] = new("CURRENCY_EVOSTONE", EHomecoming.Paid)
            { Getting = EGlobalEventType.GetEvolutionStone, Spending = EGlobalEventType.SpendEvolutionStone, Product = 311, Drop = EDropItemType.EvolutionStone },
        [ECurrencyType.PurpleAmber] = new("CURRENCY_PURPLEAMBER", EHomecoming.Paid)
            { Getting = EGlobalEventType.GetPurpleAmber, Spending = EGlobalEventType.SpendPurpleAmber, Product = 307, Drop = EDropItemType.PurpleAmber },
        [ECurrencyType.Lapis] = new("CURRENCY_LAPIS", EHomecoming.Paid)
            { Getting = EGlobalEventType.GetLapis, Spending = EGlobalEventType.SpendLapis, Product = 319, Drop = EDropItemType.Lapis, IsPaidByDrop = true },
        [ECurrencyType.RVSkipTicket] = new("CURRENCY_RVSKIPTICKET"),
        [ECurrencyType.GoatBell] = new("CURRENCY_GOATBELL", EHomecoming.OfEvent) { Drop = EDropItemType.EventItem_GoatBell },
        [ECurrencyType.PteroWing] = new("CURRENCY_PTEROWING", EHomecoming.OfEvent) { Drop = EDropItemType.EventItem_PteroWing },
        [ECurrencyType.EasterCandy] = new("CURRENCY_EASTERCANDY")
            { Getting = EGlobalEventType.Easter_GetCandy, Spending = EGlobalEventType.Easter_SpendCandy, IsOfEvent = true },
        [ECurrencyType.EasterPoint] = new("CURRENCY_EASTERPOINT") { Getting = EGlobalEventType.Easter_GetPoint, Spending = EGlobalEventType.Easter_SpendPoint },
        [ECurrencyType.ZuviRushPoint] = new("CURRENCY_DINORUSHPOINT") { Getting = EGlobalEventType.GetZuviRushPoint, Spending = EGlobalEventType.SpendZuviRushPoint },
        [ECurrencyType.Obsidian] = new("CURRENCY_OBSIDIAN")
            { Getting = EGlobalEventType.Easter_GetObsidian, Spending = EGlobalEventType.Easter_SpendObsidian, IsOfEvent = true },
        [ECurrencyType.MeteorPoint] = new("CURRENCY_METEORPOINT") { Getting = EGlobalEventType.Easter_GetMeteorPoint, Spending = EGlobalEventType.Easter_SpendMeteorPoint },
        [ECurrencyType.Ornament] = new("CURRENCY_ORNAMENT")
            { Getting = EGlobalEventType.Easter_GetOrnament, Spending = EGlobalEventType.Easter_SpendOrnament, IsOfEvent = true },
        [ECurrencyType.ChristmasPoint] = new("CURRENCY_CHRISTMASPOINT")
            { Getting = EGlobalEventType.Easter_GetChristmasPoint, Spending = EGlobalEventType.Easter_SpendChristmasPoint },
        [ECurrencyType.DragonStone] = new("CURRENCY_DRAGONSTONE")
            { Getting = EGlobalEventType.GetDragonStone, Spending = EGlobalEventType.SpendDragonStone, IsOfEvent = true },
        [ECurrencyType.InfernoStone] = new("CURRENCY_INFERNOSTONE")
            { Getting = EGlobalEventType.GetInfernoStone, Spending = EGlobalEventType.SpendInfernoStone, IsOfEvent = true },
        [ECurrencyType.AwakeningPassPoint] = new("CURRENCY_AWAKENINGPASSPOINT")
            { Getting = EGlobalEventType.GetAwakeningPassPoint, Spending = EGlobalEventType.SpendAwakeningPassPoint },
        [ECurrencyType.AwakeningTicket] = s_none,
        [ECurrencyType.Dragonfly_Liquid_01] = new("") { Drop = EDropItemType.Dragonfly_Liquid_01, IsOnlyCarried = true },
        [ECurrencyType.Dragonfly_Liquid_02] = new("") { Drop = EDropItemType.Dragonfly_Liquid_02, IsOnlyCarried = true },
        [ECurrencyType.Dragonfly_Liquid_03] = new("") { Drop = EDropItemType.Dragonfly_Liquid_03, IsOnlyCarried = true },
        [ECurrencyType.Fin_01] = new("") { Drop = EDropItemType.Fin_01, IsOnlyCarried = true },
        [ECurrencyType.Fin_02] = new("") { Drop = EDropItemType.Fin_02, IsOnlyCarried = true },
        [ECurrencyType.Fin_03] = new("") { Drop = EDropItemType.Fin_03, IsOnlyCarried = true },
    };

    /// <summary>What is counted when it is collected or spent. Unknown: nothing.</summary>
    public EGlobalEventType Getting { get; private init; } = EGlobalEventType.Unknown;
    public EGlobalEventType Spending { get; private init; } = EGlobalEventType.Unknown;

    /// <summary>Where the shop sells it. -1: nowhere.</summary>
    public int Product { get; private init; } = -1;

    /// <summary>The player's bonus for carrying it home.</summary>
    public EStatType? Growth { get; private init; }

    /// <summary>Shares the player's cheeks with the others of this kind.</summary>
    public bool IsInCheeks { get; private init; }

    /// <summary>As much of it as there is can be carried.</summary>
    public bool IsUnlimited { get; private init; }

    /// <summary>There is no balance of it: whatever the player gets goes to what is carried.</summary>
    public bool IsOnlyCarried { get; private init; }

    /// <summary>Goes when its event is over.</summary>
    public bool IsOfEvent { get; private init; }

    public EItemType Item { get; private init; } = EItemType.Unknown;
    public EDropItemType Drop { get; private init; } = EDropItemType.None;

    /// <summary>Picking the drop up gives the currency itself.</summary>
    public bool IsPaidByDrop { get; private init; }
    public EIngameObjectType Pool { get; private init; } = EIngameObjectType.Unknown;

    public static CurrencyKind Of(ECurrencyType currency) => All.GetValueOrDefault(currency, s_none);

    private static CurrencyKind Key(string nameKey) => new(nameKey) { Getting = EGlobalEventType.GetKey, Spending = EGlobalEventType.SpendKey };
}
