/*
 * Turns a raw row of chances into a list of placements, which the interval adverts look up by the
 * moment of play. StaticsInterstitialAdTrigger makes an InterstitialAdTriggerDef from a raw row in
 * GenerateDef, and the def builds its list once, when it is made.
 */
namespace Tallgrove.Ads;

/// <param name="Prob">In how many cases an advert may follow, from 0 to 1.</param>
public sealed record InterstitialAdTriggerInfo(EInterstitialPlacement Placement, float Prob, int GroupID);

/// <summary>After which moments of play an advert may follow, for one group of players.</summary>
public sealed class InterstitialAdTriggerDef(InterstitialAdTriggerData rawData) : DefBase<InterstitialAdTriggerData>(rawData)
{
    /// <summary>
    /// A new moment of play needs an entry here, or GetTriggerInfo finds nothing for it and no
    /// advert follows.
    /// </summary>
    public IReadOnlyList<InterstitialAdTriggerInfo> TriggerInfos { get; } =
    [
        new(EInterstitialPlacement.EggInterval, rawData.egg_prob, rawData.id),
        new(EInterstitialPlacement.EliteEnemyInterval, rawData.elite_enemy_prob, rawData.id),
        new(EInterstitialPlacement.FarmInterval, rawData.farm_prob, rawData.id),
        new(EInterstitialPlacement.LevelUpInterval, rawData.level_up_prob, rawData.id),
        new(EInterstitialPlacement.QuestInterval, rawData.quest_prob, rawData.id),
        new(EInterstitialPlacement.TreasureBoxInterval, rawData.treasure_box_prob, rawData.id),
        new(EInterstitialPlacement.UpgradeInterval, rawData.upgrade_prob, rawData.id),
        new(EInterstitialPlacement.NestInterval, rawData.nest_enter_prob, rawData.id),
        new(EInterstitialPlacement.NestExitInterval, rawData.nest_exit_prob, rawData.id),
    ];

    /// <summary>
    /// Null for a placement outside the list, which IntervalAdManager.TryShowAd takes as no advert.
    /// One with a chance of 0 is still found, and is refused there.
    /// </summary>
    public InterstitialAdTriggerInfo? GetTriggerInfo(EInterstitialPlacement placement)
    {
        foreach (var info in TriggerInfos)
            if (info.Placement == placement)
                return info;
        return null;
    }
}

public sealed class StaticsInterstitialAdTrigger
    : StaticsBase<StaticsInterstitialAdTrigger, InterstitialAdTriggerDef, InterstitialAdTriggerData>
{
    protected override InterstitialAdTriggerDef GenerateDef(InterstitialAdTriggerData rawData) => new(rawData);
}
