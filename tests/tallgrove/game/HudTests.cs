/*
 * Tests what lies over the game's field: corner buttons, pins and arrows towards goals, notes,
 * health bars, stat toasts and damage numbers. Many of the tests build a small scene, show a view,
 * let _stage play for a while and then compare bounds or positions on the screen. LookAtTheField
 * sets the shared Camera.Main and has to come before anything is projected. AddCards enters a
 * rectangle in the static TakenPlaces, which is then asked for free room, either by the test or by
 * the view under test. Some tests call a static function or a small policy object and play no
 * time.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

public sealed class HudTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so each case has its own Stage,
    /// and Dispose ends it before the next case here begins.
    /// </summary>
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// Takes the place of a real button and keeps what the layout last told it, for the tests to
    /// read. Alpha is 0 until SetAlpha is called, so a sign nobody has shown can't pass for a
    /// visible one.
    /// </summary>
    private sealed class Sign(float width, float height, float paddingX = 0, float paddingY = 0) : IIngameButton
    {
        public bool IsActive { get; set; } = true;
        public float Width => width;
        public float Height => height;
        public float PaddingX => paddingX;
        public float PaddingY => paddingY;
        public float Alpha { get; private set; }
        public Vector2 Place { get; private set; }

        public void SetAlpha(float alpha) => Alpha = alpha;

        public void SetScale(float scaleFactor) { }

        public void SetPosition(Vector2 pos) => Place = pos;

        public void SetParent(RectTransform parent) { }

        public void SetAnchor(Vector2 anchorMin, Vector2 anchorMax) { }

        public void SetManagedActive(bool isActive) { }
    }

    /// <summary>
    /// Enters the sign in the static OverlayButtonManager, which places it from then on. The
    /// handler is returned because a test needs it to call Expire.
    /// </summary>
    private static IngameButtonHandler Put(Sign sign, EButtonAlignType corner, int row, int column, int priority = 0)
    {
        var handler = new IngameButtonHandler(corner, row, column, priority, sign, null, null);
        OverlayButtonManager.AddHandler(handler);
        return handler;
    }

    /// <summary>
    /// x and y point from the corner into the screen, so one set of numbers serves each corner:
    /// from the left top, inwards is right (1) and down (-1). Column 1 of the first row is empty
    /// and takes no room: the signs stand 190 - 70 = 120 apart, which is their half widths, 60 and
    /// 50, and 10 more.
    /// </summary>
    [Theory]
    [InlineData(EButtonAlignType.LeftTop, 1, -1)]
    [InlineData(EButtonAlignType.LeftBottom, 1, 1)]
    [InlineData(EButtonAlignType.RightTop, -1, -1)]
    public void RowsRunInwardsAndCloseUp(EButtonAlignType corner, int x, int y)
    {
        var (first, second, below) = (new Sign(120, 150, 10, 10), new Sign(100, 100, 10), new Sign(100, 120));
        var handler = Put(first, corner, 1, 0);
        var other = Put(second, corner, 1, 2);
        Put(below, corner, 2, 1);
        _stage.Play(0.2);
        Assert.Equal(
            (new Vector2(70 * x, 0), new Vector2(190 * x, 0), new Vector2(70 * x, 165 * y)),
            (first.Place, second.Place, below.Place)
        );

        // With nobody left in row 1, row 2 moves into its place: the 165 become 0, while the 70
        // sideways stay.
        handler.Expire();
        other.Expire();
        _stage.Play(0.2);
        Assert.Equal(new Vector2(70 * x, 0), below.Place);
    }

    /// <summary>
    /// The cards reach from 400 to 720 in x and from 950 to 1150 in y. An area at x = 340 reaches
    /// to 440 and steps back by the 40 it covers; one at y = 900 reaches to 1000 and goes down by
    /// 50; one at x = 100 touches nothing and stays.
    /// </summary>
    [Theory]
    [InlineData(340, 1000, -40, 0)]
    [InlineData(500, 900, 0, -50)]
    [InlineData(100, 1000, 0, 0)]
    public void WhatFloatsOverTheFieldStepsAsideTheShortestWay(float x, float y, float wayX, float wayY)
    {
        var cards = AddCards(new SceneObject("Canvas").Add<Canvas>().Object, new Rect(400, 950, 320, 200));
        Assert.Equal(new Vector2(wayX, wayY), TakenPlaces.GetWayAside(new Rect(x, y, 100, 100)));
        // The cards are still entered in TakenPlaces here; being switched off is enough to free
        // their room.
        cards.Object.SetActive(false);
        Assert.Equal(Vector2.Zero, TakenPlaces.GetWayAside(new Rect(x, y, 100, 100)));
    }

    /// <summary>
    /// Cases where leaving one place leads into another. In the first, the area covers the second
    /// place by 55 in x, but 55 to the right it would reach from 94 to 334 and cover the third,
    /// which begins at 324. In the second, 209 down clears the first place and lands on the second,
    /// and 291 down clears both and lands on the third.
    /// </summary>
    public static TheoryData<Rect, Rect[]> Crowds =>
        new()
        {
            { new Rect(39, 32, 240, 118), [new(11, 176, 83, 80), new(11, 67, 83, 80), new(324, 27, 93, 104)] },
            // the unfolded quests and their button
            { new Rect(520, 632, 190, 196), [new(372, 619, 350, 420), new(472, 537, 120, 88), new(612, 310, 88, 90)] },
        };

    [Theory]
    [MemberData(nameof(Crowds))]
    public void WhatFloatsOverTheFieldFindsRoomBetweenThree(Rect area, Rect[] places)
    {
        var canvas = new SceneObject("Canvas").Add<Canvas>().Object;
        foreach (var place in places)
            AddCards(canvas, place);
        var way = TakenPlaces.GetWayAside(area);
        // Asks for a free spot and not for the shortest way, so another search order may give
        // another answer and still pass.
        Assert.DoesNotContain(places, place => place.Overlaps(area with { X = area.X + way.X, Y = area.Y + way.Y }));
    }

    /// <summary>There stands why the dinosaur runs by itself.</summary>
    [Theory]
    [InlineData(720)]
    [InlineData(960)]
    public void AMedalsNoteWaitsOutOfSightUntilTheDinosaurNoLongerHuntsByItself(float width)
    {
        Interface.Resize(Interface.Reference with { X = width }, 1);
        LookAtTheField();
        var isHunting = true;
        // The lambda reads the variable itself, so setting isHunting to false further down changes
        // the answer without registering anything again.
        InteractionHelper.Register(() => !isHunting);
        var note = Templates.Copy(Assets.Load<NotificationView>("UI/MedalNote")!);
        note.Show("They grow up so fast", "Hatch an egg.", null, static () => { });
        _stage.Play(6);
        // Two things are checked after the wait: the note hasn't ended unseen, and its left edge
        // is still at or beyond the right edge of the screen.
        Assert.True(note.Exists() && note.BTN_Open.Object.Rect!.Bounds.X >= Interface.Size.X);
        isHunting = false;
        _stage.Play(1);
        Assert.True(note.BTN_Open.Object.Rect!.Bounds.Right < Interface.Size.X);
    }

    [Fact]
    public void AnArrowPointsToGoalsFarBehindTheCameraToo()
    {
        var eye = LookAtTheField();
        var arrow = Assets
            .Load<SceneObject>("SuddenEnemy/SuddenEnemyIndicatorView")!
            .Copy(new SceneObject("Canvas").Add<Canvas>().Object)
            .Get<SuddenEnemyIndicatorView>()!;
        arrow.Init();
        var goal = new SceneObject("Goal");
        arrow.SetTarget(new SceneObject("Player"), goal);
        // Goes round the player in eight steps, 150 away. The camera stands at z = -16, so goals
        // with a strongly negative z lie behind it, where a plain projection would come out
        // mirrored.
        for (var way = 0; way < 360; way += 45)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(way));
            goal.LocalPosition = new Vector3(cos, 0, sin) * 150;
            _stage.Play(0.6);
            // Measured from the middle of the screen, where x of the world runs right and z runs
            // up. A product above 0.9 allows about 26 degrees of error. An arrow left exactly in
            // the middle gives NaN, and that fails too.
            var place = Part(arrow, "_arrowPivotRTF").Centre - Interface.Size / 2;
            Assert.True(Vector2.Dot(Vector2.Normalize(place), new Vector2(cos, sin)) > 0.9f, $"{way}: {place}");
        }
    }

    /// <summary>Their words are to be read, and each way is to be seen.</summary>
    [Fact]
    public void PinsStandBesideTheCardsAndEachOther()
    {
        LookAtTheField();
        var canvas = new SceneObject("Canvas").Add<Canvas>().Object;
        var cards = AddCards(canvas, new Rect(400, 700, 320, 320));
        new SceneObject("Ring").Add<FieldSign>(); // lies on the ground
        var guest = Assets.Load<SceneObject>("SuddenEnemy/SuddenEnemyIndicatorView")!.Copy(canvas).Get<SuddenEnemyIndicatorView>()!;
        guest.Init();
        // This goal and the egg's nest at (100, 0, 101) lie in nearly the same direction, so both
        // pins want the same spot and one has to give way.
        guest.SetTarget(new SceneObject("Player"), new SceneObject("Goal") { LocalPosition = new Vector3(100, 0, 100) });
        var box = Assets.Load<SceneObject>("TreasureBox/TreasureBoxIndicatorView")!.Copy(canvas).Get<TreasureBoxIndicatorView>()!;
        var egg = Assets.Load<SceneObject>("RVEgg/RVEggIndicatorView")!.Copy(canvas).Get<RVEggIndicatorView>()!;
        egg.Init();
        egg.SetTarget(new SceneObject("Player"), new SceneObject("Nest") { LocalPosition = new Vector3(100, 0, 101) });
        _stage.Play(0.6);
        // Comes after the frames have been played, when the other two pins have already taken
        // their places.
        box.Point(new Vector2(1160, 1000));
        List<Rect> places =
        [
            cards.Bounds,
            Part(guest, "_panelIconRTF").Bounds,
            Part(egg, "_panelIconRTF").Bounds,
            Part(box, "Face").Bounds,
        ];
        // A place overlaps itself, so exactly one match means that it touches none of the others.
        Assert.All(places, place => Assert.Single(places, other => place.Overlaps(other)));
    }

    /// <summary>It belongs to the edge: further in it would stand beside the dinosaur's head.</summary>
    [Fact]
    public void APinBetweenTheCardsAndAMedalsNoteStaysNear()
    {
        Interface.Resize(Interface.Reference with { X = 960 }, 1);
        var canvas = new SceneObject("Canvas").Add<Canvas>().Object;
        var pin = Put(canvas, new Rect(0, 0, 60, 60));
        // The gap between the two cards runs from x = 525 to 612, 87 wide for a pin of 60. Centred
        // on 542 the pin would begin at 512 and cover 13 of the left card, so a small step to the
        // right is enough.
        AddCards(canvas, new Rect(612, 758, 350, 264));
        AddCards(canvas, new Rect(220, 933, 305, 90));
        var place = new Vector2(542, 960);
        // At least 1, because it can't stay where it is, and at most 100, because there is room
        // close by.
        Assert.InRange(Vector2.Distance(place, TakenPlaces.FindRoomForPin(pin, place)), 1, 100);
    }

    /// <summary>A goal there needs a pin.</summary>
    [Theory]
    [InlineData("behind the cards", 500, 850, true)]
    [InlineData("behind the counters", 300, 1100, true)]
    [InlineData("behind a button", 100, 600, false)]
    [InlineData("on the field", 300, 600, false)]
    public void CardsAndCountersHideTheField(string place, float x, float y, bool isHidden)
    {
        var canvas = new SceneObject("Canvas").Add<Canvas>().Object;
        // (500, 850) lies within these wide cards. (300, 1100) lies in neither rectangle, so its
        // answer can't come from what is added here. (100, 600) lies within the small one below
        // and still doesn't count as hidden.
        AddCards(canvas, new Rect(400, 700, 320, 300));
        AddCards(canvas, new Rect(50, 550, 100, 100));
        // Assert.True is used because it takes a message, which names the case that failed.
        Assert.True(isHidden == TakenPlaces.IsHidden(new Vector2(x, y)), place);
    }

    /// <param name="x">Where it lies on a screen of 720 by 1280.</param>
    [Theory]
    [InlineData(1160, 640, 255, 0)]
    [InlineData(360, -10, 0, -320)]
    [InlineData(1380, 1920, 255, 320)]
    public void ABoxOutOfSightHasItsSignWhereTheWayThereLeavesTheMiddle(float x, float y, float toX, float toY)
    {
        var sign = Assets
            .Load<SceneObject>("TreasureBox/TreasureBoxIndicatorView")!
            .Copy(new SceneObject("Canvas").Add<Canvas>().Object)
            .Get<TreasureBoxIndicatorView>()!;
        // The middle is (360, 640). The way to (1380, 1920) is (1020, 1280); a quarter of it is
        // (255, 320), which meets the right and the upper limit at once. The way to (1160, 640) is
        // level and stops at 255.
        sign.Point(new Vector2(x, y));
        Assert.Equal(new Vector2(toX, toY), Part(sign, "RTF_Indicator_pos").AnchoredPosition);
    }

    [Fact]
    public void TheButtonOverAVisitorStandsBesideTheCards()
    {
        LookAtTheField();
        var cards = AddCards(new SceneObject("Canvas").Add<Canvas>().Object, new Rect(400, 600, 320, 200));
        var button = Templates.Copy(Assets.Load<AllyTrialGetView>("AllyTrial/AllyTrialGetView")!);
        // The visitor stands at the origin, which the camera looks at, so the button is wanted
        // near the middle of the screen. No frame is played before the check: Show itself has to
        // find the room.
        button.Show(new SceneObject("Visitor"), "", static () => { });
        Assert.False(cards.Bounds.Overlaps(button.BTN_Get.Object.Rect!.Bounds));
    }

    /// <summary>On a phone, where the cards and all buttons leave it just enough.</summary>
    [Theory]
    [InlineData("Buildings/BuildingInteractionButtonView")]
    [InlineData("Buildings/BuildingInteractionButtonView_Generator")]
    public void TheButtonOverABuildingStandsBetweenCardsAndButtonsAndPinsBesideIt(string path)
    {
        CamContainer.RegistMainCamera(LookAtTheField().Get<Camera>());
        var canvas = new SceneObject("Canvas").Add<Canvas>().Object;
        var others = new[] { new Rect(414, 756, 308, 283), new Rect(184, 1022, 88, 90), new Rect(2, 913, 100, 100) }
            .Select(place => AddCards(canvas, place))
            .ToList();
        var button = Templates.Copy(Assets.Load<BuildingInteractionButtonView>(path)!);
        button.Init();
        button.Show(new BuildingButtonInfo(new SceneObject("Roof") { LocalPosition = new Vector3(0, 8, 0) }, static () => { }), false);
        Assert.All(others, other => Assert.False(other.Bounds.Overlaps(button.RTF_BTN.Bounds)));

        // The button must be on show before the pin asks, because the pin has to avoid it as well
        // as the three rectangles. FindRoomForPin gives the pin's centre, so half its size is laid
        // around it.
        var pin = Put(canvas, new Rect(0, 0, 60, 60));
        var place = Rect.Around(TakenPlaces.FindRoomForPin(pin, new Vector2(150, 960)), pin.SizeDelta / 2);
        Assert.False(button.RTF_BTN.Bounds.Overlaps(place));
    }

    /// <summary>
    /// Gives the first child of that name. The exclamation mark only quiets the compiler: a
    /// misspelt name gives null and fails where the result is first used.
    /// </summary>
    private static RectTransform Part(UIBase view, string name) =>
        view.Object.GetAllInChildren<RectTransform>().Find(part => part.Object.Name == name)!;

    /// <summary>
    /// Looks at the origin from above and behind, so that what lies further along z appears higher
    /// on the screen. The eye is returned for tests that move it or need its camera.
    /// </summary>
    private static SceneObject LookAtTheField()
    {
        var eye = new SceneObject("Eye") { LocalPosition = new Vector3(0, 20, -16) };
        eye.LookAt(default);
        Camera.Main = eye.Add<Camera>();
        return eye;
    }

    private static RectTransform AddCards(SceneObject canvas, Rect place)
    {
        var cards = Put(canvas, place);
        TakenPlaces.Add(cards);
        return cards;
    }

    /// <summary>
    /// With anchors and pivot at zero, AnchoredPosition is the lower left corner counted from that
    /// of the canvas, so the element covers exactly the given rectangle.
    /// </summary>
    private static RectTransform Put(SceneObject canvas, Rect place)
    {
        var element = new SceneObject("Element", canvas).Add<RectTransform>();
        element.AnchorMin = default;
        element.AnchorMax = default;
        element.Pivot = default;
        element.AnchoredPosition = place.Min;
        element.SizeDelta = place.Size;
        return element;
    }

    [Fact]
    public void WhoSharesAPlaceTakesTurnsAndFillsTheGap()
    {
        var signs = new[] { new Sign(88, 90), new Sign(88, 90), new Sign(88, 90) };
        // The same corner, row and column for all three, with priorities 20, 19 and 18, so they
        // compete for one place.
        var handlers = signs.Select((sign, i) => Put(sign, EButtonAlignType.LeftTop, 5, 1, 20 - i)).ToList();
        // Single throws unless exactly one sign is visible, so each call also checks that no two
        // are shown together.
        Sign Seen() => signs.Single(static sign => sign.Alpha > 0.99f);
        _stage.Play(1);
        var seen = new List<Sign>();
        // The time is played in the loop's last clause, after the look: the signs are read at 1,
        // 10 and 19, and the loop ends at 28.
        for (var turn = 0; turn < 3; turn++, _stage.Play(9))
            seen.Add(Seen());
        Assert.Equal(3, seen.Distinct().Count());

        handlers[Array.IndexOf(signs, Seen())].Expire();
        // No frame is played after Expire, so the next sign has to be fully visible at once.
        Assert.Contains(signs, sign => sign.Alpha == 1 && !handlers[Array.IndexOf(signs, sign)].IsExpired);
    }

    /// <summary>
    /// The first and last offers have the first and last dots, and those between share: of seven
    /// offers, number 2 has dot 1 and number 3 has dot 2. With fewer offers than dots, each has the
    /// dot of its own number.
    /// </summary>
    [Theory]
    [InlineData(0, 7, 5, 0)]
    [InlineData(2, 7, 5, 1)]
    [InlineData(3, 7, 5, 2)]
    [InlineData(5, 7, 5, 3)]
    [InlineData(6, 7, 5, 4)]
    [InlineData(2, 3, 5, 2)]
    public void FewDotsStandForManyOffers(int offer, int offers, int dots, int dot) =>
        Assert.Equal(dot, OverlayIndicatorView.DotOf(offer, offers, dots));

    [Theory]
    [InlineData(1, 1, 24)]
    [InlineData(3, 1, 24)]
    [InlineData(1, 0.25f, 10)]
    public void TheLootOfABossCanBeReadHoweverFarTheCameraGoes(float factor, float sharpness, float pixels)
    {
        Interface.Resize(Interface.Reference, sharpness);
        var eye = LookAtTheField();
        var panel = Assets.Load<SceneObject>("Pool/UI/EnemyInfoPanel")!.Copy().Get<EnemyInfoPanelPoolObj>()!;
        panel.OnGenerate();
        panel.SetParentAndScale(new SceneObject("Boss"), 0.1f);
        panel.StepsAside = true;
        var view = panel.GetEnemyInfoView()!;
        view.SetInfo(1, 2, 115000, 172500, [DropItemInfo.Of(EDropItemType.Meat, 528000, 1)], backHpAnim: false);
        // The boss stands at the origin, so multiplying moves the eye straight back along its line
        // of sight. At three times the distance a panel of fixed size would look a third as large;
        // the frames that follow let it adapt.
        eye.Position *= factor;
        _stage.Play(0.2);

        var start = view.Object.Position;
        // A step to the camera's right, as long as the font size is in the world. Its two ends are
        // projected, and their distance times the sharpness is the size in real pixels.
        var letter = Vector3.Transform(Vector3.UnitX, eye.Rotation) * view.Object.Scale.X * view.TMP_DamageTxt.FontSize;
        Assert.InRange((Camera.Main!.ToScreen(start + letter).X - Camera.Main!.ToScreen(start).X) * sharpness, pixels, pixels * 1.5f);
    }

    /// <summary>
    /// The sign's x is its left edge and it is 330 wide; the player covers 500 to 600. With the
    /// boss to the right it begins at 600, with the boss to the left it ends at 500 (170 + 330).
    /// Above the player there is no better side and it stays, as it does at 640, where it is
    /// already clear.
    /// </summary>
    [Theory]
    [InlineData(1000, 400, 600)] // he stands right of the player
    [InlineData(80, 400, 170)]
    [InlineData(540, 400, 400)] // above him
    [InlineData(1000, 640, 640)]
    public void TheHealthOfABossIsNotTakenForThePlayers(float boss, float sign, float place)
    {
        var player = Rect.Between(new Vector2(500, 850), new Vector2(600, 1000));
        var kept = EnemyInfoPanelPoolObj.KeepOffPlayer(new Vector2(sign, 900), new Vector2(330, 100), boss, player);
        Assert.Equal(new Vector2(place, 900), kept);
    }

    [Fact]
    public void OnlyTheFirstLossRevealsTheBarOfHealth()
    {
        var policy = new HPBarRevealPolicy();
        Assert.False(policy.TryReveal(new HPData(20, 20), out _));
        Assert.True(policy.TryReveal(new HPData(15, 20), out var before));
        Assert.Equal(20, before);
        // A reveal is still pending, so a further loss doesn't start a second one.
        Assert.False(policy.TryReveal(new HPData(10, 20), out _));
        policy.CancelRevealPending();
        // The policy remembers health even when it answers no: 18 after 10 is a gain, and 17 after
        // 18 is a loss again.
        Assert.False(policy.TryReveal(new HPData(18, 20), out _));
        Assert.True(policy.TryReveal(new HPData(17, 20), out _));
        policy.MarkRevealed();
        Assert.False(policy.TryReveal(new HPData(1, 20), out _));
    }

    /// <summary>
    /// Values of 1 or more, after percent are multiplied by 100, are rounded to whole numbers:
    /// 0.018 is 1.8% and reads +2%. Smaller ones keep decimals, or they would read as zero.
    /// </summary>
    [Theory]
    [InlineData(0.0004f, true, "+0.04%")]
    [InlineData(0.05f, true, "+5%")]
    [InlineData(0.018f, true, "+2%")]
    [InlineData(-0.003f, true, "-0.3%")]
    [InlineData(0.5f, false, "+0.50")]
    [InlineData(3.6f, false, "+4")]
    [InlineData(-2f, false, "-2")]
    public void ChangesOfStatsReadWell(float change, bool isPercent, string text) =>
        Assert.Equal(text, CombatStatToastView.FormatStatDifference(change, isPercent));

    [Fact]
    public void ATallBoardOfPowerLeavesRoomForTheStatsBelow()
    {
        var view = Overlay.Make<CombatStatToastView>("CombatStatToast/CombatStatToastView")!;
        view.ShowAllToasts(10, 20, [], new CombatPowerToast.Place(-195, 120, new Vector2(0.5f, 1)), areStatsBelow: false);
        _stage.Play(0.5);
        var power = view.GetInChildren<CombatPowerToast>()!;
        // Top is the upper edge of the stats and Y the lower edge of the board, so more than 20
        // must lie between them.
        Assert.True(view.RTF_Stats.Bounds.Top + 20 < power.RTF_Background.Bounds.Y); // they rise while they are read
    }

    /// <summary>White over who was bitten, and larger and red when it was critical.</summary>
    [Theory]
    [InlineData(-1, "#FFFFFE", 1.5f)]
    [InlineData(1.1f, "#FF0000", 2f)]
    public void NumbersLeapUpOverWhoIsBitten(float critical, string colour, float scale)
    {
        UIPool.Init();
        Camera.Main = new SceneObject("Eye") { LocalPosition = new Vector3(0, 10, -20) }.Add<Camera>();
        var bite = new AttackData();
        bite.SetDamage(12);
        // -1 and 1.1 lie outside the range of a chance, so luck doesn't decide the outcome.
        bite.Cal_Critical(critical, 1);
        Templates.Copy(Assets.Load<TextView>("Hud/TextView")!).Show_Damage(new SceneObject("Bitten"), bite, 1);
        var text = SceneObject.Find<DamageText>()!;
        // Colour and size are read before any frame is played, and the place only after 0.3, when
        // the number has risen.
        Assert.Equal((Colour.Parse(colour), scale), (text.TMP_Damage.Colour, text.Object.LocalScale.X));
        _stage.Play(0.3);
        var place = text.Object.Rect!.Position - Camera.Main.ToScreen(Vector3.Zero).AsVector2();
        Assert.True(MathF.Abs(place.X) < 50 && place.Y > 20, $"{place}");
    }

    /// <summary>A dozen hid each other, and whom seven bite.</summary>
    [Fact]
    public void ManyNumbersAtOnceAreSmallerThanASingleOne()
    {
        UIPool.Init();
        var texts = Templates.Copy(Assets.Load<TextView>("Hud/TextView")!);
        for (var i = 0; i < 12; i++)
            texts.Show_Damage(new SceneObject("Bitten"), new AttackData(), 1);
        var sizes = texts.Object.GetAllInChildren<DamageText>().Select(static text => text.Object.LocalScale.X).ToList();
        Assert.Equal(12, sizes.Count);
        Assert.InRange(sizes.Min() / sizes.Max(), 0.6f, 0.8f); // and can still be read
        // By now the dozen have gone, so the next number counts as a single one and has full size
        // again.
        _stage.Play(1);
        texts.Show_Damage(new SceneObject("Bitten"), new AttackData(), 1);
        Assert.Equal(sizes.Max(), texts.Object.GetInChildren<DamageText>()!.Object.LocalScale.X);
    }

    /// <summary>Three hundred numbers a second, and none of them stays or leaves anything behind.</summary>
    [Fact]
    public void NumbersOfAFightComeFromThePoolAndGoBack()
    {
        UIPool.Init();
        var eye = new SceneObject("Eye") { LocalPosition = new Vector3(0, 20, -16) };
        eye.LookAt(default);
        Camera.Main = eye.Add<Camera>();
        var texts = Templates.Copy(Assets.Load<TextView>("Hud/TextView")!);
        var target = new SceneObject("Bitten");
        var bite = new AttackData();
        bite.SetDamage(12);
        void Fight(int frames)
        {
            for (var frame = 0; frame < frames; frame++)
            {
                for (var i = 0; i < 5; i++)
                    texts.Show_Damage(target, bite, 1);
                _stage.Frame();
            }
        }
        // Fills the pool and whatever else grows at first, so that the rounds below measure a
        // steady fight.
        Fight(240);
        var least = long.MaxValue;
        for (var round = 0; round < 5; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Fight(20);
            // The least of five rounds counts: something allocated once spoils one round, but an
            // object made for each number would show in all five. A round shows 100 numbers, so
            // the limit is 200 bytes for each.
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.True(least < 20_000, $"{least} bytes in 20 frames: something is made anew for each number");

        // The numbers have to go back even when whoever they belong to is gone.
        target.Destroy();
        _stage.Play(2);
        Assert.Empty(SceneObject.FindAll<DamageText>());
    }
}
