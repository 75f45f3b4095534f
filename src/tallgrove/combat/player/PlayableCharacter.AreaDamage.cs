/*
 * Joins the player to its area damage: a context that asks the player for its state, a controller
 * that works from it, and a presenter told of each tick.
 */
namespace Tallgrove.Combat;

public sealed partial class PlayableCharacter
{
    private AreaDamageController? _areaDamageController;
    private AreaDamageContext? _areaDamageContext;
    private AreaDamagePresenter? _areaDamagePresenter;

    private void InitAreaDamage()
    {
        _areaDamageContext = new AreaDamageContext();
        // Functions are handed over instead of values, so position, scale and life can be asked
        // for afresh.
        _areaDamageContext.Bind(GetFinalStat, () => Object.Position, () => this, GetModelScaleFactor, () => !IsDead && CanDamage);
        _areaDamageController = new AreaDamageController();
        _areaDamageController.Init(_areaDamageContext);
        _areaDamagePresenter = new AreaDamagePresenter();
        _areaDamagePresenter.Init(Object, () => AbilityManager.GetGradeLevel(EAbilityCategory.Ancient));
        _areaDamageController.OnTickApplied += _areaDamagePresenter.NotifyTickApplied;
    }

    private void ReleaseAreaDamage()
    {
        // Goes against the order of InitAreaDamage, and the null checks allow a second call.
        _areaDamagePresenter?.Dispose();
        _areaDamageController?.Release();
        _areaDamageContext?.Release();
        (_areaDamagePresenter, _areaDamageController, _areaDamageContext) = (null, null, null);
    }
}
