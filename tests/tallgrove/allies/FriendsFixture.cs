/*
 * Prepares what the tests about friends start from: the skill, friend-skill and friend tables, six
 * registered save documents and the event collector. Start is handed to the GameFixture
 * constructor, and a table step that returns false fails the test there. Derived tests call Join
 * and Earn to change what the player owns, then read the outcome through Friends, Beds and Count.
 */
namespace Tallgrove.Tests.Allies;

/// <summary>The game's own friends, and a player who can be rich or poor.</summary>
public abstract class FriendsFixture() : GameFixture(static _ => Start())
{
    protected const int NIBS = 103;
    protected const int SCRITCH = 101;
    protected const int YODEL = 102;
    protected const int HUMMY = 201;

    protected static AllyManagementManager Friends => AllyManagementManager.Loaded!;
    protected static IReadOnlyList<IAllySlotInst> Beds => AllyManagementManager.GetSlotList();

    private static void Start()
    {
        UI.Tables.Load();
        Assert.True(StaticsSkill.TryInit() && StaticsAllySkill.TryInit() && StaticsAlly.TryInit());
        // Runs after all three inits, so no table is post-processed while another has yet to be
        // read.
        Assert.True(StaticsSkill.TryPostProcessing() && StaticsAllySkill.TryPostProcessing() && StaticsAlly.TryPostProcessing());
        SaveDataBase[] documents =
        [
            new EventCollectorSaveData(),
            new CurrencySaveData(),
            new UserSaveData(),
            new AllyManagementSaveData(),
            new AllyStatueSaveData(),
            new TabViewCinematicSaveData(),
        ];
        foreach (var document in documents)
            SaveDataManager.TryRegistData(document);
        // Comes after the loop, since a document has to be registered before the manager can load
        // it.
        SaveDataManager.LoadAll();
        EventCollector.PreInit();
    }

    protected static IAllyInst Join(int id, int cards = 1)
    {
        Assert.True(AllyManagementManager.TryAddAllyExp(id, cards, EEarnLocationType.egg, null, 1, autoCollect: true, receipt: null));
        return AllyManagementManager.GetAlly(id)!;
    }

    protected static void Earn(ECurrencyType type, int amount) =>
        CurrencyManager.Get(type, amount, new GetSource(EEarnLocationType.free), isSaveImmediately: false);

    protected static int Count(EGlobalEventType type, int param) => EventCollector.GetEventCountWithParam(type, param);
}
