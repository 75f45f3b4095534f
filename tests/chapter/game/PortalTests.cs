namespace Tallgrove.Tests.Game;

public sealed class PortalTests : ChapterFixture
{
    [Fact]
    public void NobodySetsSailInTheMiddleOfAFilm()
    {
        var portal = SceneObject.FindAll<Portal>(includeInactive: true).First();
        UserManager.DEV_SetLevel(21);
        Settle();
        ZoneManager.EnableNearZone(portal.Object.GetInParents<Zone>(includeInactive: true)?.ID ?? 8, false);
        Player.TryWarp(portal.Object.Position);
        Settle(static () => IsOffered && !MainScreen.IsHidden && !PopupManager.HasShowing);
        var hold = MainScreen.Hide();
        Stage.Play(0.3);
        Assert.False(IsOffered);
        hold.Expire();
        Stage.Play(0.3);
        Assert.True(IsOffered);
    }

    private static bool IsOffered => SceneObject.Find<PortalView>()?.Object.GetInChildren<Button>() is { Object.ActiveInHierarchy: true };
}
