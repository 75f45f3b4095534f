/*
 * Films eggs as they hatch, photographs the cards and odds around them, and measures how smoothly
 * it all runs over the field. Result builds what an egg gives, the Film overloads open the
 * matching view and share one loop that takes pictures at given moments, and Cards skips the film
 * to reach the result page. Each of them hides all popups at its end, because the next one waits
 * for a view of the same type and would otherwise find the old one.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Eggs that open, friends who appear, and what all of them gave.</summary>
internal static class EggShow
{
    /// <summary>
    /// At this scale a gap of 0.1 s between two moments lasts about 0.67 s of real time, which
    /// leaves room for writing the picture.
    /// </summary>
    private const float SLOWLY = 0.15f;

    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        yield return Film(
            studio,
            "egg",
            Result(7, 302, 1),
            [.1, .3, .42, .55, .7, 1, 1.1, 1.3, 1.8, 2.6, 3.2, 3.7, 3.8, 3.9, 4.05, 4.2, 4.35, 4.45, 4.6, 4.9, 5.4, 6.1, 6.6, 7.4]
        );
        // The friend's number is 0 because with ten eggs Result doesn't use it.
        yield return Film(studio, "eggs", Result(9, 0, 10), [1, 1.6, 2, 2.6, 3.4, 3.7, 4, 4.2]);
        yield return Film(studio, "new", 103, [3.4, 9]);
        yield return Film(studio, "legend", 504, [.5, 1.4, 2.2, 2.4, 2.8, 3.5, 4, 4.6, 6]);
        yield return Film(studio, "myth", 601, [.7, 1.6, 2.6, 3, 3.4, 4, 4.6, 5, 7]);
    }

    /// <summary>What lies in eggs, and what came out.</summary>
    public static IEnumerator PlayPopups(Studio studio)
    {
        yield return Studio.Load();
        yield return Cards(studio, "cards-few", Result(7, 302, 1));
        yield return Cards(studio, "cards-many", Result(9, 302, 10));
        // The only call that asks for the extra bonus group, which the locked card needs in order
        // to be there.
        yield return Cards(studio, "cards-locked", Result(7, 302, 1, hasExtra: true), isUnlocking: true);
        GachaEggManager.TryShowProbPopup(2, null, null);
        yield return studio.Shoot("odds", 60);
        PopupManager.HideAllPopup();
        yield return null;
        GachaEggManager.TryShowPickupPopup(9, 10031, null);
        yield return studio.Shoot("pick", 60);
        PopupManager.HideAllPopup();
    }

    /// <summary>Over the real field. Says how long the player waits for the leaves, and how fast the film runs.</summary>
    public static IEnumerator PlayInChapter(Studio studio)
    {
        yield return ChapterShow.Enter();
        Graphics.Quality = Quality.Low;
        // Only the middle round takes a picture; the other two show the times without the cost of
        // saving one.
        for (var i = 0; i < 3; i++)
        {
            yield return CoroutineUtil.WaitForSeconds(1);
            // Taken before TryGacha, so the wait includes the time the call itself needs.
            var touched = Time.Real;
            GachaEggManager.TryGacha(
                new GachaParams(2, [2], 0, false, EGachaDirectFlow.Full, null, false, EEarnLocationType.egg, "", EGachaTrigger.Field),
                out _
            );
            yield return CoroutineUtil.WaitUntil(static () => SceneObject.Find<LeafTransition>() is { IsShowing: true });
            Console.WriteLine($"leaves after {Time.Real - touched:0.000} s");
            if (i == 1)
                yield return studio.Shoot("hatch-leaves", 2);
            yield return CoroutineUtil.WaitUntil(static () => SceneObject.Find<EggHatchDirector>() is not null);
            // Counted from the first sight of the director until it is gone: 180 frames in 3 s
            // print as 60 a second. The longest frame is kept beside the average, since one long
            // halt hardly moves the average.
            var (frame, start, longest, last) = (Time.Frame, Time.Real, 0.0, Time.Real);
            while (SceneObject.Find<EggHatchDirector>() is not null)
            {
                yield return null;
                (longest, last) = (Math.Max(longest, Time.Real - last), Time.Real);
            }
            Console.WriteLine($"{(Time.Frame - frame) / (Time.Real - start):0} frames a second, the longest took {longest:0.000} s");
            PopupManager.HideAllPopup();
        }
    }

    /// <summary>An egg with this friend in it, or ten with others besides.</summary>
    private static GachaEggGroupResultInfo Result(int eggID, int allyID, int count, bool hasExtra = false)
    {
        var request = new GachaParams(
            eggID,
            [.. Enumerable.Repeat(eggID, count)],
            CostGem: 0,
            UseReserve: false,
            EGachaDirectFlow.Full,
            OnDone: null,
            UseCheat: false,
            EEarnLocationType.egg,
            "",
            EGachaTrigger.Field
        );
        // For a single egg only MainDef is taken from this draw; its contents are replaced by the
        // fixed rewards below, so the film shows the friend asked for.
        GachaEggManager.TryGenerateGachaResultInfo(request, out var result);
        RewardInfo[] rewards =
        [
            new(ERewardType.Ally, allyID, 3),
            new(ERewardType.Currency, (int)ECurrencyType.Meat, 1250),
            new(ERewardType.Currency, (int)ECurrencyType.Amber, 24),
        ];
        // With more than one egg the drawn results are kept as they are, and allyID and rewards
        // have no effect. The bonus groups follow from the egg's InfoGroupID, and null means there
        // is no extra one.
        return new GachaEggGroupResultInfo(
            result!.MainDef,
            count > 1 ? result.ResultInfos : [new GachaEggResultInfo(result.MainDef, rewards)],
            StaticsGachaBonusReward.GetGroup(0, result.MainDef.InfoGroupID),
            hasExtra ? StaticsExtraGachaBonusReward.GetGroup(0, result.MainDef.InfoGroupID) : null,
            request
        );
    }

    private static IEnumerator Film(Studio studio, string name, GachaEggGroupResultInfo result, double[] moments)
    {
        GachaEggManager.TryShowGachaView(result, EGachaDirectFlow.Full, null);
        yield return Film(studio, name, moments);
    }

    /// <summary>
    /// Shows the friend without any egg, as one obtained for the first time. The third argument, a
    /// number or a result, decides between this overload and the one above.
    /// </summary>
    private static IEnumerator Film(Studio studio, string name, int allyID, double[] moments)
    {
        GachaEggManager.TryShowGachaView(allyID, 3, null, isFirstObtain: true);
        yield return Film(studio, name, moments);
    }

    /// <summary>
    /// Moments are seconds since the director was first seen and must ascend. One that has already
    /// passed while the last picture was being saved is taken at once, not skipped. The index has
    /// two digits so that names sort: 24 moments give egg-00 to egg-23.
    /// </summary>
    private static IEnumerator Film(Studio studio, string name, double[] moments)
    {
        yield return CoroutineUtil.WaitUntil(static () => SceneObject.Find<GachaEggDirector>() is not null);
        Time.Scale = SLOWLY; // saving a picture takes a while
        var start = Time.Now;
        for (var i = 0; i < moments.Length; i++)
        {
            while (Time.Now < start + moments[i])
                yield return null;
            yield return studio.Shoot($"{name}-{i:00}", 1);
        }
        // Set back before leaving, or the waits of later steps would be slowed as well.
        Time.Scale = 1;
        PopupManager.HideAllPopup();
        yield return null;
    }

    private static IEnumerator Cards(Studio studio, string name, GachaEggGroupResultInfo result, bool isUnlocking = false)
    {
        if (isUnlocking)
            UserManager.DEV_SetLevel(7);
        GachaEggManager.TryShowGachaView(result, EGachaDirectFlow.Full, null);
        // Pushes on in each frame until the result page exists. The director may not be there yet,
        // or no longer, hence the null checks.
        while (SceneObject.Find<GachaEggResultView>() is null)
        {
            SceneObject.Find<GachaEggDirector>()?.SkipAll();
            SceneObject.Find<GachaEggDirector>()?.Next();
            yield return null;
        }
        yield return CoroutineUtil.WaitForSeconds(.3);
        yield return studio.Shoot($"{name}-coming", 1);
        yield return CoroutineUtil.WaitForSeconds(2);
        yield return studio.Shoot(name, 1);
        // Spends all gems, so that the press on the bonus can't be paid and leads to the page for
        // missing currency.
        CurrencyHelper.UseCurrency(ECurrencyType.Gem, ECurrencyType.Gem.GetCurrency(), default); // from earlier shows
        SceneObject.Find<GachaEggResultBonusRewardView>()!.OnClickBonusCost();
        yield return studio.Shoot($"{name}-missing", 60);
        SceneObject.Find<CurrencyPopupView>()?.BTN_NoThanks.Press();
        if (isUnlocking)
        {
            // Matches both "Extra" and "extra" in the card's name.
            SceneObject
                .FindAll<GachaEggResultBonusCardView>()
                .First(static card => card.Name.Contains("xtra", StringComparison.Ordinal))
                .OnClick();
            yield return studio.Shoot($"{name}-offer", 60);
        }
        PopupManager.HideAllPopup();
        yield return null;
    }
}
