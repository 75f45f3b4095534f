namespace Tallgrove.Player;

public readonly record struct CostInfo(ECurrencyType Type, int Amount);

/// <summary>Where something earned comes from.</summary>
public readonly record struct GetSource(EEarnLocationType Location, string? Detail = null, string? OpId = null, string? ClaimId = null)
{
    public GetSource WithOpId(string? opId) => this with { OpId = opId };
}

/// <summary>What something is spent on.</summary>
public readonly record struct UseSource(ESpendLocationType Location, string? Detail = null, string? OpId = null)
{
    /// <summary>As quests count it.</summary>
    public ECurrencySpendType SpendType { get; init; }

    /// <summary>The end of an event takes its currency.</summary>
    public static UseSource EventReset => new(ESpendLocationType.unknown, "event_reset");

    public UseSource WithOpId(string? opId) => this with { OpId = opId };
}

/// <summary>A balance before and after. All zero: nothing was done.</summary>
public readonly record struct CurrencyChange(ECurrencyType Type, int Previous, int Balance)
{
    public int Delta => Balance - Previous;
    public bool IsCurrency => Type is not (ECurrencyType.Unknown or ECurrencyType.Ads or ECurrencyType.Free or ECurrencyType.USD);
    public bool IsCost => Delta < 0 && IsCurrency;
}

/// <param name="CostTypeCount">How many kinds of currency it took.</param>
public readonly record struct UseResult(bool Success, int CostTypeCount);
