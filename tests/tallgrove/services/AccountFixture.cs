using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Tests.Services;

/// <summary>Devices of one player, each with a folder of its own, that share a cloud. One of them runs at a time.</summary>
public abstract class AccountFixture : IDisposable
{
    private sealed class SignIns : IAccountService
    {
        public void Start(Action<bool> done) => done(true);

        public void SignIn(EAccountType type, bool isQuiet, Action<SignedInPlayer?> done)
        {
            if (!isQuiet)
                Preferences.Set($"{type}", 1);
            done(Preferences.Has($"{type}") ? new SignedInPlayer($"../{type}", "token") : null);
        }

        public void SignOut(EAccountType type, bool isForGood, Action<bool> done)
        {
            Preferences.Delete($"{type}");
            done(true);
        }
    }

    private readonly string _folder = Directory.CreateTempSubdirectory("tallgrove-account-").FullName;
    private DateTime _now = new(2026, 3, 10, 12, 0, 0, DateTimeKind.Utc);
    private int _reboots;

    protected Stage Stage { get; private set; } = null!;
    protected string Cloud => Path.Combine(_folder, "cloud");

    protected static int Gems
    {
        get => CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);
        set => CurrencyManager.Get(ECurrencyType.Gem, value - Gems, default, isSaveImmediately: true);
    }

    /// <summary>At each start, before the account is asked for.</summary>
    protected virtual void Prepare() { }

    /// <summary>Whatever ran before is killed.</summary>
    /// <param name="isKnown">If not, the phone asks the player to sign in once more.</param>
    private protected void Start(string device, Mood cloud = Mood.Working, bool isKnown = true, IDocumentService? documents = null)
    {
        Kill();
        Stage = new Stage(Path.Combine(_folder, device), utc: _now);
        Assert.Equal(FolderClaim.Ours, Files.ClaimDataFolder());
        (Phone.Account, Phone.Documents) = (new SignIns(), documents ?? new LocalDocuments(Cloud, cloud));
        Prepare();
        UI.Tables.Load();
        SavedGame.Finish();
        User.Init(dataClear: true);
        var isInited = false;
        AccountManager.Init(_ => isInited = true);
        if (isKnown)
            Until(() => isInited);
        else
        {
            Press<MigrateAppleIdView>(static view => view.BTN_Agree);
            Press<MigrateAppleIdSuccessView>(static view => view.BTN_Agree);
            Until(() => isInited);
        }
        Load();
    }

    /// <summary>The phone does not know its player any more.</summary>
    protected static void ForgetSignIn() => Preferences.Delete($"{EAccountType.Google}");

    protected void Kill()
    {
        if (Stage is null)
            return;
        _now = Time.UtcNow.AddMinutes(1);
        Stage.Dispose();
        Stage = null!;
    }

    protected void Quit()
    {
        Application.Quit();
        Kill();
    }

    public void Dispose()
    {
        Files.Replacing = null;
        Kill();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected void Until(Func<bool> isTrue) =>
        Assert.True(
            Stage.PlayUntil(
                () =>
                {
                    Thread.Sleep(1); // the cloud answers in real time
                    return isTrue();
                },
                20
            ),
            string.Join('\n', Stage.Lines.TakeLast(5))
        );

    /// <summary>From the options through all pages to what the account answers.</summary>
    protected void SignIn(Func<LoginView, Button>? button = null)
    {
        OpenPage();
        Press(button ?? (static view => view.BTN_GoogleLogin));
        Press<AgreementView>(static view => view.BTN_Agree);
    }

    protected void OpenPage() => AccountManager.OpenAccountPage(static () => { }, () => _reboots++);

    /// <summary>When the page is there.</summary>
    protected void Press<T>(Func<T, Button> button)
        where T : AccountView
    {
        Until(static () => SceneObject.Find<T>() is { Object.ActiveInHierarchy: true });
        Stage.Play(0.5);
        var pressed = button(SceneObject.Find<T>()!);
        Assert.True(pressed.Object.ActiveInHierarchy, "nobody can press what is not there");
        pressed.Press();
        Stage.Play(0.5);
    }

    protected static bool IsShown<T>()
        where T : AccountView => SceneObject.Find<T>() is { Object.ActiveInHierarchy: true };

    /// <summary>Another game has come, and the program begins again with it.</summary>
    protected void Reboot()
    {
        Until(() => _reboots == 1);
        _reboots = 0;
        ProgramLoader.Unload();
        Load();
    }

    /// <summary>Also of what was written while the last one was on its way.</summary>
    protected void WaitForUpload() =>
        Until(static () =>
        {
            AccountManager.TryUpdateDataToServerImmediate();
            return !AccountManager.HasToUpload;
        });

    private void Load()
    {
        Application.StartRoutine(ProgramLoader.Co_Load());
        Until(static () => ProgramLoader.IsLoaded);
        AccountManager.Init(null);
    }
}
