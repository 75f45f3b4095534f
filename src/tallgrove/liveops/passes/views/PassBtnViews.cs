/*
 * Gives the pass buttons their place among the ingame buttons: both sit at the left top in row 1,
 * in columns 2 and 3. The shared base takes the click callback that PassManager hands over.
 */
namespace Tallgrove.LiveOps;

/// <summary>Leads to the passes of one kind.</summary>
public abstract class PassBtnViewBase : IngameButtonBase<PassBtnViewBase.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.LeftTop;
    public override int RowIndex => 1;
    public override int PriorityOnStacked => 0;
}

public sealed partial class PermanentPassBtnView : PassBtnViewBase
{
    public override int ColIndex => 2;
}

public sealed partial class LimitedPassBtnView : PassBtnViewBase
{
    public override int ColIndex => 3;
}
