namespace Tallgrove.LiveOps;

/// <summary>What is sold on some days of a hunt. It waits behind its button.</summary>
public sealed partial class HuntingEvent
{
    /// <summary>By whether they are mixed: those share a page, so the next waits until the one before it is over or sold out.</summary>
    private readonly Dictionary<bool, SpecialOffer> _specialOffers = [];

    private void ShowOffers()
    {
        if (_inst is not { } inst)
            return;
        foreach (var def in inst.Def.SpecialOfferGroup ?? Enumerable.Empty<HuntingSpecialOfferDef>())
            if (!_specialOffers.ContainsKey(def.IsMixed) && SpecialOffer.IsOpen(inst, def))
                _specialOffers[def.IsMixed] = new SpecialOffer(inst, def, _saveData!);
        foreach (var offer in _specialOffers.Values)
            offer.OpenUnasked();
    }

    /// <summary>It is kept together with the goods.</summary>
    private void OnPurchaseDone(IShopProduct product)
    {
        if (
            _inst is not { } inst
            || inst.Def.SpecialOfferGroup?.FirstOrDefault(def => def.ProductCategoryEnum == product.ShopCategoryEnum) is not { } offer
        )
            return;
        inst.Saved.CreateSpecialOfferSegment(offer.OfferTypeEnum).PurchaseCount++;
        _saveData!.ReserveSave();
    }

    private void UpdateOffers(HuntingEventInst inst)
    {
        foreach (var (isMixed, offer) in _specialOffers) // what is removed on the way does not disturb it
            if (SpecialOffer.IsOpen(inst, offer.Def))
                offer.RefreshTime();
            else if (!offer.IsClosing)
            {
                offer.Release();
                _specialOffers.Remove(isMixed);
            }
    }

    private void CloseOffers()
    {
        foreach (var offer in _specialOffers.Values)
            offer.Release();
        _specialOffers.Clear();
    }
}
