using System.Globalization;
using Corvane.Core;

namespace Tallgrove.Analytics;

/// <param name="TokenId">By which the advertisers know the sale.</param>
/// <param name="Receipt">The store's proof. It never enters the log.</param>
public sealed record PaymentPurchaseInfo(
    string ProductCategory,
    string ProductId,
    string TokenId,
    string CurrencyCode,
    string DollerPrice,
    string Receipt
);

/// <summary>What was paid with money.</summary>
public sealed class PaymentEventSender
{
    private const string FILE_NAME_USED_TRANSACTION_ID_SET = "a3_am_pes";

    private static readonly LogClassPrinter s_log = new("AnalyticsV3.PaymentEvent.Sender", "#5588ff");

    public static event Action<PaymentPurchaseInfo>? OnPurchaseSuccess;

    private readonly AnalyticsStringParamList _texts = new();
    private HashSet<string>? _usedTransactionIdSet;

    static PaymentEventSender() => Restart.Register(() => OnPurchaseSuccess = null);

    /// <summary>Counts each transaction of the store once, also over restarts. From the first one on the player is a paying one.</summary>
    public void Purchase(PaymentPurchaseInfo info)
    {
        if (GetTransactionId(info.Receipt) is { Length: > 0 } id && !IsNew(id))
        {
            s_log.Log(nameof(Purchase), "Already purchased payload");
            return;
        }
        User.PurchaseCount++;
        if (float.TryParse(info.DollerPrice, NumberStyles.Float, CultureInfo.InvariantCulture, out var price))
            User.TotalIapRev += price;
        User.Save();
        Send("iap_purchase", info);
        Guard.TellAll(OnPurchaseSuccess, info);
    }

    public void VerbosePurchase(PaymentPurchaseInfo info) => Send("verbose_purchase", info);

    private void Send(string name, PaymentPurchaseInfo info)
    {
        _texts.Clear();
        _texts.Add("currency", info.CurrencyCode);
        _texts.Add("amount", info.DollerPrice);
        _texts.Add("product_category", info.ProductCategory);
        _texts.Add("product_name", info.ProductId);
        _texts.Add("product_id", info.ProductId);
        EventTargets.Send(EEventTarget.All, name, new(_texts));
    }

    /// <summary>Empty when the store gives none: then nobody can tell two sales apart.</summary>
    private static string GetTransactionId(string receipt) => SaveDataJsonReader.Parse(receipt, out _).Text("TransactionID");

    private bool IsNew(string transactionId)
    {
        _usedTransactionIdSet ??=
        [
            .. FileSaveUtil.Load(FILE_NAME_USED_TRANSACTION_ID_SET).Split(',', StringSplitOptions.RemoveEmptyEntries),
        ];
        if (!_usedTransactionIdSet.Add(transactionId))
            return false;
        FileSaveUtil.Save(FILE_NAME_USED_TRANSACTION_ID_SET, string.Join(',', _usedTransactionIdSet));
        return true;
    }
}
