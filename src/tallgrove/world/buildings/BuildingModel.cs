namespace Tallgrove.World;

/// <summary>How a building looks.</summary>
public class BuildingModel : BehaviourBase
{
    protected virtual void OnSetActive(bool isActive) { }

    public void SetActive(bool isActive)
    {
        Object.SetActive(isActive);
        OnSetActive(isActive);
    }
}
