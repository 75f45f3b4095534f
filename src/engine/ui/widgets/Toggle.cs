namespace Corvane.Engine;

public sealed class Toggle : Widget, IClickable
{
    [Set] public Sprite? On { get; set; }
    [Set] public Sprite? Off { get; set; }

    /// <summary>Shown only while it is on, or only while it is off.</summary>
    [Set] public SceneObject? Mark { get; set; }
    [Set] public SceneObject? Unmark { get; set; }

    [Set]
    public bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Show();
            if (Object.Scene is not null && !_isSilent)
                Tell();
        }
    }

    private bool _isSilent;

    public ChangeEvent<bool> Changed { get; } = new();

    public void SetWithoutEvent(bool isOn)
    {
        _isSilent = true;
        IsOn = isOn;
        _isSilent = false;
    }

    void IClickable.OnClick(Pointer pointer)
    {
        if (IsInteractable)
            IsOn = !IsOn;
    }

    private void Tell()
    {
        Guard.Tell(Object.GetInParents<IClickEventable>(), this, static (view, toggle) => view.OnToggleEvent(toggle));
        Changed.Invoke(IsOn);
    }

    private protected override void Show()
    {
        if (On is not null && Get<Image>() is { } image)
            image.Sprite = IsOn ? On : Off;
        Mark?.SetActive(IsOn);
        Unmark?.SetActive(!IsOn);
    }
}
