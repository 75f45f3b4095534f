namespace Tallgrove.World;

/// <summary>A station in the field, for those who show something there.</summary>
public interface IGeneratorQuestStationHandler
{
    SceneObject Tf { get; }
    void Refresh();

    /// <param name="done">Once, however it ends.</param>
    void PlayQuestReward(GeneratorCollectionQuestInfo quest, Action done);
    void PlayRefineReward(GeneratorBuildingInfo building, Action done);
    void ShowGuideButton();
    void HideGuideButton();
}

/// <summary>The ship that the stations drive.</summary>
public interface IGeneratorQuestShipHandler
{
    SceneObject ShipTf { get; }
    SceneObject BatteryTf { get; }
    void Refresh();

    /// <param name="done">Once, however it ends.</param>
    void PlayRefineReward(GeneratorBuildingInfo building, Action done);
    void PlayRefineShip(Action done);
}
