/*
 * Keeps ready-made scene objects in one pool per enum value, so that effects, field items and UI
 * pieces can be taken and given back by type. A concrete pool's Init loads the pool's own template
 * and copies it as the single instance; Fill then copies and starts an element for each listed
 * type. Get and Return are static: they find the element in the instance's dictionary, and the
 * element passes the call to its ObjectPool. Init must come before them, and Release empties the
 * pools so that Init can run again.
 */
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>Copies of one template, made in advance and kept below this object.</summary>
public abstract class ObjectPoolElement<T> : BehaviourBase
    where T : SceneComponent, IPoolObject
{
    [Set]
    private T? _prefab = null;

    [Set]
    private int _capacity = 20;
    /// <summary>
    /// Null until Init and again after Release; Get then logs an error and gives null.
    /// </summary>
    private ObjectPool<T>? _pool;

    /// <summary>
    /// The ObjectPool constructor makes _capacity copies at once, under this object. A second call
    /// keeps the pool it finds.
    /// </summary>
    public void Init()
    {
        if (_pool is not null)
            Log.Error("[ObjectPoolElement] - [Init] 이미 Pool 인스턴스 존재합니다.");
        else if (_prefab.Exists())
            _pool = new ObjectPool<T>(_prefab, Object, _capacity);
        else
            Log.Error($"{Object.Path} has no template to copy");
    }

    /// <summary>Makes one more when all are taken.</summary>
    public T? Get()
    {
        // The pool's OnGet hooks run inside this call, so they see the copy before it is set
        // active below.
        var item = _pool?.Get(growCapacity: true);
        if (item.Exists())
            item.Object.SetActive(true);
        else
            Log.Error($"[ObjectPoolElement] - [Get] type({typeof(T).Name}) poolObject가 null입니다.");
        return item;
    }

    public void Return(T item)
    {
        item.Object.SetParent(Object);
        _pool?.Return(item);
        item.Object.SetActive(false);
    }

    public void Release()
    {
        _pool?.ReturnAll();
        _pool?.Clear();
        _pool = null;
    }
}

public sealed class EffectPoolElement : ObjectPoolElement<EffectObject>;

public sealed class IngameObjectPoolElement : ObjectPoolElement<IngameObject>;

public sealed class UIPoolElement : ObjectPoolElement<UIPoolObject>;

/// <summary>
/// One pool for each kind of thing that comes and goes in the field. It is copied from the template
/// "FOLDER/NAME", which lists the types; each type has a template of its own beside it.
/// </summary>
public abstract class FieldPool<TPool, TType, TItem> : BehaviourBase, IPrepared
    where TPool : FieldPool<TPool, TType, TItem>
    where TType : struct, Enum
    where TItem : SceneComponent, IPoolObject
{
    /// <summary>
    /// Static fields of a generic type exist once per set of type arguments, so EffectPool and
    /// UIPool each have their own.
    /// </summary>
    private static TPool? _instance;

    private readonly Dictionary<TType, ObjectPoolElement<TItem>> _poolDict = [];

    static FieldPool() => Restart.Register(() => _instance = null);

    protected abstract IReadOnlyList<TType> Types { get; }
    protected abstract string Folder { get; }

    /// <summary>Of its templates' names.</summary>
    protected virtual string Prefix => "";

    /// <summary>
    /// True once the instance is copied, even if Fill stopped early; Contains answers for a single
    /// type.
    /// </summary>
    public static bool IsReady => _instance.Exists();

    public static bool Contains(TType type) => _instance.Exists() && _instance._poolDict.ContainsKey(type);

    void IPrepared.Prepare()
    {
        // The results can be dropped, as Assets remembers them and Fill later asks for the same
        // paths.
        foreach (var type in Types)
            Assets.Load<ObjectPoolElement<TItem>>(PathOf(type));
    }

    protected static void Init(string folder)
    {
        var name = typeof(TPool).Name;
        if (_instance.Exists())
        {
            Log.Error($"[{name}] - [Init] 이미 인스턴스 존재합니다.");
            return;
        }
        // The pool's template bears the class name: for EffectPool this is Pool/Effect/EffectPool.
        if (!Assets.Load<TPool>($"{folder}/{name}").Exists(out var template))
        {
            Log.Error($"[{name}] - [Init] {folder}/{name}");
            return;
        }
        _instance = Templates.Copy(template);
        _instance.Fill();
    }

    public static void Release()
    {
        if (!_instance.Exists())
        {
            Log.Info($"[{typeof(TPool).Name}] - [Release] 인스턴스 존재하지 않습니다.");
            return;
        }
        foreach (var element in _instance._poolDict.Values)
            element.Release();
        _instance = null;
    }

    public static TItem? Get(TType type) => Element(type, "OnGet") is { } element ? element.Get() : null;

    public static void Return(TType type, TItem? item)
    {
        // A missing item is dropped before the lookup, so it causes no warning even without an
        // instance.
        if (item.Exists() && Element(type, "OnReturn") is { } element)
            element.Return(item);
    }

    private static ObjectPoolElement<TItem>? Element(TType type, string function)
    {
        var name = typeof(TPool).Name;
        if (!_instance.Exists())
        {
            Log.Warning($"[{name}] - [{function}] 아직 초기화가 되지 않았습니다.");
            return null;
        }
        if (_instance._poolDict.TryGetValue(type, out var element))
            return element;
        Log.Error($"[{name}] - [{function}] {type}에 해당하는 element가 존재하지 않습니다.");
        return null;
    }

    /// <summary>
    /// EffectPool gives Pool/Effect/Pool_Bite for Bite; the other two add no prefix, because the
    /// names in their enums carry Pool_ themselves.
    /// </summary>
    private string PathOf(TType type) => $"{Folder}/{Prefix}{type}";

    private void Fill()
    {
        foreach (var type in Types)
        {
            var path = PathOf(type);
            if (!Assets.Load<ObjectPoolElement<TItem>>(path).Exists(out var template))
            {
                Log.Error($"[{GetType().Name}] - [OnInit] {path}");
                // Types listed after the missing one get no element, so Contains is false for
                // them.
                return;
            }
            var element = Templates.Copy(template, Object);
            element.Init();
            _poolDict[type] = element;
        }
        Log.Info($"[{GetType().Name}] - Init {Types.Count}개 완료");
    }
}

public sealed class EffectPool : FieldPool<EffectPool, EEffectType, EffectObject>
{
    public const string PATH_NAME = "Pool/Effect";

    [Set]
    private List<EEffectType> _effectTypes = [];

    protected override IReadOnlyList<EEffectType> Types => _effectTypes;
    protected override string Folder => PATH_NAME;
    protected override string Prefix => "Pool_";

    public static void Init() => Init(PATH_NAME);
}

public sealed class IngameObjectPool : FieldPool<IngameObjectPool, EIngameObjectType, IngameObject>
{
    public const string PATH_NAME = "Pool/IngameObject";

    [Set]
    private List<EIngameObjectType> _ingameObjectTypes = [];

    protected override IReadOnlyList<EIngameObjectType> Types => _ingameObjectTypes;
    protected override string Folder => PATH_NAME;

    public static void Init() => Init(PATH_NAME);

    /// <summary>
    /// T must fit the template of that type: otherwise the cast gives null, after the copy was
    /// already taken and shown.
    /// </summary>
    public static T? Get<T>(EIngameObjectType type)
        where T : IngameObject => Get(type) as T;
}

public sealed class UIPool : FieldPool<UIPool, EUIPoolType, UIPoolObject>
{
    public const string PATH_NAME = "Pool/UI";

    private static readonly Vector3 s_farAway = new(10000);

    [Set]
    private List<EUIPoolType> _uiPoolType = [];

    protected override IReadOnlyList<EUIPoolType> Types => _uiPoolType;
    protected override string Folder => PATH_NAME;

    public static void Init() => Init(PATH_NAME);

    /// <summary>
    /// Hides the inherited Return, so only calls through UIPool move the piece away first.
    /// </summary>
    public static new void Return(EUIPoolType type, UIPoolObject? item)
    {
        if (item.Exists())
            item.Object.Position = s_farAway;
        // The base is named in full, since a plain Return would call this method again without
        // end.
        FieldPool<UIPool, EUIPoolType, UIPoolObject>.Return(type, item);
    }
}
