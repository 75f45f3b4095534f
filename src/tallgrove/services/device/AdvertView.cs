using System.Globalization;
using System.Numerics;

namespace Tallgrove.Services;

/// <summary>An advert of the phone, over everything. The game's time stands still meanwhile, so it has to move by itself.</summary>
public sealed partial class AdvertView : UIBase
{
    private const float LONGEST_STAY = 30;
    private const float DEGREES = -10;

    private readonly List<Animator> _animators = [];
    private Action<bool>? _done;
    private float _seconds;
    private float _left;

    /// <param name="texts">What it is, why one needs it, what it really is, and how to end it early.</param>
    /// <param name="done">Whether it was seen to its end.</param>
    public void Run(string[] texts, float seconds, bool canStop, Action<bool> done)
    {
        (TMP_Title.Text, TMP_Desc.Text, TMP_Note.Text, TMP_Stop.Text) = (texts[0], texts[1], texts[2], texts[3]);
        BTN_Stop.Object.SetActive(canStop);
        (_seconds, _left, _done) = (seconds, seconds, done);
        _animators.AddRange(Object.GetAllInChildren<Animator>());
    }

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Close || button == BTN_Stop)
            End();
    }

    /// <summary>Whoever has seen it need not close it.</summary>
    protected override void OnUpdate()
    {
        var passed = Time.CoverDelta;
        _left -= passed;
        foreach (var animator in _animators)
            animator.Apply(passed);
        IMG_Rays.Object.LocalTurn += new Vector3(0, 0, DEGREES * passed);
        IMG_Left.FillAmount = Math.Clamp(_left / _seconds, 0, 1);
        TMP_Left.Text = Math.Ceiling(Math.Max(0, _left)).ToString(CultureInfo.InvariantCulture);
        if (_left <= 0 && !BTN_Close.Object.ActiveSelf)
        {
            GO_Countdown.SetActive(false);
            BTN_Stop.Object.SetActive(false);
            BTN_Close.Object.SetActive(true);
        }
        if (_left <= -LONGEST_STAY)
            End();
    }

    private void End()
    {
        Object.Destroy();
        var done = _done;
        _done = null;
        done?.Invoke(_left <= 0);
    }
}
