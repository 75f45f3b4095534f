namespace Tallgrove.Tests.Long;

/// <summary>Where a game goes on: the folder in which <see cref="Days"/> has kept how a day began. Its name ends with the day, such as "game-10".</summary>
/// <param name="Folder">None: a new game.</param>
internal sealed record Morning(string? Folder)
{
    public static readonly Morning OfNewGame = new(Folder: null);

    private static readonly DateTime s_firstNoon = new(2026, 3, 10, 12, 0, 0, DateTimeKind.Utc);

    public DateTime Begin => s_firstNoon.AddDays(Folder is null ? 0 : int.Parse(Folder[(Folder.LastIndexOf('-') + 1)..]) - 1);
    public string Name => Folder is null ? "a new game" : Path.GetFileName(Folder);

    public void CopyTo(string game)
    {
        if (Folder is not null)
            FirstHour.Copy(Folder, game);
    }
}
