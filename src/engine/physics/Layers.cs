/*
 * Gives layers their numbers and packs sets of them into one integer. The index of a name in the
 * table is both its layer number and its bit in a LayerMask, so Of and Has agree through it.
 */
namespace Corvane.Engine;

/// <summary>The layers of the field by name.</summary>
public static class Layers
{
    /// <summary>
    /// Inserting or reordering names shifts the numbers and with them the meaning of masks given as
    /// integers. An int has bits for 32.
    /// </summary>
    private static readonly string[] Names =
    [
        "Default",
        "Ground",
        "Wall",
        "LockZone",
        "Player",
        "Enemy",
        "EnemyObstacle",
        "AbsorbItem",
        "PurchasePlace",
        "Ally",
        "Sensor",
        "Stage",
        "Interface",
        "Person",
        "Touch",
    ];

    public static int Count => Names.Length;

    /// <summary>-1 for a name that does not exist.</summary>
    public static int Find(ReadOnlySpan<char> name)
    {
        for (var i = 0; i < Names.Length; i++)
            if (name.SequenceEqual(Names[i]))
                return i;
        return -1;
    }
}

/// <summary>Some of the layers. Files write their names: <c>_layerMask="Enemy Player"</c>.</summary>
public readonly record struct LayerMask(int Value)
{
    public static readonly LayerMask All = new(-1);

    /// <summary>
    /// "Player" and "Enemy" are 4 and 5, so the mask is 16 + 32 = 48. An unknown name is logged and
    /// left out; the others still count.
    /// </summary>
    public static LayerMask Of(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            if (Layers.Find(name) is >= 0 and var layer)
                mask |= 1 << layer;
            else
                Log.Error($"There is no layer \"{name}\"");
        return new LayerMask(mask);
    }

    public bool Has(int layer) => (Value & 1 << layer) != 0;

    public static implicit operator LayerMask(int value) => new(value);
}
