namespace Tallgrove.Game;

/// <summary>Points at one button of the main screen at a time: at the one that asked last and can be seen.</summary>
internal static class PointingHand
{
    private static readonly List<(SceneObject Button, SceneObject Hand)> s_asking = Restart.Emptied(new List<(SceneObject Button, SceneObject Hand)>());

    public static void Ask(SceneObject button, SceneObject hand, bool isWanted)
    {
        var index = s_asking.FindIndex(asking => asking.Hand == hand);
        if (isWanted && index < 0)
            s_asking.Add((button, hand));
        else if (!isWanted)
        {
            if (index >= 0)
                s_asking.RemoveAt(index);
            hand.SetActive(false);
        }
        Refresh();
    }

    /// <summary>After a button came or went.</summary>
    public static void Refresh()
    {
        var isTaken = false;
        for (var i = s_asking.Count - 1; i >= 0; i--)
        {
            var (button, hand) = s_asking[i];
            if (button.IsDestroyed || hand.IsDestroyed)
            {
                s_asking.RemoveAt(i);
                continue;
            }
            hand.SetActive(!isTaken && button.ActiveSelf);
            isTaken |= button.ActiveSelf;
        }
    }
}
