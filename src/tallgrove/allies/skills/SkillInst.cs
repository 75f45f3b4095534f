namespace Tallgrove.Allies;

/// <summary>One row of what a skill does. Its time runs once the skill lets it.</summary>
public sealed class SkillEffectInst(SkillEffectInfoDef def) : ISkillEffectInst
{
    private float _curDuration;
    private bool _canCountDuration;

    public ESkillEffectType EffectType { get; } = def.EffectType;
    public EValueUnit StatUnit { get; } = (EValueUnit)def.ValueUnitType;
    public float Duration { get; } = def.Duration;
    public float Value { get; } = def.EffectValue;
    public bool IsOverDuration => Duration <= _curDuration;

    public void UpdateCurDuration(float tick) => _curDuration += _canCountDuration ? tick : 0;

    public void SetCountDuration(bool canCount) => _canCountDuration = canCount;

    public void ResetCurDuration() => _curDuration = 0;
}

/// <summary>
/// One skill of one friend. Its clip tells the moment of the hit and that of the effect; what comes later runs in
/// sequences. Whoever lacks a row, an effect or a clip is never used: its friend only bites.
/// </summary>
public abstract partial class SkillInst
{
    private readonly List<SkillEffectInst> _skillDatas = [];
    private readonly List<SkillSequence> _sequences = [];
    private Action<bool, AnimData>? _onAnimSkill;
    private Func<EEffectType, SceneObject?>? _onGetEffectTf;
    protected ICharacter? _owner;
    private SkillDef? _rawData;
    private float _curCoolTime;
    private float _conditionValue;
    private bool _isInitialized;
    private bool _isActive;

    public int ID { get; private set; } = -1;
    public int OwnerId { get; private set; } = -1;
    public ESkillType SkillType => (ESkillType)ID;
    public ESkillActiveConditionType ActiveConditionTypeEnum { get; private set; } = ESkillActiveConditionType.Unknown;
    public ESkillAnimType AnimType => (ESkillAnimType)(_rawData?.SkillAnimType ?? 0);

    /// <summary>It is not in use.</summary>
    public bool IsFinished { get; private set; } = true;
    public bool IsInitialized => _isInitialized;
    public bool IsCoolTimeReady => _curCoolTime >= _conditionValue;
    public bool IsAvailable => _isInitialized && IsCoolTimeReady && _isActive && _owner.Alive() is { Target: not null, IsInRange: true };

    /// <summary>What one sees of it. It also says where on the body that belongs.</summary>
    public virtual EEffectType EffectType => EEffectType.Unknown;

    /// <summary>Whether the pools hold what one sees.</summary>
    protected virtual bool HasLooks => !EffectPool.IsReady || EffectPool.Contains(EffectType);

    protected List<SkillEffectInst> Effects => _skillDatas;

    // ---- what each kind does in its own way

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected virtual void OnStartSkill() { }

    /// <summary>In each frame in which its owner fights.</summary>
    protected virtual void OnUpdateDuration() { }

    /// <summary>Its clip or its time is over, or its owner has stopped fighting. What was let loose may go on.</summary>
    protected virtual void OnDoneDuration() { }

    /// <summary>The clip has reached the blow.</summary>
    protected virtual void OnEnterSkill() { }

    /// <summary>It became one of those that its friend has.</summary>
    public virtual void ActivateSkill() { }

    /// <summary>The clip has reached the moment to be seen.</summary>
    public virtual void PlaySkillEffect() { }

    // ---- life

    public void Init(
        int id,
        int ownerId,
        ICharacter owner,
        ESkillActiveConditionType conditionType,
        float conditionValue,
        Action<bool, AnimData>? onAnimSkill,
        Func<EEffectType, SceneObject?>? onGetEffectTf
    )
    {
        if (_isInitialized)
        {
            Log.Error($"초기화를 한 스킬 인스턴스를 초기화 시도하고 있습니다. id : {id}");
            return;
        }
        ID = id;
        OwnerId = ownerId;
        _owner = owner;
        ActiveConditionTypeEnum = conditionType;
        _conditionValue = conditionValue;
        _curCoolTime = conditionValue;
        (_onAnimSkill, _onGetEffectTf, _rawData) = (onAnimSkill, onGetEffectTf, StaticsSkill.GetDef(id));
        if (FindFault() is { } fault)
        {
            Log.Error($"Friend {ownerId} never uses skill {id}: {fault}");
            return;
        }
        foreach (var effect in _rawData!.EffectInfoGroup!)
            _skillDatas.Add(new SkillEffectInst(effect));
        OnInit();
        _isInitialized = true;
    }

    private string? FindFault() =>
        _rawData is null ? "it has no row in SkillData"
        : _rawData.EffectInfoGroup is not { Count: > 0 } ? $"SkillEffectInfo has no group {_rawData.EffectInfoGroupID}"
        : FindFaultyEffect() ?? (ActiveConditionTypeEnum == ESkillActiveConditionType.CoolTime ? FindMissingPart() : null);

    private string? FindFaultyEffect()
    {
        foreach (var effect in _rawData!.EffectInfoGroup!)
            if (effect.EffectType == ESkillEffectType.Unknown || !Enum.IsDefined((EValueUnit)effect.ValueUnitType))
                return $"row {effect.ID} of SkillEffectInfo has an unknown type or unit";
        return null;
    }

    private string? FindMissingPart() =>
        !SkillClip.Exists(_owner, AnimType) ? $"its controller has no state {SkillClip.StateOf(AnimType)}"
        : HasLooks ? null
        : $"the pool has no {EffectType}";

    public void Release()
    {
        _isInitialized = false;
        BreakOff();
        (_owner, _onAnimSkill, _onGetEffectTf) = (null, null, null);
    }

    // ---- told by its controller

    public void OnUpdate()
    {
        if (!_isInitialized)
            return;
        if (ActiveConditionTypeEnum == ESkillActiveConditionType.CoolTime && CharacterBase.CanDamage)
            _curCoolTime += Time.Delta;
        if (_isActive)
            UpdateDuration();
        foreach (var sequence in _sequences)
            sequence.Tick();
    }

    private void UpdateDuration()
    {
        var isOver = false;
        foreach (var effect in _skillDatas)
        {
            effect.UpdateCurDuration(Time.Delta);
            isOver |= effect.Duration != 0 && effect.IsOverDuration;
        }
        if (isOver)
            SetActiveSkill(false);
        else
            OnUpdateDuration();
    }

    public void StartSkill()
    {
        (_curCoolTime, IsFinished) = (0, false);
        PlayAnim();
        OnStartSkill();
    }

    /// <summary>Its owner begins or ends to fight.</summary>
    public void SetActiveSkill(bool isActive)
    {
        var wasActive = _isActive;
        _isActive = isActive;
        if (wasActive && !isActive)
            StopSkill();
    }

    /// <summary>In the middle, with all that one sees and hears of it.</summary>
    public void BreakOff()
    {
        SetActiveSkill(false);
        foreach (var sequence in _sequences)
            sequence.Stop();
        OnRelease();
    }

    public void EnterSkill(AttackData attackData)
    {
        _hitDamage = attackData.Damage;
        OnEnterSkill();
    }

    private void StopSkill()
    {
        if (IsFinished)
            return;
        IsFinished = true;
        foreach (var effect in _skillDatas)
        {
            effect.SetCountDuration(false);
            effect.ResetCurDuration();
        }
        StopAnim();
        OnDoneDuration();
    }

    private void PlayAnim()
    {
        _onAnimSkill?.Invoke(true, AnimData.CreateBool(EAnimType.IsBlend, _rawData!.IsBlendAnimPlayer));
        _onAnimSkill?.Invoke(true, AnimData.CreateFloat(EAnimType.SkillValue, _rawData!.SkillAnimType));
    }

    private void StopAnim() => _onAnimSkill?.Invoke(false, AnimData.CreateFloat(EAnimType.SkillValue, _rawData!.SkillAnimType));

    /// <summary>From now on the skill lasts as long as its first row says.</summary>
    protected void CountDuration() => _skillDatas[0].SetCountDuration(true);

    protected float GetTotalValue(ESkillEffectType type, float originValue) =>
        SkillValueHelper.GetTotalValue(type, originValue, _skillDatas);

    /// <summary>How often it hurts while it lasts.</summary>
    protected int TicksEach(float interval) => (int)MathF.Ceiling(GetTotalValue(ESkillEffectType.Object_Duration, 0) / interval);

    /// <summary>One thing that happens so much later.</summary>
    protected SkillSequence AddSequence(float delay, Action act) =>
        AddSequence(step =>
        {
            if (step == 0)
                return delay;
            act();
            return SkillSequence.OVER;
        });

    /// <summary>Once in <see cref="OnInit"/>; it ends with the skill's friend.</summary>
    protected SkillSequence AddSequence(Func<int, float> step)
    {
        var sequence = new SkillSequence(step);
        _sequences.Add(sequence);
        return sequence;
    }
}

/// <summary>
/// Steps with times between them, used again and again. A step gets its number and answers how many seconds the next one
/// waits; 0 is the next frame, <see cref="OVER"/> the end.
/// </summary>
public sealed class SkillSequence(Func<int, float> step)
{
    public const float OVER = -1;
    public const float NEXT_FRAME = 0;

    private float _wait;
    private int _next;

    public bool IsRunning { get; private set; }

    /// <summary>From its beginning. The first step comes at once.</summary>
    public void Start()
    {
        (IsRunning, _next, _wait) = (true, 0, 0);
        Step();
    }

    public void Stop() => IsRunning = false;

    public void Tick()
    {
        if (!IsRunning)
            return;
        _wait -= Time.Delta;
        if (_wait <= 0)
            Step();
    }

    private void Step()
    {
        var wait = step(_next++);
        if (wait < 0)
            IsRunning = false;
        _wait = wait <= 0 ? 0 : MathF.Max(_wait + wait, 0);
    }
}
