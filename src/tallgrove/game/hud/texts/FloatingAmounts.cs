namespace Tallgrove.Game;

/// <summary>Numbers as texts. In a fight the same ones come again and again: each is written once.</summary>
internal static class FloatingAmounts
{
    private const int MOST = 4096;

    private static readonly Dictionary<int, string> s_texts = Restart.Emptied(new Dictionary<int, string>());

    public static string Of(int amount)
    {
        if (s_texts.TryGetValue(amount, out var text))
            return text;
        if (s_texts.Count >= MOST)
            s_texts.Clear();
        return s_texts[amount] = amount.ToStringWithUnit();
    }
}
