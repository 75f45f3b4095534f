using System.Numerics;

namespace Corvane.Engine;

public enum Quality { Low, Medium, High }

public static class Graphics
{
    public static Quality Quality { get; set; } = Quality.High;

    static Graphics() => Restart.Register(() => Quality = Quality.High);
}

/// <summary>A creature or thing from its file, in the colours of its kind.</summary>
public sealed class Model : SceneComponent
{
    [Set] public string Path { get; set; } = "";
    [Set] public Colour Skin { get; set; } = Colour.White;
    [Set] public Colour Accent { get; set; } = Colour.White;
    [Set] public Colour Mark { get; set; } = Colour.White;

    /// <summary>The file's optional parts that are drawn, with blanks between.</summary>
    [Set] public string Parts { get; set; } = "";

    /// <summary>In units of the field. 0: as the file says.</summary>
    [Set] public float Height { get; set; }
    [Set] public Colour Tint { get; set; } = Colour.White;
    [Set] public float Flash { get; set; }
    [Set] public Colour FlashColour { get; set; } = Colour.White;
    [Set] public bool HasOutline { get; set; } = true;

    /// <summary>Scenery dissolves before the camera's subject.</summary>
    [Set] public bool IsScenery { get; set; } = true;
    [Set] public Material? Material { get; set; }

    public bool IsSeen => throw new NotImplementedException();

    /// <summary>None until there is a model.</summary>
    public Pose? Pose { get; internal set; }

    /// <summary>The path of the animation that its file names.</summary>
    public string Controller { get; internal set; } = "";
    public Matrix4x4 AnchorPlace(string anchor) => throw new NotImplementedException();
}

/// <summary>A skin of gold, stone or the like over a whole model.</summary>
public sealed record Material(Colour Colour, float Gloss = 0, float Colourful = 1);

/// <summary>Keeps its object at a point of the model above.</summary>
public sealed class AtAnchor : SceneComponent
{
    [Set] public string Anchor { get; set; } = "";
}

public sealed class Light : SceneComponent
{
    [Set] public Colour Colour { get; set; } = Colour.White;
    [Set] public float Strength { get; set; } = 1;
}

public sealed class Sky : SceneComponent
{
    [Set] public Colour Top { get; set; }
    [Set] public Colour Bottom { get; set; }
    [Set] public Colour Ambient { get; set; }

    /// <summary>Colour, and from where to where.</summary>
    [Set] public string Fog { get; set; } = "";
}

/// <summary>The ground, plants and places of a chapter's zones.</summary>
public sealed class Land : SceneComponent
{
    [Set] public string Zones { get; set; } = "";

    /// <summary>A waking zone gets its colours back from its gate on; clouds drift off and the way is free.</summary>
    public void SetOpen(int zone, bool isOpen, float seconds = 0) => throw new NotImplementedException();
    public bool IsOpen(int zone) => throw new NotImplementedException();
    public IReadOnlyList<Collider> GroundOf(int zone) => throw new NotImplementedException();
}

/// <summary>Puts its object at a place of a zone's file: <c>&lt;AtPlace place="Gate 2" /&gt;</c>.</summary>
public sealed class AtPlace : SceneComponent
{
    [Set] public string Place { get; set; } = "";
    [Set] public int Zone { get; set; }
    [Set] public int Number { get; set; }
}

public sealed class Particles : SceneComponent
{
    [Set] public string Effect { get; set; } = "";
    [Set] public bool PlaysAtOnce { get; set; } = true;
    public bool IsPlaying => throw new NotImplementedException();

    /// <summary>Once, when the last one has gone.</summary>
    public event Action? Stopped;
    public void Play() => throw new NotImplementedException();

    /// <summary>Those that fly end as they would.</summary>
    public void Stop() => throw new NotImplementedException();
    public void StopAndClear() => Stopped?.Invoke();
}
