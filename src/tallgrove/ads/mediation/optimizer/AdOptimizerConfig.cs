namespace Tallgrove.Ads;

/// <summary>How one of several adverts of a kind loads. -1 means no limit.</summary>
public sealed record AdOptimizerConfig
{
    public enum AdType
    {
        Interstitial = 0,
        Rewarded = 1,
    }

    private const int MOST_DOUBLINGS = 6;
    private const int MOST_FOR_START = 4;

    public AdType Type { get; set; }
    public string UnitId { get; set; } = "";
    public int StartInterval { get; set; }

    /// <summary>The network tries again by itself.</summary>
    public bool AutoRetries { get; set; }
    public int RetryCount { get; set; }
    public int StartRetryAttempt { get; set; }
    public int MaxRetryAttempt { get; set; }

    /// <summary>The first of a list never gives up and hardly waits. The others begin a second apart, and wait longer each time.</summary>
    /// <param name="list">Ids, with ; between them.</param>
    public static IEnumerable<AdOptimizerConfig> Read(string list, AdType type, int retryCount, int startAttempt, int maxAttempt) =>
        list.Split(';')
            .Select(
                (piece, i) =>
                    new AdOptimizerConfig
                    {
                        Type = type,
                        UnitId = string.Concat(piece.Where(static letter => !char.IsWhiteSpace(letter))),
                        StartInterval = i,
                        AutoRetries = i == 0,
                        RetryCount = i == 0 ? -1 : retryCount,
                        StartRetryAttempt =
                            i == 0 ? -1
                            : startAttempt != -1 ? startAttempt
                            : Math.Min(i, MOST_FOR_START),
                        MaxRetryAttempt =
                            i == 0 ? -1
                            : maxAttempt != -1 ? maxAttempt
                            : MOST_DOUBLINGS,
                    }
            );
}
