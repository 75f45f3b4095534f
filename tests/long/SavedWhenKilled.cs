/*
 * Starts this program as a writer, kills it a moment later and loads what lies on the disk.
 * WriteAndKill returns the highest number the writer reported as saved, and Try demands that each
 * loaded notebook is whole and holds at least that number. The rounds share one folder, so each
 * writes over what the last kill left.
 */
using System.Diagnostics;

namespace Tallgrove.Tests.Long;

/// <summary>Kills the game's process at random moments of saving. Each document must then be as it was last saved, or newer.</summary>
internal sealed class SavedWhenKilled
{
    private readonly string _folder = Directory.CreateTempSubdirectory("tallgrove-kills-").FullName;
    private readonly Random _random = new();

    public IEnumerable<string> Try(int rounds)
    {
        var isWhole = true;
        for (var round = 0; round < rounds; round++)
        {
            var saved = WriteAndKill(round);
            using var stage = new Stage(_folder);
            foreach (var notebook in Notebook.LoadAll())
            {
                // A higher number is fine: the kill may fall between a save and its report.
                if (notebook.IsWhole && notebook.Number >= saved)
                    continue;
                isWhole = false;
                yield return $"round {round}: {notebook.Filename} holds {notebook.Number} of {saved}, whole: {notebook.IsWhole}, files "
                    + $"in {_folder}";
            }
        }
        // After any fault the folder stays for inspection.
        if (isWhole)
            Directory.Delete(_folder, recursive: true);
    }

    /// <summary>The last number that the process told to be saved.</summary>
    private int WriteAndKill(int round)
    {
        using var writer = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, ["write", _folder]) { RedirectStandardOutput = true }
        )!;
        // Waits for the first report, so that the kill never comes before something was saved.
        var saved = int.Parse(writer.StandardOutput.ReadLine() ?? throw new InvalidOperationException($"round {round}: nothing was saved"));
        Thread.Sleep(TimeSpan.FromMilliseconds(_random.NextDouble() * 30));
        writer.Kill();
        // Reports may still lie in the pipe after the kill. The last can be cut short, 123 to 12,
        // which is lower, and Max then keeps the greater number.
        while (writer.StandardOutput.ReadLine() is { } line)
            if (int.TryParse(line, out var number))
                saved = Math.Max(saved, number);
        writer.WaitForExit();
        return saved;
    }
}
