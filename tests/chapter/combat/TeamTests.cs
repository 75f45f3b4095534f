/*
 * Puts friends beside the player and checks that they keep apart, stay on his side of a closed
 * gate, and keep their skills and their bite speed. Each test starts with Hunt, which equips the
 * friends with the given ids, walks the player to a living enemy and returns both. The test then
 * warps the friends, gives them a target or moves the player, and looks at positions while the
 * stage plays. Fights that must last heal the prey at every check.
 */
using System.Numerics;
using System.Reflection;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Combat;

/// <summary>Friends who fight side by side in the real chapter.</summary>
public sealed class TeamTests : ChapterFixture
{
    /// <summary>
    /// Least distance between the centres of two bodies; the checks ask for strictly more.
    /// </summary>
    private const float A_BODY = 1.5f;

    [Fact]
    public void FriendsWhoBiteTheSameOneDoNotStandInEachOther()
    {
        var (prey, friends) = Hunt(101, 103);
        foreach (var friend in friends)
        {
            // Both are put on the same point, so they start inside each other and have to part on
            // their way to the prey.
            friend.Warp(prey.Object.Position + new Vector3(0, 0, 8));
            friend.UpdateTarget(prey);
        }
        bool StandApart()
        {
            prey.RestoreHPAll();
            return friends.TrueForAll(friend => friend.IsInRange)
                && Vector3.Distance(friends[0].Object.Position, friends[1].Object.Position) > A_BODY;
        }
        Assert.True(Stage.PlayUntil(StandApart, 5), $"{Vector3.Distance(friends[0].Object.Position, friends[1].Object.Position)}");
    }

    [Fact]
    public void FriendsWhoRestDoNotStandInEachOtherOrInThePlayer()
    {
        var (_, friends) = Hunt(101, 102, 103, 201);
        Walk(Vector3.Zero, seconds: 5);
        foreach (var friend in friends)
            friend.Warp(Player.Object.Position);
        Stage.Play(4); // whoever was sent back to his place is there
        // Twenty looks at 0.2 seconds cover four seconds, and the distance must hold at each of
        // them. A friend is not compared with himself, as that distance is 0.
        for (var look = 0; look < 20; look++, Stage.Play(0.2))
            Assert.All(
                friends,
                friend =>
                    Assert.All(
                        friends.Append<CharacterBase>(Player),
                        other => Assert.True(other == friend || Vector3.Distance(friend.Object.Position, other.Object.Position) > A_BODY)
                    )
            );
    }

    /// <summary>Whether they run to their places or are put there, and without standing in him.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-5)]
    [InlineData(5)]
    public void FriendsStayOnThePlayersSideOfAClosedGate(float aside)
    {
        var (_, friends) = Hunt(101, 102, 103, 201, 202, 203);
        var gate = ZoneManager.GetUnlockCamTf(2)!.Position with { Y = 0 };
        // The direction from the origin to the gate, so the gate must not lie at the origin. With
        // way (0, 0, 1) and aside 5, the player starts 12 before the gate and 5 along x.
        var way = gate.Normalised();
        Walk(gate - way * 12 + Vector3.Cross(Vector3.UnitY, way) * aside);
        var stick = Player.CreateJoypadInputContext();
        stick.BeginControl();
        // The stick is pushed for at least 180 frames, then for up to 300 in all while a friend is
        // still out of place.
        for (var frame = 0; frame < 180 || frame < 300 && !friends.TrueForAll(IsWell); frame++, Stage.Frame()) // one may just step aside
            Taps.Push(stick, way);
        Assert.All(friends, friend => Assert.True(IsWell(friend)));
        // Checked again without a frame in between, so the places they are put in must be right at
        // once.
        friends.ForEach(static friend => friend.ResetFormation());
        Assert.All(friends, friend => Assert.True(IsWell(friend)));

        // The dot product is the distance along the way, 0 at the gate and negative on the
        // player's side. He himself starts at -12, and a friend may be between 1 and 20 before the
        // gate.
        bool IsWell(AllyUnit friend) =>
            Vector3.Dot(friend.Object.Position - gate, way) is > -20 and < -1
            && Vector3.Distance(friend.Object.Position, Player.Object.Position) > A_BODY;
    }

    /// <summary>Their breath and their song are over before the clip is.</summary>
    [Theory]
    [InlineData(502)]
    [InlineData(603)]
    public void AFriendUsesASkillAgainThatEndsByItsOwnTime(int id)
    {
        var (prey, friends) = Hunt(id);
        // Reads a private field by its name, so renaming it in AllyUnit breaks this test only when
        // it runs.
        var skills = (SkillController)
            typeof(AllyUnit).GetField("_skillController", BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(friends.Single())!;
        var (uses, wasUsing) = (0, false);
        bool HasUsedItThrice()
        {
            prey.RestoreHPAll();
            Player.RestoreHPAll();
            friends[0].UpdateTarget(prey);
            // Counts beginnings, not checks: using, using, idle, using makes two. With two skills,
            // a third use must repeat one of them.
            uses += skills.IsUsingSkill && !wasUsing ? 1 : 0;
            wasUsing = skills.IsUsingSkill;
            return uses == 3; // it has two
        }
        Assert.True(Stage.PlayUntil(HasUsedItThrice, 40), $"{uses} times");
    }

    /// <summary>The player has been this friend for a while.</summary>
    [Fact]
    public void WhoComesBackBitesAsFastAsBefore()
    {
        const int FRIEND = 101;
        AbilityManager.DEV_SetLevel(EAbilityCategory.Ancient, EAbilityType.Ancient_Ancient_Instinct, 10);
        var bite = Hunt(FRIEND).Friends[0].Object.GetInChildren<Animator>()!;
        // Takes the friend out and puts him back, while the animator fetched before is the one
        // that is checked.
        foreach (var isThere in new[] { false, true })
            SceneObject.Find<Chapter>()!.SetActiveAlly(FRIEND, isThere);
        Assert.Equal(1.1f, bite.GetFloat(AnimData.CreateFloat(EAnimType.AttackSpeed, 0).Hash), 0.001f);
    }

    private (EnemyCharacter Prey, List<AllyUnit> Friends) Hunt(params int[] team)
    {
        for (var i = 0; i < team.Length; i++)
        {
            // Slots count from 1, and each member needs an open one before the team is equipped.
            SaveDataManager.GetData<AllyManagementSaveData>()!.GetOrGenerateSlotSegment(i + 1).SetIsLocked(false);
            AllyManagementManager.TryAddAllyExp(team[i], 1, EEarnLocationType.free, null, -1, autoCollect: true, null);
        }
        AllyManagementManager.Loaded!.TryAutoEquipTeam();
        var prey = SceneObject
            .FindAll<EnemyCharacter>()
            .Where(static enemy => !enemy.IsDead && enemy.ZoneID == 1)
            .MinBy(static enemy => Vector3.Distance(enemy.Object.Position, Player.Object.Position))!;
        Walk(prey.Object.Position + new Vector3(3, 0, 0));
        var friends = SceneObject.FindAll<AllyUnit>();
        // Proves that the automatic choice took exactly this team. The ids found are sorted, so
        // callers must pass theirs in ascending order.
        Assert.Equal(team, friends.Select(static friend => friend.ID).Order());
        return (prey, friends);
    }
}
