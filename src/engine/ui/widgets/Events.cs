namespace Corvane.Engine;

/// <summary>Handlers come and go by method; others may fire it or hand it round.</summary>
public sealed class ClickEvent
{
    private Action? _handlers;

    public void Add(Action handler) => _handlers += handler;

    public void Remove(Action handler) => _handlers -= handler;

    public void Clear() => _handlers = null;

    public void Invoke() => Guard.TellAll(_handlers);
}

public sealed class ChangeEvent<T>
{
    private Action<T>? _handlers;

    public void Add(Action<T> handler) => _handlers += handler;

    public void Remove(Action<T> handler) => _handlers -= handler;

    public void Invoke(T value) => Guard.TellAll(_handlers, value);
}
