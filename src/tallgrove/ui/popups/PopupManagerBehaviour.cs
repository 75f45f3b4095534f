using System.Collections;

namespace Tallgrove.UI;

/// <summary>Where all popups hang and run their routines, over all changes of the scene.</summary>
public sealed partial class PopupManagerBehaviour : BehaviourBase, IBehaviour
{
    [Set]
    private Canvas? _canvas = null;

    public SceneObject TF => Object;

    public Routine? StartCoroutine(IEnumerator routine) => StartRoutine(routine);

    public void StopCoroutine(Routine? routine) => StopRoutine(routine);

    public void SetupCanvas(int sortingOrder)
    {
        if (_canvas.Exists())
            _canvas.Order = sortingOrder;
        else
            Log.Error("[PopupManagerBehaviour] Canvas is not assigned.");
    }
}
