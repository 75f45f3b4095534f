/*
 * Tests the sanctuary's buffs: raising their level for a price, and blessings that run for a time
 * and outlive a restart. The constructor loads the tables and the save document. The registry
 * reads levels from that document through a delegate, and the activation controller writes running
 * sessions back to it through Write. What is saved from one document is loaded into a second one
 * with a second controller, which stands for the restarted game.
 */
using Tallgrove.Tests.Player;

namespace Tallgrove.Tests.World;

public sealed class SanctuaryTests : PlayerFixture
{
    private const int Attack = 70;
    private const int Defence = 71;

    private readonly SanctuarySaveData _document;
    private readonly SanctuaryBuffRegistry _registry;
    private readonly SanctuaryActivationController _activations;

    public SanctuaryTests()
    {
        Parse(
            "SanctuaryBuffData",
            """[{"id":"int"},{"id":1,"building_id":70,"buff_type":2,"upgrade_group_id":9},{"id":2,"building_id":71,"buff_type":3,"upgrade_group_id":9}]"""
        );
        // The rows are out of order on purpose of the check below: by id they give 0.1, 0.2 and
        // 0.3 for levels 0, 1 and 2. The price of a step is on the row of the level being left,
        // and row 11 names a currency but no amount, so that step is free.
        Parse(
            "SanctuaryBuffUpgradeData",
            """
            [{"id":"int"},
            {"id":12,"group":9,"buff_value":0.3,"buff_value_type":20},
            {"id":10,"group":9,"buff_value":0.1,"buff_value_type":20,"duration":120,"cost_type_1":1,"cost_amount_1":100,"cost_type_2":2,"cost_amount_2":5},
            {"id":11,"group":9,"buff_value":0.2,"buff_value_type":20,"cost_type_2":2}]
            """
        );
        StaticsSanctuaryBuffUpgrade.TryInit();
        StaticsSanctuaryBuff.TryInit();
        StaticsSanctuaryBuff.TryPostProcessing();
        _document = new SanctuarySaveData();
        SaveDataManager.TryRegistData(_document);
        _document.Load();
        _registry = new SanctuaryBuffRegistry(_document.GetBuffLevel);
        _activations = new SanctuaryActivationController(Write, _document.RemoveActivationSegment, static () => { });
    }

    private void Write(SanctuaryActivationInst session) =>
        _document.SetActivationSegment(
            new SanctuaryActivationSaveSegment(session.BuildingID, session.ZoneID, session.RemainSeconds, session.LevelAtActivate)
        );

    [Fact]
    public void ALevelTakesAllItsCostsOrNothingAndTheHighestIsNotSold()
    {
        var upgrades = new SanctuaryUpgradeController(_registry.GetInfoOrNull, id => _document.TryIncreaseBuffLevel(id));
        CurrencyManager.GetSilently(ECurrencyType.Meat, 150);
        Assert.False(upgrades.TryUpgrade(Attack));
        // The Meat would be enough but the Amber is not, so neither is taken and the level stays.
        Assert.Equal((150, 0), (ECurrencyType.Meat.GetCurrency(), _document.GetBuffLevel(Attack)));

        CurrencyManager.GetSilently(ECurrencyType.Amber, 5);
        Assert.True(upgrades.TryUpgrade(Attack));
        // Both buildings use upgrade group 9, yet their levels are kept apart: Defence stays at 0.
        Assert.Equal(
            (50, 0, 1, 0),
            (
                ECurrencyType.Meat.GetCurrency(),
                ECurrencyType.Amber.GetCurrency(),
                _document.GetBuffLevel(Attack),
                _document.GetBuffLevel(Defence)
            )
        );
        Assert.True(upgrades.TryUpgrade(Attack)); // without a price
        Assert.False(upgrades.TryUpgrade(Attack));
        Assert.Equal((2, 0.3f), (_document.GetBuffLevel(Attack), _registry.GetInfoOrNull(Attack)!.GetCurrentBuffUpgradeInfo()!.BuffValue));
    }

    [Fact]
    public void ABlessingCountsDownOnceAndGoesOnAfterTheGameWasClosed()
    {
        var ended = new List<int>();
        Assert.True(_activations.TryActivate(Attack, 1, zoneID: 12, duration: 45));
        // A duration of 0 does not end at once but runs for 300 seconds, as the 300 - 44 further
        // down shows.
        Assert.True(_activations.TryActivate(Defence, 0, zoneID: 13, duration: 0));
        // A building whose blessing is still running refuses another one, even at a higher level.
        Assert.False(_activations.TryActivate(Attack, 2, zoneID: 12, duration: 45));
        _activations.Tick(44, ended.Add);
        // This passes the remaining seconds to Write and so into the document. It has to come
        // before Save for the file to hold 1 and 256.
        _activations.SyncActiveSegments();
        _document.Save();

        var document = new SanctuarySaveData();
        document.Load();
        var later = new SanctuaryActivationController(static _ => { }, document.RemoveActivationSegment, static () => { });
        later.LoadFromSegments(document.GetActivationSegments());
        Assert.Equal(
            (1f, 1, 12),
            (
                later.GetActiveSession(Attack)!.RemainSeconds,
                later.GetActiveSession(Attack)!.LevelAtActivate,
                later.GetActiveSession(Attack)!.ZoneID
            )
        );
        Assert.Equal(300 - 44, later.GetActiveSession(Defence)!.RemainSeconds);
        // A tick of no time ends nothing, so loading alone does not use up the last second.
        later.Tick(0, ended.Add);
        Assert.Empty(ended);
        later.Tick(1.5f, ended.Add);
        Assert.Equal([Attack], ended);
        Assert.Equal((false, true), (later.HasActiveSession(12), later.HasActiveSession(13)));
        // The ended session is also removed from the document, so another load would not bring it
        // back, and the building can be blessed again.
        Assert.Equal([Defence], document.GetActivationSegments().Select(static segment => segment.BuildingID));
        Assert.True(later.TryActivate(Attack, 1, 12, 45));
    }

    /// <summary>
    /// Percentages keep at most one decimal and drop a zero. The float 0.29f lies just below 0.29,
    /// so cutting the digits off instead of rounding would show 28.9%.
    /// </summary>
    [Theory]
    [InlineData(0.05f, EValueUnit.Percent, "5%")]
    [InlineData(0.1234f, EValueUnit.Percent, "12.3%")]
    [InlineData(0.29f, EValueUnit.Percent, "29%")]
    [InlineData(0.5f, EValueUnit.Value, "0.5")]
    public void Values(float value, EValueUnit unit, string text) =>
        Assert.Equal(text, SanctuaryUpgradePresenter.FormatBuffValue(value, unit));
}
