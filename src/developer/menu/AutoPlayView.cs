/*
 * Turns automatic play on and off from one button and shows the state by colour. Clicks, calls
 * from other code and the start-up value all end in Play, which keeps the flag, the default type
 * in AutoPlayManager, the input block and the colour loop in step.
 */
namespace Tallgrove.Developer;

/// <summary>The developers' switch for automatic play. While it is on, nobody else can press anything.</summary>
public sealed partial class AutoPlayView : UIBase
{
    [Set]
    private Colour _colorForReady = Colour.White;

    [Set]
    private Colour _colorForPlaying = Colour.Parse("#57C73F");

    private TweenUtil.Token _tweener;
    private bool _isPlaying;

    public void OnClick() => Play(!_isPlaying);

    public void StartAutoPlay() => Play(true);

    public void StopAutoPlay() => Play(false);

    protected override void OnStart()
    {
        // The event reports later changes, so the present value is read separately below.
        // OnDestroy takes the same handler off again.
        CheatInitializer.OnEnableAutoPlayChanged += GO_Go.SetActive;
        GO_Go.SetActive(CheatInitializer.EnableAutoPlay);
        Play(AutoPlayManager.Instance.DefaultType == EDefaultType.Autoplay);
    }

    protected override void OnDestroy()
    {
        CheatInitializer.OnEnableAutoPlayChanged -= GO_Go.SetActive;
        _tweener.Stop();
    }

    private void Play(bool isPlaying)
    {
        _isPlaying = isPlaying;
        AutoPlayManager.Instance.SetDefaultType(isPlaying ? EDefaultType.Autoplay : EDefaultType.None);
        IMG_Block.IsHit = isPlaying;
        // A loop still running would go on changing the colour set below, so it is stopped first.
        _tweener.Stop();
        IMG_Go.Colour = isPlaying ? _colorForPlaying : _colorForReady;
        if (isPlaying)
            _tweener = TweenUtil.LoopColor(IMG_Go, Colour.Clear, new TweenUtil.Params(TimeType.Unscale) { isYoyo = true, secDuration = 1 });
    }
}
