using System.Numerics;

namespace Tallgrove.Combat;

public enum EAnimUserType
{
    Unknown = -1,
    Player = 1,
    AllyUnit = 2,
}

public enum EAllyBoneType
{
    Unknown = -1,
    Raptor = 1,
    Dragon = 2,
}

/// <summary>Where on a model an effect belongs.</summary>
public sealed class EffectTransform
{
    [Set]
    public EEffectType _type = EEffectType.Unknown;

    [Set]
    public SceneObject? _transform = null;

    /// <summary>The first of a type counts.</summary>
    internal static void Collect(List<EffectTransform> points, Dictionary<EEffectType, SceneObject> found)
    {
        found.Clear();
        foreach (var point in points)
            if (!found.TryAdd(point._type, point._transform!))
                Log.Error($"이미 포함된 타입입니다. type : {point._type}");
    }
}

/// <summary>Where effects belong on every body that names no place of its own for them. All others stand at its feet.</summary>
public sealed class EffectPlaces
{
    public sealed class Place
    {
        /// <summary>Of the body; none: it goes with the whole of it.</summary>
        [Set]
        public string _anchor = "";

        /// <summary>From there, as the body turns.</summary>
        [Set]
        public Vector3 _offset = default;

        [Set]
        public List<EEffectType> _types = [];
    }

    private const string PATH = "Ally/EffectPlaces";

    [Set]
    private List<Place> _places = [];

    public static Place? Find(EEffectType type) => Assets.Load<EffectPlaces>(PATH)?._places.Find(place => place._types.Contains(type));
}

/// <summary>The clips for whoever wears a body: the player carries eggs, a friend does not.</summary>
public sealed class RaptorAnimDataContainer
{
    public sealed class RaptorAnimData
    {
        [Set]
        public EAnimUserType _userType = EAnimUserType.Unknown;

        [Set]
        public EAllyBoneType _boneType = EAllyBoneType.Unknown;

        [Set]
        public AnimationController? _anim = null;
    }

    [Set]
    private List<RaptorAnimData> _datas = [];

    public AnimationController? GetAnimatorController(EAnimUserType userType, EAllyBoneType boneType) =>
        _datas.Find(data => data._userType == userType && data._boneType == boneType)?._anim;
}

/// <summary>Burns around the player until it is released.</summary>
public sealed class TranscendAuraEffect : BehaviourBase
{
    public void Release() => Object.Destroy();
}

/// <summary>The dinosaurs of the player's side. They carry eggs, wear auras, and turn red where it hurts.</summary>
public sealed class RaptorModel : CharacterModel
{
    private const float CHANGE_DMG_SKIN_TIME = 1;
    private const float EMERGING_SPEED = 60;
    private const string CARRY = "Carry";

    private static readonly Colour s_hurt = new(1, 0, 0);

    [Set]
    private List<EffectTransform> _effectTfs = [];

    [Set]
    private SceneObject? _eggTransform = null;

    [Set]
    private SceneObject? _transcendAuraRoot = null;

    [Set]
    private Curve _damagedAnimCurve = new(new CurveKey(0, 0.3f, 0, 3), new CurveKey(1, 1)); // his face is seen through it, and it is mostly over at once: half red over green is mud

    [Set]
    private RaptorAnimDataContainer? _animDataContainer = null;

    [Set]
    private EAllyBoneType _boneType = EAllyBoneType.Unknown;

    private readonly Dictionary<EEffectType, SceneObject> _effectTfSet = [];
    private Model? _hurtSkin;
    private float _hurtTime;
    private float _prominence;
    private TranscendAuraEffect? _currentAura;

    public EAllyBoneType BoneType => _boneType;

    protected override void OnInit() => EffectTransform.Collect(_effectTfs, _effectTfSet);

    public void SetAnimatorController(EAnimUserType userType)
    {
        if (userType != EAnimUserType.Unknown)
            SetAnimatorController(_animDataContainer?.GetAnimatorController(userType, _boneType));
    }

    public void SetAnimatorController(AnimationController? controller)
    {
        if (controller is not null && _anim.Exists())
            _anim.Controller = controller;
    }

    public void ChangeDamagedSkin()
    {
        (_hurtSkin, _hurtTime) = (SkinRenderer, 0);
        if (!_hurtSkin.Exists())
            Log.Warning($"[RaptorMode - ChangeDamagedSkin] SkinRenderer가 null입니다. 대상 : {Name}");
        ShowHurt();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        _hurtTime += Time.Delta;
        ShowHurt();
        Emerge();
    }

    /// <summary>For as long as it is asked for in each frame. It emerges and sinks back, and never jumps.</summary>
    internal void ShowBefore(float distance) => _prominence = MathF.Max(_prominence, distance);

    private void Emerge()
    {
        if (SkinRenderer.Exists(out var skin) && skin.Prominence != _prominence)
            skin.Prominence += Math.Clamp(_prominence - skin.Prominence, -EMERGING_SPEED * Time.Delta, EMERGING_SPEED * Time.Delta);
        _prominence = 0;
    }

    private void ShowHurt()
    {
        if (!_hurtSkin.Exists(out var skin))
            return;
        var isOver = _hurtTime >= CHANGE_DMG_SKIN_TIME;
        skin.FlashColour = s_hurt;
        skin.Flash = isOver ? 0 : 1 - Math.Clamp(_damagedAnimCurve.At(_hurtTime / CHANGE_DMG_SKIN_TIME), 0, 1);
        if (isOver)
            _hurtSkin = null;
    }

    /// <summary>Where an egg rides.</summary>
    public SceneObject EggTransform
    {
        get
        {
            _eggTransform = _eggTransform.Alive() ?? AddAnchor(CARRY);
            return _eggTransform.Alive() ?? Object;
        }
    }

    public void SetEggTransform(SceneObject? eggTf)
    {
        if (!eggTf.Exists())
            return;
        eggTf.SetParent(EggTransform, keepPlace: false);
        (eggTf.LocalPosition, eggTf.LocalRotation, eggTf.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
    }

    public SceneObject? GetEffectTransform(EEffectType type)
    {
        if (_effectTfSet.TryGetValue(type, out var point) && point.Exists())
            return point;
        return _effectTfSet[type] = EffectPlaces.Find(type) is { } place ? MakePoint(place) : Object;
    }

    private SceneObject MakePoint(EffectPlaces.Place place)
    {
        var anchor = place._anchor == "" ? Object : AddAnchor(place._anchor).Alive() ?? Object;
        return place._offset == Vector3.Zero ? anchor : new SceneObject(nameof(EffectPlaces), anchor) { LocalPosition = place._offset };
    }

    /// <summary>Empty takes it off.</summary>
    public void ApplyTranscendAura(string effectPath)
    {
        ReleaseTranscendAura();
        if (effectPath != "" && ResourceLoader.Load<SceneObject>(effectPath).Exists(out var template))
            _currentAura = template.Copy(_transcendAuraRoot.Alive() ?? Object).GetOrAdd<TranscendAuraEffect>();
    }

    public void ReleaseTranscendAura()
    {
        _currentAura.Alive()?.Release();
        _currentAura = null;
    }
}
