/*
 * Checks the editor in which remote config values are overridden by typing KEY=VALUE lines. The
 * theory calls ValidateAndParse alone. The other test goes through the window: lines are appended
 * to the large field, applied, and then read back from RemoteConfigOverrideManager. The
 * constructor has to supply the config rows first, because a key without a row is refused.
 */
namespace Tallgrove.Tests.Developer;

public sealed class OverrideEditorTests : IDisposable
{
    private readonly Stage _stage = new();

    public OverrideEditorTests()
    {
        Tools.OpenLayouts();
        // The first row names the column types; the other two are the keys that the tests may
        // override.
        DataBase.Parse<RemoteConfig>(
            """[{"key":"string","value":"string"},{"key":"AB_SE_ON","value":"0"},{"key":"IS_ON","value":"0"}]"""u8
        );
        DataBase.SetInitialized();
        RemoteConfigOverrideManager.Init();
    }

    public void Dispose() => _stage.Dispose();

    [Theory]
    [InlineData("AB_SE_ON=1\r\n\n IS_ON : 2 \nAB_SE_ON=3", "AB_SE_ON=3|IS_ON=2", "")]
    [InlineData("ab_se_on=1", "", "[Line 1] 'ab_se_on' key does not exist.")]
    [InlineData("AB_SE_ON=1\n\nNO=1", "AB_SE_ON=1", "[Line 2] 'NO' key does not exist.")]
    [InlineData("AB_SE_ON\n  \n =1", "", "[Line 1] KEY=VALUE format is not valid.|[Line 3] KEY=VALUE format is not valid.")]
    [InlineData("AB_SE_ON\t1\t2", "AB_SE_ON=12", "")]
    public void LinesBecomeOverrides(string text, string entries, string errors)
    {
        var result = RemoteConfigCheatController.ValidateAndParse(text);
        Assert.Equal(entries, string.Join('|', result.Entries.Select(static entry => $"{entry.Key}={entry.Value}")));
        Assert.Equal(errors, result.Errors.ToString().TrimEnd().Replace('\n', '|'));
    }

    [Fact]
    public void WhatIsAppendedAndAppliedHoldsAndAWrongLineChangesNothing()
    {
        var editor = new RemoteConfigCheatController();
        editor.Show();
        var (line, all) = (Field("TIF_Append"), Field("TIF_Overrides"));
        foreach (var typed in (string[])["ab_se_on: 1", "IS_ON=4", "AB_SE_ON=2", "nonsense"])
        {
            line.Text = typed;
            Press("BTN_Append");
        }
        // Accepted lines leave one entry per key, and the refused one stays in its field to be
        // corrected.
        Assert.Equal(("AB_SE_ON=2\nIS_ON=4", "nonsense"), (all.Text, line.Text));
        Press("BTN_Apply");
        Assert.Equal(("2", "4"), (RemoteConfigOverrideManager.GetValue("AB_SE_ON"), RemoteConfigOverrideManager.GetValue("IS_ON")));

        editor.Show();
        Assert.Equal("AB_SE_ON=2\nIS_ON=4", Field("TIF_Overrides").Text);
        Field("TIF_Overrides").Text = "IS_ON=5\nwrong";
        Press("BTN_Apply");
        // One wrong line holds back the whole text: IS_ON=5 is not applied and the two earlier
        // overrides stay. The window stays open too, as the next step types into it without
        // another Show.
        Assert.Equal("2 overrides", RemoteConfigOverrideManager.GetFormattedOverrides());
        // Blank text is valid and means no overrides at all.
        Field("TIF_Overrides").Text = " ";
        Press("BTN_Apply");
        Assert.Equal("No overrides", RemoteConfigOverrideManager.GetFormattedOverrides());
        Assert.Null(SceneObject.Find<RemoteConfigCheatView>());
    }

    private static InputField Field(string name) =>
        SceneObject.FindAll<InputField>(includeInactive: false).Single(field => field.Name == name);

    private static void Press(string name) =>
        SceneObject.FindAll<Button>(includeInactive: false).Single(button => button.Name == name).Press();
}
