using Raylib_cs;

namespace Desktop;

/// <summary>A program for the card, from two files of the folder "Shaders" that the build packs into this one.</summary>
internal sealed unsafe class ShaderProgram : IDisposable
{
    private readonly uint id;

    public ShaderProgram(string vertexFile, string fragmentFile)
    {
        using var vertex = Read(vertexFile).ToUtf8Buffer();
        using var fragment = Read(fragmentFile).ToUtf8Buffer();
        id = Rlgl.LoadShaderCode(vertex.AsPointer(), fragment.AsPointer());
        WorldToClip = Uniform("worldToClip");
    }

    public int WorldToClip { get; }

    public int Uniform(string name)
    {
        using var text = name.ToUtf8Buffer();
        return Rlgl.GetLocationUniform(id, text.AsPointer());
    }

    public void Use() => Rlgl.EnableShader(id);

    public void Dispose() => Rlgl.UnloadShaderProgram(id);

    private static string Read(string file)
    {
        using var reader = new StreamReader(typeof(ShaderProgram).Assembly.GetManifestResourceStream(file)!);
        return reader.ReadToEnd();
    }
}
