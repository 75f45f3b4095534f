namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    /// <summary>This player has never played. Nothing in memory is written any more: restart after it.</summary>
    private static void CheatResetData()
    {
        SaveDataManager.DisableSaveAll();
        AccountManager.Forget(); // or the new player's game would take the place of the old one there, too
        PurchaseHelper.ForcedClearCachedInfos();
        SceneSelector.ClearLastSceneData();
        AllyTagManager.ClearData();
        RemoteConfigOverrideManager.ClearAll(); // else the next one would bring the old ones back
        Files.EmptyDataFolder();
        Preferences.DeleteAll();
        User.Init(dataClear: true);
        User.NoAds = false;
        Log.Info("[CheatInitializer] Reset Data - persistentDataPath 및 PlayerPrefs를 초기화했습니다.");
        Hide();
    }

    /// <param name="quitOnDevice">The tester starts the game himself.</param>
    private void InvokeCheatResetRestart(bool quitOnDevice)
    {
        if (quitOnDevice)
            Application.Quit();
        else
            _restart?.Invoke();
    }
}
