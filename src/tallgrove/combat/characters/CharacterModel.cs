/*
 * Keeps the visible side of a character: animator, renderers, scale, hit effect and culling. Init
 * finds the parts and switches the animator on unless the model is culled; the clips then call the
 * trigger methods, which pass the event to the registered callback. Each change of scale goes
 * through SetScale, at once or step by step in a coroutine, so the listener hears of it. Release
 * drops the callbacks, expires the handler and switches the animator off, so a model used again
 * needs Init and fresh callbacks.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>
/// What one sees of a character. Whoever moves it or lets it fight holds its <see cref="Handler"/>, which ends with the
/// model. Members that a template leaves out are found on the model itself.
/// </summary>
public partial class CharacterModel : BehaviourBase
{
    /// <summary>A scale factor of 25 shows a model as large as it was made.</summary>
    public const float MODEL_SCALE_FACTOR = 25;
    private const float CHANGE_SCALE_TIME = 0.25f;
    private const string MOUTH = "Mouth";

    /// <summary>
    /// Overshoots before it settles: at 0.6 of the time the curve stands at 1.12, so growing from 1
    /// to 2 passes through 2.12 and ends at 2.
    /// </summary>
    private static readonly Curve s_growing = new(new CurveKey(0, 0, 0, 3), new CurveKey(0.6f, 1.12f), new CurveKey(1, 1));

    [Set]
    protected Animator? _anim = null;

    [Set]
    protected List<Model> _skinRenderers = [];

    [Set]
    private SceneObject? _attackEffectTf = null;

    [Set]
    private SceneObject? _headTf = null;

    [Set]
    protected SceneObject? _armature = null;

    [Set]
    private float _armatureScaleFactor = 1 / MODEL_SCALE_FACTOR;

    [Set]
    private Curve _changeScaleAnimCurve = s_growing;

    private Routine? _coChangeScale;
    /// <summary>
    /// Init does not reset this, so a model that is initialised while culled keeps its animator
    /// off.
    /// </summary>
    private bool _isCulled;
    private Action? _onDealDamage;
    private Action? _onTakeDamage;
    private Action? _onSkill;
    private Action? _onSkillDone;
    private Action? _onPlaySkillEffect;
    private Action<float>? _onScaleChanged;

    public Animator? Animator => _anim.Alive();
    public bool IsCulled => _isCulled;
    public float ArmatureScaleFactor => _armatureScaleFactor;
    public Model? SkinRenderer => _skinRenderers.Count > 0 ? _skinRenderers[0].Alive() : null;

    public SceneObject GetHeadTF() => _headTf.Alive() ?? Object;

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    protected virtual void OnDie() { }

    protected virtual void OnDieDone() { }

    public void Init(bool useAnimationDampTime)
    {
        // Before OnInit, so that a subclass finds the animator, renderers and armature in place.
        FindParts();
        OnInit();
        _dampTargets.Clear();
        _useAnimationDampTime = useAnimationDampTime;
        // Release leaves the animator disabled, and a model that is used again would stand still
        // without this.
        SwitchAnimator();
    }

    /// <summary>Also before the model is initialised, as its looks may be set first.</summary>
    private void FindParts()
    {
        // Fills only what is empty, so parts set by the template win and running it in both
        // OnCreate and Init does no harm.
        if (!_anim.Exists())
            _anim = GetInChildren<Animator>(includeInactive: true);
        if (_skinRenderers.Count == 0)
            Object.GetAllInChildren(_skinRenderers, includeInactive: true);
        if (!_armature.Exists())
            _armature = Object;
    }

    protected override void OnCreate() => FindParts();

    /// <summary>
    /// An animator that rests out of sight does not hear that its land is hidden: it would go on winding up for a blow that is over.
    /// </summary>
    protected override void OnDisable() => _anim.Alive()?.Rebind();

    public void Release()
    {
        (_onDealDamage, _onTakeDamage, _onSkill, _onSkillDone, _onPlaySkillEffect, _onScaleChanged) = (null, null, null, null, null, null);
        if (_anim.Exists())
            _anim.Enabled = false;
        // Whoever still holds the handler can go on calling it without effect. Clearing the field
        // makes the next GetHandler build a working one.
        _handler?.Expire();
        _handler = null;
        _dampTargets.Clear();
        OnRelease();
    }

    /// <summary>
    /// Replaces the former callback, as the Regist methods below do too: each event has one
    /// listener, and null removes it.
    /// </summary>
    public void SetOnDealDamage(Action? callback) => _onDealDamage = callback;

    public void RegistOnTakeDamage(Action? callback) => _onTakeDamage = callback;

    public void RegistOnSkill(Action? callback) => _onSkill = callback;

    public void RegistOnSkillDone(Action? callback) => _onSkillDone = callback;

    public void RegistOnPlaySkillEffect(Action? callback) => _onPlaySkillEffect = callback;

    public void RegistOnScaleChanged(Action<float>? callback)
    {
        _onScaleChanged = callback;
        // Tells the new listener the present scale at once, as the next change may be long in
        // coming.
        if (_armature.Exists())
            callback?.Invoke(_armature.LocalScale.X);
    }

    // ---- called by the clips

    public void OnTriggerHit() => _onDealDamage?.Invoke();

    public void OnTriggerDamaged() => _onTakeDamage?.Invoke();

    public void OnTriggerSkill() => _onSkill?.Invoke();

    public void OnTriggerSkillDone() => _onSkillDone?.Invoke();

    public void OnPlaySkillEffect() => _onPlaySkillEffect?.Invoke();

    /// <summary>
    /// The clip only reports its end; AnimAttackStart decides by _isLoopAttack whether another bite
    /// follows.
    /// </summary>
    public void OnTriggerAttackDone() => AnimAttackStart(isFirstAttack: false);

    public void OnTriggerDie() => OnDie();

    public void OnTriggerDieDone() => OnDieDone();

    // ---- looks

    /// <param name="changeScale">Larger with the player's first levels.</param>
    public void PlayHitFX(EEffectType type, bool changeScale)
    {
        if (!AttackEffectTF.Exists(out var place) || !EffectPool.Get(type).Exists(out var effect))
            return;
        effect.Object.Position = place.Position;
        effect.Object.Rotation = Quaternion.Identity;
        // Level 1 gives 0, level 2 gives 1, and level 3 and above give 2.
        if (changeScale)
            effect.SetScaleFixedFactor(Math.Min(UserManager.Level - 1, 2));
        effect.Play();
    }

    /// <summary>
    /// Made on first use and then kept. A destroyed anchor counts as none and is replaced; without
    /// a body the result stays null and the next call tries again.
    /// </summary>
    private SceneObject? AttackEffectTF => _attackEffectTf = _attackEffectTf.Alive() ?? AddAnchor(MOUTH);

    /// <summary>A point that goes with the model, such as its mouth. None without a body.</summary>
    protected SceneObject? AddAnchor(string anchor)
    {
        if (!SkinRenderer.Exists(out var body))
            return null;
        var point = new SceneObject(anchor, body.Object);
        point.Add(new AtAnchor { Anchor = anchor });
        return point;
    }

    public void ChangeSkinMaterial(Material? material)
    {
        if (material is null)
            Log.Error("할당하고자 하는 메테리얼이 null입니다");
        else if (!SkinRenderer.Exists(out var renderer))
            Log.Error("할당하고자 하는 렌더러가 0입니다.");
        else
            renderer.Material = material;
    }

    public void ChangeScale(float scaleFactor, bool immediate)
    {
        if (!_armature.Exists())
        {
            Log.Error("스케일을 변경시키고자 하는 armature가 null입니다.");
            return;
        }
        // With the default armature factor of 1 / 25, a scale factor of 50 gives a goal of 2 on
        // all three axes.
        var goal = new Vector3(scaleFactor * _armatureScaleFactor);
        if (immediate || !Object.ActiveInHierarchy)
        {
            // A coroutine still under way would overwrite the goal with its next step, so it is
            // stopped first.
            this.ReleaseCoroutine(ref _coChangeScale);
            SetScale(goal);
        }
        else
            this.SwapCoroutine(ref _coChangeScale, Co_ChangeScale(_armature.LocalScale, goal));
    }

    private IEnumerator Co_ChangeScale(Vector3 origin, Vector3 goal)
    {
        // Begins with one frame's time already counted, so the first step does not merely repeat
        // the old scale.
        for (var timer = Time.Delta; timer < CHANGE_SCALE_TIME; timer += Time.Delta)
        {
            SetScale(origin + (goal - origin) * _changeScaleAnimCurve.At(timer / CHANGE_SCALE_TIME));
            yield return null;
        }
        // The loop ends before the timer's share reaches 1, so the exact goal is set here.
        SetScale(goal);
    }

    private void SetScale(Vector3 scale)
    {
        // Asked at each step, since the armature may be destroyed while the coroutine runs.
        if (!_armature.Exists())
            return;
        _armature.LocalScale = scale;
        _onScaleChanged?.Invoke(scale.X);
    }

    /// <summary>Nobody looks: it costs nothing.</summary>
    public void EnableCull() => SetCulled(true);

    public void DisableCull() => SetCulled(false);

    private void SetCulled(bool isCulled)
    {
        // Set before SwitchAnimator, which reads it.
        _isCulled = isCulled;
        SwitchAnimator();
        foreach (var renderer in _skinRenderers)
            if (renderer.Exists())
                renderer.Enabled = !isCulled;
    }

    /// <summary>
    /// An override has to call this base, or damped floats stop moving towards their targets.
    /// </summary>
    protected override void OnUpdate()
    {
        if (_dampTargets.Count > 0)
            GoToDampTargets();
    }

    private void SwitchAnimator()
    {
        if (_anim.Exists())
            _anim.Enabled = !_isCulled;
    }
}
