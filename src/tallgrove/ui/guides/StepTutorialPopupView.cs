/*
 * Shows three step pictures with arrows between them, tinted in the tutorial's colour. OnInit
 * notes where the arrows stand; after that StepTutorialPopup may set colour, offsets and steps
 * again for each tutorial. The view owns the step copies it makes and destroys them before the
 * next load and on release.
 */
using System.Numerics;

namespace Tallgrove.UI;

public sealed partial class StepTutorialPopupView : ScalingPopupView<PopupViewEmptyContext, StepTutorialPopupView.EEvent>
{
    public enum EEvent
    {
        None,
        Click_Close,
    }

    private readonly List<SceneObject> _stepInstances = [];

    /// <summary>Where the arrows stand in the layout.</summary>
    private Vector2[] _arrowPositions = [];

    protected override void OnInit(PopupViewEmptyContext viewContext)
    {
        // Offsets are added to these noted places, not to where an arrow stands now. An arrow at
        // 100 with offset 20 stands at 120 after a second refresh too, not at 140.
        _arrowPositions = [.. LIST_RTF_Arrow.Select(static arrow => arrow.AnchoredPosition)];
        LocaleHelper.Localize(TMP_Title, "STEP_TUTORIAL_TITLE");
    }

    protected override void OnRelease() => ClearSteps();

    /// <param name="hex">What is no colour changes nothing.</param>
    public void SetThemeColor(string hex)
    {
        if (!Colour.TryParse("#" + hex, out var colour))
            return;
        foreach (var image in LIST_IMG_Theme)
            image.Colour = colour;
    }

    public void SetArrowOffsets(float firstX, float firstY, float secondX, float secondY)
    {
        LIST_RTF_Arrow[0].AnchoredPosition = _arrowPositions[0] + new Vector2(firstX, firstY);
        LIST_RTF_Arrow[1].AnchoredPosition = _arrowPositions[1] + new Vector2(secondX, secondY);
    }

    public void LoadSteps(params ReadOnlySpan<string> paths)
    {
        // Otherwise the new pictures would be added to those of the tutorial before.
        ClearSteps();
        // The index picks both path and container. An empty path or a failed load leaves that
        // container empty and moves no other picture. There must be a container for each path.
        for (var i = 0; i < paths.Length; i++)
            if (paths[i] != "" && ResourceLoader.Load<SceneObject>(paths[i]).Exists(out var step))
                _stepInstances.Add(step.Copy(LIST_GO_StepContainer[i]));
    }

    public void ClearSteps()
    {
        // The list is emptied afterwards, so a second call finds nothing to destroy.
        foreach (var step in _stepInstances)
            step.Destroy();
        _stepInstances.Clear();
    }

    public override void OnButtonEvent(Button button) => DoEvent(EEvent.Click_Close);
}
