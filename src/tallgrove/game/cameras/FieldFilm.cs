using System.Collections;

namespace Tallgrove.Game;

/// <summary>Takes the camera to another place in the field for a while, and gives the player everything back, however it ends.</summary>
public static class FieldFilm
{
    /// <param name="steps">What happens there, from when the camera has arrived.</param>
    public static IEnumerator Co_Play(SceneObject place, IEnumerator steps)
    {
        var hold = MainScreen.Hide();
        var camera = CamContainer.GetCamController();
        var isBack = false;
        try
        {
            SpeechBubbleManager.SetVisible(true);
            yield return camera.Alive()?.Co_ChangeTarget(place, immediately: false);
            yield return steps;
            yield return camera.Alive()?.Co_ChangeTargetToDefault(immediately: false);
            isBack = true;
        }
        finally
        {
            if (!isBack)
                camera.Alive()?.ChangeTargetToDefault(null);
            hold.Expire();
        }
    }
}
