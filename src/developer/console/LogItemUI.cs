/*
 * Draws one log entry as a row that LogView uses again for other entries while the list scrolls.
 * Initialize and RegisterBackgroundRaycast prepare the row once; Bind then runs for each entry it
 * is to show and sets its text, badge, dot, colours and place anew. A click hands on the entry's
 * id and not its index, because indexes shift when lines come and go.
 */
using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>A row of the list.</summary>
public sealed class LogItemUI : BehaviourBase
{
    private static readonly Colour _oddRowColor = new(0.18f, 0.18f, 0.18f, 0.92f);
    private static readonly Colour _evenRowColor = new(0.13f, 0.13f, 0.13f, 0.92f);
    private static readonly Colour _selectedColor = new(0.08f, 0.22f, 0.42f, 0.95f);
    private static readonly Colour _warningIndicatorColor = new(0.95f, 0.82f, 0.15f);
    private static readonly Colour _errorIndicatorColor = new(0.92f, 0.24f, 0.24f);

    [Set]
    private Button _clickButton = null!;

    [Set]
    private Label _messageText = null!;

    [Set]
    private Label _countBadgeText = null!;

    [Set]
    private Image _backgroundImage = null!;

    [Set]
    private Image _typeIndicatorImage = null!;

    [Set]
    private Image _selectionAccentImage = null!;

    [Set]
    private Image _countBadgeBackgroundImage = null!;

    private LogEntry _entry;
    private bool _isSelected;
    private Action<int>? _onClickCallback;
    private LogConsoleAppearance? _appearance;

    /// <summary>
    /// -1 until the first Bind; LogModel gives ids from 1 on.
    /// </summary>
    public int EntryId { get; private set; } = -1;
    public RectTransform Rect => Object.Rect!;

    public void BindReferences(
        Button button,
        Label message,
        Label count,
        Image background,
        Image typeDot,
        Image accent,
        Image countBackground
    )
    {
        _clickButton = button;
        _messageText = message;
        _countBadgeText = count;
        _backgroundImage = background;
        _typeIndicatorImage = typeDot;
        _selectionAccentImage = accent;
        _countBadgeBackgroundImage = countBackground;
    }

    public void Initialize(Action<int> onClick) => _onClickCallback = onClick;

    /// <summary>Lets the pointer through whenever the console does.</summary>
    public void RegisterBackgroundRaycast(LogConsoleAppearance? appearance)
    {
        if (!appearance.Exists())
            return;
        // Leaves the former appearance first, so that registering twice does not leave two
        // listeners behind.
        _appearance.Alive()?.RemoveBackgroundRaycastListener(SetPassThrough);
        _appearance = appearance;
        appearance.AddBackgroundRaycastListener(SetPassThrough);
        // Takes over the present state without waiting for the next change.
        SetPassThrough(appearance.IsPassThrough);
    }

    public void Bind(in LogEntry entry, float y, bool isSelected, int filteredIndex)
    {
        (_entry, EntryId, _isSelected) = (entry, entry.Id, isSelected);
        _messageText.Text = LogTextLimiter.Clamp(entry.FirstLine);
        // Count is above 1 only for collapsed rows. For the others the badge is hidden, and its
        // old text can stay.
        _countBadgeBackgroundImage.Object.SetActive(entry.Count > 1);
        if (entry.Count > 1)
            _countBadgeText.Write($"{entry.Count}");
        var dot = _typeIndicatorImage.Object.Parent!;
        // ColourOf gives Info the warning colour, which stays unseen because the dot is switched
        // off here.
        dot.SetActive(entry.LogType != LogLevel.Info);
        _typeIndicatorImage.Colour = ColourOf(entry.LogType);
        // Reads _entry and _isSelected, so both must be set before this.
        ShowSelection(filteredIndex);
        Rect.AnchoredPosition = new Vector2(Rect.AnchoredPosition.X, y);
    }

    public void SetSelected(bool isSelected, int filteredIndex)
    {
        if (_isSelected == isSelected)
            return;
        _isSelected = isSelected;
        ShowSelection(filteredIndex);
    }

    public void HandleClick() => _onClickCallback?.Invoke(EntryId);

    protected override void OnCreate() => _clickButton.Clicked.Add(HandleClick);

    /// <summary>
    /// The appearance would otherwise go on calling a row that is destroyed.
    /// </summary>
    protected override void OnDestroy() => _appearance.Alive()?.RemoveBackgroundRaycastListener(SetPassThrough);

    private static Colour ColourOf(LogLevel type) => type == LogLevel.Error ? _errorIndicatorColor : _warningIndicatorColor;

    private void SetPassThrough(bool isPassThrough) => _backgroundImage.IsHit = !isPassThrough;

    private void ShowSelection(int filteredIndex)
    {
        // Selection goes before the stripes. Index 0 gets _oddRowColor, as the first row counts as
        // odd. The index is the one in the filtered list, not in the pool, so an entry keeps its
        // shade while scrolling moves it to another widget.
        _backgroundImage.Colour =
            _isSelected ? _selectedColor
            : filteredIndex % 2 == 0 ? _oddRowColor
            : _evenRowColor;
        _selectionAccentImage.Object.SetActive(_isSelected && _entry.LogType != LogLevel.Info);
        _selectionAccentImage.Colour = ColourOf(_entry.LogType);
    }
}
