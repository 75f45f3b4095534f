/*
 * Reports an error to a chat channel in steps: an alert, a reply below it with the trace and the
 * device's data, then a screenshot. Co_Send drives them, and each step starts only if the one
 * before it succeeded. The picture takes three requests in a fixed order: ask for an upload
 * address, send the bytes there, then complete the upload with the file's id. Each coroutine gives
 * its result to a callback before it ends, so the caller can read it right after its yield. Send
 * and SendErrorEvent do nothing, and the last methods only recognise adverts' errors by their
 * text.
 */
using System.Collections;
using System.Globalization;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tallgrove.Developer;

/// <summary>Tells the makers' chat of an error, with its trace and a picture of the screen.</summary>
public static partial class SlackLogger
{
    private const string PLATFORM_TYPE = "Desktop";
    private const string PRODUCT = "Tallgrove";
    private const string FENCE = "```";

    /// <summary>By these names adverts' own modules are known in a trace.</summary>
    private const string IN_GAME_ADS = "ingameads";
    private const string IN_GAME_ADS_CORE = "ingameads.core";
    private const string IN_GAME_ADS_READER = "ingameads.nativemessagereader";
    private const string MOBILE_ADS_REQUEST = "MobileAds.PostRequest";
    private const string MOBILE_ADS_CONFIG = "MobileAds.RemoteConfigClient";

    /// <summary>
    /// The records hold public fields, which the serializer passes over by default. Without this,
    /// messages would go out as empty objects and answers would come back with nothing filled in.
    /// </summary>
    private static readonly JsonSerializerOptions s_json = new() { IncludeFields = true };

    private static string SlackChannelId => BuildSetting.SLACK;

    /// <summary>Silent until somebody decides which errors are worth an alert.</summary>
    public static void Send(LogLevel type, string condition, string stackTrace) { }

    public static void SendErrorEvent() { }

    public static IEnumerator Co_Send(LogLevel type, string condition, string stackTrace)
    {
        SlackResponse? response = null;
        yield return Co_Post(AlertOf(type, condition), "message", came => response = came);
        // Stops both for null, when the request failed or its answer was unreadable, and for an
        // answer whose ok is false.
        if (response?.ok != true)
            yield break;
        // The alert's ts becomes the reply's thread_ts, which puts the trace under the alert
        // instead of in the channel.
        yield return Co_Post(ReplyOf(stackTrace, response.ts ?? ""), "thread message", came => response = came);
        if (response?.ok == true)
            yield return Co_SendScreenshot(response.ts ?? "");
    }

    private static SlackMessage AlertOf(LogLevel type, string condition)
    {
        var mentions = string.Concat(BuildSetting.EX_DEVELOPER_IDS.Select(static id => $" <@{id}>"));
        return new SlackMessage
        {
            channel = SlackChannelId,
            text =
                $"`Alert!`  `{(BuildSetting.IS_DeployAll ? "QA" : "DEV")}`  `{PLATFORM_TYPE}`  "
                + $"`v{Application.Version}`\n\n<@{BuildSetting.DEVELOPER_ID}>{mentions}\n\n  ",
            username = PRODUCT,
            icon_emoji = $":{BuildSetting.CODE}:",
            attachments =
            [
                new SlackAttachment
                {
                    color = "ff5040",
                    title = $"🚨{type}:",
                    text = FENCE + condition + FENCE,
                },
            ],
        };
    }

    private static SlackMessage ReplyOf(string stackTrace, string thread)
    {
        var who =
            $"\n`Tester Name:`  {OrUnknown(DevTesterManager.DisplayName)}\n`Ad Id:`      "
            + $"{OrUnknown(DevTesterManager.AdId)}\n`Device Name:` {Environment.MachineName}"
            + $"\n`Device Model:` {Device.Figures.Model}\n`Operating System:` {RuntimeInformation.OSDescription}\n{new string(' ', 20)}";
        return new SlackMessage
        {
            channel = SlackChannelId,
            text = "\n\n  ",
            username = PRODUCT,
            icon_emoji = $":{BuildSetting.CODE}:",
            thread_ts = thread,
            attachments =
            [
                new SlackAttachment
                {
                    color = "5040ff",
                    title = "📄 Callstack",
                    text = FENCE + stackTrace + FENCE,
                },
                new SlackAttachment
                {
                    color = "50ff40",
                    title = "🔍 Additional Data",
                    text = who,
                },
            ],
        };

        static string OrUnknown(string text) => text.Length > 0 ? text : "Unknown";
    }

    /// <summary>
    /// Calls done exactly once when the request has been answered, with null if there is no
    /// readable answer, so callers need only check ok.
    /// </summary>
    private static IEnumerator Co_Post(SlackMessage message, string what, Action<SlackResponse?> done)
    {
        // Filled by the callback below while the request is awaited; nothing may read it before
        // that yield is over.
        WebAnswer answer = null!;
        yield return MakersService.Ask(
            HttpMethod.Post,
            DeveloperSettings.Current.ChatMessages,
            Json(message),
            came => answer = came,
            DeveloperSettings.ChatToken
        );
        var response = Read<SlackResponse>(answer, "[SlackLogger]");
        // A refusal by the service arrives in a request that succeeded, so its reason is in the
        // text; only a failed request has its reason in Error.
        Log.Info(
            response?.ok == true
                ? $"[SlackLogger] Send {what} success."
                : $"[SlackLogger] Send {what} failed. {(answer.IsSuccess ? answer.Text : answer.Error)}"
        );
        done(response);
    }

    private static HttpContent Json<T>(T record) => MakersService.Json(JsonSerializer.Serialize(record, s_json));

    /// <summary>
    /// Gives null for a failed request and for malformed JSON alike. Only the parsing error is
    /// caught and logged here, with the tag telling which request it was.
    /// </summary>
    private static T? Read<T>(WebAnswer answer, string tag)
        where T : class
    {
        if (!answer.IsSuccess)
            return null;
        try
        {
            return JsonSerializer.Deserialize<T>(answer.Text, s_json);
        }
        catch (JsonException error)
        {
            Log.Info($"{tag} response parsing failed. {error.Message}");
            return null;
        }
    }

    // ---- the picture

    internal static string ScreenshotName(string product, DateTime time) =>
        string.Create(CultureInfo.InvariantCulture, $"{product}_screenshot_{time:yyyyMMddHHmmss}.png").Replace(' ', '_');

    private static IEnumerator Co_SendScreenshot(string thread)
    {
        // The name carries the time down to the second, so shots from different seconds don't
        // overwrite each other.
        var name = ScreenshotName(PRODUCT, Time.LocalNow);
        var path = Path.Combine(Files.DataFolder, name);
        (Loop.Display as Window)?.Shoot(path);
        // The shot gets two seconds to reach the disk, and the file is looked for once. If the
        // display is no window, nothing was shot and the check below ends the routine.
        yield return CoroutineUtil.WaitForSeconds(2);
        if (!File.Exists(path))
        {
            Log.Info("[SlackLogger] Failed to make a Screenshop");
            yield break;
        }
        var (isGiven, address, id) = (false, "", "");
        // The length is announced to the service before the bytes are sent, so it is taken from
        // the finished file.
        var size = (int)new FileInfo(path).Length;
        // Nulls become empty strings, so one check covers a refusal as well as an answer that
        // lacks the address or the id.
        yield return Co_GetUploadUrl(name, size, (success, url, file) => (isGiven, address, id) = (success, url ?? "", file ?? ""));
        if (!isGiven || address.Length == 0 || id.Length == 0)
        {
            Log.Info($"[SlackLogger] Failed to get upload url. {name} {size}");
            yield break;
        }
        var isUploaded = false;
        yield return UploadFileData(address, File.ReadAllBytes(path), name, success => isUploaded = success);
        if (!isUploaded)
        {
            Log.Info($"[SlackLogger] Failed to upload file. {name}");
            yield break;
        }
        // The outcome is not needed here, as CompleteFileUpload logs it; the closing line below is
        // written either way.
        yield return CompleteFileUpload(id, name, "Screenshot", thread, static _ => { });
        Log.Info("[SlackLogger] End");
    }

    /// <param name="callback">Whether there is one, where it is, and the file's id.</param>
    public static IEnumerator Co_GetUploadUrl(string fileName, int fileSize, Action<bool, string?, string?> callback)
    {
        SlackUploadUrlResponse? response = null;
        // An empty name or a size of 0 sends no request. The response then stays null and takes
        // the same way out as a failure: a log line and callback(false, null, null).
        if (fileName.Length > 0 && fileSize > 0)
        {
            // The name is escaped because a character such as "&" would end the parameter early:
            // "a&b.png" is sent as "a%26b.png".
            var address = $"{DeveloperSettings.Current.ChatUploads}?filename={Uri.EscapeDataString(fileName)}&length={fileSize}";
            yield return MakersService.Ask(
                HttpMethod.Get,
                address,
                null,
                answer => response = Read<SlackUploadUrlResponse>(answer, "[SlackLogger.GetUploadUrl]"),
                DeveloperSettings.ChatToken
            );
        }
        if (response?.ok != true)
            Log.Info($"[SlackLogger.GetUploadUrl] Failed to get upload url. {fileName} {fileSize}");
        callback(response?.ok == true, response?.upload_url, response?.file_id);
    }

    /// <summary>
    /// Expects the address that Co_GetUploadUrl gave. Success here means only that the request
    /// succeeded; the answer's text isn't parsed, unlike in the other steps.
    /// </summary>
    public static IEnumerator UploadFileData(string uploadUrl, byte[] data, string fileName, Action<bool> callback)
    {
        var file = new ByteArrayContent(data);
        file.Headers.ContentType = new("image/png");
        var isUploaded = false;
        yield return MakersService.Ask(
            HttpMethod.Post,
            uploadUrl,
            new MultipartFormDataContent { { file, "file", fileName } },
            answer => isUploaded = answer.IsSuccess
        );
        Log.Info($"[SlackLogger.UploadFileData] Upload file {(isUploaded ? "success" : "failed")}. {fileName}");
        callback(isUploaded);
    }

    /// <summary>
    /// Must come after the bytes are uploaded, with the id that Co_GetUploadUrl gave for them. This
    /// request ties the file to the channel and the thread; fileName serves only as its title and
    /// in the log.
    /// </summary>
    public static IEnumerator CompleteFileUpload(string fileId, string fileName, string message, string threadTs, Action<bool> callback)
    {
        var request = new CompleteUploadRequest
        {
            files = [new CompleteUploadRequest.FileInfo { id = fileId, title = fileName }],
            initial_comment = message,
            thread_ts = threadTs,
            channels = SlackChannelId,
            channel_id = SlackChannelId,
        };
        SlackFileResponse? response = null;
        yield return MakersService.Ask(
            HttpMethod.Post,
            DeveloperSettings.Current.ChatUploadsDone,
            Json(request),
            answer => response = Read<SlackFileResponse>(answer, "[SlackLogger.CompleteFileUpload]"),
            DeveloperSettings.ChatToken
        );
        var isComplete = response?.ok == true;
        Log.Info(
            isComplete
                ? $"[SlackLogger.CompleteFileUpload] Complete file upload success. {fileName}"
                : $"[SlackLogger.CompleteFileUpload] Failed to complete file upload. {fileName}"
        );
        callback(isComplete);
    }

    // ---- errors of adverts, which nobody here can mend

    public static bool IsInGameAdSdkInternalError(string condition, string stackTrace)
    {
        bool Tells(string text, string word) => text.Contains(word, StringComparison.OrdinalIgnoreCase);
        // The bare module name in a trace is not enough: "InGameAds.Core.Player" counts,
        // "InGameAds.Player" doesn't. In the condition it must be followed by " logic".
        return Tells(stackTrace, IN_GAME_ADS_CORE) || Tells(stackTrace, IN_GAME_ADS_READER) || Tells(condition, IN_GAME_ADS + " logic");
    }

    /// <summary>
    /// Any one of the three signs is enough. The first must open the condition, the other two may
    /// stand anywhere in the trace, and case matters for all.
    /// </summary>
    public static bool IsMobileAdsTelemetryError(string condition, string stackTrace) =>
        condition.StartsWith("Error sending batch:", StringComparison.Ordinal)
        || stackTrace.Contains(MOBILE_ADS_REQUEST, StringComparison.Ordinal)
        || stackTrace.Contains(MOBILE_ADS_CONFIG, StringComparison.Ordinal);

    /// <summary>
    /// Only the first line of the trace is judged, so a match further down doesn't count. Split
    /// gives at least one element even for an empty trace, so the index exists.
    /// </summary>
    public static bool IsMobileAdsNativeInternalError(string stackTrace) => NativeFrame().IsMatch(stackTrace.Split('\n')[0]);

    /// <summary>
    /// Matches two names joined by a dot and followed by another, each an underscore and exactly 27
    /// letters or digits, after optional blanks.
    /// </summary>
    [GeneratedRegex(@"^\s*_[A-Za-z0-9]{27}\._[A-Za-z0-9]{27}\.")]
    private static partial Regex NativeFrame();
}
