using System.Numerics;

namespace Tallgrove.Game;

/// <summary>Where the buttons of one corner are held. Without it they are not laid out.</summary>
public sealed class IngameButtonAlignOption : BehaviourBase
{
    [Set]
    private bool _ignoreSort = false;

    [Set]
    private Vector2 _anchorMin = new(0.5f);

    [Set]
    private Vector2 _anchorMax = new(0.5f);

    public bool IgnoreSort => _ignoreSort;
    public Vector2 AnchorMin => Vector2.Clamp(_anchorMin, Vector2.Zero, Vector2.One);
    public Vector2 AnchorMax => Vector2.Clamp(_anchorMax, Vector2.Zero, Vector2.One);
}

/// <summary>Carries all buttons of the main screen, corner by corner.</summary>
public sealed partial class IngameButtonAlignCanvas : UIBase
{
    /// <summary>False: the button does not say where it belongs.</summary>
    public bool TrySetAsChild(EButtonAlignType alignTypeEnum, IIngameButtonHandler handler)
    {
        if (alignTypeEnum == EButtonAlignType.None)
        {
            Log.Error("정렬할 위치를 지정해야합니다.");
            return false;
        }
        if (AreaOf(alignTypeEnum).Exists(out var area))
            handler.SetParent(area);
        return true;
    }

    /// <summary>None: its buttons stay where they are put.</summary>
    public IngameButtonAlignOption? GetAnchorOption(EButtonAlignType alignTypeEnum) =>
        AreaOf(alignTypeEnum).Alive()?.Get<IngameButtonAlignOption>();

    private RectTransform? AreaOf(EButtonAlignType type) =>
        type switch
        {
            EButtonAlignType.LeftTop => RTF_LeftTop,
            EButtonAlignType.LeftBottom => RTF_LeftBottom,
            EButtonAlignType.RightTop => RTF_RightTop,
            EButtonAlignType.RightBottom => RTF_RightBottom,
            EButtonAlignType.Right => RTF_Right,
            EButtonAlignType.Specific_IngameRV => RTF_Specific_IngameRV,
            _ => null,
        };
}
