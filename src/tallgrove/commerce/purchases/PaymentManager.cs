using Catalogue = Corvane.LaunchOps.IAP_v2.DataBase;

namespace Tallgrove.Commerce;

/// <summary>
/// The way to the store: starts it when it is needed, sells nothing to versions that are too old, and tells the makers of each sale.
/// </summary>
public static class PaymentManager
{
    private static readonly LogClassPrinter _logPrinter = new("IAP.PaymentManager", "#55aacc");

    public static void Initialize(Action<bool> doneCallback)
    {
        if (IapManager.IsInitialized)
            doneCallback(true);
        else
            IapManager.Init(Catalogue.Items, doneCallback);
    }

    /// <param name="callback">Whether it has been paid for. True may still come after false.</param>
    public static void Purchase(PurchaseItem item, Action<bool> callback)
    {
        if (IsUpdateNeeded(out var link))
            AppUpdateNotifyManager.ShowPopup(
                RemoteConfig.MVF_ON.RemoteConfigAsString() == "1",
                result =>
                {
                    callback(false);
                    if (result != AppUpdateNotifyManager.EResult.NotNow)
                        Application.OpenLink(link);
                }
            );
        else
            WhenReady(
                item.ProductId,
                () =>
                    IapManager.BuyProductID(
                        item.ProductId,
                        isPurchased =>
                        {
                            _logPrinter.Log(nameof(Purchase), $"productId: {item.ProductId},  isPurchased: {isPurchased}");
                            callback(isPurchased);
                        }
                    ),
                () => callback(false)
            );
    }

    /// <param name="callback">False: the store knows without being asked, or nobody can ask it.</param>
    public static void Restore(Action<bool> callback) =>
        WhenReady(nameof(Restore), () => IapManager.RestorePurchases(callback), () => callback(false));

    private static void WhenReady(string what, Action ask, Action fail) =>
        Initialize(isReady =>
        {
            if (isReady)
            {
                ask();
                return;
            }
            _logPrinter.Warning(nameof(Initialize), $"Failed to initialize IapManager. {what}");
            fail();
        });

    private static bool IsUpdateNeeded(out string link)
    {
        link = RemoteConfig.USPATH_A.RemoteConfigAsString();
        return RemoteConfig.IAP_CIS.RemoteConfigAsString() is not ("" or "0") and var least
            && link is not ("" or "0")
            && FirstSelector.CompareVersions(Application.Version, least) < 0
            && !AppUpdateNotifyManager.IsIBID(Device.Id);
    }

    /// <summary>Whoever takes an order in tells of it: the store's own answer may never come.</summary>
    public static void TellSale(PaidOrder order)
    {
        if (Catalogue.Items.FirstOrDefault(item => item.ProductId == order.ProductId) is { } item)
            AnalyticsHelper.Payment.SendEvent_Purchase(
                new($"{item.CategoryEnum}", item.ProductId, item.AdjustToken, "USD", item.Price, order.Receipt)
            );
    }
}
