namespace Corvane.Engine;

/// <summary>
/// Cells by how far a way over them is, to a quarter of a unit. Far quicker than an exact order, and enough: one step makes a
/// way by no more than a few units longer, so that a ring of drawers holds all that wait.
/// </summary>
internal sealed class CellQueue
{
    private const int Drawers = 16;
    private const float PerUnit = 4;

    private readonly Stack<(int Cell, float Far)>[] _drawers =
    [
        .. Enumerable.Range(0, Drawers).Select(static _ => new Stack<(int, float)>()),
    ];
    private int _nearest;

    public int Count { get; private set; }

    public void Clear()
    {
        foreach (var drawer in _drawers)
            drawer.Clear();
        (Count, _nearest) = (0, -1);
    }

    public void Enqueue(int cell, float far)
    {
        var drawer = Math.Max((int)(far * PerUnit), _nearest); // rounding may make it a little nearer than the last one
        if (_nearest < 0)
            _nearest = drawer;
        _drawers[drawer % Drawers].Push((cell, far));
        Count++;
    }

    public bool TryDequeue(out int cell, out float far)
    {
        (cell, far) = (-1, 0);
        if (Count == 0)
            return false;
        while (_drawers[_nearest % Drawers].Count == 0)
            _nearest++;
        (cell, far) = _drawers[_nearest % Drawers].Pop();
        Count--;
        return true;
    }
}
