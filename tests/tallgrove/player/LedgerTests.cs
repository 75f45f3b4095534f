/*
 * Plays 3000 random steps per seed and compares the game with books kept beside it. DoSomething
 * picks a currency and an action, performs it in the game and enters the expected result in _now.
 * After each step the balances and cargos must agree with the books, and their texts join the
 * lists of states a kill may lead back to. Steps that must be on the disk at once empty these
 * lists, so that a later restart cannot pass with an older state.
 */
namespace Tallgrove.Tests.Player;

/// <summary>Whatever the player does, in whatever order: what was earned minus what was spent is what is there.</summary>
public sealed class LedgerTests : PlayerFixture
{
    private static readonly ECurrencyType[] s_currencies =
    [
        ECurrencyType.Meat,
        ECurrencyType.Amber,
        ECurrencyType.Gem,
        ECurrencyType.RVSkipTicket,
    ];

    /// <summary>
    /// What the game should hold at this moment. It starts at zero throughout, as a new player
    /// does.
    /// </summary>
    private readonly Books _now = new();

    // a kill leads back to one of these
    private readonly List<string> _balances = [];
    private readonly List<string> _cargos = [];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void TheBooksBalance(int seed)
    {
        // A fixed seed repeats the same steps, so a failure can be played again.
        var random = new Random(seed);
        Open();
        for (var step = 0; step < 3000; step++)
        {
            DoSomething(random);
            foreach (var each in s_currencies)
                Assert.Equal((each, _now.Balance[each], _now.Cargo[each]), (each, each.GetCurrency(), UserManager.GetCargoAmount(each)));
            // Added after the step, so lists that the step has emptied at once hold the state it
            // led to.
            _balances.Add(Text(_now.Balance));
            _cargos.Add(Text(_now.Cargo));
        }
    }

    private void DoSomething(Random random)
    {
        var currency = s_currencies[random.Next(s_currencies.Length)];
        var amount = random.Next(40);
        // Some draws do nothing: 4 and 5 with RVSkipTicket, and nine out of ten draws of 9.
        switch (random.Next(10))
        {
            case 0 or 1:
                CurrencyManager.Get(currency, amount, default, isSaveImmediately: false);
                _now.Balance[currency] += amount;
                break;
            case 2:
                // A refused payment must leave the balance alone, so the books change just on
                // success.
                if (CurrencyHelper.UseCurrency(currency, amount, default).Success)
                    _now.Balance[currency] -= amount;
                break;
            case 3:
                if (
                    CurrencyManager
                        .Use([new(ECurrencyType.Meat, amount), new(currency, amount), new(currency, 1)], default(UseSource))
                        .Success
                )
                {
                    _now.Balance[ECurrencyType.Meat] -= amount;
                    // One more for the third cost. If the currency is meat itself, both lines hit
                    // the same entry and take 2 * amount + 1 in all.
                    _now.Balance[currency] -= amount + 1;
                    // A paid bill has to survive a kill, so balances from before it no longer
                    // count. The cargo is untouched and keeps its list.
                    _balances.Clear();
                }
                break;
            case 4 or 5 when currency != ECurrencyType.RVSkipTicket:
                var before = UserManager.GetCargoAmount(currency);
                UserManager.AddCargoAmount(currency, amount, useLimit: true);
                // The limit may cut the amount, so the books take what really went in.
                _now.Cargo[currency] += UserManager.GetCargoAmount(currency) - before;
                break;
            case 6:
                UserManager.ConvertResource(true);
                // Asked before the loop below, which sets the carried amounts to zero.
                var isLoaded = _now.Cargo.Values.Any(static carried => carried > 0);
                // Overwriting the value of an existing key does not disturb the enumeration of the
                // dictionary.
                foreach (var (carried, count) in _now.Cargo)
                    (_now.Balance[carried], _now.Cargo[carried]) = (_now.Balance[carried] + count, 0);
                // A load that came home must be on the disk in both documents; with nothing
                // carried no save is expected, and older states still count.
                if (isLoaded)
                    ForgetOldBooks();
                break;
            case 7:
                // Asked before ForceCheck, which pays the 3 gems if they are due and so changes
                // the answer.
                if (RefillCurrencyManager.CanClaim(2))
                {
                    _now.Balance[ECurrencyType.Gem] += 3;
                    _balances.Clear();
                }
                RefillCurrencyManager.ForceCheck();
                break;
            case 8:
                Stage.Skip(TimeSpan.FromHours(random.Next(9)));
                // All is written here, so a kill after this step cannot lead back behind it.
                SaveDataManager.FlushAllDatas();
                ForgetOldBooks();
                break;
            case 9 when random.Next(10) == 0:
                Again(); // whatever was not saved is gone
                Open();
                // The books take over what the game has loaded, and the checks below then demand
                // that it is a state seen since the last forced save.
                foreach (var each in s_currencies)
                    (_now.Balance[each], _now.Cargo[each]) = (each.GetCurrency(), UserManager.GetCargoAmount(each));
                Assert.Contains(Text(_now.Balance), _balances);
                Assert.Contains(Text(_now.Cargo), _cargos);
                break;
        }
    }

    private void ForgetOldBooks()
    {
        _balances.Clear();
        _cargos.Clear();
    }

    /// <summary>
    /// Goes by the order of s_currencies and not of the dictionary, so equal amounts give equal
    /// texts.
    /// </summary>
    private static string Text(Dictionary<ECurrencyType, int> amounts) => string.Join(' ', s_currencies.Select(each => amounts[each]));

    /// <summary>
    /// Needed after each start, the first one as well as a restart, before the game is compared
    /// with the books.
    /// </summary>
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
