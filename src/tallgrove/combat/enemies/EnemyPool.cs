/*
 * Lends out copies of one enemy template and takes them back. Init must come before Get and is
 * refused while a pool exists; Release drops the pool, after which Init works again. Get switches
 * a copy on, while Return hangs it under this object and switches it off before the pool has it
 * back.
 */
namespace Tallgrove.Combat;

/// <summary>Copies of one enemy for a feature that needs many. Each is initialised once, when it is made.</summary>
public abstract class EnemyPool<T> : BehaviourBase
    where T : CharacterBase, IPoolObject
{
    [Set]
    private int _capacity = 1;
    private ObjectPool<T>? _pool;

    public bool IsReady => _pool is not null;

    public void Init(T? template)
    {
        if (!template.Exists())
            Log.Error($"[{Name}] template is null");
        else if (_pool is not null)
            Log.Error("이미 Pool 인스턴스 존재합니다.");
        else
            _pool = new ObjectPool<T>(template, OnGenerate, _capacity);
    }

    /// <summary>Makes one more when all are taken.</summary>
    public T? Get()
    {
        var enemy = _pool?.Get(growCapacity: true);
        if (enemy.Exists())
            enemy.Object.SetActive(true);
        else
            Log.Error("poolObject가 null입니다.");
        return enemy;
    }

    public void Return(T? item)
    {
        if (!item.Exists())
        {
            Log.Error("반환하고자 하는 헌팅 이벤트 몬스터가 null입니다.");
            return;
        }
        item.Object.SetParent(Object);
        item.Object.SetActive(false);
        _pool?.Return(item);
    }

    public void Release()
    {
        _pool?.Clear();
        _pool = null;
    }

    private T? OnGenerate(T template)
    {
        // The pool calls this for a new copy only, so a copy that is lent again keeps what Init
        // set up.
        var enemy = Templates.Copy(template, Object);
        enemy.Init();
        return enemy;
    }
}
