using System.Text.Json.Nodes;
using Corvane.Core;
using Tallgrove.Services.Cloud;

namespace Tallgrove.Tests.Long.Devices;

/// <summary>
/// The game on one device, and the hand that plays it. It lives in a copy of the game's assemblies of its own, so that others run beside
/// it: they share none of the game's types.
/// </summary>
/// <param name="cloud">What to do (read, write, change, delete), where, with which fields. It answers null when it has failed, "" when
/// there is nothing.</param>
/// <param name="isAboutToWrite">Before each file.</param>
public sealed class Device(string folder, Action<string, string, string, Action<string?>> cloud, Action isAboutToWrite)
    : IDocumentService,
        IAccountService,
        IPurchaseService
{
    public const string PURSE = "currency";
    public const string DIARY = "coupon";
    public const string PASS = "amberpass";
    public const string USER = "user";

    private const string GEMS = "io.corvane.tallgrove.con.usd.gem100_1.99";
    private const float FRAME = 0.1f;
    private const float LONGEST_START = 100;

    private readonly List<PaidOrder> _orders = [];
    private Stage? _stage;
    private bool _isSignedIn;
    private bool _hasToReboot;
    private bool _isFrozen;
    private int _paid;

    private string Frozen => folder + ".frozen";

    public bool IsSent => !AccountManager.HasToUpload;

    /// <summary>The disk has no room, and the account may have more than it.</summary>
    public bool IsRefused => SaveDataManager.IsRefused;

    /// <summary>How the diary notes what the store still asks for.</summary>
    public string[] Orders => [.. _orders.Select(Describe)];
    public DateTime Now => Time.UtcNow;

    /// <summary>What the player sees and may press: "off", "free" or the page's name. And how he stands with his account.</summary>
    public string See()
    {
        if (_stage is null)
            return "off";
        var page =
            IsShown<DeleteAccountView>() ? "delete"
            : IsShown<LoadAccountView>() ? "which"
            : IsShown<LogoutView>() ? "account"
            : IsShown<LoginView>() ? "login"
            : IsShown<AgreementView>() ? "agree"
            : "free";
        return $"{page} "
            + $"{(AccountManager.IsLoggedIn ? "in" : AccountManager.IsOvertaken ? "overtaken" : AccountManager.LoggedInUserId.Length > 0 ? "waiting" : "out")}";
    }

    /// <summary>The purse, the diary and the pass as the disk has them, which is what any kill leaves.</summary>
    public string[] Read()
    {
        Open();
        FileSaveUtil.FolderName = new[] { "saves.next", "saves", "saves.old" }.First(name =>
            name == "saves.old" || Directory.Exists(Path.Combine(folder, name))
        );
        var together = SaveDataJsonReader.Parse(FileSaveUtil.Load("together"), out _);
        string[] found =
        [
            .. new[] { PURSE, DIARY, PASS }.Select(name =>
                FilesOf(name)
                    .Select(static file => FileSaveUtil.Load(file))
                    .Append(together.Text(name))
                    .Where(static text => text.Length > 0)
                    .MaxBy(static text => SaveDataJsonReader.Parse(text, out _).Long("fg"))
                ?? "{}"
            ),
        ];
        FileSaveUtil.FolderName = "saves";
        return found;
    }

    /// <summary>The document's files are there, but the account's copy has not come yet.</summary>
    public static bool IsWaiting(string document) => SaveDataJsonReader.Parse(document, out _).Bool("lo");

    /// <summary>While the game is off. Of what says who has played last, one of the two copies.</summary>
    public void Damage(string document, bool isGone)
    {
        Open();
        foreach (var file in document == USER ? [Services.Cloud.User.GetLocalFilePath($"{EAccountType.Google}")] : FilesOf(document))
            if (FileSaveUtil.GetFullPath(file, useEncodeFileName: true) is var path && isGone)
                File.Delete(path);
            else if (File.Exists(path))
                File.WriteAllText(path, "noise");
    }

    private void Open()
    {
        Files.DataFolder = folder;
        Log.Least = LogLevel.Error + 1; // most of what goes wrong is meant to
    }

    private static string[] FilesOf(string document) => [$"{document}_0", $"{document}_0_s"];

    public void Do(string action, string note, DateTime now)
    {
        if (action == "start")
            Start(now);
        if (_stage is null)
            return;
        if (now > Time.UtcNow)
            _stage.Skip(now - Time.UtcNow);
        switch (action)
        {
            case "earn" or "spend":
                Note(note, int.Parse(note.Split(':')[1]));
                break;
            case "points":
                BuyPoints(note.Split(':')[0]);
                break;
            case "pay":
                _orders.Add(new PaidOrder($"{folder[^1]}{++_paid}", GEMS));
                ShopManager.TryHandOverPaid();
                break;
            case "account" when See().StartsWith("free", StringComparison.Ordinal):
                OpenAccount();
                break;
            case "load":
                Press<LoadAccountView>(static view => view.BTN_LoadData);
                break;
            case "cancel":
                Press<LoadAccountView>(static view => view.BTN_Cancel);
                break;
            case "close":
                Press<LogoutView>(static view => view.BTN_Close);
                break;
            case "log out":
                Press<LogoutView>(static view => view.BTN_LogOut);
                break;
            case "delete":
                Press<LogoutView>(static view => view.BTN_DeleteAccount);
                Press<DeleteAccountView>(static view => view.BTN_Delete);
                break;
            case "upload":
                AccountManager.TryUpdateDataToServerImmediate();
                break;
            case "wait":
                Play(35);
                break; // longer than the cloud is waited for
            case "quit":
                Application.Quit();
                return;
        }
        Play(2);
    }

    /// <summary>It has waited for an answer, and runs beside the others.</summary>
    public void GoOn() => Play(0.5);

    private void Start(DateTime now)
    {
        Files.Replacing = isAboutToWrite;
        (_stage, _hasToReboot) = (new Stage(folder, utc: now), false);
        Open();
        Files.ClaimDataFolder();
        (Phone.Account, Phone.Documents, Phone.Purchases) = (this, this, this);
        UI.Tables.Load();
        SavedGame.Finish();
        Core.User.Init(dataClear: true);
        var isInited = false;
        AccountManager.Init(_ => isInited = true);
        PlayUntil(() => isInited, LONGEST_START);
        Load();
    }

    private void Load()
    {
        if (_isFrozen)
            return;
        Application.StartRoutine(ProgramLoader.Co_Load());
        PlayUntil(static () => ProgramLoader.IsLoaded, LONGEST_START);
        if (_isFrozen)
            return;
        if (!ProgramLoader.IsLoaded)
            throw new InvalidOperationException("The game does not start.");
        AccountManager.Init(null);
        ShopManager.RegistPurchaseDone(_ => NotePaid());
        ShopManager.TryHandOverPaid();
        AccountSignPolicy.AskWhichGame(() => _hasToReboot = true);
        GlobalScheduler.SetEnable(true);
    }

    private void NotePaid()
    {
        var diary = SaveDataManager.GetData<CouponSaveData>()!;
        Note(_orders.Select(Describe).FirstOrDefault(note => !diary.IsUsedCode(note)) ?? $"TWICE {Guid.NewGuid():N}:100", amount: 0);
    }

    private static string Describe(PaidOrder order) => $"paid {order.Id}:100";

    /// <summary>What happened, and by how much it changed the purse, lie in two documents.</summary>
    private static void Note(string note, int amount) =>
        SaveDataManager.SaveTogether(() =>
        {
            if (CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem) + amount < 0)
                return;
            var diary = SaveDataManager.GetData<CouponSaveData>()!;
            diary.AddUsedCode(note);
            diary.ReserveSave();
            if (amount != 0)
                CurrencyManager.Get(ECurrencyType.Gem, amount, default, isSaveImmediately: true);
        });

    /// <summary>The diary says how many the pass has now, and what they have cost.</summary>
    private static void BuyPoints(string note) =>
        SaveDataManager.SaveTogether(() =>
        {
            var pass = (AmberPass)PassManager.GetPass(EPassCategory.Permanent, EPassType.Amber)!;
            var gems = CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);
            if (!pass.IsUnlocked)
                EventCollector.AddEventCount(EGlobalEventType.CompleteQuest, eventParam: pass.UnlockQuestID);
            if (pass.CalculateSkipButtonCost() <= gems && pass.OnPassSkipButtonClick())
                Note(
                    $"{note} {pass.OnGetProgressInfo().CurrentValue}:{CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem) - gems}",
                    amount: 0
                );
        });

    private void OpenAccount()
    {
        AccountManager.OpenAccountPage(static () => { }, () => _hasToReboot = true);
        Play(1);
        if (!IsShown<LoginView>())
            return;
        Press<LoginView>(static view => view.BTN_GoogleLogin);
        Press<AgreementView>(static view => view.BTN_Agree);
    }

    private void Press<T>(Func<T, Button> button)
        where T : AccountView
    {
        PlayUntil(IsShown<T>, 1);
        if (!IsShown<T>())
            return;
        Play(0.5);
        if (SceneObject.Find<T>() is { } view)
            button(view).Press();
        Play(0.5);
    }

    private static bool IsShown<T>()
        where T : AccountView => SceneObject.Find<T>() is { Object.ActiveInHierarchy: true };

    private void Play(double seconds)
    {
        for (var end = Time.Real + seconds; Time.Real < end && !_isFrozen; )
        {
            _stage!.Frame(FRAME);
            if (!_hasToReboot)
                continue;
            _hasToReboot = false;
            ProgramLoader.Unload();
            Load();
        }
    }

    private void PlayUntil(Func<bool> isTrue, double longest)
    {
        for (var end = Time.Real + longest; !isTrue() && Time.Real < end && !_isFrozen; )
            _stage!.Frame(FRAME);
    }

    /// <summary>The program is gone from here on: whatever it still does reaches neither the disk nor anybody else.</summary>
    public void Freeze()
    {
        Directory.CreateDirectory(Frozen);
        FirstHour.Copy(folder, Frozen);
        _isFrozen = true;
    }

    public void End()
    {
        Files.Replacing = null;
        _stage?.Dispose();
        _stage = null;
        if (!_isFrozen)
            return;
        Directory.Delete(folder, recursive: true);
        Directory.Move(Frozen, folder);
        _isFrozen = false;
    }

    // ---- the phone

    void IPhoneService.Start(Action<bool> done) => done(true);

    void IAccountService.SignIn(EAccountType type, bool isQuiet, Action<SignedInPlayer?> done)
    {
        _isSignedIn |= !isQuiet;
        done(_isSignedIn ? new SignedInPlayer("player", "token") : null);
    }

    void IAccountService.SignOut(EAccountType type, bool isForGood, Action<bool> done)
    {
        _isSignedIn = false;
        done(true);
    }

    IReadOnlyList<PaidOrder> IPurchaseService.PaidOrders => _orders;

    StoreProduct? IPurchaseService.GetProduct(string productId) => new(productId, 1, "USD", "1", null);

    void IPurchaseService.Finish(string orderId)
    {
        if (!_isFrozen)
            _orders.RemoveAll(order => order.Id == orderId);
    }

    void IDocumentService.Write(
        string collection,
        string document,
        IReadOnlyDictionary<string, object?> fields,
        bool isWhole,
        Action<bool> done
    ) =>
        cloud(
            isWhole ? "write" : "change",
            collection,
            SyncJson.Write(fields, asTexts: false)!.ToJsonString(),
            answer => Answer(() => done(answer is not null))
        );

    void IDocumentService.Read(string collection, string document, Action<EFetchResult, Dictionary<string, object?>?> done) =>
        cloud(
            "read",
            collection,
            "",
            answer =>
                Answer(() =>
                {
                    if (answer is { Length: > 0 })
                        done(EFetchResult.HasData, SyncJson.ReadTable((JsonObject)JsonNode.Parse(answer)!));
                    else
                        done(answer is null ? EFetchResult.Failed : EFetchResult.EmptyData, null);
                })
        );

    void IDocumentService.Delete(string collection, string document, Action<bool> done) =>
        cloud("delete", collection, "", answer => Answer(() => done(answer is not null)));

    /// <summary>With the next frame, or while the program takes its leave.</summary>
    private static void Answer(Action answer) => MainThread.Post(answer);
}
