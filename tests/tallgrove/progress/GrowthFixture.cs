namespace Tallgrove.Tests.Progress;

/// <summary>The game with all its tables, documents and managers, without a field.</summary>
public abstract class GrowthFixture() : GameFixture(Load)
{
    protected static void Give(ECurrencyType currency, int amount) =>
        CurrencyManager.Get(currency, amount, default, isSaveImmediately: true);

    protected static int Has(ECurrencyType currency) => CurrencyManager.GetCurrencyAmount(currency);

    protected static float Stat(EStatType type) => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)type);
}
