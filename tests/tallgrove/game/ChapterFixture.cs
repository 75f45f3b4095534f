using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>A real chapter, from the start of the program on, for somebody who has been shown around.</summary>
public abstract class ChapterFixture() : GameFixture(Enter)
{
    protected static PlayableCharacter Player => StageHelper.GetPlayer()!;

    protected static Egg MakeEgg(EEggType type = EEggType.Bronze) =>
        EggGenerator.Generate(StaticsGachaEgg.GetAll().First(def => def.EggType == type), Player.Object)!;

    protected void Walk(Vector3 place, double seconds = 0.3)
    {
        Assert.True(Player.TryWarp(place));
        Stage.Play(seconds);
    }

    /// <summary>Presses whatever asks for it, until the player is free to go, or for two seconds what he waits for.</summary>
    protected void Settle(Func<bool>? isThere = null)
    {
        var end = Time.Now + 120;
        for (var calm = 0; calm < 4; calm = isThere?.Invoke() ?? IsFree ? calm + 1 : 0)
        {
            Assert.True(Time.Now < end, $"{GameManager.CurrentStateKey}: {string.Join(", ", PopupManager.GetShowingAutoPlayables())}");
            Taps.GoOn();
            Stage.Play(0.5);
        }
    }

    private static bool IsFree =>
        GameManager.CurrentStateKey == GameManagerStateType.InGame
        && !GlobalScheduler.HasSchedule
        && !PopupManager.HasShowing
        && !MainScreen.IsHidden
        && !ZoneManager.IsNameShown;

    private static void Enter(Stage stage)
    {
        GameStart.Begin();
        static bool HasBegun()
        {
            Taps.GoOn();
            SceneObject.Find<AssetDownloadPopup>().Alive()?.BTN_NotNow.Press();
            return Scenes.Active.Name == "stage" && GameManager.CurrentStateKey == GameManagerStateType.InGame;
        }
        Assert.True(stage.PlayUntil(HasBegun, 90), string.Join('\n', stage.Errors));
        Taps.SkipGuide();
        LetBoxesCome(false);
        stage.Play(0.5);
    }

    /// <summary>Treasure boxes lie anywhere, and open a page for whoever comes by: only those who ask for them shall meet one.</summary>
    protected static void LetBoxesCome(bool canCome = true) =>
        SaveDataManager.GetData<TreasureBoxSaveData>()!.SetCanSpawnTreasureBox(canCome);
}
