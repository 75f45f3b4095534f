/*
 * Tests the remote rules by which one store product replaces another or is withdrawn. Configure
 * writes such a rule set into a remote config row and rebuilds QuillonManager's cache, and Look
 * asks that cache for a replacement. The last test follows the rules into the shop, where
 * GetProduct obeys them and GetRegisteredProduct does not.
 */
namespace Tallgrove.Tests.Commerce;

/// <summary>One product of the store takes the place of another.</summary>
public sealed class QuillonTests() : GameFixture(Load)
{
    private const int Gems = 113;

    private static void Configure(string json)
    {
        // The row is borrowed and given a key that passes IsQuillonRemoteConfigKey. BuildCache
        // must follow, because lookups read the cache.
        DataBase.Get<RemoteConfig>(RemoteConfig.IS_ON)!.key = "QUILLON_TEST";
        DataBase.Get<RemoteConfig>(RemoteConfig.IS_ON)!.value = json;
        QuillonManager.BuildCache();
    }

    /// <summary>
    /// Null means that no rule applies, an empty string that the product is withdrawn, and other
    /// text names the replacement.
    /// </summary>
    private static string? Look(string sku, bool isOffer = false) =>
        QuillonManager.TryGetNewSku(sku, isOffer, out var newSku, out _) ? newSku : null;

    [Theory]
    [InlineData("QUILLON_", true)]
    [InlineData("QUILLON_A1_B", true)]
    [InlineData("QUILLON_a", false)]
    [InlineData("quillon_A", false)]
    [InlineData("QUILLON_A-B", false)]
    public void OnlySomeKeysCount(string key, bool counts) => Assert.Equal(counts, QuillonKeys.IsQuillonRemoteConfigKey(key));

    /// <summary>
    /// The name ends at the underscore, but one at the very start cuts nothing off.
    /// </summary>
    [Theory]
    [InlineData("ctpack3_1", "ctpack3")]
    [InlineData("gem100", "gem100")]
    [InlineData("_gem", "_gem")]
    [InlineData("", "")]
    public void VariantsShareAName(string sku, string name) => Assert.Equal(name, QuillonKeys.ProcessKey(sku));

    [Fact]
    public void AnOfferKeepsWhatItBeganWith()
    {
        Configure("""{"value":[{"oldSku":"gem100","newSku":"gem300"},{"oldSku":"gem100_x","newSku":"gem700"}]}""");
        // Asking as an offer also holds the answer, so the later rule changes ordinary lookups and
        // not this one, until the hold is removed. The second rule set is a bare list without the
        // value wrapper, and its Deactivated is recognised despite the blanks.
        Assert.Equal("gem300", Look("gem100", isOffer: true));
        Configure("""[{"oldSku":"gem100","newSku":" Deactivated "}]""");
        Assert.Equal(("gem300", ""), (Look("gem100", isOffer: true), Look("gem100")));
        QuillonManager.TryRemoveHoldByLookupSku("gem100");
        Assert.Equal("", Look("gem100", isOffer: true));
    }

    /// <summary>
    /// A repeated property counts as unreadable too, both in the wrapper and in a row.
    /// </summary>
    [Theory]
    [InlineData("no list")]
    [InlineData("""{"value":[],"value":[]}""")]
    [InlineData("""[{"oldSku":"gem100","oldSku":"gem300"}]""")]
    public void WhatCannotBeReadReplacesNothing(string json)
    {
        Configure(json);
        Assert.Null(Look("gem100", isOffer: true));
        Assert.Contains(Stage.Errors, static line => line.Contains(nameof(QuillonManager), StringComparison.Ordinal));
    }

    [Fact]
    public void TheShopSellsWhatHasTakenTheProductsPlace()
    {
        var (old, other) = (ShopManager.GetProduct(Gems)!, ShopManager.GetProduct(Gems + 1)!);
        // Both names are read before the rules change, since GetProduct no longer returns the old
        // product afterwards.
        var (sku, otherSku) = (old.GetCostGroupData(0)!.IapProduct!.ProductName, other.GetCostGroupData(0)!.IapProduct!.ProductName);
        Configure(QuillonManager.ToWrappedJson([(sku, otherSku)]));
        Assert.Same(other, ShopManager.GetProduct(Gems));
        // Merging in an empty replacement overrides the earlier rule, so the product is no longer
        // sold at all.
        Configure(QuillonManager.MergeWrappedJson(QuillonManager.ToWrappedJson([(sku, otherSku)]), sku, ""));
        Assert.Null(ShopManager.GetProduct(Gems));
        Assert.Same(old, ShopManager.GetRegisteredProduct(Gems));
    }
}
