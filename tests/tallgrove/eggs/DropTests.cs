/*
 * Drops pieces of loot on a flat ground and follows them through landing, being taken and sinking,
 * and lets one shot fly from the same object pool. The constructor builds the ground, loads the
 * user's save data and fills the pool, in that order, before a test emits anything. Tests then
 * advance the stage's own time with Play and look at the pieces through Lying, which searches the
 * scene anew whenever it is read.
 */
using System.Numerics;

namespace Tallgrove.Tests.Eggs;

public sealed class DropTests : IDisposable
{
    private readonly Stage _stage = new();

    public DropTests()
    {
        // The collider is 2 high and centred at -1, so its surface lies at height 0, where the
        // pieces are emitted.
        new SceneObject("Ground", layer: Layers.Find("Ground")) { LocalPosition = new(0, -1, 0) }
            .Add<Collider>()
            .Size = new(200, 2, 200);
        SaveDataManager.TryRegistData(new UserSaveData());
        SaveDataManager.LoadAll();
        IngameObjectPool.Init();
        Complaints.None(_stage.Errors);
    }

    public void Dispose() => _stage.Dispose();

    private static List<Item> Lying => SceneObject.FindAll<Item>();

    /// <summary>
    /// The amounts together give the number of pieces: 2 + 1 makes three, and 10 is split into 4, 3
    /// and 3. When there are fewer units than pieces, as with 2 for three, one piece is worth 0.
    /// Both sides are sorted, because the order in which pieces lie does not matter.
    /// </summary>
    [Theory]
    [InlineData(10, new[] { 2, 1 }, "4 3 3")]
    [InlineData(13, new[] { 0, 0, 0, 0, 0, 1 }, "13")]
    [InlineData(2, new[] { 3 }, "1 1 0")]
    public void PiecesAddUpToTheWhole(int total, int[] amounts, string values)
    {
        DropItemEmitter.EmitItemAsCornShape(DropItemInfo.Of(EDropItemType.Meat, total, amounts), default, null);
        Assert.Equal(values.Split(' ').Order(), Lying.Select(item => $"{item.CurrencyValue}").Order());
    }

    [Fact]
    public void TheyCanBeTakenOnceTheyHaveLandedAndSinkWhenNobodyDoes()
    {
        DropItemEmitter.EmitItemAsCornShape(DropItemInfo.Of(EDropItemType.EvolutionStone, 3, 3), default, null);
        Assert.DoesNotContain(Lying, item => item.CanAbsorb);
        _stage.Play(4);
        Assert.All(Lying, item => Assert.True(item.CanAbsorb));

        var (player, taken) = (new SceneObject("player") { LocalPosition = new(5, 1, 0) }, 0);
        var curve = new Curve(new CurveKey(0, 0), new CurveKey(1, 1));
        Lying[0].Absorb(curve, 0.5f, player, 2, item => taken += item.CurrencyValue, playEffect: true);
        // No time has passed since Absorb, so the value is credited at once and not when the piece
        // reaches the player.
        Assert.Equal(1, taken);
        _stage.Play(1);
        Assert.Equal(2, Lying.Count);
        _stage.Play(25);
        Assert.Empty(Lying);
    }

    /// <summary>A boss may fall at the very edge of the land: the player gets no nearer to what has rolled over it.</summary>
    [Fact]
    public void TheyStayInReachOfWhereSomebodyFell()
    {
        const float REACH = 8; // of the player's cheeks
        UserManager.DEV_SetLevel(3); // fully grown
        var cases = new[]
        {
            (EDropItemType.Meat, new[] { 0, 0, 3, 4, 3, 2 }),
            (EDropItemType.Amber, [20]),
            (EDropItemType.Gem, [5]),
            (EDropItemType.EvolutionStone, [8]),
        };
        foreach (var (type, pieces) in cases)
            DropItemEmitter.EmitItemAsCornShape(DropItemInfo.Of(type, 100, pieces), default, null);
        _stage.Play(4);
        // The piece's scaled radius is added to the reach, since touching its rim is enough to
        // take it.
        Assert.DoesNotContain(
            Lying,
            static item => item.Object.Position.Length() > REACH + item.Object.Get<Collider>()!.Radius * item.Object.Scale.X
        );
    }

    [Fact]
    public void OneWhoHasClaimedADropGetsIt()
    {
        DropItemEmitter.EmitItemAsCornShape(DropItemInfo.Of(EDropItemType.Lapis, 5, 1), default, null);
        var (bot, player, got) = (new SceneObject("bot") { LocalPosition = new(3, 0, 0) }, new SceneObject("player"), 0);
        var item = Lying[0];
        item.SetupForCharacterAutoAbsorb(bot, (thing, owner) => got += thing.CurrencyValue);
        // The bot's claim came first, so this later call must have no effect. Its callback would
        // set -100 and betray itself in the sum.
        item.Absorb(new Curve(new CurveKey(0, 0), new CurveKey(1, 1)), 0.5f, player, 2, _ => got = -100, playEffect: false);
        _stage.Play(4);
        Assert.Equal(5, got);
    }

    /// <summary>Also while they fly, roll and sink.</summary>
    [Fact]
    public void HundredsOfThemAllocateNothing()
    {
        for (var i = 0; i < 10; i++)
            DropItemEmitter.EmitItemAsCornShape(DropItemInfo.Of(EDropItemType.Meat, 60, 30), new Vector3(i * 4, 0, 0), null);
        Assert.Equal(300, Lying.Count);
        _stage.Play(5);
        Assert.All(Lying, item => Assert.InRange(item.Object.Position.Length(), 0, 60));
        // Five seconds have been played before measuring, which keeps the cost of emitting out of
        // the count. With 300 pieces, 4000 bytes is about 13 for one piece, less than the smallest
        // object, so a single allocation per piece would fail.
        var before = GC.GetAllocatedBytesForCurrentThread();
        _stage.Play(1);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 4000);
    }

    [Fact]
    public void AShotHurtsWhoeverItMeetsAndIsUsedAgain()
    {
        var victim = Combat.Fighter.Stand(new Vector3(0, 1, 6));
        var shot = IngameObjectPool.Get<Projectile>(EIngameObjectType.Pool_Bullet)!;
        shot.Object.Position = new Vector3(0, 1, 0);
        shot.SetShootInfo(victim.Object.Position, 10, LayerMask.Of("Enemy"), null, -1, suppressHitFlash: false);
        _stage.Play(1);
        Assert.Equal(90, victim.HP);
        // An inactive object shows that the shot has ended after its hit of 10 and does not fly
        // on.
        Assert.False(shot.Object.ActiveSelf);
    }
}
