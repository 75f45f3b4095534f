/*
 * Shows the book's button on the main screen and its red dot. CodexManager hands in both the click
 * action and the check for news through the context, and calls Refresh when the answer may have
 * changed.
 */
namespace Tallgrove.Progress;

/// <summary>Opens the book from the main screen.</summary>
public sealed partial class CodexButtonView : IngameButtonBase<CodexButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback, Func<bool> onCheckReddot)
        : IngameButtonContextBase(onClickCallback, null, null)
    {
        public Func<bool>? OnCheckReddot { get; private set; } = onCheckReddot;

        protected override void OnRelease() => OnCheckReddot = null;
    }

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.RightTop;
    public override int RowIndex => 1;
    public override int ColIndex => 2;
    public override int PriorityOnStacked => 0;
    public bool IsReddotActive => RedDot is { ActiveSelf: true };

    /// <summary>
    /// Without a context or a check the dot goes out.
    /// </summary>
    public void Refresh() => SetActiveRedDot(Context?.OnCheckReddot?.Invoke() ?? false);

    protected override void OnButtonClick() => SetActiveGuideHand(false);
}
