using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>A drop, a projectile or anything else in the field that is used again.</summary>
public class IngameObject : BehaviourBase, IPoolObject
{
    [Set]
    private EIngameObjectType _objectType = EIngameObjectType.Unknown;

    [Set]
    private SceneObject? _transform = null;

    [Set]
    private float _scaleFactor = 0.2f;
    private Vector3 _originScale = Vector3.One;

    public IPoolBase? OwnPool { get; set; }
    public EIngameObjectType ObjectType => _objectType;
    public SceneObject Transform => _transform.Exists() ? _transform : Object;

    public virtual void OnGenerate()
    {
        OnInit();
        _originScale = Object.LocalScale;
    }

    public virtual void OnTerminate() => OnRelease();

    protected virtual void OnInit() { }

    public virtual void OnGet() { }

    public virtual void OnReturn() { }

    protected virtual void OnRelease() { }

    public void Return() => IngameObjectPool.Return(_objectType, this);

    public void SetScale(float s) => Resize(_originScale * s);

    /// <summary>A little larger with each step.</summary>
    public void SetScaleFixedFactor(float s) => Resize(new Vector3(1 + _scaleFactor * s));

    private void Resize(Vector3 scale)
    {
        if (_transform.Exists())
            _transform.LocalScale = scale;
    }
}

/// <summary>Something to be seen for a moment. It can follow what it belongs to.</summary>
public abstract class EffectObject : BehaviourBase, IPoolObject
{
    [Set]
    private EEffectType _type = EEffectType.Unknown;

    [Set]
    private SceneObject? _transform = null;

    [Set]
    private float _scaleFactor = 1;
    private SceneObject? _traceTargetTF;
    private Vector3 _traceOffset;
    private Vector3 _originScale = Vector3.One;
    private Quaternion? _traceTurn;
    private Action<EffectObject>? _customTraceUpdate;

    public IPoolBase? OwnPool { get; set; }
    public EEffectType Type => _type;

    /// <summary>How often it has gone back to its pool.</summary>
    internal int Turns { get; private set; }

    public virtual void OnGenerate() => _originScale = Object.LocalScale;

    public virtual void OnReturn()
    {
        Turns++;
        ClearTraceTarget();
        Resize(_originScale);
        _OnReturn();
    }

    public virtual void OnTerminate()
    {
        ClearTraceTarget();
        _OnTerminate();
    }

    public abstract void OnGet();
    protected abstract void _OnReturn();
    protected abstract void _OnTerminate();
    protected abstract void OnPlay();
    protected abstract void OnStop();

    public void Play() => OnPlay();

    public void Stop()
    {
        ClearTraceTarget();
        OnStop();
    }

    /// <summary>The offset turns with the target.</summary>
    /// <param name="turn">From how the target looks. None: it keeps its own.</param>
    public void SetTraceTarget(SceneObject? target, Vector3 offset = default, Quaternion? turn = null)
    {
        (_customTraceUpdate, _traceTargetTF, _traceOffset, _traceTurn) = (null, target, offset, turn);
        UpdateTraceTarget();
    }

    /// <summary>Called at once and then in each frame, in place of following.</summary>
    public void SetTraceCustomUpdate(Action<EffectObject>? action)
    {
        ClearTraceTarget();
        _customTraceUpdate = action;
        action?.Invoke(this);
    }

    public void ClearTraceTarget() => (_traceTargetTF, _traceOffset, _customTraceUpdate) = (null, default, null);

    public void UpdateTraceTarget()
    {
        if (!_traceTargetTF.Exists())
            return;
        Object.Position = _traceTargetTF.ToWorld(_traceOffset);
        if (_traceTurn is { } turn)
            Object.Rotation = _traceTargetTF.Rotation * turn;
    }

    public void SetScale(Vector3 scale) => Resize(scale);

    public void SetScale(float s) => Resize(_originScale + new Vector3(_scaleFactor * s));

    public void SetScaleFixedFactor(float s) => SetScale(s);

    protected override void OnLateUpdate()
    {
        if (_customTraceUpdate is not null)
            _customTraceUpdate(this);
        else
            UpdateTraceTarget();
    }

    private void Resize(Vector3 scale)
    {
        if (_transform.Exists())
            _transform.LocalScale = scale;
    }
}

/// <summary>
/// An effect for as long as it belongs to who took it. Many go back to their pool by themselves, and are somebody else's then:
/// whoever keeps one keeps it as this.
/// </summary>
public readonly struct HeldEffect(EffectObject? effect)
{
    private readonly int _turns = effect.Exists() ? effect.Turns : 0;

    public static implicit operator HeldEffect(EffectObject? effect) => new(effect);

    public bool Exists([NotNullWhen(true)] out EffectObject? own)
    {
        own = effect;
        return own.Exists() && own.Turns == _turns;
    }
}

/// <summary>Plays by being there.</summary>
public sealed class EffectObject_GameObject : EffectObject
{
    [Set]
    private SceneObject? _contentsGO = null;

    public override void OnGet() { }

    protected override void _OnReturn() { }

    protected override void _OnTerminate() => _contentsGO = null;

    protected override void OnPlay() => _contentsGO.Alive()?.SetActive(true);

    protected override void OnStop() => _contentsGO.Alive()?.SetActive(false);
}

/// <summary>Gives itself back when its last particle has gone, and after five seconds at the latest.</summary>
public sealed class EffectObject_Particle : EffectObject
{
    private const double FORCED_RETURN_TIME = 5;

    [Set]
    private Particles? _particle = null;
    private double _playStartTime = -1;

    protected override void OnCreate()
    {
        if (_particle.Exists())
            _particle.Stopped += GiveBack;
    }

    public override void OnGet() => _playStartTime = -1;

    protected override void _OnReturn() => _playStartTime = -1;

    protected override void _OnTerminate() => _playStartTime = -1;

    protected override void OnPlay()
    {
        if (!_particle.Exists())
            return;
        _particle.Play();
        _playStartTime = Time.Now;
    }

    protected override void OnStop()
    {
        _particle.Alive()?.Stop();
        _playStartTime = -1;
    }

    protected override void OnUpdate()
    {
        if (_playStartTime >= 0 && Time.Now - _playStartTime >= FORCED_RETURN_TIME)
            GiveBack();
    }

    private void GiveBack()
    {
        _playStartTime = -1;
        if (OwnPool is not null)
            EffectPool.Return(Type, this);
    }
}

/// <summary>A text or sign in the field.</summary>
public abstract class UIPoolObject : BehaviourBase, IPoolObject
{
    [Set]
    private EUIPoolType _type = EUIPoolType.Unknown;

    public IPoolBase? OwnPool { get; set; }
    public EUIPoolType Type => _type;

    public virtual void OnGenerate() { }

    public virtual void OnGet() { }

    public virtual void OnReturn() { }

    public virtual void OnTerminate() { }
}
