/*
 * Checks that preferences reach preferences.json and come back from it, also when writing fails or
 * the file is broken. Each test has its own temporary folder, and a second Stage on the same
 * folder plays the next run of the program.
 */
namespace Corvane.Engine.Tests;

public sealed class PreferencesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void ValuesOutliveTheProgram()
    {
        using (new Stage(_folder))
        {
            Preferences.Set("count", 3);
            Preferences.Set("share", 0.25f);
            Preferences.Set("name", "Nibbet \"the\" ü");
            Preferences.Set("gone", 1);
            Preferences.Delete("gone");
        }
        using (new Stage(_folder))
        {
            Assert.Equal(3, Preferences.GetInt("count"));
            Assert.Equal(0.25f, Preferences.GetFloat("share"));
            Assert.Equal("Nibbet \"the\" ü", Preferences.GetText("name"));
            Assert.False(Preferences.Has("gone"));
        }
    }

    [Fact]
    public void WhatCannotBeWrittenNowIsWrittenLater()
    {
        using var stage = new Stage(_folder);
        // A folder with the name of the file that is written first makes each write fail until it
        // is removed.
        var inTheWay = Directory.CreateDirectory(Path.Combine(_folder, "preferences.json.new"));
        Preferences.Set("count", 3);
        stage.Play(5);
        // Five seconds of failing give a single error.
        Assert.Single(stage.Errors);
        inTheWay.Delete();
        stage.Play(2);
        Assert.Contains("count", File.ReadAllText(Path.Combine(_folder, "preferences.json")));
    }

    [Fact]
    public void ClosingTheProgramWritesTheLastChange()
    {
        using var stage = new Stage(_folder);
        for (var i = 1; i <= 3; i++)
        {
            Preferences.Set("count", i);
            stage.Frame();
        }
        // The stage is still open when the file is read, so Quit itself must have written the 3.
        Application.Quit();
        Assert.Contains("3", File.ReadAllText(Path.Combine(_folder, "preferences.json")));
    }

    [Fact]
    public void ADamagedFileIsSetAside()
    {
        var file = Path.Combine(_folder, "preferences.json");
        File.WriteAllText(file, "{ \"count\": ");
        // The file is read only after this block, since closing the stage writes the new value.
        using (var stage = new Stage(_folder))
        {
            Assert.Equal(7, Preferences.GetInt("count", 7));
            Preferences.Set("count", 1);
            Assert.Single(stage.Errors);
        }
        // The unreadable text is kept under another name, so the new file does not overwrite it.
        Assert.Equal("{ \"count\": ", File.ReadAllText(file + ".damaged"));
        Assert.Contains("count", File.ReadAllText(file));
    }
}
