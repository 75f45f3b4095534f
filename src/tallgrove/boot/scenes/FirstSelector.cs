/*
 * Takes the start from the splash to the last chapter in one coroutine, Co_Run. It shows the
 * loading screen under the splash, waits for Loader, settles update and save questions, waits for
 * remote values, runs ProgramLoader, offers downloads and then hands over to SceneSelector. The
 * bar is counted in _base, the part already reached, which Reach raises while Fill and the
 * progress callback draw beyond it without changing it. The order protects the save:
 * GuardNewerSave comes before ProgramLoader registers and loads the documents.
 */
using System.Collections;

namespace Tallgrove.Boot;

/// <summary>Leads from the splash to the chapter in which the player was.</summary>
public sealed class FirstSelector : BehaviourBase
{
    private const float LOADER_LOADING_TIME = 5;
    private const float FILL_AMOUNT_FOR_PROGRAM_LOADER = 0.15f;
    private const float WAIT_SHARE = 0.3f; // the loader goes on from 0.4

    /// <summary>What the splash fills.</summary>
    internal const float FILL_AMOUNT_FOR_LOADER = 0.35f;

    private static bool _triedSendAPI;

    private Loading.Handler _loading = null!;
    private float _base;

    static FirstSelector() => Restart.Register(() => _triedSendAPI = false);

    public static void QuitGame() => Application.Quit();

    /// <summary>Part by part, as far as both go.</summary>
    public static int CompareVersions(string versionA, string versionB)
    {
        var (a, b) = (versionA.Split('.'), versionB.Split('.'));
        // Parts are compared as numbers: 1.10 is above 1.9. Parts that just one side has are not
        // looked at, so 1.4 equals 1.4.2.
        for (var i = 0; i < Math.Min(a.Length, b.Length); i++)
            if (a[i].IntValue().CompareTo(b[i].IntValue()) is not 0 and var order)
                return order;
        return 0;
    }

    protected override void OnStart()
    {
        Object.KeepWhenScenesChange();
        StartRoutine(Co_Run());
    }

    private IEnumerator Co_Run()
    {
        var times = new LoadingTimes(nameof(FirstSelector));
        yield return CoroutineUtil.WaitUntil(() => Loader.IsDoneLogoAnim);
        times.Add("WaitLogoAnim");
        AutoPlayManager.Instance.Init(
            EDefaultType.None,
            static () =>
                SimpleLoading.IsVisibleFullOfScreen
                || SimpleLoading.IsVisiblePartsOfScreen
                || Loading.IsShowing && !AttPrePopupAutoPlayTask.FindVisibleView().Exists()
        );
        var hasAppeared = false;
        // Must come before the wait for Loader.IsDone, because Loader ends its own wait when this
        // screen covers the field; otherwise it would sit out its full second.
        _loading = Loading.Show(() => hasAppeared = true);
        Reach(Loader.IsDone ? 0 : FILL_AMOUNT_FOR_LOADER); // it comes below the splash
        // Set half a second after showing, or at once when the screen has no layout.
        yield return CoroutineUtil.WaitUntil(() => hasAppeared);
        SceneSelector.PrepareLastScene();

        yield return CoroutineUtil.WaitUntil(() => Loader.IsDone);
        times.Add("WaitLoaderDone");
        if (!_triedSendAPI)
        {
            // Marked before sending, so a failed request is not repeated until a restart.
            _triedSendAPI = true;
            SendStartRequest();
        }
        // With the program already loaded, Co_Load reports no progress, so the bar gets no share
        // for it.
        var share = ProgramLoader.IsLoaded ? 0 : FILL_AMOUNT_FOR_PROGRAM_LOADER;
        yield return CoroutineUtil.WaitWhile(() => AppUpdateNotifyManager.IsVisiblePopup);
        yield return GuardNewerSave();
        // From 0.35 the wait fills up to 0.395; Co_Load then brings 0.41, 0.455 and 0.5.
        yield return Fill(share * WAIT_SHARE, () => App.IsRemoteConfigDone, LOADER_LOADING_TIME);
        if (!App.IsRemoteConfigDone)
            Log.Warning($"[FirstSelector] no remote values within {LOADER_LOADING_TIME} s");
        yield return DeveloperTools.Running?.Begin();
        RemoteConfigCacher.Clear();
        yield return ProgramLoader.Co_Load(progress => _loading.SetFillAmount(_base + share * progress));
        Reach(share);
        Guard.Try(UserManager.UpdateSessionCount); // whatever is wrong with what was saved, the game starts
        Guard.Try(RestoreProgress);
        Guard.Try(SendFunnelHelper.SendStart);
        yield return AppStartDownload.Co_Offer();
        times.Write();
        // Takes the handler along, because the bar is not yet full and the screen goes by itself
        // once it is.
        SceneSelector.ChangeLastSceneForBoot(_loading);
        Object.Destroy();
    }

    /// <summary>The bar fills its share while it waits.</summary>
    private IEnumerator Fill(float share, Func<bool> isDone, float longest)
    {
        for (var elapsed = 0f; !isDone() && elapsed < longest; elapsed += Time.UnscaledDelta)
        {
            _loading.SetFillAmount(_base + share * Math.Min(elapsed / LOADER_LOADING_TIME, 1));
            yield return null;
        }
    }

    private void Reach(float share)
    {
        _base += share;
        _loading.SetFillAmount(_base);
    }

    /// <summary>An older version must not write over what a newer one has saved before the player has said so.</summary>
    private static IEnumerator GuardNewerSave()
    {
        var document = new ClientVersionSaveData();
        document.Load();
        // Without a saved version the order is -1: nothing is asked and the current version is
        // written. Saved 1.5.0 under a running 1.4.2 gives 1, and the player must answer first.
        var order = document.SavedVersion.Length == 0 ? -1 : CompareVersions(document.SavedVersion, Application.Version);
        if (order == 0)
            yield break;
        if (order > 0)
        {
            var isAnswered = false;
            NewerSaveQuestion.Ask(() => isAnswered = true);
            yield return CoroutineUtil.WaitUntil(() => isAnswered);
        }
        document.UpdateToCurrentVersion();
    }

    /// <summary>The profile has no second file. When it was lost, the zones still know how far the player has come.</summary>
    private static void RestoreProgress()
    {
        // Raises the stage but does not lower it; with no zone document nothing changes.
        if (SaveDataManager.GetData<ZoneSaveData>()?.GetMaxUnlockedZoneId() is { } zone && zone > User.Stage)
        {
            Log.Info($"[FirstSelector] User.Stage 복구: {User.Stage} -> {zone}");
            User.Stage = zone;
            User.Save();
        }
        SceneSelector.SetDefaultChapter(StageHelper.GetMaxChapter());
    }

    private static void SendStartRequest()
    {
        // The start does not wait for the answer, which is just logged in development builds.
        if (BuildSetting.START_REQUEST_URL.Length > 0)
            Web.Get(
                BuildSetting.START_REQUEST_URL + "/init",
                LOADER_LOADING_TIME,
                answer =>
                {
                    if (BuildSetting.IS_DEV)
                        Log.Info(answer.IsSuccess ? $"[Send API] End: {answer.Code}, {answer.Text}" : $"[Send API] Error: {answer.Error}");
                }
            );
    }
}
