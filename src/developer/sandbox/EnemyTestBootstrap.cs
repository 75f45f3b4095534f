/*
 * Sets up a fight between the player and one enemy, and puts shared state back when the scene
 * goes. OnStart gives this object to the HUD and starts Co_Start, which loads the tables, hides
 * other canvases, opens the pools, readies player, camera and controls, and spawns the enemy.
 * Status tells how far it has come, and OnUpdate does nothing until IsReady is set. The public
 * setters keep their values within limits. OnDestroy takes back the damage handlers, the hidden
 * canvases and the chapter.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>A quiet meadow with the player and one enemy, for whoever wants to know how it fights. The scene "Sandbox".</summary>
public sealed class EnemyTestBootstrap : BehaviourBase
{
    public const float MinCameraRadius = 8;
    public const float MaxCameraRadius = 200;
    public const float DefaultCameraRadius = 28;
    public const float MinPlayerScale = 0.25f;
    public const float MaxPlayerScale = 5;
    public const float DefaultPlayerScale = 1;

    private const int TEXT_ORDER = 20;
    private const int CHAPTER = 1;

    [Set]
    private PlayableCharacter _player = null!;

    [Set]
    private CamController _cameraController = null!;

    [Set]
    private PanelJoypad? _joypad = null;

    [Set]
    private SceneObject? _enemySpawnPoint = null;

    [Set]
    private EnemyTestHUD _hud = null!;

    [Set]
    private int _defaultEnemyIndex = 0;

    private readonly EnemyTestKeyboardInput _keyboardInput = new();
    /// <summary>
    /// Each canvas hidden here, with whether it was active before, so that OnDestroy can restore
    /// it.
    /// </summary>
    private readonly Dictionary<SceneObject, bool> _suppressedCanvases = [];
    private SceneObject? _damageTextCanvas;
    private TextView? _damageTextView;
    /// <summary>
    /// The scale that a PlayerScale of 1 stands for; SetPlayerScale multiplies it.
    /// </summary>
    private Vector3 _originalPlayerScale = Vector3.One;
    private int _previousChapter = -1;
    private bool _ownsProgramLoader;
    private bool _isWired;

    public EnemyTestSpawner Spawner { get; } = new();
    public PlayableCharacter Player => _player;
    public bool PlayerInvincible { get; private set; }
    public bool PlayerCannotDie { get; private set; }
    public float CameraRadius { get; private set; } = DefaultCameraRadius;
    public float PlayerScale { get; private set; } = DefaultPlayerScale;
    public bool IsReady { get; private set; }
    public string Status { get; private set; } = "Waiting to initialize...";

    protected override void OnStart()
    {
        _hud.Init(this);
        StartRoutine(Co_Start());
    }

    private IEnumerator Co_Start()
    {
        Status = "Loading game statics...";
        SessionTimeTracker.Initialize();
        // Must be asked before loading. OnDestroy unloads the tables only if they weren't there
        // before this scene.
        _ownsProgramLoader = !ProgramLoader.IsLoaded;
        yield return ProgramLoader.Co_Load(progress => Status = $"Loading game statics... {MathF.Round(progress * 100)}%");
        var catalog = EnemyTestCatalog.FromTable();
        // Leaves IsReady and _isWired false, so OnUpdate stays idle and OnDestroy skips its main
        // part.
        if (catalog.Entries.Count == 0)
        {
            Status = "Enemy catalog is empty.";
            Log.Error("[EnemyTestBootstrap] EnemyTestCatalog is missing or empty.");
            yield break;
        }
        HideOtherCanvases();
        Status = "Initializing combat runtime...";
        // Lets a frame pass with the new Status, as everything below runs in one go.
        yield return null;
        (_previousChapter, Chapter.CurrentChapter) = (Chapter.CurrentChapter, CHAPTER);
        // From here on OnDestroy does its full teardown, even if the routine stops below because
        // the player failed.
        _isWired = true;
        (bool, Action)[] pools =
        [
            (EffectPool.IsReady, EffectPool.Init),
            (IngameObjectPool.IsReady, IngameObjectPool.Init),
            (UIPool.IsReady, UIPool.Init),
        ];
        // Pools that are already open are left as they are. The three flags were read when the
        // array was built, before any pool was opened here.
        foreach (var (isReady, open) in pools)
            if (!isReady)
                open();
        ShowDamage();
        StageHelper.RegistPlayer(_player);
        _player.Init();
        // Health below 1 right after Init is taken as the sign that it failed.
        if (_player.MaxHP < 1)
        {
            Status = "Player initialization failed. Check the Console.";
            Log.Error("[EnemyTestBootstrap] Player initialization failed.");
            yield break;
        }
        NormaliseScale();
        _cameraController.Init(_player.Object);
        SetCameraRadius(DefaultCameraRadius);
        Steer();
        Spawner.Init(catalog, _enemySpawnPoint, _player);
        // An index of 7 in a catalog of 5 becomes 4. The check for an empty catalog above keeps
        // the upper limit from falling below 0, at which Clamp would throw.
        IsReady = Spawner.Spawn(Math.Clamp(_defaultEnemyIndex, 0, catalog.Entries.Count - 1));
        Status = IsReady
            ? $"Ready - {catalog.Entries.Count} enemy prefabs available"
            : "Enemy spawn failed. Check the catalog and Console.";
    }

    private void Steer()
    {
        _keyboardInput.Init(_player.CreateJoypadInputContext());
        // The joypad is optional; without one the keyboard alone steers.
        if (!_joypad.Exists())
            return;
        _joypad.Init();
        _joypad.TargetContext = _player.CreateJoypadInputContext();
        _joypad.Interactable = true;
        _joypad.VisibleType = JoypadVisibleType.Visible_Activated;
    }

    private void HideOtherCanvases()
    {
        var stick = _joypad.Alive()?.GetInParents<Canvas>(includeInactive: true);
        // Spares the joypad's canvas, the HUD's and any that has a parent. TryAdd comes last in
        // the condition, so only canvases that are really to be hidden are recorded.
        foreach (var canvas in SceneObject.FindAll<Canvas>(includeInactive: true))
            if (
                canvas != stick
                && canvas.Object != _hud.Canvas
                && !canvas.Object.Parent.Exists()
                && _suppressedCanvases.TryAdd(canvas.Object, canvas.Object.ActiveSelf)
            )
                canvas.Object.SetActive(false);
    }

    private void ShowDamage()
    {
        _damageTextCanvas = new SceneObject("Sandbox Damage Text Canvas");
        _damageTextCanvas.Add<Canvas>().Order = TEXT_ORDER;
        // The event is static and outlives this object, so both handlers must be taken off in
        // OnDestroy. This one is added first and so runs before the damage text.
        CharacterBase.OnDamagedEvent += OnDamaged;
        // The view is kept in a field because the same instance is needed to unsubscribe. Without
        // the prefab the fight goes on, only without damage numbers.
        if (Assets.Load<TextView>("Hud/TextView").Exists(out var template))
            CharacterBase.OnDamagedEvent += (_damageTextView = Templates.Copy(template, _damageTextCanvas)).Show_Damage;
    }

    /// <summary>As large as in the first zone, however far this player has come.</summary>
    private void NormaliseScale()
    {
        _originalPlayerScale = _player.Object.LocalScale;
        // Dividing needs a current scale above 0. If either row is missing, the player's present
        // scale stays the base for SetPlayerScale.
        if (
            StaticsChapterPlayerView.GetNearDef(CHAPTER, 1) is not { } first
            || StaticsChapterPlayerView.GetCurrentDef() is not { PlayerScale: > 0 } now
        )
        {
            Log.Warning("[EnemyTestBootstrap] PlayerViewData scale could not be resolved. Keeping the prefab scale.");
            return;
        }
        // Takes out the current zone's factor and puts in the first one's: a scale of 3 with
        // factors 1.5 now and 1 at first becomes 3 * 1 / 1.5 = 2.
        _originalPlayerScale *= first.PlayerScale / now.PlayerScale;
        SetPlayerScale(DefaultPlayerScale);
    }

    private void OnDamaged(SceneObject target, AttackData data, float multiplier)
    {
        // Unlike invincibility, this lets the blow land and brings the player back once the hit
        // has left him dead.
        if (PlayerCannotDie && _player.Exists() && target == _player.Object && _player.IsDead)
            _player.SetAlive();
    }

    protected override void OnUpdate()
    {
        if (!IsReady)
            return;
        _keyboardInput.Tick();
        _cameraController.SetMovingPlayer(_player.IsMoving);
        _cameraController.UpdateCon();
        // While a text field has the focus, typing an "r" must not respawn the enemy. Movement and
        // camera are handled above and go on.
        if (InputField.Focused.Exists())
            return;
        if (Input.WasPressed(Key.R))
            Spawner.RespawnCurrent();
        if (Input.WasPressed(Key.PageUp))
            SpawnRelative(-1);
        if (Input.WasPressed(Key.PageDown))
            SpawnRelative(1);
    }

    /// <summary>Round and round.</summary>
    public void SpawnRelative(int offset)
    {
        // The remainder keeps its sign in C#, so count is added before the second one: of 5
        // enemies, 0 - 1 gives -1, then 4, and 4 + 1 gives 0. A negative current index counts as
        // 0.
        if (Spawner.Entries is { Count: > 0 and var count })
            Spawner.Spawn(((Math.Max(Spawner.CurrentIndex, 0) + offset) % count + count) % count);
    }

    /// <summary>
    /// Turning this on turns the other protection off; turning it off leaves the other as it was.
    /// SetPlayerCannotDie mirrors it.
    /// </summary>
    public void SetPlayerInvincible(bool enabled) => Protect(enabled, !enabled && PlayerCannotDie);

    public void SetPlayerCannotDie(bool enabled) => Protect(!enabled && PlayerInvincible, enabled);

    /// <summary>
    /// The static flag is what the player's class holds, so it is written together with the
    /// property and the two can't drift apart.
    /// </summary>
    private void Protect(bool isInvincible, bool cannotDie) =>
        (PlayerInvincible, PlayableCharacter.DEV_Invincible, PlayerCannotDie) = (isInvincible, isInvincible, cannotDie);

    /// <summary>
    /// The limited value is also the one stored, so 500 is both applied and shown as 200.
    /// </summary>
    public void SetCameraRadius(float radius) =>
        _cameraController.OverrideRadius(CameraRadius = Math.Clamp(radius, MinCameraRadius, MaxCameraRadius));

    /// <summary>
    /// Multiplies the base and not the present scale, so setting 2 twice still gives double size,
    /// not fourfold.
    /// </summary>
    public void SetPlayerScale(float scale) =>
        _player.Object.LocalScale = _originalPlayerScale * (PlayerScale = Math.Clamp(scale, MinPlayerScale, MaxPlayerScale));

    protected override void OnDestroy()
    {
        // The invincibility flag is static and would outlast the scene, so it is cleared even if
        // setup never got far.
        Protect(false, false);
        IsReady = false;
        if (!_isWired)
            return;
        CharacterBase.OnDamagedEvent -= OnDamaged;
        if (_damageTextView is { } view)
            CharacterBase.OnDamagedEvent -= view.Show_Damage;
        _damageTextCanvas.Alive()?.Destroy();
        foreach (var (canvas, wasActive) in _suppressedCanvases)
            canvas.SetActive(wasActive);
        Spawner.Release();
        _joypad.Alive()?.Release();
        _keyboardInput.Release();
        _cameraController.Release();
        _player.Release();
        // Tables that were loaded before this scene are left for whoever loaded them.
        if (_ownsProgramLoader)
        {
            StageHelper.UnregistedAll();
            ProgramLoader.Unload();
        }
        // Holds the real earlier chapter here, as it was read just before _isWired was set.
        Chapter.CurrentChapter = _previousChapter;
    }
}
