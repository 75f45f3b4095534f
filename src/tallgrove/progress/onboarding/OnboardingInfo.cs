namespace Tallgrove.Progress;

/// <summary>Something that a guide can point at, and press for the player.</summary>
public sealed class OnboardingInfo(RectTransform rtf, Action onClick)
{
    public RectTransform RTF => rtf;
    public Action OnClick => onClick;

    public OnboardingInfo(Button button)
        : this(button.Object.Rect!, button.Press) { }
}

/// <summary>The same, where the hand points at another place than the one that lies in the light.</summary>
public sealed class OnboardingInfoTwoRects(RectTransform rtfAreaHighlight, RectTransform rtfHand, Action onClick)
{
    public RectTransform RTF_AreaHighlight => rtfAreaHighlight;
    public RectTransform RTF_Hand => rtfHand;
    public Action OnClick => onClick;
}
