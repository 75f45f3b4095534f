using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>Puts enemies of one kind around its place as soon as it comes into the scene.</summary>
public sealed class EnemyGroup : BehaviourBase, IPrepared
{
    private const string BODY = "Enemies/Body/Body";
    private const string LOOKS = "Enemies/";
    private const float GOLDEN_ANGLE = 2.4f;

    [Set]
    private EEnemyType _type = EEnemyType.Unknown;

    [Set]
    private int _zoneID = -1;

    [Set]
    private int _count = 1;

    [Set]
    private float _radius = 0;

    /// <summary>They walk it side by side. -1: they stay about here.</summary>
    [Set]
    private int _pathID = -1;

    void IPrepared.Prepare() => _ = (Assets.Load<EnemyCharacter>(BODY), Assets.Load<SceneObject>(LOOKS + _type));

    protected override void OnCreate()
    {
        var members = new List<EnemyCharacter>();
        for (var i = 0; i < _count; i++)
        {
            var way = _radius * 0.75f * MathF.Sqrt((i + 0.5f) / _count) * (_count > 1 ? 1 : 0);
            var offset = new Vector3(MathF.Sin(i * GOLDEN_ANGLE), 0, MathF.Cos(i * GOLDEN_ANGLE)) * way;
            if (Make(_type, _zoneID, Object, offset).Exists(out var enemy))
                members.Add(enemy);
        }
        if (_pathID >= 0)
            Object.Add<EnemySwarm>().Form(members, _pathID);
    }

    /// <summary>A body that every kind shares, with the looks of this one.</summary>
    public static EnemyCharacter? Make(EEnemyType type, int zoneID, SceneObject? parent, Vector3 place)
    {
        if (!Assets.Load<EnemyCharacter>(BODY).Exists(out var body) || !Assets.Load<SceneObject>(LOOKS + type).Exists(out var look))
            return null;
        var enemy = Templates.Copy(body, parent);
        enemy.Object.LocalPosition = place;
        enemy.Object.LocalTurn = new Vector3(0, Dice.Range(0f, 360), 0);
        enemy.Dress(type, zoneID, look.Copy(enemy.Object).Add<EnemyModel>());
        return enemy;
    }
}
