using System.Collections;

namespace Tallgrove.LiveOps;

/// <summary>New rows open: the lock line breaks, the list glides down, the way grows, and the lock shuts below them.</summary>
public partial class PassView
{
    private const float MOVE_DURATION = 1;
    private const float FILL_DURATION = 0.5f;
    private const float HALF_ROW = 0.5f;
    private const float SEEN_AT = 2f / 3;
    private const float GLOW_VOLUME = 0.5f;

    private int _reachedRow;

    /// <summary>How far the way has grown, in rows: to the middle of the last one that is reached.</summary>
    private float _front;
    private Routine? _coUnlockAnimation;

    private float Offset => SR_Items.Content!.AnchoredPosition.Y;
    private float WindowHeight => SR_Items.Viewport!.Height;

    /// <summary>After anything that may have got the player on.</summary>
    public void RefreshWithUnlockAnimation()
    {
        Refresh();
        var reached = Step.IndexOf(_pass.CurrentStage);
        if (reached > _reachedRow && _coUnlockAnimation is null or { IsOver: true })
            this.SwapCoroutine(ref _coUnlockAnimation, Co_PlayUnlockAnimation(_reachedRow, reached));
        else if (_coUnlockAnimation is null or { IsOver: true })
            _pass.PrevShownLevel = _pass.CurrentStage;
    }

    private IEnumerator Co_PlayUnlockAnimation(int from, int to)
    {
        var (start, end) = (Offset, OffsetOf(to));
        var isLast = to == Step.Data.Length - 1;
        SR_Items.Enabled = false;
        AudioHelper.PlaySFX(SoundData.LP_Unlock);
        yield return _lockLineController.ShowUnlockAnimation();

        AudioHelper.PlaySFX(SoundData.LP_Scroll);
        yield return ViewUtil.Run(
            MOVE_DURATION,
            share =>
            {
                var way = EaseUtil.BackOut(share);
                MoveTo(float.Lerp(start, end, way));
                ShadeFrom(float.Lerp(from, to, way));
            }
        );

        AudioHelper.PlaySFX(SoundData.LP_Gauge);
        yield return ViewUtil.Run(FILL_DURATION, share => GrowTo(from, from + HALF_ROW + share * (to - from)));

        PlaceLockLine(to);
        if (!isLast)
        {
            AudioHelper.PlaySFX(SoundData.LP_Lock);
            yield return _lockLineController.ShowLockAnimation();
        }
        _coUnlockAnimation = null;
        ShowReached();
    }

    /// <summary>Whoever does something else has seen enough.</summary>
    private void EndUnlock()
    {
        if (_coUnlockAnimation is null)
            return;
        this.ReleaseCoroutine(ref _coUnlockAnimation);
        _lockLineController.ShowLocked();
        ShowReached();
    }

    private void ShowReached()
    {
        SR_Items.Enabled = _canvasGroupPopup.Interactable = true;
        SetReached(Step.IndexOf(_pass.CurrentStage));
        PlaceLockLine(_reachedRow);
        _rows!.RefreshAll();
        _pass.PrevShownLevel = _pass.CurrentStage;
    }

    private void SetReached(int row) => (_reachedRow, _front) = (row, row + HALF_ROW);

    /// <summary>A row opens when the way reaches it. The first glows for all of them.</summary>
    private void GrowTo(int from, float front)
    {
        _front = front;
        for (; _reachedRow + 1 < front; _reachedRow++)
        {
            _rows!.GetVisibleElement(_reachedRow + 1).Alive()?.ShowItemUnlockAnimation(Step.Purchased);
            AudioHelper.PlaySFX(SoundData.LP_Unlock_Cell);
            if (_reachedRow == from)
                AudioHelper.PlaySFX(SoundData.LP_Unlock_Cell_Glow, GLOW_VOLUME);
        }
        foreach (var row in _rows!.ElementViews)
            row.SetProgress(front);
    }

    private void PlaceLockLine(int row)
    {
        _lockLineController.Object.SetActive(row + 1 < Step.Data.Length);
        _lockLineController.Object.Rect!.AnchoredPosition = _lockLineController.Object.Rect.AnchoredPosition with { Y = -EndOf(row) };
        ShadeFrom(row);
    }

    /// <summary>What lies above is bright, all below lies in the shade. Where nothing lies below, neither is needed.</summary>
    private void ShadeFrom(float row)
    {
        RTF_UpperDimmed.Height = EndOf(row);
        RTF_LowerDimmed.Height = Math.Max(0, EndOf(Step.Data.Length - 1) + BOTTOM_HEIGHT - EndOf(row));
        var hasMore = row != Step.Data.Length - 1; // on its way there the list swings beyond it
        RTF_UpperDimmed.Object.SetActive(hasMore);
        RTF_LowerDimmed.Object.SetActive(hasMore);
    }

    private static float EndOf(float row) => TOP_HEIGHT + (row + 1) * CELL_HEIGHT;

    // ---- the list

    private void ScrollTo(int row) => MoveTo(OffsetOf(row));

    /// <summary>A row is seen two thirds down the window.</summary>
    private float OffsetOf(int row) => row < 1 ? 0 : EndOf(row) - WindowHeight * SEEN_AT;

    private void MoveTo(float offset) => _rows!.SetYCenter(-offset - WindowHeight / 2);
}
