/*
 * Sends the funnel and tutorial steps, both built by Begin with step, detail, attack power and
 * status; the funnel adds the equipped allies.
 */
using System.Globalization;

namespace Tallgrove.Analytics;

public static partial class AnalyticsHelper
{
    /// <summary>The first steps, with what the player has by then.</summary>
    public static class FunnelMeaningful
    {
        /// <summary>
        /// Handed to AddStatus to pair its keys with the spellings these events use. The level-up
        /// report has its own, different table.
        /// </summary>
        private static readonly Dictionary<string, string> s_spelling = new()
        {
            ["special_talentLV"] = "special_talentLv",
            ["purple_amber_upgrade_count"] = "purple_amber_upgrade_cnt",
            ["special_upgrade_count"] = "special_upgrade_cnt",
        };

        internal static void SendFunnelByMeaningfulEvent(int step, string detail, bool isNew) =>
            Begin("funnel", step, detail, isNew).AddEquippedAllyParams().Send();

        internal static void SendTutorialByMeaningfulEvent(int step, string detail, bool isNew) =>
            Begin("tutorial", step, detail, isNew).Send();

        /// <summary>
        /// The step goes out as text, 3 as "3" in any culture. For a new player the power is 0 and
        /// StatCalculator is not asked.
        /// </summary>
        private static Event Begin(string name, int step, string detail, bool isNew) =>
            Meaningful(name)
                .Add("step", step.ToString(CultureInfo.InvariantCulture))
                .Add("detail", detail)
                .Add("player_attack_power", isNew ? 0 : (long)StatCalculator.CalculateCombatPower())
                .AddStatus(s_spelling, isNew);
    }
}
