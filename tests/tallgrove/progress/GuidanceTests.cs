/*
 * Checks that an onboarding step ends as soon as one of its tasks is complete, even if that
 * happens while the step is still starting them. Piece stands in for a real task and records
 * whether it is shown.
 */
namespace Tallgrove.Tests.Progress;

/// <summary>Pieces of guidance that play together.</summary>
public sealed class GuidanceTests
{
    [Fact]
    public void WhoeverIsAtTheGoalAlreadyIsNotToldTheWay()
    {
        var isOver = false;
        var (way, message) = (new Piece(endsAtOnce: true), new Piece(endsAtOnce: false));
        // No tool is needed, as Piece ignores the one it is given.
        var step = new OnboardingStep(() => isOver = true, null!);
        step.RegistTask(way);
        step.RegistTask(message);
        step.Play();
        Assert.True(isOver);
        Assert.False(message.IsShown);
    }

    private sealed class Piece(bool endsAtOnce) : IOnboardingTask
    {
        private Action? _onComplete;

        public bool IsShown { get; private set; }
        public int StepID => 1;
        public int Order => 1;

        public void Init(Action onComplete, OnboardingTool tool) => _onComplete = onComplete;

        public void Play()
        {
            // Set before the callback, which may lead to Stop; set afterwards, it would undo that.
            IsShown = true;
            if (endsAtOnce)
                _onComplete?.Invoke();
        }

        public void Stop() => IsShown = false;

        public void Release() { }

        public void SetEnabled(bool enabled) { }

        public void CompleteForced() { }
    }
}
