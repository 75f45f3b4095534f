namespace Tallgrove.Player;

/// <summary>A currency in the list of those that have no counter of their own.</summary>
public sealed class CurrencyInventoryViewDef(CurrencyInventoryViewData rawData) : DefBase<CurrencyInventoryViewData>(rawData)
{
    public ECurrencyType CurrencyTypeValue => (ECurrencyType)_rawData.currency_type;
    public bool EnablePlusBtn => _rawData.enable_plus_btn;
    public int Order => _rawData.order;
}

public sealed class StaticsCurrencyInventoryView
    : StaticsBase<StaticsCurrencyInventoryView, CurrencyInventoryViewDef, CurrencyInventoryViewData>
{
    protected override CurrencyInventoryViewDef GenerateDef(CurrencyInventoryViewData rawData) => new(rawData);
}
