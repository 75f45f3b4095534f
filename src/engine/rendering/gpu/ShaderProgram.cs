/*
 * Builds an OpenGL program from two shader files and sets its uniforms by name. The constructor
 * joins a common header with the text that Read puts together from a file and its includes. The
 * Set methods find a uniform through Place and pass over names that the program does not have, so
 * variants can share the same calling code. Values go to the program in use, so Use comes first.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Raylib_cs;

namespace Corvane.Engine.Rendering;

/// <summary>A pair of shaders from content/Shaders.</summary>
internal sealed unsafe class ShaderProgram : IDisposable
{
    private readonly uint _id;
    /// <summary>
    /// Holds -1 for missing names too, so the driver is asked only once for each.
    /// </summary>
    private readonly Dictionary<string, int> _places = [];

    /// <param name="defines">Variants: <c>FINE</c> becomes <c>#define FINE</c>.</param>
    public ShaderProgram(string vertex, string fragment, params ReadOnlySpan<string> defines)
    {
        // GLSL wants the version before all else, so the files themselves must not state one. Both
        // shaders get the same defines, and an empty one is passed over.
        var header = new StringBuilder("#version 330\n");
        foreach (var define in defines)
            if (define.Length > 0)
                header.Append("#define ").Append(define).Append('\n');
        _id = Raylib.LoadShaderFromMemory(header + Read(vertex, ".vert"), header + Read(fragment, ".frag")).Id;
    }

    public void Use() => Rlgl.EnableShader(_id);

    /// <summary>
    /// Calls itself for each include: a line #include "light" is replaced by the text of
    /// Shaders/light.glsl. A missing file is logged and counts as empty text.
    /// </summary>
    private static string Read(string name, string ending)
    {
        if (Assets.FindFile("Shaders/" + name, ending) is not { } found)
        {
            Log.Error($"There is no content/Shaders/{name}{ending}: what it draws looks wrong");
            return "";
        }
        using var reader = new StreamReader(found.Open());
        var text = new StringBuilder();
        while (reader.ReadLine() is { } line)
            text.Append(line.StartsWith("#include") ? Read(line.Split('"')[1], ".glsl") : line).Append('\n');
        return text.ToString();
    }

    private int Place(string name)
    {
        if (_places.TryGetValue(name, out var place))
            return place;
        var text = Marshal.StringToCoTaskMemUTF8(name);
        place = Rlgl.GetLocationUniform(_id, (sbyte*)text);
        Marshal.FreeCoTaskMem(text);
        return _places[name] = place;
    }

    // The shader must be in use.
    public void Set(string name, float value) => Set(name, &value, ShaderUniformDataType.Float);

    public void Set(string name, Vector2 value) => Set(name, &value, ShaderUniformDataType.Vec2);

    public void Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3);

    public void Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4);

    /// <summary>The library keeps matrices transposed.</summary>
    public void Set(string name, in Matrix4x4 value)
    {
        if (Place(name) is >= 0 and var place)
            Rlgl.SetUniformMatrix(place, Matrix4x4.Transpose(value));
    }

    /// <summary>
    /// The uniform gets the number of the slot, not of the texture, which is bound to that slot
    /// separately. Slot 0 is made active again because later texture calls act on whichever is
    /// active.
    /// </summary>
    public void Set(string name, uint texture, int slot)
    {
        if (Place(name) < 0)
            return;
        Set(name, &slot, ShaderUniformDataType.Int);
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        Rlgl.ActiveTextureSlot(0);
    }

    private void Set(string name, void* value, ShaderUniformDataType type)
    {
        if (Place(name) is >= 0 and var place)
            Rlgl.SetUniform(place, value, (int)type, 1);
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(_id);
}
