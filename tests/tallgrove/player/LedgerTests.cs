
namespace Tallgrove.Tests.Player;

/// <summary>Whatever the player does, in whatever order: what was earned minus what was spent is what is there.</summary>
public sealed class LedgerTests : PlayerFixture
{
    private static readonly ECurrencyType[] s_currencies = [ECurrencyType.Meat, ECurrencyType.Amber, ECurrencyType.Gem, ECurrencyType.RVSkipTicket];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void TheBooksBalance(int seed)
    {
        var random = new Random(seed);
        var now = new Books();
        var (balances, cargos) = (new List<string>(), new List<string>()); // a kill leads back to one of these
        Open();
        for (var step = 0; step < 3000; step++)
        {
            var currency = s_currencies[random.Next(s_currencies.Length)];
            var amount = random.Next(40);
            switch (random.Next(10))
            {
                case 0 or 1:
                    CurrencyManager.Get(currency, amount, default, isSaveImmediately: false);
                    now.Balance[currency] += amount;
                    break;
                case 2:
                    if (CurrencyHelper.UseCurrency(currency, amount, default).Success)
                        now.Balance[currency] -= amount;
                    break;
                case 3:
                    if (CurrencyManager.Use([new(ECurrencyType.Meat, amount), new(currency, amount), new(currency, 1)], default(UseSource)).Success)
                    {
                        now.Balance[ECurrencyType.Meat] -= amount;
                        now.Balance[currency] -= amount + 1;
                        balances.Clear();
                    }
                    break;
                case 4 or 5 when currency != ECurrencyType.RVSkipTicket:
                    var before = UserManager.GetCargoAmount(currency);
                    UserManager.AddCargoAmount(currency, amount, useLimit: true);
                    now.Cargo[currency] += UserManager.GetCargoAmount(currency) - before;
                    break;
                case 6:
                    UserManager.ConvertResource(true);
                    var isLoaded = now.Cargo.Values.Any(static carried => carried > 0);
                    foreach (var (carried, count) in now.Cargo)
                        (now.Balance[carried], now.Cargo[carried]) = (now.Balance[carried] + count, 0);
                    if (isLoaded)
                        (balances, cargos) = ([], []);
                    break;
                case 7:
                    if (RefillCurrencyManager.CanClaim(2))
                    {
                        now.Balance[ECurrencyType.Gem] += 3;
                        balances.Clear();
                    }
                    RefillCurrencyManager.ForceCheck();
                    break;
                case 8:
                    Stage.Skip(TimeSpan.FromHours(random.Next(9)));
                    SaveDataManager.FlushAllDatas();
                    (balances, cargos) = ([], []);
                    break;
                case 9 when random.Next(10) == 0:
                    Again(); // whatever was not saved is gone
                    Open();
                    foreach (var each in s_currencies)
                        (now.Balance[each], now.Cargo[each]) = (each.GetCurrency(), UserManager.GetCargoAmount(each));
                    Assert.Contains(Text(now.Balance), balances);
                    Assert.Contains(Text(now.Cargo), cargos);
                    break;
            }
            foreach (var each in s_currencies)
                Assert.Equal((each, now.Balance[each], now.Cargo[each]), (each, each.GetCurrency(), UserManager.GetCargoAmount(each)));
            balances.Add(Text(now.Balance));
            cargos.Add(Text(now.Cargo));
        }
    }

    private static string Text(Dictionary<ECurrencyType, int> amounts) => string.Join(' ', s_currencies.Select(each => amounts[each]));

    private static void Open()
    {
        MakeRoomFor(100);
        RefillCurrencyManager.PreInit();
        RefillCurrencyManager.PostInit();
    }

    private sealed class Books
    {
        public readonly Dictionary<ECurrencyType, int> Balance = s_currencies.ToDictionary(static each => each, static _ => 0);
        public readonly Dictionary<ECurrencyType, int> Cargo = s_currencies.ToDictionary(static each => each, static _ => 0);
    }
}
