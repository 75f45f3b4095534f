using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>An enemy in its own body and with its own mind, and a player whom it fights.</summary>
internal sealed class Duel
{
    public const float PlayerRadius = 1.1f;
    public const float PlayerReach = 4.5f;
    public const float PlayerRoom = 5;

    private readonly Vector3 _place;
    private CharacterModel _look = null!;

    public Fighter Player { get; }
    public Fighter Enemy { get; private set; } = null!;
    public EnemySharedContext Context { get; private set; } = null!;
    public EnemyFSMController Mind { get; private set; } = null!;
    public Fighter? Target { get; set; }
    public Animator Animator => _look.Animator!;

    public Duel(Vector3 place)
    {
        _place = place;
        Player = Fighter.Stand(place, ECharacterType.Player);
        Player.Stats[EStatType.MaxHP] = 1e7f;
        Player.Stats[EStatType.Radius] = PlayerRoom;
        Player.Object.SetActive(false);
        Player.Object.Layer = Layers.Find("Player");
        Player.Object.SetActive(true);
        var collider = Player.Object.Get<Collider>()!;
        (collider.Shape, collider.Radius, collider.Height, collider.Centre) = (Shape.Capsule, PlayerRadius, 3.6f, new Vector3(0, 1.8f, 0));
    }

    private static float Number(EEnemyType type, string column, float usual) =>
        (float?)Tables.Table.All["EnemyUnitData"].Rows.FirstOrDefault(row => (int?)row["type"] == (int)type)?[column] ?? usual;

    /// <summary>
    /// How near the player can come, and from how far he bites: no farther than the enemy, which comes nearer before it strikes.
    /// </summary>
    public static float TouchOf(EEnemyType type) => Number(type, "radius", 1.5f) + PlayerRadius;

    public static float ReachOf(EEnemyType type) => Number(type, "radius", 1.5f) + PlayerReach;

    public static float BiteOf(EEnemyType type) => MathF.Min(ReachOf(type), Number(type, "range", 1) + PlayerRoom - 0.05f);

    /// <summary>The enemy looks ahead, where the player stands at this distance.</summary>
    public void Meet(EEnemyType type, IEnemyPresetBundle? bundle, float distance, PathHelper.Path? path = null)
    {
        Enemy = Fighter.Stand(_place);
        var stats = new[]
        {
            (EStatType.Damage_Min, 10f),
            (EStatType.Damage_Max, 10f),
            (EStatType.Range, Number(type, "range", 1)),
            (EStatType.Radius, Number(type, "radius", 1.5f)),
            (EStatType.Move_Speed, Number(type, "move_speed", 2.5f)),
            (EStatType.Attack_Delay, Number(type, "attack_delay", 0.8f)),
        };
        foreach (var (stat, value) in stats)
            Enemy.Stats[stat] = value;
        var body = Assets
            .Load<SceneObject>(type.ToString().StartsWith("Sudden") ? $"SuddenEnemy/{type}" : $"Enemies/{type}")
            ?.Copy(Enemy.Object);
        _look = (body ?? new SceneObject("no body", Enemy.Object)).Add<CharacterModel>();
        _look.Init(useAnimationDampTime: true);
        var movement = new MovementModule(Enemy.Object, Enemy.Object.Add<NavAgent>(), _look.GetHandler());
        Target = Player;
        Context = new EnemySharedContext(
            bundle,
            movement,
            _look.GetHandler(),
            path,
            Enemy.GetFinalStat,
            () => Target,
            () => Enemy,
            () => Enemy.HP,
            Hurt,
            onBreathAttackPsPlay: null,
            onBreathAttackPsStop: null
        );
        Mind = new EnemyFSMController(
            bundle,
            Context,
            new CoroutineHandler(routine => Enemy.StartRoutine(routine), routine => routine.Stop())
        );
        Player.Object.Position = _place + new Vector3(0, 0, distance);
        Player.RestoreHPAll();
    }

    private void Hurt(int damage)
    {
        var blow = new AttackData();
        blow.SetDamage(damage);
        Target?.TakeDamage(blow, Enemy);
    }

    public void Leave()
    {
        if (!Enemy.Exists())
            return;
        Context.HideAreaMarker();
        Mind.Release();
        Context.Release();
        Enemy.Release();
        Enemy.Object.Destroy();
    }
}
