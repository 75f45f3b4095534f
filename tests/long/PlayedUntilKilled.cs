using Tallgrove.Desktop.StandIns;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long;

/// <summary>
/// Somebody plays, signs in to the cloud and buys whatever there is, also for money, until his game is killed. Each frame and each time
/// when something is written he tells what he has.
/// </summary>
internal sealed class PlayedUntilKilled(string folder, int seed, DateTime begin)
{
    private const float FRAME = 1f / 30;
    private const int FRAMES_BETWEEN_PURCHASES = 300;
    private const int FRAMES_BETWEEN_ANSWERS = 15;

    private readonly Random _random = new(seed);
    private readonly Stage _stage = new(folder, seed, begin);
    private readonly GuidedPlayer _player = new(); // after the stage, which forgets all that was before

    public static string CloudOf(string folder) => Path.Combine(folder, "cloud");

    public int Play()
    {
        Task.Run(static () =>
        {
            Console.In.ReadToEnd(); // whoever has started this is gone
            Environment.Exit(1);
        });
        TurnOnPhone(folder, _random);
        LocalBundles.Open(Mood.Working); // who was beyond the sea has to load that shore again
        if (Arrival.Begin(_stage, _player) is { } stop)
        {
            Say(stop);
            return 1;
        }
        if (!AccountManager.IsLoggedIn)
            AccountManager.OpenAccountPage(static () => { }, static () => { });
        Live();
        return 0;
    }

    /// <summary>
    /// What money buys and what the cloud keeps lies beside the saved game, as if the store and the cloud had been stopped with it.
    /// </summary>
    public static Till TurnOnPhone(string folder, Random random)
    {
        var till = new Till(new LocalStore(Mood.Working), random);
        (Phone.Purchases, Phone.Adverts) = (till, new LocalVideos());
        (Phone.Account, Phone.Documents) = (new LocalAccounts(Mood.Working), new LocalDocuments(CloudOf(folder), Mood.Working));
        return till;
    }

    /// <summary>In one line, which the other process takes apart again.</summary>
    private static void Say(string fault) => Console.WriteLine($"FAULT {fault}".ReplaceLineEndings("|"));

    private void Live()
    {
        var (notary, chores, before, told) = (Notary.Begin(), new Chores(_random), Ledger.Now(Time.Now), 0);
        Console.WriteLine(before.ToLine());
        while (true)
        {
            _player.Step();
            chores.Step();
            if (Time.Frame % FRAMES_BETWEEN_ANSWERS == 0)
                Answers.Say();
            if (Time.Frame % FRAMES_BETWEEN_PURCHASES == 0)
                Shop();
            _stage.Frame(FRAME);
            var now = Ledger.Now(Time.Now);
            if (now != before)
                Console.WriteLine(now.ToLine());
            foreach (var written in notary.Written.Where(written => written.IsHalfOf(before, now)))
                Say($"a kill would part what is paid from what is bought\n  before  {before}\n  written {written}\n  after   {now}");
            notary.Forget();
            before = now;
            foreach (var error in _stage.Errors.Skip(told).ToList())
            {
                told++;
                Say(error);
            }
        }
    }

    private void Shop()
    {
        if (GameManager.CurrentStateKey != GameManagerStateType.InGame || PurchaseHelper.IsProcessing)
            return;
        if (_random.Next(3) == 0)
            Shopper.BuyForMoney(_random);
        else
            Shopper.BuyAnything(_random, isHatching: false);
    }
}
