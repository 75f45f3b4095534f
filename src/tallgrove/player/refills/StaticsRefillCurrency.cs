/*
 * Wraps the raw refill table in definitions that the refill manager reads: how often to pay, what,
 * how much and up to which cap. The currency and the registration mode are converted once, when a
 * definition is built.
 */
namespace Tallgrove.Player;

public enum ERefillCurrencyRegistMode
{
    None = 0,

    /// <summary>For every player, from the start.</summary>
    Auto = 1,

    /// <summary>For whom a feature registers it.</summary>
    Manual = 2,
}

public sealed class RefillCurrencyDef : DefBase<RefillCurrencyData>
{
    /// <summary>In days.</summary>
    public int Interval => _rawData.interval;
    public int RefillAmount => _rawData.refill_amount;

    /// <summary>Below zero: no cap.</summary>
    public int MaxAmount => _rawData.max_amount;
    public int CurrencyType => _rawData.currency_type;
    public ECurrencyType CurrencyTypeEnum { get; }
    public ERefillCurrencyRegistMode RegistModeEnum { get; }
    /// <summary>
    /// The check before every payment and before a date is considered, so a bad row costs an error
    /// in the log and pays nothing.
    /// </summary>
    public bool CanPay => CurrencyTypeEnum != ECurrencyType.Unknown && RefillAmount > 0;

    public RefillCurrencyDef(RefillCurrencyData rawData)
        : base(rawData)
    {
        // With a currency that cannot be read, the mode stays None, so the refill is not
        // registered by itself at the start.
        if (EnumExtension.TryParse(rawData.currency_type, ECurrencyType.Unknown, out var currency))
            RegistModeEnum = EnumExtension.Parse<ERefillCurrencyRegistMode>(rawData.regist_mode);
        CurrencyTypeEnum = currency;
    }
}

public sealed class StaticsRefillCurrency : StaticsBase<StaticsRefillCurrency, RefillCurrencyDef, RefillCurrencyData>
{
    protected override RefillCurrencyDef GenerateDef(RefillCurrencyData rawData) => new(rawData);
}
