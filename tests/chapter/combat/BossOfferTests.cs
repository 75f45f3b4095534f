/*
 * Checks when the page with help against the boss opens by itself and when its button is there.
 * GoToBoss brings a strong player into the second chapter and next to the arena; from there a test
 * walks away or calls Lose. OpensPage then plays on, pressing through whatever else comes up,
 * until the page is open or the time is over.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Combat;

/// <summary>The boss of the second shore is hard. Whoever gives up or has lost is offered help.</summary>
public sealed class BossOfferTests : ChapterFixture
{
    private const int Zone = 18;
    private const int Level = 46;

    private static bool IsPageOpen => SceneObject.Find<BossZoneOfferPopupView>().Exists();
    private static bool HasButton => Taps.OfferButton<BossZoneOfferPopup>() is not null;
    private static Vector3 Arena => ZoneManager.GetBossZone(Zone)!.Object.Position;

    private void GoToBoss()
    {
        UserManager.DEV_SetLevel(Level);
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, 400);
        SceneSelector.ChangeScene(SceneSelector.EScene.Chapter2);
        // The chapter number alone is not enough; the game must be running in it too.
        static bool HasArrived() => Chapter.CurrentChapter == 2 && GameManager.CurrentStateKey == GameManagerStateType.InGame;
        Assert.True(Taps.GoOnUntil(Stage, HasArrived, 240), string.Join('\n', Stage.Errors));
        Settle();
        ZoneManager.EnableNearZone(Zone, isHideNotNearZone: false);
        Walk(Arena + new Vector3(18, 0, 0));
    }

    [Fact]
    public void WhoLeavesAfterALongFightIsOfferedHelp()
    {
        GoToBoss();
        var home = Player.Home!.Position;
        Walk(home, seconds: 1);
        Assert.False(HasButton); // that was no fight
        // Three seconds now count as a long fight. The cleared cache makes the new value be read,
        // and the stay of four seconds below exceeds it.
        DataBase.Get<RemoteConfig>(RemoteConfig.BOSS_OFFER_2_8_CONDITION_SEC)!.value = "3";
        RemoteConfigCacher.Clear();
        Walk(Arena + new Vector3(18, 0, 0), seconds: 4);
        Walk(home, seconds: 1);
        ShopManager.ShowShop(null, EShopCategory.Unknown, "test");
        Stage.Play(6);
        Assert.False(IsPageOpen || HasButton); // not over another page
        ShopManager.HideShop();
        // The offer was only put off by the shop, and not dropped.
        Assert.True(OpensPage(20), FieldAttention.TakenBy);
        Assert.True(HasButton);
    }

    [Fact]
    public void WhoHasLostIsOfferedHelpAtOnceAndOnce()
    {
        GoToBoss();
        Lose();
        Assert.True(OpensPage(10), FieldAttention.TakenBy);
        Settle();
        Assert.True(HasButton);
        Walk(Arena + new Vector3(18, 0, 0));
        // A second defeat must not open the page again. Only with the count of showings back at 0
        // does the third one do so.
        Lose();
        Settle();
        Assert.False(OpensPage(20));
        // as if the game had been closed before
        SaveDataManager.GetData<BossZoneOfferSaveData>()!.AddGetSegment(EEnemyType.Chimera_Dragon).PopupShownCount = 0;
        Walk(Arena + new Vector3(18, 0, 0));
        Lose();
        Assert.True(OpensPage(10), FieldAttention.TakenBy);
    }

    /// <summary>
    /// The blow comes from the boss itself, so he must be in the scene: First throws if he is not.
    /// </summary>
    private void Lose()
    {
        var blow = new AttackData();
        blow.SetDamage(int.MaxValue);
        Player.TakeDamage(blow, SceneObject.FindAll<EnemyCharacter>().First(static enemy => enemy.EnemyType == EEnemyType.Chimera_Dragon));
        Assert.True(Player.IsDead);
    }

    private bool OpensPage(double seconds) =>
        Stage.PlayUntil(
            static () =>
            {
                // Looks before it presses, so that the page is not pressed away once it is there.
                if (!IsPageOpen)
                    Taps.GoOn();
                return IsPageOpen;
            },
            seconds
        );
}
