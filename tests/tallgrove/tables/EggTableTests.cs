/*
 * Compares the rows of the egg tables with one another: the odds players read with the weights,
 * rewards with their lines of odds, and pity and bonus rows with what can be given. Each test is a
 * query that selects a sentence for every faulty row, so an empty result passes. Rows are joined
 * by id and group columns, which Int reads.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Tables;

/// <summary>What players read about eggs is what they get.</summary>
public class EggTableTests
{
    private static readonly JsonObject[] s_rewards = Table.All["GachaRewardData"].Rows;

    /// <summary>
    /// A missing or null column counts as 0. Rows without a group therefore belong together, and a
    /// missing amount fails the checks for at least 1.
    /// </summary>
    private static int Int(JsonObject row, string column) => row[column]?.GetValue<int>() ?? 0;

    /// <summary>Rounded as it is written: 0.5% stands for more than 0.45 and less than 0.55.</summary>
    [Fact]
    public void TheOddsAreThoseOfTheWeights()
    {
        // A weight of 5 in a bundle of 1000 gives 0.5. "0.5%" has four characters with the point
        // at index 1, so 4 - 2 - 1 = 1 decimal is kept and the texts agree. They must match to the
        // letter: where "1%" is right, "1.0%" is refused.
        Complaints.None(
            from line in Table.All["GachaProbData"].Rows
            let reward = s_rewards.First(row => Int(row, "id") == Int(line, "reward_id"))
            let bundle = s_rewards.Where(row =>
                Alike(row, reward, "group") && Alike(row, reward, "ab_test_group") && Alike(row, reward, "bundle_group")
            )
            let share = 100.0 * Int(reward, "prob") / bundle.Sum(row => Int(row, "prob"))
            let written = line["prob"]!.ToString()
            let decimals = written.Contains('.') ? written.Length - 2 - written.IndexOf('.') : 0
            where Math.Round(share, decimals).ToString(CultureInfo.InvariantCulture) + "%" != written
            select $"GachaProbData {line["id"]}: {written} should be {share}%"
        );

        static bool Alike(JsonObject a, JsonObject b, string column) => Int(a, column) == Int(b, column);
    }

    [Fact]
    public void EveryRewardOfAnEggHasItsLine()
    {
        // A line counts if it names both the egg's probability group and the reward; the same
        // reward listed for another group does not help.
        Complaints.None(
            from egg in Table.All["GachaEggData"].Rows
            from reward in s_rewards
            where
                Int(reward, "group") == Int(egg, "gacha_info_group")
                && !Table
                    .All["GachaProbData"]
                    .Rows.Any(line => Int(line, "group_id") == Int(egg, "prob_group_id") && Int(line, "reward_id") == Int(reward, "id"))
            select $"egg {egg["id"]}: GachaProbData says nothing of reward {reward["id"]}"
        );
    }

    [Fact]
    public void PromisesAndBonusesCanBeKept()
    {
        // The promised group needs at least one reward with a weight above 0, or nothing could be
        // drawn from it.
        Complaints.None(
            from pity in Table.All["GachaPityData"].Rows
            where
                Int(pity, "pity_count") < 1
                || !s_rewards.Any(row => Int(row, "group") == Int(pity, "reward_group_id") && Int(row, "prob") > 0)
            select $"GachaPityData {pity["id"]} promises nothing"
        );
        // Equal bounds are allowed: they make a fixed amount or price.
        Complaints.None(
            from name in (string[])["GachaBonusRewardData", "ExtraGachaBonusRewardData"]
            from row in Table.All[name].Rows
            where
                Int(row, "reward_count_min") < 1
                || Int(row, "reward_count_max") < Int(row, "reward_count_min")
                || Int(row, "cost_gem_min") < 1
                || Int(row, "cost_gem_max") < Int(row, "cost_gem_min")
            select $"{name} {row["id"]}: amounts or prices do not fit"
        );
    }
}
