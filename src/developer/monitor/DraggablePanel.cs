using System.Numerics;

namespace Tallgrove.Developer;

/// <summary>Lets a window be dragged about, but never off the screen.</summary>
public sealed class DraggablePanel : BehaviourBase, IDraggable
{
    private RectTransform? _rectTransform;
    private Canvas? _canvas;
    private Vector2 _dragOffset;

    public void Initialize(Canvas canvas) => (_canvas, _rectTransform) = (canvas, Object.Rect);

    void IDraggable.OnBeginDrag(Pointer pointer)
    {
        if (TryFind(pointer, out var point))
            _dragOffset = _rectTransform!.AnchoredPosition - point;
    }

    void IDraggable.OnDrag(Pointer pointer)
    {
        if (TryFind(pointer, out var point))
            _rectTransform!.AnchoredPosition = ClampToScreen(point + _dragOffset);
    }

    void IDraggable.OnEndDrag(Pointer pointer) { }

    /// <param name="position">Of the pivot, counted from the middle of the screen.</param>
    public Vector2 ClampToScreen(Vector2 position)
    {
        if (_canvas.Alive()?.Object.Rect is not { } screen || !_rectTransform.Exists(out var panel))
            return position;
        var least = panel.Size * panel.Pivot - screen.Size / 2;
        return Vector2.Clamp(position, least, Vector2.Max(least, screen.Size / 2 - panel.Size * (Vector2.One - panel.Pivot)));
    }

    private bool TryFind(Pointer pointer, out Vector2 point)
    {
        point = default;
        if (!_canvas.Exists() || !_rectTransform.Exists())
            return false;
        point = _canvas.Object.Rect!.ToLocal(pointer.Position);
        return true;
    }
}
