/*
 * Shows one line per key over the game. GetPrinterHandler gives out a handler whose text the
 * caller changes at will; the Screen component reads all handlers in each late update and copies
 * them to its labels. Handler and label belong together by their index, and handlers are only ever
 * added, in the order in which their keys were first asked for. The handlers live apart from the
 * Screen, so they can be written to while none exists.
 */
using System.Numerics;

namespace Tallgrove.Core;

/// <summary>One line over the game. Keep it and write its text whenever that changes.</summary>
public interface IPrinterHandler
{
    string Key { get; }
    string Log { get; set; }
}

/// <summary>Lines over the game for developers: frame rate, how long until the next advert and the like.</summary>
public sealed class ScreenLogPrinter
{
    private const string SCREEN_NAME = "DISDebugScreenPrinter";

    private sealed class PrinterHandler(string key) : IPrinterHandler
    {
        public string Key => key;
        /// <summary>
        /// Put together when the text changes, not in each frame. Key "fps" with text "60" gives
        /// "[fps] 60".
        /// </summary>
        public string Line { get; private set; } = $"[{key}] ";

        public string Log
        {
            get;
            set
            {
                if (field == value)
                    return;
                field = value;
                Line = $"[{key}] {value}";
            }
        } = "";
    }

    private sealed class Screen : SceneComponent
    {
        private const float MARGIN = 15;
        private const int ABOVE_ALL = 30000;

        private static readonly Colour[] s_colours =
        [
            new(1, 235 / 255f, 4 / 255f),
            new(0, 1, 1),
            new(0, 1, 0),
            new(1, 0, 1),
            new(1, 1, 1),
            new(0, 0, 1),
        ];

        private readonly List<Label> _labels = [];

        protected override void OnCreate()
        {
            var canvas = Object.GetOrAdd<Canvas>();
            (canvas.OverridesOrder, canvas.Order) = (true, ABOVE_ALL);
        }

        protected override void OnEnable() => Object.GetOrAdd<Canvas>().Enabled = true;

        protected override void OnDisable() => Object.Get<Canvas>().Alive()?.Enabled = false;

        protected override void OnLateUpdate()
        {
            var printer = Instance;
            for (var i = 0; i < printer._handlers.Count; i++)
            {
                // Labels grow one at a time behind the handlers, so equality is enough. The
                // colours start over after six: index 6 takes colour 0.
                if (i == _labels.Count)
                    _labels.Add(NewLabel(s_colours[i % s_colours.Length]));
                var (label, rect) = (_labels[i], _labels[i].Object.Rect!);
                label.Text = printer._handlers[i].Line;
                label.FontSize = printer.FontSize;
                rect.SizeDelta = new Vector2(0, printer.HeightNormal * Interface.Size.Y);
                rect.AnchoredPosition = new Vector2(MARGIN, -MARGIN - printer.SpacingNormal * Interface.Size.Y * i);
            }
        }

        private Label NewLabel(Colour colour)
        {
            var line = new SceneObject("Line", Object);
            var rect = line.Add<RectTransform>();
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new Vector2(0, 1), Vector2.One, new Vector2(0, 1));
            var label = line.Add<Label>();
            label.Style = "small-light";
            label.Colour = colour;
            label.Align = new Vector2(0, 1);
            label.IsAutoSized = false;
            label.IsHit = false;
            return label;
        }
    }

    private static ScreenLogPrinter? _inst;

    private readonly Dictionary<string, PrinterHandler> _handlerSet = [];
    private readonly List<PrinterHandler> _handlers = [];
    private Screen? _printer;

    /// <summary>
    /// The next use then makes a printer with no lines. A handler kept from before still takes
    /// text, but is no longer drawn, so it must be asked for again.
    /// </summary>
    static ScreenLogPrinter() => Restart.Register(() => _inst = null);

    public static ScreenLogPrinter Instance
    {
        get
        {
            if (_inst is null)
            {
                // Stored before the screen is made, because the screen reads Instance itself.
                _inst = new ScreenLogPrinter();
                if (BuildSetting.IS_DEV)
                    _inst.CreatePrinter();
            }
            return _inst;
        }
    }

    /// <summary>In units of the interface.</summary>
    public int FontSize { get; set; } = 25;

    /// <summary>From line to line, as a share of the screen's height.</summary>
    public float SpacingNormal { get; set; } = 0.025f;
    /// <summary>
    /// Below the spacing, so that a gap of 0.005 of the height stays between lines.
    /// </summary>
    public float HeightNormal { get; set; } = 0.02f;

    /// <summary>Whether anybody sees the lines. If not, nobody needs to write them.</summary>
    public bool IsShown => _printer.Exists() && _printer.IsActiveAndEnabled;

    public bool UseDebugLogScreen
    {
        get;
        set
        {
            // The initial true is set without this setter and so makes no screen by itself.
            if (field == value)
                return;
            field = value;
            // Switching off destroys only the screen. The handlers keep their text, and a new
            // screen builds its labels from them.
            if (value)
                CreatePrinter();
            else
                _printer.Alive()?.Object.Destroy();
        }
    } = true;

    /// <summary>The line of that key.</summary>
    public IPrinterHandler GetPrinterHandler(string key)
    {
        // Callers with the same key share one line, and the last to write wins.
        if (_handlerSet.TryGetValue(key, out var handler))
            return handler;
        _handlerSet[key] = handler = new PrinterHandler(key);
        _handlers.Add(handler);
        return handler;
    }

    private void CreatePrinter()
    {
        // Keeps it at one screen, whether the getter or the switch asks.
        if (_printer.Exists())
            return;
        _printer = new SceneObject(SCREEN_NAME).Add<Screen>();
        _printer.Object.KeepWhenScenesChange();
    }
}
