/*
 * Turns a text of service=mood pairs into a table of how the local services behave. Parse fills
 * it, and LocalPhone.Install looks each service up by name.
 */
namespace Tallgrove.Desktop.StandIns;

internal enum Mood
{
    /// <summary>
    /// Stays first: as the default value it is the mood of a service that the text does not name.
    /// </summary>
    Working,
    Slow,
    Late,
    Twice,
    Failing,
    Silent,
}

/// <summary>How each service behaves: for trying out what the game does when one lets it down.</summary>
internal sealed class Moods
{
    /// <summary>
    /// Parse refuses a name that is not listed here, and "all" reaches only these.
    /// </summary>
    public static readonly string[] Services =
    [
        "consent",
        "ids",
        "config",
        "purchases",
        "adverts",
        "notifications",
        "sign-in",
        "account",
        "cloud",
        "downloads",
    ];

    private readonly Dictionary<string, Mood> _moods = [];

    public Mood this[string service] => _moods.GetValueOrDefault(service);

    /// <param name="text">Such as "adverts=silent,account=slow". "all" means every service.</param>
    /// <exception cref="FormatException">Says what is wrong.</exception>
    public static Moods Parse(string text)
    {
        var moods = new Moods();
        foreach (var part in text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            // TryParse also takes numbers, so "cloud=9" gets past it and is stopped by IsDefined.
            if (
                part.Split('=') is not [var service, var name]
                || !Enum.TryParse<Mood>(name, ignoreCase: true, out var mood)
                || !Enum.IsDefined(mood)
            )
                throw new FormatException($"{part} is not SERVICE=working, slow, late, twice, failing or silent");
            if (service != "all" && !Services.Contains(service))
                throw new FormatException($"There is no service {service}: {string.Join(", ", Services)} or all");
            // Later parts win: "all=slow,cloud=failing" leaves only the cloud failing.
            foreach (var one in service == "all" ? Services : [service])
                moods._moods[one] = mood;
        }
        return moods;
    }
}
