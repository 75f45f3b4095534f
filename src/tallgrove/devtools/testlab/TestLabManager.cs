/*
 * Decides whether this device takes part in a measuring run and starts it. Initialize launches
 * Co_Initialize, which waits for the app, reads the remote switch, asks for permission and hands
 * the remote settings to StartTest, which runs TestRunner. Permission comes from the answer saved
 * for today or from a web request. The state is static, while the one kept instance carries the
 * coroutines and the runner.
 */
using System.Collections;
using System.Globalization;
using System.Text.Json;

namespace Tallgrove.Devtools;

/// <summary>What differs while a machine plays the game by itself, and the measuring run that remote configuration can switch on.</summary>
public sealed class TestLabManager : BehaviourBase
{
    /// <summary>
    /// The names match the JSON by exact case, and a missing allowed reads as false.
    /// </summary>
    private sealed record TestingAllowedResponse(
        bool allowed,
        string? reason,
        int currentCount,
        int targetCount,
        int playtime,
        bool limitReached
    );

    private const string KEY_ALLOWED = "TestLab_TestingAllowed";
    private const string KEY_CHECKED = "TestLab_LastCheckDate";
    private const string DAY = "yyyy-MM-dd";

    private static TestLabManager? s_instance;
    private static bool s_isStarting;

    /// <summary>A run has been asked for.</summary>
    public static bool IsInitialized { get; private set; }
    public static bool IsRunning { get; private set; }
    public static bool IsDisableAds { get; set; }

    /// <summary>Only phones are lent to such machines.</summary>
    public static bool IsDeviceTestLab => false;

    /// <summary>
    /// Static values outlive the scenes, so a restart has to put them back.
    /// </summary>
    static TestLabManager() =>
        Restart.Register(() => (s_instance, s_isStarting, IsInitialized, IsRunning, IsDisableAds) = (null, false, false, false, false));

    public static TestLabManager Instance =>
        s_instance.Alive() ?? SceneObject.Find<TestLabManager>() ?? new SceneObject(nameof(TestLabManager)).Add<TestLabManager>();

    protected override void OnCreate()
    {
        // The first instance stays; a later one destroys its own object and leaves s_instance
        // alone.
        if (s_instance.Exists())
        {
            Object.Destroy();
            return;
        }
        s_instance = this;
        Object.KeepWhenScenesChange();
    }

    public static void Initialize()
    {
        // s_isStarting covers the time before IsInitialized is set, so a second call cannot start
        // a second inquiry.
        if (IsInitialized || s_isStarting)
            return;
        s_isStarting = true;
        Instance.StartRoutine(Co_Initialize());
    }

    public static bool TryInitializeTestLab() => false;

    public static void StartTest(TestConfiguration configuration)
    {
        if (!configuration.IsValid())
        {
            Log.Warning("[TestLabManager] 유효하지 않은 테스트 설정입니다.");
            return;
        }
        // Set only after the check, so a refused configuration leaves it untouched. It falls again
        // only through StopTest or a restart.
        IsRunning = true;
        Instance.StartRoutine(Instance.Object.GetOrAdd<TestRunner>().RunPlayModeTests(configuration));
        Log.Info($"[TestLabManager] 수동 테스트 시작: {configuration}");
    }

    /// <summary>A run that measures already goes on to its end.</summary>
    public static void StopTest()
    {
        IsRunning = false;
        Log.Info("[TestLabManager] 테스트 중지됨");
    }

    private static IEnumerator Co_Initialize()
    {
        while (!App.IsInitialized)
            yield return null;
        var enabled = DataBase.GetRemoteConfigValue("TESTLAB_ENABLED");
        Log.Info(
            $"[TestLab] TestLab mode initialized - TestEnabled{(string.IsNullOrEmpty(enabled) ? " is null or empty" : $": {enabled}")}"
        );
        if (TestConfiguration.IsOn(enabled))
        {
            var isAllowed = false;
            yield return Co_AskPermission(answer => isAllowed = answer);
            Log.Info(
                isAllowed
                    ? "[TestLab] TestLab mode - Testing allowed by server"
                    : "[TestLab] TestLab mode - Testing not allowed by server (data collection completed)"
            );
            if (isAllowed)
            {
                StartTest(TestConfiguration.FromRemote(DataBase.GetRemoteConfigValue));
                // Set even if StartTest refused the settings. Without permission it stays false,
                // so Initialize may be called again.
                IsInitialized = true;
            }
        }
        s_isStarting = false;
    }

    /// <summary>Once a day.</summary>
    private static IEnumerator Co_AskPermission(Action<bool> done)
    {
        // The invariant culture fixes the calendar, so a change of regional settings does not make
        // the same day look like another.
        var today = Time.LocalNow.ToString(DAY, CultureInfo.InvariantCulture);
        if (Preferences.GetText(KEY_CHECKED) == today)
        {
            var known = Preferences.GetInt(KEY_ALLOWED) == 1;
            Log.Info($"[TestLab] Using cached testing allowed status: {known}");
            done(known);
            yield break;
        }
        var address = DataBase.GetRemoteConfigValue("TESTLAB_CHECK_URL") is { Length: > 0 } remote
            ? remote
            : BuildSetting.TESTLAB_CHECK_URL;
        if (address.Length == 0)
        {
            done(false); // nobody is asked, so nothing is known of today
            yield break;
        }
        var isAllowed = false;
        yield return Co_CheckTestingAllowed(address, answer => isAllowed = answer);
        // A failed request is saved as a no as well, so nothing is asked again until the local
        // date changes.
        Preferences.Set(KEY_ALLOWED, isAllowed ? 1 : 0);
        Preferences.Set(KEY_CHECKED, today);
        Preferences.Save();
        Log.Info($"[TestLab] Cached testing allowed status: {isAllowed} at {today}");
        done(isAllowed);
    }

    public static IEnumerator Co_CheckTestingAllowed(string address, Action<bool> done)
    {
        // The address must not have a query of its own, since the question mark is added here.
        // Escaping keeps signs such as + intact: 1.0+5 is sent as 1.0%2B5.
        address += $"?packageName={Uri.EscapeDataString(BuildSetting.CODE)}&gameVersion={Uri.EscapeDataString(Application.Version)}";
        Log.Info($"[TestLab] Checking testing allowed: {address}");
        WebAnswer answer = null!;
        yield return MakersService.Ask(HttpMethod.Get, address, null, came => answer = came);
        if (answer.IsSuccess)
            Log.Info($"[TestLab] Server response: {answer.Text}");
        else
            Log.Warning($"[TestLab] Failed to check testing allowed: {answer.Error}");
        // The text is parsed only after success; a failed request gives false.
        done(answer.IsSuccess && ReadAllowed(answer.Text));
    }

    private static bool ReadAllowed(string json)
    {
        try
        {
            // The JSON text null deserialises to null without an exception and counts as a no;
            // broken or empty text throws JsonException and ends the same way.
            if (JsonSerializer.Deserialize<TestingAllowedResponse>(json) is not { } response)
            {
                Log.Warning("[TestLab] Failed to parse server response, blocking test");
                return false;
            }
            Log.Info($"[TestLab] Testing allowed: {response.allowed}, Reason: {response.reason}");
            return response.allowed;
        }
        catch (JsonException error)
        {
            Log.Warning($"[TestLab] Error parsing server response: {error.Message}");
            return false;
        }
    }
}
