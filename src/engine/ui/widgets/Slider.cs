/*
 * Turns a press or drag along a rectangle into a number between Least and Most, and shows it as a
 * fill and a knob. Presses and drags both end in Take, which sets Value; its setter refits and
 * raises Changed, and Show places the knob by Share.
 */
using System.Numerics;

namespace Corvane.Engine;

public sealed class Slider : Widget, IPressable, IDraggable
{
    private bool _isTaken;

    [Set]
    public float Least
    {
        get;
        set => Change(ref field, value);
    }

    [Set]
    public float Most
    {
        get;
        set => Change(ref field, value);
    } = 1;

    /// <summary>0: any value.</summary>
    [Set]
    public float Step
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Always one that the slider can show, also when its ends are set later.</summary>
    [Set]
    public float Value
    {
        // The raw number is kept and fitted at each read. From 0 to 10 by steps of 4, 7 reads as
        // 8, and 11 rounds to 12 and is clamped to 10. The inner Max keeps Clamp from throwing
        // when Most lies below Least.
        get => Math.Clamp(Step > 0 ? Least + MathF.Round((field - Least) / Step) * Step : field, Least, Math.Max(Least, Most));
        set
        {
            var old = Value;
            field = value;
            // Compares what is shown, so dragging within one step raises nothing.
            if (Value == old)
                return;
            Refit();
            Changed.Invoke(Value);
        }
    }

    /// <summary>Grows with the value, and what is dragged along it.</summary>
    [Set]
    public Image? Fill { get; set; }

    [Set]
    public RectTransform? Knob { get; set; }

    public ChangeEvent<float> Changed { get; } = new();

    /// <summary>0 to 1.</summary>
    public float Share => Most > Least ? (Value - Least) / (Most - Least) : 0;

    void IPressable.OnPress(Pointer pointer)
    {
        _isTaken = IsInteractable;
        Take(pointer);
    }

    void IPressable.OnRelease(Pointer pointer) { }

    bool IDraggable.WantsDrag(Pointer pointer) => _isTaken;

    void IDraggable.OnBeginDrag(Pointer pointer) { }

    void IDraggable.OnDrag(Pointer pointer) => Take(pointer);

    void IDraggable.OnEndDrag(Pointer pointer) { }

    private void Take(Pointer pointer)
    {
        var rect = Object.Rect!;
        var at = rect.ToLocal(pointer.Position).X - rect.Rect.X;
        if (!IsInteractable || float.IsNaN(at)) // a window that closes under the finger has no size
            return;
        // The knob's centre stays half its width off both ends. With a width of 200 and a knob of
        // 20, a finger at 55 gives 45 / 180, a share of 0.25.
        var end = Knob is null ? 0 : Knob.Width / 2;
        Value = Least + (Most - Least) * Math.Clamp((at - end) / Math.Max(1, rect.Width - 2 * end), 0, 1);
    }

    private protected override void Show()
    {
        Fill?.FillAmount = Share;
        if (Knob is null || Object.Rect is not { Width: > 0 } rect)
            return;
        var end = Knob.Width / 2 / rect.Width;
        // The way back from Take: a share of 0.25 gives 0.05 + 0.9 * 0.25 = 0.275, which is 55 of
        // 200.
        var at = end + (1 - 2 * end) * Share;
        (Knob.AnchorMin, Knob.AnchorMax) = (new Vector2(at, 0.5f), new Vector2(at, 0.5f));
    }

    protected override void OnRectChanged() => Show();
}
