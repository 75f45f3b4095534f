namespace Tallgrove.Desktop.StandIns;

/// <summary>Pretends to advertise something that nobody can buy, for as long as a real advert would.</summary>
internal sealed class LocalAdverts(Mood mood) : IAdvertService
{
    private const string Layout = "UI/AdvertView";
    private const float ShortSeconds = 5, VideoSeconds = 8;

    private static readonly Dictionary<string, string[]> s_texts = new()
    {
        ["en"] = ["Snail sneakers", "One foot, three shoes. Nobody knows why.", "Only pretending: no real advert", "Stop it"],
        ["ko"] = ["달팽이 운동화", "발은 하나, 신발은 셋. 이유는 아무도 몰라요.", "진짜 광고가 아니에요", "그만 볼래요"],
    };

    private bool _isUp;

    public bool IsInterstitialReady => _isUp;
    public bool IsRewardedReady => _isUp;

    /// <summary>One that fails comes up, and then has nothing to show.</summary>
    public void Start(Action<bool> done) => LocalService.Answer(mood == Mood.Failing ? Mood.Working : mood, isUp =>
    {
        _isUp = isUp;
        done(isUp);
    }, true, false);

    public void ShowRewarded(string placement, Action<bool> done) => Show(VideoSeconds, canStop: true, done);
    public void ShowInterstitial(string placement, Action<bool> done) => Show(ShortSeconds, canStop: false, done);

    private void Show(float seconds, bool canStop, Action<bool> done)
    {
        if (mood == Mood.Failing || !Assets.Load<AdvertView>(Layout).Exists(out var template))
        {
            done(false);
            return;
        }
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        view.Run(LocalPanel.Own(s_texts), seconds, canStop, isSeen =>
        {
            done(isSeen);
            if (mood == Mood.Twice)
                done(isSeen);
        });
    }
}
