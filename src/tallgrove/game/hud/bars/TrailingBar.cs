namespace Tallgrove.Game;

/// <summary>A bar of health, and a pale one behind it that shows for a moment what has just been lost.</summary>
internal sealed class TrailingBar(ProgressView front, ProgressView? back, Curve? curve)
{
    private const float BACK_HP_ANIM_DURATION_SEC = 0.5f;

    private float _elapsed = BACK_HP_ANIM_DURATION_SEC;
    private float _start;

    /// <param name="trails">False: both bars are there at once.</param>
    public void Show(float share, bool trails)
    {
        front.Progress = share;
        if (!back.Exists())
            return;
        (_start, _elapsed) = (back.Progress, 0);
        if (trails && share < _start)
            return;
        _elapsed = BACK_HP_ANIM_DURATION_SEC;
        back.Progress = share;
    }

    /// <summary>In each frame.</summary>
    public void Update()
    {
        if (_elapsed >= BACK_HP_ANIM_DURATION_SEC || !back.Exists())
            return;
        _elapsed += Time.Delta;
        var share = Math.Min(_elapsed / BACK_HP_ANIM_DURATION_SEC, 1);
        back.Progress = float.Lerp(_start, front.Progress, curve?.At(share) ?? share);
    }
}
