/*
 * Describes the tabs of the game's screens and groups them by screen. Each raw row becomes a
 * TabViewDef, GroupOf tells its group, and GenerateGroup gathers the defs of a group into a
 * TabViewGroup sorted by Order. ETabContentType names the tabs, and its numbers serve as row IDs
 * when AllyManagementHelper looks up a thumbnail.
 */
namespace Tallgrove.Game;

public enum ETabContentType
{
    /// <summary>
    /// Members without a number follow the one before, so Ability_Special is 2 and Ally_Collection
    /// 12. A member inserted mid-block shifts those after it away from their row IDs; add new ones
    /// at the end of a block.
    /// </summary>
    Unknown = -1,
    Ability_Normal = 1,
    Ability_Special,
    Ability_PurpleAmber,
    Ability_Mutant,
    Ability_Ancient,
    Ally_Cave = 11,
    Ally_Collection,
    Ally_Tag,
    Ally_Statue,
    Farm_Meat = 21,
    Farm_Amber,
    Farm_EvolutionStone,
    Farm_MutantMeat,
    EasterEvent_Exchange = 31,
    EasterEvent_Mission,
    EasterEvent_Shop,
    AwakeningEvent_Nest,
    AwakeningEvent_Mission,
    AwakeningEvent_Shop,
    Shop_Gacha = 41,
    Shop_SpecialPackage,
    Shop_Goods,
    Shop_ValuePicks,
    Pass_Battle = 51,
    Pass_Evolution,
    Pass_Amber,
    LimitedPass_Awakening = 61,
    LimitedPass_Egg,
    LimitedPass_Easter,
    LimitedPass_Meteor,
    LimitedPass_Halloween,
    LimitedPass_Christmas,
    Contents_Expedition = 71,
}

public sealed class TabViewDef(TabViewData rawData) : DefBase<TabViewData>(rawData)
{
    /// <summary>
    /// Parsed once when the def is built, so that reading the properties costs no parsing.
    /// </summary>
    private readonly ETabContentType _contentTypeEnum = EnumExtension.Parse<ETabContentType>(rawData.content_type);
    private readonly EIngameButtonType _buttonTypeEnum = EnumExtension.Parse<EIngameButtonType>(rawData.button_type);

    public int GroupID => _rawData.GroupID;
    public int Order => _rawData.order;
    public ETabContentType ContentType => _contentTypeEnum;

    /// <summary>Opens the screen to which the tab belongs.</summary>
    public EIngameButtonType ButtonType => _buttonTypeEnum;
    public string LocaleKey => _rawData.locale_key;
    public string OnIconPath => _rawData.on_icon_path;
    public string OffIconPath => _rawData.off_icon_path;

    /// <summary>It is announced when it opens for the first time.</summary>
    public bool UseCinematic => _rawData.use_cinematic;
}

/// <summary>The tabs of one screen, from left to right.</summary>
public sealed class TabViewGroup(int groupID, IEnumerable<TabViewDef> tabs)
{
    public int GroupID => groupID;
    /// <summary>
    /// The sort is stable: tabs with the same Order keep the sequence in which they came.
    /// </summary>
    public IReadOnlyList<TabViewDef> Tabs { get; } = [.. tabs.OrderBy(static tab => tab.Order)];
}

public sealed class StaticsTabView : StaticsBaseWithGroups<StaticsTabView, TabViewDef, TabViewData, TabViewGroup>
{
    protected override TabViewDef GenerateDef(TabViewData rawData) => new(rawData);

    protected override int GroupOf(TabViewDef def) => def.GroupID;

    protected override TabViewGroup GenerateGroup(int groupID, IEnumerable<TabViewDef> defs) => new(groupID, defs);
}
