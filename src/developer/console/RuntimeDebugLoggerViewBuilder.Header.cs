/*
 * Builds the two rows of the header, with their filters, buttons and opacity slider, and the
 * search field under them. CreateConsolePanel makes the header and the search bar and passes them
 * in; the methods fill them and return the controls, which are wired elsewhere. Each control is an
 * object with an image for the pointer and a component on the same object. As in the rest of the
 * class, _font must be set before.
 */
using System.Numerics;

namespace Tallgrove.Developer;

using static Elements;

/// <summary>The console's switches and its search field.</summary>
public static partial class RuntimeDebugLoggerViewBuilder
{
    private static SceneObject CreateHeaderRow(string name, RectTransform header, bool isUpper)
    {
        var rect = CreateUiObject(name, header.Object);
        // The row starts at a fifth of the width because the title takes the part before it. Of
        // the header's 128 units each row gets half, 64, so that controls 48 high fit in.
        rect.AnchorMin = new Vector2(0.2f, isUpper ? 0.5f : 0);
        rect.AnchorMax = new Vector2(1, isUpper ? 1 : 0.5f);
        rect.SizeDelta = default;
        var row = rect.Object.Add<HorizontalLayout>();
        (row.Spacing, row.Padding, row.ChildAlign) = (8, new Vector4(0, 8, 12, 8), s_left);
        return rect.Object;
    }

    private static Toggle CreateFilterToggle(string name, SceneObject parent, string text, bool isOn, float width = 132)
    {
        var rect = CreateUiObject(name, parent);
        rect.SizeDelta = new Vector2(width, 48);
        var background = CreateUiObject("Background", rect.Object);
        // The box reaches from 8 to 36, and the label after it starts at 40. A larger box needs a
        // larger margin there.
        Hold(background, s_left, new Vector2(8, 0), new Vector2(28));
        Paint(background, new Colour(0.25f, 0.25f, 0.25f));
        var mark = StretchFull(CreateUiObject("Checkmark", background.Object));
        Paint(mark, new Colour(0.3f, 0.85f, 0.45f), isHit: false);
        var label = CreateText("Label", rect.Object, text, 18, s_left, _font);
        label.Object.Rect!.Stretch(new Vector4(40, 0, 0, 0));
        (label.IsOneLine, label.IsHit) = (true, true); // a finger is larger than the box
        var toggle = rect.Object.Add<Toggle>();
        (toggle.Mark, toggle.IsOn) = (mark.Object, isOn);
        // Makes the mark agree with the starting state: "Collapse" and the pass-through switch
        // start without one.
        mark.Object.SetActive(isOn);
        return toggle;
    }

    private static Button CreateHeaderButton(string name, SceneObject parent, string text, Colour colour)
    {
        var rect = CreateUiObject(name, parent);
        rect.SizeDelta = new Vector2(96, 48);
        return CreateButton(rect, colour, text, 20, _font);
    }

    private static (Slider Opacity, Label Percent, Toggle PassThrough) CreateHeaderOptions(RectTransform header)
    {
        var row = CreateHeaderRow("HeaderOptions", header, isUpper: false);
        // CreateText stretches a label over its whole parent; Hold gives it a fixed size instead,
        // or it would lie across the row.
        Hold(CreateText("OpacityLabel", row, "Opacity", 18, s_left, _font).Object.Rect!, s_left, default, new Vector2(88, 32));
        var slider = CreateOpacitySlider(row);
        // The text has to agree with the value the slider starts with, 100.
        var percent = CreateText("OpacityValue", row, "100%", 18, s_left, _font);
        Hold(percent.Object.Rect!, s_left, default, new Vector2(72, 32));
        return (slider, percent, CreateFilterToggle("ThroughToggle", row, "Raycast Pass Through", false, width: 300));
    }

    private static Slider CreateOpacitySlider(SceneObject parent)
    {
        var rect = CreateUiObject("OpacitySlider", parent);
        rect.SizeDelta = new Vector2(180, 28);
        Paint(rect, new Colour(0.12f, 0.12f, 0.12f, 0.95f), RoundedSprite);
        // The fill lets the pointer through to the track behind it, which is on the same object as
        // the slider.
        var fill = Paint(
            StretchFull(CreateUiObject("Fill", rect.Object), 6, 8, 6, 8),
            new Colour(0.3f, 0.55f, 0.85f),
            RoundedSprite,
            isHit: false
        );
        fill.Fill = FillKind.Horizontal;
        var handle = CreateUiObject("Handle", rect.Object);
        handle.SizeDelta = new Vector2(16, 28);
        Paint(handle, new Colour(0.9f, 0.9f, 0.9f));
        // The limits are set before the value, so 100 already lies within them when it is
        // assigned. The least is 10, so this slider cannot be drawn down to nothing.
        var slider = rect.Object.Add<Slider>();
        (slider.Fill, slider.Knob, slider.Least, slider.Most, slider.Step) = (fill, handle, 10, 100, 1);
        slider.Value = 100;
        return slider;
    }

    private static (InputField Field, Button Clear) CreateSearchInput(RectTransform bar)
    {
        var rect = StretchFull(CreateUiObject("SearchInputField", bar.Object));
        var border = Paint(rect, new Colour(0.15f, 0.15f, 0.15f));
        // Leaves a rim 3 wide of the outer image. Both have the same colour, so the rim shows only
        // once the outer one is coloured differently; that image is what LogSearchInputFocus is
        // given.
        Paint(StretchFull(CreateUiObject("Inside", rect.Object), 3, 3, 3, 3), new Colour(0.15f, 0.15f, 0.15f), isHit: false);
        // The 46 at the right are the clear button's 40 and its distance of 6 from the edge, so
        // long text is clipped before it runs under the button.
        var area = StretchFull(CreateUiObject("Text Area", rect.Object), 12, 6, 46, 6);
        area.Object.Add<Clip>();
        var hint = CreateText("Placeholder", area.Object, "Search logs...", 20, s_left, _font);
        var text = CreateText("Text", area.Object, "", 20, s_left, _font);
        (hint.Colour, text.IsOneLine) = (new Colour(1, 1, 1, 0.35f), true);
        var field = rect.Object.Add<InputField>();
        (field.Label, field.Hint) = (text, hint);
        rect.Object.Add<LogSearchInputFocus>().Bind(border);
        return (field, CreateSearchClearButton(rect));
    }

    private static Button CreateSearchClearButton(RectTransform field)
    {
        var rect = CreateUiObject("SearchClearButton", field.Object);
        Hold(rect, new Vector2(1, 0.5f), new Vector2(-6, 0), new Vector2(40));
        return CreateButton(rect, new Colour(0.28f, 0.28f, 0.28f), "X", 18, _font);
    }
}
