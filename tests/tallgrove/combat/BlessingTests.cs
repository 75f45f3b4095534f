/*
 * Plays the buff effect on four allies for three rounds and checks shortly after each start that
 * every one of them carries an effect object. The eight seconds after that leave time for the
 * effects to end before the next round.
 */
using System.Numerics;

namespace Tallgrove.Tests.Combat;

public sealed class BlessingTests : Progress.GrowthFixture
{
    /// <summary>The glow goes back to its pool by itself, and is another's then.</summary>
    [Fact]
    public void EachOfATeamGlowsEachTime()
    {
        EffectPool.Init();
        Fighter[] team = [.. Enumerable.Range(0, 4).Select(static i => Fighter.Stand(new Vector3(i * 5, 0, 0), ECharacterType.Ally))];
        for (var round = 1; round <= 3; round++)
        {
            foreach (var one in team)
                one.PlayBuffEffect();
            Stage.Play(0.1);
            Assert.Equal(team.Length, team.Count(static one => one.Object.GetAllInChildren<EffectObject>().Count > 0));
            Stage.Play(8);
        }
    }
}
