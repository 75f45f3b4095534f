using System.Numerics;

namespace Tallgrove.Game;

/// <summary>
/// From which corner of the screen a button counts its row and column. Those of <see cref="Specific_IngameRV"/> stand where they are put.
/// </summary>
public enum EButtonAlignType
{
    None = 0,
    LeftTop = 1,
    LeftBottom = 2,
    RightTop = 3,
    RightBottom = 4,
    Right = 5,
    Specific_IngameRV = 100,
}

/// <summary>A button of the main screen as the layout needs it.</summary>
public interface IIngameButton
{
    bool IsActive { get; }
    float Width { get; }
    float Height { get; }
    float PaddingX { get; }
    float PaddingY { get; }

    /// <summary>A button that is seen takes taps as well.</summary>
    void SetAlpha(float alpha);
    void SetScale(float scaleFactor);
    void SetPosition(Vector2 pos);
    void SetParent(RectTransform parent);
    void SetAnchor(Vector2 anchorMin, Vector2 anchorMax);

    /// <summary>False while the button waits to be unlocked.</summary>
    void SetManagedActive(bool isActive);
}

/// <summary>A button that has a place in the layout, until it expires.</summary>
public interface IIngameButtonHandler
{
    EButtonAlignType AlignTypeEnum { get; }
    int RowIndex { get; }
    int ColIndex { get; }

    /// <summary>Who comes first when several share a place: the smallest.</summary>
    int PriorityOnStacked { get; }
    bool IsExpired { get; }
    bool IsActive { get; }
    bool IsManagedActive { get; set; }
    float Width { get; }
    float Height { get; }
    float PaddingX { get; }
    float PaddingY { get; }

    /// <summary>The player opened what is behind the button.</summary>
    event Action? OnShowPopupViewOnNormal;
    event Action? OnHidePopupViewOnNormal;
    event Action? OnExpired;

    void SetAlpha(float alpha);
    void SetScale(float scaleFactor);
    void SetPosition(Vector2 pos);
    void SetParent(RectTransform parent);
    void SetAnchor(Vector2 anchorMin, Vector2 anchorMax);
    void SetDirtyCallback(Action? markAxisDirty);
    void ShowPopupView();
    void HidePopupView();
}

/// <summary>Stands for a button in the layout. Once it has expired it lets nobody through.</summary>
public sealed class IngameButtonHandler(
    EButtonAlignType alignTypeEnum,
    int rowIndex,
    int colIndex,
    int priorityOnStacked,
    IIngameButton button,
    Action? showPopupViewImmediately,
    Action? hidePopupViewImmediately
) : IIngameButtonHandler
{
    private IIngameButton? _button = button;
    private Action? _markAxisDirty;

    public EButtonAlignType AlignTypeEnum => alignTypeEnum;
    public int RowIndex => rowIndex;
    public int ColIndex => colIndex;
    public int PriorityOnStacked => priorityOnStacked;
    public bool IsExpired => !_button.Exists();
    public bool IsActive => _button.Alive() is { IsActive: true };
    public bool IsManagedActive { get; set; } = true;
    public float Width => _button.Alive()?.Width ?? 0;
    public float Height => _button.Alive()?.Height ?? 0;
    public float PaddingX => _button.Alive()?.PaddingX ?? 0;
    public float PaddingY => _button.Alive()?.PaddingY ?? 0;

    public event Action? OnShowPopupViewOnNormal;
    public event Action? OnHidePopupViewOnNormal;
    public event Action? OnExpired;

    public void SetAlpha(float alpha) => _button.Alive()?.SetAlpha(alpha);

    public void SetScale(float scaleFactor) => _button.Alive()?.SetScale(scaleFactor);

    public void SetPosition(Vector2 pos) => _button.Alive()?.SetPosition(pos);

    public void SetParent(RectTransform parent) => _button.Alive()?.SetParent(parent);

    public void SetAnchor(Vector2 anchorMin, Vector2 anchorMax) => _button.Alive()?.SetAnchor(anchorMin, anchorMax);

    public void SetDirtyCallback(Action? markAxisDirty) => _markAxisDirty = markAxisDirty;

    public void SetDirty() => _markAxisDirty?.Invoke();

    public void ShowPopupView()
    {
        if (!IsExpired)
            Guard.TellAll(showPopupViewImmediately);
    }

    public void HidePopupView()
    {
        if (!IsExpired)
            Guard.TellAll(hidePopupViewImmediately);
    }

    public void NotifyShowPopupViewOnNormal()
    {
        Guard.TellAll(OnShowPopupViewOnNormal);
        SetDirty();
    }

    public void NotifyHidePopupViewOnNormal()
    {
        Guard.TellAll(OnHidePopupViewOnNormal);
        SetDirty();
    }

    /// <summary>The button goes for good.</summary>
    public void Expire()
    {
        if (IsExpired)
            return;
        _button = null;
        SetDirty();
        Guard.TellAll(OnExpired);
        (_markAxisDirty, OnShowPopupViewOnNormal, OnHidePopupViewOnNormal, OnExpired) = (null, null, null, null);
    }
}
