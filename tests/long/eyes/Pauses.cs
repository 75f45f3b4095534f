namespace Tallgrove.Tests.Long.Eyes;

/// <summary>When he lets go of everything: the doorbell rings, surely in a great fight, or he has yet to learn what the stick is.</summary>
internal sealed class Pauses(Random random)
{
    private const double SHORTEST = 10;
    private const double LONGEST = 60;
    private const double MOST_BETWEEN = 400;
    private const double SECONDS_TO_LEARN = 35;

    private double _nextAt = MOST_BETWEEN / 2;
    private double _until;
    private bool _isInGreatFight;
    private bool _hasBegun;

    public bool IsOn => Time.Now < _until;

    public void Begin(double seconds) => _until = Time.Now + seconds;

    /// <summary>Whenever he looks at the field.</summary>
    public void Look(PlayableCharacter player)
    {
        if (!_hasBegun && (_hasBegun = true) && !EventCollector.HasEventCount(EGlobalEventType.Kill))
            Begin(SECONDS_TO_LEARN);
        // or he would stand for hours where one begins again and again
        if (player.IsInGreatFight != _isInGreatFight && (_isInGreatFight = player.IsInGreatFight) && Time.Now > _until + LONGEST)
            Begin(SHORTEST * 2);
        if (Time.Now < _nextAt)
            return;
        _nextAt = Time.Now + random.NextDouble() * MOST_BETWEEN;
        Begin(SHORTEST + random.NextDouble() * (LONGEST - SHORTEST));
    }
}
