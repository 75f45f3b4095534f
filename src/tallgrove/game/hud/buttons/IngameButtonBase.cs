using System.Numerics;

namespace Tallgrove.Game;

public enum EButtonAlignType { None = 0, LeftTop = 1, LeftBottom = 2, RightTop = 3, RightBottom = 4, Right = 5, Specific_IngameRV = 100 }

/// <summary>What a feature tells its button.</summary>
public abstract class IngameButtonContextBase(Action? onClickCallback, Action? showPopupViewImmediately, Action? hidePopupViewImmediately)
{
    public Action? OnClickCallback => onClickCallback;
    public Action? ShowPopupViewImmediately => showPopupViewImmediately;
    public Action? HidePopupViewImmediately => hidePopupViewImmediately;
}

/// <summary>A button that a feature puts on the main screen. Until all of them are laid out together, each takes its place in a grid.</summary>
public abstract class IngameButtonBase<TContext> : UIBase where TContext : IngameButtonContextBase
{
    private const float MARGIN = 14;

    private static readonly Vector2 s_cell = new(104, 116);

    [Set] protected RectTransform _rectTransformSelf = null!;
    [Set] protected CanvasGroup _canvasGroupSelf = null!;

    public TContext? Context { get; private set; }

    public abstract EButtonAlignType ButtonAlignType { get; }
    public abstract int RowIndex { get; }
    public abstract int ColIndex { get; }

    /// <summary>Who is seen when several share a place.</summary>
    public abstract int PriorityOnStacked { get; }

    public void Init(TContext context)
    {
        Context = context;
        var isLeft = ButtonAlignType is EButtonAlignType.LeftTop or EButtonAlignType.LeftBottom;
        var isTop = ButtonAlignType is not (EButtonAlignType.LeftBottom or EButtonAlignType.RightBottom);
        _rectTransformSelf.AnchorMin = _rectTransformSelf.AnchorMax = new Vector2(isLeft ? 0 : 1, isTop ? 1 : 0);
        _rectTransformSelf.AnchoredPosition = new Vector2((MARGIN + s_cell.X * (ColIndex - 0.5f)) * (isLeft ? 1 : -1), s_cell.Y * (RowIndex + 0.5f) * (isTop ? -1 : 1));
        OnInit();
    }

    public void Release()
    {
        OnRelease();
        Context = null;
        Object.Destroy();
    }

    public void SetAlpha(float alpha)
    {
        _canvasGroupSelf.Alpha = alpha;
        _canvasGroupSelf.Interactable = _canvasGroupSelf.BlocksInput = alpha > 0;
    }

    public override void OnButtonEvent(Button button)
    {
        AudioHelper.PlaySFX(SoundData.Button_Click);
        Context?.OnClickCallback?.Invoke();
    }

    protected virtual void OnInit() { }
    protected virtual void OnRelease() { }
}
