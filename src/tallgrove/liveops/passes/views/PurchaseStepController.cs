/*
 * Shows one tab for each step of a pass and reports which one was pressed. Init writes the labels
 * and keeps the callback, Show sets how many tabs are seen and which is selected. A press moves
 * the selection here first and then passes the index on, so the listener has only its own content
 * to change.
 */
namespace Tallgrove.LiveOps;

/// <summary>The parts of a pass as tabs.</summary>
public sealed partial class PurchaseStepController : UIBase
{
    public sealed class StepButton
    {
        [Set]
        public SceneObject Container = null!;

        [Set]
        public SceneObject RedDot = null!;

        [Set]
        public Button Button = null!;

        [Set]
        public Image SelectedImage = null!;

        [Set]
        public Label NormalText = null!;

        [Set]
        public Label SelectedText = null!;
    }

    [Set]
    private List<StepButton> _stepButtons = [];

    private Action<int>? _onSelectStep;

    public void Init(Action<int> onSelectStep)
    {
        _onSelectStep = onSelectStep;
        for (var i = 0; i < _stepButtons.Count; i++)
        {
            LocaleHelper.Localize(_stepButtons[i].NormalText, LocaleKey.POPUP_LEVEL_PASS_TAB_TITLE, i + 1);
            LocaleHelper.Localize(_stepButtons[i].SelectedText, LocaleKey.POPUP_LEVEL_PASS_TAB_TITLE, i + 1);
        }
    }

    public void Show(int currentStep, int maxStep)
    {
        for (var i = 0; i < _stepButtons.Count; i++)
            _stepButtons[i].Container.SetActive(i < maxStep);
        SetActiveByStep(currentStep);
    }

    public void ActiveRedDot(int stepIndex, bool isActive)
    {
        // The caller counts the steps of the pass, which may be more than there are buttons; those
        // without one are passed over.
        if (stepIndex >= 0 && stepIndex < _stepButtons.Count)
            _stepButtons[stepIndex].RedDot.SetActive(isActive);
    }

    public override void OnButtonEvent(Button button)
    {
        var step = _stepButtons.FindIndex(tab => tab.Button == button);
        SetActiveByStep(step);
        _onSelectStep?.Invoke(step);
    }

    private void SetActiveByStep(int step)
    {
        for (var i = 0; i < _stepButtons.Count; i++)
        {
            // The selected tab shows its image in place of its button, so it can't be pressed
            // again.
            _stepButtons[i].Button.Object.SetActive(i != step);
            _stepButtons[i].SelectedImage.Object.SetActive(i == step);
        }
    }
}
