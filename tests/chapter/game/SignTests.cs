/*
 * Puts notices, buttons, pins and land names on the screen and checks that they do not cover what
 * must stay visible. The tests settle first, show the sign, and then compare rectangles on the
 * screen, where y grows upward; a sign that needs time to reach its place gets it from Stage.Play.
 * The last two tests look at time instead of place: what opens by itself must wait until the name
 * of a land is gone.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class SignTests : ChapterFixture
{
    /// <summary>Wherever the button over a building is on the screen.</summary>
    [Fact]
    public void ANoticeLeavesTheButtonOfABuildingFree()
    {
        Settle(static () => FieldAttention.IsFree && FieldAttention.HeldBy.Length == 0);
        var button = Templates.Copy(Assets.Load<BuildingInteractionButtonView>("Buildings/BuildingInteractionButtonView")!);
        var place = new SceneObject("Building");
        // Seven heights move the button up the screen step by step, so that it also comes to where
        // a notice would otherwise stand.
        for (var height = 0; height <= 6; height++)
        {
            place.Position = Player.Object.Position + new Vector3(0, height, 0);
            // The button is up before the notice, so it is the notice that has to find a free
            // place.
            button.Show(new BuildingButtonInfo(place, static () => { }), usePopAnim: false);
            Stage.Play(1);
            IngameToastMessage.Show(LocaleKey.TOAST_CARGO_FULL.Locale());
            Stage.Play(1);
            // The label's parent is measured, as the notice takes up more of the screen than its
            // text.
            var notice = SceneObject.Find<IngameToastMessageView>()!.GetInChildren<Label>()!.Object.Parent!.Rect!.Bounds;
            var sign = button.GetInChildren<Button>()!.Object.Rect!.Bounds;
            Assert.False(notice.Overlaps(sign), $"{height} m above the ground: {notice} covers {sign}");
            Stage.Play(2);
        }
    }

    /// <summary>Those above the cards, whose edge a long notice reaches.</summary>
    [Fact]
    public void ALongNoticeLeavesTheButtonsOfTheMainScreenFree()
    {
        UserManager.DEV_SetLevel(6);
        QuestManager.ExcutePostProcessing();
        Settle(static () => FieldAttention.IsFree && FieldAttention.HeldBy.Length == 0);
        IngameToastMessage.Show(LocaleKey.TOAST_NOT_ENOUGH_CURRENCY.Locale());
        Stage.Play(1);
        var notice = SceneObject.Find<IngameToastMessageView>()!.GetInChildren<Label>()!.Object.Parent!.Rect!.Bounds;
        // TOP is measured down from the upper edge. If the screen were 1000 high and TOP 100, the
        // notice would have to end below 900.
        Assert.True(notice.Top < Interface.Size.Y - TakenPlaces.TOP, $"{notice} covers the buttons");
    }

    /// <summary>A page has it at its top.</summary>
    [Fact]
    public void TheNewPowerLeavesTheCountersFreeWhenItsPageIsClosed()
    {
        Settle();
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
        Stage.Play(1);
        // The power is raised while the page is open, so the toast starts there and is still up
        // when the page closes.
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.Power, 5);
        CombatStatToastViewManager.TryShow(EPlayerScreenState.Upgrade);
        Stage.Play(0.5);
        PopupManager.HideAllPopup();
        Stage.Play(0.5);
        // Makes sure that the rectangle measured next belongs to a toast still on the screen.
        Assert.True(CombatStatToastViewManager.IsShowing);
        var power = SceneObject.Find<CombatPowerToast>()!.RTF_Background.Bounds;
        Assert.True(power.Top < Interface.Size.Y - TakenPlaces.TOP, $"{power} covers the counters");
    }

    /// <summary>Nor the player's own face. Cards over the visitor leave it no room there.</summary>
    [Theory]
    [InlineData(3, 0)]
    [InlineData(0, -3)]
    public void TheButtonOfAVisitorLeavesHisFaceFree(float x, float z)
    {
        Settle(static () => FieldAttention.IsFree && FieldAttention.HeldBy.Length == 0);
        var head = new SceneObject("Head") { Position = Player.Object.Position + new Vector3(x, 3.8f, z) };
        var over = Camera.Main!.ToScreen(head.Position).AsVector2();
        var cards = new SceneObject("Cards", new SceneObject("Canvas").Add<Canvas>().Object).Add<RectTransform>();
        // With anchors and pivot at zero, the anchored position is the lower left corner counted
        // from that of the canvas. The cards thus reach from 200 left to 200 right of the head and
        // from 40 to 340 above it.
        cards.AnchorMin = default;
        cards.AnchorMax = default;
        cards.Pivot = default;
        cards.AnchoredPosition = over + new Vector2(-200, 40);
        cards.SizeDelta = new Vector2(400, 300);
        // Must come before Show, which can keep clear only of places already entered.
        TakenPlaces.Add(cards);
        var button = Templates.Copy(Assets.Load<AllyTrialGetView>("AllyTrial/AllyTrialGetView")!);
        button.Show(head, "", static () => { });
        // No frame is played after Show, so the button has to be in its place at once.
        var (sign, player) = (button.BTN_Get.Object.Rect!.Bounds, TakenPlaces.OfPlayer!.Value);
        Assert.False(sign.Overlaps(cards.Bounds), $"{sign} covers the cards {cards.Bounds}");
        Assert.False(sign.Contains(over - new Vector2(0, 30)), $"{sign} covers the face below {over}");
        // Lifts the rectangle's lower edge to the player's middle, so a sign may cover his legs
        // but not his upper half.
        Assert.False(sign.Overlaps(player with { Y = player.Centre.Y }), $"{sign} covers the player {player}");
    }

    /// <summary>He rests with his back to the camera, and has grown.</summary>
    [Fact]
    public void APinLeavesThePlayersHatFree()
    {
        UserManager.DEV_SetLevel(12);
        Settle();
        var (camera, body) = (Camera.Main!, Player.Object.GetInChildren<RaptorModel>()!.GetInChildren<Model>()!);
        // The with expression binds tighter than the plus, so only the camera's direction loses
        // its height. He looks level and away from the camera.
        Player.Object.LookAt(Player.Object.Position + camera.Object.Forward with { Y = 0 });
        Stage.Play(0.5);
        // A point 0.4 above the hat's anchor, carried by the anchor's matrix into the world and
        // from there onto the screen.
        var hat = camera.ToScreen(Vector3.Transform(new Vector3(0, 0.4f, 0), body.AnchorPlace("Hat"))).AsVector2();
        var pin = new SceneObject("Pin", new SceneObject("Canvas").Add<Canvas>().Object).Add<RectTransform>();
        // The pin itself is not moved. The returned point is taken as the middle of a square of
        // 40, which must not contain the hat.
        var place = Rect.Around(TakenPlaces.FindRoomForPin(pin, hat), new Vector2(40));
        Assert.False(place.Contains(hat), $"{place} covers the hat at {hat}");
    }

    /// <summary>Whichever of them comes first.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ANoticeLeavesTheNameOfALandFree(bool isNoticeFirst)
    {
        Settle(static () => FieldAttention.IsFree && FieldAttention.HeldBy.Length == 0);
        Action[] both =
        [
            static () => IngameToastMessage.Show(LocaleKey.TOAST_NEST_FULL.Locale()),
            static () => ZoneManager.EnterZone(new ZoneIdentifier(2, EZoneType.Normal), withShowEnteringView: true, ""),
        ];
        // True runs entry 0 and then 1, the notice before the name; false runs them the other way
        // round.
        both[isNoticeFirst ? 0 : 1]();
        Stage.Play(0.5);
        both[isNoticeFirst ? 1 : 0]();
        Stage.Play(0.5);
        // Were the name already gone, keeping clear of it would prove nothing.
        Assert.True(ZoneManager.IsNameShown);
        var notice = SceneObject.Find<IngameToastMessageView>()!.GetInChildren<Label>()!.Object.Parent!.Rect!.Bounds;
        var name = SceneObject
            .Find<ZoneEnteringView>()!
            .GetInChildren<CanvasGroup>()!
            .Object.GetInChildren<Label>()!
            .Object.Parent!.Rect!.Bounds;
        Assert.False(notice.Overlaps(name), $"{notice} covers {name}");
    }

    /// <summary>The second one brings the map.</summary>
    [Fact]
    public void TheNameOfALandIsReadBeforeTheButtonThatComesWithIt()
    {
        UserManager.DEV_SetLevel(2);
        Settle(static () => FieldAttention.IsFree && FieldAttention.HeldBy.Length == 0);
        ZoneManager.EnterZone(new ZoneIdentifier(2, EZoneType.Normal), withShowEnteringView: true, "");
        // Stops as soon as the film plays, so the next line tells whether the name was gone by its
        // beginning.
        Assert.True(Stage.PlayUntil(static () => ContentUnlockCinematicManager.IsPlaying, 10));
        Assert.False(ZoneManager.IsNameShown);
    }

    /// <summary>Offers and lessons as well, and the chest beside him.</summary>
    [Fact]
    public void WhatOpensByItselfWaitsUntilTheNameOfALandIsRead()
    {
        Settle(static () => FieldAttention.IsFree && FieldAttention.HeldBy.Length == 0);
        var opened = new List<bool>();
        ZoneManager.EnterZone(new ZoneIdentifier(3, EZoneType.Normal), withShowEnteringView: true, "");
        // Both conditions given here are true throughout, so they are not what delays the action.
        // Each action notes whether the name was shown at the moment it ran.
        GlobalScheduler.ScheduleUnasked(static () => true, () => opened.Add(ZoneManager.IsNameShown), static () => true);
        GlobalScheduler.ScheduleLesson(() => opened.Add(ZoneManager.IsNameShown));
        // Asked before any frame is played: the name is up and the field cannot serve, so both
        // actions really have something to wait for.
        Assert.Equal((true, false), (ZoneManager.IsNameShown, FieldAttention.CanServe));
        Assert.True(Stage.PlayUntil(() => opened.Count == 2, 10));
        Assert.DoesNotContain(true, opened);
    }
}
