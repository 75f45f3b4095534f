/*
 * Checks how lost guests arrive, suffer and leave, and how the camera and a confirm page draw
 * attention to them. Guests are forced with DEV_ForceSpawn, while the tests of the camera alone
 * focus on a bare object at a chosen distance. Whether something is being shown is read from
 * IsFocusingOnboardingTarget or from an open popup. An open shop, a running film or an earlier
 * look in GlobalScheduler may be in the way, and the tests check what then has to wait and what
 * must not.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Combat;

/// <summary>Lost guests in the real chapter.</summary>
public sealed class GuestTests : ChapterFixture
{
    private const int VISITS = 4; // three kinds may come, so one comes again

    [Fact]
    public void AGuestWhoComesAgainCanWalkAndBeHurtAsBefore()
    {
        for (var visit = 1; visit <= VISITS; visit++)
        {
            SuddenEnemyManager.DEV_ForceSpawn();
            Settle();
            // Single needs the guest of the visit before to be inactive already, which the wait at
            // the end of the loop ensures.
            var guest = SceneObject.FindAll<SuddenEnemy>().Single(static one => one.Object.ActiveInHierarchy);
            Assert.True(
                guest.Object.Get<NavAgent>() is { Enabled: true, IsOnArea: true },
                $"visit {visit}: {guest.EnemyType} has no ground under its feet"
            );
            // Declared inside the loop, so the handler of each visit counts into a variable of its
            // own.
            var pains = 0;
            CharacterBase.OnDamagedEvent += (who, _, _) => pains += who == guest.Object ? 1 : 0;
            Assert.True(guest.TryApplyStatusEffect(EStatusEffectType.Poison, 3, 1, Player));
            Stage.Play(2.5);
            // One hit could come from the poison being applied; only a second shows that it goes
            // on.
            Assert.True(pains > 1, $"visit {visit}: poison does not go on in {guest.EnemyType}");
            var blow = new AttackData();
            blow.SetDamage(1000000);
            guest.TakeDamage(blow, Player);
            Assert.True(Stage.PlayUntil(() => !guest.Object.ActiveSelf, 10));
        }
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void AGuestWhoComesWhileThePlayerShopsHoldsUpNothingThere()
    {
        ShopManager.ShowShop(null, EShopCategory.Egg_1, "test");
        // The shop must be open before the guest is forced, or he would come under ordinary
        // conditions.
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 5));
        SuddenEnemyManager.DEV_ForceSpawn();
        Stage.Play(1);
        var isShown = false;
        // A probe in the same queue: it runs only if the guest, who waits for the shop to close,
        // does not block what comes after him.
        GlobalScheduler.Schedule(() => isShown = true, null, ESchedulePriority.Medium);
        Stage.Play(0.1);
        Assert.True(isShown, "whatever is bought shows nothing until the shop closes");
        ShopManager.HideShop();
        static bool IsPointedAt()
        {
            // Tapping stops once the guest is pointed at, as one more tap could dismiss what the
            // test waits for.
            if (!RenewOnboardingManager.IsFocusingOnboardingTarget)
                Taps.GoOn(); // whoever leaves the shop may be offered something
            return RenewOnboardingManager.IsFocusingOnboardingTarget;
        }
        Assert.True(Stage.PlayUntil(IsPointedAt, 10), $"nobody hears of the guest: {FieldAttention.TakenBy}");
    }

    /// <summary>The camera shows one thing after the other.</summary>
    [Fact]
    public void AGuestWhoComesDuringAFilmIsIntroducedAfterIt()
    {
        Settle();
        // The main screen stays hidden until the film expires, which together with the camera's
        // way back marks the end of the film.
        var (film, camera) = (MainScreen.Hide(), CamContainer.GetCamController()!);
        var station = new SceneObject("Station") { Position = Player.Object.Position + new Vector3(0, 0, -60) };
        camera.ChangeTarget(station, immediately: false, null);
        Stage.Play(4);
        SuddenEnemyManager.DEV_ForceSpawn();
        Stage.Play(1);
        // The guest has been there for a second, yet the camera still belongs to the film.
        Assert.False(RenewOnboardingManager.IsFocusingOnboardingTarget);
        camera.ChangeTargetToDefault(null);
        film.Expire();
        Assert.True(Stage.PlayUntil(static () => RenewOnboardingManager.IsFocusingOnboardingTarget, 5), "nobody hears of the guest");
    }

    /// <summary>Its way takes longer when the machine hangs.</summary>
    [Fact]
    public void TheCameraShowsBothOfTwoThingsAlsoAfterAHang()
    {
        Settle();
        var place = new SceneObject("Place") { Position = Player.Object.Position + new Vector3(0, 0, -60) };
        // Both looks are queued before a frame is played, so the second has to wait until the
        // first reports that its focus is over.
        for (var look = 0; look < 2; look++)
            GlobalScheduler.ScheduleLook(
                () => RenewOnboardingManager.FocusOnboardingTarget(place, -1, null, "", ""),
                static () => !RenewOnboardingManager.IsFocusingOnboardingTarget,
                ESchedulePriority.Medium
            );
        for (var look = 0; look < 2; look++)
        {
            Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 10), $"{look} of 2 were shown");
            Stage.Play(1);
            SceneObject.Find<FocusConfirmPopupView>()!.BTN_Confirm.Press();
            Stage.Play(0.5);
            // A single frame of a whole second is the hang. It comes half a second after the
            // press, while the camera may still be on its way.
            Stage.Frame(1);
        }
    }

    [Fact]
    public void WhoeverAppearsCloseByIsNotCoveredByTheWordAboutHim()
    {
        // Only 10 away, so the guest is in the picture near the player, where the card could cover
        // him.
        var guest = new SceneObject("Guest") { Position = Player.Object.Position + new Vector3(0, 0, -10) };
        RenewOnboardingManager.FocusOnboardingTarget(guest, -1, null, "", "");
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 5));
        Stage.Play(1);
        var card = SceneObject
            .Find<FocusConfirmPopupView>()!
            .Object.GetAllInChildren<RectTransform>()
            .First(static part => part.Object.Name == "Card");
        // The guest must be above the card's upper edge: a card centred at 300 with a height of
        // 200 ends at 400.
        Assert.True(Camera.Main!.ToScreen(guest.Position).Y > card.Centre.Y + card.Height / 2);
    }

    [Fact]
    public void WhoeverHasReadTheWordRunsOnWhileTheCameraComesBack()
    {
        var guest = new SceneObject("Guest") { Position = Player.Object.Position + new Vector3(0, 0, -60) };
        RenewOnboardingManager.FocusOnboardingTarget(guest, -1, null, "", "");
        Assert.True(Stage.PlayUntil(static () => PopupManager.HasShowing, 5));
        Stage.Play(1);
        var (stick, menu) = (SceneObject.Find<PanelJoypad>()!, SceneObject.Find<TopUIView>()!.BTN_Hamburger);
        // One usable control of the three is enough to fail.
        Assert.False(stick.Interactable || menu.Interactable || SceneObject.Find<CombatInfoView>()!.BTN_PlayerStats.IsInteractable);
        SceneObject.Find<FocusConfirmPopupView>()!.BTN_Confirm.Press();
        Assert.True(Stage.PlayUntil(() => stick.Interactable, 5));
        // No frame is played since the stick came back, so this shows the order: control returns
        // first, the main screen later.
        Assert.True(MainScreen.IsHidden);
        Assert.True(Stage.PlayUntil(static () => !MainScreen.IsHidden, 5));
    }
}
