using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Corvane.Engine.Rendering;
using Raylib_cs;

namespace Corvane.Engine;

/// <summary>The machine's loudspeaker.</summary>
public static unsafe partial class Speaker
{
    private static readonly TimeSpan s_longestFarewell = TimeSpan.FromSeconds(1);
    private static readonly Mixer s_mixer = new();

    [Lasting]
    private static bool s_isOpen;

    /// <summary>False, after one line in the log, when there is none: the game then plays in silence.</summary>
    public static bool Open()
    {
        if (s_isOpen)
            return true;
        HushSystem();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        s_isOpen = Raylib.IsAudioDeviceReady();
        if (s_isOpen)
        {
            var stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
            Raylib.SetAudioStreamCallback(stream, &Fill);
            Raylib.PlayAudioStream(stream);
            Audio.Output = s_mixer;
            AppDomain.CurrentDomain.ProcessExit += static (_, _) => Close();
        }
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (!s_isOpen)
            Log.Warning("No loudspeaker was found: the game plays without sound");
        return s_isOpen;
    }

    /// <summary>Its thread must not outlive the program. Once the system's sound service has gone, closing would wait for good.</summary>
    private static void Close()
    {
        var closing = new Thread(Raylib.CloseAudioDevice) { IsBackground = true };
        closing.Start();
        if (!closing.Join(s_longestFarewell) && OperatingSystem.IsLinux())
            LostDisplay.End(Environment.ExitCode); // all is saved by now
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* samples, uint frames) => s_mixer.Fill(new Span<float>(samples, (int)frames * 2));

    /// <summary>On a Linux machine without a loudspeaker the system's sound library writes dozens of lines; ours says it all.</summary>
    private static void HushSystem()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetErrorHandler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // then it says nothing either
        }
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }
}
