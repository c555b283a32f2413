using Silk.NET.OpenGL;

namespace Kelvara.Desktop;

/// <summary>A linked shader program. Uniform locations are cached by name, so that a frame allocates nothing.</summary>
sealed unsafe class GpuShader
{
    readonly GL gl;
    readonly uint id;
    readonly Dictionary<string, int> places = [];

    public GpuShader(GlDevice device, string vertexFile, string fragmentFile, string define = "")
    {
        gl = device.Gl;
        id = gl.CreateProgram();
        uint vertex = Compile(ShaderType.VertexShader, vertexFile, define), fragment = Compile(ShaderType.FragmentShader, fragmentFile, define);
        gl.AttachShader(id, vertex);
        gl.AttachShader(id, fragment);
        gl.LinkProgram(id);
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0)
        {
            throw new GraphicsUnavailableException($"{vertexFile} and {fragmentFile} do not fit: {gl.GetProgramInfoLog(id)}");
        }
    }

    public void Use() => gl.UseProgram(id);
    public void Set(string name, int v) => gl.Uniform1(Place(name), v);
    public void Set(string name, float v) => gl.Uniform1(Place(name), v);
    public void Set(string name, Vector2 v) => gl.Uniform2(Place(name), v.X, v.Y);
    public void Set(string name, Vector3 v) => gl.Uniform3(Place(name), v.X, v.Y, v.Z);
    public void Set(string name, Vector4 v) => gl.Uniform4(Place(name), v.X, v.Y, v.Z, v.W);
    public void Set(string name, ReadOnlySpan<Vector4> v) { fixed (Vector4* p = v) gl.Uniform4(Place(name), (uint)v.Length, (float*)p); }

    // GLSL reads the rows of a System.Numerics matrix as columns, which is what "matrix * vector" needs. No transpose is necessary.
    public void Set(string name, in Matrix4x4 m) { fixed (Matrix4x4* p = &m) gl.UniformMatrix4(Place(name), 1, false, (float*)p); }

    public void Texture(string name, int slot, uint texture)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + slot);
        gl.BindTexture(TextureTarget.Texture2D, texture);
        Set(name, slot);
    }

    uint Compile(ShaderType type, string file, string define)
    {
        uint s = gl.CreateShader(type);
        gl.ShaderSource(s, $"#version 330 core\n{(define == "" ? "" : "#define " + define)}\n#line 1\n{Read(file)}");
        gl.CompileShader(s);
        if (gl.GetShader(s, ShaderParameterName.CompileStatus) == 0) throw new GraphicsUnavailableException($"{file}: {gl.GetShaderInfoLog(s)}");
        return s;
    }

    /// <summary>Reads an embedded shader file and replaces each "#include NAME" line with the file of that name.</summary>
    static string Read(string file)
    {
        const string Include = "#include ";
        using var stream = typeof(GpuShader).Assembly.GetManifestResourceStream(file) ?? throw new FileNotFoundException(file);
        using var reader = new StreamReader(stream);
        var lines = reader.ReadToEnd().Split('\n');
        return string.Join('\n', lines.Select(line => line.StartsWith(Include, StringComparison.Ordinal) ? Read(line[Include.Length..].Trim()) : line));
    }

    int Place(string name) => places.TryGetValue(name, out int at) ? at : places[name] = gl.GetUniformLocation(id, name);
}
