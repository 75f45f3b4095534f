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
    public static string Now => Time.UtcNow.ToString("u", CultureInfo.InvariantCulture);
}
