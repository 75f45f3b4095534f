/*
 * Puts the phone's advert service behind IAdNetwork and turns its callbacks into Told news.
 * Initialize starts the service, Load merely reports what is ready, and Show covers the game,
 * tells Displayed and asks the service for the advert. The service's callback, an exception and
 * the one-minute watch all finish in the same local End, which acts once for each Show and tells
 * either DisplayFailed or Hidden, with Rewarded before Hidden when a reward was earned.
 */
using System.Collections;

namespace Tallgrove.Ads;

/// <summary>
/// The phone's own service as a network. While an advert covers the screen the game stands still, but not for ever: one that
/// never says that it is over counts as closed after a minute.
/// </summary>
public sealed class PhoneAdNetwork : IAdNetwork
{
    private const double LONGEST_ADVERT = 60;

    public event Action? Initialized;
    public event Action<EAdNews, AdInfo, string>? Told;

    private bool _isUp;

    public string CountryCode => User.Country;

    public void Initialize(bool isVerbose) =>
        Phone.Adverts.Start(isUp =>
        {
            // A failed start leaves _isUp false, so a later success still tells Initialized. Once
            // it is true, further callbacks tell nobody.
            if (!isUp)
                Log.Warning("Adverts did not start");
            else if (!_isUp)
                Guard.TellAll(Initialized);
            _isUp |= isUp;
        });

    public void SetConsent(bool hasConsent, bool doNotSell) => Phone.Adverts.SetConsent(hasConsent);

    /// <summary>
    /// The unit id plays no part: all ids of a format get the same answer, and a format other than
    /// these two is never ready.
    /// </summary>
    public bool IsReady(EAdFormat format, string unitId) =>
        format == EAdFormat.Rewarded
            ? Phone.Adverts.IsRewardedReady
            : format == EAdFormat.Interstitial && Phone.Adverts.IsInterstitialReady;

    /// <summary>The service loads by itself: this only tells whether it has one.</summary>
    public void Load(EAdFormat format, string unitId) =>
        MainThreadDispatcher.Enqueue(() =>
        {
            if (IsReady(format, unitId))
                Tell(EAdNews.Loaded, new AdInfo(format, unitId));
            else
                Tell(EAdNews.LoadFailed, new AdInfo(format, unitId), "there is none yet");
        });

    public void Show(EAdFormat format, string unitId, string placement)
    {
        var ad = new AdInfo(format, unitId) { Placement = placement };
        var isOver = false;
        Application.IsCovered = true;
        // The watch starts before the advert is asked for, so the cover is lifted even if the
        // service never calls End.
        Application.StartRoutine(Co_Watch());
        Tell(EAdNews.Displayed, ad);
        try
        {
            if (format == EAdFormat.Rewarded)
                Phone.Adverts.ShowRewarded(placement, End);
            else
                Phone.Adverts.ShowInterstitial(placement, End);
        }
        catch (Exception error)
        {
            Log.Error("An advert broke off", error);
            End(false);
        }

        void End(bool isGood)
        {
            // The service may answer after the watch gave up, or the watch may wake after the
            // answer: whoever comes second changes nothing.
            if (isOver)
                return;
            isOver = true;
            Application.IsCovered = false;
            // A bad end makes different news: an interstitial gives DisplayFailed, a rewarded
            // advert gives Hidden without Rewarded.
            if (format == EAdFormat.Interstitial && !isGood)
            {
                Tell(EAdNews.DisplayFailed, ad, "nothing was shown");
                return;
            }
            if (format == EAdFormat.Rewarded && isGood)
                Tell(EAdNews.Rewarded, ad);
            Tell(EAdNews.Hidden, ad);
        }

        IEnumerator Co_Watch()
        {
            for (var passed = 0d; !isOver && passed < LONGEST_ADVERT; passed += Time.CoverDelta)
                yield return null;
            if (!isOver)
                Log.Warning($"An advert has not said for {LONGEST_ADVERT} s that it is over: the game goes on.");
            End(false);
        }
    }

    // the service has neither banners nor anything to set

    public void Create(EAdFormat format, string unitId, AdManager.BannerPosiiton position, float? width) { }

    public void Hide(EAdFormat format, string unitId) { }

    public void SetExtra(string unitId, string name, string value) { }

    public void SetLocalExtra(string unitId, string name, object value) { }

    public void ShowDebugger() { }

    private void Tell(EAdNews news, AdInfo ad, string error = "")
    {
        foreach (var listener in Delegate.EnumerateInvocationList(Told))
            Guard.Try(() => listener(news, ad, error));
    }
}
