using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>A plain field on which one enemy, in its own body, meets a player who can stay or walk out of marks.</summary>
internal sealed class Arena : IDisposable
{
    public const float WalkingSpeed = 8, PlayerRadius = 1.1f;
    private const float Step = 0.25f, FarEnough = 20;

    private sealed class Field : IWalkArea
    {
        public Vector2 Min => new(-60);
        public Vector2 Max => new(60);
        public float Room(float x, float z) => 60 - MathF.Max(MathF.Abs(x), MathF.Abs(z));
    }

    public Stage Stage { get; } = new();
    public Fighter Player { get; }
    public Fighter Enemy { get; private set; } = null!;
    public EnemySharedContext Context { get; private set; } = null!;
    public EnemyFSMController Mind { get; private set; } = null!;
    public Fighter? Target { get; set; }
    private CharacterModel _look = null!;

    public Arena()
    {
        Navigation.SetArea(new Field());
        UIPool.Init();
        Player = Fighter.Stand(default, ECharacterType.Player);
        Player.Stats[EStatType.MaxHP] = 1e7f;
        Player.Stats[EStatType.Radius] = 5;
        Player.RestoreHPAll();
        Player.Object.SetActive(false);
        Player.Object.Layer = Layers.Find("Player");
        Player.Object.SetActive(true);
        var collider = Player.Object.Get<Collider>()!;
        (collider.Shape, collider.Radius, collider.Height, collider.Centre) = (Shape.Capsule, PlayerRadius, 3.6f, new Vector3(0, 1.8f, 0));
    }

    public void Dispose() => Stage.Dispose();

    private static float Number(EEnemyType type, string column, float usual) =>
        (float?)Tables.Table.All["EnemyUnitData"].Rows.FirstOrDefault(row => (int?)row["type"] == (int)type)?[column] ?? usual;

    /// <summary>How near the player can come, and from how far he bites.</summary>
    public static float TouchOf(EEnemyType type) => Number(type, "radius", 1.5f) + PlayerRadius;
    public static float BiteOf(EEnemyType type) => Number(type, "radius", 1.5f) + 3;

    /// <summary>The enemy stands in the middle and looks ahead, where the player stands at this distance.</summary>
    public void Meet(EEnemyType type, IEnemyPresetBundle? bundle, float distance, PathHelper.Path? path = null)
    {
        Leave();
        Enemy = Fighter.Stand(default);
        foreach (var (stat, value) in new[]
        {
            (EStatType.Damage_Min, 10f), (EStatType.Damage_Max, 10f), (EStatType.Range, Number(type, "range", 1)), (EStatType.Radius, Number(type, "radius", 1.5f)),
            (EStatType.Move_Speed, Number(type, "move_speed", 2.5f)), (EStatType.Attack_Delay, Number(type, "attack_delay", 0.8f)),
        })
            Enemy.Stats[stat] = value;
        var body = Assets.Load<SceneObject>(type.ToString().StartsWith("Sudden") ? $"SuddenEnemy/{type}" : $"Enemies/{type}")?.Copy(Enemy.Object);
        _look = (body ?? new SceneObject("no body", Enemy.Object)).Add<CharacterModel>();
        _look.Init(useAnimationDampTime: true);
        var movement = new MovementModule(Enemy.Object, Enemy.Object.Add<NavAgent>(), _look.GetHandler());
        Target = Player;
        Context = new EnemySharedContext(bundle, movement, _look.GetHandler(), path, Enemy.GetFinalStat, () => Target, () => Enemy, () => Enemy.HP, Hurt, null, null);
        Mind = new EnemyFSMController(bundle, Context, new CoroutineHandler(routine => Enemy.StartRoutine(routine), routine => routine.Stop()));
        Player.Object.Position = new Vector3(0, 0, distance);
        Player.RestoreHPAll();
    }

    public float Reach => Enemy.GetFinalStat(EStatType.Range) + Player.Radius;
    public bool IsHurt => Player.HP < Player.MaxHP;
    public Animator Animator => _look.Animator!;

    public void Play(double seconds, Action? eachFrame = null)
    {
        for (var end = Time.Now + seconds; Time.Now < end;)
        {
            Mind.Update();
            eachFrame?.Invoke();
            Stage.Frame();
        }
    }

    public bool PlayUntil(Func<bool> isTrue, double longest = 10)
    {
        for (var end = Time.Now + longest; Time.Now < end && !isTrue();)
            Play(0.01);
        return isTrue();
    }

    /// <summary>As somebody does who has just seen the mark: the shortest way out of all that are there.</summary>
    public void WalkOutOfMarks()
    {
        var marks = SceneObject.FindAll<AreaMarker>();
        if (!IsMarked(marks, Player.Object.Position))
            return;
        var best = (Length: FarEnough, Way: Vector3.Zero);
        for (var turn = 0; turn < 16; turn++)
        {
            var way = Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, turn * 22.5f, 0)));
            for (var length = Step; length < best.Length; length += Step)
                if (!IsMarked(marks, Player.Object.Position + way * length))
                    best = (length, way);
        }
        Player.Object.Position += best.Way * (WalkingSpeed * Time.Delta);
    }

    private static bool IsMarked(List<AreaMarker> marks, Vector3 point) => marks.Exists(mark =>
    {
        if (!mark.TryGetPlacedWorld(out var anchor, out var forward))
            return false;
        var way = (point - anchor) with { Y = 0 };
        var (ahead, aside) = (Vector3.Dot(way, forward), MathF.Abs(Vector3.Dot(way, Vector3.Cross(Vector3.UnitY, forward))));
        var scale = mark.Object.LocalScale;
        return mark.AreaKind == EAreaMarkerType.Rectangle ? ahead > -PlayerRadius && ahead < scale.Y + PlayerRadius && aside < scale.X / 2 + PlayerRadius
            : way.Length() < scale.X + PlayerRadius && MathF.Abs(float.RadiansToDegrees(MathF.Atan2(aside, ahead))) < mark.CurrentWidth / 2 + 5;
    });

    private void Hurt(int damage)
    {
        var blow = new AttackData();
        blow.SetDamage(damage);
        Target?.TakeDamage(blow, Enemy);
    }

    private void Leave()
    {
        if (!Enemy.Exists())
            return;
        Context.HideAreaMarker();
        Mind.Release();
        Context.Release();
        Enemy.Release();
        Enemy.Object.Destroy();
        Stage.Frame();
    }
}
