using System.Collections.Concurrent;
using System.IO.Compression;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Corvane.Engine;

/// <summary>Everything that the game loads by path, without the ending: <c>Assets.Load&lt;Sprite&gt;("Icons/Signs/Lock")</c>.</summary>
public static class Assets
{
    private const string AliasFile = "aliases.json";
    private const string BundleFolder = "bundles/";

    /// <summary>What each path gave for each type, and below it one asset for each file.</summary>
    private static readonly ConcurrentDictionary<(string Path, Type Type), object> s_answers = new();
    private static readonly ConcurrentDictionary<string, object> s_assets = new();

    private static readonly ConditionalWeakTable<object, AssetKind> s_settings = [];

    private static readonly Dictionary<string, IContentSource> s_bundles = [];

    private static readonly List<Task> s_loads = [];

    [Lasting]
    private static int s_game;

    [ThreadStatic, Lasting]
    private static Stack<string>? s_reading;

    static Assets() =>
        Restart.Register(() =>
        {
            s_game++; // who asked before is gone
            FinishLoads();
            foreach (var bundle in s_bundles.Keys.ToList())
                CloseBundle(bundle);
            ForgetChangeable();
        });

    /// <summary>Where content lies: beside the program, or above it while we develop.</summary>
    [Lasting]
    public static string Folder
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            s_folder = new ContentFolder(value);
            s_aliases = null;
            s_answers.Clear();
            s_assets.Clear();
        }
    } = FindFolder();

    [Lasting]
    private static ContentFolder s_folder = new(Folder);

    [Lasting]
    private static Dictionary<string, string>? s_aliases;

    /// <summary>
    /// Missing is a normal answer: none, and one line in the log. A component's type gives the template whose root has it.
    /// </summary>
    public static T? Load<T>(string path)
        where T : class
    {
        if (Find(path, typeof(T), out var isFile) is T asset)
            return asset;
        if (!isFile)
            Log.Warning($"There is no {typeof(T).Name} \"{path}\"");
        return null;
    }

    /// <summary>Calls back once, on the main thread, in a later frame.</summary>
    public static void LoadInBackground<T>(string path, Action<T?> done)
        where T : class => LoadInBackground(() => Load<T>(path), done);

    /// <summary>For what is made of several assets.</summary>
    public static void LoadInBackground<T>(Func<T> load, Action<T> done)
    {
        var game = s_game;
        Prepare(() =>
        {
            var asset = load();
            MainThread.Post(() =>
            {
                if (game == s_game)
                    done(asset);
            });
            return asset;
        });
    }

    /// <summary>For work that reads assets on the way. Nothing starts afresh before it is done.</summary>
    internal static Task<T> Prepare<T>(Func<T> work)
    {
        var task = Task.Run(work);
        s_loads.RemoveAll(static load => load.IsCompleted);
        s_loads.Add(task);
        return task;
    }

    /// <summary>Tests do not depend on how busy the machine is. What failed is told once.</summary>
    internal static void FinishLoads()
    {
        try
        {
            Task.WaitAll(s_loads);
        }
        finally
        {
            s_loads.Clear();
        }
    }

    public static bool Has(string path) =>
        AssetKind.All.Any(kind => FindFile(path, kind.Ending) is not null) || Portrait.Find(path) is not null;

    /// <summary>For shaders, fonts and the like, which no type stands for.</summary>
    public static AssetFile? FindFile(string path, string ending)
    {
        var real = Aliases.GetValueOrDefault(path, path);
        var name = real + ending;
        if (s_folder.Find(name) is { } open)
            return new AssetFile(real, name, open);
        lock (s_bundles)
            foreach (var bundle in s_bundles.Values)
                if (bundle.Find(name) is { } openPacked)
                    return new AssetFile(real, name, openPacked);
        return null;
    }

    /// <summary>Forgets what nobody holds any more. Takes a moment: for the time between two scenes.</summary>
    public static void FreeUnused()
    {
        var held = Loosen();
        GC.Collect();
        foreach (var (name, asset) in held)
            if (asset.Target is { } living)
                s_assets.TryAdd(name, living);
    }

    /// <summary>Templates and settings may have been changed by the game; all else is the same for ever.</summary>
    private static void ForgetChangeable()
    {
        s_answers.Clear();
        foreach (var (name, asset) in s_assets)
            if (asset is SceneObject || IsSettings(asset))
                s_assets.TryRemove(name, out _);
    }

    /// <summary>Shared by all who refer to it, copies included.</summary>
    internal static bool IsSettings(object asset) => s_settings.TryGetValue(asset, out _);

    [MethodImpl(MethodImplOptions.NoInlining)] // or the last asset looked at would count as held
    private static List<(string, WeakReference)> Loosen()
    {
        var held = s_assets.Select(pair => (pair.Key, new WeakReference(pair.Value))).ToList();
        s_answers.Clear();
        s_assets.Clear();
        return held;
    }

    // ---- bundles

    /// <summary>A zip or a folder. From now on its assets load like all others.</summary>
    public static bool OpenBundle(string file)
    {
        try
        {
            lock (s_bundles)
                if (!s_bundles.ContainsKey(file))
                    s_bundles.Add(file, Directory.Exists(file) ? new ContentFolder(file) : new ContentZip(file));
            return true;
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error($"The bundle {file} does not open: {error.Message}");
            return false;
        }
    }

    public static void CloseBundle(string file)
    {
        lock (s_bundles)
            if (s_bundles.Remove(file, out var bundle))
                bundle.Dispose();
    }

    /// <summary>
    /// Everything in <c>content/bundles/NAME</c>, and files of the common content that travel with it. The same files
    /// give the same bundle to the last bit, so that nobody loads twice what has not changed.
    /// </summary>
    public static void PackBundle(string name, string file, params IEnumerable<string> common)
    {
        var own = Path.Combine(Folder, BundleFolder, name);
        var entries = common.Select(entry => (Name: entry, Path: Path.Combine(Folder, entry)));
        if (Directory.Exists(own))
            entries = entries.Concat(new ContentFolder(own).Names.Select(entry => (entry, Path.Combine(own, entry))));
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var zip = new ZipArchive(File.Create(file), ZipArchiveMode.Create);
        foreach (var (entryName, path) in entries.OrderBy(static entry => entry.Name, StringComparer.Ordinal))
        {
            var entry = zip.CreateEntry(entryName, CompressionLevel.NoCompression);
            entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
            using var from = File.OpenRead(path);
            using var to = entry.Open();
            from.CopyTo(to);
        }
    }

    // ---- the check

    [Lasting]
    internal static bool IsChecking { get; private set; }

    /// <summary>Loads all that there is and returns what was wrong with it.</summary>
    public static List<string> Check()
    {
        var problems = new List<string>();
        void Keep(LogLevel level, string text)
        {
            lock (problems)
                if (level != LogLevel.Info)
                    problems.Add(text);
        }

        var names = s_folder.Names.ToList();
        var bundles = names
            .Where(name => name.StartsWith(BundleFolder, StringComparison.Ordinal))
            .Select(name => name.Split('/')[1])
            .Distinct();
        Log.Written += Keep;
        IsChecking = true;
        ForgetChangeable(); // or nobody reads them again
        try
        {
            foreach (var bundle in bundles)
                OpenBundle(Path.Combine(Folder, BundleFolder, bundle));
            foreach (var name in names)
                CheckFile(name.StartsWith(BundleFolder, StringComparison.Ordinal) ? string.Join('/', name.Split('/').Skip(2)) : name);
            foreach (var (alias, path) in Aliases)
                if (!Has(path))
                    Log.Error($"{AliasFile}: \"{alias}\" leads to \"{path}\", which is not there");
        }
        finally
        {
            Log.Written -= Keep;
            IsChecking = false;
        }
        return problems;
    }

    private static void CheckFile(string name)
    {
        var kind = AssetKind.All.Where(kind => name.EndsWith(kind.Ending, StringComparison.Ordinal)).MaxBy(kind => kind.Ending.Length);
        if (kind is not null && name != AliasFile)
            Read(kind, FindFile(name[..^kind.Ending.Length], kind.Ending)!);
        else if (name.EndsWith(".xml", StringComparison.Ordinal))
            Log.Error($"{name}: no kind of content ends like that");
    }

    // ---- files

    /// <summary>None, and a file: it is broken or something else, and that has been said.</summary>
    internal static object? Find(string path, Type type, out bool isFile)
    {
        isFile = true;
        if (s_answers.TryGetValue((path, type), out var known) && known.Exists())
            return known;
        var asset = FindAnew(path, type, out isFile);
        if (asset is not null)
            s_answers[(path, type)] = asset;
        return asset;
    }

    private static object? FindAnew(string path, Type type, out bool isFile)
    {
        isFile = false;
        var isPart = type.IsInterface || typeof(SceneComponent).IsAssignableFrom(type);
        foreach (var kind in AssetKind.All)
        {
            if (!(isPart ? kind.Makes == typeof(SceneObject) : type.IsAssignableFrom(kind.Makes) || kind.Makes == typeof(object)))
                continue;
            if (FindFile(path, kind.Ending) is not { } file)
                continue;
            isFile = true;
            if (Read(kind, file) is not { } asset)
                return null;
            var wanted =
                isPart ? ((SceneObject)asset).As(type)
                : type.IsInstanceOfType(asset) ? asset
                : null;
            if (wanted is null)
                Log.Error($"{file.Name} is no {type.Name}");
            return wanted;
        }
        if (type != typeof(Sprite) || Portrait.Find(Aliases.GetValueOrDefault(path, path)) is not { } portrait)
            return null;
        isFile = true;
        return s_assets.GetOrAdd(path, portrait);
    }

    private static object? Read(AssetKind kind, AssetFile file)
    {
        if (s_assets.TryGetValue(file.Name, out var known) && known.Exists())
            return known;
        s_reading ??= [];
        if (s_reading.Contains(file.Name))
        {
            Log.Error($"{file.Name} contains itself: {string.Join(" < ", s_reading)}");
            return null;
        }
        s_reading.Push(file.Name);
        try
        {
            // two threads may read the same file, but all get what the first one made
            var asset = kind.Read(file);
            if (kind.Makes == typeof(object))
                s_settings.AddOrUpdate(asset, kind);
            return s_assets.AddOrUpdate(file.Name, asset, (_, first) => first.Exists() ? first : asset);
        }
        catch (FormatException error)
        {
            Log.Error(error.Message);
        }
        catch (Exception error)
        {
            Log.Error(file.Name, error);
        }
        finally
        {
            s_reading.Pop();
        }
        return null;
    }

    /// <summary>One picture may be asked for under several paths: <c>"further name": "real path"</c>.</summary>
    private static Dictionary<string, string> Aliases
    {
        get
        {
            if (s_aliases is { } known)
                return known;
            try
            {
                using var file = s_folder.Find(AliasFile)?.Invoke();
                using var rows = file is null ? null : JsonDocument.Parse(file);
                var aliases = new Dictionary<string, string>();
                foreach (var row in rows?.RootElement.EnumerateObject() ?? default)
                    if (!aliases.TryAdd(row.Name, row.Value.GetString()!))
                        Log.Error($"{AliasFile}: \"{row.Name}\" stands there twice, the first counts");
                return s_aliases = aliases;
            }
            catch (Exception error) when (error is JsonException or InvalidOperationException or ArgumentException)
            {
                Log.Error($"{AliasFile}: {error.Message}");
                return s_aliases = [];
            }
        }
    }

    private static string FindFolder()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (Directory.Exists(Path.Combine(at.FullName, "content")))
                return Path.Combine(at.FullName, "content");
        return Path.Combine(AppContext.BaseDirectory, "content");
    }
}
