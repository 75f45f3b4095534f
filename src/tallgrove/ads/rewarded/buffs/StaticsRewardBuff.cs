/*
 * Wraps raw rows of two data tables, the reward buffs and the buffs of the main-screen button, in
 * definitions that can only be read. Each Statics class supplies GenerateDef, which its base needs
 * to turn a raw row into a definition, and the definitions read their row on each access instead
 * of keeping copies.
 */
namespace Tallgrove.Ads;

public sealed class RewardBuffDef(RewardBuffData rawData) : DefBase<RewardBuffData>(rawData)
{
    public string Name => _rawData.name;
    public string NameLocaleKey => _rawData.name_locale;
    public bool IsPermanent => _rawData.is_permanent;
    public bool IsSustainable => _rawData.is_sustainable;
    public bool ShowEffect => _rawData.show_effect;
    public float RateValue => _rawData.rate_value;
    public string RateText => RateValue.ToRateText();
    public float DurationSec => _rawData.duration_sec;
    public ERewardBuffType BuffType => (ERewardBuffType)_rawData.buff_type;
}

public sealed class StaticsRewardBuff : StaticsBase<StaticsRewardBuff, RewardBuffDef, RewardBuffData>
{
    protected override RewardBuffDef GenerateDef(RewardBuffData rawData) => new(rawData);
}

/// <summary>One of the buffs that the button on the main screen offers.</summary>
public sealed class BuffRVDef(BuffRVData rawData) : DefBase<BuffRVData>(rawData)
{
    public int GroupID => _rawData.group;
    public int Order => _rawData.order;
    public int RewardValue => _rawData.reward_value;
    public string NameLocaleKey => _rawData.name_locale;
}

public sealed class StaticsBuffRV : StaticsBase<StaticsBuffRV, BuffRVDef, BuffRVData>
{
    protected override BuffRVDef GenerateDef(BuffRVData rawData) => new(rawData);

    /// <summary>
    /// Filters and sorts on every call. A group without entries gives an empty list, and OrderBy is
    /// stable, so equal Order values stay in the order of GetAll.
    /// </summary>
    public static IReadOnlyList<BuffRVDef> GetByGroup(int group) =>
        [.. GetAll().Where(def => def.GroupID == group).OrderBy(static def => def.Order)];
}
