/*
 * Plays every state of every animator in every view file once and expects no error that mentions a
 * clip. Each layout is copied under a canvas of its own, which is destroyed before the next file.
 */
namespace Tallgrove.Tests.UI;

public sealed class MovementTests
{
    /// <summary>A clip that moves an element which its layout lacks does nothing, and only somebody who watches would see it.</summary>
    [Fact]
    public void EveryClipFindsWhatItMoves()
    {
        using var stage = new Stage();
        Tables.Load();
        foreach (var file in Directory.EnumerateFiles(Assets.Folder, "*.view.xml", SearchOption.AllDirectories))
        {
            var canvas = new SceneObject("Canvas");
            canvas.Add<Canvas>();
            // Assets wants the path relative to its folder, with forward slashes and without the
            // extension.
            var layout = Assets
                .Load<SceneObject>(Path.GetRelativePath(Assets.Folder, file).Replace('\\', '/').Replace(".view.xml", ""))!
                .Copy(canvas);
            foreach (var animator in layout.GetAllInChildren<Animator>(includeInactive: true))
            {
                foreach (var state in animator.Controller?.StateNames ?? [])
                {
                    // The animator may sit in a part that starts hidden, so everything from it up
                    // to the canvas is switched on before the state is played.
                    for (var at = animator.Object; at is not null && at != canvas; at = at.Parent)
                        at.SetActive(true);
                    animator.Play(state);
                    animator.Apply();
                }
            }
            canvas.Destroy();
            stage.Frame();
        }
        // Comparing with an empty text makes a failure print each differing error line once.
        Assert.Equal(
            "",
            string.Join('\n', stage.Errors.Where(static line => line.Contains("the clip", StringComparison.Ordinal)).Distinct())
        );
    }
}
