/*
 * Lends pooled bubbles to speakers in the field and drives them frame by frame. A Create method
 * takes a view from the canvas, ties it to a speaker in an instance, lists that instance and hands
 * out a handler made of its Play, Stop and Expire. Handlers only change the instance's state; the
 * bubble opens in Update, which the FrameCaller runs. The canvas has to be set before a handler is
 * asked for, as Take otherwise logs an error and yields null. Expire gives the view back to the
 * pool, and the next Update drops the instance.
 */
namespace Tallgrove.Game;

/// <summary>Says one line after another of what its owner knows, with pauses.</summary>
public sealed class SmartSpeechBubbleHandler(Action play, Action stop, Action expire)
{
    public void Play() => play();

    public void Stop() => stop();

    /// <summary>For good.</summary>
    public void Expire() => expire();
}

/// <summary>Says what it is told to.</summary>
public sealed class SimpleSpeechBubbleHandler(Action<string, float> play, Action stop, Action expire)
{
    /// <summary>Whoever still speaks finishes his line, and stays silent for as long as the new one would take.</summary>
    public void Play(string text, float duration) => play(text, duration);

    public void Stop() => stop();

    public void Expire() => expire();
}

/// <summary>Lets everybody in the field speak. Ask for a handler, and expire it when its owner goes.</summary>
public sealed class SpeechBubbleManager : ManagerBase<SpeechBubbleManager>
{
    private readonly List<SpeechBubbleInstance> _speechBubbleInstances = [];
    private SpeechBubbleCanvas? _speechBubbleCanvas;
    private FrameCaller? _driver;

    public static void SetCanvas(SpeechBubbleCanvas? speechBubbleCanvas) => Instance?._speechBubbleCanvas = speechBubbleCanvas;

    /// <returns>None: nobody wrote lines for this group.</returns>
    public static SmartSpeechBubbleHandler? CreateSmartHandler(int groupID, SceneObject pivotTF)
    {
        // The group is looked up first, so that an unknown groupID takes no view out of the pool.
        if (SpeechBubbleDef.StaticsSpeechBubble.GetGroup(groupID) is not { } group || Instance?.Take() is not { } view)
            return null;
        var instance = new SmartSpeechBubbleInstance(group, view, pivotTF, Instance.GiveBack);
        Instance._speechBubbleInstances.Add(instance);
        return new SmartSpeechBubbleHandler(instance.Play, instance.Stop, instance.Expire);
    }

    public static SimpleSpeechBubbleHandler? CreateSimpleHandler(SceneObject pivotTF)
    {
        if (Instance?.Take() is not { } view)
            return null;
        var instance = new SimpleSpeechBubbleInstance(view, pivotTF, Instance.GiveBack);
        Instance._speechBubbleInstances.Add(instance);
        return new SimpleSpeechBubbleHandler(instance.Play, instance.Stop, instance.Expire);
    }

    /// <summary>They go on speaking unseen.</summary>
    public static void SetVisible(bool isVisible) => Existing?._speechBubbleCanvas.Alive()?.SetVisible(isVisible);

    protected override bool OnPreInit()
    {
        _driver = FrameCaller.Create(nameof(SpeechBubbleManager), Update);
        return true;
    }

    protected override void OnRelease() => _driver.Alive()?.Object.Destroy();

    private SpeechBubbleView? Take()
    {
        if (_speechBubbleCanvas.Exists())
            return _speechBubbleCanvas.Get();
        Log.Error("SpeechBubbleCanvas가 존재하지 않습니다.");
        return null;
    }

    private void GiveBack(SpeechBubbleView view) => _speechBubbleCanvas.Alive()?.Return(view);

    private void Update()
    {
        // Runs backwards, so that RemoveAt shifts only those already visited. If number 1 of three
        // goes, number 2 moves to 1 and the loop goes on with 0.
        for (var i = _speechBubbleInstances.Count - 1; i >= 0; i--)
            if (_speechBubbleInstances[i].IsExpired)
                _speechBubbleInstances.RemoveAt(i);
            else
                _speechBubbleInstances[i].Update();
    }
}

/// <summary>Somebody who can speak, and his bubble.</summary>
public abstract class SpeechBubbleInstance(SpeechBubbleView view, SceneObject uiPointTf, Action<SpeechBubbleView> returnView)
{
    /// <summary>
    /// The wish to speak. It stays true during pauses and while the speaker is inactive, whereas
    /// IsShowing tells whether the bubble is up.
    /// </summary>
    protected bool IsPlaying { get; set; }
    protected bool IsShowing { get; private set; }

    /// <summary>It was given up, or who spoke is gone.</summary>
    public bool IsExpired { get; private set; }

    public void Stop()
    {
        if (IsExpired)
            return; // somebody else may speak in that bubble by now
        IsPlaying = false;
        Hide();
    }

    public void Expire()
    {
        if (IsExpired)
            return;
        // Has to come before IsExpired is set: Stop does nothing once that is true, and the bubble
        // would go back to the pool still visible.
        Stop();
        IsExpired = true;
        // The view may itself be what is gone, and then there is nothing to give back.
        if (view.Exists())
            returnView(view);
    }

    public void Update()
    {
        if (!uiPointTf.Exists() || !view.Exists())
            Expire();
        else if (!uiPointTf.ActiveInHierarchy)
            Hide(); // nobody is there who could speak
        else if (IsPlaying)
            OnUpdate();
    }

    protected abstract void OnUpdate();

    protected void Show(string text)
    {
        IsShowing = true;
        view.Show(uiPointTf, text);
    }

    protected void Hide()
    {
        IsShowing = false;
        view.Alive()?.Hide();
    }
}

public sealed class SmartSpeechBubbleInstance(
    SpeechBubbleDef.SpeechBubbleGroup group,
    SpeechBubbleView view,
    SceneObject uiPointTf,
    Action<SpeechBubbleView> returnView
) : SpeechBubbleInstance(view, uiPointTf, returnView)
{
    private SpeechBubbleDef? _lastSelected;
    /// <summary>
    /// Zero at first, so the first line need not wait. Stop and Play leave it as it is: who is
    /// started again too early stays silent until this time has passed.
    /// </summary>
    private double _nextActionTime;

    public void Play() => IsPlaying = !IsExpired;

    /// <summary>
    /// Alternates between a line and silence. With a ShowDuration of 3 and a HideDuration of 5, a
    /// line shown at 10 is hidden in the first frame from 13 on, and the next follows about 5
    /// later. If the group yields no line, it is asked again in the next frame.
    /// </summary>
    protected override void OnUpdate()
    {
        if (Time.Now < _nextActionTime)
            return;
        if (IsShowing)
        {
            Hide();
            // _lastSelected cannot be null here, as it is set before the bubble is shown.
            _nextActionTime = Time.Now + _lastSelected!.HideDuration;
        }
        else if (group.GetRandomByWeight(_lastSelected) is { } line)
        {
            _lastSelected = line;
            Show(line.LocaleKey.Locale());
            _nextActionTime = Time.Now + line.ShowDuration;
        }
    }
}

public sealed class SimpleSpeechBubbleInstance(SpeechBubbleView view, SceneObject uiPointTf, Action<SpeechBubbleView> returnView)
    : SpeechBubbleInstance(view, uiPointTf, returnView)
{
    private string _text = "";
    private double _endTime;

    /// <summary>
    /// The end is counted from this call, so time the speaker spends inactive is used up as well.
    /// </summary>
    public void Play(string text, float duration) => (IsPlaying, _text, _endTime) = (!IsExpired, text, Time.Now + duration);

    protected override void OnUpdate()
    {
        // The bubble opens in one frame and the end is checked from the next on, so even a
        // duration of 0 is seen briefly.
        if (!IsShowing)
            Show(_text);
        else if (Time.Now >= _endTime)
            Stop();
    }
}
