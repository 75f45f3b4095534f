/*
 * Builds the parts of the console below its header: the scroll views for list and detail, their
 * scrollbar with arrow buttons, the splitter, the handle for resizing and the template of a row.
 * CreateConsolePanel calls these methods and passes on what they return. The detail view is a list
 * view with a text put into it, so a change to CreateScrollView shows in both. Texts take their
 * style from _font, which Build has to set beforehand.
 */
using System.Numerics;

namespace Tallgrove.Developer;

using static Elements;

/// <summary>The console's list, and the line that is read.</summary>
public static partial class RuntimeDebugLoggerViewBuilder
{
    private const float BAR_WIDTH = 20;

    /// <returns>Also the images that catch the pointer: background, window, bar and its handle.</returns>
    private static (ScrollView View, Image[] Images) CreateScrollView(string name, SceneObject parent, Colour colour)
    {
        var rect = StretchFull(CreateUiObject(name, parent));
        var background = Paint(rect, colour);
        // The right margin equals the width of the bar, so the window ends where the bar begins.
        var window = StretchFull(CreateUiObject("Viewport", rect.Object), 0, 0, BAR_WIDTH, 0);
        // Hardly visible, but still an image that catches the pointer over the whole window.
        var windowImage = Paint(window, new Colour(1, 1, 1, 0.01f));
        window.Object.Add<Clip>();
        var content = TopStrip(CreateUiObject("Content", window.Object), 0, 0);
        var scroll = rect.Object.Add<ScrollView>();
        (scroll.Viewport, scroll.Content, scroll.End) = (window, content, ScrollEnd.Clamped);
        // The background must stay first: CreateDetailScrollView reaches it by index 0 and cuts it
        // off the array.
        return (scroll, [background, windowImage, .. CreateVerticalScrollbar(scroll)]);
    }

    private static Image[] CreateVerticalScrollbar(ScrollView scroll)
    {
        var bar = CreateUiObject("Scrollbar Vertical", scroll.Object);
        // Pivot and anchors lie on the right edge and the anchors span the full height. SizeDelta
        // therefore gives the width alone, and its zero adds nothing to the height.
        bar.Pivot = new Vector2(1, 0.5f);
        bar.AnchorMin = new Vector2(1, 0);
        bar.AnchorMax = Vector2.One;
        bar.SizeDelta = new Vector2(BAR_WIDTH, 0);
        bar.AnchoredPosition = default;
        var track = Paint(bar, new Colour(0.12f, 0.12f, 0.12f, 0.95f), RoundedSprite);
        // The 44 at each end are the 24 of an arrow button and the 20 by which the handle reaches
        // beyond this area. A handle at the very top thus stops at the button's edge instead of
        // covering it.
        var way = StretchFull(CreateUiObject("Sliding Area", bar.Object), 2, 44, 2, 44);
        var handle = StretchFull(CreateUiObject("Handle", way.Object), 0, -20, 0, -20);
        var handleImage = Paint(handle, new Colour(0.48f, 0.48f, 0.48f), RoundedSprite);
        bar.Object.Add<LogScrollbar>().Bind(scroll, handle);
        CreateScrollArrowButton("ArrowUp", bar, scroll, "▲", 1);
        CreateScrollArrowButton("ArrowDown", bar, scroll, "▼", -1);
        return [track, handleImage];
    }

    private static void CreateScrollArrowButton(string name, RectTransform bar, ScrollView scroll, string sign, int direction)
    {
        var rect = CreateUiObject(name, bar.Object);
        // Anchors count upwards, so direction 1 gives 1, the top end, and -1 gives 0, the bottom.
        // The same value serves as pivot, which keeps the button inside the bar.
        var end = direction > 0 ? 1 : 0;
        rect.Pivot = new Vector2(0.5f, end);
        rect.AnchorMin = new Vector2(0, end);
        rect.AnchorMax = new Vector2(1, end);
        // The width is taken from the bar: 20 less 2 leaves 18, one unit free on each side.
        rect.SizeDelta = new Vector2(-2, 24);
        rect.AnchoredPosition = default;
        CreateButton(rect, new Colour(0.22f, 0.22f, 0.22f), sign, 12, _font);
        rect.Object.Add<LogScrollArrowButton>().Bind(scroll, direction, 0.12f);
    }

    private static (ScrollView Scroll, Label Text, Image[] Images) CreateDetailScrollView(RectTransform panel)
    {
        var (scroll, images) = CreateScrollView("DetailScrollView", panel.Object, Colour.Clear);
        // The clear background lets the pointer through and is left out of the returned images, so
        // the appearance never receives it.
        images[0].IsHit = false;
        scroll.Viewport!.Object.Add<LogDetailCopyGesture>().Bind(1);
        var text = CreateText("DetailText", scroll.Content!.Object, "", 20, new Vector2(0, 1), _font);
        // Replaces the full stretch from CreateText: the text now hangs from the top of the
        // content, 12 in from the top and the sides, and starts without height.
        TopStrip(text.Object.Rect!, 12, 0, 12);
        return (scroll, text, images[1..]);
    }

    private static (RectTransform Handle, Image Image, Button Close) CreateSplitterHandle(RectTransform body)
    {
        var rect = CreateUiObject("SplitterHandle", body.Object);
        var image = Paint(rect, new Colour(0.35f, 0.35f, 0.35f));
        rect.Object.Add<LogDragHandle>();
        var grip = CreateText("GripLabel", rect.Object, "...", 16, s_middle, _font);
        // The 52 at the right keep the grip clear of the close button, which is 44 wide and held 6
        // from the edge, 50 together.
        grip.Object.Rect!.Stretch(new Vector4(0, 0, 52, 0));
        return (rect, image, CreateSplitterCloseButton(rect));
    }

    private static Button CreateSplitterCloseButton(RectTransform splitter)
    {
        var rect = CreateUiObject("DetailCloseButton", splitter.Object);
        Hold(rect, new Vector2(1, 0.5f), new Vector2(-6, 0), new Vector2(44, 28));
        return CreateButton(rect, new Colour(0.22f, 0.22f, 0.22f), "X", 18, _font);
    }

    private static RectTransform CreateTopResizeHandle(RectTransform panel)
    {
        var rect = CreateUiObject("TopResizeHandle", panel.Object);
        Paint(rect, new Colour(0.25f, 0.25f, 0.25f, 0.9f));
        rect.Object.Add<LogDragHandle>();
        CreateText("GripLabel", rect.Object, "=", 18, s_middle, _font);
        return rect;
    }

    private static LogItemUI CreateRowTemplate(RectTransform panel)
    {
        var row = TopStrip(CreateUiObject("LogItem", panel.Object), 0, 48);
        // Only a pattern for rows, so it is switched off before anything visible is added to it.
        row.Object.SetActive(false);
        var background = Paint(row, Colour.White);
        var button = row.Object.Add<Button>();
        (button.Sound, button.IsStill) = ("none", true);

        // The sign covers the first twentieth of the row, less small offsets; the message below
        // starts at the same 0.05. Change both together.
        var sign = CreateUiObject("TypeIndicator", row.Object);
        (sign.AnchorMin, sign.AnchorMax) = (default, new Vector2(0.05f, 1));
        (sign.OffsetMin, sign.OffsetMax) = (new Vector2(2, 6), new Vector2(-1, -6));
        var dot = Paint(StretchFull(CreateUiObject("TypeIndicatorDot", sign.Object), 4, 4, 4, 4), Colour.White, CircleSprite, isHit: false);
        dot.KeepsShape = true;

        var accent = CreateUiObject("SelectionAccent", row.Object);
        accent.Pivot = s_left;
        accent.AnchorMin = default;
        accent.AnchorMax = new Vector2(0, 1);
        // Both anchors lie at the left edge, so the accent is 2 wide and as high as the row.
        accent.SizeDelta = new Vector2(2, 0);
        accent.AnchoredPosition = default;
        var message = CreateText("MessageText", row.Object, "", 20, s_left, _font);
        message.IsOneLine = true;
        // The 56 at the right leave room for the badge: 36 wide and 12 from the edge makes 48,
        // with 8 between them.
        StretchWithin(message, new Vector2(0.05f, 0), Vector2.One, 8, 4, 56, 4);

        var badge = CreateUiObject("CountBadgeBackground", row.Object);
        Hold(badge, new Vector2(1, 0.5f), new Vector2(-12, 0), new Vector2(36));
        var count = CreateText("CountBadgeText", badge.Object, "1", 16, s_middle, _font);

        var item = row.Object.Add<LogItemUI>();
        // The accent and the badge get their images only here. Like the dot and the texts they do
        // not catch the pointer, so a press anywhere on the row meets its background, on the
        // object that has the button.
        item.BindReferences(
            button,
            message,
            count,
            background,
            dot,
            Paint(accent, Colour.White, isHit: false),
            Paint(badge, new Colour(0, 0, 0, 0.85f), CircleSprite, isHit: false)
        );
        return item;
    }
}
