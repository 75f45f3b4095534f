/*
 * Checks when a player is offered what a station asks for, with a trial store to buy it from.
 * CallCreatureOf comes first: it unlocks the zones, marks the earlier stations as done and reloads
 * the quest so that its creature appears. LeaveAt then wounds the creature and walks away, and the
 * first test repeats this at falling health, through purchase and capture. The second test lets
 * the creature win and looks for the offer before and after a restart.
 */
using Tallgrove.Tests.Commerce;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

/// <summary>Who cannot catch what a station wants may buy it.</summary>
public sealed class StationOfferTests : ChapterFixture
{
    private const int Level = 18;
    private const ECurrencyType Juice = ECurrencyType.Dragonfly_Liquid_01;

    private readonly TrialStore _store = new();

    private static GeneratorQuestSaveData Document => SaveDataManager.GetData<GeneratorQuestSaveData>()!;
    private static OfferPopupView? Popup => SceneObject.Find<OfferPopupView>();

    /// <summary>All before it are done.</summary>
    private GeneratorQuestEnemy CallCreatureOf(int station, int zone)
    {
        Phone.Purchases = _store;
        for (var level = 2; level <= Level; level++)
            ZoneManager.UnlockZone(level, immdiate: true, null);
        ZoneManager.ChangeMaxZone(Level);
        ZoneManager.EnterZone(new ZoneIdentifier(zone, EZoneType.Normal), withShowEnteringView: false, "Test");
        Stage.Play(0.5);
        // Stops before the wanted station, so those ahead of it are marked as rewarded and
        // watched, while its own reward stays open.
        var buildings = GeneratorQuestManager.GetQuestInfoFromChapter(1)!.BuildingInfos.TakeWhile(building => building.ID != station);
        foreach (var building in buildings)
        {
            Document.AddGetSegment_Building(building.ID).IsRewarded = true;
            Document.AddGetSegment_Building(building.ID).IsWatchedDirect = true;
        }
        Document.AddGetSegment_Building(station).HasFirstEnter = true;
        // The document was changed behind the running quest. Unloading and loading make it start
        // from the new marks, and the creature searched for below depends on that.
        GeneratorQuestManager.UnloadBehaviour();
        GeneratorQuestManager.LoadBehaviour();
        return SceneObject.Find<GeneratorQuestEnemy>()!;
    }

    /// <summary>Down to so much of its health, and away.</summary>
    private void LeaveAt(float health, GeneratorQuestEnemy enemy)
    {
        Walk(enemy.Object.Position);
        var blow = new AttackData();
        // The blow is the difference to the wanted share, rounded up so that the rest does not lie
        // above it. With 1000 points at full health, 0.6 takes 400; a share of 0 takes all that is
        // left.
        blow.SetDamage((int)MathF.Ceiling((enemy.RemainHPRatio - health) * enemy.MaxHP)); // it may have healed a little
        enemy.TakeDamage(blow, null);
        foreach (var other in SceneObject.FindAll<EnemyCharacter>())
            other.Object.SetActive(false); // nothing is offered in a fight
        Walk(enemy.Object.Position + new System.Numerics.Vector3(80, 0, 0), seconds: 6);
    }

    [Fact]
    public void AlmostCaughtIsOfferedOnceAndHandedOver()
    {
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400); // whoever lives there bites, too
        var enemy = CallCreatureOf(100, zone: 4);
        Player.RestoreHPAll();
        // At 0.6 of its health no offer comes, at 0.2 it does. The test sets no exact limit
        // between them.
        LeaveAt(0.6f, enemy);
        Assert.Null(Popup);
        LeaveAt(0.2f, enemy);
        Assert.True(Stage.PlayUntil(static () => Popup is not null, 20), FieldAttention.TakenBy);
        Assert.NotNull(Taps.OfferButton<GeneratorOfferPopup_Air>());

        Popup!.OnButtonEvent(Popup.BTN_Buy);
        // The button only asks for the purchase; the store pays afterwards. Then 5 units of juice
        // must have arrived and the offer's button must be gone.
        _store.Pay();
        Stage.Play(3);
        Assert.Equal(5, UserManager.GetCargoAmount(Juice));
        Assert.Null(Taps.OfferButton<GeneratorOfferPopup_Air>());
        Settle();
        // Weaker than when the offer came, and still no second popup.
        LeaveAt(0.1f, enemy);
        Assert.Null(Popup);

        LeaveAt(0, enemy); // caught at last, and another one comes for whoever has lost the juice
        Stage.Play(3);
        Assert.Null(SceneObject.Find<GeneratorQuestEnemy>());
        UserManager.ClearCargo(Juice);
        // Opening the station's view and closing it again brings the new creature. Its full health
        // tells it from the one that was caught.
        GeneratorQuestManager.ShowView(100);
        Stage.Play(1);
        PopupManager.HideAllPopup();
        Stage.Play(1);
        Assert.Equal(1, SceneObject.Find<GeneratorQuestEnemy>()!.RemainHPRatio);
        Assert.Equal(0, SceneObject.Find<TopUIView>()!.Get<CanvasGroup>()!.Alpha); // the camera shows it
    }

    [Fact]
    public void WhoIsBeatenByTheWaterIsOfferedFins()
    {
        var enemy = CallCreatureOf(120, zone: 7);
        Assert.True(enemy.EnemyTypeEnum.IsSpino());
        Walk(enemy.Object.Position);
        // Damage stays enabled here, unlike in tests that protect the player, because the offer
        // follows his defeat.
        Assert.True(Stage.PlayUntil(() => Player.IsDead, 60), "it does not fight back");
        Settle();
        Assert.Null(Popup); // whoever has just lost is left alone
        Taps.OfferButton<GeneratorOfferPopup_Ground>()!.Button!.Press();
        Stage.Play(1);
        Assert.Contains("spinopack", Popup!.TMP_Price.Text, StringComparison.Ordinal);
        // Nothing has been bought, so the button has to be back after the restart without another
        // defeat.
        Again();
        Settle();
        Assert.NotNull(Taps.OfferButton<GeneratorOfferPopup_Ground>());
    }
}
