using System.Numerics;
using Engine;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// A compiled shader for one sprite effect and one number of masks. Both select parts of the sources in the folder "Shaders".
/// </summary>
internal sealed unsafe class ShaderProgram : IDisposable
{
    private readonly uint id;
    private readonly Dictionary<string, int> uniforms = [];

    public ShaderProgram(SpriteEffect effect, int masks)
    {
        var settings = $"#version 330\n#define MASKS {masks}\n#define EFFECT {effect.ToString().ToUpperInvariant()}\n" +
            string.Concat(Enum.GetValues<SpriteEffect>().Select(each => $"#define {each.ToString().ToUpperInvariant()} {(int)each}\n"));
        // With an effect, the shader variable "shade" is interpolated, as it holds the position within the picture. Otherwise all vertices
        // have the same value.
        settings += effect == SpriteEffect.None ? "#define SHADE flat\n" : "#define SHADE\n";
        using var vertex = (settings + Read("picture.vert")).ToUtf8Buffer();
        using var fragment = (settings + Read("picture.frag") + (effect == SpriteEffect.None ? "" : Read("effects.frag"))).ToUtf8Buffer();
        id = Rlgl.LoadShaderCode(vertex.AsPointer(), fragment.AsPointer());
        // If a shader does not compile, Raylib uses its default one, which has the uniform "texture0".
        if (Find("texture0") >= 0) EngineLog.Error($"The shader of the effect {effect} with {masks} masks does not compile.");
        Use();
        ReadOnlySpan<int> units = [1, 2, 3, 4];
        Set("maskPages", units[..masks], ShaderUniformDataType.Int);
    }

    public void Use() => Rlgl.EnableShader(id);

    public void Set(string name, in Matrix4x4 value) => Rlgl.SetUniformMatrix(Find(name), value);
    public void Set(string name, float value) => Set(name, [value], ShaderUniformDataType.Float);
    public void Set(string name, Vector2 value) => Set(name, [value], ShaderUniformDataType.Vec2);
    public void Set(string name, Vector4 value) => Set(name, [value], ShaderUniformDataType.Vec4);
    public void Set(string name, ReadOnlySpan<Vector2> values) => Set(name, values, ShaderUniformDataType.Vec2);
    public void Set(string name, ReadOnlySpan<Vector3> values) => Set(name, values, ShaderUniformDataType.Vec3);
    public void Set(string name, ReadOnlySpan<Vector4> values) => Set(name, values, ShaderUniformDataType.Vec4);

    private void Set<T>(string name, ReadOnlySpan<T> values, ShaderUniformDataType type) where T : unmanaged
    {
        fixed (T* data = values) Rlgl.SetUniform(Find(name), data, (int)type, values.Length);
    }

    private int Find(string name)
    {
        if (uniforms.TryGetValue(name, out var place)) return place;
        using var text = name.ToUtf8Buffer();
        place = Rlgl.GetLocationUniform(id, text.AsPointer());
        uniforms.Add(name, place);
        return place;
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(id);

    private static string Read(string file)
    {
        using var reader = new StreamReader(typeof(ShaderProgram).Assembly.GetManifestResourceStream(file)!);
        return reader.ReadToEnd();
    }
}
