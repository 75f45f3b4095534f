namespace Corvane.Engine;

/// <summary>As many rows as there are things, each a copy of one view. What a shorter list leaves over waits for a longer one.</summary>
/// <param name="template">Of a file of its own, or one that lies in the layout and is hidden from then on.</param>
/// <param name="parent">Missing: where the template lies.</param>
public sealed class Rows<TView>(TView template, SceneObject? parent = null)
    where TView : SceneComponent
{
    private readonly List<TView> _all = [];
    private readonly List<TView> _shown = [];

    /// <summary>In the order of their things.</summary>
    public IReadOnlyList<TView> Shown => _shown;

    /// <param name="fill">Also called for a row that has shown something else before: set all that differs.</param>
    public void Show<T>(IEnumerable<T> things, Action<TView, T> fill)
    {
        if (!template.Object.IsTemplate)
            template.Object.SetActive(false);
        _shown.Clear();
        foreach (var thing in things)
        {
            if (_shown.Count == _all.Count)
                _all.Add(Templates.Copy(template, parent ?? template.Object.Parent));
            var row = _all[_shown.Count];
            _shown.Add(row);
            row.Object.SetActive(true);
            fill(row, thing);
        }
        for (var i = _shown.Count; i < _all.Count; i++)
            _all[i].Object.SetActive(false);
    }
}
