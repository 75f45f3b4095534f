namespace Tallgrove.World;

/// <summary>Opens a page for who comes in, or presses the button over it.</summary>
public abstract class PageBuilding : BuildingBase
{
    protected override string? ButtonPath => "Buildings/BuildingInteractionButtonView";

    protected sealed override void Interact()
    {
        base.Interact();
        ShowPage();
    }

    protected abstract void ShowPage();
}
