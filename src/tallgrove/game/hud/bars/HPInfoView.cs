using System.Numerics;

namespace Tallgrove.Game;

/// <summary>The player's health. The first time that some is lost it comes large into the middle, and flies to its place.</summary>
public sealed partial class HPInfoView : UIBase
{
    [Set]
    private ProgressView _progressView = null!;

    [Set]
    private ProgressView _backHpProgressBar = null!;

    [Set]
    private Label _damageText = null!;

    [Set]
    private Curve? _backHpGaugeCurve = null;

    private TrailingBar? _bar;
    private CanvasGroup _canvasGroup = null!;
    private Action? _onApproachHUD;
    private Action? _onRevealComplete;
    private Action? _onRevealCancelled;
    private Action? _onDamageVignette;
    private HPData _latestHPData;
    private bool _isVisible;

    /// <summary>Where its middle is at rest.</summary>
    public Vector2 HUDCenter => (_hudPosition ?? Object.Rect!.AnchoredPosition) + Object.Rect!.Rect.Centre;

    /// <param name="isVisible">It has been revealed before.</param>
    /// <param name="onApproachHUD">It comes near its place: whoever stands there makes room.</param>
    public void Init(bool isVisible, Action? onApproachHUD, Action? onRevealComplete, Action? onRevealCancelled, Action? onDamageVignette)
    {
        _onApproachHUD = onApproachHUD;
        _onRevealComplete = onRevealComplete;
        _onRevealCancelled = onRevealCancelled;
        _onDamageVignette = onDamageVignette;
        _bar = new TrailingBar(_progressView, _backHpProgressBar, _backHpGaugeCurve);
        _canvasGroup = Object.GetOrAdd<CanvasGroup>();
        _damageText.Object.SetActive(false);
        _isVisible = isVisible;
        Object.SetActive(isVisible);
    }

    public void UpdateHP(HPData hpData)
    {
        _latestHPData = hpData;
        if (!_isLockedHP)
            Refresh(hpData.CurrHP, trails: true);
    }

    /// <summary>A reveal that is cut short comes again another time.</summary>
    public void OnHide()
    {
        if (!IsRevealing)
            return;
        StopReveal();
        Guard.TellAll(_onRevealCancelled);
    }

    public void Release()
    {
        StopReveal();
        (_onApproachHUD, _onRevealComplete, _onRevealCancelled, _onDamageVignette) = (null, null, null, null);
    }

    protected override void OnUpdate() => _bar?.Update();

    private void Refresh(float currHP, bool trails)
    {
        if (_bar is null || _latestHPData.MaxHP < 1)
            return;
        currHP = Math.Clamp(currHP, 0, _latestHPData.MaxHP); // a weaker team lowers the most first
        _bar.Show(currHP / _latestHPData.MaxHP, trails);
        _progressView.Label.Alive()?.Write($"{(int)MathF.Ceiling(currHP)}/{_latestHPData.MaxHP}");
    }
}
