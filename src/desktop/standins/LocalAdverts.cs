namespace Tallgrove.Desktop.StandIns;

/// <summary>Pretends to advertise something that nobody can buy, for as long as a real advert would.</summary>
internal sealed class LocalAdverts(Mood mood) : IAdvertService
{
    private const string Layout = "UI/AdvertView";
    private const float ShortSeconds = 5, VideoSeconds = 8;

    /// <summary>What it is, what it really is, how to end it early, and why one needs it: each time for another reason.</summary>
    private static readonly Dictionary<string, string[]> s_texts = new()
    {
        ["en"] = ["Snail sneakers", "Only pretending: no real advert", "Stop it",
            "One foot, three shoes. Nobody knows why.", "Faster than last week! By a leaf.", "Half price! The left half.", "Worn by champions. One of them is nearly home."],
        ["ko"] = ["달팽이 운동화", "진짜 광고가 아니에요", "그만 볼래요",
            "발은 하나, 신발은 셋. 이유는 아무도 몰라요.", "지난주보다 빨라요! 잎사귀 하나만큼.", "반값 세일! 왼쪽 절반만요.", "챔피언도 신어요. 거의 다 왔대요."],
    };

    private bool _isUp;
    private int _shown;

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
        var own = LocalPanel.Own(s_texts);
        view.Run([own[0], own[3 + _shown++ % (own.Length - 3)], own[1], own[2]], seconds, canStop, isSeen =>
        {
            done(isSeen);
            if (mood == Mood.Twice)
                done(isSeen);
        });
    }
}
