/*
 * Plays made-up adverts in a view laid over the game and reports whether they were seen. Start
 * marks both kinds as ready, and both Show methods lead to one private Show that differs in length
 * and in whether the player may stop.
 */
namespace Tallgrove.Desktop.StandIns;

/// <summary>Pretends to advertise something that nobody can buy, for as long as a real advert would.</summary>
internal sealed class LocalAdverts(Mood mood) : IAdvertService
{
    private const string Layout = "UI/AdvertView";
    private const float ShortSeconds = 5;
    private const float VideoSeconds = 8;

    private bool _isUp;
    private int _shown;

    public bool IsInterstitialReady => _isUp;
    public bool IsRewardedReady => _isUp;

    /// <summary>One that fails comes up, and then has nothing to show.</summary>
    public void Start(Action<bool> done) =>
        LocalService.Answer(
            mood == Mood.Failing ? Mood.Working : mood,
            isUp =>
            {
                // Set before done is called, so a caller that asks for readiness inside its
                // callback gets the new state.
                _isUp = isUp;
                done(isUp);
            },
            true,
            false
        );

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
        // Texts 0 to 2 are fixed and the rest take turns: with five texts, _shown picks 3, 4, 3
        // and so on. There must be at least four, or the remainder has nothing to divide by.
        var own = UI.OwnTexts.Of("advert");
        view.Run(
            [own[0], own[3 + _shown++ % (own.Length - 3)], own[1], own[2]],
            seconds,
            canStop,
            isSeen =>
            {
                done(isSeen);
                if (mood == Mood.Twice)
                    done(isSeen);
            }
        );
    }
}
