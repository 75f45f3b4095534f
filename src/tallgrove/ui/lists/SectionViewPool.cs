namespace Tallgrove.UI;

/// <summary>A card that shows one thing after another.</summary>
public interface IVirtualizedItemView
{
    /// <summary>What it shows now.</summary>
    int ItemId { get; }
    RectTransform RectTransform { get; }

    /// <summary>It goes back to the pool.</summary>
    void Release();
}

/// <summary>Cards that wait to be used again, by all grids that share the pool.</summary>
public sealed class SectionViewPool(SceneObject poolRoot, Func<IVirtualizedItemView?> factory)
{
    private readonly Stack<IVirtualizedItemView> _stack = [];

    public IVirtualizedItemView? RentItemView() => _stack.TryPop(out var view) ? view : factory();

    public void ReturnItemView(IVirtualizedItemView? view)
    {
        if (!view.Exists())
            return;
        view.Release();
        view.RectTransform.Object.SetActive(false);
        view.RectTransform.Object.SetParent(poolRoot, keepPlace: false);
        _stack.Push(view);
    }

    public void ReleaseAll()
    {
        while (_stack.TryPop(out var view))
            if (view.Exists())
                view.RectTransform.Object.Destroy();
    }
}
