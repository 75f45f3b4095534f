/*
 * Checks the page of a single friend: where its list begins, what a press beside it closes, and
 * what a new level shows. The tests settle the chapter, open the page through Open and then work
 * its views as a player would. Feed has to come before Open where a level is bought, because it
 * provides the experience and the currency that the button needs.
 */
using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Allies;

public sealed class FriendPageTests : ChapterFixture
{
    /// <summary>The list is the same for all, and somebody has looked at the end of it.</summary>
    [Fact]
    public void EachFriendsGainsBeginAtTheTop()
    {
        Settle();
        // Zero is the lower end of the list and 1 the top, so a position carried over to the next
        // friend would show up as 0.
        Open(101).NormalisedPosition = Vector2.Zero;
        SceneObject.Find<AllyDetailPopupView>()!.OnClickClose();
        Stage.Play(2);
        Assert.Equal(1, Open(502).NormalisedPosition.Y, 0.01f);
    }

    [Fact]
    public void APressBesideTheCardOnlyPutsAwayWhatATrickSays()
    {
        Settle();
        Open(502);
        var icon = SceneObject.FindAll<SkillIcon>().Find(static icon => icon.IsValid)!;
        // Calls the icon's own handler with its own button, so no place on the screen has to be
        // hit.
        icon.OnButtonEvent(icon.GetInChildren<Button>()!);
        Assert.Equal((true, true), Seen());
        PressBeside();
        Assert.Equal((false, true), Seen());
        // The second press finds no bubble any more, and even then the card has to stay.
        PressBeside();
        Assert.Equal((false, true), Seen());

        static (bool Bubble, bool Card) Seen() =>
            (SceneObject.Find<SkillDescBubble>().Exists(), SceneObject.Find<AllyDetailPopupView>().Exists());

        void PressBeside()
        {
            Stage.Tap(new Vector2(10, Interface.Size.Y / 2));
            Stage.Play(2);
        }
    }

    /// <summary>The number counts up, and never back.</summary>
    [Fact]
    public void ANewLevelsAttackIsNeverTakenBack()
    {
        Settle();
        var friend = Feed();
        Open(friend.ID);
        var number = SceneObject.Find<StatView>()!.TMP_Value;
        var shown = new List<int>();
        SceneObject.Find<AllyDetailPopupView>()!.UpgradeButton.Button.Press();
        // Sixty looks, 0.05 apart, cover three seconds. The first comes before any time passes, so
        // a number that jumps ahead and falls back is caught.
        for (var time = 0; time < 60; time++)
        {
            shown.Add(int.Parse(number.Text, null));
            Stage.Play(0.05);
        }
        Assert.Equal((2, friend.AtkDmg), (friend.Level, shown[^1]));
        // Equal neighbours are allowed: 10, 10, 12 passes and 10, 12, 11 does not.
        Assert.Equal(shown.Order(), shown);
    }

    /// <summary>Nobody has to wait for the end of a celebration.</summary>
    [Fact]
    public void WhatALevelBringsFlashesAlsoForWhoeverPressesAgainAtOnce()
    {
        Settle();
        var friend = Feed();
        Open(friend.ID);
        // The second press comes 0.4 after the first, and the light is looked at 0.4 after the
        // second.
        for (var press = 0; press < 2; press++)
        {
            SceneObject.Find<AllyDetailPopupView>()!.UpgradeButton.Button.Press();
            Stage.Play(0.4);
        }
        var gain = SceneObject.FindAll<SkillInfoView>().Find(static row => row.RequireLevel == 3)!;
        Assert.Equal(3, friend.Level);
        Assert.True(gain.IMG_Light_Inner.Colour.A > 0.5f);
    }

    /// <summary>With cards and meat for some levels.</summary>
    private static IAllyInst Feed()
    {
        var friend = AllyManagementManager.GetAlly(101)!;
        AllyManagementManager.TryAddAllyExp(
            friend.ID,
            friend.NeedUpgradeExp + 50,
            EEarnLocationType.egg,
            earnDetail: null,
            fromEggID: 1,
            autoCollect: true,
            receipt: null
        );
        // Ten times the price of the next level, so that a second one can be paid as well.
        CurrencyManager.GetSilently(friend.UpgradePriceType, friend.UpgradePrice * 10);
        return friend;
    }

    /// <summary>
    /// The pause lets the page appear before its list is looked up. The chapter must be settled, as
    /// the manager has to be loaded.
    /// </summary>
    private ScrollView Open(int friend)
    {
        AllyManagementManager.Loaded!.ViewController.ShowAllyDetailPopup(AllyManagementManager.GetAlly(friend)!, -1, isInfoOnly: false);
        Stage.Play(3);
        return SceneObject.Find<AllyDetailPopupView>()!.GetInChildren<ScrollView>()!;
    }
}
