/*
 * Makes the fade view and the skip button only when they are first needed, both on one canvas that
 * is kept when scenes change. Fades pass through Fade to the view, and a press on the button
 * travels back to the callback given to Init. Init has to come before the button is first shown,
 * because the button receives the callback when it is made.
 */
namespace Tallgrove.Game;

/// <summary>Darkens the screen for a film, and offers a way out of it.</summary>
public sealed class CutsceneViewController
{
    private const string CANVAS_PATH = "Cutscenes/CutsceneCanvas";
    private const string FADE_IN_OUT_VIEW_PATH = "Cutscenes/FadeInOutView";
    private const string SKIP_BUTTON_PATH = "Cutscenes/CutsceneSkipButtonView";

    private SceneObject? _canvas;
    private FadeInOutView? _fadeInOutView;
    private CutsceneSkipButtonView? _skipButton;
    private Action? _onSkip;

    public void Init(Action onSkip) => _onSkip = onSkip;

    public void Release()
    {
        _canvas.Alive()?.Destroy();
        (_canvas, _fadeInOutView, _skipButton, _onSkip) = (null, null, null, null);
    }

    /// <param name="done">Once, also without a view.</param>
    public void FadeIn(float duration, Action? done) => Fade((view, whenDone) => view.FadeIn(duration, whenDone), done);

    public void FadeOut(float duration, Action? done) => Fade((view, whenDone) => view.FadeOut(duration, whenDone), done);

    public void RestoreFade(float duration)
    {
        // Without a view nothing here has darkened the screen, so none is made just to clear it.
        if (_fadeInOutView.Exists())
            FadeIn(duration, null);
    }

    public void SetActiveSkipButton(bool active)
    {
        // Only a request to show makes the button; hiding one that does not exist does nothing.
        if (!_skipButton.Exists())
        {
            if (!active || !Make<CutsceneSkipButtonView>(SKIP_BUTTON_PATH).Exists(out _skipButton))
                return;
            _skipButton.Init(_onSkip);
        }
        _skipButton.Object.SetActive(active);
    }

    private void Fade(Action<FadeInOutView, Action?> fade, Action? done)
    {
        // A view that has been destroyed is made anew. If that fails, done is still told, or a
        // skip would wait for its End forever.
        _fadeInOutView = _fadeInOutView.Alive() ?? Make<FadeInOutView>(FADE_IN_OUT_VIEW_PATH);
        if (_fadeInOutView.Exists())
            fade(_fadeInOutView, done);
        else
            Guard.TellAll(done);
    }

    private T? Make<T>(string path)
        where T : SceneComponent
    {
        if (!_canvas.Exists())
        {
            _canvas = Assets.Load<SceneObject>(CANVAS_PATH)?.Copy();
            _canvas.Alive()?.KeepWhenScenesChange();
        }
        return _canvas.Exists() ? Assets.Load<SceneObject>(path)?.Copy(_canvas).Get<T>() : null;
    }
}

/// <summary>Makes the screen a cinema, with a way out.</summary>
public sealed partial class CutsceneSkipButtonView : UIBase
{
    private Action? _onSkip;

    public void Init(Action? onSkip) => _onSkip = onSkip;

    public override void OnButtonEvent(Button button)
    {
        // Hidden before the callback, so that one film is not skipped twice while it fades.
        Object.SetActive(false);
        Guard.TellAll(_onSkip);
    }
}
