/*
 * Checks that the content loads and that its texts have room in every language. The texts come
 * from four places: layouts, tables and medals, code, and a list of their own that
 * TableContentTests reads. To test one, a copy of its layout gets the language and the text, is
 * laid out anew, and its label is asked whether it fits. Tests that look up keys load the tables
 * right after they open the Stage. The tests of room gather their complaints, so that one run
 * shows all of them.
 */
using System.Text.RegularExpressions;
using Tallgrove.Tests.Tables;

namespace Tallgrove.Tests;

public partial class ContentTests
{
    [Fact]
    public void All_content_loads_without_a_complaint()
    {
        using var stage = new Stage();

        Complaints.None(Assets.Check());
    }

    /// <summary>Nobody fills in what is left open in a text that a layout shows by itself.</summary>
    [Fact]
    public void TextsOfLayoutsHaveNoGaps()
    {
        using var stage = new Stage();
        UI.Tables.Load();
        foreach (var file in Directory.EnumerateFiles(Assets.Folder, "*.view.xml", SearchOption.AllDirectories))
        {
            // The key is group 1 of the match. Looking for "{0" without the closing brace also
            // finds a gap with a format, such as "{0:0.0}". Nothing passes a value here, so the
            // player would read the braces.
            foreach (Match shown in LocaleKeys().Matches(File.ReadAllText(file)))
                Assert.False(
                    shown.Groups[1].Value.Locale().Contains("{0", StringComparison.Ordinal),
                    $"{Path.GetFileName(file)} shows {shown.Groups[1].Value}, which needs a value."
                );
        }
    }

    /// <summary>In every language, at their size in the layout. What would be too small to read breaks out of its place instead.</summary>
    [Fact]
    public void TextsFitTheirPlaces()
    {
        using var stage = new Stage();
        UI.Tables.Load();
        // The copies hang under an object that is switched off, so they can be laid out without
        // becoming active in the scene. This is why the searches for labels include inactive ones.
        var asleep = new SceneObject("asleep");
        asleep.SetActive(false);
        // Turns a file into the name that Assets.Load takes: UI/StoreView.view.xml in the assets
        // folder becomes "UI/StoreView". The suffix is cut off, and backslashes become slashes so
        // that it works on Windows as well.
        var fixedTexts =
            from file in Directory.EnumerateFiles(Assets.Folder, "*.view.xml", SearchOption.AllDirectories)
            let layout = Copy(Path.GetRelativePath(Assets.Folder, file)[..^".view.xml".Length].Replace('\\', '/'))
            from text in layout.GetAllInChildren<LocaleInfo>(includeInactive: true)
            select (Layout: layout, Label: text.Get<Label>()!, Key: text.Key);
        // One copy of the layout serves all texts of a row in s_texts. Distinct spares a key that
        // stands in several rows of the table.
        var textsOfTables =
            from row in s_texts
            let layout = Copy(row.Layout)
            let label = Find(layout, row.Label)
            from key in Table.All[row.Table].Cells(row.Column).Distinct()
            select (Layout: layout, Label: label, Key: key);
        // Has to come before the medals are read from AchievementService.All below.
        AchievementService.Initialize();
        var note = Copy("UI/MedalNote");
        var textsOfMedals =
            from medal in AchievementService.All
            from text in new[] { ("TMP_Title", "_NAME"), ("TMP_Message", "_DESC") }
            // A medal has two texts, and their keys are made from its own: with _NAME for the
            // title and with _DESC for the message. All medals share the one note.
            select (Layout: note, Label: Find(note, text.Item1), Key: medal.Key + text.Item2);
        // The list is needed, not just handy: the queries above run anew each time they are read,
        // and the search below reads them once for each language, so without it the layouts would
        // be copied again every time.
        var texts = fixedTexts.Concat(textsOfTables).Concat(textsOfMedals).ToList();
        // Fits comes first because it leaves the text in the label, and the complaint reads it
        // from there. That works because the query goes one text at a time: the complaint is
        // written before the next text replaces this one.
        Complaints.None(
            from language in Assets.Load<FontManagerSettings>("FontManagerSettings")!.SupportedLanguageInfos
            from text in texts
            where !Fits(text.Layout, text.Label, () => text.Key.Locale(), language.Language)
            let size = text.Label.Object.Rect!.Size
            where size.X > 0 // a piece without a size is seen where it is used
            select $"{text.Layout.Name}: {text.Key} in {language.Language} needs more than {size.X:0} x {size.Y:0}. Shorten "
                + $"\"{text.Label.Text}\" in Locale_1.json, or give it room"
        );

        SceneObject Copy(string layout) => Assets.Load<SceneObject>(layout)!.Copy(asleep);
    }

    /// <summary>With their longest figures.</summary>
    [Fact]
    public void TextsOfCodeFitTheirPlaces()
    {
        using var stage = new Stage();
        UI.Tables.Load();
        var asleep = new SceneObject("asleep");
        asleep.SetActive(false);
        // Each entry gets a copy of its own, even where two entries name the same layout, and the
        // list keeps these copies for all languages.
        var texts = (
            from text in s_textsOfCode
            let layout = Assets.Load<SceneObject>(text.Layout)!.Copy(asleep)
            select (Layout: layout, Label: Find(layout, text.Label), text.Keeps, text.Say)
        ).ToList();
        // Fits has to stand first, because it sets the text and lays it out; the other two
        // conditions read the outcome. With Keeps.Size, a text that would like 130 in a place 120
        // wide is reported even if smaller letters make it fit.
        Complaints.None(
            from language in Assets.Load<FontManagerSettings>("FontManagerSettings")!.SupportedLanguageInfos
            from text in texts
            where
                !Fits(text.Layout, text.Label, text.Say, language.Language)
                || text.Keeps == Keeps.Line && !text.Label.IsOneLine
                || text.Keeps == Keeps.Size && text.Label.PreferredSize.X > text.Label.Object.Rect!.Size.X
            select $"{text.Layout.Name} in {language.Language} has no room for \"{text.Label.Text}\". Shorten it in Locale_1.json, or give it room"
        );
    }

    /// <summary>
    /// Takes the first label whose object has this name. If there is none it returns null, despite
    /// the mark that says otherwise, and the test then breaks where the label is used.
    /// </summary>
    internal static Label Find(SceneObject layout, string label) =>
        layout.GetAllInChildren<Label>(includeInactive: true).Find(one => one.Object.Name == label)!;

    /// <summary>Each language has its own letters, and they are set anew when it changes: ask for all texts of one language, then the next.</summary>
    internal static bool Fits(SceneObject layout, Label label, Func<string> say, SystemLanguage language)
    {
        // The order matters: say looks up its text in the current language, so the language
        // changes first, and the label can judge its room only after the layout is rebuilt. That
        // is also why the caller passes a function and not a finished text.
        FontManager.ChangeLanguage(language);
        label.Text = say();
        Interface.RebuildNow(layout.Rect!);
        return label.Fits;
    }

    /// <summary>What does not stand in the table of texts, in all its languages.</summary>
    [Theory]
    [InlineData("start", "Flow/SplashView", "TMP_Message", "TMP_Message")]
    [InlineData("update", "AppUpdateNotify/AppUpdateNotifyPopupView", "TMP_Title", "TXT_Message", "TXT_UpdateCaption", "TXT_NotNowCaption")]
    [InlineData(
        "forced update",
        "AppUpdateNotify/AppUpdateNotifyPopupView",
        "TMP_Title",
        "TXT_Message",
        "TXT_UpdateCaption",
        "TXT_NotNowCaption"
    )]
    [InlineData("tracking", "ATTPrePopup/ATTPrePopupView", "TXT_Title", "TXT_Message1", "TXT_Message2", "TXT_OK")]
    [InlineData("consent", "UI/GreetingView", "TMP_Title", "TMP_Desc", "TMP_Yes", "TMP_No")]
    [InlineData("account", "UI/ConsentView", "TMP_Title", "TMP_Desc", "TMP_Yes", "TMP_No")]
    [InlineData("store", "UI/StoreView", "TMP_Title", "TMP_Desc", "TMP_Yes", "TMP_No")]
    [InlineData("advert", "UI/AdvertView", "TMP_Title", "TMP_Note", "TMP_Stop", "TMP_Desc", "TMP_Desc", "TMP_Desc", "TMP_Desc")]
    [InlineData("review", "UI/ReviewView", "TMP_Title", "TMP_Desc", "TMP_No", "TMP_Yes", "TMP_Desc")]
    public void OwnTextsFitTheirPlaces(string what, string path, params string[] labels)
    {
        // No tables are loaded, because these texts come from ReadOwnTexts and not from keys.
        using var stage = new Stage();
        var asleep = new SceneObject("asleep");
        asleep.SetActive(false);
        var layout = Assets.Load<SceneObject>(path)!.Copy(asleep);
        // Zip pairs the first text of a language with the first label, and so on, up to the end of
        // the shorter list. A label named several times, like TMP_Desc of the advert, gets several
        // texts one after another. The entry "places" stands among the languages but is none.
        Complaints.None(
            from language in TableContentTests.ReadOwnTexts()[what]!.AsObject()
            where language.Key != "places"
            from text in language.Value!.AsArray().Zip(labels)
            where !Fits(language.Key, text.Second, $"{text.First}")
            select $"{text.Second} has no room for \"{text.First}\""
        );

        // Hides the method of the same name within this test. The languages here are the keys of
        // the list, so they go to Fonts.Language as they are, and the text is already finished.
        bool Fits(string language, string name, string text)
        {
            Fonts.Language = language;
            var label = Find(layout, name);
            label.Text = text;
            Interface.RebuildNow(layout.Rect!);
            return label.Fits;
        }
    }

    /// <summary>Labels that get their texts from a table.</summary>
    private static readonly (string Layout, string Label, string Table, string Column)[] s_texts =
    [
        ("Ability/Prefab/AbilityListElement", "TMP_Title", nameof(AbilityData), "title_locale"),
        ("Ability/Prefab/AbilityListElement", "TMP_Description", nameof(AbilityData), "description_locale"),
        ("Ability/Prefab/Grades", "TMP_TierDescription", nameof(GradeData), "description_locale"),
        ("Bot/Prefabs/BotAbilityCellView", "TMP_Title", nameof(BotAbilityData), "title_locale"),
        ("Bot/Prefabs/BotAbilityCellView", "TMP_Desc", nameof(BotAbilityData), "desc_locale"),
        ("Codex/Prefabs/CodexDetailPopupView", "TMP_Story", nameof(EnemyUnitData), "story_locale"),
        ("Expedition/ExpeditionSlotView", "TMP_RegionName", nameof(ExpeditionRegionData), "region_name"),
        ("Prefab/UI/QuestPopupViewV2", "TMP_Detail", nameof(RenewalQuestData), "detail_locale"),
        ("Prefab/UI/QuestPopupViewV2", "TMP_MainTitle", nameof(RenewalQuestData), "main_locale"),
        ("RVBuff/RVBuffDetailView", "TMP_Type_Deactivated", nameof(RewardBuffData), "name_locale"),
        ("Sanctuary/SanctuaryUpgradeView", "TMP_Title", nameof(SanctuaryBuffData), "title_locale"),
        ("Sanctuary/SanctuaryUpgradeView", "TMP_Description", nameof(SanctuaryBuffData), "desc_locale"),
        ("Shop/ShopProductView_TimelyPackage", "TMP_Name", nameof(ShopProduct), "name_locale"),
        ("Talent/TalentPurchaseView", "TMP_Title", nameof(TalentTypeData), "talent_name_locale"),
        ("Talent/TalentPurchaseView", "TMP_Desc", nameof(TalentTypeData), "description_locale"),
        ("WorldMap/ZoneMapView", "TMP_Name", nameof(ZoneData), "name_locale"),
    ];

    /// <summary>What counts would jump if it went into a second line, or into smaller letters.</summary>
    private enum Keeps
    {
        /// <summary>
        /// Only has to fit; a second line or smaller letters are allowed.
        /// </summary>
        Nothing,
        /// <summary>
        /// Has to stay on one line as well.
        /// </summary>
        Line,
        /// <summary>
        /// May not ask for more width than its place has, so its letters keep their size.
        /// </summary>
        Size,
    }

    /// <summary>
    /// Say is a function because it is called anew for each language, after the change. A label may
    /// appear more than once if the code gives it different texts, as TMP_Goal does.
    /// </summary>
    private static readonly (string Layout, string Label, Keeps Keeps, Func<string> Say)[] s_textsOfCode =
    [
        ("AllyManagement/AllyManagementCard", "TMP_Level", Keeps.Nothing, static () => $"{LocaleKey.INGAME_LV.Locale()}20"),
        ("AllyTrial/AllyTrialPopupContentView", "TMP_Level", Keeps.Nothing, static () => $"{LocaleKey.INGAME_LV.Locale()}20"),
        (
            "Expedition/ExpeditionRegionView",
            "TMP_RemainResetTime",
            Keeps.Nothing,
            static () => LocaleKey.EXPEDITION_RESET_REMAIN_TIME.Locale("20H 48M")
        ),
        ("Expedition/ExpeditionSlotView", "TMP_RemainTime", Keeps.Size, static () => "00H 00M 00S"),
        ("Hud/MiddleUIView", "TMP_Bar", Keeps.Line, static () => $"{LocaleKey.CARGO.Locale()} (123k/150k)"), // its decimals go first
        (
            "LiveOps/HuntingEvent/HuntingMyTierView",
            "TMP_Goal",
            Keeps.Nothing,
            static () => LocaleKey.EVENT_GOATHUNT_RANKING_PLAYER_COLLECT_1ST_DESC.Locale()
        ),
        (
            "LiveOps/HuntingEvent/HuntingMyTierView",
            "TMP_Goal",
            Keeps.Nothing,
            static () => LocaleKey.EVENT_GOATHUNT_RANKING_PLAYER_COLLECT_DESC.Locale("<size=26>12000</size>")
        ),
        (
            "Shop/ShopProductView_Egg1",
            "TMP_BottomText",
            Keeps.Size,
            static () => $"{LocaleKey.SHOP_EGG_FREE_TIMER.Locale()} : 1d 20h 50m 50s"
        ),
        ("UI/OptionPopupView", "TMP_LanguageOpen", Keeps.Nothing, static () => $"{GameLanguage.Current}"),
        (
            "bundles/chapter2_1/WelcomeOfferPopupView",
            "TMP_Period",
            Keeps.Size,
            static () => $"{LocaleKey.SPECIAL_OFFER_TIME.Locale()} 00M 00S"
        ),
    ];

    /// <summary>
    /// Finds only a LocaleInfo whose key is its one attribute, written with exactly these spaces.
    /// Group 1 is the key, made of letters, digits and underscores.
    /// </summary>
    [GeneratedRegex("""<LocaleInfo _localeKey="(\w+)" />""")]
    private static partial Regex LocaleKeys();
}
