/*
 * Checks the views that show currencies: counters that count up, icons that fly to them, price
 * groups, the inventory list and short amounts. The constructor pays in 500 meat and sets up a
 * canvas onto which the tests copy their prefabs. A change of balance through CurrencyManager
 * reaches the counters by itself, and Stage.Play then lets the animation run, so the seconds given
 * there decide which stage of it is seen. Tests of the effector play it directly and count
 * landings instead.
 */
using System.Numerics;

namespace Tallgrove.Tests.Player;

public sealed class CounterTests : PlayerFixture
{
    private const ECurrencyType Meat = ECurrencyType.Meat;

    private readonly SceneObject _canvas;

    public CounterTests()
    {
        _canvas = new SceneObject("Canvas"); // not before the stage stands
        _canvas.Add<Canvas>();
        // Paid in before a counter exists, so counters open at 500 without a gain to play.
        CurrencyManager.Get(Meat, 500, default, isSaveImmediately: false);
    }

    private CurrencyHUD Counter()
    {
        var counter = Assets.Load<SceneObject>("Player/CurrencyHUD")!.Copy(_canvas).Get<CurrencyHUD>()!;
        counter.SetCurrencyType(Meat);
        return counter;
    }

    /// <summary>
    /// The views call their amount label by one of two names; a view with neither fails the test
    /// here.
    /// </summary>
    private static string Text(SceneComponent view) =>
        view.Object.GetAllInChildren<Label>().Find(label => label.Name is "_valueTMP" or "TMP_Amount")!.Text;

    private static void Get(int amount) => CurrencyManager.Get(Meat, amount, default, isSaveImmediately: false);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AGainCountsUpAndALossShowsAtOnce(bool flies)
    {
        var counter = Counter();
        counter.UseAbsorbFx = flies;
        Get(100);
        Assert.Equal("500", Text(counter));
        Stage.Play(0.05);
        Get(50);
        // The loss is taken from the number on display at once, which drops to somewhere from 450
        // up to 500, while the target goes 600, 650 and back to 600.
        Get(-50);
        Assert.True(counter.Calc_CurrentValue() is >= 450 and < 500);
        Assert.Equal(600, counter.Calc_TargetValue());
        // With icons the number has to wait for them, so it gets 1.6 seconds; without them 0.3 is
        // enough.
        Stage.Play(flies ? 1.6 : 0.3);
        Assert.Equal("600", Text(counter));
    }

    /// <summary>What helpers bring home meanwhile only counts up below a page.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ItsIconLiesOverPagesOnlyWhileOthersFlyIn(bool flies)
    {
        var counter = Counter();
        var layer = counter.Object.GetAllInChildren<Canvas>().Find(static canvas => canvas.Name is "Icon")!;
        // The number must not be a child of the icon's canvas, or it would be lifted over pages
        // together with the icon.
        Assert.Null(layer.GetInChildren<Label>());
        counter.UseAbsorbFx = flies;
        Get(100);
        counter.UseAbsorbFx = true; // only that gain came without icons
        Stage.Play(0.1);
        Assert.Equal(flies, layer.OverridesOrder);
        Stage.Play(2);
        Assert.False(layer.OverridesOrder);
    }

    [Fact]
    public void IconsThatAreTakenAwayKeepNothingFromTheNumber()
    {
        var counter = Counter();
        Get(100);
        Stage.Play(0.1);
        // Takes the icons away in mid-flight. The number must still reach 600, and by 0.5 seconds
        // in all, so it cannot be waiting for landings that will not come.
        counter.GetInChildren<CurrencyEffector>()!.HideAllParticle();
        Stage.Play(0.4);
        Assert.Equal("600", Text(counter));
    }

    [Fact]
    public void IconsFlyAgainAfterAPaymentThatBreaks()
    {
        var (flying, still) = (Counter(), Counter());
        still.UseAbsorbFx = false;
        // The exception has to pass through Quietly, and each counter must get back its own
        // setting, not a common one: the still counter stays without icons.
        Assert.Throws<IOException>(static () => CurrencyHUD.Quietly(static () => throw new IOException()));
        Assert.Equal((true, false), (flying.UseAbsorbFx, still.UseAbsorbFx));
    }

    [Fact]
    public void OnlyTheUppermostCounterPlaysAGain()
    {
        var (covered, top) = (Counter(), Counter());
        Get(100);
        // The counter made last lies on top and is still counting from 500, while the covered one
        // jumps to 600 at once.
        Assert.Equal(("600", "500"), (Text(covered), Text(top)));
        top.Object.SetActive(false);
        // With the top one hidden the covered counter plays the gain itself, so it still reads 600
        // right after the balance became 700.
        Get(100);
        Assert.Equal("600", Text(covered));
        // A counter that is shown again takes over the present balance without counting up to it.
        top.Object.SetActive(true);
        Assert.Equal("700", Text(top));
    }

    [Fact]
    public void StillCountersCostNothing()
    {
        var counters = Enumerable.Range(0, 10).Select(_ => Counter()).ToList();
        Get(100);
        // Lets the gain finish first, so that the 60 frames below measure counters at rest.
        Stage.Play(2);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 60; i++)
            Stage.Frame();
        // The limit is exactly zero bytes: one small allocation in a frame of any counter fails
        // the test.
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.All(counters, counter => Assert.Equal("600", Text(counter)));
    }

    [Fact]
    public void APressOnThePlusLeavesNoProtectionBehind()
    {
        var counter = Counter();
        // CanDamage is static, so a protection left behind by the press would outlast this
        // counter.
        counter.TouchPlus();
        Assert.True(CharacterBase.CanDamage);
    }

    [Fact]
    public void IconsLandOneAfterAnotherAndAreUsedAgain()
    {
        var effect = Assets.Load<SceneObject>("Player/CurrencyEffector")!.Copy(_canvas).Get<CurrencyEffector>()!;
        var story = "";
        // With no icons there is nothing to wait for: the range is reported as 0 0 and the end
        // follows within the call.
        effect.Play(0, (min, max) => story += $"{min} {max}, ", () => story += "end");
        Assert.Equal("0 0, end", story);

        var landings = 0;
        effect.OnAbsorbParticle += () => landings++;
        // Each report overwrites the story and the end is appended, so just the last range stays
        // readable and an end that came twice would show.
        effect.Play(10, (min, max) => story = FormattableString.Invariant($"{min:0.0} {max:0.0}"), () => story += " end");
        Stage.Play(0.5);
        Assert.Equal(("0.3 0.7", 0), (story, landings));
        // At 0.85 seconds some icons have landed but not all ten, which shows that they do not
        // land together; by 1.25 seconds all have.
        Stage.Play(0.35);
        Assert.InRange(landings, 1, 9);
        Stage.Play(0.4);
        Assert.Equal(("0.3 0.7 end", 10), (story, landings));

        // The ten icons have landed and are used again, so the count stays at 10; a request for
        // 500 stops at 300.
        effect.Play(10);
        Assert.Equal(10, effect.ParticleCount);
        effect.Play(500);
        Assert.Equal(300, effect.ParticleCount);
        // Icons that are hidden before they arrive do not count as landings, so the number stays
        // at the 10 of the first flight.
        effect.HideAllParticle();
        Stage.Play(2);
        Assert.Equal(10, landings);
    }

    [Fact]
    public void EachIconFliesOnceHoweverFewAreLeft()
    {
        var effect = Assets.Load<SceneObject>("Player/CurrencyEffector")!.Copy(_canvas).Get<CurrencyEffector>()!;
        var landings = 0;
        effect.OnAbsorbParticle += () => landings++;
        // After the hiding all 290 icons are free, and 280 of them fly again. Of the 30 asked for
        // next, 20 can fly under the limit of 300, which makes 280 + 20 = 300 landings.
        effect.Play(290);
        effect.HideAllParticle();
        effect.Play(280);
        effect.Play(30); // ten are free, and ten more may be made
        Stage.Play(2);
        Assert.Equal((300, 300), (effect.ParticleCount, landings));
    }

    /// <summary>
    /// A gain of 35 is shown by 20 icons, and a loss of 5 by a single one.
    /// </summary>
    [Theory]
    [InlineData(35, 20)]
    [InlineData(-5, 1)]
    public void KeysFlyWhateverHappensToThem(int change, int icons)
    {
        // Paid in before the effector exists, so these ten do not fly, and they leave enough to
        // take 5 away.
        CurrencyManager.Get(ECurrencyType.Key_Platinum, 10, default, isSaveImmediately: false);
        var keys = Assets.Load<SceneObject>("Player/KeyEffector")!.Copy(_canvas).Get<KeyEffector>()!;
        var landings = 0;
        keys.GetInChildren<CurrencyEffector>()!.OnAbsorbParticle += () => landings++;
        CurrencyManager.Get(ECurrencyType.Key_Platinum, change, default, isSaveImmediately: false);
        Stage.Play(1.5);
        Assert.Equal(icons, landings);
    }

    [Theory]
    [InlineData("None", 360, 3, 1)]
    [InlineData("Scale", 100, 3, 0.5f)]
    [InlineData("Wrap", 150, 3, 1)]
    public void PricesFindTheirPlace(string mode, float room, int count, float largestScale)
    {
        var group = Assets.Load<SceneObject>("Player/CurrencyViewGroup")!.Copy(_canvas).Get<CurrencyViewGroup>()!;
        // The mode is a private field, so it is set by reflection, and before SetValues, which has
        // to lay out the views by it.
        typeof(CurrencyViewGroup)
            .GetField("_wrapMode", System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic)!
            .SetValue(group, Enum.Parse<CurrencyViewGroup.EWrapMode>(mode));
        group.Object.Rect!.Width = room;
        group.SetValues([.. Enumerable.Repeat(new CurrencyValue(Meat, 1500), count)]);
        var views = group.Object.GetAllInChildren<CurrencyView>();
        Assert.Equal(count, views.Count);
        // An upper bound: three prices in a room of 100 must shrink to half size or less, while
        // the other modes may keep full size.
        Assert.True(group.RTF_Contents.Object.LocalScale.X <= largestScale);
        // Without a mode the prices may run past the room, so the width and the left edge are
        // checked for the other two.
        if (mode != "None")
            Assert.All(
                views,
                view => Assert.True(view.SelfRTF.Bounds.Width <= room && group.Object.Rect.Bounds.X - 0.1f <= view.SelfRTF.Bounds.X)
            );
        for (var i = 1; i < views.Count; i++)
            Assert.False(views[i - 1].SelfRTF.Bounds.Overlaps(views[i].SelfRTF.Bounds));
    }

    /// <summary>
    /// Six rows fit into the list and the seventh makes the content higher than the viewport;
    /// scrolling is on just in that case.
    /// </summary>
    [Theory]
    [InlineData(6, false)]
    [InlineData(7, true)]
    public void AListOfSevenScrolls(int rows, bool scrolls)
    {
        var panel = Assets.Load<SceneObject>("Player/CurrencyInventoryView")!.Copy(_canvas).Get<CurrencyInventoryView>()!;
        panel.Init(null);
        panel.Show([
            .. Enumerable
                .Range(1, rows)
                .Select(i => new CurrencyInventoryViewDef(new CurrencyInventoryViewData { id = i, currency_type = i })),
        ]);
        var list = panel.GetInChildren<ScrollView>()!;
        Assert.Equal(scrolls, list.Vertical);
        Assert.Equal(scrolls, list.Content!.Height > list.Viewport!.Height);
        Assert.Equal(rows, panel.Object.GetAllInChildren<CurrencyHUD>().Count);
    }

    /// <summary>It would lie on the quests of whoever walks on.</summary>
    [Fact]
    public void APressElsewhereClosesTheList()
    {
        var isOpen = false;
        var panel = Assets.Load<SceneObject>("Player/CurrencyInventoryView")!.Copy(_canvas).Get<CurrencyInventoryView>()!;
        panel.Init(open => isOpen = open);
        panel.BTN_Currencies.Press();
        Assert.True(isOpen);
        // The point lies away from the button and the list, and the callback given to Init reports
        // the closing as it did the opening.
        Stage.Tap(new Vector2(60, 60));
        Assert.False(isOpen);
    }

    /// <summary>
    /// Below 100,000 the amount is rounded, with two decimals under ten thousand and one above:
    /// 1999 gives 2.00K and 99,999 gives 100.0K. From there on the thousands are cut, so 999,999
    /// reads 999K and not 1000K.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1999, "2.00K")]
    [InlineData(12_345, "12.3K")]
    [InlineData(99_999, "100.0K")]
    [InlineData(999_999, "999K")]
    [InlineData(1_500_000, "1.50M")]
    [InlineData(250_000_000, "250M")]
    public void ShortAmounts(int amount, string text) => Assert.Equal(text, BonusRewardView.ToCurrencyStr(amount));
}
