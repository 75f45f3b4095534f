/*
 * Does the daily errands of a returning player, one at a time. Step runs each frame: it takes the
 * card's present, closes the shop when its time is up, and then does the next chore if 20 s have
 * passed and nothing else occupies the screen. The chores take turns in a fixed order, and one
 * that finds nothing to do still uses its turn. PowerOfTravellers and CareForTravellers share
 * StrongestOf, so the power told is measured as the teams are chosen.
 */
using Tallgrove.Tests.Game;
using static Tallgrove.Progress.ExpeditionManager;

namespace Tallgrove.Tests.Long;

/// <summary>What somebody does who comes back each day: takes what waits for him, and sends friends on their way.</summary>
internal sealed class Chores(Random random)
{
    private const double SECONDS_BETWEEN = 20;
    /// <summary>
    /// Shorter than the time between chores, so the shop is due to close before the next one.
    /// </summary>
    private const double SECONDS_IN_SHOP = 5;
    private const int MOST_VIDEOS = 5;

    private double _nextAt;
    /// <summary>
    /// Infinity means that no visit is under way.
    /// </summary>
    private double _leavesShopAt = double.PositiveInfinity;
    private int _next;
    private int _videos;

    /// <summary>Each frame of a session.</summary>
    public void Step()
    {
        TakePresentOfCard();
        if (Time.Now >= _leavesShopAt)
        {
            _leavesShopAt = double.PositiveInfinity;
            ShopManager.HideShop();
        }
        // Returning here leaves _nextAt as it is, so a chore that is due waits for the first quiet
        // frame instead of being skipped. A missing player counts as busy.
        if (
            Time.Now < _nextAt
            || GameManager.CurrentStateKey != GameManagerStateType.InGame
            || GlobalScheduler.HasSchedule
            || PopupManager.HasShowing
            || MainScreen.IsHidden
            || RenewOnboardingManager.HasUiGuide
            || StageHelper.GetPlayer() is not { IsCarry: false }
        )
            return;
        _nextAt = Time.Now + SECONDS_BETWEEN;
        Action[] chores =
        [
            TakeFromShop,
            Treats.Buy,
            TakeFromMissions,
            CareForTravellers,
            LookIntoShop,
            TakeFromPasses,
            TakeFromHunt,
            TakeFromBook,
            WatchVideo,
        ];
        // The remainder wraps the counter: with nine chores, call 10 starts again at the shop, at
        // least 180 s after the first.
        chores[_next++ % chores.Length]();
    }

    /// <summary>It waits for him before anything else.</summary>
    public static void TakePresentOfCard()
    {
        // Static, so that it can also be called while the chapter is still being reached, when no
        // chore is due.
        if (SceneObject.Find<GemSubscriptionClaimView>() is { IsShowing: true } present)
            present.OnButtonEvent(present.BTN_Claim);
    }

    private void TakeFromShop()
    {
        if (IngameButtonManager.IsShown(EIngameButtonType.Shop))
            Shopper.BuyWisely(random);
    }

    /// <summary>Offers live there, too, and one waits outside for whoever has bought nothing.</summary>
    private void LookIntoShop()
    {
        if (!IngameButtonManager.IsShown(EIngameButtonType.Shop))
            return;
        ShopManager.ShowShop(null, EShopCategory.Egg_3, "Show");
        _leavesShopAt = Time.Now + SECONDS_IN_SHOP;
    }

    private static void TakeFromMissions()
    {
        if (!IngameButtonManager.IsShown(EIngameButtonType.MissionCenter))
            return;
        MissionCenterManager.RequestShowMissionCenter();
        if (SceneObject.Find<MissionCenterPopupView>() is not { } page)
            return;
        // The filter is lazy: each button is tested just before its press, so one that an earlier
        // press switched off is left alone.
        var buttons = page
            .Object.GetAllInChildren<Button>()
            .Where(static button => button is { Name: "BTN_GetButton", Interactable: true });
        foreach (var button in buttons)
            button.Press();
        // Presses the first button inside each reward, if it has one.
        foreach (var reward in page.Object.GetAllInChildren<MissionCenterReward>())
            reward.Object.GetAllInChildren<Button>().FirstOrDefault()?.Press();
    }

    /// <summary>Of the best team without beds, wherever it is.</summary>
    public static double PowerOfTravellers =>
        StrongestOf(AllyManagementManager.AllySet?.Values.Where(static friend => friend is { IsCollected: true, IsEquipped: false }) ?? [])
            .Sum(static id => CalculateTotalAllyCombatPower([id]));

    /// <summary>
    /// Ranks each friend as a team of one. Fewer than a full team, or none, is a valid result.
    /// </summary>
    private static List<int> StrongestOf(IEnumerable<IAllyInst> friends) =>
        [
            .. friends
                .Select(static friend => friend.ID)
                .OrderByDescending(static id => CalculateTotalAllyCombatPower([id]))
                .Take(MAX_TEAM_MEMBER_COUNT),
        ];

    private static void CareForTravellers()
    {
        if (Loaded is not { } journeys)
            return;
        // Finishes journeys first, so that those who return can leave again below. The copy keeps
        // the loop steady if finishing changes the slots.
        foreach (var slot in journeys.SlotInfos.ToArray())
            journeys.TryCompleteExpedition(slot);
        // Goes from the last region to the first, so the last gets the strongest team.
        foreach (var region in journeys.RegionInfos.Reverse())
        {
            // Asked anew for each region, because friends just sent off are no longer free.
            var free = GetAvailableAlliesForExpedition()
                .Where(static friend => !friend.IsEquipped && !IsAllyOnExpedition(friend.ID) && !IsAllyTaggingForExpedition(friend.ID));
            if (StrongestOf(free) is { Count: > 0 } team)
                journeys.TryStartExpedition(region, team);
        }
    }

    private static void TakeFromPasses()
    {
        // Offers each step of an unlocked pass and leaves it to the pass what is due.
        foreach (var type in new[] { EPassType.Battle, EPassType.Amber, EPassType.Evolution })
            if (PassManager.GetPass(EPassCategory.Permanent, type) is { IsUnlocked: true } pass)
                foreach (var step in pass.Steps)
                    pass.OnReceiveRewards(step);
    }

    private static void TakeFromHunt()
    {
        // A negative index means there is nothing to claim.
        if (LiveOpsEventManager.GetEvent<HuntingEvent>()?.Inst is { ClaimableIndex: >= 0 } hunt)
            hunt.UpdateClaimIndex(hunt.ClaimableIndex);
    }

    private static void TakeFromBook()
    {
        if (IngameButtonManager.IsShown(EIngameButtonType.Codex) && CodexManager.Entries.Any(static entry => entry.CanClaimReward))
            CodexManager.ShowCodexView();
    }

    private void WatchVideo()
    {
        // The counter stands last, so only a video that is really on offer counts towards the
        // five.
        if (
            IngameRVManager.Reward is { IsActive: true }
            && SceneObject.FindAll<AdsupplyButtonView>().FirstOrDefault() is { } balloon
            && _videos++ < MOST_VIDEOS
        )
            balloon.Button!.Press();
    }
}
