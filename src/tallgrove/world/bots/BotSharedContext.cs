using System.Numerics;

namespace Tallgrove.World;

/// <summary>
/// Where helpers go, and what becomes of what they carry. The player's own and those on trial each have one. Whatever they take
/// stands in the document from that moment on, so that no end of the game loses it or pays it twice.
/// </summary>
/// <param name="getBotWorldInst">What they can do.</param>
public sealed class BotSharedContext(BotSaveData saveData, Func<EBotAbilityCategory, BotWorldInst> getBotWorldInst, bool isTrial)
{
    private const int MEAT_CARGO_UNIT = 10;
    private const int MEAT_MAX_COUNT = 10;
    private const float RESERVE_SAVE_SEC = 0.3f;

    private static readonly ECurrencyType[] CARGO_CURRENCY_TYPES = [ECurrencyType.Meat, ECurrencyType.MutantMeat];

    private readonly List<CurrencyValue> _currencyValues = [];

    /// <summary>Somebody carries more or less than before.</summary>
    public event Action? OnChanged;

    public BotWorldInst GetBotWorldInst(EBotAbilityCategory category) => getBotWorldInst(category);

    // ---- places

    public static SceneObject? GetPlayerTransform() => StageHelper.GetPlayerTF();

    public static SceneObject? GetBotShopTransform() => BuildingManager.GetBuildingTF(EBuilding.BotShop);

    public static Building_BotHangar? GetHangar() => BuildingManager.GetBuilding(EBuilding.BotHangar).Alive() as Building_BotHangar;

    /// <summary>The nearest nest house, as for the player.</summary>
    public static SceneObject? GetHathcerTransform(Vector3 from) =>
        EggHatcherManager.FindNearestHome(from).Alive() ?? BuildingManager.GetBuildingTF(EBuilding.Hatcher);

    // ---- cargo

    /// <summary>The player has meat for them.</summary>
    public static bool CanObtainCurrency() => UserManager.GetCargoAmount(ECurrencyType.Meat) > 0;

    public int GetCargoAmount(Bot bot) => saveData.GetCargo(bot.Category, bot.BotIndex);

    public bool IsCargoEmpty(Bot bot) => GetCargoAmount(bot) < 1;

    public bool IsCargoFull(Bot bot) => Capacity(bot) <= GetCargoAmount(bot);

    private float Capacity(Bot bot) => GetBotWorldInst(bot.Category).Capacity;

    /// <summary>The same list each time, filled anew. It is never empty.</summary>
    public IReadOnlyList<CurrencyValue> GetCurrencyValues(Bot bot)
    {
        _currencyValues.Clear();
        foreach (var (currency, amount) in saveData.GetCargoSet(bot.Category, bot.BotIndex))
            _currencyValues.Add(new CurrencyValue(currency, amount));
        if (_currencyValues.Count == 0)
            _currencyValues.Add(new CurrencyValue(ECurrencyType.Meat, 0));
        return _currencyValues;
    }

    /// <summary>So many pieces show how much it hands over.</summary>
    public int GetMeatCountForSequence(Bot bot) =>
        GetCargoAmount(bot) is >= 1 and var amount ? Math.Clamp(amount / MEAT_CARGO_UNIT, 1, MEAT_MAX_COUNT) : 0;

    /// <summary>Takes a share of all that the player carries, as far as there is room.</summary>
    public void ReceiveCargoFromPlayer(Bot bot)
    {
        var room = (int)(Capacity(bot) - GetCargoAmount(bot));
        var total = 0L;
        foreach (var currency in CARGO_CURRENCY_TYPES)
            total += Math.Max(UserManager.GetCargoAmount(currency), 0);
        if (room < 1 || total < 1)
            return;
        var left = room;
        foreach (var currency in CARGO_CURRENCY_TYPES)
        {
            var amount = UserManager.GetCargoAmount(currency);
            var take = Math.Min(Math.Min(Math.Max((int)((float)amount / total * room), 1), amount), left);
            if (take < 1)
                continue;
            left -= take;
            saveData.AddCargo(bot.Category, bot.BotIndex, currency, take);
            UserManager.AddCargoAmount(currency, -take, useLimit: false);
        }
        saveData.ReserveSave(RESERVE_SAVE_SEC); // written with what the player has left
        UserManager.SaveImmdiately();
        Guard.TellAll(OnChanged);
    }

    /// <summary>Something that it has hunted has come to it.</summary>
    public void UpdateBotCargo(Bot bot, ECurrencyType currency, int amount)
    {
        saveData.AddCargo(bot.Category, bot.BotIndex, currency, amount);
        saveData.ReserveSave(RESERVE_SAVE_SEC);
        Guard.TellAll(OnChanged);
    }

    /// <summary>Pays the player all that it carries.</summary>
    public void TransferAllCargo(Bot bot)
    {
        var paid = Deliver(bot.Category, bot.BotIndex);
        if (isTrial)
            AnalyticsHelper.BotTrial.AddDelivered(Chapter.CurrentChapter, bot.Category == EBotAbilityCategory.CargoBot, paid);
        Guard.TellAll(OnChanged);
    }

    /// <summary>Both documents are written before anybody hears of it.</summary>
    /// <returns>What the player got.</returns>
    public long Deliver(EBotAbilityCategory category, int botIndex)
    {
        var deposits = new List<(CurrencyChange Change, int Amount)>();
        foreach (var (currency, amount) in saveData.GetCargoSet(category, botIndex))
        {
            var grown = MathF.Ceiling(CurrencyHelper.GetCurrencyAcquisitionStat(currency) * amount);
            var paid = grown >= int.MaxValue ? int.MaxValue : (int)grown;
            if (paid > 0)
                deposits.Add((CurrencyManager.GetSilently(currency, paid), paid));
        }
        saveData.ClearCargo(category, botIndex);
        if (deposits.Count == 0)
            return 0;
        saveData.ReserveSave(RESERVE_SAVE_SEC); // written with what the player got
        CurrencyManager.SaveImmdiately();
        Tell(deposits, DetailOf(category));
        return deposits.Sum(static deposit => (long)deposit.Amount);
    }

    private string DetailOf(EBotAbilityCategory category) =>
        (category, isTrial) switch
        {
            (EBotAbilityCategory.CargoBot, false) => "cargo",
            (EBotAbilityCategory.CargoBot, true) => "cargo_trial",
            (_, false) => "hunting",
            (_, true) => "hunter_trial",
        };

    private static void Tell(List<(CurrencyChange Change, int Amount)> deposits, string detail)
    {
        var earned = CreateEarnAnalyticsSender(EEarnLocationType.nest, detail);
        var source = new GetSource(EEarnLocationType.nest, detail, AnalyticsHelper.Ids.New());
        CurrencyHUD.Quietly(() =>
        {
            foreach (var (change, amount) in deposits)
            {
                CurrencyManager.Tell(change, amount, source, isSaveImmediately: false);
                CurrencyHUD.ShowGainText(change.Type, amount);
                earned.AddEarnInfo(new RewardInfo(ERewardType.Currency, (int)change.Type, amount));
            }
        });
        earned.Finish();
    }

    // ---- hunting

    /// <summary>What fits into its belly, and of that the fattest; of several such the nearest.</summary>
    public ICharacter? GetHuntEnemy(Bot bot) => HuntTargets.Find(Capacity(bot) - GetCargoAmount(bot), bot.Object.Position);
}
