/*
 * Lets the player write into one field at a time and draws a blinking caret in its label. Enter
 * and Leave hand the shared Focused from field to field, and only the field it names reads the
 * keyboard in OnUpdate, where keys become Insert, Remove and MoveTo. Both edits go through the
 * Text setter, which cuts to Longest and raises Changed; Leave raises Ended. The caret's index _at
 * counts chars, not letters, so steps and cuts go by whole text elements. PlaceCaret runs after
 * the frame's edits, so the caret follows them at once.
 */
using System.Globalization;
using System.Numerics;

namespace Corvane.Engine;

/// <summary>A text that the player writes. It shows in the first label below.</summary>
public sealed class InputField : Widget, IClickable
{
    private const float FirstRepeat = 0.4f;
    private const float NextRepeat = 0.05f;
    private const float BlinkSeconds = 0.5f;
    private const float FollowSeconds = 0.1f;

    private SceneObject? _caret;
    private int _at;
    /// <summary>
    /// One time serves all keys, as each fresh press sets it anew.
    /// </summary>
    private double _repeatAt;
    /// <summary>
    /// When the caret last moved. Blinking counts from here, so that it is seen right after each
    /// move.
    /// </summary>
    private double _blinkFrom;

    [Set]
    public string Text
    {
        get;
        set
        {
            // The cut may keep fewer than Longest: at 3, "ab" and a letter of two chars leave
            // "ab".
            if (Longest > 0 && value.Length > Longest)
                value = value[..WholeLetters(value, Longest)];
            if (!Change(ref field, value))
                return;
            // A shorter text set from outside would leave the caret beyond its end, where Behind
            // could not slice.
            _at = Math.Min(_at, value.Length);
            if (Object?.Scene is not null)
                Changed.Invoke(value);
        }
    } = "";

    [Set]
    public bool HasManyLines { get; set; }

    /// <summary>In letters. 0: as long as one likes.</summary>
    [Set]
    public int Longest { get; set; }

    [Set]
    public Sprite? Idle { get; set; }

    [Set]
    public Sprite? Focus { get; set; }

    /// <summary>Says what to write, as long as nothing is there.</summary>
    [Set]
    public Label? Hint { get; set; }

    [Set]
    public Label? Label
    {
        get => field ?? (Object is null ? null : GetInChildren<Label>(includeInactive: true));
        set;
    }

    public ChangeEvent<string> Changed { get; } = new();

    /// <summary>The player is done with it.</summary>
    public ChangeEvent<string> Ended { get; } = new();

    /// <summary>The one that gets what is typed.</summary>
    public static InputField? Focused { get; private set; }

    static InputField() => Restart.Register(() => Focused = null);

    public void Enter()
    {
        if (Focused == this || !IsInteractable)
            return;
        Focused?.Leave();
        Focused = this;
        _at = Text.Length;
        Refit();
    }

    public void Leave()
    {
        if (Focused != this)
            return;
        // Cleared before Ended is raised, so a handler that calls Leave again stops at the check
        // above.
        Focused = null;
        Refit();
        Ended.Invoke(Text);
    }

    /// <summary>A press elsewhere ends the writing.</summary>
    internal static void LeaveUnless(SceneObject? pressed)
    {
        // A press on something within the field finds the field above it and keeps the focus. A
        // press on nothing gives null, which ends the writing too.
        if (Focused is not null && pressed?.GetInParents<InputField>() != Focused)
            Focused.Leave();
    }

    void IClickable.OnClick(Pointer pointer)
    {
        Enter();
        // Enter refuses a field that is not interactable, so the focus is checked again before the
        // caret goes to the pressed letter.
        if (Focused == this && Label is { } label)
            MoveTo(label.LetterAt(label.Object.Rect!.ToLocal(pointer.Position)));
    }

    protected override void OnUpdate()
    {
        if (Focused != this)
            return;
        if (Input.Typed != "")
            Insert(Input.Typed);
        // While Control is held only the clipboard keys count. Otherwise the first key that
        // matches acts, and the rest wait for another frame.
        if (Input.IsDown(Key.Control))
            UseClipboard();
        else if (Pressed(Key.Backspace) && _at > 0)
            Remove(Before(), _at);
        else if (Pressed(Key.Delete) && _at < Text.Length)
            Remove(_at, Behind());
        else if (Pressed(Key.Left))
            MoveTo(Before());
        else if (Pressed(Key.Right))
            MoveTo(Behind());
        else if (HasManyLines && Pressed(Key.Up))
            MoveLine(1);
        else if (HasManyLines && Pressed(Key.Down))
            MoveLine(-1);
        else if (Input.WasPressed(Key.Home))
            MoveTo(0);
        else if (Input.WasPressed(Key.End))
            MoveTo(Text.Length);
        else if (Input.WasPressed(Key.Enter) && HasManyLines)
            Insert("\n");
        else if (Input.WasPressed(Key.Enter) || Input.WasPressed(Key.Escape))
            Leave();
        PlaceCaret();
    }

    /// <summary>Again and again while it is held.</summary>
    private bool Pressed(Key key)
    {
        // Answers yes at the press, again after 0.4 seconds, then every 0.05 seconds, but no more
        // than once a frame.
        if (Input.WasPressed(key))
        {
            _repeatAt = Time.UnscaledNow + FirstRepeat;
            return true;
        }
        if (!Input.IsDown(key) || Time.UnscaledNow < _repeatAt)
            return false;
        _repeatAt = Time.UnscaledNow + NextRepeat;
        return true;
    }

    private void UseClipboard()
    {
        if (Input.WasPressed(Key.V))
            Insert(Input.Clipboard);
        // Copies the whole text, as nothing can be selected. Cutting has to copy before the text
        // is emptied below.
        if (Input.WasPressed(Key.C) || Input.WasPressed(Key.X))
            Input.Clipboard = Text;
        if (Input.WasPressed(Key.X))
            Remove(0, Text.Length);
    }

    private void Insert(string typed)
    {
        if (!HasManyLines)
            typed = typed.Trim('\r', '\n').ReplaceLineEndings(" "); // whoever copies a whole line has its end as well
        // Cut to the room that is left, or the setter would drop letters from the end of the text
        // instead. With Longest 10 and 8 chars there, 2 more fit; no room gives an empty string.
        if (Longest > 0)
            typed = typed[..WholeLetters(typed, Longest - Text.Length)];
        // Kept from before the change, as handlers of Changed run inside the setter and may move
        // the caret.
        var at = _at;
        Text = Text.Insert(at, typed);
        MoveTo(at + typed.Length);
    }

    private void Remove(int from, int to)
    {
        Text = Text.Remove(from, to - from);
        MoveTo(from);
    }

    private void MoveTo(int letter) => (_at, _blinkFrom) = (Math.Clamp(letter, 0, Text.Length), Time.UnscaledNow);

    /// <param name="up">1, or -1 for the next one.</param>
    private void MoveLine(int up)
    {
        if (Label is not { } label)
            return;
        var place = label.PlaceOf(_at);
        MoveTo(label.LetterAt(place.Centre + new Vector2(0, up * place.Height)));
    }

    private int Behind() => _at + StringInfo.GetNextTextElementLength(Text.AsSpan(_at));

    /// <summary>
    /// Letters can only be told apart from the start, so this counts forward to the last boundary
    /// before the caret. Behind "a" and a letter of two chars, _at is 3 and the answer is 1; at 0
    /// it stays 0.
    /// </summary>
    private int Before() => WholeLetters(Text, _at - 1);

    /// <summary>How many characters hold no half letter, at most that many: one letter may be several.</summary>
    private static int WholeLetters(string text, int most)
    {
        var end = 0;
        while (end < text.Length && end + StringInfo.GetNextTextElementLength(text.AsSpan(end)) is var next && next <= most)
            end = next;
        return end;
    }

    private void PlaceCaret()
    {
        if (Focused != this || Label is not { } label)
            return;
        if (_caret is null)
        {
            _caret = new SceneObject("Caret", label.Object);
            _caret.Add<RectTransform>();
            var line = _caret.Add<Image>();
            (line.Colour, line.IsHit) = (label.Colour, false);
        }
        var place = label.PlaceOf(_at);
        var rect = _caret.Rect!;
        rect.SizeDelta = new Vector2(3, place.Height);
        rect.Object.LocalPosition = new Vector3(place.X, place.Y + place.Height / 2, 0);
        // Scrolls to the caret only just after it moved, so that the player can scroll away from
        // it later.
        if (Time.UnscaledNow - _blinkFrom < FollowSeconds)
            GetInParents<ScrollView>()?.Reveal(rect);
        // Seen for the first half of each second since the last move, hidden for the second half.
        _caret.SetActive((Time.UnscaledNow - _blinkFrom) % (2 * BlinkSeconds) < BlinkSeconds);
    }

    private protected override void Show()
    {
        if (Object.IsTemplate)
            return;
        var isFocused = Focused == this;
        if (Idle is not null && Get<Image>() is { } image)
            image.Sprite = isFocused ? Focus ?? Idle : Idle;
        if (Label is { } label)
            (label.ReadsMarks, label.Text) = (false, Text);
        Hint?.Object.SetActive(Text == "" && !isFocused);
        // Only hides it; PlaceCaret shows it again while the field has the focus.
        if (!isFocused)
            _caret?.SetActive(false);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Leave();
    }
}
