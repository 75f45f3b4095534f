namespace Tallgrove.Progress;

/// <summary>Something that a guide can point at, and press for the player.</summary>
public sealed class OnboardingInfo(RectTransform rtf, Action onClick)
{
    public RectTransform RTF => rtf;
    public Action OnClick => onClick;

    public OnboardingInfo(Button button) : this(button.Object.Rect!, button.Press) { }
}
