namespace Tallgrove.Tests;

/// <summary>Each video runs until the test ends it; the game hears of it within a second.</summary>
internal sealed class LongVideo : IAdvertService
{
    public Action<bool>? End { get; private set; }
    public bool IsInterstitialReady => false;
    public bool IsRewardedReady { get; set; } = true;

    public void Start(Action<bool> done) => done(true);

    public void ShowRewarded(string placement, Action<bool> done) => End = done;
}
