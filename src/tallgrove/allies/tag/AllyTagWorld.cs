namespace Tallgrove.Allies;

/// <summary>The stage on which one sees whom one becomes.</summary>
public sealed class AllyTagWorld : BehaviourBase
{
    [Set]
    private PreviewAllyModel _model = null!;

    [Set]
    private Particles? _ps = null;
    private int _allyID = -1;

    /// <param name="allyID">-1: the stage is empty.</param>
    public void ChangeModel(int allyID)
    {
        if (allyID == _allyID)
            return;
        _allyID = allyID;
        if (allyID < 0)
        {
            _model.RemoveModel();
            return;
        }
        _model.ChangeModel(allyID);
        _ps.Alive()?.Play();
    }

    public void Roar() => _model.Animate(PreviewAllyModel.EAnimationType.Roar);
}
