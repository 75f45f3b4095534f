namespace Tallgrove.World;

/// <summary>A blessing on the main screen: its icon, how long it lasts, and a ring that empties.</summary>
public sealed class SanctuaryBuffHudSlotView : BehaviourBase
{
    [Set]
    private Image _gaugeFill = null!;

    [Set]
    private Image _icon = null!;

    [Set]
    private Label _timer = null!;

    public void Apply(Sprite? icon, string timerText, float fill)
    {
        Object.SetActive(true);
        (_icon.Sprite, _timer.Text) = (icon, timerText);
        SetGauge(fill);
    }

    public void SetGauge(float fill) => _gaugeFill.FillAmount = fill;

    public void Hide() => Object.SetActive(false);
}

/// <summary>The blessings that help the player where he is.</summary>
public sealed partial class SanctuaryBuffHudView : UIBase
{
    [Set]
    private List<SanctuaryBuffHudSlotView> _slots = [];

    public IReadOnlyList<SanctuaryBuffHudSlotView> Slots => _slots;

    public void HideAll() => _slots.ForEach(static slot => slot.Alive()?.Hide());
}

/// <summary>Fills the places for blessings on the main screen, the oldest first.</summary>
public sealed class SanctuaryBuffHudPresenter(
    SanctuaryBuffHudView view,
    SanctuaryActivationController activations,
    Func<int, SanctuaryBuffInfo?> getBuffInfo
)
{
    private readonly List<SanctuaryActivationInst> _sessionBuffer = new(view.Slots.Count);

    public void Refresh()
    {
        Collect();
        for (var i = 0; i < view.Slots.Count; i++)
            if (i < _sessionBuffer.Count && getBuffInfo(_sessionBuffer[i].BuildingID) is { } info)
                view.Slots[i].Apply(info.LoadThumbnail(), _sessionBuffer[i].TimerText, FillOf(_sessionBuffer[i], info));
            else
                view.Slots[i].Hide();
    }

    public void RefreshGauge()
    {
        Collect();
        for (var i = 0; i < _sessionBuffer.Count; i++)
            if (getBuffInfo(_sessionBuffer[i].BuildingID) is { } info)
                view.Slots[i].SetGauge(FillOf(_sessionBuffer[i], info));
    }

    public void Release() => view.Alive()?.HideAll();

    private void Collect()
    {
        _sessionBuffer.Clear();
        activations.CollectActiveSessions(ZoneManager.GetCurStage(), _sessionBuffer, view.Slots.Count);
    }

    /// <summary>Of the time that it had when it was woken, however far it has been raised since.</summary>
    private static float FillOf(SanctuaryActivationInst session, SanctuaryBuffInfo info) =>
        session.RemainSeconds / info.GetDurationAtLevel(session.LevelAtActivate);
}
