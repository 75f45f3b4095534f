using System.Collections;

namespace Tallgrove.LiveOps;

/// <summary>Lies below the last row that the player has reached.</summary>
public sealed partial class LockLineController : UIBase
{
    private const string UNLOCK = "LockLineUnlock";
    private const string LOCK = "LockLineLock";

    public IEnumerator ShowUnlockAnimation() => Play(UNLOCK);

    public IEnumerator ShowLockAnimation() => Play(LOCK);

    /// <summary>At once.</summary>
    public void ShowLocked()
    {
        AMT_LineAnimator.Play(LOCK, progress: 1);
        AMT_LineAnimator.Apply();
    }

    /// <summary>A layout without the movement holds nobody up.</summary>
    private IEnumerator Play(string state)
    {
        AMT_LineAnimator.Play(state);
        yield return CoroutineUtil.WaitForSecondsUnscaled(AMT_LineAnimator.LengthOf(state));
    }
}
