namespace Tallgrove.Ads;

/// <summary>From when on, and how often, the pass against all videos offers itself.</summary>
public sealed class SkipAllAdsPopupDef(SkipAllAdsPopupData rawData) : DefBase<SkipAllAdsPopupData>(rawData)
{
    public int PopupLevel => _rawData.popup_level;

    /// <summary>A share of that level.</summary>
    public float PopupExp => _rawData.popup_exp;
    public int NumberOfShowDailyGamestart => _rawData.number_of_show_daily_gamestart;
    public int NumberOfShowDailyRV => _rawData.number_of_show_daily_rv;

    /// <summary>In seconds.</summary>
    public float CooltimeGamestart => _rawData.cooltime_gamestart;
    public float CooltimeRV => _rawData.cooltime_rv;
}

public sealed class StaticsSkipAllAdsPopup : StaticsBase<StaticsSkipAllAdsPopup, SkipAllAdsPopupDef, SkipAllAdsPopupData>
{
    protected override SkipAllAdsPopupDef GenerateDef(SkipAllAdsPopupData rawData) => new(rawData);
}

/// <summary>What is sold as the pass, to whom, and for how long it holds.</summary>
public sealed class SkipAllAdsProductDef(SkipAllAdsProductData rawData) : DefBase<SkipAllAdsProductData>(rawData)
{
    public int ProductLevel => _rawData.product_level;

    /// <summary>A share of that level.</summary>
    public float ProductExp => _rawData.product_exp;

    /// <summary>From this day of play on a start of the game looks again whether its price has changed.</summary>
    public int PlaydayForSale => _rawData.playday_for_sale;
    public int ProductBeforeSale => _rawData.product_before_sale;
    public int ProductAfterSale => _rawData.product_after_sale;

    /// <summary>In days; -1: for good.</summary>
    public int SkipAdsPeriod => _rawData.skip_ads_period;
}

public sealed class StaticsSkipAllAdsProduct : StaticsBase<StaticsSkipAllAdsProduct, SkipAllAdsProductDef, SkipAllAdsProductData>
{
    protected override SkipAllAdsProductDef GenerateDef(SkipAllAdsProductData rawData) => new(rawData);
}
