namespace Tallgrove.Tests.Long;

/// <summary>Tells how somebody fares who fights bosses as he comes by, and whether one of them is too strong for him.</summary>
internal sealed class GreatFights
{
    private const double LONGEST_PAUSE = 20;
    private const int MOST_FALLS = 3;

    private readonly Dictionary<EEnemyType, int> _falls = [];
    private FightRecord? _fight;
    private double _bittenAt;

    /// <summary>Each time that the game has started.</summary>
    public void Begin()
    {
        _fight = null;
        CharacterBase.OnDamagedEvent += (victim, blow, size) =>
        {
            if (victim.Get<EnemyCharacter>() is not { Rarity: EEnemyRarityType.Champion } boss)
                return;
            if (_fight?.Boss != boss)
                _fight = new FightRecord(boss);
            _fight.Count(victim, blow, size);
            _bittenAt = Time.Now;
        };
    }

    /// <summary>Each frame.</summary>
    /// <returns>What is wrong.</returns>
    public string? Step()
    {
        if (_fight is not { } fight)
            return null;
        fight.Step();
        if (fight is { IsWon: false, IsLost: false })
        {
            if (Time.Now > _bittenAt + LONGEST_PAUSE)
                _fight = null; // he has only passed by, or thought better of it
            return null;
        }
        _fight = null;
        Console.WriteLine($"  {fight}");
        var falls = _falls[fight.Boss.EnemyType] = fight.IsLost ? _falls.GetValueOrDefault(fight.Boss.EnemyType) + 1 : 0;
        return falls == MOST_FALLS ? $"{fight.Boss.EnemyType} of land {fight.Boss.ZoneID} has beaten him {falls} times in a row" : null;
    }
}
