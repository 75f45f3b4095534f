namespace Tallgrove.Screens;

internal static class Tables
{
    /// <summary>All tables of the game, as its start would load them.</summary>
    public static void Load()
    {
        if (DataBase.Initialized)
            return;
        Helper.Init(new Parser());
        Helper.Load(static _ => { });
        DataBase.SetInitialized();
    }
}
