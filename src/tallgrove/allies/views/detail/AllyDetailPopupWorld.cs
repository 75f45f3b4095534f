/*
 * Holds the model of the friend and an optional level-up effect, and passes the popup's calls on
 * to them.
 */
namespace Tallgrove.Allies;

/// <summary>The stage on which one friend is filmed.</summary>
public sealed class AllyDetailPopupWorld : BehaviourBase
{
    [Set]
    private PreviewAllyModel _model = null!;

    [Set]
    private Particles? _levelUpEffect = null;

    public void ChangeModel(IAllyInst ally) => _model.ChangeModel(ally.ID);

    public void Animate(PreviewAllyModel.EAnimationType animationType) => _model.Animate(animationType);

    public void PlayLevelUpEffect() => _levelUpEffect.Alive()?.Play();
}
