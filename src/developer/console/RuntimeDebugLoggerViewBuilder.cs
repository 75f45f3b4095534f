/*
 * Puts the whole console together in code and returns its root, still switched off. Build fetches
 * the font first, because the texts of all parts of this class read _font, then adds the view, the
 * controller and the notifier to the root. CreateConsolePanel makes the panel, binds its
 * appearance and layout and returns the controls as LogWidgets. The view is bound to these before
 * the controller is given the view.
 */
using System.Numerics;

namespace Tallgrove.Developer;

using static Elements;

/// <summary>Makes the console's interface. It needs no file, so that it also shows why files are missing.</summary>
public static partial class RuntimeDebugLoggerViewBuilder
{
    private const int ORDER = 32000;

    /// <summary>The console counts in 1080 units across, the interface in 720.</summary>
    private const float FINER = 1.5f;

    [Lasting]
    private static string _font = "";

    /// <returns>It sleeps, until somebody switches it on.</returns>
    public static SceneObject Build(bool createFloatingButton)
    {
        // Asked for again at each build, and before the first label, since labels take the style's
        // name when they are made.
        _font = RuntimeDebugLoggerFontFactory.GetOrCreate();
        var root = new SceneObject("RuntimeDebugLogger");
        root.Add<Canvas>().Order = ORDER;
        var rect = root.Rect!;
        (rect.Pivot, rect.AnchorMax) = (default, new Vector2(FINER));
        rect.AnchoredPosition = default;
        // Undoes the larger anchors: over an interface 720 wide the root counts 720 * 1.5 = 1080
        // units and is drawn at two thirds, 720 again. With the pivot at the lower left it shrinks
        // towards that corner and still covers the same area.
        root.LocalScale = new Vector3(1 / FINER);
        // Off before the components are added, so that nothing half built is seen;
        // RuntimeDebugLogger switches it on.
        root.SetActive(false);

        var (view, controller, toast) = (root.Add<LogView>(), root.Add<LogController>(), root.Add<LogToastNotifier>());
        var floating = createFloatingButton ? CreateFloatingButton(root) : null;
        // Without a floating button the widget stays null, and the view has to cope with that.
        view.BindReferences(CreateConsolePanel(root, toast) with { FloatingButton = floating });
        // Made last, so that it lies above the panel and the button: later siblings cover earlier
        // ones.
        CreateToast(root, toast);
        controller.BindView(view);
        return root;
    }

    private static Button CreateFloatingButton(SceneObject root)
    {
        var rect = CreateUiObject("FloatingButton", root);
        Hold(rect, new Vector2(1, 0), new Vector2(-48, 48), new Vector2(96));
        return CreateButton(rect, new Colour(0.15f, 0.45f, 0.75f, 0.95f), "DBG", 28, _font);
    }

    private static LogWidgets CreateConsolePanel(SceneObject root, LogToastNotifier toast)
    {
        var panel = CreateUiObject("ConsolePanel", root);
        var background = Paint(panel, new Colour(0.05f, 0.05f, 0.05f, 0.94f));
        var group = panel.Object.Add<CanvasGroup>();
        // The panel has a switch of its own. Switching the root on shows at most the floating
        // button; the panel waits until it is opened.
        panel.Object.SetActive(false);
        var (layout, appearance) = (panel.Object.Add<LogConsoleLayout>(), panel.Object.Add<LogConsoleAppearance>());

        // The strips follow one another from the top: header 24 to 152, divider at 152, search bar
        // 152 to 208, body from 208 down. Whoever changes one height must move all that comes
        // below it.
        var header = TopStrip(CreateUiObject("Header", panel.Object), 24, 128);
        var title = CreateText("TitleText", header.Object, "Debug Console", 24, s_left, _font);
        StretchWithin(title, default, new Vector2(0.2f, 1), 12, 8, 4, 8);
        var controls = CreateHeaderRow("HeaderControls", header, isUpper: true);
        var verbose = CreateFilterToggle("VerboseToggle", controls, "Log", true);
        var warning = CreateFilterToggle("WarningToggle", controls, "Warn", true);
        var error = CreateFilterToggle("ErrorToggle", controls, "Error", true);
        var collapse = CreateFilterToggle("CollapseToggle", controls, "Collapse", false);
        var clear = CreateHeaderButton("ClearButton", controls, "Clear", new Colour(0.55f, 0.18f, 0.18f));
        var close = CreateHeaderButton("CloseButton", controls, "X", new Colour(0.35f, 0.12f, 0.12f));
        var (slider, percent, through) = CreateHeaderOptions(header);
        Paint(TopStrip(CreateUiObject("HeaderDivider", panel.Object), 152, 1, 12), new Colour(1, 1, 1, 0.15f), isHit: false);

        var bar = TopStrip(CreateUiObject("SearchBar", panel.Object), 152, 56, 12);
        var (search, searchClear) = CreateSearchInput(bar);
        var body = StretchFull(CreateUiObject("BodyArea", panel.Object), 12, 208, 12, 12);
        var (list, listImages) = CreateScrollView("LogScrollView", body.Object, new Colour(0.08f, 0.08f, 0.08f));
        var detail = CreateUiObject("DetailPanel", body.Object);
        var detailImage = Paint(detail, new Colour(0.1f, 0.1f, 0.1f, 0.98f));
        detail.Object.Add<Clip>();
        var (detailScroll, detailText, detailImages) = CreateDetailScrollView(detail);
        var (splitter, splitterImage, detailClose) = CreateSplitterHandle(body);
        // The template belongs to the panel and not to the list's content, so it is not counted
        // among the rows.
        var row = CreateRowTemplate(panel);
        var top = CreateTopResizeHandle(panel);

        // These are the images whose look the appearance governs. A new surface that should follow
        // the slider or let the pointer through has to be added here.
        appearance.Bind(group, [background, .. listImages, detailImage, .. detailImages, splitterImage], slider, percent, through);
        // Panel, top handle, splitter and detail have been given no anchors or size up to here;
        // the layout receives them together with the parts they border on.
        layout.BindReferences(panel, top, header, bar, body, list.Object.Rect!, splitter, detail);
        return new LogWidgets
        {
            ConsolePanel = panel.Object,
            Layout = layout,
            Close = close,
            Clear = clear,
            Verbose = verbose,
            Warning = warning,
            Error = error,
            Collapse = collapse,
            Search = search,
            SearchClear = searchClear,
            List = list,
            RowTemplate = row,
            Detail = detailScroll,
            DetailText = detailText,
            DetailClose = detailClose,
            CopyGesture = detailScroll.Viewport!.Get<LogDetailCopyGesture>()!,
            Toast = toast,
        };
    }

    private static void CreateToast(SceneObject root, LogToastNotifier notifier)
    {
        var toast = CreateUiObject("Toast", root);
        // Held at the middle of the upper edge. Heights count upwards, so -120 puts it below the
        // edge.
        Hold(toast, new Vector2(0.5f, 1), new Vector2(0, -120), new Vector2(520, 72));
        Paint(toast, new Colour(0.1f, 0.1f, 0.1f, 0.92f), isHit: false);
        // Neither the group nor the image takes input, so a toast does not block what lies under
        // it.
        var group = toast.Object.Add<CanvasGroup>();
        (group.Interactable, group.BlocksInput) = (false, false);
        var text = CreateText("ToastText", toast.Object, "", 24, s_middle, _font);
        text.Object.Rect!.Stretch(new Vector4(16, 8, 16, 8));
        notifier.Bind(toast, text, group);
    }
}
