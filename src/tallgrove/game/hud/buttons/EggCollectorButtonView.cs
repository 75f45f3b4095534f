/*
 * Places a button in row 4, column 1 of the left top corner, which its owner can show, hide or
 * mark as a free trial, while the base class handles layout and clicks.
 */
namespace Tallgrove.Game;

/// <summary>Leads to the one who carries eggs home.</summary>
public sealed partial class EggCollectorButtonView : IngameButtonBase<EggCollectorButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action? onClickCallback, Action? showPopupViewImmediately, Action? hidePopupViewImmediately)
        : IngameButtonContextBase(onClickCallback, showPopupViewImmediately, hidePopupViewImmediately);

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 4;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    public void Show() => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);

    public void SetEnableFreeTrial(bool enableFreeTrial) => GO_FreeTrial.SetActive(enableFreeTrial);

    /// <summary>
    /// Runs on each Init with a context, so the mark has to be set afterwards.
    /// </summary>
    protected override void OnInit() => SetEnableFreeTrial(false);
}
