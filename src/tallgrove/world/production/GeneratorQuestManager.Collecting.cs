/*
 * Moves what the player carries into a station's open collection quest, pays out the reward, and
 * leads the player to the station. TryCollect raises the collected amount until the quest is
 * rewardable, and TryClaimCollectionReward then marks it rewarded, which opens the next one.
 * Progress is written to the quest's save segment, from which the info objects read it back. Both
 * calls answer false when there is no Instance or the quest is not in the right state.
 */
namespace Tallgrove.World;

/// <summary>The player brings what a station wants.</summary>
public sealed partial class GeneratorQuestManager
{
    /// <summary>
    /// The arrow started by UpdateCollectionGuideStatus, kept so that it can be stopped there.
    /// </summary>
    private NavigatorUnit.PlayInfo _playInfo;

    /// <summary>As much of what the player carries as is still missing.</summary>
    public static bool TryCollect(GeneratorCollectionQuestInfo? quest) => Instance?.OnTryCollect(quest) ?? false;

    public static bool TryClaimCollectionReward(GeneratorCollectionQuestInfo? quest) =>
        Instance?.OnTryClaimCollectionReward(quest) ?? false;

    private bool OnTryCollect(GeneratorCollectionQuestInfo? quest)
    {
        if (quest is not { IsActivated: true, IsRewarded: false, IsRewardable: false })
            return false;
        var carried = UserManager.GetCargoAmount(quest.ConditionCollectionType);
        var missing = quest.ConditionCollectionAmount - quest.CollectedAmount;
        // With 10 wanted, 4 delivered and 9 carried, 6 are missing: 6 are taken and 3 stay with
        // the player. The cheat fills the quest even from an empty cargo.
        var amount = DEV_EnableCollectCheat ? Math.Max(carried, 0) : Math.Min(carried, missing);
        if (amount < 1 && !DEV_EnableCollectCheat)
            return false;
        quest.Segment.CollectedAmount += DEV_EnableCollectCheat ? missing : amount;
        UserManager.AddCargoAmount(quest.ConditionCollectionType, -amount, useLimit: false);
        ReserveSave();
        Guard.TellAll(OnChangedCollectionStatus);
        return true;
    }

    private bool OnTryClaimCollectionReward(GeneratorCollectionQuestInfo? quest)
    {
        if (quest is not { IsRewardable: true })
            return false;
        // Set before the reward is given and the views open, because it makes IsRewardable false
        // and so refuses a second claim.
        quest.Segment.IsRewarded = true;
        MakeAllOffersAvailable();
        EventCollector.AddEventCount(EGlobalEventType.Station_Quest_Complete, 1, quest.Building.ID);
        CompleteEnemyQuest();
        RewardManager.Receive(quest.RewardInfo, EEarnLocationType.generator, DetailOf(quest.Building), showAllyPopup: false);
        RefreshPopupView();
        Guard.TellAll(OnChangedCollectionStatus);
        // The reward has already been received here; what follows is show. The callbacks keep the
        // order: result view, popup closed, the station's scene, then field refreshed and popup
        // opened again for the next quest.
        RewardResultView.Show(
            [quest.RewardInfo],
            () =>
                HideQuestPopupView(() =>
                    PlayDirectCompleteCollection(
                        quest,
                        () =>
                        {
                            RefreshField(quest.Building);
                            ShowQuestPopupView(quest.Building, FocusQuestTargetByFirstFocus);
                        }
                    )
                )
        );
        return true;
    }

    /// <summary>An arrow leads back to the station once the player carries enough for it, and is led nowhere else.</summary>
    private void UpdateCollectionGuideStatus(GeneratorBuildingInfo building)
    {
        // Delivered and carried count together: with 10 wanted and 4 delivered, 6 carried are
        // enough and 5 are not.
        var isReady =
            building.CurrentCollection is { IsActivated: true, IsRewardable: false, IsColletable: true } quest
            && UserManager.GetCargoAmount(quest.ConditionCollectionType) > 0;
        if (isReady && _handlersByBuildingID.TryGetValue(building.ID, out var station))
        {
            // A target arrow that is already playing is left alone, so repeated calls do not start
            // it anew.
            if (!GlobalNavigator.IsPlaying(ENavigator.Target))
                _playInfo = StageHelper.PlayTargetNavigatorFromPlayer(station.Tf);
            return;
        }
        // Also reached when the station has no handler in the field, as there is then no place to
        // lead to.
        _playInfo.Stop();
    }

    /// <summary>A quest wants to show that station.</summary>
    private void FocusQuestTarget(int buildingID)
    {
        // Runs even if the station turns out to be unknown or without a handler; just the focus is
        // left out then.
        StartQuest();
        if (_buildingInfos.TryGetValue(buildingID, out var building) && _handlersByBuildingID.TryGetValue(buildingID, out var station))
            RenewOnboardingManager.FocusOnboardingTarget(
                station.Tf,
                GetZoneID(building),
                doneCallback: null,
                notifyText: "",
                descriptionText: "",
                forceFocus: false,
                station.ShowGuideButton,
                station.HideGuideButton
            );
    }
}
