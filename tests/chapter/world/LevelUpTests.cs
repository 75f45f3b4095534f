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
            var presents = Enumerable
                .Range(2, level - 1)
                .SelectMany(StaticsLevelUpReward.GetRewards)
                .Where(static reward => reward is { RewardType: ELevelUpReward.GameCurrency, RewardID: (int)ECurrencyType.Amber })
                .Sum(static reward => reward.Amount);
            Assert.InRange(told, presents, presents + 30); // quests pay, too
            Assert.Equal(told, ECurrencyType.Amber.GetCurrency());
        }
        Settle(static () => SceneObject.FindAll<TreasureBoxObject>().Exists(static box => box.Name == "Box_LevelUp"));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void ALevelThatIsFullAlreadyFollowsTheFirst()
    {
        // what one takes is lost on the way
        UserManager.Exp = 2 * DataBase.GetValues<LevelUpData_Exp>().First(static row => row.level == 2).require_exp;
        Assert.Equal((2, 1), (UserManager.Level, UserManager.LevelData.Percent));
        Settle(static () => GameManager.CurrentStateKey == GameManagerStateType.LevelUp);
        Settle();
        Assert.True(Stage.PlayUntil(static () => UserManager.Level == 3, 10));
    }

    /// <summary>Else its presents lie over a film, and nobody sees how he grows.</summary>
    [Fact]
    public void WhatWaitsForItsTurnComesAfterBothOfTwoLevels()
    {
        Settle(static () => FieldAttention.IsFree && FieldAttention.HeldBy.Length == 0);
        UserManager.Exp = 2 * DataBase.GetValues<LevelUpData_Exp>().First(static row => row.level == 2).require_exp;
        var celebrated = 0;
        GlobalScheduler.ScheduleLook(
            () => celebrated = EventCollector.GetEventCount(EGlobalEventType.LevelUp),
            static () => true,
            ESchedulePriority.High
        );
        Settle(() => celebrated > 0);
        Assert.Equal(3, celebrated);
    }

    /// <summary>A film runs, or the player lies on the ground, and the game is closed before play goes on.</summary>
    [Fact]
    public void ALevelThatNobodyCouldShowIsCelebratedAfterTheNextStartAndOnlyOnce()
    {
        UserManager.SetLevelUpSequenceDeferred(true);
        UserManager.Exp += UserManager.LevelData.MaxExp;
        Stage.Play(1);
        var present = StaticsLevelUpReward.GetRewards(2).First(static reward => reward.RewardType == ELevelUpReward.GameCurrency);
        var currency = (ECurrencyType)present.RewardID;
        var before = currency.GetCurrency();
        Again(); // plays on until everything has been celebrated
        var paid = currency.GetCurrency();
        Assert.True(paid >= before + present.Amount, $"{before} before, {paid} after"); // quests pay, too
        Again();
        Assert.Equal(paid, currency.GetCurrency());
        Complaints.None(Stage.Errors);
    }
}
