namespace Tallgrove.Boot;

/// <summary>Update, or play on with an older version?</summary>
internal static class NewerSaveQuestion
{
    public static void Ask(Action playOn) => playOn();
}
