/*
 * Leaves the chapter in the middle of a level-up celebration and checks that the Amber presents
 * are still paid in full. It does so for a single level and then for several gained at once. A
 * counter on the currency event is compared with the reward table and the balance, and the
 * treasure box must be there at the end.
 */
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.World;

public sealed class LevelUpTests : ChapterFixture
{
    /// <summary>The chapter is left in the middle. Levels that have come while nobody could show them are celebrated next.</summary>
    [Fact]
    public void ACelebrationThatIsCutShortHandsEverythingOver()
    {
        var told = 0;
        CurrencyManager.OnAddCurrencyAmount += (currency, change) => told += currency == ECurrencyType.Amber ? change : 0;
        foreach (var level in (int[])[2, 10])
        {
            while (UserManager.Level < level)
                UserManager.Exp += UserManager.LevelData.MaxExp;
            Settle(static () => GameManager.CurrentStateKey == GameManagerStateType.LevelUp);
            SceneSelector.ChangeScene(SceneSelector.EScene.Chapter1);
            Stage.Play(1);
            // Range takes a count, so for level 10 it gives 2 to 10. The sum starts at 2 in both
            // rounds because told is not reset.
            var presents = Enumerable.Range(2, level - 1).SelectMany(StaticsLevelUpReward.GetRewards)
                .Where(static reward => reward is { RewardType: ELevelUpReward.GameCurrency, RewardID: (int)ECurrencyType.Amber }).Sum(static reward => reward.Amount);
            Assert.InRange(told, presents, presents + 30); // quests pay, too
            Assert.Equal(told, ECurrencyType.Amber.GetCurrency());
        }
        Settle();
        Assert.Contains(SceneObject.FindAll<TreasureBoxObject>(), static box => box.Name == "Box_LevelUp");
        Assert.Empty(Stage.Errors);
    }
}
