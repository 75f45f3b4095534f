using Corvane.Core;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Tests.Services;

/// <summary>A broken connection, damaged files, a clock that was wrong: whatever was earned is still the player's.</summary>
public sealed class AccountLossTests : AccountFixture
{
    private const int Present = 50;

    private Dictionary<string, byte[]> ReadCloud() => Directory.GetFiles(Cloud, "*", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllBytes);

    private static void WriteCloud(Dictionary<string, byte[]> files)
    {
        foreach (var (file, content) in files)
            File.WriteAllBytes(file, content);
    }

    private void Link(int gems)
    {
        Start("phone");
        Gems = gems;
        SignIn();
        Press<LogoutView>(static view => view.BTN_Close);
        WaitForUpload();
    }

    private void AskWhichGame()
    {
        AccountSignPolicy.AskWhichGame(static () => { });
        GlobalScheduler.SetEnable(true);
        Until(IsShown<LoadAccountView>);
    }

    /// <summary>The connection breaks between the two records of a new account, and the player ends the game.</summary>
    [Fact]
    public void AfterABrokenFirstUploadTheGameStillGetsIntoTheAccount()
    {
        Start("phone", documents: new BrokenCloud(new LocalDocuments(Cloud, Mood.Working)) { HearsOfGames = false });
        Gems = 100;
        SignIn();
        Press<LogoutView>(static view => view.BTN_Close);
        Stage.Play(5);
        Quit();

        Start("phone");
        WaitForUpload();
        Assert.True(Directory.Exists(Path.Combine(Cloud, "user_data")));
    }

    /// <summary>The tablet asks; only now the phone is closed, and sends its last hour.</summary>
    [Fact]
    public void LoadDataBringsTheGameAsItIsWhenThePlayerPresses()
    {
        Link(gems: 1000);
        var old = ReadCloud();
        Gems -= 1000; // paid ...
        SaveDataManager.GetData<RVSkipTicketSaveData>()!.RecordPurchase(); // ... for something in another document
        Quit();
        var latest = ReadCloud();

        WriteCloud(old);
        Start("tablet");
        SignIn();
        Until(IsShown<LoadAccountView>);
        WriteCloud(latest);
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        Assert.Equal((Present, true), (Gems, RVSkipTicketManager.IsActive));
    }

    /// <summary>A start that comes before the good one changes nothing, however it ends.</summary>
    [Theory]
    [InlineData("noise", "")]
    [InlineData("noise", "without a cloud, killed")]
    [InlineData("noise", "without a cloud, closed")]
    [InlineData(null, "")]
    [InlineData(null, "without a cloud, closed")]
    public void ALostDocumentComesBackFromTheAccount(string? content, string before)
    {
        Link(gems: 1000);
        Quit();
        Start("phone");
        var document = SaveDataManager.GetData<CurrencySaveData>()!;
        Kill();
        foreach (var file in new[] { false, true }.Select(isSecond => FileSaveUtil.GetFullPath(document.GetSavePath(isSecond), true)).Where(File.Exists))
            if (content is null)
                File.Delete(file);
            else
                File.WriteAllText(file, content);
        if (before.Length > 0)
            Start("phone", Mood.Failing);
        if (before.EndsWith("closed"))
            Quit();
        Start("phone");
        Assert.Equal(1000 + Present, Gems);
    }

    /// <summary>One file says who has played last. It alone must not shut the account to this device's game.</summary>
    [Theory]
    [InlineData("noise")]
    [InlineData(null)]
    public void WithoutTheFileOfWhoPlayedLastTheGameGoesOn(string? content)
    {
        Link(gems: 100);
        Quit();
        Start("phone");
        var file = FileSaveUtil.GetFullPath(Tallgrove.Services.Cloud.User.GetLocalFilePath("Google"), true);
        Kill();
        File.Delete(file);
        if (content is not null)
            File.WriteAllText(file, content);
        Start("phone");
        Assert.Equal((100 + Present, true), (Gems, AccountManager.IsLoggedIn));
    }

    /// <summary>A late purchase, while the cloud takes its time.</summary>
    [Fact]
    public void WhatIsEarnedWhileALogoutWaitsGoesAlong()
    {
        Link(gems: 100);
        OpenPage();
        var cloud = new BrokenCloud(Phone.Documents) { IsSlow = true };
        Phone.Documents = cloud;
        Press<LogoutView>(static view => view.BTN_LogOut);
        Until(() => cloud.HasGame);
        Gems = 9000;
        cloud.IsSlow = false;
        Reboot();
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        Assert.Equal(9000, Gems);
    }

    /// <summary>The clock was a year ahead once. The phone takes the tablet's game, and is killed after it has said so to the cloud.</summary>
    [Fact]
    public void AfterAWrongClockAndAKillThePlayerIsStillAsked()
    {
        Start("phone");
        Stage.Skip(TimeSpan.FromDays(365));
        SignIn();
        Press<LogoutView>(static view => view.BTN_Close);
        WaitForUpload();
        Stage.Skip(TimeSpan.FromDays(-365));
        Quit();
        Start("tablet");
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        WaitForUpload();
        Quit();

        Start("phone");
        AskWhichGame();
        var cloud = new BrokenCloud(Phone.Documents) { TellsGames = false };
        Phone.Documents = cloud;
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Until(() => cloud.HasPlayer);
        Kill();
        Start("phone");
        Assert.True(AccountManager.IsOvertaken);
    }

    /// <summary>It fails where a test wants it to.</summary>
    private sealed class BrokenCloud(IDocumentService cloud) : IDocumentService
    {
        public bool HearsOfGames { get; init; } = true;
        public bool TellsGames { get; init; } = true;

        /// <summary>It answers only after it is slow no more.</summary>
        public bool IsSlow { get; set; }
        public bool HasPlayer { get; private set; }
        public bool HasGame { get; private set; }

        public void Write(string collection, string document, IReadOnlyDictionary<string, object?> fields, bool isWhole, Action<bool> done)
        {
            var isGame = collection == "user_data";
            if (isGame && !HearsOfGames)
                done(false);
            else
                cloud.Write(collection, document, fields, isWhole, isDone =>
                {
                    (HasGame, HasPlayer) = (HasGame | isGame, HasPlayer | !isGame);
                    App.Coroutine(Co_Answer());

                    System.Collections.IEnumerator Co_Answer()
                    {
                        while (isGame && IsSlow)
                            yield return null;
                        done(isDone);
                    }
                });
        }

        public void Read(string collection, string document, Action<EFetchResult, Dictionary<string, object?>?> done)
        {
            if (TellsGames || collection != "user_data")
                cloud.Read(collection, document, done);
        }
    }
}
