/*
 * Ties a sanctuary building to SanctuaryManager: it registers a handler under the building's Id
 * when set active, removes it on release, and passes interaction on as showing or hiding the view.
 */
namespace Tallgrove.World;

/// <summary>Blesses who comes in its zone. The bubble over it belongs to the sanctuaries.</summary>
public sealed class Building_Sanctuary : BuildingBase
{
    private SanctuaryBuildingHandler? _handler;

    protected override void OnSetActive()
    {
        // A second activation keeps the first handler.
        if (_handler is not null || _model is not SanctuaryBuildingModel model)
            return;
        _handler = new SanctuaryBuildingHandler(Id, _interactionBtnTf.Alive() ?? Object, model.SetBuffVisualState);
        SanctuaryManager.RegistSanctuaryHandler(Id, _handler);
    }

    protected override void OnRelease()
    {
        if (_handler is null)
            return;
        SanctuaryManager.UnregistSanctuaryHandler(Id);
        _handler = null;
    }

    protected override void Interact() => SanctuaryManager.ShowView(Id);

    protected override void Exit() => SanctuaryManager.HideView(Id);
}
