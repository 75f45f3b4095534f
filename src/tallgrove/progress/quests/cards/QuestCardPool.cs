/*
 * Hands out quest cards and takes them back for reuse. Init or InitV2 picks the prefab and has to
 * come before Get, which gives null while there is no pool.
 */
namespace Tallgrove.Progress;

/// <summary>Keeps cards for the next quest.</summary>
public sealed class QuestCardPool : BehaviourBase
{
    [Set]
    private QuestCard? _prefab = null;

    [Set]
    private QuestCard? _prefabV2 = null;

    [Set]
    private int _capacity = 10;
    private ObjectPool<QuestCard>? _pool;

    public void Init() => Init(_prefab);

    public void InitV2() => Init(_prefabV2);

    public QuestCard? Get()
    {
        var card = _pool?.Get(growCapacity: true);
        card.Alive()?.Object.SetActive(true);
        return card;
    }

    public void Return(QuestCard card)
    {
        card.Object.SetParent(Object, keepPlace: false);
        _pool?.Return(card);
    }

    public void Release()
    {
        _pool?.Clear();
        _pool = null;
    }

    private void Init(QuestCard? template)
    {
        // An existing pool is kept, so a second Init with the other prefab changes nothing until
        // Release has run.
        if (template.Exists())
            _pool ??= new ObjectPool<QuestCard>(template, Object, _capacity);
        else
            Log.Error("[QuestCardPool] prefab이 null입니다.");
    }
}
