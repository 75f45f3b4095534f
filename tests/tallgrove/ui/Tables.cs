namespace Tallgrove.Tests.UI;

/// <summary>All tables of the game, for tests of what reads them.</summary>
internal static class Tables
{
    public static void Load()
    {
        if (DataBase.Initialized)
            return;
        Helper.Init(new Parser());
        Helper.Load(static _ => { });
        DataBase.SetInitialized();
    }
}
