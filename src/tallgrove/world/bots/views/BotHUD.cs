namespace Tallgrove.World;

/// <summary>Below a helper in the field: what it is called, what it carries, and how full it is.</summary>
public sealed partial class BotHUD : UIBase, IPoolObject
{
    private const float FADE_TIME = 0.2f;

    [Set] private ProgressView _progressView = null!;
    [Set] private CurrencyViewGroup _currencyViewGroup = null!;
    [Set] private AtPoint _place = null!;

    public IPoolBase? OwnPool { get; set; }

    internal BotHUDCanvas? Canvas { get; set; }
    internal bool IsRead { get; private set; }

    public void Init(SceneObject target, string nameLocaleKey)
    {
        _place.Target = target;
        LocaleHelper.Localize(TMP_Name, nameLocaleKey);
        SetValues([], 0, plight: null);
    }

    /// <summary>What it has none of is left out.</summary>
    public void SetValues(IEnumerable<CurrencyValue> currencyValues, int maxAmount, string? plight)
    {
        var carried = currencyValues.Where(static value => value.Amount > 0).ToList();
        var load = carried.Sum(static value => value.Amount);
        _currencyViewGroup.SetValues(carried);
        _progressView.Progress = maxAmount > 0 ? (float)load / maxAmount : 0;
        _progressView.Text = plight?.Locale() ?? $"{load.ToStringWithUnit()}/{maxAmount.ToStringWithUnit()}";
    }

    /// <summary>The player's face is not to be written on, nor another's label, and behind the counters nobody can read it.</summary>
    protected override void OnLateUpdate()
    {
        var place = RTF_Self.Bounds;
        IsRead = place.Top <= Interface.Size.Y - TakenPlaces.TOP && !(TakenPlaces.OfPlayer is { } player && player.Overlaps(place)) && Canvas.Alive()?.IsTaken(place, this) != true;
        CVG_Self.Alpha = MathUtil.Approach(CVG_Self.Alpha, IsRead ? 1 : 0, Time.Delta / FADE_TIME);
    }

    public void OnGenerate() { }
    public void OnGet() { }
    public void OnReturn() => _place.Target = null;
    public void OnTerminate() { }
}

public sealed class BotHUDPool : ObjectPoolElement<BotHUD>;

/// <summary>The labels of all helpers in a chapter.</summary>
public sealed class BotHUDCanvas : BehaviourBase
{
    private readonly Dictionary<(EBotAbilityCategory Category, int Key), BotHUD> _botHUDs = [];

    /// <summary>Takes the place of the one that the helper had.</summary>
    public void AddHUD(EBotAbilityCategory category, int key, BotHUD hud)
    {
        RemoveHUD(category, key);
        hud.Canvas = this;
        hud.Object.SetParent(Object, keepPlace: false);
        _botHUDs[(category, key)] = hud;
    }

    /// <summary>By one that comes before it.</summary>
    internal bool IsTaken(in Rect place, BotHUD by)
    {
        foreach (var hud in _botHUDs.Values)
            if (hud == by)
                return false;
            else if (hud.IsRead && hud.RTF_Self.Bounds.Overlaps(place))
                return true;
        return false;
    }

    public void RemoveHUD(EBotAbilityCategory category, int key)
    {
        if (_botHUDs.Remove((category, key), out var hud))
            hud.OwnPool?.Return(hud);
    }

    public void SetValues(EBotAbilityCategory category, int key, IEnumerable<CurrencyValue> currencyValues, int maxAmount, string? plight) =>
        _botHUDs.GetValueOrDefault((category, key)).Alive()?.SetValues(currencyValues, maxAmount, plight);

    public void Release()
    {
        foreach (var hud in _botHUDs.Values)
            hud.OwnPool?.Return(hud);
        _botHUDs.Clear();
    }
}
