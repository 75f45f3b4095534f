using System.Numerics;
using System.Text.Json.Nodes;

namespace Tallgrove.Tests.Combat;

/// <summary>
/// Each boss against somebody as strong as players are who come to it. Whoever adds one writes no test, only how strong players are in a
/// new land.
/// </summary>
public sealed class BossBoundsTests : IDisposable
{
    private const int FIRST_BEYOND_THE_SEA = 11;
    private const float STEP = 1f / 30;
    private const float SPEED = 8;
    private const float REACTION = 0.4f;
    private const float LONGEST = 200;
    private const float ARRIVAL = 12;

    /// <param name="Bites">What he bites off a boss in a second while he is in reach.</param>
    /// <param name="Health">With his armour.</param>
    /// <param name="Heals">A second.</param>
    private readonly record struct Strength(float Bites, float Health, float Heals = 0);

    private enum Player
    {
        StepsAside,
        MindsEverySecondMark,
        StandsStill,
    }

    private readonly record struct Outcome(bool IsWon, double Seconds, float Lost)
    {
        public override string ToString() =>
            $"{(IsWon ? "wins" : "loses")} after {Seconds:0} s, at the worst moment without {Lost:0 %} of his health";
    }

    /// <summary>By land, as `tests/long -- bosses` and `days` tell them.</summary>
    private static readonly Dictionary<int, Strength> s_strengths = new()
    {
        [1] = new(24, 46),
        [2] = new(75, 194),
        [3] = new(300, 546),
        [4] = new(605, 990),
        [5] = new(1700, 2700),
        [6] = new(3750, 6200),
        [7] = new(6000, 6700),
        [8] = new(11800, 10600),
        [11] = new(27600, 16600, 46),
        [12] = new(37000, 19000, 63),
        [13] = new(78000, 37300, 240),
        [14] = new(240000, 87000, 440),
        [15] = new(295000, 125000, 1000),
        [16] = new(490000, 230000, 1480),
        [17] = new(790000, 370000, 3560),
        [18] = new(2340000, 710000, 9900),
        [19] = new(3900000, 1340000, 20000),
    };

    private readonly Arena _arena = new();

    public void Dispose() => _arena.Dispose();

    private static IEnumerable<JsonNode> Rows(EEnemyRarityType rarity) =>
        Tables.Table.All["EnemyUnitData"].Rows.Where(row => (int?)row["rarity"] == (int)rarity);

    [Fact]
    public void EveryBossIsAFightThatIsWon()
    {
        var complaints = new List<string>();
        foreach (var row in Rows(EEnemyRarityType.Champion))
        {
            var (land, name) = ((int)row["zone_id"]!, $"{row["name"]} of land {row["zone_id"]}");
            if (!s_strengths.ContainsKey(land))
            {
                complaints.Add($"{name}: how strong is a player there? `tests/long -- bosses zone={land}` tells it for the table above");
                continue;
            }
            var isBeyond = land >= FIRST_BEYOND_THE_SEA;
            var careful = Fight(row, Player.StepsAside);
            var usual = Fight(row, Player.MindsEverySecondMark);
            var still = Fight(row, Player.StandsStill);
            if (careful is not { IsWon: true, Lost: < 0.6f } || careful.Seconds < (isBeyond ? 35 : 15) || careful.Seconds > 65)
                complaints.Add($"{name}: who steps aside {careful}");
            if (!usual.IsWon)
                complaints.Add($"{name}: who minds every second mark {usual}");
            if (still.Lost < (isBeyond ? 0.6f : 0.3f))
                complaints.Add($"{name}: who stands in every mark {still}");
        }
        Complaints.None(complaints);
    }

    /// <summary>
    /// By whoever finds them before anybody speaks of them: with the few upgrades that he has, and with all that a video pays.
    /// </summary>
    [Theory]
    [InlineData(18, 38)]
    [InlineData(32, 64)]
    public void TheFirstGreatOnesAreFeltAndBeaten(float bites, float health)
    {
        var complaints = new List<string>();
        var rows = Rows(EEnemyRarityType.Champion).Concat(Rows(EEnemyRarityType.Elite)).Where(static row => (int)row["zone_id"]! == 1);
        foreach (var row in rows)
        {
            foreach (var player in Enum.GetValues<Player>())
            {
                var fight = Fight((EEnemyType)(int)row["type"]!, new Strength(bites, health), row, player);
                var isFelt = player != Player.StandsStill || fight.Lost >= 0.05f;
                if (!isFelt || fight is not { IsWon: true, Seconds: > 8 and < 35 })
                    complaints.Add($"{row["name"]}: {player} {fight}");
            }
        }
        Complaints.None(complaints);
    }

    [Fact]
    public void ElitesBeyondTheSeaCostSomething()
    {
        var complaints = new List<string>();
        foreach (var row in Rows(EEnemyRarityType.Elite).Where(static row => (int)row["zone_id"]! >= FIRST_BEYOND_THE_SEA && Fights(row)))
            if (Fight(row, Player.StandsStill) is var fight && fight is not { IsWon: true, Seconds: > 8 and < 30, Lost: > 0.1f })
                complaints.Add($"{row["name"]} of land {row["zone_id"]}: who stands in every mark {fight}");
        Complaints.None(complaints);
    }

    /// <summary>They come where the player has come to, and are a little weaker than the elites there.</summary>
    [Fact]
    public void LostGuestsBeyondTheSeaAreNoSnack()
    {
        var complaints = new List<string>();
        var figures = Tables.Table.All["SuddenEnemyStatData"].Rows.ToDictionary(static row => (int)row["id"]!);
        foreach (var row in Tables.Table.All["SuddenEnemyData"].Rows.Where(static row => (int)row["max_stage"]! >= FIRST_BEYOND_THE_SEA))
        {
            var (strength, figure) = (s_strengths[(int)row["max_stage"]!], figures[(int)row["stat_id"]!]);
            var fight = Fight((EEnemyType)(int)row["type"]!, strength, figure, Player.StandsStill);
            if (fight is not { IsWon: true, Seconds: > 6 and < 30, Lost: > 0.05f })
                complaints.Add($"guest {row["id"]} in land {row["max_stage"]}: who stands in every mark {fight}");
        }
        Complaints.None(complaints);
    }

    /// <summary>Some only run away.</summary>
    private static bool Fights(JsonNode row) =>
        EnemyPresetBundles.Get((EEnemyType)(int)row["type"]!)!.Presets![0].StateConfigSet.ContainsKey(EEnemyMainStateType.Combat);

    private Outcome Fight(JsonNode row, Player player) =>
        Fight((EEnemyType)(int)row["type"]!, s_strengths[(int)row["zone_id"]!], row, player);

    private Outcome Fight(EEnemyType boss, Strength strength, JsonNode figures, Player player)
    {
        var (me, health, lost) = (_arena.Player, (float)figures["hp"]!, 0f);
        me.Stats[EStatType.MaxHP] = strength.Health;
        _arena.Meet(boss, EnemyPresetBundles.Get(boss), ARRIVAL);
        _arena.Enemy.Stats[EStatType.Damage_Min] = (float)figures["min_damage"]!;
        _arena.Enemy.Stats[EStatType.Damage_Max] = (float)figures["max_damage"]!;
        var (begin, healsAt, isMarked, sawMarkAt, marks) = (Time.Now, Time.Now, false, 0d, 0);
        for (; health > 0 && !me.IsDead && Time.Now < begin + LONGEST; _arena.Stage.Frame(STEP))
        {
            _arena.Mind.Update();
            lost = MathF.Max(lost, 1 - me.RemainHPRatio);
            var way = (_arena.Enemy.Object.Position - me.Object.Position) with { Y = 0 };
            var isInReach = way.Length() < Duel.ReachOf(boss);
            if (isInReach && health == (float)figures["hp"]!)
                _arena.Mind.DoEvent(EEnemyEvent.Damaged); // some only fight when they are bitten
            for (; Time.Now > healsAt; healsAt++)
                me.RestoreHP((int)(me.HP + strength.Heals));
            if (isInReach)
                health -= strength.Bites * STEP;
            if (isMarked != (isMarked = _arena.IsMarked(me.Object.Position)) && isMarked)
                (sawMarkAt, marks) = (Time.Now, marks + 1);
            var minds = player == Player.StepsAside || player == Player.MindsEverySecondMark && marks % 2 == 0;
            if (isMarked && minds && Time.Now > sawMarkAt + REACTION)
                _arena.WalkOutOfMarks();
            else if (!isInReach && !(minds && _arena.IsMarked(me.Object.Position + Vector3.Normalize(way))))
                me.Object.Position += Vector3.Normalize(way) * (SPEED * STEP);
        }
        return new Outcome(health <= 0, Time.Now - begin, lost);
    }
}
