/*
 * Keeps cloud documents as checked JSON files in a folder. Write, Read and Delete hand their work
 * to Run, which does it on a pool thread under one lock and queues the result for the main thread.
 * There LocalService.Answer calls done as the mood has it. TryRead accepts a file only if its
 * first line equals what Check makes of the rest.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tallgrove.Services.Cloud;

namespace Tallgrove.Desktop.StandIns;

/// <summary>
/// The cloud is a folder, a file for each document. Its first line is a check over the name and all that follows: half a file, or one
/// that belongs to somebody else, is never taken for a game.
/// </summary>
internal sealed class LocalDocuments(string folder, Mood mood) : IDocumentService
{
    public static string DefaultFolder { get; } = Files.DefaultDataFolder + "Cloud";

    private readonly Lock _lock = new();

    public void Write(string collection, string document, IReadOnlyDictionary<string, object?> fields, bool isWhole, Action<bool> done) =>
        Run(
            done,
            failure: false,
            path =>
            {
                // A partial write merges into the stored fields: {a:1,b:2} with b=3 becomes
                // {a:1,b:3}. With no document to merge into it answers false and writes nothing. A
                // whole write starts empty, so old fields are dropped.
                if ((isWhole ? new JsonObject() : TryRead(path)) is not { } written)
                    return false;
                foreach (var (name, value) in fields)
                    written[name] = SyncJson.Write(value, asTexts: false);
                var text = written.ToJsonString();
                Files.WriteWhole(path, $"{Check(path, text)}\n{text}");
                return true;
            },
            collection,
            document
        );

    public void Read(string collection, string document, Action<EFetchResult, Dictionary<string, object?>?> done) =>
        Run<(EFetchResult Result, Dictionary<string, object?>? Fields)>(
            found => done(found.Result, found.Fields),
            failure: (EFetchResult.Failed, null),
            static path =>
                TryRead(path) is { } fields ? (EFetchResult.HasData, SyncJson.ReadTable(fields)) : (EFetchResult.EmptyData, null),
            collection,
            document
        );

    public void Delete(string collection, string document, Action<bool> done) =>
        Run(
            done,
            failure: false,
            static path =>
            {
                // An absent file counts as deleted, but an absent collection folder throws and
                // ends as a failure.
                File.Delete(path);
                return true;
            },
            collection,
            document
        );

    /// <summary>Elsewhere, one after another.</summary>
    private void Run<T>(Action<T> done, T failure, Func<string, T> work, string collection, string document)
    {
        // The hash turns any document name into 64 hex digits, so its characters cannot upset the
        // path.
        var path = Path.Combine(folder, collection, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(document))));
        Task.Run(() =>
        {
            T answer;
            try
            {
                // The lock spans both the reading and the writing of a merge; otherwise two writes
                // could lose each other's fields. Only Failing skips the work: a silent cloud
                // still changes its files.
                lock (_lock)
                    answer = mood == Mood.Failing ? failure : work(path);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonException or FormatException)
            {
                Log.Warning($"The cloud's {collection} do not answer: {error.Message}");
                answer = failure;
            }
            MainThreadDispatcher.Enqueue(() => LocalService.Answer(mood, done, answer, failure));
        });
    }

    /// <returns>None: there is no such document.</returns>
    private static JsonObject? TryRead(string path)
    {
        if (!File.Exists(path))
            return null;
        var lines = Files.ReadText(path).Split('\n', 2);
        return lines.Length == 2 && lines[0] == Check(path, lines[1])
            ? JsonNode.Parse(lines[1]) as JsonObject
            : throw new FormatException($"{path} is damaged");
    }

    /// <summary>
    /// The file name goes into the hash, so a file copied over another document's does not pass.
    /// </summary>
    private static string Check(string path, string text) =>
        Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Path.GetFileName(path) + text)));
}
