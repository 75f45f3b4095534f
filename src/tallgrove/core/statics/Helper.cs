/*
 * Loads the game's tables from the build or, through a coroutine, from a server with the build as
 * fallback. An index maps each table name to a version; Helper goes through it, gets the bytes of
 * each table and passes them to the parser given to Init, which must therefore run before any
 * load. Parser finds the row type by the table's name and fills DataBase with its rows. A table
 * that cannot be had is logged and skipped, and does not stop the others.
 */
using System.Collections;
using System.Reflection;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Corvane.Statics;

public interface IParser
{
    /// <summary>An unknown name is ignored.</summary>
    void ParseStatic(string key, ReadOnlySpan<byte> json);
}

/// <summary>Knows the row type of each table.</summary>
public sealed class Parser : IParser
{
    private delegate void Parse(ReadOnlySpan<byte> json);

    /// <summary>
    /// Found by name alone, so DataBase.Parse must stay public and without overloads; a second one
    /// would make this lookup throw.
    /// </summary>
    private static readonly MethodInfo s_parse = typeof(DataBase).GetMethod(nameof(DataBase.Parse))!;

    public void ParseStatic(string key, ReadOnlySpan<byte> json)
    {
        // Goes through a delegate because a span cannot be boxed, as a call by MethodInfo.Invoke
        // would require.
        if (RowType(key) is { } type)
            s_parse.MakeGenericMethod(type).CreateDelegate<Parse>()(json);
    }

    /// <summary>Plain rows lie in one assembly, rows that do something in the other.</summary>
    internal static Type? RowType(string table)
    {
        // The table "RemoteConfig" becomes "Corvane.Statics.RemoteConfig", so a row class must
        // bear its table's name and sit in that namespace.
        var name = $"{typeof(Data).Namespace}.{table}";
        var type = typeof(Data).Assembly.GetType(name) ?? typeof(Parser).Assembly.GetType(name);
        // Only concrete subclasses of Data count; a name that hits another class, such as
        // DataBase, is treated as unknown.
        return type is { IsAbstract: false } && type.IsSubclassOf(typeof(Data)) ? type : null;
    }
}

/// <summary>Finds the tables through their index and hands them to the parser.</summary>
public sealed class Helper
{
    public delegate void LoadingListener(bool isSuccess);

    private const string POST_FIX = ".json";
    private const string VERSION = "versions";
    private const string DATA = "data";
    private const float LONGEST_ANSWER = 15;

    private static Helper? singleton;
    private static JsonObject? staticVersionSet;

    private readonly IParser _parser;

    private Helper(IParser parser) => _parser = parser;

    static Helper() => Restart.Register(() => (singleton, staticVersionSet) = (null, null));

    public static string URL => $"{BuildSetting.STATIC_DATA_SERVER_URL}/{BuildSetting.STATIC_SHEET_NAME}";
    public static string staticVersions => staticVersionSet?.ToJsonString() ?? "";

    public static void Init(IParser parser) => singleton = new Helper(parser);

    public static void Load(LoadingListener? listener)
    {
        var isLoaded = LoadFromResources();
        listener?.Invoke(isLoaded);
    }

    /// <summary>False only when the index is missing. A table that is missing is named and stays empty.</summary>
    public static bool LoadFromResources()
    {
        if (Assets.Load<RawFile>("text/statics/" + VERSION) is not { } index)
            return false;
        staticVersionSet = ParseIndex(index.Text);
        // Must precede the loop, since parsing the Locale table consults LocaleColumns about which
        // columns to skip.
        LocaleColumns.LeaveOut(staticVersionSet?[nameof(Locale)].AsInt() ?? 0);
        // An index that cannot be read counts as an empty one: the loop does nothing and the
        // result is still true.
        foreach (var (name, version) in staticVersionSet ?? [])
            if (LoadData(name, version.AsInt(), out var table))
                singleton!._parser.ParseStatic(name, table);
            else
                Log.Error($"The table {name} is missing");
        return true;
    }

    /// <summary>Nobody keeps the bytes: its rows are what is needed.</summary>
    public static bool LoadData(string name, int version, out byte[] table)
    {
        // Version 3 of Locale is looked for as text/statics/Locale_3 with the ending .json.
        var file = Assets.FindFile($"text/statics/{name}_{version}", POST_FIX);
        table = file?.ReadBytes() ?? [];
        return file is not null;
    }

    /// <summary>Takes from the server what the build does not have.</summary>
    public static IEnumerator Co_LoadFromServer(LoadingListener? listener)
    {
        // Shared with Ask, which overwrites it on each call; it may be read only after the yield
        // on Ask has ended.
        WebAnswer answer = null!;
        yield return Ask(VERSION);
        if (!answer.IsSuccess || ParseIndex(answer.Text) is not { } versions)
        {
            // Without a usable index everything comes from the build, and Load informs the
            // listener.
            Load(listener);
            yield break;
        }

        staticVersionSet = versions;
        FileSaveUtil.Save("versions.txt", answer.Text, useEncodeFileName: false, useEncodeData: false);
        Log.Info($"path {FileSaveUtil.GetFullPath("versions.txt", useEncodeFileName: false)}");
        foreach (var (name, version) in versions)
        {
            // The build's file is tried first under the version that the server names, so only
            // tables with another version are downloaded.
            if (!LoadData(name, version.AsInt(), out var table))
            {
                if (answer.Code > 0) // a server that has gone silent would cost as long for each table
                    yield return Ask($"{Uri.EscapeDataString(name)}/{DATA}");
                // A table is a JSON array. A successful answer that starts otherwise, such as an
                // HTML page, is not parsed but replaced by the build's rows.
                if (answer.IsSuccess && answer.Text.AsSpan().TrimStart() is ['[', ..])
                    table = Encoding.UTF8.GetBytes(answer.Text);
                else
                {
                    var reason = answer.IsSuccess ? "the server's answer is none" : answer.Error;
                    // The fallback asks for version 1 whatever the index says, so the build has to
                    // carry its tables under that number.
                    if (!LoadData(name, 1, out table)) // the build's own rows are better than none
                    {
                        Log.Error($"The table {name} is missing: {reason}");
                        continue;
                    }
                    Log.Warning($"The build's own table {name} counts: {reason}");
                }
            }
            singleton!._parser.ParseStatic(name, table);
        }
        // True even when single tables were missing; those are only logged.
        listener?.Invoke(true);

        IEnumerator Ask(string page)
        {
            // New for each call, so the loop waits for this answer and cannot mistake the previous
            // one for it.
            WebAnswer? came = null;
            Web.Get($"{URL}/{page}{POST_FIX}", LONGEST_ANSWER, got => came = got);
            while (came is null)
                yield return null;
            answer = came;
        }
    }

    private static JsonObject? ParseIndex(string text)
    {
        try
        {
            var index = JsonNode.Parse(text) as JsonObject;
            // JsonObject fills its dictionary lazily, and a repeated name throws an
            // ArgumentException then. Counting forces that inside the try; otherwise it would
            // strike in the callers' loops.
            _ = index?.Count; // members that stand twice show only now
            return index;
        }
        catch (Exception error) when (error is JsonException or ArgumentException)
        {
            Log.Error($"The index of tables, text/statics/{VERSION}, cannot be read: {error.Message}");
            return null;
        }
    }
}
