using System.Globalization;
using System.Threading.Channels;

namespace Tallgrove.Desktop.StandIns;

/// <summary>
/// What the game would report goes to files, written beside the game: its faults always, what the player does when somebody wants to read
/// it.
/// </summary>
/// <param name="events">Gets a line for each event. None: nobody reads them.</param>
internal sealed class LocalReports(string? events = null) : IReportService
{
    private readonly LineFile _faults = new(Path.Combine(Files.DataFolder, "reports.log"));
    private readonly LineFile? _events = events is null ? null : new(Path.GetFullPath(events));
    private readonly EventLine _line = new();

    public void SetProperty(string name, string value)
    {
        if (_events is not null)
            _line.Change(name, value);
    }

    public void Write(string line) => _faults.Write($"{Now} {line}");

    public void Send(string eventName, AnalyticsParamSet values) => _events?.Write(_line.Write(Time.UtcNow, eventName, values));

    private static string Now => Time.UtcNow.ToString("u", CultureInfo.InvariantCulture);
}

/// <summary>Lines at the end of a file, which begins anew when it is long.</summary>
internal sealed class LineFile
{
    private const long Longest = 4 << 20;

    private readonly Channel<string> _lines = Channel.CreateUnbounded<string>(new() { SingleReader = true });
    private readonly string _path;

    public LineFile(string path)
    {
        _path = path;
        Task.Run(Keep);
    }

    public void Write(string line) => _lines.Writer.TryWrite(line);

    private async Task Keep()
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(_path)!);
            if (new FileInfo(_path) is { Exists: true, Length: > Longest })
                File.Move(_path, _path + ".old", overwrite: true);
            await using var file = new StreamWriter(_path, append: true);
            while (await _lines.Reader.WaitToReadAsync())
            {
                while (_lines.Reader.TryRead(out var line))
                    await file.WriteLineAsync(line);
                await file.FlushAsync();
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"{_path} is not written: {error.Message}");
        }
    }
}
