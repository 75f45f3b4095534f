namespace Tallgrove.World;

public enum EBuildingCostType { Unknown = -1, Free, AutoOpen, Currency }

/// <summary>The buildings of the chapter.</summary>
public static class BuildingManager
{
    private static readonly Dictionary<int, SceneObject> s_buildings = Restart.Emptied(new Dictionary<int, SceneObject>());

    public static void Register(int id, SceneObject building) => s_buildings[id] = building;
    public static SceneObject? GetBuildingTF(int id) => s_buildings.GetValueOrDefault(id).Alive();
}

/// <summary>The pad on which the player pays for a building.</summary>
public sealed class PurchasePlace : BehaviourBase
{
    [Set] public int RemainCost { get; set; }
    [Set] public EBuildingCostType CostType { get; set; } = EBuildingCostType.Unknown;
    [Set] public ECurrencyType CurrencyType { get; set; } = ECurrencyType.Unknown;
}
