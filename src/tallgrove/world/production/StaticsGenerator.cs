/*
 * Gives typed, read-only access to the table rows for stations, their collection quests and the
 * offers. Each Statics class wraps a row in its definition through GenerateDef and names its group
 * and its place there through PlaceOf. Links to other tables are set in ExcutePostProcessing: a
 * station takes its quest group, and a quest takes its creature, so neither link may be used
 * earlier. Of a station's three cost columns, those with no positive amount or no known currency
 * are left out, and the list may end up empty.
 */
namespace Tallgrove.World;

/// <summary>What a station needs, and what it gives for ever.</summary>
public sealed class GeneratorBuildingDef(GeneratorBuildingData rawData) : DefBase<GeneratorBuildingData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int Order => _rawData.order;
    public int RefineSecs => _rawData.refine_secs;
    public float RewardAbilityValue => _rawData.reward_ability_value;
    /// <summary>
    /// A plain cast, as for the unit below: a number without a name in the enum is kept as it is,
    /// so a switch over it needs a default case.
    /// </summary>
    public EAbilityType AbilityTypeEnum => (EAbilityType)_rawData.reward_ability_type;
    public EValueUnit ValueUnitEnum => (EValueUnit)_rawData.value_unit_type;
    public EGeneratorEnemyType ViewTypeEnum { get; } = EnumExtension.Parse<EGeneratorEnemyType>(rawData.view_type);

    /// <summary>None to three of them.</summary>
    public IReadOnlyList<CostInfo> RefineCostInfos { get; } =
    [
        .. new CostInfo[]
        {
            new((ECurrencyType)rawData.refine_cost_type_1, rawData.refine_cost_amount_1),
            new((ECurrencyType)rawData.refine_cost_type_2, rawData.refine_cost_amount_2),
            new((ECurrencyType)rawData.refine_cost_type_3, rawData.refine_cost_amount_3),
        }.Where(static cost => cost.Amount > 0 && cost.Type != ECurrencyType.Unknown && Enum.IsDefined(cost.Type)),
    ];

    public IReadOnlyList<GeneratorCollectionQuestDef> CollectionQuestGroup { get; private set; } = [];

    /// <summary>
    /// Stores the quest definitions without reading their TargetEnemyDef, which is set by their own
    /// post-processing and may still be null at this moment.
    /// </summary>
    public override void ExcutePostProcessing() => CollectionQuestGroup = StaticsGeneratorCollectionQuest.GetGroup(_rawData.quest_group_id);
}

public sealed class StaticsGeneratorBuilding : GroupedStatics<StaticsGeneratorBuilding, GeneratorBuildingDef, GeneratorBuildingData>
{
    protected override GeneratorBuildingDef GenerateDef(GeneratorBuildingData rawData) => new(rawData);

    /// <summary>
    /// Group first, then the place within it; the other two tables follow the same pattern.
    /// </summary>
    protected override (int, int) PlaceOf(GeneratorBuildingDef def) => (def.GroupID, def.Order);
}

/// <summary>One thing that a station wants: so many drops of one creature.</summary>
public sealed class GeneratorCollectionQuestDef(GeneratorCollectionQuestData rawData) : DefBase<GeneratorCollectionQuestData>(rawData)
{
    public int GroupID => _rawData.group_id;
    public int Order => _rawData.order;

    /// <summary>Where the creature comes from, and which way it goes.</summary>
    public int UsePathID => _rawData.use_path_id;
    public int ConditionCollectAmount => _rawData.condition_collect_amount;
    public GeneratorQuestEnemyStatDef? TargetEnemyDef { get; private set; }
    /// <summary>
    /// The quest has no currency column of its own: what it collects is what its creature drops, so
    /// changing the creature's drop changes the quest too. Without a creature the answer is
    /// Unknown.
    /// </summary>
    public ECurrencyType ConditionCollectType => TargetEnemyDef?.DropResourceCurrencyTypeEnum ?? ECurrencyType.Unknown;
    public RewardInfo RewardInfo =>
        new(EnumExtension.Parse<ERewardType>(_rawData.reward_type), _rawData.reward_param, _rawData.reward_amount);

    /// <summary>
    /// A missing creature is logged, but the quest stays in the table, so whoever reads
    /// TargetEnemyDef must be ready for null.
    /// </summary>
    public override void ExcutePostProcessing()
    {
        TargetEnemyDef = StaticsGeneratorQuestEnemyStat.Get(_rawData.target_enemy_id);
        if (TargetEnemyDef is null)
            Log.Error($"[GeneratorCollectionQuestDef - ExcutePostProcessing] TargetEnemyDef({_rawData.target_enemy_id}) doesn't exist !");
    }
}

public sealed class StaticsGeneratorCollectionQuest
    : GroupedStatics<StaticsGeneratorCollectionQuest, GeneratorCollectionQuestDef, GeneratorCollectionQuestData>
{
    protected override GeneratorCollectionQuestDef GenerateDef(GeneratorCollectionQuestData rawData) => new(rawData);

    protected override (int, int) PlaceOf(GeneratorCollectionQuestDef def) => (def.GroupID, def.Order);
}

/// <summary>What is for sale to those who cannot catch one kind of creature.</summary>
public sealed class GeneratorOfferDef(GeneratorOfferData rawData) : DefBase<GeneratorOfferData>(rawData)
{
    public int GroupID => _rawData.group_id;

    /// <summary>The station that it fits best, from 1.</summary>
    public int ConditionOrder => _rawData.condition_order;
    public int ShopProductID => _rawData.product_id;
    /// <summary>
    /// The same enum that keys the saved offers, so this value leads to the matching segment in
    /// GeneratorQuestSaveData.
    /// </summary>
    public EGeneratorQuestUnit QuestType { get; } = EnumExtension.Parse<EGeneratorQuestUnit>(rawData.quest_type);
}

public sealed class StaticsGeneratorOffer : GroupedStatics<StaticsGeneratorOffer, GeneratorOfferDef, GeneratorOfferData>
{
    protected override GeneratorOfferDef GenerateDef(GeneratorOfferData rawData) => new(rawData);

    /// <summary>
    /// The station's order doubles as the offer's place. The kind of creature is not part of it, so
    /// a search within a group has to compare QuestType itself.
    /// </summary>
    protected override (int, int) PlaceOf(GeneratorOfferDef def) => (def.GroupID, def.ConditionOrder);
}
