namespace Tallgrove.Eggs;

/// <summary>One way to wait less. Each has its button, in the order of the table.</summary>
public sealed class EggHatchingSkipDef(EggHatchingSkipData rawData) : DefBase<EggHatchingSkipData>(rawData)
{
    public ECurrencyType CurrencyTypeValue => (ECurrencyType)_rawData.currency_type;

    /// <summary>The price, or that of each minute that has begun.</summary>
    public float CurrencyValue => _rawData.currency_value;
    public bool IsCostFixed => _rawData.is_cost_fixed;
    public bool IsOpenNow => _rawData.is_open_now;
}

public sealed class StaticsEggHatchingSkip : StaticsBase<StaticsEggHatchingSkip, EggHatchingSkipDef, EggHatchingSkipData>
{
    public static IReadOnlyList<EggHatchingSkipDef> GetAllInSheetOrder() => GetAll();

    protected override EggHatchingSkipDef GenerateDef(EggHatchingSkipData rawData) => new(rawData);
}

/// <summary>A way to wait less, with its price for the egg in view.</summary>
public sealed class EggHatchingSkipInst(EggHatchingSkipDef def)
{
    public bool IsOpenNow => def.IsOpenNow;
    public bool IsCostFixed => def.IsCostFixed;
    public float CurrencyValue => def.CurrencyValue;
    public ECurrencyType CurrencyType => def.CurrencyTypeValue;
    public int Cost { get; private set; } = (int)MathF.Ceiling(def.CurrencyValue);
    public float RemainSecs { get; private set; }

    /// <summary>How much it takes off.</summary>
    public float SkipSecsOnAds { get; private set; }

    public void UpdateSkipInfo(float remainSecs, float skipTimeOnAds)
    {
        (RemainSecs, SkipSecsOnAds) = (remainSecs, skipTimeOnAds);
        if (!IsCostFixed)
            Cost = Math.Max((int)MathF.Ceiling(MathF.Ceiling(remainSecs / 60) * CurrencyValue), 0);
    }
}
