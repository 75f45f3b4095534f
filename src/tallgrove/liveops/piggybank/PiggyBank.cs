namespace Tallgrove.LiveOps;

/// <summary>The piggy bank of one run, and how full it is.</summary>
public sealed class PiggyBank(PiggyBankEventDef def, ILiveOpsEventInfo run, PiggyBankSaveData saveData)
{
    public enum EState
    {
        Unkown = 0,
        OnGoing = 1,
        WaitEnd = 2,
        CanEnd = 3,
    }

    public PiggyBankEventDef Def => def;
    public long EventUID { get; } = run.GenerateUID();
    public DateTime StartDateUTC => run.StartDateUTC;
    public ECurrencyType CurrencyType => def.CurrencyTypeEnum;

    public TimeSpan ViewRemainTime => LiveOpsEvent.GetLastPurchase(run.StartDateUTC, run.EndDateUTC) - DateTimeHelper.UtcNow;

    /// <summary>As the clock says: it may be put right.</summary>
    public EState CurState =>
        DateTimeHelper.UtcNow >= run.EndDateUTC ? EState.CanEnd
        : ViewRemainTime <= TimeSpan.Zero ? EState.WaitEnd
        : EState.OnGoing;

    public bool IsOnboarding => saveData.NeedOnboarding;
    public PiggyBankStageDef? Stage =>
        IsOnboarding ? def.StageGroup?.OnboardingDef : def.StageGroup?.GetNotOnboardingDef(saveData.PurchaseCount);

    /// <summary>What it gives back now: as it stands on its button, on its page and in the purchase.</summary>
    public int TotalAmount =>
        Stage is { } stage ? (int)Math.Min(stage.CurrencyGroup.Most, (long)saveData.CollectedCurrencyValue * stage.CurrencyMultiplier) : 0;

    public PiggyBankClaim CreateClaim(int productID) =>
        new(productID, EventUID, CurrencyType, TotalAmount, Stage?.ExtraRewardInfo ?? default);
}
