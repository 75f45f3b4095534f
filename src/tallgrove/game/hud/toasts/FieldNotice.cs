namespace Tallgrove.Game;

/// <summary>What the field tells without being asked. It waits until nothing holds the player, and comes again if a page opens before he has read it.</summary>
public static class FieldNotice
{
    /// <param name="isSo">It goes, or never comes, once this is no longer true.</param>
    /// <param name="textColor">As for any notice of the field.</param>
    public static void Tell(string message, float seconds, Func<bool>? isSo = null, Colour textColor = default) =>
        GlobalScheduler.ScheduleLook(() => Show(message, seconds, isSo, textColor), isCompleted: null, ESchedulePriority.Low);

    private static void Show(string message, float seconds, Func<bool>? isSo, Colour textColor)
    {
        if (isSo?.Invoke() == false)
            return;
        var (readAt, isCutShort) = (Time.UnscaledNow + seconds / 2, false);
        IngameToastMessage.Show(message, seconds, TellAgain, textColor, isSo: MayStand);

        bool MayStand()
        {
            isCutShort |= FieldAttention.IsCovered && Time.UnscaledNow < readAt;
            return !FieldAttention.IsCovered && isSo?.Invoke() != false;
        }

        void TellAgain()
        {
            if (isCutShort)
                Tell(message, seconds, isSo, textColor);
        }
    }
}
