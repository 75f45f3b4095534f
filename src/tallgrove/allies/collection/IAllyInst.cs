namespace Tallgrove.Allies;

/// <summary>One of the player's friends, or one who may become one.</summary>
public interface IAllyInst
{
    int ID { get; }
    string Name { get; }
    string LocalizedName { get; }
    Sprite? Thumbnail { get; }
    int Level { get; }

    /// <summary>Cards towards the next level.</summary>
    int Exp { get; }
    int MaxLevel { get; }
    bool IsCollected { get; }

    /// <summary>It lives in the cave and comes along.</summary>
    bool IsEquipped { get; }
    bool IsEquippable { get; }
    bool IsFillExp { get; }

    /// <summary>There are enough cards, and the price can be paid.</summary>
    bool IsUpgradable { get; }
    bool IsMaxLevel { get; }

    /// <summary>It has joined since the player last looked.</summary>
    bool IsNew { get; }
    EAllyRarityType RarityType { get; }
    int AtkDmg { get; }

    /// <summary>What the next level adds.</summary>
    int AddedAtkDmg { get; }
    int PrevAtkDmg { get; }
    int PrevAddedAtkDmg { get; }
    int NeedUpgradeExp { get; }
    ECurrencyType UpgradePriceType { get; }
    int UpgradePrice { get; }
    string LocalizedSkillDesc { get; }
    AllySkillGroup? SkillGroup { get; }

    /// <summary>All cards that it has ever had.</summary>
    int GetTotalExp { get; }
    int GetAtkDmg(int level);
    int GetAddedAtkDmg(int level);
    float CombatPower { get; }
    string RarityText { get; }
    bool HasSkillWithCoolTime { get; }
    bool IsThumbnailLoadable { get; }
    bool IsModelLoadable { get; }
}

/// <summary>A bed in the cave, and who lives there.</summary>
public interface IAllySlotInst
{
    int Order { get; }

    /// <summary>-1: nobody.</summary>
    int AllyID { get; }

    /// <summary>Its place in the cave, from 1.</summary>
    int LocationIndex { get; }

    /// <summary>The player's level from which it is for sale.</summary>
    int UnlockCondition { get; }
    ESlotState SlotState { get; }
    bool IsLocked { get; }
    bool IsEquipped { get; }
    bool IsUnlockable { get; }
    ECurrencyType UnlockPriceType { get; }
    int UnlockPrice { get; }
    bool IsPopupActive { get; }
}

/// <summary>Not yet for sale, for sale, the player's own.</summary>
public enum ESlotState
{
    Locked = 0,
    Unlocked = 1,
    Activated = 2,
}
