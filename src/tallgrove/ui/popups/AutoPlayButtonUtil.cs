/*
 * Helps automatic play to find a ready button, press it, and learn at which canvas order a view is
 * drawn.
 */
using System.Diagnostics.CodeAnalysis;

namespace Tallgrove.UI;

/// <summary>Finds and presses buttons for those that play by themselves.</summary>
public static class AutoPlayButtonUtil
{
    public static bool IsReady([NotNullWhen(true)] Button? button) => button.Exists() && button.IsInteractable;

    /// <summary>The first name that has a ready button counts.</summary>
    public static Button? FindReady(SceneComponent? root, params ReadOnlySpan<string> names)
    {
        if (!root.Exists())
            return null;
        var buttons = root.Object.GetAllInChildren<Button>(includeInactive: true);
        // The order of the names decides, not that of the buttons under the root.
        foreach (var name in names)
            if (buttons.Find(button => button.Name == name && IsReady(button)).Exists(out var found))
                return found;
        return null;
    }

    public static void Click(Button? button, Action? onDone)
    {
        if (IsReady(button))
            button.Press();
        // Runs even when nothing was pressed, so whoever waits for it can go on.
        onDone?.Invoke();
    }

    public static int GetSortingOrder(SceneComponent? root, int fallback = 0)
    {
        Canvas? highest = null;
        // Climbs from the root towards the top. The nearest canvas that overrides its order wins,
        // else the outermost one found; the fallback is for no canvas at all.
        for (var at = root.Alive()?.Object; at.Exists(); at = at.Parent)
            if (at.Get<Canvas>().Exists(out var canvas))
            {
                highest = canvas;
                if (canvas.OverridesOrder)
                    break;
            }
        return highest.Exists() ? highest.Order : fallback;
    }
}
