using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.Core;

/// <summary>All documents, one of each class.</summary>
public static class SaveDataManager
{
    private static readonly Dictionary<Type, SaveDataBase> _dict = Restart.Emptied(new Dictionary<Type, SaveDataBase>());

    private static bool s_isClosed;

    static SaveDataManager() => Restart.Register(static () => s_isClosed = false);

    public static bool TryRegistData(SaveDataBase? data)
    {
        if (data is null)
        {
            Log.Error("[SaveDataManager - OnTryRegistData] Data is null !");
            return false;
        }
        if (_dict.ContainsKey(data.GetType()))
        {
            Log.Error($"[SaveDataManager - OnTryRegistData] {data.GetType().FullName} is already contains !");
            return false;
        }
        s_isClosed = false;
        data.ListenToAccount();
        _dict[data.GetType()] = data;
        return true;
    }

    public static SaveDataBase? GetData(Type type)
    {
        if (_dict.TryGetValue(type, out var data))
            return data;
        Log.Warning($"[SaveDataManager - OnGetData] {type.FullName} is not contained !");
        return null;
    }

    /// <summary>A document of this name goes to the player's account.</summary>
    public static bool IsShared(string filename) => _dict.Values.Any(data => data.UseAutoSyncForAccount && data.Filename == filename);

    public static T? GetData<T>()
        where T : SaveDataBase => GetData(typeof(T)) as T;

    /// <inheritdoc cref="SaveDataBase.IsClosed"/>
    public static bool IsClosed(Type document) => _dict.GetValueOrDefault(document) is { IsClosed: true };

    /// <summary>For a manager that is not ready without it.</summary>
    public static bool TryGetData<T>([NotNullWhen(true)] ref T data)
        where T : SaveDataBase?
    {
        if (GetData(typeof(T)) is not T found)
            return false;
        data = found;
        return true;
    }

    /// <summary>They are written no more: those that take their place read the same files.</summary>
    public static void UnregistAllDatas()
    {
        DisableSaveAll();
        foreach (var data in _dict.Values)
            data.UnregistAccountListener();
        _dict.Clear();
    }

    /// <summary>Until others take their place.</summary>
    public static void DisableSaveAll()
    {
        s_isClosed = true;
        foreach (var data in _dict.Values)
            data.DisableSave();
    }

    /// <inheritdoc cref="SaveDataBase.BelongsToDevice"/>
    internal static void TakeAlong()
    {
        foreach (var data in _dict.Values.Where(static data => data is { BelongsToDevice: true, IsLoaded: true }))
            data.SaveForNextStart();
    }

    /// <summary>Calls back when the last of them has been saved.</summary>
    public static void ReserveSaveAll(Action? onSave = null)
    {
        var left = _dict.Count;
        if (left == 0)
            onSave?.Invoke();
        foreach (var data in _dict.Values)
            data.ReserveSave(onSave: () =>
            {
                if (--left == 0)
                    onSave?.Invoke();
            });
    }

    public static void SaveAll()
    {
        foreach (var data in _dict.Values)
            data.Save();
    }

    /// <summary>
    /// And all that waits for its turn: the disk holds one moment of the game. What was paid and what was bought for it, a
    /// boss that is gone and what it brought lie in different documents, and no kill may part them.
    /// </summary>
    internal static bool SaveWithOthers(SaveDataBase document) =>
        JointSave.Write([document, .. _dict.Values.Where(other => other != document && other.IsSaveReserved)]);

    /// <summary>
    /// What the action changes, in however many documents, is on the disk as a whole or not at all, whenever the game is killed.
    /// </summary>
    /// <returns>False: the disk has refused, and it is tried again; or the game is being left, and it never was.</returns>
    public static bool SaveTogether(Action change) => !s_isClosed && JointSave.Change(change, _dict.Values);

    public static void FlushAllDatas() => SaveAll();

    /// <summary>
    /// The disk keeps nothing of what happens now. It is tried again every few seconds, and all is written as soon as there is room.
    /// </summary>
    public static bool IsRefused => JointSave.IsRefused;

    /// <summary>A new version brings new documents; a lost one looks the same, and explains what else is odd.</summary>
    public static void TellMissing()
    {
        var missing = _dict.Values.Where(static data => !data.HasFile).Select(static data => data.Filename).ToList();
        if (missing.Count > 0 && missing.Count < _dict.Count)
            Log.Warning($"{missing.Count} of {_dict.Count} documents are new, or their files are lost: {string.Join(", ", missing)}");
    }

    /// <inheritdoc cref="SaveDataBase.IsLost"/>
    internal static bool HasLost => _dict.Values.Any(static data => data.IsLost);

    /// <inheritdoc cref="SaveDataBase.BringBack"/>
    internal static void BringBackLost(IReadOnlyDictionary<string, object?> account)
    {
        foreach (var data in _dict.Values.Where(static data => data.IsLost))
            data.BringBack(account);
    }

    /// <summary>In the middle of the game: what the account has comes back with the next start, the rest has begun anew for good.</summary>
    internal static void KeepNew(IReadOnlyDictionary<string, object?> account)
    {
        foreach (var data in _dict.Values.Where(data => data.IsLost && !data.IsKept(account)))
            data.BeginForGood();
    }

    public static void LoadAll()
    {
        foreach (var data in _dict.Values)
            data.Load();
    }
}
