/*
 * Carries a pooled pickup through its life: thrown, landed, waiting, sinking or flying to a taker,
 * and back into the pool. OnGet resets it, OnLanded makes it ready to be taken, and OnUpdate
 * drives the current Motion with one shared timer. Absorb and FlyForShow both end in Fly, and
 * Arrive returns the item. An item with an owner starts by itself, on landing or when its own
 * timer runs out. The last types map item types to resources and currencies, which decide whether
 * there is room.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>
/// Something that lies in the field and can be picked up. It goes by itself from one stage to the next, and none of them
/// allocates: hundreds may be about.
/// </summary>
public class Item : IngameObject, ICullable
{
    private enum Motion
    {
        None,
        WaitsToSink,
        Sinks,
        Flies,
    }

    private const float FORCE_FACTOR_DEFAULT = 6;
    private const float DISAPPAER_Y_VALUE = 1;
    private const float MAX_DISAPPEAR_TIME = 1;
    private const double ABSORB_AUDIO_INTERVAL = 0.3;

    /// <summary>
    /// Finds the item for a collider that physics reports. Filled in OnInit and cleared in
    /// OnRelease, so entries outlast the trips through the pool.
    /// </summary>
    private static readonly Dictionary<Collider, Item> _identifierDict = Restart.Emptied(new Dictionary<Collider, Item>());
    /// <summary>
    /// Shared by all items. The lowest possible value lets the first sound through whatever the
    /// clock says.
    /// </summary>
    private static double _lastAbsorbAudioAt = double.MinValue;

    [Set]
    private EItemType _itemType = EItemType.Unknown;

    [Set]
    private Collider? _col = null;

    [Set]
    private LooseBody? _rigid = null;

    [Set]
    private Model? _renderer = null;

    /// <summary>
    /// Full size up to 0.7 of the flight curve's value, then down to 0.35 at the target.
    /// </summary>
    [Set]
    private Curve _absorbScaleCurve = new(new CurveKey(0, 1), new CurveKey(0.7f, 1), new CurveKey(1, 0.35f));

    [Set]
    private string _absorbAudioNameEnum = SoundData.Absorb_Item;

    [Set]
    private float _soundVolume = 1.5f;

    [Set]
    private bool _useAbsorbAudioInterval = false;

    [Set]
    private bool _isDisappear = true;

    [Set]
    private float _waitTimeFromStartDisappear = 20;

    [Set]
    private bool _isAbsorbForceByGround = false;

    [Set]
    private float _autoAbsorbTime = 1;

    [Set]
    private float _autoAbsorbBezierHeight = 2;

    [Set]
    private Curve _autoAbsorbCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private SceneObject? _autoAbsorbTarget;
    private SceneObject? _flightTarget;
    private Action<Item, SceneObject>? _onAutoAbsorbCompleteCallback;
    private bool _isAbsorbSpecific;
    private bool _isConsume;
    private bool _isCulling;
    /// <summary>
    /// The item's own wait time, kept because SetWaitTime overwrites the working one; OnGet puts it
    /// back.
    /// </summary>
    private float _originWaitTimeFromStartDisappear;
    /// <summary>
    /// Counts down apart from _timer, so it also runs while the item is still in the air. Below 0
    /// it is off.
    /// </summary>
    private float _autoAbsorbTimer = -1;

    private Motion _motion;
    /// <summary>
    /// Shared by waiting, sinking and flying, so each change of motion has to set it to 0.
    /// </summary>
    private float _timer;
    private float _flightTime;
    private float _arcHeight;
    private Curve? _flightCurve;
    private Vector3 _from;
    private Quaternion _turnFrom;

    public EItemType ItemType => _itemType;
    public int CurrencyValue { get; set; } = 1;

    /// <summary>As soon as it has landed.</summary>
    public bool CanAbsorb { get; private set; }
    public bool IsCulling => _isCulling;

    static Item() => Restart.Register(() => _lastAbsorbAudioAt = double.MinValue);

    public static Item? Identify(Collider? collider) =>
        collider.Exists() && _identifierDict.TryGetValue(collider, out var item) ? item.Alive() : null;

    protected virtual void OnStartAbsorb() { }

    public void SetIsConsume(bool isConsume) => _isConsume = isConsume;

    /// <summary>Seconds until it sinks; below 0 it stays.</summary>
    public float WaitTime => _waitTimeFromStartDisappear;

    public void SetWaitTime(float seconds) => _waitTimeFromStartDisappear = seconds;

    public virtual void AddForceTorque(Vector3 force, Vector3 torque, Vector3 initialVelocity)
    {
        if (!_rigid.Exists())
            return;
        _rigid.Throw(initialVelocity);
        // A known type loses 6 of its upward push. Thrown straight up with 8 it keeps 2; an item
        // of type Unknown keeps the full 8.
        _rigid.Push(_itemType == EItemType.Unknown ? force : force - Vector3.UnitY * FORCE_FACTOR_DEFAULT, torque);
    }

    // ---- in the pool

    protected override void OnInit()
    {
        _originWaitTimeFromStartDisappear = _waitTimeFromStartDisappear;
        if (_col.Exists())
            _identifierDict[_col] = this;
        if (_rigid.Exists())
            _rigid.Landed += OnLanded;
    }

    public override void OnGet()
    {
        EnableOutline(true);
        Forget();
        (CanAbsorb, _isConsume, _waitTimeFromStartDisappear) = (false, false, _originWaitTimeFromStartDisappear);
        Object.LocalScale = Vector3.One;
    }

    public override void OnReturn() => Forget();

    protected override void OnRelease()
    {
        // Asks only for null and not whether the collider still exists, since the entry of a
        // destroyed one has to go as well.
        if (_col is { } key)
            _identifierDict.Remove(key);
        Forget();
    }

    /// <summary>It has fallen out of the world.</summary>
    public void ReturnForced()
    {
        Forget();
        Return();
    }

    private void Forget()
    {
        (_motion, _autoAbsorbTimer) = (Motion.None, -1);
        (_isAbsorbSpecific, _autoAbsorbTarget, _flightTarget, _onAutoAbsorbCompleteCallback) = (false, null, null, null);
    }

    // ---- on the ground

    private void OnLanded(LooseBody body, Collider? ground)
    {
        if (!Object.ActiveInHierarchy)
            return;
        // Landing starts the owner's flight directly, without Absorb and its sound. If the timer
        // was quicker the item flies already, and the flight must not begin anew.
        if (_isAbsorbSpecific)
        {
            if (_autoAbsorbTarget.Exists(out var target) && _motion != Motion.Flies)
                Fly(_autoAbsorbCurve, _autoAbsorbTime, target, _autoAbsorbBezierHeight);
        }
        else if (!CanAbsorb)
        {
            // Set before the absorber is called, because Absorb refuses a common item that has not
            // landed. It also makes later bounces pass by here, so the waiting time does not start
            // over.
            CanAbsorb = true;
            if (_isAbsorbForceByGround && AbsorberContainer.GetAbsorber().Exists(out var absorber))
                absorber.TryAbsorbForce(_col);
            else if (_isDisappear && _motion == Motion.None)
                (_motion, _timer) = (Motion.WaitsToSink, 0);
        }
    }

    protected override void OnUpdate()
    {
        // Fires once: the step below 0 triggers it, and from then on the first test fails.
        if (_autoAbsorbTimer >= 0 && (_autoAbsorbTimer -= Time.Delta) < 0)
            AbsorbForOwner();
        if (_motion == Motion.None)
            return;
        _timer += Time.Delta;
        if (_motion == Motion.Flies)
            GoOnFlying();
        else if (_motion == Motion.Sinks)
            GoOnSinking();
        else if (_waitTimeFromStartDisappear >= 0 && _timer >= _waitTimeFromStartDisappear)
            BeginSinking();
    }

    private void BeginSinking()
    {
        // The body stops so that it does not work against the position set by hand, and nobody can
        // take the item while it sinks.
        _rigid.Alive()?.Stop();
        (_motion, _timer, _from) = (Motion.Sinks, 0, Object.Position);
        EnableOutline(false);
        (CanAbsorb, _isConsume) = (false, false);
    }

    private void GoOnSinking()
    {
        // Measured from the starting place and capped: after 1.02 seconds it is 1 deep, not 1.02.
        Object.Position = _from - Vector3.UnitY * (DISAPPAER_Y_VALUE * MathF.Min(_timer / MAX_DISAPPEAR_TIME, 1));
        if (_timer >= MAX_DISAPPEAR_TIME)
            Return();
    }

    // ---- to whoever takes it

    /// <summary>Flies to whoever takes it. It counts as taken from the first moment on.</summary>
    public void Absorb(Curve curve, float time, SceneObject target, float height, Action<Item>? startCallback, bool playEffect)
    {
        if (!Object.ActiveInHierarchy || _isConsume)
            return;
        // An owned item goes to its owner alone; anybody else gets a warning and the item stays as
        // it is.
        if (_isAbsorbSpecific && _autoAbsorbTarget != target)
        {
            Log.Warning($"{Name}은(는) {_autoAbsorbTarget.Alive()?.Name} 전용 아이템입니다.");
            return;
        }
        // A common item must have landed and there must be room for its type. An owned one needs
        // neither, but a flight under way is not started again for either.
        if (!CanAbsorb && !_isAbsorbSpecific || _motion == Motion.Flies || !_isAbsorbSpecific && !ItemType.IsAbsorbable())
            return;
        // Cleared before the callbacks, so that a common item cannot be taken a second time from
        // within them.
        CanAbsorb = false;
        OnStartAbsorb();
        startCallback?.Invoke(this);
        if (playEffect)
            PlayAbsorbAudio();
        HapticHelper.PlayOneshot(HapticPreset.LightImpact);
        Fly(curve, time, target, height);
    }

    /// <summary>Only to be seen: it flies over and is worth nothing to anybody.</summary>
    public void FlyForShow(float time, SceneObject target, float height)
    {
        // Makes Absorb refuse the item, so nobody can take it on the way.
        _isConsume = true;
        Fly(_autoAbsorbCurve, time, target, height);
    }

    /// <summary>It belongs to one collector, and comes to him by itself.</summary>
    /// <param name="doneCallback">When it is there.</param>
    public void SetupForCharacterAutoAbsorb(SceneObject target, Action<Item, SceneObject>? doneCallback)
    {
        (_isAbsorbSpecific, _autoAbsorbTarget, _onAutoAbsorbCompleteCallback) = (true, target, doneCallback);
        // With a time of 0 or less the timer stays off and landing alone starts the flight.
        _autoAbsorbTimer = _autoAbsorbTime > 0 ? _autoAbsorbTime : -1;
    }

    private void AbsorbForOwner()
    {
        if (!_isAbsorbSpecific)
            return;
        // If the owner is gone the item can be taken from here on, even if it has not landed yet.
        CanAbsorb = true;
        if (!_autoAbsorbTarget.Exists(out var target)) // he has gone: now it is anybody's
        {
            (_isAbsorbSpecific, _onAutoAbsorbCompleteCallback) = (false, null);
            if (_isDisappear)
                (_motion, _timer) = (Motion.WaitsToSink, 0);
            return;
        }
        Absorb(_autoAbsorbCurve, _autoAbsorbTime, target, _autoAbsorbBezierHeight, startCallback: null, playEffect: false);
    }

    private void Fly(Curve curve, float time, SceneObject target, float height)
    {
        _rigid.Alive()?.Stop();
        _motion = Motion.Flies;
        _timer = 0;
        _flightCurve = curve;
        // The lower limit keeps GoOnFlying from dividing by 0.
        _flightTime = MathF.Max(time, 0.01f);
        _flightTarget = target;
        _arcHeight = height;
        (_from, _turnFrom) = (Object.Position, Object.Rotation);
    }

    private void GoOnFlying()
    {
        // A target that vanishes on the way ends the flight as well; the item then goes back to
        // the pool from where it is.
        if (_timer >= _flightTime || !_flightTarget.Exists(out var target))
        {
            Arrive();
            return;
        }
        // The goal is read in each frame, so the flight follows a moving target, while the start
        // stays fixed.
        var (share, goal) = (_timer / _flightTime, target.Position);
        var t = _flightCurve!.At(share);
        // The middle point lies above the higher end: from height 0 to 1 with an arc of 2 it is at
        // 3.
        var top = ((_from + goal) / 2) with { Y = MathF.Max(_from.Y, goal.Y) + _arcHeight };
        Object.Position = VectorExtensions.CalcBezier(_from, top, goal, t);
        Object.Rotation = Quaternion.Slerp(_turnFrom, target.Rotation, t);
        Object.LocalScale = new Vector3(_absorbScaleCurve.At(t));
    }

    private void Arrive()
    {
        var (callback, owner) = (_onAutoAbsorbCompleteCallback, _autoAbsorbTarget);
        // Told before Return, since OnReturn forgets owner and callback. A flight to anybody but
        // the owner does not tell him.
        if (_isAbsorbSpecific && owner.Exists() && owner == _flightTarget)
            callback?.Invoke(this, owner);
        Return();
        Object.LocalScale = Vector3.One;
    }

    private void PlayAbsorbAudio()
    {
        // With the interval on, a sound at 10.0 silences one at 10.2 but not one at 10.4. A
        // silenced one does not move the time, so a steady stream is still heard now and then.
        if (_useAbsorbAudioInterval && Time.Now - _lastAbsorbAudioAt < ABSORB_AUDIO_INTERVAL)
            return;
        AudioHelper.PlaySFX(_absorbAudioNameEnum, _soundVolume);
        _lastAbsorbAudioAt = Time.Now;
    }

    // ---- out of sight

    public void EnableCull() => SetCulled(true);

    public void DisableCull() => SetCulled(false);

    private void SetCulled(bool isCulled)
    {
        if (_isCulling == isCulled)
            return;
        _isCulling = isCulled;
        // Hides the model only; waiting, sinking and flying go on out of sight.
        if (_renderer.Exists())
            _renderer.Enabled = !isCulled;
    }

    private void EnableOutline(bool isEnabled)
    {
        if (_renderer.Exists())
            _renderer.HasOutline = isEnabled;
    }
}

/// <summary>What enemies leave behind.</summary>
public sealed class DropItem : Item
{
    public override void OnReturn()
    {
        base.OnReturn();
        // OnGet does not reset the value, so it is done here, or the next use would start with the
        // old one.
        CurrencyValue = 1;
    }

    public void SetCurrencyValue(int value) => CurrencyValue = value;
}

/// <summary>Falls where somebody has given up.</summary>
public sealed class Headstone : IngameObject
{
    [Set]
    private Particles? _particle = null;

    public void OnDropDone() => _particle.Alive()?.Play();
}

/// <summary>So much of one thing.</summary>
public sealed class ItemInfo
{
    [Set]
    public EItemType Type = EItemType.Unknown;

    [Set]
    public int Amount = 0;
}

/// <summary>
/// Currency is found by way of the resource, so a new type needs an entry in both tables. Without
/// one it ends as Unknown, which counts as having room.
/// </summary>
public static class ItemTypeExtension
{
    public static EResourceType ConvertToResourceType(this EItemType type) =>
        type switch
        {
            EItemType.Meat => EResourceType.Meat,
            EItemType.Amber => EResourceType.Amber,
            EItemType.Gem => EResourceType.Gem,
            EItemType.Mutant_Meat => EResourceType.Mutant_Meat,
            _ => EResourceType.Unknown,
        };

    public static ECurrencyType ConvertToCurrencyType(this EItemType type) => type.ConvertToResourceType().ToCurrency();

    /// <summary>Whether there is room for it. What needs none always fits.</summary>
    public static bool IsAbsorbable(this EItemType type) => type.ConvertToResourceType().IsAbsorbable();

    public static bool IsAbsorbable(this EResourceType type) =>
        type.ToCurrency() is ECurrencyType.Unknown || UserManager.CheckAbsorbable(type.ToCurrency());

    private static ECurrencyType ToCurrency(this EResourceType type) =>
        type switch
        {
            EResourceType.Meat => ECurrencyType.Meat,
            EResourceType.Amber => ECurrencyType.Amber,
            EResourceType.Gem => ECurrencyType.Gem,
            EResourceType.Mutant_Meat => ECurrencyType.MutantMeat,
            _ => ECurrencyType.Unknown,
        };
}
