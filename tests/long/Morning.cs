using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Where a game goes on: at noon of the day after somebody last played it, as in the folders in which <see cref="Days"/> keeps how a day
/// began.
/// </summary>
/// <param name="Folder">None: a new game.</param>
internal sealed record Morning(string? Folder)
{
    public static readonly Morning OfNewGame = new(Folder: null);

    private static readonly DateTime s_firstNoon = new(2026, 3, 10, 12, 0, 0, DateTimeKind.Utc);

    public DateTime Begin => Folder is null ? s_firstNoon : LastDay.AddDays(1) + s_firstNoon.TimeOfDay;
    public string Name => Folder is null ? "a new game" : Path.GetFileName(Folder);

    private DateTime LastDay =>
        DateTime.SpecifyKind(
            DateTime.Parse(
                (string)JsonNode.Parse(File.ReadAllText(Path.Combine(Folder!, "session_data.json")))!["currentDate"]!,
                CultureInfo.InvariantCulture
            ),
            DateTimeKind.Utc
        );

    public void CopyTo(string game)
    {
        if (Folder is not null)
            FirstHour.Copy(Folder, game);
    }
}
