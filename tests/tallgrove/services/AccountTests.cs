/*
 * Checks that a player's game survives being linked to an account, taken to another device, logged
 * out, deleted, damaged or overtaken. The fixture's Start kills whatever ran before and begins a
 * device on its own folder, so "phone" and "tablet" take turns over one shared cloud folder. After
 * SignIn the account answers with LogoutView if it was empty, or with LoadAccountView if it holds
 * a game; taking that game ends in Reboot. WaitForUpload marks the point from which the cloud must
 * have everything. Some tests put a document service of their own before the cloud, to record what
 * goes up or to show an older state.
 */
using System.Collections;
using Corvane.Core;
using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Analytics;

namespace Tallgrove.Tests.Services;

public sealed class AccountTests : AccountFixture
{
    /// <summary>
    /// Gems that the first link of a game adds: 100 before it are 150 after it. Loading that game
    /// on another device adds nothing more, and a test that sets Gems after the link expects the
    /// bare number.
    /// </summary>
    private const int Present = 50;

    /// <summary>Every document that is shared, as it is saved.</summary>
    private static Dictionary<string, string> Game()
    {
        // The values below are read from the files, so what is only in memory has to be written
        // first.
        SaveDataManager.FlushAllDatas();
        return typeof(SaveDataManager)
            .Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(SaveDataBase)) && !type.IsAbstract)
            .Select(static type => SaveDataManager.GetData(type)!)
            .Where(static document => document.UseAutoSyncForAccount)
            .ToDictionary(
                static document => document.Filename,
                static document =>
                {
                    var json = SaveDataJsonReader.Parse(FileSaveUtil.Load(document.GetSavePath(isSecond: false)), out _) ?? [];
                    // These two keys are left out, so documents that differ in nothing else count
                    // as equal.
                    json.Remove("fg");
                    json.Remove("ck");
                    return json.ToJsonString();
                }
            );
    }

    /// <summary>But for two documents that keep the time.</summary>
    private static void AssertSame(Dictionary<string, string> game)
    {
        var now = Game();
        // Compares the names found in the earlier game and collects those whose text differs, so a
        // failure shows which documents went wrong and not just that some did.
        Assert.Empty(
            game.Where(document => now[document.Key] != document.Value)
                .Select(static document => document.Key)
                .Except(["userData", "game_clock"])
        );
    }

    /// <summary>
    /// Needs an account without a game. If the cloud had one, LoadAccountView would come instead of
    /// LogoutView, and the wait for the page would fail. On return nothing is left to upload.
    /// </summary>
    private void LinkNewAccount()
    {
        SignIn();
        Press<LogoutView>(static view => view.BTN_Close);
        WaitForUpload();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // as phones end games: it has only sent what it had loaded
    public void AnotherDeviceGoesOnWhereTheFirstOneStopped(bool isKilled)
    {
        Start("phone");
        Gems = 100;
        UserManager.SetExperience(3);
        LinkNewAccount();
        Assert.Equal(100 + Present, Gems);
        var game = Game();
        Quit();
        if (isKilled)
        {
            // This start changes nothing itself. It sends what it has loaded and gets no orderly
            // end, and the cloud must be as good afterwards as after the first Quit.
            Start("phone");
            WaitForUpload();
            Kill();
        }

        Start("tablet");
        // A number of its own shows whose game the tablet has. Signing in alone must not touch it;
        // only the press on BTN_LoadData may.
        Gems = 7;
        SignIn();
        Assert.Equal(7, Gems);
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        AssertSame(game);
        Assert.Equal(100 + Present, Gems);
        Assert.True(AccountManager.IsLoggedIn);

        // Start kills the running tablet without a Quit, so the game it took over must already be
        // on its disk.
        Start("tablet"); // and it stays, whatever happens to the program
        Assert.Equal(100 + Present, Gems);
        Assert.True(AccountManager.IsLoggedIn);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void WhatBelongsToTheDeviceStaysWhenAnotherGameComes()
    {
        Start("phone");
        LinkNewAccount();
        Quit();
        Start("tablet");
        // Both values are set on the tablet before it takes the phone's game. If these documents
        // travelled with the account, the phone's would replace them.
        SaveDataManager.GetData<OptionSaveData>()!.IsHighQualityOn = false;
        SaveDataManager.GetData<PatchNoteSaveData>()!.MarkAsShown();
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        Assert.Equal(
            (false, true),
            (
                SaveDataManager.GetData<OptionSaveData>()!.IsHighQualityOn,
                SaveDataManager.GetData<PatchNoteSaveData>()!.HasShownForCurrentVersion
            )
        );
    }

    [Fact]
    public void WhoeverSignsInOpensNothingElseWhileThePageGoes()
    {
        Start("phone");
        OpenPage();
        Press<LoginView>(static view => view.BTN_Service);
        var terms = SceneObject.Find<LegalDocumentView>()!;
        terms.OnButtonEvent(null!);
        var page = SceneObject.Find<LoginView>()!;
        // No frame passes between the two presses, so the login page is still there when the
        // second one comes. It must not open the terms again, which were closed just before.
        page.BTN_GoogleLogin.Press();
        page.BTN_Service.Press();
        Assert.False(terms.Object.ActiveInHierarchy);
    }

    /// <summary>At any moment of the change the device has its own game or the account's, and the account has all of its own.</summary>
    [Fact]
    public void AKillWhileTheOtherGameComesCostsNothing()
    {
        Start("phone");
        Gems = 100;
        LinkNewAccount();
        Quit();
        // The outcomes seen so far, 7 or 150 gems. Each round kills the tablet six frames later
        // than the round before (0, 6, 12 ...), until a kill has come both before and after the
        // change.
        var found = new HashSet<int>();
        for (var frames = 0; found.Count < 2; frames += 6)
        {
            Start("tablet");
            // A tablet that already starts with the account's game has nothing left to load and
            // goes straight to the checks.
            if (Gems != 100 + Present)
            {
                Gems = 7;
                SignIn();
                Until(IsShown<LoadAccountView>);
                Stage.Play(0.5);
                // Pressed directly, because the fixture's Press plays on for half a second
                // afterwards, and the early moments for a kill would be over.
                SceneObject.Find<LoadAccountView>()!.BTN_LoadData.Press();
                // The short sleep gives the cloud, which answers in real time, a chance to get on
                // between the frames.
                for (var i = 0; i < frames; i++, Thread.Sleep(1))
                    Stage.Frame();
                Start("tablet");
            }
            Assert.Contains(Gems, (int[])[7, 100 + Present]);
            // Game and login must change together: 150 gems without a login, or 7 with one, would
            // be a mixture of two games.
            Assert.Equal(Gems == 100 + Present, AccountManager.IsLoggedIn);
            found.Add(Gems);
        }
    }

    [Fact]
    public void TwoDevicesInTurnsNeverGoBack()
    {
        Start("phone");
        LinkNewAccount();
        Quit();
        GoOnAt("tablet");
        // Whoever played last earns 10 and quits, then the other device takes over. The tablet
        // goes from 50 to 60 and the phone loads 60; the phone makes it 70 for the tablet, and the
        // tablet 80 for the phone.
        for (var turn = 1; turn <= 3; turn++)
        {
            Gems += 10; // the last minutes of a visit count, too
            var gems = Gems;
            // There is no WaitForUpload before this, so the end of the program itself has to send
            // the last 10 gems.
            Quit();
            Start(turn % 2 == 0 ? "tablet" : "phone");
            Assert.True(AccountManager.IsOvertaken);
            AccountSignPolicy.AskWhichGame(() => { });
            GlobalScheduler.SetEnable(true);
            Press<LoadAccountView>(static view => view.BTN_LoadData);
            Until(static () => AccountManager.IsLoggedIn);
            // Reboot would wait in vain here: it counts the restarts asked for through OpenPage,
            // while AskWhichGame was given an empty callback. So the program is unloaded and
            // started by hand.
            ProgramLoader.Unload();
            Start(turn % 2 == 0 ? "tablet" : "phone");
            Assert.Equal(gems, Gems);
        }
    }

    [Fact]
    public void WhoeverKeepsHisGameLeavesTheOtherOneAlone()
    {
        Start("phone");
        Gems = 100;
        LinkNewAccount();
        Quit();
        Start("tablet");
        Gems = 7;
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_Cancel);
        Assert.False(AccountManager.IsLoggedIn);
        // A change after the refusal. It must stay on the tablet, and the phone must still find
        // its 150 gems and its login.
        Gems = 8;
        Quit();

        Start("phone");
        Assert.Equal((true, 100 + Present), (AccountManager.IsLoggedIn, Gems));
        Start("tablet");
        Assert.Equal((false, 8), (AccountManager.IsLoggedIn, Gems));
    }

    [Fact]
    public void AfterLogoutTheGameBeginsAfreshAndSigningInBringsAllBack()
    {
        Start("phone");
        Gems = 100;
        LinkNewAccount();
        // Not waited for, so the logout has to send these 300 gems before it clears the device.
        // Otherwise signing in again would bring back 150.
        Gems = 300;
        OpenPage();
        Press<LogoutView>(static view => view.BTN_LogOut);
        Reboot();
        Assert.Equal((false, 0), (AccountManager.IsLoggedIn, Gems));

        // A second start shows that the empty game and the logout were saved, and did not just
        // hold until the program ended.
        Start("phone");
        Assert.Equal((false, 0), (AccountManager.IsLoggedIn, Gems));
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        Assert.Equal((true, 300), (AccountManager.IsLoggedIn, Gems));
    }

    /// <summary>Also to a kind of account that is no longer offered to others.</summary>
    [Fact]
    public void WhoeverLogsOutFindsTheWayBack()
    {
        Start("phone");
        AccountManager.SetSupportedLoginTypes(EAccountType.Apple);
        SignIn(static view => view.BTN_AppleLogin);
        Press<LogoutView>(static view => view.BTN_Close);
        Gems = 300;
        OpenPage();
        Press<LogoutView>(static view => view.BTN_LogOut);
        Reboot();

        // SetSupportedLoginTypes is not called again after this start. Press fails on a button
        // that is not shown, so the Apple button must be there for the player who has just logged
        // out of that account.
        Start("phone");
        SignIn(static view => view.BTN_AppleLogin);
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
        Assert.Equal(300, Gems);
    }

    [Fact]
    public void AnotherLanguageAndAnotherGameBeginTogether()
    {
        Start("phone");
        LinkNewAccount();
        // Both the new language and the logout are reasons to begin again. The stage plays on
        // after the first restart, so that a second one would be counted; just one is right.
        var restarts = 0;
        OptionTests.ChooseKorean(Stage, () => restarts++).OnClickSaveAccount();
        Press<LogoutView>(static view => view.BTN_LogOut);
        Until(() => restarts > 0);
        Stage.Play(2);
        Assert.Equal((SystemLanguage.Korean, 1), (GameLanguage.Current, restarts));
    }

    [Fact]
    public void WithANewAccountTheGameGoesOnAlsoInAnotherLanguage()
    {
        Start("phone");
        // Nothing is linked yet, so saving the account leads to the login page. A new account
        // brings no other game, and the language must change without any restart.
        var restarts = 0;
        OptionTests.ChooseKorean(Stage, () => restarts++).OnClickSaveAccount();
        Press<LoginView>(static view => view.BTN_GoogleLogin);
        Press<AgreementView>(static view => view.BTN_Agree);
        Until(static () => GameLanguage.Current == SystemLanguage.Korean);
        Stage.Play(2);
        Assert.Equal(0, restarts);
    }

    [Theory]
    [InlineData(true, "LoginType=Google UID=../Google")]
    [InlineData(false, "LoginType=None")]
    public void TheMakersHearWhoIsLoggedIn(bool isLoggedIn, string expected)
    {
        Start("phone");
        LinkNewAccount();
        if (!isLoggedIn)
        {
            // The tablet takes the account over, so the phone's next start finds itself overtaken
            // and is not logged in. The event must then name no account, and have no UID at all.
            Quit();
            GoOnAt("tablet");
            Quit();
            Start("phone");
        }
        // Listening begins only now, so the events of the setup are not among the lines. The
        // tutorial event just carries the account fields; "../Google" is the ID that the fixture's
        // sign-in gives for Google.
        var told = Recorder.Hear();
        AnalyticsHelper.Tutorial.SendEvent_Start(3, "Build");
        Assert.Equal([$"TutorialStart {expected}"], told.LinesOf("TutorialStart", "LoginType", "UID"));
    }

    [Fact]
    public void WithoutTheCloudNobodyIsLoggedOutAndNothingIsLost()
    {
        Start("phone");
        LinkNewAccount();
        // The same phone, still linked, but its cloud now fails. A logout would clear the only
        // copy of the 300 gems, so it has to be refused, with a message and with the login kept.
        Start("phone", Mood.Failing);
        Gems = 300;
        OpenPage();
        Press<LogoutView>(static view => view.BTN_LogOut);
        Until(static () => SceneObject.Find<SimpleToastMessageView>().Exists());
        Stage.Play(5); // it takes that long to read why
        Assert.Equal(1, SceneObject.Find<SimpleToastMessageView>()!.GetInChildren<CanvasGroup>()!.Alpha);
        Assert.Equal((true, 300), (AccountManager.IsLoggedIn, Gems));

        Start("phone"); // what could not be sent is sent by the next start
        WaitForUpload();
        Kill();
        GoOnAt("tablet");
        Assert.Equal(300, Gems);
    }

    [Fact]
    public void WhomThePhoneHasForgottenSignsInOnceMoreAndGoesOn()
    {
        Start("phone");
        LinkNewAccount();
        Gems = 300;
        // Quiet sign-ins now find nobody. With isKnown false, Start goes through the two pages
        // that ask the player again, and the local 300 gems must outlast that.
        ForgetSignIn();
        Start("phone", isKnown: false);
        Assert.Equal((true, 300), (AccountManager.IsLoggedIn, Gems));
    }

    [Fact]
    public void ADeletedAccountIsGoneFromTheCloudAndTheDevice()
    {
        Start("phone");
        LinkNewAccount();
        OpenPage();
        Press<LogoutView>(static view => view.BTN_DeleteAccount);
        Press<DeleteAccountView>(static view => view.BTN_Delete);
        Reboot();
        Assert.Equal((false, 0), (AccountManager.IsLoggedIn, Gems));
        // InCloud accepts one file only, so this also proves that the game's own file is gone and
        // just the mark of the deletion is left.
        Assert.Equal("{\"deleted\":true}", InCloud());
    }

    /// <summary>With the game that lies in the account.</summary>
    private void GoOnAt(string device)
    {
        // Needs an account that holds a game, because without one LoadAccountView never comes. The
        // device's own game is replaced by it.
        Start(device);
        SignIn();
        Press<LoadAccountView>(static view => view.BTN_LoadData);
        Reboot();
    }

    /// <summary>
    /// Single throws if the cloud holds no file or more than one. The fields stand in the second
    /// line of the file.
    /// </summary>
    private string InCloud() => File.ReadAllLines(Directory.EnumerateFiles(Cloud, "*", SearchOption.AllDirectories).Single())[1];

    /// <summary>The player's other device keeps its game to itself, until he signs in there by hand.</summary>
    [Fact]
    public void ADeletedAccountStaysDeleted()
    {
        Start("phone");
        LinkNewAccount();
        Quit();
        GoOnAt("tablet");
        OpenPage();
        Press<LogoutView>(static view => view.BTN_DeleteAccount);
        Press<DeleteAccountView>(static view => view.BTN_Delete);
        Reboot();
        Quit();

        // The phone still has the game of the deleted account. At neither start may it send that
        // game up, sign itself in or ask which game goes on; it keeps its 50 gems and plays on
        // alone.
        for (var start = 0; start < 2; start++)
        {
            Start("phone");
            Stage.Play(2);
            Assert.Equal((false, false, Present), (AccountManager.IsLoggedIn, AccountManager.IsOvertaken, Gems));
            Quit();
        }
        Assert.Equal("{\"deleted\":true}", InCloud());
        Start("phone");
        // Signing in by hand is allowed, and the deleted account answers like a new one.
        // Afterwards the cloud has two files again where only the mark of the deletion was.
        LinkNewAccount();
        Quit();
        Start("phone");
        Assert.True(AccountManager.IsLoggedIn);
        Assert.Equal(2, Directory.GetFiles(Cloud, "*", SearchOption.AllDirectories).Length);
    }

    [Fact]
    public void ADeviceThatHasLostItsGameDoesNotEmptyTheCloud()
    {
        Start("phone");
        Gems = 100;
        LinkNewAccount();
        Kill();
        // The devices' folders lie beside the cloud's, so its parent leads to the phone's saves.
        // Without them the phone begins with an empty game, although the account still has the
        // full one.
        Directory.Delete(Path.Combine(Path.GetDirectoryName(Cloud)!, "phone", "saves"), recursive: true);

        Start("phone");
        Gems = 1;
        AccountSignPolicy.AskWhichGame(() => { });
        GlobalScheduler.SetEnable(true);
        // Even the player who declines to load must not send this nearly empty game up, neither
        // while he plays on nor when he quits. The tablet shows what the account still has.
        Press<LoadAccountView>(static view => view.BTN_Cancel);
        Stage.Play(2);
        Quit();
        GoOnAt("tablet");
        Assert.Equal(100 + Present, Gems);
    }

    /// <summary>The account has a good copy. Without the cloud it waits, and what has begun anew meanwhile goes nowhere.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ADamagedDocumentComesBackFromTheAccount(bool isReachable)
    {
        Start("phone");
        Gems = 1000;
        LinkNewAccount();
        var document = SaveDataManager.GetData<CurrencySaveData>()!;
        // The list is made while the phone runs, because the paths lead elsewhere after the kill.
        // It takes in both save files of the document, so no good copy stays on the device.
        var files = new[] { false, true }
            .Select(isSecond => FileSaveUtil.GetFullPath(document.GetSavePath(isSecond), true))
            .Where(File.Exists)
            .ToList();
        Kill();
        files.ForEach(static file => File.WriteAllText(file, "noise"));
        Start("phone", isReachable ? Mood.Working : Mood.Failing);
        if (!isReachable)
        {
            // A purse that was begun anew while the account was out of reach. If this 1 were kept
            // or sent up, the good 1050 would be lost.
            Gems = 1;
            Quit();
            Start("phone");
        }
        Assert.Equal(1000 + Present, Gems);
        // Once it is back, the document must be saved and sent as usual again: 1050 and 1 more are
        // 1051 after the next start.
        Gems += 1;
        WaitForUpload();
        Kill();
        Start("phone");
        Assert.Equal(1001 + Present, Gems);
    }

    /// <summary>
    /// The phone's last hour never went up, or the player has left it running, and the tablet has gone on with an older game. Either answer
    /// holds.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void WhoeverIsOvertakenIsAskedOnce(bool keeps, bool isRunning)
    {
        Start("phone");
        LinkNewAccount();
        // The account as the phone last knew it, taken before the tablet goes on. It serves as the
        // old state that a running phone still sees.
        var before = Tallgrove.Services.Cloud.User.LoadFromLocalCache("Google")!.ConvertToDictionary();
        Kill();
        GoOnAt("tablet");
        Gems = 7;
        Quit();

        var cloud = new AsItWas(new LocalDocuments(Cloud, Mood.Working), isRunning ? before : null);
        Start("phone", documents: cloud);
        AccountSignPolicy.AskWhichGame(() => { });
        GlobalScheduler.SetEnable(true);
        Gems = 1000;
        if (isRunning)
        {
            // Ends although nothing reaches the cloud, because AsItWas reports the dropped writes
            // as done. The phone therefore believes that its 1000 gems are up.
            WaitForUpload();
            Application.SetFocus(false);
            Stage.Play(100);
            Assert.False(AccountManager.IsOvertaken);
            // From here the phone sees the real cloud with the tablet's 7 gems. Getting the focus
            // back makes it look again, and only then does the question come.
            cloud.Before = null;
            Application.SetFocus(true);
        }
        Press<LoadAccountView>(view => keeps ? view.BTN_Cancel : view.BTN_LoadData);
        Until(static () => AccountManager.IsLoggedIn);
        // If he keeps his game, it has to replace the tablet's in the cloud before the kill, or
        // the next start would find the phone overtaken again.
        if (keeps)
            WaitForUpload();
        Kill();
        // Two starts, because the answer must hold for good: no new question, still logged in, and
        // 1000 or 7 gems as he chose.
        for (var start = 0; start < 2; start++)
        {
            Start("phone");
            Assert.Equal((false, true, keeps ? 1000 : 7), (AccountManager.IsOvertaken, AccountManager.IsLoggedIn, Gems));
            Quit();
        }
        // Whichever game he chose, the phone was the last to play, so now it is the tablet's turn
        // to be asked.
        Start("tablet");
        Assert.True(AccountManager.IsOvertaken);
    }

    /// <summary>The phone's turn is not over yet; what it writes meanwhile is long gone when it looks again.</summary>
    private sealed class AsItWas(IDocumentService cloud, Dictionary<string, object?>? before) : IDocumentService
    {
        /// <summary>
        /// While this is set, the service stands still at that state. Null opens the way to the
        /// real cloud, even in the middle of a run.
        /// </summary>
        public Dictionary<string, object?>? Before { get; set; } = before;

        public void Write(string collection, string document, IReadOnlyDictionary<string, object?> fields, bool isWhole, Action<bool> done)
        {
            // The write is dropped but reported as done, so the game sees no failure and does not
            // try again.
            if (Before is null)
                cloud.Write(collection, document, fields, isWhole, done);
            else
                done(true);
        }

        public void Read(string collection, string document, Action<EFetchResult, Dictionary<string, object?>?> done)
        {
            if (Before is null)
                cloud.Read(collection, document, done);
            else
                done(EFetchResult.HasData, Before);
        }
    }

    /// <summary>Somebody has put back an old copy of his folder. What he has earned since is in the cloud.</summary>
    [Fact]
    public void AnOldCopyOfTheGameDoesNotGoUpUnasked()
    {
        Start("phone");
        LinkNewAccount();
        Kill();
        var folder = Path.Combine(Path.GetDirectoryName(Cloud)!, "phone", "saves");
        var copy = Directory.GetFiles(folder).ToDictionary(static file => file, File.ReadAllBytes);
        Start("phone");
        Gems = 300;
        Quit();
        // Puts the files back as they were with 50 gems, after Quit has sent 300. The copy is this
        // phone's own, yet it must count as overtaken and not go up over the newer game.
        foreach (var (file, content) in copy)
            File.WriteAllBytes(file, content);
        Start("phone");
        Assert.True(AccountManager.IsOvertaken);
    }

    /// <summary>A game that cannot be read is no reason to lose the one that is here, nor to write over the other.</summary>
    [Theory]
    [InlineData("half")]
    [InlineData("empty")]
    public void ACloudThatMakesNoSenseIsLeftAlone(string how)
    {
        Start("phone");
        LinkNewAccount();
        Kill();
        var file = new DirectoryInfo(Path.Combine(Cloud, "user_data")).GetFiles().Single();
        var text = File.ReadAllText(file.FullName);
        File.WriteAllText(file.FullName, how == "half" ? text[..(text.Length / 2)] : "");
        // Kept to compare with later: neither the sign-in nor the Quit, which may send a game, is
        // allowed to write to this file.
        var spoiled = File.ReadAllText(file.FullName);

        Start("tablet");
        Gems = 7;
        SignIn();
        Stage.Play(2);
        // The game in the cloud cannot be read, so the player may neither be offered it nor be
        // logged in as if the account were empty.
        Assert.False(IsShown<LoadAccountView>() || AccountManager.IsLoggedIn);
        Quit();
        Assert.Equal(spoiled, File.ReadAllText(file.FullName));
        Start("tablet");
        Assert.Equal(7, Gems);
    }

    /// <summary>A cloud that was emptied gets the whole game again, not only what has changed since.</summary>
    [Fact]
    public void AnEmptiedCloudIsFilledAgain()
    {
        Start("phone");
        LinkNewAccount();
        Directory.Delete(Path.Combine(Cloud, "user_data"), recursive: true);
        // Only the purse changes after the cloud has lost its game. If just the changes went up,
        // the tablet would find the purse and nothing else, and AssertSame would name the other
        // documents.
        Gems = 300;
        Until(static () =>
        {
            AccountManager.TryUpdateDataToServerImmediate();
            return !AccountManager.HasToUpload;
        });
        var game = Game();
        Kill();
        GoOnAt("tablet");
        AssertSame(game);
    }

    /// <summary>Clouds that an earlier version has filled have no documents, only its lists.</summary>
    [Fact]
    public void EveryBuildingHasANameThatEarlierVersionsUnderstand()
    {
        Start("phone");
        // Catches what the documents send under the older names instead of passing it on. A name
        // that is sent twice keeps its last value.
        var sent = new Dictionary<string, object>();
        (CloudValues.Keeper, CloudValues.IsOpen) = ((name, value) => sent[name] = value, true);
        var document = SaveDataManager.GetData<BuildingSaveData>()!;
        var all = StaticsBuilding.GetAll().Select(static building => building.ID).ToList();
        // Adds the buildings that the new game does not have yet, so that each one in the table
        // takes part in the round trip.
        foreach (var id in all.Where(id => !document.IsContains(id)))
            document.AddSegment(id, isUnlocked: true, isActive: true, remainingCost: -1);
        Assert.True(document.Save());

        Assert.True(
            SavedGame.Replace(() =>
            {
                // Only the building values are handed back, as an old cloud would do. A building
                // that was sent under no name cannot return, and the check at the end gives its
                // ID.
                foreach (var (name, value) in sent.Where(static value => value.Key.StartsWith("building_")))
                    CloudValues.Fetch(name, value);
            })
        );
        var fetched = new BuildingSaveData();
        fetched.Load();
        Assert.All(all, id => Assert.True(fetched.IsContains(id), $"{id} has no name in {nameof(BuildingSaveData)}"));
    }

    [Fact]
    public void OnlyWhatHasChangedGoesUp()
    {
        Start("phone");
        LinkNewAccount();
        var sent = new List<string>();
        // Put in place after the link, whose first upload takes the whole game. From here on one
        // gem is the only change the test makes, so the purse must go up and the quests must not.
        Phone.Documents = new Eavesdropper(Phone.Documents, sent);
        Gems += 1;
        AccountManager.TryUpdateDataToServerImmediate();
        WaitForUpload();
        Assert.Contains(new CurrencySaveData().Filename, sent);
        Assert.DoesNotContain(new QuestSaveData().Filename, sent);
    }

    private sealed class Eavesdropper(IDocumentService cloud, List<string> sent) : IDocumentService
    {
        public void Write(string collection, string document, IReadOnlyDictionary<string, object?> fields, bool isWhole, Action<bool> done)
        {
            // Notes the names of the fields and hands the write on as it is, so the upload ends as
            // usual and WaitForUpload can return.
            sent.AddRange(fields.Keys);
            cloud.Write(collection, document, fields, isWhole, done);
        }

        public void Read(string collection, string document, Action<EFetchResult, Dictionary<string, object?>?> done) =>
            cloud.Read(collection, document, done);
    }

    /// <summary>
    /// With 0, a reviewed version that is empty or "0" sets no limit. Otherwise 1.2.3 still passes
    /// against 1.2.3, but 1.2.4 does not, nor does 1.3 against 1.2.9; 1.2 is refused against 1.2.3
    /// as well. With 1 the answer is no even where "0" would set no limit, and 2 with an empty
    /// version is a yes.
    /// </summary>
    [Theory]
    [InlineData(0, "", "1.2.3", true)]
    [InlineData(0, "0", "1.2.3", true)]
    [InlineData(0, "1.2.3", "1.2.3", true)]
    [InlineData(0, "1.2.3", "1.2.4", false)]
    [InlineData(0, "1.2.9", "1.3", false)]
    [InlineData(0, "1.2.3", "1.2", false)]
    [InlineData(1, "0", "1.2.3", false)]
    [InlineData(2, "", "1.2.3", true)]
    public void AccountsAreOfferedUpToTheReviewedVersion(int isOff, string reviewed, string version, bool isEnabled) =>
        Assert.Equal(isEnabled, AccountManager.CheckEnable(isOff, reviewed, version));

    [Fact]
    public void WhoeverListensHearsTheWayIntoTheAccount()
    {
        Start("phone");
        var heard = new List<string>();
        // The listeners come after Start, so nothing of the start itself is in the list. The order
        // counts, too: the result is heard last, after the page of the linked account has been
        // shown.
        AccountManager.RegisterOnPreLoginEvent(() => heard.Add("in?"));
        AccountManager.RegisterOnPostLoginEvent(isLoggedIn => heard.Add($"in {isLoggedIn}"));
        AccountManager.RegisterFlowListener(step => heard.Add($"{step}"));
        LinkNewAccount();
        Assert.Equal(
            ["in?", "Shown_Login", "Clicked_LoginGoogle", "Shown_Policy", "Clicked_PolicyAgree", "Shown_Logout", "in True"],
            heard
        );
    }

    /// <summary>
    /// Does nothing, so the test can have developer tools running without their menu or their start
    /// getting in the way. A call to OpenInChapter would end the test.
    /// </summary>
    private sealed class NoTools : IDeveloperTools
    {
        public void Configure() { }

        public IEnumerator Begin()
        {
            yield break;
        }

        public IDisposable OpenInChapter(Action restart) => throw new NotSupportedException();

        public void ShowMenu() { }
    }

    /// <summary>For developers: of each type that the account can keep.</summary>
    [Fact]
    public void AValueOfEachTypeComesBackFromTheCloud()
    {
        DeveloperTools.Running = new NoTools();
        try
        {
            Start("phone");
            LinkNewAccount();
            OpenPage();
            Press<LogoutView>(static view => view.BTN_SyncTestUserData);
            // The values must have reached the cloud before they are fetched, so the fetch waits
            // for the line that reports success.
            Until(() => Stage.Lines.Any(static line => line.Text.Contains("SYNC] result: True", StringComparison.Ordinal)));
            SceneObject.Find<LogoutView>()!.BTN_FetchTestUserData.Press();
            Until(() => Values("FETCH").Count == 13);
            Assert.Equal(Values("SYNC"), Values("FETCH"));
        }
        finally
        {
            // Running is static and would otherwise stay set for the tests that come after, even
            // when this one fails.
            DeveloperTools.Running = null;
        }

        // Cuts off all that stands before "devtest_", where the lines of the two ways differ. What
        // is left is name and value, so the lists are equal only if all 13 came back unchanged and
        // in the same order.
        List<string> Values(string way) =>
            [
                .. Stage
                    .Lines.Select(static line => line.Text)
                    .Where(text => text.Contains($"{way} | devtest_", StringComparison.Ordinal))
                    .Select(static text => text[text.IndexOf("devtest_", StringComparison.Ordinal)..]),
            ];
    }
}
