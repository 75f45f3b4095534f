/*
 * Brings about two things that come unasked, then tries again to show that no second one follows.
 * The review test counts questions in its own Store; the patch note test ages the saved version
 * and runs Release and PreInit in place of a restart.
 */
using System.Reflection;

namespace Tallgrove.Tests.Services;

/// <summary>What comes by itself, and only once.</summary>
public sealed class OnceTests : Game.ChapterFixture
{
    private sealed class Store : IReviewService
    {
        public int Questions { get; private set; }

        public void Ask() => Questions++;
    }

    [Fact]
    public void TheStoreAsksOnceAndWhenThePlayerHasSeenEnough()
    {
        var store = new Store();
        Phone.Reviews = store;
        EventCollector.AddEventCount(EGlobalEventType.GatherStone, 3);
        Assert.False(InappReviewHelper.TryShow()); // too small
        UserManager.DEV_SetLevel(12);
        Assert.True(InappReviewHelper.TryShow());
        Assert.False(InappReviewHelper.TryShow());
        Assert.Equal(1, store.Questions);
    }

    [Fact]
    public void AfterAnUpdateThePatchNotesComeOnce()
    {
        Settle();
        UserManager.DEV_SetLevel(5);
        var read = SaveDataManager.GetData<PatchNoteSaveData>()!;
        // The field is private and found by its name as text, so renaming it makes this line throw
        // instead of failing to compile.
        typeof(PatchNoteSaveData).GetField("_lastShownVersion", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(read, "0.9");
        PatchNoteManager.Release();
        PatchNoteManager.PreInit(); // as at the next start
        Settle(() => read.HasShownForCurrentVersion);

        PatchNoteManager.Release();
        PatchNoteManager.PreInit();
        Stage.Play(5);
        Assert.False(CommonGuideManager.IsShowingGuideTextPopup);
    }
}
