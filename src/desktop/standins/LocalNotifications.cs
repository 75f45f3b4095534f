using System.Collections;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Tallgrove.Desktop.StandIns;

/// <summary>
/// A sleeping desktop game says nothing. What it would have said meanwhile is told at the next start, or when its window
/// is back: the latest that is still true, and nobody is called who is there. The plan lies in a file and is written beside the game.
/// </summary>
internal sealed partial class LocalNotifications : INotificationService
{
    private sealed record Note(int Id, string Title, string Text, DateTime Utc, DateTime UntilUtc);

    private readonly Mood _mood;
    private List<Note> _plan = [];
    private Task _writing = Task.CompletedTask;
    private int _lastId;
    private bool _isChanged;

    public LocalNotifications(Mood mood)
    {
        _mood = mood;
        Application.Paused += isPaused =>
        {
            if (!isPaused)
                TellLatest(static note => Corner.Show(note.Title, note.Text));
        };
        Application.Quitting += () =>
        {
            Write();
            _writing.Wait();
        };
    }

    private static string FilePath => Path.Combine(Files.DataFolder, "notifications.json");

    public void Start(Action<bool> done)
    {
        _plan = Read();
        TellLatest(static note => Application.StartRoutine(TellBelowTitle(note)));
        LocalService.Answer(_mood, done, true, false);
    }

    private void TellLatest(Action<Note> tell)
    {
        var latest = _plan.Where(static note => note.Utc <= Time.UtcNow && note.UntilUtc > Time.UtcNow).MaxBy(static note => note.Utc);
        if (_plan.RemoveAll(static note => note.Utc <= Time.UtcNow) > 0)
            Change();
        if (latest is not null)
            tell(latest with { Title = WithoutPictures(latest.Title), Text = WithoutPictures(latest.Text) });
    }

    /// <summary>A phone draws the small pictures in its texts in colour. Our fonts have only thin lines for them.</summary>
    private static string WithoutPictures(string text) => Pictures.Replace(text, "").Trim();

    [GeneratedRegex(@"\s*[\p{So}\p{Cs}\uFE0F\u200D]+")]
    private static partial Regex Pictures { get; }

    public int Send(string title, string text, DateTime localTime, double hours)
    {
        if (_mood == Mood.Failing)
            return -1;
        var time = localTime.ToUniversalTime();
        _plan.Add(new Note(++_lastId, title, text, time, double.IsFinite(hours) ? time.AddHours(hours) : DateTime.MaxValue));
        Change();
        return _lastId;
    }

    public void Cancel(int id)
    {
        if (_plan.RemoveAll(note => note.Id == id) > 0)
            Change();
    }

    public void CancelAll()
    {
        _plan.Clear();
        Change();
    }

    /// <summary>Whoever has just opened the game sees first whose it is.</summary>
    private static IEnumerator TellBelowTitle(Note note)
    {
        yield return CoroutineUtil.WaitUntil(static () => Loading.IsShowing);
        Corner.Show(note.Title, note.Text, "UI/StartNote");
    }

    /// <summary>A plan has many notes, which change in one frame.</summary>
    private void Change()
    {
        if (!_isChanged)
            MainThreadDispatcher.Enqueue(Write);
        _isChanged = true;
    }

    private void Write()
    {
        if (!_isChanged)
            return;
        _isChanged = false;
        var (path, notes) = (FilePath, _plan.ToArray());
        _writing = _writing.ContinueWith(
            _ =>
            {
                try
                {
                    Files.WriteWhole(path, JsonSerializer.SerializeToUtf8Bytes(notes));
                }
                catch (Exception error) when (error is IOException or UnauthorizedAccessException)
                {
                    Log.Warning($"Notifications are not kept: {error.Message}");
                }
            },
            TaskScheduler.Default
        );
    }

    private static List<Note> Read()
    {
        try
        {
            if (File.Exists(FilePath) && JsonSerializer.Deserialize<List<Note?>>(File.ReadAllBytes(FilePath)) is { } notes)
                return [.. notes.OfType<Note>().Where(static note => note is { Title: not null, Text: not null })];
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{FilePath} cannot be read, and is made anew: {error.Message}");
        }
        return [];
    }
}
