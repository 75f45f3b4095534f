using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Core;

/// <summary>A part of a document with a node of its own.</summary>
public abstract class SaveSegment
{
    public abstract JsonNode Save();
    public abstract void Load(JsonNode? node);

    public static JsonArray SaveAll(IEnumerable<SaveSegment> segments) => [.. segments.Select(static segment => segment.Save())];
}

/// <summary>
/// What one feature keeps. Two files take turns, and the newer whole one counts: a kill at any moment costs at most
/// what was not yet saved.
/// </summary>
public abstract class SaveDataBase
{
    private const int SAVE_DATA_FILE_VERSION = 0;
    private const float DEFAULT_RESERVE_WATTING_TIME = 0.3f;
    private const float LOOSY_SAVE_WATTING_TIME = 3;
    private const string KEY_VERSION = "vr";
    private const string KEY_FILE_GEN = "fg";
    private const string KEY_LOST = "lo";

    private readonly ReservationUnit _reservation;
    private readonly List<string> _categories = [];
    private bool _isLoaded;
    private bool _disableSave;
    private bool _targetSecond;
    private string? _nextText;
    private Action? _onSave;
    private Action? _deafen;
    private long _fileGen;

    protected SaveDataBase() => _reservation = new ReservationUnit(() => Save(), isRealtime: true);

    /// <summary>The stem of both files' names.</summary>
    public abstract string Filename { get; }
    public abstract int Version { get; }

    /// <summary>Whether it goes to the player's account, whole and under its own name.</summary>
    public virtual bool UseAutoSyncForAccount => false;

    /// <summary>It tells of this device, not of the game: when the player goes on with another game here, it stays.</summary>
    public virtual bool BelongsToDevice => false;
    public bool IsLoaded => _isLoaded;

    /// <summary>There was one to load, whatever was in it.</summary>
    public bool HasFile { get; private set; }

    /// <summary>
    /// Its files were damaged or missing, and it began anew. The account may have a good copy, so nothing of this one goes there.
    /// </summary>
    internal bool IsLost { get; private set; }

    /// <summary>
    /// What it gets now is gone with the next start: it is not written until then, or the account's copy takes its place.
    /// </summary>
    public bool IsClosed => _disableSave || IsLost && CloudValues.IsOpen;
    public bool IsSaveReserved => _isLoaded && !_disableSave && _reservation.IsDue;

    protected abstract void OnSave(JsonObject node);

    /// <summary>Begin with empty fields: it may be called again. Without a readable file the node is missing and the version -1.</summary>
    protected abstract void OnLoad(JsonObject? node, int loadedVersion);

    /// <summary>
    /// For what earlier versions have put into the account under other names: it goes into their files, which count where there is no
    /// document.
    /// </summary>
    public virtual void RegistAccountListener() { }

    internal void ListenToAccount()
    {
        UnregistAccountListener();
        if (UseAutoSyncForAccount)
            HearAccount<string>(Filename, FetchDataFromAccount);
        RegistAccountListener();
    }

    public void UnregistAccountListener()
    {
        _deafen?.Invoke();
        _deafen = null;
        _categories.Clear();
    }

    /// <summary>
    /// What another device has sent, until <see cref="UnregistAccountListener"/>. It takes effect at the next start; until then this
    /// document keeps its hands off the files.
    /// </summary>
    protected void HearAccount<T>(string category, Action<T> listener)
    {
        _categories.Add(category);
        CloudValues.AddListener<T>(category, Hear);
        _deafen += () => CloudValues.RemoveListener<T>(category, Hear);

        void Hear(T value)
        {
            if (value is "") // of a device that has lost its files
                return;
            DisableSave();
            JointSave.Forget(Filename);
            listener(value);
        }
    }

    protected void FetchDataFromAccount(string json)
    {
        if (SaveDataJsonReader.Parse(json, out var fault) is not { } root)
        {
            Log.Error($"[{GetType().Name} - FetchDataFromAccount] {fault}");
            return;
        }
        SaveSeal.Remove(root); // earlier versions have sent theirs along
        WriteBoth(SaveDataJsonWriter.ToSaveJson(root));
    }

    /// <summary>Before anything has used it.</summary>
    /// <param name="account">What the account keeps. Nothing of this document: then it has begun anew for good.</param>
    internal void BringBack(IReadOnlyDictionary<string, object?> account)
    {
        var refusals = FileSaveUtil.Refusals;
        foreach (var category in _categories.Where(category => IsKept(account, category)))
            CloudValues.Fetch(category, account[category]!);
        _disableSave = false;
        if (IsKept(account))
            Load();
        IsLost &= FileSaveUtil.Refusals != refusals; // there was no room for the account's copy: it comes back with a later start
        ReserveSave();
    }

    /// <summary>The account has a copy that may come back.</summary>
    internal bool IsKept(IReadOnlyDictionary<string, object?> account) => _categories.Exists(category => IsKept(account, category));

    private static bool IsKept(IReadOnlyDictionary<string, object?> account, string category) =>
        account.GetValueOrDefault(category) is not (null or "");

    /// <summary>There is no better copy: from now on the account gets this one.</summary>
    internal void BeginForGood()
    {
        IsLost = false;
        Save();
    }

    /// <summary>For a document that keeps all or a part of what it has while another game takes the place of this one.</summary>
    protected internal void SaveForNextStart()
    {
        _fileGen++;
        if (ToText() is { } text)
            WriteBoth(text);
    }

    private void WriteBoth(string json)
    {
        var text = SaveSeal.Put(json);
        FileSaveUtil.Save(GetSavePath(false), text);
        FileSaveUtil.Save(GetSavePath(true), text);
    }

    /// <summary>For names that earlier versions look for.</summary>
    protected virtual void UpdateDataForAccount(string json) { }

    /// <summary>
    /// Now, and with it what has happened at the same time in other documents. False when the document may not be saved or the disk
    /// refused; then it is tried again until it works.
    /// </summary>
    public bool Save()
    {
        if (!_isLoaded || _disableSave)
            return false;
        if (!JointSave.IsOpen)
            return SaveDataManager.SaveWithOthers(this);
        _reservation.Reserve(0);
        return true;
    }

    internal bool SaveAlone()
    {
        if (!_isLoaded || _disableSave)
            return false;
        _fileGen++;
        var json = _nextText ?? ToText();
        _nextText = null;
        if (json is not null && !Write(json))
        {
            _reservation.Reserve(LOOSY_SAVE_WATTING_TIME);
            return false;
        }
        _reservation.Forget();
        Guard.TellOnce(ref _onSave);
        return json is not null;
    }

    /// <summary>What the next <see cref="Save"/> will write. None: it may not.</summary>
    internal string? NextText()
    {
        if (!_isLoaded || _disableSave)
            return null;
        _fileGen++;
        _nextText = ToText();
        _fileGen--;
        return _nextText is null ? null : SaveSeal.Put(_nextText);
    }

    private string? ToText()
    {
        try
        {
            var node = new JsonObject();
            OnSave(node);
            node[KEY_VERSION] = Version;
            node[KEY_FILE_GEN] = _fileGen;
            if (IsLost)
                node[KEY_LOST] = true;
            return SaveDataJsonWriter.ToSaveJson(node);
        }
        catch (Exception error)
        {
            Log.Error($"[{GetType().Name} - Save]", error);
            return null;
        }
    }

    private bool Write(string json)
    {
        TellAccount(json);
        if (!FileSaveUtil.Save(GetSavePath(_targetSecond), SaveSeal.Put(json)))
            return false;
        _targetSecond = !_targetSecond;
        return true;
    }

    /// <summary>Whatever goes wrong up there, the file is written.</summary>
    private void TellAccount(string json)
    {
        if (!CloudValues.IsOpen || IsLost)
            return;
        if (UseAutoSyncForAccount)
            CloudValues.Update(Filename, json);
        Guard.Tell(this, json, static (document, json) => document.UpdateDataForAccount(json));
    }

    /// <summary>
    /// The newer file that makes sense counts. When there are files and none can be used, they stay, and this document is
    /// not saved: another start, or a mended version, may read them.
    /// </summary>
    public void Load()
    {
        var (first, second) = (ReadFile(isSecond: false), ReadFile(isSecond: true));
        HasFile = first.Root is not null || second.Root is not null || first.IsDamaged || second.IsDamaged || first.IsHeld || second.IsHeld;
        var isNewerFirst = second.Root is null || first.Root is not null && first.Root.Long(KEY_FILE_GEN) > second.Root.Long(KEY_FILE_GEN);
        var (newer, older) = isNewerFirst ? (first, second) : (second, first);
        if (TryLoadUnfinished(newer.IsSecond))
            return;
        if (TryLoad(ref newer) || TryLoad(ref older))
        {
            SetAsideDamaged(isKept: false, newer, older);
            _isLoaded = true;
            return;
        }
        OnLoad(null, -1);
        if (newer.IsHeld || older.IsHeld || newer.Root is not null || older.Root is not null)
            DisableSave();
        else
        {
            IsLost = newer.IsDamaged || older.IsDamaged || !HasFile && CloudValues.IsOpen;
            SetAsideDamaged(isKept: true, newer, older); // a kill before anything better is saved must not make this document look new
        }
        _isLoaded = true;
    }

    /// <summary>It is newer than both files, and due as long as it is in neither.</summary>
    private bool TryLoadUnfinished(bool isNewerSecond)
    {
        var found = new Found(
            isNewerSecond,
            JointSave.GetUnfinished(Filename) is { } text ? Unseal(text, out _) : null,
            IsDamaged: false,
            IsHeld: false
        );
        if (!TryLoad(ref found))
            return false;
        HasFile = _isLoaded = true;
        ReserveSave();
        return true;
    }

    private bool TryLoad(ref Found found)
    {
        if (found.Root is not { } root)
            return false;
        try
        {
            OnLoad(root, root.Has(KEY_VERSION) ? root.Int(KEY_VERSION) : -1);
        }
        catch (Exception error)
        {
            Log.Error($"[{GetType().Name} - Load.TryLoadJson] {GetSavePath(found.IsSecond)} cannot be understood and is kept", error);
            found = found with { IsDamaged = true };
            return false;
        }
        _fileGen = Math.Max(_fileGen, root.Long(KEY_FILE_GEN));
        (_targetSecond, IsLost) = (!found.IsSecond, root.Bool(KEY_LOST));
        TellAccount(SaveDataJsonWriter.ToSaveJson(root));
        return true;
    }

    /// <param name="IsHeld">It is there, but nobody may read it now.</param>
    private readonly record struct Found(bool IsSecond, JsonObject? Root, bool IsDamaged, bool IsHeld);

    private Found ReadFile(bool isSecond)
    {
        var path = GetSavePath(isSecond);
        if (!FileSaveUtil.Exists(path))
            return new Found(isSecond, null, IsDamaged: false, IsHeld: false);
        if (!FileSaveUtil.TryRead(path, out var text))
            return new Found(isSecond, null, IsDamaged: false, IsHeld: true);
        var root = Unseal(text, out var fault);
        if (root is null)
            Log.Error($"[{GetType().Name} - Load.TryLoadJson] {path} is damaged and kept beside: {fault ?? "its check value is wrong"}");
        return new Found(isSecond, root, IsDamaged: root is null, IsHeld: false);
    }

    private static JsonObject? Unseal(string text, out string? fault)
    {
        fault = null;
        var root = SaveSeal.IsWhole(text) ? SaveDataJsonReader.Parse(text, out fault) : null;
        SaveSeal.Remove(root);
        return root;
    }

    private void SetAsideDamaged(bool isKept, params ReadOnlySpan<Found> files)
    {
        foreach (var file in files)
            if (file.IsDamaged)
                FileSaveUtil.SetAside(GetSavePath(file.IsSecond), isKept);
    }

    /// <summary>At the latest in so many seconds, also while the game's time stands still; an earlier wish stays.</summary>
    public void ReserveSave(float waitingSecs = DEFAULT_RESERVE_WATTING_TIME, Action? onSave = null)
    {
        _onSave += onSave;
        _reservation.Reserve(Math.Max(waitingSecs, DEFAULT_RESERVE_WATTING_TIME));
    }

    public void ReserveLoosySave(Action? onSave = null) => ReserveSave(LOOSY_SAVE_WATTING_TIME, onSave);

    public void DisableSave() => _disableSave = true;

    /// <summary>In the place of the older file, unless one of the two is as new.</summary>
    /// <returns>False: the disk has refused.</returns>
    internal static bool TryWriteIfNewest(string filename, string text)
    {
        var (first, second) = (GenOf(GetSavePath(filename, false)), GenOf(GetSavePath(filename, true)));
        return SaveDataJsonReader.Parse(text, out _).Long(KEY_FILE_GEN) <= Math.Max(first, second)
            || FileSaveUtil.Save(GetSavePath(filename, isSecond: second < first), text);
    }

    private static long GenOf(string path) => SaveDataJsonReader.Parse(FileSaveUtil.Load(path), out _).Long(KEY_FILE_GEN, -1);

    internal string GetSavePath(bool isSecond) => GetSavePath(Filename, isSecond);

    private static string GetSavePath(string filename, bool isSecond) => $"{filename}_{SAVE_DATA_FILE_VERSION}{(isSecond ? "_s" : "")}";
}
