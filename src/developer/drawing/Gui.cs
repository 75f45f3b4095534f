/*
 * Lets tools be described anew in every frame while their interface objects are kept. Each call
 * between Begin and End takes the next slot in the order of the calls; Take reuses it if kind and
 * parent are the same, and otherwise removes it and all later ones before making a new one. Slots
 * also carry a press or the last value from one frame to the next. BeginScroll makes its content
 * the parent for what follows, until EndScroll.
 */
using System.Numerics;

namespace Tallgrove.Developer;

using static Elements;

/// <summary>
/// Draws tools anew in each frame, between <see cref="Begin"/> and <see cref="End"/>: whoever asks for a button learns whether it has been
/// pressed.
/// Places count from the upper left. What stays the same keeps its elements.
/// </summary>
public sealed class Gui
{
    private const float LETTERS = 19;

    private static readonly Colour s_plain = new(0.2f, 0.24f, 0.29f);
    private static readonly Colour s_chosen = new(0.16f, 0.44f, 0.8f);
    private static readonly Colour s_dark = new(0.06f, 0.08f, 0.1f);

    /// <summary>
    /// Kind and Parent decide whether a slot can be used again. Text and Value hold what was last
    /// returned to the caller, which shows who has changed it since.
    /// </summary>
    private sealed record Slot(string Kind, SceneObject Parent, RectTransform Rect)
    {
        public bool IsPressed;
        public string Text = "";
        public float Value;
    }

    /// <summary>
    /// In the order of the calls, so a scroll's slot comes before those of its content.
    /// </summary>
    private readonly List<Slot> _slots = [];
    private readonly Stack<SceneObject> _parents = [];
    private int _next;

    public SceneObject Root { get; }
    public static Vector2 Size => Interface.Size;

    public Gui(int order)
    {
        Root = new SceneObject("Gui");
        Root.Add<Canvas>().Order = order;
    }

    public void Begin()
    {
        _next = 0;
        // A scroll left open in the last frame does not carry over into this one.
        _parents.Clear();
        _parents.Push(Root);
    }

    /// <summary>
    /// Slots that this frame did not reach are destroyed, so a tool disappears once it is no longer
    /// asked for.
    /// </summary>
    public void End() => Forget(_next);

    public void Box(Rect place, Colour colour)
    {
        var slot = Take(nameof(Box), place, static rect => Paint(rect, Colour.White));
        slot.Rect.Object.Get<Image>()!.Colour = colour;
    }

    /// <param name="align">None: at the left.</param>
    public void Label(Rect place, string text, float size = LETTERS, Vector2? align = null)
    {
        var slot = Take(nameof(Label), place, static rect => CreateText("Text", rect.Object, "", LETTERS, s_left));
        var label = slot.Rect.GetInChildren<Label>()!;
        (label.FontSize, label.Align, label.Text) = (size, align ?? s_left, text);
    }

    public static float HeightOf(string text, float width, float size = LETTERS)
    {
        // An estimate that takes a letter as 0.55 of the size. 100 letters at size 19 make 1045
        // units; at width 500 that is 1 + 2 = 3 lines and a height of 71.25. An empty text counts
        // as one line, and a width below 1 is taken as 1, which avoids a division by zero.
        var lines = 0;
        foreach (var line in text.AsSpan().EnumerateLines())
            lines += 1 + (int)(line.Length * size * 0.55f / Math.Max(1, width));
        return lines * size * 1.25f;
    }

    /// <returns>Whether it has been pressed since the last frame.</returns>
    public bool Button(Rect place, string text, bool isChosen = false, float size = LETTERS)
    {
        // The handler is added only when the slot is made, or presses would gather one handler per
        // frame. It just sets a flag, which the next call reads.
        var slot = Take(
            nameof(Button),
            place,
            static rect => CreateButton(rect, s_plain, "", LETTERS).IsStill = true,
            static slot => slot.Rect.Object.Get<Button>()!.Clicked.Add(() => slot.IsPressed = true)
        );
        slot.Rect.Object.Get<Image>()!.Colour = isChosen ? s_chosen : s_plain;
        var label = slot.Rect.GetInChildren<Label>()!;
        (label.FontSize, label.Text) = (size, text);
        // Read and cleared together, so a press is reported once; several between two frames count
        // as one.
        var isPressed = slot.IsPressed;
        slot.IsPressed = false;
        return isPressed;
    }

    public float Slider(Rect place, float value, float least, float most)
    {
        var slot = Take(
            nameof(Slider),
            place,
            static rect =>
            {
                Paint(rect, s_dark);
                var fill = Paint(StretchFull(CreateUiObject("Fill", rect.Object)), s_chosen, isHit: false);
                fill.Fill = FillKind.Horizontal;
                var knob = CreateUiObject("Knob", rect.Object);
                knob.SizeDelta = new Vector2(14, 26);
                Paint(knob, Colour.White, RoundedSprite);
                var slider = rect.Object.Add<Slider>();
                (slider.Fill, slider.Knob) = (fill, knob);
            }
        );
        var slider = slot.Rect.Object.Get<Slider>()!;
        (slider.Least, slider.Most) = (least, most);
        // A value unlike the one last returned comes from the caller and wins; otherwise the
        // slider's own stands. If 5 was returned, the player drags to 7 and the caller passes 5,
        // then 7 is returned. The caller must pass that 7 next time, or the slider jumps back to
        // 5.
        if (slot.Value != value)
            slider.Value = value;
        return slot.Value = slider.Value;
    }

    public string TextField(Rect place, string text)
    {
        var slot = Take(
            nameof(TextField),
            place,
            static rect =>
            {
                Paint(rect, s_dark);
                var label = CreateText("Text", rect.Object, "", LETTERS, s_left);
                label.Object.Rect!.Stretch(new Vector4(8, 0, 8, 0));
                label.IsOneLine = true;
                rect.Object.Add<InputField>().Label = label;
            }
        );
        var field = slot.Rect.Object.Get<InputField>()!;
        // The same rule as for the slider: the field is overwritten only if the caller's text
        // differs from the last one returned, so typing is kept.
        if (slot.Text != text)
            field.Text = text;
        return slot.Text = field.Text;
    }

    /// <summary>Until <see cref="EndScroll"/> places count from the upper left of what is scrolled.</summary>
    public void BeginScroll(Rect place, float contentHeight)
    {
        var slot = Take(
            "Scroll",
            place,
            static rect =>
            {
                Paint(rect, s_dark);
                rect.Object.Add<Clip>();
                var scroll = rect.Object.Add<ScrollView>();
                (scroll.Content, scroll.End) = (TopStrip(CreateUiObject("Content", rect.Object), 0, 0), ScrollEnd.Clamped);
            }
        );
        var content = slot.Rect.Object.Get<ScrollView>()!.Content!;
        // Set in each frame, since the content may grow while the slot stays.
        content.Height = contentHeight;
        _parents.Push(content.Object);
    }

    /// <summary>
    /// Needs one BeginScroll before it. One call too many takes the root off the stack, and the
    /// next element then fails for want of a parent.
    /// </summary>
    public void EndScroll() => _parents.Pop();

    private Slot Take(string kind, Rect place, Action<RectTransform> make, Action<Slot>? wire = null)
    {
        var parent = _parents.Peek();
        // If a frame drew label, button, box and the next asks for label, box, the second slot
        // does not match: button and old box go, and a new box is made.
        if (_next >= _slots.Count || _slots[_next].Kind != kind || _slots[_next].Parent != parent)
        {
            Forget(_next); // later ones would lie below it
            var rect = CreateUiObject(kind, parent);
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new Vector2(0, 1), new Vector2(0, 1), new Vector2(0, 1));
            make(rect);
            // Forget has cut the list down to _next entries, so the new slot lands exactly at that
            // index, where the next line reads it.
            _slots.Add(new Slot(kind, parent, rect));
            wire?.Invoke(_slots[_next]);
        }
        // Reused or new, the slot is placed afresh in each call. Y is negated because places count
        // downwards from the upper left corner.
        var slot = _slots[_next++];
        (slot.Rect.AnchoredPosition, slot.Rect.SizeDelta) = (new Vector2(place.X, -place.Y), place.Size);
        return slot;
    }

    private void Forget(int from)
    {
        // Backwards, so that what lies in a scroll is destroyed before the scroll itself.
        for (var i = _slots.Count - 1; i >= from; i--)
            _slots[i].Rect.Object.Destroy();
        _slots.RemoveRange(from, _slots.Count - from);
    }
}
