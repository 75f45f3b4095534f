using System.Text.Json.Nodes;
using Corvane.Core;
using Catalogue = Corvane.LaunchOps.IAP_v2.DataBase;

namespace Tallgrove.Commerce;

/// <summary>Something that the player owns. Only subscriptions have dates.</summary>
public sealed record PurchasedInfo(
    EProductCategory CategoryEnum,
    EProductName NameEnum,
    DateTime PurchaseDateTime = default,
    DateTime ExpireDateTime = default
)
{
    public bool IsExpired => CategoryEnum == EProductCategory.Subscription && ExpireDateTime <= DateTimeHelper.UtcNow;
}

/// <summary>What the player owns is also kept here, for when the store does not answer.</summary>
public static partial class PurchaseHelper
{
    private const string FILE_NAME = "iapv2_ph";
    private const string CATEGORY = "c";
    private const string INFOS = "is";
    private const string JNN_CATEGORY = "p_ct";
    private const string JNN_NAME = "p_nm";
    private const string JNN_CURRENCYCODE = "p_cc";
    private const string JNN_ISEXPIRED = "s_ie";
    private const string JNN_EXPIREDATE = "s_ed";
    private const string JNN_PURCHASEDATE = "s_pd";
    private const float LONGEST_RESTORE = 5;

    private static Dictionary<EProductName, PurchasedInfo>? _purchasedInfoSet;
    private static Action? s_whenRestored;

    /// <summary>The store has said since the start what the player owns.</summary>
    public static bool IsRestored { get; private set; }

    /// <summary>All that lasts, by whatever way it came to the player.</summary>
    public static IReadOnlyCollection<PurchasedInfo> PurchasedInfos => Record.Values;

    private static Dictionary<EProductName, PurchasedInfo> Record => _purchasedInfoSet ??= LoadFromLocal();

    /// <summary>What can be used up is never owned, and a subscription only until it ends.</summary>
    public static bool IsPurchasedItemAfterRestored(EProductCategory category, EProductName name) =>
        Record.TryGetValue(name, out var info) && info.CategoryEnum == category && !info.IsExpired;

    /// <summary>Asks the store what the player owns, once after each start.</summary>
    /// <param name="doneCallback">Once, after a few seconds even if the store is silent.</param>
    /// <param name="forced">Also when it has answered before.</param>
    public static void TryRestore(Action? doneCallback, bool forced = false)
    {
        if (IsRestored && !forced)
        {
            doneCallback?.Invoke();
            return;
        }
        var isAsked = s_whenRestored is not null;
        s_whenRestored += doneCallback ?? (static () => { });
        if (isAsked)
            return;
        var isAnswered = false;
        PaymentManager.Restore(_ =>
        {
            (isAnswered, IsRestored) = (true, IapManager.IsInitialized);
            CompareWithStore();
            Guard.TellOnce(ref s_whenRestored);
        });
        if (!isAnswered)
            App.Coroutine(Co_GiveUp(LONGEST_RESTORE, () => isAnswered, static () => Guard.TellOnce(ref s_whenRestored)));
    }

    /// <summary>The player's data are wiped. What the store knows comes back with the next restore.</summary>
    public static void ForcedClearCachedInfos()
    {
        _purchasedInfoSet = [];
        IsRestored = false;
    }

    /// <summary>Subscriptions lapse. What was bought for good stays, also when the player has signed out of the store.</summary>
    private static void CompareWithStore()
    {
        if (!IapManager.IsInitialized)
            return;
        var before = Record.Values.ToArray();
        foreach (var item in Catalogue.Items)
            if (item.CategoryEnum != EProductCategory.Consumable && Ask(item) is { IsExpired: false } info)
                Record[item.NameEnum] = info;
            else if (item.CategoryEnum == EProductCategory.Subscription)
                Record.Remove(item.NameEnum);
        if (!before.SequenceEqual(Record.Values))
            SaveToLocal();
    }

    private static void AddPurchasedInfo(PurchaseItem item)
    {
        if (item.CategoryEnum == EProductCategory.Consumable)
            return;
        var info = Ask(item);
        if (info is null && item.CategoryEnum == EProductCategory.Nonconsumable)
            info = new PurchasedInfo(item.CategoryEnum, item.NameEnum);
        if (info is null)
            return;
        Record[item.NameEnum] = info;
        SaveToLocal();
    }

    private static PurchasedInfo? Ask(PurchaseItem item)
    {
        if (!IapManager.HasProductID(item.ProductId))
            return null;
        if (item.CategoryEnum != EProductCategory.Subscription)
            return new PurchasedInfo(item.CategoryEnum, item.NameEnum);
        if (!IapManager.TryGetSubscriptionInfo(item.ProductId, out var dates) || dates.IsExpired)
            return null;
        return new PurchasedInfo(item.CategoryEnum, item.NameEnum, dates.PurchaseDate, dates.ExpireDate);
    }

    // ---- the file

    private static Dictionary<EProductName, PurchasedInfo> LoadFromLocal()
    {
        var record = new Dictionary<EProductName, PurchasedInfo>();
        var infos = SaveDataJsonReader.ReadOldList(FILE_NAME, nameof(PurchaseHelper)).SelectMany(static group => group.Array(INFOS));
        foreach (var one in infos)
            if (
                Enum.TryParse<EProductCategory>(one.Text(JNN_CATEGORY), out var category)
                && Enum.TryParse<EProductName>(one.Text(JNN_NAME), out var name)
            )
                record[name] = new PurchasedInfo(category, name, one.Date(JNN_PURCHASEDATE), one.Date(JNN_EXPIREDATE));
        return record;
    }

    private static void SaveToLocal()
    {
        var groups = Record
            .Values.GroupBy(static info => info.CategoryEnum)
            .Select(static infos => new JsonObject { [CATEGORY] = $"{infos.Key}", [INFOS] = new JsonArray([.. infos.Select(ToJson)]) });
        FileSaveUtil.Save(FILE_NAME, SaveDataJsonWriter.ToSaveJson(new JsonArray([.. groups])));
    }

    private static JsonObject ToJson(PurchasedInfo info)
    {
        var node = new JsonObject
        {
            [JNN_CATEGORY] = $"{info.CategoryEnum}",
            [JNN_NAME] = $"{info.NameEnum}",
            [JNN_CURRENCYCODE] = "usd",
        };
        if (info.CategoryEnum == EProductCategory.Subscription)
        {
            node[JNN_ISEXPIRED] = info.IsExpired ? "1" : "0";
            node[JNN_EXPIREDATE] = info.ExpireDateTime.ToDocumentText();
            node[JNN_PURCHASEDATE] = info.PurchaseDateTime.ToDocumentText();
        }
        return node;
    }
}
