/*
 * Run starts the game up to the field, gives the player what the pages need, and then opens them
 * one by one. Measure.Opening returns the longest frame of each, and Close clears the screen
 * before the next. As each page is opened just once and without a rehearsal, loading and compiling
 * count; what several pages share is paid by the first in the list.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Bench;

/// <summary>Every page to which the main screen leads, opened for the first time in the running game.</summary>
internal static class Pages
{
    /// <summary>
    /// Seconds of real time that Close waits at least, even if nothing shows.
    /// </summary>
    private const double Settling = 1;
    /// <summary>
    /// Seconds after which Close gives up waiting, so that a popup that stays can't hold up the run
    /// for ever.
    /// </summary>
    private const double LongestClosing = 10;

    private static readonly (string Name, Action Open)[] s_all =
    [
        ("friends", static () => AllyManagementManager.ShowView()),
        ("statue", static () => AllyStatueGradeManager.ShowStatueView()),
        ("tag", static () => AllyTagManager.ShowView()),
        ("stats", static () => PlayerStatsManager.TryShowStatsView()),
        ("upgrades", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal)),
        ("talents", TalentManager.ShowView),
        ("creatures", CodexManager.ShowCodexView),
        ("attendance", AttendManager.RequestShowAttend),
        ("missions", MissionCenterManager.RequestShowMissionCenter),
        ("passes", static () => PassManager.ShowPass(EPassType.Battle)),
        ("bots", BotManager.ShowUpgradePopup),
        ("shop", static () => ShopManager.ShowShop(null, EShopCategory.Unknown, nameof(Pages))),
        ("map", WorldMapManager.ShowWorldMap),
    ];

    public static IEnumerable<Figure> Run()
    {
        GameStart.Prepare();
        using var window = Window.Open("Bench", new Vector2(720, 1280));
        GameStart.BeginAt("stage");
        Start.PlayUntil(window, static () => GameManager.CurrentStateKey == GameManagerStateType.InGame);
        Taps.SkipGuide();
        Application.TargetFrameRate = 0;
        // their download is offered over all pages
        foreach (var friend in StaticsAlly.GetAll().Where(static def => def.Rarity < EAllyRarityType.Mythic))
            AllyManagementManager.TryAddAllyExp(friend.ID, 30, EEarnLocationType.free, null, -1, autoCollect: true, receipt: null);
        AttendManager.DEV_ActivateForcedAttend();
        MissionCenterManager.DEV_Activate();
        // Clears what the gifts above have set off, which would otherwise fall into the first
        // page's figure.
        Close(window);

        foreach (var (name, open) in s_all)
        {
            var longest = Measure.Opening(window, open);
            // Outside the measurement, and before the figure is handed over.
            Close(window);
            yield return new Figure($"the page of {name} opens for the first time: longest frame", longest, "ms", 50);
        }
    }

    private static void Close(Window window)
    {
        PopupManager.HideAllPopup();
        // The first second runs in any case. After it, the loop goes on only while a popup shows
        // or something is scheduled: with a popup still there after 4 seconds it continues, after
        // 10 it ends regardless.
        for (
            var begun = Time.Real;
            Time.Real < begun + Settling || (PopupManager.HasShowing || GlobalScheduler.HasSchedule) && Time.Real < begun + LongestClosing;
            window.Frame()
        )
            Taps.GoOn(); // what is new is announced
    }
}
