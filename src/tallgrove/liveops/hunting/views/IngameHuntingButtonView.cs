namespace Tallgrove.LiveOps;

/// <summary>
/// On the main screen while a hunt is on: the player's place, how far the next present is, and the time left. What he brings home flies
/// here.
/// </summary>
public sealed partial class IngameHuntingButtonView : IngameButtonBase<IngameHuntingButtonView.IngameButtonContext>
{
    public sealed class IngameButtonContext(Action onClickCallback) : IngameButtonContextBase(onClickCallback, null, null);

    [Set]
    private SceneObject _fixedSpreadPoint = null!;

    [Set]
    private LiveOpsCurrencyHUD _hud = null!;

    public override EButtonAlignType ButtonAlignType => EButtonAlignType.Right;
    public override int RowIndex => 2;
    public override int ColIndex => 1;
    public override int PriorityOnStacked => 0;

    protected override void OnInit() => _hud.SetSpreadPoint_FromUI(_fixedSpreadPoint.Position);

    public void Refresh(int myRank, float progress)
    {
        TMP_Rank.Write($"#{myRank.WithUnit()}");
        IMG_Fill.FillAmount = Math.Clamp(progress, 0, 1);
    }

    public void RefreshTime(TimeSpan remainTime) => TMP_Time.WriteTime(remainTime);
}
