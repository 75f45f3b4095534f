/*
 * Plays through what a player can do on the options page and checks what the managers behind it
 * keep afterwards: switches, language, purchases, picture quality, the paid page, legal documents
 * and letters to support. A test that needs the page gets it from Open, which shows the popup,
 * lets the stage play on and stops at an error before it hands over the view; ChooseKorean goes on
 * from there. The state lies in static managers, tables and Application, which tests set by hand,
 * so starting values are read and configuration is written before the step under test.
 */
namespace Tallgrove.Tests.Services;

public sealed class OptionTests() : GameFixture(Load)
{
    [Fact]
    public void WhatThePlayerHasChosenHoldsAfterARestart()
    {
        // ToList inverts the options here and now. Left lazy, the query would run inside
        // Assert.Equal, after the restart, and compare the options with themselves.
        var chosen = OptionManager.AllOptions.Select(OptionManager.InvertOption).ToList();
        Stage.Play(1);

        Again();

        Assert.Equal(chosen, OptionManager.AllOptions.Select(OptionManager.GetOption));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void EachOptionHasASwitchOfItsOwn()
    {
        var page = Open(Stage);
        var switched = new List<OptionManager.EOptionType>();
        // The image of an option that is off is inactive, so without includeInactive its switch
        // would be missed and the list at the end would come out too short.
        var states = page
            .Object.GetAllInChildren<Image>(includeInactive: true)
            .Where(static image => image.Sprite == Assets.Load<Sprite>("Common/toggle-on"));
        foreach (var on in states)
        {
            // All values are noted before the press. Assert.Single then fails for a button that
            // changes nothing as well as for one that changes two options.
            var before = OptionManager.AllOptions.ToDictionary(static option => option, OptionManager.GetOption);
            on.Object.Parent!.Get<Button>()!.Press();
            var option = Assert.Single(OptionManager.AllOptions, option => OptionManager.GetOption(option) != before[option]);
            Assert.Equal(OptionManager.GetOption(option), on.Object.ActiveSelf);
            switched.Add(option);
        }
        // Buttons may stand in another order than the options, hence the sorting. A second button
        // for the same option would make the list too long.
        Assert.Equal(OptionManager.AllOptions, switched.Order());
        Complaints.None(Stage.Errors);
    }

    /// <summary>
    /// The callback is handed on to the popup; tests that do not care for a restart leave it null.
    /// </summary>
    private static OptionPopupView Open(Stage stage, Action? onReboot = null)
    {
        OptionManager.ShowOptionPopup(onReboot);
        stage.Play(1);
        Complaints.None(stage.Errors); // a page that fails is not there
        return SceneObject.Find<OptionPopupView>()!;
    }

    /// <returns>The page, which is still open.</returns>
    internal static OptionPopupView ChooseKorean(Stage stage, Action onReboot)
    {
        var page = Open(stage, onReboot);
        page.OnClickLanguageOpen();
        // The rows are looked up a frame after the list was opened. Single then fails if no row or
        // more than one says Korean.
        stage.Frame();
        SceneObject
            .FindAll<OptionLanguageButtonView>()
            .Single(static row => row.TMP_ChangeLanguage.Text == "Korean")
            .BTN_ChangeLanguage.Press();
        return page;
    }

    [Fact]
    public void APressBesideTheLanguagesClosesThemAndReachesNothingBelow()
    {
        var page = Open(Stage);
        page.OnClickLanguageOpen();
        Stage.Frame();
        // Both taps aim at the same button. The first, with the list open, closes the list and
        // leaves the sound on; the second turns it off, which proves that the first was held back
        // and did not simply miss.
        Stage.Tap(page.BTN_Sound.Object);
        Assert.Equal((false, true), (page.GO_LanguageList.ActiveSelf, OptionManager.GetOption(OptionManager.EOptionType.Sound)));
        Stage.Play(1);
        Stage.Tap(page.BTN_Sound.Object);
        Assert.False(OptionManager.GetOption(OptionManager.EOptionType.Sound));
    }

    [Fact]
    public void AnotherLanguageIsTakenWhenThePageClosesAndTheGameBeginsAgainInIt()
    {
        var restarts = 0;
        var page = ChooseKorean(Stage, () => restarts++);
        // Pressing a language merely notes it: until the page closes, English stays and nothing
        // restarts.
        Assert.Equal((SystemLanguage.English, 0), (GameLanguage.Current, restarts));

        page.OnClickClose();
        Stage.Play(1);

        Assert.Equal((SystemLanguage.Korean, 1), (GameLanguage.Current, restarts));
    }

    [Fact]
    public void RestoringBringsWhatThePlayerOwns()
    {
        // The gems are counted and the store is put in place before the page can restore anything.
        var (store, gems) = (new Commerce.TrialStore(), ECurrencyType.Gem.GetCurrency());
        Phone.Purchases = store;
        PurchaseItem[] items =
        [
            PurchaseItem.Find(EProductCategory.Nonconsumable, EProductName.eggcollector)!,
            PurchaseItem.Find(EProductCategory.Subscription, EProductName.fnamnormal)!,
        ];
        // Nine days ahead, so that neither purchase lies in the past when it is restored.
        foreach (var item in items)
            store.Owned[item.ProductId] = Time.UtcNow.AddDays(9);

        // No frame is played after this, so what was restored has to be there as soon as the call
        // returns.
        Open(Stage).OnClickRestore();

        Assert.True(EggCollectManager.IsEggCollectorActiveInField(1));
        Assert.True(ECurrencyType.Gem.GetCurrency() > gems);
    }

    /// <summary>
    /// 0 and 1 choose a level silently, while 9 gives High as well, but with one warning about
    /// quality.
    /// </summary>
    [Theory]
    [InlineData(0, 0, EQualityLevel.High)]
    [InlineData(1, 0, EQualityLevel.Medium)]
    [InlineData(9, 1, EQualityLevel.High)]
    public void TheConfigurationSaysHowGoodGoodIs(int value, int warnings, EQualityLevel expected)
    {
        // Written before the option is set, because the level is read right after that.
        DataBase.Get<RemoteConfig>(RemoteConfig.AB_QS)!.value = $"{value}";
        OptionManager.SetOptionManual(OptionManager.EOptionType.HighQuality, true);
        Assert.Equal(
            (expected, warnings),
            (QualityHelper.CurrentQualityLevel, Stage.Warnings.Count(static line => line.Contains("quality")))
        );
        // Switched off, the option means Low, whichever value is configured.
        OptionManager.SetOptionManual(OptionManager.EOptionType.HighQuality, false);
        Assert.Equal(EQualityLevel.Low, QualityHelper.CurrentQualityLevel);
    }

    /// <summary>Frames a second, whether the player has chosen himself, and whether the picture gets plainer.</summary>
    [Theory]
    [InlineData(20, false, true)]
    [InlineData(20.5f, false, false)]
    [InlineData(5, true, false)]
    public void ASlowMachineGetsAPlainerPictureUnlessThePlayerWantsItSo(float frames, bool isChosen, bool isPlainer)
    {
        // One report is enough to act on. Exactly 20 frames still count as slow and 20.5 do not; a
        // player's own choice blocks the change even at 5.
        var count = 0;
        new LowSpecQualityPolicy(
            new OptionSaveData { IsHighQualityOn = true, IsManualChangedQuality = isChosen },
            () => count++
        ).OnLegacyFpsFrameChanged(frames);
        Assert.Equal(isPlainer ? 1 : 0, count);
    }

    /// <summary>Neither does a slow moment say that the machine is weak, nor a minimised window.</summary>
    [Fact]
    public void OnlySecondsOfSlowPlayInARowMakeThePicturePlainer()
    {
        OptionManager.TryResumeLowSpecAtChapterStart();
        // Twice four slow seconds, broken by two fast ones, change nothing, nor do twelve at two
        // frames while paused. Eight in a row do, so the run that is needed is longer than four
        // seconds and no longer than eight.
        Play(4, 15);
        Play(2, 60);
        Play(4, 15);
        Play(2, 60);
        Application.SetPaused(true);
        Play(12, 2);
        Application.SetPaused(false);
        Play(2, 60);
        Assert.Equal(EQualityLevel.High, QualityHelper.CurrentQualityLevel);
        Play(8, 15);
        Assert.Equal(EQualityLevel.Low, QualityHelper.CurrentQualityLevel);

        void Play(int seconds, int rate)
        {
            // Play(4, 15) makes 60 frames of 1/15 second each. With 1 instead of 1f the division
            // would be one of whole numbers and give 0.
            for (var i = 0; i < seconds * rate; i++)
                Stage.Frame(1f / rate);
        }
    }

    /// <summary>
    /// The limit itself still counts as weak: Mid is weak at 1, but not at 0. Unknown is not weak
    /// even at 3.
    /// </summary>
    [Theory]
    [InlineData(DeviceTierConfig.Tier.Unknown, 3, false)]
    [InlineData(DeviceTierConfig.Tier.Low, 0, true)]
    [InlineData(DeviceTierConfig.Tier.Mid, 0, false)]
    [InlineData(DeviceTierConfig.Tier.Mid, 1, true)]
    public void WeakPartsBeginWithAPlainerPicture(DeviceTierConfig.Tier tier, int limit, bool isPlainer) =>
        Assert.Equal(isPlainer, LowSpecQualityPolicy.ShouldAssignLowSpec(tier, limit));

    [Fact]
    public void APageOfOursPaysOnceAndOnlyWhenItOpens()
    {
        var (gems, opened) = (CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem), new List<string>());
        // Entered before the page opens, since the button is expected to be active at once.
        DataBase.AddRemoteConfig("SNS_A_Y", "https://example.org/films");
        var page = Open(Stage);
        Assert.True(page.BTN_EnterYoutube.Object.ActiveInHierarchy);

        // An opener that returns false stands for a page that did not open, and that pays nothing.
        Application.LinkOpener = static _ => false;
        page.OnClickYoutube();
        Assert.Equal(gems, CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem));

        Application.LinkOpener = address =>
        {
            opened.Add(address);
            return true;
        };
        // Both presses open the page, but the ten gems come once.
        page.OnClickYoutube();
        page.OnClickYoutube();
        Assert.Equal(gems + 10, CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem));
        Assert.Equal(["https://example.org/films", "https://example.org/films"], opened);

        // The mark that the reward was paid has to outlast the restart, or it could be earned
        // again.
        Again();
        Assert.True(UserManager.IsRewarded_Youtube);
    }

    /// <summary>
    /// An empty text or another scheme than https gives null. In the third case the outer spaces,
    /// the empty piece between the two ampersands and Lang=fr, despite its capital, all go, and
    /// lang=en is put at the end.
    /// </summary>
    [Theory]
    [InlineData("", null)]
    [InlineData("ftp://example.org/terms", null)]
    [InlineData(" https://example.org/terms?x=1&Lang=fr&&y=2 ", "https://example.org/terms?x=1&y=2&lang=en")]
    [InlineData("https://example.org/terms", "https://example.org/terms?lang=en")]
    public void TheTermsAreOpenedWhereTheConfigurationSays(string configured, string? opened)
    {
        DataBase.Get<RemoteConfig>(RemoteConfig.URL_TOS)!.value = configured;
        // The row was changed directly, so values cached earlier are dropped before the address is
        // asked for.
        RemoteConfigCacher.Clear();
        // Japanese is asked for, and the expected addresses carry en.
        Assert.Equal(opened, LegalDocumentHelper.GetDocumentUrl(RemoteConfig.URL_TOS, SystemLanguage.Japanese));
    }

    /// <summary>Or nobody could read what he agrees to.</summary>
    [Theory]
    [InlineData(SystemLanguage.English)]
    [InlineData(SystemLanguage.Korean)]
    public void TheQuestionForConsentHoldsTheWordsThatOpenTheDocuments(SystemLanguage language)
    {
        // Locale gives the text of the current language, so this has to come first. The words must
        // stand in the message letter for letter, in bold.
        FontManager.ChangeLanguage(language);
        foreach (var words in (string[])[LocaleKey.ACCOUNT_AGREEMENT_TERMS, LocaleKey.ACCOUNT_AGREEMENT_PRIVACY])
            Assert.Contains($"<b>{words.Locale()}</b>", LocaleKey.ACCOUNT_AGREEMENT_MESSAGE.Locale(), StringComparison.Ordinal);
    }

    [Fact]
    public void ALetterSaysWhatItIsAboutAndSpacesStaySpaces()
    {
        var letter = "";
        // Keeps the address instead of opening a mail program, and reports success.
        Application.LinkOpener = address =>
        {
            letter = address;
            return true;
        };
        // Set before the letter is written, because its body ends with the group, as price_2, and
        // then the extra line.
        AnalyticsManager.Instance.SetABStatus("price", "2");
        Assert.False(CustomerServiceManager.SendEmail(ECustomerServiceMessageType.General)); // nobody reads letters yet
        Assert.True(CustomerServiceManager.SendEmail(ECustomerServiceMessageType.Account, ["1 + 1"], "help@example.org"));
        // A space has to become %20, since a plus sign in a mailto address stays a plus. So "1 +
        // 1" arrives as 1%20%2B%201, and %0A begins a new line.
        Assert.StartsWith("mailto:help@example.org?subject=%5BCS%3A%20ACCOUNT%5D%20Tallgrove&body=", letter, StringComparison.Ordinal);
        Assert.EndsWith("%0AABCV%20%3A%20price_2%0A1%20%2B%201", letter, StringComparison.Ordinal);
    }
}
