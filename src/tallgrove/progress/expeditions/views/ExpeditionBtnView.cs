/*
 * Places the expedition button at row 2, column 1 of the lower right group and puts the guide hand
 * away when pressed, while the action itself comes in through the context's callback.
 */
namespace Tallgrove.Progress;

/// <summary>Leads to the journeys.</summary>
public sealed partial class ExpeditionBtnView : IngameButtonBase<ExpeditionBtnView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.RightBottom;
    public override int RowIndex => 2;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    protected override void OnButtonClick() => SetActiveGuideHand(false);
}
