namespace Tallgrove.LiveOps;

/// <summary>One present of a pass, and whether the player has it.</summary>
public sealed class ItemData(PassDef def, bool isReceived)
{
    public PassDef Def => def;
    public RewardInfo Reward => def.RewardInfo;
    public int Stage => def.UnlockLevel;
    public bool IsPaid => def.Paid;
    public ERewardItemState ItemState { get; set; } = isReceived ? ERewardItemState.Received : ERewardItemState.NotReceived;

    /// <summary>It is due, whether its row is open or not.</summary>
    public bool IsDue(int currentStage) => ItemState == ERewardItemState.NotReceived && Stage <= currentStage;
}

/// <summary>A row of a pass: what there is for all, and what the second row adds.</summary>
public sealed record ItemsByStageData(int Stage, ItemData Item1, ItemData Item2);

/// <summary>A part of a pass whose second row is bought as one.</summary>
public sealed record StepItemsData(ItemsByStageData[] Data)
{
    /// <summary>Opens the second row. 0: nobody sells it.</summary>
    public int ProductId => Data.Length > 0 ? Data[0].Item2.Def.ProductId : 0;
    public bool Purchased { get; set; }

    public bool HasDueItem(int currentStage)
    {
        foreach (var row in Data)
            if (row.Item1.IsDue(currentStage) || Purchased && row.Item2.IsDue(currentStage))
                return true;
        return false;
    }

    /// <summary>All that the player can take now.</summary>
    public IEnumerable<ItemData> DueItems(int currentStage)
    {
        foreach (var row in Data)
            if (row.Item1.IsDue(currentStage))
                yield return row.Item1;
        if (!Purchased)
            yield break;
        foreach (var row in Data)
            if (row.Item2.IsDue(currentStage))
                yield return row.Item2;
    }

    /// <summary>The last row that the player has reached; -1 for none.</summary>
    public int IndexOf(int stage) => Array.FindLastIndex(Data, row => row.Stage <= stage);
}
