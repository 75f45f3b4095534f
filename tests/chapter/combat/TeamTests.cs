using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Combat;

/// <summary>Friends who fight side by side in the real chapter.</summary>
public sealed class TeamTests : ChapterFixture
{
    private const float A_BODY = 1.5f;

    [Fact]
    public void FriendsWhoBiteTheSameOneDoNotStandInEachOther()
    {
        var cave = SaveDataManager.GetData<AllyManagementSaveData>()!;
        foreach (var (order, id) in ((int, int)[])[(1, 101), (2, 103)])
        {
            cave.GetOrGenerateSlotSegment(order).SetIsLocked(false);
            AllyManagementManager.TryAddAllyExp(id, 1, EEarnLocationType.free, null, -1, autoCollect: true, null);
        }
        AllyManagementManager.Loaded!.TryAutoEquipTeam();
        var prey = SceneObject.FindAll<EnemyCharacter>().Where(static enemy => !enemy.IsDead && enemy.ZoneID == 1).MinBy(static enemy => Vector3.Distance(enemy.Object.Position, Player.Object.Position))!;
        Walk(prey.Object.Position + new Vector3(3, 0, 0));
        var friends = SceneObject.FindAll<AllyUnit>();
        Assert.Equal(2, friends.Count);
        foreach (var friend in friends)
        {
            friend.Warp(prey.Object.Position + new Vector3(0, 0, 8));
            friend.UpdateTarget(prey);
        }
        Assert.True(Stage.PlayUntil(() =>
        {
            prey.RestoreHPAll();
            return friends.TrueForAll(friend => friend.IsInRange) && Vector3.Distance(friends[0].Object.Position, friends[1].Object.Position) > A_BODY;
        }, 5), $"{Vector3.Distance(friends[0].Object.Position, friends[1].Object.Position)}");
    }
}
