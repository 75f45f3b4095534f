namespace Tallgrove.Services;

/// <param name="SystemMemory">In megabytes, as the graphics memory. Less than 1: nobody knows.</param>
/// <param name="ShaderLevel">50 is what every picture of the game needs.</param>
public sealed record DeviceFigures(string Model, int SystemMemory, int GraphicsMemory, int ShaderLevel, int ProcessorCount);

/// <summary>The machine that the game runs on.</summary>
public static class Device
{
    private const string KEY_ID = "device.id";

    /// <summary>By chance, and always the same on this machine.</summary>
    public static string Id
    {
        get
        {
            if (!Preferences.Has(KEY_ID))
                Preferences.Set(KEY_ID, Guid.NewGuid().ToString("N"));
            return Preferences.GetText(KEY_ID);
        }
    }

    public static DeviceFigures Figures =>
        new(
            System.Runtime.InteropServices.RuntimeInformation.OSDescription,
            (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
            GraphicsMemory: 0,
            ShaderLevel: 50,
            Environment.ProcessorCount
        );
}
