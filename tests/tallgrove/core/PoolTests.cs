/*
 * Checks the life of pooled things: which callbacks they hear, how the capacity limits them and
 * what a failing factory leaves behind. Cups and the pool's destroy action write into one shared
 * story, so its order shows how the calls interleave. xUnit builds the class anew for each test,
 * which gives each its own stage and story.
 */
namespace Tallgrove.Tests.Core;

public sealed class PoolTests : IDisposable
{
    private readonly Stage _stage = new();
    private readonly List<string> _story = [];

    public void Dispose() => _stage.Dispose();

    private sealed class Cup(List<string> story) : IPoolObject
    {
        public IPoolBase? OwnPool { get; set; }

        public void OnGenerate() => story.Add("made");

        public void OnGet() => story.Add("taken");

        public void OnReturn() => story.Add("back");

        public void OnTerminate() => story.Add("gone");
    }

    private PoolBase<Cup> Cupboard(int capacity) => new(new Cup(_story), _ => new Cup(_story), _ => _story.Add("broken"), capacity);

    [Fact]
    public void ThingsHearWhatThePoolDoesWithThem()
    {
        var pool = Cupboard(1);
        var cup = pool.Get()!;
        // The only cup is out and growth wasn't asked for, so the pool answers null.
        Assert.Null(pool.Get());
        var more = pool.Get(growCapacity: true)!;
        Assert.Equal(2, pool.Capacity);
        cup.OwnPool!.Return(cup);
        // A second return and a cup from elsewhere are both ignored, and neither adds a word to
        // the story.
        pool.Return(cup);
        pool.Return(new Cup(_story));
        Assert.Same(cup, pool.Get());
        pool.Terminate(more);
        // Terminating a cup that is out returns it first, hence "back", "gone", "broken" at the
        // end.
        Assert.Equal(["made", "back", "taken", "made", "taken", "back", "taken", "back", "gone", "broken"], _story);
        pool.Clear();
        Assert.Equal((0, 2), (pool.Count, pool.Capacity));
    }

    [Fact]
    public void AllOrNothingIsPreparedAndTheLimitsHold()
    {
        var pool = Cupboard(3);
        pool.Get();
        pool.Prepare(5, growCapacity: false);
        // Five more would exceed the capacity of 3, so none is made. With growth, 3 + 5 gives 8.
        Assert.Equal(3, pool.Count);
        pool.Prepare(5, growCapacity: true);
        Assert.Equal((8, 8), (pool.Count, pool.Capacity));
        pool.Resize(0, trim: false); // fewer than are out
        pool.Resize(int.MaxValue, trim: false);
        Assert.Equal(8, pool.Capacity);
        Assert.Single(_stage.Errors);
        pool.Resize(2, trim: true);
        Assert.Equal((1, 1), (pool.ActiveCount, pool.InactiveCount));
    }

    [Fact]
    public void AThingThatCannotBeMadeLeavesThePoolAsItWas()
    {
        var pool = new PoolBase<string>("", _ => throw new InvalidOperationException("no clay"), _ => { }, 0);
        Assert.Null(pool.Get(growCapacity: true));
        Assert.Equal(0, pool.Count);
        Assert.Contains(_stage.Errors, line => line.Contains("no clay"));
    }
}
