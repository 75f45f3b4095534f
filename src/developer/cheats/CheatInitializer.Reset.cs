namespace Tallgrove.Developer;

using static ECheatGroup;

public sealed partial class CheatInitializer
{
    private void RegistCheat_OneButtonCheat(CheatManager<ECheatGroup> cheats) =>
        cheats.RegisterButton(OneButtonCheat, "Reset Data", "모든 로컬 데이터를 초기화하고 게임을 다시 시작합니다.", () =>
        {
            CheatResetData();
            InvokeCheatResetRestart(quitOnDevice: false);
        });

    /// <summary>This player has never played. Nothing in memory is written any more: restart after it.</summary>
    private static void CheatResetData()
    {
        (User.Stage, User.NoAds) = (1, false);
        SaveDataManager.DisableSaveAll();
        SceneSelector.ClearLastSceneData();
        AllyTagManager.ClearData();
        Files.EmptyDataFolder();
        Preferences.DeleteAll();
        Log.Info("[CheatInitializer] Reset Data - persistentDataPath 및 PlayerPrefs를 초기화했습니다.");
        CheatManager<ECheatGroup>.Instance.Hide();
    }

    private void InvokeCheatResetRestart(bool quitOnDevice)
    {
        if (quitOnDevice)
            Application.Quit();
        _restart?.Invoke();
    }
}
