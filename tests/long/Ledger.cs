using System.Globalization;
using System.Text.Json;

namespace Tallgrove.Tests.Long;

/// <summary>What a player owns and has done at one moment: what a kill may not take, and what it may not give twice.</summary>
internal sealed record Ledger(
    int Second,
    int Level,
    int Experience,
    int Quests,
    int Eggs,
    int Houses,
    int Upgrades,
    int Tricks,
    int Friends,
    int Amber,
    int Meat,
    int Cheeks,
    int Gems,
    int Bought,
    int Paid
)
{
    private const string MARK = "LEDGER ";

    public static Ledger Now(double second) =>
        new(
            (int)second,
            UserManager.Level,
            UserManager.LevelData is var level && level.CurrExp < level.MaxExp ? level.CurrExp : 0, // all of it has just become a level
            Count(EGlobalEventType.CompleteQuest),
            Count(EGlobalEventType.OpenFieldEgg),
            DataBase.GetValues<BuildingData>().Count(static building => BuildingManager.IsBuildingActive(building.id)),
            AbilityManager.GetLevelByCategory(EAbilityCategory.Normal),
            AbilityManager.GetLevelByCategory(EAbilityCategory.Special),
            AllyManagementManager.AllyLevelSum,
            ECurrencyType.Amber.GetCurrency(),
            ECurrencyType.Meat.GetCurrency(),
            UserManager.GetCargoAmount(ECurrencyType.Meat),
            ECurrencyType.Gem.GetCurrency(),
            Shopper.CountBought(),
            Count(EGlobalEventType.PurchaseIAP)
        );

    private static int Count(EGlobalEventType type) => EventCollector.GetEventCount(type);

    public static string WriteTime(DateTime time) => time.ToString("O", CultureInfo.InvariantCulture);

    public static DateTime ReadTime(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);

    public string ToLine() => MARK + JsonSerializer.Serialize(this);

    /// <summary>None: the line says something else, or a kill has cut it off.</summary>
    public static Ledger? Read(string line) =>
        line.StartsWith(MARK, StringComparison.Ordinal) && line.EndsWith('}')
            ? JsonSerializer.Deserialize<Ledger>(line[MARK.Length..])
            : null;

    /// <summary>Nothing that only ever grows is smaller than it was then.</summary>
    public bool HasAllOf(Ledger then) =>
        Level >= then.Level
        && Quests >= then.Quests
        && Eggs >= then.Eggs
        && Houses >= then.Houses
        && Upgrades >= then.Upgrades
        && Tricks >= then.Tricks
        && Friends >= then.Friends
        && Bought >= then.Bought
        && Paid >= then.Paid;

    public bool HasBitesOf(Ledger then) => Level > then.Level || Level == then.Level && Experience >= then.Experience;

    /// <summary>Whoever has as much as at that moment has also paid for it.</summary>
    public bool IsPaidAs(Ledger then) =>
        (Upgrades, Tricks, Friends, Houses, Amber, Meat, Gems, Bought)
            == (then.Upgrades, then.Tricks, then.Friends, then.Houses, then.Amber, then.Meat, then.Gems, then.Bought)
        && Cheeks <= then.Cheeks;

    /// <summary>
    /// Written in the middle of a purchase: what was paid is gone and what was bought is not there, or the other way round.
    /// </summary>
    public bool IsHalfOf(Ledger before, Ledger after) =>
        after.HasSpentSince(before)
        && after.HasGrownSince(before)
        && (HasSpentSince(before) ? !HasGrownSince(before) && Bought == before.Bought : HasGrownSince(before));

    private bool HasSpentSince(Ledger then) => Amber < then.Amber || Meat < then.Meat || Gems < then.Gems;

    /// <summary>By something that costs what the game brings. The shop also gives for money and for nothing.</summary>
    private bool HasGrownSince(Ledger then) =>
        Upgrades > then.Upgrades || Tricks > then.Tricks || Friends > then.Friends || Houses > then.Houses;
}
