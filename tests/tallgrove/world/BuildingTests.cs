/*
 * Tests how a building goes from locked to for sale to standing, and what survives when the game
 * is killed in between. Build loads small tables and the save document and sets up the scene;
 * Place then puts a building on a plot. PadOf returns the pad where it is paid for, or null when
 * there is none. Progress is driven by events sent to EventCollector and by Pay, which spends Meat
 * and throws it onto the pad. After Again, Build has to run before Place so that the saved state
 * is read.
 */
using Corvane.Core;
using Tallgrove.Tests.Player;

namespace Tallgrove.Tests.World;

public sealed class BuildingTests : PlayerFixture
{
    /// <summary>
    /// Building 1 has no price and no condition, so it stands at once. Buildings 2 and 3 cost 100
    /// Meat each, and 4 is not enabled.
    /// </summary>
    private const string BUILDINGS = """
        [{"id":"int"},
        {"id":1,"enabled":true,"unlock_cond_group":1,"cost_type":1,"model_path":"Buildings/NestHouse_1"},
        {"id":2,"enabled":true,"unlock_cond_group":2,"cost_type":2,"cost_param":1,"cost_amount":100,"model_path":"Buildings/Cave"},
        {"id":3,"enabled":true,"unlock_cond_group":3,"cost_type":2,"cost_param":1,"cost_amount":100,"model_path":"Buildings/Cave"},
        {"id":4,"unlock_cond_group":4,"cost_type":1,"model_path":"Buildings/Cave"}]
        """;

    /// <summary>
    /// Rows with the same group belong together, and all of them must be met. Group 3 asks for
    /// level-ups and for building 1 to stand, while group 2 asks for two kills of enemy 5.
    /// </summary>
    private const string CONDITIONS = """
        [{"id":"int"},
        {"id":1,"group":1},
        {"id":2,"group":2,"cond":10,"param":5,"count":2},
        {"id":3,"group":3,"cond":23,"count":3},
        {"id":4,"group":3,"cond":22,"param":1,"count":1},
        {"id":5,"group":4}]
        """;

    public BuildingTests() => Build();

    private static void Build()
    {
        Parse("BuildingData", BUILDINGS);
        Parse("BuildingUnlockData", CONDITIONS);
        var document = new BuildingSaveData();
        SaveDataManager.TryRegistData(document);
        document.Load();
        StaticsBuilding.TryInit();
        StaticsBuilding.TryPostProcessing();
        IngameObjectPool.Init();
        BuildingManager.SetupScene();
    }

    private static BuildingBase Place(int id)
    {
        var place = Assets.Load<SceneObject>("Buildings/Plot")!.Copy();
        var building = (BuildingBase)place.Add(new BuildingBase { Id = id });
        BuildingManager.AddBuilding(building);
        return building;
    }

    private static PurchasePlace? PadOf(BuildingBase building) => building.GetInChildren<PurchasePlace>();

    /// <summary>
    /// The spending is told not to save at once, so the kill test also shows that balance and pad
    /// reach the file in step.
    /// </summary>
    private static void Pay(PurchasePlace pad, int amount)
    {
        CurrencyManager.UseWithoutEvent(ECurrencyType.Meat, amount, isSaveImmediately: false);
        pad.Push(IngameObjectPool.Get<Item>(EIngameObjectType.Pool_Meat_Small), amount);
    }

    [Fact]
    public void EachOpensWhenAllOfItsOwnHasHappened()
    {
        var (beasts, levels) = (Place(2), Place(3));
        // Five kills of enemy 6 must not count for building 2. With the next line there is one
        // kill of enemy 5, still short of the two it needs.
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 5, 6);
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, 5);
        Assert.Null(PadOf(beasts));
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 1, 5);
        Assert.NotNull(PadOf(beasts));

        EventCollector.AddEventCount(EGlobalEventType.LevelUp, 3);
        // The level-ups alone are not enough. The pad appears once Place(1) has raised building 1.
        Assert.Null(PadOf(levels));
        Assert.True(Place(1).IsActive); // its rise was the other condition
        Assert.NotNull(PadOf(levels));
        Assert.Equal((true, false), (BuildingManager.IsBuildingActive(1), BuildingManager.IsBuildingActive(2)));
        var hidden = Place(4);
        // A building that is not enabled hides its whole object, although its condition group asks
        // for nothing.
        Assert.False(hidden.Object.ActiveSelf || hidden.IsActive);
        Complaints.None(Stage.Errors);
    }

    /// <summary>What was paid before the game is killed, and whether it stands when it starts again.</summary>
    [Theory]
    [InlineData(40, 60, false)]
    [InlineData(100, 0, true)]
    public void AKillLosesNoMoneyOnThePad(int paid, int remaining, bool stands)
    {
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100);
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 2, 5);
        var pad = PadOf(Place(2))!;
        Pay(pad, paid / 2);
        Pay(pad, paid / 2); // still in the air
        // The pad lowers its remaining cost when a piece is thrown, not when it lands: two pieces
        // of 20 leave 60 at once.
        Assert.Equal(remaining, pad.RemainingCost);
        Stage.Play(0.35);
        Again();
        Build();
        var building = Place(2);
        // Whatever left the balance must be found on the pad. With 40 paid, 60 Meat and a
        // remaining cost of 60 come back. With 100 paid the building stands after the restart and
        // has no pad, which is read as 0.
        Assert.Equal(
            (100 - paid, stands, remaining),
            (ECurrencyType.Meat.GetCurrency(), building.IsActive, PadOf(building)?.RemainingCost ?? 0)
        );
        Complaints.None(Stage.Errors);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(10)]
    public void WhoStandsThereHasPaidInLessThanTwoSeconds(int frames)
    {
        CurrencyManager.GetSilently(ECurrencyType.Meat, 100);
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 2, 5);
        var pad = PadOf(Place(2))!;
        var player = Templates.Copy(Assets.Load<PlayableCharacter>("Player/PlayableCharacter")!);
        player.Object.Position = pad.Object.Position;
        player.Init();
        // Both rates play 1.9 seconds, as 114 frames of 1/60 or 19 of 1/10, so paying must follow
        // the time that passes and not the number of frames.
        for (var i = 0; i < 1.9 * frames; i++)
            Stage.Frame(1f / frames);
        Assert.Equal(0, pad.RemainingCost);
    }

    [Fact]
    public void TheLastPieceBuildsIt()
    {
        EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, 2, 5);
        var building = Place(2);
        var pad = PadOf(building)!;
        Pay(pad, 100);
        // The price is fully paid here, but the building rises only when the last piece has
        // landed, within the 0.6 seconds played next.
        Assert.False(building.IsActive);
        Stage.Play(0.6);
        Assert.True(building.IsActive);
        Assert.Equal(1, EventCollector.GetEventCountWithParam(EGlobalEventType.Build, 2));
        Assert.Equal(building, BuildingManager.GetBuilding(EBuilding.None));
        // Forcing a building that already stands reports false.
        Assert.False(BuildingManager.ForcedActiveBuilding(2));
        Complaints.None(Stage.Errors);
    }

    /// <summary>What the account says only fills files of buildings.</summary>
    [Fact]
    public void TheAccountNamesNoOtherFile()
    {
        // Beside the building there is the name of another document and a path that leads out of
        // the folder. Neither may produce a file.
        CloudValues.Fetch("building_name", new List<string> { "Building_Cave", "currency_0", "../outside" });
        CloudValues.Fetch("building_is_un", new List<bool> { true, true, true });
        CloudValues.Fetch("building_is_ac", new List<bool> { true, true, true });
        Assert.True(FileSaveUtil.Exists("Building_Cave"));
        Assert.False(FileSaveUtil.Exists("currency_0") || FileSaveUtil.Exists("../outside"));
    }
}
