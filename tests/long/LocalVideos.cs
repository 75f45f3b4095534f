namespace Tallgrove.Tests.Long;

/// <summary>Each is seen to its end within a frame.</summary>
internal sealed class LocalVideos : IAdvertService
{
    public bool IsInterstitialReady => false;
    public bool IsRewardedReady => true;

    public void Start(Action<bool> done) => done(true);

    public void ShowRewarded(string placement, Action<bool> done) => done(true);
}
