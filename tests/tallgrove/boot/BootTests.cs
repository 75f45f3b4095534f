/*
 * Drives the start of the game from GameStart.Begin towards the scene named stage, and checks
 * where it ends when services, saved data or asset files are good, late, broken or missing. A test
 * first puts its conditions in place, on Phone, in Preferences, in save documents or in Assets,
 * because GameStart.Begin sets everything going. It then lets the Stage play until a condition
 * holds and asserts on scenes, views and the collected errors. The nested classes stand in for the
 * phone's services and bring about failures by throwing, by odd answers or by never calling back.
 * Version comparison and the remembered scene are tested directly, without a start.
 */
namespace Tallgrove.Tests.Boot;

public sealed class BootTests : IDisposable
{
    /// <summary>
    /// Width of the splash bar's fill when full. Dividing by it gives a share that compares with
    /// FillAmount of the loading view: a width of 244 is 0.5. It must follow the layout of the bar.
    /// </summary>
    private const float SPLASH_GAUGE = 488;

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each case has its own stage
    /// and Dispose ends it.
    /// </summary>
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Gives up after the limit and returns false without throwing, so the result has to be
    /// asserted or a start that hangs goes unnoticed.
    /// </summary>
    private bool Reaches(string scene, double longest = 40) => _stage.PlayUntil(() => Scenes.Active.Name == scene, longest);

    /// <summary>
    /// Without a LoadingView the comparison is null == 1, which is false, so a missing cover counts
    /// as uncovered. So does one that is still fading, at 0.99 for example.
    /// </summary>
    private static bool IsCovered => SceneObject.Find<LoadingView>()?.CVG_Main.Alpha == 1;

    [Fact]
    public void TheGameComesToItsChapterAndRestartsThere()
    {
        GameStart.Begin();
        Assert.True(Reaches("stage"), string.Join('\n', _stage.Errors));
        Assert.True(ProgramLoader.IsLoaded && App.IsInitialized && App.RemoteConfigFetchStatus == "success");
        // On arrival the field is still covered. Only after some play may both the loading screen
        // and the cover be gone.
        Assert.True(Graphics.IsFieldCovered);
        _stage.Play(3);
        Assert.False(Loading.IsShowing || Graphics.IsFieldCovered);

        var balances = SaveDataManager.GetData<CurrencySaveData>()!;
        // The save is put off by 60, then the focus is lost. The reservation must be gone at once,
        // since a phone may end a game in the background before the time is up.
        balances.ReserveSave(60);
        Application.SetFocus(false);
        Assert.False(balances.IsSaveReserved);
        Application.SetFocus(true);

        SceneSelector.ChangeScene(SceneSelector.EScene.Restart);
        _stage.Play(0.5);
        // PlayUntil stops at the awaited event or at a lost cover, and the check of IsCovered
        // behind it tells the two apart. So the cover has to hold in every frame up to the
        // unloading, and in the next line up to the new scene.
        Assert.True(_stage.PlayUntil(() => !ProgramLoader.IsLoaded || !IsCovered) && IsCovered);
        Assert.True(_stage.PlayUntil(() => Scenes.Active.Name == "stage" || !IsCovered, 40) && IsCovered);
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void RestartsAndSceneChangesLeaveNothingBehind()
    {
        GameStart.Begin();
        Assert.True(Reaches("stage"));
        _stage.Play(4);
        var (memory, objects) = (new List<long>(), new List<int>());
        // Odd rounds go to Chapter1 and even rounds restart. Round i is stored at index i - 1, so
        // the restarts stand at the odd indexes.
        for (var i = 1; i <= 20; i++)
        {
            SceneSelector.ChangeScene(i % 2 == 0 ? SceneSelector.EScene.Restart : SceneSelector.EScene.Chapter1);
            // The scene being left is called stage too, so Reaches alone would be true before the
            // change had begun. Waiting for Empty first makes sure that the old scene has gone.
            Assert.True(_stage.PlayUntil(() => Scenes.Active.Name == "Empty") && Reaches("stage"));
            _stage.Play(4);
            memory.Add(GC.GetTotalMemory(forceFullCollection: true));
            objects.Add(Scenes.Kept.Roots.Count);
        }
        // Index 1 is round 2 and the last is round 20, both restarts, so like is compared with
        // like.
        Assert.Equal(objects[1], objects[^1]);
        // The lowest value of rounds 11 to 20 may lie at most 500,000 bytes above the lowest of
        // rounds 1 to 10. Taking the lowest keeps single peaks out, and memory that shrinks passes
        // because the range has no real lower end.
        Assert.InRange(memory[10..].Min() - memory[..10].Min(), long.MinValue, 500_000); // the runtime's own stores swell now and then
    }

    /// <summary>Takes every question and answers none.</summary>
    private sealed class Silence
        : IConsentService,
            IIdentityService,
            IRemoteConfigService,
            IPurchaseService,
            IAdvertService,
            INotificationService,
            IGamesService,
            IAccountService
    {
        public bool IsInterstitialReady => false;
        public EConsentStatus Status => EConsentStatus.Unknown;
        public bool HasAgreed => false;

        public void Reset() { }

        public void Update(bool isDeveloper, Action<string?> done) { }

        public void LoadForm(Action<ConsentForm?, string?> done) { }

        /// <summary>
        /// The one question that does get an answer. Dependencies count as present, so the silence
        /// begins only with the questions after it.
        /// </summary>
        public void CheckDependencies(Action<bool> done) => done(true);

        public void GetInstallationId(Action<string> done) { }

        public void GetInstanceId(Action<string> done) { }

        public void LogIn(Action<string> done) { }

        public void Fetch(
            IReadOnlyDictionary<string, string> defaults,
            Action<RemoteConfigResult, IReadOnlyDictionary<string, string>> done
        ) { }

        public void Start(Action<bool> done) { }

        public void SignIn(bool isSilent, Action<GamesSignInResult> done) { }
    }

    /// <summary>
    /// Answers within the call itself, except at the place named by the parameter, which throws and
    /// never calls back. A name that matches no place breaks nothing.
    /// </summary>
    private sealed class Broken(string where) : IConsentService, IIdentityService, IRemoteConfigService, IAdvertService, IPurchaseService
    {
        public IReadOnlyList<PaidOrder> PaidOrders
        {
            get
            {
                // A getter has no callback to run, so the action is empty and At is called only
                // for its exception.
                At("orders", static () => { });
                return [];
            }
        }

        public bool IsInterstitialReady => false;
        public EConsentStatus Status => EConsentStatus.Required;
        public bool HasAgreed => false;

        public void Reset() { }

        public void Update(bool isDeveloper, Action<string?> done) => At("consent", () => done(null));

        public void LoadForm(Action<ConsentForm?, string?> done) => At("form", () => done(null, "there is none"));

        public void CheckDependencies(Action<bool> done) => At("check", () => done(true));

        public void GetInstallationId(Action<string> done) => At("installation", () => done("1"));

        public void GetInstanceId(Action<string> done) => At("instance", () => done("1"));

        public void LogIn(Action<string> done) => At("login", () => done("1"));

        /// <summary>
        /// Unless the fetch itself breaks, the answer is JSON that has testGroup twice. That is the
        /// only trouble in the last case of the theory, whose text matches no place.
        /// </summary>
        public void Fetch(
            IReadOnlyDictionary<string, string> defaults,
            Action<RemoteConfigResult, IReadOnlyDictionary<string, string>> done
        ) =>
            At(
                "fetch",
                () =>
                    done(
                        RemoteConfigResult.Success,
                        new Dictionary<string, string> { ["cfg_testing"] = "{\"testGroup\":\"a\",\"testGroup\":\"b\"}" }
                    )
            );

        public void Start(Action<bool> done) => At("start", () => done(true));

        /// <summary>
        /// Throws straight out of the service call, so the exception meets whoever asked the
        /// question and not a callback.
        /// </summary>
        private void At(string place, Action go)
        {
            if (place == where)
                throw new InvalidOperationException("the service broke");
            go();
        }
    }

    [Theory]
    [InlineData("consent")]
    [InlineData("form")]
    [InlineData("check")]
    [InlineData("installation")]
    [InlineData("instance")]
    [InlineData("login")]
    [InlineData("fetch")]
    [InlineData("start")]
    [InlineData("orders")]
    [InlineData("nowhere, but the fetched value has a member twice")]
    public void NoServiceAndNoValueEndsTheStart(string where)
    {
        // One object serves all five properties, so a single name picks the breaking call among
        // them.
        var broken = new Broken(where);
        (Phone.Consent, Phone.Identity, Phone.RemoteConfig, Phone.Adverts, Phone.Purchases) = (broken, broken, broken, broken, broken);
        GameStart.Begin();
        Assert.True(
            _stage.PlayUntil(static () => GameManager.CurrentStateKey == GameManagerStateType.Opening, 60),
            string.Join('\n', _stage.Errors)
        );
        // The orders are restored apart from the start and may come later than the opening, but
        // the flag has to be set even where reading them throws.
        Assert.True(_stage.PlayUntil(static () => ShopManager.IsIAPRestored, 6));
    }

    [Fact]
    public void SilentServicesHoldNobodyUpForGood()
    {
        var silence = new Silence();
        Phone.Consent = silence;
        (Phone.Identity, Phone.RemoteConfig, Phone.Adverts, Phone.Purchases) = (silence, silence, silence, silence);
        (Phone.Notifications, Phone.GameServices, Phone.Account) = (silence, silence, silence);
        GameStart.Begin();
        // No callback comes to move the start on, so its own time limits must do it, and together
        // they have to fit into 35, less than the usual 40.
        Assert.True(Reaches("stage", 35));
        Assert.Equal("timeout", App.RemoteConfigFetchStatus);
        Assert.True(_stage.PlayUntil(static () => ShopManager.IsIAPRestored, 10));
    }

    /// <summary>The phone has forgotten its player, and the page on which he would sign in has got lost.</summary>
    private sealed class LostSignIn : IAccountService
    {
        public void Start(Action<bool> done) => done(true);

        /// <summary>
        /// The quiet attempt is answered at once with no player. The attempt with a page never
        /// calls back, so whoever waits for it without a limit waits for good.
        /// </summary>
        public void SignIn(EAccountType type, bool isQuiet, Action<SignedInPlayer?> done)
        {
            if (isQuiet)
                done(null);
        }
    }

    [Fact]
    public void WhoWantsToSignInAgainPlaysAlsoWithoutAnAnswer()
    {
        Phone.Account = new LostSignIn();
        // An account type, stored as its number, and a player are left in the preferences as if
        // from an earlier run. With the quiet sign-in failing, this leads the start to ask for a
        // new one.
        Preferences.Set("qe_am_lt", (int)EAccountType.Google);
        Preferences.Set("qe_am_ui", "player");
        GameStart.Begin();
        // The pattern fails on null too, so a view that does not exist yet counts as not shown.
        Assert.True(_stage.PlayUntil(static () => SceneObject.Find<MigrateAppleIdView>() is { Object.ActiveInHierarchy: true }));
        _stage.Play(1);
        // The press begins the sign-in that is never answered, so reaching the scene shows that
        // the start does not depend on it.
        SceneObject.Find<MigrateAppleIdView>()!.BTN_Agree.Press();
        Assert.True(Reaches("stage"));
    }

    /// <summary>
    /// Reports that identity cannot be had. The other questions stay unanswered, so a start that
    /// asked them all the same would wait in vain.
    /// </summary>
    private sealed class Unavailable : IIdentityService
    {
        public void CheckDependencies(Action<bool> done) => done(false);

        public void GetInstallationId(Action<string> done) { }

        public void GetInstanceId(Action<string> done) { }

        public void LogIn(Action<string> done) { }
    }

    /// <summary>
    /// The parcel was only half unpacked, or the disk is damaged. Played like that, the saved game would lose its quests for good.
    /// </summary>
    [Theory]
    [InlineData("versions", 0)]
    [InlineData("versions", 0.5)]
    [InlineData("QuestConditionData_1", 0)]
    [InlineData("QuestConditionData_1", 0.5)]
    public void WithoutAllTablesNobodyPlaysAndNothingIsSaved(string table, double left)
    {
        // The tables are copied as loose files and all else is packed into rest.zip, so one table
        // can be damaged while the real asset folder stays as it is.
        var (content, rest, all) = (Path.Combine(Files.DataFolder, "content"), Path.Combine(Files.DataFolder, "rest.zip"), Assets.Folder);
        var tables = Directory.CreateDirectory(Path.Combine(content, "text", "statics")).FullName;
        // Names are made relative and get forward slashes before the filter looks at them. With
        // the backslashes of Windows nothing would match text/, and the whole tables would get
        // into the archive.
        Assets.PackBundle(
            "none",
            rest,
            Directory
                .EnumerateFiles(all, "*", SearchOption.AllDirectories)
                .Select(file => Path.GetRelativePath(all, file).Replace('\\', '/'))
                .Where(static name => !name.StartsWith("text/", StringComparison.Ordinal))
        );
        foreach (var file in Directory.GetFiles(Path.Combine(all, "text", "statics")))
            File.Copy(file, Path.Combine(tables, Path.GetFileName(file)));
        var damaged = Path.Combine(tables, table + ".json");
        var text = File.ReadAllText(damaged);
        File.Delete(damaged);
        // With 0 the file stays deleted. With 0.5 its first half is written, so the JSON breaks
        // off: of 1001 characters 500 are left.
        if (left > 0)
            File.WriteAllText(damaged, text[..(int)(text.Length * left)]);
        try
        {
            Assets.Folder = content;
            Assets.OpenBundle(rest);
            GameStart.Begin();
            // Loading must not finish, so this plays its full 30 before the message is looked at.
            Assert.False(_stage.PlayUntil(static () => ProgramLoader.IsLoaded, 30));
            Assert.Contains("damaged", SceneObject.Find<Loader>()!.TMP_Message.Text);
            // The error has to name the culprit. A damaged versions table is reported as the
            // index, any other by its name without the number at the end.
            Assert.Contains(
                _stage.Errors,
                line => line.Contains(table == "versions" ? "the index" : "QuestConditionData", StringComparison.Ordinal)
            );
            Assert.False(Corvane.Core.FileSaveUtil.Exists("client_version_0"));
        }
        finally
        {
            // The folder is static and outlives the test, so later tests would read the damaged
            // tables if it were not set back.
            Assets.Folder = all;
        }
    }

    /// <summary>From the splash on to the chapter it is one bar.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheBarFillsOnceAndNeverStandsStill(bool isIdentityKnown)
    {
        if (!isIdentityKnown)
            Phone.Identity = new Unavailable();
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(static () => Loader.IsDoneLogoAnim));
        // The last fill that counted as a move, and the time of that move.
        var (before, movedAt) = (0f, Time.Now);
        // Goes frame by frame, so that not even a single frame without a screen, or with a bar
        // that falls back, slips through.
        for (; Scenes.Active.Name != "stage"; _stage.Frame())
        {
            var splash = SceneObject.Find<Loader>();
            Assert.True(splash.Exists() || IsCovered, "neither screen covers the other's change");
            var shown = splash.Exists() ? splash.RTF_Fill.Width / SPLASH_GAUGE : SceneObject.Find<LoadingView>()!.IMG_Fill.FillAmount;
            Assert.InRange(shown, before, 1);
            // Only a step of more than 0.01 counts as a move, measured from the last one that
            // counted and not from the last frame. From 0.50, the values 0.504 and 0.508 count as
            // standing still, and 0.512 is a move. So a slow creep adds up, but has to get this
            // far within 1.5.
            if (shown > before + 0.01f)
                (before, movedAt) = (shown, Time.Now);
            Assert.InRange(Time.Now - movedAt, 0, 1.5);
        }
    }

    /// <summary>
    /// Answers at once with success and just the given values. The defaults are not mixed in, so
    /// the game has to fill in what is missing.
    /// </summary>
    private sealed class Fetched(Dictionary<string, string> values) : IRemoteConfigService
    {
        public void Fetch(
            IReadOnlyDictionary<string, string> defaults,
            Action<RemoteConfigResult, IReadOnlyDictionary<string, string>> done
        ) => done(RemoteConfigResult.Success, values);
    }

    [Theory]
    [InlineData("7", "success", "ABTest Failed Override - remoteValue_TestGroup: 7")]
    [InlineData("{ \"testGroup\"", "exception", "ABTest - ")]
    public void FetchedValuesCountWhateverTheTestGroupSays(string group, string status, string error)
    {
        // 7 is valid JSON of the wrong kind, the other text breaks off. The status differs between
        // them, but the values beside the test group must count in both cases.
        Phone.RemoteConfig = new Fetched(
            new()
            {
                ["cfg_testing"] = group,
                ["AO_MV"] = "0.9",
                ["NOBODY_KNOWS"] = "it",
            }
        );
        GameStart.Begin();
        Assert.True(Reaches("stage"));
        Assert.Equal(
            (status, "0.9", "it"),
            (App.RemoteConfigFetchStatus, "AO_MV".RemoteConfigAsString(), DataBase.GetRemoteConfigValue("NOBODY_KNOWS"))
        );
        // Assert.Single fails unless there is exactly one error and then returns it, so count and
        // text are checked together. Only the beginning is compared.
        Assert.StartsWith($"[UpdateRemoteConfig] {error}", Assert.Single(_stage.Errors));
    }

    [Theory]
    [InlineData("0", "Notice: This feature requires an update.", "stage")]
    [InlineData("1", "Notice: A new version has been released. Please update to continue playing.", "FirstRun")]
    public void AnOldVersionIsToldSo(string isForced, string text, string end)
    {
        var opened = "";
        // Adds the link to what was opened before and returns true, as if opening had worked. A
        // link opened twice would stand there twice and fail the comparison below.
        Application.LinkOpener = link => (opened += link).Length > 0;
        Phone.RemoteConfig = new Fetched(
            new()
            {
                ["AO_MV"] = "1.1",
                ["USPATH_A"] = "https://store.example/",
                ["MVF_ON"] = isForced,
            }
        );
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(() => AppUpdateNotifyManager.IsVisiblePopup));
        _stage.Play(1);
        var notice = SceneObject.Find<AppUpdateNotifyPopupView>()!;
        Assert.Equal(text, $"{notice.TMP_Title.Text}: {notice.TXT_Message.Text}");
        _stage.Tap(notice.BTN_Update.Object);
        // Long enough for the start to reach stage where the update is optional. Where it is
        // forced, the game must still be in FirstRun after the same time.
        _stage.Play(20);
        Assert.Equal(("https://store.example/", end), (opened, Scenes.Active.Name));
    }

    [Fact]
    public void ASaveOfANewerVersionIsNotTouchedBeforeThePlayerAgrees()
    {
        var document = new ClientVersionSaveData();
        document.Load();
        document.DEV_SaveWithForcedVersion("99.0.0");
        GameStart.Begin();
        Assert.True(_stage.PlayUntil(() => PopupManager.HasShowing, 20), string.Join('\n', _stage.Errors));
        // The question stays unanswered all this time. Still being in FirstRun shows that the
        // start waits for the player and not for a clock.
        _stage.Play(20);
        Assert.Equal("FirstRun", Scenes.Active.Name);

        _stage.Tap(SceneObject.Find<SimpleChoicePopupView>()!.BTN_Right.Object);
        Assert.True(Reaches("stage"));
        // This is the test's own document, so it has to be loaded again to see what the start has
        // written.
        document.Load();
        Assert.Equal(Application.Version, document.SavedVersion);
    }

    /// <summary>
    /// Parts are compared as numbers, so 1.10 is above 1.9 although it sorts before it as text. A
    /// missing third part makes no difference, and in 1.2.9 against 1.3.0 the second part decides
    /// before the third is looked at.
    /// </summary>
    [Theory]
    [InlineData("1.10.0", "1.9.5", 1)]
    [InlineData("1.2", "1.2.3", 0)]
    [InlineData("1.2.9", "1.3.0", -1)]
    public void Versions(string a, string b, int expected) => Assert.Equal(expected, FirstSelector.CompareVersions(a, b));

    [Fact]
    public void ALostProfileDoesNotCostTheWay()
    {
        // Only the zones are saved here and no profile, so the stage number 3 at the end can come
        // only from the unlocked zone.
        var zones = new ZoneSaveData();
        zones.Load();
        zones.SetUnlockZone(3, isLock: false);
        zones.Save();
        GameStart.Begin();
        Assert.True(Reaches("stage"));
        Assert.Equal(3, User.Stage);
    }

    [Fact]
    public void TheLastChapterIsRemembered()
    {
        Preferences.Set("key_ss_si", 7);
        Preferences.Set("key_sn", "Chapter2_stage");
        SceneSelector.Init();
        Assert.Equal("", Preferences.GetText("key_sn"));
        SceneSelector.ClearLastSceneData();
        // Has asks whether the key is there at all, so setting the number back to zero would not
        // be enough.
        Assert.False(Preferences.Has("key_ss_si"));
    }
}
