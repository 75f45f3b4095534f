/*
 * Switches a two-state widget by click or by assignment. A real change of IsOn first refreshes the
 * pictures and marks through Show and then, once the object is in a scene, tells the view above
 * and after it the handlers. The knob moves apart from this: OnUpdate brings it towards the state
 * frame by frame.
 */
using System.Numerics;

namespace Corvane.Engine;

public sealed class Toggle : Widget, IClickable
{
    private const float SlideSeconds = 0.15f;

    /// <summary>
    /// Negative until the knob is first placed, so that it starts at its end instead of sliding
    /// there; afterwards 0 to 1.
    /// </summary>
    private float _slid = -1;

    /// <summary>"toggle" or "checkbox": the looks of <c>Common/…-on</c> and <c>Common/…-off</c>.</summary>
    [Set]
    public string Style
    {
        get;
        set
        {
            if (!Replace(ref field, value))
                return;
            On = Common($"{value}-on");
            // Without a checkbox-off picture, the style checkbox takes Common/checkbox for off.
            Off = Common(Assets.Has($"Common/{value}-off") ? $"{value}-off" : value);
            Refit();
        }
    } = "";

    [Set]
    public Sprite? On { get; set; }

    [Set]
    public Sprite? Off { get; set; }

    /// <summary>Shown only while it is on, or only while it is off.</summary>
    [Set]
    public SceneObject? Mark { get; set; }

    [Set]
    public SceneObject? Unmark { get; set; }

    /// <summary>Slides from the left to the right.</summary>
    [Set]
    public RectTransform? Knob { get; set; }

    [Set]
    public bool IsOn
    {
        get;
        set
        {
            if (Change(ref field, value) && Object?.Scene is not null)
                Tell();
        }
    }

    public ChangeEvent<bool> Changed { get; } = new();

    void IClickable.OnClick(Pointer pointer) => IsOn = !IsOn;

    private void Tell()
    {
        Guard.Tell(Object.GetInParents<IClickEventable>(), this, static (view, toggle) => view.OnToggleEvent(toggle));
        Changed.Invoke(IsOn);
    }

    protected override void OnUpdate()
    {
        var goal = IsOn ? 1 : 0;
        if (Knob is null || _slid == goal)
            return;
        _slid = _slid < 0 ? goal : Math.Clamp(_slid + (IsOn ? 1 : -1) * Time.UnscaledDelta / SlideSeconds, 0, 1);
        // Half linear, half smoothstep: _slid 0.25 becomes about 0.203, which puts the anchor at
        // about 0.352 on its way from 0.25 to 0.75.
        var share = 0.25f + 0.5f * float.Lerp(_slid, _slid * _slid * (3 - 2 * _slid), 0.5f);
        (Knob.AnchorMin, Knob.AnchorMax) = (new Vector2(share, 0.5f), new Vector2(share, 0.5f));
    }

    private protected override void Show()
    {
        if (On is not null && Get<Image>() is { } image)
            image.Sprite = IsOn ? On : Off;
        Mark?.SetActive(IsOn);
        Unmark?.SetActive(!IsOn);
    }
}
