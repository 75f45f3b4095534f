/*
 * Changes the player's body and what hangs on it: skin, scale, guns, aura, skill, egg and
 * footprints. Manager events call ChangeTierModel when the tier changes, while ChangeAllyModel and
 * ChangeDefaultModel lead into a friend's body and back. Both ways go through Wear, which copies
 * the template, passes the new model to the attack and movement modules and then destroys the old
 * one. Whatever belonged to the old body has to be set again after Wear, which is why its callers
 * set the animator, scale, aura and egg. _taggedAllyID and _isUsingDefaultAllyModel hold which
 * friend is played.
 */
using System.Numerics;

namespace Tallgrove.Combat;

public sealed partial class PlayableCharacter
{
    private const int NO_ALLY = -1;
    private const int TIER_WITH_ZONE_SKIN = 1;

    private static readonly LogClassPrinter _logger = new("PlayableCharacter", "D215CF");

    private int _taggedAllyID = NO_ALLY;
    private bool _isUsingDefaultAllyModel;

    private void ListenToLooks()
    {
        OptionManager.RegisterOnQualityChanged(OnQualityChanged);
        RewardBuffManager.RegisterOnChangeBuffCallBack(OnChangeRewardBuff);
        AbilityManager.RegisterOnTierModelChanged(ChangeTierModel);
        AbilityManager.RegisterOnTranscendEffectChanged(ChangeTranscendEffect);
        UserManager.OnChangedCargos += AimCheeks;
    }

    /// <summary>
    /// Mirrors ListenToLooks line by line. A new listener belongs in both, or its manager goes on
    /// calling a player that has stopped listening.
    /// </summary>
    private void StopListeningToLooks()
    {
        OptionManager.UnregisterOnQualityChanged(OnQualityChanged);
        RewardBuffManager.UnregisterOnChangeBuffCallBack(OnChangeRewardBuff);
        AbilityManager.UnregisterOnTierModelChanged(ChangeTierModel);
        AbilityManager.UnregisterOnTranscendEffectChanged(ChangeTranscendEffect);
        UserManager.OnChangedCargos -= AimCheeks;
    }

    private void OnChangeRewardBuff(IRewardBuff buff) => OnRefreshBuff();

    private void OnQualityChanged(bool isHighQualityOn)
    {
        _particleController.Alive()?.OnQualityChanged(isHighQualityOn);
        ShowFootprints();
    }

    private void DressUp()
    {
        _raptorModel = _model as RaptorModel;
        ChangeTierModel(AbilityManager.GetTierModelPath());
        // Comes after ChangeTierModel, which may already have replaced the body, so the animator
        // is set on the one that stays.
        _raptorModel.Alive()?.SetAnimatorController(EAnimUserType.Player);
        ChangeFormationDist(GetModelScaleFactor());
        AimCheeks();
    }

    // ---- one body in place of another

    private void ChangeTierModel(string path)
    {
        // An empty path, or one that doesn't load, keeps the present body. During tag time a new
        // tier isn't worn; ChangeDefaultModel asks for the path again later.
        if (path != "" && !AllyTagManager.IsPlayTagTime && ResourceLoader.Load<RaptorModel>(path).Exists(out var template))
            WearTierModel(template);
    }

    /// <summary>For now: nobody who stands less than so far before the dinosaur hides it.</summary>
    internal void ShowBefore(float distance) => _raptorModel.Alive()?.ShowBefore(distance);

    private void WearTierModel(RaptorModel template)
    {
        Wear(template);
        _raptorModel!.SetAnimatorController(EAnimUserType.Player);
        OnChangeMaterialAndScale(immediate: true);
        // The guns are children of the body, so each new copy has its own, and they need Init
        // before they can shoot.
        _equipment = _raptorModel.GetInChildren<Equipment>();
        _equipment.Alive()?.Init(this);
        HoldEgg();
        _raptorModel.ApplyTranscendAura(AbilityManager.GetTranscendEffectPath());
    }

    /// <summary>The old body goes only when the new one is there.</summary>
    private void Wear(RaptorModel template)
    {
        // The egg may hang on the old body, so it is moved to the player before that is destroyed.
        // HoldEgg puts it into the new arms once the callers have finished with Wear.
        _egg.Alive()?.StopPush();
        _egg.Alive()?.Object.SetParent(Object);
        _attackModule?.StopAttack();
        var old = _model;
        // The attack has been stopped for the change, and the range trigger picks a target anew.
        _target = null;
        _model = _raptorModel = Templates.Copy(template, Object);
        Init_Model();
        // Both modules work through a handler of the model, so they get the new one before the old
        // body is released.
        _attackModule?.SetModelHandler(_model.GetHandler());
        _movementModule?.SetModelHandler(_model.GetHandler());
        AimCheeks();
        if (!old.Exists())
            return;
        old.Release();
        old.Object.Destroy();
    }

    public void ChangeScaleAndMat() => OnChangeMaterialAndScale(immediate: false);

    private void OnChangeMaterialAndScale(bool immediate)
    {
        if (!_raptorModel.Exists())
            _logger.Error(nameof(OnChangeMaterialAndScale), "플레이어 모델이 존재하지 않습니다.");
        else if (ViewDef is not { } def)
            _logger.Error(nameof(OnChangeMaterialAndScale), "플레이어 레벨 데이터가 존재하지 않습니다.");
        else
        {
            // The zone's skin is put on at special grade 1 alone, and not over a friend's body;
            // otherwise the copy keeps the material it has. The scale below is set in each case.
            if (
                !AllyTagManager.IsPlayTagTime
                && def.ModelMaterial is { } material
                && AbilityManager.GetGradeLevel(EAbilityCategory.Special) == TIER_WITH_ZONE_SKIN
            )
                _raptorModel.ChangeSkinMaterial(material);
            _raptorModel.ChangeScale(def.PlayerScale, immediate);
            _touch.Alive()?.Object.LocalScale = new Vector3(def.ModelScaleFactor);
        }
    }

    private void ChangeTranscendEffect(string path)
    {
        _raptorModel.Alive()?.ApplyTranscendAura(path);
        _areaDamagePresenter?.RefreshVisual();
    }

    public void ChangeEffectScale(float scale) => _particleController.Alive()?.SetScale(scale);

    public void ChangeFormationDist(float scale)
    {
        if (_formationTransformList.Exists())
            _formationTransformList.Object.LocalScale = new Vector3(scale);
    }

    // ---- being one of the friends

    /// <summary>The player becomes that friend, with its body and skills.</summary>
    public void ChangeAllyModel(int allyID)
    {
        // When the friend's model can't be loaded, body, skill and tag all stay as they were.
        if (!AllyUnitGenerator.TryLoadModel(allyID, _logger, out var template, out var isDefault))
            return;
        Wear(template);
        _isUsingDefaultAllyModel = isDefault;
        // The guns went with the tier's body. Without this, an enemy's death would still be passed
        // on to them.
        _equipment = null;
        _taggedAllyID = allyID;
        _raptorModel!.ChangeScale(ViewDef?.PlayerScale ?? CharacterModel.MODEL_SCALE_FACTOR, immediate: true);
        _raptorModel.SetAnimatorController(EAnimUserType.Player);
        RefreshAbility();
        // Follows Wear, because the skill takes its effect places from the new body and registers
        // its effect there.
        LoadSkill(allyID);
        _raptorModel.ApplyTranscendAura(AbilityManager.GetTranscendEffectPath());
        PlayTagEffect();
        HoldEgg();
        ShowFootprints();
    }

    public void ChangeDefaultModel()
    {
        (_isUsingDefaultAllyModel, _taggedAllyID) = (false, NO_ALLY);
        // Works only when tag time is already over, since ChangeTierModel refuses during it and
        // the friend's body would stay on.
        ChangeTierModel(AbilityManager.GetTierModelPath());
        RefreshAbility();
        PlayTagEffect();
        _skillController?.Release();
        _skillController = null;
        ShowFootprints();
    }

    private void LoadSkill(int allyID)
    {
        // The old skill goes before the checks, so a friend without a tag entry is left with none
        // and not with the last one's.
        _skillController?.Release();
        _skillController = null;
        if (StaticsAllyTag.GetByAllyID(allyID) is null || !_raptorModel.Exists() || _stat is null)
            return;
        _skillController = new SkillController(
            AllyManagementManager.GetAlly(allyID),
            Object,
            this,
            this,
            OnAnimSkill,
            _raptorModel.GetEffectTransform,
            onChangedRangeBonus: null,
            fixedCooltime: -1,
            isPlayer: true
        );
        _raptorModel.RegistOnPlaySkillEffect(_skillController.PlaySkillEffect);
    }

    private void OnAnimSkill(bool isPlay, AnimData data)
    {
        // A default friend's body plays no skill animation, just as OnTryAttack gives it no bite.
        if (_isUsingDefaultAllyModel)
            return;
        _attackModule?.StopAttack();
        SetAnimation(AnimData.CreateBool(EAnimType.Skill, isPlay));
        SetAnimation(data);
    }

    protected override void OnSkill()
    {
        // _attackData is shared with the bites, so the damage is set afresh before the skill gets
        // it.
        _attackData.SetDamage(GetFinalStat(EStatType.Damage));
        _skillController?.OnEnterSkill(_attackData);
    }

    protected override void OnSkillDone()
    {
        SetAnimation(AnimData.CreateBool(EAnimType.Skill, false));
        // Ends the attack but keeps _target, so OnTryAttack can start biting again if it is still
        // in reach.
        StopFighting();
    }

    // ---- effects

    private void PlayTagEffect()
    {
        if (!EffectPool.Get(EEffectType.AllyTag).Exists(out var effect))
            return;
        // The parent comes first, because the local position set next is counted from it.
        effect.Object.SetParent(Object, keepPlace: false);
        effect.Object.LocalPosition = Vector3.Zero;
        effect.SetScaleFixedFactor(GetModelScaleFactor());
        effect.Play();
    }

    /// <summary>Dust behind whoever runs, and none behind those who fly.</summary>
    private void ShowFootprints()
    {
        // Chooses from the present state each time, so it can be called after any change of stick,
        // quality or body.
        if (!_particleController.Exists())
            return;
        if (
            _isMoving
            && OptionManager.GetOption(OptionManager.EOptionType.HighQuality)
            && !AllyTagManager.IsTaggingByBoneType(EAllyBoneType.Dragon)
        )
            _particleController.Play(EParticleType.Move);
        else
            _particleController.Stop(EParticleType.Move);
    }
}
