namespace Tallgrove.Commerce;

/// <summary>The chain that stands now.</summary>
/// <param name="segment">It knows how far the player has come.</param>
public sealed class ChainOfferInst(ChainOfferGroup chainOfferGroup, IReadOnlyList<IShopProduct> products, ChainOfferSegment segment)
{
    /// <summary>In the order of the chain.</summary>
    public IReadOnlyList<ChainOfferProductInst> ProductInsts { get; } =
    [.. products.Select((product, place) => new ChainOfferProductInst(chainOfferGroup[place]!, product, segment))];

    public DateTime EndDateUTC => segment.RoundEndUtc;
    public bool IsExpired => GameClock.Now >= EndDateUTC;

    /// <summary>None: all gifts have been taken.</summary>
    public ChainOfferProductInst? GetClaimableProductInst()
    {
        foreach (var inst in ProductInsts)
            if (inst.State == ChainOfferProductInst.EState.CanClaim)
                return inst;
        return null;
    }
}

/// <summary>One gift, which opens when the one before it has been taken.</summary>
public sealed class ChainOfferProductInst(ChainOfferGroupDef def, IShopProduct product, ChainOfferSegment segment)
{
    public enum EState
    {
        Unknown = 0,
        Claimed = 1,
        CanClaim = 2,
        Locked = 3,
    }

    public int ChainOfferDefId => def.ID;
    public EChainOfferColorType ColorType => def.ColorType;
    public IShopProduct Product => product;

    /// <summary>Free, a video, or money.</summary>
    public ECurrencyType CostType => product.GetCostGroupData(0)?.CurrencyTypeEnum ?? ECurrencyType.Free;
    public EState State =>
        def.Order < segment.CurrentStep ? EState.Claimed
        : def.Order == segment.CurrentStep ? EState.CanClaim
        : EState.Locked;
}
