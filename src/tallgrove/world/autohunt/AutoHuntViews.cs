/*
 * Shows the player that a hunt is on, with a badge on the screen and a circle on the ground.
 * AutoHuntRangePresenter creates the circle at the first Show and uses that copy again for later
 * ones; Hide only turns it off, and Dispose destroys it.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>On the main screen while the dinosaur hunts by itself.</summary>
public sealed partial class AutoHuntBadgeView : UIBase
{
    public void SetVisible(bool visible) => Object.SetActive(visible);

    protected override void OnCreate() => TakenPlaces.Add(Object.Rect!);
}

/// <summary>On the ground: how far it goes.</summary>
public sealed class AutoHuntRangeView : BehaviourBase
{
    private const float RADIUS_OF_ONE = 0.5f;

    [Set]
    private float _groundOffset = 0.2f;

    public void Show(Vector3 origin, float radius)
    {
        Object.Position = origin + new Vector3(0, _groundOffset, 0);
        // At scale 1 the circle has a radius of 0.5, so a radius of 1.5 gives a scale of 3.
        Object.LocalScale = new Vector3(radius / RADIUS_OF_ONE);
        Object.SetActive(true);
    }

    public void Hide() => Object.SetActive(false);
}

/// <summary>Makes the circle when it is first needed.</summary>
public sealed class AutoHuntRangePresenter
{
    private const string DEFAULT_RANGE_VIEW_PATH = "AutoHunt/AutoHuntRangeView";

    private AutoHuntRangeView? _instance;

    public void Show(Vector3 origin, float radius)
    {
        // If loading fails nothing is shown, and the next Show tries again.
        if (!_instance.Exists() && Assets.Load<AutoHuntRangeView>(DEFAULT_RANGE_VIEW_PATH).Exists(out var template))
            _instance = Templates.Copy(template);
        _instance.Alive()?.Show(origin, radius);
    }

    public void Hide() => _instance.Alive()?.Hide();

    public void Dispose() => _instance.Alive()?.Object.Destroy();
}
