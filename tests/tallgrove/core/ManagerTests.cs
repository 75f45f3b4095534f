/*
 * Checks the life of a ManagerBase: made at the first request, prepared in two phases, released,
 * and made anew on a later request. Cook and Guest write each phase they pass into s_story, and
 * the tests compare the whole string, so both the order and the number of calls count.
 */
namespace Tallgrove.Tests.Core;

public sealed class ManagerTests : IDisposable
{
    private static string s_story = "";

    private readonly Stage _stage = new();

    /// <summary>
    /// The story is static and would otherwise carry over from the test before.
    /// </summary>
    public ManagerTests() => s_story = "";

    public void Dispose() => _stage.Dispose();

    private sealed class Cook : ManagerBase<Cook>
    {
        public static bool IsHungry;
        public static bool IsLate;
        public static Cook? Get => Instance;

        protected override bool OnPreInit()
        {
            s_story += "pre ";
            Assert.NotNull(Get); // asks for itself while it is being made
            return !IsHungry;
        }

        protected override bool OnPostInit()
        {
            s_story += "post ";
            return !IsLate;
        }

        protected override void OnRelease() => s_story += "release ";
    }

    [Fact]
    public void PhasesAreTriedAgainUntilTheySucceed()
    {
        (Cook.IsHungry, Cook.IsLate) = (true, true);
        // The first phase fails, so no instance is given out.
        Assert.Null(Cook.Get);
        Cook.IsHungry = false;
        // The first phase now passes and the second fails: the instance can be used but does not
        // count as inited.
        Assert.NotNull(Cook.Get);
        Assert.False(Cook.IsInited);
        Cook.IsLate = false;
        // Just the second phase is tried again, on the same object.
        var cook = Cook.Get;
        Assert.True(Cook.IsInited);
        Assert.Same(cook, Cook.Get);
        Cook.Release();
        // The second call finds nothing to release and adds no word.
        Cook.Release();
        Assert.NotSame(cook, Cook.Get);
        Assert.Equal("pre pre post post release pre post ", s_story);
    }

    private sealed class Guest : ManagerBase<Guest>
    {
        public static Guest? Get => Instance;

        /// <summary>
        /// Asks for another manager during release, which must not bring that one back to life.
        /// </summary>
        protected override void OnRelease() => s_story += Cook.Get is null ? "alone " : "served ";
    }

    [Fact]
    public void WhoIsReleasedStaysReleased()
    {
        _ = (Guest.Get, Cook.Get);
        Cook.Release();
        Guest.Release();
        // A revived Cook would have added a second "pre post" before "alone".
        Assert.Equal("pre post release alone ", s_story);

        _ = (Guest.Get, Cook.Get);
        Restart.Run();
        Assert.False(Cook.IsInited || Guest.IsInited);
    }

    /// <summary>
    /// Each switch takes out one part of the tag together with its dot; the brackets stay even when
    /// empty.
    /// </summary>
    [Theory]
    [InlineData(true, true, true, "[Corvane.Diner.Open] BEGIN | soup")]
    [InlineData(false, false, true, "[Open] BEGIN | soup")]
    [InlineData(false, false, false, "[] BEGIN | soup")]
    public void LinesCarryTheirTag(bool sign, bool className, bool funcName, string expected)
    {
        new LogClassPrinter("Diner", "13af32")
        {
            EnableCorvaneSign = sign,
            EnableClassName = className,
            EnableFuncName = funcName,
        }
            .GetFuncPrinter("Open")
            .Begin("soup");
        Assert.Equal(expected, _stage.Lines[^1].Text);
    }
}
