/*
 * Checks how FontManager picks and changes the language, and how labels that were localized
 * earlier follow it. The device's language is simulated through CurrentUICulture, which has to be
 * set before FontManager.Init reads it. Dispose puts the old culture back.
 */
using System.Globalization;

namespace Tallgrove.Tests.UI;

public sealed class LanguageTests : IDisposable
{
    private readonly Stage _stage = new();
    /// <summary>
    /// Taken before a test changes it, so that later tests on the same thread do not inherit a
    /// foreign culture.
    /// </summary>
    private readonly CultureInfo _own = CultureInfo.CurrentUICulture;

    public void Dispose()
    {
        CultureInfo.CurrentUICulture = _own;
        _stage.Dispose();
    }

    [Fact]
    public void TextsThatAreThereFollowTheLanguage()
    {
        Tables.Load();
        CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo("en-US");
        FontManager.Init();
        var text = new SceneObject("Text").Add<Label>();
        var twice = new SceneObject("Twice").Add<Label>();
        var gone = new SceneObject("Gone").Add<Label>();
        var changes = 0;
        // Registered ahead of the counting listener, so the count also proves that one failing
        // listener does not keep the change from the next.
        FontManager.RegisteListener(() => throw new InvalidOperationException("listener"));
        FontManager.RegisteListener(() => changes++);
        LocaleHelper.Localize(text, LocaleKey.DL_POPUP_OK);
        LocaleHelper.Localize(twice, LocaleKey.DL_POPUP_OK);
        // The second key replaces the first, so after the change this label must show only the
        // translation of NOT_NOW.
        LocaleHelper.Localize(twice, LocaleKey.DL_POPUP_NOT_NOW);
        LocaleHelper.Localize(gone, LocaleKey.DL_POPUP_OK);
        // A destroyed label is no longer updated and keeps its "OK" below.
        gone.Object.Destroy();
        Assert.Equal("OK", text.Text);

        FontManager.ChangeLanguage(SystemLanguage.Korean);
        // Basque is not taken up: Korean stays and the listeners are not called again, hence one
        // change after two calls.
        FontManager.ChangeLanguage(SystemLanguage.Basque);
        Assert.Equal(("좋아요", "나중에", "OK"), (text.Text, twice.Text, gone.Text));
        Assert.Equal((1, SystemLanguage.Korean, "ko"), (changes, App.Language, Fonts.Language));
    }

    /// <summary>
    /// The last column comes from OwnTexts, which follows the device and can know languages the
    /// game lacks: for nl-BE the game speaks English while OwnTexts speaks Dutch. Basque is in
    /// neither, so both fall back to English.
    /// </summary>
    [Theory]
    [InlineData("de-AT", SystemLanguage.German, "Weiter")]
    [InlineData("pt-BR", SystemLanguage.Portuguese, "Continuar")]
    [InlineData("zh-CN", SystemLanguage.ChineseSimplified, "继续")]
    [InlineData("zh-Hans", SystemLanguage.ChineseSimplified, "继续")]
    [InlineData("zh-TW", SystemLanguage.ChineseTraditional, "繼續")]
    [InlineData("zh-HK", SystemLanguage.ChineseTraditional, "繼續")]
    [InlineData("zh-Hant", SystemLanguage.ChineseTraditional, "繼續")]
    [InlineData("nl-BE", SystemLanguage.English, "Doorgaan")]
    [InlineData("eu-ES", SystemLanguage.English, "Continue")]
    public void TheFirstStartSpeaksAsTheDevice(string device, SystemLanguage spoken, string goOn)
    {
        CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo(device);
        FontManager.Init();
        Assert.Equal((spoken, goOn), (App.Language, OwnTexts.OfDevice("tracking")[^1]));
    }
}
