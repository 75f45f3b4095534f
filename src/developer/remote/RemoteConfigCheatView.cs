/*
 * Edits overrides as plain text, one key=value line each, and gives that text back through
 * callbacks. Load copies the prefab, then Init must hand over the callbacks and wire the input
 * fields before Show is of use. The text field itself is the only store of the lines: Show
 * replaces it, AppendOrUpdateOverrideLine rewrites it and Apply passes it on whole. ShowValidation
 * reports an outcome in a message that fades by itself.
 */
using System.Collections;

namespace Tallgrove.Developer;

/// <summary>The screen in which overrides are written.</summary>
public sealed partial class RemoteConfigCheatView : UIBase
{
    private const string PATH = "RemoteConfigCheatView";
    private const float VALIDATION_FADE_DURATION = 0.25f;
    private const float VALIDATION_DISPLAY_DURATION = 1.5f;

    private static readonly Colour s_bad = new(1, 0.3f, 0.3f);
    private static readonly Colour s_good = new(0.3f, 1, 0.3f);

    private Action<string>? _onApply;
    private Action<string>? _onAppend;
    private Action? _onClose;
    private Routine? _validation;
    private bool _isNormalising;

    public static RemoteConfigCheatView? Load(SceneObject? parent)
    {
        var template = Assets.Load<RemoteConfigCheatView>(PATH);
        if (template.Exists())
            return Templates.Copy(template, parent);
        Log.Error($"RemoteConfigCheatView 프리팹을 찾을 수 없습니다: {PATH}");
        return null;
    }

    public void Init(Action<string> onApply, Action onClose, Action<string> onAppend)
    {
        (_onApply, _onClose, _onAppend) = (onApply, onClose, onAppend);
        (TMP_Title.Text, TMP_Append.Text, TMP_Close.Text, TMP_Apply.Text) = ("RemoteConfig Override Editor", "Append", "Close", "ApplyAll");
        TIF_Append.Ended.Add(text =>
        {
            if (Input.WasPressed(Key.Enter)) // it also ends when one presses elsewhere
                onAppend(text);
        });
        TIF_Overrides.Changed.Add(Normalise);
        RTF_Validation.Object.SetActive(false);
    }

    public void Show(string text)
    {
        Object.SetActive(true);
        TIF_Overrides.Text = text;
        ClearAppendInput();
    }

    public void Hide() => Object.SetActive(false);

    public void ClearAppendInput() => TIF_Append.Text = "";

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_Close)
            _onClose?.Invoke();
        else if (button == BTN_Apply)
            _onApply?.Invoke(TIF_Overrides.Text);
        else if (button == BTN_Append)
            _onAppend?.Invoke(TIF_Append.Text);
    }

    /// <summary>Each key has one line.</summary>
    public void AppendOrUpdateOverrideLine(string key, string value)
    {
        var line = $"{key}={value}";
        // Splitting an empty text would give one empty line, and the first override would then
        // stand below a blank one.
        var lines = TIF_Overrides.Text.Length == 0 ? [] : TIF_Overrides.Text.Split('\n').ToList();
        // Case and leading blanks don't count, but "=" must follow the key at once: "Speed" finds
        // "  speed=1", not "speedup=1". Only the first hit is replaced, as a whole line.
        var known = lines.FindIndex(other => other.TrimStart().StartsWith(key + "=", StringComparison.OrdinalIgnoreCase));
        if (known >= 0)
            lines[known] = line;
        else
            lines.Add(line);
        TIF_Overrides.Text = string.Join('\n', lines);
    }

    public void ShowValidation(string message, bool isError)
    {
        // An earlier run still under way would otherwise fade and hide the new message too soon.
        StopRoutine(_validation);
        (TMP_Validation.Text, TMP_Validation.Colour) = (message, isError ? s_bad : s_good);
        RTF_Validation.Object.SetActive(true);
        _validation = StartRoutine(Co_ShowValidation(RTF_Validation.Object.GetOrAdd<CanvasGroup>()));
    }

    private IEnumerator Co_ShowValidation(CanvasGroup group)
    {
        // A message is up for 0.25 + 1.5 + 0.25 = 2 seconds, and its object is switched off only
        // after the last fade.
        yield return ViewUtil.Run(VALIDATION_FADE_DURATION, share => group.Alpha = EaseUtil.SineIn(share));
        yield return CoroutineUtil.WaitForSecondsUnscaled(VALIDATION_DISPLAY_DURATION);
        yield return ViewUtil.Run(VALIDATION_FADE_DURATION, share => group.Alpha = 1 - EaseUtil.SineOut(share));
        RTF_Validation.Object.SetActive(false);
    }

    private void Normalise(string text)
    {
        // "&&" binds before "||": "a=1" is left alone, while one tab or colon anywhere sends every
        // line through NormaliseSeparator.
        if (_isNormalising || !text.Contains('\t') && !text.Contains(':'))
            return;
        // Writing the text may raise Changed again; the flag makes that inner call return at once.
        _isNormalising = true;
        TIF_Overrides.Text = string.Join('\n', text.Split('\n').Select(RemoteConfigCheatController.NormaliseSeparator));
        _isNormalising = false;
    }
}
