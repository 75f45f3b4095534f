/*
 * Opens a fixed set of buildings and tabs by force, once StageHelper reports that the player has
 * reached the last chapter. Co_Connect calls it on each visit, after it has asked for the Opening
 * state.
 */
namespace Tallgrove.Game;

/// <summary>Whoever has gone over the sea without some buildings gets them, and knows their screens.</summary>
public sealed partial class GameManagerState_Init
{
    private static readonly int[] BUILDING_IDS =
    [
        BuildingIds.ALLY_TAG,
        BuildingIds.STATUE,
        BuildingIds.CAVE,
        BuildingIds.EVOLUTION_CHAMBER,
        BuildingIds.PURPLE_AMBER_REFINERY,
        BuildingIds.FARM_MEAT,
        BuildingIds.FARM_AMBER,
        BuildingIds.FARM_EVOSTONE,
    ];

    private static readonly ETabContentType[] TAB_CONTENT_TYPES =
    [
        ETabContentType.Farm_EvolutionStone,
        ETabContentType.Farm_Amber,
        ETabContentType.Farm_Meat,
        ETabContentType.Ability_Special,
        ETabContentType.Ability_PurpleAmber,
        ETabContentType.Ally_Cave,
        ETabContentType.Ally_Tag,
        ETabContentType.Ally_Statue,
    ];

    private static void HandOverWhatWasPassedBy()
    {
        // In earlier chapters nothing is forced.
        if (!StageHelper.IsAtLeastLastChapter())
            return;
        foreach (var id in BUILDING_IDS)
        {
            BuildingManager.ForcedActiveBuilding(id);
            // CountOnce rather than AddEventCount, because this loop runs again on every later
            // visit and must not raise the counts each time.
            EventCollector.CountOnce(EGlobalEventType.Build, id); // in the other chapter nobody else does
            EventCollector.CountOnce(EGlobalEventType.Building_Interaction, id);
        }
        foreach (var tab in TAB_CONTENT_TYPES)
            TabViewManager.ForcedActiveTab(tab);
    }
}
