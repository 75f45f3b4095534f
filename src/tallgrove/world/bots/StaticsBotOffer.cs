namespace Tallgrove.World;

/// <summary>One product of the chain that is on offer now and then.</summary>
public sealed class BotOfferDef(BotOfferData rawData) : DefBase<BotOfferData>(rawData)
{
    public int Order => _rawData.order;
    public int ProductID => _rawData.product_id;

    /// <summary>Hours.</summary>
    public int ActiveDuration => _rawData.active_duration;

    /// <summary>Minutes from its end until something is on offer again.</summary>
    public int Cooltime => _rawData.cool_time;
}

public sealed class StaticsBotOffer : StaticsBase<StaticsBotOffer, BotOfferDef, BotOfferData>
{
    private readonly List<BotOfferDef> _defsByOrder = [];

    /// <summary>None when all have been bought.</summary>
    public static BotOfferDef? GetDefByOrder(int index) => Instance._defsByOrder.ElementAtOrDefault(index);

    protected override BotOfferDef GenerateDef(BotOfferData rawData) => new(rawData);

    protected override void OnGenerateFields() => _defsByOrder.Clear();

    protected override bool OnInit()
    {
        _defsByOrder.AddRange(OnGetAll(DataBase.TYPE_BY.ID).OrderBy(static def => def.Order));
        return true;
    }
}
