/*
 * Shows a list of other objects one frame after this one is enabled and hides them at once when it
 * is disabled.
 */
using System.Collections;

namespace Tallgrove.Core;

/// <summary>Other objects come one frame after it and go with it.</summary>
public sealed class VisibleFollower : BehaviourBase
{
    [Set]
    internal List<SceneObject> _followers = [];

    public void SetVisibleFollowers(bool visible)
    {
        foreach (var follower in _followers)
            follower.Alive()?.SetActive(visible);
    }

    protected override void OnEnable() => StartRoutine(Co_Show());

    protected override void OnDisable()
    {
        // A Co_Show still waiting would show the followers again after they were hidden.
        StopAllRoutines();
        SetVisibleFollowers(false);
    }

    private IEnumerator Co_Show()
    {
        yield return null;
        SetVisibleFollowers(true);
    }
}
