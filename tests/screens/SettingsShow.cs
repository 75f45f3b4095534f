using System.Collections;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Screens;

internal static class SettingsShow
{
    /// <summary>
    /// The key becomes the start of the picture's name, as in "terms-Korean". An entry only has to
    /// open its page: PlayPages does the closing for them all, so a page with a new way of closing
    /// needs a line there too.
    /// </summary>
    private static readonly Dictionary<string, Action> s_pages = new()
    {
        ["coupon"] = CouponManager.ShowPopup,
        ["support"] = SupportCenterManager.ShowPopup,
        ["medals"] = static () =>
            AchievementsPopup.Open(AchievementService.All.Take(4).Select(static medal => medal.GoogleId).ToHashSet(), static () => { }),
        ["patch-notes"] = PatchNoteManager.ShowPatchNotePopup,
        ["terms"] = static () => LegalDocumentHelper.OpenTermsOfService(App.Language),
        ["policy"] = static () => LegalDocumentHelper.OpenPrivacyPolicy(App.Language),
        ["update"] = static () => AppUpdateNotifyManager.ShowPopup(mvfOn: false, static _ => { }),
        ["tracking"] = static () => ATTPrePopupManager.ShowPopup(static () => { }),
        ["refund"] = static () => CustomerServiceManager.TryOpenAppleRefundHelpPopup(),
    };

    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        OptionManager.ShowOptionPopup(onRebootGame: null);
        yield return studio.Shoot("settings", 40);
        var page = SceneObject.Find<OptionPopupView>()!;
        page.OnClickMusic();
        page.OnClickLanguageOpen();
        yield return studio.Shoot("settings-language", 20);
        page.OnClickMusic();
        PopupManager.HideAllPopup();
    }

    /// <summary>All that leads from there, as a maker with an address and pages of his own offers it, in both languages.</summary>
    public static IEnumerator PlayPages(Studio studio)
    {
        yield return Studio.Load();
        // Comes before the loop because the "medals" entry reads AchievementService.All when it is
        // opened.
        AchievementService.Initialize();
        // These values are written into the loaded settings and stay there while both languages
        // are played. They are taken back after the loop.
        var build = Assets.Load<BuildSettings>("Corvane/BuildSetting")!;
        (build.SupportAddress, build.RefundPage) = ("help@example.org", "https://example.org/refund");
        foreach (var page in Enum.GetNames<ESNSType>())
            build.SocialPages[page] = "https://example.org/" + page;
        foreach (var language in (SystemLanguage[])[SystemLanguage.English, SystemLanguage.Korean])
        {
            FontManager.ChangeLanguage(language);
            OptionManager.ShowOptionPopup(onRebootGame: null);
            yield return studio.Shoot($"settings-all-{language}", 40);
            foreach (var (name, open) in s_pages)
            {
                // In the first round this closes the settings popup itself, later the page before.
                // The frame after it passes before the next page opens.
                PopupManager.HideAllPopup();
                yield return null;
                open();
                yield return studio.Shoot($"{name}-{language}", 40);
                // These pages are closed one by one, besides the general HideAllPopup. At most
                // some of the views exist in a given round, hence the nullable array and the Alive
                // check.
                AppUpdateNotifyManager.Hide();
                ATTPrePopupManager.Hide();
                foreach (var view in (UIBase?[])[SceneObject.Find<LegalDocumentView>(), SceneObject.Find<AppleRefundHelpPopupView>()])
                    view.Alive()?.Object.Destroy();
            }
            PopupManager.HideAllPopup();
        }
        FontManager.ChangeLanguage(SystemLanguage.English);
        (build.SupportAddress, build.RefundPage) = ("", "");
        build.SocialPages.Clear();
    }

    /// <summary>The store's question, and the notes of medals, which lead to their list.</summary>
    public static IEnumerator PlayReview(Studio studio)
    {
        Phone.GameServices = new LocalGames(Mood.Working);
        Phone.Reviews = new LocalReviews();
        yield return ChapterShow.Enter(level: 10);
        Phone.Reviews.Ask();
        yield return studio.Shoot("review", 20);
        var question = SceneObject.Find<ReviewView>()!;
        // Index 4 is the fifth star.
        yield return studio.Press(question.LIST_BTN_Star[4].Object.Rect!);
        yield return studio.Shoot("review-stars", 5);
        yield return studio.Press(question.BTN_Yes.Object.Rect!);
        yield return studio.Shoot("review-thanks", 5);
        yield return CoroutineUtil.WaitForSeconds(3);
        Taps.SkipGuide(); // the note steps aside for its arrow
        SocialManager.Initialize(null);
        // There is no time limit: the show goes on only once a note exists.
        yield return CoroutineUtil.WaitUntil(static () => SceneObject.Find<NotificationView>().Exists()); // when nothing else is celebrated
        yield return studio.Shoot("medal", 30);
        yield return studio.Press(SceneObject.Find<NotificationView>()!.BTN_Open.Object.Rect!);
        yield return studio.Shoot("medal-list", 40);
    }
}
