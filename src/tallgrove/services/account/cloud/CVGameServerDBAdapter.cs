/*
 * Turns uploads, fetches and deletion into web requests that all pass through Ask. Uploads first
 * write their JSON on a worker thread and return to the main thread to be sent. An answer counts
 * only if the web call has succeeded and the code inside its body is 200; anything else reaches
 * the callers as null, which they report as false or Failed. Init must have brought an account id,
 * and the sign-in a token, before a request can go out.
 */
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tallgrove.Services.Cloud;

/// <summary>Keeps the records on the makers' own server. Who asks proves it with the token of the sign-in, so only https will do.</summary>
public sealed class CVGameServerDBAdapter(Func<string> token) : IDBAdapter
{
    private const string API = "sync";
    private const string API_UPDATE = "sync/update";
    private const string API_DEL = "sync/delete";
    private const float LONGEST_ANSWER = 30;

    private static readonly LogClassPrinter _logPrinter = new("Account.CVGameServerAdapter", "#88ff88");

    // no web page, and documents are full of quotes
    private static readonly JsonSerializerOptions s_bodyOptions = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>
    /// Read from the "code" field of the answer's body, not from the HTTP status.
    /// </summary>
    public enum ESyncResultCode
    {
        Failed = 0,
        Success = 200,
        RequestValidationFailed = 422,
        InternalServerError = 500,
        /// <summary>
        /// Takes the place of any code not listed here. A 404 in the body, for example, becomes
        /// NotSupported, while CodeInt keeps the 404.
        /// </summary>
        NotSupported = int.MinValue,
    }

    /// <summary>What the server has answered.</summary>
    public sealed class SyncResult
    {
        private const string JNN_CODE = "code";
        private const string JNN_ERROR_MESSAGE = "error_msg";
        private const string JNN_DATA = "data";

        public ESyncResultCode Code { get; private init; }
        public int CodeInt { get; private init; }
        public string ErrorMessage { get; private init; } = "";

        /// <summary>None: there is no such record.</summary>
        public JsonObject? Data { get; private init; }

        /// <summary>
        /// Null if the text cannot be read as an object or has no code. Data that is missing or not
        /// a JSON object becomes null as well, which FetchData reports as EmptyData.
        /// </summary>
        public static SyncResult? TryParseFromJson(string jsonToken)
        {
            if (SaveDataJsonReader.Parse(jsonToken, out _) is not { } root || !root.Has(JNN_CODE))
                return null;
            var code = root.Int(JNN_CODE);
            return new SyncResult
            {
                Code = Enum.IsDefined((ESyncResultCode)code) ? (ESyncResultCode)code : ESyncResultCode.NotSupported,
                CodeInt = code,
                ErrorMessage = root.Text(JNN_ERROR_MESSAGE),
                Data = root[JNN_DATA] as JsonObject,
            };
        }
    }

    public string AccountId { get; private set; } = "";

    public void Init(string accountId) => AccountId = accountId;

    public void UpdateData(ISyncData syncData, Action<bool> doneCallback) =>
        Upload(API, syncData.CollectionName, syncData.ConvertToDictionary(), doneCallback);

    /// <summary>
    /// Differs from UpdateData in its path and in sending only the changed fields. BaseAdapter
    /// chooses between the two.
    /// </summary>
    public void UpdateDataWithChangesOnly(ISyncData syncData, Action<bool> doneCallback) =>
        Upload(API_UPDATE, syncData.CollectionName, syncData.ConvertToDictionary(onlyChanges: true), doneCallback);

    public void FetchData<T>(string collectionName, FetchCallback<T> doneCallback)
        where T : class, ISyncData, new() =>
        Ask(
            nameof(FetchData),
            HttpMethod.Get,
            API,
            collectionName,
            body: null,
            result =>
            {
                // Failure and emptiness must stay apart: after a refused change BaseAdapter
                // uploads the whole record on EmptyData, but not on Failed.
                if (result is null)
                    doneCallback(null, EFetchResult.Failed, "Failed to fetch data from server.");
                else if (result.Data is not { } data)
                    doneCallback(null, EFetchResult.EmptyData, "");
                else
                {
                    var record = new T();
                    record.Fetch(SyncJson.ReadTable(data));
                    doneCallback(record, EFetchResult.HasData, "");
                }
            }
        );

    /// <summary>
    /// Names only the "users" collection, and answers true only if the server reports code 200.
    /// </summary>
    public void Delete(Action<bool> doneCallback) =>
        Ask(nameof(Delete), HttpMethod.Get, API_DEL, "users", body: null, result => doneCallback(result is not null));

    /// <summary>A whole game makes a long text: it is written elsewhere, and no frame waits.</summary>
    private void Upload(string api, string collection, Dictionary<string, object?> fields, Action<bool> doneCallback) =>
        Task.Run(() =>
        {
            // The caller has built the fields before the task starts; only turning them into text
            // happens here.
            var body = new JsonObject { ["value"] = SyncJson.Write(fields, asTexts: true) }.ToJsonString(s_bodyOptions);
            // Back on the main thread, Ask reads settings, id and token at the moment of sending,
            // not when the upload was requested.
            MainThreadDispatcher.Enqueue(() =>
                Ask(nameof(Upload), HttpMethod.Post, api, collection, body, result => doneCallback(result is not null))
            );
        });

    /// <param name="done">None: it has not worked.</param>
    private void Ask(string function, HttpMethod method, string api, string collection, string? body, Action<SyncResult?> done)
    {
        var settings = AccountSettings.Instance;
        // Without id, token or https nothing is sent, but done is still called, at once, so that
        // no caller waits for an answer.
        if (
            AccountId.Length == 0
            || token().Length == 0
            || !settings.CVGameServerUrl.StartsWith("https://", StringComparison.OrdinalIgnoreCase)
        )
        {
            _logPrinter.Error(function, "there is no account, no token or no https address to ask");
            done(null);
            return;
        }
        // The server address already ends with a slash, so the path follows directly:
        // "sync/update" with version 1 gives "sync/update/v1". Collection and id are escaped, as a
        // character such as & would otherwise split the query.
        var address =
            $"{settings.CVGameServerUrl}{api}/v{settings.CVGameServerVersion}?collection_key={Uri.EscapeDataString(collection)}&key={Uri.EscapeDataString(AccountId)}";
        Web.Send(
            method,
            address,
            body is null ? null : new StringContent(body, Encoding.UTF8, "application/json"),
            LONGEST_ANSWER,
            answer =>
            {
                // After a failed web call the body is not parsed, and the log shows the call's own
                // error instead.
                var result = answer.IsSuccess ? SyncResult.TryParseFromJson(answer.Text) : null;
                // Logs the lengths of the texts, not the game they carry.
                _logPrinter.Log(
                    function,
                    $"{collection}: {body?.Length ?? 0} letters up, {answer.Text.Length} down, "
                        + $"{(result is null ? answer.Error : $"{result.Code} {result.ErrorMessage}")}"
                );
                // Another code, such as 422, has been logged with its message by now and becomes
                // null here, so callers need to check for null only.
                done(result is { Code: ESyncResultCode.Success } ? result : null);
            },
            token()
        );
    }
}
