using Corvane.Core;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Commerce;

namespace Tallgrove.Tests.Services;

/// <summary>A broken connection, damaged files, a clock that was wrong: whatever was earned is still the player's.</summary>
public sealed class AccountLossTests : AccountFixture
{
    private const int Present = 50;

    private readonly TrialStore _store = new();

    protected override void Prepare() => Phone.Purchases = _store;

    private Dictionary<string, byte[]> ReadCloud() =>
        Directory.GetFiles(Cloud, "*", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllBytes);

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

    /// <param name="content">What its files hold now. None: they are gone.</param>
    private void Lose<T>(string? content)
        where T : SaveDataBase
    {
        Quit();
        Start("phone");
        var document = SaveDataManager.GetData<T>()!;
        string[] files =
        [
            .. new[] { false, true }.Select(isSecond => FileSaveUtil.GetFullPath(document.GetSavePath(isSecond), true)).Where(File.Exists),
        ]; // after a kill the folder is another one
        Assert.NotEmpty(files);
        Kill();
        foreach (var file in files)
            if (content is null)
                File.Delete(file);
            else
                File.WriteAllText(file, content);
    }

    /// <summary>The cloud's own files, which others write, find room.</summary>
    private static void FillDisk()
    {
        var game = Environment.CurrentManagedThreadId;
        Files.Replacing = () =>
        {
            if (Environment.CurrentManagedThreadId == game)
                throw new IOException("There is no room.", hresult: 28);
        };
    }

    /// <summary>Another device takes what the account has.</summary>
    private void GoOnAtTheTablet()
    {
        Start("tablet");
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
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
        Lose<CurrencySaveData>(content);
        if (before.Length > 0)
            Start("phone", Mood.Failing);
        if (before.EndsWith("closed"))
            Quit();
        Start("phone");
        Assert.Equal(1000 + Present, Gems);
    }

    /// <summary>The game goes on, and the disk has room again before it ends.</summary>
    [Theory]
    [InlineData("noise")]
    [InlineData(null)]
    public void WhatFindsNoRoomComesBackWithALaterStart(string? content)
    {
        Link(gems: 1000);
        Lose<CurrencySaveData>(content);
        FillDisk();
        Start("phone");
        Stage.Play(5);
        Files.Replacing = null;
        Stage.Play(5);
        WaitForUpload();
        Quit();
        Start("phone");
        Assert.Equal(1000 + Present, Gems);
    }

    /// <summary>
    /// It was full while the account heard of the game. Then there is room, the connection breaks, and the game is killed.
    /// </summary>
    [Fact]
    public void AfterAFullDiskNobodyAsksWhichGameGoesOn()
    {
        Link(gems: 1000);
        FillDisk();
        Gems = 2000;
        Stage.Play(5);
        WaitForUpload();
        Phone.Documents = new LocalDocuments(Cloud, Mood.Failing);
        Files.Replacing = null;
        Stage.Play(5);
        Start("phone");
        Assert.Equal((2000, false), (Gems, AccountManager.IsOvertaken));
    }

    [Fact]
    public void GemsBuyNothingOfAPassThatWaitsForTheAccount()
    {
        Link(gems: 1000);
        Lose<AmberPassSaveData>("noise");
        Start("phone", Mood.Failing);
        var pass = (AmberPass)PassManager.GetPass(EPassCategory.Permanent, EPassType.Amber)!;
        EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, eventParam: pass.UnlockQuestID);
        Assert.Equal((true, false, 1000 + Present), (pass.IsUnlocked, pass.OnPassSkipButtonClick(), Gems));
    }

    /// <summary>The start finds no cloud. The connection returns, and the player pays money for gems.</summary>
    [Fact]
    public void WhatIsBoughtWhileThePurseWaitsForTheAccountStillComes()
    {
        Link(gems: 1000);
        Lose<CurrencySaveData>("noise");
        Start("phone", Mood.Failing);
        Phone.Documents = new LocalDocuments(Cloud, Mood.Working);
        _store.Order("io.corvane.tallgrove.con.usd.gem100_1.99");
        ShopManager.TryHandOverPaid();
        WaitForUpload();
        Stage.Play(3);
        WaitForUpload();
        Quit();

        Start("phone");
        ShopManager.TryHandOverPaid();
        Assert.Equal(1000 + Present + 100, Gems);
    }

    /// <summary>A new version brings a document that the account has never had. Its first start finds no cloud.</summary>
    [Fact]
    public void ANewDocumentGoesUpWithWhatWasPaidForIt()
    {
        Link(gems: 1000);
        Lose<RVSkipTicketSaveData>(null);
        Start("phone", Mood.Failing);
        var documents = new LocalDocuments(Cloud, Mood.Working);
        Dictionary<string, object?>? game = null;
        documents.Read("user_data", "../Google", (_, found) => game = found);
        Until(() => game is not null);
        game!.Remove(SaveDataManager.GetData<RVSkipTicketSaveData>()!.Filename);
        documents.Write("user_data", "../Google", game, isWhole: true, _ => game = null);
        Until(() => game is null);

        Phone.Documents = documents;
        Gems -= 1000;
        SaveDataManager.GetData<RVSkipTicketSaveData>()!.RecordPurchase();
        SaveDataManager.FlushAllDatas();
        WaitForUpload();
        GoOnAtTheTablet();
        Assert.Equal((Present, true), (Gems, RVSkipTicketManager.IsActive));
    }

    /// <summary>An upload was given up, and is answered while the next one is on its way, which then fails.</summary>
    [Fact]
    public void ALateAnswerSaysNothingOfTheNextUpload()
    {
        Link(gems: 1000);
        var cloud = new BrokenCloud(Phone.Documents) { IsSlow = true };
        Phone.Documents = cloud;
        Gems = 2000;
        AccountManager.TryUpdateDataToServerImmediate();
        Until(() => cloud.HoldsGame);
        Stage.Play(35);
        var next = new BrokenCloud(cloud) { HearsOfGames = false, IsSlow = true };
        Phone.Documents = next;
        Gems = 3000;
        SaveDataManager.FlushAllDatas();
        AccountManager.TryUpdateDataToServerImmediate();
        Until(() => next.HoldsGame);
        cloud.IsSlow = false;
        Stage.Play(1);
        next.IsSlow = false;
        Stage.Play(1);
        Phone.Documents = new LocalDocuments(Cloud, Mood.Working);
        WaitForUpload();
        GoOnAtTheTablet();
        Assert.Equal(3000, Gems);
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
        Until(() => cloud.HoldsGame);
        Gems = 9000;
        cloud.IsSlow = false;
        Reboot();
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        Assert.Equal(9000, Gems);
    }

    /// <summary>
    /// The clock was a year ahead once. The phone takes the tablet's game, and is killed after it has said so to the cloud.
    /// </summary>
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
        public bool HoldsGame { get; private set; }
        public bool HasPlayer { get; private set; }

        public void Write(string collection, string document, IReadOnlyDictionary<string, object?> fields, bool isWhole, Action<bool> done)
        {
            var isGame = collection == "user_data";
            if (isGame && !HearsOfGames)
                App.Coroutine(Co_Answer(false));
            else
                cloud.Write(
                    collection,
                    document,
                    fields,
                    isWhole,
                    isDone =>
                    {
                        HasPlayer |= !isGame;
                        App.Coroutine(Co_Answer(isDone));
                    }
                );

            System.Collections.IEnumerator Co_Answer(bool isDone)
            {
                while (isGame && IsSlow)
                {
                    HoldsGame = true;
                    yield return null;
                }
                done(isDone);
            }
        }

        public void Read(string collection, string document, Action<EFetchResult, Dictionary<string, object?>?> done)
        {
            if (TellsGames || collection != "user_data")
                cloud.Read(collection, document, done);
        }
    }
}
