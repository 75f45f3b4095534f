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

/// <summary>
/// What is true of one currency stands in its row here, and whoever asks something of a currency reads it from there. A new one
/// also needs a place where features have an order or names of their own: what is offered first when it is missing
/// (<see cref="InsufficientCurrencyTypeSelector"/>), videos for it (<see cref="IngameRVManager"/>, <see cref="StaticsIngameRVLimit"/>),
/// and what the makers' reports call it (<see cref="ShopHelper"/> for gifts, and the lists in the folder "analytics").
/// </summary>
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
            Getting = EGlobalEventType.GetMeat,
            Spending = EGlobalEventType.SpendMeat,
            Product = 301,
            SoldIn = EShopCategory.Game_Currency,
            Growth = EStatType.Meat_Acquisition_Up,
            IsInCheeks = true,
            Item = EItemType.Meat,
            Drop = EDropItemType.Meat,
            IsPaidByDrop = true,
            Pool = EIngameObjectType.Pool_Meat_Small,
        },
        [ECurrencyType.Amber] = new("CURRENCY_AMBER", EHomecoming.Paid)
        {
            Getting = EGlobalEventType.GetAmber,
            Spending = EGlobalEventType.SpendAmber,
            Product = 304,
            SoldIn = EShopCategory.Game_Currency,
            IsUnlimited = true,
            Item = EItemType.Amber,
            Drop = EDropItemType.Amber,
            IsPaidByDrop = true,
            Pool = EIngameObjectType.Pool_Amber,
        },
        [ECurrencyType.Gem] = new("CURRENCY_GEM", EHomecoming.Paid)
        {
            Getting = EGlobalEventType.GetJem,
            Spending = EGlobalEventType.SpendJem,
            Product = 113,
            SoldIn = EShopCategory.IAP_Gems,
            IsUnlimited = true,
            Item = EItemType.Gem,
            Drop = EDropItemType.Gem,
            IsPaidByDrop = true,
            Pool = EIngameObjectType.Pool_Gem,
        },
        [ECurrencyType.Claw] = s_none,
        [ECurrencyType.MutantMeat] = new("CURRENCY_MUTANTMEAT", EHomecoming.Grown)
        {
            Getting = EGlobalEventType.GetMutantMeat,
            Spending = EGlobalEventType.SpendMutantMeat,
            Product = 315,
            SoldIn = EShopCategory.Game_Currency,
            Zone = 15,
            Growth = EStatType.Mutant_MutantMeat_Acquisition_Up,
            IsInCheeks = true,
            Item = EItemType.Mutant_Meat,
            Drop = EDropItemType.MutantMeat,
            IsPaidByDrop = true,
            Pool = EIngameObjectType.Pool_Mutant_Meat,
        },
        [ECurrencyType.Ads] = s_none,
        [ECurrencyType.Free] = s_none,
        [ECurrencyType.Key_Diamond] = Key("KEY_DIA"),
        [ECurrencyType.Key_Platinum] = Key("KEY_PLATINUM"),
        [ECurrencyType.Key_Legendary] = Key("KEY_LEGENDARY"),
        [ECurrencyType.Key_Cosmic] = Key("KEY_COSMIC"),
        [ECurrencyType.USD] = s_none,
        [ECurrencyType.EvolutionStone] = new("CURRENCY_EVOSTONE", EHomecoming.Paid)
        {
            Getting = EGlobalEventType.GetEvolutionStone,
            Spending = EGlobalEventType.SpendEvolutionStone,
            Product = 311,
            SoldIn = EShopCategory.Game_Currency_EvoStone,
            Item = EItemType.EvolutionStone,
            Drop = EDropItemType.EvolutionStone,
            Pool = EIngameObjectType.Pool_EvolutionStone,
        },
        [ECurrencyType.PurpleAmber] = new("CURRENCY_PURPLEAMBER", EHomecoming.Paid)
        {
            Getting = EGlobalEventType.GetPurpleAmber,
            Spending = EGlobalEventType.SpendPurpleAmber,
            Product = 307,
            SoldIn = EShopCategory.Game_Currency,
            Zone = 7,
            Item = EItemType.PurpleAmber,
            Drop = EDropItemType.PurpleAmber,
            Pool = EIngameObjectType.Pool_PurpleAmber,
        },
        [ECurrencyType.Lapis] = new("CURRENCY_LAPIS", EHomecoming.Paid)
        {
            Getting = EGlobalEventType.GetLapis,
            Spending = EGlobalEventType.SpendLapis,
            Product = 319,
            SoldIn = EShopCategory.Game_Currency,
            Zone = 17,
            Item = EItemType.Lapis,
            Drop = EDropItemType.Lapis,
            IsPaidByDrop = true,
            Pool = EIngameObjectType.Pool_Lapis,
        },
        [ECurrencyType.RVSkipTicket] = new("CURRENCY_RVSKIPTICKET"),
        [ECurrencyType.GoatBell] = new("CURRENCY_GOATBELL", EHomecoming.OfEvent)
        {
            Item = EItemType.EventItem_GoatBell,
            Drop = EDropItemType.EventItem_GoatBell,
            Pool = EIngameObjectType.Pool_EventItem_GoatBell,
        },
        [ECurrencyType.PteroWing] = new("CURRENCY_PTEROWING", EHomecoming.OfEvent)
        {
            Item = EItemType.EventItem_PteroWing,
            Drop = EDropItemType.EventItem_PteroWing,
            Pool = EIngameObjectType.Pool_EventItem_PteroWing,
        },
        [ECurrencyType.EasterCandy] = new("CURRENCY_EASTERCANDY")
        {
            Getting = EGlobalEventType.Easter_GetCandy,
            Spending = EGlobalEventType.Easter_SpendCandy,
            IsOfEvent = true,
        },
        [ECurrencyType.EasterPoint] = new("CURRENCY_EASTERPOINT")
        {
            Getting = EGlobalEventType.Easter_GetPoint,
            Spending = EGlobalEventType.Easter_SpendPoint,
        },
        [ECurrencyType.ZuviRushPoint] = new("CURRENCY_DINORUSHPOINT")
        {
            Getting = EGlobalEventType.GetZuviRushPoint,
            Spending = EGlobalEventType.SpendZuviRushPoint,
        },
        [ECurrencyType.Obsidian] = new("CURRENCY_OBSIDIAN")
        {
            Getting = EGlobalEventType.Easter_GetObsidian,
            Spending = EGlobalEventType.Easter_SpendObsidian,
            IsOfEvent = true,
        },
        [ECurrencyType.MeteorPoint] = new("CURRENCY_METEORPOINT")
        {
            Getting = EGlobalEventType.Easter_GetMeteorPoint,
            Spending = EGlobalEventType.Easter_SpendMeteorPoint,
        },
        [ECurrencyType.Ornament] = new("CURRENCY_ORNAMENT")
        {
            Getting = EGlobalEventType.Easter_GetOrnament,
            Spending = EGlobalEventType.Easter_SpendOrnament,
            IsOfEvent = true,
        },
        [ECurrencyType.ChristmasPoint] = new("CURRENCY_CHRISTMASPOINT")
        {
            Getting = EGlobalEventType.Easter_GetChristmasPoint,
            Spending = EGlobalEventType.Easter_SpendChristmasPoint,
        },
        [ECurrencyType.DragonStone] = new("CURRENCY_DRAGONSTONE")
        {
            Getting = EGlobalEventType.GetDragonStone,
            Spending = EGlobalEventType.SpendDragonStone,
            IsOfEvent = true,
        },
        [ECurrencyType.InfernoStone] = new("CURRENCY_INFERNOSTONE")
        {
            Getting = EGlobalEventType.GetInfernoStone,
            Spending = EGlobalEventType.SpendInfernoStone,
            IsOfEvent = true,
        },
        [ECurrencyType.AwakeningPassPoint] = new("CURRENCY_AWAKENINGPASSPOINT")
        {
            Getting = EGlobalEventType.GetAwakeningPassPoint,
            Spending = EGlobalEventType.SpendAwakeningPassPoint,
        },
        [ECurrencyType.AwakeningTicket] = s_none,
        [ECurrencyType.Dragonfly_Liquid_01] = Part(
            EItemType.Dragonfly_Liquid_01,
            EDropItemType.Dragonfly_Liquid_01,
            EIngameObjectType.Pool_Dragonfly_Liquid_01
        ),
        [ECurrencyType.Dragonfly_Liquid_02] = Part(
            EItemType.Dragonfly_Liquid_02,
            EDropItemType.Dragonfly_Liquid_02,
            EIngameObjectType.Pool_Dragonfly_Liquid_02
        ),
        [ECurrencyType.Dragonfly_Liquid_03] = Part(
            EItemType.Dragonfly_Liquid_03,
            EDropItemType.Dragonfly_Liquid_03,
            EIngameObjectType.Pool_Dragonfly_Liquid_03
        ),
        [ECurrencyType.Fin_01] = Part(EItemType.Fin_01, EDropItemType.Fin_01, EIngameObjectType.Pool_Fin_01),
        [ECurrencyType.Fin_02] = Part(EItemType.Fin_02, EDropItemType.Fin_02, EIngameObjectType.Pool_Fin_02),
        [ECurrencyType.Fin_03] = Part(EItemType.Fin_03, EDropItemType.Fin_03, EIngameObjectType.Pool_Fin_03),
    };

    /// <summary>What is counted when it is collected or spent. Unknown: nothing.</summary>
    public EGlobalEventType Getting { get; private init; } = EGlobalEventType.Unknown;
    public EGlobalEventType Spending { get; private init; } = EGlobalEventType.Unknown;

    /// <summary>With which the shop sells it. -1: nobody does.</summary>
    public int Product { get; private init; } = -1;

    /// <summary>Among what the shop lists it. Unknown: nowhere.</summary>
    public EShopCategory SoldIn { get; private init; } = EShopCategory.Unknown;

    /// <summary>Where it is found first; nobody sells it before. 0: it is known from the beginning.</summary>
    public int Zone { get; private init; }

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

    /// <summary>As it lies in the field.</summary>
    public EItemType Item { get; private init; } = EItemType.Unknown;
    public EDropItemType Drop { get; private init; } = EDropItemType.None;

    /// <summary>Picking the drop up gives the currency itself.</summary>
    public bool IsPaidByDrop { get; private init; }
    public EIngameObjectType Pool { get; private init; } = EIngameObjectType.Unknown;

    public static CurrencyKind Of(ECurrencyType currency) => All.GetValueOrDefault(currency, s_none);

    /// <summary>None: it is no currency.</summary>
    public static (ECurrencyType Currency, CurrencyKind Kind)? Of(EItemType item)
    {
        foreach (var (currency, kind) in All)
            if (kind.Item == item && item != EItemType.Unknown)
                return (currency, kind);
        return null;
    }

    /// <summary>For the stations.</summary>
    private static CurrencyKind Part(EItemType item, EDropItemType drop, EIngameObjectType pool) =>
        new("")
        {
            Item = item,
            Drop = drop,
            Pool = pool,
            IsOnlyCarried = true,
        };

    private static CurrencyKind Key(string nameKey) =>
        new(nameKey) { Getting = EGlobalEventType.GetKey, Spending = EGlobalEventType.SpendKey };
}
