namespace Tallgrove.LiveOps;

/// <summary>One step as its row shows it.</summary>
public sealed class ProgressionViewData(int idx, HuntingProgressDef def)
{
    public enum EState
    {
        Undefined = 0,
        NotReached = 1,
        Claimable = 2,
        Claimed = 3,
    }

    public int Idx => idx;
    public HuntingProgressDef Def => def;
    public int MyCurrencyAmount { get; private set; }
    public EState State { get; private set; }

    /// <summary>A row that was just taken looks as before until the gauge has climbed past it.</summary>
    public EState ViewState { get; set; }

    public void Update(int myCurrencyAmount, int claimIndex)
    {
        MyCurrencyAmount = myCurrencyAmount;
        State =
            idx <= claimIndex ? EState.Claimed
            : myCurrencyAmount >= def.NeedCurrencyAmount ? EState.Claimable
            : EState.NotReached;
        if (ViewState != EState.Claimable)
            ViewState = State;
    }
}
