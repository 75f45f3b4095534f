using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Tallgrove.Developer;

/// <summary>Who tests on this device, and for how long each version has been played there.</summary>
public static class DevTesterManager
{
    private const string UNKNOWN = "Unknown";
    private const int PLAY_TIME_STEP = 10;

    private static readonly LogClassPrinter _log = new("DevTester", "#ff5588");

    public static bool IsInitialized { get; private set; }
    public static string AdId { get; private set; } = "";
    public static string DisplayName { get; private set; } = UNKNOWN;
    public static string BundleId => BuildSetting.CODE;
    public static string AppVersion => Application.Version;
    public static string DeviceId => Device.Id;

    static DevTesterManager() => Restart.Register(static () => (IsInitialized, AdId, DisplayName) = (false, "", UNKNOWN));

    /// <param name="callback">The start goes on then.</param>
    public static void Init(Action callback)
    {
        var log = _log.GetFuncPrinter(nameof(Init));
        var reason =
            !BuildSetting.IS_DEV || TestLabManager.IsDeviceTestLab ? "Not in dev mode. Skip DevTesterManager"
            : IsInitialized ? "Already initialized"
            : !MakersService.IsUsable(GetUrl(DeveloperSettings.Current.TesterDatabase)) ? "No tester database is set"
            : !Phone.Consent.HasAgreed ? "The tester has not agreed to be known"
            : null;
        if (reason is not null)
        {
            log.Stop(reason);
            callback();
            return;
        }
        App.Coroutine(Co_Run());

        IEnumerator Co_Run()
        {
            yield return Co_Init();
            IsInitialized = true;
            log.End();
            callback();
        }
    }

    public static string GetUrl(string encoded)
    {
        try
        {
            return Encoding.UTF8.GetString(Convert.FromBase64String(encoded));
        }
        catch (FormatException)
        {
            _log.Warning(nameof(GetUrl), "an address is not in Base64");
            return "";
        }
    }

    public static string DotToUnderScope(string bundleId) => bundleId.Replace('.', '_');

    public static string GenerateAdIdFromDeviceId() =>
        GenerateAdId(
            DeviceId.Length > 0
                ? DeviceId
                : Device.Figures.Model + Environment.MachineName + Time.LocalNow.Ticks.ToString(CultureInfo.InvariantCulture)
        );

    /// <summary>Always the same for the same device.</summary>
    internal static string GenerateAdId(string from)
    {
#pragma warning disable CA5351 // a name, no secret
        return new Guid(MD5.HashData(Encoding.UTF8.GetBytes(from)), bigEndian: true).ToString();
#pragma warning restore CA5351
    }

    private static IEnumerator Co_Init()
    {
        AdId = GenerateAdIdFromDeviceId(); // only phones have a real one
        yield return TryLoadDisplayName();
        if (DisplayName is "" or UNKNOWN)
        {
            CallWebApp();
            yield return null;
            yield return TryLoadDisplayName();
        }
        App.Coroutine(Co_UpdatePlayTime());
    }

    private static string PathOf(string value) =>
        $"{GetUrl(DeveloperSettings.Current.TesterDatabase)}/devices/{DeviceId}/{DotToUnderScope(BundleId)}/{value}.json";

    private static IEnumerator TryLoadDisplayName()
    {
        WebAnswer answer = null!;
        yield return MakersService.Ask(HttpMethod.Get, PathOf("displayName"), null, came => answer = came);
        var isKnown = answer.IsSuccess && answer.Text.Trim() is not ("" or "null");
        if (isKnown)
            DisplayName = answer.Text;
        _log.Log(nameof(TryLoadDisplayName), isKnown ? "the tester is known" : $"nobody knows the tester. {answer.Error}");
    }

    private static void CallWebApp()
    {
        var address = GetUrl(DeveloperSettings.Current.TesterWebApp);
        if (!MakersService.IsUsable(address))
            return;
        _log.Log(nameof(CallWebApp), "the tester may register in the browser");
        Application.OpenLink($"{address}?bundleId={Uri.EscapeDataString(BundleId)}&adId={AdId}&deviceId={DeviceId}");
    }

    private static IEnumerator Co_UpdatePlayTime()
    {
        PlayTime[] counters = [new("version", PathOf("playTime/" + DotToUnderScope(AppVersion))), new("total", PathOf("playTime/total"))];
        while (true)
        {
            yield return CoroutineUtil.WaitForSeconds(PLAY_TIME_STEP);
            foreach (var counter in counters)
                yield return counter.Add(PLAY_TIME_STEP);
        }
    }

    /// <summary>Seconds that the database keeps. They are never written before it has told what it had.</summary>
    private sealed class PlayTime(string name, string path)
    {
        private long? _stored;
        private long _played;

        public IEnumerator Add(int seconds)
        {
            _played += seconds;
            if (_stored is null)
                yield return Read();
            if (_stored is not { } stored)
                yield break;
            var text = (stored + _played).ToString(CultureInfo.InvariantCulture);
            WebAnswer answer = null!;
            yield return MakersService.Ask(HttpMethod.Put, path, MakersService.Json(text), came => answer = came);
            if (answer.IsSuccess)
                _log.Log(nameof(Co_UpdatePlayTime), $"Updated {name} playTime: {text}");
            else
                _log.Warning(nameof(Co_UpdatePlayTime), $"Failed to update {name} playTime: {answer.Error}");
        }

        private IEnumerator Read()
        {
            WebAnswer answer = null!;
            yield return MakersService.Ask(HttpMethod.Get, path, null, came => answer = came);
            if (!answer.IsSuccess)
                _log.Warning(nameof(Co_UpdatePlayTime), $"Failed to get current {name} playTime: {answer.Error}");
            else if (answer.Text.Trim() is "" or "null")
                _stored = 0;
            else if (long.TryParse(answer.Text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var seconds))
                _stored = seconds;
            else
                _log.Warning(nameof(Co_UpdatePlayTime), $"Failed to parse {name} playTime: {answer.Text}");
        }
    }
}
