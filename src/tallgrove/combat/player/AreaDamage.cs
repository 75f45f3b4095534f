/*
 * Makes a ring around a character that hurts enemies in pulses, and shows it. The controller reads
 * stats, place and owner through an AreaDamageContext at each pulse, so changes take effect
 * without a new Init; after a hit it raises OnTickApplied with the radius.
 * AreaDamagePresenter.NotifyTickApplied takes such a radius, fetches the view for the current
 * grade from the config, then scales and plays it. The controller's Init must come before Tick has
 * any effect, and a released context stops the pulses.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>What the burning ring asks of whoever it burns around. Once released it answers nothing.</summary>
public sealed class AreaDamageContext
{
    private Func<EStatType, float>? _getStat;
    private Func<Vector3>? _getPosition;
    private Func<ICharacter?>? _getOwner;
    private Func<float>? _getModelScaleFactor;
    private Func<bool>? _canTick;
    /// <summary>
    /// Set by Release and never lowered, so a later Bind is ignored and the functions cannot come
    /// back.
    /// </summary>
    private bool _isExpired;

    public bool IsValid => !_isExpired;

    public void Bind(
        Func<EStatType, float> getStat,
        Func<Vector3> getPosition,
        Func<ICharacter?> getOwner,
        Func<float> getModelScaleFactor,
        Func<bool> canTick
    )
    {
        if (!_isExpired)
        {
            _getStat = getStat;
            _getPosition = getPosition;
            _getOwner = getOwner;
            _getModelScaleFactor = getModelScaleFactor;
            _canTick = canTick;
        }
    }

    public void Release() =>
        (_getStat, _getPosition, _getOwner, _getModelScaleFactor, _canTick, _isExpired) = (null, null, null, null, null, true);

    /// <summary>
    /// Before Bind and after Release the getters fall back to fixed answers: 0 here, then the zero
    /// vector, null, a scale of 1 and false.
    /// </summary>
    public float GetStat(EStatType type) => _getStat?.Invoke(type) ?? 0;

    public Vector3 GetPosition() => _getPosition?.Invoke() ?? Vector3.Zero;

    public ICharacter? GetOwner() => _getOwner?.Invoke();

    public float GetModelScaleFactor() => _getModelScaleFactor?.Invoke() ?? 1;

    public bool CanTick() => _canTick?.Invoke() ?? false;
}

/// <summary>Hurts all enemies around its owner at regular times.</summary>
public sealed class AreaDamageController
{
    private AreaDamageContext? _context;
    private float _tickTimer;
    private float _tickIntervalSec;
    private float _defineBaseRadius;

    /// <summary>Somebody was hurt, this far around.</summary>
    public event Action<float>? OnTickApplied;

    public void Init(AreaDamageContext context)
    {
        _context = context;
        _tickIntervalSec = DefineHelper.GetDefineFloat(StaticDefine.PLAYER_AREA_DAMAGE_TICK_SEC);
        _defineBaseRadius = DefineHelper.GetDefineFloat(StaticDefine.PLAYER_AREA_DAMAGE_BASE_RADIUS);
    }

    /// <summary>
    /// Subscribers are dropped too, so they have to sign up again before the next use.
    /// </summary>
    public void Release()
    {
        (_context, OnTickApplied) = (null, null);
        (_tickTimer, _tickIntervalSec, _defineBaseRadius) = (0, 0, 0);
    }

    /// <summary>Without an interval in the table there is no ring.</summary>
    public void Tick(float seconds)
    {
        // While one of these fails, the timer stands still and keeps what it has, so a pause
        // neither adds time nor loses it. Damage of 0, below it or NaN counts as none.
        if (
            _tickIntervalSec <= 0
            || _context is not { IsValid: true } context
            || !context.CanTick()
            || context.GetStat(EStatType.Ancient_AreaDamage) is not (> 0 and var damage)
        )
            return;
        _tickTimer += seconds;
        if (_tickTimer < _tickIntervalSec)
            return;
        // Keeps the remainder and gives at most one pulse a call. With an interval of 0.5, a timer
        // of 0.4 and a step of 0.7 make 1.1: one pulse, and 0.1 left over.
        _tickTimer %= _tickIntervalSec;
        // Round takes halves to the even number: 0.5 becomes 0, which ApplyTick turns away, and
        // 1.5 becomes 2.
        ApplyTick(context, (int)MathF.Round(damage));
    }

    private void ApplyTick(AreaDamageContext context, int damage)
    {
        var radius = CalcRadius(_defineBaseRadius, context.GetModelScaleFactor(), context.GetStat(EStatType.Ancient_AreaRadius));
        if (
            damage < 1
            || context.GetOwner() is not { } owner
            || !AreaDamageHelper.TryOverlapValidTargets(context.GetPosition(), radius, owner, out var hitCount)
        )
            return;
        AreaDamageHelper.ApplyDamageToOverlapResult(hitCount, damage, owner, EStatusEffectType.None, 0, 0);
        // Reached only when targets were found, so a pulse that meets nobody is not reported.
        Guard.TellAll(OnTickApplied, radius);
    }

    /// <summary>
    /// The increase is a share on top: base 2, scale 1.5 and increase 0.2 give 2 × 1.5 × 1.2 = 3.6.
    /// </summary>
    public static float CalcRadius(float baseRadius, float modelScaleFactor, float radiusIncrease) =>
        baseRadius * modelScaleFactor * (1 + radiusIncrease);
}

/// <summary>The ring that one sees at each pulse.</summary>
public sealed class AreaDamageView : BehaviourBase
{
    private const float DEFAULT_DESIGN_RADIUS = 2;

    /// <summary>How wide it is drawn.</summary>
    [Set]
    private float _designRadius = DEFAULT_DESIGN_RADIUS;

    [Set]
    private Particles? _ring = null;

    public void Show(float radius)
    {
        // Negated tests refuse NaN as well as 0 and below; _designRadius is the divisor in the
        // next step.
        if (!(radius > 0) || !(_designRadius > 0))
            return;
        // A radius of 3 on a ring drawn for 2 gives a scale of 1.5.
        Object.LocalScale = new Vector3(radius / _designRadius);
        Object.SetActive(true);
        _ring.Alive()?.Play();
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>It does not turn with the player.</summary>
    protected override void OnLateUpdate() => Object.Rotation = Quaternion.Identity;
}

/// <summary>Which ring belongs to which grade.</summary>
public sealed class AreaDamageVisualConfig
{
    public sealed class AreaDamageVisualEntry
    {
        [Set]
        public int _gradeLevel = 1;

        [Set]
        public AreaDamageView? _view = null;
    }

    private const string RESOURCE_PATH = "Player/AreaDamageVisualConfig";

    [Set]
    private AreaDamageView? _defaultView = null;

    [Set]
    private List<AreaDamageVisualEntry> _entries = [];

    public static AreaDamageVisualConfig? Load() => Assets.Load<AreaDamageVisualConfig>(RESOURCE_PATH);

    /// <summary>
    /// The last entry of a grade wins. If its view is missing or destroyed, the default is taken,
    /// not an earlier entry of that grade.
    /// </summary>
    public AreaDamageView? GetView(int gradeLevel) =>
        _entries.FindLast(entry => entry._gradeLevel == gradeLevel) is { _view: { IsDestroyed: false } view } ? view : _defaultView;
}

/// <summary>Shows the ring of the player's grade, made when it is needed first.</summary>
public sealed class AreaDamagePresenter
{
    private SceneObject? _parent;
    private Func<int>? _getGradeLevel;
    private AreaDamageVisualConfig? _visualConfig;
    private AreaDamageView? _instance;
    private int _currentGradeLevel = -1;

    public void Init(SceneObject parent, Func<int> getGradeLevel) => (_parent, _getGradeLevel) = (parent, getGradeLevel);

    public void NotifyTickApplied(float radius)
    {
        if (radius > 0)
            Show(radius);
        else
            Hide();
    }

    public void Show(float radius)
    {
        EnsureView(_getGradeLevel?.Invoke() ?? -1);
        _instance.Alive()?.Show(radius);
    }

    public void Hide() => _instance.Alive()?.Hide();

    /// <summary>The next pulse looks for its ring anew.</summary>
    public void RefreshVisual()
    {
        _currentGradeLevel = -1;
        DestroyInstance();
    }

    public void DestroyInstance()
    {
        _instance.Alive()?.Object.Destroy();
        _instance = null;
    }

    public void Dispose()
    {
        (_getGradeLevel, _visualConfig, _parent) = (null, null, null);
        DestroyInstance();
    }

    private void EnsureView(int gradeLevel)
    {
        if (_instance.Exists() && gradeLevel == _currentGradeLevel)
            return;
        RefreshVisual();
        _visualConfig ??= AreaDamageVisualConfig.Load();
        if (!(_visualConfig?.GetView(gradeLevel)).Exists(out var template))
        {
            Log.Error($"[AreaDamagePresenter] there is no ring for grade {gradeLevel}");
            return;
        }
        // Noted only on success. After a failure the grade stays at -1 with no instance, so the
        // next pulse tries and logs again.
        _currentGradeLevel = gradeLevel;
        _instance = Templates.Copy(template, _parent);
    }
}
