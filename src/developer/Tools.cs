/*
 * Connects the game to the developer menu: it opens the tools' layouts, runs the start-up checks
 * and hands out one disposable per chapter. Begin, OpenInChapter and ShowMenu each open the
 * layouts before anything else, since the views they make may lie there.
 */
using System.Collections;

namespace Tallgrove.Developer;

/// <summary>All of this program that the game meets.</summary>
public sealed class Tools : IDeveloperTools
{
    private sealed class Visit(CheatInitializer cheats, SceneObject? buttons) : IDisposable
    {
        public void Dispose()
        {
            cheats.Release();
            buttons.Alive()?.Destroy();
        }
    }

    /// <summary>As seen from the tools' own layouts; the second makes "CheatView" a path of its own.</summary>
    private static readonly string[] s_layouts = ["layouts", "layouts/Developer"];

    public static void OpenLayouts()
    {
        foreach (var folder in s_layouts)
            Assets.OpenBundle(Path.Combine(AppContext.BaseDirectory, folder));
    }

    public void Configure() => RemoteConfigOverrideManager.Init();

    public IEnumerator Begin()
    {
        OpenLayouts();
        Configure();
        var isKnown = false;
        DevTesterManager.Init(() => isKnown = true);
        // Waits frame by frame for the callback; if Init answers at once, no frame is spent.
        while (!isKnown)
            yield return null;
    }

    public IDisposable OpenInChapter(Action restart)
    {
        OpenLayouts();
        var cheats = new CheatInitializer();
        cheats.Init(restart);
        // The buttons may be null; the visit then has only the cheats to release.
        return new Visit(cheats, Overlay.Make<DeveloperButtons>("DeveloperButtons").Alive()?.Object);
    }

    public void ShowMenu()
    {
        OpenLayouts();
        CheatManager<ECheatGroup>.Instance.Show();
    }
}
