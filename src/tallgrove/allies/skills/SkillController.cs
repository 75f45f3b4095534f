namespace Tallgrove.Allies;

/// <summary>
/// The skills of one friend, or of the player who is one. Those that are ready wait in a queue, and one begins at a time,
/// as soon as somebody stands near enough.
/// </summary>
public sealed class SkillController
{
    private const float SKILL_CHECK_INTERVAL = 0.1f;
    private const float PROJECTILE_RANGE_BONUS = 10;
    private const int HASH_FACTOR = 10;

    private static readonly LogClassPrinter _logger = new("SkillController", "7568F6");

    /// <summary>All stages that there are, by skill and key.</summary>
    private readonly Dictionary<int, SkillInst> _skillSetByHash = [];

    /// <summary>The stage that the friend has reached, by key.</summary>
    private readonly Dictionary<int, SkillInst> _activeSkillSet = [];
    private readonly List<SkillInst> _allActiveSkills = [];
    private readonly List<SkillInst> _preparedSkillQueue = [];
    private readonly IAllyInst? _allyInst;
    private readonly SkillClip _clip;
    private readonly bool _isPlayer;
    private readonly Action<float>? _onChangedRangeBonus;
    private readonly Action<bool, AnimData> _onAnim;
    private SceneObject? _ownerMono;
    private SkillInst? _curUsingSkill;
    private float _skillCheckTime;

    /// <param name="onAnim">Hears that a skill begins or ends, and how it moves.</param>
    /// <param name="onGetEffectTf">Where on the body an effect belongs.</param>
    /// <param name="onChangedRangeBonus">Hears how much further the friend reaches with what it throws.</param>
    /// <param name="fixedCooltime">Not above 0: as each skill says.</param>
    public SkillController(
        IAllyInst? allyInst,
        SceneObject ownerMono,
        ICharacter owner,
        ICharacter? player,
        Action<bool, AnimData> onAnim,
        Func<EEffectType, SceneObject?> onGetEffectTf,
        Action<float>? onChangedRangeBonus,
        float fixedCooltime,
        bool isPlayer
    )
    {
        _allyInst = allyInst;
        _ownerMono = ownerMono;
        _onAnim = onAnim;
        _onChangedRangeBonus = onChangedRangeBonus;
        _isPlayer = isPlayer;
        _clip = new SkillClip(owner);
        if (FindSkills() is not { } skills)
            return;
        foreach (var def in skills)
        {
            if (_skillSetByHash.ContainsKey(HashOf(def)))
                continue;
            var skill = SkillGenerator.Generate(
                def.SkillID,
                AllyID,
                owner,
                player,
                def.ActiveConditionType,
                fixedCooltime > 0 ? fixedCooltime : def.ConditionValue,
                OnAnimSkill,
                onGetEffectTf
            );
            if (skill is not null)
                _skillSetByHash[HashOf(def)] = skill;
        }
        RefreshSkill();
    }

    public bool IsUsingSkill => _curUsingSkill is not null;
    public int AllyID => _allyInst?.ID ?? -1;
    public bool IsValid => _ownerMono.Exists();

    /// <summary>One of its skills is thrown.</summary>
    public bool HasProjectileRangeSkill { get; private set; }

    private static int HashOf(AllySkillDef def) => def.SkillID * HASH_FACTOR + def.SkillKey;

    private AllySkillGroup? FindSkills()
    {
        if (StaticsAlly.GetDef(AllyID) is not { } def)
            _logger.Error(nameof(FindSkills), $"ownerId({AllyID})가 유효하지 않습니다.");
        else if (def.SkillGroup is { } group)
            return group;
        else
            _logger.Error(nameof(FindSkills), $"ownerId({AllyID})의 스킬 그룹이 없습니다. group({def.RawData.skill_group})");
        return null;
    }

    private void OnAnimSkill(bool isPlay, AnimData data)
    {
        if (IsValid)
            _onAnim(isPlay, data);
    }

    // ---- which stages it has

    /// <summary>The friend may have grown: each key has the last stage it has reached.</summary>
    public void RefreshSkill()
    {
        if (!IsValid || _allyInst is not { } ally || StaticsAlly.GetDef(ally.ID)?.SkillGroup is not { } group)
            return;
        foreach (var stages in group.Where(def => _skillSetByHash.ContainsKey(HashOf(def))).GroupBy(static def => def.SkillKey))
            if ((stages.LastOrDefault(def => ally.Level >= def.RequireLevel) ?? (_isPlayer ? FirstTrick(stages) : null)) is { } stage)
                Activate(stages.Key, _skillSetByHash[HashOf(stage)]);
        RefreshProjectileRange();
    }

    /// <summary>As a friend one can at least what any of its kind can.</summary>
    private static AllySkillDef? FirstTrick(IEnumerable<AllySkillDef> stages) =>
        stages.FirstOrDefault(static def => def.ActiveConditionType != ESkillActiveConditionType.Passive);

    /// <summary>The stage before is gone for good.</summary>
    private void Activate(int key, SkillInst skill)
    {
        if (_activeSkillSet.TryGetValue(key, out var former))
        {
            if (former == skill)
                return;
            if (_curUsingSkill == former)
                _curUsingSkill = null;
            _preparedSkillQueue.Remove(former);
            _allActiveSkills.Remove(former);
            former.SetActiveSkill(false);
            former.Release();
        }
        _activeSkillSet[key] = skill;
        _allActiveSkills.Add(skill);
        skill.ActivateSkill();
    }

    private void RefreshProjectileRange()
    {
        HasProjectileRangeSkill = _allActiveSkills.Exists(static skill => IsProjectileRangeSkill(skill.SkillType));
        _onChangedRangeBonus?.Invoke(HasProjectileRangeSkill ? PROJECTILE_RANGE_BONUS : 0);
    }

    private static bool IsProjectileRangeSkill(ESkillType type) =>
        type switch
        {
            >= ESkillType.Toxic_Spit_1 and <= ESkillType.Toxic_Spit_4 => true,
            >= ESkillType.Rock_Blast_1 and <= ESkillType.Rock_Blast_4 => true,
            >= ESkillType.Ice_Blast_1 and <= ESkillType.Ice_Blast_4 => true,
            _ => false,
        };

    // ---- one after the other

    public void OnUpdate()
    {
        if (!IsValid)
            return;
        for (var i = 0; i < _allActiveSkills.Count; i++) // whoever falls may let the friend grow, and change them
        {
            var skill = _allActiveSkills[i];
            skill.OnUpdate();
            if (
                skill is { IsInitialized: true, IsCoolTimeReady: true, ActiveConditionTypeEnum: ESkillActiveConditionType.CoolTime }
                && !_preparedSkillQueue.Contains(skill)
            )
                _preparedSkillQueue.Add(skill);
        }
        if (_curUsingSkill is { IsFinished: false } inUse && _clip.IsOver())
            inUse.SetActiveSkill(false);
        _skillCheckTime += Time.Delta;
        if (_skillCheckTime < SKILL_CHECK_INTERVAL)
            return;
        _skillCheckTime = 0;
        if (_curUsingSkill is null)
            TryStartSkill();
        else if (_curUsingSkill.IsFinished)
            _curUsingSkill = null;
    }

    private void TryStartSkill()
    {
        if (_preparedSkillQueue.Count == 0)
            return;
        var skill = _preparedSkillQueue[0];
        if (HasProjectileRangeSkill)
            skill.SetActiveSkill(true);
        if (!skill.IsAvailable)
            return;
        _preparedSkillQueue.RemoveAt(0);
        _clip.Begin();
        skill.StartSkill();
        _curUsingSkill = skill;
    }

    // ---- told by the owner

    /// <summary>It begins or ends to fight. Whatever it does then stops.</summary>
    public void SetActiveSkillState(bool isActive)
    {
        if (!IsValid)
            return;
        for (var i = 0; i < _allActiveSkills.Count; i++)
            _allActiveSkills[i].SetActiveSkill(isActive);
    }

    /// <summary>Nobody will update them for a while. What a friend always has, stays.</summary>
    public void BreakOff()
    {
        foreach (var skill in _allActiveSkills)
            if (skill.ActiveConditionTypeEnum == ESkillActiveConditionType.CoolTime)
                skill.BreakOff();
    }

    public void OnEnterSkill(AttackData attackData)
    {
        if (IsValid)
            _curUsingSkill?.EnterSkill(attackData);
    }

    public void PlaySkillEffect()
    {
        if (IsValid && _curUsingSkill is { IsFinished: false } skill)
            skill.PlaySkillEffect();
    }

    public void Release()
    {
        _ownerMono = null;
        foreach (var skill in _skillSetByHash.Values)
            skill.Release();
        _skillSetByHash.Clear();
        _activeSkillSet.Clear();
        _allActiveSkills.Clear();
        _preparedSkillQueue.Clear();
        _curUsingSkill = null;
        RefreshProjectileRange();
    }
}
