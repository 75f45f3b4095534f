/*
 * Turns the rows of a data table into definition objects and serves them by id, by key and, in the
 * last class, by type. Init empties the collections, fetches the rows, builds a definition from
 * each and calls OnInit; ExcutePostProcessing follows as a second pass, once other tables can be
 * consulted. The class with the Statics parameter adds one shared instance per table, which the
 * static getters create and initialise on demand. Derived classes supply GenerateDef and hook into
 * the other steps.
 */
using TYPE_BY = Corvane.Statics.DataBase.TYPE_BY;

namespace Tallgrove.Core;

/// <summary>A row as its feature reads it.</summary>
public interface IDef
{
    int ID { get; }
    string Key { get; }
    bool IsValid { get; }

    /// <summary>When all tables stand: here other tables may be looked into.</summary>
    void ExcutePostProcessing();
}

public abstract class DefBase<T>(T rawData) : IDef
    where T : Data
{
    protected readonly T _rawData = rawData;

    public T RawData => _rawData;
    public virtual int ID => _rawData.id;
    public virtual string Key => _rawData.key;
    public virtual bool IsValid => _rawData is not null;

    public virtual void ExcutePostProcessing() { }
}

public abstract class DefBaseWithType<T1, T2>(T1 rawData) : DefBase<T1>(rawData)
    where T1 : Data
{
    /// <summary>
    /// Used as a dictionary key as soon as the definition is added, so it must be set by the end of
    /// construction and must not be null.
    /// </summary>
    public abstract T2 Type { get; }
}

/// <summary>A table as its feature reads it. Its collections are emptied in <see cref="OnGenerateFields"/>.</summary>
public abstract class StaticsBase<Def, Data>
    where Def : class, IDef
    where Data : Corvane.Statics.Data
{
    /// <summary>
    /// Holds only ids above 0, and _dictByKey only keys that are not empty. A definition can stand
    /// in both or in just one of them.
    /// </summary>
    private readonly Dictionary<int, Def> _dictByID = [];
    private readonly Dictionary<string, Def> _dictByKey = [];
    /// <summary>
    /// Made from the dictionaries at the first OnGetAll and then handed out again. Additions after
    /// that would not show until Clear drops the list.
    /// </summary>
    private IReadOnlyList<Def>? _allDefsByID;
    private IReadOnlyList<Def>? _allDefsByKey;
    private bool _isInited;
    private bool _isPostProcceed;

    public virtual bool OnIsValid => _isInited && _isPostProcceed;
    protected virtual TYPE_BY PriorityManagementType => TYPE_BY.ID;

    protected virtual bool OnInit() => true;

    protected virtual void OnRelease() { }

    protected virtual void OnGenerateFields() { }

    protected abstract Def? GenerateDef(Data rawData);

    protected virtual bool OnExcutePostProcessing() => true;

    public bool Init()
    {
        if (_isInited)
            return true;
        // An earlier attempt may have returned false after adding rows, so each attempt starts
        // empty.
        Clear();
        // Has to come before the rows, because an overridden AddDef fills the collections that are
        // emptied here.
        OnGenerateFields();
        var rows = DataBase.GetValuesToList<Data>(PriorityManagementType);
        GenerateDefs(rows);
        var isTooEarly = rows.Count == 0 && !DataBase.Initialized; // a button can be heard before the tables are read
        // OnInit runs even when it is too early, and again at the next attempt, so it must bear
        // repetition. An empty table counts as done once the tables are initialised.
        return _isInited = OnInit() && !isTooEarly;
    }

    public void Release()
    {
        // Runs first, while the definitions can still be looked up.
        OnRelease();
        Clear();
        _isInited = _isPostProcceed = false;
    }

    public bool ContainsID(int id) => id > 0 && _dictByID.ContainsKey(id);

    public bool ContainsKey(string? key) => !string.IsNullOrEmpty(key) && _dictByKey.ContainsKey(key);

    /// <summary>The first row of an id or key counts.</summary>
    protected virtual void GenerateDefs(List<Data> rows)
    {
        foreach (var row in rows)
        {
            // Ids of 0 or less and empty keys never clash. Of the rows 5/a and 5/b the second is
            // dropped whole, so "b" is not found either.
            if (ContainsID(row.id) || ContainsKey(row.key))
                continue;
            if (GenerateDef(row) is { } def)
                AddDef(def);
            else
                Log.Error($"[{GetType().Name} - GenerateDefs] Data({row.id}/{row.key}) is invalid !");
        }
    }

    /// <summary>
    /// An override must call this one, or the definition cannot be found by id or key.
    /// </summary>
    protected virtual void AddDef(Def def)
    {
        if (def.ID > 0)
            _dictByID[def.ID] = def;
        if (!string.IsNullOrEmpty(def.Key))
            _dictByKey[def.Key] = def;
    }

    public bool ExcutePostProcessing()
    {
        // Needs a successful Init. If OnExcutePostProcessing returns false, the next call runs
        // through the definitions again.
        if (!_isInited)
            return false;
        if (_isPostProcceed)
            return true;
        // The dictionaries are being enumerated, so a definition must not add to its own table
        // here.
        foreach (var def in _dictByID.Values)
            def.ExcutePostProcessing();
        foreach (var def in _dictByKey.Values)
            if (!ContainsID(def.ID)) // those have had their turn
                def.ExcutePostProcessing();
        return _isPostProcceed = OnExcutePostProcessing();
    }

    /// <summary>
    /// Null for an unknown id.
    /// </summary>
    public Def? OnGet(int id) => _dictByID.GetValueOrDefault(id);

    public Def? OnGet(string key) => _dictByKey.GetValueOrDefault(key);

    /// <summary>
    /// The list by id leaves out definitions that have only a key, and the other way round.
    /// </summary>
    public IReadOnlyList<Def> OnGetAll(TYPE_BY by)
    {
        switch (by)
        {
            case TYPE_BY.KEY:
                return _allDefsByKey ??= [.. _dictByKey.Values];
            case TYPE_BY.ID:
                return _allDefsByID ??= [.. _dictByID.Values];
            default:
                Log.Error($"[{GetType().Name} - OnGetAll] Type({by}) is invalid !");
                return [];
        }
    }

    private void Clear()
    {
        _dictByID.Clear();
        _dictByKey.Clear();
        _allDefsByID = _allDefsByKey = null;
    }
}

/// <summary>Comes with its first use. The start makes all of them, and then lets them look at each other.</summary>
public abstract class StaticsBase<Statics, Def, Data> : StaticsBase<Def, Data>
    where Statics : StaticsBase<Statics, Def, Data>, new()
    where Def : class, IDef
    where Data : Corvane.Statics.Data
{
    /// <summary>
    /// A static field of a generic class exists once per set of type arguments, so each table has
    /// its own instance.
    /// </summary>
    private static Statics? _instance;

    static StaticsBase() => Restart.Register(() => _instance = null, isLast: true);

    protected static Statics Instance
    {
        get
        {
            // The result is not looked at: before the tables are read the caller gets an instance
            // without rows, and the next access tries again. Once Init has succeeded, this costs
            // only a check.
            TryInit();
            return _instance!;
        }
    }

    /// <summary>
    /// Reading this creates and initialises the table but does not post-process it, so by default
    /// it stays false until TryPostProcessing has succeeded.
    /// </summary>
    public static bool IsValid => Instance.OnIsValid;

    public static bool TryInit()
    {
        _instance ??= new Statics();
        return _instance.Init();
    }

    public static void TryRelease()
    {
        _instance?.Release();
        _instance = null;
    }

    /// <summary>
    /// Does not create the instance, so TryInit or a getter has to come first.
    /// </summary>
    public static bool TryPostProcessing()
    {
        if (_instance is not null)
            return _instance.ExcutePostProcessing();
        Log.Error($"[{typeof(Statics).Name} - TryPostProcessing] Invalid Access !");
        return false;
    }

    public static Def? Get(int id) => Instance.OnGet(id);

    public static Def? Get(string key) => Instance.OnGet(key);

    public static IReadOnlyList<Def> GetAll() => Instance.OnGetAll(TYPE_BY.ID);
}

/// <summary>Also by the type of its rows; the last of a type counts.</summary>
public abstract class StaticsBase<Statics, Def, Data, Type> : StaticsBase<Statics, Def, Data>
    where Statics : StaticsBase<Statics, Def, Data, Type>, new()
    where Def : DefBaseWithType<Data, Type>
    where Data : Corvane.Statics.Data
    where Type : notnull
{
    private readonly Dictionary<Type, Def> _dictByType = [];

    public static Def? Get(Type type) => Instance._dictByType.GetValueOrDefault(type);

    /// <summary>
    /// An override further down must call this, or types from an earlier attempt remain.
    /// </summary>
    protected override void OnGenerateFields() => _dictByType.Clear();

    protected override void AddDef(Def def)
    {
        base.AddDef(def);
        _dictByType[def.Type] = def;
    }
}
