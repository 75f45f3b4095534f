using System.Numerics;

namespace Tallgrove.UI;

/// <summary>Starts several effects as one.</summary>
public sealed class UIParticle : BehaviourBase
{
    [Set]
    private bool withChildren = true;

    public void Replay()
    {
        if (!withChildren)
        {
            Get<Particles>()?.Play();
            return;
        }
        foreach (var effect in Object.GetAllInChildren<Particles>())
            effect.Play();
    }
}

/// <summary>Nothing to be seen, which catches the pointer all the same.</summary>
public sealed class TouchArea : Graphic;

/// <summary>Acts when it is pressed, not when it is let go; at most twice a second.</summary>
public sealed class FastButton : BehaviourBase, IPressable, IClickable
{
    private const double SHORTEST_PAUSE = 0.5;

    private double sec;

    public ClickEvent Clicked { get; } = new();

    void IPressable.OnPress(Pointer pointer)
    {
        if (Time.Real - sec < SHORTEST_PAUSE)
            return;
        sec = Time.Real;
        Clicked.Invoke();
    }

    void IPressable.OnRelease(Pointer pointer) { }

    void IClickable.OnClick(Pointer pointer) { }
}

/// <summary>Opens a page in the browser when the button beside it is pressed.</summary>
public sealed class SimpleOpenURLBtn : BehaviourBase
{
    [Set]
    private string _url = "";

    protected override void OnCreate() => Get<Button>()?.Clicked.Add(Open);

    private void Open()
    {
        if (_url != "")
            Application.OpenLink(_url);
    }
}

/// <summary>Turns about its middle, wherever it is fixed.</summary>
public sealed class UISimpleRotation : BehaviourBase
{
    private static readonly Vector2 s_middle = new(0.5f);

    private float _rot;

    /// <summary>Degrees a second.</summary>
    [Set]
    public float RotationSpeed { get; set; }

    protected override void OnStart()
    {
        if (Object.Rect is not { } rect || rect.Pivot == s_middle)
            return;
        rect.AnchoredPosition += (s_middle - rect.Pivot) * rect.Rect.Size;
        rect.Pivot = s_middle;
    }

    protected override void OnUpdate()
    {
        _rot = (_rot + Time.Delta * RotationSpeed + 360) % 360;
        Object.LocalTurn = new Vector3(0, 0, _rot);
    }
}

public enum EMatchMode
{
    Width,
    Height,
    Expand,
}

/// <summary>Scales an element to its parent, once.</summary>
public sealed class UISimpleRectMatchScaler : BehaviourBase
{
    [Set]
    private EMatchMode _matchMode = EMatchMode.Expand;

    protected override void OnStart()
    {
        if (Object.Rect is not { } own || Object.Parent.Alive()?.Rect is not { } parent)
        {
            Log.Error($"[UISimpleRectMatchScaler] RectTransform이 없습니다. {Object.Name}");
            return;
        }
        var room = parent.Size - own.Size;
        var byHeight = _matchMode == EMatchMode.Height || _matchMode == EMatchMode.Expand && room.X > room.Y;
        Object.LocalScale = new Vector3(byHeight ? parent.Height / own.Height : parent.Width / own.Width);
    }
}

/// <summary>Beats along a curve, with a pause of random length between the beats.</summary>
public sealed class UIScalerWithInterval : BehaviourBase
{
    [Set]
    private Curve _scaleCurve = new(new(0, 1), new(0.3f, 1.15f), new(1, 1));

    [Set]
    private float _scalingDuration = 1;

    [Set]
    private float _intervalMin = 0;

    [Set]
    private float _intervalMax = 0;

    private Vector3 _orgScale = Vector3.One;
    private float _scaleTimer;
    private float _interval;

    protected override void OnStart() => (_orgScale, _interval) = (Object.LocalScale, NextInterval());

    protected override void OnUpdate()
    {
        if (_scaleTimer < _scalingDuration)
            Object.LocalScale = _orgScale * _scaleCurve.At(_scaleTimer / _scalingDuration);
        _scaleTimer += Time.Delta;
        if (_scaleTimer >= _scalingDuration + _interval)
            (_scaleTimer, _interval) = (_scaleTimer - _scalingDuration - _interval, NextInterval());
    }

    private float NextInterval() => _intervalMin > 0 && _intervalMax > 0 ? Dice.Range(_intervalMin, _intervalMax) : 0;
}
