/*
 * Adds the two auto play tasks, hunting and quest building, to the player's object and releases
 * them again. WhatIsShown names what holds the attention, with FieldAttention before a purchase;
 * the hunt task asks it, and so does IsFree for auto hunt.
 */
namespace Tallgrove.Game;

/// <summary>Where the game plays by itself, its player also gets legs.</summary>
public sealed partial class GameManagerState_InGame
{
    private AutoPlayHuntTask? _autoPlayHunt;
    private QuestBuildGuideAutoPlayTask? _autoPlayGuide;

    private void InitAutoPlay(PlayableCharacter player)
    {
        // If either is missing, both fields stay null and ReleaseAutoPlay has nothing to do.
        if (!AutoPlayManager.IsAvailable || StageHelper.GetDataProvider<IEnemyDataProvider>() is not { } enemies)
            return;
        _autoPlayHunt = player.Object.Add<AutoPlayHuntTask>();
        _autoPlayHunt.Init(
            player.CreateAutoHuntContext(),
            new AutoHuntTargetPolicy(enemies),
            new AutoHuntDestPolicy(player.GetAttackReach),
            () => WhatIsShown(player),
            BuildingManager.HasInteractingBuilding,
            static () => !UserManager.CheckAbsorbable(ECurrencyType.Meat),
            () => player.Home
        );
        _autoPlayGuide = player.Object.Add<QuestBuildGuideAutoPlayTask>();
        _autoPlayGuide.Init(player.CreateAutoHuntContext(), () => player.IsPurchasing);
    }

    private void ReleaseAutoPlay()
    {
        // The tasks sit on the player's object and may be gone along with it, so only living ones
        // are released.
        _autoPlayHunt.Alive()?.Release();
        _autoPlayGuide.Alive()?.Release();
        (_autoPlayHunt, _autoPlayGuide) = (null, null);
    }

    /// <summary>What the player has to look at first; empty when he is free.</summary>
    private static string WhatIsShown(PlayableCharacter player) =>
        FieldAttention.TakenBy is { Length: > 0 } other ? other
        : player.IsPurchasing ? nameof(player.IsPurchasing)
        : "";
}
