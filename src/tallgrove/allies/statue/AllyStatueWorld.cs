namespace Tallgrove.Allies;

/// <summary>The statue in its clearing, filmed for its page.</summary>
public sealed class AllyStatueWorld : BehaviourBase
{
    [Set]
    private Model _statue = null!;

    [Set]
    private Particles _shine = null!;

    /// <summary>Those that are lit, below the statue.</summary>
    [Set]
    private List<SceneObject> _stars = [];

    public void Show(EStatueMatType matType, int starCount)
    {
        if (matType != EStatueMatType.Undefined)
            _statue.Material = Assets.Load<Material>($"Materials/Statue_{matType}");
        for (var i = 0; i < _stars.Count; i++)
            _stars[i].SetActive(i < starCount);
    }

    public void PlayPS() => _shine.Play();
}
