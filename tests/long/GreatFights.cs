namespace Tallgrove.Tests.Long;

/// <summary>Tells how somebody fares who fights a boss as he comes by, and whether one of them is too strong for him.</summary>
internal sealed class GreatFights
{
    private const double LONGEST_PAUSE = 20;
    private const int MOST_FALLS = 3;

    private readonly Dictionary<EEnemyType, int> _falls = [];
    private EnemyCharacter? _boss;
    private double _begin, _bittenAt;
    private float _leastHealth;

    /// <summary>Each time that the game has started.</summary>
    public void Begin()
    {
        _boss = null;
        CharacterBase.OnDamagedEvent += (victim, _, _) =>
        {
            if (victim.Get<EnemyCharacter>() is not { Rarity: EEnemyRarityType.Champion } boss)
                return;
            if (_boss != boss)
                (_boss, _begin, _leastHealth) = (boss, Time.Now, 1);
            _bittenAt = Time.Now;
        };
    }

    /// <summary>Each frame.</summary>
    /// <returns>What is wrong.</returns>
    public string? Step()
    {
        if (!_boss.Exists(out var boss) || StageHelper.GetPlayer() is not { } player)
            return null;
        _leastHealth = MathF.Min(_leastHealth, player.RemainHPRatio);
        if (!boss.IsDead && !player.IsDead && Time.Now < _bittenAt + LONGEST_PAUSE)
            return null;
        _boss = null;
        if (!boss.IsDead && !player.IsDead)
            return null; // he has only passed by, or thought better of it
        var falls = _falls[boss.EnemyType] = player.IsDead ? _falls.GetValueOrDefault(boss.EnemyType) + 1 : 0;
        Console.WriteLine($"  {boss.EnemyType} of land {boss.ZoneID}: {(boss.IsDead ? "won" : "lost")} after {_bittenAt - _begin:0} s, {_leastHealth:0 %} of his health left at the worst moment,"
            + $" {boss.RemainHPRatio:0 %} of the boss's | level {UserManager.Level}, damage {player.GetFinalStat(EStatType.Damage):0}, health {player.MaxHP}");
        return falls == MOST_FALLS ? $"{boss.EnemyType} of land {boss.ZoneID} has beaten him {falls} times in a row" : null;
    }
}
