/*
 * Draws the tag button as idle, tagging or resting. OnUpdate polls the context's functions through
 * ShowTime, which picks the look and writes the remaining time. ChangeLook and ShowSeconds
 * remember what was last shown, in _look and _seconds, and touch the scene only when that changes.
 * Refresh swaps the friend's pictures and resets both, so that everything is drawn anew. The
 * context must be set before Refresh gets a valid friend.
 */
using System.Globalization;

namespace Tallgrove.Allies;

/// <summary>Turns the player into the chosen friend. It shows how long that lasts, and how long the friend then rests.</summary>
public sealed partial class AllyTagButton : IngameButtonBase<AllyTagButton.IngameButtonContext>
{
    public sealed class IngameButtonContext(
        Action onClick,
        Func<bool> onTagTimer,
        Func<bool> onCoolTimer,
        Func<float> onGetCurrTagTime,
        Func<float> onGetCurrCoolTime,
        Func<float> onGetMaxTaggingTime,
        Func<bool> onCanPlayRV,
        Func<int> onGetPlayedRV,
        Func<int> onGetPlayMaxRV
    ) : IngameButtonContextBase(onClick, null, null)
    {
        /// <summary>
        /// Each property asks its function at every read, so the button keeps no copy of the timers
        /// that could grow stale.
        /// </summary>
        public bool IsTagging => onTagTimer();
        public bool IsResting => onCoolTimer();
        public float TagTime => onGetCurrTagTime();
        public float CoolTime => onGetCurrCoolTime();
        public float MaxTagTime => onGetMaxTaggingTime();
        public bool CanPlayRV => onCanPlayRV();
        /// <summary>
        /// With a limit of 5 and 2 videos played, 3 are left.
        /// </summary>
        public int VideosLeft => onGetPlayMaxRV() - onGetPlayedRV();
        public int MostVideos => onGetPlayMaxRV();
    }

    public sealed class AllyTagButtonViewData
    {
        [Set]
        public EAllyRarityType RarityType = EAllyRarityType.Unknown;

        [Set]
        public Sprite? FrameSprite = null;

        [Set]
        public Sprite? BackgroundSprite = null;

        /// <summary>Shown for this rarity alone.</summary>
        [Set]
        public SceneObject? ExclusiveObject = null;
    }

    private enum Look
    {
        /// <summary>
        /// ShowTime never picks this one, so after a reset to it the next ChangeLook surely runs
        /// through.
        /// </summary>
        None,
        Idle,
        Tagging,
        Resting,
    }

    [Set]
    private RVCostView? _rvCostView = null;

    [Set]
    private List<AllyTagButtonViewData> _allyTagButtonViewDatas = [];

    private Look _look;
    /// <summary>
    /// ShowSeconds clamps at 0, so -1 matches no time and forces the next text to be written.
    /// </summary>
    private int _seconds = -1;

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.Right;
    public override int RowIndex => 1;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    protected override void OnInit()
    {
        _rvCostView.Alive()?.TrackAnalyticsPlacement(nameof(ERewardedPlacement.AllyTagRV));
        // The video offer runs the same callback as the button itself; the receiver decides
        // whether a press tags or offers a video.
        _rvCostView.Alive()?.SetOnClickListener(() => Guard.TellAll(Context?.OnClickCallback));
        TakenPlaces.Add(GO_DailyCount.Rect!);
        if (_rvCostView.Exists())
            TakenPlaces.Add(_rvCostView.Object.Rect!);
    }

    protected override void OnRelease() => _rvCostView.Alive()?.SetOnClickListener(null);

    /// <param name="allyID">-1: nobody is chosen, and the button hides.</param>
    public void Refresh(int allyID)
    {
        // A negative id hides the button. An id without a definition leaves the earlier pictures
        // in place.
        Object.SetActive(allyID >= 0);
        if (StaticsAlly.GetDef(allyID) is { } def)
            ApplyAllyVisual(def);
        (_look, _seconds) = (Look.None, -1);
        // Drawn at once, so the new friend does not appear for a frame with the look of the old
        // one.
        if (allyID >= 0)
            ShowTime();
    }

    private void ApplyAllyVisual(AllyDef def)
    {
        IMG_Zuvi.Sprite = AllyHelper.LoadBtnThumbnail(def);
        foreach (var view in _allyTagButtonViewDatas)
        {
            var isIts = view.RarityType == def.Rarity;
            // Set for every view, not just the matching one, because the object of the previous
            // friend's rarity has to go off.
            view.ExclusiveObject.Alive()?.SetActive(isIts);
            if (isIts)
                (IMG_Frame.Sprite, IMG_Background.Sprite) = (view.FrameSprite, view.BackgroundSprite);
        }
    }

    protected override void OnUpdate()
    {
        if (Context is not null)
            ShowTime();
    }

    private void ShowTime()
    {
        var context = Context!;
        // Tagging is asked first and so wins over resting.
        ChangeLook(
            context.IsTagging ? Look.Tagging
            : context.IsResting ? Look.Resting
            : Look.Idle
        );
        if (_look == Look.Tagging)
        {
            // The fill shrinks as the tag runs: 15 of 60 seconds leave 0.75. The lower bound of 1
            // keeps a length of 0 from dividing by zero.
            IMG_TimerBg.FillAmount = 1 - context.TagTime / MathF.Max(context.MaxTagTime, 1);
            ShowSeconds(TMP_Timer, context.MaxTagTime - context.TagTime);
        }
        else if (_look == Look.Resting)
            ShowSeconds(TMP_DeactiveTimer, context.CoolTime);
    }

    private void ChangeLook(Look look)
    {
        // Past this point _seconds is reset too, because both time labels share it; otherwise a
        // rest starting at the second that the tag showed last would leave its own label
        // unwritten.
        if (_look == look)
            return;
        (_look, _seconds) = (look, -1);
        GO_Glow.SetActive(look == Look.Idle);
        GO_Change.SetActive(look != Look.Tagging);
        GO_Outline.SetActive(look == Look.Tagging);
        IMG_TimerBg.Object.SetActive(look == Look.Tagging);
        TMP_Timer.Object.SetActive(look == Look.Tagging);
        IMG_Deactive.Object.SetActive(look == Look.Resting);
        IMG_Deactive.FillAmount = 1;
        // Judged on entering the rest, not each frame. Refresh resets the look and so has it
        // judged again.
        var offersVideo = look == Look.Resting && Context!.CanPlayRV;
        _rvCostView.Alive()?.Object.SetActive(offersVideo);
        GO_DailyCount.SetActive(offersVideo);
        if (offersVideo)
            TMP_DailyCount.Text = string.Create(
                CultureInfo.InvariantCulture,
                $"{LocaleKey.RV_DAILY.Locale()} {Context!.VideosLeft}/{Context.MostVideos}"
            );
    }

    /// <summary>A new text only for a new second.</summary>
    private void ShowSeconds(Label label, float time)
    {
        // The cast drops the fraction, so 59.9 shows 00:59 and 125 shows 02:05; a tag that ran
        // slightly over shows 00:00 instead of a negative time.
        var seconds = Math.Max((int)time, 0);
        if (_seconds == seconds)
            return;
        _seconds = seconds;
        label.Text = string.Create(CultureInfo.InvariantCulture, $"{seconds / 60:D2}:{seconds % 60:D2}");
    }
}
