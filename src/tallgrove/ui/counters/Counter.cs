using System.Collections;
using System.Numerics;

namespace Tallgrove.UI;

/// <summary>
/// Shows an amount. A loss shows at once; after a gain icons fly in and the number counts up from the first landing to the
/// last. It does nothing while the amount stays the same.
/// </summary>
public abstract class Counter<T> : UIBase
    where T : struct, IBinaryInteger<T>
{
    private const float SHORTEST_COUNT = 0.25f;

    /// <summary>A gain on its way, and how much of it is shown.</summary>
    protected sealed class ObtainInfo(T target, bool flies)
    {
        public readonly T Target = target;
        public readonly bool Flies = flies;
        public float Shown;
    }

    /// <summary>The enabled counters of one class, the newest last.</summary>
    private sealed class HUDInfos
    {
        public readonly List<Counter<T>> List = [];
        public (int Frame, T Value)? LastTold;
    }

    private static readonly Dictionary<Type, HUDInfos> _hudDict = Restart.Emptied(new Dictionary<Type, HUDInfos>());

    [Set]
    private bool _useAbsorbFx = true;

    [Set]
    private int _minFxMaxCountPerObtain = 1;

    [Set]
    private int _maxFxMaxCountPerObtain = 30;

    [Set]
    private float _fxCountPerValue = 0.8f;

    [Set]
    private CurrencyEffector? _fx;

    [Set]
    private Image? _icon;

    [Set]
    private ClipPlayer? _iconAnim;

    [Set]
    private Label? _valueTMP;

    /// <summary>The icon's: it lies over all pages while others fly in, to show where they go. The number stays below, on its plate.</summary>
    [Set]
    private Canvas? _layer;

    private readonly List<ObtainInfo> _obtainInfos = [];
    private T _value;
    private double _lastHapticAt = double.MinValue;
    private Sprite? _fxIcon;
    private Vector2 _fxSize;

    /// <summary>Whether gains fly in.</summary>
    public bool UseAbsorbFx
    {
        get => _useAbsorbFx;
        set => _useAbsorbFx = value;
    }
    public int MinFxMaxCountPerObtain => _minFxMaxCountPerObtain;
    public int MaxFxMaxCountPerObtain => _maxFxMaxCountPerObtain;
    public float FxCountPerValue => _fxCountPerValue;

    protected virtual float Interval_Haptic => 0.1f;

    protected abstract T GetCurrencyValue_FromUserData();

    /// <param name="callback">Shows a new amount on all counters of this class. A counter may listen with its own instead.</param>
    protected abstract void RegistEvent(Action<T> callback);
    protected abstract void UnregistEvent(Action<T> callback);

    protected virtual void PlayHaptic() { }

    protected virtual void _OnAbsorbParticle() { }

    protected virtual void _ApplyValue_ForUI(T value) { }

    protected virtual string ValueToString(T value) => value.ToString(null, System.Globalization.CultureInfo.InvariantCulture);

    public void Refresh(bool useSkipAnim) => Refresh(GetCurrencyValue_FromUserData(), useSkipAnim);

    public void Refresh(T value, bool useSkipAnim)
    {
        if (useSkipAnim)
        {
            StopAllRoutines();
            _fx.Alive()?.HideAllParticle();
            _obtainInfos.Clear();
            _value = value;
            ApplyValue_ForUI();
            return;
        }
        var difference = value - Calc_TargetValue();
        if (difference > T.Zero && Object.ActiveInHierarchy)
        {
            var gain = new ObtainInfo(difference, _useAbsorbFx);
            _obtainInfos.Add(gain);
            ApplyValue_ForUI();
            StartRoutine(Co_PlayFx(gain));
            return;
        }
        _value += difference; // gains on their way go on from there
        ApplyValue_ForUI();
    }

    /// <summary>What it will show when all gains have arrived.</summary>
    public T Calc_TargetValue()
    {
        var target = _value;
        foreach (var gain in _obtainInfos)
            target += gain.Target;
        return target;
    }

    public T Calc_CurrentValue() => _value + SumOfShown(_obtainInfos);

    public void SetAbsorbPoint_FromUI(Vector3 worldPosition) => _fx.Alive()?.SetAbsorbPoint_FromUI(worldPosition);

    public void SetSpreadPoint_FromUI(Vector3 worldPosition) => _fx.Alive()?.SetSpreadPoint_FromUI(worldPosition);

    /// <summary>Icons start where the camera sees that point of the field.</summary>
    public void SetSpreadPoint_FromWorld(Vector3 worldPos, Camera worldCamera) => SetSpreadPoint_FromUI(worldCamera.ToScreen(worldPos));

    public void SetIcon(Sprite? icon)
    {
        if (_icon.Exists())
            _icon.Sprite = icon;
    }

    /// <summary>Something else flies in than the counter's own icon.</summary>
    public void SetFxInfo(Sprite? icon, Vector2 size) => (_fxIcon, _fxSize) = (icon, size);

    public void ClearFxInfo() => SetFxInfo(null, default);

    public void SetFxCountInfo(int min, int max, float countPerValue) =>
        (_minFxMaxCountPerObtain, _maxFxMaxCountPerObtain, _fxCountPerValue) = (min, max, countPerValue);

    /// <summary>Shows an amount on all enabled counters of a class; only the newest plays the gain.</summary>
    public static void RefreshAll(Type key, T value, bool force)
    {
        if (!_hudDict.TryGetValue(key, out var infos) || !force && infos.LastTold == (Time.Frame, value))
            return; // each counter passes on the same change
        infos.LastTold = (Time.Frame, value);
        for (var i = infos.List.Count - 1; i >= 0; i--)
            infos.List[i].Refresh(value, useSkipAnim: i < infos.List.Count - 1);
    }

    /// <summary>The newest enabled counter of exactly that class.</summary>
    public static Counter<T>? GetFocusedHUD(Type key) => GetHUDList(key) is [.., var newest] ? newest : null;

    public static THUD? GetFocusedHUD<THUD>()
        where THUD : Counter<T> => (THUD?)GetFocusedHUD(typeof(THUD));

    public static IReadOnlyList<Counter<T>> GetHUDList(Type key) => _hudDict.TryGetValue(key, out var infos) ? infos.List : [];

    public static IEnumerable<THUD> GetHUDList<THUD>()
        where THUD : Counter<T> => GetHUDList(typeof(THUD)).Cast<THUD>();

    protected override void OnCreate()
    {
        if (_fx.Exists())
            _fx.OnAbsorbParticle += OnAbsorbParticle;
    }

    protected override void OnDestroy()
    {
        if (_fx.Exists())
            _fx.OnAbsorbParticle -= OnAbsorbParticle;
    }

    /// <summary>What was gained while it was off is not played again.</summary>
    protected override void OnEnable()
    {
        if (!_hudDict.TryGetValue(GetType(), out var infos))
            _hudDict[GetType()] = infos = new HUDInfos();
        infos.List.Add(this);
        RegistEvent(RefreshAllOfClass);
        Refresh(useSkipAnim: true);
    }

    protected override void OnDisable()
    {
        _hudDict.GetValueOrDefault(GetType())?.List.Remove(this);
        UnregistEvent(RefreshAllOfClass);
    }

    /// <summary>The parts of all gains that are shown already.</summary>
    protected virtual T SumOfShown(IReadOnlyList<ObtainInfo> gains)
    {
        var sum = 0.0;
        foreach (var gain in gains)
            sum += double.CreateSaturating(gain.Target) * gain.Shown;
        return T.CreateSaturating(Math.Round(sum));
    }

    protected virtual double CountIcons(T gain) => Math.Round(double.CreateSaturating(gain) * _fxCountPerValue);

    private void RefreshAllOfClass(T value) => RefreshAll(GetType(), value, force: false);

    private IEnumerator Co_PlayFx(ObtainInfo gain)
    {
        var length = SHORTEST_COUNT;
        if (gain.Flies && _fx.Exists())
        {
            var firstLanding = -1f;
            var icon = _fxIcon ?? (_icon.Exists() ? _icon.Sprite : null);
            var size = _fxIcon is not null ? _fxSize : _icon.Alive()?.Object.Rect!.Size ?? default;
            var count = (int)Math.Clamp(CountIcons(gain.Target), _minFxMaxCountPerObtain, _maxFxMaxCountPerObtain);
            var hidings = _fx.Hidings;
            _fx.Play(
                icon,
                size,
                count,
                (minAbsorbTime, maxAbsorbTime) =>
                {
                    firstLanding = minAbsorbTime;
                    length = Math.Max(length, maxAbsorbTime - minAbsorbTime);
                }
            );
            while (firstLanding < 0 && _fx.Hidings == hidings) // icons that were taken away never land
                yield return null;
            if (firstLanding > 0)
                yield return CoroutineUtil.WaitForSeconds(firstLanding);
        }
        for (var time = 0f; time < length; )
        {
            yield return null;
            time += Time.Delta;
            gain.Shown = Math.Min(time / length, 1);
            ApplyValue_ForUI();
            if (gain.Flies && !_fx.Exists())
                OnAbsorbParticle();
        }
        _value += gain.Target;
        _obtainInfos.Remove(gain);
        ApplyValue_ForUI();
    }

    private void ApplyValue_ForUI()
    {
        var shown = T.Max(Calc_CurrentValue(), T.Zero);
        _layer.Alive()?.OverridesOrder = _obtainInfos.Exists(static gain => gain.Flies);
        if (_valueTMP.Exists())
            _valueTMP.Text = ValueToString(shown);
        _ApplyValue_ForUI(shown);
    }

    private void OnAbsorbParticle()
    {
        _iconAnim.Bounce();
        if (Time.Now - _lastHapticAt > Interval_Haptic)
        {
            _lastHapticAt = Time.Now;
            PlayHaptic();
        }
        _OnAbsorbParticle();
    }
}
