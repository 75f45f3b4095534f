using System.Globalization;

namespace Tallgrove.Services.Cloud;

/// <summary>A record of the player's account that a cloud keeps.</summary>
public interface ISyncData
{
    string CollectionName { get; }

    /// <summary>Right before each upload.</summary>
    void Update();

    /// <summary>A table of its own: it may be read elsewhere while the record changes.</summary>
    /// <param name="onlyChanges">What has changed since the last upload that worked.</param>
    Dictionary<string, object?> ConvertToDictionary(bool onlyChanges = false);

    /// <summary>The upload has worked.</summary>
    void ClearChangedKeySet();

    void Fetch(Dictionary<string, object?> fetchData);
}

internal static class SyncTime
{
    /// <summary>As 2025-03-07 09:15:00Z: the later one sorts behind.</summary>
    public static string Now => Write(Time.UtcNow);

    /// <summary>Now, but always later than before, however the clock is set.</summary>
    public static string After(string last) =>
        string.CompareOrdinal(Now, last) > 0 ? Now
        : Read(last) is { } time && time < DateTime.MaxValue.AddDays(-1) ? Write(time.AddSeconds(1))
        : last;

    public static DateTime? Read(string text)
    {
        const DateTimeStyles utc = DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal;
        return DateTime.TryParseExact(text, "u", CultureInfo.InvariantCulture, utc, out var time) ? time : null;
    }

    private static string Write(DateTime time) => time.ToString("u", CultureInfo.InvariantCulture);
}
