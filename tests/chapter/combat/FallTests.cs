/*
 * Plays what happens to the player around his death: bites that are still running, hazards that
 * wait where he lies, and the ways to get up or give up. Most tests call Settle first and bring
 * him down through Fall, which hands back the revive page. They then pay through GetUp, press a
 * button on that page or simply let time pass. Conditions are played towards with PlayUntil, whose
 * second argument limits the wait.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Combat;

public sealed class FallTests : ChapterFixture
{
    /// <summary>The rest of a bite drains nobody any more.</summary>
    [Fact]
    public void WhoHasFallenInTheMiddleOfABiteStaysDown()
    {
        Settle();
        // The abilities are picked by the text of their type, so a renamed value drops out of the
        // list silently and the test runs without it.
        var types = StaticsAbility
            .GetAll()
            .Where(static def => def.AbilityType.ToString() is "Attack_Count" or "Purple_Instant_Consumption");
        foreach (var type in types)
            AbilityManager.DEV_SetLevel(type.Category, type.AbilityType, 100);
        var player = Player;
        var prey = SceneObject
            .FindAll<EnemyCharacter>()
            .Where(static enemy => !enemy.IsDead && enemy.ZoneID == 1)
            .MinBy(enemy => Vector3.Distance(enemy.Object.Position, player.Object.Position))!;
        Walk(prey.Object.Position + new Vector3(2, 0, 0));
        // Noted after the walk, so a later time proves that a hit has landed since he stood beside
        // the prey.
        var before = player.LastDealDamageTime;
        bool HasBitten()
        {
            // Healed at every check, or the prey could die before the bite that the test waits
            // for.
            prey.RestoreHP();
            return player.LastDealDamageTime > before;
        }
        Assert.True(Stage.PlayUntil(HasBitten, 10));
        prey.RestoreHP();
        var blow = new AttackData();
        blow.SetDamage(1);
        // No frame is played between these blows, so he dies at the very moment the bite was
        // noticed. The second played afterwards gives the rest of the bite time to land.
        while (!player.IsDead)
            player.TakeDamage(blow, null);
        Stage.Play(1);
        Assert.True(player.IsDead);
    }

    /// <returns>The page that asks whether to get up. The free time is used.</returns>
    private RevivePopupView Fall()
    {
        // Has to be counted before the blow, since the page that opens on the death depends on it.
        EventCollector.AddEventCount(EGlobalEventType.Revive);
        var blow = new AttackData();
        blow.SetDamage(10000000);
        // The damage must exceed his health also in the tests that raise the HP ability to 400
        // first.
        Player.TakeDamage(blow, null);
        Assert.True(
            Stage.PlayUntil(
                static () => SceneObject.FindAll<RevivePopupView>().Any(static view => view.GO_ReviveView.ActiveInHierarchy),
                20
            ),
            $"{GameManager.CurrentStateKey}"
        );
        // The page is already active here; the extra time lets callers press its buttons without a
        // wait of their own.
        Stage.Play(2);
        return SceneObject.Find<RevivePopupView>()!;
    }

    private static void GetUp(RevivePopupView view)
    {
        // The gems come before the press so that the price is covered. No frame is played in here,
        // so callers see him exactly as he rose.
        CurrencyManager.Get(ECurrencyType.Gem, 1000, default, isSaveImmediately: true);
        view.BTN_Gem.Press();
    }

    [Fact]
    public void EnemiesRecoverWhileHeLiesThere()
    {
        Settle();
        var enemy = SceneObject.FindAll<EnemyCharacter>().First(static enemy => !enemy.IsDead && enemy.ZoneID == 1);
        enemy.RestoreHP(enemy.MaxHP / 2);
        // Read back instead of assumed to be a half. It has to be below 1, or the ratio could not
        // rise any more.
        var left = enemy.RemainHPRatio;
        Fall();
        Stage.Play(10);
        Assert.True(enemy.RemainHPRatio > left);
    }

    [Fact]
    public void LavaAlsoBurnsWhoGetsUpInIt()
    {
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400);
        Settle();
        // Laid right under him, so he burns without walking and still lies in it when he gets up.
        Assets.Load<SceneObject>("Chapters/Lava")!.Copy().Position = Player.Object.Position;
        static bool IsBurnt() => Player.RemainHPRatio < 1;
        Assert.True(Stage.PlayUntil(IsBurnt, 5));
        GetUp(Fall());
        // Checked before another frame is played: he rises with full health, so the next loss can
        // only come from a new burn.
        Assert.False(IsBurnt());
        Assert.True(Stage.PlayUntil(IsBurnt, 5));
    }

    [Fact]
    public void AGuestAlsoBitesWhoGetsUpBesideIt()
    {
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400);
        SuddenEnemyManager.DEV_ForceSpawn();
        Settle();
        // Single also demands that exactly one guest is active after the forced spawn.
        Walk(SceneObject.FindAll<SuddenEnemy>().Single(static guest => guest.Object.ActiveInHierarchy).Object.Position);
        static bool IsBitten() => Player.RemainHPRatio < 1;
        Assert.True(Stage.PlayUntil(IsBitten, 15));
        GetUp(Fall());
        Assert.True(Stage.PlayUntil(IsBitten, 15));
    }

    /// <summary>Also at the very first fall.</summary>
    [Fact]
    public void WhoeverWaitsTooLongDoesNotGetUp()
    {
        Settle();
        var view = Fall();
        Assert.True(Stage.PlayUntil(() => view.GO_FailView.ActiveInHierarchy, 10));
    }

    /// <summary>He has nothing yet but his legs and a home.</summary>
    [Fact]
    public void NobodyIsToldToUseWhatHeDoesNotHave()
    {
        Settle();
        var view = Fall();
        view.BTN_GiveUp.Press();
        Assert.True(Stage.PlayUntil(() => view.GO_FailView.ActiveInHierarchy, 5));
        // Compares the whole list, so a second piece of advice fails the test as much as a wrong
        // one.
        Assert.Equal(
            ["DEFEAT_DESC7".Locale()],
            view.Object.GetAllInChildren<DefeatGuideCellView>().Select(static cell => cell.TMP_Desc.Text)
        );
    }

    /// <summary>The page asks again when he comes back from the shop.</summary>
    [Fact]
    public void WhoeverBuysGemsToGetUpGetsUp()
    {
        Settle();
        // Spends the whole balance, so that the gem button leads to the shop page instead of
        // getting him up.
        CurrencyManager.Use(ECurrencyType.Gem, ECurrencyType.Gem.GetCurrency(), default, isSaveImmediately: true);
        var view = Fall();
        view.BTN_Gem.Press();
        // The pattern is also false while there is no such page, so this waits both for the page
        // and for its button to be usable.
        Assert.True(Stage.PlayUntil(static () => SceneObject.Find<CurrencyPopupView>() is { BTN_NoThanks.IsInteractable: true }, 5));
        CurrencyManager.Get(ECurrencyType.Gem, 1000, default, isSaveImmediately: true);
        Stage.Play(1);
        SceneObject.Find<CurrencyPopupView>()!.BTN_NoThanks.Press();
        Stage.Play(1.5);
        view.BTN_Gem.Press();
        Stage.Play(1);
        Assert.False(Player.IsDead);
    }

    /// <summary>Also from one that never ends.</summary>
    [Fact]
    public void WhoeverWaitsForAVideoCanGiveUp()
    {
        Settle();
        var video = new LongVideo();
        Phone.Adverts = video;
        var view = Fall();
        view.Object.GetAllInChildren<RVCostView>().First().Object.GetAllInChildren<Button>(includeInactive: true).First().Press();
        // The test never calls the video's End, so the video is still running when this minute is
        // over.
        Stage.Play(61);
        Assert.NotNull(video.End); // it runs
        Assert.True(view.BTN_GiveUp.IsInteractable);
        view.BTN_GiveUp.Press();
        Assert.True(
            Stage.PlayUntil(() => view.GO_FailView.ActiveInHierarchy, 5),
            "the button does nothing, a minute after the video should have ended"
        );
    }
}
