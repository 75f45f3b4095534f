/*
 * Describes each hunt and ties it to the tables that it draws on. A HuntingEventDef reads plain
 * values straight from its raw row, settles its enums when it is built, and fetches its ranking,
 * progress, offer, enemy and other groups at the first read. StaticsHuntingEvent builds the defs
 * and gathers them by incorporation group, where they are sorted by the point at which they open.
 * IsFor then tells whether a player is within the span of one hunt.
 */
namespace Tallgrove.LiveOps;

/// <summary>One hunt: for whom it comes, whom it brings, and what it leads to.</summary>
public sealed class HuntingEventDef(HuntingEventData rawData) : DefBase<HuntingEventData>(rawData)
{
    public int IncorporationGroup => _rawData.incorporation_group;
    public int IncorporationDays => _rawData.incorporation_days;

    /// <summary>So often it comes by itself. Below 0: for ever.</summary>
    public int RepeatCount => _rawData.repeat_count;
    public int ActiveLevel => _rawData.active_level;
    public float ActiveExp => _rawData.active_exp;

    /// <summary>Who has come so far is left in peace.</summary>
    public int SkipLevel => _rawData.skip_level;
    public float SkipExp => _rawData.skip_exp;
    public ECurrencyType CurrencyType { get; } = EnumExtension.Find(rawData.currency_type, ECurrencyType.Unknown);
    public int RankingRefreshInterval => _rawData.ranking_refresh_interval;
    public float GoldEnemyCooltime => _rawData.gold_enemy_cooltime;
    public float GoldBossEnemyCooltime => _rawData.gold_boss_cooltime;
    public float GoldEnemyFirstCooltime => _rawData.gold_enemy_first_cooltime;
    public float GoldBossEnemyFirstCooltime => _rawData.gold_boss_first_cooltime;
    public EShopCategory EventShopProductCategoryEnum { get; } =
        EnumExtension.Find(rawData.event_shop_product_category_id, EShopCategory.Unknown);

    // ---- what other tables know of it; nothing when they lack it

    public HuntingRankingGroup? RankingGroup => field ??= StaticsHuntingRanking.GetGroup(_rawData.ranking_group_id);
    /// <summary>
    /// Building the def does not touch the other tables; the first read does. What is found is kept
    /// for as long as the def lives, but a null is not, so a missing group is looked up again at
    /// the next read.
    /// </summary>
    public HuntingProgressGroup? ProgressGroup => field ??= StaticsHuntingProgress.GetGroup(_rawData.progress_group_id);
    public HuntingSpecialOfferGroup? SpecialOfferGroup => field ??= StaticsHuntingSpecialOffer.GetGroup(_rawData.special_offer_group_id);
    /// <summary>
    /// This and the two below ask the same table and differ only in the group id.
    /// </summary>
    public HuntingEnemyGroup? EnemyStatGroup => field ??= StaticsHuntingStatEnemy.GetGroup(_rawData.enemy_stat_group_id);
    public HuntingEnemyGroup? GoldEnemyStatGroup => field ??= StaticsHuntingStatEnemy.GetGroup(_rawData.gold_enemy_stat_group_id);
    public HuntingEnemyGroup? GoldBossEnemyStatGroup => field ??= StaticsHuntingStatEnemy.GetGroup(_rawData.gold_boss_stat_group_id);
    public HuntingEnemyStageGroup? EnemyStageGroup => field ??= StaticsHuntingEnemyStage.GetGroup(_rawData.enemy_stage_group_id);
    public PiggyBankEventDef? PiggyBankEventDef => field ??= StaticsPiggyBankEvent.Get(_rawData.piggy_bank_id);
    public LiveOpsResourceGroup? ResourceGroup => field ??= StaticsLiveOpsResource.GetGroup(_rawData.resource_group_id);

    /// <summary>
    /// The span begins at the active point and ends where the skip point is reached. With levels 5
    /// and 10, a player at level 7 is in and one at level 12 is out. A skip point at or below the
    /// active point leaves nobody in.
    /// </summary>
    public bool IsFor(LevelData player) => player.HasReached(ActiveLevel, ActiveExp) && !player.HasReached(SkipLevel, SkipExp);
}

/// <summary>Hunts that come one after another without any date.</summary>
public sealed class HuntingEventIncorporationGroup(IEnumerable<HuntingEventDef> defs)
    : DefGroup<HuntingEventDef>(
        defs.OrderBy(static def => def.ActiveLevel).ThenBy(static def => def.ActiveExp).ThenBy(static def => def.ID)
    );

public sealed class StaticsHuntingEvent
    : StaticsBaseWithGroups<StaticsHuntingEvent, HuntingEventDef, HuntingEventData, HuntingEventIncorporationGroup>
{
    private const int NO_GROUP = 0;

    protected override HuntingEventDef GenerateDef(HuntingEventData rawData) => new(rawData);

    protected override int GroupOf(HuntingEventDef def) => def.IncorporationGroup;

    /// <summary>
    /// Rows may come in any order, as the group sorts them by level, then exp, then ID: level 3
    /// with exp 50, level 3 with exp 10 and level 2 become level 2, 3 with 10, 3 with 50.
    /// </summary>
    protected override HuntingEventIncorporationGroup GenerateGroup(int groupID, IEnumerable<HuntingEventDef> defs) => new(defs);

    /// <summary>
    /// Events outside any sequence carry group 0 too, so this check keeps them from being handed
    /// out as if they followed one another.
    /// </summary>
    public static HuntingEventIncorporationGroup? GetIncorporationGroup(int groupID) => groupID == NO_GROUP ? null : GetGroup(groupID);
}
