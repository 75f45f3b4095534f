using System.Collections;
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Core;

/// <summary>A part of a document with a node of its own.</summary>
public abstract class SaveSegment
{
    public abstract JsonNode Save();
    public abstract void Load(JsonNode? node);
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
    private const float CHECK_RESERVATION_LIFE_CYCLE = 10;
    private const string KEY_VERSION = "vr";
    private const string KEY_FILE_GEN = "fg";

    private static SaveBehaviour? _behaviour;

    private bool _isLoaded, _disableSave, _targetSecond;
    private Routine? _co;
    private double _finishAt, _nextSaveAt = double.MaxValue;
    private Action? _onSave;
    private long _fileGen;

    static SaveDataBase() => Restart.Register(() => _behaviour = null);

    /// <summary>The stem of both files' names.</summary>
    public abstract string Filename { get; }
    public abstract int Version { get; }

    /// <summary>Whether the whole document goes to the player's account.</summary>
    public virtual bool UseAutoSyncForAccount => false;
    public bool IsLoaded => _isLoaded;

    protected abstract void OnSave(JsonObject node);

    /// <summary>Begin with empty fields: it may be called again. Without a readable file the node is missing and the version -1.</summary>
    protected abstract void OnLoad(JsonObject? node, int loadedVersion);

    public virtual void RegistAccountListener()
    {
        if (UseAutoSyncForAccount)
            CloudValues.AddListener<string>(Filename, FetchDataFromAccount);
    }

    public virtual void UnregistAccountListener()
    {
        if (UseAutoSyncForAccount)
            CloudValues.RemoveListener<string>(Filename, FetchDataFromAccount);
    }

    /// <summary>Takes effect at the next start. Until then this document keeps its hands off the files.</summary>
    protected virtual void FetchDataFromAccount(string json)
    {
        if (!UseAutoSyncForAccount)
            return;
        if (json.Length == 0)
        {
            DisableSave();
            FileSaveUtil.Delete(GetSavePath(false));
            FileSaveUtil.Delete(GetSavePath(true));
            return;
        }
        if (SaveDataJsonReader.Parse(json, out var fault) is null)
        {
            Log.Error($"[{GetType().Name} - FetchDataFromAccount] {fault}");
            return;
        }
        DisableSave();
        FileSaveUtil.Save(GetSavePath(false), json);
        FileSaveUtil.Save(GetSavePath(true), json);
    }

    protected virtual void UpdateDataForAccount(string json)
    {
        if (UseAutoSyncForAccount)
            CloudValues.Update(Filename, json);
    }

    /// <summary>Now. False when the document may not be saved or the disk refused.</summary>
    public bool Save()
    {
        if (!_isLoaded || _disableSave)
            return false;
        _fileGen++;
        var isSaved = ToText() is { } json && Write(json);
        _nextSaveAt = double.MaxValue;
        Guard.TellOnce(ref _onSave);
        return isSaved;
    }

    private string? ToText()
    {
        try
        {
            var node = new JsonObject();
            OnSave(node);
            node[KEY_VERSION] = Version;
            node[KEY_FILE_GEN] = _fileGen;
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
        if (CloudValues.IsOpen)
            UpdateDataForAccount(json);
        if (!FileSaveUtil.Save(GetSavePath(_targetSecond), json))
            return false;
        _targetSecond = !_targetSecond;
        return true;
    }

    public void Load()
    {
        var first = ReadFile(false);
        var second = ReadFile(true);
        var takesFirst = second is null || first is not null && first.Long(KEY_FILE_GEN) > second.Long(KEY_FILE_GEN);
        if (!TryLoad(takesFirst ? first : second, takesFirst) && !TryLoad(takesFirst ? second : first, !takesFirst))
        {
            OnLoad(null, -1);
            if (CloudValues.IsOpen)
                UpdateDataForAccount("");
        }
        _isLoaded = true;
    }

    /// <summary>A document that its feature cannot make sense of counts as damaged, like one that is no text.</summary>
    private bool TryLoad(JsonObject? root, bool isFirst)
    {
        if (root is null)
            return false;
        try
        {
            OnLoad(root, root.Has(KEY_VERSION) ? root.Int(KEY_VERSION) : -1);
        }
        catch (Exception error)
        {
            Report(!isFirst, error.ToString());
            return false;
        }
        _fileGen = Math.Max(_fileGen, root.Long(KEY_FILE_GEN));
        _targetSecond = isFirst;
        if (CloudValues.IsOpen)
            UpdateDataForAccount(SaveDataJsonWriter.ToSaveJson(root));
        return true;
    }

    private JsonObject? ReadFile(bool isSecond)
    {
        var path = GetSavePath(isSecond);
        if (!FileSaveUtil.Exists(path))
            return null;
        var root = SaveDataJsonReader.Parse(FileSaveUtil.Load(path), out var fault);
        if (root is null)
            Report(isSecond, fault);
        return root;
    }

    private void Report(bool isSecond, string fault)
    {
        var path = GetSavePath(isSecond);
        Log.Error($"[{GetType().Name} - Load.TryLoadJson] {path} is damaged and kept beside: {fault}");
        FileSaveUtil.SetAside(path);
    }

    /// <summary>At the latest in so many seconds of play; an earlier wish stays.</summary>
    public void ReserveSave(float waitingSecs = DEFAULT_RESERVE_WATTING_TIME, Action? onSave = null)
    {
        _onSave += onSave;
        _nextSaveAt = Math.Min(_nextSaveAt, Time.Now + Math.Max(waitingSecs, DEFAULT_RESERVE_WATTING_TIME));
        CheckReservation();
    }

    public void ReserveLoosySave(Action? onSave = null) => ReserveSave(LOOSY_SAVE_WATTING_TIME, onSave);
    public void DisableSave() => _disableSave = true;

    internal string GetSavePath(bool isSecond) => $"{Filename}_{SAVE_DATA_FILE_VERSION}{(isSecond ? "_s" : "")}";

    private void CheckReservation()
    {
        if (!_behaviour.Exists())
        {
            _behaviour = new SceneObject(nameof(SaveBehaviour)).Add<SaveBehaviour>();
            _behaviour.Object.KeepWhenScenesChange();
        }
        _finishAt = Math.Max(Time.Now, _nextSaveAt) + CHECK_RESERVATION_LIFE_CYCLE;
        if (_co is null or { IsOver: true })
            _co = _behaviour.StartRoutine(SaveWhenDue());
    }

    private IEnumerator SaveWhenDue()
    {
        while (Time.Now < _finishAt)
        {
            yield return null;
            if (Time.Now >= _nextSaveAt)
                Save();
        }
    }
}

/// <summary>Hosts the documents' waiting.</summary>
public sealed class SaveBehaviour : SceneComponent;
