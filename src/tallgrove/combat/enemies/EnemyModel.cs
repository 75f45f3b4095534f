/*
 * Drives what is seen and heard of an enemy: clips and sounds at falling health, a hit flash, a
 * dead skin and a body that sinks away. OnInit records the skin materials and the local position
 * that ResetModel later puts back. OnDieDone starts a timer, OnUpdate carries it on, and at its
 * end SetActiveModel(false) resets and hides the model. The model owns one HitFlashEffect over its
 * own skin renderers and must tick it from OnUpdate. GunController shares no state with them; it
 * takes a projectile from the pool and sends it at a target.
 */
using System.Numerics;

namespace Tallgrove.Combat;

/// <summary>How an enemy looks, hurts and goes: it flashes when it is hit, and lies there for a while when it is beaten.</summary>
public class EnemyModel : CharacterModel
{
    /// <summary>Something that happens when so much health is left.</summary>
    public sealed class ModelByHP
    {
        /// <summary>
        /// Compared with the share of health that RefreshHP gets, so 0.5 is due at half health and
        /// the default 1 is due even at full health.
        /// </summary>
        [Set]
        private float _hpPercent = 1;

        [Set]
        private string _animClip = "";

        [Set]
        private string _sfxName = "";

        [Set]
        private float _sfxVolume = 1;

        [Set]
        private float _sfxPitch = 1;

        public float HPPercent => _hpPercent;
        public string AnimClip => _animClip;
        public string SfxName => _sfxName;
        public float SfxVolume => _sfxVolume;
        public float SfxPitch => _sfxPitch;
    }

    /// <summary>
    /// Counted from OnDieDone: the body lies for 2 seconds, then sinks 10 units over 3 more, and is
    /// hidden at 5 seconds.
    /// </summary>
    private const float MAX_WAIT_DIE_TIME = 2;
    private const float MAX_DISAPPEAR_TIME = 3;
    private const float DISAPPAER_Y_VALUE = 10;
    private const float HEIGHT_THAT_HIDES = 4; // as high as the player
    private const float SHADE = 1.3f; // how far behind it nobody is seen
    private const float SLOPE = 0.75f;

    [Set]
    private ClipPlayer? _hpAnimation = null;

    [Set]
    private SceneObject? _centerTf = null;

    [Set]
    private SceneObject? _pointerTf = null;

    [Set]
    private List<ModelByHP> _modelsByHP = [];

    /// <summary>
    /// Entry i belongs to _skinRenderers[i]; ResetModel relies on that order.
    /// </summary>
    private readonly List<Material?> _originMaterials = [];
    private Material? _dieMaterial;
    private Vector3 _originLocalPos;
    /// <summary>
    /// One flag for each entry of the sorted _modelsByHP, by index. It is null until OnInit, and
    /// then the loop in RefreshHP does not run.
    /// </summary>
    private bool[]? _isHpAnimationPlayed;
    private HitFlashEffect? _hitFlashEffect;
    private bool _isModelActive = true;
    /// <summary>
    /// Negative while no body is disappearing, otherwise the seconds since OnDieDone.
    /// </summary>
    private float _disappearTimer = -1;

    public SceneObject? CenterTf => _centerTf.Alive();
    public SceneObject? PointerTf => _pointerTf.Alive();

    protected override void OnInit()
    {
        _originLocalPos = Object.LocalPosition;
        // Highest share first, so one heavy hit goes through its stages in falling order: from 1
        // to 0.2, the stage at 0.7 is handled before the one at 0.3. Sorting later would part the
        // flags from their stages.
        _modelsByHP.Sort(static (a, b) => b.HPPercent.CompareTo(a.HPPercent));
        _isHpAnimationPlayed = new bool[_modelsByHP.Count];
        // Without a skin there are no materials to put back and no flash effect; the loop in
        // ResetModel then runs zero times and the flash calls do nothing.
        if (!SkinRenderer.Exists())
            return;
        _originMaterials.Clear();
        _originMaterials.AddRange(_skinRenderers.Select(static skin => skin.Material));
        _dieMaterial = WorldConfig.GetEnemyDieMat();
        _hitFlashEffect = new HitFlashEffect(_skinRenderers);
    }

    public void SetHitFlashRadius(float radius) => _hitFlashEffect?.SetRadius(radius);

    public void PlayHitFlash(bool shouldPlayFlash)
    {
        if (shouldPlayFlash && !IsCulled && _isModelActive)
            _hitFlashEffect?.Play();
    }

    public void StopHitFlash() => _hitFlashEffect?.Stop();

    /// <param name="currentPercent">Between 0 and 1, despite the name.</param>
    public void RefreshHP(float currentPercent)
    {
        for (var i = 0; i < _isHpAnimationPlayed?.Length; i++)
        {
            var stage = _modelsByHP[i];
            // A stage is due once health is at or below its share: at 0.5 the stages 0.7 and 0.5
            // pass and 0.3 waits. The flag keeps a clip from starting again until ResetModel
            // clears it.
            if (_isHpAnimationPlayed[i] || stage.HPPercent < currentPercent)
                continue;
            if (stage.AnimClip != "")
            {
                _hpAnimation.Alive()?.Play(stage.AnimClip);
                _isHpAnimationPlayed[i] = true;
            }
            if (stage.SfxName != "")
                AudioHelper.PlaySFX(stage.SfxName, stage.SfxVolume, stage.SfxPitch);
        }
    }

    /// <summary>Shown or hidden, it is as if nothing had happened to it.</summary>
    public void SetActiveModel(bool isActive)
    {
        // Stops the sinking, and lets the next OnDieDone start a new one, since that returns early
        // while the timer is 0 or more.
        _disappearTimer = -1;
        // Switching on comes before the reset and switching off after it, so the animations are
        // stopped and rebound before the object is put away.
        if (isActive)
            Object.SetActive(true);
        ResetModel();
        if (!isActive)
            Object.SetActive(false);
        _isModelActive = isActive;
    }

    public void ResetModel()
    {
        Object.LocalPosition = _originLocalPos;
        EnableOutline(true);
        for (var i = 0; i < _originMaterials.Count; i++)
            _skinRenderers[i].Alive()?.Material = _originMaterials[i];
        _hpAnimation.Alive()?.Stop();
        if (_isHpAnimationPlayed is not null)
            Array.Clear(_isHpAnimationPlayed);
        _hitFlashEffect?.Release();
        _anim.Alive()?.Rebind();
    }

    // ---- the end

    protected override void OnDie()
    {
        // Every skin gets the same material here; ResetModel gives each its own back.
        foreach (var renderer in _skinRenderers)
            renderer.Alive()?.Material = _dieMaterial;
    }

    protected override void OnDieDone()
    {
        // A second call while the body lies or sinks would start the wait over.
        if (_disappearTimer >= 0)
            return;
        EnableOutline(false);
        _disappearTimer = 0;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        _hitFlashEffect?.Update();
        if (SkinRenderer.Exists(out var skin) && skin.Height > HEIGHT_THAT_HIDES)
            LetPlayerBeSeen(skin.Height);
        if (_disappearTimer >= 0)
            GoOnDisappearing();
    }

    /// <summary>Nobody fights well who cannot see himself.</summary>
    private void LetPlayerBeSeen(float height)
    {
        if (!StageHelper.GetPlayer().Exists(out var player) || !Camera.Main.Exists(out var camera))
            return;
        // The flat direction from the player to the camera. The dot product tells how far the
        // enemy stands along it, and what is left of the gap is how far it stands to the side. An
        // enemy 6 high hides the player when it is less than 7.8 towards the camera and less than
        // 3 aside; at 4 towards the camera, ShowBefore gets 4 + 4.5 = 8.5.
        var way = ((camera.Object.Position - player.Object.Position) with { Y = 0 }).Normalised();
        var gap = (Object.Position - player.Object.Position) with { Y = 0 };
        var nearer = Vector3.Dot(gap, way);
        if (nearer > 0 && nearer < height * SHADE && (gap - way * nearer).Length() < height / 2)
            player.ShowBefore(nearer + height * SLOPE);
    }

    private void GoOnDisappearing()
    {
        _disappearTimer += Time.Delta;
        // Stays 0 during the wait because of the clamp. At 3.5 seconds it is (3.5 - 2) / 3 = 0.5,
        // so the body is 5 units down.
        var share = Math.Clamp((_disappearTimer - MAX_WAIT_DIE_TIME) / MAX_DISAPPEAR_TIME, 0, 1);
        Object.LocalPosition = _originLocalPos - Vector3.UnitY * (DISAPPAER_Y_VALUE * share);
        if (share >= 1)
            SetActiveModel(false);
    }

    private void EnableOutline(bool isEnabled)
    {
        foreach (var renderer in _skinRenderers)
            renderer.Alive()?.HasOutline = isEnabled;
    }
}

/// <summary>A short light over somebody's skin. Small ones light up more.</summary>
public sealed class HitFlashEffect(List<Model> renderers)
{
    private const float FLASH_DURATION_SEC = 0.2f;
    private const float MAX_RADIUS = 20;

    /// <summary>A single flash may hide a face. Whoever is bitten by seven flashes all the time, and keeps his: so it gets this faint.</summary>
    private const float LASTING_SHARE = 0.4f;
    /// <summary>
    /// Seconds of unbroken flashing until _glare is full, and as many without a flash until it is
    /// gone. After one flash of 0.2 seconds it is about a third, which weakens the light to 0.8 of
    /// itself.
    /// </summary>
    private const float FAINT_AFTER = 0.6f;

    [Lasting]
    private static Colour s_high = new(0.8f, 0.8f, 0.8f);

    [Lasting]
    private static Colour s_low = new(0.357f, 0.357f, 0.357f);

    private float _cachedRadius = MAX_RADIUS;
    /// <summary>
    /// Negative when no flash runs, otherwise the seconds since Play.
    /// </summary>
    private float _elapsedTime = -1;

    /// <summary>0: there was none for a while. 1: there has been hardly a moment without.</summary>
    private float _glare;

    /// <summary>
    /// Radius 0 gives s_high, and 20 or more gives s_low.
    /// </summary>
    private Colour FlashStart => Colour.Mix(s_high, s_low, Math.Clamp(_cachedRadius / MAX_RADIUS, 0, 1));

    public void SetRadius(float radius) => _cachedRadius = radius;

    public void Play()
    {
        // A hit during a flash starts it again at its beginning, but leaves _glare as it is, so
        // quick hits still grow fainter.
        _elapsedTime = 0;
        Apply(1);
    }

    public void Stop()
    {
        _elapsedTime = -1;
        Apply(0);
    }

    public void Release() => Stop();

    public void Update()
    {
        // Stands before the early return because the glare must also fade while no flash runs.
        _glare = MathUtil.Approach(_glare, _elapsedTime < 0 ? 0 : 1, Time.Delta / FAINT_AFTER);
        if (_elapsedTime < 0)
            return;
        _elapsedTime += Time.Delta;
        if (_elapsedTime >= FLASH_DURATION_SEC)
            Stop();
        else
            Apply(1 - _elapsedTime / FLASH_DURATION_SEC);
    }

    public static void DEV_SetFlashColorHigh(Colour colour) => s_high = colour;

    public static void DEV_SetFlashColorLow(Colour colour) => s_low = colour;

    private void Apply(float share)
    {
        var (red, green, blue, _) = FlashStart;
        // Splits the colour into a strength and a hue whose largest channel is 1: (0.8, 0.4, 0)
        // becomes strength 0.8 and hue (1, 0.5, 0). Black has no hue and would divide by zero, so
        // only its strength is set.
        var light = Math.Max(red, Math.Max(green, blue));
        share *= float.Lerp(1, LASTING_SHARE, _glare);
        foreach (var renderer in renderers)
        {
            renderer.Alive()?.Flash = light * share;
            if (light > 0)
                renderer.Alive()?.FlashColour = new Colour(red / light, green / light, blue / light);
        }
    }
}

/// <summary>Where an enemy shoots from.</summary>
public sealed class GunController : BehaviourBase
{
    private const float FIXED_POS_Y = 2;
    private const float ITS_OWN_SPEED = -1;

    [Set]
    private LayerMask _bulletLayerMask = 0;

    [Set]
    private EIngameObjectType _projectileType = EIngameObjectType.Pool_Bullet;

    [Set]
    private SceneObject? _fireTf = null;

    [Set]
    private Particles? _fireFX = null;

    [Set]
    private List<string> _sfxPool = [];

    [Set]
    private Model? _outline = null;

    public Vector3 FirePosition => _fireTf.Exists() ? _fireTf.Position : Object.Position + Vector3.UnitY * FIXED_POS_Y;

    public void SetOutline(bool isActive) => _outline.Alive()?.HasOutline = isActive;

    public void Shoot(SceneObject? target, AttackData data, CharacterBase? shooter)
    {
        // The target is looked at first, so without one no projectile is taken from the pool.
        if (!target.Exists() || !IngameObjectPool.Get<Projectile>(_projectileType).Exists(out var projectile))
            return;
        _fireFX.Alive()?.Play();
        projectile.Object.Position = FirePosition;
        // Only the target's X and Z count: one at (3, 7, 5) is aimed at as (3, 2, 5).
        projectile.SetShootInfo(
            target.Position with
            {
                Y = FIXED_POS_Y,
            },
            data.Damage,
            _bulletLayerMask,
            shooter,
            ITS_OWN_SPEED,
            suppressHitFlash: false
        );
        if (_sfxPool.Count > 0)
            AudioHelper.PlaySFX(_sfxPool[Dice.Range(0, _sfxPool.Count)]);
    }
}
