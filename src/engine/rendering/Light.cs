/*
 * Two components that carry the settings of light and background for a scene. Each enters its list
 * in Field when enabled and leaves it when disabled, and does no drawing here. Sky also takes its
 * fog as one text, which it splits into the haze colour and reach that the engine reads.
 */
using System.Numerics;

namespace Corvane.Engine;

/// <summary>The sun of scenes without land. It shines along its object's forward.</summary>
public sealed class Light : SceneComponent
{
    [Set]
    public Colour Colour { get; set; } = Colour.White;

    [Set]
    public float Strength { get; set; } = 1;

    protected override void OnEnable() => Rendering.Field.Lights.Add(this);

    protected override void OnDisable() => Rendering.Field.Lights.Remove(this);
}

/// <summary>Background, shade and haze of scenes without land.</summary>
public sealed class Sky : SceneComponent
{
    [Set]
    public Colour Top { get; set; } = Colour.Parse("#5CB8F2");

    [Set]
    public Colour Bottom { get; set; } = Colour.Parse("#DFF3FF");

    [Set]
    public Colour Ambient { get; set; } = Colour.Parse("#8C8EC2");

    /// <summary>A colour, and from where to where: "#CFE6F5 60 140".</summary>
    [Set]
    public string Fog
    {
        get;
        set
        {
            // All three parts are parsed before anything is assigned, so a bad text throws and
            // leaves the former fog whole. "#CFE6F5 60 140" gives a Reach of (60, 140). Empty text
            // is accepted and leaves Haze and Reach untouched.
            if (
                value.Split(' ') is [var colour, var from, var to]
                && Colour.TryParse(colour, out var haze)
                && float.TryParse(from, System.Globalization.CultureInfo.InvariantCulture, out var near)
                && float.TryParse(to, System.Globalization.CultureInfo.InvariantCulture, out var far)
            )
                (Haze, Reach) = (haze, new Vector2(near, far));
            else if (value.Length > 0)
                throw new FormatException($"\"{value}\" is no fog such as \"#CFE6F5 60 140\"");
            field = value;
        }
    } = "";

    internal Colour Haze { get; private set; } = Colour.White;
    /// <summary>
    /// X is where the haze begins, Y where it ends.
    /// </summary>
    internal Vector2 Reach { get; private set; } = new(1000, 2000);

    protected override void OnEnable() => Rendering.Field.Skies.Add(this);

    protected override void OnDisable() => Rendering.Field.Skies.Remove(this);
}
