/*
 * Holds the piggy bank's static tables: events, the stages of their fillings, and the marks on the
 * gauge. Each table class wraps raw rows in defs, and the stage and currency tables also gather
 * them into groups by group ID. An event leads to its stage group and a stage to its currency
 * group, both looked up at first use. The currency group then turns an amount into a step and a
 * gauge ratio.
 */
namespace Tallgrove.LiveOps;

/// <summary>How full the piggy is.</summary>
public enum EPiggyBankStep
{
    /// <summary>
    /// The popup view uses these numbers to index pictures, marks and animator flags, and GetStep
    /// casts its loop index to them, so they cannot be renumbered on their own. GetStep does not
    /// return Unknown; the button starts with it so that its first refresh counts as a change.
    /// </summary>
    Unknown = -1,
    Zero = 0,
    First = 1,
    Middle = 2,
    Final = 3,
}

/// <summary>A piggy bank that comes with a hunt: what it eats, and for whom it comes.</summary>
public sealed class PiggyBankEventDef(PiggyBankEvent rawData) : DefBase<PiggyBankEvent>(rawData)
{
    /// <summary>
    /// A name that cannot be parsed becomes Unknown and does not stop the loading.
    /// </summary>
    public ECurrencyType CurrencyTypeEnum { get; } =
        EnumExtension.TryParse<ECurrencyType>(rawData.currency_type, out var type) ? type : ECurrencyType.Unknown;
    /// <summary>
    /// A group that was not found is not kept, so the next read looks again.
    /// </summary>
    public PiggyBankStageGroup? StageGroup => field ??= StaticsPiggyBankStage.GetGroup(_rawData.stage_group_id);
    public int Min_EventStartAmount => _rawData.min_event_start_amount;
    public int Min_EventStartLevel => _rawData.min_event_start_level;
    public float Min_EventStartExp => _rawData.min_event_start_exp;
    public string PopupPath => _rawData.popup_path;
    public string ButtonPath => _rawData.button_path;
    public string ShowPopupSoundKey => _rawData.show_popup_sound_key;
}

public sealed class StaticsPiggyBankEvent : StaticsBase<StaticsPiggyBankEvent, PiggyBankEventDef, PiggyBankEvent>
{
    protected override PiggyBankEventDef GenerateDef(PiggyBankEvent rawData) => new(rawData);
}

/// <summary>One filling of the piggy: how much it gives back, and for what price.</summary>
public sealed class PiggyBankStageDef(PiggyBankStageData rawData) : DefBase<PiggyBankStageData>(rawData)
{
    public int GroupID => _rawData.group_id;

    /// <summary>The first filling of a run, which is free.</summary>
    public bool IsOnboarding => _rawData.is_onboarding;
    public int CurrencyMultiplier => _rawData.currency_multiplier;
    public int ShopProductID_PU => _rawData.pu_product_id;

    /// <summary>For somebody who has never bought anything.</summary>
    public int ShopProductID_NPU => _rawData.npu_product_id;
    /// <summary>
    /// A type number outside the enum gives the default reward, which PiggyBankClaim.Rewards
    /// filters out.
    /// </summary>
    public RewardInfo ExtraRewardInfo { get; } =
        Enum.IsDefined((ERewardType)rawData.extra_reward_type)
            ? new RewardInfo((ERewardType)rawData.extra_reward_type, rawData.extra_reward_param, rawData.extra_reward_amount)
            : default;

    /// <summary>
    /// Unlike the stage group, a failed lookup is kept as an empty group, so reading this before
    /// the currency table is filled would fix it as empty.
    /// </summary>
    public PiggyBankCurrencyGroup CurrencyGroup => field ??= StaticsPiggyBankCurrency.GetGroup(_rawData.currency_group_id) ?? new([]);
}

public sealed class PiggyBankStageGroup(IEnumerable<PiggyBankStageDef> defs) : DefGroup<PiggyBankStageDef>(defs)
{
    /// <summary>
    /// Keeps the group's order, which is the order in which the paid fillings come: the purchase
    /// count is the index.
    /// </summary>
    private List<PiggyBankStageDef> NotOnboard => field ??= [.. this.Where(static def => !def.IsOnboarding)];

    public PiggyBankStageDef? OnboardingDef => field ??= this.FirstOrDefault(static def => def.IsOnboarding);
    public int NotOnboardCount => NotOnboard.Count;

    /// <summary>The last one comes again and again.</summary>
    public PiggyBankStageDef? GetNotOnboardingDef(int purchaseCount) =>
        NotOnboard.Count == 0 ? null : NotOnboard[Math.Clamp(purchaseCount, 0, NotOnboard.Count - 1)];
}

public sealed class StaticsPiggyBankStage
    : StaticsBaseWithGroups<StaticsPiggyBankStage, PiggyBankStageDef, PiggyBankStageData, PiggyBankStageGroup>
{
    protected override PiggyBankStageDef GenerateDef(PiggyBankStageData rawData) => new(rawData);

    protected override int GroupOf(PiggyBankStageDef def) => def.GroupID;

    protected override PiggyBankStageGroup GenerateGroup(int groupID, IEnumerable<PiggyBankStageDef> defs)
    {
        var group = new PiggyBankStageGroup(defs);
        // Members that are not paid stages are onboarding ones. More than one is logged, but the
        // group is still used, and OnboardingDef takes the first.
        if (group.Count - group.NotOnboardCount > 1)
            Log.Error(
                $"[StaticsPiggyBankStage.GetNotOnboardingDef] GroupID : {groupID}의 PiggyBankStageData들 중 is_onboarding이 TRUE인 데이터가 2개 이상입니다."
            );
        return group;
    }
}

public sealed class PiggyBankCurrencyDef(PiggyBankCurrencyData rawData) : DefBase<PiggyBankCurrencyData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int CurrencyAmount => _rawData.currency_amount;
}

/// <summary>The marks on the gauge: nothing, enough to be bought, and all that fits in.</summary>
public sealed class PiggyBankCurrencyGroup(IEnumerable<PiggyBankCurrencyDef> defs) : DefGroup<PiggyBankCurrencyDef>(defs)
{
    /// <summary>
    /// Takes the last mark, not the largest, so the marks have to stand in ascending order.
    /// </summary>
    public int Most => this[Count - 1]?.CurrencyAmount ?? 0;

    public EPiggyBankStep GetStep(int amount)
    {
        if (amount <= 0)
            return EPiggyBankStep.Zero;
        // Mark 0 is skipped, and at most marks 1 and 2 are compared. With marks 0, 100 and 300, an
        // amount of 50 gives First, 100 gives Middle and 300 gives Final. With two marks, 0 and
        // 100, Middle drops out and 100 is Final.
        for (var i = 1; i < Count && i < (int)EPiggyBankStep.Final; i++)
            if (amount < this[i]!.CurrencyAmount)
                return (EPiggyBankStep)i;
        return EPiggyBankStep.Final;
    }

    /// <summary>The first half of the gauge leads to the mark from which it can be bought.</summary>
    public float GetProgressRatio(int amount)
    {
        // With fewer than two marks there is no this[1] to measure against.
        if (Count < 2)
            return 0;
        var (enough, most) = (this[1]!.CurrencyAmount, Most);
        // With marks 0, 100 and 300, 50 gives 0.25, 200 gives 0.75 and 300 gives 1. The test
        // against most has to come first: with two marks, enough equals most, and the last branch
        // would divide by zero.
        return amount >= most ? 1
            : amount < enough ? 0.5f * amount / enough
            : 0.5f + 0.5f * (amount - enough) / (most - enough);
    }
}

public sealed class StaticsPiggyBankCurrency
    : StaticsBaseWithGroups<StaticsPiggyBankCurrency, PiggyBankCurrencyDef, PiggyBankCurrencyData, PiggyBankCurrencyGroup>
{
    protected override PiggyBankCurrencyDef GenerateDef(PiggyBankCurrencyData rawData) => new(rawData);

    protected override int GroupOf(PiggyBankCurrencyDef def) => def.GroupID;

    protected override PiggyBankCurrencyGroup GenerateGroup(int groupID, IEnumerable<PiggyBankCurrencyDef> defs) => new(defs);
}
