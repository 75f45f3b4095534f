
namespace Tallgrove.Tests.UI;

public sealed class LanguageTests : IDisposable
{
    private readonly Stage _stage = new();

    public LanguageTests()
    {
        Tables.Load();
        App.Language = SystemLanguage.Korean; // whatever the machine speaks
        App.Language = SystemLanguage.English;
        FontManager.Init();
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void TextsThatAreThereFollowTheLanguage()
    {
        var (text, twice, gone) = (new SceneObject("Text").Add<Label>(), new SceneObject("Twice").Add<Label>(), new SceneObject("Gone").Add<Label>());
        var changes = 0;
        FontManager.RegisteListener(() => throw new InvalidOperationException("listener"));
        FontManager.RegisteListener(() => changes++);
        LocaleHelper.Localize(text, LocaleKey.DL_POPUP_OK);
        LocaleHelper.Localize(twice, LocaleKey.DL_POPUP_OK);
        LocaleHelper.Localize(twice, LocaleKey.DL_POPUP_NOT_NOW);
        LocaleHelper.Localize(gone, LocaleKey.DL_POPUP_OK);
        gone.Object.Destroy();
        Assert.Equal("OK", text.Text);

        FontManager.ChangeLanguage(SystemLanguage.Korean);
        FontManager.ChangeLanguage(SystemLanguage.Basque);
        Assert.Equal(("좋아요", "나중에", "OK"), (text.Text, twice.Text, gone.Text));
        Assert.Equal((1, SystemLanguage.Korean, "ko"), (changes, App.Language, Fonts.Language));
    }
}
