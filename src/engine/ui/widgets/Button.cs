using System.Reflection;

namespace Corvane.Engine;

public sealed class Button : Widget, IPressable, IClickable
{
    private PressMotion? _motion;
    private bool _isDown;

    /// <summary>
    /// One of the looks of <c>Common/button-…</c>, such as "go"; round ones begin with "round-". It says nothing of whether
    /// the button answers: a grey one may still tell its price.
    /// </summary>
    [Set]
    public string Style
    {
        get;
        set
        {
            if (Replace(ref field, value))
                Dress(value);
        }
    } = "";

    /// <summary>What its image shows in each state. None: the same in all.</summary>
    [Set]
    public Sprite? Up { get; set; }

    [Set]
    public Sprite? Down { get; set; }

    [Set]
    public Sprite? Off { get; set; }

    /// <summary>
    /// Public methods that are called instead of the view's <c>OnButtonEvent</c>, on the nearest object above that has them.
    /// </summary>
    [Set]
    public string Calls { get; set; } = "";

    /// <summary>Nothing on it moves when it is pressed.</summary>
    [Set]
    public bool IsStill { get; set; }

    /// <summary>Pressed again, it would cost much more, or pay for nothing: nobody means that who presses twice at once.</summary>
    [Set]
    public bool TakesDoublePressAsOne { get; set; }

    /// <summary>What a press sounds like: a key of the game's sounds, or "none". Empty: the usual click.</summary>
    [Set]
    public string Sound { get; set; } = "";

    public ClickEvent Clicked { get; } = new();

    /// <summary>A finger lies on it.</summary>
    public bool IsHeld => _isDown;

    /// <summary>Any button, before it acts.</summary>
    public static event Action<Button>? Pressed;

    static Button() => Restart.Register(() => Pressed = null);

    private void Dress(string style)
    {
        if (style == "")
            return;
        var name = style.Contains('-') ? style : $"button-{style}";
        Up = Common(name);
        Off = Common(name[..name.IndexOf('-')] + "-disabled");
        Down = style.EndsWith("disabled", StringComparison.Ordinal) ? Up : Common($"{name}-pressed");
        Refit();
    }

    /// <summary>What a press does: tells the nearest view above, then the handlers.</summary>
    public void Press()
    {
        Guard.TellAll(Pressed, this);
        if (Calls == "")
            Guard.Tell(Object.GetInParents<IClickEventable>(), this, static (view, button) => view.OnButtonEvent(button));
        else
            foreach (var method in Calls.Split(' '))
                Call(method);
        Clicked.Invoke();
    }

    void IClickable.OnClick(Pointer pointer) => Press();

    void IPressable.OnPress(Pointer pointer)
    {
        if (IsStill || Get<Image>() is { Colour.A: 0 })
            return;
        _motion ??= new PressMotion(Object);
        if (!IsInteractable)
        {
            _motion.Shake();
            return;
        }
        _isDown = true;
        Refit();
        _motion.Sink();
    }

    void IPressable.OnRelease(Pointer pointer) => LetGo();

    private void LetGo()
    {
        if (!_isDown)
            return;
        _isDown = false;
        Refit();
        _motion!.Rise();
    }

    private protected override void Show()
    {
        if (Up is not null && Get<Image>() is { } image)
            image.Sprite =
                !Interactable ? Off ?? Up
                : _isDown ? Down ?? Up
                : Up;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        LetGo();
        _motion?.Stop();
    }

    private void Call(string name)
    {
        for (var at = Object; at is not null; at = at.Parent)
        {
            for (var i = 0; i < at.Components.Count; i++)
                if (at.Components[i].GetType().GetMethod(name, BindingFlags.Instance | BindingFlags.Public) is { } method)
                {
                    Guard.Tell(
                        at.Components[i],
                        this,
                        (component, button) =>
                            method.Invoke(
                                component,
                                BindingFlags.DoNotWrapExceptions,
                                null,
                                method.GetParameters().Length == 0 ? [] : [button],
                                null
                            )
                    );
                    return;
                }
        }
        Log.Error($"{this}: nothing above has a method {name}");
    }
}
