namespace Tallgrove.Commerce;

/// <summary>A product of the table, and how often the player has bought it.</summary>
public sealed class ShopProductInst(ShopProductDef def, ShopSaveData saveData) : IShopProduct
{
    public int ProductId => def.ID;
    public EShopCategory ShopCategoryEnum => def.Category;
    public bool Enable => def.Enable;
    public int NumberOfPurchases => def.NumberOfPurchases;
    public int NumberOfPurchased => saveData.GetNumberOfPurchased(def.ID);
    public int CountOfCostDatas => def.Costs.Count;
    public int CountOfItems => def.Items.Count;

    public string LocalPrice
    {
        get
        {
            var price = "-";
            if (GetCostGroupData(0)?.IapProduct is { } store && !PurchaseHelper.TryGetLocalPrice(store.ProductCategoryEnum, store.ProductNameEnum, out price))
                Log.Warning("상품 가격 정보를 받아오는데 실패했습니다.");
            return price;
        }
    }

    public IShopCostData? GetCostGroupData(int index) => def.Costs.ElementAtOrDefault(index);
    public IShopProductItem? GetProductItem(int index) => def.Items.ElementAtOrDefault(index);
}
