using System.Numerics;

namespace Tallgrove.Game;

/// <summary>What rests while the camera does not see it.</summary>
public interface ICullable
{
    bool IsCulling { get; }
    void EnableCull();
    void DisableCull();
}

/// <summary>Wakes what comes into the camera's sight and lays to rest what leaves it.</summary>
public sealed class CullableDectecter : BehaviourBase
{
    private const float CHECK_INTERVAL = 0.5f;
    private const float AHEAD = 8; // the picture shows more beyond the player than before him

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    private readonly List<CharacterBase> _fightsOutside = [];
    private float _timer;

    public void Init()
    {
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.OnReceiveTriggerEnter += OnEnter;
        _triggerReceiver.OnReceiveTriggerStay += OnEnter;
        _triggerReceiver.OnReceiveTriggerExit += OnLeave;
        _triggerReceiver.SetEnable(true);
    }

    public void Release()
    {
        _triggerReceiver.Alive()?.Release();
        _triggerReceiver = null;
        _fightsOutside.Clear();
    }

    /// <summary>However far away the camera is, it looks at what is around the player.</summary>
    internal void LookFrom(float distance) => Object.LocalPosition = new Vector3(0, 0, distance + AHEAD);

    /// <summary>Who still fights stays awake outside, until the fight is over.</summary>
    protected override void OnUpdate()
    {
        _timer += Time.Delta;
        if (_fightsOutside.Count == 0 || _timer < CHECK_INTERVAL)
            return;
        _timer = 0;
        for (var i = _fightsOutside.Count - 1; i >= 0; i--)
            if (!_fightsOutside[i].Exists() || !_fightsOutside[i].Target.Exists())
            {
                (_fightsOutside[i].Alive() as ICullable).Alive()?.EnableCull();
                _fightsOutside.RemoveAt(i);
            }
    }

    private void OnEnter(Collider col)
    {
        var cullable = Find(col);
        if (cullable is CharacterBase character)
            _fightsOutside.Remove(character);
        if (cullable is { IsCulling: true })
            cullable.DisableCull();
    }

    private void OnLeave(Collider col)
    {
        var cullable = Find(col);
        if (cullable is CharacterBase { Target: not null } fighter)
            _fightsOutside.Add(fighter);
        else
            cullable.Alive()?.EnableCull();
    }

    private static ICullable? Find(Collider col) =>
        CharacterBase.Identify(col) is ICullable character ? character : col.Get<ICullable>().Alive() ?? col.GetInParents<ICullable>();
}
