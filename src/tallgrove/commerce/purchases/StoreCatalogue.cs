/*
 * Turns the rows of text in ROWS into the table of products, once, while the static fields are set
 * up. CollectItems splits the rows, Parse reads kind, currency, name and price out of each product
 * id, and what passes goes into s_items under its kind and name. Items and TryGetItem only read
 * that table. The static fields build on one another, so their order counts.
 */
using System.Collections.Frozen;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Corvane.LaunchOps.IAP_v2;

/// <summary>
/// Everything that the player's store sells, by kind and name. A product's name in the store tells its kind, currency, name and price.
/// Files that also use the game's tables import it as "Catalogue".
/// </summary>
public static partial class DataBase
{
    public const string PackageName = "io.corvane.tallgrove";
    public const string PackageNameShort = "tallgrove";

    /// <summary>Names in the store that are not those of <see cref="EProductName"/>.</summary>
    private static readonly Dictionary<string, EProductName> s_otherNames = new()
    {
        ["sp9noads30d1"] = EProductName.NoAdsAll_30Days_1,
        ["sp9noads30d2"] = EProductName.NoAdsAll_30Days_2,
        ["sp9noads30d3"] = EProductName.NoAdsAll_30Days_3,
        ["sp9noads30d4"] = EProductName.NoAdsAll_30Days_4,
        ["sp9noadsoff30d1"] = EProductName.NoAdsAll_30Days_Off_1,
        ["sp9noadsoff30d2"] = EProductName.NoAdsAll_30Days_Off_2,
        ["sp9noadsoff30d3"] = EProductName.NoAdsAll_30Days_Off_3,
        ["sp9noadsoff30d4"] = EProductName.NoAdsAll_30Days_Off_4,
        ["sp9noads1"] = EProductName.NoAdsAll_1,
        ["sp9noads2"] = EProductName.NoAdsAll_2,
        ["sp9noads3"] = EProductName.NoAdsAll_3,
        ["sp9noads4"] = EProductName.NoAdsAll_4,
        ["sp9noadsoff1"] = EProductName.NoAdsAll_Off_1,
        ["sp9noadsoff2"] = EProductName.NoAdsAll_Off_2,
        ["sp9noadsoff3"] = EProductName.NoAdsAll_Off_3,
        ["sp9noadsoff4"] = EProductName.NoAdsAll_Off_4,
        ["ctpack3d1"] = EProductName.ctpack3_1,
        ["ctpack5d1"] = EProductName.ctpack5_1,
        ["ctpack6d1"] = EProductName.ctpack6_1,
        ["ctpack7d1"] = EProductName.ctpack7_1,
        ["ctpack8d1"] = EProductName.ctpack8_1,
    };

    /// <summary>
    /// An id's price must end in one of these: "4.99" passes, "5.00" drops the row.
    /// </summary>
    private static readonly string[] s_validPrices = [".33", ".66", ".99"];
    /// <summary>
    /// A value with an entry in s_otherNames is found by that name alone: "sp9noads1" gives
    /// NoAdsAll_1, while "NoAdsAll_1" gives nothing. Upper and lower case must match.
    /// </summary>
    private static readonly FrozenDictionary<string, EProductName> s_names = Enum.GetValues<EProductName>()
        .Where(static name => name != EProductName.Unknown && !s_otherNames.ContainsValue(name))
        .Select(static name => KeyValuePair.Create(name.ToString(), name))
        .Concat(s_otherNames)
        .ToFrozenDictionary();

    /// <summary>
    /// Must stay below s_validPrices and s_names: static fields are set in the order they are
    /// written, and Parse reads both.
    /// </summary>
    private static readonly Dictionary<(EProductCategory, EProductName), PurchaseItem> s_items = CollectItems(ROWS);

    public static IReadOnlyCollection<PurchaseItem> Items => s_items.Values;

    /// <summary>
    /// Kind and name must both match; the right name under another kind is not found.
    /// </summary>
    public static bool TryGetItem(EProductCategory category, EProductName name, [NotNullWhen(true)] out PurchaseItem? item) =>
        s_items.TryGetValue((category, name), out item);

    /// <summary>A row that makes no sense is left out, with one line.</summary>
    internal static Dictionary<(EProductCategory, EProductName), PurchaseItem> CollectItems(string rows)
    {
        // Of two rows with the same kind and name, the later one replaces the earlier.
        var items = new Dictionary<(EProductCategory, EProductName), PurchaseItem>();
        foreach (var row in rows.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            // Id, token and, if wanted, a kind, with exactly one space between: a second space
            // makes an empty word, and the token counts as missing.
            var words = row.Split(' ');
            if (Parse(words[0], words.ElementAtOrDefault(1) ?? "", words.ElementAtOrDefault(2), out var item) is { } fault)
                Log.Error($"[IAP_v2.DataBase - CollectItems] {row}: {fault}");
            else
                items[(item!.CategoryEnum, item.NameEnum)] = item;
        }
        return items;
    }

    /// <returns>What is wrong with it.</returns>
    private static string? Parse(string productId, string adjustToken, string? soldAs, out PurchaseItem? item)
    {
        // Stays null on every fault. Item is set just when the result is null, and CollectItems
        // relies on that.
        item = null;
        // Where the part after the package name and its dot begins. For
        // "tallgrove.con.usd.ctpack3d1_4.99" that is 10, the last underscore is at 27, and
        // "con.usd.ctpack3d1" lies between them.
        var start =
            productId.StartsWith($"{PackageName}.", StringComparison.Ordinal) ? PackageName.Length + 1
            : productId.StartsWith($"{PackageNameShort}.", StringComparison.Ordinal) ? PackageNameShort.Length + 1
            : -1;
        if (start < 0)
            return "invalid product id.";
        if (adjustToken.Length == 0)
            return "adjust token is null or empty";
        // The last underscore, as a name may have some of its own. Without any, this is -1 and so
        // below start.
        var end = productId.LastIndexOf('_');
        if (end < start)
            return "not found price infomation.";
        var price = productId[(end + 1)..];
        // The ending alone would let "x.99" through, so the whole must also be a number. Signs,
        // spaces and thousands separators are refused.
        if (
            !Array.Exists(s_validPrices, price.EndsWith)
            || !decimal.TryParse(price, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out _)
        )
            return $"failed to parse price. priceStr: {price}";
        // Further parts after the name are allowed and ignored.
        if (productId[start..end].Split('.') is not [var category, var currency, var name, ..])
            return $"invlaid infomation. infomation: {productId[start..end]}";
        // The row's third word, when there is one, overrules the kind written in the id.
        if (ParseCategory(soldAs ?? category) is not (not EProductCategory.Unknown and var categoryEnum))
            return $"invlaid product category. category: {soldAs ?? category}";
        if (!currency.Equals("usd", StringComparison.OrdinalIgnoreCase))
            return $"not supported currency code. code: {currency}";
        if (!s_names.TryGetValue(name, out var nameEnum))
            return $"invalid product name. name: {name}";
        item = new PurchaseItem(categoryEnum, nameEnum, productId, price, adjustToken);
        return null;
    }

    /// <summary>
    /// Unlike the currency, these codes must be in lower case. Anything else becomes Unknown, which
    /// Parse refuses.
    /// </summary>
    private static EProductCategory ParseCategory(string code) =>
        code switch
        {
            "con" => EProductCategory.Consumable,
            "non" => EProductCategory.Nonconsumable,
            "sub" => EProductCategory.Subscription,
            _ => EProductCategory.Unknown,
        };
}
