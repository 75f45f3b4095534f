namespace Tallgrove.Ads;

/// <summary>What a balloon may bring to whoever has come so far.</summary>
public sealed class AdSupplyCurrencyDef(AdSupplyCurrencyData rawData) : DefBase<AdSupplyCurrencyData>(rawData)
{
    public int Group => _rawData.group;

    /// <summary>A level and the percentage of it, in one number.</summary>
    public int Progress => _rawData.level * 100 + _rawData.exp_percent;
    public ECurrencyType CurrencyTypeEnum => (ECurrencyType)_rawData.currency_type;
    public int AmountMin => _rawData.amount_min;
    public int AmountMax => _rawData.amount_max;
    public float RandWeight => _rawData.rand_weight;

    public int GetRandomAmount() => (int)MathF.Round(Dice.Range((float)AmountMin, AmountMax));
}

public sealed class StaticsAdSupplyCurrency : StaticsBase<StaticsAdSupplyCurrency, AdSupplyCurrencyDef, AdSupplyCurrencyData>
{
    public const int DEFAULT_GROUP_ID = 20;

    private readonly WeightedRandomPicker<AdSupplyCurrencyDef> _randomPicker = new();

    protected override AdSupplyCurrencyDef GenerateDef(AdSupplyCurrencyData rawData) => new(rawData);

    /// <summary>The rows of the first step that the player has not passed; beyond all of them those of the last.</summary>
    public static IEnumerable<AdSupplyCurrencyDef> GetDataList(int group, int level, int expPercent)
    {
        var progress = level * 100 + expPercent;
        var steps = GetAll().Where(def => def.Group == group).GroupBy(static def => def.Progress).OrderBy(static step => step.Key).ToList();
        return steps.Find(step => step.Key >= progress) ?? steps.LastOrDefault() ?? Enumerable.Empty<AdSupplyCurrencyDef>();
    }

    public static AdSupplyCurrencyDef? GetDataByCurrency(int group, int level, int expPercent, ECurrencyType currency) =>
        GetDataList(group, level, expPercent).FirstOrDefault(def => def.CurrencyTypeEnum == currency);

    /// <param name="eventCurrency">What the event counts that is on. None: there is none.</param>
    public static AdSupplyCurrencyDef? GetRandomDataByWeight(
        int group,
        int level,
        int expPercent,
        ECurrencyType? eventCurrency,
        Func<ECurrencyType, bool> isExcluded
    )
    {
        var picker = Instance._randomPicker;
        picker.Clear();
        foreach (var def in GetDataList(group, level, expPercent))
            if (!isExcluded(def.CurrencyTypeEnum))
                picker.Add(def, def.RandWeight);
        if (eventCurrency is { } currency && !isExcluded(currency))
            picker.Add(MakeEventDef(level, currency), RemoteConfigCacher.GetFloat(RemoteConfig.AB_IR_HE_EC_WEIGHT, 0));
        return picker.RandomPick();
    }

    /// <summary>No row of the table: the amount grows with the player's level.</summary>
    private static AdSupplyCurrencyDef MakeEventDef(int level, ECurrencyType currency)
    {
        var amount = (int)
            MathF.Round(
                (RemoteConfigCacher.GetFloat(RemoteConfig.AB_IR_HE_EC_RATIO, 0) * level + 1)
                    * RemoteConfigCacher.GetInt(RemoteConfig.AB_IR_HE_EC_BASE_AMOUNT, 0)
            );
        return new AdSupplyCurrencyDef(
            new AdSupplyCurrencyData
            {
                currency_type = (int)currency,
                amount_min = amount,
                amount_max = amount,
            }
        );
    }
}

/// <summary>How long the next balloon takes, and how much more it brings, for those who have come so often today.</summary>
public sealed class AdSupplyCurrencySessionDef(AdSupplyCurrencySessionData rawData) : DefBase<AdSupplyCurrencySessionData>(rawData)
{
    public int GroupId => _rawData.group;
    public int SessionCount => _rawData.session_count;
    public float RewardMultiplier => _rawData.reward_multiplier;
    public int RVNextShowTime => _rawData.rv_waiting_time;
}

public sealed class StaticsAdSupplyCurrencySession
    : StaticsBase<StaticsAdSupplyCurrencySession, AdSupplyCurrencySessionDef, AdSupplyCurrencySessionData>
{
    private const int DEFAULT_SESSION_GROUP_ID = 1;

    protected override AdSupplyCurrencySessionDef GenerateDef(AdSupplyCurrencySessionData rawData) => new(rawData);

    /// <summary>The last step that has been reached, or else the first.</summary>
    public static AdSupplyCurrencySessionDef? GetSessionDefByCount(int sessionCount)
    {
        var steps = StepsOf(RemoteConfigCacher.GetInt(RemoteConfig.ADSP_CURRENCY_SESSION_GROUP, DEFAULT_SESSION_GROUP_ID));
        if (steps.Count == 0)
            steps = StepsOf(DEFAULT_SESSION_GROUP_ID);
        return steps.FindLast(step => step.SessionCount <= sessionCount) ?? steps.FirstOrDefault();
    }

    private static List<AdSupplyCurrencySessionDef> StepsOf(int group) =>
        [.. GetAll().Where(def => def.GroupId == group).OrderBy(static def => def.SessionCount)];
}
