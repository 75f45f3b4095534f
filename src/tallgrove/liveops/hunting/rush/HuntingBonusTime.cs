/*
 * Runs a timed bonus that doubles what is carried home, won by a rewarded video. The controller
 * counts the seconds down in Tick and passes them to the button view, which shows either the offer
 * or the time left. A click opens the offer popup, whose callback plays the video, and a video
 * that was seen reaches StartBonus. Snapshots go to the hunt when the bonus begins and when it
 * runs out, and a new controller picks up from the saved one. Release has to be called at the end
 * to destroy the popup.
 */
namespace Tallgrove.LiveOps;

public sealed record HuntingBonusTimeConfig(float BonusDurationSec)
{
    private const float DEFAULT_SECONDS = 30;
    private const int SECONDS_IN_MINUTE = 60;

    public static HuntingBonusTimeConfig Create()
    {
        // The numeric define wins if it is above 0. Otherwise the text define is parsed, with
        // DEFAULT_SECONDS handed along to fall back on.
        var duration = DefineHelper.GetDefineFloat(StaticDefine.HE_BT_DURATION);
        return new(duration > 0 ? duration : DefineHelper.GetDefineString(StaticDefine.HE_BT_ACT_DURA_SEC).FloatValue(DEFAULT_SECONDS));
    }

    /// <summary>A minute that has begun counts as a whole one.</summary>
    public static int BonusDurationToDisplayMinutes(float durationSec) =>
        durationSec <= 0 ? 0 : (int)MathF.Ceiling(durationSec / SECONDS_IN_MINUTE);
}

/// <summary>For a video, what is carried home counts double for a while.</summary>
public sealed class HuntingBonusTimeController(HuntingEventInst inst, LiveOpsResourceGroup resources, HuntingBonusTimeConfig config)
{
    private const int DOUBLED = 2;

    private HuntingBonusTimePopup? _popup;
    /// <summary>
    /// Both clocks are read from the save while the controller is built. A save that is missing or
    /// not valid for restoring gives a default snapshot, so both start at 0.
    /// </summary>
    private float _fieldElapsedSec = Saved(inst).FieldElapsedSec;
    private float _bonusRemain = Saved(inst) is { BonusActive: true } bonus ? bonus.BonusRemainSec : 0;

    public float BonusRemainSec => _bonusRemain;
    /// <summary>
    /// There is no separate flag: the bonus is on exactly while seconds remain, so setting
    /// _bonusRemain starts or ends it.
    /// </summary>
    public bool IsBonusActive => _bonusRemain > 0;

    private static BonusTimePersistSnapshot Saved(HuntingEventInst inst) =>
        inst.Saved.BonusTime is { IsValidForRestore: true, Snapshot: var snapshot } ? snapshot : default;

    private ERewardedPlacement BoostPlacement =>
        inst.Def.CurrencyType switch
        {
            ECurrencyType.GoatBell => ERewardedPlacement.HuntingGoatBoostRV,
            ECurrencyType.PteroWing => ERewardedPlacement.HuntingPteroBoostRV,
            _ => ERewardedPlacement.HuntingBonusTimeRV,
        };

    public int GetNestDepositMultiplier() => IsBonusActive ? DOUBLED : 1;

    /// <param name="view">The button over the event's house, if it is there.</param>
    public void Tick(float deltaTime, BonusTimeButtonView? view)
    {
        // Counts on without a bonus too. In this class it is only stored and restored; nothing is
        // decided by it.
        _fieldElapsedSec += deltaTime;
        if (IsBonusActive)
        {
            // Stopping at 0 makes the end show up in a single tick: 0.01 left less 0.02 gives 0,
            // IsBonusActive turns false and the snapshot goes out once. Ticks before that store
            // nothing, so a caller who wants the current time kept must call EmitBonusTimePersist.
            _bonusRemain = MathF.Max(_bonusRemain - deltaTime, 0);
            if (!IsBonusActive)
                EmitBonusTimePersist();
        }
        view.Alive()?.Apply(_bonusRemain);
    }

    public void EmitBonusTimePersist() => inst.OnBonusTimePersistSnapshot(new(_fieldElapsedSec, IsBonusActive, _bonusRemain));

    // ---- the offer

    public void OnWorldBonusButtonClicked()
    {
        if (IsBonusActive)
            return;
        // The popup is made at the first click and kept for later ones. If it cannot be made, the
        // video is offered without a page and the answer is not needed.
        if (
            _popup is null
            && !PopupManager.TryCreatePopup(new HuntingOfferPopupContext { OnTryPlayRewarded = TryPlayBonusRewardedVideo }, out _popup)
        )
        {
            TryPlayBonusRewardedVideo(static _ => { });
            return;
        }
        AnalyticsHelper.Ad.ReachedDisplayPlacement(BoostPlacement);
        // Only for display: a bonus of 90 seconds is announced as 2 minutes but still lasts 90
        // seconds.
        var minutes = HuntingBonusTimeConfig.BonusDurationToDisplayMinutes(config.BonusDurationSec);
        var texts = HuntingOfferTexts.Load(
            resources,
            ELiveOpsResourceKey.Hunting_Locale_BonusTime,
            ELiveOpsResourceKey.Hunting_BonusTimeMainImage,
            minutes
        );
        _popup.Show(texts, BoostPlacement, minutes);
    }

    /// <param name="onComplete">Once: whether it has begun.</param>
    public void TryPlayBonusRewardedVideo(Action<bool> onComplete)
    {
        // The popup comes here as well, without passing the test in the click handler. A running
        // bonus is neither prolonged nor begun anew.
        if (IsBonusActive)
            onComplete(false);
        else
            HuntingVideo.Play(BoostPlacement, StartBonus, config.BonusDurationSec, onComplete);
    }

    private void StartBonus()
    {
        _bonusRemain = config.BonusDurationSec;
        EmitBonusTimePersist();
    }

    public void Release() => PopupManager.DestroyPopup(ref _popup);
}

/// <summary>Over the event's house: an offer, or how long it still counts double.</summary>
public sealed partial class BonusTimeButtonView : UIBase
{
    [Set]
    private Canvas? _canvas = null;

    [Set]
    private SceneObject? _buttonRoot = null;

    [Set]
    private SceneObject? _timerRoot = null;

    [Set]
    private Button? _button = null;

    [Set]
    private Image? _icon = null;

    [Set]
    private Label? _remainTimeText = null;

    private SceneObject? _follow;
    private Action? _onRvClick;
    /// <summary>
    /// No real count is -1, so the first second of a bonus is written in any case.
    /// </summary>
    private int _shownSeconds = -1;

    public void Init(SceneObject follow, ECurrencyType currency, Action onRvClick)
    {
        _icon.Alive()?.Sprite = CurrencyHelper.LoadThumbnail(currency);
        (_follow, _onRvClick) = (follow, onRvClick);
        // The helper keeps this callback until Release takes it back, so a view must go by way of
        // Release; otherwise the helper would call a destroyed object.
        StageHelper.RegistSetVisibleWorldButton(SetVisible);
    }

    public void Release()
    {
        StageHelper.UnregistSetVisibleWorldButton(SetVisible);
        Object.Destroy();
    }

    public void Show() => SetVisible(true);

    public void SetVisible(bool isVisible) => Object.SetActive(isVisible);

    public void SetCanvasSortOrder(int sortOrder) => _canvas.Alive()?.Order = sortOrder;

    public void Apply(float remainSeconds)
    {
        var isBonus = remainSeconds > 0;
        _buttonRoot.Alive()?.SetActive(!isBonus);
        _timerRoot.Alive()?.SetActive(isBonus);
        // The label changes only with the whole second: 59.9 and 59.1 both give 59, and no new
        // text is built between them.
        var seconds = (int)remainSeconds;
        if (isBonus && seconds != _shownSeconds)
            _remainTimeText.Alive()?.Text = TimeSpan.FromSeconds(_shownSeconds = seconds).GetFormattedTime_MMSS();
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == _button)
            Guard.TellAll(_onRvClick);
    }

    /// <summary>
    /// Done after the ordinary updates, so that the button takes the place its target has reached
    /// in this frame.
    /// </summary>
    protected override void OnLateUpdate() => TakenPlaces.Hover(RTF_Root, _follow);
}
