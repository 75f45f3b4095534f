/*
 * Takes pictures of two groups of tabs in English and Korean, on the first tab and after a click
 * on the last. Play registers the tabs of a group, opens the first, clicks the last and closes the
 * view before the next group. Register hands over a callback that ends in Open, the same method
 * that Play calls for the first tab.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Screens that are tabs of one another: some that fit, and some that scroll.</summary>
internal static class TabShow
{
    private const int Order = 150;

    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        foreach (var language in (SystemLanguage[])[SystemLanguage.English, SystemLanguage.Korean])
        {
            FontManager.ChangeLanguage(language);
            (string, ETabContentType, ETabContentType)[] tabs =
            [
                ("allies", ETabContentType.Ally_Cave, ETabContentType.Ally_Statue),
                ("passes", ETabContentType.LimitedPass_Awakening, ETabContentType.LimitedPass_Christmas),
            ];
            foreach (var (name, first, last) in tabs)
            {
                // Steps through the numeric values of the enum, both ends included, so first must
                // not be above last.
                for (var tab = first; tab <= last; tab++)
                    Register(studio, tab);
                Open(studio, first);
                yield return studio.Shoot($"tabs-{name}-{language}");
                TabViewManager.GetOnboardingTabButton(first, last)!.OnClick();
                yield return studio.Shoot($"tabs-{name}-{language}-last");
                SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
            }
        }
        // The language is set for the whole game, so Korean would otherwise stay on after this
        // show.
        FontManager.ChangeLanguage(SystemLanguage.English);
    }

    /// <summary>
    /// The last digit of the tab's number decides its mark: one that ends in 2 gets the red dot,
    /// one that ends in 3 the guide hand, the others neither.
    /// </summary>
    private static void Register(Studio studio, ETabContentType tab) =>
        TabViewManager.RegisterTabContext(
            tab,
            done =>
            {
                Open(studio, tab);
                done();
            },
            hide: null,
            checkActiveRedDot: () => (int)tab % 10 == 2,
            checkActiveGuideHand: () => (int)tab % 10 == 3
        );

    /// <summary>
    /// Writes the tab's own title on the sample page, so a picture tells which tab is open. The tab
    /// needs a row in StaticsTabView.
    /// </summary>
    private static void Open(Studio studio, ETabContentType tab)
    {
        studio.Show("Samples/TabPage").GetInChildren<Label>()!.Text = StaticsTabView.Get((int)tab)!.LocaleKey.Locale();
        TabViewManager.Show(tab, Order);
    }
}
