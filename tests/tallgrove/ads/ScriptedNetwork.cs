/*
 * Takes the place of an advert network in the tests: it notes what it is asked to load and show,
 * and answers nothing by itself. A test calls `Start` and `Tell` to raise the events that an
 * adapter listens to.
 */
namespace Tallgrove.Tests.Ads;

/// <summary>A network that does only what a test says.</summary>
internal sealed class ScriptedNetwork : IAdNetwork
{
    public event Action? Initialized;
    public event Action<EAdNews, AdInfo, string>? Told;

    public HashSet<string> Ready { get; } = [];

    /// <summary>When which id was loaded, in real seconds.</summary>
    public List<(double At, string UnitId)> Loads { get; } = [];
    public string Shown { get; private set; } = "";
    public bool? HasConsent { get; private set; }
    public string CountryCode => "KR";

    public void Initialize(bool isVerbose) { }

    public void Start() => Initialized?.Invoke();

    public void SetConsent(bool hasConsent, bool doNotSell) => HasConsent = hasConsent;

    /// <summary>
    /// The format is ignored, so a test needs different ids for different formats.
    /// </summary>
    public bool IsReady(EAdFormat format, string unitId) => Ready.Contains(unitId);

    public void Load(EAdFormat format, string unitId) => Loads.Add((Time.Real, unitId));

    public void Show(EAdFormat format, string unitId, string placement) => Shown = unitId;

    public void Create(EAdFormat format, string unitId, AdManager.BannerPosiiton position, float? width) { }

    public void Hide(EAdFormat format, string unitId) { }

    public void SetExtra(string unitId, string name, string value) { }

    public void SetLocalExtra(string unitId, string name, object value) { }

    public void ShowDebugger() { }

    public void Tell(EAdNews news, string unitId, EAdFormat format = EAdFormat.Rewarded, double revenue = 0)
    {
        // `Ready` is changed before the event is raised, so a listener that asks `IsReady` at once
        // sees the new state.
        if (news == EAdNews.Loaded)
            Ready.Add(unitId);
        // Displaying uses an advert up. Closing one that was not told as displayed leaves it
        // ready.
        if (news == EAdNews.Displayed)
            Ready.Remove(unitId);
        Told?.Invoke(news, new AdInfo(format, unitId) { Revenue = revenue }, "");
    }
}
