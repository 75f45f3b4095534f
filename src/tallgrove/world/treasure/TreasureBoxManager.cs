using System.Numerics;

namespace Tallgrove.World;

/// <summary>Boxes that turn up in the field. There are none yet.</summary>
public static class TreasureBoxManager
{
    /// <summary>What makes a box appear.</summary>
    public enum EConditionType { Unknown = 0, LevelUp = 1, BossKill = 2, Hidden = 3, Field = 4 }

    public static void RegenTreasureBox(EConditionType conditionType, Vector3 regenPos, int param) { }
    public static Item? TryGetTreasureBoxObj(EConditionType conditionType, int param) => null;
}
