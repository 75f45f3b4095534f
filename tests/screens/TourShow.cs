/*
 * Photographs the start of the game and then one page after another, so that a language can be
 * looked through. Play goes through the real start, raises the player to level 30 and then treats
 * the entries of s_pages alike: open, wait, take a picture, hide. An entry's name becomes part of
 * the picture's name, so a new page needs only a new entry.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;
using Mood = Tallgrove.Desktop.StandIns.Mood;

namespace Tallgrove.Screens;

/// <summary>The pages that everybody sees, from the loading screen on: for a look at a language (--language th).</summary>
internal static class TourShow
{
    /// <summary>
    /// The actions run in this order, and only after the player has grown up. The entry for quests
    /// presses the first button whose name contains BTN_Fold; if there is none it does nothing, and
    /// its picture shows what was there before.
    /// </summary>
    private static readonly (string Name, Action Open)[] s_pages =
    [
        ("shop", static () => ShopManager.ShowShop(null, EShopCategory.DAILY_GEM_RV, "show")),
        ("shop-eggs", static () => ShopManager.ShowShop(null, EShopCategory.Egg_3, "show")),
        ("cave", static () => AllyManagementManager.ShowView()),
        ("friend", static () => AllyManagementManager.ShowAllyCardInfoById(401)),
        ("upgrades", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal)),
        ("evolution", static () => AbilityManager.ShowAbilityPopup(EAbilityCategory.Special)),
        ("talents", static () => TalentManager.ShowView()),
        (
            "quests",
            static () =>
                SceneObject
                    .FindAll<Button>()
                    .Find(static button => button.Object.Name.Contains("BTN_Fold", StringComparison.Ordinal))
                    ?.Press()
        ),
        ("pass", static () => PassManager.ShowPass(EPassType.Battle)),
        ("codex", CodexManager.ShowCodexView),
        ("map", WorldMapManager.ShowWorldMap),
        ("settings", static () => OptionManager.ShowOptionPopup(onRebootGame: null)),
        ("account", static () => AccountManager.OpenAccountPage(static () => { }, static () => { })),
        ("update", static () => AppUpdateNotifyManager.ShowPopup(mvfOn: false, static _ => { })),
    ];

    public static IEnumerator Play(Studio studio)
    {
        Phone.Purchases = new LocalStore(Mood.Working); // for the prices
        GameStart.Begin();
        yield return CoroutineUtil.WaitUntil(static () => Loader.IsDoneLogoAnim);
        yield return studio.Shoot("tour-start", 1);
        // Both conditions are needed: the loading screen is up, and the Loader that came before it
        // is gone from the picture.
        yield return CoroutineUtil.WaitUntil(static () => Loading.IsShowing && !SceneObject.Find<Loader>().Exists());
        yield return CoroutineUtil.WaitForSecondsUnscaled(1.5f);
        yield return studio.Shoot("tour-loading", 1);
        yield return ChapterShow.GrowUp(level: 30);
        yield return studio.Shoot("tour-main", 1);
        foreach (var (name, open) in s_pages)
        {
            open();
            // Counts unscaled time, so the wait also ends if a page slows or halts the game's
            // clock.
            yield return CoroutineUtil.WaitForSecondsUnscaled(2.5f);
            yield return studio.Shoot($"tour-{name}", 1);
            // Asked after each page, but it holds only where the options popup is open; the list
            // of languages then gets a picture of its own.
            if (SceneObject.Find<OptionPopupView>().Exists(out var options))
            {
                options.OnClickLanguageOpen();
                yield return studio.Shoot("tour-languages", 5);
            }
            // The loop does not know what an entry opened, so it hides all three kinds. A page
            // that stayed open would stand in the next picture.
            AppUpdateNotifyManager.Hide();
            PopupManager.HideAllPopup();
            ShopManager.HideShop();
            yield return ChapterShow.Settle();
        }
    }
}
