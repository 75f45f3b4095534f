/*
 * Checks which sounds reach the output, by reading the record that SilentAudio keeps instead of
 * playing. Each test gets a new Stage, an App and the parsed SoundData table, asks AudioHelper,
 * AudioManager or BGMManager for sounds, and moves time on with _stage.Play, since thinning,
 * delays and fades depend on it. AudioHelper works with names from the table and holds back
 * repeats, while AudioManager takes a loaded clip and plays it directly.
 */
namespace Tallgrove.Tests.Core;

public sealed class AudioTests : IDisposable
{
    private readonly Stage _stage = new();

    public AudioTests()
    {
        new SceneObject("App").Add<App>();
        Log.Least = LogLevel.Info;
        new Parser().ParseStatic("SoundData", File.ReadAllBytes(Path.Combine(Assets.Folder, "text/statics/SoundData_1.json")));
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Built anew at each call, so it shows what has been played up to that moment.
    /// </summary>
    private static List<string> Played => ((SilentAudio)Audio.Output).Played.Select(play => play.Sound.Path).ToList();

    [Fact]
    public void ABurstOfOneSoundIsThinned()
    {
        // Ten clicks in one moment are heard once. Bomb still sounds, as the limit holds for each
        // sound by itself, and 0.07 seconds later the click is let through again.
        for (var i = 0; i < 10; i++)
            AudioHelper.PlaySFX("Button_Click");
        AudioHelper.PlaySFX("Bomb");
        _stage.Play(0.07);
        AudioHelper.PlaySFX("Button_Click");
        Assert.Equal(["Sounds/Button_Click", "Sounds/Bomb", "Sounds/Button_Click"], Played);

        for (var i = 0; i < 70; i++, _stage.Play(0.07))
            AudioHelper.PlaySFX("Bomb", loop: true);
        // Three plays came before the loop, so 27 to 31 of the 70 requests are heard in 4.9
        // seconds.
        Assert.InRange(Played.Count, 30, 34);
    }

    /// <summary>Many friends bite at once.</summary>
    [Fact]
    public void BitesIntoOneKindAreHeardTwiceASecondAndNeverAlikeInARow()
    {
        // GetAudio finds its sounds through this table, so it has to be parsed first.
        new Parser().ParseStatic(
            "GeneratorQuestResourceData",
            File.ReadAllBytes(Path.Combine(Assets.Folder, "text/statics/GeneratorQuestResourceData_1.json"))
        );
        // Twenty bites over two seconds; at two a second, 3 or 4 remain.
        for (var i = 0; i < 20; i++, _stage.Play(0.1))
            StaticsGeneratorQuestResource.GetAudio(EAudio.Hit_EnemyDragonfly)!.PlayWithRandom(1, useInterval: true);
        Assert.InRange(Played.Count, 3, 4);
        // Pairs each sound with its follower: a, b, c gives (a, b) and (b, c).
        Assert.All(Played.Zip(Played.Skip(1)), static pair => Assert.NotEqual(pair.First, pair.Second));
    }

    [Fact]
    public void ASoundIsHeardOnceHoweverLateAndARowOfItWhole()
    {
        Assert.True(AudioHelper.PlaySFX("Bomb", delay: 1).IsPlaying);
        // The first Bomb is still waiting for its delay, and that already blocks a second one.
        Assert.False(AudioHelper.PlaySFX("Bomb", delay: 2).IsPlaying);
        _stage.Play(0.1);
        Application.StartRoutine(AudioHelper.Co_PlayRow("Bomb", volume: 1, count: 4, interval: 0.1));
        _stage.Play(1);
        // One delayed Bomb, due within the 1.1 seconds played, and the four of the row, which is
        // not thinned.
        Assert.Equal(5, Played.Count);
    }

    [Fact]
    public void ButtonsAreHeardByThemselves()
    {
        var button = new SceneObject("Button").Add<Button>();
        // An empty name falls back to the usual click, and "none" keeps the button silent.
        foreach (var sound in new[] { "", "Bomb", "none" })
        {
            button.Sound = sound;
            button.Press();
        }
        Assert.Equal(["Sounds/Button_Click", "Sounds/Bomb"], Played);
    }

    [Fact]
    public void WhatIsNotHeardIsNoFailure()
    {
        AudioHelper.PlaySFX("");
        AudioHelper.SetSuppressSFX(true);
        Assert.False(AudioHelper.PlaySFX("Bomb").IsPlaying);
        AudioHelper.SetSuppressSFX(false);
        // Must stand before the unknown name below, which does leave a warning.
        Complaints.None(_stage.Warnings);

        Assert.False(AudioHelper.PlaySFX("NoSuchSound").IsPlaying);
        Assert.Contains(_stage.Warnings, line => line.Contains("[AudioHelper - PlaySFX] SoundData key is not registered: NoSuchSound"));
    }

    [Fact]
    public void FullSourcesCutNothingOff()
    {
        var clip = Assets.Load<Sound>("Sounds/Bomb");
        // Looping keeps all 64 sources busy. ToList starts the sounds here and once; without it
        // each pass over the query would start them again.
        var plays = Enumerable.Range(0, 64).Select(_ => AudioManager.PlaySFX(clip, loop: true)).ToList();
        Assert.False(AudioManager.PlaySFX(clip).IsPlaying);
        Assert.All(plays, play => Assert.True(play.IsPlaying));

        // One freed source is enough for the next sound.
        plays[7].Stop();
        var newer = AudioManager.PlaySFX(clip, loop: true);
        Assert.True(newer.IsPlaying);
        AudioManager.StopAudio_All();
        Assert.False(newer.IsPlaying);
    }

    [Fact]
    public void TheSwitchesAreRemembered()
    {
        AudioManager.IsMuteBGM = AudioManager.IsMuteSFX = true;
        Assert.False(AudioHelper.PlaySFX("Bomb").IsPlaying);
        // Music starts even when muted, on a muted source, whereas a muted effect is not played.
        Assert.True(AudioHelper.PlayBGM("BGM_Stage1").Source!.IsMuted);
        Assert.Equal((1, 1), (Preferences.GetInt("IsMuteBGM"), Preferences.GetInt("IsMuteSFX")));
        AudioManager.IsMuteSFX = false;
        Assert.True(AudioHelper.PlaySFX("Bomb").IsPlaying);
    }

    [Fact]
    public void AListOfTunesSkipsThoseThatAreMissing()
    {
        AudioManager.PlayBGMList(["Sounds/Bomb", "Sounds/NoSuchSound", "Sounds/Button_Click"], loop: false);
        _stage.Play(10);
        Assert.Equal(["Sounds/Bomb", "Sounds/Button_Click"], Played);
        // A list in which nothing can be found must end with no music, not with a search that goes
        // on.
        AudioManager.PlayBGMList(["Sounds/NoSuchSound"]);
        Assert.False(AudioManager.IsPlayingBGM);
    }

    [Fact]
    public void EachPlaceHasItsTune()
    {
        var music = () => ((SilentAudio)Audio.Output).Played[^1];
        BGMManager.Play(EBGMType.Stage_1);
        BGMManager.Play(EBGMType.Stage_1);
        // Asking for the tune that is already playing does not start it again.
        Assert.Single(Played);
        Assert.Equal(0.6f, music().Tone.Left, 2);

        BGMManager.SetSuppressed(true);
        BGMManager.Play(EBGMType.Stage_2);
        BGMManager.RestoreVolume(immediately: true);
        _stage.Play(0.4);
        // While suppressed, the new tune does start, as the count of 2 shows, but stays at volume
        // 0 even after RestoreVolume.
        Assert.Equal((2, 0f), (Played.Count, music().Tone.Left));
        BGMManager.SetSuppressed(false);
        _stage.Play(0.4);
        Assert.Equal(0.6f, music().Tone.Left, 2);

        // A tune that cannot be found would leave a warning, so this loop covers each place but
        // Unknown.
        foreach (var type in Enum.GetValues<EBGMType>().Where(type => type != EBGMType.Unknown))
            BGMManager.Play(type);
        Assert.DoesNotContain(_stage.Warnings, line => line.Contains("Audio") || line.Contains("BGM"));
    }
}
