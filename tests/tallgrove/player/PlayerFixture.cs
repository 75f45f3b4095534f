/*
 * Builds the small game state that the player tests run on. Start goes to the base fixture's
 * constructor; it parses hand-written tables, registers the save documents, loads them and then
 * starts the event counters. Derived tests take their expected numbers from these tables, so a
 * changed row changes results in several test classes.
 */
using System.Text;

namespace Tallgrove.Tests.Player;

/// <summary>A player with documents on a disk, a small table of levels and a few rewards.</summary>
public abstract class PlayerFixture() : GameFixture(static _ => Start())
{
    /// <summary>
    /// The first row gives the type of the id column and the data rows follow it. Level 6 is the
    /// last row, so a player who reaches it has no further level to gain.
    /// </summary>
    private const string LEVELS = """
        [{"id":"int"},
        {"id":1,"group":1,"level":1,"require_exp":50},
        {"id":2,"group":1,"level":2,"require_exp":60},
        {"id":3,"group":1,"level":3,"require_exp":100},
        {"id":4,"group":1,"level":4,"require_exp":150},
        {"id":5,"group":1,"level":5,"require_exp":200},
        {"id":6,"group":1,"level":6,"require_exp":300}]
        """;

    /// <summary>
    /// Rows 4 and 5 are there to be rejected, for level 0 and for 100 percent, so group 7 keeps
    /// three usable rows. Group 8 gives random draws a second bound.
    /// </summary>
    private const string DYNAMIC_AMOUNTS = """
        [{"id":"int"},
        {"id":1,"group":7,"level":1,"exp_percent":50,"currency_type":1,"amount":10},
        {"id":2,"group":7,"level":2,"exp_percent":0,"currency_type":1,"amount":20},
        {"id":3,"group":7,"level":3,"exp_percent":0,"currency_type":2,"amount":30},
        {"id":4,"group":7,"level":0,"exp_percent":10,"currency_type":1,"amount":99},
        {"id":5,"group":7,"level":1,"exp_percent":100,"currency_type":1,"amount":99},
        {"id":6,"group":8,"level":1,"exp_percent":0,"currency_type":1,"amount":12}]
        """;

    /// <summary>
    /// Row 1 is paid through Register up to 5, row 2 arrives by itself with -1 for no cap, and row
    /// 3 has a currency type that is not known.
    /// </summary>
    private const string REFILLS = """
        [{"id":"int"},
        {"id":1,"currency_type":200,"interval":1,"refill_amount":5,"max_amount":5,"regist_mode":2},
        {"id":2,"currency_type":3,"interval":1,"refill_amount":3,"max_amount":-1,"regist_mode":1},
        {"id":3,"currency_type":77,"interval":1,"refill_amount":3,"max_amount":-1,"regist_mode":2}]
        """;

    private const int FIRST_ROOM = 10;

    private static void Start()
    {
        // The value 101 selects the row below, which in turn selects group 1 of LEVELS.
        Parse("RemoteConfig", """[{"key":"string"},{"key":"AB_TEST_ID","value":"101"}]""");
        Parse("ABTestData", """[{"id":"int"},{"id":101,"level_exp_group":1}]""");
        Parse("LevelUpData_Exp", LEVELS);
        Parse("LevelUpStatData", $$"""[{"id":"int"},{"id":1,"level":1,"hp":20,"capacity":{{FIRST_ROOM}}}]""");
        Parse("CurrencyDynamicAmountData", DYNAMIC_AMOUNTS);
        Parse("RefillCurrencyData", REFILLS);
        Parse("RewardInfoData", """[{"id":"int"},{"id":1,"reward_type":1,"thumbnail_path":"Icons/Currency/{0}"}]""");
        SaveDataBase[] documents = [new EventCollectorSaveData(), new CurrencySaveData(), new UserSaveData(), new RefillCurrencySaveData()];
        foreach (var document in documents)
            SaveDataManager.TryRegistData(document);
        SaveDataManager.LoadAll();
        EventCollector.PreInit();
    }

    protected static void Parse(string name, string table) => new Parser().ParseStatic(name, Encoding.UTF8.GetBytes(table));

    /// <summary>With a friend's help the player can carry this much.</summary>
    protected static void MakeRoomFor(int amount)
    {
        // The earlier buff goes first so that repeated calls do not add up. Room for 25 is a buff
        // of 25 - 10 = 15 on top of FIRST_ROOM.
        AllyBuffManagementDataModel.RemoveBuff(EBuffType.Capacity, 1);
        AllyBuffManagementDataModel.AddBuff(EBuffType.Capacity, 1, EValueUnit.Value, amount - FIRST_ROOM, 0);
    }

    protected static int Count(EGlobalEventType type) => EventCollector.GetEventCount(type);
}
