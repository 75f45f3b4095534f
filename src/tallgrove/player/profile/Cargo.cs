namespace Tallgrove.Player;

/// <summary>How much of one currency is carried.</summary>
public interface ISubCargo
{
    ECurrencyType CurrencyType { get; }
    int Amount { get; }
    int Capacity { get; }
    bool IsFull { get; }
}

public sealed class SubCargo(Action<ISubCargo> evtChangeAmount, Func<ECurrencyType, int> evtGetCapacity, ECurrencyType currencyType)
    : ISubCargo
{
    public ECurrencyType CurrencyType => currencyType;
    public int Amount { get; private set; }
    public int Capacity => evtGetCapacity(currencyType);
    public bool IsFull => Amount >= Capacity;

    public void SetAmount(int amount)
    {
        Amount = amount;
        evtChangeAmount(this);
    }

    public void Clear() => SetAmount(0);

    /// <summary>Empties it without a word; <see cref="Tell"/> then says so.</summary>
    public void ClearSilently() => Amount = 0;

    public void Tell() => evtChangeAmount(this);
}

/// <summary>What the player carries before it is brought home. It knows every currency that was ever asked for.</summary>
public sealed class Cargo(Action<ISubCargo> evtChangeAmount, Func<ECurrencyType, int> evtGetCapacity)
{
    private readonly OrderedDictionary<ECurrencyType, SubCargo> _subCargoDict = [];

    public IReadOnlyList<SubCargo> SubCargos => _subCargoDict.Values;

    public int GetAmount(ECurrencyType currency) => GetSubCargo(currency).Amount;

    public void SetAmount(ECurrencyType currency, int amount) => GetSubCargo(currency).SetAmount(amount);

    public SubCargo GetSubCargo(ECurrencyType currency)
    {
        if (!_subCargoDict.TryGetValue(currency, out var subCargo))
            _subCargoDict[currency] = subCargo = new SubCargo(evtChangeAmount, evtGetCapacity, currency);
        return subCargo;
    }
}
