using System.Collections;
using System.Globalization;
using System.Reflection;

namespace Corvane.Engine;

/// <summary>The running program: what the system tells it, and its routines that belong to no object.</summary>
public static class Application
{
    /// <summary>
    /// True when the window is minimised, false when it is back. In between the game stands still, and soon no frame comes.
    /// </summary>
    public static event Action<bool>? Paused;
    public static event Action<bool>? FocusChanged;

    /// <summary>However the program ends, short of being killed.</summary>
    public static event Action? Quitting;

    /// <summary>The program's product, which also names the folder of its players' games.</summary>
    public static string Name { get; } = Assembly.GetEntryAssembly()?.GetCustomAttribute<AssemblyProductAttribute>()?.Product ?? "Game";
    public static string Version => "1.0.0";
    public static bool IsPaused { get; private set; }

    /// <summary>
    /// Something of the phone lies over the whole screen, such as an advert: all time but the real one stands still, and the
    /// game is silent. It draws on, and hears the finger.
    /// </summary>
    public static bool IsCovered
    {
        get;
        set
        {
            field = value;
            Audio.IsPaused = value || IsPaused;
        }
    }

    public static bool HasFocus { get; private set; } = true;
    public static bool IsQuitting { get; private set; }
    public static int TargetFrameRate { get; set; } = 60;

    static Application() =>
        Restart.Register(() =>
        {
            (Paused, FocusChanged, Quitting) = (null, null, null);
            (IsPaused, IsCovered, HasFocus, IsQuitting, TargetFrameRate, LinkOpener) = (false, false, true, false, 60, OpenWithSystem);
        });

    /// <summary>
    /// Numbers and dates look the same on every machine; <see cref="CultureInfo.CurrentUICulture"/> still knows the player's language.
    /// </summary>
    internal static void ForgetRegion() =>
        CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;

    public static Routine? StartRoutine(IEnumerator steps) => Loop.Routines.Start(typeof(Application), steps);

    /// <summary>The program ends after this frame.</summary>
    public static void Quit()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        Guard.TellAll(Quitting);
        Preferences.Save();
    }

    public static void SetPaused(bool isPaused)
    {
        if (IsPaused == isPaused)
            return;
        IsPaused = isPaused;
        Audio.IsPaused = isPaused || IsCovered;
        Guard.TellAll(Paused, isPaused);
    }

    public static void SetFocus(bool hasFocus)
    {
        if (HasFocus == hasFocus)
            return;
        HasFocus = hasFocus;
        Guard.TellAll(FocusChanged, hasFocus);
    }

    /// <summary>Hands a web page or mail address to the system; anything else is refused.</summary>
    public static bool OpenLink(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link) || link.Scheme is not ("http" or "https" or "mailto"))
        {
            Log.Warning($"Not opened, since it is no web or mail address: {address}");
            return false;
        }
        return LinkOpener(link.AbsoluteUri);
    }

    /// <summary>How the system opens an address. Stages listen here.</summary>
    public static Func<string, bool> LinkOpener { get; set; } = OpenWithSystem;

    private static bool OpenWithSystem(string address)
    {
        try
        {
            using var opened = System.Diagnostics.Process.Start(
                new System.Diagnostics.ProcessStartInfo(address) { UseShellExecute = true }
            );
            return true;
        }
        catch (Exception error)
            when (error is System.ComponentModel.Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Log.Warning($"The system did not open {address}: {error.Message}");
            return false;
        }
    }
}
