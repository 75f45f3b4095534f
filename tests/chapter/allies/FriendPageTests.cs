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
        Open(101).NormalisedPosition = Vector2.Zero;
        SceneObject.Find<AllyDetailPopupView>()!.OnClickClose();
        Stage.Play(2);
        Assert.Equal(1, Open(502).NormalisedPosition.Y, 0.01f);
    }

    private ScrollView Open(int friend)
    {
        AllyManagementManager.Loaded!.ViewController.ShowAllyDetailPopup(AllyManagementManager.GetAlly(friend)!, -1, isInfoOnly: false);
        Stage.Play(3);
        return SceneObject.Find<AllyDetailPopupView>()!.GetInChildren<ScrollView>()!;
    }
}
