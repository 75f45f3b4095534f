/*
 * Shows gained amounts as short texts that rise and fade, using a fixed set of them in rotation.
 * The view starts the text whose turn it is and hurries the one before, so that quick gains
 * overlap less. Each text runs its own routine and hides itself at the end; disabling the view
 * stops them all and starts the rotation over.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.Player;

/// <summary>"+12", which rises and fades.</summary>
public sealed class CurrencyGainText : BehaviourBase
{
    private const float ANIMATION_DURATION = 0.5f;
    private const float MOVE_DISTANCE = 20;
    private const float FADE_START_TIME = 0.3f;
    private const float NORMAL_SPEED = 1;
    private const float ACCELERATED_SPEED = 2;

    [Set]
    private Label _gainText = null!;

    /// <summary>
    /// Read anew in every frame, so a change takes effect in the middle of the animation.
    /// </summary>
    private float _currentSpeed;

    public bool IsAnimating { get; private set; }

    public void StartAnimation(int amount)
    {
        Object.SetActive(true);
        _gainText.Text = "+" + amount.ToStringWithUnit();
        (IsAnimating, _currentSpeed) = (true, NORMAL_SPEED);
        StartRoutine(Co_Animate());
    }

    public void StopAnimation()
    {
        StopAllRoutines();
        IsAnimating = false;
        Object.SetActive(false);
    }

    /// <summary>Makes room for the next.</summary>
    public void SetAcceleratedSpeed() => _currentSpeed = ACCELERATED_SPEED;

    private IEnumerator Co_Animate()
    {
        // Share runs from 0 to 1, in 0.5 seconds at normal speed and in 0.25 when accelerated
        // throughout.
        for (var share = 0f; share < 1; share += Time.Delta * _currentSpeed / ANIMATION_DURATION)
        {
            Object.Rect!.AnchoredPosition = new Vector2(0, share * MOVE_DISTANCE);
            // The fade start is a share of the way, not seconds: opaque up to 0.3, then falling
            // evenly, so 0.65 gives 1 - 0.35 / 0.7 = 0.5.
            _gainText.Colour = _gainText.Colour.WithAlpha(1 - Math.Max(share - FADE_START_TIME, 0) / (1 - FADE_START_TIME));
            yield return null;
        }
        StopAnimation();
    }
}

/// <summary>Uses its texts in turn.</summary>
public sealed class CurrencyGainTextView : BehaviourBase
{
    [Set]
    private List<CurrencyGainText> _gainText = [];

    private int _currentGainTextIndex;

    public void ShowGainText(int amount)
    {
        if (_gainText.Count == 0)
            return;
        var current = _gainText[_currentGainTextIndex];
        // Adding the count before the modulo keeps the index from going negative: with three
        // texts, 0 leads to 2. With a single text this is the current one, which is stopped below
        // before the check.
        var previous = _gainText[(_currentGainTextIndex + _gainText.Count - 1) % _gainText.Count];
        if (current.IsAnimating)
            current.StopAnimation();
        if (previous.IsAnimating)
            previous.SetAcceleratedSpeed();
        current.StartAnimation(amount);
        _currentGainTextIndex = (_currentGainTextIndex + 1) % _gainText.Count;
    }

    protected override void OnDisable()
    {
        foreach (var text in _gainText)
            if (text.IsAnimating)
                text.StopAnimation();
        _currentGainTextIndex = 0;
    }
}
