namespace Tallgrove.Ads;

/// <summary>What a video brings of a currency, up to some progress.</summary>
public sealed class AdSupplyCurrencyDef(AdSupplyCurrencyData rawData) : DefBase<AdSupplyCurrencyData>(rawData)
{
    public int Group => _rawData.group;
    public ECurrencyType CurrencyTypeEnum => EnumExtension.Find(_rawData.currency_type, ECurrencyType.Unknown);

    /// <summary>A level and the percentage of it, in one number.</summary>
    public int Progress => _rawData.level * 100 + _rawData.exp_percent;

    public int GetRandomAmount() => (int)MathF.Round(Dice.Range((float)_rawData.amount_min, _rawData.amount_max));
}

public sealed class StaticsAdSupplyCurrency : GroupedStatics<StaticsAdSupplyCurrency, AdSupplyCurrencyDef, AdSupplyCurrencyData>
{
    private const int DEFAULT_GROUP_ID = 20;

    /// <summary>For the player's progress. The last row also serves everybody beyond it.</summary>
    public static AdSupplyCurrencyDef? GetDataByCurrency(ECurrencyType currency)
    {
        var progress = UserManager.LevelData is var now ? now.CurrLevel * 100 + (int)MathF.Ceiling(now.Percent * 100) : 0;
        var rows = GetGroup(RemoteConfigCacher.GetInt(RemoteConfig.ADSP_CURRENCY_GROUP, DEFAULT_GROUP_ID)).Where(def => def.CurrencyTypeEnum == currency);
        return rows.FirstOrDefault(def => def.Progress >= progress) ?? rows.LastOrDefault();
    }

    protected override AdSupplyCurrencyDef GenerateDef(AdSupplyCurrencyData rawData) => new(rawData);
    protected override (int, int) PlaceOf(AdSupplyCurrencyDef def) => (def.Group, def.Progress);
}
