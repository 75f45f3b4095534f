namespace Tallgrove.Tests.Long.Eyes;

/// <summary>What he has gone to, followed or pressed. After a while it is worth another look.</summary>
internal sealed class Memory
{
    private const double SECONDS_TO_FORGET = 240;

    private readonly Dictionary<object, double> _at = [];

    public void Note(object thing) => _at[thing] = Time.Now;
    public bool Knows(object thing) => _at.ContainsKey(thing);
    public bool IsFresh(object thing) => !_at.TryGetValue(thing, out var at) || Time.Now > at + SECONDS_TO_FORGET;
}
