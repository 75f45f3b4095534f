namespace Tallgrove.Tests.Progress;

/// <summary>The game with all its tables, documents and managers, without a field.</summary>
public abstract class GrowthFixture : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    protected Stage Stage { get; private set; }

    protected GrowthFixture()
    {
        Stage = new Stage(_folder);
        Start();
    }

    public void Dispose()
    {
        Stage.Dispose();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Kills the game and starts it again.</summary>
    protected void Again()
    {
        var now = Time.UtcNow;
        Stage.Dispose();
        Stage = new Stage(_folder, utc: now);
        Start();
    }

    private void Start()
    {
        UI.Tables.Load();
        Application.StartRoutine(ProgramLoader.Co_Load());
        Assert.True(Stage.PlayUntil(() => ProgramLoader.IsLoaded, 10));
    }

    protected static void Give(ECurrencyType currency, int amount) => CurrencyManager.Get(currency, amount, default, isSaveImmediately: true);
    protected static int Has(ECurrencyType currency) => CurrencyManager.GetCurrencyAmount(currency);
    protected static float Stat(EStatType type) => StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)type);
}
