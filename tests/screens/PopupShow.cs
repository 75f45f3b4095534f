/*
 * Opens popups, tutorials and notices one at a time and has the studio photograph each in two
 * languages. The public methods only build a table from picture name to the action that opens
 * something. Play then walks the whole table once per language and closes what was opened before
 * it goes on. The language belongs to the font manager and not to this class, so Play sets it
 * before each round and returns to the first one at the end.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The popups that all features share, in each language of the game.</summary>
internal static class PopupShow
{
    /// <summary>
    /// This is a text key: the popups receive it as it stands, while the toast is given the result
    /// of Locale().
    /// </summary>
    private const string LongText = "CURRENCY_AWAKENINGPASSPOINT_DESC";

    /// <summary>
    /// The order counts, because Play leaves the game in the first of these.
    /// </summary>
    private static readonly SystemLanguage[] s_languages = [SystemLanguage.English, SystemLanguage.Korean];

    public static IEnumerator PlayQuestions(Studio studio) =>
        Play(
            studio,
            new()
            {
                ["question"] = static () => CommonGuideManager.ShowSimpleChoicePopup(null, null, "CURRENCY_AMBER", "CURRENCY_AMBER_DESC"),
                ["question-price"] = static () =>
                    CommonGuideManager.ShowSimpleChoicePopup(
                        onLeftButton: null,
                        onRightButton: null,
                        "CURRENCY_GEM",
                        LongText,
                        isShowCloseButton: false,
                        currencyType: ECurrencyType.Gem,
                        currencyAmount: 12345
                    ),
                ["guide"] = static () =>
                    CommonGuideManager.ShowGuideTextPopup(
                        EGuidePopupMode.TwoGuide,
                        "STEP_TUTORIAL_TITLE",
                        "CURRENCY_GEM",
                        "CURRENCY_GEM_DESC",
                        "CURRENCY_CLAW",
                        "CURRENCY_CLAW_DESC",
                        decoType: EGuideDecoType.Radiation
                    ),
                ["guide-one"] = static () =>
                    CommonGuideManager.ShowGuideTextPopup(EGuidePopupMode.OneGuide, "STEP_TUTORIAL_TITLE", "CURRENCY_GEM", LongText),
            }
        );

    /// <summary>
    /// The table follows the enum, so a new tutorial type gets its picture without a change here.
    /// Two enum names with one value would give the same key twice, and ToDictionary would throw.
    /// </summary>
    public static IEnumerator PlayTutorials(Studio studio) =>
        Play(
            studio,
            Enum.GetValues<EStepTutorialType>()
                .Where(static type => type != EStepTutorialType.None)
                .ToDictionary(
                    static type => $"tutorial-{type}",
                    static type => (Action)(() => CommonGuideManager.ShowStepTutorialPopup(type))
                )
        );

    public static IEnumerator PlayNotices(Studio studio) =>
        Play(
            studio,
            new()
            {
                ["notice"] = static () => SimpleToastMessage.Show("TOAST_RESTORED".Locale()),
                ["notice-long"] = static () => SimpleToastMessage.Show($"{LongText.Locale()} {"CURRENCY_CLAW_DESC".Locale()}"),
                ["waiting"] = SimpleLoading.ShowPartsOfScreen,
            }
        );

    private static IEnumerator Play(Studio studio, Dictionary<string, Action> all)
    {
        yield return PlayerShow.Load(); // prices ask the purse
        foreach (var language in s_languages)
        {
            // This has to come before the popups open, and the picture name reads the current
            // language too, which keeps the second round's names apart from the first's.
            FontManager.ChangeLanguage(language);
            foreach (var (name, show) in all)
            {
                show();
                yield return studio.Shoot($"{name}-{Fonts.Language}", 45);
                // Both calls follow every entry, whichever opened something, because the waiting
                // sign comes from SimpleLoading and not from the popup manager.
                PopupManager.HideAllPopup();
                SimpleLoading.HidePartsOfScreen();
            }
        }
        FontManager.ChangeLanguage(s_languages[0]);
    }
}
