using System.Collections;

namespace Tallgrove.Boot;

/// <summary>Changes the scene, by way of an empty one in which nothing holds the old scene's assets. One at a time.</summary>
public sealed class SceneSelector
{
    public enum EScene
    {
        None = 0,
        Chapter1 = 1,
        Chapter2 = 2,
        Restart = 101,
    }

    private const string EMPTY_SCENE = "Empty";
    private const EScene DEFAULT_SCENE_ID = EScene.Chapter1;
    private const float CHANGE_SCENE_WAIT_TIME = 0.25f;
    private const float LONGEST_FILLING = 10;
    private const string KEY_SCENE = "key_ss_si";
    private const string KEY_OLD_NAME = "key_sn";
    private const string KEY_OLD_ID = "key_si";

    /// <summary>What each step adds to the bar.</summary>
    private const float SCENE_SHARE = 0.25f;
    private const float CLEANUP_SHARE = 0.05f;

    private static readonly Dictionary<EScene, string> s_names = new()
    {
        [EScene.Chapter1] = "stage",
        [EScene.Chapter2] = "Chapter2_stage",
        [EScene.Restart] = "Restart",
    };

    private static SceneSelector? s_instance;

    private EScene _lastScene;
    private Routine? _change;

    /// <summary>The scene is about to go. All that is in it still stands.</summary>
    public static event Action? OnLeaveScene;

    static SceneSelector() =>
        Restart.Register(static () =>
        {
            Release();
            OnLeaveScene = null;
        });

    private static SceneSelector Instance => s_instance ??= new SceneSelector();

    private SceneSelector() => _lastScene = ReadLastScene();

    public static bool IsLoading => Instance._change is { IsOver: false };

    public static void Init() => _ = Instance;

    /// <summary>Reads the chapter where the player was, while the start waits for others.</summary>
    public static void PrepareLastScene() => Scenes.Prepare(s_names[Instance._lastScene]);

    public static void Release() => s_instance = null;

    /// <param name="isRemembered">The next start leads there too.</param>
    /// <param name="handle">A loading screen that shows already. None: one comes up.</param>
    public static void ChangeScene(EScene scene, bool isRemembered = true, Loading.Handler? handle = null) =>
        Instance.Change(scene, isRemembered, handle);

    public static void ChangeLastScene(Loading.Handler? handle = null) => Instance.Change(Instance._lastScene, false, handle);

    /// <summary>To where the player was. Chapter 2 waits for its content.</summary>
    public static void ChangeLastSceneForBoot(Loading.Handler? handle = null)
    {
        if (Instance._lastScene == EScene.Chapter2 && !ChapterDownloadManager.IsDownloaded)
            ChangeScene(EScene.Chapter1, true, handle);
        else
            ChangeLastScene(handle);
    }

    /// <summary>For players who have no remembered scene yet.</summary>
    public static void SetDefaultChapter(int chapter)
    {
        if (!Preferences.Has(KEY_SCENE) && TryGetChapterScene(chapter, out var scene))
            Instance._lastScene = scene;
    }

    public static void ClearLastSceneData()
    {
        foreach (var key in (string[])[KEY_SCENE, KEY_OLD_NAME, KEY_OLD_ID])
            Preferences.Delete(key);
        Instance._lastScene = DEFAULT_SCENE_ID;
    }

    public static bool TryGetChapterScene(int chapter, out EScene scene)
    {
        scene = chapter switch
        {
            1 => EScene.Chapter1,
            2 => EScene.Chapter2,
            _ => EScene.None,
        };
        return scene != EScene.None;
    }

    private static EScene ReadLastScene()
    {
        var scene = (EScene)Preferences.GetInt(KEY_SCENE, (int)DEFAULT_SCENE_ID);
        if (!Enum.IsDefined(scene))
        {
            scene = s_names.FirstOrDefault(static pair => pair.Value == Preferences.GetText(KEY_OLD_NAME)).Key;
            if (scene == EScene.None)
                scene = (EScene)Preferences.GetInt(KEY_OLD_ID);
            Preferences.Set(KEY_SCENE, (int)scene);
            Preferences.Delete(KEY_OLD_NAME);
            Preferences.Delete(KEY_OLD_ID);
        }
        return scene is EScene.Chapter1 or EScene.Chapter2 ? scene : DEFAULT_SCENE_ID; // remembering a restart would restart for ever
    }

    private void Change(EScene scene, bool isRemembered, Loading.Handler? handle)
    {
        if (IsLoading)
        {
            Log.Warning($"이미 씬이 교체되고 있습니다. 요청 무시: {scene}");
            return;
        }
        _change = App.Coroutine(Co_Change(s_names.ContainsKey(scene) ? scene : DEFAULT_SCENE_ID, isRemembered, handle));
    }

    private IEnumerator Co_Change(EScene scene, bool isRemembered, Loading.Handler? handle)
    {
        var isRestart = scene == EScene.Restart;
        if (handle is null)
        {
            var hasAppeared = false;
            handle = Loading.Show(() => hasAppeared = true, withoutTXT: isRestart, isSailing: !isRestart && scene != _lastScene);
            yield return CoroutineUtil.WaitUntil(() => hasAppeared);
            if (isRestart)
                handle.Expire();
        }
        var isLeavingChapter = s_names.ContainsValue(Scenes.Active.Name); // a start has read the next one already
        var times = new LoadingTimes(nameof(SceneSelector));
        var start = handle.FillAmount;
        var progress = 0f;
        void Show(float share) => handle.SetFillAmount(start + (progress + share) * (1 - start));

        Guard.TellAll(OnLeaveScene);
        yield return Load(EMPTY_SCENE, "LoadEmptyScene");
        yield return Co_CleanUp(isLeavingChapter);
        progress += CLEANUP_SHARE;
        times.Add("CleanupResources (Unload + GC)");
        yield return Load(s_names[scene], $"LoadTargetScene ({s_names[scene]})");
        for (var left = LONGEST_FILLING; GameManager.IsComing && left > 0; left -= Time.UnscaledDelta)
            yield return null;
        times.Add("Fill");
        times.Write();

        handle.SetFillAmount(1);
        if (isRemembered && !isRestart)
        {
            _lastScene = scene;
            Preferences.Set(KEY_SCENE, (int)scene);
        }

        IEnumerator Load(string name, string step)
        {
            for (var load = Scenes.LoadInBackground(name); !load.IsDone; )
            {
                Show(SCENE_SHARE * load.Progress);
                yield return null;
            }
            progress += SCENE_SHARE;
            times.Add(step);
            Show(0);
            yield return CoroutineUtil.WaitForSecondsUnscaled(CHANGE_SCENE_WAIT_TIME); // also while a popup has stopped the game's time
        }
    }

    private static IEnumerator Co_CleanUp(bool isLeavingChapter)
    {
        yield return null; // with the next picture the window lets go of the field
        if (isLeavingChapter)
        {
            LocaleHelper.Sweep(); // one text would hold its whole scene
            Assets.FreeUnused();
            yield return null;
        }
        GC.Collect();
        yield return null;
    }
}

/// <summary>Takes the program down and starts it again.</summary>
public sealed class RestartScene : BehaviourBase
{
    protected override void OnStart() => StartRoutine(Co_Restart());

    private static IEnumerator Co_Restart()
    {
        yield return CoroutineUtil.WaitWhile(() => SceneSelector.IsLoading);
        ProgramLoader.Unload();
        yield return null;
        Scenes.Load(1); // only the first-run driver can load the program again
    }
}
