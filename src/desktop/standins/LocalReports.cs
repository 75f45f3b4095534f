using System.Globalization;
using System.Threading.Channels;

namespace Tallgrove.Desktop.StandIns;

/// <summary>What the game would report goes to a file in the data folder, written beside the game.</summary>
internal sealed class LocalReports : IReportService
{
    private const long Longest = 4 << 20;

    private readonly Channel<string> _lines = Channel.CreateUnbounded<string>(new() { SingleReader = true });

    public LocalReports() => Task.Run(Keep);

    public void SetProperty(string name, string value) => Write($"{name} = {value}");
    public void Write(string line) => _lines.Writer.TryWrite($"{DateTime.UtcNow.ToString("u", CultureInfo.InvariantCulture)} {line}");

    private async Task Keep()
    {
        var path = Path.Combine(Files.DataFolder, "reports.log");
        try
        {
            Directory.CreateDirectory(Files.DataFolder);
            if (new FileInfo(path) is { Exists: true, Length: > Longest })
                File.Move(path, path + ".old", overwrite: true);
            await using var file = new StreamWriter(path, append: true) { AutoFlush = true };
            await foreach (var line in _lines.Reader.ReadAllAsync())
                await file.WriteLineAsync(line);
        }
        catch (IOException error)
        {
            Console.Error.WriteLine($"No reports are kept: {error.Message}");
        }
    }
}
