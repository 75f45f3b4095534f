using System.Collections;

namespace Tallgrove.LiveOps;

/// <summary>Lies below the last row that the player has reached.</summary>
public sealed partial class LockLineController : UIBase
{
    public IEnumerator ShowUnlockAnimation() => Play("LockLineUnlock");
    public IEnumerator ShowLockAnimation() => Play("LockLineLock");

    /// <summary>A layout without the movement holds nobody up.</summary>
    private IEnumerator Play(string state)
    {
        AMT_LineAnimator.Play(state);
        yield return CoroutineUtil.WaitForSecondsUnscaled(AMT_LineAnimator.LengthOf(state));
    }
}
