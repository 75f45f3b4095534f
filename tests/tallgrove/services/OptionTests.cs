namespace Tallgrove.Tests.Services;

public sealed class OptionTests() : GameFixture(Load)
{
    private static readonly OptionManager.EOptionType[] s_options =
        [OptionManager.EOptionType.Music, OptionManager.EOptionType.Sound, OptionManager.EOptionType.Haptic, OptionManager.EOptionType.HighQuality];

    [Fact]
    public void WhatThePlayerHasChosenHoldsAfterARestart()
    {
        var chosen = s_options.Select(OptionManager.InvertOption).ToList();
        Stage.Play(1);

        Again();

        Assert.Equal(chosen, s_options.Select(OptionManager.GetOption));
        Assert.Empty(Stage.Errors);
    }

    [Fact]
    public void AnotherLanguageIsTakenWhenThePageClosesAndTheGameBeginsAgainInIt()
    {
        var restarts = 0;
        OptionManager.ShowOptionPopup(() => restarts++);
        Stage.Play(1);
        var page = SceneObject.Find<OptionPopupView>()!;
        page.OnClickLanguageOpen();
        Stage.Frame();
        SceneObject.FindAll<OptionLanguageButtonView>().Single(row => row.TMP_ChangeLanguage.Text == "한국어").BTN_ChangeLanguage.Press();
        Assert.Equal((SystemLanguage.English, 0), (GameLanguage.Current, restarts));

        page.OnClickClose();
        Stage.Play(1);

        Assert.Equal((SystemLanguage.Korean, 1), (GameLanguage.Current, restarts));
    }
}
