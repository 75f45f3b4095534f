/*
 * Reads the quests as a web in which each may wait for others or for a level, and checks that none
 * asks for too much, repeats the one before or leaves the player idle. The constructor takes the
 * quests from the tables and the herds from the placement files of the world. Before follows the
 * conditions back to all earlier quests, and NewestZone derives from them how far the player has
 * come. MostInTime combines that with the herds to estimate what five minutes can bring. The tests
 * on waiting start from LastWaits, the quests that want a level and also wait for one.
 */
using System.Text.RegularExpressions;

namespace Tallgrove.Tests.Tables;

/// <summary>No quest leaves its player waiting or repeats itself, whatever he has just done.</summary>
public sealed partial class QuestTableTests : GameFixture
{
    /// <summary>
    /// In seconds. ComeBack divides it by the delay of the animal and drops the unfinished round: a
    /// herd of 3 that needs 40 seconds gives 3 * 7 = 21.
    /// </summary>
    private const int PATIENCE = 300;
    /// <summary>
    /// A level that takes more bites than this needs small deeds beside it. Bites are the required
    /// experience divided by the average of the normal animals in the newest zone: with 10 animals
    /// of 100 and 5 of 200, a level of 90000 takes 90000 * 15 / 2000 = 675 and is still short
    /// enough.
    /// </summary>
    private const int BITES_OF_TWO_VISITS = 700;
    /// <summary>
    /// Counted are quests that can be done anywhere and whose highest awaited level, their own or
    /// that of an earlier quest, is the level in question.
    /// </summary>
    private const int FEWEST_SMALL_DEEDS = 4;
    /// <summary>
    /// Compared with NewestZone, so it also covers quests that name no land but follow one that led
    /// there.
    /// </summary>
    private const int LAST_ZONE_BEFORE_THE_SEA = 8;
    /// <summary>
    /// The first quest to enter this zone marks the moment of sailing on.
    /// </summary>
    private const int FIRST_ZONE_BEYOND_THE_SEA = 11;

    /// <summary>
    /// Filled by Before, with the unique_id of a quest as key and everything that precedes it,
    /// directly or not, as value.
    /// </summary>
    private readonly Dictionary<int, HashSet<RenewalQuestData>> _before = [];
    private readonly List<RenewalQuestData> _quests;
    /// <summary>
    /// One entry for each group placed in the world, so an animal can occur several times, even in
    /// the same zone.
    /// </summary>
    private readonly List<Herd> _herds;

    public QuestTableTests()
        : base(Load)
    {
        _quests = [.. DataBase.GetValues<RenewalQuestData>()];
        // Animals that do not come back by themselves are left out. The zone is the one the group
        // stands in, which need not be the animal's own ZoneID, and a group without a count is a
        // single animal. A type that the enum does not know makes Parse throw, and every test here
        // fails.
        _herds =
        [
            .. from file in Directory.EnumerateFiles(Path.Combine(Assets.Folder, "World/EnemyPlacement"), "*.object.xml")
            from match in Group().Matches(File.ReadAllText(file))
            let animal = StaticsEnemyUnit.GetDataByType(Enum.Parse<EEnemyType>(match.Groups["type"].Value))
            where animal.CanAutoRegen
            select new Herd(
                animal,
                int.Parse(match.Groups["zone"].Value),
                match.Groups["count"].Value is { Length: > 0 } count ? int.Parse(count) : 1
            ),
        ];
    }

    /// <summary>Some animals of one kind in one place.</summary>
    private sealed record Herd(EnemyUnitDef Animal, int Zone, int Count)
    {
        /// <summary>How many more there are while he waits, if he has just bitten them all.</summary>
        public int ComeBack => Count * (int)(PATIENCE / Animal.GenDelaySec);
    }

    /// <summary>
    /// Goals that time does not limit get int.MaxValue from MostInTime and so cannot be reported.
    /// </summary>
    [Fact]
    public void FiveMinutesAreEnough() =>
        Complaints.None(
            from quest in _quests
            let most = MostInTime(quest)
            where quest.completion_cond_count > most
            select $"quest {quest.unique_id} wants {quest.completion_cond_count} x {(EGlobalEventType)quest.completion_cond_type} "
                + $"{quest.completion_cond_param}, but five minutes may bring only {most}: ask for fewer, "
                + "let more live there, or take out count_since_activation, so that earlier ones count"
        );

    /// <summary>Who has just bitten seventy snacks does not want to read that he is to bite seventy snacks. Levels count on.</summary>
    [Fact]
    public void NoQuestIsFollowedAtOnceByOneForTheSame() =>
        Complaints.None(
            from quest in _quests
            where
                quest.completion_cond_type != (int)EGlobalEventType.LevelUp
                && Conditions(quest).All(static condition => condition.ConditionType == EGlobalEventType.CompleteQuest)
            from last in Before(quest)
            where
                last.completion_cond_type == quest.completion_cond_type
                && last.completion_cond_param == quest.completion_cond_param
                && Before(quest).Count == Before(last).Count + 1 // nothing else has to be done between them
            select $"quest {quest.unique_id} wants {(EGlobalEventType)quest.completion_cond_type} {quest.completion_cond_param} right "
                + $"after quest {last.unique_id}, which wanted that, too: let it want something else, or let another quest come between"
        );

    /// <summary>
    /// Nothing else is left to do until that level, which takes more than one visit: there are some to search for, and beside them some
    /// that can be done anywhere.
    /// </summary>
    [Fact]
    public void WhileALandWaitsForALevelOneDeedFollowsAnother() =>
        Complaints.None(
            from wait in LastWaits
            let deeds = _quests.Where(quest => quest != wait && LevelFor(quest) == LevelFor(wait)).ToList()
            from deed in deeds
            from other in deeds
            where
                deed.unique_id < other.unique_id
                && CanBeDoneAnywhere(deed) == CanBeDoneAnywhere(other)
                && !Before(deed).Contains(other)
                && !Before(other).Contains(deed)
            select $"quests {deed.unique_id} and {other.unique_id} both begin with level {LevelFor(wait)}, and are done long before quest "
                + $"{wait.unique_id}: let one wait for the other"
        );

    /// <summary>Both the level and the deeds take bites: so they last for slow players as for fast ones.</summary>
    [Fact]
    public void WhileALandWaitsForALongLevelThereIsAlwaysASmallDeed() =>
        Complaints.None(
            from wait in LastWaits
            let level = LevelFor(wait)
            let herds = _herds.Where(herd => herd.Zone == NewestZone(wait) && herd.Animal.Rarity == EEnemyRarityType.Normal).ToList()
            let bites = (long)DataBase.GetValues<LevelUpData_Exp>().First(row => row.level == level).require_exp
                * herds.Sum(static herd => herd.Count)
                / herds.Sum(static herd => herd.Count * herd.Animal.Exp)
            where bites > BITES_OF_TWO_VISITS
            let deeds = _quests.Count(quest => CanBeDoneAnywhere(quest) && Before(quest).Append(quest).Max(LevelFor) == level)
            where deeds < FEWEST_SMALL_DEEDS
            select $"level {level} takes {bites} bites, and with it begin only {deeds} small deeds that can be done anywhere: until quest "
                + $"{wait.unique_id} is done, the player has nothing else to do"
        );

    /// <summary>Who sails on without having done them may come back weeks later, when 6000 of meat are a single bite.</summary>
    [Fact]
    public void WhatMayBeLeftOnTheFirstShoreGrowsWithThePlayer()
    {
        // First throws if no quest enters that zone. What is missing from Before(sailing) can be
        // left undone when the player sails.
        var sailing = _quests.First(static quest =>
            quest.completion_cond_type == (int)EGlobalEventType.EnterZone && quest.completion_cond_param == FIRST_ZONE_BEYOND_THE_SEA
        );
        // Looks at fixed sums of meat or amber alone; rewards of other types or in other
        // currencies pass.
        Complaints.None(
            from quest in _quests
            where
                NewestZone(quest) == LAST_ZONE_BEFORE_THE_SEA
                && !Before(sailing).Contains(quest)
                && quest is { reward_type: (int)ERewardType.Currency, reward_param: (int)ECurrencyType.Meat or (int)ECurrencyType.Amber }
            select $"quest {quest.unique_id} pays {quest.reward_value} {(ECurrencyType)quest.reward_param} even to somebody who comes back "
                + "for it: let it pay a group of CurrencyDynamicAmountData"
        );
    }

    /// <summary>After each of them the way goes on to another land.</summary>
    private IEnumerable<RenewalQuestData> LastWaits =>
        _quests.Where(static quest => quest.completion_cond_type == (int)EGlobalEventType.LevelUp && LevelFor(quest) > 0);

    /// <summary>
    /// Splits the deeds of a level in two kinds, so that two quests are asked to wait for each
    /// other only if both are of the same kind. It also decides what counts as a small deed.
    /// </summary>
    private static bool CanBeDoneAnywhere(RenewalQuestData quest) =>
        (EGlobalEventType)quest.completion_cond_type
            is EGlobalEventType.Kill
                or EGlobalEventType.PlayerCargo_BecameFull
                or EGlobalEventType.EggHatcher_Enter
                or EGlobalEventType.Collect_SpecificCurrency;

    /// <summary>
    /// Estimates how often the goal can be reached within PATIENCE by a player who has just cleared
    /// the place. A quest that wants more than this is reported.
    /// </summary>
    private long MostInTime(RenewalQuestData quest)
    {
        // What param means depends on the goal: a zone for Kill_EnemyInZone, the lowest rarity for
        // Kill_RareOrHigher, an animal for Kill_SpecificEnemy and a currency for the two Collect
        // goals.
        var (goal, param, newest) = ((EGlobalEventType)quest.completion_cond_type, quest.completion_cond_param, NewestZone(quest));
        // Where earlier deeds count, animals already there are added. If a quest wants 8 of an
        // animal, an earlier one wanted 5, and one herd of 3 does not return in time, the result
        // is max(0, 3 + 5) = 8, which is enough. With count_since_activation it would be 0. Rare
        // animals in older zones count at least once each, as they may still stand there. For
        // boxes the longest cool_time is used, which gives the most careful figure.
        return goal switch
        {
            EGlobalEventType.Kill => _herds.Where(herd => herd.Zone == newest).Sum(static herd => herd.ComeBack),
            EGlobalEventType.Kill_EnemyInZone => _herds.Where(herd => herd.Animal.ZoneID == param).Sum(static herd => herd.ComeBack),
            EGlobalEventType.Kill_EvoEnemy => Near()
                .Where(static herd =>
                    herd.Animal.EnemyType is EEnemyType.Evolution_Stone_Armadilo_1 or EEnemyType.Evolution_Stone_Armadilo_2
                )
                .Sum(static herd => herd.ComeBack),
            EGlobalEventType.Kill_RareOrHigher => Near()
                .Where(herd => (int)herd.Animal.Rarity >= param)
                // the newest boss has just been beaten
                .Sum(herd => herd.Zone == newest ? herd.ComeBack : Math.Max(herd.ComeBack, herd.Count)),
            EGlobalEventType.Kill_SpecificEnemy => _herds
                .Where(herd => (int)herd.Animal.EnemyType == param)
                .Sum(herd => quest.count_since_activation ? herd.ComeBack : Math.Max(herd.ComeBack, herd.Count + BeatenBefore(quest))),
            EGlobalEventType.Collect or EGlobalEventType.Collect_SpecificCurrency => _herds
                .Where(herd => herd.Zone == newest)
                .Sum(herd => (long)herd.ComeBack * Drops(herd.Animal)),
            EGlobalEventType.OpenBox => PATIENCE / DataBase.GetValues<CreateFieldTreasureBoxData>().Max(static row => row.cool_time),
            EGlobalEventType.FieldEgg_PickUp => 1,
            _ => int.MaxValue,
        };

        // What one animal yields of the wanted currency, or 0 if it drops none; other drops are
        // passed over.
        long Drops(EnemyUnitDef animal) =>
            animal
                .DropItemGroup!.Self!.Where(item => item.Type == CurrencyKind.Of((ECurrencyType)param).Drop)
                .Sum(static item => (long)item.TotalValue);
        // Zones up to the newest one, but of its chapter alone: a lower id in another chapter does
        // not count as near.
        IEnumerable<Herd> Near() =>
            _herds.Where(herd => herd.Zone <= newest && StaticsZone.Get(herd.Zone)!.Chapter == StaticsZone.Get(newest)!.Chapter);
    }

    /// <summary>An earlier quest has asked for so many.</summary>
    private int BeatenBefore(RenewalQuestData quest) =>
        _quests
            .Where(other =>
                other.completion_cond_type == quest.completion_cond_type
                && other.completion_cond_param == quest.completion_cond_param
                && other.completion_cond_count < quest.completion_cond_count
            )
            .Select(static other => other.completion_cond_count)
            .DefaultIfEmpty()
            .Max();

    /// <summary>Where the quest, or one that had to be done before, has led its player.</summary>
    private int NewestZone(RenewalQuestData quest) =>
        Before(quest)
            .Append(quest)
            .Max(static one => QuestHelper.GetLand((EGlobalEventType)one.completion_cond_type, one.completion_cond_param)?.ID ?? 1);

    /// <summary>All that had to be done before the quest.</summary>
    private HashSet<RenewalQuestData> Before(RenewalQuestData quest)
    {
        // Each quest is worked out once and then taken from _before. The entry is written only
        // after the earlier quests are done, so quests that wait for each other in a circle would
        // recurse until the stack overflows.
        if (!_before.TryGetValue(quest.unique_id, out var before))
        {
            // A condition that names a quest which does not exist makes First throw.
            var awaited =
                from condition in Conditions(quest)
                where condition.ConditionType == EGlobalEventType.CompleteQuest
                select _quests.First(other => other.unique_id == condition.Param);
            // If quest 3 waits for 2 and 2 for 1, Before(2) is {1} and Before(3) is {1, 2}. The
            // set keeps a quest once, even if several ways lead to it, which the comparison of
            // counts in NoQuestIsFollowedAtOnceByOneForTheSame relies on.
            _before[quest.unique_id] = before = [.. awaited.SelectMany(other => Before(other).Append(other))];
        }
        // This is the stored set itself, so callers must not change it; Append leaves it as it is.
        return before;
    }

    /// <summary>0: it waits for none.</summary>
    private static int LevelFor(RenewalQuestData quest) =>
        Conditions(quest).FirstOrDefault(static condition => condition.ConditionType == EGlobalEventType.LevelUp)?.Count ?? 0;

    /// <summary>
    /// A quest whose group is not in the table has no conditions: it waits for nothing, and
    /// LevelFor gives 0.
    /// </summary>
    private static IEnumerable<QuestConditionDef> Conditions(RenewalQuestData quest) =>
        StaticsQuestCondition.GetGroup(quest.activation_cond_group) ?? Enumerable.Empty<QuestConditionDef>();

    /// <summary>
    /// Type, zone and count have to follow one another in this order with single spaces. The count
    /// is optional, and its group is empty where it is missing, which the constructor reads as 1.
    /// </summary>
    [GeneratedRegex("""<EnemyGroup _type="(?<type>\w+)" _zoneID="(?<zone>\d+)"(?: _count="(?<count>\d+)")?""")]
    private static partial Regex Group();
}
